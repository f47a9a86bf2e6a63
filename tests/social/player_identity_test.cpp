/*
 * Covers the choice of a nickname, its price and the portrait and country that go with it. Names
 * are first checked on the client, and only one that passes and can be paid for is put to the
 * server, whose "0" means that it is free. Jewels and name change together when that answer
 * arrives, so the tests look at both after each refusal, failure or late reply.
 */
#include "social/player_identity.h"

#include "engine/preferences.h"
#include "foundation/locale.h"
#include "tests/data/test_player.h"
#include "tests/modes/match_server.h"

namespace {

struct PlayerIdentityTest : PlayerTest {
	// The server's answer, or why nobody asked it.
	std::string Rename(std::string name, const char* taken) {
		server.answers.clear();
		if (taken)
			server.answers[eServerAPIType::CheckNickName] = taken;
		std::string answer = "none";
		const Outcome begun =
		    identity.Rename(name, [&](const Outcome& outcome) { answer = outcome ? "renamed" : outcome.notice; });
		// A refusal on the spot gives its notice and the name as the check left it, since the name
		// is passed by reference. The bar tells this apart from an answer of the server.
		if (!begun)
			return begun.notice + '|' + name;
		Run(0.1f);
		return answer;
	}

	MatchServer server;
	PlayerIdentity& identity = player.Get<PlayerIdentity>();
};

} // namespace

TEST_F(PlayerIdentityTest, ANicknameIsOneShortWord) {
	const struct {
		const char* typed;
		const char* left;
		const char* notice; // null when it may be one
	} names[] = {
	    {"Aldric", "Aldric", nullptr},
	    {"Al-d_r.[c]", "Al-d_r.[c]", nullptr},
	    {"Aldric\r\nthe Bold", "Aldric", nullptr},
	    {"Al dric", "Aldric", "공백은 포함될 수 없습니다."},
	    {"O'Neil", "O'Neil", "특수 문자는 입력할 수 없습니다."},
	    {"a/b/c", "a/b/c", "특수 문자는 입력할 수 없습니다."},
	    {"", "", "닉네임이 너무 짧습니다."},
	    {"Al", "Al", "닉네임이 너무 짧습니다."},
	    {"알드", "알드", nullptr},
	    {"ElevenSigns", "ElevenSigns", nullptr},
	    {"TwelveSigns!", "TwelveSigns!", "특수 문자는 입력할 수 없습니다."},
	    {"TwelveSignsX", "TwelveSignsX", "닉네임이 너무 깁니다."},
	    {"알드릭알드릭", "알드릭알드릭", "닉네임이 너무 깁니다."},
	};
	for (const auto& name : names) {
		std::string typed = name.typed;
		const Outcome outcome = PlayerIdentity::CheckNickname(typed);
		EXPECT_EQ(typed, name.left);
		EXPECT_EQ(outcome.notice, name.notice ? Locale::Text(name.notice) : "") << name.typed;
	}
}

TEST_F(PlayerIdentityTest, OnlyANewNameIsPaid) {
	// The price is 500, so one jewel is missing. The notice is empty, and the server is not even
	// asked.
	Asset(eAssetType::Jewel) = 499;
	EXPECT_EQ(Rename("Aldric", "0"), "|Aldric") << "not enough jewels";
	EXPECT_EQ(server.sent[eServerAPIType::CheckNickName], 0);

	Asset(eAssetType::Jewel) = 500;
	Log::SetPrinting(false);
	// A failed request and a taken name both leave jewels and name as they were.
	EXPECT_EQ(Rename("Aldric", nullptr), Locale::Text("에러가 발생했습니다."));
	EXPECT_EQ(Rename("Aldric", "1"), Locale::Text("이미 사용 중인 닉네임 입니다."));
	EXPECT_EQ(Asset(eAssetType::Jewel), 500);
	EXPECT_EQ(player.userSaveData.nickName, "");
	EXPECT_EQ(Rename("Aldric", "0"), "renamed");
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	EXPECT_EQ(player.userSaveData.nickName, "Aldric");
}

TEST_F(PlayerIdentityTest, ALateAnswerRenamesNobody) {
	Asset(eAssetType::Jewel) = 1000;
	server.silent = true;
	int answers = 0;
	for (std::string name : {"First", "Second"})
		identity.Rename(name, [&](const Outcome&) { answers++; });
	// Both questions are answered with "free" in the order they were asked. The second attempt has
	// replaced the first, so the first reply neither renames nor costs anything, and 1000 - 500
	// remain.
	for (const Link::Reply& reply : server.unanswered)
		reply({.result = 0, .data = "0"});
	EXPECT_EQ(answers, 1);
	EXPECT_EQ(player.userSaveData.nickName, "Second");
	EXPECT_EQ(Asset(eAssetType::Jewel), 500);
}

TEST_F(PlayerIdentityTest, TheFirstNameComesWithAFace) {
	int told = 0;
	PlayerSignals::Current().identityChanged.Connect(&server, [&] { told++; });
	server.answers[eServerAPIType::CheckNickName] = "0";
	std::string name = "Aldric";
	EXPECT_TRUE(identity.Introduce(name, 7, [](const Outcome& outcome) { EXPECT_TRUE(outcome); }));
	Run(0.1f);
	EXPECT_TRUE(player.userSaveData.settingNickname);
	// The number is padded to two digits, 7 to "m_07" and 10 to "m_10".
	EXPECT_EQ(player.GetPortrait(), "m_07");

	identity.SetLooks(9, "DE");
	EXPECT_EQ(player.userSaveData.location, "de");
	// An empty country keeps the earlier one, which is stored in small letters.
	identity.SetLooks(10, "");
	EXPECT_EQ(player.userSaveData.location, "de");
	EXPECT_EQ(player.GetPortrait(), "m_10");
	// One signal for the introduction and one for each of the two changes of looks.
	EXPECT_EQ(told, 3);
}
