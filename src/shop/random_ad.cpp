/*
 * Offers a random gift for an advert and mails it afterwards. The time of the last offer is the
 * shared state: it decides when the next is due and, as the seed of Draw, which gift it holds.
 * Init gets that time from the server, Take begins a new offer and tells its gift, and DoReward
 * draws the same gift again to send it.
 */
#include "shop/random_ad.h"

#include "data/item_kinds.h"
#include "data/mail_data.h"
#include "data/user_data.h"
#include "foundation/seeded_random.h"
#include "foundation/text_hash.h"
#include "foundation/time.h"
#include "net/requests.h"
#include "net/shared_requests.h"

#include <utility>

namespace {

const RegisterPart<RandomADOffer> part;

constexpr int32_t randomADReward = 71; // in the server's count of adverts

struct RequestADLastRequestDate {
	static constexpr auto api = eServerAPIType::GetADLastRequestDate;
	using Reply = RandomADInfoClass;
};

struct RequestUpdateADLastRequestDate {
	static constexpr auto api = eServerAPIType::UpdateADLastRequestDate;
	using Reply = RandomADInfoClass;
};

} // namespace

void RandomADOffer::Init() {
	constexpr int64_t untilFirst = 60;
	Requests::Send<RequestADLastRequestDate>(this, {}, [this](const RandomADInfoClass* received) {
		// Runs before the test for an empty date, so the fallback applies just when neither the
		// server nor an earlier call gave one.
		TakeDate(received);
		// Dated 3540 seconds back, which leaves 60 of the 3600 to wait.
		if (lastRequestDate.empty())
			lastRequestDate = Util::GetAddTime(untilFirst - secondsBetweenOffers);
	});
}

void RandomADOffer::TakeDate(const RandomADInfoClass* received) {
	// A date that cannot be parsed is ignored and the present one stays.
	if (received && Util::TryDateTimeParse(received->date))
		lastRequestDate = received->date;
}

int64_t RandomADOffer::GetElapsedSecs() const {
	return Util::GetDiffSec(Util::Now(), lastRequestDate);
}

AssetInfoClass RandomADOffer::Draw() const {
	using enum eAssetType;
	const auto item = [](int32_t id) {
		return AssetInfoClass{.assetType = Item, .amount = 1, .itemID = id, .itemQuility = int32_t(eItemQuality::S)};
	};
	const AssetInfoClass rewards[] = {{.assetType = Jewel, .amount = 50},
	                                  {.assetType = Gold, .amount = 20000},
	                                  {.assetType = HonorPoint, .amount = 20},
	                                  {.assetType = DungeonTicket, .amount = 1},
	                                  item(266),
	                                  item(263),
	                                  item(269)};
	// The same date gives the same gift, so the promised one need not be stored.
	return rewards[Util::GetRandom(TextHash(lastRequestDate), 0, std::size(rewards))];
}

void RandomADOffer::Take(std::function<void(const AssetInfoClass*)> then) {
	if (!CanShowAD())
		return then(nullptr);
	const auto update = [this, then](const ReplyUnread* online) {
		if (!online)
			return then(nullptr);
		// The local time holds until the server's date replaces it. If that request fails, the
		// offer still goes on with the local one.
		lastRequestDate = Util::Now();
		claimedReward = false;
		const auto tell = [this, then](const RandomADInfoClass* received) {
			TakeDate(received);
			const AssetInfoClass reward = Draw();
			then(&reward);
		};
		if (!Requests::Send<RequestUpdateADLastRequestDate>(this, {}, tell))
			tell(nullptr);
	};
	if (!Requests::Send<RequestJustCheckConnect>(this, {}, update))
		then(nullptr);
}

void RandomADOffer::DoReward(std::function<void(bool)> then) {
	// Marked before the answer comes, so a second call meanwhile sends no second gift; that call
	// gets no answer through then.
	if (std::exchange(claimedReward, true))
		return;
	const auto pay = [me = Ref<RandomADOffer>(this), then](const WWWResult& reply) {
		if (!me)
			return;
		// A failed reply makes the reward due again.
		me->claimedReward = bool(reply);
		if (reply)
			Util::SendMail(me->owner, "광고 보상", {me->Draw()});
		then(bool(reply));
	};
	if (!Link::Send(ADLogInfoClass::api, Util::Serialize(ADLogInfoClass{randomADReward}), pay))
		pay({});
}
