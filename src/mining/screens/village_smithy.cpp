/*
 * Runs the smithy page: it draws the anvil, the selected hero's slots and the costs, and hands
 * presses to SoulSmithy, which does the forging and holds the undecided items. UIUpdate lets
 * SoulSmithy work even while the page is hidden, and opens a window once a choice is due. Results
 * come back through MiningSignals, so a press does not draw the new item itself: OnForged and
 * OnDecided do that. The anvil and the glass keep display state of their own, such as whether the
 * hammer may show and how far the soul level has moved towards the real stock.
 */
#include "mining/screens/village_smithy.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "heroes/screens/default_ui_hero.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "mining/black_smith_manager.h"
#include "mining/mining_signals.h"
#include "mining/screens/smithy_look.h"
#include "mining/soul_smithy.h"
#include "mining/user_village_data.h"
#include "net/link.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/mining.h"
#include "ui/getting_asset.h"
#include "ui/getting_items.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>
#include <cmath>

// Initialised for its side effect: the page is registered while the program's statics are set up,
// and nothing here reads the value.
static const bool offered = DefaultUIMenu::Offer(eDefaultUIMenu::Smithy, "VillageSmithy");

namespace {

// The player looks at something else.
bool IsDisturbed() {
	return MessageBoxManager::Instance().IsActiveMessageBox() || GameState::Current().systemPopupShown ||
	       GettingAsset::Instance().IsShow();
}

// Compares pointers, not ids, with the second place of the team. A team of one has no second hero,
// so the answer is false.
bool IsSecondHeroSelected() {
	const UserCharacterData::HeroList team = Mine<UserCharacterData>().GetAllocatedCharacterList(-1);
	return team.size() > 1 && team[1] == SelectedHero::Current().hero.Get();
}

} // namespace

// -- the new item

void BlackSmithProductItem::ShowItem(const SoulItemInfo& item) {
	const auto tier = eCardQuality(item.itemQuality);
	rays->SetName(Util::GetQualityPicture("beams", tier));
	light->SetName(Util::GetQualityPicture("glow", tier));
	itemQualityBorder->SetName(Util::GetItemQualityFrame(item.itemQuality));
	icons->Set(item.GetAtlas(), item.GetIcon());
	icons->GetNode()->SetScale(item.GetScale());
	levels->SetText(Format("{0} Lv", item.level));
	container->SetActive(true);
	hammer->SetActive(false);
	// The animation is kept in a member so that Hide can stop it halfway.
	rising = Rise();
}

Task<> BlackSmithProductItem::Rise() {
	constexpr float length = 0.25f;
	for (float time = 0; time < length; time += FrameTime()) {
		container->SetScale(Curve::Pop().At(time / length));
		co_await NextFrame();
	}
	container->SetScale(1);
}

// Stops the animation first, so that it no longer scales a container that is out of sight. The
// hammer returns only if the smith still invites a press.
void BlackSmithProductItem::Hide() {
	rising.Stop();
	container->SetActive(false);
	hammer->SetActive(invites);
}

void BlackSmithProductItem::SetInvites(bool wanted) {
	invites = wanted;
	// The hammer and the item share one place, so a wish that arrives while an item lies there is
	// only remembered; Hide applies it later.
	hammer->SetActive(invites && !container->ActiveSelf());
}

// -- the glass

void VillageSmithySoulCapsule::Step() {
	constexpr float length = 0.6f; // seconds from one level to the next
	const UserVillageData& village = Mine<UserVillageData>();
	// Exact comparison of floats works here because the clamp below ends on the target itself. A
	// glass at rest is still redrawn every 60th frame, which picks up a new capacity or name.
	const bool isStill = target == village.GetSoulCount() && shownSoul == float(target);
	if (isStill && FrameNumber() % 60 != 0)
		return;
	if (target != village.GetSoulCount()) {
		target = village.GetSoulCount();
		// The speed depends on the distance, so each change takes the same time. From 100 to 400
		// litres it is 300 / 0.6 = 500 a second. A change on the way starts again from the level
		// shown.
		speed = std::abs(float(target) - shownSoul) / length;
	}
	capacity = village.GetMaxSoulCountForStack(0);
	const float step = speed * FrameTime();
	// The target is the clamped value and the reach of this frame gives the bounds. At 500 a
	// second and 0.02 s the step is 10: 100 becomes 110 on the way to 400, while 395 lands on 400
	// without passing it.
	shownSoul = std::clamp(float(target), shownSoul - step, shownSoul + step);
	progressBar->SetValue(shownSoul / float(capacity));
	info->SetText(Format("{0}\r\n{1}", village.GetSoulName(), Util::GetLitres(std::lround(shownSoul))));
}

void VillageSmithySoulCapsule::OnClick_Item() {
	Toast::Instance().Show(eToastType::BottomMessage,
	                       Format("[b]{0}[/b]\r\n{1}\r\n{2}: {3} / {4}", Locale::Text("영혼 캡슐"),
	                              Locale::Text("스테이지에서 적을 처치하고 습득한 영혼이 저장됩니다."),
	                              Locale::Text("보관양"), Util::GetLitres(Mine<UserVillageData>().GetSoulCount()),
	                              Util::GetLitres(Mine<UserVillageData>().GetMaxSoulCountForStack(0))));
}

// -- the page

void VillageSmithy::Init(DefaultUIMenu& menu) {
	// The clip player must exist before UpdateAutoMode at the end, which starts the first clip on
	// it.
	parent = &menu;
	player = smith->GetNode()->Add<ClipPlayer>();
	player->sheet = "smith";
	player->event.Connect(this, &VillageSmithy::OnClipEvent);
	// The end of a clip asks for the mode again. That is what repeats the single stroke in auto
	// mode, and what brings the smith back to idle after a stroke for one item.
	player->finished.Connect(this, &VillageSmithy::UpdateAutoMode);
	smith->player = player;
	sparks->SetActive(false);
	productItem->Hide();

	MiningSignals& signals = MiningSignals::Current();
	signals.itemForged.Connect(this, &VillageSmithy::OnForged);
	signals.forgedDecided.Connect(this, &VillageSmithy::OnDecided);
	signals.autoForgeChanged.Connect(this, &VillageSmithy::UpdateAutoMode);
	// A new level can change what a forge costs, so this signal gets the full update; UpdateInfo
	// alone does not rebuild the costs.
	signals.levelChanged.Connect(this, &VillageSmithy::UpdateAll);
	GuideState::Current().changed.Connect(this, &VillageSmithy::PointAtTask);
	UpdateAll();
	UpdateAutoMode();
}

void VillageSmithy::SetShow(bool show) {
	SetActive(show);
	if (!show)
		return;
	// Signals also arrive while the page is hidden, but the arrow and the regular refresh pause
	// then, so everything is brought up to date on showing.
	UpdateAll();
	UpdateAutoMode();
	PointAtTask();
}

void VillageSmithy::UpdateMenuContent() {
	UpdateSlots();
	PointAtTask();
}

void VillageSmithy::UpdateAll() {
	UpdateSlots();
	UpdateMaterials();
	UpdateInfo();
	progress->SetProgress(Mine<UserVillageData>().GetSmithyProgress());
}

// Without a selected hero the slots stay as they were. The place in the list is taken as the slot
// type, so the order of the bound slots must follow the enum.
void VillageSmithy::UpdateSlots() {
	const Ref<UserCharacterInfo>& hero = SelectedHero::Current().hero;
	if (!hero)
		return;
	const eSoulItemEquipSlotType next = Mine<BlackSmithManager>().GetCurrentProductSlot(hero->unitID);
	for (size_t i = 0; i < slots.size(); i++) {
		slots[i]->Init(*hero, eSoulItemEquipSlotType(i));
		slots[i]->SetShowActiveFrame(eSoulItemEquipSlotType(i) == next);
	}
}

void VillageSmithy::UpdateMaterials() {
	soulCost->SetText(Util::GetLitres(Mine<UserVillageData>().GetNeedSoulCountForItemProduct(1)));
	materials.Show(grid.Get(), Mine<UserVillageData>().GetMaterialsForItemProduct(1),
	               [](SmithyMaterialItem& cell, const MineItemInfo& need) { cell.SetItem(need); });
}

// The cheap part of the update, run about once in 60 frames and after each forge or decision. It
// refreshes the material cells that UpdateMaterials built and adds none.
void VillageSmithy::UpdateInfo() {
	progress->UpdateInfo(Mine<UserVillageData>().GetSmithyProgress());
	progressLabel->SetText(Mine<UserVillageData>().GetSmithyProgressInfo());
	for (size_t i = 0; i < materials.size(); i++)
		materials[i].UpdateInfo();
	freeContainer->SetActive(Mine<UserVillageData>().IsBeginnerMode());
	freeInfo->SetText(Format(Locale::Text("{0}번까지 무료로 제작할 수 있습니다."),
	                         Mine<UserVillageData>().GetRemainBeginnerModeProductCount(1)));
}

void VillageSmithy::UIUpdate() {
	// Comes before the test for the open page, because forging in auto mode and the choice of its
	// items go on while other pages show.
	if (GameState::Current().allInited)
		Work();
	if (!Active())
		return;
	progress->UIUpdate();
	if (FrameNumber() % 60 != 0)
		return;
	UpdateInfo();
	PointAtTask();
}

void VillageSmithy::Work() {
	const bool isDisturbed = IsDisturbed();
	if (const Outcome ended = Mine<SoulSmithy>().Work(FrameTime(), isDisturbed); !ended)
		Util::TellOutcome(ended, Active() ? eToastType::BottomMessage : eToastType::CenterMessage);
	// Asked after Work, which may have sold the item in this very frame. While a message box is up
	// this is null, so the same choice is not opened again on top of it.
	const ForgedItems* const due = isDisturbed ? nullptr : Mine<SoulSmithy>().GetDueItems();
	if (!due)
		return;
	if (due->IsSet())
		Open::SelectMultiItemForEquipResult(this, *due);
	else if (Mine<SoulSmithy>().Compare(*due, due->items[0]))
		Open::SelectItemForEquip(this, *due);
	else
		Open::SingleItemForEquip(this, *due);
}

// -- the smith

// He hammers while he works by himself, else once for each item.
void VillageSmithy::UpdateAutoMode() {
	const bool isAuto = Mine<SoulSmithy>().IsAutoMode();
	autoGlow->SetActive(isAuto);
	autoEffect->SetActive(isAuto);
	productItem->SetInvites(!isAuto);
	if (isAuto) {
		// Played once rather than looped; the finished signal leads back here for the next stroke
		// for as long as the mode lasts.
		player->PlayOnce("attack");
		player->rate = 0.5f;
	} else {
		player->PlayLooped("idle");
	}
}

void VillageSmithy::OnForged() {
	UpdateInfo();
	UpdateSlots();
	// New entries are appended, so the last one is the one this signal is about. A set is not
	// shown over the anvil.
	const ForgedItems& forged = Mine<SoulSmithy>().GetOpenItems().back();
	if (forged.IsSet())
		return;
	const SoulItemInfo item = forged.items[0].GetItem();
	if (Active()) {
		productItem->ShowItem(item);
		player->PlayOnce("attack");
	} else {
		GettingItemEffectManager::Instance().Show(eDefaultUIMenu::Smithy, touchHere.Get(),
		                                          Flat(touchHere->WorldPosition()), item.GetAtlas(), item.GetIcon(), 1);
	}
}

// Runs after the hero has been given the items, so the slots already show the new state.
void VillageSmithy::OnDecided() {
	productItem->Hide();
	UpdateSlots();
	UpdateInfo();
}

void VillageSmithy::OnClipEvent(std::string event) {
	if (event != "attack")
		return;
	sparks->SetActive(false);
	sparks->SetActive(true);
	// Ends the timer of the stroke before. With strokes at 0 and 0.5 s, the old timer would put
	// out the new sparks at 0.9 s instead of 1.4 s.
	Cancel(this, &VillageSmithy::EndSparks);
	Call(this, 0.9f, &VillageSmithy::EndSparks);
}

void VillageSmithy::EndSparks() {
	sparks->SetActive(false);
}

// -- the beginner's missions

void VillageSmithy::PointAtTask() {
	GuideState& guide = GuideState::Current();
	if (!Active() || MessageBoxManager::Instance().IsActiveMessageBox())
		return;
	// While an item waits for its choice a new single forge would be refused, so the arrow is
	// withdrawn by asking for null.
	const bool isWaiting = !Mine<SoulSmithy>().GetOpenItems().empty();
	switch (guide.currentMission) {
	case eMissionID::ProductSoulItem2:
		// This mission needs the second hero, so the arrow first leads to him. Once he is
		// selected, the case goes on like the first mission and points at the anvil.
		if (!IsSecondHeroSelected()) {
			if (const DefaultUIHero* const heroes =
			        DefaultUIManager::Instance().GetNode()->GetInChildren<DefaultUIHero>())
				heroes->SetShowArrowForSecondHero();
			return;
		}
		[[fallthrough]];
	case eMissionID::ProductSoulItem1:
		guide.arrowAsked(isWaiting ? nullptr : touchHere.Get());
		return;
	case eMissionID::SummoningMiner:
	case eMissionID::PlacingMiner:
	case eMissionID::RefiningOre:
		guide.arrowAsked(exitIcon.Get());
		return;
	default:
		return;
	}
}

// PointAtTask does nothing while a message box is active, so it is asked again when a window
// reports its result.
void VillageSmithy::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	PointAtTask();
}

// -- presses

void VillageSmithy::TellFree() const {
	// Repeats the label's text, which UpdateInfo keeps current, so the toast and the page name the
	// same number.
	Toast::Instance().Show(eToastType::BottomMessage, freeInfo->Text());
}

// In auto mode a press only explains itself. Otherwise the sound plays only if the forge
// succeeded; TellOutcome deals with a refusal. Without a selected hero nothing happens.
void VillageSmithy::OnClick_TouchHere() {
	const Ref<UserCharacterInfo>& hero = SelectedHero::Current().hero;
	if (Mine<SoulSmithy>().IsAutoMode())
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("자동 장비 제작이 활성화 중 입니다."));
	else if (hero && Util::TellOutcome(Mine<SoulSmithy>().ForgeOne(*hero)))
		SoundManager::Play("Fantasy_Game_UI_Metal_Armory_Tab_1_Wet");
}

void VillageSmithy::OnClick_SoulInfo() {
	if (Mine<UserVillageData>().IsBeginnerMode())
		TellFree();
	else
		ToolTip::Instance().Show(
		    soulIcon.Get(),
		    Format("{0}\r\n{1}: {2}\r\n{3}: {4}", Mine<UserVillageData>().GetSoulName(), Locale::Text("필요 영혼량"),
		           Util::GetLitres(Mine<UserVillageData>().GetNeedSoulCountForItemProduct(1)), Locale::Text("보유량"),
		           Util::GetLitres(Mine<UserVillageData>().GetSoulCount())));
}

// Opens the window only when all missions are done; otherwise the player is told to finish them.
void VillageSmithy::ShowLater(eMessageBoxType type) {
	if (Util::TellOutcome(GuideState::Current().completedAllMission ? eOutcome::Done : eOutcome::AllMissionsFirst))
		MessageBoxManager::Instance().Show(this, type);
}

void VillageSmithy::OnClick_Help() {
	ShowLater(eMessageBoxType::ShowSmithyProductLevelInfo);
}

void VillageSmithy::OnClick_Auto() {
	if (Util::IsNetworkReachable(true))
		ShowLater(eMessageBoxType::SettingAutoProductItem);
}

void VillageSmithy::OnClick_OneSet() {
	// The missions are tested first so that a player who still has some falls through to ShowLater
	// and hears about those, not about the free forges. ForgeSet checks in the same order.
	if (GuideState::Current().completedAllMission && Mine<UserVillageData>().IsBeginnerMode() &&
	    !Mine<UserVillageData>().CanProductOneSetForFree())
		Toast::Instance().Show(eToastType::BottomMessage,
		                       Locale::Text("무료 제작 횟수를 모두 소진 후 이용 가능합니다."));
	else
		ShowLater(eMessageBoxType::ProductOneSet);
}

void VillageSmithy::OnClick_Exit() {
	parent->ShowMenu(eDefaultUIMenu::Village);
}

// Needs no finished missions, unlike the windows that go through ShowLater.
void VillageSmithy::OnClick_Setting() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::SmithyLevelUp);
}
