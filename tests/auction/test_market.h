/*
 * Sets up a running game whose player can trade on the auction market, for tests to build on.
 * Requests go out through a TestLink, and AnswerAll brings their replies, so sending and answering
 * are separate steps that a test can order. The two callbacks gather what selling and other
 * requests came to, for a test to compare afterwards.
 */
#pragma once

#include "auction/auction_market.h"
#include "data/data_manager.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "items/inventory_manager.h"
#include "items/random_items.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

using Fate = TestLink::Fate;

// A player at the market of the real server.
struct MarketTest : testing::Test {
	MarketTest() {
		game.clock.MoveByHand(1'800'000'000);
		game.random.Seed(5);
		Preferences::SetInt("MainServer", link.client.mainServer);
		DataManager::Instance().Init();
		link.AnswerAll();
		SetGameRunning();
		MyPlayer().userSaveData.settingNickname = true;
		MyPlayer().userSaveData.rs[0] = AuctionMarket::openingStage;
		Jewels() = 10'000;
		// The requests of the set-up are forgotten, so that a test finds just its own here.
		link.sent.clear();
	}

	~MarketTest() override { Log::SetPrinting(true); }

	static int64_t& Jewels() { return MyPlayer().userSaveData.asset[0]; }
	// The new gem is taken from the end of the item list, where AddItem has to put it.
	ItemInfo& PutGem() {
		EXPECT_EQ(Mine<InventoryManager>().AddItem(ItemData::GetRandomJewel(game.random, eItemQuality::S)), 0);
		return *Mine<InventoryManager>().GetItemDataList().back();
	}
	static std::vector<AssetInfoClass> Mailed() {
		std::vector<AssetInfoClass> rewards;
		for (const MailInfo* mail : Mine<MailData>().GetSortedMailList())
			rewards.insert(rewards.end(), mail->assetList.begin(), mail->assetList.end());
		return rewards;
	}

	template<class Request>
	typename Request::Reply Ask(const Request& request) {
		std::optional<typename Request::Reply> reply;
		Requests::Send<Request>(&link, request, [&](const typename Request::Reply* given) {
			if (given)
				reply = *given;
		});
		link.AnswerAll();
		// Throws when the request failed or got no reply, which ends the test at once.
		return reply.value();
	}
	std::vector<TradedItem> List(bool own) {
		return TradedItem::ReadAll(Ask(RequestAuctionDataClass{0, own, 0, {}, {}, 0}).auctionDataList);
	}

	Game game;
	TestLink link;
	std::vector<eAddAuctionResultType> sold; // what selling came to; `UnknowError` stands for no answer
	// An empty entry stands for a request without an answer.
	std::vector<std::optional<eResultAuctionStateType>> answers;
	const AuctionMarket::Sold tellSold = [this](const AddAuctionResultClass* answer) {
		sold.push_back(answer ? answer->result : eAddAuctionResultType::UnknowError);
	};
	const AuctionMarket::Answered tell = [this](const RequestAuctionResultClass* answer) {
		answers.push_back(answer ? std::optional(answer->resultAuctionState) : std::nullopt);
	};
};
