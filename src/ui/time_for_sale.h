#pragma once

#include "data/outcome.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/window.h"
#include "ui/toast.h"

// What is sold by the step: how it looks, what the player reads in Korean, and the rules behind it.
struct TimeGoods {
	char light = 'a'; // the letter of a colour
	eAssetType asset = eAssetType::Jewel;
	const char* explanation = "";
	const char* start = "";
	const char* more = ""; // where some time is left
	const char* started = "";
	eToastType place = eToastType::NormalMessage; // of these last words
	int32_t (*getMaxCount)() = nullptr;
	std::string (*getTime)(int32_t count) = nullptr;
	int64_t (*getPrice)(int32_t count) = nullptr;
	Outcome (*buy)(int32_t count) = nullptr;
	int64_t (*getRemainSecs)() = nullptr;
	// Of work that can rest while its time runs:
	const char* resume = "";
	bool (*isOn)() = nullptr;
	void (*turn)(bool on) = nullptr;
};

// Sells time, between two buttons that can be held. "parts/TimeChoice" and "parts/TimePrice" are its look.
class TimeForSale : public Window, public iMessageBox {
public:
	explicit TimeForSale(const TimeGoods& goods = {}) : goods(goods) {}

	void Show();
	void OnClick_Minus() { SetCount(count - 1); }
	void OnClick_Plus() { SetCount(count + 1); }
	void OnClick_Start();

	void Step() override;

protected:
	virtual void UpdateInfo();
	void TellStart() const;

	const TimeGoods goods;

private:
	void SetCount(int32_t newCount);

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Label> info;
	Ref<Button> minus;
	Ref<Label> time;
	Ref<Button> plus;
	Ref<Label> button;
	Ref<Label> assetTitle;
	Ref<Sprite> assetIcon;
	Ref<Label> assetAmount;
	BIND(TimeForSale, stage, rays, glow, info, minus, time, plus, button, assetTitle, assetIcon, assetAmount)
	HANDLERS(TimeForSale, OnClick_Minus, OnClick_Plus, OnClick_Start)

	int32_t count = 1; // steps
};

// Work that does itself, and rests when the player says so. "parts/PauseWork" is the button for that.
class WorkForSale : public TimeForSale {
public:
	using TimeForSale::TimeForSale;
	void OnClick_PauseOrResume();

protected:
	void UpdateInfo() override;

private:
	Ref<Button> pauseOrResumeButton;
	Ref<Label> pauseOrResumeButtonLabel;
	BIND(WorkForSale, pauseOrResumeButton, pauseOrResumeButtonLabel)
	HANDLERS(WorkForSale, OnClick_PauseOrResume)
};
