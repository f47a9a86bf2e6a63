#pragma once

#include "data/place_names.h"
#include "data/save_part.h"
#include "data/unit_id.h"
#include "engine/signal.h"
#include "items/item_info.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct DungeonInfoClass {
	eDungeonType id = eDungeonType::Swamp;
	int32_t mcl = 1; // the highest level that is open to a fight
	int32_t tc = 0;  // tickets of the guild's raid
	std::string cd;  // goes back as it came
	std::string td;  // when the tickets come back
	FIELDS(DungeonInfoClass, id, AsBi(mcl), AsBi(tc), cd, td)
};

// A dungeon or raid: what there is to win, and how far the player has come. Levels open one after the other.
class DungeonInfo : public Object, public DungeonInfoClass {
public:
	explicit DungeonInfo(eDungeonType type) { id = type; }
	~DungeonInfo() override { Leave(); }

	bool IsDungeon() const { return id != eDungeonType::PersonalRaid && id != eDungeonType::GuildRaid; }
	std::string GetName() const { return Util::GetDungeonName(id); }
	std::string GetIcon() const { return Util::GetDungeonIcon(id); }
	std::string GetAtlas() const { return IsDungeon() ? "spellIcon2" : GetBossAtlas(); }
	eUnitID GetBoss() const;
	std::string GetBossIcon() const;
	static std::string GetBossAtlas() { return "unitIcon"; }

	int32_t GetMaxClearedLevel() const { return mcl; }
	// After a won fight: the highest open level opens the next one, and other players hear of it.
	void IncreaseClearDungeonLevel(int32_t level, bool sendEvent);

	// -- What a level drops. Raids have rewards of their own.

	static float GetDropRate(eItemQuality quality, int32_t level); // a fraction
	static float GetDropRatePercentage(eItemQuality quality, int32_t level);
	static int32_t GetDropCount(eItemQuality quality, int32_t level);
	// There are two of quality S.
	eItemID GetDropItemID(eItemQuality quality, int32_t index = 0) const;
	std::optional<ItemInfo> GetDropItem(eItemQuality quality, int32_t index = 0) const;

	// Brings back the tickets of the guild's raid at midnight.
	void UpdateTickets();
};

// The player's dungeons and raids.
class DungeonData : public SavePart {
public:
	explicit DungeonData(UserData& owner);

	std::vector<DungeonInfo*> GetDungeonList() const; // without the raids
	DungeonInfo& GetDungeon(eDungeonType type) const;

	void Loaded() override;
	void Update() override;

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	std::vector<std::unique_ptr<DungeonInfo>> dungeonList; // in the order in which they are saved
};
