#pragma once

#include "foundation/record.h"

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
