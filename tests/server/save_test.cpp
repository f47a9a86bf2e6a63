/*
 * Plays random saves against a server and against a simple model side by side, and demands after
 * each one that a load gives what the model holds. SaveMaker draws the texts, TestClient sends
 * them, and SavedModel applies the accepted ones part by part. That comparison parses both sides,
 * so spacing does not count; the last test compares the raw texts instead. The model has to start
 * from a first load, which also signs the client in.
 */
#include "engine/log.h"
#include "server/saved_parts.h"
#include "tests/server/test_client.h"

#include <nlohmann/json.hpp>

#include <set>

using nlohmann::ordered_json;

namespace {

// What a player should find after any saves, told in the simplest way.
class SavedModel {
public:
	// An empty text cannot be parsed, so it is held as null, which Merge turns into a list later.
	explicit SavedModel(Bundle first) {
		for (const auto& [part, text] : first)
			parts[part] = text.empty() ? ordered_json() : ordered_json::parse(text);
	}

	void Save(const Bundle& bundle) {
		for (const auto& [part, text] : bundle)
			if (!text.empty())
				Save(part, ordered_json::parse(text));
	}

	std::map<int32_t, ordered_json> parts;

private:
	void Save(int32_t part, const ordered_json& saved) {
		ordered_json& kept = parts[part];
		switch (part) {
		// Members are taken over one by one, but what SaveMaker draws for those in ofServer must
		// leave no trace.
		case 0:
			for (const auto& [key, value] : saved.items())
				if (!ofServer.contains(std::stoi(key)))
					kept[key] = value;
			break;
		case 1:
		case 5:
		case 6:
		case 16:
			Merge(kept, saved, {"0"});
			break;
		case 4:
			Merge(kept, saved, {"5"});
			break;
		case 13:
			Merge(kept, saved, {"0", "1"});
			break;
		case 15:
		case 17:
			kept["0"] = saved["0"];
			Merge(kept["1"], saved["1"], {"0", "1"});
			break;
		// What a save brings for these two must not come back with a load.
		case 12:
		case 14:
			break;
		default:
			kept = saved;
		}
	}

	// An entry with the same keys is replaced where it stands, a new one goes to the end, and none
	// is removed. Kept keys 1, 3 and saved keys 3, 5 give 1, 3, 5 with the new 3. If a save has a
	// key twice, the later entry stays.
	static void Merge(ordered_json& kept, const ordered_json& saved, const std::vector<std::string>& keys) {
		if (kept.is_null())
			kept = ordered_json::array();
		for (const ordered_json& entry : saved) {
			const auto isSame = [&](const ordered_json& other) {
				return std::ranges::all_of(keys,
				                           [&](const auto& key) { return Value(entry[key]) == Value(other[key]); });
			};
			const auto found = std::ranges::find_if(kept, isSame);
			if (found == kept.end())
				kept.push_back(entry);
			else
				*found = entry;
		}
	}

	// The number 3 and {"o":"3"} are the same key.
	static int Value(const ordered_json& number) {
		return number.is_object() ? std::stoi(number["o"].get<std::string>()) : number.get<int>();
	}

	const std::set<int> ofServer{0, 4, 31, 32, 33, 38, 39, 40, 42, 45, 49, 51, 52, 53, 54, 57};
};

class SaveMaker {
public:
	// Some parts changed, the others are empty texts.
	Bundle Draw() {
		Bundle bundle;
		for (int32_t part = 0; part < 19; part++)
			bundle[part] = Below(3) == 0 ? Part(part) : "";
		return bundle;
	}

private:
	int Below(int count) { return int(random() % uint32_t(count)); }
	// Only six values in two spellings, so that entries often meet one with the same key.
	std::string Number() {
		const std::string digits = std::to_string(Below(6));
		return Below(2) ? digits : "{\"o\":\"" + digits + "\"}";
	}

	std::string Entries(const std::string& key, const std::string& secondKey = "") {
		std::string list = "[";
		for (int count = Below(5); count > 0; count--) {
			list += (list.size() > 1 ? ", {\"" : "{\"") + key + "\": " + Number();
			if (!secondKey.empty())
				list += ",\"" + secondKey + "\":" + Number();
			// Brackets, a quote and a backslash within a string mislead whatever looks for the end
			// of an entry without minding strings.
			list += ",\"7\":\"\\u00e9, ]}\\\"\\\\\",\"99\":[" + std::to_string(Below(1000)) + ".50,{\"a\":[]}]}";
		}
		return list + "]";
	}

	std::string Part(int32_t part) {
		switch (part) {
		case 0: {
			UserSaveDataOrgClass record;
			record.no = record.guildNo = record.server = Below(100);
			record.saveToken = record.createDate = "other";
			record.blocked = true;
			record.asset[0] = int64_t(random()) << 20;
			record.cs[2] = Below(100);
			record.location = "kr";
			return Util::Serialize(record);
		}
		case 4:
			return Entries("5");
		case 13:
			return Entries("0", "1");
		case 15:
		case 17:
			return "{\"0\":" + Number() + ",\"1\":" + Entries("0", "1") + "}";
		case 3:
		case 9:
		case 11:
		case 18:
			return "{\"0\":" + Entries("0") + "}";
		default:
			return Entries("0");
		}
	}

	std::mt19937 random{11};
};

} // namespace

TEST(SavedParts, HoldWhatRandomSavesBrought) {
	Log::SetPrinting(false);
	TestServer server;
	TestClient client(server);
	SavedModel model(client.Load());
	SaveMaker maker;
	for (int i = 0; i < 150; i++) {
		Bundle bundle = maker.Draw();
		// The broken part 18 has to keep out the good parts as well, so the model does not learn
		// of this save.
		if (i % 10 == 9) {
			bundle[18] = "{\"0\":";
			ASSERT_EQ(client.Save(bundle), 400);
		} else {
			ASSERT_EQ(client.Save(bundle), 200);
			model.Save(bundle);
		}
		// A new server has only what the old one stored.
		if (i % 25 == 24)
			server.Start();
		Bundle loaded = client.Load();
		// Each load gives out a new token, which the model cannot foresee.
		model.parts[0]["31"] = client.token;
		for (const auto& [part, expected] : model.parts)
			ASSERT_EQ(loaded[part].empty() ? ordered_json() : ordered_json::parse(loaded[part]), expected) << part;
	}
	Log::SetPrinting(true);
}

TEST(SavedParts, RefuseAPartThatNobodyKnows) {
	Log::SetPrinting(false);
	TestServer server;
	TestClient client(server);
	Bundle bundle = client.Load();
	bundle = {{1, R"([{"0":3}])"}, {SavedParts::count, "[1]"}};
	EXPECT_EQ(client.Save(bundle), 400);
	EXPECT_EQ(client.Load()[1], "");
	bundle[SavedParts::count] = ""; // nothing that could be lost
	EXPECT_EQ(client.Save(bundle), 200);
	EXPECT_EQ(client.Load()[1], bundle[1]);
	Log::SetPrinting(true);
}

TEST(SavedParts, LeaveNumbersAndUnknownMembersAsTheyWereSent) {
	TestServer server;
	TestClient client(server);
	client.Load();
	const std::string hero = R"({"0":3,"new":1.50,"huge":123456789012345678901234567890,"text":"\u00e9\/"})";
	const auto item = [](const char* count) {
		return R"({"0":{"0":{"o":"1"},"1":[{"o":"5"},{"o":"0"},{"o":"0"},{"o":")" + std::string(count) +
		       R"("}],"2":[]}})";
	};
	// Only the item whose last number is 1 comes back; those with -2 and 0 are dropped.
	client.Save({{1, '[' + hero + ']'}, {2, '[' + item("-2") + ',' + item("1") + ',' + item("0") + ']'}});
	Bundle loaded = client.Load();
	EXPECT_EQ(loaded[1], '[' + hero + ']');
	EXPECT_EQ(loaded[2], '[' + item("1") + ']');
}
