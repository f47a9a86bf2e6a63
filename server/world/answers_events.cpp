/*
 * Answers the request for the list of events, the news of what people have achieved. CatchUp first
 * makes up for the time since the last request: it draws people from the population, lets
 * MakeEvent invent something that suits their stage and stores it as text. The handler then reads
 * the newest rows, those of players included, and returns them with the oldest first. The setting
 * nextEvent carries the time of the next made-up event from one request to the next.
 */
#include "data/common_definition.h"
#include "data/event_record.h"
#include "data/place_names.h"
#include "data/user_data.h"
#include "items/item_data.h"
#include "items/user_artifact_map_data.h"
#include "server/handlers.h"
#include "server/request.h"
#include "server/saved_parts.h"
#include "server/world/population.h"
#include "server/world/rules_turn.h"

#include <algorithm>

namespace {

constexpr int32_t listedEvents = 20;
constexpr int32_t shortestPause = 30, longestPause = 90; // in seconds

template<class List>
const auto& AnyOf(Random& random, const List& list) {
	// Range leaves out its upper bound, so size() leads to the indices 0 to size() - 1. The list
	// must not be empty.
	return list[size_t(random.Range(0, int32_t(list.size())))];
}

void SetItem(EventInfoClass& event, Random& random, int32_t stage) {
	std::vector<const ItemInfo*> items = ItemData::GetEquipmentItem(stage < 500 ? eItemQuality::A : eItemQuality::S);
	// Works on a list of pointers of its own, so the items in ItemData stay as they are.
	std::erase_if(items, [](const ItemInfo* item) { return item->row->lootWhere != eLootWhere::All; });
	const ItemInfo& item = *AnyOf(random, items);
	event.itemID = int32_t(item.row->itemID);
	event.itemQuality = int32_t(item.itemQuality);
}

void SetSpot(EventInfoClass& event, Random& random, int32_t stage) {
	// A player with empty save data, needed only to build the map.
	UserData player{SaveDataClass()};
	UserArtifactMapData map(player);
	// One more area for every 300 stages, up to the maximum: stage 299 gives 1, stage 650 gives 3.
	const int32_t openAreas = std::min(stage / 300 + 1, CommonDefinition::MAX_OPEN_EXPLORATION_AREA);
	// Relies on the list being in rising order of area: all before the first closed spot can be
	// drawn.
	const auto end = std::ranges::find_if(map.list, [&](const auto& spot) { return spot.area > openAreas; });
	const UserArtifactMapInfo& spot = map.list[size_t(random.Range(0, int32_t(end - map.list.begin())))];
	event.stageLevel = spot.area;
	event.spotLevel = spot.level;
}

// Something that a person who came this far can achieve.
EventInfoClass MakeEvent(Random& random, const Person& person) {
	using enum eEventType;
	const int32_t stage = person.stage;
	std::vector<eEventType> kinds{ItemGet, Reinforce};
	// StageClear stands twice to come up twice as often: if no later condition holds, it is 2 of 6
	// entries. The condition also keeps its value, a multiple of STAGE_DRAGON, from being 0.
	if (stage >= CommonDefinition::STAGE_DRAGON)
		kinds.insert(kinds.end(), {StageClear, StageClear, Rebirth, Exploration});
	if (stage >= CommonDefinition::CAN_ENTER_PERSONAL_BOSS_CLEAR_STAGE)
		kinds.push_back(Dungeon);
	if (stage >= CommonDefinition::CAN_ENTER_PERSONAL_RAID_CLEAR_STAGE)
		kinds.push_back(Raid);

	EventInfoClass event;
	event.userServer = person.server;
	event.userNo = person.number;
	event.userNickName = person.nickname;
	event.eventType = AnyOf(random, kinds);
	// For the kinds that set no value of their own below: stage 400 gives 5, and anything under
	// 160 gives 1.
	event.eventValue = std::max(stage / 80, 1);
	switch (event.eventType) {
	case StageClear:
		event.eventValue = stage - stage % CommonDefinition::STAGE_DRAGON;
		break;
	case Rebirth:
		// Stage 101 gives 51 to 101, never more than the person has reached.
		event.eventValue = random.Range(stage / 2, stage) + 1;
		break;
	case Dungeon:
		// PersonalRaid is the excluded upper bound and is not drawn.
		event.itemID = random.Range(int32_t(eDungeonType::Swamp), int32_t(eDungeonType::PersonalRaid));
		break;
	case Exploration:
		SetSpot(event, random, stage);
		break;
	case Reinforce:
		event.eventValue = random.Range(4, 10);
		// Two of the three numbers 0, 1 and 2 mean success. An item is still needed, hence the
		// fall through.
		event.eventResult = random.Range(0, 3) > 0 ? eEventResult::ReinforceSuccess : eEventResult::ReinforceFail;
		[[fallthrough]];
	default:
		if (event.eventType != Raid)
			SetItem(event, random, stage);
	}
	return event;
}

// What happened since somebody last asked, as far as the list still shows it.
void CatchUp(const Request& request) {
	Database& database = request.database;
	const int64_t now = request.Seconds();
	// After a long silence only the last 20 * 90 = 1800 s are made up for. Even with the longest
	// pauses this fills the list.
	int64_t next = std::max(database.ReadNumber("SELECT value FROM setting WHERE name = 'nextEvent'"),
	                        now - listedEvents * longestPause);
	if (next > now)
		return;
	// Taken only when something is due, before Game::Current() is used, and held until the events
	// are stored.
	const RulesTurn turn(request);
	Random& random = Game::Current().random;
	const Population population(request);
	for (; next <= now; next += random.Range(shortestPause, longestPause + 1))
		database.Do("INSERT INTO event (text) VALUES (?)",
		            Util::Serialize(MakeEvent(random, population.Draw(random, request.mainServer))));
	// The loop ends with a time after now, so requests until then add nothing.
	database.Do("INSERT OR REPLACE INTO setting VALUES ('nextEvent', ?)", next);
}

EventInfoClass EventOfPlayer(const Request& request, int32_t player, std::string_view text) {
	// Throws if the text cannot be read; the handler then leaves out this one event. Who the
	// player is comes from his account and his saved parts, not from what he sent.
	const auto sent = Util::Deserialize<RequestSendEventInfo>(text).value();
	EventInfoClass event;
	event.userServer = Accounts(request.database).WithNumber(player).server;
	event.userNo = player;
	event.userNickName = SavedParts(request.database, player).Nickname();
	event.eventType = sent.eventType;
	event.eventValue = sent.eventValue;
	event.eventResult = sent.eventResult;
	event.itemID = sent.itemID;
	event.itemQuality = sent.itemQuality;
	event.stageLevel = sent.stageLevel;
	event.spotLevel = sent.spotLevel;
	return event;
}

} // namespace

const Handler getEventListEx(eServerAPIType::GetEventListEx, [](Request& request) {
	CatchUp(request);
	EventDataClass reply;
	Rows rows = request.database.Read("SELECT id, account, text FROM event ORDER BY id DESC LIMIT ?", listedEvents);
	while (rows.Next()) {
		const auto player = int32_t(rows.Number(1));
		try {
			// Account 0 marks a made-up event, whose text is already complete. A player's row
			// holds only what he sent.
			EventInfoClass event = player == 0 ? Util::Deserialize<EventInfoClass>(rows.Text(2)).value()
			                                   : EventOfPlayer(request, player, rows.Text(2));
			event.eventNo = int32_t(rows.Number(0));
			reply.eventInfoList.push_back(std::move(event));
		} catch (const std::exception&) {
			// A player can send anything. The others are told the rest.
		}
	}
	// The query had to start with the newest to find the last 20; the reply wants the oldest
	// first.
	std::ranges::reverse(reply.eventInfoList);
	return Util::Serialize(reply);
});
