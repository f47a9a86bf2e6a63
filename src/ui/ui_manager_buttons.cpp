/*
 * Sets up the main screen and handles the buttons round the battle. Init puts the signs into their
 * starting state, connects the signals that change them later, and draws the stage once. Most
 * buttons go through IsBlocked, which also plays the click, then through the gate for finished
 * missions and the network test where they need them, and end in a window of MessageBoxManager.
 * BattleUpdate runs the clocks for saving and pausing, and the right menu slides in a task that
 * reads showMore.
 */
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/game_mode.h"
#include "data/guide_state.h"
#include "data/outcome.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "engine/device.h"
#include "engine/game.h"
#include "engine/panel.h"
#include "engine/preferences.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "net/link.h"
#include "net/server_address.h"
#include "ui/asset_effects.h"
#include "ui/asset_ui.h"
#include "ui/battle_view.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/guide.h"
#include "ui/doors/guild.h"
#include "ui/doors/social.h"
#include "ui/main_menu.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/texture_loading.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <utility>

// The buttons round the battle.

namespace {

constexpr float saveTimeDelay = 30; // seconds between two saves by the player
constexpr float rightMenuHideYPos = -2.7f;
constexpr float rightMenuShowYPos = -67.18f;
// More than eleven days in seconds, so in practice the message stays until it is touched.
constexpr float untilTouched = 999999;

bool IsKorean() {
	return Locale::GetCurrentSupportLanguage() == eSupportLanguage::Korean;
}

bool HasCommunity() {
	const ServerAddress& address = ServerAddress::Current();
	const bool hasOthers = !address.CAFE_URL.empty() || !address.KAKAO_URL.empty();
	// A Discord address is enough in any language. The other two count for Korean alone.
	return !address.DISCORD_URL.empty() || (IsKorean() && hasOthers);
}

} // namespace

void UIManager::Init() {
	TopAssetUI::Instance();
	// Also lets OnScreenChanged work from now on, since it returns while the top menu is inactive.
	uiTopMenu->GetNode()->SetActive(true);
	CheckSafeArea();
	SetScreenOffsetSize();
	AssetUI::Instance().GetNode()->SetParentAndReset(uiTopMenu->GetNode());
	AssetLogManager::Instance();
	Preferences::SetInt("ShowAuctionReviewHelp", 0);

	SetShowNewMessageIcon(false);
	guildNewIcon->SetActive(false);
	pauseEffect->SetActive(false);
	for (const Ref<Sprite>& gauge : saveIconProgress)
		gauge->fill = 0;
	// Gives the menu a known place and angle before the first slide.
	HideRightMenu();
	ShowPortrait();
	PlayerSignals::Current().identityChanged.Connect(this, &UIManager::ShowPortrait);
	youTubeIcon->SetActive(HasCommunity());
	youTubeIconBorder->SetName(IsKorean() ? "cafe" : "discord");
	UpdateIconContainer();
	GameFlow::Current().stageStarted.Connect(this, &UIManager::ShowStage);
	GameFlow::Current().gameTypeChanged.Connect(this, [this](eGameType) { ShowStage(GameState::Current().stage); });
	DefaultUIManager::Instance().changed.Connect(this, [this] {
		HideRightMenu();
		ShowStage(GameState::Current().stage);
	});
	// The signals above tell of later changes only, so the present stage is drawn once by hand.
	ShowStage(GameState::Current().stage);
	// This is how a touch on the lasting pause message ends the pause.
	Toast::Instance().released.Connect(this, [this] { SetPauseByIcon(false, false); });
	MessageBoxManager::Instance().missing.Connect(this, &UIManager::OnMissing);
	MainMenu::Instance().Init();
	MainMenu::Instance().shown.Connect(this, [this](eMainManu) { HideRightMenu(); });
	BattleView::Current().resized();
}

void UIManager::ShowPortrait() {
	// Without a player the portrait stays as it is; identityChanged calls this again.
	if (const UserData* const player = DataManager::Instance().userData.get())
		userPortrait->Set("userPortraitIcon", player->GetPortrait());
}

void UIManager::SetShowNewMessageIcon(bool show) {
	// Hiding works on any page. Showing is ignored while the chat is open.
	if (!show || MainMenu::Instance().GetCurrentMenu() != eMainManu::ChatUI)
		newMessageIcon->SetActive(show);
}

void UIManager::OnMissing(eMessageBoxType) {
	Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ComingSoon);
}

// On a page that lifts the battle, the heroes stand where the plate and the left buttons are.
void UIManager::ShowStage(int32_t stage) {
	const DefaultUIManager& screen = DefaultUIManager::Instance();
	// The menu is asked only while the main screen is shown. Any page other than Village counts as
	// lifted.
	const bool lifted = !screen.IsShow() || screen.defaultUIMenu->GetCurrentMenu() != eDefaultUIMenu::Village;
	// In the stages the plate reads, for example, STAGE 12 and goes away when the battle is
	// lifted. In other modes it carries the text of the mode, and lifting hides the left icons but
	// not the plate.
	const bool inStages = GameState::Current().InStages();
	// Over a fight of heroes stand the names of both sides.
	stageContainer->SetActive(inStages ? !lifted : GameMode::Current().opponents != eOpponents::Heroes);
	leftIcons->SetActive(!lifted);
	stageLabel->SetText(inStages ? Format("STAGE {0}", stage) : std::string(GameMode::Current().plate));
}

void UIManager::BattleUpdate() {
	const GameState& game = GameState::Current();
	// Both clocks below stand still during a pause, so they measure the time the battle really
	// runs.
	if (!game.allInited || game.IsPause())
		return;
	// Capped at exactly 30, so the gauge ends at 1 and OnClick_Save can compare with the same
	// constant. After 15 seconds the gauge is at 0.5.
	sumTimeForSave = std::min(sumTimeForSave + FrameTime(), saveTimeDelay);
	dontPauseTime = std::max(dontPauseTime - FrameTime(), 0.0f);
	for (const Ref<Sprite>& gauge : saveIconProgress)
		gauge->fill = sumTimeForSave / saveTimeDelay;
	// Every 180th frame is enough for a sign that changes seldom: three seconds at 60 frames a
	// second.
	if (FrameNumber() % 180 == 0)
		UpdateGuildNewIcon();
}

// -- pause

void UIManager::SetPause(bool pause) {
	GameState& game = GameState::Current();
	// The flag is set in any case. The stage is told only if there is a control and the game is
	// inited.
	game.uiPause = pause;
	if (StageControl* const control = GameFlow::Current().control; control && game.inited)
		control->SetPause(pause);
}

static void TellPause(bool pause, float duration) {
	// The first sentence says that the game has been paused, the second that the pause has been
	// lifted.
	Toast::Instance().Show(eToastType::NormalMessage,
	                       Locale::Text(pause ? "게임이 일시 정지 되었습니다." : "게임 일시 정지가 해제 되었습니다."),
	                       duration);
}

void UIManager::SetPauseByIcon(bool pause, bool force) {
	// A forced call passes even while dontPauseTime runs, and shows no message.
	if (!force && dontPauseTime > 0)
		return;
	pauseEffect->SetActive(pause);
	SetPause(pause);
	if (!force)
		TellPause(pause, pause ? untilTouched : 5);
}

void UIManager::SetDontPause(float duration) {
	// Replaces what is left of an earlier time and does not add to it. BattleUpdate counts it
	// down.
	dontPauseTime = duration;
}

void UIManager::OnClick_Pause() {
	if (IsBlocked(false, true))
		return;
	// The sign on the button is itself the state. SetPauseByIcon sets the same sign, so the next
	// press undoes whichever of them came last.
	const bool pause = !pauseEffect->ActiveSelf();
	pauseEffect->SetActive(pause);
	SetPause(pause);
	TellPause(pause, 5);
}

// -- buttons

// A blocked button does nothing at all, not even its sound.
bool UIManager::IsBlocked(bool byDungeon, bool byInventory) const {
	// Each button chooses which of the two obstacles count for it. Since passing plays the click,
	// tests that should fail silently have to stand before this call, and tests that give a
	// message come after it.
	if ((byDungeon && MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::WorldMapDungeon)) ||
	    (byInventory && characterInventoryShown))
		return true;
	SoundManager::PlayButtonClick();
	return false;
}

bool UIManager::PassesGate() {
	// Once all missions are done the message is skipped. Otherwise the result of TellOutcome is
	// the answer.
	return GuideState::Current().completedAllMission ||
	       Util::TellOutcome(eOutcome::AllMissionsFirst, eToastType::CenterMessage);
}

void UIManager::Open(eMessageBoxType window, bool gated, bool online) {
	// The gate comes before the network, so a player who fails the first is not told about the
	// second too. A test that is not asked for is not run, and so gives no message.
	if ((!gated || PassesGate()) && (!online || Util::IsNetworkReachable(true)))
		MessageBoxManager::Instance().Show(this, window);
}

void UIManager::OnClick_Auction() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::AuctionHouse, true, true);
}

void UIManager::OnClick_Setting() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::Setting, false, false);
}

void UIManager::OnClick_Mail() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::MailBox, false, true);
}

void UIManager::OnClick_Archivement() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::Archivement, true, false);
}

void UIManager::OnClick_GuildRanking() {
	if (!IsBlocked(false, true))
		Open(eMessageBoxType::GuildRanking, true, true);
}

void UIManager::OnClick_Guild() {
	// The gate is tested here and not through Open, because the window depends on the guild.
	if (IsBlocked(false, true) || !PassesGate())
		return;
	const int32_t guild = LinkState::Current().guildNo;
	// Before a double colon C++ looks for namespaces and types only, so Open here is not the
	// member function of that name.
	if (guild > 0)
		Open::GuildDetailInfo(this, guild);
	else
		MessageBoxManager::Instance().Show(this, eMessageBoxType::GuildList);
}

void UIManager::OnClick_ShowRanking() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::Ranking, true, true);
}

void UIManager::OnClick_ShowAllHero() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::AllHeroList, true, false);
}

void UIManager::OnClick_ShowAllEquipment() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::AllEquipment, false, false);
}

void UIManager::OnClick_Save() {
	// The clock is tested first, so a press before the gauge is full makes no sound.
	if (sumTimeForSave < saveTimeDelay || IsBlocked(true, true) || !Util::IsNetworkReachable(true))
		return;
	DataManager::Instance().ForceSaveData(false, true, true);
	sumTimeForSave = 0;
	// Emptied at once, because BattleUpdate does not touch the gauges while the game is paused.
	for (const Ref<Sprite>& gauge : saveIconProgress)
		gauge->fill = 0;
}

void UIManager::OnClick_Community() {
	MainMenu& menu = MainMenu::Instance();
	// With the chat already open the button does nothing, and the test stands first to keep it
	// silent.
	if (menu.GetCurrentMenu() != eMainManu::ChatUI && !IsBlocked(true, true) && PassesGate() &&
	    Util::IsNetworkReachable(true))
		menu.ShowMenu(eMainManu::ChatUI, false, false);
}

void UIManager::OnClick_UserInfo() {
	if (!IsBlocked(true, true) && PassesGate())
		Open::ShowUserInfo(this, Util::GetUserNo());
}

void UIManager::OnClick_Guide() {
	constexpr int32_t firstTip = 0, normalTips = 0;
	// Before the game is inited the press is ignored without a sound.
	if (GameState::Current().inited && !IsBlocked(true, true))
		Open::TipDetailInfo(this, firstTip, normalTips);
}

void UIManager::OnClick_Discord() {
	if (IsBlocked(true, false))
		return;
	// Korean players get a window inside the game, others the link. Init chooses the border of the
	// icon by the same test.
	if (IsKorean())
		MessageBoxManager::Instance().Show(this, eMessageBoxType::YouTubeNew);
	else
		Device::OpenLink(ServerAddress::Current().DISCORD_URL);
}

void UIManager::OnClick_PowerSaving() {
	// Only a signal is raised here; the power saving itself is up to whoever listens.
	if (!IsBlocked(true, false))
		powerSavingAsked();
}

void UIManager::OnClick_ServerTransfer() {
	if (!IsBlocked(true, true))
		Open(eMessageBoxType::ServerTransfer, false, false);
}

// -- the sliding menu

void UIManager::OnClick_MoreInfo() {
	if (IsBlocked(true, true))
		return;
	// Turned round before the task starts, because SlideRightMenu takes its direction from it. The
	// old slide is stopped so that two tasks never move the menu at once.
	showMore = !showMore;
	ieShowMore.Stop();
	ieShowMore = SlideRightMenu();
}

bool UIManager::HideRightMenu() {
	// A slide still running would move the menu again and switch it on or off at its end, so it
	// stops before anything is set.
	ieShowMore.Stop();
	const bool wasOpen = std::exchange(showMore, false);
	Node& menu = *rightMenu->GetNode();
	menu.SetPosition({menu.Position().x, rightMenuHideYPos});
	menu.SetActive(false);
	showMoreIcon->SetAngles({});
	return wasOpen;
}

Task<> UIManager::SlideRightMenu() {
	constexpr float length = 0.5f;
	Node& menu = *rightMenu->GetNode();
	const Vector3 start = menu.Position();
	menu.SetActive(true);
	for (float time = 0; time < length;) {
		// Capped at the length, so the last step is drawn at exactly the end of the curve.
		time = std::min(time + FrameTime(), length);
		const float share = Curve::Ease().At(time / length);
		// Opening counts from 0, closing from where the menu stands. Halfway through closing from
		// -67.18 the height is -34.94.
		const float height = showMore ? share * rightMenuShowYPos : start.y + share * (rightMenuHideYPos - start.y);
		menu.SetPosition({start.x, height});
		// Alpha follows the height: -34.94 lies halfway between the two places and gives 0.5. The
		// clamp is needed because opening starts at 0, above the hidden place, where the quotient
		// is negative.
		rightMenu->alpha =
		    std::clamp((rightMenuHideYPos - height) / (rightMenuHideYPos - rightMenuShowYPos), 0.0f, 1.0f);
		showMoreIcon->SetAngles({0, 0, showMore ? share * 180 : 180 - share * 180});
		co_await NextFrame();
	}
	// A menu that closes stays active until here, so that its slide can be seen.
	menu.SetActive(showMore);
}

// -- what others show here

void UIManager::UpdateIconContainer() {
	iconMenuContainer->SetActive(GuideState::Current().completedAllMission);
}

void UIManager::UpdateGuildNewIcon() {
	const UserData* const player = DataManager::Instance().userData.get();
	// From stage 200 in Forest on, with all missions done, the sign tells players without a guild.
	// While a condition is missing it is left as it was, which after Init means hidden.
	if (GameState::Current().allInited && player && player->GetRealMaxStage(eStageMode::Forest) > 199 &&
	    GuideState::Current().completedAllMission)
		guildNewIcon->SetActive(LinkState::Current().guildNo == 0);
}

void UIManager::SetShowPowerSavingProgress(bool show) {
	for (const Ref<Node>& sign : autoPowerSavingContainer)
		sign->SetActive(show);
	// Emptied on showing as well as on hiding, so no old progress is seen the next time.
	SetPowerSavingProgress(0);
}

void UIManager::SetPowerSavingProgress(float share) {
	for (const Ref<Sprite>& sign : autoPowerSavingProgress)
		sign->fill = share;
}

void UIManager::ShowTopRightMenu(bool show) {
	hideGameObject->SetActive(show);
	if (!show)
		HideRightMenu(); // else it would stay, and nobody could reach its buttons
	// Comes last, so listeners find the buttons and the right menu already changed.
	topRightMenuShown(show);
}

// A picture that fails ends the wait; the next call tries it again.
Task<> UIManager::ShowRebirthMap() {
	// Held as references that keep track of the objects, because the task waits between the
	// pictures. Textures without a name are the ones taken for loading; if there are none, the
	// window opens at once.
	std::vector<Ref<Texture>> textures;
	if (Node* const map = MessageBoxManager::Instance().GetPopupObject(eMessageBoxType::RebirthWorldMap))
		map->ForEach<Texture>([&textures](Texture& texture) {
			if (texture.Name().empty())
				textures.emplace_back(&texture);
		});
	if (!textures.empty()) {
		LoadingIndicatorManager::Instance().SetShow(true);
		bool failed = false;
		// One picture after another, up to the first that fails.
		for (size_t i = 0; i < textures.size() && !failed; i++) {
			const bool loaded = co_await Util::LoadToTextureAsync(textures[i].Get());
			failed = !loaded;
		}
		// Switched off before the result is looked at, so the indicator goes away after a failure
		// too.
		LoadingIndicatorManager::Instance().SetShow(false);
		if (failed) {
			Util::ShowResourceLoadError(false);
			co_return;
		}
	}
	MessageBoxManager::Instance().Show(this, eMessageBoxType::RebirthWorldMap);
}
