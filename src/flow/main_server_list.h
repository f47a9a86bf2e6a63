#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "flow/server_list.h"
#include "flow/start_request.h"

struct ReplyText;

// The title's list of main servers. It chooses one by itself when it comes in: the last one, or one for a new player.
class MainServerList : public Component {
public:
	// Fetches the list, for whoever is signed in by now: the answer to an earlier request counts no more.
	void Init();
	void SetShow(bool show);
	// In place of a server that is gone.
	void ChooseAnother(int32_t goneServer);
	bool IsListed(int32_t server) const { return Util::IsListed(server, mainServerList); }

	Signal<int32_t> chosen;

private:
	// -1 when none is stored.
	static int32_t GetLastMainServer();
	void TakeList(const ReplyText* reply);
	void ShowRows();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(MainServerList, scrollView, grid)

	std::vector<MainServerInfo> mainServerList;
	bool fetching = false;
	int32_t lastRequest = 0;
};

// A server in that list.
class MainServerListItem : public Component {
public:
	void Init(const MainServerInfo& info);
	void OnClick_Select();
	void OnClick_EventHelp();

	Signal<int32_t> selected;

private:
	Ref<Label> title;
	Ref<Node> newServer;
	Ref<Node> eventServer;
	BIND(MainServerListItem, title, newServer, eventServer)
	HANDLERS(MainServerListItem, OnClick_Select, OnClick_EventHelp)

	int32_t serverNo = 0;
};
