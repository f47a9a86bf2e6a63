/*
 * Shows each motif in each wanted language over the sample game, measures the visible labels and
 * prints those whose text does not fit, along with the translations that are missing. GetFault
 * judges one label, FindTextFaults gathers the faults of a whole subtree, and PrintTextFaults sets
 * the language before it calls either, because texts and translations depend on it.
 */
#include "tools/text_faults.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/templates.h"
#include "foundation/text_table.h"
#include "tools/sample_game.h"
#include "ui/fitting.h"
#include "ui/motifs.h"
#include "view/display.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <set>
#include <utility>

// Returns the first fault that it finds, or an empty text when there is none.
static std::string GetFault(const Label& label, float smallest) {
	TextBlock block = label.Block();
	Fonts& fonts = *Game::Current().fonts;
	if (block.room == TextRoom::Shrink) {
		// With a smallest share of 0.8, a scale of 0.75 gives "shrinks to 75 %". Labels that may
		// shrink are judged by this alone.
		const float scale = fonts.Measure(block).scale;
		return scale < smallest ? Format("shrinks to {0} %", int(scale * 100)) : "";
	}
	// Text that would be cut is measured as if it could run on downwards, since only then does its
	// full height show. One unit of excess is allowed: a height of 40 passes up to 41. A height of
	// 0 sets no limit.
	const bool cuts = block.room == TextRoom::Cut;
	if (cuts)
		block.room = TextRoom::Down;
	const TextExtent extent = fonts.Measure(block);
	if (cuts && block.height > 0 && extent.height > block.height + 1)
		return "is cut";
	// A word that is longer than a line breaks anywhere.
	if (block.room == TextRoom::Down && block.width > 0)
		if (const auto [word, width] = Util::GetWidestWord(block); width > block.width + 1)
			return "breaks within \"" + word + '"';
	// A label with a free layout may be wider than its place without a fault.
	const bool moves = label.layout.free; // such as the line of news
	return !moves && extent.width > label.Width() + 1 ? "is wider than its place" : "";
}

std::vector<TextFault> FindTextFaults(const Node& node, float smallest) {
	std::vector<TextFault> faults;
	// A hidden node is left out with everything below it, and so is one on the layer of the units.
	if (!node.Active() || node.layer == int(eLayerType::Unit))
		return faults;
	if (const Label* label = node.Get<Label>(); label && !label->ShownText().empty())
		if (const std::string what = GetFault(*label, smallest); !what.empty())
			faults.push_back({label, what});
	for (const auto& child : node.Children())
		for (const TextFault& fault : FindTextFaults(*child, smallest))
			faults.push_back(fault);
	return faults;
}

static std::vector<std::string> GetLanguages() {
	// Korean and English are in from the start; others join only when their translation is
	// finished.
	std::vector<std::string> codes{"ko", "en"};
	for (int32_t i = 0; i < int32_t(eSupportLanguage::Max); i++)
		if (Translation::IsFinished(eSupportLanguage(i)))
			codes.emplace_back(Translation::CodeOf(eSupportLanguage(i)));
	return codes;
}

// Of the game's language, and tells how many there are.
static size_t PrintMissingTexts(const std::string& code) {
	const eSupportLanguage language = Locale::GetCurrentSupportLanguage();
	// A language without a file counts as lacking nothing.
	if (!std::filesystem::exists(Translation::FileOf(language)))
		return 0;
	const std::vector<std::string> missing =
	    Translation(language, true).Missing(Files::OfFeatures(Folders::Assets() / "text"));
	for (const std::string& korean : missing)
		printf("%s lacks %s\n", code.c_str(), korean.c_str());
	return missing.size();
}

void PrintTextFaults(const std::string& language, int width, int height) {
	constexpr float smallest = 0.8f;
	Snapshot snapshot(width, height);
	SampleGame::Build();
	// The lines hold language, path, fault and text, but not the motif. A fault that shows under
	// several motifs is therefore printed once, with the first of them, and counted once in the
	// sum.
	std::set<std::string> told;
	size_t missing = 0;
	for (const std::string& code : language.empty() ? GetLanguages() : std::vector{language}) {
		Locale::SetLanguage(code);
		missing += PrintMissingTexts(code);
		for (const Motif& motif : Motifs::All()) {
			// The guard keeps one failing motif from ending the run; the tree is searched all the
			// same.
			Log::Guard([&] { motif.Show(0.35f); }, [&] { return motif.name; });
			for (const TextFault& fault : FindTextFaults(*Game::Current().Root(), smallest)) {
				const std::string line = Format("{0}: {1} {2}: {3}\n", code, fault.label->GetNode()->Path(), fault.what,
				                                fault.label->ShownText());
				if (told.insert(line).second)
					fputs((motif.name + " in " + line).c_str(), stdout);
			}
		}
	}
	printf("%zu texts do not fit, %zu are missing\n", told.size(), missing);
}
