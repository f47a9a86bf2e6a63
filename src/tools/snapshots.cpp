/*
 * Draws the motifs one after another over a single sample battle and saves each as a picture. A
 * failure is only counted, so the others are still made, and it is thrown at the end, after the
 * unknown names are printed.
 */
#include "tools/snapshots.h"

#include "engine/art.h"
#include "engine/log.h"
#include "tools/sample_game.h"
#include "ui/motifs.h"
#include "view/display.h"

#include <cstdio>
#include <filesystem>
#include <stdexcept>

void Snapshots::Take(const std::string& folder, int width, int height) {
	Snapshot snapshot(width, height);
	std::filesystem::create_directories(folder);
	BattleRun& battle = SampleGame::Build();
	int missing = 0;
	for (const Motif& motif : Motifs::All()) {
		// Later motifs would otherwise stand before a battle that is over.
		if (battle.IsFinished())
			battle.Repeat();
		const bool shown = Log::Guard([&] { motif.Show(); }, [&] { return "the picture of " + motif.name; });
		// What keeps its size is drawn sharp from the second time on.
		snapshot.Take();
		if (!shown || !snapshot.Take().SavePng((std::filesystem::path(folder) / (motif.name + ".png")).string()))
			missing++;
	}
	printf("The pictures are in %s\n", folder.c_str());
	for (const std::string& name : Art::Current().Unknown())
		printf("assets/art has no rule for %s\n", name.c_str());
	if (missing > 0)
		throw std::runtime_error(std::to_string(missing) + " pictures could not be made");
}
