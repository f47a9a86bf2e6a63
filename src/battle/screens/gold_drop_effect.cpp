/*
 * Throws a burst of coins from a place on the field and moves each with its own task until it has
 * faded. DoDrop takes coins from the pool, keeps them in effectList and starts them with DropGold.
 * When the time of a coin is over, its signal leads to OnFinished, which takes it off the list and
 * gives it back to the pool. DoDestory of the manager does the same early for those still on the
 * list.
 */
#include "battle/screens/gold_drop_effect.h"

#include "battle/battle_signals.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "foundation/templates.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static const bool coinTemplate = Templates::Register(eGamePrefabType::UI, "GoldDropEffect", [](Node* node) {
	WorldSprite* const coin = node->Add<WorldSprite>();
	coin->atlas = "uiIcon";
	coin->name = "shop_gold_1";
	Effects::Current().Make("GoldGlitter", node);
	node->Add<GoldDropEffect>();
});

void GoldDropEffect::DropGold(PoolingObjectInfo& pooled, Vector2 pos) {
	poi = &pooled;
	sprite = Get<WorldSprite>();
	// A coin from the pool may have been used before, so its angle, place and glitter start
	// afresh; CoAnimateGold does the same for size and colour.
	GetNode()->SetAngles({});
	GetNode()->SetPosition(pos);
	GetNode()->ForEach<Particles>([](Particles& glitter) { glitter.Restart(); });
	BattleSignals::Current().sound("gold");
	falling = CoAnimateGold(pos);
}

Task<> GoldDropEffect::CoAnimateGold(Vector2 startPos) {
	constexpr float lifeTime = 3, gravity = -9.8f, damping = 0.6f, fadeShare = 0.3f, pixelsPerUnit = 95;
	Random& random = Game::Current().random;
	Vector2 velocity{random.Range(-0.3f, 0.2f), random.Range(1.7f, 3.7f)};
	const float distance = random.Range(0.0f, 0.2f);
	const float angle = random.Range(0.0f, 2 * std::numbers::pi_v<float>);
	Vector2 place{startPos.x + distance * std::cos(angle), startPos.y + distance * std::sin(angle)};
	// Each coin has its own ground, just below its scattered starting place, so they do not all
	// land on one line.
	const float ground = place.y - 0.1f;
	const float spin = random.Range(200.0f, 400.0f);
	sprite->height = float(random.Range(20, 35)) / pixelsPerUnit;
	sprite->color = Color();
	bool landed = false;
	float turn = 0;
	for (float time = 0; time < lifeTime; time += FrameTime()) {
		if (!landed) {
			velocity.y += FrameTime() * gravity;
			Vector2 next = place + velocity * FrameTime();
			// Counts only when falling through the ground within this frame. A coin arriving at 2
			// units a second leaves at 1.2; one arriving below about 0.33 would leave below 0.2
			// and so stays down. In the frame of the bounce it keeps its x and is set on the
			// ground.
			if (velocity.y <= 0 && place.y > ground && next.y <= ground) {
				velocity.y *= -damping;
				landed = std::abs(velocity.y) < 0.2f;
				next = {place.x, ground};
			}
			velocity.x *= 0.98f;
			place = {next.x, std::max(next.y, ground)};
			GetNode()->SetPosition(place);
		}
		turn += (landed ? 0.3f : 1) * spin * FrameTime();
		GetNode()->SetAngles({0, 0, turn});
		// The fade fills the last 0.9 of the 3 seconds: at 2.55 the alpha is 0.45 / 0.9 = 0.5, and
		// before 2.1 it is held at 1.
		if (landed)
			sprite->color.a = std::clamp((lifeTime - time) / (fadeShare * lifeTime), 0.0f, 1.0f);
		co_await NextFrame();
	}
	// The listener gives the coin back to the pool, so nothing may be done with it after this.
	finished(*this);
}

void GoldDropEffect::DoDestory() {
	if (poi)
		poi->DoReturn();
	poi = nullptr;
}

// -- all coins

void GoldDropEffectManager::Made() {
	Util::SetLayer(GetNode(), eLayerType::SkillEffect);
	SetShow(false);
}

void GoldDropEffectManager::DoDrop(Vector2 place, bool isCritical) {
	constexpr int fewest = 5, most = 14;
	// Doubled after the draw: 9 coins become 18.
	const int coins = Game::Current().random.Range(fewest, most + 1) * (isCritical ? 2 : 1);
	for (int i = 0; i < coins; i++) {
		PoolingObjectInfo* const pooled =
		    PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "GoldDropEffect");
		// With nothing from the pool the burst ends early; the coins already thrown go on.
		if (!pooled)
			return;
		pooled->Init(GetNode());
		Util::SetLayer(pooled->go.Get(), eLayerType(GetNode()->layer));
		GoldDropEffect* const coin = pooled->go->Get<GoldDropEffect>();
		coin->finished.Connect(this, &GoldDropEffectManager::OnFinished);
		effectList.emplace_back(coin);
		coin->DropGold(*pooled, place);
	}
}

void GoldDropEffectManager::OnFinished(GoldDropEffect& coin) {
	std::erase(effectList, &coin);
	coin.DoDestory();
}

void GoldDropEffectManager::DoDestory() {
	// The list is emptied before the loop, which runs over the old content, so nothing that
	// changes the member can disturb it.
	for (const Ref<GoldDropEffect>& coin : std::exchange(effectList, {}))
		if (coin)
			coin->DoDestory();
}
