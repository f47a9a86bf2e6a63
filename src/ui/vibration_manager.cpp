/*
 * Passes a tremble on to the device, then refuses others until `Step` has added up enough frame
 * time.
 */
#include "ui/vibration_manager.h"

#include "engine/device.h"
#include "foundation/game_option.h"

constexpr float secondsBetween = 0.02f;

void VibrationManager::Vibrate() {
	if (GameOption::GetOptionValue(eOptionType::Vibration) != 0)
		Vibrate(1);
}

void VibrationManager::Vibrate(int32_t milliseconds) {
	if (!std::exchange(canVibrate, false))
		return;
	DeviceServices::Current().Vibrate(milliseconds);
}

void VibrationManager::Step() {
	if (canVibrate)
		return;
	// The frame that reaches the limit returns too; the next one reopens.
	if (sumTime < secondsBetween) {
		sumTime += FrameTime();
		return;
	}
	sumTime = 0;
	canVibrate = true;
}
