#pragma once

#include "engine/window.h"
#include "rebirth/rebirth_manager.h"
#include "ui/ad_wait.h"
#include "ui/message_box_manager.h"
#include "ui/show_ad.h"

class RebirthWorldMap;

// A region of the map, with the dragon that rules it.
class RebirthWorldMapSpot : public Component, public iMessageBox {
public:
	void Init(RebirthWorldMap& map, eStageMode region);
	void SetSelected(bool selected);
	void SetShowPlusContainer(bool show);
	eStageMode GetStageMode() const { return stageMode; }

	void OnClick_Item();
	void OnClick_PlusInfo();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	Ref<Node> unlockFrame;
	Ref<Widget> position;
	Ref<Sprite> unlockIcon;
	Ref<Node> lockIcon;
	Ref<Widget> tag;
	Ref<Label> title;
	Ref<Node> plusContainer;
	Ref<Sprite> plusProgress;
	Ref<Label> plusText;
	BIND(RebirthWorldMapSpot, unlockFrame, position, unlockIcon, lockIcon, tag, title, plusContainer, plusProgress,
	     plusText)
	HANDLERS(RebirthWorldMapSpot, OnClick_Item, OnClick_PlusInfo)

	Ref<RebirthWorldMap> parent;
	eStageMode stageMode = eStageMode::Forest;
};

// Ends a run through the stages: it shows what that brings now, and where the next one begins. The battle stands still
// meanwhile.
class RebirthWorldMap : public Window, public iMessageBox, public iShowAD {
public:
	void Made() override;
	void Step() override;
	void Show();
	// The next run begins there.
	void SetSelectSpot(eStageMode region);

	std::string GetADKey() const override;
	void DoRewardForAD() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Rebirth();
	void OnClick_DoubleRebirth();
	void ShowConfirmDoubleRebirth();
	void OnClick_Icon();
	void OnClick_Help();
	void OnClick_Shoes();
	void OnClick_ShoesSetting();
	void OnClick_GodSetting();
	void OnClick_Close() override;

private:
	void Join();
	void DoRebirth(eRebirthPayment payment);
	void OnFinished(const RebirthResult& result);
	void AskForRebirth(eRebirthPayment newPayment);
	void SetEnable(bool enable);
	void UpdateRebirthPointInfo();
	void TakeBackAdvert();
	void UpdateBonusStage();
	void UpdateUpgrades();
	void ShowRebirthQuestArrow();

	Ref<Widget> room;                                    // below the notch
	std::vector<Ref<RebirthWorldMapSpot>> worldMapSpots; // by region
	Ref<Node> icon;
	Ref<Label> assetAmount;
	Ref<Toggle> shoesToggle;
	Ref<Label> shoesLevel;
	Ref<Label> godTitle;
	Ref<Label> godLevel;
	std::vector<Ref<Button>> buttons; // free, for an advert, for jewels, and the way out
	Ref<Label> adLabel;
	Ref<ADWait> adWait;
	Ref<Label> doublePrice;
	Ref<Toggle> showResultToggle;
	BIND(RebirthWorldMap, room, worldMapSpots, icon, assetAmount, shoesToggle, shoesLevel, godTitle, godLevel, buttons,
	     adLabel, adWait, doublePrice, showResultToggle)
	HANDLERS(RebirthWorldMap, OnClick_Rebirth, OnClick_DoubleRebirth, ShowConfirmDoubleRebirth, OnClick_Icon,
	         OnClick_Help, OnClick_Shoes, OnClick_ShoesSetting, OnClick_GodSetting)

	eStageMode selectedStageMode = eStageMode::Forest;
	eRebirthPayment payment = eRebirthPayment::Free; // while the player is asked something
	std::optional<eStageMode> prevBonusStage;        // as shown
	bool inited = false;
};
