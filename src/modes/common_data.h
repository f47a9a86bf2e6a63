#pragma once

#include "engine/ref.h"
#include "foundation/singleton.h"
#include "modes/season_records.h"
#include "net/api.h"

#include <string>

struct GameFlow;
struct WWWResult;

// What the server tells to all players alike. Each piece is asked for as a whole, and stays as it was when that fails.
class CommonInfo : public Object {
protected:
	explicit CommonInfo(eServerAPIType api) : api(api) {}

	// Does nothing while the last request is on its way.
	void Fetch();
	// Throws when the reply makes no sense.
	virtual void Read(const std::string& reply) = 0;

private:
	void Take(const WWWResult& reply);

	const eServerAPIType api;
	bool request = false;
};

class PvPInfo : public CommonInfo, public PvPInfoClass {
public:
	PvPInfo() : CommonInfo(eServerAPIType::GetPvPInfo) {}

	void UpdatePvPInfo() { Fetch(); }

	int32_t GetCurrentSeasonCount(ePvPType type) const; // 0 without a season
	std::string GetCurrentSeasonFinishDate(ePvPType type) const;
	// Whether the season runs; also as long as nobody knows.
	bool IsRemainTime(ePvPType type) const;
	std::string GetRemainTime(ePvPType type) const;

protected:
	void Read(const std::string& reply) override;
};

class PvPRewardInfo : public CommonInfo, public PvPRewardInfoClass {
public:
	PvPRewardInfo() : CommonInfo(eServerAPIType::GetPvPRewardInfo) {}

	void UpdatePvPRewardInfo() { Fetch(); }

	// Without tiers when there is no reward, or none is known.
	const PvPRewardRanking& GetRankingList(ePvPType type) const;

protected:
	void Read(const std::string& reply) override;
};

class GuildBattleInfo : public CommonInfo, public GuildBattleInfoClass {
public:
	GuildBattleInfo() : CommonInfo(eServerAPIType::GetGuildBattleInfo) {}

	void UpdateGuildBattleInfo() { Fetch(); }
	// Once a frame: asks again every 30 s.
	void Update();

	int32_t GetCurrentSeasonCount(eGuildBattleType type) const;
	std::string GetCurrentSeasonFinishDate(eGuildBattleType type) const;
	std::string GetRemainTime(eGuildBattleType type) const;

protected:
	void Read(const std::string& reply) override;

private:
	float sumTime = 0;
};

class GuildBattleRewardInfo : public CommonInfo, public GuildBattleRewardInfoClass {
public:
	GuildBattleRewardInfo() : CommonInfo(eServerAPIType::GetGuildBattleRewardInfo) {}

	void UpdateGuildBattleRewardInfo() { Fetch(); }

	const GuildBattleRewardRanking& GetRankingList(eGuildBattleType type) const;

protected:
	void Read(const std::string& reply) override;
};

// The seasons of players and guilds, once for the game.
class CommonData : public Singleton<CommonData> {
public:
	// From here on they are asked for together with the player's data.
	static void Join(GameFlow& flow);

	PvPInfo pvpInfo;
	PvPRewardInfo pvpRewardInfo;
	GuildBattleInfo guildBattleInfo;
	GuildBattleRewardInfo guildBattleRewardInfo;

	void Fetch();
	void Update() { guildBattleInfo.Update(); }
};
