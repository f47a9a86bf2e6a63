#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A request for one picture or sound, or for a group of them. It ends in a later frame, once and whatever happens.
struct AssetLoad {
	std::vector<std::string> keys;
	bool done = false;
	bool failed = false;
};

// Pictures and sounds by key, as the art list names them. All of them lie on the disk: loading tells whether there is
// such a thing, and the view reads the file when it is first shown.
namespace Assets {

// Requests for a key that is under way join.
std::shared_ptr<const AssetLoad> Load(const std::string& key);
// All assets of a label of assets/labels.xml.
std::shared_ptr<const AssetLoad> LoadLabel(const std::string& label);

// Decides instead of the art list whether a key can be loaded, for tests of failures.
void AnswerWith(std::function<bool(std::string_view key)> exists);

// Ends what is under way; the game calls it in each frame.
void Step();

} // namespace Assets
