/*
 * Loads the styles of the game and checks a few values, then feeds small texts with one fault
 * each. A refused text must name its line and what was expected, and leave the Styles as they
 * were.
 */
#include "engine/styles.h"

#include "engine/attributes.h"
#include "engine/folders.h"

#include <gtest/gtest.h>

TEST(Styles, TheFileOfTheGameIsSound) {
	Styles styles;
	styles.Load(Folders::Assets() / "styles");
	ASSERT_TRUE(styles.Frame("window"));
	EXPECT_EQ(styles.Frame("window")->width, 680);
	EXPECT_EQ(styles.Frame("window")->rings.size(), 3u);
	EXPECT_EQ(styles.Button("secondary")->normal.frame, "blue");
	// The secondary button shares this value with the primary one, so a change to one alone shows
	// up here.
	EXPECT_EQ(styles.Button("secondary")->pressed.down, styles.Button("primary")->pressed.down);
	EXPECT_FALSE(styles.Frame("no such frame"));
}

TEST(Styles, FaultsNameTheirLineAndWhatWasExpected) {
	// Each entry is a faulty line and a part of the message it must cause. Names can only refer to
	// what stands above them, so the messages list "box" or "plain", defined before the fault.
	const std::pair<std::string, std::string> faults[] = {
	    {R"(<Frame name="a" raduis="3"/>)", "raduis"},
	    {R"(<Frame name="a" radius="wide"/>)", "expected a length for radius, not \"wide\""},
	    {R"(<Frame name="a" fill="goldish"/>)", "or one of gold for fill, not \"goldish\""},
	    {R"(<Frame name="a" shadow="3 2"/>)", "expected size, way down and colour for shadow"},
	    {R"(<Frame name="box"/>)", "a name that is not used yet"},
	    {R"(<Frame name="a" base="bax"/>)", "expected one of box above this line, not \"bax\""},
	    {R"(<Button name="a" frame="bax"/>)", "expected one of box above this line, not \"bax\""},
	    {R"(<Text name="a" font="none"/>)", "expected one of plain above this line"},
	    {R"(<Picture name="a"/>)", "not Picture"},
	};
	for (const auto& [fault, expected] : faults) {
		Styles styles;
		const std::string text =
		    "<Styles>\n<Colors gold=\"FFD873\"/>\n<Font name=\"plain\"><File name=\"a.ttf\"/></Font>\n"
		    "<Frame name=\"box\"/>\n" +
		    fault + "\n</Styles>";
		try {
			styles.LoadText(text, "styles.xml");
			// Reached only if nothing was thrown; without it an accepted fault would pass unseen.
			ADD_FAILURE() << "accepted " << fault;
		} catch (const FileError& error) {
			const std::string message = error.what();
			EXPECT_TRUE(message.starts_with("styles.xml:5: ")) << message;
			EXPECT_NE(message.find(expected), std::string::npos) << message;
		}
		EXPECT_FALSE(styles.Frame("box")) << "a file with a fault changes nothing";
	}
}
