/*
 * Shows each motif for a moment while a listener notes the heights of the frames that the
 * UIManager is asked for, then writes them as packed text.
 */
#include "app/frame_table.h"

#include "app/demo.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "foundation/packed_text.h"
#include "ui/motifs.h"

#include <cmath>
#include <cstdio>
#include <stdexcept>

namespace {

struct Listener : Object {
	void Add(const Widget& frame) {
		// The names from the scene's root down, without a "/" before them.
		heights[frame.GetNode()->Path().substr(1)] = int32_t(std::lround(frame.Height()));
	}

	// Keyed by path, so a frame that is asked for again keeps its last height, and the rows come
	// out in the order of their paths. A height of 87.5 is kept as 88.
	std::map<std::string, int32_t> heights;
};

} // namespace

std::vector<FrameInfoClass> FrameTable::Measure() {
	Game::Current().screen.Resize(720, 1280);
	Demo::Build();
	Listener listener;
	UIManager::Instance().frameAsked.Connect(&listener, &Listener::Add);
	for (const Motif& motif : Motifs::All())
		motif.Show(0.1f);
	std::vector<FrameInfoClass> rows;
	for (const auto& [path, height] : listener.heights)
		rows.push_back({path, height});
	return rows;
}

void FrameTable::Write() {
	const std::filesystem::path file = Folders::Assets() / "text" / "FrameInfo.txt";
	if (!Files::Write(file, ExtensionMethods::ToZip(Util::Serialize(Measure()))))
		throw std::runtime_error(file.string() + " cannot be written");
	printf("The frames are in %s\n", file.c_str());
}
