#pragma once

#include "battle/screens/dps_graph.h"
#include "battle/screens/dps_log.h"
#include "ui/busy_indicator.h"
#include "ui/tabs.h"

struct GameFlow;

// Who deals how much, in each family of battle modes, or the battle blow for blow. The hero page opens it and gets the
// screen back afterwards.
class DPSUI : public SingletonMono_Destroyable<DPSUI>, public iTabControl, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Show();
	void Hide() { SetActive(false); }
	bool IsShow() const { return GetNode()->Active(); }

	void Made() override;
	void Step() override;
	void DoUpdateLocale() override;
	void OnChangedTab(int tabControlIndex, int tabIndex) override;

	void OnClick_Close();
	void OnClick_LogType();
	void OnClick_Clear();
	void OnClick_Pause();

private:
	enum eDPSType { Log, Graph };

	void ShowTab(int index);
	void UpdateLogType();
	void UpdatePanelSize();

	Ref<Widget> frame;
	Ref<TabControl> tabControl;
	Ref<DPSLog> dpsLog;
	Ref<DPSGraph> dpsGraph;
	Ref<Sprite> logTypeIcon; // of the other view
	Ref<Sprite> pauseIcon;
	BIND(DPSUI, frame, tabControl, dpsLog, dpsGraph, logTypeIcon, pauseIcon)
	HANDLERS(DPSUI, OnClick_Close, OnClick_LogType, OnClick_Clear, OnClick_Pause)

	eDPSType dpsType = Graph;
};
