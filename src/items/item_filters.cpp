/*
 * Keeps the player's choices for sorting and dismantling as preferences, under keys made for each
 * server. Rows of flags pass through Store and Load as short texts and are read afresh at each
 * call. The list of exempt items lives in the current game instead: IsExcludeItem asks it there,
 * and changes reach the preferences only through SaveExcludeItemList. InitPrefabOption has to fill
 * it first, since saving before that would replace the stored list with one that lacks its
 * entries.
 */
#include "items/item_filters.h"

#include "engine/game.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"

#include <algorithm>

namespace {

// Each flag is a digit and a comma: "1,0,1,0,0,0,".
template<size_t count>
void Store(const std::string& name, const std::array<bool, count>& flags) {
	std::string text;
	for (const bool flag : flags)
		text += flag ? "1," : "0,";
	Preferences::SetText(Util::GetServerKey(name), text);
}

// A text with too few flags counts as absent, and what is absent is stored with its first value.
template<size_t count>
std::array<bool, count> Load(const std::string& name, const std::array<bool, count>& first) {
	const std::string text = Preferences::GetText(Util::GetServerKey(name));
	// One comma less than there are flags is enough, since the last flag need not have one behind
	// it: four flags pass with three commas.
	if (std::count(text.begin(), text.end(), ',') < ptrdiff_t(count) - 1) {
		Store(name, first);
		return first;
	}
	std::array<bool, count> flags{};
	std::string_view rest = text;
	for (bool& flag : flags) {
		const size_t end = std::min(rest.find(','), rest.size());
		// Whatever is not exactly 0 counts as set, an empty piece too.
		flag = rest.substr(0, end) != "0";
		// Cut to the length that is left, because removing more than that from a string_view is
		// undefined.
		rest.remove_prefix(std::min(end + 1, rest.size()));
	}
	return flags;
}

// Only the first flag is named; the other three become false.
constexpr Util::ItemSellQualityOption lowestQuality = {true};

std::string QualityName(size_t kind) {
	return "itemSellQualityOption" + std::to_string(kind);
}

} // namespace

Util::ItemSortOption Util::GetItemSortOption() {
	return Load("ItemSortOption", ItemSortOption{true, false, true});
}

void Util::SaveItemSortOption(const ItemSortOption& option) {
	Store("ItemSortOption", option);
}

Util::ItemSellOption Util::GetItemSellOption() {
	// At first only weapons and armour, the third and fourth flags, may go.
	return Load("ItemSellOption", ItemSellOption{false, false, true, true});
}

void Util::SaveItemSellOption(const ItemSellOption& option) {
	Store("ItemSellOption", option);
}

std::array<Util::ItemSellQualityOption, 6> Util::GetItemSellQualityOption() {
	std::array<ItemSellQualityOption, 6> options;
	for (size_t kind = 0; kind < options.size(); kind++)
		options[kind] = Load(QualityName(kind), lowestQuality);
	return options;
}

void Util::SaveItemSellQualityOption(const std::array<ItemSellQualityOption, 6>& options) {
	for (size_t kind = 0; kind < options.size(); kind++)
		Store(QualityName(kind), options[kind]);
}

Util::ItemSellQualityOption Util::GetItemSellSimpleQualityOption() {
	return Load("itemSellSimpleQualityOption", lowestQuality);
}

void Util::SaveItemSellSimpleQualityOption(const ItemSellQualityOption& option) {
	Store("itemSellSimpleQualityOption", option);
}

bool Util::IsUseSimpleItemSellSettings() {
	return Preferences::GetInt(GetServerKey("ItemSellFilterSetting")) == 0;
}

void Util::SaveUseSimpleItemSellSettings(bool simple) {
	Preferences::SetInt(GetServerKey("ItemSellFilterSetting"), simple ? 0 : 1);
}

bool Util::IsExcludeItem(int32_t itemID, int32_t itemQuality) {
	return std::ranges::any_of(ExcludeItemList(), [&](const ExcludeItemInfo& item) {
		return item.itemID == itemID && item.itemQuality == itemQuality;
	});
}

SafeList<ExcludeItemInfo>& Util::ExcludeItemList() {
	return Game::Current().Slot<SafeList<ExcludeItemInfo>>();
}

void Util::SaveExcludeItemList() {
	Preferences::SetText(GetServerKey("ExcludeItemList"), Serialize(ExcludeItemList()));
}

void Util::InitPrefabOption() {
	SafeList<ExcludeItemInfo>& list = ExcludeItemList();
	// Entries read earlier must not stay, and the first save below relies on the empty list.
	list = {};
	// Without this marker the empty list is written over whatever is stored, so the key must keep
	// its spelling.
	const std::string marker = GetServerKey("InitExcludeItemLIst");
	if (Preferences::GetInt(marker, -1) == -1) {
		SaveExcludeItemList();
		Preferences::SetInt(marker, 1);
		return;
	}
	// What stands before a fault still guards its items, and the text stays as it is until the player changes the list.
	try {
		Records::Read(Records::valueType<SafeList<ExcludeItemInfo>>, &list,
		              Preferences::GetText(GetServerKey("ExcludeItemList")));
	} catch (const JsonError& error) {
		Log::Error(std::string("the list of items that are never dismantled is damaged: ") + error.what());
	}
}
