/*
 * Fetches the player's accounts, lists them in pooled rows and stores the chosen one in the
 * preferences. Init empties the list and sends the request; TakeList fills it and raises `loaded`,
 * or asks for an error popup. SetShow builds its rows from what has arrived by then, so it belongs
 * after `loaded`. A tap stores the account first and then passes `selected` from the row on to the
 * list, so listeners already read the new choice.
 */
#include "flow/server_account_list.h"

#include "data/place_names.h"
#include "data/pooling_manager.h"
#include "engine/preferences.h"
#include "flow/sign_in.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "foundation/templates.h"

#include <algorithm>

const Color ownAccount = Color::FromHex("00BFFF");
const Color otherAccount = Color::FromHex("3F3F3F");

void ServerAccountManager::Init() {
	finishedLoading = false;
	accountList.clear();
	Requests::Send(this, RequestServerAccountList(), &ServerAccountManager::TakeList);
}

void ServerAccountManager::TakeList(const ServerAccountListClass* reply) {
	if (reply)
		accountList = reply->list;
	// Set before `loaded` goes out, so that its listeners find it true. A failed request sets it
	// too and leaves the list empty.
	finishedLoading = true;
	if (reply)
		loaded();
	else
		Util::SystemPopupNeeded()({eSystemPopupType::CriticalError});
}

void ServerAccountManager::Select(const ServerAccountListInfoClass& account) {
	Preferences::SetInt(Util::GetServerKey(), account.server);
	Preferences::SetInt(Util::GetSlotKey(), account.slot);
	Preferences::SetInt(Util::GetUserNoKey(), account.userNo);
	Util::SaveAccountNickname(account.nickname);
}

void ServerAccountList::SetShow(bool show) {
	SetActive(show);
	// Runs on showing as well as on hiding; otherwise a second show would add its rows to the old
	// ones.
	Clear();
	if (!show)
		return;
	title->SetText(Util::GetMainServerName(Util::GetMainServerNo()));
	signOut->SetActive(SignInManager::Instance().IsLogon());
	for (const ServerAccountListInfoClass& account : ServerAccountManager::Instance().GetServerAccountList()) {
		PoolingObjectInfo* poi = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "ServerAccountItem");
		poi->SetParent(grid.Get());
		Util::SetLayer(poi->go.Get(), eLayerType::UI);
		accountList.emplace_back(poi);
		ServerAccountItem* item = poi->go->Get<ServerAccountItem>();
		item->Init(account);
		// A row from the pool may still be connected from its last use, and one tap would then
		// raise `selected` more than once.
		item->selected.DisconnectAll();
		item->selected.Connect(this, [this] { selected(); });
	}
}

void ServerAccountList::OnClick_SignOut() {
	SignInManager::Instance().OnSignOut(false);
}

void ServerAccountList::Clear() {
	for (const Ref<PoolingObjectInfo>& poi : accountList)
		if (poi)
			poi->DoReturn();
	accountList.clear();
}

void ServerAccountItem::Init(const ServerAccountListInfoClass& info) {
	account = info;
	portrait->SetName(Util::GetPortrait(info.portrait));
	nickname->SetText(info.nickname);
	stage->SetText(Format("{0} {1}", ExtensionMethods::ToNumberFormat(info.stage), Locale::Text("스테이지")));
	frame2->color = info.userNo == Preferences::GetInt(Util::GetUserNoKey()) ? ownAccount : otherAccount;
}

void ServerAccountItem::OnClick_Select() {
	ServerAccountManager::Select(account);
	selected();
}

void ServerAccountEffect::Step() {
	sumTime += FrameTime();
	const float share = sumTime / aniTime;
	// With an aniTime of 1 the way out gives 0.75 after 0.25 seconds and stays at 0.2 from 0.8
	// seconds on. The clamp also catches the last frame, where the share may pass 1.
	Get<Sprite>()->color.a = std::clamp(reverse ? share : 1 - share, 0.2f, 1.0f);
	if (sumTime < aniTime)
		return;
	sumTime = 0;
	reverse = !reverse;
}
