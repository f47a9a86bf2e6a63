#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

struct GameFlow;

// The chest on its cloud. It crosses the battlefield again and again until a tap catches it. Who taps wildly around it
// has to wait a moment.
class StageTreasureBox : public SingletonMono_Destroyable<StageTreasureBox>, public iMessageBox {
public:
	static void Join(GameFlow& flow);

	void StartAni(float begin = 0); // so many seconds into a flight
	void Hide();
	bool IsShow() const { return chest->ActiveSelf(); }
	// Whether the finger meant the chest.
	bool DoTouch();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void Made() override;
	void Step() override;

private:
	void Init();
	void Place();
	void AskToOpen();
	void DoOpen();
	void ShowReward();

	Ref<Node> chest;
	Ref<Node> light;
	Ref<Node> cloud;
	Ref<Sprite> sprite;
	Ref<Node> glitter;
	BIND(StageTreasureBox, chest, light, cloud, sprite, glitter)

	bool opened = false;
	float sumTime = 0; // of this flight
	float startX = 0;
	float frequency = 0;
	float amplitude = 0;
	float sumTimeForPreventTouch = 0;
	AssetInfoClass reward;
};
