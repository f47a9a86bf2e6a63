#pragma once

#include "data/outcome.h"
#include "data/player_key.h"
#include "data/save_part.h"

#include <cstdint>
#include <functional>
#include <string>

struct RequestChangeGuildClass;
struct RequestCreateGuildClass;

// How the player joins, founds, leads and leaves a guild. A press tests everything once more and tells why it cannot
// be. One that has begun is answered later, also when nobody looks at its window any more; then the notice tells what
// has come of it.
class GuildMembership : public UserPart {
public:
	using UserPart::UserPart;
	static constexpr int32_t marks = 49; // that a guild can have, from 1
	using Answer = std::function<void(const Outcome&)>;

	// Blanks in a name go; one that had some is read once more.
	static Outcome CheckSearchedName(std::string& name);
	// Whether an introduction is short enough.
	static bool HasRoomFor(const std::string& welcome);

	// -- For a player without a guild

	Outcome MayJoin() const;
	Outcome Join(int32_t guildNo, Answer answer); // or asks its master
	// The name, the introduction, the mark and the way to join are the player's.
	Outcome Found(RequestCreateGuildClass& wanted, Answer answer);

	// -- For a member

	Outcome Leave(Answer answer);

	// -- For the master

	Outcome Change(RequestChangeGuildClass wanted, Answer answer);
	Outcome Remove(const PlayerKey& member, Answer answer);
	Outcome HandOver(const PlayerKey& member, Answer answer);
	Outcome Decide(const PlayerKey& applicant, bool accept, Answer answer);

private:
	void Create(const RequestCreateGuildClass& wanted, const Answer& answer);
	void Enter(const char* notice, const Answer& answer);
	template<class Request>
	Outcome Ask(const Request& request, std::function<Outcome(const typename Request::Reply&)> take, Answer answer);
};
