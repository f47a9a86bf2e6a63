/*
 * Shows the market's rules and holds back the agree button for five seconds. Show writes the text
 * and starts CountDown; confirming stores the flag that IsNeeded reads.
 */
#include "auction/screens/auction_agreement.h"

#include "data/my_player.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/window_entry.h"

static const auto entry = WindowOf<AuctionAgreement>(eMessageBoxType::AuctionAgreement);

static constexpr char agreed[] = "ShowAuctionAgreement";

bool AuctionAgreement::IsNeeded() {
	// A player who is no newbie is not asked, even without the stored flag.
	return Preferences::GetInt(agreed) == 0 && MyPlayer().IsNewbie();
}

void AuctionAgreement::Show() {
	const auto text = [](std::string_view korean) { return Locale::Text(korean); };
	message->SetText(Format("{0}\r\n{1}\r\n\r\n1. {2}\r\n\r\n2. {3}\r\n\r\n3. {4}\r\n\r\n{5}",
	                        text("경매장은 유저들간의 원활한 아이템 거래를 지원하기 위한 시스템입니다."),
	                        text("만약 다음과 같은 내용으로 악용 시에는 계정 블럭 등의 제재가 이루어 집니다."),
	                        text("본 계정에 부 계정을 이용한 재화 넘기기등에 이용 시"),
	                        text("경매장 버그를 인지하고 지속적으로 악용 시"),
	                        text("기타 문제의 여지가 있는 사용 행위 시"),
	                        text("위 내용들을 확인했고, 위반 시 계정이 블럭 조취까지 될 수 있다는데 동의하시나요?")));
	// Ends the countdown of an earlier Show, so that two of them never write to the same button.
	counting.Stop();
	counting = CountDown();
}

Task<> AuctionAgreement::CountDown() {
	constexpr int32_t readingTime = 5;
	agreeButton->SetInteractable(false);
	// The label counts from 5 to 1, a second each, and the button unlocks after the last one.
	for (int32_t left = readingTime; left > 0; left--) {
		agreeLabel->SetText(Format("{0}({1})", Locale::Text("동의함"), left));
		co_await Seconds(1);
	}
	agreeLabel->SetText(Locale::Text("동의"));
	agreeButton->SetInteractable(true);
}

void AuctionAgreement::Agree() {
	Preferences::SetInt(agreed, 1);
}

void AuctionAgreement::OnClick_Confirm() {
	Agree();
	Window::OnClick_Confirm();
}
