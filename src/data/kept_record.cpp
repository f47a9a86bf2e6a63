#include "data/kept_record.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/text_hash.h"

namespace {

struct KeptEntries {
	std::vector<Ref<KeptEntry>> all;
	int64_t last = 0;
};

} // namespace

// The changed records and the values that came with goods, in the form that the list has.
class KeptRecords : public SavePart {
public:
	using SavePart::SavePart;

protected:
	std::string Write() override {
		std::string text;
		if (!owner.IsMyData())
			return text;
		const auto add = [&text](const std::string& entry) { text.append(text.empty() ? "[" : ",").append(entry); };
		std::vector<Ref<KeptEntry>>& all = Game::Current().Slot<KeptEntries>().all;
		std::erase_if(all, [](const Ref<KeptEntry>& one) { return !one; });
		for (const Ref<KeptEntry>& entry : all) {
			if (!entry->isListed)
				continue;
			// Small changes can leave a hash the same. So the changes are counted.
			if (auto stored = std::exchange(entry->stored, {})) {
				entry->text = std::move(*stored);
				SetStored(entry->number, ++entry->changes);
			}
			if (std::string now = entry->GetText(); now != entry->text) {
				entry->text = std::move(now);
				entry->changes++;
			}
			if (Changed(entry->number, entry->changes))
				add(ServerPrefabData::SetBySave(entry->key, entry->text));
		}
		int64_t number = 0; // below those of the records
		for (const std::string& entry : ServerPrefabData::GetAllWithGoods())
			if (Changed(--number, TextHash(entry)))
				add(entry);
		return text.empty() ? text : text + ']';
	}
	// They come with the list.
	void Read(const std::string&) override {}
};

static const RegisterPart<KeptRecords> part(12);

KeptEntry::KeptEntry(std::string_view key) : key(key) {
	KeptEntries& entries = Game::Current().Slot<KeptEntries>();
	number = ++entries.last;
	entries.all.emplace_back(this);
}
