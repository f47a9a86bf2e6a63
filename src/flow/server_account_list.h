#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"
#include "net/account_records.h"

class PoolingObjectInfo;

// The player's accounts on the chosen server.
class ServerAccountManager : public Singleton<ServerAccountManager> {
public:
	void Init();
	bool finishedLoading = false;
	const std::vector<ServerAccountListInfoClass>& GetServerAccountList() const { return accountList; }

	// The account with which the game starts. It is kept for each server.
	static void Select(const ServerAccountListInfoClass& account);

	Signal<> loaded;

private:
	void TakeList(const ServerAccountListClass* reply);

	std::vector<ServerAccountListInfoClass> accountList;
};

// Shows them, to choose another one.
class ServerAccountList : public Component {
public:
	void SetShow(bool show);
	void OnClick_ShowSelectMainServer() { otherServer(); }
	void OnClick_Close() { closed(); }
	// The title begins anew with another sign-in.
	void OnClick_SignOut();

	Signal<> selected;
	Signal<> otherServer;
	Signal<> closed;

private:
	void Clear();

	Ref<Label> title;
	Ref<Node> grid;
	Ref<Node> signOut;
	BIND(ServerAccountList, title, grid, signOut)
	HANDLERS(ServerAccountList, OnClick_ShowSelectMainServer, OnClick_Close, OnClick_SignOut)

	std::vector<Ref<PoolingObjectInfo>> accountList;
};

// An account in that list; the frame shows which is the present one.
class ServerAccountItem : public Component {
public:
	void Init(const ServerAccountListInfoClass& info);
	void OnClick_Select();

	Signal<> selected;

private:
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	Ref<Label> stage;
	Ref<Sprite> frame2;
	BIND(ServerAccountItem, portrait, nickname, stage, frame2)
	HANDLERS(ServerAccountItem, OnClick_Select)

	ServerAccountListInfoClass account;
};

// Lets a sprite fade out and in again.
class ServerAccountEffect : public Component {
public:
	void Step() override;

private:
	float aniTime = 1; // of one way
	BIND(ServerAccountEffect, aniTime)

	float sumTime = 0;
	bool reverse = false;
};
