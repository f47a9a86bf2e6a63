/*
 * Shows one record of damage or healing in a window with two sides, attacker and target. Show
 * fills both sides from the record in a single loop, where index 0 of each list is the attacker
 * and index 1 the target. It keeps only the two heroes, which the taps on either side need later.
 * For a sample, a temporary log view catches the record of a real blow between two units.
 */
#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "battle/dps_log_manager.h"
#include "battle/screens/hero_info_buff_list.h"
#include "battle/screens/log_health.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "engine/game.h"
#include "engine/window.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "ui/doors/battle.h"
#include "ui/doors/heroes.h"
#include "ui/icons.h"
#include "ui/toast.h"

// One blow or heal: who, whom, what worked on both, and how the number came about, step by step.
class DPSDetailLog : public Window {
public:
	void Show(const DamageInfo& record);
	void OnClick_AttackerInfo() { ShowHero(attacker.Get()); }
	void OnClick_DefenderInfo() { ShowHero(defender.Get()); }

private:
	static void ShowHero(UserCharacterInfo* hero);

	// The attacker first, then the target.
	std::vector<Ref<Label>> titles;
	std::vector<Ref<Label>> names;
	std::vector<Ref<Sprite>> portraits;
	std::vector<Ref<Node>> deadIcons;
	std::vector<Ref<LogHealth>> health;
	std::vector<Ref<Label>> changes;
	std::vector<Ref<HeroInfoBuffList>> buffLists;
	Ref<ScrollView> scrollView;
	Ref<Label> detailInfo;
	BIND(DPSDetailLog, titles, names, portraits, deadIcons, health, changes, buffLists, scrollView, detailInfo)
	HANDLERS(DPSDetailLog, OnClick_AttackerInfo, OnClick_DefenderInfo)

	Ref<UserCharacterInfo> attacker;
	Ref<UserCharacterInfo> defender;
};

namespace {

// Accepts each record and keeps the latest. It begins with an empty one, so the sample window has
// something to show even when there are no two units to fight.
struct LastBlow : Component, DamageLogView {
	bool CanAddLog() const override { return true; }
	void AddItem(std::shared_ptr<DamageInfo> record) override { blow = std::move(record); }
	std::shared_ptr<DamageInfo> blow = std::make_shared<DamageInfo>();
};

// Between the first two of the battle, if there is one.
void ShowSample() {
	Node* const node = Game::Current().Root()->AddChild("LastBlow");
	LastBlow& last = *node->Add<LastBlow>();
	// The view must be open before the blow, or its record would not arrive, and closed before its
	// node is destroyed, so that the log manager is not left with a view that is gone.
	DPSLogManager::Instance().Open(&last);
	const UnitManager& units = UnitManager::Instance();
	if (!units.allyList.empty() && !units.enemyList.empty()) {
		DamageInfo blow;
		blow.attacker = units.allyList.front();
		blow.target = units.enemyList.front();
		blow.damageType = eDamageType::MagicDamage;
		// Half of what the target has left: 500 if it stands at 1000.
		blow.damage = blow.target->curHP / 2;
		blow.target->SetDamage(blow);
	}
	DPSLogManager::Instance().Close(&last);
	Open::DPSDetailLog(nullptr, *last.blow);
	// Comes last because the record just shown belongs to the component on this node.
	Destroy(node);
}

const auto entry = WindowOf<DPSDetailLog>(Open::DPSDetailLog).Manners({.keepsPause = true}).Sample(&ShowSample);

} // namespace

void DPSDetailLog::Show(const DamageInfo& record) {
	// Either may be null, as not every unit is a hero; ShowHero deals with that.
	attacker = record.attackerInfo.hero;
	defender = record.targetInfo.hero;
	const bool heals =
	    record.damageInfoType == eDamageInfoType::Healed || record.damageInfoType == eDamageInfoType::StartHeal;
	// Everything but a finished heal, a hit or an evade. StartHeal is therefore both a heal and a
	// beginning: it gets the titles of a heal, but no health bars.
	const bool begins = record.damageInfoType != eDamageInfoType::Healed &&
	                    record.damageInfoType != eDamageInfoType::Damaged &&
	                    record.damageInfoType != eDamageInfoType::Evaded;
	titles.at(0)->SetText(Locale::Text(heals ? "시전자" : "공격자"));
	titles.at(1)->SetText(Locale::Text(heals ? "대상자" : "방어자"));
	for (const bool ofTarget : {false, true}) {
		// The flag doubles as the index: false is 0, the attacker, and true is 1, the target.
		const size_t side = ofTarget;
		const UnitInfo& unit = ofTarget ? record.targetInfo : record.attackerInfo;
		Util::SetSheetPortrait(!ofTarget, *portraits.at(side), "unitIcon", unit.unitIcon, 88);
		names.at(side)->SetText(unit.name);
		deadIcons.at(side)->SetActive(unit.isDead);
		health.at(side)->SetActive(!begins);
		// Called even when the bar was just hidden, since its result is the text for the changes.
		this->changes.at(side)->SetText(health[side]->Show(record, ofTarget));
		buffLists.at(side)->Show(ofTarget ? record.defenderAppliedEffectList : record.attackerAppliedEffectList);
	}
	detailInfo->SetText(record.GetDetailInfo());
	// A window used before may still be scrolled down from the last record.
	scrollView->ToStart();
}

void DPSDetailLog::ShowHero(UserCharacterInfo* hero) {
	// For a unit without a hero a toast says that details exist for heroes only.
	if (hero)
		Open::ShowHeroInfo(nullptr, hero);
	else
		Toast::Instance().Show(eToastType::CenterMessage,
		                       Locale::Text("영웅 외의 상세 정보는 제공하고 있지 않습니다."));
}
