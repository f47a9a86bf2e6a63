/*
 * Holds the player's progress in each dungeon and raid, and works out what a level drops.
 * DungeonData creates one DungeonInfo per type up front; loading fills these in place, and saving
 * writes those that changed. A won fight raises the open level through IncreaseClearDungeonLevel.
 * The guild raid's tickets are renewed by UpdateTickets, which runs after loading and then
 * regularly from Update.
 */
#include "modes/dungeon_data.h"

#include "data/common_definition.h"
#include "data/event_record.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "items/item_data.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using enum eDungeonType;

namespace {

const RegisterPart<DungeonData> part(6);

struct DropRow {
	eItemID b = eItemID::None;
	eItemID a = eItemID::None;
	std::array<eItemID, 2> s{};
};

constexpr DropRow swamp{eItemID::StrangeEgg, eItemID::MagicFlower, {eItemID::AncientStone, eItemID::MagicFish}};
constexpr DropRow dragonLair{eItemID::DragonTeeth, eItemID::DragonWing, {eItemID::DragonHeart, eItemID::DragonsEye}};
constexpr DropRow hell{eItemID::EvilEssence, eItemID::BlackBlood, {eItemID::SpritDead, eItemID::GhostBead}};

struct DungeonRow {
	eUnitID boss;
	DropRow drops{};
};

// Indexed by the number of the dungeon type without a range check, so the order has to follow that
// enum and a new type needs its row. A row without drops yields eItemID::None.
constexpr DungeonRow rows[] = {
    {eUnitID::SeaserpentBoss, swamp}, {eUnitID::DragonBoss, dragonLair},
    {eUnitID::Flameheart, hell},      {eUnitID::Flameheart},
    {eUnitID::Goblin, swamp},         {eUnitID::Waterserpent},
};

} // namespace

eUnitID DungeonInfo::GetBoss() const {
	return rows[size_t(id)].boss;
}

std::string DungeonInfo::GetBossIcon() const {
	if (!IsDungeon())
		return GetIcon();
	std::string name(EnumName(GetBoss()));
	std::ranges::transform(name, name.begin(), [](char letter) { return char(std::tolower(letter)); });
	return name;
}

void DungeonInfo::IncreaseClearDungeonLevel(int32_t level, bool sendEvent) {
	// Only a win on the highest open level counts; repeating a lower one changes nothing and sends
	// no event. The second test keeps the level from overflowing.
	if (level != mcl || mcl == std::numeric_limits<int32_t>::max())
		return;
	if (sendEvent) {
		RequestSendEventInfo event;
		event.eventType = eEventType::Dungeon;
		// Sent before the increase, so it names the level that was won: after a win on 5 others
		// hear of 5, while 6 is now open.
		event.eventValue = level;
		event.itemID = int32_t(id);
		Util::SendEvent(event);
	}
	mcl++;
}

// S grows by 0.15 percent a level up to 50 percent, reached at level 334; A by 2 percent up to 70,
// reached at level 35. At level 10 that is 1.5 and 20 percent. Other qualities are certain.
float DungeonInfo::GetDropRate(eItemQuality quality, int32_t level) {
	if (quality == eItemQuality::S)
		return std::clamp(float(level) * 0.0015f, 0.0f, 0.5f);
	return quality == eItemQuality::A ? std::clamp(float(level) * 0.02f, 0.0f, 0.7f) : 1;
}

float DungeonInfo::GetDropRatePercentage(eItemQuality quality, int32_t level) {
	return GetDropRate(quality, level) * 100;
}

int32_t DungeonInfo::GetDropCount(eItemQuality quality, int32_t level) {
	float rate = 0.5f;
	if (quality == eItemQuality::S)
		rate = 0.03f;
	else if (quality == eItemQuality::A)
		rate = 0.2f;
	// Rounding up gives at least one from level 1 on. Level 50 gives 2 of S (from 1.5), 10 of A
	// and 25 of the others.
	return Util::ToWhole<int32_t>(std::ceil(float(level) * rate));
}

eItemID DungeonInfo::GetDropItemID(eItemQuality quality, int32_t index) const {
	const DropRow& drops = rows[size_t(id)].drops;
	switch (quality) {
	case eItemQuality::B:
		return drops.b;
	case eItemQuality::A:
		return drops.a;
	case eItemQuality::S:
		// The comparison serves as the index: 1 picks the second item, any other number the first,
		// so it can't leave the array.
		return drops.s[index == 1];
	default:
		return eItemID::None;
	}
}

std::optional<ItemInfo> DungeonInfo::GetDropItem(eItemQuality quality, int32_t index) const {
	return ItemData::GetItem(GetDropItemID(quality, index), quality);
}

void DungeonInfo::UpdateTickets() {
	if (id != GuildRaid)
		return;
	const DateTime now = Util::GetNowDateTime();
	// A missing or unreadable date counts as now, which leaves 0 seconds and so renews tickets and
	// date at once. This is how a new player gets his first tickets.
	const int64_t left = Util::GetDiffSec(Util::TryDateTimeParse(td).value_or(now), now);
	if (left < 1)
		tc = CommonDefinition::MAX_GUILD_RAID_TICKET;
	// A day that is more than one ahead was set by a clock that was wrong.
	if (left < 1 || left > 86400)
		td = Util::NowOnTime(1);
}

// -- all of them

DungeonData::DungeonData(UserData& owner) : SavePart(owner) {
	// This order decides the order in the save. The list isn't changed afterwards, so references
	// from GetDungeon last as long as this part.
	for (const eDungeonType type : {Swamp, DragonLair, Hell, PersonalRaid, GuildRaid, GoldDungeon})
		dungeonList.push_back(std::make_unique<DungeonInfo>(type));
}

std::vector<DungeonInfo*> DungeonData::GetDungeonList() const {
	std::vector<DungeonInfo*> dungeons;
	for (const std::unique_ptr<DungeonInfo>& dungeon : dungeonList)
		if (dungeon->IsDungeon())
			dungeons.push_back(dungeon.get());
	return dungeons;
}

DungeonInfo& DungeonData::GetDungeon(eDungeonType type) const {
	const auto found =
	    std::ranges::find_if(dungeonList, [&](const std::unique_ptr<DungeonInfo>& one) { return one->id == type; });
	if (found == dungeonList.end())
		throw std::out_of_range("there is no such dungeon");
	return **found;
}

void DungeonData::Loaded() {
	GetDungeon(GuildRaid).UpdateTickets();
}

void DungeonData::Update() {
	// Every 60th frame is enough for a change that comes once a day, and saves parsing the date
	// each frame.
	if (FrameNumber() % 60 == 0)
		GetDungeon(GuildRaid).UpdateTickets();
}

std::string DungeonData::Write() {
	std::string text;
	// Builds a JSON array of the changed entries alone; without any, the text stays empty instead
	// of becoming "[]". The key given to Changed is the same id that Read returns for an entry.
	for (const std::unique_ptr<DungeonInfo>& dungeon : dungeonList)
		if (Changed(int64_t(dungeon->id), dungeon->GetHashCode()))
			text.append(text.empty() ? "[" : ",").append(Util::Serialize<DungeonInfoClass>(*dungeon));
	return text.empty() ? text : text + ']';
}

void DungeonData::Read(const std::string& text) {
	TakeEntries<0>(Util::Deserialize<SafeList<DungeonInfoClass>>(text).value(), [this](const DungeonInfoClass& stored) {
		// Bound to the record part, so the assignment replaces the stored fields alone. An id
		// without a dungeon throws here, before anything is overwritten.
		DungeonInfoClass& dungeon = GetDungeon(stored.id);
		dungeon = stored;
		dungeon.mcl = std::max(dungeon.mcl, 1);
		dungeon.tc = std::clamp(dungeon.tc, 0, CommonDefinition::MAX_GUILD_RAID_TICKET);
		// An unreadable date is emptied, which UpdateTickets then treats as due.
		if (!Util::TryDateTimeParse(dungeon.td))
			dungeon.td.clear();
		return int64_t(stored.id);
	});
}
