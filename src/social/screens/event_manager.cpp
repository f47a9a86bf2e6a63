/*
 * Gathers other players' deeds and tells them one at a time. FixedStep drives two clocks: one
 * sends the request whose reply Take filters and queues, the other has ShowUserEvent turn the
 * oldest waiting event into text. Both stand still while CanTell says no. An empty text means that
 * an event is skipped.
 */
#include "social/screens/event_manager.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/place_names.h"
#include "data/player_key.h"
#include "engine/fonts.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "items/item_data.h"
#include "items/item_names.h"
#include "items/user_artifact_info.h"
#include "net/requests.h"
#include "ui/toast.h"

#include <algorithm>

namespace {

constexpr float secondsBetweenRequests = 30, secondsBetweenNews = 5;
// Far more numbers are remembered than events wait, so one that was shown or dropped is not queued
// again when the server repeats it.
constexpr size_t mostReceived = 200, mostWaiting = 20;

struct RequestEventList {
	static constexpr auto api = eServerAPIType::GetEventListEx;
	using Reply = EventDataClass;
};

// Empty for an item that this client does not know.
std::string GetItemName(const EventInfoClass& event) {
	const std::optional<ItemInfo> item = ItemData::GetItem(eItemID(event.itemID), eItemQuality(event.itemQuality));
	if (!item)
		return {};
	const std::string name = Util::GetItemNameBBCode(*item);
	// Only a reinforced rune gets its stat in brackets; any other item is told by name alone.
	const bool isRune = event.eventType == eEventType::Reinforce && item->IsRune();
	return isRune ? Format("{0}({1})", name, Util::GetRuneStatString(*item)) : name;
}

// The Korean text is looked up first and filled in afterwards, so a translation must keep the
// numbered places.
template<class... Args>
std::string Say(const char* korean, const Args&... args) {
	return Format(Locale::Text(korean), args...);
}

} // namespace

std::string EventManager::GetText(const EventInfoClass& event) {
	using enum eEventType;
	// Escaped because the sentence carries markup: a player called "[b]Zoltan" would otherwise
	// change how the rest looks.
	const std::string name = Markup::Escape(event.userNickName);
	const std::string value = ExtensionMethods::ToNumberFormat(event.eventValue);
	// Worked out on demand, since stageLevel is a stage mode only for StageClear and Rebirth.
	// Exploration uses the same field as the region on its map.
	const auto region = [&] { return Util::GetStageModeTitle(eStageMode(event.stageLevel)); };
	switch (event.eventType) {
	case Reinforce: {
		const std::string item = GetItemName(event);
		const bool succeeded = event.eventResult == eEventResult::ReinforceSuccess;
		// The event holds the level before the attempt: a value of 7 is told as +8, whether it
		// succeeded or failed. The sum is done in 64 bits.
		return item.empty() ? item
		                    : Say(succeeded ? "[u]{0}[/u]님이 {1} +{2} 강화에 성공 했습니다"
		                                    : "[u]{0}[/u]님이 {1} +{2} 강화에 실패 했습니다",
		                          name, item, int64_t(event.eventValue) + 1);
	}
	case StageClear:
		return region().empty() ? region()
		                        : Say("[u]{0}[/u]님이 {1} {2} 스테이지를 클리어 했습니다.", name, region(), value);
	case ItemGet: {
		const std::string item = GetItemName(event);
		return item.empty() ? item : Say("[u]{0}[/u]님이 {1}를 획득했습니다.", name, item);
	}
	case Rebirth:
		return region().empty() ? region()
		                        : Say("[u]{0}[/u]님이 {1} {2} 스테이지에서 환생했습니다.", name, region(), value);
	case Dungeon:
		// For a dungeon, itemID holds the dungeon's type and not an item.
		return Say("[u]{0}[/u]님이 {1}({2}) {3}레벨을 클리어 했습니다.", name, Locale::Text("던전"),
		           Util::GetDungeonName(eDungeonType(event.itemID)), value);
	case Island:
		return Say("[u]{0}[/u]님이 {1} {2}레벨을 점령했습니다.", name, Locale::Text("자원섬"), value);
	case Raid:
		return Say("[u]{0}[/u]님이 {1} {2}레벨을 클리어 했습니다.", name, Locale::Text("레이드"), value);
	case Exploration: {
		const std::string spot = Util::GetArtifactMapSpotName(event.stageLevel, event.spotLevel);
		return spot.empty() ? spot
		                    : Say("[u]{0}[/u]님이 모험맵 {1}지역의 {2}({3}) 탐험에 성공했습니다.", name,
		                          event.stageLevel, spot, Say("{0} 레벨", event.eventValue));
	}
	default:
		return {};
	}
}

void EventManager::Join(GameFlow& flow) {
	// The call to Instance is there for its effect: it creates the manager, whose FixedStep then
	// runs.
	flow.allInited.Connect(&DataManager::Instance(), [] { Instance(); });
}

static const bool joins = GameFlow::Add("EventManager", &EventManager::Join);

bool EventManager::CanTell() {
	const GameState& game = GameState::Current();
	return game.allInited && !game.systemPopupShown && !game.powerSaving &&
	       GameOption::GetOptionValue(eOptionType::ShowUserEventMessage) != 0;
}

void EventManager::FixedStep() {
	// Returns before either clock advances, so after a pause they go on from where they stood.
	if (!CanTell())
		return;
	sumTime += FrameTime();
	if (sumTime >= secondsBetweenRequests) {
		// Reset whether or not the request succeeds, so a failed one is followed by another after
		// the full interval.
		sumTime = 0;
		Requests::Send(this, RequestEventList(), &EventManager::Take, {.isNews = true});
	}
	// The second clock runs only while something waits, so the first event after a quiet time
	// comes 5 s after its arrival.
	if (userEventList.empty())
		return;
	sumTimeForShowEventTime += FrameTime();
	if (sumTimeForShowEventTime >= secondsBetweenNews) {
		sumTimeForShowEventTime = 0;
		ShowUserEvent();
	}
}

void EventManager::Take(const EventDataClass* reply) {
	if (!reply)
		return;
	for (const EventInfoClass& event : reply->eventInfoList) {
		// Leaves out events already received, also those repeated within one reply, and the
		// player's own.
		if (std::ranges::find(received, event.eventNo) != received.end() || Util::IsMe(event.userServer, event.userNo))
			continue;
		received.push_back(event.eventNo);
		userEventList.push_back(event);
	}
	while (received.size() > mostReceived)
		received.pop_front();
	// The oldest are dropped: of 25 waiting events the newest 20 stay.
	while (userEventList.size() > mostWaiting)
		userEventList.pop_front();
}

void EventManager::ShowUserEvent() {
	// Moved out before pop_front, which destroys the element. An event without text still uses up
	// its turn, and the next follows 5 s later.
	const EventInfoClass event = std::move(userEventList.front());
	userEventList.pop_front();
	if (std::string text = GetText(event); !text.empty())
		Toast::Instance().ShowEvent(std::move(text), event.userNo, event.userServer);
}
