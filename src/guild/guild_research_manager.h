#pragma once

#include "data/guild_research.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"

#include <functional>
#include <string>

struct GuildResearchLevelUpResultClass;

// What the player's guild learns, by the presses of its master and its members. One that has begun is answered later,
// also when nobody looks at its window any more.
class GuildResearchManager : public UserPart {
public:
	using UserPart::UserPart;
	using Answer = std::function<void(const Outcome&)>;

	// In the preferences: whether the player last looked at the master's researches (0) or the members' (1).
	static std::string GetTabKey();

	// By the master, for guild points.
	Outcome CanRaise(eMasterResearchType type) const;
	Outcome Raise(eMasterResearchType type, Answer answer);

	// By each member: it takes hours, and only one runs. What was stopped has brought nothing.
	Outcome CanStart(eUserResearchType type) const;
	Outcome Start(eUserResearchType type, Answer answer);
	Outcome Stop(eUserResearchType type, Answer answer);

	// The server says whether the player's research is complete; `completed` tells.
	void CheckMyResearch();
	// The player knows of it.
	void SetConfirmed();
	Signal<> completed;
	Signal<> confirmed;

private:
	Outcome Ask(int32_t index, int32_t points, int32_t hours, const Answer& answer,
	            std::function<Outcome(const GuildResearchLevelUpResultClass&)> take);
};
