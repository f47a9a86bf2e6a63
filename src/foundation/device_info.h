#pragma once

#include <string>

// What the game tells the server of the device. The system's part is known from the start; the view adds the graphics.
struct DeviceInfo {
	static DeviceInfo& Current();

	std::string model;
	std::string system;
	std::string type = "Desktop";
	std::string graphics;
};
