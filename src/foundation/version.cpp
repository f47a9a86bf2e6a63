/*
 * Compares the client's version with the latest one kept in the running game's slot, and builds
 * version texts and the store address.
 */
#include "foundation/version.h"

#include "engine/game.h"
#include "foundation/format.h"

std::string Version::ToVersion() const {
	return Format("{0}.{1}.{2}", buildVersion, majorVersion, minorVersion);
}

// The first number that differs decides, so 3.1.1 against 3.2.0 gives HaveToDownload and the last
// number is not looked at. A client that is ahead gets Ok.
eVersionCompareResultType Version::CompareVersion(const Version& lastestVersion) const {
	using enum eVersionCompareResultType;
	if (buildVersion != lastestVersion.buildVersion)
		return buildVersion < lastestVersion.buildVersion ? Change : Ok;
	if (majorVersion != lastestVersion.majorVersion)
		return majorVersion < lastestVersion.majorVersion ? HaveToDownload : Ok;
	return minorVersion < lastestVersion.minorVersion ? ShallYouDownload : Ok;
}

namespace Global {

Version& LATEST_VERSION() {
	struct Latest {
		Version version{1, 0, 0};
	};
	return Game::Current().Slot<Latest>().version;
}

std::string APP_STORE_URL() {
	return STORE_DETAILS_URL.empty() ? std::string() : std::string(STORE_DETAILS_URL) + PACKAGE;
}

eVersionCompareResultType CompareVersion() {
	return CLIENT_VERSION.CompareVersion(LATEST_VERSION());
}

} // namespace Global
