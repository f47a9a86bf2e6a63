/*
 * Asks for one page at a time and switches the window between waiting, rows, an empty text and a
 * failure that can be asked again. `TurnTo` starts a question, which ends in `Take` or `Fail`.
 */
#include "ui/paged_window.h"

#include "ui/toast.h"

#include <algorithm>

void PagedWindow::TurnTo(int32_t wanted) {
	waiting->SetActive(true);
	info->SetActive(false);
	againButton->SetActive(false);
	prevButton->SetInteractable(false);
	nextButton->SetInteractable(false);
	page = std::max(wanted, 0);
	// The number rises before asking, so an answer to an earlier question no longer matches and is
	// dropped.
	if (!ask(page, ++questions))
		Fail();
}

void PagedWindow::Take(int32_t taken, size_t rows, size_t rowsOfPage) {
	page = taken;
	waiting->SetActive(false);
	grid->SetActive(rows > 0);
	scrollView->ToStart();
	prevButton->SetInteractable(page > 0);
	// A full page hints at another: 20 rows of 20 allow the next, 19 do not.
	nextButton->SetInteractable(rows > 0 && rows >= rowsOfPage);
	Tell(rows == 0 ? emptyText : "", false);
}

void PagedWindow::FillGap() {
	if (nextButton->IsEnabled())
		TurnTo(page);
	else
		Tell(emptyText, false);
}

void PagedWindow::Fail() {
	waiting->SetActive(false);
	grid->SetActive(false);
	prevButton->SetInteractable(page > 0);
	Tell(Toast::GetMessage(eToastMessage::NeedToConnect), true);
}

void PagedWindow::Tell(std::string text, bool canAskAgain) {
	info->SetActive(!text.empty());
	info->SetText(std::move(text));
	againButton->SetActive(canAskAgain);
}
