// Other players are made up by the rules of the game, in a game of their own.
#include "data/ad_delays.h"
#include "data/stages.h"
#include "foundation/game_state.h"
#include "heroes/card_data.h"
#include "items/inventory_manager.h"
#include "items/random_items.h"
#include "tests/data/test_player.h"

namespace {

// A player who has fought and summoned for a while, by the chance of this number.
std::string PlayAlone(uint64_t seed) {
	// The turn makes this game the current one. It is declared after the game and so ends before
	// it, giving the place back to the outer game on return.
	Game game;
	const Game::Turn turn(game);
	// Clock and chance are both fixed, so the same seed must give the same text.
	game.clock.MoveByHand(1'800'000'000);
	game.random.Seed(seed);
	ServerPrefabData::Instance().inited = true;
	GameState::Current().stageMode = eStageMode::Desert;
	// Inside the turn this is the inner game's DataManager; the outer player stays where it was.
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	int32_t told = 0;
	PlayerSignals::Current().itemAdded.Connect(&player, [&](const ItemInfo&) { told++; });
	player.IncreaseAsset(eAssetType::Jewel, 10'000);
	player.Get<HeroCardData>().DoRecall(500, eRecallPayment::Jewel);
	for (int i = 0; i < 20; i++)
		player.Get<InventoryManager>().AddItem(ItemData::GetRandomItem(game.random, player, 100));
	EXPECT_GT(told, 0);
	EXPECT_TRUE(player.IsMyData());
	// Leaves a trace in this game that the outer one is later checked for.
	Util::SetADDelay("SummonADHero");
	player.Save();
	game.Run(1);
	return Util::Serialize(player.ToBundle(1));
}

using MadeUpPlayer = PlayerTest;

TEST_F(MadeUpPlayer, LivesInAGameInsideTheGame) {
	int32_t told = 0;
	PlayerSignals::Current().itemAdded.Connect(&player, [&](const ItemInfo&) { told++; });
	const std::string before = Util::Serialize(player.ToBundle(1));
	// Draws from a copy, which foretells the next number without using it up. If the inner game
	// touched the outer generator, the later draw would differ.
	const int32_t next = Random(game.random).Range(0, 1 << 30);
	const std::string first = PlayAlone(1);
	EXPECT_EQ(PlayAlone(1), first);
	EXPECT_NE(PlayAlone(2), first);

	EXPECT_EQ(game.random.Range(0, 1 << 30), next);
	EXPECT_EQ(Util::Serialize(player.ToBundle(2)), before);
	// The same signal was raised inside, but for the inner game's listeners.
	EXPECT_EQ(told, 0);
	EXPECT_TRUE(player.IsMyData());
	EXPECT_TRUE(quests.empty());
	EXPECT_EQ(GameState::Current().stageMode, eStageMode::Forest);
	// The advert was delayed in the inner game alone.
	EXPECT_TRUE(Util::CanShowAD("SummonADHero"));
}

} // namespace
