#pragma once

#include "foundation/record.h"
#include "foundation/version.h"
#include "net/requests.h"

#include <optional>
#include <string>

// Records that several features send or receive.

// Tells only whether the server answers.
struct RequestJustCheckConnect {
	static constexpr auto api = eServerAPIType::JustCheckConnect;
	using Reply = ReplyUnread;
};

struct RequestIntClass {
	int32_t i = 0;
	int64_t v = 0;
	FIELDS(RequestIntClass, i, v)
};

struct RequestStringClass {
	std::string s;
	FIELDS(RequestStringClass, s)
};

// Asks for the accounts that belong to this device or sign-in.
struct RequestAccountListClass {
	std::string package;
	std::string userID;
	std::string userGID; // of the platform's game services
	eSystemOS clientOS = eSystemOS::Android;
	FIELDS(RequestAccountListClass, package, userID, userGID, clientOS)
};

// Asks for the player's whole data and describes the device.
struct RequestUserDataClass {
	std::string userID;
	std::string userGID; // of the platform's game services
	std::optional<std::string> package;
	Version clientVersion;
	eSystemOS clientOS = eSystemOS::Android;
	std::string clientOSDetail;
	std::string deviceModel;
	std::string deviceType;
	std::string graphicDeviceName;
	std::string vendor;
	FIELDS(RequestUserDataClass, userID, userGID, package, clientVersion, clientOS, clientOSDetail, deviceModel,
	       deviceType, graphicDeviceName, vendor)
};

struct RequestSendErrorClass {
	static constexpr auto api = eServerAPIType::RequestSendError;

	std::string errorMsg;
	std::string version;
	FIELDS(RequestSendErrorClass, errorMsg, version)
};

struct RequestContactClass {
	static constexpr auto api = eServerAPIType::SendContact;
	using Reply = ReplyUnread;

	std::string userID;
	std::string email;
	std::string contact;
	FIELDS(RequestContactClass, userID, email, contact)
};

// Tells which advert was watched.
struct ADLogInfoClass {
	static constexpr auto api = eServerAPIType::AdLog;

	int32_t adType = 0; // the shop item that it paid for
	FIELDS(ADLogInfoClass, KeysFrom(1), adType)
};
