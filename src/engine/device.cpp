#include "engine/device.h"

#include "engine/game.h"
#include "engine/log.h"

#include <utility>

struct OpenedLink {
	std::string address;
};

bool Device::OpenLink(std::string_view address) {
	if (!address.starts_with("https://") && !address.starts_with("http://") && !address.starts_with("mailto:")) {
		Log::Error("This is no link to open: " + std::string(address));
		return false;
	}
	Game::Current().Slot<OpenedLink>().address = address;
	return true;
}

std::string Device::TakeLink() {
	return std::exchange(Game::Current().Slot<OpenedLink>().address, {});
}
