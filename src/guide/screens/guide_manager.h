#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "foundation/singleton.h"
#include "guide/guide_steps.h"
#include "ui/message_box_manager.h"

// The guide herself, who explains the first missions letter by letter. While she speaks the game stands still, and a
// tap means her. She lets windows, rewards and the change of a stage pass first, and comes back after them.
class GuideManager : public SingletonMono_Destroyable<GuideManager>, public iMessageBox {
public:
	// What she says already stays until the player has tapped it away.
	void Show(eGuideStep newStep);
	void SetHide();
	bool IsShow() const { return main->ActiveSelf(); }
	// Also while she waits.
	std::optional<eGuideStep> GetStep() const { return step; }

	void OnClick_Guide();
	void OnClick_Skip();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) override;

	void Made() override;
	void Step() override;

	Signal<eGuideStep> typed; // all letters stand there
	Signal<> skipped;

private:
	void Enter();
	void Leave();
	void Speak();
	void OnTyped();
	void StandBehind(bool windows);
	void PulseHand();

	Ref<Panel> panel;
	Ref<Node> main;
	Ref<Node> character;
	Ref<Node> frame;
	Ref<Label> text;
	Ref<Node> hand;
	Ref<Widget> skip;
	BIND(GuideManager, panel, main, character, frame, text, hand, skip)
	HANDLERS(GuideManager, OnClick_Guide, OnClick_Skip)

	std::optional<eGuideStep> step;
	std::optional<eGuideStep> next; // once all of this one is said
	float time = 0;
};
