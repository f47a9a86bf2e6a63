/*
 * Shows one currency and its amount, at once or with a number that runs up from zero. Show stores
 * both values, which the count and the click handlers read later, so CountUp calls it first.
 */
#include "modes/screens/offline_amount.h"

#include "data/asset_names.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/numbers.h"
#include "modes/offline_texts.h"
#include "ui/doors/dialogs.h"
#include "ui/tool_tip.h"

void OfflineAmount::Show(eAssetType type, int64_t newAmount) {
	// A count still running would write its old steps over the new number.
	counting.Stop();
	asset = type;
	amount = newAmount;
	icon->Set(Util::GetAssetAtlas(asset), Util::GetAssetSprite(asset));
	ShowNumber(amount);
}

void OfflineAmount::CountUp(eAssetType type, int64_t newAmount, float delay) {
	Show(type, newAmount);
	if (amount > 0)
		counting = Count(delay);
}

Task<> OfflineAmount::Count(float delay) {
	constexpr float length = 0.6f;
	ShowNumber(0);
	co_await Seconds(delay);
	for (float time = 0; time < length; time += FrameTime()) {
		ShowNumber(Util::ToWhole(double(amount) * double(Curve::Out().At(time / length))));
		co_await NextFrame();
	}
	// The loop ends before the curve is read at its end, so the exact amount is set here.
	ShowNumber(amount);
}

void OfflineAmount::ShowNumber(int64_t shown) {
	number->SetText(ExtensionMethods::ToAbbFormat(shown));
	// The colour follows the final amount, not the shown one, so a count is white even while it
	// reads 0.
	number->SetColor(Color::FromHex(amount > 0 ? "FFFFFF" : "A89888"));
}

void OfflineAmount::OnClick_Icon() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetAssetToolTipString(asset));
}

void OfflineAmount::OnClick_Amount() {
	const UserData& player = MyPlayer();
	const std::string rule = Util::GetOfflineRuleInfo(player, asset);
	Open::SimpleOK(nullptr, amount > 0 ? Util::GetOfflineAmountInfo(player, asset, amount) + "\r\n\r\n" + rule : rule);
}
