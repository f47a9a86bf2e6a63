#pragma once

#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/pvp_requests.h"
#include "net/requests.h"
#include "ui/cell_list.h"
#include "ui/tabs.h"
#include "ui/toast.h"

#include <algorithm>

// One battle of a log. What its cell shows beyond this is up to its kind, which also says by `Log` what it is made of,
// by `Ask` how the server is asked for such, by `layout` how it looks, and by `emptyText` that there is none.
class BattleLogRow : public Component {
protected:
	void ShowResult(bool won, eBattleLogType type, const std::string& kind, const std::string& date);

private:
	Ref<Sprite> frame;
	Ref<Label> description;
	Ref<Label> result;
	Ref<Label> rating;
	BIND(BattleLogRow, frame, description, result, rating)
};

// The last battles: in one tab those that the own side began, in the other those of others against it.
template<class Row>
class BattleLogPage : public Window, public iTabControl {
public:
	void Made() override { tabControl->Init(this, 0); }

	void Show() {
		for (const eBattleLogType type : {eBattleLogType::Attack, eBattleLogType::Defence})
			ShowTabName(type);
		tabControl->SetActiveTab(0);
		Ask(eBattleLogType::Attack);
	}

	void OnChangedTab(int, int tabIndex) override {
		if (tabIndex != tabControl->GetActivedIndex())
			Ask(eBattleLogType(tabIndex));
	}

	void ShowList(const SafeList<typename Row::Log>& list, eBattleLogType type) {
		rows.Show(grid.Get(), list, [&](Row& row, const typename Row::Log& log) { row.Init(log, type); });
		scrollView->ToStart();
		Tell(list.empty() ? Locale::Text(Row::emptyText) : "");
		ShowTabName(type);
		if (list.empty())
			return;
		const auto won = std::ranges::count(list, 1, &Row::Log::result);
		const bool attack = type == eBattleLogType::Attack;
		tabControl->SetLabel(int(type), Format("{0}({1}: {2}%)", GetTabName(type),
		                                       Locale::Text(attack ? "공격 성공률" : "방어 성공률"),
		                                       won * 100 / std::ssize(list)));
	}

protected:
	Ref<TabControl> tabControl;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Label> info;

private:
	static std::string GetTabName(eBattleLogType type) {
		return Locale::Text(type == eBattleLogType::Attack ? "공격 로그" : "방어 로그");
	}
	void ShowTabName(eBattleLogType type) { tabControl->SetLabel(int(type), GetTabName(type)); }
	void Tell(std::string text) {
		info->SetActive(!text.empty());
		info->SetText(std::move(text));
	}

	// Only the answer to the last question counts.
	void Ask(eBattleLogType type) {
		rows.Clear();
		Tell("");
		const auto request = Row::Ask(type);
		const auto take = [this, type, question = ++questions](const auto* reply) {
			if (question != questions)
				return;
			if (reply)
				ShowList(reply->battleLogList, type);
			else
				Tell(Toast::GetMessage(eToastMessage::NeedToConnect));
		};
		using Reply = typename std::remove_const_t<decltype(request)>::Reply;
		if (!Requests::Send(this, request, take))
			take(static_cast<const Reply*>(nullptr));
	}

	CellList<Row> rows{Row::layout};
	int questions = 0;
};
