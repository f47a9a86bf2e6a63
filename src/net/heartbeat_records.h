#pragma once

#include "foundation/locale.h"
#include "foundation/record.h"
#include "foundation/system_popup.h"
#include "foundation/version.h"

#include <array>
#include <cstdint>
#include <string>

// The heartbeat: the client says who it is and which version it has.
struct RequestCheckConnectClass {
	std::string package;
	int32_t userNo = 0;
	std::string userID;
	eSystemOS clientOS = eSystemOS::Android;
	eSupportLanguage lang{};
	bool requestMailList = false;
	bool checkCanConnect = false; // asked for beside the regular ones
	Version clientVersion;
	FIELDS(RequestCheckConnectClass, package, userNo, userID, clientOS, lang, BoolToInt(requestMailList),
	       BoolToInt(checkCanConnect), clientVersion)
};

// What the server has to say: a message, versions, its time, and what waits to be claimed. Times are texts.
struct CheckConnectClass {
	eSystemPopupType systemPopup = eSystemPopupType::None;
	int32_t systemPopupID = 0;
	std::string systemMessageTitle;
	std::string systemMessageContent;
	std::string systemMessageButton;
	std::string startTime; // of what the message announces
	std::string finishTime;
	Version serverMinVersion;        // of a client that may connect
	Version serverVersion;           // the latest client
	std::array<int32_t, 0> mailList; // not used
	std::string serverTime;
	int32_t lastAuctionNo = 0;
	bool isAuctionItemAvailableForReturn = false;
	std::string releaseBlockDate;
	bool isExistPvPReward = false;
	int64_t lastExpiredAuctionNo = 0;
	int64_t lastSoldAuctionNo = 0;  // above 0 while sale proceeds wait
	bool researchConfirmed = false; // false when a finished guild research is to be shown
	int32_t saveTimeDelay = 0;      // seconds between two saves
	bool newInventoryMode = false;
	FIELDS(CheckConnectClass, systemPopup, systemPopupID, systemMessageTitle, systemMessageContent, systemMessageButton,
	       startTime, finishTime, serverMinVersion, serverVersion, mailList, serverTime, lastAuctionNo,
	       BoolToInt(isAuctionItemAvailableForReturn), releaseBlockDate, BoolToInt(isExistPvPReward),
	       lastExpiredAuctionNo, lastSoldAuctionNo, BoolToInt(researchConfirmed), saveTimeDelay,
	       BoolToInt(newInventoryMode))
};
