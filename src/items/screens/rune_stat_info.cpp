/*
 * Lists the stats that the runes give, one row for each stat type. Show collects the types and the
 * list hands them to the rows, whose Init reads the value from the player's rune data and writes
 * it out. A row remembers its type, so that its help button can describe the right stat.
 */
#include "data/my_player.h"
#include "engine/window.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "items/stat_names.h"
#include "items/user_rune_inventory_data.h"
#include "ui/cell_list.h"
#include "ui/doors/dialogs.h"
#include "ui/window_entry.h"

using namespace ExtensionMethods;

// One value of the runes together, short and in full.
class RuneStatInfoItem : public Component {
public:
	void Init(eStatType newStat);
	void OnClick_Help() { Open::SimpleOK(nullptr, Util::GetStatDescription(stat)); }

private:
	Ref<Label> title;
	Ref<Label> abbValue;
	Ref<Label> realValue;
	BIND(RuneStatInfoItem, title, abbValue, realValue)
	HANDLERS(RuneStatInfoItem, OnClick_Help)

	eStatType stat = eStatType::Attack;
};

// What the runes of the active set give to every hero.
class RuneStatInfo : public Window {
public:
	void Show();

private:
	Ref<Label> note;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(RuneStatInfo, note, scrollView, grid)

	CellList<RuneStatInfoItem> itemList{"RuneStatInfoItem"};
};

static const auto entry = WindowOf<RuneStatInfo>(eMessageBoxType::RuneStatInfo);

void RuneStatInfoItem::Init(eStatType newStat) {
	stat = newStat;
	title->SetText(Util::GetStatName(stat, true));
	const UserRuneInventoryData& runes = Mine<UserRuneInventoryData>();
	// The order of the enum decides how a stat is read. Types up to MagicDefence are whole
	// numbers, written short and in full. Later ones are percentages with the same text in both
	// labels. A new type must stand on the right side of MagicDefence, or it is read through the
	// wrong getter.
	if (stat <= eStatType::MagicDefence) {
		const int64_t value = runes.GetStatLongValue(stat);
		abbValue->SetText(ToAbbFormat(value));
		realValue->SetText(ToNumberFormat(value));
		return;
	}
	const std::string value = Format("{0}%", ToDecimalPointFormat(runes.GetStatFloatValue(stat), 2));
	abbValue->SetText(value);
	realValue->SetText(value);
}

void RuneStatInfo::Show() {
	note->SetText(Util::GetNonBreakSpecialChar("*") + Locale::Text("룬 스텟은 모든 캐릭터에 적용됩니다."));
	std::vector<eStatType> stats;
	// Numbers from 0 up to Max, without Max itself, are cast to types, so the enum must run
	// without gaps.
	for (int32_t stat = 0; stat < int32_t(eStatType::Max); stat++)
		stats.push_back(eStatType(stat));
	itemList.Show(grid.Get(), stats, [](RuneStatInfoItem& row, eStatType stat) { row.Init(stat); });
	scrollView->ToStart();
}
