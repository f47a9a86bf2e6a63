#pragma once

#include "ui/hero_face.h"
#include "ui/message_box_manager.h"

// Who of the team stands for the player in the guild. A tap lets him choose another.
class GuildRepHeroItem : public Component, public iMessageBox {
public:
	void Init();
	void Made() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void OnClick_Change();

private:
	void UpdateInfo();
	// It was not the player who chose the present one.
	void SetShowChanged(bool changed);

	Ref<HeroFace> face;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Node> infoContainer;
	Ref<Node> changedInfoLabel;
	BIND(GuildRepHeroItem, face, level, reinforce, infoContainer, changedInfoLabel)
	HANDLERS(GuildRepHeroItem, OnClick_Change)
};
