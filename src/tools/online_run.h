#pragma once

#include "auction/auction_records.h"
#include "data/chat_record.h"
#include "data/pvp_record.h"
#include "data/save_bundle.h"
#include "data/user_save_record.h"
#include "engine/ref.h"
#include "guild/guild_records.h"
#include "net/heartbeat_records.h"
#include "net/link.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

// Lives for some days among the people whom the server makes up, as a player without windows: sends what the windows
// send, and looks at what comes back. Each day prints a line.
class OnlineRun : public Object {
public:
	~OnlineRun() override { Leave(); }

	// Throws when a list is empty, a team is none, a row differs from its profile, or goods come twice or never.
	void Play(int days);

private:
	// Something that the player got: what for, and how much of it.
	struct Goods {
		std::string what;
		int64_t amount = 0;
		auto operator<=>(const Goods&) const = default;
	};

	void SignIn();
	void PlayDay(int day);
	// One session with a wrong clock. Then it is right again.
	void PlayWithWrongClock(int day, int64_t ahead);
	void PrintDay(int day) const;
	void CheckThatAllCame();

	void Save();
	void LookIn(bool diesFirst);
	std::vector<Goods> Collect();
	void Count(const std::vector<Goods>& goods);

	void FightOthers();
	void LookAtLadders();
	void LiveInGuild(int day);
	void Research(const UserGuildInfoClass& guild);
	void FightGuilds(const UserGuildInfoClass& guild);
	void Trade(int day);
	void Report(int64_t trade);
	void Talk(int day);
	void Predict();

	void CheckProfile(int32_t server, int32_t number, const std::string& nickname, int32_t portrait,
	                  const std::string& guild = {});

	std::string Send(eServerAPIType api, std::string data = {});
	template<class Reply>
	Reply Ask(eServerAPIType api, std::string data = {});
	template<class Request>
	typename Request::Reply Ask(const Request& request);

	UserSaveDataOrgClass record;
	std::string heroes; // all that he ever had, as he saved them
	CheckConnectClass news;
	int32_t stage = 180;
	int64_t power = 0;
	std::multiset<std::string> due;                     // what has to come, and only once
	std::map<int64_t, AuctionInfoClass> offers;         // own ones that run, by their prices: none costs the same
	std::set<std::pair<ePvPType, std::string>> seasons; // in which he fought
	std::map<std::string, int32_t> lastLines;           // of the chat's channels

	// -- for the day's line

	MyPvPInfoClass standing;
	UserGuildInfoClass ownGuild;
	int32_t battlesWon = 0, battles = 0;
	int32_t researches = 0;
	int32_t listed = 0, sold = 0, returned = 0, bought = 0;
	int32_t linesHeard = 0;
	int32_t mails = 0;
	int64_t gold = 0, jewels = 0;
};
