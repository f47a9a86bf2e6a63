#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <memory>

struct BulletInfo;

// One effect on a unit, with the seconds that it still works. A tap tells the rest.
class BuffIcon : public Component {
public:
	void Init(std::shared_ptr<const BulletInfo> effect);
	static std::string GetDescription(const BulletInfo& effect);

	void OnClick_Info();

private:
	Ref<Sprite> icon;
	Ref<Label> remainTime;
	BIND(BuffIcon, icon, remainTime)
	HANDLERS(BuffIcon, OnClick_Info)

	std::shared_ptr<const BulletInfo> bi;
};
