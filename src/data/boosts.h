#pragma once

// Timed boosts that the player can buy. A player without them has none that runs.
class Boosts {
public:
	virtual bool IsSpeedBoosted() const = 0;
	// The bag takes apart what drops, as the player's filter allows.
	virtual bool IsAutoDismantling() const = 0;
	// The team buys silver levels by itself.
	virtual bool IsAutoLevelingUp() const = 0;

protected:
	~Boosts() = default;
};
