/*
 * Plays the opening of a chest as a task that runs frame by frame. Open resets the stage, fills in
 * the item, its name and the pictures of its quality, and then keeps the task from Rise, which
 * shakes the box, swaps its picture, lifts the item and fades the name in. SetClosed is the shared
 * reset: it runs at creation, on hiding and before a new opening.
 */
#include "items/screens/opened_box.h"

#include "data/qualities.h"
#include "engine/curve.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "items/item_names.h"
#include "ui/open_box_effect.h"
#include "ui/sound_manager.h"
#include "ui/ui_effects.h"

#include <cmath>

void OpenedBox::Made() {
	burst = Effects::Current().Make("RewardBurst", rising.Get());
	burst->GetNode()->SetScale(effectScale);
	// Has to come after burst is made, because SetClosed stops it.
	SetClosed();
}

void OpenedBox::Hidden() {
	SetClosed();
}

void OpenedBox::SetClosed() {
	// A Rise still waiting for its next frame would otherwise go on and undo the reset below.
	opening.Stop();
	burst->Stop(true);
	box->SetName("boxClosed");
	box->GetNode()->SetAngles({});
	for (const Ref<Sprite>& shine : {rays, glow, light})
		shine->SetActive(false);
	rising->SetActive(false);
	nameTag->SetActive(false);
}

void OpenedBox::Open(const ItemInfo& shown) {
	SetClosed();
	item->SetItem(ItemInfo(shown));
	itemName->SetText(Util::GetItemNameBBCode(shown));
	rays->SetName(Util::GetQualityPicture("beams", shown.itemQuality));
	glow->SetName(Util::GetQualityPicture("glow", shown.itemQuality));
	opening = Rise();
}

Task<> OpenedBox::Rise() {
	constexpr float shaking = 0.4f, rise = 0.35f, fade = 0.2f;
	constexpr float way = 330; // px, from the chest up to the item's place
	for (float time = 0; time < shaking; time += FrameTime()) {
		// The factor time / shaking makes the swing grow: halfway, at 0.2, it reaches 3.5 at most,
		// and close to 7 at the end.
		box->GetNode()->SetAngles({0, 0, 7 * std::sin(time * 50) * time / shaking});
		co_await NextFrame();
	}
	box->GetNode()->SetAngles({});
	box->SetName("boxOpen");
	OpenBoxEffect::Instance().ShowEffect(eOpenBoxEffectType::Effect1);
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	for (const Ref<Sprite>& shine : {rays, glow, light})
		shine->SetActive(true);

	rising->SetActive(true);
	for (float time = 0; time < rise; time += FrameTime()) {
		const float share = Curve::Out().At(time / rise);
		// A share of 0 puts the item at -330, 0.5 at -165 and 1 at its place.
		rising->SetPosition({0, way * (share - 1)});
		rising->SetScale(std::lerp(0.2f, 1.0f, share));
		co_await NextFrame();
	}
	// The loop ends without a frame at exactly the full time, so the final place and size are set
	// here.
	rising->SetPosition({});
	rising->SetScale(1);
	burst->Restart();

	nameTag->SetActive(true);
	for (float time = 0; time < fade; time += FrameTime()) {
		nameTag->color.a = time / fade;
		co_await NextFrame();
	}
	nameTag->color.a = 1;
}
