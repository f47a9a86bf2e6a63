/*
 * Acts for the player without a press: one habit finds a guild and joins it, the other starts and
 * raises research. Play reads the player's parts and sends requests; Tell puts the present state
 * into words and changes nothing. The outcomes of joining and researching are dropped, so a later
 * call learns of them through the player's data alone. Both classes become known through the
 * constants at the end.
 */
#include "data/common_definition.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guild/guild_membership.h"
#include "guild/guild_requests.h"
#include "guild/guild_research_manager.h"
#include "guild/user_guild_data.h"

#include <algorithm>

namespace {

// Joins the first guild that has room and asks nobody.
class GuildHabit : public Habit {
public:
	void Play(UserData& player) override {
		GuildMembership& membership = player.Get<GuildMembership>();
		if (!membership.MayJoin())
			return;
		// The reply can come after Play has returned. The capture refers to the membership itself,
		// not to a local copy, so it holds as long as that part of the player lives.
		const auto choose = [&membership](const GuildListDataClass* reply) {
			if (!reply)
				return;
			// Takes the server's order; a guild whose count equals the maximum is passed over.
			// Join tests MayJoin again, since things may have changed while the list was under
			// way.
			for (const GuildListInfoClass& guild : reply->guildList)
				if (!guild.guildManualJoin && guild.guildMemberCount < CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT) {
					membership.Join(guild.no, [](const Outcome&) {});
					return;
				}
		};
		Requests::Send<RequestGuildListClass>(&membership, {"", Locale::GetCurrentSupportLanguage()}, choose);
	}

	std::string Tell(const UserData& player) const override {
		const UserGuildData& guild = player.Get<UserGuildData>();
		return guild.IsJoinedGuild() ? Format("guild at level {0}", guild.guildInfo.GetGuildLevel()) : "no guild";
	}
};

// Always researches what has the lowest level, and raises what the guild can pay for when he is its master.
class GuildResearchHabit : public Habit {
public:
	void Play(UserData& player) override {
		GuildResearchManager& researches = player.Get<GuildResearchManager>();
		const auto ignore = [](const Outcome&) {};
		const auto& own = player.Get<UserGuildData>().userResearchList;
		// False sorts before true, so what can be started comes first and the level decides after
		// that. A startable research at level 3 gives (false, 3) and beats a blocked one at level
		// 1, which gives (true, 1).
		const auto lowest = std::ranges::min_element(own, {}, [&](const auto& research) {
			return std::pair(!researches.CanStart(research->researchType), research->GetLevel());
		});
		// The minimum can still be a blocked research, when none can be started.
		if (researches.CanStart((*lowest)->researchType))
			researches.Start((*lowest)->researchType, ignore);
		// Raises one research a call at most, the first in list order that can be raised.
		for (const auto& research : player.Get<UserGuildData>().masterResearchList)
			if (researches.CanRaise(research->researchType)) {
				researches.Raise(research->researchType, ignore);
				break;
			}
	}

	std::string Tell(const UserData& player) const override {
		int32_t levels = 0;
		// Counts the player's own research, not the master's: levels 2, 0 and 3 are told as 5.
		for (const auto& research : player.Get<UserGuildData>().userResearchList)
			levels += research->GetLevel();
		return Format("{0} levels of research", levels);
	}
};

const bool known = Habit::Add<GuildHabit>("Guild", 75);
const bool researches = Habit::Add<GuildResearchHabit>("GuildResearch", 76);

} // namespace
