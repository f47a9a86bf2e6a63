/*
 * Prepares an empty grid and a fresh player for cells; the returned reference holds until the next
 * Show or DoHide.
 */
#include "ui/cell_board.h"

UserData& CellBoard::Show(float cellWidth, float cellHeight, float gap) {
	DoHide();
	grid->cellWidth = cellWidth;
	grid->cellHeight = cellHeight;
	grid->gap = gap;
	grid->Invalidate();
	content->SetActive(true);
	player = std::make_unique<UserData>();
	return *player;
}

void CellBoard::DoHide() {
	content->SetActive(false);
	// The cells go before the player whom they may show.
	DestroyChildren(grid->GetNode());
	player = nullptr;
}
