/*
 * Loads layouts from XML text and checks the tree they make, the places of its boxes and the
 * messages for faulty text. Classes name their fields in BIND and their click methods in HANDLERS;
 * loading finds a class by its name, fills a field from the element of the same name and connects
 * a button to its handler. Made() runs after the fields are filled. Boxes are placed in a frame or
 * by PlaceWidgets(), so one of these has to come before sizes and positions are read.
 */
#include "engine/attributes.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/window.h"

#include <gtest/gtest.h>

namespace {

class PriceRow : public Component {
public:
	Ref<Label> amount;
	BIND(PriceRow, amount)
};

// hint and OnClick_Buy are bound here but used by the layout of TestShop, so loading has to reach
// the fields and handlers of a base class too.
class BaseWindow : public Window {
public:
	void OnClick_Buy() { bought++; }
	int bought = 0;
	Ref<Label> hint;
	BIND(BaseWindow, hint)
	HANDLERS(BaseWindow, OnClick_Buy)
};

class TestShop : public BaseWindow {
public:
	void Made() override { madeWithFields = rows.size() == 2 && speed == 1.5f; }
	// A handler may be a task: bought changes a frame after the click, not within Click().
	Task<> OnClick_Wait() {
		co_await NextFrame();
		bought = 100;
	}

	// Two elements share the name rows, and each adds an entry, in the order of the text.
	std::vector<Ref<PriceRow>> rows;
	float speed = 0;
	bool madeWithFields = false;
	BIND(TestShop, rows, speed)
	HANDLERS(TestShop, OnClick_Wait)
};

constexpr const char* shop = R"(<Window name="TestShop" width="600" title="상점">
	<Value name="speed" is="1.5"/>
	<Label name="hint" style="reading" text="확인"/>
	<Row name="rows" class="PriceRow" gap="10">
		<Label name="amount" style="value" grow="1"/>
		<Button name="buy" style="primary" width="200" click="OnClick_Buy"/>
	</Row>
	<Row name="rows" class="PriceRow">
		<Label name="amount" style="value"/>
		<Button name="wait" style="primary" click="OnClick_Wait"/>
	</Row>
</Window>)";

class LayoutTest : public testing::Test {
protected:
	// Expects a FileError whose text starts with "test:", the line of the fault and a colon, and
	// holds part somewhere, such as a name that would have been known.
	void ExpectFault(const std::string& xml, int line, const std::string& part) {
		try {
			Layouts::LoadText("test", xml, game.Root());
			ADD_FAILURE() << "accepted: " << xml;
		} catch (const FileError& error) {
			const std::string text = error.what();
			EXPECT_TRUE(text.starts_with("test:" + std::to_string(line) + ":")) << text;
			EXPECT_NE(text.find(part), std::string::npos) << text;
		}
	}

	Game game;
};

} // namespace

TEST_F(LayoutTest, FillsFieldsAndConnectsHandlersByName) {
	Node* node = Layouts::LoadText("shop", shop, game.Root());
	TestShop* window = node->Get<TestShop>();
	ASSERT_NE(window, nullptr);
	EXPECT_TRUE(window->madeWithFields);
	EXPECT_EQ(window->hint->Text(), "확인");
	EXPECT_TRUE(window->rows[1]->amount);
	EXPECT_EQ(window->Shadow()->name, "Shadow");
	EXPECT_EQ(window->Body()->name, "Body");

	// Find takes the first of the two rows, the one with buy; wait is reached through rows[1].
	node->Find("Body/Content/rows/buy")->Get<Button>()->Click();
	EXPECT_EQ(window->bought, 1);
	window->rows[1]->GetNode()->Find("wait")->Get<Button>()->Click();
	game.Step(0.1f);
	EXPECT_EQ(window->bought, 100);
	node->Find("Body/closeButton")->Get<Button>()->Click();
	EXPECT_FALSE(node->Active());
}

TEST_F(LayoutTest, RowsAndColumnsPlaceThemselves) {
	Node* node = Layouts::LoadText("shop", shop, game.Root());
	PlaceWidgets();
	const Widget* row = node->Find("Body/Content/rows")->Get<Widget>();
	EXPECT_EQ(node->Find("Body/Content")->Get<Widget>()->Width(), 600);
	// 24 stay free on both sides, so 552 remain.
	EXPECT_EQ(row->Width(), 600 - 2 * 24);
	const Widget* amount = row->GetNode()->Find("amount")->Get<Widget>();
	const Widget* buy = row->GetNode()->Find("buy")->Get<Widget>();
	// amount grows into what is left: 552 - 10 - 200 = 342.
	EXPECT_EQ(amount->Width() + 10 + buy->Width(), row->Width());
	EXPECT_FLOAT_EQ(buy->GetNode()->Position().x + buy->Width() / 2, row->Width() / 2);
	// Whoever is put into its row once more keeps its place there.
	buy->GetNode()->SetParentAndReset(row->GetNode());
	PlaceWidgets();
	EXPECT_FLOAT_EQ(buy->GetNode()->Position().x + buy->Width() / 2, row->Width() / 2);
	// The first row stands above the second.
	const Node* content = node->Find("Body/Content");
	// Child 0 is the hint, so the rows are 1 and 2; y grows upwards.
	EXPECT_GT(content->Child(size_t(1))->Position().y, content->Child(size_t(2))->Position().y);
}

TEST_F(LayoutTest, RefusesWhatNobodyKnows) {
	ExpectFault("<Column>\n<Lable/>\n</Column>", 2, "expected one of");
	ExpectFault("<Column gap=\"wide\"/>", 1, "expected a number for gap");
	ExpectFault("<Column>\n\n<Label styel=\"x\"/></Column>", 3, "knows no styel; it knows");
	ExpectFault("<Column frame=\"golden\"/>", 1, "window");
	ExpectFault("<Label style=\"golden\"/>", 1, "reading");
	ExpectFault("<Row class=\"PriceRow\">\n<Button name=\"amount\"/>\n</Row>", 1, "another kind");
	ExpectFault("<Row class=\"PriceRow\"/>", 1, "expected an element named \"amount\"");
	ExpectFault("<Row class=\"NoRow\"/>", 1, "no class NoRow");
	ExpectFault("<Row class=\"PriceRow\">\n<Label name=\"amount\"/>\n<Value name=\"speed\" is=\"1\"/></Row>", 3,
	            "has no field speed");
	ExpectFault("<Window name=\"TestShop\">\n<Button click=\"OnClick_Fly\"/></Window>", 2, "no handler OnClick_Fly");
	ExpectFault("<Column>\n<Use layout=\"NoSuchLayout\"/></Column>", 2, "there is no layout");
	game.Step(0.1f);
	// None of the refused layouts leaves nodes behind once a frame has passed.
	EXPECT_EQ(game.Root()->ChildCount(), 0);
}

TEST_F(LayoutTest, OnlyWhatChangedIsPlacedAgain) {
	// Chooses its text by its width, as some rows do.
	class Chooser : public Component {
	public:
		void SizeChanged() override {
			Node* below = GetNode()->Child("text");
			if (below)
				below->Get<Label>()->SetText(Get<Widget>()->Width() > 300 ? "a long text" : "short");
		}
	};
	Node* node = Layouts::LoadText("nested", R"(<Column width="400">
		<Row name="row"><Column name="column" grow="1"><Label name="text" size="20" text="short"/></Column><Label name="end" size="20" text="ab"/></Row>
		<Label name="below" size="20" text="below"/>
	</Column>)",
	                               game.Root());
	Node* column = node->Find("row/column");
	column->Add<Chooser>();
	game.Step(0.01f);
	const float below = node->Child("below")->Position().y;
	// 400 less the 20 that "ab" takes. This is over 300, so Chooser has put in the long text.
	EXPECT_EQ(column->Get<Widget>()->Width(), 380);

	// A deeper change moves what stands after it.
	Label* text = column->Child("text")->Get<Label>();
	text->SetFontSize(40);
	game.Step(0.01f);
	EXPECT_LT(node->Child("below")->Position().y, below);
	text->SetFontSize(20);

	// A change while the boxes are placed counts in the same frame.
	node->Get<Box>()->layout.width = 300;
	// layout was written to directly, so the box has to be told.
	node->Get<Box>()->Invalidate();
	game.Step(0.01f);
	// The column is down to 280, not over 300.
	EXPECT_EQ(text->Text(), "short");
	// Two lines would push below down. Chooser puts one line in their place while the boxes are
	// placed, and below has to be back where it began in that same frame.
	text->SetText("a\nb");
	node->Get<Box>()->layout.width = 400;
	node->Get<Box>()->Invalidate();
	game.Step(0.01f);
	EXPECT_EQ(text->Text(), "a long text");
	EXPECT_EQ(node->Child("below")->Position().y, below);

	// What changed while it was hidden stands right when it is shown.
	column->SetActive(false);
	game.Step(0.01f);
	// The larger text has to count in the first frame after the column is shown again.
	text->SetFontSize(40);
	game.Step(0.01f);
	column->SetActive(true);
	game.Step(0.01f);
	EXPECT_LT(node->Child("below")->Position().y, below);
	EXPECT_EQ(text->Height(), text->PrintedHeight());
}
