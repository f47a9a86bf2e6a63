#pragma once

#include "engine/binding.h"

// The furnace of the refinery and the smithy: its mouth glows while it works.
class Furnace : public Component {
public:
	void SetWorking(bool working) {
		hot->SetActive(working);
		cold->SetActive(!working);
	}

private:
	Ref<Node> hot;
	Ref<Node> cold;
	BIND(Furnace, hot, cold)
};
