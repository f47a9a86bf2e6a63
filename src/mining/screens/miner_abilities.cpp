/*
 * Fills the four ability labels of a miner and explains each of them in a toast when it is tapped.
 * Show keeps the miner and the mine, and the later taps read them, so the miner must outlive the
 * display or be replaced by another Show. Both may be missing: without a miner the values are
 * dashes, without a mine the amounts and explanations leave out what depends on it.
 */
#include "mining/screens/miner_abilities.h"

#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "mining/mine_items.h"
#include "mining/user_miner_data.h"
#include "ui/toast.h"

using namespace ExtensionMethods;

std::string GetMinerTitle(const UserMinerInfo& miner) {
	return Format("{0}({1})", miner.GetMinerName(), Format(Locale::Text("{0} 성"), miner.grade));
}

void MinerAbilities::Show(const UserMinerInfo* shown, std::optional<eMineType> shownMine) {
	miner = shown;
	mine = shownMine;
	const char* const titles[] = {"채광 속도", mine ? "채광량(기본)" : "채광량", "이동 속도", "경험치"};
	for (size_t i = 0; i < abilityItemTitles.size(); i++)
		abilityItemTitles[i]->SetText(Format("{0} [u][?][/u]:", Locale::Text(titles[i])));
	// The titles are already set here, so an empty display keeps its captions.
	if (!miner) {
		for (const Ref<Label>& value : abilityItemValues)
			value->SetText("-");
		return;
	}
	const int32_t amount = miner->GetMiningAmount();
	// The order must match `titles`, as the labels are filled by position. In a mine the second
	// value shows the amount there and the basic one in brackets, such as "12(10)".
	const std::string values[] = {
	    ToDecimalPointFormat(miner->GetMiningSpeed(), 1),
	    mine ? Format("{0}({1})", miner->GetMiningAmount(*mine), amount) : ToNumberFormat(int64_t(amount)),
	    ToDecimalPointFormat(miner->GetMoveSpeed(), 1), std::to_string(miner->GetIncreaseExpAmount())};
	for (size_t i = 0; i < abilityItemValues.size(); i++)
		abilityItemValues[i]->SetText(values[i]);
}

void MinerAbilities::Explain(std::string text, bool hasMaximum) const {
	constexpr float highest = 10;
	// The limit is named just for a miner seen in a mine. It is a text here and caps nothing.
	if (hasMaximum && mine)
		text = Format("{0}({1}: {2})", text, Locale::Text("최대"), ToDecimalPointFormat(highest, 1));
	Toast::Instance().Show(eToastType::CenterMessage, std::move(text));
}

void MinerAbilities::OnClick_Ability1Info() {
	Explain(Locale::Text("채광 속도가 높을 수록 채광을 더 빨리 할 수 있으며, 승급 시 채광 속도도 증가합니다."), true);
}

void MinerAbilities::OnClick_Ability2Info() {
	std::string text = Locale::Text("광부의 승급 레벨과 작업 중인 광산에 대한 레벨에 따라 채광량이 증가합니다.");
	// The factors are printed for the reader; the result comes from GetMiningAmount and is not
	// multiplied here. The level rate is an addition, so 0.2 is passed on as 1.2.
	if (miner && mine)
		text = Format("{0}({1}: {2}({3}) X {4}({5}%) X {6}({7}%) = {8}", text, Locale::Text("최종 채광량"),
		              Locale::Text("광부의 기본 채광량"), miner->GetMiningAmount(), Locale::Text("광산의 기본 채광율"),
		              ToPercent(Util::GetDefaultMiningRate(*mine), 0),
		              Locale::Text("광부의 광산별 채광 레벨에 대한 채광 증가량"),
		              ToPercent(1 + miner->GetMiningRateForLevel(*mine, 0), 0), miner->GetMiningAmount(*mine));
	Explain(std::move(text), false);
}

void MinerAbilities::OnClick_Ability3Info() {
	Explain(Locale::Text("승급 시 이동 속도가 증가 합니다."), true);
}

void MinerAbilities::OnClick_Ability4Info() {
	Explain(Locale::Text("광부의 특성과 승급 레벨에 따라 경험치를 더 많이 획득할 수 있습니다."), false);
}
