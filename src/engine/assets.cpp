/*
 * Load and LoadLabel put requests into a list kept in the current game's slot, and Step settles
 * that whole list in one pass. A caller therefore gets an unfinished request and has to look at it
 * again after the next Step. Whether a key exists is asked of the function given to AnswerWith if
 * there is one, and otherwise of the art list.
 */
#include "engine/assets.h"

#include "engine/art.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "engine/xml.h"

#include <algorithm>
#include <map>

namespace {

struct Loads {
	std::vector<std::shared_ptr<AssetLoad>> running;
	std::function<bool(std::string_view)> exists;
};

Loads& Current() {
	return Game::Current().Slot<Loads>();
}

bool Exists(const std::string& key) {
	if (const auto& exists = Current().exists)
		return exists(key);
	Art& art = Art::Current();
	return art.Picture({}, key).kind != ArtPicture::Kind::Unknown || art.Sound(key);
}

const std::map<std::string, std::vector<std::string>, std::less<>>& Labels() {
	static const auto labels = [] {
		std::map<std::string, std::vector<std::string>, std::less<>> read;
		for (const XmlElement& element : ReadXml((Folders::Assets() / "labels.xml").string()).children) {
			Attributes attributes = element.Read();
			std::string name;
			attributes.Get("name", name);
			attributes.Finish();
			for (const XmlElement& asset : element.children) {
				Attributes named = asset.Read();
				named.Get("name", read[name].emplace_back());
				named.Finish();
			}
		}
		return read;
	}();
	return labels;
}

} // namespace

std::shared_ptr<const AssetLoad> Assets::Load(const std::string& key) {
	auto& running = Current().running;
	// Just the keys are compared, so this also joins a label request that holds exactly this one
	// key.
	for (const auto& load : running)
		if (load->keys.size() == 1 && load->keys.front() == key)
			return load;
	return running.emplace_back(std::make_shared<AssetLoad>(AssetLoad{{key}}));
}

std::shared_ptr<const AssetLoad> Assets::LoadLabel(const std::string& label) {
	const auto found = Labels().find(label);
	auto load = std::make_shared<AssetLoad>();
	// An unknown label leaves the keys empty, and all_of over nothing is true: the request ends as
	// done, not as failed.
	if (found != Labels().end())
		load->keys = found->second;
	return Current().running.emplace_back(load);
}

void Assets::AnswerWith(std::function<bool(std::string_view)> exists) {
	Current().exists = std::move(exists);
}

void Assets::Step() {
	// The list is emptied before any key is checked, so a request added meanwhile goes into the
	// new list and waits for the next Step instead of disturbing this loop.
	for (const auto& load : std::exchange(Current().running, {})) {
		load->failed = !std::all_of(load->keys.begin(), load->keys.end(), Exists);
		load->done = true;
	}
}
