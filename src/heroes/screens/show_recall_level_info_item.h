#pragma once

#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "items/soul_item_record.h"

#include <string>

struct RecallProbabilityInfo;

// How likely a tier is: of the cards of a summon, or of what the smithy forges.
class ShowRecallLevelInfoItem : public Component {
public:
	void Init(const RecallProbabilityInfo& info);
	void Init(eVillageItemQuality quality, std::string chance);

private:
	Ref<Sprite> ground;
	Ref<Sprite> light;
	Ref<Sprite> qualityIcon;
	Ref<Label> title;
	Ref<Label> probability;
	BIND(ShowRecallLevelInfoItem, ground, light, qualityIcon, title, probability)
};
