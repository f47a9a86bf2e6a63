#pragma once

#include "data/asset_record.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "foundation/record.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// When the last offer was.
struct RandomADInfoClass {
	std::string date;
	FIELDS(RandomADInfoClass, date)
};

// Once an hour a small gift for an advert; which one follows from the time of the offer. Nothing in the game begins
// these offers: that takes `Init`, and `DoReward` after the advert.
class RandomADOffer : public UserPart {
public:
	static constexpr int64_t secondsBetweenOffers = 3600;

	using UserPart::UserPart;

	// Asks the server for the last one. Without any the first comes in a minute.
	void Init();
	bool IsInited() const { return !lastRequestDate.empty(); }
	int64_t GetElapsedSecs() const;
	bool CanShowAD() const { return GetElapsedSecs() >= secondsBetweenOffers; }

	// Takes the offer once the server has answered. Without an answer it stays.
	void Take(std::function<void(const AssetInfoClass* reward)> then);
	// Mails what the last offer promised, once. Without the server it stays due.
	void DoReward(std::function<void(bool sent)> then);

private:
	void TakeDate(const RandomADInfoClass* received);
	AssetInfoClass Draw() const;

	std::string lastRequestDate;
	bool claimedReward = true;
};
