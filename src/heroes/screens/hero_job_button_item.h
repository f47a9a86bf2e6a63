#pragma once

#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/controls.h"

// Filters a list of heroes by a job; `Max` stands for all jobs.
class HeroJobButtonItem : public Component {
public:
	void Init(eUnitJob job);
	void SetSelect(bool select);
	bool IsSelected() const { return selected; }
	eUnitJob GetUnitJob() const { return unitJob; }

	void OnClick_Select() { clicked(*this); }
	Signal<HeroJobButtonItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Sprite> frame;
	Ref<Sprite> icon;
	Ref<Label> jobName;
	BIND(HeroJobButtonItem, frame, icon, jobName)
	HANDLERS(HeroJobButtonItem, OnClick_Select)

	eUnitJob unitJob = eUnitJob::Max;
	bool selected = false;
};
