/*
 * Checks the bookkeeping by which a SavePart decides what to send. ToJson writes the part into a
 * numbered bundle, and SetSavedData or SetFailedData later reports how that bundle fared. Until
 * the server is sure to have the present state, the part goes on writing it. Three small parts
 * cover the three ways to save: as a whole, entry by entry, and as a log whose entries are sent
 * and not read back. Further tests cover data that can't be read and the numbers under which parts
 * are registered.
 */
#include "data/save_part.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"

#include <gtest/gtest.h>

namespace {

// The fields are stored under their positions, so "0" is the id and "1" the level in the texts
// below.
struct Quest {
	int32_t id = 0;
	int32_t level = 1;
	FIELDS(Quest, id, level)
};

class Goods : public SavePart {
public:
	using SavePart::SavePart;

	std::vector<Quest> list;

protected:
	std::string Write() override { return Whole(list); }
	// Throws for ids above 100 to play an entry that is readable but unknown. TakeWhole sets such
	// an entry aside and writes it back with the rest.
	void Read(const std::string& text) override {
		TakeWhole(Util::Deserialize<SafeList<Quest>>(text).value(), [&](const Quest& quest) {
			if (quest.id > 100)
				throw std::runtime_error("unknown");
			list.push_back(quest);
		});
	}
};

class Quests : public SavePart {
public:
	using SavePart::SavePart;

	// The entry with id n lies at n - 1, and Read relies on that.
	std::vector<Quest> list{{1}, {2}, {3}};

protected:
	std::string Write() override {
		return Entries(list, [](const Quest& quest) { return quest.id; });
	}
	void Read(const std::string& text) override {
		// The 0 is the key under which the id is stored, so an entry can be told apart even when
		// its other fields are unreadable. The id that is returned says which entry the server
		// already has.
		TakeEntries<0>(Util::Deserialize<SafeList<Quest>>(text).value(), [&](const Quest& quest) {
			list.at(size_t(quest.id - 1)) = quest;
			return quest.id;
		});
	}
};

class Diary : public SavePart {
public:
	using SavePart::SavePart;

	void Add(int32_t id) { AddToLog(Quest{id}); }

protected:
	std::string Write() override { return LogEntries(); }
	void Read(const std::string&) override {}
};

struct SavePartTest : testing::Test {
	// Printing is set for the whole program, so the destructor has to turn it on again for later
	// tests.
	SavePartTest() { Log::SetPrinting(false); }
	~SavePartTest() override { Log::SetPrinting(true); }

	Game game;
	UserData player;
};

TEST_F(SavePartTest, WritesWhatTheServerLacksUntilItHasIt) {
	Goods goods(player);
	goods.SetData(R"([{"0":1,"1":1}])");
	goods.SetLoadedData();
	EXPECT_EQ(goods.ToJson(1), "");

	goods.list[0].level = 2;
	const std::string changed = R"([{"0":1,"1":2}])";
	EXPECT_EQ(goods.ToJson(2), changed);
	goods.SetFailedData(2);
	EXPECT_EQ(goods.ToJson(3), changed);

	// While bundle 3 is on its way the part changes back, yet the server may have stored the other state by now.
	goods.list[0].level = 1;
	// Level 1 is what was loaded, but bundle 3 with level 2 is unanswered, so level 1 must be sent
	// again.
	EXPECT_EQ(goods.ToJson(4), R"([{"0":1,"1":1}])");
	goods.SetSavedData(3);
	EXPECT_NE(goods.ToJson(5), "");
	goods.SetSavedData(4);
	EXPECT_NE(goods.ToJson(6), "") << "bundle 5 is unanswered";
	// Bundle 5 was never answered, but the later bundle 6 held the whole state and settles it.
	goods.SetSavedData(6);
	EXPECT_EQ(goods.ToJson(7), "");

	// A change after writing stays unsaved.
	goods.list[0].level = 5;
	EXPECT_NE(goods.ToJson(8), "");
	goods.list[0].level = 6;
	// Bundle 8 carried level 5, so its success says nothing about level 6.
	goods.SetSavedData(8);
	EXPECT_EQ(goods.ToJson(9), R"([{"0":1,"1":6}])");
}

TEST_F(SavePartTest, WritesOnlyTheEntriesThatChanged) {
	Quests quests(player);
	quests.SetData(R"([{"0":1,"1":4},{"0":3,"1":1}])");
	quests.SetLoadedData();
	EXPECT_EQ(quests.ToJson(1), R"([{"0":2,"1":1}])") << "the server never heard of the second";
	quests.list[2].level = 9;
	EXPECT_EQ(quests.ToJson(2), R"([{"0":2,"1":1},{"0":3,"1":9}])");
	quests.SetSavedData(1);
	quests.SetFailedData(2);
	// The third entry is back at its loaded level, but the failed bundle 2 may have stored level 9
	// all the same, so it is written once more.
	quests.list[2].level = 1;
	EXPECT_EQ(quests.ToJson(3), R"([{"0":2,"1":1},{"0":3,"1":1}])");
	quests.SetSavedData(3);
	EXPECT_EQ(quests.ToJson(4), "");
}

TEST_F(SavePartTest, EachLogEntryArrivesOnce) {
	Diary diary(player);
	EXPECT_EQ(diary.ToJson(1), "");
	diary.Add(1);
	EXPECT_EQ(diary.ToJson(2), R"([{"0":1,"1":1}])");
	diary.Add(2);
	// Entry 1 is still on its way in bundle 2, so it is not repeated here. It comes back when that
	// bundle fails.
	EXPECT_EQ(diary.ToJson(3), R"([{"0":2,"1":1}])");
	diary.SetFailedData(2);
	diary.SetSavedData(3);
	EXPECT_EQ(diary.ToJson(4), R"([{"0":1,"1":1}])");
	diary.SetSavedData(4);
	EXPECT_EQ(diary.ToJson(5), "");

	diary.Add(3);
	diary.ToJson(6);
	// For a log a later success doesn't settle an earlier bundle, since each bundle holds
	// different entries. Entry 3 went out in bundle 6 alone and has to be sent again.
	diary.SetSavedData(7);
	EXPECT_EQ(diary.ToJson(8), R"([{"0":3,"1":1}])") << "bundle 6 never had an answer";
}

TEST_F(SavePartTest, NeverLoadedCountsAsUnsaved) {
	EXPECT_EQ(Goods(player).ToJson(1), "[]");
	EXPECT_NE(Quests(player).ToJson(1), "");

	Goods empty(player);
	// An empty text counts as nothing stored, so the empty list is still written.
	empty.SetData("");
	empty.SetLoadedData();
	EXPECT_EQ(empty.ToJson(1), "[]");
}

TEST_F(SavePartTest, KeepsWhatItCannotUse) {
	int reports = 0;
	const int listener = Log::Listen([&](const Log::Line&) { reports++; });

	Goods goods(player);
	// The first entry is refused by Read and the last has no number as its id. Its text holds a
	// comma, a bracket and a quote, which must not be taken for the end of the entry.
	goods.SetData(R"([{"0":500,"1":7},{"0":1,"1":1},{"0":"x,]\""}])");
	goods.SetLoadedData();
	EXPECT_EQ(goods.list.size(), 1u);
	EXPECT_EQ(goods.ToJson(1), "");
	goods.list.clear();
	EXPECT_EQ(goods.ToJson(2), R"([{"0":"x,]\""},{"0":500,"1":7}])");
	goods.SetSavedData(2);
	goods.Keep(R"({"0":501})");
	EXPECT_NE(goods.ToJson(3), "");

	Quests quests(player);
	// The first entry still shows its id 2, though its level can't be read. Writing the default
	// for that id would overwrite what is stored.
	quests.SetData(R"([{"0":{"o":"2"},"1":"much"},null])");
	quests.SetLoadedData();
	EXPECT_EQ(quests.ToJson(1), R"([{"0":1,"1":1},{"0":3,"1":1}])") << "nothing may take the place of the second";
	EXPECT_EQ(reports, 3) << "one for each kind of fault";

	// Here the text as a whole is no list. The part then writes nothing, so the stored text stays
	// as it is.
	for (const char* text : {"{}", "[", "[1,]", "[{\"0\":1}", "{\"0\":[}]", "\"", "nonsense"}) {
		Goods broken(player);
		broken.SetData(text);
		broken.SetLoadedData();
		EXPECT_TRUE(broken.IsUnreadable()) << text;
		EXPECT_EQ(broken.ToJson(1), "") << text;
	}
	// The listener refers to a local variable, so it has to go before the test ends.
	Log::Unlisten(listener);
}

TEST(RegisterPart, RefusesANumberThatIsUnknownOrTaken) {
	// Numbers index the parts of SaveDataClass, so its size is the first number that doesn't
	// exist.
	const int unknown = int(SaveDataClass().parts.size());
	EXPECT_THROW(RegisterPart<Goods> part(unknown), std::logic_error);
	const RegisterPart<Quests> quests(6);
	EXPECT_THROW(RegisterPart<Goods> part(6), std::logic_error);
	Game game;
	EXPECT_EQ(UserData().Find<Goods>(), nullptr);
}

} // namespace
