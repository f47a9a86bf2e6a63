/*
 * Tests the sound manager through the state of its sources: which exist for a name, how often they
 * started, and what the music source plays and how loudly. A request takes effect in a later step,
 * so the tests run the game briefly before they look. The fixture also counts system popups, which
 * is how a warning about a broken file shows up.
 */
#include "engine/art.h"
#include "engine/camera.h"
#include "engine/folders.h"
#include "foundation/game_option.h"
#include "foundation/system_popup.h"
#include "ui/message_box_manager.h"
#include "ui/sound_manager.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

class SoundManagerTest : public testing::Test {
protected:
	SoundManagerTest() {
		Node* root = game.Root()->AddChild("UI Root");
		root->Add<ScreenRoot>();
		root->AddChild("Windows")->Add<MessageBoxManager>();
		GameOption::Init();
		Util::SystemPopupNeeded().Connect(root, [this](const SystemPopupInfo&) { popups++; });
		sound().Init();
		game.Run(0.1f);
	}

	SoundManager& sound() { return SoundManager::Instance(); }
	// Relies on Init() in the fixture having made a source marked as music.
	const SoundSource& Music() {
		return **std::ranges::find_if(SoundSource::All(), [](const SoundSource* source) { return source->music; });
	}
	// How often each source of a sound has started.
	std::vector<int32_t> Starts(std::string_view name) {
		// An empty list means that no source has this name yet, which differs from a list of
		// zeros.
		std::vector<int32_t> starts;
		for (const SoundSource* source : SoundSource::All())
			if (source->Name() == name)
				starts.push_back(source->Starts());
		return starts;
	}

	static int CountOfUnknown() {
		return int(std::ranges::count_if(Art::Current().Unknown(),
		                                 [](const std::string& name) { return name.starts_with("sounds/"); }));
	}

	Game game;
	int popups = 0;
};

} // namespace

TEST_F(SoundManagerTest, ASoundIsHeardOnceAStepAndByTwoSourcesInTurn) {
	// Neither this request nor the one right after SetSoundList() may be kept for later, so no
	// source exists after the step.
	SoundManager::Play("gold");
	sound().SetSoundList();
	SoundManager::Play("gold");
	game.Run(0.1f);
	EXPECT_EQ(Starts("gold"), std::vector<int32_t>()) << "was asked for before it was loaded";

	// Three requests within one step start the sound once. The next two fall into steps of their
	// own: the second source starts, then the first again, which gives 2 and 1.
	for (int i = 0; i < 3; i++)
		SoundManager::Play("gold");
	game.Run(0.1f);
	EXPECT_EQ(Starts("gold"), std::vector<int32_t>({1}));
	for (int i = 0; i < 2; i++) {
		SoundManager::Play("gold");
		game.Run(0.1f);
	}
	EXPECT_EQ(Starts("gold"), std::vector<int32_t>({2, 1}));
}

TEST_F(SoundManagerTest, TheArtListKnowsEverySound) {
	sound().SetSoundList();
	game.Run(0.1f);
	EXPECT_EQ(CountOfUnknown(), 0);
	EXPECT_EQ(popups, 0);
}

TEST_F(SoundManagerTest, TheLastTrackAskedForIsPlayed) {
	sound().PlayBGM("promotion_001");
	sound().PlayBGM("anime_04_loop");
	game.Run(0.1f);
	EXPECT_EQ(Music().Name(), "anime_04_loop");
	// A count of 1 shows that the first track, replaced within the same step, never started.
	EXPECT_EQ(Music().Starts(), 1);
	sound().PlayBGM("promotion_001");
	// Stopping has to cancel a track that was asked for but hasn't begun yet.
	sound().StopBGM();
	game.Run(0.1f);
	EXPECT_FALSE(Music().IsPlaying());
}

TEST_F(SoundManagerTest, MusicThatIsOffStartsOnlyWhenForced) {
	GameOption::SetOptionValue(eOptionType::BackgroundSoundOnOff, 0);
	sound().SetBGMVolume();
	EXPECT_EQ(Music().volume, 0);
	sound().PlayBGM("promotion_001");
	sound().PlayBGM();
	game.Run(0.1f);
	EXPECT_FALSE(Music().IsPlaying());
	// The second argument overrides the option, and the volume rises from 0 to 0.15 although the
	// option stays off.
	sound().PlayBGM("anime_04_loop", true);
	game.Run(0.1f);
	EXPECT_TRUE(Music().IsPlaying());
	EXPECT_FLOAT_EQ(Music().volume, 0.15f);
}

TEST_F(SoundManagerTest, TracksFollowEachOtherAndBeginAnewAfterTheLast) {
	// A fixed answer in place of chance makes the order of the tracks predictable.
	game.random.Script([](uint64_t) { return 1; });
	sound().PlayBGM();
	game.Run(0.1f);
	std::string played;
	for (int i = 0; i < 16; i++) {
		// Notes the first track and those from i = 8 to 15, nine names in all. The tracks at i = 8
		// and i = 15 are the same, so a round has seven.
		if (i == 0 || i >= 8)
			played += Music().Name() + " ";
		// One long step jumps past the end of the track, and the short run lets the next one
		// start.
		game.Step(Music().Length() + 1);
		game.Run(0.1f);
	}
	EXPECT_EQ(CountOfUnknown(), 0);
	EXPECT_EQ(played, "sport_03_loop sport_03_loop gwendolyn ruins the_longest_night new_thingy_edit 6_East_Meets_West "
	                  "Merry_Monsters sport_03_loop ");
}

TEST_F(SoundManagerTest, OnlyADamagedFileIsWorthAWarning) {
	const std::filesystem::path good = Art::Current().Sound("Button Click")->file;
	const std::filesystem::path damaged = Folders::Data() / "damaged.ogg", lost = Folders::Data() / "lost.ogg";
	std::filesystem::create_directories(damaged.parent_path());
	// The file exists but holds plain text, so it can't be decoded as sound.
	std::ofstream(damaged) << "none";
	// The sound folder is given as "/", so the leading slash of each absolute path is cut off.
	Art::Current().LoadText("<Art sounds=\"/\"><Sounds><Sound name=\"lost\" file=\"" + lost.string().substr(1) +
	                            "\"/><Sound name=\"damaged\" file=\"" + damaged.string().substr(1) +
	                            "\"/></Sounds></Art>",
	                        "test");
	const auto warnings = [&](const std::string& track) {
		const int before = popups;
		sound().PlayBGM(track);
		game.Run(0.1f);
		return popups - before;
	};
	EXPECT_EQ(warnings("lost"), 0);
	EXPECT_EQ(warnings("damaged"), 1);
	// The earlier miss must not be remembered: once the file is there, the same name has to play.
	std::filesystem::copy_file(good, lost);
	EXPECT_EQ(warnings("lost"), 0) << "it was installed meanwhile";
	// The copied file is a short click, so a small length proves that it was really loaded.
	EXPECT_LT(Music().Length(), 30);
}
