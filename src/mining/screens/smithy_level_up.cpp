/*
 * Runs two windows about the smithy's level. The first sets the present level beside the next with
 * its price, and after a successful level-up fills itself again from the village data. The second
 * pages through the grade odds level by level and changes nothing in the village.
 */
#include "mining/screens/smithy_level_up.h"

#include "data/my_player.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/soul_smithy.h"
#include "mining/user_village_data.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

static const auto levelUp = WindowOf<SmithyLevelUp>(eMessageBoxType::SmithyLevelUp);
static const auto odds = WindowOf<ShowSmithyProductLevelInfo>(eMessageBoxType::ShowSmithyProductLevelInfo);

namespace {

std::string Level(int32_t level) {
	return Format(Locale::Text("{0} 레벨"), level);
}

// The mark goes between the translated title and the colon, so the capacity title ends in
// "[u][?][/u]:".
std::string Titled(std::string_view korean, std::string_view mark = {}) {
	return Format("{0}{1}:", Locale::Text(korean), mark);
}

} // namespace

// -- the next level

void SmithyLevelUp::Show() {
	levelUpTitle->SetText("- " + Locale::Text("레벨업 시"));
	materialTitle->SetText("- " + Locale::Text("레벨업 필요 재료"));
	capacityTitle->SetText(Titled("용량", "[u][?][/u]"));
	productLevelTitle->SetText(Titled("장비 제작 레벨"));
	UpdateInfo();
}

void SmithyLevelUp::UpdateInfo() {
	const UserVillageData& village = Mine<UserVillageData>();
	// The smithy's level is also the level of what it makes, so one text such as "3 레벨 → 4 레벨"
	// serves both labels.
	const std::string levels =
	    Format("{0} → {1}", Level(village.GetSmithyLevel()), Level(village.GetSmithyLevel() + 1));
	levelValue->SetText(levels);
	productLevelValue->SetText(levels);
	capacityValue->SetText(Format("{0}ℓ → {1}ℓ", ExtensionMethods::ToNumberFormat(village.GetMaxSoulCountForStack(0)),
	                              ExtensionMethods::ToNumberFormat(village.GetMaxSoulCountForStack(1))));
	jewelAmount->SetText(ExtensionMethods::ToAbbFormat(village.GetNeedAmountJewelForSmithyLevelUp()));
	goldAmount->SetText(ExtensionMethods::ToAbbFormat(village.GetNeedAmountGoldForSmithyLevelUp()));
	// This outcome is true when nothing stands in the way. The notice therefore shows when it is
	// false, and the button can be pressed when it is true.
	const Outcome obstacle = village.FindObstacleToSmithyLevelUp();
	noticeContainer->SetActive(!obstacle);
	notice->SetText(obstacle.notice);
	levelUpButton->SetInteractable(bool(obstacle));
}

void SmithyLevelUp::OnClick_CapacityInfo() {
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("레벨 업 시 영혼의 최대 저장량이 증가 합니다."));
}

void SmithyLevelUp::OnClick_LevelUp() {
	// A refusal is told to the player and ends here, so automatic forging goes on and no effect is
	// played.
	if (!Util::TellOutcome(Mine<UserVillageData>().LevelUpSmithy()))
		return;
	UIEffectManager::Instance().ShowEffect(*levelValue, "LevelUpBurst", 1.5f);
	// Automatic forging stops with each successful level-up; the player has to start it again.
	Mine<SoulSmithy>().StopAutoMode();
	UpdateInfo();
}

// -- the odds

void ShowSmithyProductLevelInfo::Show() {
	ShowLevel(Mine<UserVillageData>().GetSmithyLevel());
}

// The buttons alone keep the level in range, as the click handlers add or subtract one without a
// check. At level 1 the back button is off, at the highest level the forward one.
void ShowSmithyProductLevelInfo::ShowLevel(int32_t newLevel) {
	curLevel = newLevel;
	level->SetText(Level(curLevel));
	prevButton->SetInteractable(curLevel > 1);
	nextButton->SetInteractable(curLevel < UserVillageData::GetSmithyMaxLevel());
	rows.Show(grid.Get(), UserVillageData::GetProbabilityListForInfo(curLevel),
	          [](ShowRecallLevelInfoItem& row, const ProductProbabilityInfo& info) {
		          row.Init(info.quality, info.GetProbabilityText());
	          });
}
