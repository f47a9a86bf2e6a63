#pragma once

#include "battle/screens/guild_battle_dps_item.h"

// A hero in the ranked list below a fight: how much of the team's damage is his, physical and magic.
class DPSItem : public GuildBattleDPSItem {
public:
	static constexpr float height = 92, gap = 6;

	void UpdateInfo(UserCharacterInfo& shown, eGameType mode, int32_t place, const DPSInfo* record) override;
	// Where the rank of the row wants it to be, at once.
	void PutInPlace();

	void Made() override;
	void Step() override;
	void OnClick_Item() override;
	void OnClick_ToolTip1();
	void OnClick_ToolTip2();

private:
	void ShowSelected();

	Ref<Node> selectFrame;
	Ref<Label> physicsDamageAmount;
	Ref<Label> magicDamageAmount;
	BIND(DPSItem, selectFrame, physicsDamageAmount, magicDamageAmount)
	HANDLERS(DPSItem, OnClick_ToolTip1, OnClick_ToolTip2)

	float goal = 0; // px below the top of the list
};
