#pragma once

#include "battle/unit_bar.h"
#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"

// The health of a unit above its head. What it lost drains away in red, and its shields lie over the right end of what
// it has. The bar shows itself when the unit is hurt, and hides when that has been well for a while.
class HPBar2 : public UnitBar {
public:
	static UnitBar* Make(Unit& unit);

	void Init(PoolingObjectInfo& pooled, Unit& shown);
	void Remove() override;
	void UpdateHPBar(bool forceUpdate) override;
	void ShowHPBar(bool show, bool forceShow) override;
	void SetForceShow(bool show) override;
	void Place() override;
	bool IsShow() const override;
	void SetScale(float scale) override;

	void LateStep() override { Place(); }

private:
	Task<> Drain(float from, float to);
	Task<> Flash();

	Ref<Box> frame;
	Ref<ProgressBar> damagedBar;
	Ref<ProgressBar> curHPBar;
	Ref<ProgressBar> pShieldBar;
	Ref<ProgressBar> mShieldBar;
	Ref<ProgressBar> rightBlackBar;
	BIND(HPBar2, frame, damagedBar, curHPBar, pShieldBar, mShieldBar, rightBlackBar)

	Ref<Unit> unit;
	Ref<PoolingObjectInfo> poi;
	Color orgColor;
	float sumTimeForHideHPBar = 0;
	Task<> draining, flashing;
};
