/*
 * Shows a player's profile from one of three sources: the local player's data, the opponent
 * already loaded, or a reply from the server. Show picks the source; Ask, Take and Fail handle the
 * server's part, and a usable source ends in Fill. Fill sets userData, which the other Show
 * methods and the button handlers read, so nothing of the content may be used before it. A running
 * number ties replies to requests, so a late one can't replace what is on the screen.
 */
#include "social/screens/show_user_info.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "data/ranks.h"
#include "data/sample_player.h"
#include "engine/device.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "foundation/seeded_random.h"
#include "foundation/text_hash.h"
#include "heroes/user_character_data.h"
#include "items/user_artifact_data.h"
#include "items/user_rune_inventory_data.h"
#include "modes/pvp_matches.h"
#include "rebirth/rebirth_upgrades.h"
#include "social/block_list_manager.h"
#include "social/country_converter.h"
#include "social/practice_match.h"
#include "social/profile_record.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/guild.h"
#include "ui/doors/heroes.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

static const auto showUserInfo =
    WindowOf<ShowUserInfo>(Open::ShowUserInfo).Sample([] { Open::ShowUserInfo(nullptr, Util::GetUserNo()); });

static const bool sample = SamplePlayer::Add("Identity", [](UserData& player) {
	player.userSaveData.server = 2;
	player.userSaveData.guildName = "Ironwood";
	player.userSaveData.guildMark = 1;
	player.userSaveData.location = "de";
});

// The pictures know no server, so the player himself stands for another one.
void ShowUserInfo::ShowSample(int) {
	// The server number one higher makes the key differ from the player's own, so the window
	// treats him as somebody else and shows the buttons for others.
	Open::ShowUserInfo(nullptr, Util::GetUserNo(), Util::GetMainServerNo() + 1, eUserInfoType::Normal);
	const auto bundle = MyPlayer().ToBundle(1);
	// Hands over the bundle as if the server had replied. Fill then raises questions, so a reply
	// to the request that Show has sent is dropped.
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<ShowUserInfo>()->Take(&bundle);
}
static const bool pictured = Motifs::Add("ShowAnotherUser", &ShowUserInfo::ShowSample);

static std::string KeyOfTab() {
	// Fill reads and OnChangedTab writes under this one key, so both have to get it from here.
	return Util::GetServerKey("ShowUserInfoArtifactAndRuneTab");
}

static void Tell(const char* korean) {
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text(korean));
}

void ShowUserInfo::Made() {
	for (size_t i = 0; i < regions.size(); i++) {
		// The place in the list is the value of eStageMode, so the layout must hold the regions in
		// the order of the enum. Fill relies on the same order when it looks up the last region.
		regions[i]->Init(eStageMode(i));
		regions[i]->chosen.Connect(this, &ShowUserInfo::ShowRegion);
	}
	artifactAndRuneTabControl->Init(this, 0);
}

// -- who it is

void ShowUserInfo::Show(int32_t userNo, int32_t mainServer, bool isLoaded) {
	// Server 0 stands for the local player's main server; the overload that takes just a number
	// uses it.
	key = {mainServer == 0 ? Util::GetMainServerNo() : mainServer, userNo};
	// Dropped so that a practice match can't be fought with the bundle of the player shown before.
	// It stays empty unless Take fills it.
	bundle = {};
	// Outside the stages the running battle is paused while the profile opens; in the stages it
	// goes on.
	if (StageControl* const control = GameFlow::Current().control; control && !GameState::Current().InStages())
		control->SetPause(true);
	DataManager& data = DataManager::Instance();
	// May be null, and may be an opponent other than the one asked for, so server and number are
	// compared before his data is used.
	const UserData* const opponent = data.otherUserData.get();
	if (IsOwn())
		Fill(*data.userData);
	else if (isLoaded && opponent && PlayerKey{opponent->userSaveData.server, opponent->userSaveData.no} == key)
		Fill(*data.otherUserData);
	else
		Ask();
}

void ShowUserInfo::Ask() {
	// One of content, failed and waiting is visible at a time; Fail and Fill switch the same three
	// nodes.
	content->SetActive(false);
	failed->SetActive(false);
	waiting->SetActive(true);
	// Each request remembers its own number. If the player asks twice, the requests carry 1 and 2,
	// and the reply to 1 finds questions at 2 and is ignored.
	const auto take = [this, question = ++questions](const SaveDataClass* reply) {
		if (question == questions)
			Take(reply);
	};
	// When sending doesn't succeed, the failure is shown at once instead of an endless wait.
	if (!Requests::Send<RequestUserInfoClass>(this, {key.server, key.no}, take))
		Fail();
}

void ShowUserInfo::Fail() {
	waiting->SetActive(false);
	failed->SetActive(true);
}

void ShowUserInfo::Take(const SaveDataClass* reply) {
	// No reply leaves the window open with the failure shown, so OnClick_Again can ask once more.
	// Data that can't be read closes the window further down.
	if (!reply)
		return Fail();
	// Copied because it is needed after this call: HasTeam looks into it and OnClick_TestMatch
	// fights with it.
	bundle = *reply;
	std::unique_ptr<UserData> model;
	// If building the player throws, the assignment never happens and model stays null, which the
	// check below treats like unreadable data.
	Log::Guard([&] { model = std::make_unique<UserData>(bundle); }, [] { return std::string("a player's profile"); });
	if (model && !model->userSaveData.IsUnreadable()) {
		// This destroys the player of an earlier reply, to whom userData may still point. Fill has
		// to follow directly to point it at the new one.
		other = std::move(model);
		Fill(*other);
		return;
	}
	Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
	// Closes a moment later rather than inside the handling of the reply.
	Call(this, 0.1f, &ShowUserInfo::OnClick_Close);
}

void ShowUserInfo::Fill(UserData& player) {
	// Makes replies still on their way outdated. If request 3 is open and the own profile is
	// filled in, questions becomes 4 and the reply to 3 is dropped.
	questions++;
	// Must be set before the Show methods below, since identity, standings, team, tab and region
	// are read from it.
	userData = &player;
	waiting->SetActive(false);
	failed->SetActive(false);
	content->SetActive(true);

	const bool own = IsOwn();
	ownButtons->SetActive(own);
	otherButtons->SetActive(!own);
	// Needs another player, the stages running behind the window, and a team in the bundle. The
	// bundle is filled by Take alone, so an opponent taken from DataManager comes here with an
	// empty one.
	buttonTestMatch->SetInteractable(!own && GameState::Current().InStages() && PvPMatches::HasTeam(bundle, player));
	testMatchCost->SetText(std::to_string(Mine<PracticeMatch>().GetPrice()));
	ShowBlocked();
	ShowIdentity();
	ShowStandings();
	ShowTeam();
	blessingLevel->SetText(Format("{0} Lv", player.userSaveData.adVipLevel));
	shoesLevel->SetText(Format("{0} Lv", player.userSaveData.vipLevel));
	artifactAndRuneTabControl->SetLabel(Artifacts, Locale::Text("유물"));
	artifactAndRuneTabControl->SetLabel(Runes, Locale::Text("룬"));
	// A stored value other than Runes, such as one never written, opens the artifacts.
	const int tab = Preferences::GetInt(KeyOfTab()) == Runes ? Runes : Artifacts;
	artifactAndRuneTabControl->SetActiveTab(tab);
	ShowTab(tab);
	const auto region = size_t(SelectStage::GetLast());
	// Throws if the layout has no entry for the last region.
	ShowRegion(*regions.at(region));
}

// Also called from OnResult, so it must be able to run again on a filled window and set each node
// both ways, shown and hidden.
void ShowUserInfo::ShowIdentity() {
	const UserSaveData& player = userData->userSaveData;
	portrait->SetName(userData->GetPortrait());
	banned->SetActive(player.blocked);
	server->SetText(Util::GetMainServerName(player.server));
	// The guild's name decides for both label and mark; OnClick_GuildMark goes by the guild's
	// number instead.
	const bool hasGuild = !player.guildName.empty();
	guild->SetActive(hasGuild);
	guild->SetText(player.guildName);
	guildMarkButton->SetActive(hasGuild);
	guildMark->SetName(Util::GetGuildIcon(player.guildMark));
	flagButton->SetActive(!player.location.empty());
	flag->SetName(Util::GetFlag(player.location));
	nickname->SetText(player.nickName);
	totalBattleRecord->SetText(userData->GetTotalBattleRecord());
	badge->SetName(userData->GetBadgeIcon());
}

// -- his places

static ePvPType GetDailyLadder(const UserData& player) {
	using namespace CommonDefinition;
	using enum ePvPType;
	// The highest forest stage decides. The limits are exclusive: a player exactly at
	// BEGINNER_MAX_STAGE already belongs to the intermediate ladder.
	const int32_t stage = player.GetRealMaxStage(eStageMode::Forest);
	return stage < BEGINNER_MAX_STAGE       ? BeginnerDaily
	       : stage < INTERMEDIATE_MAX_STAGE ? IntermediateDaily
	       : stage < EXPERT_MAX_STAGE       ? ExpertDaily
	       : stage < MASTER_MAX_STAGE       ? MasterDaily
	                                        : ProDaily;
}

void ShowUserInfo::ShowStandings() {
	// In the order of the entries in the layout, which may hold at most four. Max stands for the
	// ranking by stages, which has a title of its own below.
	const ePvPType ladders[] = {ePvPType::Max, ePvPType::Season, ePvPType::Normal, GetDailyLadder(*userData)};
	const UserSaveData& player = userData->userSaveData;
	for (size_t i = 0; i < currentPvPInfos.size(); i++) {
		const ePvPType ladder = ladders[i];
		const bool stages = ladder == ePvPType::Max;
		// A place of 0 or less means there is none, and is passed on as notRanked.
		const int32_t place = player.GetRanking(ladder);
		currentPvPInfos[i]->Init(player.GetRankGrade(ladder),
		                         stages ? Locale::Text("스테이지 클리어") : Util::GetPvPName(ladder),
		                         player.GetRating(ladder), place > 0 ? place : MyPvPInfoClass::notRanked, stages);
		currentPvPInfos[i]->explains = [] { return true; };
	}
}

// The land changes softly, with his highest stage there.
void ShowUserInfo::ShowRegion(SelectStage& chosen) {
	constexpr float length = 0.3f;
	// False when Fill calls, because Fill passes the last region itself. A tap on that same region
	// gives false as well.
	const bool byTap = chosen.GetNode()->Active() && chosen.GetRegion() != SelectStage::GetLast();
	for (const Ref<SelectStage>& region : regions)
		region->SetSelected(region.Get() == &chosen, byTap);
	clearedStage->SetText(Format("{0}: {1}", Locale::Text("최고 클리어 스테이지"),
	                             ExtensionMethods::ToNumberFormat(userData->GetRealMaxStage(chosen.GetRegion()))));
	const std::string name(EnumName(chosen.GetRegion()));
	// Both have to match. If the key is already set but the picture on the node is still another,
	// the change goes through again.
	if (land->addressableTextureKey == name && land->Name() == name)
		return;
	// The old picture must be copied before land is given its new one. The new land then fades in
	// from 0 to 1 over the old one in 0.3 seconds.
	lastLand->SetName(land->Name());
	land->addressableTextureKey = name;
	land->Show();
	Tween::Run(*land->GetNode(), Tween::What::Alpha, {}, {1, 0, 0}, length);
}

// -- his team

void ShowUserInfo::ShowTeam() {
	UserCharacterData& characters = userData->Get<UserCharacterData>();
	const int64_t power = characters.GetTotalBattlePower(-1);
	// Writes the power twice in a row, first in full with separators and then in the form
	// GetAbbString gives it.
	battlePower->SetText(Format("{0}: {1}{2}", Locale::Text("팀 전투력"), ExtensionMethods::ToNumberFormat(power),
	                            Util::GetAbbString(power)));
	heroes.Show(heroScrollView->GetNode(), characters.GetAllocatedCharacterList(-1),
	            [this](HeroCardItem& card, UserCharacterInfo* hero) {
		            card.Forget();
		            card.clicked.Connect(this, &ShowUserInfo::SelectHero);
		            card.Init(*hero);
	            });
	heroScrollView->ToStart();
}

void ShowUserInfo::SelectHero(HeroCardItem& card) {
	// Cells are told apart by address, so just the tapped card is lit. OnResult puts the light out
	// when the hero's window closes.
	for (size_t i = 0; i < heroes.size(); i++)
		heroes[i].SetShowSelectedEffect(&heroes[i] == &card);
	Open::ShowHeroInfo(this, card.GetHero());
}

void ShowUserInfo::OnChangedTab(int, int tabIndex) {
	Preferences::SetInt(KeyOfTab(), tabIndex);
	ShowTab(tabIndex);
}

void ShowUserInfo::ShowTab(int tab) {
	// Both lists put their cells under the same scroll view, so the one not wanted has to be
	// emptied or its cells would stand among the others.
	artifacts.Clear();
	runes.Clear();
	if (tab == Artifacts) {
		// A copy, so the shuffle leaves the player's own order alone. The seed comes from his
		// nickname: the same list appears in the same order at each visit, and opening the profile
		// repeatedly reveals nothing more.
		UserArtifactData::ArtifactList list = userData->Get<UserArtifactData>().GetAllocatedArtifactList();
		// What matters most to him stays his secret.
		if (!IsOwn())
			Util::Shuffle(list, TextHash(userData->userSaveData.nickName));
		artifacts.Show(itemScrollView->GetNode(), list,
		               [](UserArtifactItem& cell, const UserArtifactInfo* artifact) { cell.Init(*artifact); });
	} else {
		runes.Show(itemScrollView->GetNode(), userData->Get<UserRuneInventoryData>().GetItemList(),
		           [](Item& cell, const std::unique_ptr<ItemInfo>& rune) { cell.SetItem(*rune); });
	}
	// Read after the list was filled. An empty artifact tab shows no such text.
	emptyInfo->SetActive(tab == Runes && runes.size() == 0);
	itemScrollView->ToStart();
}

// -- what explains itself

void ShowUserInfo::OnClick_Copy() {
	Device::CopyToClipboard(userData->userSaveData.nickName);
	Tell("유저 닉네임이 클립보드에 복사 되었습니다.");
}

void ShowUserInfo::OnClick_Banned() {
	Tell("이 유저는 부정 사용자로 적발되어 접속 차단 중 입니다.");
}

void ShowUserInfo::OnClick_Badge() {
	ToolTip::Instance().Show(badge->GetNode(), Format("{0}\r\n[sub]{1}[/sub]", userData->GetBadgeName(),
	                                                  Locale::Text("시즌 PvP 최고 성적")));
}

void ShowUserInfo::OnClick_Flag() {
	ToolTip::Instance().Show(flag->GetNode(),
	                         CountryConverter::ConvertCountryCodeToName(userData->userSaveData.location));
}

void ShowUserInfo::OnClick_GuildMark() {
	// Number 0 means no guild. A guild window that is already open somewhere below isn't opened a
	// second time.
	if (const int32_t number = userData->userSaveData.guildNo;
	    number != 0 && !MessageBoxManager::Instance().IsShowInAllMessageBox(eMessageBoxType::GuildDetailInfo))
		Open::GuildDetailInfo(this, number);
}

void ShowUserInfo::OnClick_Effects() {
	Open::ShowApplyEffect(this, userData);
}

void ShowUserInfo::OnClick_DropRate() {
	Open::SimpleOK(nullptr,
	               Locale::Text("아이템 드랍율은 스테이지 전투에서 몬스터 처치 후 드랍되는 아이템에 적용됩니다.\r\n"
	                            "드랍율은 진행중인 스테이지 레벨에 따라결정되며, 룬과 유물을 통해서도 향상시킬 수 "
	                            "있습니다."));
}

void ShowUserInfo::OnClick_LevelUpPower() {
	Open::SimpleOK(nullptr, Locale::Text("레벨업 또는 강화 시 증가되는 영웅들의 스텟을 더욱 향상 시킵니다."));
}

// What a level brings in each region.
template<class Gain>
static std::string GetGainInfo(const char* name, const char* effect, const Gain& gain) {
	std::string text = Format("[00FF00]{0}[-]\r\n{1}\r\n", Locale::Text(name), Locale::Text(effect));
	// Goes through the enum's own entries, so a region added there gets its line here without a
	// change.
	for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
		text +=
		    Format("\r\n{0} {1}", Util::GetStageModeTitle(eStageMode(region.value)), gain(eStageMode(region.value)));
	return text;
}

void ShowUserInfo::OnClick_Blessing() {
	// The blessing runs on adVipLevel and the shoes on vipLevel, just as Fill labels them; the two
	// are easily swapped.
	const auto gain = [level = userData->userSaveData.adVipLevel](eStageMode region) {
		return ExtensionMethods::ToPlusColorPercent(RebirthGodManager::GetRebirhPointBonus(level, region), 0);
	};
	ToolTip::Instance().Show(blessingLevel->GetNode(),
	                         GetGainInfo("천사의 축복", "환생 시 환생 포인트를 추가로 획득합니다.", gain));
}

void ShowUserInfo::OnClick_Shoes() {
	const auto gain = [level = userData->userSaveData.vipLevel](eStageMode region) {
		return Format("[00FF00]+{0}[-]", ShoesManager::GetStageSkipCount(level, region));
	};
	ToolTip::Instance().Show(
	    shoesLevel->GetNode(),
	    GetGainInfo(
	        "쾌속의 장화",
	        "이미 클리어한 스테이지를 해당 수치 만큼 건너뛸수있는 아이템으로 사용 시 동일 시간 동안 얻을 수 있는 "
	        "환생 포인트가 크게 증가합니다.",
	        gain));
}

// -- what one can do with him

void ShowUserInfo::ShowBlocked() {
	// Asked by server and number together, so a player with the same number on another server
	// isn't affected.
	const bool blocked = BlockListManager::Instance().IsInBlockList(key);
	blockLabel->SetText(Locale::Text(blocked ? "차단 해제" : "차단 하기"));
}

void ShowUserInfo::OnClick_Block() {
	BlockListManager& list = BlockListManager::Instance();
	const UserSaveData& player = userData->userSaveData;
	if (list.IsInBlockList(key))
		list.RemoveBlockList(key);
	else
		list.AddBlockList(key, player.nickName, player.portraitIndex);
	// Reads the list again instead of assuming that the change was accepted.
	ShowBlocked();
}

void ShowUserInfo::OnClick_Report() {
	Open::ReportUser(this, userData);
}

void ShowUserInfo::OnClick_TestMatch() {
	PracticeMatch& practice = Mine<PracticeMatch>();
	// Asked again at the press, since things may have changed after Fill set the button.
	if (Util::TellOutcome(practice.CanFight(), eToastType::CenterMessage))
		practice.Fight(bundle);
}

void ShowUserInfo::OnClick_ChangePortrait() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::SettingUserIcon);
}

void ShowUserInfo::OnClick_ChangeName() {
	// The first naming uses the window with name and portrait; once a name has been set, the paid
	// one opens.
	const bool named = userData->userSaveData.settingNickname;
	MessageBoxManager::Instance().Show(this,
	                                   named ? eMessageBoxType::SettingNicknamePay : eMessageBoxType::SettingUserInfo);
}

void ShowUserInfo::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	// The hero's window changes nothing about the player, so just the highlight goes. Other
	// windows may have changed name, portrait or flag, so the identity is drawn anew, provided
	// somebody is shown already.
	if (type == eMessageBoxType::ShowHeroInfo)
		for (size_t i = 0; i < heroes.size(); i++)
			heroes[i].SetShowSelectedEffect(false);
	else if (userData)
		ShowIdentity();
}
