#pragma once

#include "ui/time_for_sale.h"

#include <vector>

// Sells hours in which the team levels up by itself.
class AutoLevelUp : public WorkForSale {
public:
	AutoLevelUp();
	void Show();
	void Step() override;
	void Hidden() override;

private:
	Ref<Node> buttonFrame;
	std::vector<Ref<Label>> levels;
	BIND(AutoLevelUp, buttonFrame, levels)

	std::vector<Vector3> places; // of these signs
	float rising = 0;
};

// Sells hours in which the bag takes apart what drops.
class AutoExtract : public WorkForSale {
public:
	AutoExtract();

private:
	BIND(AutoExtract)
};
