/*
 * The acts write straight into the tables, or into the guild through Guilds, what would otherwise
 * come about later by itself: an offer is sold, a fight is recorded, a waiting time ends. The list
 * at the end names the functions and is handed to WorldActs() while the program starts. Sale,
 * Expiry, Application and Research throw Refusal::notFound if the player has nothing they could
 * work on.
 */
#include "engine/random.h"
#include "server/control.h"
#include "server/world/guilds.h"
#include "server/world/market.h"
#include "server/world/profiles.h"

// What the control page can make other people do to a player at once.

namespace {

Person Anybody(const Request& request) {
	Random random(request.server.chance());
	return Population(request).Draw(random, request.mainServer);
}

// Turns the 0 that stands for no offer into a refusal, before the caller's UPDATE can run.
int64_t OldestOffer(const Request& request) {
	const int64_t offer = Market::OldestOffer(request);
	if (offer == 0)
		throw Refusal{Refusal::notFound};
	return offer;
}

void Sale(const Request& request) {
	const Person buyer = Anybody(request);
	request.database.Do("UPDATE auction SET sale = ?, buyer = ?, buyerName = ? WHERE no = ?", request.Seconds(),
	                    buyer.number, buyer.nickname, OldestOffer(request));
}

void Expiry(const Request& request) {
	request.database.Do("UPDATE auction SET end = ?, sale = 0 WHERE no = ?", request.Seconds(), OldestOffer(request));
}

void Attack(const Request& request) {
	request.database.Do("INSERT INTO fight (account, attacked, type, season, time, opponent, result) "
	                    "VALUES (?, 1, ?, 0, ?, ?, ?)",
	                    request.account.number, ePvPType::Normal, request.Seconds(), Anybody(request).number,
	                    1 + request.server.chance() % 2);
}

void GuildAttack(const Request& request) {
	Guilds guilds(request);
	const int32_t own = guilds.Own().number;
	// Draws from one number fewer and moves those from the own one up by 1: with madeUp 10 and own
	// 4, a 3 stays, 4 becomes 5 and 9 becomes 10.
	int32_t opponent = 1 + int32_t(request.server.chance() % (Guilds::madeUp - 1));
	if (opponent >= own)
		opponent++; // any but the own one
	request.database.Do("INSERT INTO guild_fight (guild, attacked, attacker, opponent, time, result) "
	                    "VALUES (?, 1, ?, ?, ?, ?)",
	                    own, guilds.Find(opponent)->master, opponent, request.Seconds(),
	                    1 + request.server.chance() % 2);
}

void Application(const Request& request) {
	Guilds guilds(request);
	const Guild& own = guilds.Own();
	const auto applicant = guilds.DrawNewcomer(own, request.Seconds(), request.server.chance());
	if (!applicant)
		throw Refusal{Refusal::notFound};
	// The due time 0 keeps this row out of the check in WriteMailsOfGuild, which begins at 1.
	request.database.Do("INSERT OR IGNORE INTO guild_application VALUES (?, ?, NULL, 0)", own.number, *applicant);
}

void Research(const Request& request) {
	Guilds guilds(request);
	GuildMember& member = *guilds.Own().Find(request.account.number);
	if (member.research == GuildMember::noResearch)
		throw Refusal{Refusal::notFound};
	// It has run for all its hours.
	member.researchStart -= member.researchEnd - request.Seconds();
	// Has to follow the shift of the start, which needs the old end. Start 10000, end 13600, now
	// 11000: the start becomes 7400 and the length stays 3600.
	member.researchEnd = request.Seconds();
	guilds.Keep();
}

void Line(const Request& request) {
	// MIN can only bring a time forward; a channel that is already due keeps its earlier one.
	request.database.Do("UPDATE chat_channel SET next = MIN(next, ?)", request.Seconds());
}

void Event(const Request& request) {
	// CatchUp makes events as long as this time is not after now, so the next request for the list
	// adds at least one.
	request.database.Do("UPDATE setting SET value = ? WHERE name = 'nextEvent'", request.Seconds());
}

constexpr WorldAct acts[] = {{"sale", &Sale},
                             {"expiry", &Expiry},
                             {"attack", &Attack},
                             {"guildAttack", &GuildAttack},
                             {"application", &Application},
                             {"research", &Research},
                             {"line", &Line},
                             {"event", &Event}};

} // namespace

static const bool entered = (WorldActs().assign(std::begin(acts), std::end(acts)), true);
