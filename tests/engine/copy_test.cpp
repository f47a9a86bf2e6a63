/*
 * Copies a node with its children, components and references into another part of the same tree
 * and checks what goes along. References to nodes within the copied part must lead to their twins,
 * those to nodes outside stay as they are, and listeners stay with the original. At the end the
 * original is destroyed, so that a reference still leading into it would show.
 */
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/panel.h"

#include <gtest/gtest.h>

namespace {

// A cell of a list, as features write them.
class Cell : public Component {
public:
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	Ref<Label> title;
	std::vector<Ref<Sprite>> stars;
	Ref<Node> outside;
	BIND(Cell, title, stars, outside)
};

} // namespace

TEST(CopyTest, ReferencesInTheTreePointIntoTheCopy) {
	Game game;
	Node* other = game.Root()->AddChild("other");
	Node* original = game.Root()->AddChild("cell");
	original->SetPosition({3, 4});
	original->Add<Box>(Direction::Row)->gap = 7;
	Cell* cell = original->Add<Cell>();
	cell->title = original->AddChild("title")->Add<Label>();
	cell->title->SetText("Sword");
	cell->stars = {original->AddChild("star")->Add<Sprite>(), original->AddChild("star")->Add<Sprite>()};
	// Lies beside the copied node, so the copy has to keep this very pointer.
	cell->outside = other;
	Node* buttonNode = original->AddChild("button");
	Sprite* picture = buttonNode->AddChild("picture")->Add<Sprite>();
	picture->Set("icons", "up");
	Button* button = buttonNode->Add<Button>();
	int clicks = 0;
	button->clicked.Connect(button, [&] { clicks++; });
	original->AddChild("field")->Add<TextField>()->SetText("abc");
	game.Step(0.01f);

	Node* copy = original->CopyTo(other);
	game.Step(0.01f);
	EXPECT_EQ(copy->Parent(), other);
	EXPECT_EQ(copy->Position(), Vector3(3, 4));
	EXPECT_NE(copy->id, original->id);
	EXPECT_EQ(copy->Get<Box>()->gap, 7);
	Cell* twin = copy->Get<Cell>();
	ASSERT_NE(twin, nullptr);
	EXPECT_EQ(twin->title->GetNode()->Parent(), copy);
	EXPECT_EQ(twin->title->Text(), "Sword");
	EXPECT_EQ(twin->stars[1]->GetNode()->Parent(), copy);
	EXPECT_EQ(twin->outside, other);

	// The copy's controls work on their own.
	Button* copied = copy->Child("button")->Get<Button>();
	copied->SetInteractable(false);
	EXPECT_NE(copied->Picture(), picture);
	EXPECT_LT(copied->Light(), button->Light());
	// Enabled again before the click, so that zero clicks means the listener was not copied, not
	// that the button was off.
	copied->SetInteractable(true);
	copied->Click();
	EXPECT_EQ(clicks, 0);
	TextField* field = copy->Child("field")->Get<TextField>();
	field->Type("d");
	EXPECT_EQ(field->GetNode()->GetInChildren<Label>()->Text(), "abcd");
	// The label came along with the copy; another one made beside it would give two children.
	EXPECT_EQ(field->GetNode()->ChildCount(), 1);
	EXPECT_EQ(original->Child("field")->Get<TextField>()->Text(), "abc");

	Destroy(original);
	game.Step(0.01f);
	EXPECT_TRUE(twin->title);
	// A node can't be copied into itself.
	EXPECT_THROW(copy->CopyTo(copy), std::logic_error);
}
