#pragma once

#include "engine/signal.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What the game asks of the system around it. The view carries it out.
namespace Device {

// Opens a page outside of the game. Refuses all but http, https and mailto.
bool OpenLink(std::string_view address);
// The link that waits to be opened; empty when there is none.
std::string TakeLink();

void CopyToClipboard(std::string_view text);
// The text that waits for the clipboard; empty when there is none.
std::string TakeCopied();

} // namespace Device

// An account that the player has with somebody else, and by which the server knows the player on every device.
class SignInService {
public:
	enum class Outcome { Done, Failed, Canceled };
	struct Answer {
		Outcome outcome = Outcome::Failed;
		std::string reason{}; // of a failure; may be empty
		std::string userID{};
		std::string eMail{};
	};

	virtual ~SignInService() = default;

	// Shows the service's own dialog. The answer comes once, on the main thread.
	virtual void SignIn(std::function<void(const Answer&)> answer) = 0;
	virtual void SignOut() = 0;
	// The user whom the service still knows, also from an earlier run; empty without one.
	virtual std::string UserID() const = 0;
	virtual std::string EMail() const = 0;
};

// Adverts that reward a player who watches them to their end. Everything is told on the main thread.
class AdvertService {
public:
	struct Answer {
		bool loaded = false;
		int32_t error = 0;  // 0, 2 and 3: something inside, the network, no advert at present
		std::string text{}; // about the advert, or what went wrong
	};

	virtual ~AdvertService() = default;

	virtual void Start(const std::vector<std::string>& testDevices) = 0;
	// Lets go of the last one and answers once.
	virtual void Load(const std::string& unit, const std::string& keyword,
	                  std::function<void(const Answer&)> answer) = 0;
	// The one that was loaded. Who closes it early has earned nothing, and nothing is told.
	virtual void Show(std::function<void()> earned) = 0;
};

// What a phone offers beside its screen. A desktop has none of it: such calls do nothing, and their answers say so.
class DeviceServices {
public:
	static DeviceServices& Current();
	// Those of another platform, or of a test.
	static void Use(std::unique_ptr<DeviceServices> services);

	virtual ~DeviceServices() = default;

	using Answer = std::function<void(bool success)>;

	// Nothing when this build has no such service.
	virtual SignInService* Google() { return nullptr; }
	virtual SignInService* Apple() { return nullptr; }
	virtual AdvertService* Adverts() { return nullptr; }

	virtual std::string Model() { return {}; }
	virtual void Vibrate(int32_t) {} // milliseconds

	// The store's question for a rating: first whether it may be shown, then the question itself.
	virtual void RequestReview(Answer answer) { answer(false); }
	virtual void LaunchReview() {}

	// The question whether adverts may follow the player.
	virtual void UpdateConsent(Answer answer) { answer(false); }
	virtual bool HasConsentForm() { return false; }
	virtual bool IsConsentRequired() { return false; }
	virtual void LoadConsentForm(Answer answer) { answer(false); }
	virtual void ShowConsentForm(Answer answer) { answer(false); }

	virtual void StartOnlineServices(const std::string&) {} // the name of the environment

	// The platform's own list of players, with achievements and rankings.
	virtual bool IsPlayerKnown() { return false; }
	virtual void IntroducePlayer(Answer answer) { answer(false); }

	// What the system tells the game when it starts it.
	Signal<const std::string&> deviceNamed;
	Signal<const std::string&> countryNamed;
};
