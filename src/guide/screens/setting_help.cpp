/*
 * Lists the questions players ask and opens a long message with the answer to the one tapped. The
 * table `topics` pairs each question with a function that builds its answer. Show makes a cell for
 * each entry and hands it the entry's index, which comes back through the cell's `asked` signal to
 * ShowDetailInfo. Some answers depend on whether the device offers a sign-in.
 */
#include "engine/device.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "guide/play_tips.h"
#include "ui/cell_list.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/window_entry.h"

#include <initializer_list>

// A question. A tap gives the answer.
class SettingHelpItem : public Component {
public:
	void Init(std::string question, int32_t newIndex) {
		label->SetText(std::move(question));
		index = newIndex;
	}
	void OnClick_Item() { asked(index); }
	// Called before connecting. A cell filled a second time would otherwise keep its earlier
	// connection, and one tap would open the answer twice.
	void Forget() { asked.DisconnectAll(); }

	Signal<int32_t> asked;

private:
	Ref<Label> label;
	BIND(SettingHelpItem, label)
	HANDLERS(SettingHelpItem, OnClick_Item)

	int32_t index = 0;
};

// What players ask, with the answers.
class SettingHelp : public Window, public iMessageBox {
public:
	void Show();

private:
	void ShowDetailInfo(int32_t index);

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(SettingHelp, scrollView, grid)

	CellList<SettingHelpItem> list{"SettingHelpItem"};
};

// Registers the window under its message box type, so that it can be opened by that type alone.
static const auto settingHelp = WindowOf<SettingHelp>(eMessageBoxType::SettingHelp);

namespace {

constexpr const char* contact = "이 외의 다른 복구 문의는 설정 메뉴 -> 문의를 통해 문의해주시길 바랍니다.";

// Like the buttons of the settings, the help names a sign-in only where there is one.
bool HasSignIn() {
	DeviceServices& device = DeviceServices::Current();
	return device.Google() || device.Apple();
}

// Translates each paragraph by itself, puts the mark before it and a blank line between two. The
// paragraphs "a" and "b" with the mark "*" become "*a", a blank line, "*b".
std::string Join(std::initializer_list<const char*> paragraphs, const std::string& mark = {}) {
	std::string text;
	for (const char* const paragraph : paragraphs)
		text += (text.empty() ? "" : "\r\n\r\n") + mark + Locale::Text(paragraph);
	return text;
}

std::string TellBasics() {
	return Join(
	    {"광산에서는 영혼의 장비를 제작하는데 사용되는 광석을 캘 수 있으며, 금화와 은화도 채광 시 일정 확률로 "
	     "드랍됩니다.",
	     "영혼의 장비는 마을의 대장간에서 제작할 수 있는 장비이며, 제작만 하면 자동으로 착용할 수 있습니다. 또한 영웅 "
	     "등급별로 따로 장착되며, 장비를 이전할 수는 없습니다.",
	     "지속적인 영웅 소환을 통해 더 좋은 등급의 영웅 카드를 획득하세요. 더 좋은 등급의 영웅은 이전 등급 영웅의 "
	     "영혼을 흡수해 더 강력합니다.",
	     "가방의 영웅 인벤을 통해 더 좋은 장비를 장착해 보세요. 또한 꾸준한 장비 강화를 통해 영웅을 더 강력하게 성장 "
	     "시킬 수 있습니다.",
	     "가방의 큐브 아이콘을 터치하면 매직 큐브를 열수 있으며, 장비 아이템의 강화 레벨 이전, 장착 보석 조합 등 "
	     "다양한 "
	     "기능을 활용할 수 있습니다.",
	     "길드에 가입하면 여러가지 길드 버프를 적용 받아 더욱 빠르게 성장 할 수 있습니다.",
	     "환생을 통해 얻은 환생 포인트로 영웅을 영구적으로 강화해보세요. 만약 더 높은 등급의 새로운 영웅을 사용할 "
	     "경우 이전 등급의 영웅에 투자한 환생 포인트는 영웅 메뉴의 영웅 상세 정보 보기를 통해 환생 포인트를 초기화해 "
	     "되돌려 받을 수 있습니다.",
	     "월드 채팅을 통해 다른 궁금한 사항들을 질문해 보세요. 베테랑 유저분들에게 도움을 받을 수 있습니다."},
	    Util::GetNonBreakSpecialChar("*"));
}

std::string TellTips() {
	std::string text;
	// The details are joined as the tips deliver them; unlike in Join, nothing is translated here.
	for (const PlayTip& tip : Util::GetPlayTips())
		text += (text.empty() ? "" : "\r\n\r\n") + tip.detail;
	return text;
}

std::string TellRestoring() {
	constexpr const char* deleted = "이미 계정을 삭제한 경우라면 계정 복구가 불가능 합니다.";
	if (!HasSignIn())
		return Join({deleted, contact});
	return Join({deleted,
	             "삭제하지 않은 상태라면 구글이나 애플로 로그인한 계정만 이전 이메일 주소로 로그인 시 계정을 "
	             "복구하고 연결 할 수 있습니다.",
	             contact});
}

// Without a sign-in a player has the accounts of this device, one on each server.
std::string TellSwitching() {
	if (!HasSignIn())
		return Format(Join({"게임 시작 화면에서 닉네임을 터치한 뒤 '{0}'을 눌러 주세요. 서버마다 계정이 따로 있습니다.",
		                    contact}),
		              Locale::Text("서버 선택"));
	return Join({"계정 전환을 위해서는 구글이나 애플로 로그인한 상태로 다른 디바이스를 통해 동일한 이메일 "
	             "주소로 게임에 접속하면 계정 전환이 가능합니다.",
	             contact});
}

struct Topic {
	const char* question;
	// A function instead of a text, so the answer is put together at the tap, in the language and
	// with the sign-ins of that moment.
	std::string (*answer)();
};

// The order here is the order on the screen. An entry can be added or moved freely, since the
// indices are worked out from the table each time the list is shown.
const Topic topics[] = {
    {"게임 기본 정보를 보고싶어요.", &TellBasics},
    {"게임 팁좀 알려주세요.", &TellTips},
    {"계정을 복구하고싶어요", &TellRestoring},
    {"계정을 어떻게 전환하나요?", &TellSwitching},
    {"다른 문의가 있는데 어떻게 연락하나요?",
     [] {
	     return Locale::Text("설정 메뉴 -> 문의를 통해 문의해주시길 바라며, 이메일 주소를 반드시 기재해주셔야 "
	                         "정상적으로 답변을 받으실 수 있습니다.");
     }},
};

} // namespace

void SettingHelp::Show() {
	list.Show(grid.Get(), topics, [this](SettingHelpItem& cell, const Topic& topic) {
		// The distance from the start of the table is the index. This holds only as long as the
		// list passes on the entries themselves and not copies.
		cell.Init(Locale::Text(topic.question), int32_t(&topic - topics));
		cell.Forget();
		cell.asked.Connect(this, &SettingHelp::ShowDetailInfo);
	});
	scrollView->ToStart();
}

void SettingHelp::ShowDetailInfo(int32_t index) {
	// The index comes from a cell that Show filled, so it lies within the table and is not checked
	// again.
	Open::SimpleLongOK(this, topics[index].answer());
}
