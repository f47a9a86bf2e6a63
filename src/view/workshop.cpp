/*
 * Runs orders on one thread that the first Paint starts. The mutex guards the queue and the
 * closing mark, and the future brings back the picture or the exception of its order.
 */
#include "view/workshop.h"

Workshop::~Workshop() {
	if (!painter.joinable())
		return;
	{
		const std::lock_guard lock(mutex);
		closes = true;
	}
	changed.notify_one();
	painter.join();
}

std::future<PaintedPicture> Workshop::Paint(Order order) {
	std::packaged_task<PaintedPicture()> task(std::move(order));
	std::future<PaintedPicture> picture = task.get_future();
	{
		const std::lock_guard lock(mutex);
		orders.push_back(std::move(task));
	}
	if (!painter.joinable())
		painter = std::thread([this] { Work(); });
	changed.notify_one();
	return picture;
}

void Workshop::Work() {
	std::unique_lock lock(mutex);
	while (true) {
		changed.wait(lock, [this] { return closes || !orders.empty(); });
		if (closes)
			return;
		std::packaged_task<PaintedPicture()> task = std::move(orders.front());
		orders.pop_front();
		// Painting goes on unlocked, so Paint can queue more orders meanwhile.
		lock.unlock();
		task();
		lock.lock();
	}
}
