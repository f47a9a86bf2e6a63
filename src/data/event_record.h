#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"
#include "net/api.h"

#include <cstdint>
#include <string>

// What players hear of each other.
ENUM(eEventType, Reinforce, StageClear, ItemGet, Rebirth, Dungeon, WorldMapDungeon, Island, Raid, Exploration)
ENUM(eEventResult, None, ReinforceSuccess, ReinforceFail)

// Something that the player achieved, for the server to tell others. Which members count depends on the kind.
struct RequestSendEventInfo {
	static constexpr auto api = eServerAPIType::SendEventInfo;

	std::string userID; // filled when it is sent
	int32_t eventNo = 0;
	int32_t slotIndex = 0;
	std::string userNickName;
	eEventType eventType = eEventType::Reinforce;
	int32_t eventValue = 0; // the stage or level that was reached
	eEventResult eventResult = eEventResult::None;
	int32_t itemID = 0; // of a dungeon: which one
	int32_t itemQuality = 0;
	std::string addData;
	int32_t stageLevel = 0; // the region or the area
	int32_t spotLevel = 0;
	FIELDS(RequestSendEventInfo, userID, eventNo, slotIndex, userNickName, eventType, eventValue, eventResult, itemID,
	       itemQuality, addData, stageLevel, spotLevel)
};

// What another player achieved. The same members as above, and others in other places.
struct EventInfoClass {
	int32_t userNo = 0;
	std::string userNickName;
	int32_t eventNo = 0; // the server's number; what was shown already comes again
	eEventType eventType = eEventType::Reinforce;
	int32_t eventValue = 0;
	eEventResult eventResult = eEventResult::None;
	int32_t itemID = 0;
	std::string addData;
	int32_t itemQuality = 0;
	int32_t stageLevel = 0;
	int32_t spotLevel = 0;
	int32_t userServer = 0;
	FIELDS(EventInfoClass, userNo, userNickName, eventNo, eventType, eventValue, eventResult, itemID, addData,
	       itemQuality, stageLevel, spotLevel, userServer)
};

struct EventDataClass {
	SafeList<EventInfoClass> eventInfoList;
	FIELDS(EventDataClass, eventInfoList)
};

namespace Util {

void SendEvent(RequestSendEventInfo event);

} // namespace Util
