#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

#include <deque>
#include <string>

ENUM(eToastType, NormalMessage, CenterMessage, EventMessage, BottomMessage)

// Notices that many features show.
ENUM(eToastMessage, FullInventory, FullStorage, NotEnoughAsset, NotEnoughMaterial, OccurError, ErrorWhenConnectToServer,
     NeedToConnect, ComingSoon, NoItemInInventory, SentItemToMail)

// News of another player, ready to be shown. Whoever builds the text escapes names in it.
struct EventMessage {
	int32_t userServer = 0;
	int32_t userNo = 0;
	std::string message{};
};

// Short notices over the game, in three places, which let touches through, and a line of their own for news of other
// players. A tap on that line asks for the player's profile.
class Toast : public SingletonMono_Destroyable<Toast>, public iMessageBox, public iLocaleUpdate {
public:
	// A notice stays for this time, or until a touch, a button or the next one. Only the stage screen shows notices.
	void Show(eToastType toastType, std::string text, float waitForHideTime = 5);
	void Show(eToastType toastType, eToastMessage toastMessage);
	void ShowEvent(std::string text, int32_t userNo, int32_t userServer);

	static std::string GetMessage(eToastMessage toastMessage);
	void DoHide(bool hideAll = false);
	// By the player; one that held the game lets go of it.
	void TouchAway();
	bool IsShow() const;
	// The guide's arrow stands between these heights, in px from the lower edge of the screen: a notice that would
	// cover it goes above it.
	void StayOff(float low, float high);
	// Ends all news, for players who do not want them.
	void HideEvent();
	void DoUpdateLocale() override { HideEvent(); }

	void Made() override;
	void FixedStep() override;

	void OnClick_EventMessage();

	// News for the message bar, where the player reads them instead.
	Signal<const EventMessage&> forMessageBar;
	// A notice that held the game has been touched away.
	Signal<> released;

private:
	bool CanShow() const;
	void ShowNextEvent();
	bool IsEventInSight() const;
	Task<> PopIn(Ref<Node> label);

	Ref<Box> normalMessage;
	Ref<Box> centerMessage;
	Ref<Box> bottomMessage;
	Ref<Button> eventMessage;
	Ref<Label> normalLabel;
	Ref<Label> centerLabel;
	Ref<Label> bottomLabel;
	Ref<Label> eventLabel;
	Ref<Node> arrow; // a tap leads to that player
	BIND(Toast, normalMessage, centerMessage, bottomMessage, eventMessage, normalLabel, centerLabel, bottomLabel,
	     eventLabel, arrow)
	HANDLERS(Toast, OnClick_EventMessage)

	std::deque<EventMessage> userMessageQueue;
	EventMessage currentMessage;
	bool scrolling = false;
	Ref<Box> messageObject;
	Task<> popIn;
	float sumTime = 0;
	float waitForHideTime = 5;
};
