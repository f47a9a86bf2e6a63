/*
 * Fills the game with invented mail and chat for the sample called "Social". The static at the end
 * hands SamplePlayer a callback, which fills the mailbox of the player passed in and then gives a
 * fixed conversation to the ChatManager singleton.
 */
#include "data/mail_data.h"
#include "data/player_key.h"
#include "data/sample_player.h"
#include "data/user_data.h"
#include "foundation/preference_keys.h"
#include "items/item_data.h"
#include "items/item_rewards.h"
#include "social/chat_manager.h"

using enum eAssetType;

namespace {

AssetInfoClass Amount(eAssetType type, int64_t amount) {
	return {.assetType = type, .amount = amount};
}

AssetInfoClass Piece(eItemID id, eItemQuality quality) {
	return Util::ToReward(ItemInfo(id, quality));
}

void FillMailbox(UserData& player) {
	Util::SendMail(player, "출석 선물", {Amount(Jewel, 300)});
	Util::SendMail(player, "던전 클리어 보상", {Amount(Gold, 20'000), Amount(HonorPoint, 150)});
	// Mixes plain amounts with items in one mail, so that both kinds of asset stand side by side.
	Util::SendMail(player, "구매 결과",
	               {Amount(Jewel, 1200), Piece(eItemID::LightJewel, eItemQuality::S),
	                Piece(eItemID::Metal, eItemQuality::A), Amount(HonorPoint, 800)});
	// Built by hand because it names a sender and his number, which the SendMail calls here do not
	// pass.
	MailInfoClass gift;
	gift.title = "길드";
	gift.sender = "Selene";
	gift.senderUserNo = 4711;
	gift.assetList = {Amount(Jewel, 80)};
	player.Get<MailData>().AddMail(gift, 3);
	// The empty list makes a mail with nothing attached.
	Util::SendMail(player, "길드 마스터가 변경되었습니다.", {});
	Util::SendMail(player, "경매 수익", {Amount(Jewel, 4500)});
	Util::SendMail(player, "보상", {Amount(RebirthPoint, 9000), Amount(Silver, 3'600'000)});
}

void FillChat() {
	struct Sample {
		const char* nickname; // none for the player
		int32_t portrait;
		int32_t ranking;
		const char* message;
	};
	constexpr Sample samples[] = {
	    {"Selene", 8, 0, "Does anybody want to join the raid before noon?"},
	    {"Brannoc", 11, 3, "In ten minutes. I still have to feed the miners."},
	    {nullptr, 5, 0, "Count me in! My paladin just reached +90."},
	    {"Elowen", 34, 0, "축하해요! 어떤 부적을 쓰고 있나요?"}, // as is
	    {nullptr, 5, 0, "The red one, level 20."},
	    {"Drakhar", 9, 128, "Selling a purple power gem +8, see the market."},
	    {"Grimtok", 5, 0, "gg"},
	    {"Wanderfalke", 23, 0,
	     "Wer braucht noch ein Übungsspiel? Heute Abend sind wir zu viert, und [b]jeder[/b] ist willkommen."},
	    {nullptr, 5, 0, "Me! Come to my profile."},
	};
	SafeList<ChatInfo> lines;
	for (const Sample& sample : samples) {
		// An own line takes the player's real server and number, since ChatUI::AddLine picks the
		// layout by them. The others get server 1 and 100 plus the portrait: Selene becomes 108,
		// Brannoc 111.
		const bool isMine = !sample.nickname;
		// Chat numbers run from 1 to 9. ChatUI::ShowLines begins at 0 and adds only greater
		// numbers, so a line numbered 0 would not appear.
		lines.push_back({int32_t(lines.size()) + 1, isMine ? Util::GetMainServerNo() : 1,
		                 isMine ? Util::GetUserNo() : 100 + sample.portrait, isMine ? "Aldric" : sample.nickname,
		                 sample.portrait, sample.ranking, sample.message, ""});
	}
	ChatManager::Instance().Init();
	ChatManager::Instance().ShowSample(lines);
}

const bool known = SamplePlayer::Add("Social", [](UserData& player) {
	FillMailbox(player);
	FillChat();
});

} // namespace
