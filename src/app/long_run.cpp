/*
 * Plays the game by itself. Play connects to the signals, waits for the first stage and then
 * repeats one minute, in which the server's clock and the game move on before rewards are claimed
 * and spent. The signals fill the counters and the popup's text, and Step turns that text into an
 * exception. PrintHour reports the counters and the frame times gathered since the report before.
 * At the end the game quits first; then its data is written as text and compared with the same
 * text made from the server's save.
 */
#include "app/long_run.h"

#include "app/server_control.h"
#include "app/taps.h"
#include "battle/stage_jewels.h"
#include "battle/unit_manager.h"
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/http.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "guide/archivement_data.h"
#include "guide/daily_quest_data.h"
#include "guide/quest_data.h"
#include "guide/repect_mission_manager.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "items/user_inventory_data.h"
#include "mining/user_miner_data.h"
#include "mining/user_village_data.h"
#include "modes/dungeon_data.h"
#include "net/link.h"
#include "net/signals.h"
#include "rebirth/rebirth_manager.h"
#include "shop/attendance_manager.h"
#include "shop/special_shop_manager.h"
#include "shop/store_data.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <ranges>
#include <stdexcept>

#include <unistd.h>

namespace {

constexpr float patience = 120; // seconds of the game for what has to end

// Counts the node itself and all below it, so a leaf gives 1. A figure that grows from hour to
// hour tells of nodes that stay behind.
size_t CountNodes(const Node& node) {
	size_t count = 1;
	for (const auto& child : node.Children())
		count += CountNodes(*child);
	return count;
}

int32_t CountStones() {
	int32_t count = 0;
	for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
		count += DataManager::Instance().userData->Get<StageJewelManager>().GetStageJewelData().GetAmount(
		    eStageMode(region.value));
	return count;
}

// Linux gives the sizes in pages, first the whole address space and then what is resident. With
// pages of 4,096 bytes, 25,600 resident ones are 100 MB. Without that file the result is 0.
double GetMegabytes() {
	size_t pages = 0, resident = 0;
	std::ifstream("/proc/self/statm") >> pages >> resident;
	return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// What must survive: all that a player owns and has reached.
std::string Describe(const UserData& player) {
	// Reads from the given player alone, because it is called both for the running game and for
	// the loaded save. Each entry gets a line of its own, by which FirstDifference can name it.
	std::string text;
	// An amount of zero gets no line, so an asset that is lost altogether shows up as a missing
	// line.
	for (const EnumNames::Entry& type : NamesOf(eAssetType()).Entries())
		if (const int64_t amount = player.GetAssetAmount(eAssetType(type.value)))
			text += Format("{0} {1}\n", type.name, amount);
	for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
		text += Format("{0} {1} {2}\n", region.name, player.GetCurrentMaxStage(eStageMode(region.value)),
		               player.GetRealMaxStage(eStageMode(region.value)));
	for (const QuestInfo& quest : player.Get<QuestData>().questList)
		text += Format("quest {0} {1} {2}\n", quest.id, quest.level, quest.isOpen);
	const DailyQuestData& goals = player.Get<DailyQuestData>();
	for (const DailyQuestList* list : {&goals.dailyQuestList, &goals.weeklyQuestList})
		for (const DailyQuestInfo& goal : list->goals)
			text += Format("{0} {1} {2}\n", EnumName(goal.questID), goal.count, goal.claimed);
	for (const UserCharacterInfo& hero : player.Get<UserCharacterData>().characterList)
		if (hero.purchased)
			text += Format("{0} {1} {2}\n", EnumName(hero.unitID), hero.silverLevel, hero.grade);
	const UserVillageData& village = player.Get<UserVillageData>();
	text += Format("refinery {0} {1}, smithy {2}, soul {3}\n", village.GetRefineryLevel(), village.GetRefineryExp(),
	               village.GetSmithyLevel(), village.GetSoulCount());
	text += Format("forged {0}, smithy {1}, places {2} {3}\n", village.GetTotalProductCount(), village.GetSmithyExp(),
	               village.GetOpenedRefineryCount(), village.GetOpenedPendingSlotCount());
	for (const MineItemInfo& stack : village.GetMineItemList())
		text += Format("{0} {1}\n", EnumName(stack.id), stack.count);
	for (const MineItemInfo& batch : village.GetRefineItemList())
		text += Format("waiting {0} {1}\n", EnumName(batch.id), batch.count);
	for (size_t machine = 0; machine < village.GetRefiningItems().size(); machine++)
		text += Format("machine {0} {1}\n", machine, village.GetTimeToFinishForRefine(int32_t(machine)));
	for (const auto& miner : player.Get<UserMinerData>().minerList)
		text += Util::Serialize<UserMinerInfoClass>(*miner) + '\n';
	// Every id below Max needs its store info here, as the pointer is followed at once.
	for (int32_t id = 0; id < int32_t(eStoreItemID::Max); id++)
		text += Format("product {0} {1}\n", id,
		               Util::Serialize<StoreInfoClass>(*player.Get<StoreData>().GetStoreInfo(eStoreItemID(id))));
	for (const EnumNames::Entry& type : NamesOf(eDungeonType()).Entries())
		text +=
		    Util::Serialize<DungeonInfoClass>(player.Get<DungeonData>().GetDungeon(eDungeonType(type.value))) + '\n';
	std::vector<std::string> items;
	for (const auto& item : player.Get<UserInventoryData>().inventoryItemList)
		items.push_back(
		    Format("{0} {1} {2}\n", EnumName(item->row->itemID), EnumName(item->itemQuality), item->itemCount));
	// Sorted, so that a different order in the inventory does not count as a difference.
	std::sort(items.begin(), items.end());
	for (const std::string& item : items)
		text += item;
	return text;
}

// Remembers where the line begins in which the texts part. For "gold 5\nsilver 7\n" and "gold
// 5\nsilver 9\n" that is position 7, and the message names "silver 7" and "silver 9". If one text
// ends early, its side of the message can be empty.
std::string FirstDifference(const std::string& had, const std::string& kept) {
	size_t line = 0;
	for (size_t i = 0; i < std::min(had.size(), kept.size()) && had[i] == kept[i]; i++)
		if (had[i] == '\n')
			line = i + 1;
	// Without a further line break the length is still more than what is left, so substr takes all
	// up to the end.
	const auto lineOf = [line](const std::string& text) { return text.substr(line, text.find('\n', line) - line); };
	return Format("\"{0}\" became \"{1}\"", lineOf(had), lineOf(kept));
}

} // namespace

void LongRun::Play(double hours) {
	// Connected before Start, so that a popup during the start ends the run too. The two spaces of
	// the format keep the text from being empty even without a title, and Step relies on that.
	LinkSignals::Current().popupShown.Connect(this, [this](const SystemPopupInfo& info) {
		popup = Format("{0} {1} {2}", EnumName(info.popup), info.title, info.content);
	});
	PlayerSignals::Current().saveDone.Connect(this, [this](bool) { saved++; });
	PlayerSignals::Current().saveFailed.Connect(this, [this](bool, bool) { failed++; });
	Start();
	const auto begin = std::chrono::steady_clock::now();
	// Fractions of a minute are cut, but at least one minute is played: 1.5 hours give 90 minutes,
	// with reports after 60 and 90.
	const int minutes = std::max(int(hours * 60), 1);
	for (int minute = 1; minute <= minutes; minute++) {
		PlayMinute();
		if (minute % 60 == 0 || minute == minutes)
			PrintHour(minute / 60.0);
	}
	const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
	fprintf(stderr, "%d minutes of game time took %.1f s, %.0f times as fast\n", minutes, took.count(),
	        minutes * 60 / took.count());
	QuitAndCompare();
}

void LongRun::Start() {
	const GameState& state = GameState::Current();
	Taps::TapAll("guest,touchToStartContainer");
	// Each round plays one second, so the count is in seconds of the game and not of the machine.
	for (float waited = 0; !state.allInited; waited++) {
		if (waited > patience)
			throw std::runtime_error("the first stage does not begin");
		Step(1);
	}
}

// Plays in frames of a sixtieth of a second: 60 seconds are 3,600 frames, each with its real
// duration noted. The popup's handler only keeps the text; the exception is thrown here, after the
// frame, and not from within a signal.
void LongRun::Step(float seconds) {
	Game& game = Game::Current();
	for (int i = 0; i < int(seconds * 60); i++) {
		const auto begin = std::chrono::steady_clock::now();
		game.Run(1.0f / 60);
		frames.push_back(std::chrono::duration<float, std::milli>(std::chrono::steady_clock::now() - begin).count());
		if (!popup.empty())
			throw std::runtime_error("a message of the system ended the run: " + popup);
	}
}

// The server's clock and the game both move by 60 seconds. Claims come before the spending, so
// that their rewards can be used in the same minute, and the rebirth is considered last.
void LongRun::PlayMinute() {
	ServerControl::MoveClock(60);
	Step(60);
	ClaimRewards();
	UseQuests();
	UseShop();
	UseMines();
	UseVillage();
	LevelUpHeroes();
	RebirthWhenStuck();
}

// The last ones pay best.
void LongRun::UseQuests() const {
	QuestData& quests = DataManager::Instance().userData->Get<QuestData>();
	// Ends when no quest is left or one cannot be opened. Without the break a refused quest could
	// be asked for forever.
	while (QuestInfo* const next = quests.GetNextQuest())
		if (!next->DoOpen())
			break;
	for (QuestInfo& quest : std::views::reverse(quests.questList))
		quest.DoLevelUp(10);
}

// The day's gift, the free jewels, and whatever else the jewels are enough for.
void LongRun::UseShop() const {
	const UserData& player = *DataManager::Instance().userData;
	player.Get<AttendanceManager>().SetCliamed();
	SpecialShopManager& shop = player.Get<SpecialShopManager>();
	// Goes over a copy, so that a purchase may change the shop's own list.
	for (const SpecialShopItem& offer : std::vector(shop.specialShopItemList))
		shop.Purchase(offer.itemID);
}

// Every open mine gets a miner; cards are summoned until there are enough of them.
void LongRun::UseMines() const {
	const UserData& player = *DataManager::Instance().userData;
	UserMinerData& miners = player.Get<UserMinerData>();
	for (const EnumNames::Entry& entry : NamesOf(eMineType()).Entries()) {
		const eMineType mine = eMineType(entry.value);
		if (!Util::IsMineOpen(player, mine))
			continue;
		// A mine with a miner is only levelled up; the rest of the loop is for empty ones.
		if (UserMinerInfo* const miner = miners.GetAllocatedMiner(mine)) {
			miners.LevelUpMine(*miner, mine);
			continue;
		}
		// Summons only when no miner is free for any mine. The next line asks again, now for this
		// mine, so a miner just summoned can start at once. If none fits, the mine stays empty
		// until the next minute.
		if (miners.GetAllocatableMiners().empty())
			player.Get<MinerCardData>().DoRecall(CommonDefinition::SUMMON_A_COUNT, eRecallPayment::Jewel);
		if (const std::vector<UserMinerInfo*> free = miners.GetAllocatableMiners(mine); !free.empty())
			miners.PlaceMiner(*free.front(), mine);
	}
}

// All ore goes into the refinery, which grows before the smithy does.
void LongRun::UseVillage() const {
	UserVillageData& village = DataManager::Instance().userData->Get<UserVillageData>();
	// Repeats until the ore is refused, so one stack can go in as several portions.
	for (const MineItemInfo& ore : village.GetMineItemList())
		while (village.RefineOre(ore.id)) {
		}
	village.LevelUpRefinery();
	village.LevelUpSmithy();
}

void LongRun::ClaimRewards() {
	const UserData& player = *DataManager::Instance().userData;
	// Counts the calls that paid, not the single rewards: a ClaimAll adds 1 however many goals it
	// settles. The answer also drives the loop over the ladders, where several steps may have been
	// reached since the last minute.
	const auto isPaid = [this](const ClaimResult& result) {
		claims += result.outcome == eOutcome::Done;
		return result.outcome == eOutcome::Done;
	};
	DailyQuestData& goals = player.Get<DailyQuestData>();
	isPaid(goals.ClaimAll(goals.dailyQuestList));
	isPaid(goals.ClaimAll(goals.weeklyQuestList));
	isPaid(player.Get<RepectMissionManager>().Claim());
	ArchivementData& steps = player.Get<ArchivementData>();
	for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
		for (const eArchivementLadder ladder : {eArchivementLadder::StageClear, eArchivementLadder::DragonKill})
			while (isPaid(steps.Claim(ladder, eStageMode(region.value)))) {
			}
}

// A new highest stage sets the count of minutes back to 0. If stage 40 is the last news, the
// rebirth is first tried 30 minutes later. When it is refused the count stays, so it is tried
// again each minute.
void LongRun::RebirthWhenStuck() {
	const eStageMode region = GameState::Current().stageMode;
	UserData& player = *DataManager::Instance().userData;
	const int32_t stage = player.GetCurrentMaxStage(region);
	minutesWithoutNews = stage > highestStage ? 0 : minutesWithoutNews + 1;
	highestStage = std::max(highestStage, stage);
	if (minutesWithoutNews < 30 || !player.Get<RebirthManager>().DoRebirth(eRebirthPayment::Free, region))
		return;
	rebirths++;
	// The highest stage starts at 0 again, or the lower stages after a rebirth would not count as
	// news.
	highestStage = minutesWithoutNews = 0;
}

// Everybody in turn, as long as silver and rebirth points last.
void LongRun::LevelUpHeroes() const {
	// Each hero gets one level of each kind per round, which spreads the means evenly. The loop
	// ends after a round in which nobody could buy anything.
	for (bool bought = true; bought;) {
		bought = false;
		for (UserCharacterInfo& hero : DataManager::Instance().userData->Get<UserCharacterData>().characterList) {
			if (!hero.purchased || !hero.IsInFormation(0))
				continue;
			// Both purchases are tried for each hero, as |= does not skip its right side once
			// something was bought.
			bought |= hero.BuyLevels(1) == eOutcome::Done;
			bought |= hero.BuyReinforceLevels(1) == eOutcome::Done;
		}
	}
}

// The game's figures are the same in each run with the same chance and an empty data folder. The machine's are not, so
// they go another way.
void LongRun::PrintHour(double hour) {
	// The counters run on from the start of the run, while the frame times at the end are those
	// since the last report.
	const GameState& state = GameState::Current();
	const UserData& player = *DataManager::Instance().userData;
	fputs(Format("{0:F2} h: {1} {2} (highest {3}), gold {4}, stones of the day {5}, saves {6} ({7} failed), requests "
	             "{8}, objects {9}\n",
	             hour, EnumName(state.stageMode), state.stage, player.GetRealMaxStage(state.stageMode),
	             player.GetAssetAmount(eAssetType::Gold), CountStones(), saved, failed, Http::SentRequests(),
	             CountNodes(*Game::Current().Root()))
	          .c_str(),
	      stdout);
	fputs(Format("        silver {0}, rebirths {1}, rebirth points {2}, claims {3}\n",
	             player.GetAssetAmount(eAssetType::Silver), rebirths, player.GetAssetAmount(eAssetType::RebirthPoint),
	             claims)
	          .c_str(),
	      stdout);
	const UserVillageData& village = player.Get<UserVillageData>();
	int32_t ingots = 0;
	for (const MineItemInfo& stack : village.GetMineItemList())
		ingots += stack.IsRefined() ? stack.count : 0;
	fputs(Format("        ingots {0}, soul {1}\n", ingots, village.GetSoulCount()).c_str(), stdout);
	// Flushed before the machine's figures go to stderr, so that both outputs keep their order on
	// a shared terminal.
	fflush(stdout);
	// Sorting puts the median in the middle and the longest frame at the end. That needs at least
	// one frame, which the minute before each report provides.
	std::sort(frames.begin(), frames.end());
	fprintf(stderr, "        %.0f MB, frames of %.3f ms, the longest %.1f ms\n", GetMegabytes(),
	        double(frames[frames.size() / 2]), double(frames.back()));
	frames.clear();
}

// Sends the request and runs the game second by second until the reply is there. The callback
// shares ownership of the answer, so a reply that comes after the exception still has somewhere to
// go. A failed reply leaves the answer unset, and the wait goes on to its limit.
std::string LongRun::Ask(eServerAPIType api) const {
	const auto answer = std::make_shared<std::optional<std::string>>();
	Link::Send(api, {}, [answer](const WWWResult& reply) {
		if (reply)
			*answer = reply.data;
	});
	for (float waited = 0; !*answer && waited < patience; waited++)
		Game::Current().Run(1);
	if (!*answer)
		throw std::runtime_error("the server does not answer " + std::string(EnumName(api)));
	return **answer;
}

// As the next start would have it.
void LongRun::QuitAndCompare() const {
	// The order matters: the game's data is described only after quitting, so that the text also
	// has what changed until then, and the server is asked last.
	Game& game = Game::Current();
	game.Quit();
	for (float waited = 0; !game.Ended() && waited < patience; waited++)
		game.Run(1);
	const std::string had = Describe(*DataManager::Instance().userData);
	UnitManager::Instance().DestroyAll();

	// Tickets, missions, offers and what absences brought.
	const auto list = Util::Deserialize<SafeList<ServerPrefabInfoClass>>(Ask(eServerAPIType::GetServerPrefabData));
	// Only entries of the string type are compared, each with what the game holds under the same
	// key.
	for (const ServerPrefabInfoClass& entry : list.value())
		if (entry.serverPrefabType == eServerPrefabType::eString && ServerPrefabData::GetString(entry.key) != entry.v)
			throw std::runtime_error("the server has another " + entry.key + " than the game");
	// A separate object takes the save, so the game's own data is not what gets filled.
	UserData loaded;
	loaded.JsonToData(Util::Deserialize<SaveDataClass>(Ask(eServerAPIType::LoadUserData)).value());
	if (const std::string kept = Describe(loaded); kept != had)
		throw std::runtime_error("the save differs from the game: " + FirstDifference(had, kept));
	puts("The server has everything that the player had.");
}
