#pragma once

#include "battle/battle_sources.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "guild/guild_research_info.h"
#include "guild/user_guild_info.h"

#include <memory>
#include <vector>

struct GameFlow;
struct RequestChangeGuildClass;

// The player's guild and its research, as the server knows them. It is asked for when the player is loaded, and again
// every two minutes as long as there is a guild.
class UserGuildData : public UserPart, public GuildResearch, public GuildGains {
public:
	explicit UserGuildData(UserData& owner);

	static void Join(GameFlow& flow);

	// Change it by the calls below. An empty one means no guild.
	UserGuildInfo guildInfo;
	// By type. The entries stay the same ones.
	std::vector<std::unique_ptr<UserGuildMasterResearchInfo>> masterResearchList;
	std::vector<std::unique_ptr<UserGuildUserResearchInfo>> userResearchList;

	Signal<> alliesChanged; // who fights at the player's side in battles of guilds
	Signal<> changed;       // what is known of the guild, or whether there is one

	// -- The server's answers

	void RequestGuildInfo(bool needToForceUpdate);
	void RequestGuildResearchInfo();
	// Right after the player has founded or joined a guild.
	void UpdateGuildInfo(UserGuildInfo info);
	// The same, as long as nothing is known of the new guild: it is asked for until it comes.
	void SetEntered();

	// What the server has confirmed.

	void SetLeftGuild();
	void SetSettings(const RequestChangeGuildClass& settings);
	void RemoveMember(const PlayerKey& member);
	void SetMaster(const PlayerKey& member);
	void SetEliteSquad(std::vector<int32_t> squad) { guildInfo.eliteSquad = std::move(squad); }

	// -- Membership

	bool IsJoinedGuild() const { return guildInfo.guildNo != 0; }
	bool IsImMaster() const {
		return IsJoinedGuild() && Util::IsMe(guildInfo.guildMasterServer, guildInfo.guildMasterNo);
	}
	bool CanJoinOrCreate() const { return GetRemainHour() <= 0; }
	int32_t GetRemainHour() const; // until the player may join or found a guild

	bool IsEnoughGuildPoint(int32_t amount) const { return guildInfo.guildPoint >= amount; }
	void SetGuildPoint(int32_t amount) { guildInfo.guildPoint = amount; }

	// The place in the guild's research ranking, from 1.
	int32_t GetMyResarchRanking() const;
	int32_t GetMyAllyPenalty() const override;

	// Uses one up and saves; false when there is none.
	[[nodiscard]] bool ConsumeBattleTicket();
	void RenewBattleTickets(); // at midnight; the server's next answer tells them too
	bool CanEliteBattle() const;

	// -- What the guild adds

	float GetStageSilverGain() const override { return guildInfo.GetStageSilverGain(); }
	float GetRebirthPointGain() const override { return guildInfo.GetRebirthPointGain(); }
	float GetFreeShopGoldGain() const override { return guildInfo.GetFreeShopGoldGain(); }
	float GetMasterEffectValue(eMasterResearchType type) const override;
	int32_t GetUserResearchValue(eUserResearchType type) const override;

	// -- The player's own research

	bool ResearchingNow();
	// The server says that it is complete.
	void SetCompletedMyResearch();

	void Loaded() override;
	void Update() override;
	void Saving() override;

private:
	static constexpr float RELOAD_DELAY = 120;
	static constexpr int32_t lastRanking = 20;

	void TakeGuildInfo(const UserGuildInfoClass* reply);
	void TakeResearchInfo(const UserGuildResearchInfoClass* reply);
	void SetGuildInfo(UserGuildInfo info);

	bool known = false; // the server has said whether there is a guild
	float sumTime = 0;
	size_t prevGuildMember = 0;
};
