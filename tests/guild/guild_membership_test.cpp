/*
 * Checks how a player joins, founds, leads and leaves a guild, against a TestLink that holds
 * requests until the test answers them or loses the answer. Each call first checks the rules on
 * the player's side and returns a refusal at once; otherwise the verdict comes later through the
 * callback answer, which stores it in told. End joins the two ways into one result. What the
 * player knows of his guild lies in guild, and the tests compare it after answered, refused and
 * lost requests.
 */
#include "guild/guild_membership.h"

#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

using enum eServerAPIType;
using enum eOutcome;
using Fate = TestLink::Fate;

namespace {

struct MembershipTest : PlayerTest {
	MembershipTest() {
		// Just enough for joining: the tests show that 199 is refused. The jewels cover the 20,000
		// of one founding, and the time is exactly as long ago as the wait between two guilds
		// lasts.
		Record(eStageMode::Forest) = 200;
		Asset(eAssetType::Jewel) = 25'000;
		guild.guildInfo.joinOrCreateTime = "2030-01-01 17:04:05"; // ten hours ago
		// Whenever the guild is asked for, guild 7 comes back with the player as its master, also
		// after a founding.
		link.replies = {{RequestGuildInfo, GuildOf(7)},
		                {RequestGuildResearchInfo, "{}"},
		                {CheckGuildName, "0"},
		                {CreateGuild, ""},
		                {ChangeGuild, ""},
		                {RequestLeaveGuild, ""},
		                {RequestSetGuildMaster, ""},
		                {RequestGuildArmy, "{}"}};
	}

	// The player is the master, and others are there.
	static std::string GuildOf(int32_t number, int32_t others = 2) {
		UserGuildInfoClass info;
		info.guildNo = number;
		info.guildMasterServer = Util::GetMainServerNo();
		info.guildMasterNo = Util::GetUserNo();
		// Number 0 is the player; the others are on server 1 with the numbers 101, 102 and so on,
		// which is why other is {1, 101}.
		for (int32_t i = 0; i <= others; i++) {
			GuildUserInfo& member = info.guildMemerList.emplace_back();
			member.index = i;
			member.userServer = i == 0 ? info.guildMasterServer : 1;
			member.userNo = i == 0 ? info.guildMasterNo : 100 + i;
		}
		return Util::Serialize(info);
	}
	void Enter(int32_t others = 2) {
		// Puts the player straight into the guild, without a join, and then answers the requests
		// that follow from it.
		guild.UpdateGuildInfo({Util::Deserialize<UserGuildInfoClass>(GuildOf(7, others)).value()});
		link.AnswerAll();
	}

	// How it ends, once the server has answered.
	eOutcome End(const Outcome& begun, Fate fate = Fate::Answered) {
		if (!begun)
			return begun.kind;
		// The chosen fate meets the first waiting request only; what follows from it is answered
		// normally.
		link.Answer(fate);
		link.AnswerAll();
		return told;
	}
	RequestCreateGuildClass Wanted() const { return {{}, "Ironwood", "Daily raids", 9}; }

	TestLink link;
	UserGuildData& guild = player.Get<UserGuildData>();
	GuildMembership& membership = player.Get<GuildMembership>();
	eOutcome told = NotNow;
	const GuildMembership::Answer answer = [this](const Outcome& outcome) { told = outcome.kind; };
	const PlayerKey other{1, 101};
};

} // namespace

TEST_F(MembershipTest, OneJoinsAtOnceOrAsks) {
	for (const char* refusal : {R"({"1":2})", R"({"1":3})", R"({"1":-1})"}) {
		link.replies[RequestGuildJoin] = refusal;
		EXPECT_EQ(End(membership.Join(7, answer)), NotOffered) << refusal;
		EXPECT_FALSE(guild.IsJoinedGuild());
	}
	// The answer 1 means that the player has asked to be let in: the call succeeds, but there is
	// no guild yet. The 0 further down lets him in at once.
	link.replies[RequestGuildJoin] = R"({"1":1})";
	EXPECT_EQ(End(membership.Join(7, answer)), Done);
	EXPECT_FALSE(guild.IsJoinedGuild());
	// A lost answer counts as a failure, since the player can't know whether he was let in.
	EXPECT_EQ(End(membership.Join(7, answer), Fate::Lost), NotOffered);
	link.replies[RequestGuildJoin] = R"({"1":0})";
	EXPECT_EQ(End(membership.Join(7, answer)), Done);
	EXPECT_TRUE(guild.IsJoinedGuild());
	EXPECT_EQ(membership.Join(8, answer).kind, NotOffered) << "one guild is enough";
}

TEST_F(MembershipTest, NotEverybodyMayJoin) {
	Record(eStageMode::Forest) = 199;
	EXPECT_EQ(membership.MayJoin().kind, StageLocked);
	Record(eStageMode::Forest) = 200;
	EXPECT_EQ(membership.MayJoin().kind, Done);
	// One second short of the ten hours.
	guild.guildInfo.joinOrCreateTime = "2030-01-01 17:04:06";
	EXPECT_EQ(membership.MayJoin().kind, NotNow);
	// All rules are met here, but the link does not take the request, so the refusal comes from
	// Join itself and not through answer.
	link.refuses = true;
	guild.guildInfo.joinOrCreateTime = {};
	Wait(40'000);
	guild.guildInfo.joinOrCreateTime = "2030-01-01 17:04:05";
	EXPECT_EQ(membership.Join(7, answer).kind, NoNetwork);
}

TEST_F(MembershipTest, AFoundingCostsJewelsOnlyWhenItSucceeds) {
	struct Refused {
		const char* name;
		const char* welcome;
		int32_t mark;
		const char* left; // of the name
	};
	// One broken rule in each: a space in the name, a name too short, too long or with a forbidden
	// sign, a welcome too short, and a mark below and above its range.
	for (const Refused& refused : {Refused{"Iron wood", "Daily raids", 9, "Ironwood"},
	                               {"I", "Daily raids", 9, "I"},
	                               {"Ironwoodironwood", "Daily raids", 9, "Ironwoodironwood"},
	                               {"Iron%", "Daily raids", 9, "Iron%"},
	                               {"Ironwood", "D", 9, "Ironwood"},
	                               {"Ironwood", "Daily raids", 0, "Ironwood"},
	                               {"Ironwood", "Daily raids", 50, "Ironwood"}}) {
		RequestCreateGuildClass wanted{{}, refused.name, refused.welcome, refused.mark};
		EXPECT_EQ(membership.Found(wanted, answer).kind, NotOffered) << refused.name;
		// Found changes the request it is given: the space is taken out of the name, so the player
		// can confirm what is left. The other names stay as they are.
		EXPECT_EQ(wanted.guildName, refused.left);
	}
	// All of these were refused before anything went to the server.
	EXPECT_TRUE(link.sent.empty());
	int64_t& jewels = Asset(eAssetType::Jewel);
	RequestCreateGuildClass wanted = Wanted();
	link.replies[CheckGuildName] = "1";
	EXPECT_EQ(End(membership.Found(wanted, answer)), NotOffered) << "somebody has the name";
	link.replies[CheckGuildName] = "0";
	// One jewel short of the price.
	jewels = 19'999;
	EXPECT_EQ(membership.Found(wanted, answer).kind, NotEnoughAsset);
	jewels = 25'000;
	ASSERT_TRUE(membership.Found(wanted, answer));
	// A founding takes two requests. This answers the check of the name, and the next loses the
	// answer to the creation, so no jewels may be taken.
	link.Answer();
	link.Answer(Fate::Lost);
	EXPECT_EQ(told, NotOffered);
	EXPECT_EQ(jewels, 25'000);
	EXPECT_EQ(End(membership.Found(wanted, answer)), Done);
	EXPECT_EQ(jewels, 5'000);
	EXPECT_TRUE(guild.IsImMaster());
}

TEST_F(MembershipTest, AFoundingThatCannotBePaidAnyMoreIsNone) {
	RequestCreateGuildClass wanted = Wanted();
	ASSERT_TRUE(membership.Found(wanted, answer));
	link.Answer();
	// The creation is on its way now. The number is kept to show that the refusal below moves it
	// on by one.
	const int64_t number = link.client.number;
	// The jewels were enough at the start but are gone when the answer comes. Then nothing is
	// taken and the guild isn't entered, although the server said yes.
	Asset(eAssetType::Jewel) = 19'999;
	Log::SetPrinting(false);
	link.Answer();
	EXPECT_EQ(told, NotEnoughAsset);
	EXPECT_EQ(Asset(eAssetType::Jewel), 19'999);
	EXPECT_FALSE(guild.IsJoinedGuild());
	EXPECT_EQ(link.client.number, number + 1) << "as after a lost answer: the server takes the guild back";
}

// The server has the guild and the jewels: a lost answer must not hide it until the next start.
TEST_F(MembershipTest, AFoundedGuildIsAskedForUntilItComes) {
	RequestCreateGuildClass wanted = Wanted();
	ASSERT_TRUE(membership.Found(wanted, answer));
	link.Answer();
	link.Answer();
	// The name and the creation were answered; this loses the data of the new guild. The founding
	// is still Done, because it was paid and the server has it.
	link.Answer(Fate::Lost);
	EXPECT_EQ(told, Done);
	EXPECT_FALSE(guild.IsJoinedGuild());
	// Time enough for the guild to be asked for again.
	Run(12);
	link.AnswerAll();
	EXPECT_TRUE(guild.IsJoinedGuild());
}

TEST_F(MembershipTest, TheMasterLeadsTheGuild) {
	EXPECT_EQ(membership.Remove(other, answer).kind, NotOffered) << "there is no guild";
	Enter();
	RequestChangeGuildClass wanted;
	wanted.guildWelcome = "Daily raids";
	wanted.guildMark = 12;
	// Without an answer the own copy keeps its old mark; the next call changes it once the server
	// has agreed.
	EXPECT_EQ(End(membership.Change(wanted, answer), Fate::Lost), NotOffered);
	EXPECT_EQ(guild.guildInfo.guildMark, 0);
	EXPECT_EQ(End(membership.Change(wanted, answer)), Done);
	EXPECT_EQ(guild.guildInfo.guildMark, 12);
	wanted.guildMessage = std::string(501, 'a');
	EXPECT_EQ(membership.Change(wanted, answer).kind, NotOffered);

	EXPECT_EQ(End(membership.Remove(other, answer)), Done);
	// The player and two others were there, and one of the others is removed.
	EXPECT_EQ(guild.guildInfo.guildMemerList.size(), 2u);
	const PlayerKey next{1, 102};
	// From here on the player is an ordinary member, so removing, handing over, changing and
	// deciding are refused at once.
	EXPECT_EQ(End(membership.HandOver(next, answer)), Done);
	EXPECT_FALSE(guild.IsImMaster());
	for (const Outcome& refused : {membership.Remove(next, answer), membership.HandOver(next, answer),
	                               membership.Change(wanted, answer), membership.Decide(other, true, answer)})
		EXPECT_EQ(refused.kind, NotOffered);
	EXPECT_EQ(End(membership.Leave(answer)), Done);
	EXPECT_FALSE(guild.IsJoinedGuild());
	// Leaving starts the wait for the next guild.
	EXPECT_EQ(membership.MayJoin().kind, NotNow);
}

TEST_F(MembershipTest, AFullGuildTakesNobodyIn) {
	// With the player these are 20 members, which is the limit.
	Enter(19);
	EXPECT_EQ(membership.Decide({1, 500}, true, answer).kind, AtMaximum);
	link.replies[RequestGuildRequestJoinDecision] = R"({"1":1})";
	// Turning somebody away needs no free place, so a full guild can still do it.
	EXPECT_EQ(End(membership.Decide({1, 500}, false, answer)), Done);
	// With these answers the server did not carry out the decision, and the player must not be
	// told that it did.
	for (const char* refusal : {R"({"1":2})", R"({"1":3})"}) {
		link.replies[RequestGuildRequestJoinDecision] = refusal;
		EXPECT_EQ(End(membership.Decide({1, 500}, false, answer)), NotOffered) << refusal;
	}
}
