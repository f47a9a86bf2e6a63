#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "guide/mission_data.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

#include <optional>

enum class eGuideStep : int32_t;
enum class eMainManu : int32_t;

// The beginner's current mission on the main screen. A tap leads on or takes the reward; a finger that rests there for
// three seconds skips missions. It also tells the guide when to speak and her arrow where to begin.
class MissionManager : public SingletonMono_Destroyable<MissionManager>, public iMessageBox, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Init();
	// Once all that greets the player is over.
	void Greet();
	// Nothing: hides.
	void Show(const MissionInfo* mission);
	// Lets the guide explain the current mission, or praise the player for it.
	void ShowQuestGuide(bool callByTouch);
	// Takes the reward that waits, and goes on.
	bool Claim(bool showsRewards);

	void OnClick_Item();
	void OnClick_List();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) override;
	void DoUpdateLocale() override { Show(GetMission()); }

	void Made() override;
	void FixedStep() override;

private:
	static const MissionInfo* GetMission();
	static std::optional<eMainManu> GetMenu(eMissionID mission);

	void UpdateInfo();
	void OnCompleted(const MissionInfo& mission, bool showToolTip);
	void OnRefinery();
	void GuideOn() { ShowQuestGuide(false); }
	void OnTyped(eGuideStep step);
	void PointAnew();
	void PointAtMenu();
	void Pass();
	void PassAllMission();
	Task<> AskToGoOn();
	void OnPress();
	void OnRelease() { startedPress = false; }

	Ref<Node> main;
	Ref<Node> contentContainer;
	Ref<Node> place;
	Ref<Button> bar;
	Ref<Widget> iconPlate;
	Ref<Sprite> icon;
	Ref<Node> waiting;
	Ref<Label> title;
	BIND(MissionManager, main, contentContainer, place, bar, iconPlate, icon, waiting, title)
	HANDLERS(MissionManager, OnClick_Item, OnClick_List)

	bool startedPress = false;
	bool passed = false; // by this press, whose end is no tap
	bool toldOfRefining = false;
	float totalHoldingTime = 0;
	float sumTime = 0;
	Task<> asking;
};
