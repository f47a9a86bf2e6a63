/*
 * Declares the raid's cell, a component that refreshes its countdown from Step and is also an
 * iMessageBox, so that it can hand itself to the ranking it opens.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "ui/message_box_manager.h"

// The way to the golden goblin, in the guild's battle tab.
class GuildGoblinItem : public Component, public iMessageBox {
public:
	void Shown() override;
	void Step() override;

	void OnClick_Start();
	void OnClick_Time();
	void OnClick_GoldIcon();
	void OnClick_Ranking();

private:
	void UpdateTime();

	Ref<ClipSprite> goblin;
	Ref<Sprite> goldIcon;
	// Active only while the wait is above zero.
	Ref<Node> reaminTimeContainer;
	Ref<Label> remainTimeLabel;
	BIND(GuildGoblinItem, goblin, goldIcon, reaminTimeContainer, remainTimeLabel)
	HANDLERS(GuildGoblinItem, OnClick_Start, OnClick_Time, OnClick_GoldIcon, OnClick_Ranking)
};
