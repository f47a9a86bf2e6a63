#pragma once

#include "data/save_bundle.h"
#include "data/social_kinds.h"
#include "net/api.h"

#include <cstdint>

// Asks for another player's profile.
struct RequestUserInfoClass {
	static constexpr auto api = eServerAPIType::GetUserInfo;
	using Reply = SaveDataClass;

	int32_t mainServer = 0; // 0 for the player's own
	int32_t userNo = 0;
	eUserInfoType userInfoType = eUserInfoType::Normal;
	FIELDS(RequestUserInfoClass, mainServer, userNo, userInfoType)
};
