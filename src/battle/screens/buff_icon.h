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

	virtual void OnClick_Info();

protected:
	std::shared_ptr<const BulletInfo> bi;

private:
	Ref<Sprite> icon;
	Ref<Label> remainTime;
	BIND(BuffIcon, icon, remainTime)
	HANDLERS(BuffIcon, OnClick_Info)
};

// The same for the records of damage: it also tells how long the effect lasts when nothing shortens it.
class DPSBuffIcon : public BuffIcon {
public:
	static std::string GetDescription(const BulletInfo& effect);

	void OnClick_Info() override;

private:
	BIND(DPSBuffIcon)
};
