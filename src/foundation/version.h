#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"

#include <string>
#include <string_view>

ENUM(eSystemOS, Android, iOS, Window, Mac)

enum class eVersionCompareResultType { Error, Ok, HaveToDownload, ShallYouDownload, Change };

// The version of a client: its own, and the oldest and the latest that the server knows.
struct Version {
	int32_t buildVersion = 0;
	int32_t majorVersion = 0;
	int32_t minorVersion = 0;
	eSystemOS clientOS = eSystemOS::Android;
	int32_t patchNoteNo = 0;
	FIELDS(Version, buildVersion, majorVersion, minorVersion, clientOS, patchNoteNo)

	std::string ToVersion() const; // "3.1.1"
	// What a client of this version has to do when the server announces the latest one.
	eVersionCompareResultType CompareVersion(const Version& lastestVersion) const;
};

// What this build is, and what the server said of newer ones.
namespace Global {

inline constexpr Version CLIENT_VERSION{3, 1, 1};
inline constexpr char PACKAGE[] = "com.quillworks.corvamund";

// What stands before the package in the address of a store's page; set in a build for that store.
inline constexpr std::string_view STORE_DETAILS_URL = "";
// The game's page in the store; empty in a build for none.
std::string APP_STORE_URL();

// 1.0.0 until the first heartbeat brings it.
Version& LATEST_VERSION();

eVersionCompareResultType CompareVersion();

} // namespace Global
