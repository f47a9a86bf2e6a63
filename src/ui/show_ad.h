#pragma once

#include "engine/game.h"

#include <functional>
#include <string>

// A window that gives something for an advert.
class iShowAD {
public:
	// Under which the wait until its next one is kept; empty for what has a wait of its own.
	virtual std::string GetADKey() const = 0;
	// Once for each advert, which was watched or skipped.
	virtual void DoRewardForAD() = 0;

protected:
	~iShowAD() = default;
};

// Where adverts are asked for. Who can show one takes the place, and calls `Reward` when it was watched. Until then
// each counts as watched.
struct ADPlace {
	static ADPlace& Current() { return Game::Current().Slot<ADPlace>(); }

	void Show(iShowAD& caller) const;
	// Begins the wait for the next advert, then gives what this one brings.
	static void Reward(iShowAD& caller);

	std::function<void(const Ref<iShowAD>& caller)> show;
};
