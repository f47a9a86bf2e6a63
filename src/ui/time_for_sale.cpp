/*
 * Runs a window that sells time in steps, by the texts and functions in `goods`. Show paints it
 * and sets one step; the buttons change the count, from which time and price follow. Step renews
 * the remaining time, and a successful purchase ends with a toast and the confirmation.
 * WorkForSale adds a button that rests and resumes the work.
 */
#include "ui/time_for_sale.h"

#include "data/asset_names.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"
#include "ui/outcomes.h"

#include <algorithm>

void TimeForSale::Show() {
	stage->SetName(std::string("stage_") + goods.light);
	rays->SetName(std::string("beams_") + goods.light);
	glow->SetName(std::string("glow_") + goods.light);
	assetTitle->SetText(Format("{0}:", Locale::Text(goods.asset == eAssetType::Gold ? "필요 골드" : "필요 보석")));
	assetIcon->Set(Util::GetAssetAtlas(goods.asset), Util::GetAssetSprite(goods.asset));
	SetCount(1);
	UpdateInfo();
}

void TimeForSale::SetCount(int32_t newCount) {
	const int32_t most = goods.getMaxCount();
	// The buttons ask for one step more or less without a check of their own; the limits are kept
	// here. getMaxCount has to give at least 1, since std::clamp needs its bounds in order.
	count = std::clamp(newCount, 1, most);
	minus->SetInteractable(count > 1);
	plus->SetInteractable(count < most);
	time->SetText(goods.getTime(count));
	assetAmount->SetText(ExtensionMethods::ToNumberFormat(goods.getPrice(count)));
}

void TimeForSale::UpdateInfo() {
	const int64_t left = goods.getRemainSecs();
	std::string text = Locale::Text(goods.explanation);
	// A text that brings its own asterisk gets no second one.
	if (!text.starts_with('*'))
		text.insert(0, Util::GetNonBreakSpecialChar("*"));
	if (left > 0)
		text += Format("({0}: {1})", Locale::Text("남은 시간"), Util::GetRemainTimeInfoTextType2(left));
	info->SetText(std::move(text));
	button->SetText(Locale::Text(left > 0 ? goods.more : goods.start));
}

void TimeForSale::Step() {
	// Once in 60 frames is enough for the remaining time. The call is virtual, so the pause button
	// of WorkForSale is renewed too.
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}

void TimeForSale::TellStart() const {
	Toast::Instance().Show(goods.place, Locale::Text(goods.started));
}

void TimeForSale::OnClick_Start() {
	// After a refusal the window stays as it is, with the chosen count.
	if (!Util::TellOutcome(goods.buy(count), this))
		return;
	TellStart();
	OnClick_Confirm();
}

// -- work that can rest

void WorkForSale::UpdateInfo() {
	TimeForSale::UpdateInfo();
	const bool runs = goods.getRemainSecs() > 0;
	pauseOrResumeButton->SetInteractable(runs);
	// Only work that has time left and rests offers to resume. Without time left the button shows
	// the pause text and is disabled.
	pauseOrResumeButtonLabel->SetText(Locale::Text(runs && !goods.isOn() ? goods.resume : "일시 중지"));
}

void WorkForSale::OnClick_PauseOrResume() {
	// Asked again, because the time may have run out since the last update, with the button still
	// enabled.
	if (goods.getRemainSecs() <= 0)
		return;
	goods.turn(!goods.isOn());
	// Otherwise the label would keep the old word until the next update in Step.
	UpdateInfo();
}
