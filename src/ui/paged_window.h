#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/record.h"
#include "net/requests.h"

#include <functional>
#include <string>

// A window with a list that the server hands out page by page. Its layout arranges the rows as it likes: `grid` holds
// them, and with it come the layouts "parts/PageState", which stands over the rows, and "parts/PageButtons".
//
//     ShowPages(RequestRankingClass{.pvpType = type}, [this](const RankingDataClass& reply) {
//         rows.Show(grid.Get(), reply.rankingList, …);
//         return CountRows(reply.rankingList);
//     });
class PagedWindow : public Window {
public:
	void OnClick_Prev() { TurnTo(page - 1); }
	void OnClick_Next() { TurnTo(page + 1); }
	void OnClick_Again() { TurnTo(page); }

protected:
	// From the first page on. The request says which list, and in which order; `fill` shows a page and tells how many
	// rows it has. Only the answer to the last question counts, also when it was for another list.
	template<class Request, class Fill>
	void ShowPages(Request request, Fill fill) {
		ask = [this, request = std::move(request), fill = std::move(fill)](int32_t wanted, int question) mutable {
			request.page = wanted;
			return Requests::Send(this, request, [=, this](const typename Request::Reply* reply) {
				if (question == questions)
					reply ? Take(wanted, fill(*reply), size_t(std::max(reply->paging, 0))) : Fail();
			});
		};
		page = 0;
		grid->SetActive(false);
		TurnTo(0);
	}
	// With those that this client cannot read: they fill the page too.
	template<class T>
	static size_t CountRows(const SafeList<T>& rows) {
		return rows.size() + rows.unread.size();
	}
	// For pictures and tests: a page that is there already.
	void ShowPage(size_t rows, size_t rowsOfPage) { Take(0, rows, rowsOfPage); }
	// The last row of the page has gone. What follows takes its place, or the text that nothing is there.
	void FillGap();
	bool IsWaiting() const { return waiting->ActiveSelf(); }

	std::string emptyText; // instead of rows
	int32_t page = 0;      // the first one is 0
	Ref<ScrollView> scrollView;
	Ref<Node> grid;

private:
	void TurnTo(int32_t wanted);
	void Take(int32_t taken, size_t rows, size_t rowsOfPage);
	void Fail();
	void Tell(std::string text, bool canAskAgain);

	Ref<Label> info;
	Ref<Node> waiting;
	Ref<Node> againButton;
	Ref<Button> prevButton;
	Ref<Button> nextButton;
	BIND(PagedWindow, scrollView, grid, info, waiting, againButton, prevButton, nextButton)
	HANDLERS(PagedWindow, OnClick_Prev, OnClick_Next, OnClick_Again)

	std::function<bool(int32_t wanted, int question)> ask;
	int questions = 0;
};
