/*
 * Gives the general battle log page its rows for PvP matches and registers the window. The page
 * sends the request that BattleLogItem::Ask builds, and hands each record of the reply to Init,
 * which fills its own widgets and leaves the rest to ShowResult of the base.
 */
#include "modes/screens/battle_log_page.h"

#include "data/ranks.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/window_entry.h"

// The rating is fixed text by case and not read from the record: 0 for a defence, +5 for an attack
// won, -3 for one lost.
void BattleLogRow::ShowResult(bool won, eBattleLogType type, const std::string& kind, const std::string& date) {
	frame->SetName(won ? "row_b" : "row_l");
	description->SetText(Format("{0}({1})", kind, date));
	result->SetText(Locale::Text(won ? "승리" : "패배"));
	result->SetColor(Color::FromHex(won ? "A8F08A" : "FF9A8A"));
	rating->SetText(type == eBattleLogType::Defence ? "0" : won ? "+5" : "-3");
}

// A match of the player, or one against his team.
class BattleLogItem : public BattleLogRow {
public:
	using Log = BattleLogInfoClass;
	static constexpr const char *layout = "BattleLogItem", *emptyText = "PvP 전투 로그가 없습니다.";
	static RequestBattleLogClass Ask(eBattleLogType type) { return {Util::GetUserID(), type}; }

	void Init(const Log& shown, eBattleLogType type) {
		// Copied, because a later click still needs the user number and server.
		log = shown;
		portrait->SetName(Util::GetPortrait(log.portraitIndex));
		nickname->SetText(log.nickname);
		// A result of 1 is a win and other values a loss; the page counts its percentage by the
		// same 1.
		ShowResult(log.result == 1, type, Util::GetPvPName(log.pvpType), log.date);
	}
	void OnClick_Item() { Open::ShowUserInfo(nullptr, log.userNo, log.mainServer, eUserInfoType{}); }

private:
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	BIND(BattleLogItem, portrait, nickname)
	HANDLERS(BattleLogItem, OnClick_Item)

	Log log;
};

// Names the widgets inherited from the page, which are protected there for this purpose.
class BattleLog : public BattleLogPage<BattleLogItem> {
	BIND(BattleLog, tabControl, scrollView, grid, info)
};

// The pictures know no server.
static void ShowSample() {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::BattleLog);
	// Goes straight to ShowList, past the request. Of twelve matches, every third is lost, so 8
	// are won and the tab reads 8 * 100 / 12 = 66%.
	SafeList<BattleLogInfoClass> list;
	for (int32_t i = 0; i < 12; i++)
		list.push_back({i % 2 == 0 ? ePvPType::WorldSeasonPvP : ePvPType::ExpertDaily, 1, i,
		                "Wanderer" + std::to_string(i), 3 + i * 4, i % 3 == 0 ? 0 : 1,
		                "2024-05-0" + std::to_string(1 + i % 9) + " 18:30:00"});
	windows.GetCurrentMessageBoxObject()->Get<BattleLog>()->ShowList(list, eBattleLogType::Attack);
}

static const auto entry = WindowOf<BattleLog>(eMessageBoxType::BattleLog).Sample(&ShowSample);
