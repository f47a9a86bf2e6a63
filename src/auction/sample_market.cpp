#include "auction/auction_records.h"
#include "engine/random.h"
#include "foundation/time.h"
#include "items/auction_stats.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "net/sample_answers.h"

#include <iterator>

// A full page of the market for its pictures.

namespace {

constexpr const char* names[] = {
    "Selene",
    "무적의골드파머", // as is
    "Brannoc von Eisenfels",
    "さくら姫の剣士",
    "Владимир99",
    "[FF0000]Drakhar",
    "龍之谷的守護者",
};

ItemInfo MakeItem(Random& random, bool isTalisman) {
	return isTalisman ? ItemData::GetNewTalismanItem(random, random.Range(20, 31))
	                  : ItemData::GetRandomJewel(random, eItemQuality::S);
}

// With the kinds of stats that the hash stands for, if there are such items.
ItemInfo MakeSimilarItem(Random& random, const RequestAuctionDataClass& wanted) {
	const bool isTalisman = wanted.itemType == int32_t(eAuctionItemType::Charm);
	for (int32_t tries = 0; tries < 1'000; tries++)
		if (ItemInfo item = MakeItem(random, isTalisman); Util::GetAutionItemStatsHashCode(item) == wanted.hashCode)
			return item;
	return MakeItem(random, isTalisman);
}

AuctionDataClass MakePage(const RequestAuctionDataClass& wanted, bool isOver) {
	Random random(9);
	AuctionDataClass page;
	page.enabled = true;
	page.paging = 20;
	for (int32_t i = 0; i < page.paging; i++) {
		const ItemInfo item = isOver ? MakeSimilarItem(random, wanted) : MakeItem(random, i % 3 == 1);
		AuctionInfoClass& offer = page.auctionDataList.emplace_back();
		offer.no = 9'000'000'000 - i;
		offer.itemType = item.GetItemTypeForAuction();
		offer.itemData = Util::Serialize(item.ToRecord());
		offer.itemStats = Util::GetAuctionItemStatsData(item);
		offer.assetAmount = i == 2 && !isOver ? 900'000 : random.Range(10, 600) * 10;
		offer.endTime = Util::GetAddTime(isOver ? -int64_t(i * i) * 1'800 - 600 : random.RangeLong(3'600, 250'000));
		offer.server = 7;
		offer.userNo = 1'000 + i;
		offer.nickname = names[size_t(i) % std::size(names)];
	}
	return page;
}

AuctionDataClass AnswerOffers(const RequestAuctionDataClass& request) {
	AuctionDataClass page = MakePage(request, false);
	if (request.requestMyAuctionData) {
		page.auctionDataList.resize(4);
		page.auctionDataList[0].state = eResultAuctionStateType::StandByToAuction;
	}
	return page;
}

const bool offers = SampleAnswers::Add<RequestAuctionDataClass>(&AnswerOffers);
const bool sales = SampleAnswers::Add<RequestRecentlyAuctionData>(
    [](const RequestRecentlyAuctionData& request) { return MakePage(request, true); });

} // namespace
