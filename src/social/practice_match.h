#pragma once

#include "data/outcome.h"
#include "data/save_bundle.h"
#include "data/save_part.h"
#include "engine/task.h"

#include <cstdint>

// A match against any player whom the local one looks at. It costs jewels, and nothing depends on its end.
class PracticeMatch : public UserPart {
public:
	using UserPart::UserPart;

	int64_t GetPrice() const; // in jewels
	Outcome CanFight() const;
	// Loads the arena, and takes the price only then.
	Task<bool> Fight(const SaveDataClass& opponent);
};
