/*
 * Keeps links and copied text in the current game until somebody takes them, and holds the
 * platform's services there too. Each request has one place: a newer one replaces one still
 * waiting, and taking it empties the place.
 */
#include "engine/device.h"

#include "engine/game.h"
#include "engine/log.h"

#include <utility>

namespace {

struct Requests {
	std::string link;
	std::string copied;
};

Requests& Waiting() {
	return Game::Current().Slot<Requests>();
}

} // namespace

bool Device::OpenLink(std::string_view address) {
	if (!address.starts_with("https://") && !address.starts_with("http://") && !address.starts_with("mailto:")) {
		Log::Error("This is no link to open: " + std::string(address));
		return false;
	}
	Waiting().link = address;
	return true;
}

std::string Device::TakeLink() {
	return std::exchange(Waiting().link, {});
}

void Device::CopyToClipboard(std::string_view text) {
	Waiting().copied = text;
}

std::string Device::TakeCopied() {
	return std::exchange(Waiting().copied, {});
}

static std::unique_ptr<DeviceServices>& Services() {
	return Game::Current().Slot<std::unique_ptr<DeviceServices>>();
}

DeviceServices& DeviceServices::Current() {
	if (!Services())
		Services() = std::make_unique<DeviceServices>();
	return *Services();
}

// This destroys the services used before, so references from an earlier Current end here.
void DeviceServices::Use(std::unique_ptr<DeviceServices> services) {
	Services() = std::move(services);
}
