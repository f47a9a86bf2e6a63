/*
 * Checks the lists that map names of pictures, clips and sounds to files. One group of tests loads
 * the lists of the game and asks for names that it uses. The other writes small lists of its own,
 * to check the order in which rules are tried and the messages for faults. Lookups that find
 * nothing are part of the contract: they give an unknown kind or a null result and do not throw.
 */
#include "engine/art.h"

#include "engine/attributes.h"
#include "engine/files.h"
#include "engine/folders.h"

#include <filesystem>
#include <gtest/gtest.h>

// Loads the game's lists anew for each test, so names noted as unknown in one test do not show up
// in another.
class ArtTest : public testing::Test {
protected:
	ArtTest() { art.Load(Folders::Assets() / "art"); }
	Art art;
};

TEST_F(ArtTest, EveryFileExists) {
	std::vector<std::string> missing;
	size_t found = 0;
	for (const std::string& file : art.Files()) {
		// Drawn shapes and patterns with a star name no single file that could be looked up, and
		// music is left out of the check.
		if (file.starts_with("shape:") || file.find("/music/") != std::string::npos ||
		    file.find('*') != std::string::npos)
			continue;
		if (std::filesystem::exists(file))
			found++;
		else
			missing.push_back(file);
	}
	// With no file at all the package is absent and the test is skipped; a package with gaps fails
	// and lists them.
	if (found == 0)
		GTEST_SKIP() << "the art package is not installed";
	EXPECT_EQ(missing, std::vector<std::string>());
}

TEST_F(ArtTest, NoFileHidesTheRulesOfAnother) {
	EXPECT_EQ(art.Hidden(), std::vector<std::string>());
}

TEST_F(ArtTest, PatternsChoosePictureAndColour) {
	const ArtPicture& ring = art.Picture("itemIcon2", "ring_dealer4");
	EXPECT_TRUE(ring.file.ends_with("icons/skull_ring.png")) << ring.file;
	EXPECT_NE(ring.shade, art.Picture("itemIcon2", "ring_dealer1").shade);
	EXPECT_EQ(art.Picture("newUI", "quality_a").frame, "cardBlue");
	// A spell name without a rule of its own still gets a picture. An empty name means no picture,
	// which is not the same as an unknown one and is not noted as such.
	EXPECT_NE(art.Picture("spellIcon1", "a spell nobody knows").kind, ArtPicture::Kind::Unknown);
	EXPECT_EQ(art.Picture("uiIcon", "").kind, ArtPicture::Kind::None);
	EXPECT_TRUE(art.Picture("flags", "kr").file.ends_with("/kr.png"));
	// Has to stand before the next lookup, which puts the first name into this list.
	EXPECT_TRUE(art.Unknown().empty());
	EXPECT_EQ(art.Picture("uiIcon", "Class_sword").kind, ArtPicture::Kind::Unknown) << "case matters";
	EXPECT_EQ(art.Unknown(), std::vector<std::string>{"uiIcon/Class_sword"});
}

TEST_F(ArtTest, UnitsHaveAllTheirClips) {
	// Nobody is in the list too: a unit without figures of its own must still have each clip.
	for (const std::string unit :
	     {"NewArcher1", "Silvermagef", "Flameheart", "ForestMon13", "Nobody", "StageIceDragon"}) {
		for (const std::string action : {"Idle", "Walk", "AttackSE", "Skill", "Skill1", "Hit"}) {
			const ArtClip* clip = art.FindClip("", unit + action);
			ASSERT_TRUE(clip) << unit << action;
			EXPECT_FALSE(clip->frames.empty());
			// The same pointer again: a clip that was found once is kept, so callers can hold on
			// to it.
			EXPECT_EQ(clip, art.FindClip("", unit + action));
			// Just Idle has a length of its own; for the other actions the clip leaves it at 0.
			EXPECT_EQ(clip->seconds > 0, action == "Idle") << "figures breathe at their own pace";
		}
	}
	// Unit and action may come apart or as one name.
	EXPECT_EQ(art.FindClip("NewArcher1", "Idle")->frames.front().file,
	          art.FindClip("", "NewArcher1Idle")->frames.front().file);
	EXPECT_FALSE(art.FindClip("", "NewArcher1Dances"));
	EXPECT_TRUE(art.FindClip("", "ArrowN"));
	EXPECT_GT(art.FindClip("", "Magicball2End")->frames.size(), art.FindClip("", "Magicball2")->frames.size());
}

TEST_F(ArtTest, SoundsAreListedOrPlayNothing) {
	EXPECT_TRUE(art.Sound("axe")->file.ends_with("axe.ogg"));
	EXPECT_TRUE(art.Sound("Fire Spell - Shoot 4")->file.ends_with(".ogg"));
	EXPECT_FALSE(art.Sound("no such sound"));
}

TEST(ArtList, NamesBothRulesWhenOneHidesAnother) {
	const std::filesystem::path folder = Folders::Data() / "art";
	std::filesystem::create_directories(folder);
	const auto write = [&](const char* name, const std::string& rules, const std::string& atlas = "") {
		ASSERT_TRUE(
		    Files::Write(folder / name, "<Art><Pictures atlas='" + atlas + "'>\n" + rules + "</Pictures></Art>"));
	};
	// The braces stand for two names, mail and chat, with one sign for each.
	write("common.xml", R"(<Picture name="*" sign="?"/> <Picture name="top_{mail,chat}" sign="a b"/>)");
	write("bag.xml", R"(<Picture name="bag_#" sign="1"/> <Picture name="top_chat" sign="c"/>)");
	write("chat.xml", R"(<Picture name="{bag,chat}_1" sign="2"/>)", "chat");
	Art art;
	art.Load(folder);
	// The common list goes before bag.xml although its name sorts later, and so takes top_chat. In
	// bag.xml the pattern bag_# covers bag_1 and hides it from chat.xml, although that list is for
	// one atlas. The star in the common list hides nothing, as it is tried last.
	const std::vector<std::string> hidden = {"top_chat of art/bag.xml:2 is taken by art/common.xml:2",
	                                         "bag_1 of art/chat.xml:2 is taken by art/bag.xml:2"};
	EXPECT_EQ(art.Hidden(), hidden);
	EXPECT_EQ(art.Picture("uiIcon", "anything").sign, "?") << "what serves all the rest comes last";
	EXPECT_EQ(art.Picture("uiIcon", "bag_2").sign, "1");
}

TEST(ArtList, FaultsNameTheirLine) {
	const std::pair<std::string, std::string> faults[] = {
	    {R"(<Pictures><Picture name="a"/></Pictures>)", "expected a file, a frame, a sign"},
	    {R"(<Pictures><Picture name="a" file="b" faces="0.4,0.2"/></Pictures>)", "not \"0.4,0.2\""},
	    {R"(<Units><Unit name="a" figures="Nobody"/></Units>)", "not \"Nobody\""},
	    {R"(<Clips><Clip name="a"/></Clips>)", "expected <Clip"},
	    {R"(<Paintings/>)", "not Paintings"},
	};
	for (const auto& [fault, expected] : faults) {
		Art art;
		try {
			art.LoadText("<Art>\n" + fault + "\n</Art>", "art.xml");
			// Reached just when the faulty list was loaded without an error.
			ADD_FAILURE() << "accepted " << fault;
		} catch (const FileError& error) {
			EXPECT_TRUE(std::string(error.what()).starts_with("art.xml:2: ")) << error.what();
			EXPECT_NE(std::string(error.what()).find(expected), std::string::npos) << error.what();
		}
	}
}
