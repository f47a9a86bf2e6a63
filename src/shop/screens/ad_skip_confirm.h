#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/window.h"

// A ticket instead of an advert? Cancelled means that the player watches it.
class ADSkipConfirm : public Window {
public:
	void Show();
	void OnClick_Help();
	void OnClick_SkipAD();

	void Step() override;

private:
	void ADUpdate();

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Label> haveTitle;
	Ref<Label> assetAmount;
	Ref<Node> help;
	Ref<Button> showADButton;
	Ref<Node> adDelayContainer;
	Ref<ProgressBar> adDelayProgress;
	Ref<Label> adDelayInfo;
	BIND(ADSkipConfirm, stage, rays, glow, haveTitle, assetAmount, help, showADButton, adDelayContainer,
	     adDelayProgress, adDelayInfo)
	HANDLERS(ADSkipConfirm, OnClick_Help, OnClick_SkipAD)
};

// What helps where no advert comes any more.
class iOSHelp : public Window {
public:
	void Show();
	void OnClick_Link();

private:
	Ref<Label> text;
	BIND(iOSHelp, text)
	HANDLERS(iOSHelp, OnClick_Link)
};
