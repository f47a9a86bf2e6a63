/*
 * Checks the widgets that the player reads and touches: labels, text fields, toggles, lists and
 * buttons, and the counting of UTF-8 signs beneath them. The tests hang widgets into the node tree
 * of a fresh game, act as a finger or keyboard would, and compare texts, sizes and offsets. Where
 * time matters, game.Run moves it. Many checks concern events: what raises them, in which order,
 * and what must stay silent.
 */
#include "engine/attributes.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/panel.h"
#include "engine/utf8.h"

#include <gtest/gtest.h>

namespace {

class ControlsTest : public testing::Test {
protected:
	// The widget belongs to its node in the game's tree, so the pointer is good while the game and
	// the node live.
	template<class T>
	T* Add(const char* name = "widget") {
		return game.Root()->AddChild(name)->Add<T>();
	}

	Game game;
};

} // namespace

TEST_F(ControlsTest, LabelsReadTheirLayoutAndMeasureInTheSameCall) {
	Label* label = Add<Label>();
	Attributes attributes("test.xml", 3, "Label",
	                      {{"text", "확인"}, {"size", "20"}, {"room", "free"}, {"color", "FF000080"}, {"wrong", "1"}});
	label->Read(attributes);
	// Read leaves the attribute it does not know, and Finish reports the leftover. This is how a
	// misspelt name in a layout is noticed.
	EXPECT_THROW(attributes.Finish(), FileError);
	// At size 20 a Korean letter is 20 wide and a Latin one 10: two of the first make 40, as do
	// the four of abcd below, where the colour marks take no room.
	EXPECT_FLOAT_EQ(label->PrintedWidth(), 40);
	EXPECT_EQ(label->top->r, 1);
	// 80 in hex is 128 of 255, about 0.502.
	EXPECT_NEAR(label->color.a, 0.5f, 0.01f);
	label->SetText("[FF0000]abcd[-]");
	EXPECT_FLOAT_EQ(label->Width(), 40);

	Label::translate = [](std::string_view korean) { return std::string(korean == "확인" ? "OK!" : korean); };
	label->SetLayoutText("확인");
	EXPECT_EQ(label->ShownText(), "OK!");
	EXPECT_FLOAT_EQ(label->PrintedWidth(), 30);
	// The function is shared by the labels of all tests, so it must not stay set.
	Label::translate = nullptr;
}

TEST_F(ControlsTest, LabelsGrowAndReturnToTheirSize) {
	Label* label = Add<Label>();
	label->layout.width = 100;
	label->layout.height = 30;
	label->SetFontSize(20);
	label->SetRoom(TextRoom::Cut);
	label->SetText("twenty letters and more, on lines");
	EXPECT_EQ(label->Height(), 30);
	label->SetRoom(TextRoom::Down);
	EXPECT_EQ(label->Width(), 100);
	// 33 letters of width 10 need at least four lines in a width of 100.
	EXPECT_GT(label->Height(), 90);
	label->SetRoom(TextRoom::Cut);
	// The height comes back from the layout, not from the grown label.
	EXPECT_EQ(label->Height(), 30);

	Label* free = Add<Label>();
	free->SetFontSize(20);
	free->SetText("ab");
	// With the pivot at the left edge, a longer text grows to the right and the edge stays.
	free->SetPivot({0, 0.5f});
	const float left = free->Corners()[0].x;
	free->SetText("abcdef");
	EXPECT_EQ(free->Width(), 60);
	EXPECT_EQ(free->Corners()[0].x, left);
}

TEST_F(ControlsTest, TypesLetterByLetter) {
	Label* label = Add<Label>();
	int ended = 0;
	label->typed.Connect(label, [&] { ended++; });
	label->SetText("[b]abcdef[/b]");
	// 30 letters a second: three after 0.1 s, and the sixth after 0.2 s. The marks for bold are
	// not counted as letters.
	label->Type(30);
	game.Run(0.1f);
	EXPECT_EQ(label->ShownLetters(), 3);
	game.Run(0.15f);
	EXPECT_EQ(ended, 1);
	label->Type(30);
	label->FinishTyping();
	// Finishing twice must not raise the event twice.
	label->FinishTyping();
	EXPECT_EQ(ended, 2);
	EXPECT_FALSE(label->Typing());
}

TEST_F(ControlsTest, TextFieldsCutBetweenSigns) {
	TextField* field = Add<TextField>();
	int changes = 0;
	field->changed.Connect(field, [&] { changes++; });
	field->limit = 4;
	field->SetText("한a");
	// Setting the text from code raises no event; the three changes counted below come from typing
	// and deleting.
	EXPECT_EQ(changes, 0);
	// An unfinished letter is shown in the label but is not yet part of the text.
	field->Compose("그");
	EXPECT_EQ(field->GetNode()->GetInChildren<Label>()->Text(), "한a그");
	EXPECT_EQ(field->Text(), "한a");
	// The line break and the torn letter at the end are dropped.
	field->Type("글\n\xED\x95");
	EXPECT_EQ(field->Text(), "한a글");
	field->PressKey("Left");
	field->PressKey("Backspace");
	EXPECT_EQ(field->Text(), "한글");
	// Two signs are there and four are allowed, so a and b go in before the last letter and c is
	// refused.
	field->Type("abc");
	EXPECT_EQ(field->Text(), "한ab글");
	EXPECT_EQ(field->Caret(), 3);
	EXPECT_EQ(changes, 3);
	field->PressKey("Home");
	field->PressKey("Delete");
	// At the start there is nothing to delete before the caret.
	field->PressKey("Backspace");
	EXPECT_EQ(field->Text(), "ab글");
}

TEST_F(ControlsTest, TheFirstDigitAfterATapReplacesANumber) {
	TextField* field = Add<TextField>();
	field->number = true;
	field->limit = 4;
	const auto type = [&](const char* digits) {
		// One sign per call, as from a keyboard, so that just the first digit can replace the old
		// number.
		for (const char* digit = digits; *digit; digit++)
			field->Type(std::string(1, *digit));
		return field->Text();
	};
	field->SetText("2400");
	field->Focus();
	// The letter is ignored and does not use up the replacement, or 1040 would be added to 2400.
	EXPECT_EQ(type("a1040"), "1040");
	field->Focus();
	// Moving the caret ends the replacement: 1040 loses its 4, and the 9 goes in at that place.
	field->PressKey("Left");
	field->PressKey("Backspace");
	EXPECT_EQ(type("9"), "1090") << "he mends it";
	field->Focus();
	field->PressKey("Backspace");
	// Deleting first leaves nothing of 1090 either.
	EXPECT_EQ(type("7"), "7");
	field->Focus();
	field->Unfocus();
	EXPECT_EQ(type("1"), "71") << "nobody has tapped";

	field->number = false;
	field->Focus();
	EXPECT_EQ(type("ab"), "71ab") << "a text goes on";
}

TEST_F(ControlsTest, AFieldTakesNoLetterThatHasNoRoom) {
	TextField* field = Add<TextField>();
	// The test counts bytes: the Korean letter has 3, so a and b fill the 5.
	field->fits = [](const std::string& text) { return text.size() <= 5; };
	field->SetText("한");
	field->Type("ab글c");
	EXPECT_EQ(field->Text(), "한ab");
	field->PressKey("Home");
	field->Type("c");
	EXPECT_EQ(field->Text(), "한ab");
	// A refused letter must not move the caret.
	EXPECT_EQ(field->Caret(), 0);
}

TEST_F(ControlsTest, TogglesFlipFirstAndOnlyThePlayerRaisesEvents) {
	Toggle* first = Add<Toggle>("0");
	Toggle* second = Add<Toggle>("1");
	first->group = second->group = 1;
	std::string story;
	first->changed.Connect(first, [&](bool on) { story += on ? "first on;" : "first off;"; });
	// IsOn is asked within the event, which shows that the state changes before anyone is told.
	second->changed.Connect(second, [&](bool on) { story += on && second->IsOn() ? "second on;" : "second off;"; });
	first->Set(true);
	EXPECT_EQ(story, "");
	second->Click();
	// A toggle of a group stays on when it is clicked again, and no event follows.
	second->Click();
	EXPECT_EQ(story, "first off;second on;");
	second->SetInteractable(false);
	second->Click();
	EXPECT_TRUE(second->IsOn());
}

TEST_F(ControlsTest, ListsMoveByWholePixelsOfTheScreen) {
	// 1280 units of the layout become 1440 pixels, 1.125 pixels for a unit.
	game.screen.FitInto(810, 1440);
	ScrollView* list = Add<ScrollView>();
	list->layout.height = 200;
	Widget* row = list->GetNode()->AddChild("row")->Add<Widget>();
	row->layout.height = 900;
	list->PlaceNow();
	const float top = row->GetNode()->Position().y;
	list->Hold();
	for (int i = 0; i < 20; i++) {
		// 0.3 units are about a third of a pixel. The rest has to be carried from one drag to the
		// next, or rounding would keep the list in place for ever.
		list->Drag({0, 0.3f});
		const float pixels = (row->GetNode()->Position().y - top) * 1440 / 1280;
		EXPECT_NEAR(pixels, std::round(pixels), 0.001f);
	}
	EXPECT_NEAR(row->GetNode()->Position().y - top, 6, 1) << "slow fingers arrive, too";
}

TEST_F(ControlsTest, ListsScrollWithinTheirContentAndSpringBack) {
	ScrollView* list = Add<ScrollView>();
	list->layout.width = 100;
	list->layout.height = 200;
	Node* rows = list->GetNode()->AddChild("rows");
	Grid* grid = rows->Add<Grid>();
	grid->cellWidth = 50;
	grid->cellHeight = 100;
	for (int i = 0; i < 10; i++)
		rows->AddChild(std::to_string(i))->Add<Widget>();
	list->PlaceNow();
	// Ten cells in two columns make five rows, 500 high, of which 200 are in view.
	EXPECT_EQ(list->Limit().y, 300);
	const float top = rows->Position().y;

	list->ToRow(2);
	EXPECT_EQ(list->Offset().y, 200);
	EXPECT_FLOAT_EQ(rows->Position().y, top + 200);
	list->ToEnd();
	EXPECT_EQ(list->Offset().y, 300);

	list->Hold();
	for (int i = 0; i < 5; i++) {
		game.Run(1.0f / 60);
		list->Drag({0, 40});
	}
	// Beyond the end the list follows at half the way: five drags of 40 move it by 100.
	EXPECT_FLOAT_EQ(list->Offset().y, 400);
	list->LetGo();
	game.Run(1);
	EXPECT_FLOAT_EQ(list->Offset().y, 300);

	list->Hold();
	game.Run(1.0f / 60);
	list->Drag({0, -20});
	list->LetGo();
	game.Run(1);
	// The drag took it back by 20 at most; the rest is the swing it keeps after it was let go.
	EXPECT_LT(list->Offset().y, 250);
	EXPECT_GT(list->Offset().y, 0);
	DestroyChildren(rows);
	game.Run(0.1f);
	// Without rows the limit is 0, and the old offset must not remain.
	EXPECT_EQ(list->Offset().y, 0);
}

// A byte that starts no valid sign counts as one sign, and so does a torn beginning. First and
// Last give at least 1 for these, so a loop that cuts off signs moves on.
TEST(Utf8Test, CountsSignsAlsoInTornTexts) {
	EXPECT_EQ(Utf8::Count("a한😀"), 3);
	EXPECT_EQ(Utf8::Last("한"), 3u);
	EXPECT_EQ(Utf8::Last("a\x95"), 1u);
	EXPECT_EQ(Utf8::Last(""), 0u);
	EXPECT_EQ(Utf8::Count("\xED\x95"), 1);
	EXPECT_EQ(Utf8::First("\xFF"), 1u);
}

TEST_F(ControlsTest, AButtonIsHeardBeforeItActsUnlessItIsQuiet) {
	Button* const button = Add<Button>();
	std::string story;
	game.input.buttonUsed.Connect(button, [&] { story += "heard "; });
	button->clicked.Connect(button, [&] { story += "acts "; });
	// Heard comes before acts. The quiet button just acts, and the disabled one does neither.
	button->Click();
	button->quiet = true;
	button->Click();
	button->SetInteractable(false);
	button->Click();
	EXPECT_EQ(story, "heard acts acts ");
}
