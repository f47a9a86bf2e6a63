#pragma once

#include "data/save_bundle.h"
#include "foundation/enum.h"
#include "net/api.h"

#include <cstdint>

ENUM(eUserInfoType, Normal, Island)

// Asks for another player's profile.
struct RequestUserInfoClass {
	static constexpr auto api = eServerAPIType::GetUserInfo;
	using Reply = SaveDataClass;

	int32_t mainServer = 0; // 0 for the player's own
	int32_t userNo = 0;
	eUserInfoType userInfoType = eUserInfoType::Normal;
	FIELDS(RequestUserInfoClass, mainServer, userNo, userInfoType)
};
