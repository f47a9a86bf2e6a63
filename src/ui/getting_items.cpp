/*
 * Shows gains in two ways. GettingItemEffectManager takes icons from the pool, spaces those over a
 * building by a timer for each menu, and moves them all from its LateStep until they return
 * themselves. GettingAssetEffect runs as one task instead: its coins burst, fly to the currency's
 * cell, and only then is the amount added. In both, poi is the pooled object to give back at the
 * end.
 */
#include "ui/getting_items.h"

#include "data/data_manager.h"
#include "engine/game.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/templates.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/icons.h"
#include "ui/sound_manager.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

// -- rising icons

void GettingItem::Init(PoolingObjectInfo& pooled, const std::string& atlas, const std::string& spriteName,
                       int64_t shownCount, int depth, float delay) {
	poi = &pooled;
	Get<Panel>()->depth = depth;
	icon->Set(atlas, spriteName);
	count->SetText(Format("x{0}", shownCount));
	// The rise is measured from here, so the caller must place the node before Init.
	initPos = GetNode()->Position();
	delayTime = delay;
	sumTime = 0;
	content->SetActive(delay <= 0);
}

void GettingItem::BattleLateUpdate() {
	constexpr float aniTime = 2, height = 70;
	if (!poi)
		return;
	// Hidden content means that the icon still waits its turn; the rise starts in the frame after
	// it appears.
	if (!content->ActiveSelf()) {
		delayTime -= FrameTime();
		content->SetActive(delayTime <= 0);
		return;
	}
	if (sumTime >= aniTime) {
		// Clearing poi first makes IsGone true, so the manager drops the item in the same LateStep
		// and it is not returned twice.
		std::exchange(poi, nullptr)->DoReturn();
		return;
	}
	sumTime += FrameTime();
	GetNode()->SetPosition(initPos + Vector3(0, height * Curve::Out().At(sumTime / aniTime)));
}

void GettingItemEffectManager::Show(eDefaultUIMenu menu, Node* container, Vector2 startPos, const std::string& atlas,
                                    const std::string& spriteName, int64_t count) {
	constexpr float longestDelay = 10, spread = 20;
	if (!GameState::Current().inited)
		return;
	if (container)
		AddItem(*container, startPos, atlas, spriteName, count, 0, 0);

	const iDefaultUIMenu* const village = DefaultUIManager::Instance().defaultUIMenu->GetPage(eDefaultUIMenu::Village);
	Node* const building = village ? village->GetBuilding(menu) : nullptr;
	float& delay = delayTimes[size_t(menu)];
	// The first icon starts at once and sets the timer to 0.1. Others in the same frame wait 1.1,
	// 2.1 and so on up to 9.1 seconds; the next would need 10.1 and is left out.
	const float own = delay > 0 ? delay + 1 : 0;
	// What comes too fast to be seen in turn is left out, and makes nobody wait longer.
	if (!building || own > longestDelay)
		return;
	delay = delay > 0 ? delay + 1 : 0.1f;
	AddItem(*building, Flat(building->WorldPosition()), atlas, spriteName, count,
	        Game::Current().random.Range(-spread, spread), own);
}

void GettingItemEffectManager::AddItem(Node& container, Vector2 startPos, const std::string& atlas,
                                       const std::string& spriteName, int64_t count, float xOffset, float delay) {
	constexpr int highestDepth = 3000;
	// Nobody would see it.
	if (!container.Active())
		return;
	PoolingObjectInfo* const pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "GettingItem");
	if (!pooled)
		return;
	pooled->Init(&container);
	Util::SetLayer(pooled->go.Get(), eLayerType::UI2);
	pooled->go->SetPosition(container.ToLocal(startPos) + Vector3(xOffset, 0));
	GettingItem* const item = pooled->go->Get<GettingItem>();
	item->Init(*pooled, atlas, spriteName, count, depth, delay);
	// Each new icon lies one depth above the last, and after 3000 the count starts again at 0.
	depth = depth < highestDepth ? depth + 1 : 0;
	itemList.emplace_back(item);
}

void GettingItemEffectManager::LateStep() {
	for (float& delay : delayTimes)
		delay = std::max(delay - FrameTime(), 0.0f);
	for (const Ref<GettingItem>& item : itemList)
		if (item)
			item->BattleLateUpdate();
	// Removed only after the loop, which must not lose elements while it runs. Empty references go
	// too.
	std::erase_if(itemList, [](const Ref<GettingItem>& item) { return !item || item->IsGone(); });
}

// -- flying coins

void GettingAssetEffect::StartAni(PoolingObjectInfo& pooled, eAssetType type, int64_t amount) {
	poi = &pooled;
	// A pooled effect still has its coins where the last flight left them, so they go back to the
	// centre, hidden.
	for (const Ref<Sprite>& coin : coins) {
		Util::SetAssetIcon(type, *coin);
		coin->GetNode()->SetPosition({});
		coin->SetActive(false);
	}
	Fly(type, amount);
}

void GettingAssetEffect::Move(Node& coin, Vector3 to, float seconds) const {
	const Curve* const curves[] = {&Curve::Ease(), &Curve::Out(), &Curve::Pop()};
	// Starts from wherever the coin is, so the same call serves the burst and the flight after it.
	Tween::Run(coin, Tween::What::Place, coin.Position(), to, seconds,
	           *curves[Game::Current().random.Range(0, int(std::size(curves)))]);
}

Task<> GettingAssetEffect::Fly(eAssetType type, int64_t amount) {
	const bool silver = type == eAssetType::Silver;
	// Silver uses all the coins, other currencies three at most.
	const size_t flying = silver ? coins.size() : std::min<size_t>(coins.size(), 3);
	const auto sound = [silver] {
		if (silver)
			SoundManager::Play("gold2");
	};
	co_await NextFrame();
	sound();
	co_await Seconds(0.1f);
	sound();
	for (size_t i = 0; i < flying; i++) {
		constexpr float width = 110, height = 80;
		// Spreads the coins evenly on an ellipse. With three, the first goes to (110, 0) and the
		// second, at 120 degrees, to about (-55, 69).
		const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(flying);
		coins[i]->SetActive(true);
		Move(*coins[i]->GetNode(), {width * std::cos(angle), height * std::sin(angle)}, 0.2f);
	}
	co_await Seconds(0.3f);
	// Without a cell for this currency the flight is skipped, but the amount is still given.
	if (const AssetItem* const cell = AssetUI::Instance().bar->GetAssetItem(type)) {
		for (size_t i = 0; i < flying; i++)
			Move(*coins[i]->GetNode(), GetNode()->ToLocal(cell->GetIconPos()), 0.7f);
		co_await Seconds(0.08f);
		sound();
		co_await Seconds(0.08f);
		sound();
		// With the two short waits before it this makes 0.86 seconds, enough for the flight of 0.7
		// to end.
		co_await Seconds(0.7f);
	}
	// Looked up after the waits rather than held across them.
	if (UserData* const player = DataManager::Instance().userData.get())
		player->IncreaseAsset(type, amount);
	poi->DoReturn();
}
