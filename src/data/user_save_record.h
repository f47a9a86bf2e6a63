#pragma once

#include "data/pvp_record.h"
#include "foundation/game_kinds.h"
#include "foundation/record.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>

// The player's save record: who the account is, what it owns and how far it came. Times are texts of server time; an
// empty one is not set. Some values belong to the server: the client returns them as it got them.
struct UserSaveDataOrgClass {
	int32_t no = 0; // the account number, of the server
	std::string userID;
	std::string nickName;
	bool settingNickname = false; // the player has chosen a nickname
	int32_t badgeLevel = 0;       // of the server
	int32_t portraitIndex = 0;
	std::array<int64_t, 9> asset{}; // by `eAssetType`, from jewels to advert skip tickets
	eStageMode currentStageMode = eStageMode::Forest;
	std::array<int32_t, 6> cs{}; // by region: the current stage,
	std::array<int32_t, 6> ms{}; // the highest one since the last rebirth,
	std::array<int32_t, 6> rs{}; // the highest one ever
	int32_t expandedInventoryRow = 0;
	int32_t expandedRuneInventoryCol = 0;
	int32_t expandedArtifactRow = 0;
	std::string dungeonTicketCrateTime; // when the running refill period began
	int32_t maxDungeonTicketCount = 4;
	std::string pvpTicketCrateTime;
	int32_t maxPvPTicketCount = 3;
	std::string lastSaveTime;
	std::string finishSpeedTime;
	std::string reserved20;
	std::string reserved21;
	std::string finishAutoLevelUpTime;
	std::string finishAutoExtractTime;
	std::string finishGoldBuffTime;
	int32_t autoLevelUpTotalHour = 0;
	int32_t autoExtractTotalHour = 0;
	bool showPrologue = false; // it has been shown
	std::string language;
	std::string useDeviceModel;
	int32_t activeRuneSlot = 0;
	std::string saveToken; // of the server; goes with every request
	int32_t attendanceCount = 0;
	bool canGetTodayAttendanceReward = false;
	std::string location; // the country code of the player's flag
	std::string communityLang;
	int32_t representationHeroIndex = 0;
	int32_t representationHeroID = 0;
	int32_t guildNo = 0; // of the server, as its name and mark are
	std::string guildName;
	int32_t guildMark = 0;
	bool forceSaveToServer = false;
	int32_t server = 0; // the main server, of the server
	int32_t teamFormatinoIndex = 0;
	std::string vendor;
	MyPvPInfoClass myPvPInfo;
	int32_t vipLevel = 1;   // of the stage-skipping shoes
	int32_t adVipLevel = 1; // of the blessings
	std::string reserved48;
	std::string stageClearedDate;
	std::array<std::optional<int64_t>, 9> newAsset; // never filled
	bool blocked = false;                           // of the server, like the next three
	bool recordAssetLog = false;
	bool rapidAccessAlert = false;
	bool enabledCheckMacro = false;
	bool needToCheckMacroByDetector = false;
	bool useNewInventoryDataMode = false;
	std::string createDate; // of the server
	FIELDS(UserSaveDataOrgClass, AsBi(no), userID, nickName, BoolToInt(settingNickname), badgeLevel,
	       AsBi(portraitIndex), AsBi(asset), currentStageMode, AsBi(cs), AsBi(ms), AsBi(rs), AsBi(expandedInventoryRow),
	       AsBi(expandedRuneInventoryCol), AsBi(expandedArtifactRow), dungeonTicketCrateTime,
	       AsBi(maxDungeonTicketCount), pvpTicketCrateTime, AsBi(maxPvPTicketCount), lastSaveTime, finishSpeedTime,
	       reserved20, reserved21, finishAutoLevelUpTime, finishAutoExtractTime, finishGoldBuffTime,
	       AsBi(autoLevelUpTotalHour), AsBi(autoExtractTotalHour), BoolToInt(showPrologue), language, useDeviceModel,
	       AsBi(activeRuneSlot), saveToken, AsBi(attendanceCount), BoolToInt(canGetTodayAttendanceReward), location,
	       communityLang, AsBi(representationHeroIndex), AsBi(representationHeroID), AsBi(guildNo), guildName,
	       AsBi(guildMark), BoolToInt(forceSaveToServer), AsBi(server), AsBi(teamFormatinoIndex), vendor, myPvPInfo,
	       AsBi(vipLevel), AsBi(adVipLevel), reserved48, stageClearedDate, AsBi(newAsset), BoolToInt(blocked),
	       BoolToInt(recordAssetLog), BoolToInt(rapidAccessAlert), BoolToInt(enabledCheckMacro),
	       BoolToInt(needToCheckMacroByDetector), BoolToInt(useNewInventoryDataMode), createDate)
};
