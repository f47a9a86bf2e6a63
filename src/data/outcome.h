#pragma once

#include "data/asset_record.h"

#include <string>

// What came of a press: it did what it was for, or why it changed nothing. `NotOffered` is what no screen offers,
// `NotNow` what comes back later.
ENUM(eOutcome, Done, NotOffered, NotNow, NotReached, NoNetwork, MissionsFirst, AllMissionsFirst, StageLocked, AtMaximum,
     NoRoom, NotEnoughAsset, NotEnoughMaterial, NotEnoughExp)

// The same with what the player should know. Every press of the rules returns one, and `Util::TellOutcome` tells it.
struct Outcome {
	Outcome(eOutcome kind, std::string notice = {}) : kind(kind), notice(std::move(notice)) {}

	explicit operator bool() const { return kind == eOutcome::Done; }
	bool operator==(eOutcome other) const { return kind == other; }

	eOutcome kind;
	std::string notice;       // where the usual words for the kind don't fit
	AssetInfoClass missing{}; // what is short, with the amount that the press takes
};

// A price that cannot be paid.
inline Outcome NotEnough(eAssetType asset, int64_t price) {
	Outcome outcome(eOutcome::NotEnoughAsset);
	outcome.missing.assetType = asset;
	outcome.missing.amount = price;
	return outcome;
}
