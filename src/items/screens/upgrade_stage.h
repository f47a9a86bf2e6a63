#pragma once

#include "engine/task.h"
#include "items/screens/item.h"
#include "items/screens/item_light.h"

// An item as it is, and large beside it as it will be, in the light of that grade.
class UpgradeStage : public Component {
public:
	void Show(ItemInfo now, ItemInfo next);
	// It has happened: the item flies into the place of the better one, and only then the stage shows what comes next.
	void Celebrate(ItemInfo now, ItemInfo next);

	void Hidden() override;

private:
	void Take(ItemInfo& now, ItemInfo& next);
	Task<> Fly();
	void ShowShown();

	Ref<ItemLight> light;
	Ref<Sprite> old; // the light of today's grade
	Ref<Widget> from;
	Ref<Widget> to;
	Ref<Item> currentItem;
	Ref<Item> nextItem;
	Ref<Label> gain;
	BIND(UpgradeStage, light, old, from, to, currentItem, nextItem, gain)

	std::vector<ItemInfo> shown; // both
	std::optional<float> place;  // of the first, where it stands in the layout
	Task<> flying;
};
