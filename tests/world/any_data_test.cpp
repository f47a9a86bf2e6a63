/*
 * Sends every kind of request but three with 25 pieces of data, from broken JSON to numbers no
 * integer can hold. An answer may be 200, 400, 403 or 404, and afterwards the same account must
 * still load and connect. Guild membership is restored on the way, as some requests end it.
 */
#include "engine/log.h"
#include "guild/guild_requests.h"
#include "tests/world/world_test.h"

using enum eServerAPIType;

// Whatever a client sends as data, the request is answered or refused, and never a fault of the server. The player
// leads a guild, so that all of it reaches the rules behind.
TEST_F(WorldTest, AnswersOrRefusesAnyData) {
	Log::SetPrinting(false);
	std::vector<std::string> texts = {"",
	                                  "{",
	                                  "null",
	                                  "7",
	                                  "[]",
	                                  "{}",
	                                  "[null,7,\"a\",[],{}]",
	                                  R"({"0":123456789012345678901234567890,"1":-1e999,"2":1.5})",
	                                  R"({"0":22,"1":2147483647,"2":"EN","3":-5})",
	                                  R"({"0":{},"1":[],"2":{"0":["EN"],"1":[]},"3":{"0":null,"1":[1,2]}})"};
	for (const char* value : {"-1", "0", "1", "2", "99", "2147483647", "-2147483648", "\"\"", "\"a\"", "null", "[]",
	                          "{}", "[null,null,null]", "[{},{}]", R"([{"0":22,"1":-1},{"0":22,"1":2250001}])"}) {
		// Gives the keys 0 to 11 the same value, such as {"0":-1,"1":-1} and so on up to "11", so
		// that whichever of these keys a request reads holds it.
		std::string text = "{";
		for (int key = 0; key < 12; key++)
			text += (key ? ",\"" : "\"") + std::to_string(key) + "\":" + value;
		texts.push_back(text + "}");
	}
	SaveAs(client, 600);
	int guilds = 0;
	for (int api = 0; api <= int(Max); api++) {
		if (api == int(DeleteAccount) || api == int(LoadUserData) || api == int(SaveUserData))
			continue;
		if (client.Call(RequestGuildChatList, "{}").status == 403) { // he left or ended it
			server.clock.Advance(11 * hour);
			RequestCreateGuildClass founding;
			// One more x each time, so a new guild never takes the name of an earlier one.
			founding.guildName = "MyGuild" + std::string(size_t(++guilds), 'x');
			founding.guildMark = 1;
			ASSERT_EQ(Status(founding), 200) << api;
			server.clock.Advance(600);
		}
		for (const std::string& data : texts) {
			const int status = client.Call(eServerAPIType(api), data).status;
			EXPECT_TRUE(status == 200 || status == 400 || status == 403 || status == 404)
			    << EnumName(eServerAPIType(api)) << ' ' << data << ' ' << status;
		}
	}
	Log::SetPrinting(true);
	EXPECT_EQ(client.Load().size(), 19u);
	EXPECT_EQ(client.Call(CheckConnect).status, 200);
}
