#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"
#include "ui/busy_indicator.h"

struct GameFlow;

// One small task after the other, on the main screen once the beginner's missions are done. A tap leads to where it is
// done, or takes the jewels.
class RepectMissionUI : public SingletonMono_Destroyable<RepectMissionUI>, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Init();
	void SetShow(bool show) { container->SetActive(show); }
	void OnClick_Claim();
	void DoUpdateLocale() override { UpdateInfo(); }
	void UpdateInfo();

	void Made() override;
	void Step() override;

private:
	void TellBreak() const;
	void LeadOn();

	Ref<Node> container;
	Ref<Node> place;
	Ref<Widget> frame;
	Ref<Node> reward;
	Ref<Label> assetAmount;
	Ref<Label> title;
	Ref<Node> effectContainer;
	Ref<Node> timerContainer;
	Ref<Label> timerLabel;
	BIND(RepectMissionUI, container, place, frame, reward, assetAmount, title, effectContainer, timerContainer,
	     timerLabel)
	HANDLERS(RepectMissionUI, OnClick_Claim)

	bool menuShown = true; // the one at the upper right, which goes with it
};
