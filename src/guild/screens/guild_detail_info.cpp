/*
 * Shows the page of one guild, the player's own or another, and lets him manage it, join it or
 * fight a test battle against it. Show clears the page, notes the number and starts two paths:
 * Load fills in head, members and effects, from local data for the own guild and by one request
 * for another, while a second request brings the battle standings. Answers are compared with
 * guildNo, since the page may show a different guild by then. Questions asked by the buttons come
 * back through OnResult, which starts the joining or the test.
 */
#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/unit_names.h"
#include "engine/clip.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "guild/guild_battle_manager.h"
#include "guild/guild_requests.h"
#include "guild/screens/guild_press.h"
#include "guild/user_guild_data.h"
#include "heroes/user_character_data.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/current_pvp_info.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/guild.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

// Every guild has a page: its members' heroes before their castle, how it stands, and what it has learned.

namespace {

// Something that a guild has, or will have.
struct GuildEffect {
	const char* ground;
	std::string atlas;
	std::string icon;
	std::string text;
	int32_t level = 0; // 0: locked
	// False keeps the level off the cell even when it is above 0; the lock follows level alone.
	bool showsLevel = true;
};

// A template because it serves both the own guild's lists and those freshly made for another
// guild. The order of the result is the order on the page: guild levels, master researches, user
// researches.
template<class Masters, class Users>
std::vector<GuildEffect> ListEffects(int64_t experience, const Masters& masters, const Users& users) {
	constexpr const char* atlas = "uiIcon";
	std::vector<GuildEffect> effects;
	// Each guild level is an entry of its own, holding its number once reached and 0 before. A
	// guild of level 3 gets 1, 2, 3 and then zeros, which the cells show as locked.
	for (int32_t level = 1; level <= Util::maxGuildLevel; level++)
		effects.push_back({"item_a", UserGuildInfo::GetAtlas(level), UserGuildInfo::GetIcon(level),
		                   UserGuildInfo::GetLevelUpInfoTitle(level),
		                   Util::GetGuildLevel(experience) >= level ? level : 0, false});
	for (const auto& research : masters)
		effects.push_back({"item_s", atlas, research->GetIcon(), research->GetInfo(), research->level});
	for (const auto& research : users)
		effects.push_back({"item_b", atlas, research->GetIcon(), research->GetInfo(), research->GetLevel()});
	return effects;
}

// As the own guild's, from what the server tells of another.
std::vector<GuildEffect> ListEffects(const GuildDetailInfoClass& guild) {
	// New objects, so that filling in another guild's levels leaves the researches of the own
	// guild alone.
	const auto masters = MakeMasterResearches();
	const auto users = MakeUserResearches();
	// These pair up by position, up to the end of the shorter list. Researches the reply does not
	// reach stay as they were made.
	for (size_t i = 0; i < std::min(guild.masterResearchList.size(), masters.size()); i++)
		masters[i]->SetLevel(guild.masterResearchList[i].level);
	// Here the index in the entry decides, so the list may have gaps or come in any order. An
	// index outside the known researches is skipped.
	for (const UserGuildResearchUserInfoClass& research : guild.userResearchList)
		if (research.index >= 0 && size_t(research.index) < users.size())
			users[size_t(research.index)]->Set(research);
	return ListEffects(guild.guildExp, masters, users);
}

} // namespace

class GuildEffectListItem : public Component {
public:
	void Init(const GuildEffect& effect) {
		info = effect.text;
		ground->SetName(effect.ground);
		icon->Set(effect.atlas, effect.icon);
		// Level 3 gives "3 Lv". Level 0 gives an empty text, and so does an entry with showsLevel
		// off; the next step then hides the ground behind it too.
		level->SetText(effect.showsLevel && effect.level > 0 ? Format("{0} Lv", effect.level) : "");
		levelGround->SetActive(!level->Text().empty());
		lockContainer->SetActive(effect.level == 0);
	}
	void OnClick_Item() { ToolTip::Instance().Show(icon->GetNode(), info); }

private:
	Ref<Sprite> ground;
	Ref<Sprite> icon;
	Ref<Label> level;
	Ref<Node> levelGround;
	Ref<Node> lockContainer;
	BIND(GuildEffectListItem, ground, icon, level, levelGround, lockContainer)
	HANDLERS(GuildEffectListItem, OnClick_Item)

	std::string info;
};

// A member, as the hero that stands for him.
class GuildUnit : public Component {
public:
	void Init(const GuildUserInfo& shown, float width) {
		member = shown;
		Widget& place = *Get<Widget>();
		place.layout.width = width;
		place.Invalidate();
		// A cell can be filled more than once, so the player is added just the first time.
		if (!animator->player)
			animator->player = animator->GetNode()->Add<ClipPlayer>();
		// The clip is that of the highest quality, whatever quality the member's hero has.
		const std::string clip = Util::GetAniName(eUnitID(member.representationHeroID), eCardQuality::Max) + "Idle";
		// Filling the cell again with the same hero lets his clip run on instead of starting it
		// over.
		if (animator->player->ClipName() != clip)
			animator->player->PlayLooped(clip);
	}
	void OnClick_Unit() { Open::ShowUserInfo(nullptr, member.userNo, member.userServer, eUserInfoType::Normal); }

private:
	Ref<ClipSprite> animator;
	BIND(GuildUnit, animator)
	HANDLERS(GuildUnit, OnClick_Unit)

	GuildUserInfo member;
};

class GuildDetailInfo : public Window, public iMessageBox {
public:
	void Made() override {
		UserData* const player = DataManager::Instance().userData.get();
		if (!player)
			return;
		// The own guild's data may change while the page is open, for instance when the player
		// joins the guild shown. Load then switches the buttons and the source of the data.
		player->Get<UserGuildData>().changed.Connect(this, [this] {
			if (Active())
				Load();
		});
		player->Get<GuildBattleManager>().searched.Connect(this, &GuildDetailInfo::TakeTest);
	}

	void Show(int32_t number) {
		Clear();
		guildNo = number;
		// Must be reset before Load, which sends its request just while this is false; otherwise
		// the page of a second guild would stay empty.
		isAsked = false;
		Load();
		RequestGuildCurrentBattleInfo standings;
		standings.guildNo = number;
		// An answer for a guild that is no longer shown is dropped. Without a reply the values set
		// by Clear stay.
		Requests::Send(this, standings, [this, number](const GuildCurrentBattleInfoClass* reply) {
			if (reply && number == guildNo)
				ShowStandings(*reply);
		});
	}
	void ShowSampleOfOther();

	void OnClick_GuildInfo() { ShowOfOwn(eMessageBoxType::GuildInfo); }
	void OnClick_Research() { ShowOfOwn(eMessageBoxType::GuildResearch); }
	void OnClick_Manage() { ShowOfOwn(eMessageBoxType::GuildManage); }
	void OnClick_Change() { ShowOfOwn(eMessageBoxType::ChangeRepresentationHero); }
	// Checks from the player outwards: his nickname, whether he may join any guild now, then
	// whether this one has room. The manual and the immediate way differ in the question alone, as
	// OnResult calls the same Join for both.
	void OnClick_Join() {
		if (!Util::HasNickname() || !Util::TellOutcome(Mine<GuildMembership>().MayJoin(), eToastType::CenterMessage))
			return;
		if (memberCount >= CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT)
			Toast::Instance().Show(eToastType::CenterMessage,
			                       Locale::Text("현재 가입 신청을 할 수 없습니다.(정원 초과)"));
		else if (manualJoin)
			Open::SimpleConfirm(this, Format("{0}\r\n\r\n{1}",
			                                 Locale::Text("길드 가입 신청 시 길드장의 가입 수락이 필요합니다."),
			                                 Locale::Text("그래도 길드 가입 신청을 할까요?")));
		else
			Open::SimpleConfirm(this, Locale::Text("길드에 즉시 가입 할까요?"));
	}
	void OnClick_TestBattle() {
		Open::NeedAssetQuestion(this, eAssetType::Jewel, GuildBattleManager::testPrice, Locale::Text("500001"),
		                        Locale::Text("내 길드와 길드전 테스트를 진행할까요?"), Locale::Text("취소"),
		                        Locale::Text("시작"), true);
	}

	// Any answer but Confirm changes nothing. The type tells which of the page's boxes was
	// answered.
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) override {
		if (result != eMessageBoxResult::Confirm)
			return;
		if (type == eMessageBoxType::SimpleConfirm) {
			Util::BeginGuildPress(Mine<GuildMembership>().Join(guildNo, Util::WaitForGuild(*this, {})));
		} else if (type == eMessageBoxType::NeedAssetQuestion) {
			// Has to be up before Test, because searched may fire inside that call and TakeTest
			// ignores it while the flag is down. If that happens, TakeTest lowers the flag, the &&
			// below keeps it down, and the indicator is not switched on for a search that is over.
			isTesting = true;
			const Outcome begun = Mine<GuildBattleManager>().Test(guildNo);
			isTesting = isTesting && begun; // it may have ended already
			LoadingIndicatorManager::Instance().SetShow(isTesting);
			Util::TellOutcome(begun);
		} else if (type == eMessageBoxType::ChangeRepresentationHero) {
			// The hero who stands for the player may be another now, and ShowMembers reads him
			// afresh.
			Load();
		}
	}

private:
	void Clear() {
		guildName->SetText({});
		guildLevel->SetText({});
		guildIcon->SetActive(false);
		members.Clear();
		effects.Clear();
		// Placeholder standings, shown until the request in Show is answered. All types of battle
		// are filled, since ShowStandings reads one value for each of its rows.
		GuildCurrentBattleInfoClass none;
		none.rankGrade.fill(eRankGrade::Bronze2);
		none.rankRating.fill(1'000);
		none.rankRanking.fill(MyPvPInfoClass::notRanked);
		ShowStandings(none);
	}

	// Worked out at each call, as the player can join or leave a guild while the page is open.
	bool IsOwn() const {
		return Mine<UserGuildData>().IsJoinedGuild() && Mine<UserGuildData>().guildInfo.guildNo == guildNo;
	}

	void ShowOfOwn(eMessageBoxType type) {
		if (IsOwn())
			MessageBoxManager::Instance().Show(this, type);
	}

	// Another guild is asked for once; only who belongs where may have changed since.
	void Load() {
		const UserGuildData& own = Mine<UserGuildData>();
		const bool isOwn = IsOwn();
		for (const Ref<Node>& button : {researchContainer, manageContainer, changeContainer})
			button->SetActive(isOwn);
		joinContainer->SetActive(!own.IsJoinedGuild());
		// A test battle needs a guild of one's own, a different one as opponent, and a game that
		// is in the stages.
		guildBattleContainer->SetActive(own.IsJoinedGuild() && !isOwn && GameState::Current().InStages());
		// The own guild is filled in again at each Load, as its data are at hand. For another, the
		// exchange marks it as asked and yields the old value, so a later Load changes the buttons
		// alone and sends nothing.
		if (isOwn) {
			const UserGuildInfo& guild = own.guildInfo;
			ShowHead(guild.guildName, guild.guildMark, guild.guildExperience);
			ShowMembers(guild.guildMemerList);
			ShowEffects(ListEffects(guild.guildExperience, own.masterResearchList, own.userResearchList));
		} else if (!std::exchange(isAsked, true)) {
			// The number is copied at the time of asking. A reply is dropped if the page has moved
			// to another guild, or if this one has become the player's own and is shown from local
			// data.
			const auto take = [this, number = guildNo](const GuildDetailInfoClass* reply) {
				if (number == guildNo && !IsOwn())
					Take(reply);
			};
			// Goes on before the sending, because a Send that fails leads straight to Take, which
			// turns it off.
			waiting->SetActive(true);
			if (!Requests::Send<RequestGuildDetailInfoClass>(this, {guildNo}, take))
				Take(nullptr);
		}
	}

	// Null stands for a failed sending as well as for a failed reply. The page closes then if it
	// is still open, and the toast appears in either case.
	void Take(const GuildDetailInfoClass* reply) {
		waiting->SetActive(false);
		if (!reply) {
			if (Active())
				MessageBoxManager::Instance().Close(eMessageBoxType::GuildDetailInfo);
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
			return;
		}
		manualJoin = reply->guildManualJoin;
		joinLabel->SetText(Locale::Text(manualJoin ? "가입 신청" : "즉시 가입"));
		// Counted from the reply itself, because ShowMembers leaves some members out of its copy.
		// OnClick_Join compares this number with the limit.
		memberCount = std::ssize(reply->memberList);
		ShowHead(reply->guildName, reply->guildMark, reply->guildExp);
		ShowMembers(reply->memberList);
		ShowEffects(ListEffects(*reply));
	}

	void ShowHead(const std::string& name, int32_t mark, int64_t experience) {
		guildIcon->SetActive(true);
		guildIcon->SetName(Util::GetGuildIcon(mark));
		guildName->SetText(name);
		guildLevel->SetText(Format("Lv {0}", Util::GetGuildLevel(experience)));
	}

	// Few have more room. Whose hero nobody knows does not stand there.
	void ShowMembers(SafeList<GuildUserInfo> list) {
		// The list is a copy, so the changes below do not reach the guild's data. The player's own
		// entry takes its hero from his local data, and must do so before the entries without a
		// known hero are removed.
		UserData& player = MyPlayer();
		for (GuildUserInfo& member : list)
			if (Util::IsMe(member.userServer, member.userNo))
				member.representationHeroID = int32_t(player.Get<UserCharacterData>().GetHeadHeroID());
		std::erase_if(list, [&](const GuildUserInfo& member) {
			return !player.Get<UserCharacterData>().GetHero(eUnitID(member.representationHeroID));
		});
		// Cut after the removal, so that members who are not shown take no room from others.
		if (list.size() > CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT)
			list.resize(CommonDefinition::MAXIMUM_GUILD_MEMBER_COUNT);
		// The width follows the number that is left: 2 to 6 members get 85 each, 7 or 8 get 65,
		// and one alone or more than 8 get 60.
		const float width = list.size() < 2 || list.size() > 8 ? 60 : list.size() > 6 ? 65 : 85;
		members.Show(centerGrid.Get(), list,
		             [width](GuildUnit& unit, const GuildUserInfo& member) { unit.Init(member, width); });
	}

	void ShowEffects(const std::vector<GuildEffect>& list) {
		effects.Show(effectGrid.Get(), list,
		             [](GuildEffectListItem& item, const GuildEffect& effect) { item.Init(effect); });
	}

	// The position of a row is also its eGuildBattleType, so the bound rows must stand in the
	// order of that enum and must not outnumber the values in the reply.
	void ShowStandings(const GuildCurrentBattleInfoClass& info) {
		for (size_t i = 0; i < currentPvPInfos.size(); i++)
			currentPvPInfos[i]->Init(info.rankGrade[i], Util::GetGuildBattleName(eGuildBattleType(i)),
			                         info.rankRating[i], info.rankRanking[i]);
	}

	// The fight begins by itself; who does not get one reads why.
	void TakeTest(const Outcome& outcome) {
		// The manager is shared, so searched can also tell of a search that this page did not
		// begin. The flag lets one outcome through for each test and is lowered at once.
		if (!std::exchange(isTesting, false))
			return;
		LoadingIndicatorManager::Instance().SetShow(false);
		Util::TellOutcome(outcome);
	}

	Ref<Sprite> guildIcon;
	Ref<Label> guildName;
	Ref<Label> guildLevel;
	Ref<Node> researchContainer;
	Ref<Node> manageContainer;
	Ref<Node> changeContainer;
	Ref<Node> joinContainer;
	Ref<Label> joinLabel;
	Ref<Node> guildBattleContainer;
	Ref<Node> waiting;
	Ref<Node> centerGrid;
	Ref<Node> effectGrid;
	std::vector<Ref<CurrentPvPInfo>> currentPvPInfos;
	BIND(GuildDetailInfo, guildIcon, guildName, guildLevel, researchContainer, manageContainer, changeContainer,
	     joinContainer, joinLabel, guildBattleContainer, waiting, centerGrid, effectGrid, currentPvPInfos)
	HANDLERS(GuildDetailInfo, OnClick_GuildInfo, OnClick_Research, OnClick_Manage, OnClick_Change, OnClick_Join,
	         OnClick_TestBattle)

	CellList<GuildUnit> members{"GuildUnit"};
	CellList<GuildEffectListItem> effects{"GuildEffectListItem"};
	int32_t guildNo = 0;
	bool manualJoin = false;
	ptrdiff_t memberCount = 0; // of another guild
	bool isAsked = false;      // for the details of this guild
	bool isTesting = false;
};

// -- as it looks

static const auto window = WindowOf<GuildDetailInfo>(Open::GuildDetailInfo).Sample([] {
	Open::GuildDetailInfo(nullptr, Mine<UserGuildData>().guildInfo.guildNo);
});

void GuildDetailInfo::ShowSampleOfOther() {
	const UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
	GuildDetailInfoClass sample;
	sample.guildName = "Tafelrunder";
	sample.guildMark = 47;
	sample.guildExp = 9'000;
	sample.memberList = guild.guildMemerList;
	sample.memberList.resize(std::min<size_t>(sample.memberList.size(), 6));
	sample.masterResearchList = {{0, 3}, {1, 1}};
	Clear();
	guildNo = guild.guildNo + 1;
	// Set before Load, so that it sends no request for the made-up guild. The number is one above
	// the own guild's, which makes IsOwn false and brings out the buttons for a stranger's page.
	isAsked = true;
	Load();
	Take(&sample);
}
static const bool other = Motifs::Add("GuildDetailInfoOther", [](int) {
	OpenWindow(nullptr, eMessageBoxType::GuildDetailInfo,
	           [](Window& page) { static_cast<GuildDetailInfo&>(page).ShowSampleOfOther(); });
});
