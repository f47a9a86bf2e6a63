#pragma once

#include "view/image.h"

#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

// A picture before it is uploaded, with the place of its top left corner against the thing that it shows.
struct PaintedPicture {
	Image image;
	int x = 0;
	int y = 0;
};

// Paints pictures beside the game, one after the other, so that a large one never stops a frame. It is the only other
// thread: what it is given may use nothing that the game changes, and no letters.
class Workshop {
public:
	using Order = std::function<PaintedPicture()>;

	~Workshop(); // what nobody has begun is left
	std::future<PaintedPicture> Paint(Order order);

private:
	void Work();

	std::mutex mutex;
	std::condition_variable changed;
	std::deque<std::packaged_task<PaintedPicture()>> orders;
	bool closes = false;
	std::thread painter; // from the first order on
};
