#include "data/ranks.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "modes/pvp_requests.h"
#include "net/requests.h"
#include "ui/cell_list.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"
#include "ui/window_entry.h"

#include <algorithm>

// A match of the player, or one against his team.
class BattleLogItem : public Component {
public:
	void Init(const BattleLogInfoClass& shown, eBattleLogType type) {
		log = shown;
		const bool won = log.result == 1;
		frame->SetName(won ? "row_b" : "row_l");
		portrait->SetName(Util::GetPortrait(log.portraitIndex));
		nickname->SetText(log.nickname);
		description->SetText(Format("{0}({1})", Util::GetPvPName(log.pvpType), log.date));
		result->SetText(Locale::Text(won ? "승리" : "패배"));
		result->SetColor(Color::FromHex(won ? "A8F08A" : "FF9A8A"));
		rating->SetText(type == eBattleLogType::Defence ? "0" : won ? "+5" : "-3");
	}
	void OnClick_Item() { Open::ShowUserInfo(nullptr, log.userNo, log.mainServer, eUserInfoType{}); }

private:
	Ref<Sprite> frame;
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	Ref<Label> description;
	Ref<Label> result;
	Ref<Label> rating;
	BIND(BattleLogItem, frame, portrait, nickname, description, result, rating)
	HANDLERS(BattleLogItem, OnClick_Item)

	BattleLogInfoClass log;
};

// The last matches: those that the player began, and those of others against his team.
class BattleLog : public Window, public iTabControl {
public:
	void Made() override { tabControl->Init(this, 0); }

	void Show() {
		ShowList({}, eBattleLogType::Attack);
		ShowTabName(eBattleLogType::Defence);
		tabControl->SetActiveTab(0);
		Ask(eBattleLogType::Attack);
	}

	void OnChangedTab(int, int tabIndex) override {
		if (tabIndex != tabControl->GetActivedIndex())
			Ask(eBattleLogType(tabIndex));
	}

	void ShowList(const SafeList<BattleLogInfoClass>& list, eBattleLogType type) {
		info->SetActive(list.empty());
		rows.Show(grid.Get(), list, [&](BattleLogItem& row, const BattleLogInfoClass& log) { row.Init(log, type); });
		scrollView->ToStart();
		ShowTabName(type);
		if (list.empty())
			return;
		const auto won = std::ranges::count(list, 1, &BattleLogInfoClass::result);
		const bool attack = type == eBattleLogType::Attack;
		tabControl->SetLabel(int(type), Format("{0}({1}: {2}%)", GetTabName(type),
		                                       Locale::Text(attack ? "공격 성공률" : "방어 성공률"),
		                                       won * 100 / std::ssize(list)));
	}

private:
	static std::string GetTabName(eBattleLogType type) {
		return Locale::Text(type == eBattleLogType::Attack ? "공격 로그" : "방어 로그");
	}
	void ShowTabName(eBattleLogType type) { tabControl->SetLabel(int(type), GetTabName(type)); }

	// Only the answer to the last question counts.
	void Ask(eBattleLogType type) {
		rows.Show(grid.Get(), SafeList<BattleLogInfoClass>(), [](BattleLogItem&, const BattleLogInfoClass&) {});
		Requests::Send<RequestBattleLogClass>(this, {Util::GetUserID(), type},
		                                      [this, type, question = ++questions](const BattleLogDataClass* reply) {
			                                      if (reply && question == questions)
				                                      ShowList(reply->battleLogList, type);
		                                      });
	}

	Ref<TabControl> tabControl;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> info;
	BIND(BattleLog, tabControl, scrollView, grid, info)

	CellList<BattleLogItem> rows{"BattleLogItem"};
	int questions = 0;
};

// The pictures know no server.
static void ShowSample() {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::BattleLog);
	SafeList<BattleLogInfoClass> list;
	for (int32_t i = 0; i < 12; i++)
		list.push_back({i % 2 == 0 ? ePvPType::WorldSeasonPvP : ePvPType::ExpertDaily, 1, i,
		                "Wanderer" + std::to_string(i), 3 + i * 4, i % 3 == 0 ? 0 : 1,
		                "2024-05-0" + std::to_string(1 + i % 9) + " 18:30:00"});
	windows.GetCurrentMessageBoxObject()->Get<BattleLog>()->ShowList(list, eBattleLogType::Attack);
}

static const auto entry = WindowOf<BattleLog>(eMessageBoxType::BattleLog).Sample(&ShowSample);
