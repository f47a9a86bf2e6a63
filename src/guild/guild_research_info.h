#pragma once

#include "data/guild_research.h"
#include "data/player_key.h"
#include "guild/guild_records.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class UserData;

// A member's research levels up by experience. The later ones are harder.
namespace Util {

int32_t GetNeedExpForResearchLevelUp(eUserResearchType type, int32_t level);
int32_t GetResearchLevel(eUserResearchType type, int32_t experience);
float GetResearchCurrentExp(eUserResearchType type, int32_t experience); // within the level
int32_t GetResearchNeedExpNextLevel(eUserResearchType type, int32_t experience);
float GetResearchExpProgress(eUserResearchType type, int32_t experience);

// Until a research that runs ends: "5h 3m".
std::string GetResearchRemainTime(std::string_view finishResearchTime);

} // namespace Util

// One of the seven researches that the guild's master pays for, and all members gain by. Each but the first needs the
// one before it.
class UserGuildMasterResearchInfo : public UserGuildResearchMasterInfoClass {
public:
	UserGuildMasterResearchInfo(eMasterResearchType type, const UserGuildMasterResearchInfo* parent);
	UserGuildMasterResearchInfo(const UserGuildMasterResearchInfo&) = delete;

	const eMasterResearchType researchType;

	bool CanOpen() const;
	bool CanLevelUp() const;
	int32_t GetAmountForLevelUp() const; // in guild points
	void SetLevel(int32_t newLevel);

	float GetEffectValue() const; // a fraction
	// Of a research that is not open yet, what its first level will bring.
	float GetEffectValuePercentage() const;

	std::string GetTitle() const;
	std::string GetIcon() const; // of the atlas "uiIcon"
	std::string GetInfo() const;
	std::string GetBasicInfo() const; // the effect, also before it is open
	// The effect, or which research has to come first.
	std::string GetResearchInfo() const;

private:
	bool IsParentReady() const;

	const UserGuildMasterResearchInfo* const parent;
};

// One of the eight researches by which a member strengthens the own team. It takes hours; only one can run.
class UserGuildUserResearchInfo : public UserGuildResearchUserInfoClass {
public:
	UserGuildUserResearchInfo(eUserResearchType type, const UserGuildUserResearchInfo* parent);
	UserGuildUserResearchInfo(const UserGuildUserResearchInfo&) = delete;

	static constexpr int32_t expOfOne = 20;

	const eUserResearchType researchType;

	bool CanResearch() const;
	int32_t GetLevel() const;
	int32_t GetValue() const; // in per cent
	float GetProgress() const;
	int32_t GetProgressPercentage() const;
	int32_t GetBaseResearchHour() const;

	// Takes what the server tells.
	void Set(UserGuildResearchUserInfoClass info);

	// -- The player's own research of this type

	const UserGuildResearchUserLogInfoClass* GetMyLog() const;
	// A finished one counts first.
	bool IsResearchingNow();
	bool IsFinished() const; // and not counted yet
	void SetStartResearch(const UserData& player, std::string startTime);
	void SetAbortResearch();
	void SetCompletedNow();
	void DeleteCompletedResearch();
	std::string GetRemainTime() const;

	int32_t GetResearchingUserCount() const { return int32_t(logList.size()); } // of the whole guild

	std::string GetTitle() const;
	std::string GetEffectTitle() const;
	std::string GetIcon() const; // of the atlas "uiIcon"
	std::string GetInfo() const;
	// The effect with what is to know of the next research: its time, the one that runs, or the one that has to come
	// first.
	std::string GetResearchInfo();

private:
	bool IsParentReady() const;

	const UserGuildUserResearchInfo* const parent;
	// Heroes ask for the level all the time.
	mutable int32_t countedExp = 0;
	mutable int32_t countedLevel = 1;
};

// All researches by type, as a new guild has them.
std::vector<std::unique_ptr<UserGuildMasterResearchInfo>> MakeMasterResearches();
std::vector<std::unique_ptr<UserGuildUserResearchInfo>> MakeUserResearches();
