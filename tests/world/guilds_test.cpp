#include "data/mail_record.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "foundation/names.h"
#include "guild/guild_battle_records.h"
#include "guild/guild_requests.h"
#include "modes/season_records.h"
#include "net/heartbeat_records.h"
#include "net/shared_requests.h"
#include "server/control.h"
#include "social/chat_requests.h"
#include "tests/world/world_test.h"

#include <set>

namespace {

struct WorldGuilds : WorldTest {
	WorldGuilds() { SaveAs(client, 600); }

	static RequestCreateGuildClass Founding(const std::string& name) {
		RequestCreateGuildClass request;
		request.guildName = name;
		request.guildWelcome = "Hello there";
		request.guildMark = 7;
		return request;
	}
	static int Found(TestClient& founder, const std::string& name) { return Send(founder, Founding(name)).status; }
	UserGuildInfoClass Info() { return Ask(RequestGuildInfoClass()); }
	UserSaveDataOrgClass Record() {
		const Bundle bundle = client.Load();
		return Util::Deserialize<UserSaveDataOrgClass>(bundle.at(0)).value();
	}
	void Save() { ASSERT_EQ(client.Save({{0, ""}}), 200); }
	std::vector<MailInfoClass> Mails() {
		auto mails = Util::Deserialize<std::vector<MailInfoClass>>(client.Call(eServerAPIType::CheckMail).text).value();
		client.Call(eServerAPIType::DeleteMail);
		Save();
		return mails;
	}
	eResultLevelUpResult Research(eResearchType kind, int32_t index) {
		RequestGuildResearchLevelUpClass request;
		request.researchType = kind;
		request.researchIndex = index;
		return Ask(request).result;
	}
};

// Of the people's guilds, in one language.
struct GuildTexts {
	std::vector<std::string> welcomes, messages;
	FIELDS(GuildTexts, KeysByName(), welcomes, messages)
};

} // namespace

TEST_F(WorldGuilds, APlayerFoundsOneAndOthersCome) {
	EXPECT_EQ(Info().guildNo, 0);
	EXPECT_EQ(client.Call(eServerAPIType::CheckGuildName, R"({"0":"MyGuild"})").text, "0");
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	EXPECT_EQ(client.Call(eServerAPIType::CheckGuildName, R"({"0":"myguild"})").text, "1");
	EXPECT_EQ(Found(client, "Another"), 403);
	Save();
	const UserGuildInfoClass founded = Info();
	EXPECT_EQ(founded.guildMasterNo, client.userNo);
	EXPECT_EQ(founded.guildPoint, 200);
	EXPECT_EQ(founded.battleTicketCount, 3);

	server.clock.Advance(600);
	UserGuildInfoClass info = Info();
	ASSERT_EQ(info.guildMemerList.size(), 3u);
	EXPECT_EQ(info.guildMemerList[0].userNo, client.userNo);
	EXPECT_EQ(Record().guildName, "MyGuild");
	EXPECT_EQ(Record().guildNo, founded.guildNo);
	for (const GuildUserInfo& member : info.guildMemerList) {
		EXPECT_FALSE(member.userNickName.empty());
		EXPECT_GE(member.realMaxClearStage, 200);
		EXPECT_GT(member.representationHeroID, 0);
	}

	EXPECT_EQ(Research(eResearchType::Master, 0), eResultLevelUpResult::Ok);
	EXPECT_EQ(Research(eResearchType::Master, 0), eResultLevelUpResult::NotEnoughGuildPoint);
	EXPECT_EQ(Research(eResearchType::Master, 1), eResultLevelUpResult::Error) << "the one before it comes first";
	EXPECT_EQ(Info().guildPoint, 0);

	for (int i = 0; i < 10; i++) {
		server.clock.Advance(day);
		client.Call(eServerAPIType::CheckConnect);
		info = Info();
	}
	EXPECT_GE(info.guildMemerList.size(), 12u);
	EXPECT_GT(info.guildExperience, 500);
	EXPECT_EQ(Ask(RequestGuildExperienceLogClass()).logList.size(), 50u);
	std::set<int32_t> here;
	for (const auto& member : Ask(RequestGuildAttendanceInfo()).attendance)
		if (member.isAttendance)
			here.insert(member.userNo);
	EXPECT_TRUE(here.contains(client.userNo));
	EXPECT_GE(here.size(), 3u);
}

TEST_F(WorldGuilds, WhatWasNotSavedNeverWas) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	EXPECT_EQ(Record().guildName, "");
	EXPECT_EQ(Info().guildNo, 0);
	EXPECT_EQ(client.Call(eServerAPIType::CheckGuildName, R"({"0":"MyGuild"})").text, "0");
	EXPECT_EQ(Found(client, "MyGuild"), 200) << "and no time has to pass";
}

TEST_F(WorldGuilds, ResearchIsPaidOnce) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	const auto isDone = [&] {
		return Util::Deserialize<RequestIntClass>(client.Call(eServerAPIType::CheckMyResearch).text)->i == 1;
	};
	EXPECT_EQ(Research(eResearchType::User, 1), eResultLevelUpResult::Error);
	EXPECT_EQ(Research(eResearchType::User, 0), eResultLevelUpResult::Ok);
	EXPECT_EQ(Research(eResearchType::User, 0), eResultLevelUpResult::Error);
	EXPECT_EQ(Ask(RequestGuildResearchInfoClass()).userResearchList.at(0).logList.size(), 1u);
	EXPECT_FALSE(isDone());
	server.clock.Advance(5 * hour);
	EXPECT_TRUE(isDone());
	EXPECT_FALSE(
	    Util::Deserialize<CheckConnectClass>(client.Call(eServerAPIType::CheckConnect).text)->researchConfirmed);
	const auto mails = Mails();
	ASSERT_EQ(mails.size(), 1u);
	EXPECT_EQ(mails[0].title, "길드 연구");
	EXPECT_EQ(mails[0].assetList.at(0).amount, 500'000);
	client.Call(eServerAPIType::SetComfirmedResearch);
	EXPECT_FALSE(isDone());
	EXPECT_TRUE(
	    Util::Deserialize<CheckConnectClass>(client.Call(eServerAPIType::CheckConnect).text)->researchConfirmed);
	EXPECT_TRUE(Mails().empty());
	const UserGuildInfoClass info = Info();
	EXPECT_EQ(info.guildMemerList.at(0).totalResearchTime, 5);
}

TEST_F(WorldGuilds, APlayerJoinsOneOfTheOthers) {
	const auto list = Ask(RequestGuildListClass{"", eSupportLanguage::English}).guildList;
	ASSERT_EQ(list.size(), 50u);
	const auto find = [&](bool manual) {
		return std::ranges::find(list, manual, &GuildListInfoClass::guildManualJoin)->no;
	};
	const int32_t strict = find(true), open = find(false);
	const GuildDetailInfoClass before = Ask(RequestGuildDetailInfoClass{open});
	EXPECT_EQ(Ask(RequestGuildJoinClass{"", strict}).result, eRequestGuildJoinResult::SuccessRequestJoin);
	server.clock.Advance(600);
	const auto mails = Mails();
	ASSERT_EQ(mails.size(), 1u);
	EXPECT_EQ(mails[0].title, "길드 가입이 완료되었습니다.");
	EXPECT_EQ(Info().guildNo, strict);
	EXPECT_GE(Ask(RequestGuildExperienceLogClass()).logList.size(), 10u) << "it has lived before";
	EXPECT_EQ(Ask(RequestGuildJoinClass{"", open}).result, eRequestGuildJoinResult::Error);

	ASSERT_EQ(Status(RequestLeaveGuild()), 200);
	EXPECT_EQ(Info().guildNo, 0);
	EXPECT_EQ(Record().guildName, "");
	EXPECT_EQ(Ask(RequestGuildJoinClass{"", open}).result, eRequestGuildJoinResult::Error);
	server.clock.Advance(10 * hour);
	EXPECT_EQ(Ask(RequestGuildJoinClass{"", open}).result, eRequestGuildJoinResult::SuccessJoinImmediately);
	const UserGuildInfoClass joined = Info();
	EXPECT_EQ(joined.guildName, before.guildName);
	EXPECT_EQ(joined.guildMasterNo, before.guildMasterNo);
	EXPECT_NEAR(double(joined.guildExperience), before.guildExp, 0.1 * before.guildExp + 500);
}

TEST_F(WorldGuilds, FightEachOther) {
	EXPECT_EQ(Status(CheckDoGuildBattle()), 403);
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	EXPECT_EQ(Status(CheckDoGuildBattle()), 403) << "three are needed";
	server.clock.Advance(600);
	EXPECT_EQ(Ask(RequestGuildArmyClass()).ally.size(), 2u);

	RequestSearchGuildBattleClass search;
	search.battleType = eGuildBattleType::RepresentativeHero;
	std::set<int32_t> met;
	for (int battle = 0; battle < 3; battle++) {
		ASSERT_EQ(Status(CheckDoGuildBattle()), 200);
		const SearchGuildBattleResultClass found = Ask(search);
		EXPECT_GE(found.opponent.size(), 5u);
		EXPECT_EQ(found.opponentPosition.positionList.size(), 20u);
		met.insert(found.guildNo);
		EXPECT_EQ(Status(RequestSendGuildBattleWinClass{0, found.pvpNo}), 403) << "it has not begun";
		ASSERT_EQ(Status(ConsumeGuildBattleTicket()), 200);
		server.clock.Advance(100);
		EXPECT_EQ(Info().battleTicketCount, 2 - battle);
		if (battle < 2) {
			EXPECT_EQ(Status(RequestSendGuildBattleWinClass{0, found.pvpNo}), 200);
			EXPECT_EQ(Status(RequestSendGuildBattleWinClass{0, found.pvpNo}), 200);
		}
	}
	EXPECT_EQ(met.size(), 3u);
	EXPECT_EQ(Status(CheckDoGuildBattle()), 403);
	EXPECT_EQ(Status(search), 403);
	EXPECT_EQ(Mails().size(), 3u);
	RequestGuildCurrentBattleInfo own;
	own.guildNo = Info().guildNo;
	const GuildCurrentBattleInfoClass standing = Ask(own);
	const auto log = Ask(RequestGuildBattleLogClass()).battleLogList;
	int32_t rating = 1'000, wins = 0;
	for (const GuildBattleLogInfoClass& battle : log) {
		rating += battle.result == 1 ? 5 : -3;
		wins += battle.result == 1;
	}
	EXPECT_EQ(standing.rankRating[1], rating);
	EXPECT_EQ(standing.totalWin, wins);
	EXPECT_EQ(std::ranges::count(log, client.userNo, [](const auto& battle) { return battle.attacker.userNo; }), 3);

	search.guildNo = 5;
	RequestTestGuildBattle test;
	test.battleType = search.battleType;
	test.guildNo = 5;
	EXPECT_EQ(Ask(test).pvpNo, 0);
	EXPECT_EQ(Status(RequestSendGuildBattleWinClass{0, 0}), 200);
	EXPECT_EQ(Ask(own).rankRating[1], rating);
}

TEST_F(WorldGuilds, MeetOthersWhomTheyCanBeat) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	// Until their ratings tell how strong they are.
	for (int i = 0; i < 2; i++) {
		server.clock.Advance(day);
		client.Call(eServerAPIType::CheckConnect);
	}
	const auto powerOf = [](const SafeList<SaveDataClass>& team) {
		double power = 0;
		for (const SaveDataClass& member : team)
			power += double(UserData(member).Get<UserCharacterData>().GetTotalBattlePower(0));
		return power;
	};
	const double own = powerOf(Ask(RequestGuildArmyClass()).ally);
	RequestSearchGuildBattleClass search;
	search.battleType = eGuildBattleType::RepresentativeHero;
	for (int battle = 0; battle < 3; battle++) {
		const double others = powerOf(Ask(search).opponent);
		EXPECT_TRUE(others > own / 5 && others < own * 5) << others / own;
		ASSERT_EQ(Status(ConsumeGuildBattleTicket()), 200);
	}
}

TEST_F(WorldGuilds, AttacksAreListedOnce) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	for (int i = 0; i < 3 * 24 * 6; i++) {
		server.clock.Advance(600);
		(void)Ask(RequestGuildBattleLogClass{0, 1});
	}
	const auto attacks = Ask(RequestGuildBattleLogClass{0, 1}).battleLogList;
	EXPECT_GE(attacks.size(), 3u);
	EXPECT_LE(attacks.size(), 4 * 4u);
	std::set<std::string> dates;
	for (const GuildBattleLogInfoClass& attack : attacks)
		EXPECT_TRUE(dates.insert(attack.date).second) << attack.date;
}

TEST_F(WorldGuilds, SeasonsPayGuildsAndPlayersOnce) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	int64_t jewels = 0;
	size_t rewards = 0;
	for (int i = 0; i < 21; i++) {
		server.clock.Advance(day);
		client.Call(eServerAPIType::CheckConnect);
		for (const MailInfoClass& mail : Mails()) {
			EXPECT_EQ(mail.title, "길드전 보상");
			jewels += mail.assetList.at(0).amount;
			rewards++;
		}
	}
	EXPECT_GE(rewards, 9u); // 7 of battles, 3 of weeks, perhaps without the first
	EXPECT_LE(rewards, 10u);
	EXPECT_GE(jewels, 200);
	RequestGuildRankingClass request;
	request.battleType = eGuildBattleType::RepresentativeHero;
	const GuildRankingDataClass current = Ask(request);
	request.seasonCount =
	    *Util::Deserialize<GuildBattleInfoClass>(client.Call(eServerAPIType::GetGuildBattleInfo).text)->seasonCount[0] -
	    1;
	const GuildRankingDataClass past = Ask(request);
	EXPECT_EQ(past.rankingList.size(), 30u);
	EXPECT_TRUE(past.myGuildRanking);
	EXPECT_FALSE(past == current);
	server.clock.Advance(day);
	EXPECT_TRUE(Ask(request) == past);
}

// People choose a guild all the time, and nobody can be in two of them.
TEST_F(WorldGuilds, APlayerWhoFoundsAgainKeepsBoth) {
	for (const char* name : {"First", "Second"}) {
		ASSERT_EQ(Found(client, name), 200);
		Save();
		server.clock.Advance(day);
		if (name == std::string("First")) {
			ASSERT_EQ(Status(RequestLeaveGuild()), 200);
			server.clock.Advance(10 * hour);
		}
	}
	for (int i = 0; i < 4; i++) {
		server.clock.Advance(6 * day);
		client.Call(eServerAPIType::CheckConnect);
		EXPECT_EQ(Info().guildName, "Second");
	}
	EXPECT_GE(Ask(RequestGuildDetailInfoClass{1'001}).memberList.size(), 10u);
}

// Seasons that ended before he came are not his, and guilds remember him, what they reached, and that they were paid.
TEST_F(WorldGuilds, APlayerWhoComesAndGoesChangesLittle) {
	std::set<int32_t> visited;
	int32_t last = 0;
	while (visited.size() < 8) {
		for (const auto& guild : Ask(RequestGuildListClass{"", eSupportLanguage::English}).guildList)
			if (!guild.guildManualJoin && !visited.contains(guild.no))
				last = guild.no;
		visited.insert(last);
		const auto before = Ask(RequestGuildDetailInfoClass{last});
		ASSERT_EQ(Ask(RequestGuildJoinClass{"", last}).result, eRequestGuildJoinResult::SuccessJoinImmediately);
		server.clock.Advance(60);
		EXPECT_TRUE(Mails().empty());
		const UserGuildInfoClass joined = Info();
		ASSERT_EQ(Status(RequestLeaveGuild()), 200);
		const auto after = Ask(RequestGuildDetailInfoClass{last});
		EXPECT_EQ(after.memberList.size() + 1, joined.guildMemerList.size());
		EXPECT_EQ(after.guildExp, joined.guildExperience);
		EXPECT_EQ(after.guildMasterNo, before.guildMasterNo);
		server.clock.Advance(11 * hour);
	}
	for (int i = 0; i < 40; i++) {
		server.clock.Advance(day);
		EXPECT_LT(Ask(RequestGuildDetailInfoClass{last}).memberList.size(), 20u) << "a place is his";
	}
}

TEST_F(WorldGuilds, PeopleComeAndGo) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	std::set<int32_t> everybody, members;
	int days = 0, fullDays = 0;
	for (; days < 90; days++) {
		server.clock.Advance(day);
		client.Call(eServerAPIType::CheckConnect);
		members.clear();
		for (const GuildUserInfo& member : Info().guildMemerList)
			EXPECT_TRUE(members.insert(member.userNo).second);
		everybody.insert(members.begin(), members.end());
		fullDays += members.size() >= 20;
	}
	EXPECT_GE(members.size(), 12u);
	EXPECT_LE(members.size(), 20u);
	EXPECT_GE(everybody.size(), members.size() + 10);
	EXPECT_LT(fullDays, days / 2);
	Mails();

	// A founder who stays away loses the lead and his place. He is told so, and can come back.
	const int32_t guild = Info().guildNo;
	server.clock.Advance(8 * day);
	EXPECT_EQ(Info().guildNo, 0);
	std::vector<std::string> titles;
	for (const MailInfoClass& mail : Mails())
		if (mail.assetList.empty())
			titles.push_back(mail.title);
	EXPECT_EQ(titles, (std::vector<std::string>{"길드 마스터가 변경되었습니다.", "길드에서 제외되었습니다."}));
	server.clock.Advance(10 * hour);
	EXPECT_EQ(Ask(RequestGuildJoinClass{"", guild}).result, eRequestGuildJoinResult::SuccessJoinImmediately);
	EXPECT_EQ(Info().guildNo, guild);
}

TEST_F(WorldGuilds, ApplicationsComeToAnEnd) {
	RequestCreateGuildClass founding = Founding("MyGuild");
	ASSERT_EQ(Status(founding), 200);
	Save();
	// Everybody applies, also those who will come by themselves.
	const int32_t guild = Info().guildNo;
	Database& database = server->GetDatabase();
	for (int32_t number = 1; number <= 2'500; number++)
		for (const int32_t mainServer : {1, 20, 21, 22})
			database.Do("INSERT INTO guild_application VALUES (?, ?, NULL, 0)", guild, mainServer * 100'000 + number);
	server.clock.Advance(2 * day);
	const auto members = Info().guildMemerList;
	ASSERT_GE(members.size(), 3u);
	const auto waiting = [&](int32_t number) {
		return database.ReadNumber("SELECT COUNT(*) FROM guild_application WHERE applicant = ?", number);
	};
	for (const GuildUserInfo& member : members)
		EXPECT_EQ(waiting(member.userNo), 0) << member.userNickName;

	// Whoever follows a player decides soon.
	database.Do("DELETE FROM guild_application WHERE applicant > 2202490 OR applicant < 2202488");
	ASSERT_EQ(waiting(2'202'489), 1);
	TestClient player(server, "other device");
	SaveAs(player, 300);
	RequestChangeGuildClass change;
	change.guildMark = 3;
	change.joinManual = true;
	ASSERT_EQ(Status(change), 200);
	ASSERT_EQ(
	    Util::Deserialize<RequestGuildJoinResultClass>(Send(player, RequestGuildJoinClass{"", guild}).text)->result,
	    eRequestGuildJoinResult::SuccessRequestJoin);
	server.clock.Advance(3 * day);
	EXPECT_EQ(waiting(player.userNo), 1) << "a player takes his time";
	RequestSetGuildMaster handOver;
	handOver.userNo = members.back().userNo;
	ASSERT_EQ(Status(handOver), 200);
	(void)Info();
	server.clock.Advance(day);
	EXPECT_EQ(Util::Deserialize<UserGuildInfoClass>(Send(player, RequestGuildInfoClass()).text)->guildNo, guild);
	EXPECT_EQ(waiting(2'202'489), 0);
}

TEST_F(WorldGuilds, AnApplicantJoinsOne) {
	int32_t applications = 0;
	for (const auto& guild : Ask(RequestGuildListClass{"", eSupportLanguage::English}).guildList)
		if (guild.guildManualJoin) {
			EXPECT_EQ(Ask(RequestGuildJoinClass{"", guild.no}).result, eRequestGuildJoinResult::SuccessRequestJoin);
			applications++;
		}
	EXPECT_GE(applications, 5);
	server.clock.Advance(600);
	EXPECT_NE(Info().guildNo, 0);
	EXPECT_EQ(Mails().size(), 1u);
}

TEST_F(WorldGuilds, TheStrongTakeNoBeginners) {
	TestClient beginner(server, "other device");
	SaveAs(beginner, 250);
	const auto ask = [&](const auto& request) {
		using Reply = typename std::remove_cvref_t<decltype(request)>::Reply;
		return Util::Deserialize<Reply>(Send(beginner, request).text).value();
	};
	const auto offers = [&](const std::string& search, int32_t guild) {
		const auto list = ask(RequestGuildListClass{search, eSupportLanguage::English}).guildList;
		return std::ranges::find(list, guild, &GuildListInfoClass::no) != list.end();
	};
	int32_t strong = 0, weak = 0;
	for (int32_t number = 1; number <= 120; number += 7) {
		const GuildDetailInfoClass guild = ask(RequestGuildDetailInfoClass{number});
		const int32_t weakest =
		    std::ranges::min(guild.memberList, {}, &GuildUserInfo::realMaxClearStage).realMaxClearStage;
		const bool takes = weakest <= 3 * 250;
		(takes ? weak : strong)++;
		EXPECT_EQ(offers(guild.guildName, number), takes) << weakest;
		if (takes)
			continue;
		EXPECT_FALSE(offers("", number));
		EXPECT_EQ(ask(RequestGuildJoinClass{"", number}).result, eRequestGuildJoinResult::Error) << weakest;
	}
	EXPECT_GE(strong, 5);
	EXPECT_GE(weak, 3);
	// A player's guild takes anybody.
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	EXPECT_EQ(ask(RequestGuildJoinClass{"", Info().guildNo}).result, eRequestGuildJoinResult::SuccessJoinImmediately);
}

TEST_F(WorldGuilds, WhoMayNotJoinYetSeesThem) {
	TestClient newcomer(server, "other device");
	SaveAs(newcomer, 40);
	const auto reply = Send(newcomer, RequestGuildListClass{"", eSupportLanguage::English});
	EXPECT_GE(Util::Deserialize<GuildListDataClass>(reply.text)->guildList.size(), 5u);
}

TEST_F(WorldGuilds, AttendanceAgreesWithWhoWasSeen) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	server.clock.Advance(6 * day);
	int32_t here = 0, away = 0;
	for (int i = 0; i < 20; i++) {
		server.clock.Advance(5 * hour);
		client.Call(eServerAPIType::CheckConnect);
		const std::string today = Util::ToTimeText(server->Now()).substr(0, 10);
		const auto attendance = Ask(RequestGuildAttendanceInfo()).attendance;
		for (const GuildUserInfo& member : Info().guildMemerList) {
			if (member.userNo == client.userNo)
				continue;
			const auto row = std::ranges::find(attendance, member.userNo, &GuildMemberAttendanceInfoClass::userNo);
			ASSERT_NE(row, attendance.end());
			EXPECT_EQ(row->isAttendance, member.lastSaveTime.starts_with(today)) << member.lastSaveTime;
			(row->isAttendance ? here : away)++;
		}
	}
	EXPECT_GT(here, 50);
	EXPECT_GT(away, 50);
}

TEST(WorldGuildTexts, AreNoLongerThanPlayersMayWriteThem) {
	const auto all = Util::Deserialize<std::map<std::string, GuildTexts>>(
	    Files::Read(Folders::Assets() / "world/guilds.json").value());
	for (const auto& [language, texts] : *all)
		for (const auto* const list : {&texts.welcomes, &texts.messages})
			for (const std::string& text : *list)
				EXPECT_TRUE(Util::GetPrintedWidth(text) >= 20 && Util::GetPrintedWidth(text) <= 300) << text;
}

TEST_F(WorldGuilds, ObeyTheirMasterAlone) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	server.clock.Advance(600);
	const UserGuildInfoClass info = Info();
	TestClient stranger(server, "other device"), member(server, "third device");
	stranger.Load();
	SaveAs(member, 300);
	ASSERT_EQ(Send(member, RequestGuildJoinClass{"", info.guildNo}).status, 200);
	RequestChangeGuildClass change;
	change.guildNo = info.guildNo;
	change.guildMark = 3;
	GuildArmyPositionInfoClass places;
	for (const GuildUserInfo& one : info.guildMemerList)
		places.positionList.push_back(GuildBasicUserInfoClass{one.userServer, one.userNo});
	RequestLeaveGuild banish;
	banish.leaveGuildType = eLeaveGuildType::Banishment;
	banish.userNo = client.userNo;
	const std::string number =
	    R"({"0":)" + std::to_string(info.guildNo) + ",\"1\":" + std::to_string(info.guildNo) + "}";
	const std::pair<eServerAPIType, std::string> ofMaster[] = {
	    {eServerAPIType::ChangeGuild, Util::Serialize(change)},
	    {eServerAPIType::RequestGuildRequestJoinDecision, number},
	    {eServerAPIType::RequestLeaveGuild, Util::Serialize(banish)},
	    {eServerAPIType::RequestSetGuildMaster, number},
	    {eServerAPIType::RequestGuildResearchLevelUp, "{}"},
	    {eServerAPIType::SaveGuildDefaultBattlePosition, Util::Serialize(places)},
	    {eServerAPIType::SaveGuildBattlePosition, Util::Serialize(places)}};
	for (const auto& [api, data] : ofMaster)
		for (TestClient* one : {&stranger, &member})
			EXPECT_EQ(one->Call(api, data).status, 403) << EnumName(api);
	for (const eServerAPIType api :
	     {eServerAPIType::SearchGuildBattle, eServerAPIType::SendGuildBattleWin, eServerAPIType::GuildBattleLogList,
	      eServerAPIType::RequestGuildRequestJoinList, eServerAPIType::RequestGuildExperienceLog,
	      eServerAPIType::RequestChangeRepresentationHero, eServerAPIType::RequestGuildResearchInfo,
	      eServerAPIType::RequestGuildResearchAbort, eServerAPIType::RequestGuildArmy,
	      eServerAPIType::ConsumeGuildBattleTicket, eServerAPIType::RequestGuildMemberFormation,
	      eServerAPIType::RequestGuildBattleActivityLog, eServerAPIType::CheckDoGuildBattle,
	      eServerAPIType::RequestGuildAttendanceInfo, eServerAPIType::TestGuildBattle})
		EXPECT_EQ(stranger
		              .Call(api, api == eServerAPIType::SearchGuildBattle || api == eServerAPIType::TestGuildBattle
		                             ? R"({"0":1,"1":1})"
		                             : "{}")
		              .status,
		          403)
		    << EnumName(api);
	for (const eServerAPIType refused :
	     {eServerAPIType::RequestSetGuildBattleEliteSquad, eServerAPIType::SendGuildGift})
		EXPECT_EQ(client.Call(refused, "{}").status, 404);
	EXPECT_EQ(Status(change), 200);
	EXPECT_EQ(client.Call(eServerAPIType::SaveGuildDefaultBattlePosition, Util::Serialize(places)).status, 200);
	places.positionList[1] = places.positionList[0];
	EXPECT_EQ(client.Call(eServerAPIType::SaveGuildDefaultBattlePosition, Util::Serialize(places)).status, 400);

	// Whom the master sends away is told so.
	TestClient guest(server, "fourth device");
	SaveAs(guest, 300);
	ASSERT_EQ(Send(guest, RequestGuildJoinClass{"", info.guildNo}).status, 200);
	banish.userNo = guest.userNo;
	ASSERT_EQ(Status(banish), 200);
	const auto letters = Util::Deserialize<std::vector<MailInfoClass>>(guest.Call(eServerAPIType::CheckMail).text);
	ASSERT_EQ(letters->size(), 1u);
	EXPECT_EQ(letters->at(0).title, "길드에서 제외되었습니다.");

	// Who stays away for a week is no master any more.
	for (int i = 0; i < 8; i++) {
		server.clock.Advance(day);
		member.Call(eServerAPIType::CheckConnect);
	}
	EXPECT_EQ(Info().guildNo, 0);
	const auto left = Util::Deserialize<UserGuildInfoClass>(Send(member, RequestGuildInfoClass()).text).value();
	EXPECT_NE(left.guildMasterNo, client.userNo);
	EXPECT_EQ(left.guildNo, info.guildNo);
	ASSERT_EQ(member.Call(eServerAPIType::DeleteAccount).status, 200);
	EXPECT_EQ(Ask(RequestGuildDetailInfoClass{info.guildNo}).memberList.size(), left.guildMemerList.size() - 1);
}

TEST_F(WorldGuilds, TheControlPageMakesThingsHappen) {
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	EXPECT_EQ(Research(eResearchType::User, 0), eResultLevelUpResult::Ok);
	Control control(*server.server);
	const std::string acts = control.Do("world", "{}").text;
	EXPECT_NE(acts.find("sale"), std::string::npos);
	for (const char* act : {"research", "application", "attack", "guildAttack", "line", "event"})
		EXPECT_EQ(
		    control
		        .Do("world", R"({"act":")" + std::string(act) + R"(","account":)" + std::to_string(client.userNo) + "}")
		        .status,
		    200)
		    << act;
	server.clock.Advance(1);
	EXPECT_EQ(Mails().size(), 1u);
	EXPECT_EQ(Ask(RequestGuildRequestJoinListClass()).userList.size(), 1u);
	EXPECT_EQ(Ask(RequestGuildBattleLogClass{0, 1}).battleLogList.size(), 1u);
	const auto first = Ask(RequestGuildDetailInfoClass{5});
	EXPECT_EQ(control.Do("seed", R"({"seed":12345})").status, 200);
	EXPECT_NE(Ask(RequestGuildDetailInfoClass{5}).memberList.at(0).userNo, first.memberList.at(0).userNo);
}

TEST_F(WorldGuilds, MembersTalkToEachOther) {
	EXPECT_EQ(client.Call(eServerAPIType::RequestGuildChatList, "{}").status, 403);
	EXPECT_EQ(Status(RequestGuildChatSendClass{"", 0, "hello"}), 403);
	ASSERT_EQ(Found(client, "MyGuild"), 200);
	Save();
	EXPECT_EQ(Status(RequestGuildChatSendClass{"", 0, "hello"}), 200);
	const auto read = [&](int32_t after) { return Ask(RequestGuildChatListClass{"", 0, after}).chatList; };
	const auto first = read(0);
	ASSERT_EQ(first.size(), 1u);
	EXPECT_EQ(first[0].message, "hello");
	EXPECT_GT(first[0].ranking, 0);
	server.clock.Advance(600);
	(void)Info(); // the first ones come
	server.clock.Advance(hour);
	const auto answers = read(first[0].chatNo);
	ASSERT_FALSE(answers.empty());
	RequestNewChatClass known;
	known.lastGuildChatNo = first[0].chatNo;
	const ResponseChatInfoClass news = Ask(known);
	EXPECT_EQ(news.lastGuildChatNo, answers.back().chatNo);
	EXPECT_EQ(news.chatNickname, answers.back().userNickname);
	SendChatMessageInfoClass message;
	message.chatType = eChatType::Guild;
	message.message = "bye";
	EXPECT_GT(Ask(message).no, news.lastGuildChatNo);
}

TEST_F(WorldGuilds, TopGuildsOfTheDayCanBeWatched) {
	const RequestTopGuildsDataClass guilds = Ask(RequestTopGuildsClass());
	ASSERT_EQ(guilds.data.size(), 10u);
	RequestTopGuildsDataClass pair;
	pair.data.assign(guilds.data.begin(), guilds.data.begin() + 2);
	const TopGuildBattleResultClass teams = Ask(pair);
	EXPECT_GE(teams.ally.size(), 5u);
	EXPECT_GE(teams.opponent.size(), 5u);
	EXPECT_EQ(UserData(teams.ally[0]).userSaveData.guildName, pair.data[0].guildName);
	pair.data[0].guildNo = 999;
	EXPECT_EQ(Status(pair), 404);
}
