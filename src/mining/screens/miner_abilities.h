#pragma once

#include "data/place_names.h"
#include "engine/binding.h"
#include "engine/controls.h"

#include <optional>
#include <string>
#include <vector>

class UserMinerInfo;

// What a miner can do, in four numbers; a tap explains each. Where he works in a mine, that counts as well.
class MinerAbilities : public Component {
public:
	// Without a miner there are no numbers.
	void Show(const UserMinerInfo* shown, std::optional<eMineType> shownMine);

	void OnClick_Ability1Info();
	void OnClick_Ability2Info();
	void OnClick_Ability3Info();
	void OnClick_Ability4Info();

private:
	void Explain(std::string text, bool hasMaximum) const;

	std::vector<Ref<Label>> abilityItemTitles;
	std::vector<Ref<Label>> abilityItemValues;
	BIND(MinerAbilities, abilityItemTitles, abilityItemValues)
	HANDLERS(MinerAbilities, OnClick_Ability1Info, OnClick_Ability2Info, OnClick_Ability3Info, OnClick_Ability4Info)

	Ref<const UserMinerInfo> miner;
	std::optional<eMineType> mine;
};

// "Thorgan(5-Star)"
std::string GetMinerTitle(const UserMinerInfo& miner);
