/*
 * Keeps one alarm for each type in a shared table and marks the button while one of them is both
 * due and switched on. Features hand in their alarms through Offer, the switches lie in the
 * preferences under a key of the server, and the list flips them and leads to the place concerned.
 * Init has to run before Step looks for news. The icons for mail and auction get their marks from
 * signals instead, and a click clears them.
 */
#include "ui/alarms.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/mail_data.h"
#include "data/signals.h"
#include "engine/ahead.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "net/signals.h"
#include "ui/default_ui_manager.h"
#include "ui/main_menu.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <array>

static const auto showAlarmList = WindowOf<ShowAlarmList>(eMessageBoxType::ShowAlarmList);

namespace {

// Made at the first call, so an Offer that runs while other statics are still being set up finds
// the table ready.
std::array<ToDoAlarm, size_t(eAlarmType::Max)>& Alarms() {
	static std::array<ToDoAlarm, size_t(eAlarmType::Max)> alarms;
	return alarms;
}

std::string GetTitle(eAlarmType type) {
	// The type is the index, so the order has to follow eAlarmType. The Korean text is what Locale
	// looks up.
	constexpr const char* titles[] = {"영웅 소환 광고 쿨타임 알림", "광부 소환 광고 쿨타임 알림",
	                                  "환생 광고 쿨타임 알림", "광산의 모든 층에 드랍된 재화가 가득 차면 알림",
	                                  "광산에 드랍된 재화가 가득찬 층이 있으면 알림"};
	return Locale::Text(titles[size_t(type)]);
}

void Switch(eAlarmType type, bool isOn) {
	// The name of the enum value is part of the key: renaming one loses the switch that players
	// have saved.
	Preferences::SetInt(Util::GetServerUniqueKey(EnumName(type)), isOn ? 1 : 0);
}

} // namespace

// -- the button

bool ToDoAlarmManager::Offer(eAlarmType type, ToDoAlarm alarm) {
	// A later offer for the same type replaces the earlier one. The result is always true, so that
	// a static can be initialised with the call.
	Alarms()[size_t(type)] = std::move(alarm);
	return true;
}

void ToDoAlarmManager::Join(GameFlow& flow) {
	flow.start.Fill("ToDoAlarmManager", [] { Instance().Init(); });
}

static const bool joins = GameFlow::Add("ToDoAlarmManager", &ToDoAlarmManager::Join);

// A player who is new on a server or device has the alarm of the single floors alone.
void ToDoAlarmManager::Init() {
	inited = true;
	if (const std::string marker = Util::GetServerUniqueKey("SettedAlarm1"); Preferences::GetInt(marker) == 0) {
		// With the marker set, later starts leave the switches as the player has them.
		Preferences::SetInt(marker, 1);
		for (int type = 0; type < int(eAlarmType::Max); type++)
			Switch(eAlarmType(type), eAlarmType(type) == eAlarmType::MineDropAssetEach);
	}
	UpdateNew();
}

bool ToDoAlarmManager::IsNew(eAlarmType type) {
	// The switch last: its key is a long text, and mostly nothing is due.
	const ToDoAlarm& alarm = Alarms()[size_t(type)];
	// A type for which nothing was offered has no isDue and is never new.
	return alarm.isDue && alarm.isDue() && Util::GetAlarmKeyOption(type);
}

void ToDoAlarmManager::UpdateNew() {
	bool any = false;
	// Stops at the first alarm that is new, since one is enough for the mark.
	for (int type = 0; type < int(eAlarmType::Max) && !any; type++)
		any = IsNew(eAlarmType(type));
	newIcon->SetActive(any);
}

void ToDoAlarmManager::Step() {
	// Every twentieth frame is often enough for a mark and spares asking all conditions each time.
	if (inited && GameState::Current().inited && FrameNumber() % 20 == 0)
		UpdateNew();
}

void ToDoAlarmManager::OnClick_AlarmList() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ShowAlarmList);
}

void ToDoAlarmManager::Open(eAlarmType type, iMessageBox* caller) {
	// The alarm's own way comes first. Without one, the rebirth advert leads to its map and all
	// other types to the mine, or to a short message while the mine has no page yet.
	if (const ToDoAlarm& alarm = Alarms()[size_t(type)]; alarm.open) {
		alarm.open(caller);
	} else if (type == eAlarmType::RebirthAD) {
		UIManager::Instance().ShowRebirthMap();
	} else if (!DefaultUIManager::Instance().defaultUIMenu->GetPage(eDefaultUIMenu::Mine)) {
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ComingSoon);
	} else {
		MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
		DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Mine);
		MessageBoxManager::Instance().CloseMessageBox(eMessageBoxResult::Confirm);
	}
}

// -- the list

void ShowAlarmList::Show() {
	// The place in the list is the type, so the items have to be in the order of eAlarmType.
	// SetOnOff finds the other item in the same way.
	for (size_t i = 0; i < showAlarmListItems.size(); i++)
		showAlarmListItems[i]->Init(*this, eAlarmType(i));
}

// The two alarms of the mine exclude each other: switching MineDropAssetAll on switches
// MineDropAssetEach off, and the other way round. Switching one off leaves the other alone, so
// both can be off.
void ShowAlarmList::SetOnOff(ShowAlarmListItem& item, bool isOn) {
	item.SetOnOff(isOn);
	const eAlarmType type = item.GetAlarmType();
	const bool ofMine = type == eAlarmType::MineDropAssetAll || type == eAlarmType::MineDropAssetEach;
	if (!isOn || !ofMine)
		return;
	const eAlarmType other =
	    type == eAlarmType::MineDropAssetAll ? eAlarmType::MineDropAssetEach : eAlarmType::MineDropAssetAll;
	// Calls the item and not this method, so the change goes no further.
	showAlarmListItems.at(size_t(other))->SetOnOff(false);
}

void ShowAlarmListItem::Init(ShowAlarmList& list, eAlarmType type) {
	parent = &list;
	alarmType = type;
	title->SetText(GetTitle(type));
	SetOnOff(Util::GetAlarmKeyOption(type));
}

void ShowAlarmListItem::SetOnOff(bool isOn) {
	on->SetActive(isOn);
	off->SetActive(!isOn);
	// Stored before the mark is set, because IsNew asks for the switch.
	Switch(alarmType, isOn);
	newIcon->SetActive(ToDoAlarmManager::IsNew(alarmType));
}

// This button shows while the alarm is on, so a click on it switches off; OnClick_Off is its
// opposite.
void ShowAlarmListItem::OnClick_On() {
	parent->SetOnOff(*this, false);
}

void ShowAlarmListItem::OnClick_Off() {
	parent->SetOnOff(*this, true);
}

void ShowAlarmListItem::OnClick_Go() {
	ToDoAlarmManager::Open(alarmType, this);
}

void ShowAlarmListItem::OnClick_Title() {
	ToolTip::Instance().Show(title->GetNode(), title->Text());
}

// Open hands this item over as the caller. What was due may be done when the result comes, so the
// mark is set anew.
void ShowAlarmListItem::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	newIcon->SetActive(ToDoAlarmManager::IsNew(alarmType));
}

// -- icons with news

void AlramIcon::Init(eAlramType type) {
	// In the order of eAlramType: the picture of the icon and the window to which it leads.
	constexpr std::pair<const char*, const char*> looks[] = {
	    {"top_achievement", "Archivement"}, {"top_mail", "MailBox"}, {"top_auction", "AuctionHouse"}};
	const auto& [picture, window] = looks[size_t(type)];
	alramType = type;
	icon->SetName(picture);
	GetNode()->GetOrAdd<WayTo>()->window = window;
	SetNewShow(false);
}

void AlramIcon::OnClick_Icon() {
	UIManager& ui = UIManager::Instance();
	// While the character inventory is shown the click does nothing, and the mark stays.
	if (ui.characterInventoryShown)
		return;
	SetNewShow(false);
	switch (alramType) {
	case eAlramType::Archivement:
		ui.OnClick_Archivement();
		break;
	case eAlramType::Mail:
		ui.OnClick_Mail();
		break;
	case eAlramType::Auction:
		ui.OnClick_Auction();
		break;
	}
}

void AlramManager::Made() {
	// Init clears the marks, so it has to come before the look at the waiting mail below.
	for (size_t i = 0; i < alramList.size(); i++)
		alramList[i]->Init(eAlramType(i));
	PlayerSignals::Current().mailArrived.Connect(this,
	                                             [this](const MailInfoClass&) { SetShowNew(eAlramType::Mail, true); });
	LinkSignals::Current().auctionNews.Connect(this, [this] { SetShowNew(eAlramType::Auction, true); });
	// What came before this screen stood.
	if (UserData* const player = DataManager::Instance().userData.get())
		SetShowNew(eAlramType::Mail, !player->Get<MailData>().GetSortedMailList().empty());
}

void AlramManager::SetShowNew(eAlramType type, bool show) {
	alramList.at(size_t(type))->SetNewShow(show);
}
