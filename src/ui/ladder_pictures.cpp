/*
 * Registers two motifs during static initialisation, which fill the cell board with a badge for
 * each rank grade and a cell for each stage mode.
 */
#include "data/ranks.h"
#include "ui/cell_board.h"
#include "ui/current_pvp_info.h"
#include "ui/motifs.h"
#include "ui/select_stage.h"

namespace {

void ShowBadges(int) {
	CellBoard& board = CellBoard::Instance();
	board.Show(160, 128);
	for (const EnumNames::Entry& entry : NamesOf(eRankGrade{}).Entries()) {
		// Each grade gets a place nine behind the next higher one: value 9 gives 1, value 8 gives
		// 10 and value 1 gives 73. Value 0 stands outside of the ladder.
		const int32_t place = entry.value == 0 ? MyPvPInfoClass::notRanked : 1 + 9 * (9 - entry.value);
		board.Add<CurrentPvPInfo>("CurrentPvPInfo")
		    .Init(eRankGrade(entry.value), Util::GetPvPName(ePvPType(entry.value)), 1000 + 31 * entry.value, place);
	}
	board.Add<CurrentPvPInfo>("CurrentPvPInfo").Init(eRankGrade::Gold1, "", 1'234'567, 9998, true);
}

void ShowRegions(int) {
	CellBoard& board = CellBoard::Instance();
	board.Show(64, 64);
	for (const EnumNames::Entry& entry : NamesOf(eStageMode{}).Entries()) {
		SelectStage& cell = board.Add<SelectStage>("SelectStage");
		cell.Init(eStageMode(entry.value));
		cell.SetSelected(cell.GetRegion() == SelectStage::GetLast(), false);
	}
}

const bool badges = Motifs::Add("CurrentPvPInfo", &ShowBadges);
const bool regions = Motifs::Add("SelectStage", &ShowRegions);

} // namespace
