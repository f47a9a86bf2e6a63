/*
 * Fills and drives one row of the silver quest list. Init ties the row to a quest by its position;
 * UpdateInfo then rewrites whatever changes with opening or level, caches the three prices, and
 * ends in UpdateButton, which weighs those prices against the player's silver. A purchase runs
 * through DoOpen or DoLevelUp, which redraw the row before `bought` tells the listeners. Time runs
 * apart from this: FixedStep polls the quest and redraws only clock and progress bar.
 */
#include "guide/screens/quest_item.h"

#include "data/outcome.h"
#include "data/place_names.h"
#include "data/user_data.h"
#include "engine/curve.h"
#include "engine/panel.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/held_buttons.h"
#include "ui/ui_effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using ExtensionMethods::ToAbbFormat;

namespace {

constexpr int32_t levelsOfButton[] = {1, 10, 100};

constexpr Color Rgb(int red, int green, int blue) {
	return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}
constexpr Color white, openText = Rgb(225, 210, 162), closedText = Rgb(126, 126, 126), closedIcon = Rgb(83, 83, 83);

// The bonus is whatever the gain exceeds the plain reward by. A reward of 100 with a gain of 150
// reads 100 followed by a green (+50); without a bonus the brackets are left out.
std::string GetPay(const QuestInfo& quest) {
	const int64_t pay = quest.GetRewardAmount(), bonus = quest.GetGainAmount() - pay;
	return bonus == 0 ? ToAbbFormat(pay) : Format("{0}[00FF00](+{1})[-]", ToAbbFormat(pay), ToAbbFormat(bonus));
}

} // namespace

void QuestItem::Made() {
	for (const Ref<Button>& one : button)
		one->GetNode()->GetOrAdd<ButtonAutoPress>();
}

void QuestItem::Init(QuestData& newQuests, size_t newNumber) {
	// GetQuestInfo looks the quest up through `quests` and `number`, so both must be set before
	// this.
	quests = &newQuests;
	number = newNumber;
	const QuestInfo& quest = GetQuestInfo();
	const std::string picture(quest.row.icon);
	land->SetName("land_" + picture);
	icon->Set(std::string(QuestInfo::atlas), picture);
	title->SetText(Locale::Text(quest.row.title));
	lockedInfo->SetText(Format(Locale::Text("{0} 스테이지({1})를 클리어 시 해금"), quest.row.openStageLevel,
	                           Util::GetStageModeTitle(eStageMode::Forest)));
	HideOtherButton();
	UpdateInfo();
	UpdateTime();
}

void QuestItem::UpdateInfo() {
	const QuestInfo& quest = GetQuestInfo();
	const bool open = quest.isOpen;
	land->color = icon->color = open ? white : closedIcon;
	progressAssetIcon->color = white.WithAlpha(open ? 1 : 1 / 3.0f);
	title->SetColor(open ? openText : closedText);
	leftTIme->SetColor(open ? white : closedText);
	leftTIme->SetAlign(open ? TextAlign::Center : TextAlign::Left);
	level->SetActive(open);
	level->SetText(Format("Lv {0}", ToAbbFormat(quest.level)));
	progressBar->SetActive(open);
	toGetAmount->SetText(GetPay(quest));
	for (size_t i = 0; i < button.size(); i++) {
		// Only the first button turns into the opening offer while the quest is closed. The other
		// two carry the prices for 10 and 100 levels even then.
		const bool opens = i == 0 && !open;
		prices[i] = opens ? quest.GetQuestOpenAmount() : quest.GetLevlUpNeedAmount(levelsOfButton[i]);
		buttonAmount[i]->SetText(ToAbbFormat(prices[i]));
		buttonLabel[i]->SetText(opens ? Locale::Text("퀘스트 오픈")
		                              : Format(Locale::Text("+{0} 레벨업"), levelsOfButton[i]));
	}
	lockedContainer->SetActive(!quest.IsUnlocked());
	UpdateButton();
}

// Relies on the prices cached by the last UpdateInfo. That is enough when only the silver has
// changed; after a new level or an opening, UpdateInfo has to run instead. A closed quest can be
// bought only when it is the next one in line.
void QuestItem::UpdateButton() {
	const QuestInfo& quest = GetQuestInfo();
	const bool sells = quest.isOpen || quests->GetNextQuest() == &quest;
	for (size_t i = 0; i < button.size(); i++)
		button[i]->SetInteractable(sells && quests->owner.IsEnoughAsset(eAssetType::Silver, prices[i]));
	goldIcon->color.a = button[0]->IsEnabled() ? 1 : 165 / 255.0f;
}

// -- buying

void QuestItem::OnClick_LevelUp1() {
	if (GetQuestInfo().isOpen)
		DoLevelUp(0);
	else
		DoOpen();
}

// Whoever holds the button on does not mean its first level.
void QuestItem::DoOpen() {
	button[0]->Get<ButtonAutoPress>()->SetRelease();
	if (!GetQuestInfo().DoOpen())
		return;
	UIEffectManager::Instance().ShowEffect(*icon);
	UpdateInfo();
	bought(*this);
}

void QuestItem::DoLevelUp(size_t which) {
	if (!GetQuestInfo().DoLevelUp(levelsOfButton[which])) {
		// Ends the hold, so that a held button does not go on asking for a level that was just
		// refused.
		button[which]->Get<ButtonAutoPress>()->SetRelease();
		UpdateButton();
		return;
	}
	UIEffectManager::Instance().ShowEffect(*icon);
	Tween::Run(*level->GetNode(), Tween::What::Scale, {1.25f, 1.25f, 1}, {1, 1, 1}, 0.2f, Curve::Out());
	ShowOtherButton(true);
	UpdateInfo();
	bought(*this);
}

// -- paying

void QuestItem::FixedStep() {
	// The row may step before Init has given it a quest.
	if (quests)
		UpdateTime();
}

void QuestItem::UpdateTime() {
	const QuestInfo& quest = GetQuestInfo();
	leftTIme->SetText(quest.GetRemainTimeString());
	progressBar->SetValue(std::min(quest.GetProgress(), 1.0f));
	// The quest's time falling below what was last shown means that a new cycle has begun: 9.8
	// shown and 0.1 now starts a hop. A hop still under way is not started anew, so very short
	// cycles share one.
	if (quest.sumTime < shownTime && hopping.Done())
		hopping = Hop();
	shownTime = quest.sumTime;
}

// The silver of a cycle, out of the picture.
Task<> QuestItem::Hop() {
	constexpr float length = 0.5f, height = 44;
	silver->SetActive(true);
	for (float time = 0; time < length; time += FrameTime()) {
		const float share = time / length;
		// A quarter sine wave rises fast and slows at the top, while the fading starts slowly.
		// Half way through, the silver is about 31 px up and still 75% opaque.
		silver->GetNode()->SetPosition({0, height * std::sin(share * std::numbers::pi_v<float> / 2), 0});
		silver->color.a = 1 - share * share;
		co_await NextFrame();
	}
	silver->SetActive(false);
}
