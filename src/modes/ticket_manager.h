#pragma once

#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/places.h"

#include <cstdint>
#include <string>
#include <vector>

enum class eArtifactAbilityType : int32_t;
enum class eOptionType : int32_t;
struct GameFlow;

// Tickets of the dungeons and of matches, and those that skip adverts, are amounts of the save record. Of the last this
// keeps the day of the daily gift.
ENUM(eTicketType, Raid, PersonalBoss, Expolration, AdSkipTicket, PersonalRaid, Max)

struct TicketInfo {
	eTicketType ticketType = eTicketType::Raid;
	int32_t count = 0;
	std::string date; // from which the next ticket counts; of the daily gift the day
	FIELDS(TicketInfo, KeysFrom(1), ticketType, AsBi(count), date)
};

struct TicketData {
	std::vector<TicketInfo> ticketList; // by type
	FIELDS(TicketData, KeysFrom(1), ticketList)
};

// The tickets of raids, bosses and explorations. They come back one by one up to a cap, also while the game is closed;
// bought and given ones may lie above it.
class TicketManager : public UserPart {
public:
	static constexpr int32_t mostAtOnce = 100; // in one purchase

	using UserPart::UserPart;
	static void Join(GameFlow& flow);

	// Once the player's list of small values is there.
	void Init();
	bool IsInited() const { return inited; }

	int32_t GetTicketCount(eTicketType type) const;
	int32_t GetMaxTicketCount(eTicketType type) const;
	int32_t GetPlusMaxTicket(eTicketType type) const; // the bonus in it
	bool IsMax(eTicketType type) const;
	bool IsEnoughTicket(eTicketType type, int32_t need) const { return GetTicketCount(type) >= need; }
	static int64_t GetTicketPrice(eTicketType type); // jewels

	void IncreaseTicket(eTicketType type, int64_t amount);
	// The caller saves, together with what the ticket was for: so no crash takes it for nothing.
	void ConsumeTicket(eTicketType type, int32_t amount);

	// -- What a player buys, 1 to 100 at once

	static constexpr int64_t dungeonTicketPrice = 100; // jewels

	Outcome Purchase(eTicketType type, int32_t amount);
	// Those of the dungeons stay below their cap, so only what still fits is for sale.
	Outcome PurchaseDungeonTicket(int32_t amount);
	int32_t GetRoomForDungeonTicket() const;

	// -- The refill

	int32_t GetDelayForRefilledTicket(eTicketType type) const; // seconds
	float GetProgressForRefill(eTicketType type) const;
	std::string GetRemainTimeToCreateTicket(eTicketType type) const;
	std::string GetDealyInfoForRefilledTicket(eTicketType type) const;

	static std::string GetTicketName(eTicketType type);
	static std::string GetIcon(eTicketType type);
	// Which option switches the alarm.
	static eOptionType GetOptionType(eTicketType type);
	// How many there are and when the next one comes. With an artifact that speeds it up it is a long text, for a
	// window.
	std::string GetTicketInfo(eTicketType type) const;
	bool IsSpedUp(eTicketType type) const;

	Places<int32_t(eTicketType)> plusMaxTickets{"Store"}; // what raises the caps
	Signal<eTicketType> refilled;                         // the player wants to hear of it

	void Update() override;

private:
	TicketInfo& Of(eTicketType type) { return data->ticketList.at(size_t(type)); }
	const TicketInfo& Of(eTicketType type) const { return data->ticketList.at(size_t(type)); }
	TicketInfo MakeFull(eTicketType type) const;
	void Refill(eTicketType type);
	void GiveDailyTickets();
	int64_t GetElapsedSec(eTicketType type) const;
	void ShowAlram(eTicketType type);
	void CheckNew();
	Outcome Pay(int64_t price);

	KeptRecord<TicketData> data{"TicketData"};
	bool inited = false;
};
