#include "app/demo.h"

#include "engine/camera.h"
#include "engine/clip.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "engine/window.h"
#include "flow/system_popup.h"
#include "foundation/amount_text.h"
#include "foundation/templates.h"
#include "foundation/time.h"
#include "ui/asset_ui.h"
#include "ui/message_box_manager.h"

namespace {

struct Fighter {
	const char* sheet;
	float x;
	float y;
	bool enemy;
};

constexpr Fighter fighters[] = {
    {"NewMagician5", -2.9f, 0.3f, false}, {"NewKnight4", -0.7f, 0.6f, false}, {"NewBerserk5", -1.9f, -0.2f, false},
    {"NewTanker4", -0.6f, -0.8f, false},  {"NewArcher3", -2.9f, -1, false},   {"NewHealer1", -1.9f, -1.7f, false},
    {"ForestMon5", 0.7f, 0.5f, true},     {"ForestMon3", 3, 0.3f, true},      {"HellMon12", 1.5f, -1, true},
    {"ForestMon1", 0.8f, -2.4f, true},    {"ForestMon7", 2.1f, -2.7f, true},  {"HeavenMon3", 3, -2, true},
};

// Walks, strikes and rests in turn.
class DemoFighter : public Component {
public:
	void Started() override { Fight(); }

	Task<> Fight() {
		ClipPlayer* player = Get<ClipPlayer>();
		player->event.Connect(this, &DemoFighter::OnClip);
		for (;;) {
			player->Play("Idle");
			co_await Seconds(Game::Current().random.Range(0.3f, 1.2f));
			player->Play("AttackSE");
			co_await Seconds(0.8f);
		}
	}

	void OnClip(std::string event) {
		if (event != "attack")
			return;
		Particles* hit = Effects::Current().Make("ArcaneFlash", GetNode());
		if (!hit)
			return;
		hit->GetNode()->SetPosition({Get<WorldSprite>()->mirrored ? -0.5f : 0.5f, 0.5f});
		hit->finished.Connect(hit, [hit] { Destroy(hit->GetNode()); });
		hit->Play();
	}
};

void AddFighter(Node* field, const Fighter& fighter) {
	Node* node = field->AddChild(fighter.sheet);
	node->layer = 8;
	node->SetPosition({fighter.x, fighter.y, fighter.y});
	WorldSprite* sprite = node->Add<WorldSprite>();
	sprite->mirrored = fighter.enemy;
	if (fighter.enemy)
		sprite->team = Color::FromHex("C81E1E");
	node->Add<ClipPlayer>()->sheet = fighter.sheet;
	node->Add<DemoFighter>();
}

} // namespace

// The window of the demo: a list, tabs, bars and texts.
class DemoWindow : public Window {
public:
	void Made() override { Refresh(); }
	void Refresh() {
		amount->SetText(ExtensionMethods::ToAbbFormat(int64_t(48'215'300)));
		duration->SetText(Util::GetRemainTimeInfoText(93'784));
		progress->SetValue(0.62f);
	}
	void OnClick_Summon() { progress->SetValue(progress->Value() >= 1 ? 0 : progress->Value() + 0.1f); }

	Ref<Label> amount;
	Ref<Label> duration;
	Ref<ProgressBar> progress;
	BIND(DemoWindow, amount, duration, progress)
	HANDLERS(DemoWindow, OnClick_Summon)
};

class DemoScreen : public Component {
public:
	void OnClick_Open() { Demo::Open("DemoWindow"); }
	BIND(DemoScreen)
	HANDLERS(DemoScreen, OnClick_Open)
};

void Demo::Build() {
	Node* root = Game::Current().Root();
	Node* field = root->AddChild("Field");
	field->SetPosition({0, 0});
	Node* ground = field->AddChild("Background");
	ground->layer = 27;
	ground->SetPosition({0, 1.2f});
	WorldSprite* picture = ground->Add<WorldSprite>();
	picture->atlas = "";
	picture->name = "Forest";
	picture->height = 11.05f;
	for (const Fighter& fighter : fighters)
		AddFighter(field, fighter);

	Node* screen = root->Child("UI Root");
	if (!screen) {
		screen = root->AddChild("UI Root");
		screen->Add<ScreenRoot>();
		screen->layer = Layers::interface;
		screen->AddChild("Windows")->Add<MessageBoxManager>();
	}
	Layouts::Load("DemoScreen", screen)->SetSiblingIndex(0);
	AssetUI::Instance().bar->AddAsset({eAssetType::Silver});
}

void Demo::Open(const std::string& window) {
	const std::optional<eMessageBoxType> type = EnumValue<eMessageBoxType>(window);
	if (const WindowEntry* entry = type ? WindowEntry::Find(*type) : nullptr; entry && entry->sample) {
		entry->sample();
		return;
	}
	if (const std::optional<eSystemPopupType> popup = EnumValue<eSystemPopupType>(window)) {
		Node* screen = Game::Current().Root()->Child("UI Root");
		Layouts::Load("SystemPopup", screen)
		    ->Get<SystemPopup>()
		    ->Show({
		        .popup = *popup,
		        .startTime = Util::GetAddTime(3000),
		        .finishTime = Util::GetAddTime(9000),
		    });
		return;
	}
	if (!Layouts::Exists(window))
		throw std::invalid_argument("there is no window " + window);
	Node* windows = MessageBoxManager::Instance().GetNode();
	if (Node* open = windows->Child(window))
		open->SetActive(true);
	else
		Util::SetLayer(Layouts::Load(window, windows), eLayerType::MessageBox);
}
