/*
 * Lists the stats of a hero in rows with a short value, an exact value and a cap. The row number
 * alone decides the content: below eStatType::Max it is a stat, then comes the battle power, and
 * last the passive, for jobs that have one. Show builds the rows, and UpdateInfo later rereads the
 * values of those that exist, from the hero and number they stored.
 */
#include "heroes/screens/hero_info_ability.h"

#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/hero_passive_catalog.h"
#include "heroes/user_character_info.h"
#include "items/stat_names.h"
#include "ui/doors/dialogs.h"
#include "ui/tool_tip.h"

#include <numeric>

using namespace ExtensionMethods;

namespace {

constexpr int32_t battlePower = int32_t(eStatType::Max), passive = battlePower + 1;

// A critical hit does double damage without any bonus.
constexpr float criticalDamage = 200;

} // namespace

void HeroInfoAbilityItem::Init(UserCharacterInfo& shown, int32_t shownRow) {
	hero = &shown;
	row = shownRow;
	stripe->SetActive(row % 2 == 1);
	UpdateStatInfo();
}

void HeroInfoAbilityItem::ShowValues(const std::string& shortText, const std::string& exactText,
                                     const std::string& cap) {
	abbValue->SetText(shortText);
	realValue->SetText(exactText);
	maxValue->SetText(cap);
}

void HeroInfoAbilityItem::UpdateStatInfo() {
	const eStatType stat = eStatType(row);
	// The extra rows are told apart before their number is used as a stat, because it lies past
	// the last one.
	if (row == passive) {
		title->SetText(Locale::Text("패시브 적용 내역"));
		ShowValues("[EAC66C]P[-]", Locale::Text("상세 보기"));
	} else if (row == battlePower || Util::IsLongValueType(stat)) {
		title->SetText(row == battlePower ? Locale::Text("전투력") : Util::GetStatName(stat, hero->GetJob()));
		const int64_t value = row == battlePower ? hero->GetTotalBattlePower() : hero->GetTotalStatLongValue(stat);
		ShowValues(ToAbbFormat(value), ToNumberFormat(value));
	} else {
		// The base goes into value and cap alike: a bonus of 35 becomes 235, and a limit of 300
		// becomes 500.
		const float more = stat == eStatType::CriticalDamage ? criticalDamage : 0;
		const float percent = hero->GetTotalStatFloatValuePercent(stat) + more;
		const float cap = Util::GetLimitSkillValuePercent(stat, hero->GetStatCapBonus(stat)) + more;
		const std::string value = ToDecimalPointFormat(percent, more > 0 ? 1 : 2) + '%';
		title->SetText(Util::GetStatName(stat, hero->GetJob()));
		// A dash replaces a cap of exactly 0 or 99900. The base is already added here, so for
		// critical damage it is the sum that is compared.
		ShowValues(value, value, cap == 0 || cap == 99900 ? "-" : Format("{0}%", cap));
	}
}

void HeroInfoAbilityItem::OnClick_Info() {
	// A row whose description is empty ignores the tap.
	if (row == passive)
		ToolTip::Instance().ShowWindowToolTip(title->GetNode(), title->Text(), HeroPassives::Details(hero->GetJob()));
	else if (const std::string text = Util::GetStatDescription(eStatType(row)); !text.empty())
		Open::SimpleOK(nullptr, text);
}

void HeroInfoAbility::Show(UserCharacterInfo& hero) {
	// The number of the last row plus one is the count, so without a passive the list stops at the
	// battle power.
	std::vector<int32_t> rows(size_t(HeroPassives::Get(hero.GetJob()) ? passive : battlePower) + 1);
	std::iota(rows.begin(), rows.end(), 0);
	itemList.Show(grid->GetNode(), rows, [&](HeroInfoAbilityItem& item, int32_t row) { item.Init(hero, row); });
	grid->ToStart();
}

void HeroInfoAbility::UpdateInfo() {
	for (size_t i = 0; i < itemList.size(); i++)
		itemList[i].UpdateStatInfo();
}
