#pragma once

#include "data/asset_record.h"

#include <string>

// One mail, as the player's save and the server hold it.
struct MailInfoClass {
	std::string title;
	std::vector<AssetInfoClass> assetList;
	std::string remainTime;   // when it expires
	std::string date;         // when it arrived
	int32_t senderUserNo = 0; // 0 for the system
	std::string sender;
	int32_t senderUserServer = 0; // 0 for the player's own
	FIELDS(MailInfoClass, title, assetList, remainTime, date, senderUserNo, sender, senderUserServer)
};

// The server's answer where it rewards by mail.
struct MailDataClass {
	SafeList<MailInfoClass> mailList;
	FIELDS(MailDataClass, mailList)
};
