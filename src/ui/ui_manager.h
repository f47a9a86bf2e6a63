#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/record.h"
#include "foundation/singleton.h"
#include "foundation/templates.h"
#include "ui/message_box_manager.h"

#include <vector>

// What lies on top, for the back key.
ENUM(eActivePopupType, None, Popup, MessageBox)

ENUM(PopupAnimationType, Open, Close, OpenEffectType2, CloseEffectType2)

// How high a frame that follows the screen was designed.
struct FrameInfoClass {
	std::string path; // "UI Root/DefaultUIManager/frame"
	int32_t orgHeight = 0;
	FIELDS(FrameInfoClass, KeysByName(), path, orgHeight)

	float GetDiffHeight(const Widget& frame) const { return frame.Height() - float(orgHeight); }
};

// The root of the game's interface: who takes touches, what is on top, how windows open, and the buttons round the
// battle. It fits the screen to notches and bars, and tells windows when their room has changed.
class UIManager : public SingletonMono_Destroyable<UIManager>, public iMessageBox {
public:
	// The main screen's own part, once the player's model is there.
	void Init();
	void Made() override;
	void Step() override;
	// While the battle goes on.
	void BattleUpdate();

	// -- touches and windows

	// Touches go to this layer; windows take them in any case.
	void SetUICameraEventMask(eLayerType layer);
	eLayerType GetCurrentLayerType() const { return currentLayerType; }

	void SetCurrentActivePopupType(eActivePopupType type);
	eActivePopupType GetCurrentActivePopupType() const { return currentActivePopupType; }

	// Tooltips end when something opens or closes.
	void HideAllInfoMessage() { hideInfo(); }
	Signal<> hideInfo;

	// Grows or fades a window in. At most eight run at once; the oldest of nine jumps to its end.
	void PopupAnimation(Node* go, Node* child, PopupAnimationType pattern);

	// -- the shape of the screen, in px of the interface

	int32_t screenYOffsetSize = 0; // how much higher than 9:16 it is
	float bottomUIOffsetY = 0;     // what the system keeps at the bottom

	void CheckSafeArea();
	void SetScreenOffsetSize();
	// Takes the packed tables of the frames, one for each window or menu. One that cannot be read is logged and
	// missing.
	void InitFrameInfo(const std::filesystem::path& folder);
	// Nothing when the table has no row for it.
	const FrameInfoClass* GetFrameInfo(const Widget& frame);
	Signal<const Widget&> frameAsked; // for whoever writes the table
	bool NeedToResizeFrame() const;
	// How much higher the frame of the main windows is than on a 9:16 screen, now and as last announced.
	float GetFrameDiffHeight();
	int32_t GetJustDiffHeight() const { return diffHeight; }
	float GetDiffHeight() const { return float(diffHeight) - bottomUIOffsetY; }
	// Announces the next change of that height within five seconds.
	void CheckTopOffset();

	Signal<> ScreenSizeChangeEvent; // the windows lay themselves out anew
	float topMenuOffset = 0;        // px upwards: a notch moves the menu down
	Signal<float> topMenuMoved;

	// -- pause

	void SetPause(bool pause);
	// Shows the pause on its button too. Unless a window forces it, the player is told, and his next touch ends it.
	void SetPauseByIcon(bool pause, bool force);
	// Keeps the button from pausing for a while: the player is writing, or away on another screen.
	void SetDontPause(float duration);

	// -- the buttons round the battle

	void SetShowNewMessageIcon(bool show); // not while the player reads them
	void UpdateIconContainer();
	void UpdateGuildNewIcon();
	// What battle modes hide.
	void ShowTopRightMenu(bool show);
	// At once, without sliding.
	bool HideRightMenu(); // whether it was open
	// Once its pictures are loaded.
	Task<> ShowRebirthMap();

	bool characterInventoryShown = false; // written by the hero equipment inventory
	bool teamManagementShown = false;     // written by the formation page
	Signal<bool> topRightMenuShown;       // missions, attendance and other displays there follow
	Ref<Node> stageSigns;                 // where features put what they tell beside the stages
	Ref<Node> boostSigns;                 // the same for what runs for a time
	Ref<Node> iconMenuContainer;          // where they put their icons for players who have passed all missions
	Signal<> powerSavingAsked;
	// How near the power saving is that starts by itself, 0 to 1.
	void SetShowPowerSavingProgress(bool show);
	void SetPowerSavingProgress(float share);

	void OnClick_Auction();
	void OnClick_Setting();
	void OnClick_Mail();
	void OnClick_Archivement();
	void OnClick_GuildRanking();
	void OnClick_Guild();
	void OnClick_ShowRanking();
	void OnClick_ShowAllHero();
	void OnClick_ShowAllEquipment();
	void OnClick_Save();
	void OnClick_Community();
	void OnClick_UserInfo();
	void OnClick_Guide();
	void OnClick_Discord();
	void OnClick_PowerSaving();
	void OnClick_MoreInfo();
	void OnClick_ServerTransfer();
	void OnClick_Pause();

private:
	struct Animation {
		Ref<Node> child;
		PopupAnimationType pattern;
		Task<> task{};
	};

	Task<> Animate(Ref<Node> go, Ref<Node> child, PopupAnimationType pattern);
	void OnScreenChanged();
	void FitSigns();
	void OnMissing(eMessageBoxType);
	void ShowStage(int32_t stage);
	void ShowPortrait();
	Task<> PollTopOffset();
	bool IsBlocked(bool byDungeon, bool byInventory) const;
	void Open(eMessageBoxType window, bool gated, bool online);
	static bool PassesGate();
	Task<> SlideRightMenu();

	Ref<Widget> uiTopMenu;
	Ref<Node> stageContainer;
	Ref<Label> stageLabel;
	Ref<Node> hideGameObject;
	Ref<Node> leftIcons;
	Ref<Panel> rightMenu;
	Ref<Node> showMoreIcon;
	std::vector<Ref<Sprite>> saveIconProgress;
	Ref<Node> newMessageIcon;
	Ref<Node> guildNewIcon;
	Ref<Node> pauseEffect;
	Ref<Sprite> userPortrait;
	Ref<Node> youTubeIcon;
	Ref<Sprite> youTubeIconBorder;
	std::vector<Ref<Node>> autoPowerSavingContainer;
	std::vector<Ref<Sprite>> autoPowerSavingProgress;
	BIND(UIManager, uiTopMenu, stageContainer, stageLabel, hideGameObject, leftIcons, stageSigns, boostSigns,
	     iconMenuContainer, rightMenu, showMoreIcon, saveIconProgress, newMessageIcon, guildNewIcon, pauseEffect,
	     userPortrait, youTubeIcon, youTubeIconBorder, autoPowerSavingContainer, autoPowerSavingProgress)
	HANDLERS(UIManager, OnClick_Auction, OnClick_Setting, OnClick_Mail, OnClick_Archivement, OnClick_GuildRanking,
	         OnClick_Guild, OnClick_ShowRanking, OnClick_ShowAllHero, OnClick_ShowAllEquipment, OnClick_Save,
	         OnClick_Community, OnClick_UserInfo, OnClick_Guide, OnClick_Discord, OnClick_PowerSaving, OnClick_MoreInfo,
	         OnClick_ServerTransfer, OnClick_Pause)

	eLayerType currentLayerType = eLayerType::UI;
	eActivePopupType prevActivePopupType = eActivePopupType::None;
	eActivePopupType currentActivePopupType = eActivePopupType::None;
	std::vector<Animation> animations;

	int32_t lastWidth = 0;
	int32_t lastHeight = 0;
	Rect lastSafeArea{};
	std::vector<FrameInfoClass> frameList;
	int32_t diffHeight = 0;
	Task<> ieCheckTopOffset;

	float sumTimeForSave = 0;
	float dontPauseTime = 0;
	bool showMore = false;
	Task<> ieShowMore;
};
