/*
 * Plays many short lives of the game with random actions, lost replies and kills, and checks after
 * each start that nothing the server confirmed is gone. The TestLink plays the server and outlives
 * every Game, so each life loads what the lives before it managed to store. The sum of the quest
 * levels is kept in three places that are saved in different ways, and all three must agree after
 * every load. The seed is fixed, so a failure can be repeated.
 */
#include "data/data_manager.h"
#include "data/kept_record.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/random.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

namespace {

using Fate = TestLink::Fate;

struct Quest {
	int32_t id = 0;
	int32_t level = 1;
	FIELDS(Quest, AsBi(id), level)
};

// Saved entry by entry.
class Quests : public SavePart {
public:
	using SavePart::SavePart;

	std::array<Quest, 5> list{{{0}, {1}, {2}, {3}, {4}}};

protected:
	std::string Write() override {
		return Entries(list, [](const Quest& quest) { return quest.id; });
	}
	void Read(const std::string& text) override {
		TakeEntries<0>(Util::Deserialize<SafeList<Quest>>(text).value(), [&](const Quest& quest) {
			list.at(size_t(quest.id)) = quest;
			return quest.id;
		});
	}
};

// Saved as a whole.
class Fame : public SavePart {
public:
	using SavePart::SavePart;

	struct Record {
		int32_t points = 0;
		FIELDS(Record, points)
	} record;

protected:
	std::string Write() override { return Whole(record); }
	void Read(const std::string& text) override { record = Util::Deserialize<Record>(text).value(); }
};

// How many levels there are, once more: in the list, where marks of goods lie.
struct Mark {
	// Five quests at level 1 make 5, so a new player already agrees with the list.
	int32_t levels = 5;
	FIELDS(Mark, levels)
};

struct State {
	std::array<int32_t, 5> levels;
	int32_t points;
	int64_t gold;
	bool operator==(const State&) const = default;
};

State Now() {
	const UserData& player = MyPlayer();
	State state{{}, player.Get<Fame>().record.points, player.userSaveData.asset[1]};
	for (size_t i = 0; i < state.levels.size(); i++)
		state.levels[i] = player.Get<Quests>().list[i].level;
	return state;
}

// Plays, saves and loses replies at random, and is killed between any two of them.
TEST(SaveRoad, WhatTheServerConfirmedSurvivesEveryKill) {
	// The parts are registered before the first Game and stay so through all lives, since every
	// player loaded later needs them.
	const RegisterPart<Quests> quests(5);
	const RegisterPart<Fame> fame(9);
	std::optional<Game> game(std::in_place);
	std::optional<KeptRecord<Mark>> mark;
	TestLink link;
	Random chance(7);
	const auto start = [&] {
		// The record goes before the game it was made in, and both are gone before the next game
		// starts, as after a kill.
		mark.reset();
		game.reset();
		game.emplace();
		link.Connect();
		DataManager::Instance().Init();
		ServerPrefabData::Instance().Init();
		link.AnswerAll();
		ASSERT_EQ(DataManager::Instance().initLoadUserDataResult, eLoadingDataResult::Done);
		mark.emplace("Mark").Load();
		const State loaded = Now();
		const int32_t levels = std::accumulate(loaded.levels.begin(), loaded.levels.end(), 0);
		ASSERT_EQ((*mark)->levels, levels);
		ASSERT_EQ(ServerPrefabData::GetInt("Levels", 5), levels);
	};

	// Starts at zero, so the first life has nothing to lose.
	State confirmed{};
	for (int life = 0; life < 60; life++) {
		SCOPED_TRACE(life);
		// An ASSERT inside start leaves only the lambda, so the test has to check for it here to
		// stop as well.
		ASSERT_NO_FATAL_FAILURE(start());
		DataManager& manager = DataManager::Instance();
		SetGameRunning();
		LinkState::Current().saveTimeDelay = 1;

		const State loaded = Now();
		// More than the confirmed state is allowed, because the server may have stored a save
		// whose reply was lost. Points are left out, as they also go down.
		for (size_t i = 0; i < loaded.levels.size(); i++)
			ASSERT_GE(loaded.levels[i], confirmed.levels[i]);
		ASSERT_GE(loaded.gold, confirmed.gold);

		std::deque<State> onTheWay;
		for (int step = chance.Range(0, 60); step > 0; step--) {
			UserData& player = *manager.userData;
			switch (chance.Range(0, 6)) {
			case 0:
				// The level, the gold and both other counts rise in one step. A save that split
				// them would show up as unequal sums at the next start.
				player.Get<Quests>().list[size_t(chance.Range(0, 5))].level++;
				player.userSaveData.asset[1]++;
				ServerPrefabData::SetIntWithGoods("Levels", ++(*mark)->levels);
				break;
			case 1:
				player.Get<Fame>().record.points = chance.Range(0, 2);
				// With 0 and 1 as the only values, points often return to an earlier state while a
				// save is on its way.
				break;
			case 2:
				manager.ForceSaveData(true, false, true);
				game->Step(0.5f);
				break;
			case 3:
				ServerPrefabData::SetInt("Option", chance.Range(0, 9)); // the list goes out, also between two saves
				break;
			default:
				if (link.waiting.empty())
					break;
				// Read before the answer, which may take this request off the queue.
				const eServerAPIType api = link.waiting.front().api;
				const bool isSave = api == eServerAPIType::SaveUserData;
				const bool isAnswered = chance.Range(0, 3) > 0;
				const size_t before = link.waiting.size();
				link.Answer(isAnswered ? Fate::Answered : Fate(chance.Range(1, 3)));
				if (isSave) {
					// Replies come in the order of sending, so the oldest state is the one
					// confirmed. It leaves the queue even if the reply is lost.
					if (isAnswered)
						confirmed = onTheWay.front();
					onTheWay.pop_front();
				} else if (api == eServerAPIType::JustCheckConnect && link.waiting.size() == before) {
					onTheWay.push_back(Now());
				}
			}
		}

		// A last save that works brings the server to exactly this state, whatever was lost before.
		if (chance.Range(0, 2) == 0)
			continue;
		const Task<bool> quitting = manager.SaveForQuitting();
		// Quitting waits for replies, so the link must answer and the game must step until it is
		// done.
		while (!quitting.Done()) {
			link.AnswerAll();
			game->Step(0.1f);
		}
		confirmed = Now();
		ASSERT_NO_FATAL_FAILURE(start());
		// After a finished save the whole state must be equal, points included.
		ASSERT_EQ(Now(), confirmed);
	}
}

} // namespace
