#pragma once

#include "data/data_manager.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/hero_sources.h"
#include "heroes/user_character_data.h"

#include <gtest/gtest.h>

#include <map>

// The cards of a test's player.
struct TestCards : UserPart, HeroCards {
	using UserPart::UserPart;

	int32_t GetHaveCardCount(eUnitID hero) const override {
		const auto found = counts.find(hero);
		return found == counts.end() ? 0 : found->second;
	}
	void ConsumeCard(eUnitID hero, int32_t count) override { counts[hero] -= count; }

	std::map<eUnitID, int32_t> counts;
};

// A new player on this device, in a running game.
struct HeroTest : testing::Test {
	HeroTest() { GameState::Current().inited = true; }

	UserCharacterInfo& Hero(eUnitID unitID) { return *heroes.GetHero(unitID); }

	static UserData& MakePlayer() {
		Game::Current().random.Seed(5);
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}

	Game game;
	const RegisterPart<TestCards> cardsPart;
	UserData& player = MakePlayer();
	UserCharacterData& heroes = player.Get<UserCharacterData>();
	TestCards& cards = player.Get<TestCards>();
};
