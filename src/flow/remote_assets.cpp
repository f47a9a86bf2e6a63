/*
 * Moves the addresses of remote assets to the folder of the current asset version, and clears the
 * download cache once per version.
 */
#include "flow/remote_assets.h"

#include "engine/folders.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/format.h"

#include <filesystem>

RemoteAssets& RemoteAssets::Current() {
	return Game::Current().Slot<RemoteAssets>();
}

void RemoteAssets::ClearOldCache() {
	const std::string key = Format("AddressableReset{0}", ARVersion);
	if (Preferences::GetInt(key) != 0)
		return;
	std::error_code ignored;
	std::filesystem::remove_all(Folders::Data() / "downloads", ignored);
	Preferences::SetInt(key, 1);
	Preferences::Save();
}

void RemoteAssets::SetDownloadURL(std::string_view address) {
	// Ends in a slash, like a base cut by GetBaseURL: the address x gives x/AndroidV30/.
	downloadURL = Format("{0}/Android{1}/", address, ARVersion);
}

std::string RemoteAssets::TransformInternalId(std::string_view id) const {
	std::string result(id);
	if (!id.starts_with("http"))
		return result;
	const std::string_view base = Util::GetBaseURL(id);
	// The search goes on behind the inserted text, since downloadURL may itself contain base and
	// would then be replaced without end.
	for (size_t at = 0; (at = result.find(base, at)) != result.npos; at += downloadURL.size())
		result.replace(at, base.size(), downloadURL);
	return result;
}

std::string_view Util::GetBaseURL(std::string_view address) {
	const size_t slash = address.rfind('/');
	// For example, a/b/c.png gives a/b/.
	return slash == address.npos ? address : address.substr(0, slash + 1);
}
