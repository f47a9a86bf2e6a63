#pragma once

#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"

// The rules of the market. New players agree to them, once on each device, and cannot do so before they had the time to
// read.
class AuctionAgreement : public Window {
public:
	static bool IsNeeded();
	static void Agree();

	void Show();
	void OnClick_Confirm() override;

private:
	Task<> CountDown();

	Ref<Label> message;
	Ref<Button> agreeButton;
	Ref<Label> agreeLabel;
	BIND(AuctionAgreement, message, agreeButton, agreeLabel)

	Task<> counting;
};
