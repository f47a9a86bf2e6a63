#include "data/common_definition.h"
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "guild/guild_membership.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"

namespace {

// Joins the first guild that has room and asks nobody.
class GuildHabit : public Habit {
public:
	void Play(UserData& player) override {
		GuildMembership& membership = player.Get<GuildMembership>();
		if (!membership.MayJoin())
			return;
		const auto choose = [&membership](const GuildListDataClass* reply) {
			if (!reply)
				return;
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

const bool known = Habit::Add<GuildHabit>("Guild", 75);

} // namespace
