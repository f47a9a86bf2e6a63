#pragma once

#include "foundation/singleton.h"

#include <cstdint>

struct ReplyText;

// Sets the server clock: at the start, and whenever the game was away. It asks until it gets an answer.
class TimeManager : public SingletonMono<TimeManager> {
public:
	void Made() override { DoPing(false); }

	void DoPing(bool resume);
	// The game goes away. Whatever is on its way tells an old time when the game is back.
	void SetCanRequest();

	bool result = false; // the last request has brought the time

private:
	void Ask();
	void TakeReply(const ReplyText* reply);

	bool needToResume = false;
	int32_t lastRequest = 0;
};
