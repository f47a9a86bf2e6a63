#pragma once

#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/label.h"
#include "foundation/singleton.h"

#include <vector>

class Unit;

// What a unit says, above its head. It follows the unit and goes by itself.
class Balloon : public Component {
public:
	void Init(PoolingObjectInfo& pooled, std::string text, Unit* speaker, float duration = 5);
	// Something else, for its full time.
	void Show(std::string text, float duration);
	void DoHide();
	Unit* GetUnit() const { return unit.Get(); }

	void FixedStep() override;

	// It has gone back to its pool.
	Signal<Balloon&> hidden;

private:
	void UpdatePos();

	Ref<Label> content;
	BIND(Balloon, content)

	Ref<PoolingObjectInfo> poi;
	Ref<Unit> unit;
	float showTime = 5;
	float sumTime = 0;
};

// Lets units speak. Each has one balloon; something new replaces what it said.
class BalloonManager : public SingletonMono_Destroyable<BalloonManager> {
public:
	void Show(std::string text, Unit* unit, float duration = 5);
	void DoDestroy(const Unit* unit);
	void Clear();

private:
	Balloon* Find(const Unit* unit) const;
	void OnHidden(Balloon& balloon);

	std::vector<Ref<Balloon>> balloonList;
};
