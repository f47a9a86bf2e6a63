// What a unit shows: its clips, tint, size, ring and anchors.
#include "battle/unit.h"

#include "battle/battle_state.h"
#include "battle/bullet.h"
#include "battle/unit_bar.h"
#include "data/unit_names.h"
#include "engine/area.h"
#include "engine/clip.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/particles.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"

#include <algorithm>

using enum eUnitState;

// The object of every unit; the art list knows the clips of each by its name.
static const bool unitTemplate = Templates::Register(eGamePrefabType::Unit, {}, [](Node* node) {
	node->layer = int(eLayerType::Unit);
	Node* const feet = node->AddChild("SelectRing");
	feet->SetPosition({0, -0.42f});
	WorldSprite* const ring = feet->Add<WorldSprite>();
	ring->atlas = "particles";
	ring->name = "ring";
	ring->height = 0.3f;
	Node* const model = node->AddChild("Model");
	// The pictures stand on their feet and are as large as they should be; the rules count from the middle of a body,
	// and scale it by 1.2.
	Node* const character = model->AddChild("Character");
	character->SetScale(1 / 1.2f);
	// With the model scaled by 1.2 this becomes -0.42, the height of the ring. The ring hangs on
	// the node itself, so SetScale() neither moves nor resizes it.
	character->SetPosition({0, -0.35f});
	character->Add<WorldSprite>();
	character->Add<ClipPlayer>();
	character->Add<CircleArea>();
	model->AddChild("Trail")->Add<Trail>();
	for (const char* anchor : {"HPBarPos", "HeadEffectContainer", "BodyEffectContainer"})
		node->AddChild(anchor);
});

// -- Clips

std::string Unit::GetAniName() const {
	// Without character info, an id strictly between the two hero bounds takes the look of the
	// highest quality. Other ids use their enum name.
	if (IsHero() && characterInfo)
		return characterInfo->GetAniName();
	return unitID > eUnitID::HeroAssassinStart && unitID < eUnitID::HeroMax
	           ? Util::GetAniName(unitID, eCardQuality::Max)
	           : std::string(EnumName(unitID));
}

// Some casts have a pose of their own.
static std::string_view GetSkillClip(const Unit& unit) {
	using enum eSkillID;
	if (unit.unitID == eUnitID::Kensai)
		return "Skill";
	const eSkillID skill = unit.currentSkill ? unit.currentSkill->skillID : None;
	// The last two skills have their own pose only when an ally casts them; an enemy falls back to
	// the attack clip.
	const bool own = skill == RadiantTune || skill == Dissonance || skill == BulletBarrage ||
	                 (unit.IsAlly() && (skill == WordofGlory || skill == HeavenlyPunishment));
	return own ? "Skill1" : "AttackSE";
}

// forcePlay restarts a clip that is already playing, but it does not lift the limit on the gold
// goblin, which shows nothing but IDLE and HIT. A state without a clip, such as DIE, returns
// before currentPlayState changes, so the last clip stays.
void Unit::PlayAni(eUnitState state, bool forcePlay) {
	if ((state == currentPlayState && !forcePlay) || (IsGoldGoblin() && state != IDLE && state != HIT))
		return;
	std::string_view clip;
	switch (state) {
	case IDLE:
	case WAIT:
		clip = "Idle";
		break;
	case MOVE:
		clip = IsWalkableUnit() ? "Walk" : "Idle";
		break;
	case ATTACK:
		clip = "AttackSE";
		break;
	case SKILL1:
	case SKILL2:
	case SKILL3:
		clip = GetSkillClip(*this);
		break;
	case HIT:
		clip = "Hit";
		break;
	default:
		return;
	}
	currentPlayState = state;
	// The look of a hero changes with the tier.
	const eCardQuality quality = characterInfo ? characterInfo->quality : eCardQuality::Max;
	// The base name is built again only when it is empty or the quality has changed. Room is
	// reserved for the longest clip ending, so joining the two parts below need not allocate each
	// time.
	if (aniName.empty() || quality != aniQuality) {
		aniName = GetAniName();
		aniQuality = quality;
		clipName.reserve(aniName.size() + std::string_view("AttackSE").size());
	}
	clipName.assign(aniName).append(clip);
	animator->Play(clipName);
	// A walking hero plays at double rate. Attacks, skills, hits and WAIT follow the attack speed,
	// except while BulletBarrage is the current skill.
	if (state == MOVE && IsHero())
		animator->rate = 2;
	else if (state != IDLE && state != MOVE && !(currentSkill && currentSkill->skillID == eSkillID::BulletBarrage))
		animator->SetFramesPerSecond(GetAttackSpeedFps());
}

void Unit::SetPauseAni(bool pause) {
	if (pause)
		animator->Pause();
	else
		animator->Resume();
}

// -- Tint

void Unit::SetShow(bool show) {
	const Color hidden{0, 0, 0, 0};
	sprite->color = show ? Color() : hidden;
	sprite->flash.a = 0;
	// Hiding clears the ring everywhere, but showing gives it its colour back only in the stages.
	if (!show || GameState::Current().InStages())
		selectRing->Get<WorldSprite>()->color = show ? selectRingColor : hidden;
	if (hpBar)
		hpBar->Place();
}

void Unit::ShowSelected(bool selected) {
	selectRing->SetActive(selected);
}

void Unit::UpdateColor() {
	if (IsDead())
		return;
	const Color chilled{0.6039216f, 0.72156864f, 1, 1}, struck{1, 0.28f, 0.16f, 0.75f};
	sprite->color = IsExistEffect(eSkillEffectType::Chilling) ? chilled : Color();
	// The flash fades with the time left: at half of flashFadeTime its alpha is 0.375, and the
	// clamp keeps it at 0 once the time has run below zero. The countdown is in this method, so a
	// second call in one frame would shorten the flash.
	sprite->flash = struck.WithAlpha(struck.a * std::clamp(damageEffectTime / flashFadeTime, 0.0f, 1.0f));
	damageEffectTime -= BattleState::Current().GetDeltaTime();
}

// -- Size

void Unit::SetScale(float scale) {
	model->SetScale(scale);
}

float Unit::GetScale() const {
	return model->Scale().x;
}

void Unit::SetEffectScale(float scale) {
	bodyEffectContainer->SetScale(scale);
	// A scale of 1.2 gives the bar its plain size of 1 and puts it at 0.55, or at 1 for a stage
	// boss.
	const float height = unitLevelType == eUnitLevelType::StageBoss ? 1 : 0.55f;
	hpBarPos->SetPosition({0, height * (scale - 0.2f)});
	if (hpBar)
		hpBar->SetScale(scale - 0.2f);
}

// orgScale is the size UpScale() starts from and returns to, so a lasting change of size has to
// come through here and not through SetScale().
void Unit::SetOrgScale(float scale) {
	orgScale = scale;
	SetEffectScale(scale);
	SetScale(scale);
}

void Unit::StartUpScale(float duration, float toScale) {
	// The running task is stopped first, or two of them would set the scale in turn. The new one
	// starts from orgScale, not from the size reached so far.
	upScale.Stop();
	upScale = UpScale(duration, toScale);
}

Task<> Unit::UpScale(float duration, float toScale) {
	constexpr float growTime = 0.8f;
	const BattleState& battle = BattleState::Current();
	float base = orgScale;
	float held = 0;
	// time stops at growTime while held runs on to the full duration. With orgScale 1.2, toScale
	// 0.5 and duration 3, the unit grows to 1.7 in 0.8, stays there until 3 and then shrinks for
	// another 0.8.
	for (float time = 0; held < duration;) {
		time = std::min(time + battle.GetDeltaTime(), growTime);
		held += battle.GetDeltaTime();
		SetScale(base + toScale * Curve::Ease().At(time / growTime));
		co_await NextFrame();
	}
	base = GetScale();
	for (float time = 0; time < growTime;) {
		time = std::min(time + battle.GetDeltaTime(), growTime);
		SetScale(base - toScale * Curve::Ease().At(time / growTime));
		co_await NextFrame();
	}
	// Sets the exact size again, whatever rounding the steps left behind.
	SetScale(orgScale);
}

void Unit::SetDepth(int32_t depth) {
	// A stage boss ignores the depth asked for; 1000 lies above the 100 that SetUnitDepth() gives
	// at most.
	if (unitLevelType == eUnitLevelType::StageBoss)
		depth = 1000;
	sprite->sortingOrder = depth;
	selectRing->Get<WorldSprite>()->sortingOrder = depth - 1;
}

// -- Anchors

Node* Unit::GetEffectContainer(eEffectContainerType type) const {
	return (type == eEffectContainerType::Head ? headEffectContainer : bodyEffectContainer).Get();
}

Vector2 Unit::GetHeadPos() const {
	const Vector2 head = Flat(headEffectContainer->WorldPosition());
	return IsGoldGoblin() ? Vector2{head.x, head.y + 0.5f} : head;
}

void Unit::UpdateJustHeadEffectPos() {
	// The effects move up to make room for the bar while it shows.
	headEffectContainer->SetPosition({0, hpBar && hpBar->IsShow() ? 0.84f : 0.65f});
}

void Unit::UpdateHeadEffectPos() {
	constexpr float iconWidth = 0.18f, rowHeight = 0.2f;
	int32_t buffs = 0, debuffs = 0;
	const auto each = [&](const auto& use) {
		for (const auto& child : headEffectContainer->Children())
			if (const Bullet* const bullet = child->Get<Bullet>(); bullet && bullet->bi)
				use(*child, bullet->bi->buffType == eBuffType::Debuff);
	};
	// The first pass only counts, because the place of an icon depends on how many share its row.
	each([&](Node&, bool debuff) { (debuff ? debuffs : buffs)++; });
	int32_t placed[2] = {};
	each([&](Node& icon, bool debuff) {
		const int32_t count = debuff ? debuffs : buffs;
		// Centres each row on the head: three icons stand at -0.18, 0 and 0.18, two at -0.09 and
		// 0.09. The debuff flag serves as index, so each row counts its own icons. Debuffs take
		// the upper row only if there are buffs below them.
		const float x = iconWidth * float(placed[debuff]++) + iconWidth * float(1 - count) / 2;
		icon.SetPosition({x, debuff && buffs > 0 ? rowHeight : 0});
	});
}

void Unit::UpdateHPBar(bool forceUpdate) {
	if (hpBar)
		hpBar->UpdateHPBar(forceUpdate);
}

void Unit::SetShowHPBar() {
	if (hpBar && !IsGoldGoblin())
		hpBar->SetForceShow(true);
}

std::string Unit::GetPortrait() const {
	if (IsHero() && characterInfo)
		return characterInfo->GetPortrait();
	// Units without character info use their enum name in lower case.
	std::string name(EnumName(unitID));
	std::transform(name.begin(), name.end(), name.begin(), [](char letter) { return char(std::tolower(letter)); });
	return name;
}
