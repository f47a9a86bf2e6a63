/*
 * Handles the device's services for ratings, consent, online play and the first device id, mostly
 * through callbacks that the device answers later.
 */
#include "flow/platform_services.h"

#include "engine/device.h"
#include "engine/preferences.h"
#include "foundation/time.h"

#include <utility>

constexpr int32_t daysBetweenReviews = 15;

void StoreReviewManager::Init() {
	if (Preferences::GetInt("ResetReviewDate2") != 0)
		return;
	Preferences::SetInt("ResetReviewDate2", 1);
	Preferences::SetText("OpenReviewDate", "");
}

void StoreReviewManager::Open() {
	const std::string past = Preferences::GetText("OpenReviewDate");
	const std::string now = Util::Now();
	// With 14 days since the last request it returns, with 15 it goes on; an empty date goes on at
	// once.
	if (!past.empty() && Util::GetDiffDay(now, past) < daysBetweenReviews)
		return;
	// Stored before the device answers, so a request that is not ready also uses up the 15 days.
	Preferences::SetText("OpenReviewDate", now);
	DeviceServices::Current().RequestReview([](bool ready) {
		if (ready)
			DeviceServices::Current().LaunchReview();
	});
}

void UMPManager::Init() {
	DeviceServices::Current().UpdateConsent([this](bool known) {
		if (known && DeviceServices::Current().HasConsentForm())
			LoadForm();
	});
}

void UMPManager::LoadForm() {
	DeviceServices::Current().LoadConsentForm([this](bool loaded) {
		// Ends the round that each answered form starts anew: once consent is no longer required,
		// no form is shown.
		if (!loaded || !DeviceServices::Current().IsConsentRequired())
			return;
		DeviceServices::Current().ShowConsentForm([this](bool answered) {
			if (answered)
				LoadForm();
		});
	});
}

void GameServiceManager::Init() {
	DeviceServices::Current().StartOnlineServices("production");
}

void iOSManager::Init() {
	DeviceServices& device = DeviceServices::Current();
	device.deviceNamed.Connect(this, &iOSManager::SetDeviceID);
	device.countryNamed.Connect(this, &iOSManager::SetCountry);
}

void iOSManager::SetDeviceID(const std::string& id) {
	// Only the first id counts. It is stored before started goes out, so listeners can read it.
	if (std::exchange(inited, true))
		return;
	deviceID = id;
	started();
}
