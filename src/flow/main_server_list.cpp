/*
 * Fetches the servers the player can pick from, draws one row for each and reports the choice
 * through chosen. Init sends the request and TakeList receives the reply, filling mainServerList
 * before chosen goes out, so listeners can already ask IsListed. A tap on a row takes the same way
 * out: its selected signal is passed on as chosen.
 */
#include "flow/main_server_list.h"

#include "engine/layouts.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/system_popup.h"
#include "net/account_records.h"
#include "ui/doors/dialogs.h"

constexpr int32_t daysOfEvent = 30;

void MainServerList::Init() {
	fetching = true;
	mainServerList.clear();
	DestroyChildren(grid.Get());
	// Each request keeps its own number. If Init runs twice, the reply to request 1 finds
	// lastRequest at 2 and is dropped.
	Requests::Send<RequestServerList>(this, {}, [this, request = ++lastRequest](const ReplyText* reply) {
		if (request == lastRequest)
			TakeList(reply);
	});
}

void MainServerList::TakeList(const ReplyText* reply) {
	if (!reply) {
		// With fetching cleared and the list still empty, the next SetShow(true) asks again.
		fetching = false;
		return Util::SystemPopupNeeded()({eSystemPopupType::CriticalError});
	}
	ServerListReply list = Util::ReadServerList(reply->text);
	if (list.maintenance) {
		SystemPopupInfo info{eSystemPopupType::ServerMaintance};
		info.finishTime = list.maintenanceEnd;
		return Util::SystemPopupNeeded()(info);
	}
	fetching = false;
	mainServerList = std::move(list.servers);
	Util::SortServers(mainServerList);
	ShowRows();
	const int32_t last = GetLastMainServer();
	// The stored number is not looked up in the list here, and 0 counts as a stored server.
	chosen(last >= 0 ? last : Util::ChooseFirstServer(mainServerList));
}

void MainServerList::ShowRows() {
	for (const MainServerInfo& server : mainServerList) {
		MainServerListItem* item = Layouts::Load("NewMainServerListItem", grid.Get())->Get<MainServerListItem>();
		item->Init(server);
		item->selected.Connect(this, [this](int32_t number) { chosen(number); });
	}
	scrollView->ToStart();
}

void MainServerList::ChooseAnother(int32_t goneServer) {
	chosen(Util::ChooseInsteadOf(goneServer, mainServerList));
}

int32_t MainServerList::GetLastMainServer() {
	return Preferences::GetInt("MainServer", -1);
}

void MainServerList::SetShow(bool show) {
	SetActive(show);
	if (show && mainServerList.empty() && !fetching)
		Init();
}

void MainServerListItem::Init(const MainServerInfo& info) {
	serverNo = info.serverNo;
	title->SetText(info.accountCount != 0 ? Format("{0}({1})", info.serverName, info.accountCount) : info.serverName);
	// An event server that is also new shows only the event mark.
	newServer->SetActive(info.isNewServer && !info.isEventServer);
	eventServer->SetActive(info.isEventServer);
}

void MainServerListItem::OnClick_Select() {
	selected(serverNo);
}

void MainServerListItem::OnClick_EventHelp() {
	Open::SimpleOK(
	    nullptr,
	    Format(Locale::Text("이벤트 중인 서버에서 새로운 계정을 생성하면 {0}일 동안 스테이지 클리어 시 획득하는 "
	                        "골드 2배 버프가 적용됩니다."),
	           daysOfEvent));
}
