#pragma once

#include "battle/dps_log_manager.h"
#include "battle/screens/log_health.h"
#include "data/pooling_manager.h"
#include "engine/panel.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

class DPSLog;

// One event of the battle: whom it befell, what it was, and what is left of his health. A tap explains it.
class DPSLogItem : public Component {
public:
	void Init(DPSLog& list, std::shared_ptr<DamageInfo> shown);
	void UpdateText();
	void OnClick_Portrait();
	void OnClick_Text();

private:
	Ref<Sprite> portrait;
	Ref<Label> message;
	Ref<Label> changedBarLabel;
	Ref<Node> deadContainer;
	Ref<LogHealth> health;
	BIND(DPSLogItem, portrait, message, changedBarLabel, deadContainer, health)
	HANDLERS(DPSLogItem, OnClick_Portrait, OnClick_Text)

	Ref<DPSLog> log;
	std::shared_ptr<DamageInfo> damageInfo;
};

// The battle, blow for blow: own heroes on the left, enemies on the right. It follows the newest line until the player
// scrolls or reads; then the fight waits for him, but not for ever.
class DPSLog : public Component, public DamageLogView, public iMessageBox, public iLocaleUpdate {
public:
	bool CanAddLog() const override;
	void AddItem(std::shared_ptr<DamageInfo> record) override;
	void Clear();
	// The player wants to look at what is there now.
	void Wait();
	// Until its windows are closed, and for as long as it waits.
	void SetPause(bool newPause);
	void DoUpdateLocale() override;

	void Made() override;
	void Shown() override;
	void Hidden() override;
	void Step() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Settings();
	void OnClick_AutoPosition();

private:
	void GoOn();
	void ShowCountdown();
	void FollowNewest();

	Ref<ScrollView> scrollView;
	Ref<Node> container;
	Ref<Node> effectFrame; // while it follows
	Ref<Node> countdown;   // until it follows again
	Ref<Sprite> progressFrame;
	Ref<Label> remainTimeLabel;
	Ref<Node> infoLabel;
	BIND(DPSLog, scrollView, container, effectFrame, countdown, progressFrame, remainTimeLabel, infoLabel)
	HANDLERS(DPSLog, OnClick_Settings, OnClick_AutoPosition)

	std::vector<Ref<PoolingObjectInfo>> dPSLogItemList;
	bool enableAutoPositionToBottom = true;
	float reaminTimeForResetToTop = 0;
	bool pause = false; // by this log
};
