#pragma once

#include "auction/auction_records.h"
#include "server/request.h"

#include <cstdint>
#include <string>
#include <vector>

class ItemInfo;
struct CheckConnectClass;
class Random;

// Begins the order of a list that players can sort: `columns` tells for each `eAuctionOrderType` what it sorts by. The
// statement gets that type as ?5 and the `eSortOrder` as ?6.
#define SORTED(columns)                                                                                                \
	"ORDER BY CASE WHEN ?6 = 0 THEN CASE ?5 " columns " END END, CASE WHEN ?6 = 1 THEN CASE ?5 " columns               \
	" END END DESC, "

// The auction house. Others sell and buy all the time; what they did since somebody last looked is worked out first.
class Market {
public:
	static constexpr int32_t rowsOfPage = 20;
	static constexpr int32_t longestMemory = 90; // in days

	explicit Market(const Request& request);

	// -- for sale

	SafeList<AuctionInfoClass> Offers(const RequestAuctionDataClass& wanted) const;
	SafeList<AuctionInfoClass> OwnOffers(int32_t page) const;
	SafeList<AuctionInfoClass> SimilarSales(const RequestAuctionDataClass& wanted) const;

	eAddAuctionResultType Add(const RequestAddAuctionDataClass& offer);
	void Withdraw(const RequestAddAuctionDataClass& offer);
	RequestAuctionResultClass Buy(int64_t number);
	RequestAuctionResultClass Cancel(int64_t number);

	// Others vote on it, little by little.
	void Report(Random& random, const ReportAuctionItemInfoClass& report, int32_t reporter, int64_t time);

	// What was sold before anybody else could see it: the two know each other.
	struct Deal {
		int32_t seller = 0;
		int32_t buyer = 0;
		int64_t start = 0;
		int64_t sale = 0;

		bool IsArranged() const;
	};

	// Of the player's offers that still run; 0 for none.
	static int64_t OldestOffer(const Request& request);

	// -- what waits for the player, once

	std::vector<std::string> TakeExpired();
	std::vector<AssetInfoClass> TakeProceeds();

private:
	void CatchUp();
	void AddOfOthers(Random& random, int64_t time);
	void ReportSome(Random& random, int64_t from, int64_t to);
	// When somebody buys it; 0 for never.
	static int64_t SaleTime(Random& random, double priceRate, int64_t start, int64_t end);
	int64_t RequestNumber() const { return request.number > 0 ? request.number : -1; }

	const Request& request;
	const int64_t now;
};

// The player's proceeds and expired items, and the newest offer that all see.
void TellOfMarket(const Request& request, CheckConnectClass& reply);
