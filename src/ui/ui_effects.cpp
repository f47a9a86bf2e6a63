/*
 * Plays short effects on the interface with objects lent by PoolingManager, and hands them back
 * when their time is over. UIEffectManager keeps its running bursts in effectList, where FixedStep
 * ages them and returns the finished ones. A touch ring has no such list: TouchEffect::Run
 * animates it and returns it at its end. ShowBurst works without the pool and destroys its node
 * once the particles have finished.
 */
#include "ui/ui_effects.h"

#include "engine/camera.h"
#include "engine/curve.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/particles.h"

#include <algorithm>
#include <cmath>

// -- bursts

const UIEffectManager::UIEffectInfo* UIEffectManager::GetLastEffect(std::string_view effectType) const {
	// New entries go to the back, so the search from the end finds the youngest of its kind. The
	// pointer holds until effectList changes.
	const auto last = std::ranges::find(effectList.rbegin(), effectList.rend(), effectType, &UIEffectInfo::effectType);
	return last == effectList.rend() ? nullptr : &*last;
}

void UIEffectManager::ShowEffect(const Widget& icon, std::string_view effectType, float playTime) {
	const Rect bounds = icon.Bounds();
	const Vector3 middle = icon.GetNode()->ToWorld({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2});
	// The icon and this manager may be drawn by different cameras, so the place goes through
	// screen coordinates from one to the other.
	const Vector2 onScreen = Camera::Of(Layers::Of(*icon.GetNode())).ToScreen(middle);
	ShowEffect(Camera::Of(Layers::Of(*GetNode())).ToWorld(onScreen), effectType, playTime);
}

void UIEffectManager::ShowEffect(Vector2 place, std::string_view effectType, float playTime) {
	constexpr float shortestGap = 0.2f;
	if (const UIEffectInfo* const last = GetLastEffect(effectType); last && last->sumTime < shortestGap)
		return;
	PoolingObjectInfo* const pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::Effect, effectType);
	if (!pooled)
		return;
	pooled->Init(GetNode());
	Util::SetLayer(pooled->go.Get(), eLayerType::OverlayEffect);
	pooled->go->SetWorldPosition(place);
	if (Particles* const burst = pooled->go->Get<Particles>())
		burst->Restart();
	effectList.push_back({std::string(effectType), pooled, playTime});
}

void UIEffectManager::FixedStep() {
	for (UIEffectInfo& effect : effectList)
		effect.sumTime += FrameTime();
	// std::erase_if asks once for each entry, so the return to the pool inside the condition
	// happens once for each burst that leaves.
	std::erase_if(effectList, [](const UIEffectInfo& effect) {
		if (effect.sumTime < effect.playTime)
			return false;
		effect.poi->DoReturn();
		return true;
	});
}

void UIEffectManager::ClearAll(std::string_view effectType) {
	std::erase_if(effectList, [&](const UIEffectInfo& effect) {
		if (!effectType.empty() && effect.effectType != effectType)
			return false;
		effect.poi->DoReturn();
		return true;
	});
}

// -- touches

void TouchEffectManager::ShowEffect() {
	PoolingObjectInfo* const pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "TouchEffect");
	if (!pooled)
		return;
	pooled->Init(GetNode());
	Util::SetLayer(pooled->go.Get(), eLayerType(GetNode()->layer));
	const Vector3 touch = Game::Current().input.WorldPoint(Layers::Of(*GetNode()));
	pooled->go->Get<TouchEffect>()->Init(*pooled, Flat(touch));
}

void ShowBurst(std::string_view effect, Node& node) {
	Particles* const burst = Effects::Current().Make(effect, &node);
	if (!burst)
		return;
	burst->GetNode()->SetSiblingIndex(0);
	burst->GetNode()->SetScale(effectScale);
	Util::SetLayer(burst->GetNode(), eLayerType(Layers::Of(node)));
	// Connected before Play, so that the end of the burst cannot be missed.
	burst->finished.Connect(burst, [burst] { Destroy(burst->GetNode()); });
	burst->Play();
}

void TouchEffect::Init(PoolingObjectInfo& pooled, Vector2 touch) {
	// Run needs poi for its last step, so it is set before the task starts.
	poi = &pooled;
	touchEffect->SetActive(false);
	Run(touch);
}

Task<> TouchEffect::Run(Vector2 touch) {
	constexpr float growTime = 0.5f, fadeTime = 0.7f, size = 200;
	constexpr float strong = 83 / 255.0f, weaker = 40 / 255.0f;
	co_await NextFrame();
	GetNode()->SetWorldPosition(touch);
	touchEffect->SetSize(0, 0);
	touchEffect->color.a = strong;
	touchEffect->SetActive(true);
	co_await NextFrame();
	for (float time = 0;;) {
		time += FrameTime();
		const float share = Curve::Out().At(time / growTime);
		touchEffect->SetSize(std::ceil(share * size), std::ceil(share * size));
		// The ring starts at an alpha of 83/255 and has lost 40/255 of it when share is 1, which
		// leaves 43/255.
		touchEffect->color.a = strong - weaker * share;
		// Tested after drawing, so the step that reaches growTime is still shown.
		if (time >= growTime)
			break;
		co_await NextFrame();
	}
	// The fade begins at the alpha the growth ended with, so there is no jump between the two.
	const float start = touchEffect->color.a;
	for (float time = 0; time < fadeTime;) {
		time += FrameTime();
		touchEffect->color.a = start * (1 - Curve::Out().At(time / fadeTime));
		co_await NextFrame();
	}
	// Comes last, because the pool may lend the object out again from here on.
	poi->DoReturn();
}
