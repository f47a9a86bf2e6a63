// What loyal watchers of adverts get in the modes.

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "modes/stage_treasure.h"
#include "modes/ticket_manager.h"
#include "shop/ad_vip.h"

// Ticket types without a bonus get 0. The conversion drops any fraction, so a rate of 2.9 would
// give 2 tickets.
static int32_t CountTickets(const ADVIP& loyalty, eTicketType type) {
	switch (type) {
	case eTicketType::PersonalBoss:
		return int32_t(loyalty.GetRewardRate(eADVIPRewardType::WorldMapDungeonMaxTicketIncrease));
	case eTicketType::Expolration:
		return int32_t(loyalty.GetRewardRate(eADVIPRewardType::ExplorationMaxTicketIncrease));
	default:
		return 0;
	}
}

static void Join(GameFlow& flow) {
	flow.inited.Connect(&DataManager::Instance(), [] {
		UserData& player = MyPlayer();
		const ADVIP& loyalty = player.Get<ADVIP>();
		// The hooks keep a reference to the loyalty data and read the rate at each call, so a
		// later change counts without filling them again. That data must outlive them.
		player.Get<TicketManager>().plusMaxTickets.Fill(
		    "Store", [&loyalty](eTicketType type) { return CountTickets(loyalty, type); });
		player.Get<StageTreasure>().plusGold.Fill(
		    "Store", [&loyalty] { return loyalty.GetRewardRate(eADVIPRewardType::StageChestGoldIncrease); });
	});
}

static const bool joins = GameFlow::Add("ADVIPBonuses", &Join);
