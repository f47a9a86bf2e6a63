/*
 * Shows the boosts that have time left beside the battle, with the wait for adverts, and lets the
 * player switch a boost on or off. BuffBar gives its items their types and refreshes them when
 * BuffManager signals a change and once in sixty frames. A click on an item opens BuffItemControl,
 * whose switch goes through Util::SwitchBoost back to the manager.
 */
#include "shop/screens/buff_bar.h"

#include "data/ad_delays.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/doors/shop.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

using enum eBuffMenuType;

// The value of the type is the index, so the names must stay in the order of the enum, and a new
// type needs its own entry.
static std::string GetIcon(eBuffMenuType type) {
	constexpr const char* icons[] = {"top_pause", "icon_x2", "hero_auto", "bag_dismantle", "x2gold_pvp"};
	return icons[size_t(type)];
}

static const auto control = WindowOf<BuffItemControl>(Open::BuffItemControl).Sample([] {
	Mine<BuffManager>().AddBuff(StageGold2x, 5400);
	Open::BuffItemControl(nullptr, StageGold2x);
});

static const bool pictured = Motifs::Add(
    "Boosts",
    [](int) {
	    // The time grows with the square of the type's value, so the signs differ: a value of 2
	    // gives 1200 * 5 = 6000.
	    for (const eBuffMenuType type : {Speed, AutoLevelUp, AutoExtract, StageGold2x})
		    Mine<BuffManager>().AddBuff(type, 1200 * (1 + int64_t(type) * int64_t(type)));
	    Mine<BuffManager>().SetEnable(AutoLevelUp, false);
	    Util::SetADDelay();
	    BuffBar::Instance().Init();
    },
    0,
    [] {
	    if (BuffBar::Exists())
		    BuffBar::Instance().SetActive(false);
    });

void Util::SwitchBoost(eBuffMenuType type, bool on) {
	// The notice follows the state that SetEnable returns, not the wish, since the two may differ.
	const bool isOn = Mine<BuffManager>().SetEnable(type, on);
	Toast::Instance().Show(eToastType::NormalMessage, BuffManager::GetNotice(type, isOn));
}

// -- one boost

void BuffItem::Init(eBuffMenuType newType) {
	type = newType;
	icon->SetName(GetIcon(type));
	UpdateInfo();
}

void BuffItem::UpdateInfo() {
	// A boost that is switched off but has time left stays visible; it merely loses its effect.
	SetActive(Mine<BuffManager>().IsRemainTime(type) && !Mine<BuffManager>().AreHidden());
	effect->SetActive(Mine<BuffManager>().IsEnable(type));
	remainTime->SetText(Mine<BuffManager>().GetRemainTime(type, true));
}

void BuffItem::OnClick_Item() {
	if (!UIManager::Instance().characterInventoryShown)
		Open::BuffItemControl(nullptr, type);
}

// -- the wait for adverts

void ADDelay::UpdateProgress() {
	// Present only while the player has to wait. The fill takes the delay progress as it is,
	// whereas the bar in ADSkipConfirm takes 1 minus it.
	SetActive(!Util::CanShowAD());
	progress->fill = Util::GetADDelayProgress();
}

void ADDelay::OnClick_Item() {
	ToolTip::Instance().Show(GetNode(), Util::GetRemainTimeInfoForADDelay());
}

// -- all of them

void BuffBar::Join(GameFlow& flow) {
	// Instance is called when the signal comes, so joining needs no bar yet.
	flow.inited.Connect(&DataManager::Instance(), [] { Instance().Init(); });
}

static const bool joins = GameFlow::Add("BuffBar", &BuffBar::Join);

void BuffBar::Init() {
	GetNode()->SetParentAndReset(UIManager::Instance().boostSigns.Get());
	// The items stand for consecutive types from Speed on, so their order in the layout must match
	// the enum.
	for (size_t i = 0; i < buffItem.size(); i++)
		buffItem[i]->Init(eBuffMenuType(size_t(Speed) + i));
	Mine<BuffManager>().changed.Connect(this, [this](eBuffMenuType, bool) { UpdateInfo(); });
	// The bar may have been switched off before, as the picture's closing step does.
	SetActive(true);
	UpdateInfo();
}

void BuffBar::UpdateInfo() {
	for (const Ref<BuffItem>& item : buffItem)
		item->UpdateInfo();
	adDelay->UpdateProgress();
}

void BuffBar::Step() {
	// Time runs down without a change signal, so the texts and the boosts that have run out are
	// caught here.
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}

// -- the switch

void BuffItemControl::Show(eBuffMenuType newType) {
	type = newType;
	Toast::Instance().DoHide();
	stage->SetName("stage_g");
	rays->SetName("beams_g");
	glow->SetName("glow_g");
	icon->SetName(GetIcon(type));
	// The remaining time is read once, when the window opens; the text does not count down.
	std::string text = Format("{0}: {1}\r\n{2}: {3}", Locale::Text("종류"), BuffManager::GetBuffName(type),
	                          Locale::Text("남은 시간"), Mine<BuffManager>().GetRemainTime(type));
	if (type == StageGold2x)
		text += "\r\n" + Format(Locale::Text("스테이지 클리어 시 골드를 [00FF00]{0}배[-] 더 받을 수 있습니다."),
		                        Util::DecimalText(Mine<BuffManager>().GetStageGoldMultiplier(), 2));
	info->SetText(std::move(text));
}

void BuffItemControl::Switch(bool on) {
	Util::SwitchBoost(type, on);
	// Closes whether or not the switch took effect; the toast tells the result.
	OnClick_Close();
}
