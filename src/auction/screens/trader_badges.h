#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <string>

// The guild and the country of a player, where he has them. A tap leads to the guild, or tells the country's name.
class TraderBadges : public Component {
public:
	void Show(int32_t newGuild, int32_t guildMark, std::string newLocation);

	void OnClick_Guild();
	void OnClick_Flag();

private:
	Ref<Node> guild;
	Ref<Sprite> guildIcon;
	Ref<Node> flag;
	Ref<Sprite> flagIcon;
	BIND(TraderBadges, guild, guildIcon, flag, flagIcon)
	HANDLERS(TraderBadges, OnClick_Guild, OnClick_Flag)

	int32_t guildNo = 0;
	std::string location;
};
