#pragma once

#include "engine/component.h"

class Unit;

// Shows a unit's health and shields above its head. The rules tell it what happens; without a screen there is none.
class UnitBar : public Component {
public:
	// The screen sets this. It may have no room for a bar.
	static inline UnitBar* (*make)(Unit& unit) = nullptr;

	virtual void Remove() = 0;

	// After a change of health or shields.
	virtual void UpdateHPBar(bool forceUpdate) = 0;
	// A unit at full health without a shield shows its bar only when forced.
	virtual void ShowHPBar(bool show, bool forceShow) = 0;
	virtual void SetForceShow(bool show) = 0;
	// Follows the unit at once, and hides when that is dead.
	virtual void Place() = 0;
	virtual bool IsShow() const = 0;
	virtual void SetScale(float scale) = 0;
};
