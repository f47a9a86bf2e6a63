/*
 * Asks uname for the machine and system names; when that fails, both texts stay empty.
 */
#include "foundation/device_info.h"

#include "engine/game.h"

#include <sys/utsname.h>

DeviceInfo& DeviceInfo::Current() {
	struct Device : DeviceInfo {
		Device() {
			utsname names{};
			if (uname(&names) != 0)
				return;
			model = names.machine;
			system = std::string(names.sysname) + ' ' + names.release;
		}
	};
	return Game::Current().Slot<Device>();
}
