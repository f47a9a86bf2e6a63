/*
 * Builds the sample game on a screen of fixed size, shows each motif in turn and notes the height
 * of the widgets that the UI manager's signal reports. The heights are then grouped by owner and
 * packed, one table each. Writing replaces what an earlier run left in the folder.
 */
#include "tools/frame_table.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "foundation/packed_text.h"
#include "tools/sample_game.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace {

struct Listener : Object {
	void Add(const Widget& frame) {
		// The names from the scene's root down, without a "/" before them.
		heights[frame.GetNode()->Path().substr(1)] = int32_t(std::lround(frame.Height()));
	}

	std::map<std::string, int32_t> heights;
};

} // namespace

// "UI Root/Windows/ItemSell/frame" is of "ItemSell", and "UI Root/DefaultUIManager/frame" of "DefaultUIManager".
static std::string OwnerOf(std::string_view path) {
	// The order counts: "Windows/" comes to the front only once "UI Root/" is gone.
	for (const std::string_view outer : {"UI Root/", "Windows/"})
		if (path.starts_with(outer))
			path.remove_prefix(outer.size());
	return std::string(path.substr(0, path.find('/')));
}

std::map<std::string, std::string> FrameTable::Measure() {
	Game::Current().screen.Resize(720, 1280);
	SampleGame::Build();
	Listener listener;
	// Frames asked for while the sample game was built are not heard; the listening begins here.
	UIManager::Instance().frameAsked.Connect(&listener, &Listener::Add);
	for (const Motif& motif : Motifs::All())
		motif.Show(0.1f);
	std::map<std::string, std::vector<FrameInfoClass>> rows;
	for (const auto& [path, height] : listener.heights)
		rows[OwnerOf(path)].push_back({path, height});
	std::map<std::string, std::string> tables;
	for (const auto& [owner, frames] : rows)
		tables[owner] = ExtensionMethods::ToZip(Util::Serialize(frames));
	return tables;
}

void FrameTable::Write() {
	const std::filesystem::path folder = Folders::Assets() / "frames";
	// Measured before a file is removed, so a throw in there leaves the old tables in place.
	const std::map<std::string, std::string> tables = Measure();
	for (const auto& old : std::filesystem::directory_iterator(folder))
		if (!tables.contains(old.path().stem()))
			std::filesystem::remove(old);
	for (const auto& [owner, table] : tables)
		if (!Files::Write(folder / (owner + ".txt"), table))
			throw std::runtime_error("the frames of " + owner + " cannot be written");
	printf("The frames are in %s\n", folder.c_str());
}
