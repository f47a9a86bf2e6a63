/*
 * Runs a button that offers a gift for watching an advert, with a countdown to the next offer. A
 * tap takes an offer and opens a window showing the reward; its confirmation comes back through
 * OnResult, which starts the advert. DoReward then has the gift sent and tells how that went. Init
 * has to run before the button is seen, as Made hides it.
 */
#include "shop/screens/random_ad_manager.h"

#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "shop/random_ad.h"
#include "shop/screens/ad_mob_manager.h"
#include "ui/busy_indicator.h"
#include "ui/doors/shop.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

static const auto offer = WindowOf<RandomAD>(Open::RandomAD).Sample([] {
	Open::RandomAD(nullptr, AssetInfoClass{.assetType = eAssetType::Jewel, .amount = 50});
});

static const bool pictured = Motifs::Add(
    "RandomADManager", [](int) { RandomADManager::Instance().Init(); }, 0,
    [] {
	    if (RandomADManager::Exists())
		    RandomADManager::Instance().SetActive(false);
    });

void RandomADManager::Made() {
	SetActive(false);
}

void RandomADManager::Init() {
	GetNode()->SetParentAndReset(UIManager::Instance().boostSigns.Get());
	Mine<RandomADOffer>().Init();
	SetActive(true);
	UpdateProgress();
}

void RandomADManager::Step() {
	if (FrameNumber() % 60 == 0)
		UpdateProgress();
}

void RandomADManager::UpdateProgress() {
	// Before the offer is set up nothing is left to wait for, so the label hides and the bar is
	// full. With half the wait left the fill is 0.5.
	const int64_t left = Mine<RandomADOffer>().IsInited()
	                         ? RandomADOffer::secondsBetweenOffers - Mine<RandomADOffer>().GetElapsedSecs()
	                         : 0;
	leftTime->SetActive(left > 0);
	leftTime->SetText(Format("{0}\r\n{1}", Util::GetRemainTimeInfoTextType3(left), Locale::Text("남음")));
	progress->fill = 1 - float(left) / float(RandomADOffer::secondsBetweenOffers);
}

void RandomADManager::OnClick_ShowAD() {
	if (!Mine<RandomADOffer>().CanShowAD())
		return;
	// Button and busy sign stay in this state until the answer comes, so that one offer isn't
	// asked for twice.
	button->SetInteractable(false);
	LoadingIndicatorManager::Instance().SetShow(true);
	Mine<RandomADOffer>().Take([me = Ref<RandomADManager>(this)](const AssetInfoClass* reward) {
		if (!me)
			return;
		LoadingIndicatorManager::Instance().SetShow(false);
		me->button->SetInteractable(true);
		me->UpdateProgress();
		// A null reward means there is nothing to offer. Otherwise this object is passed along to
		// receive the window's result.
		if (reward)
			Open::RandomAD(me.Get(), *reward);
	});
}

void RandomADManager::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	// Closing the window in another way plays no advert.
	if (result == eMessageBoxResult::Confirm)
		ADMobManager::Instance().ShowAD();
}

void RandomADManager::DoReward() {
	Mine<RandomADOffer>().DoReward([](bool sent) {
		if (sent)
			Toast::Instance().Show(eToastType::NormalMessage, eToastMessage::SentItemToMail);
		else
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
	});
}

// -- the offer

void RandomAD::Show(const AssetInfoClass& asset) {
	item->Init(asset, true);
	// Turned on anew each time, because OnClick_Show leaves it off.
	button->SetInteractable(true);
}

void RandomAD::OnClick_Show() {
	button->SetInteractable(false);
	OnClick_Confirm();
}
