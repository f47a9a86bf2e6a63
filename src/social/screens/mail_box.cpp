/*
 * Shows the player's mails as letters, lets them be claimed one by one or all together, and folds
 * away those that are used up. A letter holds a reference to its mail, and once that reference is
 * empty, UpdateInfo starts the fold. ShowLetters fills the list from the mail data and connects
 * each letter's claimed signal to the window, which then counts again and remembers to save when
 * it is hidden. Mails that arrive meanwhile are gathered for a moment and join only when no letter
 * is folding. Claiming all staggers the folds and opens the result window after the last.
 */
#include "social/screens/mail_box.h"

#include "data/my_player.h"
#include "data/reward_look.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "social/mail_claims.h"
#include "ui/alarms.h"
#include "ui/doors/social.h"
#include "ui/one_by_one.h"
#include "ui/open_box_effect.h"
#include "ui/sound_manager.h"

#include <algorithm>

namespace {

constexpr float letterHeight = 176;
constexpr float foldTime = 0.2f, betweenFolds = 0.08f;
constexpr float longestDelay = 0.4f; // as many as can be seen

const auto mailBox = WindowOf<MailBox>(eMessageBoxType::MailBox);
// The sample lists the gifts of the mails at hand without claiming them.
const auto gettingAllMailResult = WindowOf<GettingAllMailResult>(Open::GettingAllMailResult).Sample([] {
	std::vector<AssetInfoClass> all;
	for (const MailInfo* mail : Mine<MailData>().GetSortedMailList())
		all.insert(all.end(), mail->assetList.begin(), mail->assetList.end());
	Open::GettingAllMailResult(nullptr, all);
});

// An item that this client does not know has no picture.
bool IsKnown(const AssetInfoClass& reward) {
	return !Util::GetRewardLook(reward).icon.empty();
}

} // namespace

// -- a letter

void MailBoxItem::Init(MailInfo& shown) {
	mail = &shown;
	const bool fromPlayer = mail->senderUserNo != 0;
	const std::string subject = Locale::Text(mail->title);
	icon->SetName(fromPlayer ? "world_guild_gift" : "mail_box_icon");
	title->SetText(fromPlayer ? Format("{0}\n{1}: {2}", subject, Locale::Text("발송인"), mail->sender) : subject);
	remainTime->SetText(Format("{0}: {1}", Locale::Text("남은 시간"), mail->GetRemainTime()));
	claimLabel->SetText(Locale::Text(mail->assetList.empty() ? "확인" : "받기")); // some only tell something
	GetNode()->SetActive(true);
	// A cell may have been folded before, which leaves it flat, low and hidden. Scale, height and
	// the folded flag are all put back here.
	letter->SetScale(1);
	Get<Box>()->layout.height = letterHeight;
	Get<Box>()->Invalidate();
	folded = false;
	UpdateInfo();
}

bool MailBoxItem::UpdateInfo(float delay) {
	claim->SetInteractable(IsThere());
	if (!mail) {
		// The exchange lets only the first call after the mail is gone start a fold. Later calls
		// return false, so OnClick_GetAll adds no delay for them.
		const bool folds = !std::exchange(folded, true);
		if (folds)
			folding = Fold(delay);
		return folds;
	}
	size_t count = 0;
	// Unknown gifts take no cell, and gifts beyond the number of cells are left out of the
	// picture.
	for (const AssetInfoClass& reward : mail->assetList)
		if (count < itemList.size() && IsKnown(reward))
			itemList[count++]->Init(reward, false);
	for (size_t i = 0; i < itemList.size(); i++)
		itemList[i]->SetActive(i < count);
	return false;
}

// The gifts fly up, and the other letters close the gap.
Task<> MailBoxItem::Fold(float delay) {
	constexpr float rise = 60;
	co_await Seconds(delay);
	Box& room = *Get<Box>(); // the letter keeps its size: each other one would need a frame of its own
	const Vector3 place = gifts->Position();
	for (float time = 0; time < foldTime; time += FrameTime()) {
		// What is left runs from 1 towards 0. At 0.25 the gifts are 45 higher and the row is 44
		// high instead of 176.
		const float left = 1 - Curve::Ease().At(time / foldTime);
		gifts->SetPosition(place + Vector3(0, rise * (1 - left)));
		letter->SetScale({1, std::max(left, 0.02f), 1});
		room.layout.height = letterHeight * left;
		room.Invalidate();
		co_await NextFrame();
	}
	// The gifts go back to their place, since the next Init does not move them.
	gifts->SetPosition(place);
	GetNode()->SetActive(false);
}

void MailBoxItem::OnClick_Item() {
	if (mail && mail->senderUserNo != 0)
		Open::ShowUserInfo(this, mail->senderUserNo, mail->senderUserServer, eUserInfoType::Normal);
}

void MailBoxItem::OnClick_Get() {
	if (!mail)
		return;
	const std::vector<AssetInfoClass> received = Util::ClaimMail(MyPlayer(), *mail);
	if (!received.empty())
		GettingAsset::Instance().Show("MailItem", false, received);
	// The claim may have ended the mail, so from here on it is reached only through UpdateInfo,
	// which tests it first.
	UpdateInfo();
	claimed();
}

// -- the mailbox

void MailBox::Made() {
	PlayerSignals::Current().mailArrived.Connect(this, [this](const MailInfoClass&) { WaitForLetters(); });
}

// Many come at once.
void MailBox::WaitForLetters() {
	// Each arrival restarts the short wait, so a burst of mails leads to one rebuild.
	Cancel(this, &MailBox::TakeLetters);
	Call(this, 0.1f, &MailBox::TakeLetters);
}

void MailBox::Show() {
	Mine<MailData>().UpdateMailList();
	// With no old letters to compare with, ShowLetters treats every one as new and lets it jump
	// in.
	mailList.Clear();
	ShowLetters();
	scrollView->ToStart();
}

void MailBox::TakeLetters() {
	if (!Active())
		return;
	// A rebuild would give a folding cell a new mail while its task still shrinks and finally
	// hides it. So it is put off for another wait.
	for (size_t i = 0; i < mailList.size(); i++)
		if (mailList[i].IsFolding())
			return WaitForLetters();
	AlramManager::Instance().SetShowNew(eAlramType::Mail, false);
	ShowLetters();
}

// Those that are new jump in.
void MailBox::ShowLetters() {
	std::vector<MailInfo*> list = Mine<MailData>().GetSortedMailList();
	// Some only tell something. One whose gifts are all unknown waits for a newer client.
	std::erase_if(list, [](const MailInfo* mail) {
		return !mail->assetList.empty() && std::ranges::none_of(mail->assetList, IsKnown);
	});
	// Taken before the list is shown, which hands the cells to other mails. A letter whose mail is
	// gone adds a null that matches nothing.
	std::vector<const MailInfo*> before;
	for (size_t i = 0; i < mailList.size(); i++)
		before.push_back(mailList[i].GetMail());
	std::vector<Ref<Node>> letters;
	mailList.Show(grid.Get(), list, [&](MailBoxItem& letter, MailInfo* mail) {
		// Without this, a cell used again would keep its old connection and report each claim
		// twice.
		letter.Forget();
		letter.Init(*mail);
		letter.claimed.Connect(this, &MailBox::OnClaimed);
		if (std::ranges::count(before, mail) == 0)
			letters.emplace_back(letter.GetNode());
	});
	OneByOne::Play(*grid, letters, 0.05f);
	UpdateInfo();
}

void MailBox::UpdateInfo() {
	int count = 0;
	bool isSeen = false;
	for (size_t i = 0; i < mailList.size(); i++) {
		count += mailList[i].IsThere();
		// A folding letter no longer counts but is still active, so the empty notice waits until
		// it has gone.
		isSeen |= mailList[i].GetNode()->ActiveSelf();
	}
	mailTotalCountInfo->SetText(Format(Locale::Text("총 {0}개의 우편"), count));
	info->SetActive(!isSeen);
	buttonGetAll->SetInteractable(count > 0);
}

void MailBox::OnClaimed() {
	needToForceSave = true;
	UpdateInfo();
	Call(this, foldTime + 0.05f, &MailBox::UpdateInfo); // the last letter has gone by then
}

void MailBox::OnClick_GetAll() {
	received = Util::ClaimAllMails(MyPlayer());
	// With three letters the folds start at 0, 0.08 and 0.16 seconds, and the result follows at
	// 0.49. From the sixth letter on, all start at 0.4.
	float delay = 0;
	for (size_t i = 0; i < mailList.size(); i++)
		if (mailList[i].UpdateInfo(delay))
			delay = std::min(delay + betweenFolds, longestDelay);
	UpdateInfo();
	// UpdateInfo may have enabled the button for mails that remain, so it is switched off
	// afterwards.
	buttonGetAll->SetInteractable(false);
	if (!received.empty())
		Call(this, foldTime + delay + 0.05f, &MailBox::ShowResult);
}

void MailBox::ShowResult() {
	UpdateInfo();
	Open::GettingAllMailResult(nullptr, received);
}

void MailBox::Hidden() {
	if (std::exchange(needToForceSave, false))
		MyPlayer().Save();
}

// -- what came of all

void GettingAllMailResult::Show(const std::vector<AssetInfoClass>& received) {
	OpenBoxEffect::Instance().ShowEffect(eOpenBoxEffectType::Effect1);
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	std::vector<Ref<Node>> cells;
	itemList.Show(grid.Get(), received, [&](GettingAssetItem& cell, const AssetInfoClass& reward) {
		cell.Init(reward, false);
		cells.emplace_back(cell.GetNode());
	});
	OneByOne::Play(*grid, cells, 0.05f);
	scrollView->ToStart();
}
