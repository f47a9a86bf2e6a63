#pragma once

#include <string>
#include <string_view>

// Pictures and sounds that a build leaves out to fetch them later, from a folder for each version of the assets. This
// build brings all of them along.
class RemoteAssets {
public:
	static constexpr std::string_view ARVersion = "V30";

	static RemoteAssets& Current();

	// Forgets what was fetched for another version, once for each.
	static void ClearOldCache();
	// Takes the address that the server gives.
	void SetDownloadURL(std::string_view address);
	// Where the asset of this id lies: remote ones move to the folder of this version.
	std::string TransformInternalId(std::string_view id) const;

private:
	std::string downloadURL;
};

namespace Util {

// The address up to its last slash, and as it is when it has none.
std::string_view GetBaseURL(std::string_view address);

} // namespace Util
