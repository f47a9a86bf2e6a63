#pragma once

#include "server/database.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// What a request did that the client has to save: how a later save settles it, and how it is taken back when the client
// never got the answer, or died before that save. Each statement gets the account, and the first and the last number of
// the requests that it is about.
struct OpenAct {
	const char* settle = nullptr;
	const char* takeBack = nullptr;
	const char* takeBackMissed = nullptr; // of what stands, even if the client dies before its save
};

// Whose handlers do such things enters them beside these. They work in the written order, and no two files may rely on
// theirs:
//
//     static const OpenActs ofOffers{{.settle = "UPDATE …", .takeBack = "DELETE FROM …"}, …};
struct OpenActs {
	OpenActs(std::initializer_list<OpenAct> acts);
};

// What waits to be handed to an account. Goods that were handed out exist only in the client's memory until its next
// save. So the request that took them is remembered, by its number, until a later save settles it; when the client
// missed the answer or died before that save, they wait again.
class Goods {
public:
	Goods(Database& database, int32_t account) : database(database), account(account) {}

	// One that goes back with its request, if the answer to that never arrives, is named after it.
	void AddMail(std::string_view mail, int64_t madeBy = 0);
	std::vector<std::string> ListMails();
	// Exactly the mails that were listed last. A client that does not count its requests has them for good.
	void TakeListedMails(int64_t request);

	void Settle(int64_t save);
	void TakeBackAll();
	// After an answered request the client counts on by `Util::stepAfterAnswer`, after a lost one by 1. So a number
	// that follows closely tells that the answer never arrived.
	void TakeBackMissed(int64_t request, int64_t lastChange);

private:
	Database& database;
	const int32_t account;
};
