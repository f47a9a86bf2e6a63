#include "data/kept_record.h"

#include "engine/game.h"

namespace {

struct KeptEntries {
	std::vector<Ref<KeptEntry>> all;
};

template<class Visit>
void ForEach(Visit visit) {
	std::vector<Ref<KeptEntry>>& all = Game::Current().Slot<KeptEntries>().all;
	std::erase_if(all, [](const Ref<KeptEntry>& one) { return !one; });
	for (const Ref<KeptEntry>& one : all)
		visit(*one);
}

} // namespace

KeptEntry::KeptEntry() {
	Game::Current().Slot<KeptEntries>().all.emplace_back(this);
}

void KeptEntry::SetWritten(int64_t bundle) {
	ForEach([&](KeptEntry& entry) { entry.OnWritten(bundle); });
}

bool KeptEntry::SetSaved(int64_t bundle) {
	bool changed = false;
	ForEach([&](KeptEntry& entry) { changed |= entry.OnSaved(bundle); });
	return changed;
}

void KeptEntry::SetFailed(int64_t bundle) {
	ForEach([&](KeptEntry& entry) { entry.OnFailed(bundle); });
}
