#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/places.h"

#include <cstdint>

class Random;
struct GameFlow;

// A chest that now and then flies across the battlefield after a won stage. Who catches it gets jewels, gold or silver.
class StageTreasure : public UserPart {
public:
	using UserPart::UserPart;

	static void Join(GameFlow& flow);

	// Whether the win of a stage sends one.
	static bool Comes(Random& random, int32_t stage);
	// What is in a chest of this stage.
	AssetInfoClass Roll(Random& random, int32_t stage) const;

	bool IsFlying() const { return flying; }
	void Send();

	struct Caught {
		Outcome outcome;
		AssetInfoClass reward;
	};
	// Press of the player, who has the reward then.
	Caught Catch();

	Signal<> sent;
	Signal<> left; // nobody caught it before another mode began
	// What adds to its gold, as fractions.
	Places<float()> plusGold{"Store"};

private:
	void OnWon(int32_t stage);
	void FlyAway();

	bool flying = false;
};
