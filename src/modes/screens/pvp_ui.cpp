/*
 * Runs the page of the battle modes: it decides whether a tab may open, loads its layout on first
 * use and stores the chosen tab in the preferences. A click goes through CanOpen and then ShowTab,
 * which sets `current` and brings the tab sprites, the asset bar and the content in line with it.
 * The marks for news live in a game slot apart from the page, so they can be set before it exists,
 * and UpdateTabs draws them later.
 */
#include "modes/screens/pvp_ui.h"

#include "data/common_definition.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/place_names.h"
#include "engine/camera.h"
#include "engine/layouts.h"
#include "engine/preferences.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/templates.h"
#include "guild/user_guild_data.h"
#include "items/item_id.h"
#include "modes/ticket_manager.h"
#include "net/link.h"
#include "ui/asset_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/modes.h"
#include "ui/doors/social.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

using enum ePvPMenu;

namespace {

const bool joins = GameFlow::Add("PvPUI", &PvPUI::Join);
const bool offered = MainMenu::Offer(eMainManu::PvP, []() -> iMenu& { return PvPUI::Instance(); });

struct TabLook {
	const char* label;
	const char* icon;
};
// Read by the number of an ePvPMenu value, so the order must follow that enum. The labels are keys
// for Locale::Text and are translated again at each locale update.
constexpr TabLook looks[] = {{"던전", "hub_dungeon"},
                             {"PvP", "hub_pvp"},
                             {"길드전", "hub_guild"},
                             {"보스전", "hub_boss"},
                             {"개인 레이드", "hub_raid"}};

// Which tabs have news.
struct HubNews {
	std::array<bool, size_t(Max)> shown{};
};

// Compares the highest real Forest stage with the needed one; reaching exactly that stage is
// enough. The refusal brings its own text, with the mode's title and the stage filled in.
Outcome NeedsStage(int32_t stage) {
	if (MyPlayer().GetRealMaxStage(eStageMode::Forest) >= stage)
		return eOutcome::Done;
	return {eOutcome::StageLocked, Format(Locale::Text("{0} {1} 스테이지를 클리어해야 합니다."),
	                                      Util::GetStageModeTitle(eStageMode::Forest), stage)};
}

// The order of the checks matters. Dungeon is open to everybody, PvP opens once the guide has come
// to the BeginnerPvP mission, and the other tabs first need all missions completed, before a guild
// or a stage is asked for.
Outcome CanOpen(ePvPMenu menu) {
	const GuideState& guide = GuideState::Current();
	if (menu == Dungeon)
		return eOutcome::Done;
	if (menu == PvP)
		return guide.currentMissionInAll < eMissionID::BeginnerPvP ? eOutcome::MissionsFirst : eOutcome::Done;
	if (!guide.completedAllMission)
		return eOutcome::AllMissionsFirst;
	if (menu == GuildBattle && !Mine<UserGuildData>().IsJoinedGuild())
		return {eOutcome::NotReached, Locale::Text("먼저 길드에 가입해야 이용할 수 있습니다.")};
	if (menu == SingleWorldBoss)
		return NeedsStage(CommonDefinition::CAN_ENTER_PERSONAL_BOSS_CLEAR_STAGE);
	if (menu == SingleRaid)
		return NeedsStage(CommonDefinition::CAN_ENTER_PERSONAL_RAID_CLEAR_STAGE);
	return eOutcome::Done;
}

// In the bar at the top, beside jewels and gold.
void ShowAssets(ePvPMenu menu) {
	AssetBar& bar = *AssetUI::Instance().bar;
	if (menu == Dungeon) {
		bar.ClearAddedAsset();
		std::vector<AssetInfoClass> materials;
		for (const eItemID item : {eItemID::StrangeEgg, eItemID::DragonTeeth, eItemID::EvilEssence})
			materials.push_back({.assetType = eAssetType::Item, .itemID = int32_t(item), .itemQuility = 1});
		bar.AddItems(materials);
	} else if (menu == PvP) {
		bar.ClearAddedAsset();
		bar.AddAsset({eAssetType::PvPTicket, eAssetType::HonorPoint});
	} else if (menu == GuildBattle) {
		bar.AddAsset({eAssetType::HonorPoint});
	}
}

void ShowSample(int menu) {
	// Opening the menu may bring up the remembered tab, so the wanted one is chosen after it.
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	PvPUI::Instance().ShowTab(ePvPMenu(menu));
}

const bool dungeons = Motifs::Add("HubDungeon", &ShowSample, int(Dungeon));
const bool matches = Motifs::Add("HubPvP", &ShowSample, int(PvP));
const bool guilds = Motifs::Add("HubGuild", &ShowSample, int(GuildBattle));
const bool bosses = Motifs::Add("HubBoss", &ShowSample, int(SingleWorldBoss));
const bool raids = Motifs::Add("HubRaid", &ShowSample, int(SingleRaid));

} // namespace

void PvPUI::Join(GameFlow& flow) {
	// The bar counts the duels first.
	flow.inited.Connect(Game::Current().Root(), [] {
		MainMenu::Instance().newTicket.Connect(&MainMenu::Instance(), [](eMainManu menu, int32_t tab) {
			// Tab 0 marks PvP; every other number marks Dungeon.
			if (menu == eMainManu::PvP)
				SetShowNew(tab == 0 ? PvP : Dungeon, true);
		});
	});
}

void PvPUI::Made() {
	for (size_t i = 0; i < tabIcon.size(); i++)
		tabIcon[i]->SetName(looks[i].icon);
	LocaleManager::Instance().Add(this);
	GuideState::Current().changed.Connect(this, [this] { ShowQuestArrow(); });
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &PvPUI::UpdatePanelSize);
	Hide();
	DoUpdateLocale();
}

void PvPUI::DoUpdateLocale() {
	for (size_t i = 0; i < tabLabel.size(); i++)
		tabLabel[i]->SetText(Locale::Text(looks[i].label));
}

void PvPUI::UpdatePanelSize() {
	// The page ends where the common frame does. The value is a copy, so it is taken again at each
	// Show and each change of the screen size.
	main->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	main->Invalidate();
}

void PvPUI::Show(bool) {
	SetActive(true);
	SetShowTop(true);
	UpdatePanelSize();
	userPortrait->Set("heroIcon", MyPlayer().GetPortrait());
	// Once for each account.
	const std::string reset = Util::GetServerUniqueKey("ResetPvPTabIndex"),
	                  tab = Util::GetServerUniqueKey("PvPTabIndex");
	// A flag that was never set reads as 0. So the first Show for an account sets the flag and
	// stores tab 0, and later ones leave the stored tab alone.
	if (Preferences::GetInt(reset, 0) == 0) {
		Preferences::SetInt(reset, 1);
		Preferences::SetInt(tab, 0);
	}
	// A stored number outside the tabs would break the array accesses below. If Max is 5, a stored
	// 7 becomes 4 and -1 becomes 0.
	const auto last = ePvPMenu(std::clamp(Preferences::GetInt(tab, 0), 0, int(Max) - 1));
	// A tab without a layout, or the guild battle of a player who has since left his guild, gives
	// way to Dungeon.
	const bool open = !GetLayout(last).empty() && (last != GuildBattle || Mine<UserGuildData>().IsJoinedGuild());
	ShowTab(open ? last : Dungeon);
}

// -- the tabs

void PvPUI::OnClick_Tab(ePvPMenu menu) {
	const Outcome outcome = CanOpen(menu);
	// Refusals over missions or stages appear at the bottom, the others in the centre.
	const bool atEdge = outcome == eOutcome::MissionsFirst || outcome == eOutcome::StageLocked;
	if (!Util::TellOutcome(outcome, atEdge ? eToastType::BottomMessage : eToastType::CenterMessage))
		return;
	if (GetLayout(menu).empty())
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ComingSoon);
	else
		ShowTab(menu);
}

void PvPUI::ShowTab(ePvPMenu menu) {
	// Both values compare with the old tab, so they must be taken before `current` changes. Going
	// from PvP back to Dungeon gives a side of -1 if Dungeon has the lower number, and the content
	// starts at x = -120.
	const float side = menu < current ? -1 : 1;
	const bool changes = menu != current;
	current = menu;
	Preferences::SetInt(Util::GetServerUniqueKey("PvPTabIndex"), int(menu));
	SetShowNew(menu, false);
	SetShowTop(true);
	UpdateTabs();
	ShowAssets(menu);
	ShowContent(menu);
	ticketAlarm->SetActive(menu == SingleRaid);
	shortcuts->SetActive(menu != GuildBattle); // which has its own
	// The content is null for a tab without a layout. Showing the open tab again refreshes the
	// page but doesn't slide.
	if (Node* const content = contents[size_t(menu)].Get(); content && changes) {
		// It slides in from the side of its tab.
		Tween::Run(*content, Tween::What::Place, {side * 120, 0, 0}, {}, 0.15f, Curve::Out());
	}
	ShowQuestArrow();
}

void PvPUI::ShowContent(ePvPMenu menu) {
	// All contents go off first, so at most one is visible afterwards, even if the new tab has
	// none.
	for (const Ref<Node>& content : contents)
		if (content)
			content->SetActive(false);
	Ref<Node>& content = contents[size_t(menu)];
	// Loaded when the tab is first shown and then kept in `contents`, so later visits only switch
	// it on. The reference lets the new node be stored in the array itself.
	if (const std::string& layout = GetLayout(menu); !content && !layout.empty()) {
		content = Layouts::Load(layout, menuContainer.Get());
		Util::SetLayer(content.Get(), eLayerType(Layers::Of(*menuContainer)));
	}
	if (content)
		content->SetActive(true);
}

void PvPUI::UpdateTabs() {
	constexpr Color open{1, 235 / 255.0f, 171 / 255.0f, 1}, closed{135 / 255.0f, 123 / 255.0f, 84 / 255.0f, 1};
	const bool joined = Mine<UserGuildData>().IsJoinedGuild();
	const HubNews& news = Game::Current().Slot<HubNews>();
	for (size_t i = 0; i < tabButton.size(); i++) {
		tabSprite[i]->SetName(i == size_t(current) ? "tab_on" : "tab_off");
		newIcon[i]->SetActive(news.shown[i]);
		// Only the guild tab is dimmed, and only for a player without a guild. The other labels
		// stay bright even while CanOpen would refuse them.
		tabLabel[i]->SetColor(i == size_t(GuildBattle) && !joined ? closed : open);
	}
}

void PvPUI::SetShowNew(ePvPMenu menu, bool show) {
	// A reference into the slot: the mark is stored before the page is looked for, and a mark set
	// early is drawn by UpdateTabs at the next ShowTab. A mark that is already set returns early,
	// so its icon doesn't pop a second time, while clearing passes even for raids.
	bool& shown = Game::Current().Slot<HubNews>().shown[size_t(menu)];
	// Raids have a bell of their own.
	if (show && (shown || menu == SingleRaid))
		return;
	shown = show;
	if (!Exists())
		return;
	Node* const icon = Instance().newIcon.at(size_t(menu)).Get();
	icon->SetActive(show);
	if (!show)
		return;
	Tween::Run(*icon, Tween::What::Scale, {0.2f, 0.2f, 1}, {1, 1, 1}, 0.3f, Curve::Pop());
}

bool PvPUI::ShowQuestArrow() {
	GuideState& guide = GuideState::Current();
	// The guide can change while the page is hidden, and a hidden tab must not be pointed at.
	if (!Active())
		return false;
	// Pairs each mission with the tab it needs. If that tab is already open, no arrow is asked for
	// and the answer is false.
	for (const auto& [mission, menu] : {std::pair(eMissionID::BeginnerPvP, PvP), {eMissionID::DungeonClear, Dungeon}})
		if (guide.currentMission == mission && current != menu) {
			guide.arrowAsked(tabSprite[size_t(menu)]->GetNode());
			return true;
		}
	return false;
}

// -- what serves all of them

void PvPUI::OnClick_BattleLog() {
	if (Util::IsNetworkReachable(true))
		MessageBoxManager::Instance().Show(this, eMessageBoxType::BattleLog);
}

void PvPUI::OnClick_PvPReward() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::PvPReward);
}

void PvPUI::OnClick_Ranking() {
	if (Util::IsNetworkReachable(true))
		MessageBoxManager::Instance().Show(this, eMessageBoxType::Ranking);
}

void PvPUI::OnClick_UserInfo() {
	Open::ShowUserInfo(this, MyPlayer().userSaveData.no);
}

void PvPUI::OnClick_Training() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::Training);
}

void PvPUI::OnClick_TicketAlarm() {
	Open::TicketAlram(this, eTicketType::PersonalRaid);
}
