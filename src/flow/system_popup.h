#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "foundation/system_popup.h"
#include "ui/busy_indicator.h"

#include <cstdint>
#include <string>

// Tells once a second that texts with a countdown need writing.
class EachSecond {
public:
	bool Passed();

private:
	int64_t last = 0;
};

// The message of the system over everything else: no network, maintenance, a needed update. The loading scene and the
// game have one each; whoever makes it answers its signals.
class SystemPopup : public Component {
public:
	void Show(const SystemPopupInfo& info);
	void Hide();
	bool IsShow() const { return main->ActiveSelf(); }
	eSystemPopupType Type() const { return shown.popup; }

	void Made() override;
	void FixedStep() override;

	void OnClick_Button1(); // the single one
	void OnClick_Button2(); // left
	void OnClick_Button3(); // right
	void OnClick_URL();

	Signal<> retry;  // asks again for what has failed: by the button, and every 20 seconds by itself
	Signal<> closed; // by the player
	Signal<const SystemPopupInfo&> cameBack; // after that, since there is still no network

private:
	void ShowTexts();
	void ShowButtons(const std::string& single, const std::string& left, const std::string& right);
	void CheckNetworkConnected();
	void CountDown();
	void WaitInLine();
	void CloseByPlayer();

	Ref<Node> main;
	Ref<Label> title;
	Ref<Label> content;
	Ref<Node> confirmButtonObject;
	Ref<Node> confirmAndDownloadObject;
	Ref<Label> buttonLabel1;
	Ref<Label> buttonLabel2;
	Ref<Label> buttonLabel3;
	BIND(SystemPopup, main, title, content, confirmButtonObject, confirmAndDownloadObject, buttonLabel1, buttonLabel2,
	     buttonLabel3)
	HANDLERS(SystemPopup, OnClick_Button1, OnClick_Button2, OnClick_Button3)

	SystemPopupInfo shown;
	bool autoReconnectEnable = false;
	float sumTime = 0;
	int progress = 0;
	EachSecond second;
};

// A small banner for messages that can wait. An announced maintenance counts down on it and becomes the popup.
class SystemMessage : public SingletonMono_Destroyable<SystemMessage>, public iLocaleUpdate {
public:
	void Show(const SystemPopupInfo& info);
	void Hide();
	bool IsShow() const { return main->ActiveSelf(); }
	void DoUpdateLocale() override;

	void Made() override;
	void FixedStep() override;
	void OnClick_Item();

private:
	void ShowCountdown();

	Ref<Node> main;
	Ref<Sprite> icon;
	Ref<Label> titleLabel;
	BIND(SystemMessage, main, icon, titleLabel)
	HANDLERS(SystemMessage, OnClick_Item)

	SystemPopupInfo shown;
	float sumTime = 0;
	EachSecond second;
};

// Stands over the game while its clock is set by the server's, after the machine has slept.
class SyncToServer : public Window {
public:
	void Show();
	void Close();

	void FixedStep() override;

	// Opens and closes it as the clock needs.
	static void Listen(Component* owner);

private:
	static bool CanOpen();
	void DoClose();

	Ref<Label> content;
	BIND(SyncToServer, content)

	float sumTime = 0;
	bool callClosed = false;
};
