/*
 * Fills one row of a damage list and keeps its health up to date. Init empties the bars and hands
 * over to the virtual UpdateInfo, which a derived row can extend; later calls bring a new hero,
 * rank or record. Step moves the bars on every frame but looks up the unit only now and then. The
 * last record is kept so that the tooltip can split the damage without asking again.
 */
#include "battle/screens/guild_battle_dps_item.h"

#include "battle/battle_signals.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "engine/fonts.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "ui/tool_tip.h"

void GuildBattleDPSItem::Init(UserCharacterInfo& shown, eGameType mode, int32_t place) {
	for (const Ref<ProgressBarAni>& bar : progressBarAnis)
		bar->SetProgress(0);
	hpbar->SetValue(1);
	deadContainer->SetActive(false);
	UpdateInfo(shown, mode, place, nullptr);
}

void GuildBattleDPSItem::UpdateInfo(UserCharacterInfo& shown, eGameType mode, int32_t place, const DPSInfo* record) {
	// Face and name change only with the hero. Rank and levels are written each time, since they
	// can change while he stays in the row.
	if (hero != &shown) {
		hero = &shown;
		face->Show(shown);
		// In a guild battle each hero stands for a player.
		nickName->SetText(shown.userNickname.empty() ? shown.GetHeroName() : shown.userNickname);
	}
	rank->SetText(std::to_string(place));
	level->SetText(Format("Lv.{0}", shown.silverLevel));
	reinforce->SetText(shown.reinforceLevel != 0 ? Format("+{0}", shown.reinforceLevel) : std::string());
	// Without a record the zeros of an empty one go through the same steps, so old numbers do not
	// stay in the row.
	dealt = record ? *record : DPSInfo();
	progressBarAnis.at(0)->UpdateInfo(dealt.physicsDamageRatio);
	progressBarAnis.at(1)->UpdateInfo(dealt.magicDamageRatio);
	// The share is a ratio from the team's total: 250 of 1000 gives 0.25, which Share turns into a
	// percentage. While nobody has dealt damage it is 0, which avoids dividing by zero.
	const int64_t all = DPSManager::Instance().GetTotalDamage(mode);
	damage->SetText(Share(dealt.totalDamage, all > 0 ? float(double(dealt.totalDamage) / double(all)) : 0));
}

std::string GuildBattleDPSItem::Share(int64_t amount, float ratio) {
	return Format("{0}({1}%)", ExtensionMethods::ToAbbFormat(amount),
	              ExtensionMethods::ToDecimalPointFormat(ratio * 100, 1));
}

void GuildBattleDPSItem::Step() {
	if (!hero)
		return;
	for (const Ref<ProgressBarAni>& bar : progressBarAnis)
		bar->UIUpdate();
	if (FrameNumber() % 15 != 0)
		return;
	const Unit* const unit = UnitManager::Instance().GetHero(hero.Get());
	if (unit) // where both sides stand in one list, their names have the colours of their coats
		nickName->SetColor(Color::FromHex(unit->IsEnemy() ? "FF9A84" : "FFFFFF"));
	// A hero without a unit on the field counts as having no health, so he is marked as dead like
	// one who has fallen.
	hpbar->SetValue(unit ? unit->GetHPRatio() : 0);
	deadContainer->SetActive(hpbar->Value() <= 0);
}

void GuildBattleDPSItem::OnClick_Item() {
	if (hero)
		BattleSignals::Current().heroInfoWanted(*hero);
}

// Meanwhile another hero may take his place, so he is named.
void GuildBattleDPSItem::OnClick_Damage() {
	// The name may be one a player chose, so it is escaped before it goes between the bold marks;
	// brackets in it would otherwise be read as markup.
	ToolTip::Instance().Show(damage->GetNode(),
	                         Format("[b]{0}[/b]\r\n{1}: {2}\r\n{3}: {4}", Markup::Escape(nickName->Text()),
	                                Locale::Text("물리 데미지"), Share(dealt.physicsDamage, dealt.physicsDamageRatio),
	                                Locale::Text("마법 데미지"), Share(dealt.magicDamage, dealt.magicDamageRatio)));
}
