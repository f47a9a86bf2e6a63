#pragma once

#include "engine/binding.h"
#include "engine/label.h"
#include "engine/sprite.h"
#include "engine/task.h"
#include "items/screens/item.h"

class Particles;

// A chest that shakes and opens: its item rises in the light of its grade, and then its name stands over it.
class OpenedBox : public Component {
public:
	void Open(const ItemInfo& shown);
	void SetClosed();

	void Made() override;
	void Hidden() override;

private:
	Task<> Rise();

	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Sprite> box;
	Ref<Sprite> light;
	Ref<Node> rising;
	Ref<Item> item;
	Ref<Widget> nameTag;
	Ref<Label> itemName;
	BIND(OpenedBox, rays, glow, box, light, rising, item, nameTag, itemName)

	Ref<Particles> burst;
	Task<> opening;
};
