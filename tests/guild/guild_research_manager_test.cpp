/*
 * Drives the raising, starting, stopping and completing of guild research against a link whose
 * answers the test queues. A call first returns an immediate outcome, which may already be a
 * refusal; if it was sent, the final outcome arrives through the shared callback once the link
 * answers. Enter() must come before anything that needs a guild, and Reply() before the call whose
 * answer it sets. The tests then compare the outcome with the guild's points, levels and running
 * research.
 */
#include "guild/guild_research_manager.h"

#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

#include <algorithm>

using enum eServerAPIType;
using enum eOutcome;
using Fate = TestLink::Fate;

namespace {

constexpr auto vault = eMasterResearchType::StoreFreeGoldAmountIncrease;
constexpr auto shield = eUserResearchType::StageDefence;
constexpr auto cloak = eUserResearchType::StageMDefence;

struct ResearchTest : PlayerTest {
	// Makes the player a member of guild 7. For an ordinary member the master's number is the
	// player's own plus one, so the two can't match. The last lines answer what entering the guild
	// has asked for and leave harmless answers queued for later confirmations and aborts.
	void Enter(bool asMaster = true, int32_t points = 10'000) {
		UserGuildInfo info;
		info.guildNo = 7;
		info.guildMasterServer = Util::GetMainServerNo();
		info.guildMasterNo = Util::GetUserNo() + (asMaster ? 0 : 1);
		info.guildPoint = points;
		guild.UpdateGuildInfo(info);
		link.replies = {{RequestGuildResearchInfo, "{}"},
		                {RequestGuildArmy, "{}"},
		                {SetComfirmedResearch, ""},
		                {RequestGuildResearchAbort, ""}};
		link.AnswerAll();
	}
	void Reply(eResultLevelUpResult result, int32_t points = 0) {
		link.replies[RequestGuildResearchLevelUp] =
		    Util::Serialize(GuildResearchLevelUpResultClass{result, points, Util::Now()});
	}
	// Gives the final outcome of a call. One refused at once has nothing in flight, so its own
	// kind is returned. Otherwise the first answer gets the wanted fate, and AnswerAll() then
	// serves the requests that follow from it. Resetting the stored outcome first keeps the result
	// of an earlier call from passing for this one.
	eOutcome End(const Outcome& begun, Fate fate = Fate::Answered) {
		if (!begun)
			return begun.kind;
		told = NotReached;
		link.Answer(fate);
		link.AnswerAll();
		return told;
	}
	UserGuildUserResearchInfo& Own(eUserResearchType type) { return *guild.userResearchList.at(size_t(type)); }

	TestLink link;
	UserGuildData& guild = player.Get<UserGuildData>();
	GuildResearchManager& researches = player.Get<GuildResearchManager>();
	eOutcome told = NotReached;
	const GuildResearchManager::Answer answer = [this](const Outcome& outcome) { told = outcome.kind; };
};

} // namespace

TEST_F(ResearchTest, OnlyTheMasterSpendsTheGuildsPoints) {
	EXPECT_EQ(researches.Raise(vault, answer).kind, NotOffered) << "there is no guild";
	Enter(false);
	EXPECT_EQ(researches.Raise(vault, answer).kind, NotOffered);
	Enter(true, 0);
	EXPECT_EQ(researches.Raise(vault, answer).kind, NotEnoughAsset);
	// The guild has no points here either, so NotReached shows that the missing earlier research
	// is reported before the price.
	EXPECT_EQ(researches.Raise(eMasterResearchType::AutoExtractNeedGoldDecrease, answer).kind, NotReached);
	EXPECT_EQ(std::ranges::count(link.sent, RequestGuildResearchLevelUp), 0);
}

TEST_F(ResearchTest, WhatTheServerRefusesRaisesNothing) {
	Enter();
	const UserGuildMasterResearchInfo& research = *guild.masterResearchList[size_t(vault)];
	EXPECT_EQ(End(researches.Raise(vault, answer), Fate::Lost), NotNow);
	EXPECT_EQ(guild.guildInfo.guildPoint, 10'000);
	// The raw value 3 must end like Error: nothing is raised and the points stay as they were.
	for (const auto refusal : {eResultLevelUpResult::Error, eResultLevelUpResult(3)}) {
		Reply(refusal);
		EXPECT_EQ(End(researches.Raise(vault, answer)), NotNow);
		EXPECT_EQ(guild.guildInfo.guildPoint, 10'000);
	}
	// Even a refusal carries the guild's current points, and they replace the local 10,000. The
	// same holds for success below: 8,500 is the number from the answer, not a local subtraction.
	Reply(eResultLevelUpResult::NotEnoughGuildPoint, 9'000);
	EXPECT_EQ(End(researches.Raise(vault, answer)), NotEnoughAsset);
	EXPECT_EQ(guild.guildInfo.guildPoint, 9'000) << "others have spent them";
	EXPECT_EQ(research.level, 0);
	Reply(eResultLevelUpResult::Ok, 8'500);
	EXPECT_EQ(End(researches.Raise(vault, answer)), Done);
	EXPECT_EQ(research.level, 1);
	EXPECT_EQ(guild.guildInfo.guildPoint, 8'500);
	// SetLevel() stops at the highest level, so 1,000 is a simple way to get there.
	guild.masterResearchList[size_t(vault)]->SetLevel(1'000);
	EXPECT_EQ(researches.Raise(vault, answer).kind, AtMaximum);
	guild.masterResearchList[size_t(vault)]->SetLevel(1);
	// The link now takes no request, so the refusal comes back at once and the callback isn't
	// needed.
	link.refuses = true;
	EXPECT_EQ(researches.Raise(vault, answer).kind, NoNetwork);
}

TEST_F(ResearchTest, AMemberWorksOnOneResearchAtATime) {
	EXPECT_EQ(researches.Start(shield, answer).kind, NotOffered) << "there is no guild";
	Enter(false);
	// An ordinary member may start research, unlike raising the master's kind, but this one needs
	// another before it.
	EXPECT_EQ(researches.Start(cloak, answer).kind, NotReached);
	EXPECT_EQ(researches.Stop(shield, answer).kind, NotOffered) << "nothing runs";
	EXPECT_EQ(End(researches.Start(shield, answer), Fate::Lost), NotNow);
	EXPECT_FALSE(guild.ResearchingNow());

	int confirmed = 0;
	// Connected after the lost attempt, so the count of one belongs to the successful start alone.
	researches.confirmed.Connect(&player, [&confirmed] { confirmed++; });
	Reply(eResultLevelUpResult::Ok);
	EXPECT_EQ(End(researches.Start(shield, answer)), Done);
	EXPECT_EQ(confirmed, 1) << "who begins the next one knows that the last is complete";
	EXPECT_TRUE(Own(shield).IsResearchingNow());
	EXPECT_EQ(researches.Start(shield, answer).kind, NotNow);

	// A lost answer changes nothing locally: the research runs on until the server has confirmed
	// the stop.
	EXPECT_EQ(End(researches.Stop(shield, answer), Fate::Lost), NotNow);
	EXPECT_TRUE(Own(shield).IsResearchingNow());
	EXPECT_EQ(End(researches.Stop(shield, answer)), Done);
	EXPECT_FALSE(guild.ResearchingNow());
	EXPECT_EQ(Own(shield).exp, 0) << "the hours are lost";
}

TEST_F(ResearchTest, TheServerTellsWhatIsComplete) {
	int completed = 0;
	researches.completed.Connect(&player, [&completed] { completed++; });
	researches.CheckMyResearch();
	EXPECT_TRUE(link.sent.empty()) << "there is no guild";
	Enter();
	Reply(eResultLevelUpResult::Ok);
	ASSERT_EQ(End(researches.Start(shield, answer)), Done);
	// The clock isn't moved in this test. The number in the answer decides: 0 leaves the research
	// running, 1 completes it, gives its experience and fires the signal.
	link.replies[CheckMyResearch] = Util::Serialize(RequestIntClass{0});
	researches.CheckMyResearch();
	link.AnswerAll();
	EXPECT_EQ(completed, 0);
	link.replies[CheckMyResearch] = Util::Serialize(RequestIntClass{1});
	researches.CheckMyResearch();
	link.AnswerAll();
	EXPECT_EQ(completed, 1);
	EXPECT_FALSE(guild.ResearchingNow());
	EXPECT_EQ(Own(shield).exp, UserGuildUserResearchInfo::expOfOne);
}
