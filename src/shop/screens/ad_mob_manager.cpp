/*
 * Leads a request for an advert to its reward. ShowAD remembers who asked and offers a skip ticket
 * if there is one; the answer comes back through OnResult. Watching goes through DoShowAD,
 * TakeLoaded and the service's own display, while the ticket goes straight to DoReward. Both ways
 * end there, where the caller is rewarded and the game is saved.
 */
#include "shop/screens/ad_mob_manager.h"

#include "data/ad_delays.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "net/link.h"
#include "shop/screens/advert_page.h"
#include "ui/busy_indicator.h"
#include "ui/doors/dialogs.h"
#include "ui/toast.h"

#include <algorithm>

static AdvertService& Service() {
	AdvertService* const adverts = DeviceServices::Current().Adverts();
	// The device's own service comes first, the page is the substitute.
	return adverts ? *adverts : AdvertPage::Instance();
}

static void ShowIndicator(bool show) {
	LoadingIndicatorManager::Instance().SetShow(show);
}

void ADMobManager::Join(GameFlow& flow) {
	// Puts a function into ADPlace, through which others can ask for an advert without knowing
	// this class.
	flow.start.Fill("ADMobManager",
	                [] { ADPlace::Current().show = [](const Ref<iShowAD>& caller) { Instance().ShowAD(caller); }; });
}

static const bool joins = GameFlow::Add("ADMobManager", &ADMobManager::Join);

void ADMobManager::Init() {
	Service().Start(AdvertSettings::Current().testDevices);
}

std::string ADMobManager::GetADMobUnitID(bool testMode) {
	const AdvertSettings& settings = AdvertSettings::Current();
	return testMode || DeviceServices::Current().Model() == "Test Test" ? settings.testUnit : settings.unit;
}

void ADMobManager::ShowAD(const Ref<iShowAD>& newCaller) {
	// Replaces the earlier caller even when the network test then ends the call.
	caller = newCaller;
	if (!Util::IsNetworkReachable(true))
		return;
	if (MyPlayer().IsEnoughAsset(eAssetType::AdSkipTicket, 1))
		MessageBoxManager::Instance().Show(this, eMessageBoxType::ADSkipConfirm);
	else
		DoShowAD();
}

// Cancelled means: he wants to watch.
void ADMobManager::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type != eMessageBoxType::ADSkipConfirm)
		return;
	if (result == eMessageBoxResult::Cancel)
		DoShowAD();
	else if (result == eMessageBoxResult::Confirm)
		DoReward();
}

void ADMobManager::DoShowAD() {
	// The waiting time between adverts concerns watching; a ticket does not pass through here.
	if (!Util::CanShowAD())
		return Toast::Instance().Show(eToastType::CenterMessage, Util::GetRemainTimeInfoForADDelay());
	ShowIndicator(true);
	Service().Load(GetADMobUnitID(false), AdvertSettings::Current().keyword,
	               [me = Ref<ADMobManager>(this)](const AdvertService::Answer& answer) {
		               // The manager may be gone when the answer comes, so it is held by a
		               // reference that can be tested.
		               if (me)
			               me->TakeLoaded(answer);
	               });
}

static std::string ExplainError(int32_t error) {
	// These codes get the short hint about the connection; any other gets the steps for resetting
	// the advertising ID.
	constexpr int32_t passing[] = {0, 2, 3};
	if (std::ranges::find(passing, error) != std::end(passing))
		return Format("{0}\r\n\r\n{1}", Locale::Text("광고가 정상적으로 로드되지 않았습니다."),
		              Locale::Text("인터넷 연결을 확인해 주세요."));
	return Format("{0}\r\n\r\n[b]* {1}[/b]\r\n1. {2}\r\n2. {3}\r\n3. {4}",
	              Locale::Text("오늘은 광고를 더 이상 볼 수 없거나 알수없는 에러가 발생했습니다."),
	              Locale::Text("해결 방법(기기의 광고 ID 재설정)"),
	              Locale::Text("Android 기기에서 설정으로 이동합니다."),
	              Locale::Text("개인 정보 보호 > 광고를 탭합니다."),
	              Locale::Text("광고 ID 재설정을 탭하고 변경사항을 확인합니다."));
}

void ADMobManager::TakeLoaded(const AdvertService::Answer& answer) {
	// Comes before the test, so the indicator also goes away after a failure.
	ShowIndicator(false);
	if (!answer.loaded) {
		Log::Error("Rewarded ad failed to load an ad with error : " + answer.text);
		Open::SimpleOK(nullptr, ExplainError(answer.error));
		return;
	}
	Service().Show([me = Ref<ADMobManager>(this)] {
		if (!me)
			return;
		// The wait for the next advert starts here, after the advert and not at its loading.
		Util::SetADDelay();
		me->DoReward();
	});
}

// Meanwhile nothing can close the window that gives the reward.
Task<> ADMobManager::DoReward() {
	ShowIndicator(true);
	co_await Seconds(0.1f);
	// Holds the reward back while the message box of the synchronisation is open.
	co_await Until([] { return !MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::SyncToServer); });
	co_await Seconds(0.3f);
	ShowIndicator(false);
	// Without a caller nothing is paid, but the save still follows. It comes after the reward so
	// that it can include it.
	if (caller)
		ADPlace::Reward(*caller);
	ServerPrefabData::SetSaveData();
	DataManager::Instance().RealForceSaveData();
}
