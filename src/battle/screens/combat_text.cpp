/*
 * Pops numbers up over units and clears them away again. CombatTextManager filters by the player's
 * options, takes a pooled CombatText and keeps it in a list, oldest first. Each text asks that
 * list for its height and depth, so it has to be listed before it is shown. Every frame the
 * manager lets the texts stack and follow, while a coroutine per text plays its effect and ends in
 * DoDestroy, which unlists the text and returns it to the pool.
 */
#include "battle/screens/combat_text.h"

#include "battle/battle_state.h"
#include "battle/screens/battle_overlay.h"
#include "battle/unit.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/scene_helpers.h"

#include <algorithm>

// -- one number

void CombatText::Show(PoolingObjectInfo& pooled, eCombatTextType type, eDamageType damageType, Unit& unit,
                      int64_t amount) {
	poi = &pooled;
	target = &unit;
	combatTextType = type;
	offsetY = 0;
	UpdateHeight();
	Follow(unit); // the last blow leaves a dead one
	Write(damageType, amount);
	effect = type == eCombatTextType::CriticalDamage ? CriticalEffect() : NormalEffect();
}

void CombatText::Write(eDamageType damageType, int64_t amount) {
	const bool critical = combatTextType == eCombatTextType::CriticalDamage;
	const bool physical = damageType == eDamageType::PhysicsDamage;
	const std::string shown = ExtensionMethods::ToAbbFormat(amount);
	// Walk mode brings both kinds close together: 38 * 0.72 = 27.4 and 34 * 0.8 = 27.2. Elsewhere
	// the player's option takes 38 to 30.4. The two reductions never add up.
	float size = critical ? 38 : 34;
	switch (combatTextType) {
	case eCombatTextType::Evade:
		size = 28;
		text->SetStyle("evade");
		text->SetText(Locale::Text("회피"));
		break;
	case eCombatTextType::Heal:
		text->SetStyle("heal");
		text->SetText("+" + shown);
		break;
	default:
		text->SetStyle(critical ? "critical" : physical ? "damage" : "magicDamage");
		text->SetText(shown);
		break;
	}
	// On a crowded field the numbers are small, whatever the player chose.
	if (BattleState::Current().IsWalkMode())
		size *= critical ? 0.72f : 0.8f;
	else if (GameOption::GetOptionValue(eOptionType::CombatTextSize) == 1)
		size *= 0.8f;
	text->SetFontSize(size);
	const CombatTextManager& texts = CombatTextManager::Instance();
	// Critical numbers lie between 1000 and 1999, in the order in which they came. The others
	// start at 3, since the count already includes the text itself, and so stay below them in
	// practice.
	text->depth = critical ? texts.GetDepth() + 1000 : texts.GetCount(*this) + 2;
}

// Newer numbers push the older ones up, and those stay there.
void CombatText::UpdateHeight() {
	constexpr float line = 21;
	// The newest text has offset 1 and height 0, the third newest 2 * 21 = 42, and the cap of 10
	// ends the pile at 189. The maximum keeps a text from sinking when newer ones disappear.
	// Critical numbers stay at the bottom.
	if (combatTextType != eCombatTextType::CriticalDamage && target)
		offsetY = std::max(offsetY, float(CombatTextManager::Instance().GetOffset(*this) - 1) * line);
	text->GetNode()->SetPosition({0, offsetY});
}

void CombatText::BattleUpdate() {
	UpdateHeight();
	// Over a dead unit the text stays at lastPos.
	if (target && target->IsAlive())
		Follow(*target);
}

void CombatText::Follow(const Unit& unit) {
	lastPos = ExtensionMethods::ToUIPosFromWorldPos(unit.GetHeadPos());
	GetNode()->SetWorldPosition(lastPos);
}

Task<> CombatText::CriticalEffect() {
	constexpr float length = 0.6f;
	for (float time = 0; time < length;) {
		// Battle time drives the scale, so the pop follows the pace of the battle.
		time += BattleState::Current().GetDeltaTime();
		GetNode()->SetScale(1.3f * Curve::Pop().At(time / length));
		co_await NextFrame();
	}
	co_await Seconds(0.2f);
	DoDestroy();
}

Task<> CombatText::NormalEffect() {
	constexpr float popLength = 0.3f, riseLength = 0.6f, rise = 0.09f;
	for (float time = 0; time < popLength;) {
		time += BattleState::Current().GetDeltaTime();
		GetNode()->SetScale(Curve::Pop().At(time / popLength));
		co_await NextFrame();
	}
	co_await Seconds(0.2f);
	for (float time = 0; time < riseLength;) {
		time += BattleState::Current().GetDeltaTime();
		// Doubled so that fading starts halfway. At a curve value of 0.75 the share is 1.5: the
		// text has risen 0.135, is scaled to 0.55 and has an alpha of 0.5. Up to a share of 1 it
		// stays opaque.
		const float share = 2 * Curve::Ease().At(time / riseLength);
		// Starts from lastPos, which Follow keeps renewing while the unit lives, so the rise goes
		// along with it.
		GetNode()->SetWorldPosition({lastPos.x, lastPos.y + rise * share});
		GetNode()->SetScale(1 - 0.3f * share);
		text->color.a = std::clamp(2 - share, 0.0f, 1.0f);
		co_await NextFrame();
	}
	DoDestroy();
}

void CombatText::DoDestroy() {
	// The object will be used again, so the text and the alpha that NormalEffect faded are put
	// back before it returns to the pool.
	text->SetText({});
	text->color.a = 1;
	target = nullptr;
	CombatTextManager::Instance().Remove(*this);
	if (poi)
		poi->DoReturn();
}

// -- all of them

bool CombatTextManager::CanShow(eDamageType damageType, const Unit& unit) {
	if (GameOption::GetOptionValue(eOptionType::ShowCombatText) == 0 || GameState::Current().powerSaving)
		return false;
	enum { All, OfAllies, OfEnemies };
	const int32_t wanted = GameOption::GetOptionValue(eOptionType::CombatShowText);
	// Allies strike enemies and heal each other.
	const bool ofAllies = (damageType == eDamageType::Heal) == unit.IsAlly();
	// Damage to an enemy and healing of an ally both count as the allies' work; damage to an ally
	// and healing of an enemy count as the enemies'.
	return wanted == All || (wanted == OfAllies ? ofAllies : !ofAllies);
}

void CombatTextManager::Show(eCombatTextType type, eDamageType damageType, Unit& unit, int64_t amount) {
	// This holds for evades as well: they need a positive amount to appear, though it is not
	// written.
	if (amount <= 0 || !CanShow(damageType, unit))
		return;
	// Moves on for each text that passes the filter, and after 999 starts again at 0.
	currentDepth = (currentDepth + 1) % 1000;
	// A unit carries one critical number at a time. The old one goes before the new one is listed.
	if (type == eCombatTextType::CriticalDamage)
		Remove(unit, type);
	PoolingObjectInfo* const pooled = BattleOverlay::Take("CombatText", *BattleOverlay::Instance().uiEffectContainer);
	if (!pooled)
		return;
	CombatText* const text = pooled->go->Get<CombatText>();
	list.emplace_back(text);
	text->Show(*pooled, type, damageType, unit, amount);
}

void CombatTextManager::BattleUpdate() {
	for (size_t i = 0; i < list.size(); i++)
		list[i]->BattleUpdate();
}

void CombatTextManager::Remove(const Unit& unit, eCombatTextType type) {
	// Runs backwards because DoDestroy erases the text from this very list; going forwards would
	// skip the next one.
	for (size_t i = list.size(); i-- > 0;)
		if (CombatText& text = *list[i]; text.GetTarget() == &unit && text.GetCombatTextType() == type)
			text.DoDestroy();
}

void CombatTextManager::Remove(const CombatText& text) {
	std::erase_if(list, [&](const Ref<CombatText>& one) { return !one || one.Get() == &text; });
}

void CombatTextManager::DestroyAll() {
	// DoDestroy takes the text off the list, and that is what ends the loop.
	while (!list.empty())
		list.back()->DoDestroy();
}

int32_t CombatTextManager::GetOffset(const CombatText& text) const {
	int32_t newer = 0;
	// With the list A1, B1, A2, A3, where A and B are units, the walk for A1 counts A3, A2 and A1
	// and gives 3; for A3 it stops at once with 1.
	for (size_t i = list.size(); i-- > 0;) {
		newer += list[i]->GetTarget() == text.GetTarget();
		if (list[i] == &text)
			break;
	}
	return std::clamp(newer, 0, 10);
}

int32_t CombatTextManager::GetCount(const CombatText& text) const {
	return int32_t(std::count_if(list.begin(), list.end(),
	                             [&](const Ref<CombatText>& one) { return one->GetTarget() == text.GetTarget(); }));
}
