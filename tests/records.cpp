// Walks every record that the linked floors read or write. Each test program does it, so a record is checked by the
// tests of its own folder.
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/type_name.h"
#include "foundation/bi.h"
#include "foundation/enum.h"
#include "foundation/record.h"
#include "foundation/record_json.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <random>
#include <set>
#include <sstream>

using namespace Records;
namespace fs = std::filesystem;

namespace {

// The bools that go as 1 and 0 between client and server; all others go as true and false.
const std::set<std::string_view> zeroOneFlags = {
    "AuctionReportItemInfoClass.processed",
    "AuctionReportItemInfoClass.sanctions",
    "AuctionReviewDetailDataClass.blocked",
    "CheckAttendanceResult.canGetReward",
    "CheckConnectClass.isAuctionItemAvailableForReturn",
    "CheckConnectClass.isExistPvPReward",
    "CheckConnectClass.researchConfirmed",
    "CheckConnectClass.newInventoryMode",
    "CheckQuestPassableInfoClass.canQuestPass",
    "DailyQuestInfoClass.claimed",
    "GuildDetailInfoClass.guildManualJoin",
    "GuildListInfoClass.guildManualJoin",
    "GuildMemberAttendanceInfoClass.isAttendance",
    "LoadAccountDataClass.block",
    "LoadAccountDataClass.needToReLogin",
    "MissionInfoClass.completed",
    "MissionInfoClass.getReward",
    "MyAccountInfo.needToTransfer",
    "QuestInfoClass.isOpen",
    "ReportAuctionItemDetailInfoClass.canVote",
    "RequestAuctionDataClass.requestMyAuctionData",
    "RequestAuctionReportItemAgreeClass.agreed",
    "RequestChangeGuildClass.joinManual",
    "RequestCheckConnectClass.requestMailList",
    "RequestCheckConnectClass.checkCanConnect",
    "RequestCreateGuildClass.joinManual",
    "RequestGuildArmyClass.requestAllHero",
    "RequestGuildInfoClass.needToForceUpdate",
    "RequestGuildRequestJoinDecisionClass.accept",
    "RequestIncreaseIslandTicket.purchased",
    "StageClearArchivementInfoClass.claimed",
    "UserArtifactInfoClass.purchased",
    "UserArtifactInfoClass.allocated",
    "UserArtifactMapInfoClass.claimedArtifact",
    "UserSaveDataOrgClass.settingNickname",
    "UserSaveDataOrgClass.showPrologue",
    "UserSaveDataOrgClass.canGetTodayAttendanceReward",
    "UserSaveDataOrgClass.forceSaveToServer",
    "UserSaveDataOrgClass.blocked",
    "UserSaveDataOrgClass.recordAssetLog",
    "UserSaveDataOrgClass.rapidAccessAlert",
    "UserSaveDataOrgClass.enabledCheckMacro",
    "UserSaveDataOrgClass.needToCheckMacroByDetector",
    "UserSaveDataOrgClass.useNewInventoryDataMode",
    "WorldMapMinerInfoClass.purchased",
};

// The records whose keys count from "1"; all others count from "0".
const std::set<std::string_view> countedFromOne = {
    "ADLogInfoClass",
    "AccountInfoClass",
    "AccountListClass",
    "AddAuctionResultClass",
    "ArchivementInfoClass",
    "ArmyUserDataClass",
    "ArmyUserInfoClass",
    "ArmyUserUpdateDataClass",
    "ArmyUserUpdateInfoClass",
    "AssetDataInfoClass",
    "AuctionDataClass",
    "AuctionDurationDaysClass",
    "AuctionInfoClass",
    "AuctionReportItemInfoClass",
    "AuctionReviewDataClass",
    "AuctionReviewDetailDataClass",
    "BlackSmithDataClass",
    "RaidLuckyBoxData",
    "RequestGuildJoinResultClass",
    "RequestGuildRequestJoinDecisionResultClass",
    "RequestGuildRequestJoinListClass",
    "TicketData",
    "TicketInfo",
    "TotalProductCountInfo",
};

// The root of the source tree; the headers and the list of stored records are found from here.
const fs::path project = Folders::Assets().parent_path();

// Of an enumeration the number and the name.
struct StoredMember {
	// For a record, `value` is a sample in JSON that the reader must accept. For an enumeration it
	// stays empty, and `key` is the number.
	std::string key, name, value;
};

// By the name of the record or enumeration.
std::map<std::string, std::vector<StoredMember>> ReadStoredRecords() {
	std::map<std::string, std::vector<StoredMember>> records;
	std::ifstream file(project / "tests/stored_records.txt");
	// The map does not move its elements when it grows, so the pointer stays good until the next
	// heading replaces it.
	std::vector<StoredMember>* record = nullptr;
	for (std::string line; std::getline(file, line);) {
		if (line.empty() || line[0] == '#')
			continue;
		// A line without a leading tab is the name of a record or enumeration, and the tabbed
		// lines below it are its members.
		if (line[0] != '\t') {
			record = &records[line];
			continue;
		}
		StoredMember& member = record->emplace_back();
		std::istringstream words(line);
		// The words are split at blanks, so a tabbed line with 3, level and 5 gives the key "3",
		// the name "level" and the value "5". A sample value must not contain blanks itself.
		words >> member.key >> member.name >> member.value;
	}
	return records;
}

// Calls `take(type, declaration)` for each enumeration that a header declares.
template<class Take>
void EachEnumeration(const Take& take) {
	// The leading line break admits only declarations at the very start of a line, not the macro's
	// own definition or a mention within a line.
	constexpr std::string_view mark = "\nENUM(";
	for (const char* folder : {"src", "server"})
		for (const fs::directory_entry& entry : fs::recursive_directory_iterator(project / folder)) {
			if (entry.path().extension() != ".h")
				continue;
			std::stringstream content;
			content << std::ifstream(entry.path()).rdbuf();
			std::string_view rest = content.view();
			for (size_t at = rest.find(mark); at != rest.npos; at = rest.find(mark)) {
				rest.remove_prefix(at + mark.size());
				const size_t comma = rest.find(',');
				// For "ENUM(eKind, A, B)" this passes "eKind" and " A, B". The declaration ends at
				// the first closing bracket and is a view into the file's text, valid only during
				// the call.
				take(std::string(rest.substr(0, comma)), rest.substr(comma + 1, rest.find(')') - comma - 1));
			}
		}
}

// Lays one record out flat: `fields`, `keys` and `names` run in parallel, one place for each
// field, marks included. The fields point into the record that was passed in, so it must outlive
// this object. A field that is not written has an empty key.
class Members final : public FieldVisitor {
public:
	Members(const ValueType& type, void* record) { type.fields(record, *this); }

	void Take(const char* names, std::initializer_list<Field> list) override {
		KeyCounter keyCounter(names);
		size_t entry = 0;
		for (const Field& field : list) {
			fields.push_back(field);
			keys.emplace_back(keyCounter.Next(field));
			// The parameter hides the member of the same name, hence `this`. `entry` counts marks
			// too, because MemberName goes by the place in the declared list.
			this->names.emplace_back(MemberName(names, entry++));
		}
	}

	std::vector<Field> fields;
	std::vector<std::string> keys;
	std::vector<std::string> names;
};

// Fills any value with random content by walking its type description. The generator has a fixed
// seed, so a failure comes back in the next run.
class Filler {
public:
	void Fill(const ValueType& type, void* value, int depth = 0) {
		switch (type.kind) {
		case ValueType::Bool:
			*static_cast<bool*>(value) = Draw(2) == 1;
			break;
		case ValueType::Signed:
		case ValueType::Unsigned: {
			// About a third of the integers are 0 to 9, and the others use all bits, so both small
			// and extreme values occur.
			const uint64_t bits = Draw(3) == 0 ? Draw(10) : random();
			std::memcpy(value, &bits, type.size);
			break;
		}
		// The exponent runs from -80 to 19 on a 32-bit number, so the result stays below about 2
		// to the power of 50: never infinite, which JSON could not express. Double does the same
		// in a wider range.
		case ValueType::Float:
			*static_cast<float*>(value) = std::ldexp(float(int32_t(random())), int(Draw(100)) - 80);
			break;
		case ValueType::Double:
			*static_cast<double*>(value) = std::ldexp(double(int64_t(random())), int(Draw(1000)) - 800);
			break;
		case ValueType::Text:
			*static_cast<std::string*>(value) = Text();
			break;
		// Half of the amounts are the product of two 64-bit numbers and so exceed what one integer
		// can hold.
		case ValueType::Amount:
			*static_cast<Bi*>(value) = Bi(int64_t(random())) * Bi(int64_t(Draw(2) ? random() : 1));
			break;
		case ValueType::Record:
			// Marks such as HashBegins stand among the fields but have no value to fill.
			for (const Field& field : Members(type, value).fields)
				if (field.mark == Field::Member)
					Fill(*field.type, field.value, depth + 1);
			break;
		case ValueType::List:
		case ValueType::Maybe:
			// The same record is filled many times over, so the old elements have to go first.
			type.clear(value);
			// A list gets 0 to 3 elements and a Maybe 0 or 1. From depth 6 on both stay empty,
			// which ends records that contain themselves.
			for (uint64_t count = Draw(type.kind == ValueType::List ? 4 : 2); count > 0 && depth < 6; count--)
				Fill(*type.element, type.add(value), depth + 1);
			break;
		case ValueType::Array: {
			// The places of an array are fixed, so nothing is cleared or added: each one is filled
			// where it lies, one element size after the other.
			const Items items = type.items(value);
			for (size_t i = 0; i < items.count; i++)
				Fill(*type.element, items.first + i * type.element->size, depth + 1);
			break;
		}
		case ValueType::Map:
			type.clear(value);
			for (uint64_t count = Draw(4); count > 0 && depth < 6; count--)
				Fill(*type.element, type.addEntry(value, std::to_string(Draw(100))), depth + 1);
			break;
		}
	}

private:
	uint64_t Draw(uint64_t count) { return random() % count; }

	std::string Text() {
		// Pieces that are hard for a JSON writer: quotes, backslashes, control characters, letters
		// of two, three and four bytes, and words that look like syntax.
		static constexpr std::string_view pieces[] = {"a",    "Z",    "0", " ",  "\"",   "\\", "/",   "\n",
		                                              "\x01", "\x7F", "é", "일", "\r\n", "😀",  "{0}", "null"};
		std::string text;
		for (uint64_t count = Draw(8); count > 0; count--)
			text += pieces[Draw(std::size(pieces))];
		return text;
	}

	std::mt19937_64 random{7};
};

class EveryRecord : public testing::Test {
protected:
	using Record = std::unique_ptr<void, void (*)(void*)>;

	// Follows the linked list of registered records and hands each to `check` together with a new
	// instance, which is destroyed afterwards even if the check returns early. A failing ASSERT
	// leaves only the check of that record, so the walk goes on with the next.
	static void Walk(const std::function<void(const RecordEntry& entry, const Record& record)>& check) {
		for (const RecordEntry* entry = RecordEntry::first; entry; entry = entry->next) {
			// Adds the record's name to each failure reported inside the check.
			SCOPED_TRACE(entry->type.name);
			check(*entry, Record(entry->make(), entry->destroy));
		}
	}

	Filler filler;
};

} // namespace

TEST_F(EveryRecord, ComesBackAsItWasWritten) {
	Walk([&](const RecordEntry& entry, const Record& record) {
		const Members members(entry.type, record.get());
		// A member without a key is missing from the text, so the copy cannot have its value. For
		// such records only the texts are compared, not the records and their hashes.
		bool allWritten = true;
		for (size_t i = 0; i < members.fields.size(); i++)
			allWritten &= members.fields[i].mark != Field::Member || !members.keys[i].empty();
		for (int i = 0; i < 20; i++) {
			filler.Fill(entry.type, record.get());
			const std::string text = Write(entry.type, record.get());
			const Record copy(entry.make(), entry.destroy);
			ASSERT_TRUE(Read(entry.type, copy.get(), text));
			// The text of the copy is compared, which also finds values that were read without an
			// error but changed on the way.
			ASSERT_EQ(Write(entry.type, copy.get()), text);
			if (allWritten) {
				ASSERT_TRUE(Equal(entry.type, record.get(), copy.get())) << text;
				ASSERT_EQ(Hash(entry.type, record.get()), Hash(entry.type, copy.get()));
			}
		}
	});
}

TEST_F(EveryRecord, ChangesItsHashWithEachHashedMember) {
	Walk([&](const RecordEntry& entry, const Record& record) {
		const Members members(entry.type, record.get());
		// Members before the mark are not tested here. Without a mark the loop starts at the first
		// field.
		size_t hashBegins = 0;
		for (size_t i = 0; i < members.fields.size(); i++)
			if (members.fields[i].mark == Field::HashBegins)
				hashBegins = i;
		for (size_t i = hashBegins; i < members.fields.size(); i++) {
			const Field& field = members.fields[i];
			// An array without places stands for a member that this client does not use.
			if (field.mark != Field::Member ||
			    (field.type->kind == ValueType::Array && field.type->items(field.value).count == 0))
				continue;
			bool moved = false;
			// A refill may draw the old value again, a bool in every second try. Thirty tries make
			// it practically certain that a hashed member changes at least once.
			for (int tries = 0; tries < 30 && !moved; tries++) {
				const int32_t before = Hash(entry.type, record.get());
				filler.Fill(*field.type, field.value);
				moved = Hash(entry.type, record.get()) != before;
			}
			// Works both ways: a hashed member has to move the hash, and one that is not hashed
			// must not move it in any of the tries.
			EXPECT_EQ(moved, field.hash) << members.names[i];
		}
	});
}

TEST_F(EveryRecord, HasTheKeysThatTheServerKnows) {
	Walk([](const RecordEntry& entry, const Record& record) {
		const std::string name = entry.type.name;
		const Members members(entry.type, record.get());
		std::set<std::string> keys;
		// Inserting fails on a key that is already there. Empty keys may repeat, since they are
		// not written.
		for (const std::string& key : members.keys)
			EXPECT_TRUE(key.empty() || keys.insert(key).second) << "two members have the key " << key;
		// An `EntryId` is one member of any record.
		if (name.starts_with("Test") || name == "EntryId")
			return;
		// Keys "1" and "2" without "0" mean counting from one, and then the record must be in the
		// list. With a "0" it must not be.
		EXPECT_EQ(keys.contains("1") && !keys.contains("0"), countedFromOne.contains(name));
		for (size_t i = 0; i < members.fields.size(); i++) {
			const Field& field = members.fields[i];
			const std::string member = name + "." + members.names[i];
			// A mark has no type, so that is asked first.
			if (field.type && field.type->kind == ValueType::Bool && !members.keys[i].empty()) {
				EXPECT_EQ(field.boolToInt, zeroOneFlags.contains(member)) << member;
			}
		}
		// A flag that the record lacks has another name there.
		for (const std::string_view flag : zeroOneFlags) {
			// The dot belongs to the comparison, so that a record whose name is the beginning of
			// another one does not claim the other's flags.
			const bool here = flag.starts_with(name + ".");
			EXPECT_TRUE(!here || std::ranges::count(members.names, flag.substr(name.size() + 1)) == 1) << flag;
		}
	});
}

TEST_F(EveryRecord, ReadsWhatIsStored) {
	const auto stored = ReadStoredRecords();
	ASSERT_FALSE(stored.empty());
	Walk([&](const RecordEntry& entry, const Record& record) {
		const auto found = stored.find(entry.type.name);
		// Records that are not in the list are passed over. Those that a listed record contains
		// are demanded further down.
		if (found == stored.end())
			return;
		const std::vector<StoredMember>& known = found->second;
		std::string text;
		// Joins the samples into one object, such as {"0":5,"1":2. The closing brace follows in
		// the call of Read.
		for (const StoredMember& member : known)
			text.append(text.empty() ? "{" : ",").append('"' + member.key + "\":" + member.value);
		// Stays as it was made and shows the default values. A sample has to differ from them,
		// otherwise a member that is no longer read would go unnoticed.
		const Record fresh(entry.make(), entry.destroy);
		ASSERT_TRUE(Read(entry.type, record.get(), text + '}'));
		const Members members(entry.type, record.get()), unset(entry.type, fresh.get());
		// Counts only members with a key, so it walks through the stored list in step with the
		// written ones.
		size_t count = 0;
		for (size_t i = 0; i < members.fields.size(); i++) {
			if (members.keys[i].empty())
				continue;
			// Has to stop here, because the next lines use `count` as an index into the stored
			// list.
			ASSERT_LT(count, known.size()) << members.names[i] << " is new: add it to tests/stored_records.txt";
			EXPECT_EQ(members.names[i], known[count].name) << "new members come last";
			EXPECT_EQ(members.keys[i], known[count++].key) << members.names[i];
			const ValueType* type = members.fields[i].type;
			// An array without places stands for a member that this client does not use.
			if (type->kind != ValueType::Array || type->items(members.fields[i].value).count > 0) {
				EXPECT_NE(Write(*type, members.fields[i].value), Write(*type, unset.fields[i].value))
				    << members.names[i] << " has lost its value";
			}
			// Goes through lists, arrays and maps down to the innermost element, so a list of
			// records demands that the record is listed as well.
			while (type->element)
				type = type->element;
			const std::string name = type->enumeration ? TypeName(*type->enumeration) : type->name ? type->name : "";
			EXPECT_TRUE(name.empty() || stored.contains(name))
			    << name << " is stored, too: add it to tests/stored_records.txt";
		}
		// Stored members that are left over belong to a member that was removed or is no longer
		// written.
		EXPECT_EQ(count, known.size()) << "a stored member has no place any more";
	});
}

TEST(EveryEnumeration, KeepsWhatIsStored) {
	// A copy that may change: each enumeration found in a header is taken out, so the remainder
	// shows what no header declares.
	auto stored = ReadStoredRecords();
	// Nobody stores those that mark where others begin and end.
	const auto isMarker = [](std::string_view name) {
		return name == "None" || name.ends_with("Start") || name.ends_with("End") || name.ends_with("Max");
	};
	EachEnumeration([&](const std::string& type, std::string_view declaration) {
		const auto found = stored.extract(type);
		if (found.empty())
			return;
		const EnumNames names(type, declaration);
		std::set<std::string_view> known;
		for (const StoredMember& one : found.mapped()) {
			// Looks the stored name up and compares numbers, so neither renaming nor inserting in
			// the middle goes unnoticed. A failure leaves only this enumeration.
			ASSERT_EQ(names.Value(one.name), std::stoi(one.key))
			    << type << "::" << one.name << " is stored: it keeps its name and number, and new ones come last";
			known.insert(one.name);
		}
		for (const EnumNames::Entry& entry : names.Entries())
			EXPECT_TRUE(isMarker(entry.name) || known.contains(entry.name))
			    << type << "::" << entry.name << " is new: add it to tests/stored_records.txt";
	});
	// Records remain here too, as they are not declared with ENUM. The small e at the beginning
	// tells the enumerations apart.
	for (const auto& [type, members] : stored)
		EXPECT_FALSE(type.starts_with('e')) << type << " is stored, but no header declares it";
}

// Whatever a peer sends, the reader answers with a record or a JsonError.
TEST_F(EveryRecord, SurvivesDamagedTexts) {
	Log::SetPrinting(false);
	std::mt19937 random(3);
	Walk([&](const RecordEntry& entry, const Record& record) {
		for (int i = 0; i < 50; i++) {
			filler.Fill(entry.type, record.get());
			std::string text = Write(entry.type, record.get());
			// Overwrites one to three bytes: the count starts at 0 to 2 and runs down to 0
			// inclusive. The replacements are mostly JSON syntax, plus a byte that is not valid
			// UTF-8.
			for (int damages = random() % 3; damages >= 0; damages--)
				text[random() % text.size()] = "{}[]\",:0-e\\u\xFF"[random() % 13];
			const Record copy(entry.make(), entry.destroy);
			try {
				// The result is not looked at, because a damaged text may still be readable. What
				// was read must then also be writable, and any exception other than JsonError
				// fails the test.
				Read(entry.type, copy.get(), text);
				Write(entry.type, copy.get());
			} catch (const JsonError&) {
			}
		}
	});
	Log::SetPrinting(true);
}
