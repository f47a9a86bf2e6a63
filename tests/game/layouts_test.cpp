#include "battle/unit_manager.h"
#include "engine/ahead.h"
#include "engine/art.h"
#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/folders.h"
#include "engine/fonts.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/layouts.h"
#include "engine/log.h"
#include "engine/panel.h"
#include "engine/utf8.h"
#include "engine/window.h"
#include "foundation/locale.h"
#include "foundation/templates.h"
#include "foundation/text_table.h"
#include "tools/sample_game.h"
#include "tools/text_faults.h"
#include "ui/busy_indicator.h"
#include "ui/cell_board.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "view/display.h"

#include <gtest/gtest.h>
#include <numeric>
#include <set>

// A wrong field, handler, style or widget name in any file shows here, with its line; so does a picture that nobody
// has.
TEST(Layouts, AllLoad) {
	Game game;
	for (const std::string& name : Layouts::Names()) {
		Node* layout = nullptr;
		EXPECT_NO_THROW(layout = Layouts::Load(name, game.Root())) << name;
		if (!layout)
			continue;
		layout->ForEach<Sprite>([&](const Sprite& sprite) {
			if (sprite.Name().empty())
				return;
			EXPECT_NE(Art::Current().Picture(sprite.Atlas(), sprite.Name()).kind, ArtPicture::Kind::Unknown)
			    << name << ": " << sprite.Atlas() << '/' << sprite.Name();
		});
		layout->ForEach<WayTo>([&](const WayTo& way) {
			const auto window = EnumValue<eMessageBoxType>(way.window);
			EXPECT_TRUE(window && WindowEntry::Find(*window)) << name << ": " << way.window;
		});
	}
}

namespace {

// Goes over everything that can be seen and looks for what a player would stumble over.
class Inspection {
public:
	explicit Inspection(std::string where) : where(std::move(where)) {}

	void LookAtTexts(const Node& node) {
		constexpr float smallest = 0.6f;
		for (const TextFault& fault : FindTextFaults(node, smallest))
			Report(*fault.label->GetNode(), fault.what + ": " + fault.label->ShownText());
	}

	// Behind it are the settings, and with them the languages.
	static bool CanOpenMenu(const Node& screen) {
		if (CellBoard::Exists() && CellBoard::Instance().IsShow())
			return false; // only in pictures
		const Node& menu = *screen.FindBelow("moreInfo");
		const TouchArea* const found =
		    Game::Current().input.Find(Flat(Camera::Of(Layers::Of(menu)).ToScreen(menu.WorldPosition())));
		return found && found->GetNode()->IsBelow(&menu);
	}

	// Names and what people wrote are drawn without markup.
	void LookForKorean(const Node& node) {
		node.ForEach<Label>([&](const Label& label) {
			const std::string text = label.ShownText();
			std::string_view rest = text;
			while (label.Active() && label.Block().markup && !rest.empty())
				if (const char32_t sign = Utf8::Take(rest); sign >= 0xAC00 && sign <= 0xD7A3)
					return Report(*label.GetNode(), "still says " + text);
		});
	}

	void LookAtTouches(const Node& node) {
		if (!node.Active())
			return;
		// What has no room above a page is hidden, though its owner shows it.
		if (!node.takesTouches)
			return;
		if (const Button* button = node.Get<Button>(); button && button->IsEnabled() && CanBeSeen(node))
			Touch(*button);
		for (const auto& child : node.Children())
			LookAtTouches(*child);
	}

	// A finger that changes its mind leaves every picture as it was.
	void TouchAndLeave(const Node& node) {
		std::vector<std::pair<Ref<Sprite>, std::string>> before;
		const auto look = [](const Sprite& sprite) {
			const Button* const button = sprite.GetNode()->GetInParents<Button>();
			return sprite.Atlas() + '/' + sprite.Name() + ' ' +
			       std::to_string(button && button->Picture() == &sprite ? button->Light() : 1);
		};
		node.ForEach<Sprite>([&](Sprite& sprite) { before.emplace_back(&sprite, look(sprite)); });
		std::vector<Ref<Button>> buttons;
		node.ForEach<Button>([&](Button& button) { buttons.emplace_back(&button); });
		for (const Ref<Button>& button : buttons)
			if (button && button->Active() && button->IsEnabled()) {
				const Ref<TouchArea> touch = button->Touch();
				for (Signal<>* const each : {&touch->entered, &touch->pressed, &touch->left, &touch->released})
					if (touch)
						(*each)();
			}
		for (const auto& [sprite, was] : before)
			if (sprite && look(*sprite) != was)
				Report(*sprite->GetNode(), "was " + was + " and is " + look(*sprite));
	}

private:
	// Lists show a part of themselves at a time.
	static bool CanBeSeen(const Node& node) { return !node.GetInParents<ScrollView>() || node.Get<ScrollView>(); }

	// A finger that misses the middle by this much still means the button, or a smaller one on it.
	void Touch(const Button& button) {
		const Node& node = *button.GetNode();
		if (node.Parent()->GetInParents<Button>())
			return;
		constexpr float sideways = 37, up = 27;
		const Rect bounds = button.Bounds();
		const Vector2 middle{bounds.x + bounds.width / 2, bounds.y + bounds.height / 2};
		const Screen& screen = Game::Current().screen;
		for (const Vector2 way : {Vector2(), {sideways, 0}, {-sideways, 0}, {0, up}, {0, -up}}) {
			const Vector3 place = node.ToWorld({middle.x + way.x, middle.y + way.y});
			const Vector2 point = Camera::Of(Layers::Of(node)).ToScreen(place);
			if (point.x < 0 || point.y < 0 || point.x >= float(screen.width) || point.y >= float(screen.height))
				continue;
			const TouchArea* found = Game::Current().input.Find(point);
			if (found && found->GetNode()->IsBelow(&node))
				continue;
			Report(node, way == Vector2()
			                 ? "is covered by " + (found ? found->GetNode()->Path() : "nothing that takes touches")
			                 : "is too small for a finger");
			return;
		}
	}

	// Each fault once, not in every language that shares its texts.
	void Report(const Node& node, const std::string& fault) {
		static std::set<std::string> told;
		if (told.insert(node.Path() + fault).second)
			ADD_FAILURE() << where << ": " << node.Path() << ' ' << fault;
	}

	const std::string where;
};

// Korean and English, the longest words, and one of the other languages in turn: `./play --texts` asks them all.
std::vector<const char*> LanguagesFor(const std::string& motif) {
	static constexpr const char* others[] = {"ja", "zh-CN", "de", "pt", "pl", "es", "fr", "it",   "id",
	                                         "th", "da",    "sv", "no", "nl", "vi", "tr", "zh-TW"};
	return {"ko", "en", "ru", others[std::accumulate(motif.begin(), motif.end(), size_t(0)) % std::size(others)]};
}

// What all pictures share.
struct Stage {
	Stage() {
		SampleGame::Build();
		UnitManager::Instance().DestroyAll();
	}

	Game game;
	Snapshot fonts;
};

// Each thing that the game can show, by itself.
class MotifTest : public testing::TestWithParam<Motif> {
protected:
	MotifTest() {
		Folders::Data(); // which ended with the test before
		if (!stage)
			stage = std::make_unique<Stage>();
	}
	~MotifTest() override {
		Log::Unlisten(listener);
		// What it broke is nobody else's fault.
		if (HasFailure())
			stage = nullptr;
	}
	static void TearDownTestSuite() { stage = nullptr; }

	static inline std::unique_ptr<Stage> stage;
	std::string errors;
	const int listener = Log::Listen([this](const Log::Line& line) { errors += line.text + '\n'; });
};

} // namespace

// Who plays on a phone reads them in passing.
TEST(Layouts, LabelsOfMenusAreLegibleInEveryLanguage) {
	constexpr float smallest = 18; // px
	const Stage stage;
	for (int32_t i = 0; i < int32_t(eSupportLanguage::Max); i++) {
		const std::string code(Translation::CodeOf(eSupportLanguage(i)));
		Locale::SetLanguage(code);
		for (const eMainManu page : {eMainManu::Hero, eMainManu::Inventory}) {
			MainMenu::Instance().ShowMenu(page, true, false);
			const Node& shown = *stage.game.Root()->FindBelow(page == eMainManu::Hero ? "HeroUI" : "InventoryUI");
			PlaceWidgets();
			shown.FindBelow("menu")->ForEach<Label>([&](const Label& label) {
				const TextBlock& block = label.Block();
				EXPECT_GE(block.size * Game::Current().fonts->Measure(block).scale, smallest - 0.01f)
				    << code << ": " << block.text;
			});
		}
	}
}

void PrintTo(const Motif& motif, std::ostream* out) {
	*out << motif.name;
}

TEST_P(MotifTest, FitInEveryLanguage) {
	const Motif& motif = GetParam();
	const size_t unknown = Art::Current().Unknown().size();
	for (const char* code : LanguagesFor(motif.name)) {
		Locale::SetLanguage(code);
		stage->fonts.Draw();
		Inspection inspection(motif.name + " in " + code);
		const Node& screen = *stage->game.Root()->Child("UI Root");
		const bool fromKorean = code == std::string_view("en");
		if (fromKorean) {
			const bool seen = inspection.CanOpenMenu(screen);
			MessageBoxManager::Instance().CloseAll();
			LocaleManager::Instance().UpdateLocale();
			stage->game.Run(1);
			if (seen)
				inspection.LookForKorean(screen);
		}
		motif.Show(0.35f);
		if (fromKorean)
			inspection.LookForKorean(screen);
		inspection.LookAtTexts(screen);
		// Texts change what is where, but a finger has to find everything only once.
		const Node* window = MessageBoxManager::Instance().GetCurrentMessageBoxObject();
		if (motif.name == "Main" || motif.name.starts_with("Menu") || motif.name.starts_with("Crowded"))
			window = &screen;
		else if (motif.name == "RightMenu")
			window = stage->game.Root()->FindBelow("rightMenu");
		Toast::Instance().DoHide(); // by a tap, which leaves the rest to the next one
		if (code == std::string_view("ru") && window) {
			inspection.LookAtTouches(*window);
			inspection.TouchAndLeave(*window);
		}
		EXPECT_EQ(errors, "");
		errors.clear();
	}
	for (size_t i = unknown; i < Art::Current().Unknown().size(); i++)
		ADD_FAILURE() << "assets/art has no rule for " << Art::Current().Unknown()[i];
}

INSTANTIATE_TEST_SUITE_P(All, MotifTest, testing::ValuesIn(Motifs::All()),
                         [](const auto& info) { return info.param.name; });
