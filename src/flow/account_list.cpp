/*
 * Fills the window that lists accounts. Show clears the list and sends a request, TakeList
 * receives the reply or null, and AddItem puts one AccountItem in the grid for each account. The
 * info label carries the state throughout: loading, then either the notice that there are no
 * accounts or nothing at all.
 */
#include "flow/account_list.h"

#include "data/my_player.h"
#include "engine/log.h"
#include "engine/panel.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "foundation/version.h"
#include "heroes/user_character_data.h"
#include "net/requests.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

#include <algorithm>

static const auto accountList = WindowOf<AccountList>(eMessageBoxType::AccountList).Sample([] {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::AccountList);
	// The sample accounts carry this player's own heroes, since SetHero leaves out heroes that the
	// player does not have.
	std::vector<UserCharacterInfoClass> team;
	for (const UserCharacterInfo* const hero : Mine<UserCharacterData>().GetAllocatedCharacterList(-1))
		team.push_back(hero->ToRecord());
	windows.GetCurrentMessageBoxObject()->Get<AccountList>()->AddItem(
	    {{{7, "Selina", 3, Util::Serialize(team)}, {9, "Kai", 8, Util::Serialize(team)}}});
});

namespace {

struct RequestAccounts : RequestAccountListClass {
	static constexpr auto api = eServerAPIType::GetAccountList;
	using Reply = AccountListClass;
};

} // namespace

void AccountItem::Init(const AccountInfoClass& account) {
	portrait->SetName(Util::GetPortrait(account.portrait));
	nickname->SetText(account.nickname);
	// All are hidden first, because SetHero only switches sprites on and may fill fewer than there
	// are.
	for (const Ref<Sprite>& sprite : hero)
		sprite->SetActive(false);
	Log::Guard([&] { SetHero(account.userCharacterData); }, [] { return "the heroes of another account"; });
}

// Those who stand in the formation that is in use here.
void AccountItem::SetHero(const std::string& heroes) {
	const UserData& player = MyPlayer();
	// The index comes from this player's save, not from the other account, and is kept within 0 to
	// 3.
	const size_t formation = size_t(std::clamp(player.userSaveData.teamFormatinoIndex, 0, 3));
	size_t shown = 0;
	const auto records = Util::Deserialize<std::vector<UserCharacterInfoClass>>(heroes);
	for (const UserCharacterInfoClass& record : records.value_or(std::vector<UserCharacterInfoClass>())) {
		const UserCharacterInfo* const known = player.Get<UserCharacterData>().GetHero(record.unitID);
		// Left out are heroes this player does not know, those with position 0 in the formation,
		// and all that come after the sprites are used up. Positions 2, 0, 1 of known heroes thus
		// fill sprites 0 and 1 without a gap.
		if (!known || int32_t(record.position[formation]) == 0 || shown == hero.size())
			continue;
		hero[shown]->Set(known->GetAtlas(), known->GetPortrait());
		hero[shown++]->SetActive(true);
	}
}

void AccountList::Show() {
	info->SetActive(true);
	info->SetText(Locale::Text("로딩 중.."));
	items.Clear();
	LoadingIndicatorManager::Instance().SetShow(true);
	RequestAccounts request;
	request.package = Global::PACKAGE;
	request.userID = Util::GetUserID();
	// A request that cannot be sent ends as a failed one does, so the indicator is switched off
	// again.
	if (!Requests::Send(this, request, &AccountList::TakeList))
		TakeList(nullptr);
}

void AccountList::TakeList(const AccountListClass* reply) {
	LoadingIndicatorManager::Instance().SetShow(false);
	// Set before the reply is looked at: after a failure it stays in view, and AddItem hides it
	// when there are accounts.
	info->SetText(Locale::Text("* 변경 가능한 계정이 없습니다."));
	if (reply)
		AddItem(*reply);
}

void AccountList::AddItem(const AccountListClass& list) {
	info->SetActive(list.accountList.empty());
	items.Show(grid.Get(), list.accountList,
	           [](AccountItem& item, const AccountInfoClass& account) { item.Init(account); });
	scrollView->ToStart();
}
