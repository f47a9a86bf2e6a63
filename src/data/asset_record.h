#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"

#include <cstdint>
#include <vector>

// What a reward gives or a price takes. The player's amounts of all below `Max` are held in the save record.
ENUM(eAssetType, Jewel, Gold, Silver, RebirthPoint, DungeonTicket, PvPTicket, HonorPoint, ResetTicket, AdSkipTicket,
     Max, Item, Speed, Cash, Character, Package, RandomBox, StageJump, GoldBuff, IslandShield, IslandTicket,
     IslandParticipantCancelTicket, AdRemove, Artifact, SingleBossTicket, SingleRaidTicket)

// Any reward, price or attachment of a mail. Which members count depends on the type.
struct AssetInfoClass {
	eAssetType assetType = eAssetType::Jewel;
	int64_t amount = 0; // also the pieces of an item or the seconds of a boost
	int32_t itemID = 0;
	int32_t itemQuility = 0;
	int32_t reinforce = 0;
	int32_t randomSeed = 0;
	int32_t randomSeed2 = 0;
	int32_t itemSpecialAbility = 0;
	int32_t binded = 0;
	int32_t artifactType = 0;

	int64_t plusAmount = 0; // the bonus in the amount, which the notice of a gain shows; never saved

	FIELDS(AssetInfoClass, assetType, AsBi(amount), itemID, itemQuility, AsBi(reinforce), AsBi(randomSeed),
	       AsBi(randomSeed2), itemSpecialAbility, AsBi(binded), artifactType)
};

// The server's answer where it grants something.
struct AssetDataInfoClass {
	std::vector<AssetInfoClass> assets;
	FIELDS(AssetDataInfoClass, KeysFrom(1), assets)
};
