#include "data/kept_record.h"

#include "data/user_data.h"
#include "engine/game.h"

namespace {

struct KeptEntries {
	std::vector<Ref<KeptEntry>> all;
	int64_t last = 0;
};

} // namespace

// The changed records, in the form that the list has.
class KeptRecords : public SavePart {
public:
	using SavePart::SavePart;

protected:
	std::string Write() override {
		std::string text;
		if (!owner.IsMyData())
			return text;
		std::vector<Ref<KeptEntry>>& all = Game::Current().Slot<KeptEntries>().all;
		std::erase_if(all, [](const Ref<KeptEntry>& one) { return !one; });
		for (const Ref<KeptEntry>& entry : all) {
			if (!entry->isListed)
				continue;
			if (const std::optional<int32_t> stored = std::exchange(entry->stored, {}))
				SetStored(entry->number, *stored);
			if (Changed(entry->number, entry->GetHash()))
				text.append(text.empty() ? "[" : ",").append(ServerPrefabData::SetBySave(entry->key, entry->GetText()));
		}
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
