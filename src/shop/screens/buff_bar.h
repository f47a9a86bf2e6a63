#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "shop/buff_manager.h"

struct GameFlow;

namespace Util {

// Does what the player wants, as far as there is time for it, and tells him.
void SwitchBoost(eBuffMenuType type, bool on);

} // namespace Util

// A boost that runs, with the time that it has left. It glows while it is switched on.
class BuffItem : public Component {
public:
	void Init(eBuffMenuType newType);
	void UpdateInfo();
	void OnClick_Item();

private:
	Ref<Sprite> icon;
	Ref<Node> effect;
	Ref<Label> remainTime;
	BIND(BuffItem, icon, effect, remainTime)
	HANDLERS(BuffItem, OnClick_Item)

	eBuffMenuType type = eBuffMenuType::Speed;
};

// How long the player waits for the next advert.
class ADDelay : public Component {
public:
	void UpdateProgress();
	void OnClick_Item();

private:
	Ref<Sprite> progress;
	BIND(ADDelay, progress)
	HANDLERS(ADDelay, OnClick_Item)
};

// The running boosts beside the battle, and the wait for adverts.
class BuffBar : public SingletonMono_Destroyable<BuffBar> {
public:
	static void Join(GameFlow& flow);

	void Init();
	void UpdateInfo();
	void Step() override;

private:
	std::vector<Ref<BuffItem>> buffItem;
	Ref<ADDelay> adDelay;
	BIND(BuffBar, buffItem, adDelay)
};

// What a boost is, how long it still runs, and the switch for it.
class BuffItemControl : public Window {
public:
	void Show(eBuffMenuType newType);
	void OnClick_Enable() { Switch(true); }
	void OnClick_Disable() { Switch(false); }

private:
	void Switch(bool on);

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Sprite> icon;
	Ref<Label> info;
	BIND(BuffItemControl, stage, rays, glow, icon, info)
	HANDLERS(BuffItemControl, OnClick_Enable, OnClick_Disable)

	eBuffMenuType type = eBuffMenuType::Speed;
};
