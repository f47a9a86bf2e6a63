/*
 * Declares the profile window that other screens open by number, by number and server, or for an
 * opponent already loaded. The short forms of Show lead to the one with isLoaded, which settles
 * the key; from then on the key says who is wanted and userData who is displayed. These differ
 * while a request is open, so what is shown comes from userData, and the choice between own and
 * other player from the key.
 */
#pragma once

#include "data/player_key.h"
#include "data/save_bundle.h"
#include "data/user_data.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "heroes/screens/hero_card_item.h"
#include "items/screens/artifact_pickers.h"
#include "items/screens/item.h"
#include "ui/cell_list.h"
#include "ui/current_pvp_info.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/select_stage.h"
#include "ui/tabs.h"

// A player: who he is, where he stands on the ladders, his team, and what strengthens it. Others than the local one
// come from the server.
class ShowUserInfo : public Window, public iMessageBox, public iTabControl {
public:
	void Show(int32_t userNo) { Show(userNo, 0, eUserInfoType::Normal); }
	// The type makes no difference to what is shown; it merely selects this overload, which never
	// uses a loaded opponent.
	void Show(int32_t userNo, int32_t mainServer, eUserInfoType) { Show(userNo, mainServer, false); }
	// The opponent of a fight is there already.
	void Show(int32_t userNo, int32_t mainServer, bool isLoaded);
	static void ShowSample(int);

	// Asks for the same key again, under a new number.
	void OnClick_Again() { Ask(); }
	void OnClick_Copy();
	void OnClick_Banned();
	void OnClick_Badge();
	void OnClick_Flag();
	void OnClick_GuildMark();
	void OnClick_Effects();
	void OnClick_DropRate();
	void OnClick_LevelUpPower();
	void OnClick_Blessing();
	void OnClick_Shoes();
	void OnClick_Block();
	void OnClick_Report();
	void OnClick_TestMatch();
	void OnClick_ChangePortrait();
	void OnClick_ChangeName();

	void Made() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void OnChangedTab(int tabControlIndex, int tabIndex) override;

private:
	// The values serve as tab indices and are stored in the preferences, so reordering them would
	// open the wrong tab for players who have a stored choice.
	enum Tab { Artifacts, Runes };

	void Ask();
	void Take(const SaveDataClass* reply);
	void Fail();
	void Fill(UserData& player);
	void ShowIdentity();
	void ShowStandings();
	void ShowTeam();
	void ShowTab(int tab);
	void ShowRegion(SelectStage& chosen);
	void ShowBlocked();
	void SelectHero(HeroCardItem& card);
	// Goes by the key, so it can be answered before the player's data is there.
	bool IsOwn() const { return Util::IsMe(key); }

	Ref<Node> content; // hidden until the player is there
	Ref<Node> waiting;
	Ref<Node> failed;
	Ref<Texture> land;
	// Holds the former land beneath while the new one fades in.
	Ref<Texture> lastLand;
	Ref<Sprite> portrait;
	Ref<Node> banned;
	Ref<Label> server;
	Ref<Label> guild;
	Ref<Sprite> badge;
	Ref<Node> guildMarkButton;
	Ref<Sprite> guildMark;
	Ref<Node> flagButton;
	Ref<Sprite> flag;
	Ref<Label> nickname;
	Ref<Label> totalBattleRecord;
	Ref<Label> battlePower;
	Ref<Label> clearedStage;
	// Indexed by eStageMode.
	std::vector<Ref<SelectStage>> regions;
	// In the order of the ladders in ShowStandings.
	std::vector<Ref<CurrentPvPInfo>> currentPvPInfos;
	Ref<ScrollView> heroScrollView;
	Ref<TabControl> artifactAndRuneTabControl;
	Ref<Label> blessingLevel;
	Ref<Label> shoesLevel;
	Ref<ScrollView> itemScrollView;
	Ref<Label> emptyInfo;
	Ref<Node> ownButtons;
	Ref<Node> otherButtons;
	Ref<Label> blockLabel;
	Ref<Button> buttonTestMatch;
	Ref<Label> testMatchCost;
	BIND(ShowUserInfo, content, waiting, failed, land, lastLand, portrait, banned, server, guild, badge,
	     guildMarkButton, guildMark, flagButton, flag, nickname, totalBattleRecord, battlePower, clearedStage, regions,
	     currentPvPInfos, heroScrollView, artifactAndRuneTabControl, blessingLevel, shoesLevel, itemScrollView,
	     emptyInfo, ownButtons, otherButtons, blockLabel, buttonTestMatch, testMatchCost)
	HANDLERS(ShowUserInfo, OnClick_Again, OnClick_Copy, OnClick_Banned, OnClick_Badge, OnClick_Flag, OnClick_GuildMark,
	         OnClick_Effects, OnClick_DropRate, OnClick_LevelUpPower, OnClick_Blessing, OnClick_Shoes, OnClick_Block,
	         OnClick_Report, OnClick_TestMatch, OnClick_ChangePortrait, OnClick_ChangeName)

	PlayerKey key;
	int questions = 0; // only the answer to the last one counts
	// The last reply as it came, kept for the practice match; empty for the own player and for a
	// loaded opponent.
	SaveDataClass bundle;
	// Owns the player built from a reply. It is replaced by the next readable one and isn't
	// cleared when the window shows somebody else.
	std::unique_ptr<UserData> other; // as the bundle shows him
	// Points to the local player, to DataManager's opponent or to other, and is null until the
	// first Fill.
	Ref<UserData> userData;          // who is shown

	CellList<HeroCardItem> heroes{"HeroCardItem"};
	CellList<UserArtifactItem> artifacts{"UserArtifactItem"};
	CellList<Item> runes{"Item"};
};
