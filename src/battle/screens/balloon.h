#pragma once

#include "engine/binding.h"
#include "engine/label.h"
#include "ui/pooling_manager.h"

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
