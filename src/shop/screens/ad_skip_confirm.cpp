/*
 * Offers to spend one ticket in place of an advert, with a second window of advice for when
 * adverts no longer come. Show fills the texts and then calls ADUpdate, which Step repeats so that
 * the advert button and the delay bar follow the wait. OnClick_SkipAD takes the ticket first and
 * confirms the window after that.
 */
#include "shop/screens/ad_skip_confirm.h"

#include "data/ad_delays.h"
#include "data/asset_names.h"
#include "data/my_player.h"
#include "engine/device.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/plain_text.h"
#include "shop/screens/ad_mob_manager.h"
#include "ui/tool_tip.h"

static const auto skipConfirm = WindowOf<ADSkipConfirm>(eMessageBoxType::ADSkipConfirm).Sample([] {
	MyPlayer().IncreaseAsset(eAssetType::AdSkipTicket, 3);
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::ADSkipConfirm);
});
static const auto help = WindowOf<iOSHelp>(eMessageBoxType::iOSHelp);

void ADSkipConfirm::Show() {
	stage->SetName("stage_g");
	rays->SetName("beams_g");
	glow->SetName("glow_g");
	haveTitle->SetText(Format("{0}:", Locale::Text("보유량")));
	assetAmount->SetText(
	    Util::GetAssetAmountString(MyPlayer().GetAssetAmount(eAssetType::AdSkipTicket), eAssetType::AdSkipTicket));
	ADUpdate();
}

void ADSkipConfirm::ADUpdate() {
	const bool canShow = Util::CanShowAD();
	showADButton->SetInteractable(canShow);
	adDelayContainer->SetActive(!canShow);
	// The bar takes what is missing from 1: a delay progress of 0.25 sets it to 0.75.
	adDelayProgress->SetValue(1 - Util::GetADDelayProgress());
	adDelayInfo->SetText(Util::GetRemainTimeShortInfoForADDelay());
}

void ADSkipConfirm::Step() {
	// Runs on frames 0, 60, 120 and so on, so the button may come free up to 59 frames late.
	if (FrameNumber() % 60 == 0)
		ADUpdate();
}

void ADSkipConfirm::OnClick_Help() {
	ToolTip::Instance().Show(help.Get(), Util::GetAssetDescString(eAssetType::AdSkipTicket), 5);
}

void ADSkipConfirm::OnClick_SkipAD() {
	// If no ticket could be consumed, nothing is confirmed and the window stays open.
	if (MyPlayer().ConsumeAsset(eAssetType::AdSkipTicket, 1))
		OnClick_Confirm();
}

// -- help

void iOSHelp::Show() {
	text->SetText(Format("{0}\r\n\r\n[b]* {1}[/b]\r\n[u]{2}[/u]",
	                     Locale::Text("오늘은 광고를 더 이상 볼 수 없거나 알수없는 에러가 발생했습니다."),
	                     Locale::Text("해결 방법(기기의 광고 ID 재설정)"),
	                     Locale::Text("구글에서 해결 방법 검색하기")));
}

void iOSHelp::OnClick_Link() {
	Device::OpenLink(AdvertSettings::Current().search + Util::ToWebParameter(Locale::Text("iOS 광고 ID 재설정")));
}
