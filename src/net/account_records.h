#pragma once

#include "net/shared_requests.h"

#include <cstdint>
#include <string>
#include <vector>

// One of the caller's accounts on a main server.
struct ServerAccountListInfoClass {
	int32_t server = 0;
	int32_t slot = 0;
	std::string nickname;
	std::string createTime;
	int32_t portrait = 0;
	int32_t userNo = 0;
	int32_t stage = 0;
	FIELDS(ServerAccountListInfoClass, server, slot, nickname, createTime, portrait, userNo, stage)
};

struct ServerAccountListClass {
	std::vector<ServerAccountListInfoClass> list;
	FIELDS(ServerAccountListClass, list)
};
struct RequestServerAccountList {
	static constexpr auto api = eServerAPIType::GetServerAccountList;
	using Reply = ServerAccountListClass;
};

// The main servers, as `Util::ReadServerList` knows them.
struct RequestServerList {
	static constexpr auto api = eServerAPIType::GetServerList;
	using Reply = ReplyText;
};

// Links the account to a sign-in.
struct RequestLinkedThisAccount : RequestStringClass {
	static constexpr auto api = eServerAPIType::LinkedThisAccount;
	using Reply = ReplyUnread;
};

// An account of this device or sign-in, which the player can change to.
struct AccountInfoClass {
	int32_t userNo = 0;
	std::string nickname;
	int32_t portrait = 0;
	std::string userCharacterData; // the heroes, as their save part holds them
	FIELDS(AccountInfoClass, KeysFrom(1), userNo, nickname, portrait, userCharacterData)
};

struct AccountListClass {
	std::vector<AccountInfoClass> accountList;
	FIELDS(AccountListClass, KeysFrom(1), accountList)
};
