/*
 * Plays one account through many short runs of the game against the local server's request
 * handling, with chance deciding what the player does and which messages get lost. Beside the game
 * it keeps a model: snapshots of the belongings in each save bundle under way, and the last one
 * the server took. Every new run must load exactly that last snapshot. Mails are counted as well,
 * since they travel from the server into the save and could vanish or double on the way.
 */
#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/rewards.h"
#include "data/server_prefab_data.h"
#include "engine/random.h"
#include "foundation/game_kinds.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/item_rewards.h"
#include "server/goods.h"
#include "social/check_mail_manager.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

#include <algorithm>

namespace {

using Fate = TestLink::Fate;
using Belongings = std::vector<std::string>;

// An account over many runs of the game. It talks to the local server's own request handling; every request and every
// reply can get lost, and the game can die between any two of them.
class Account {
public:
	void StartGame() {
		game.reset();
		game.emplace();
		// The game's own chance is seeded from the test's, so each run differs while the whole
		// test can be repeated.
		game->random.Seed(chance.Range(0, INT32_MAX));
		link.Connect();
		// Bundles without an answer died with the old game, and no reply will match their
		// snapshots now.
		onTheWay.clear();
		DataManager::Instance().Init();
		ServerPrefabData::Instance().Init();
		link.AnswerAll();
		ASSERT_EQ(DataManager::Instance().initLoadUserDataResult, eLoadingDataResult::Done);
		SetGameRunning();
		// A short delay makes saves frequent enough to fall among the few steps of a run.
		LinkState::Current().saveTimeDelay = 1;
		CheckMailManager::Instance().Init();
	}

	// Without their order, which the bag may change.
	Belongings Now() {
		const UserSaveData& save = MyPlayer().userSaveData;
		Belongings all{Util::Serialize(save.asset), Util::Serialize(save.rs)};
		for (UserCharacterInfo* hero : Mine<UserCharacterData>().GetPurchasedCharacterList()) {
			hero->UpdateTotalAbsorbRate();
			all.push_back(Util::Serialize(hero->ToRecord()));
		}
		const HeroCardData& cards = Mine<HeroCardData>();
		all.push_back(std::to_string(cards.recallCount));
		for (const auto& card : cards.cardList)
			all.push_back(Util::Serialize<CardInfoClass>(*card));
		for (const auto& item : Mine<InventoryManager>().GetItemDataList())
			all.push_back(Util::Serialize(item->ToRecord()));
		for (const MailInfo* mail : Mine<MailData>().GetSortedMailList())
			all.push_back(Util::Serialize<MailInfoClass>(*mail));
		// Sorting makes two snapshots comparable with == and is also what std::ranges::includes
		// needs in Quit.
		std::ranges::sort(all);
		return all;
	}

	void DoSomething() {
		UserData& player = MyPlayer();
		const auto team = player.Get<UserCharacterData>().GetPurchasedCharacterList();
		// Range leaves out its upper bound, otherwise this could point past the last hero. By the
		// same rule the switch below gets 0 to 8, and 8 means waiting.
		UserCharacterInfo& hero = *team[size_t(chance.Range(0, int32_t(team.size())))];
		InventoryManager& bag = player.Get<InventoryManager>();
		switch (chance.Range(0, 9)) {
		case 0: // earn
			player.SetClearedStageLevel(player.GetRealMaxStage(eStageMode::Forest) + 1);
			for (const eAssetType type : {eAssetType::Jewel, eAssetType::Gold, eAssetType::Silver})
				player.IncreaseAsset(type, 1000);
			break;
		case 1: // buy
			// The sword is given only if the gold could be taken, so neither happens alone.
			if (player.ConsumeAsset(eAssetType::Gold, 700))
				Util::GiveRewards(player, {Util::ToReward(ItemInfo(eItemID::Sword, eItemQuality::A))}, "Shop");
			hero.BuyLevels(1);
			break;
		case 2:
			player.Get<HeroCardData>().DoRecall(chance.Range(0, 2) == 0 ? 20 : 60, eRecallPayment::Jewel);
			break;
		case 3:
			player.Get<HeroCardData>().GetCardToPromoteList();
			break;
		case 4: // dress
			if (!bag.GetItemDataList().empty()) {
				// The item is out of the bag before the hero gets it, and what he wore before goes
				// back in. An item that stayed in both places would look like a doubling.
				const std::unique_ptr<ItemInfo> item = bag.RemoveItem(bag.GetItemDataList().front().get());
				if (const std::optional<ItemInfo> back = hero.EquipItem(*item, eEquipSlotType::Weapon))
					bag.AddItem(*back);
			}
			break;
		case 5: // place
			std::swap(hero.position[0], team.front()->position[0]);
			break;
		case 6:
			SendMail();
			break;
		case 7:
			ClaimMails();
			break;
		default:
			Wait();
		}
	}

	void Wait() {
		game->Step(2);
		DataManager::Instance().BattleUpdate();
	}

	void SendMail() {
		MailInfoClass mail;
		mail.assetList.push_back({.assetType = eAssetType::HonorPoint, .amount = 1});
		// Goes straight into the server's database, past the link, so this step cannot be lost.
		// One honor point for each mail makes the final amount equal to the number of mails.
		Goods(link.server->GetDatabase(), link.Record().no).AddMail(Util::Serialize(mail));
		mails++;
	}

	void ClaimMails() {
		MailData& mailbox = Mine<MailData>();
		for (MailInfo* mail : mailbox.GetSortedMailList()) {
			// AddItem does the giving and its result decides whether the reward leaves the mail.
			// That works inside erase_if because the condition is run exactly once for each
			// element. What was not taken stays for a later claim.
			std::erase_if(mail->assetList,
			              [](AssetInfoClass& reward) { return Util::AddItem(MyPlayer(), reward, "MailItem"); });
			if (mail->assetList.empty())
				mailbox.DeleteMail(mail);
		}
	}

	// A bundle is built while the reply to its connection check arrives.
	void Answer(Fate fate) {
		// The front snapshot belongs to the oldest save still waiting. Unless the request itself
		// is lost, the server has stored it, even when the reply never arrives, so the model has
		// to move on in both cases.
		if (link.waiting.front().api == eServerAPIType::SaveUserData) {
			if (fate != Fate::Lost)
				stored = onTheWay.front();
			onTheWay.pop_front();
		}
		// Only what was sent during this answer is searched. If a save is among it, the belongings
		// at this moment are those in the bundle, and their snapshot joins the queue in the order
		// of the requests.
		const size_t sent = link.sent.size();
		link.Answer(fate);
		if (std::find(link.sent.begin() + ptrdiff_t(sent), link.sent.end(), eServerAPIType::SaveUserData) !=
		    link.sent.end())
			onTheWay.push_back(Now());
	}

	void Quit() {
		const Belongings last = Now();
		const Task<bool> quitting = DataManager::Instance().SaveForQuitting();
		while (!quitting.Done()) {
			// Quitting may need several requests in turn, so the queue is emptied again before
			// each step until the task is done.
			while (!link.waiting.empty())
				Answer(Fate::Answered);
			game->Step(0.1f);
		}
		EXPECT_TRUE(std::ranges::includes(stored, last)) << "a mail may have come on top";
	}

	// Declared before the link, so that a game already exists while the link is built.
	std::optional<Game> game{std::in_place};
	TestLink link;
	Random chance{3};
	std::deque<Belongings> onTheWay; // in the bundles that have no answer yet
	Belongings stored;               // in the last bundle that the server took
	int64_t mails = 0;
};

TEST(Life, OfAnAccountLosesAndDoublesNothing) {
	Account account;
	account.StartGame();
	// An orderly end gives the model its first stored snapshot; without it the first life would be
	// compared with an empty list.
	account.Quit();
	for (int life = 0; life < 40; life++) {
		account.StartGame();
		ASSERT_EQ(account.Now(), account.stored) << "life " << life;
		for (int step = account.chance.Range(0, 80); step > 0; step--) {
			if (account.link.waiting.empty() || account.chance.Range(0, 2) == 0)
				account.DoSomething();
			else
				account.Answer(account.chance.Range(0, 4) > 0 ? Fate::Answered : Fate(account.chance.Range(1, 3)));
		}
		// One life in four ends by saving. The others just break off, and the next StartGame drops
		// whatever was unsaved.
		if (account.chance.Range(0, 4) == 0)
			account.Quit();
	}

	account.StartGame();
	// Enough undisturbed rounds to bring in the mails still on the server. Replies go past
	// Account::Answer here, so the model is no longer kept and must not be compared again.
	for (int i = 0; i < 20; i++) {
		account.Wait();
		account.link.AnswerAll();
		account.ClaimMails();
	}
	EXPECT_EQ(MyPlayer().GetAssetAmount(eAssetType::HonorPoint), account.mails) << "each mail was claimed once";
	// All of it happened.
	EXPECT_GT(account.mails, 20);
	// These limits make sure that the dice led to real recalls, promotions and equipment, as a run
	// without them would prove little.
	EXPECT_GT(Mine<HeroCardData>().recallCount, 500);
	const auto heroes = Mine<UserCharacterData>().GetPurchasedCharacterList();
	EXPECT_TRUE(std::ranges::any_of(heroes, [](const auto* hero) { return hero->grade > 1; }));
	EXPECT_TRUE(std::ranges::any_of(heroes, [](const auto* hero) { return hero->GetItem(eEquipSlotType::Weapon); }));
}

} // namespace
