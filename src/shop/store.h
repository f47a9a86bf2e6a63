#pragma once

#include "data/outcome.h"

#include <cstdint>
#include <functional>
#include <vector>

class StoreInfo;
class UserData;

// What the player does in the store. Boxes and other items come by mail.
namespace Store {

// Hears once how it ended, at once or when the server has answered, and what the player got.
using Then = std::function<void(const Outcome& outcome, const std::vector<AssetInfoClass>& given)>;

// Takes what is free without an advert. A box that the server did not confirm stays.
void Claim(UserData& player, StoreInfo& product, const Then& then);
// Pays for an advert that the player has watched.
Outcome PayAdvert(UserData& player, StoreInfo& product);

// How many can be bought at once. The player chooses, unless it is one.
int32_t GetMaxCount(const StoreInfo& product);
int64_t GetPrice(const StoreInfo& product, int32_t count);
// What a gold exchange gives on top of its gold.
int64_t GetGoldBonus(const UserData& player, const StoreInfo& product, int32_t count);
void Buy(UserData& player, StoreInfo& product, int32_t count, const Then& then);

} // namespace Store
