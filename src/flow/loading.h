#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "flow/start_request.h"
#include "foundation/singleton.h"
#include "foundation/system_popup.h"

class SystemPopup;

// The first screen: it goes on to the game once there is a network, and a server that answers and is open.
class Loading : public SingletonMono_Destroyable<Loading> {
public:
	void Made() override;
	void Started() override;
	void Step() override;

private:
	Task<> Load();
	// Asks until the reply is taken.
	Task<> Ask(eServerAPIType apiType, bool (Loading::*take)(const std::string& reply));
	bool TakeTime(const std::string& reply);
	bool TakeMaintenance(const std::string& reply);
	bool TakeDownloadAddress(const std::string& reply);

	void ShowSystemPopup(const SystemPopupInfo& info);
	void HideSystemPopup();
	void TryNow() { request.TryNow(); }

	Ref<Node> canvas;
	Ref<Label> label;
	Ref<ProgressBar> bar;
	Ref<Label> progressInfo;
	BIND(Loading, canvas, label, bar, progressInfo)

	// Of its own, so that its buttons reach nothing but the requests of this screen.
	Ref<SystemPopup> systemPopup;
	StartRequest request;
	float time = 0;
};
