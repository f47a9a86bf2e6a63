/*
 * Holds the fixed data of the game's items and answers queries on it. The constexpr builders and
 * the Add functions produce ItemRow values, which Table gathers in one vector and indexes by id
 * the first time TheTable is called. MakeItems then expands each row into one ItemInfo per quality
 * it spans, and GetItemList keeps that list for the rest of the run. FindRow and GetItem go
 * through the id index, while the list queries filter the expanded list and return pointers into
 * it. Row order matters: it carries over into those lists, and MakeItems depends on where the
 * first five materials stand.
 */
#include "items/item_data.h"

#include <algorithm>

namespace {

using enum eItemID;
using eEquipmentType::Armor, eEquipmentType::Boots, eEquipmentType::Glove, eEquipmentType::Helmet,
    eEquipmentType::Necklace, eEquipmentType::Pants, eEquipmentType::Ring, eEquipmentType::Trinket;
using eItemQuality::C, eItemQuality::B, eItemQuality::A, eItemQuality::S;
using eStatType::Attack, eStatType::Cooltime, eStatType::Critical, eStatType::CriticalDamage, eStatType::DamageReduce,
    eStatType::Defence, eStatType::Evade, eStatType::Haste, eStatType::Hit, eStatType::MagicDamageReduce,
    eStatType::MagicDefence, eStatType::Resist, eStatType::Stamina, eStatType::Tough;

using Line = ItemRow::StatLine;
using Lines = std::array<Line, 4>;

// A bare eStatType in a row's list converts to a Line by itself. Percentage lines have to name
// their calculation type, so the two that the tables use are spelled out once here.
constexpr Line AttackRate(Attack, eStatValueCalcType::Percentage);
constexpr Line StaminaRate(Stamina, eStatValueCalcType::Percentage);

// Bare Fabric already means the material's item id in this file, through the using enum of
// eItemID, so the armour type of that name goes by Cloth.
constexpr eArmorType Cloth = eArmorType::Fabric, Leather = eArmorType::Leather, Chain = eArmorType::Chain,
                     Plate = eArmorType::Plate;
// Short names for the loot sources. Stage stands for eLootWhere::All, the value the builders
// compare against to choose the lowest quality.
constexpr eLootWhere Stage = eLootWhere::All, Boss = eLootWhere::WorldMapDungeon, Raid = eLootWhere::Raid;

// What dungeon bosses and raids give exists in the best quality alone.
constexpr ItemRow ArmorPiece(eItemID id, eEquipmentType type, eArmorType material, eLootWhere where, Lines lines) {
	// Designated initialisers must follow the order in which ItemRow declares its fields. Fields
	// left out, highestQuality among them, keep the defaults of ItemRow. upgradeRange is the
	// lowest quality of the row: a Stage piece starts at C, one from Boss or Raid at S.
	return {.itemID = id,
	        .equipmentType = type,
	        .armorType = material,
	        .lootWhere = where,
	        .upgradeRange = where == Stage ? C : S,
	        .statLines = lines};
}

// Follows the same quality rule as ArmorPiece, with the equipment type fixed to Weapon. Bare names
// such as Dagger or Sword are item ids here, so callers must write the weapon type with its enum
// name.
constexpr ItemRow WeaponOf(eItemID id, eWeaponType type, eLootWhere where, Lines lines) {
	return {.itemID = id,
	        .equipmentType = eEquipmentType::Weapon,
	        .weaponType = type,
	        .lootWhere = where,
	        .upgradeRange = where == Stage ? C : S,
	        .statLines = lines};
}

// Accessories start at quality B whatever their type, so the item list has no C entry for them.
// Their loot source is left at the default of ItemRow.
constexpr ItemRow Accessory(eItemID id, eEquipmentType type, Lines lines) {
	return {.itemID = id, .equipmentType = type, .upgradeRange = B, .statLines = lines};
}

// The item exists in each quality from lowest to highest, both included; passing the same value
// twice gives it a single quality. canDrop is what GetAllStageDropMaterialList later reads to pick
// the materials that stages give.
constexpr ItemRow Material(eItemID id, eItemQuality lowest, eItemQuality highest, bool canDrop, const char* tooltip,
                           const char* note = "") {
	return {.itemID = id,
	        .itemType = eItemType::Material,
	        .upgradeRange = lowest,
	        .highestQuality = highest,
	        .canDrop = canDrop,
	        .maxStackCount = 9999,
	        .tooltip = tooltip,
	        .tooltipNote = note};
}

// Lowest and highest quality are set alike, so a consumable yields exactly one entry in the item
// list. It is marked as not dropping.
constexpr ItemRow Consumable(eItemID id, eItemQuality quality, eConsumeType type, const char* tooltip = "",
                             const char* note = "") {
	return {.itemID = id,
	        .itemType = eItemType::Consumeable,
	        .consumeType = type,
	        .upgradeRange = quality,
	        .highestQuality = quality,
	        .canDrop = false,
	        .maxStackCount = 50,
	        .tooltip = tooltip,
	        .tooltipNote = note};
}

// Several rows share these texts, so rewording one changes the tooltip of each material that names
// it.
constexpr const char* forArtifacts = "유물 아이템 강화 재료로 사용됩니다.";
constexpr const char* fromDungeons = "던전에서 획득 가능";
constexpr const char* forWeapons = "무기 아이템 강화 재료로 사용됩니다.";
constexpr const char* forArmor = "방어구 장비 아이템 강화 재료로 사용됩니다.";

// clang-format off
constexpr ItemRow equipment[] = {
	ArmorPiece(ClothHat, Helmet, Cloth, Stage, {Stamina, MagicDefence, Resist, MagicDamageReduce}),
	ArmorPiece(LeatherHat, Helmet, Leather, Stage, {Stamina, Defence, Resist, DamageReduce}),
	ArmorPiece(ChainHat, Helmet, Chain, Stage, {Stamina, Defence, Resist, DamageReduce}),
	ArmorPiece(PlateHat, Helmet, Plate, Stage, {Stamina, Defence, Tough, DamageReduce}),
	ArmorPiece(ClothArmor, Armor, Cloth, Stage, {Stamina, MagicDefence, Cooltime, MagicDamageReduce}),
	ArmorPiece(LeatherArmor, Armor, Leather, Stage, {Stamina, Defence, Evade, DamageReduce}),
	ArmorPiece(ChainArmor, Armor, Chain, Stage, {Stamina, Defence, Tough, DamageReduce}),
	ArmorPiece(PlateArmor, Armor, Plate, Stage, {Stamina, Defence, Tough, DamageReduce}),
	ArmorPiece(ClothPants, Pants, Cloth, Stage, {Stamina, MagicDefence, Resist, MagicDamageReduce}),
	ArmorPiece(LeatherPants, Pants, Leather, Stage, {Stamina, Defence, Resist, DamageReduce}),
	ArmorPiece(ChainPants, Pants, Chain, Stage, {Stamina, Defence, Resist, DamageReduce}),
	ArmorPiece(PlatePants, Pants, Plate, Stage, {Stamina, Defence, Tough, DamageReduce}),
	ArmorPiece(ClothShoes, Boots, Cloth, Stage, {Stamina, MagicDefence, Cooltime, MagicDamageReduce}),
	ArmorPiece(LeatherShoes, Boots, Leather, Stage, {Stamina, Defence, Resist, DamageReduce}),
	ArmorPiece(ChainShoes, Boots, Chain, Stage, {Stamina, Defence, Resist, DamageReduce}),
	ArmorPiece(PlateShoes, Boots, Plate, Stage, {Stamina, Defence, Tough, DamageReduce}),
	ArmorPiece(ClothGlove, Glove, Cloth, Stage, {Stamina, MagicDefence, Cooltime, Critical}),
	ArmorPiece(LeatherGlove, Glove, Leather, Stage, {Stamina, Defence, Haste, Critical}),
	ArmorPiece(ChainGlove, Glove, Chain, Stage, {Stamina, Defence, Critical, Haste}),
	ArmorPiece(PlateGlove, Glove, Plate, Stage, {Stamina, Defence, Critical, Hit}),
	ArmorPiece(DungeonClothHat, Helmet, Cloth, Boss, {Stamina, StaminaRate, MagicDefence, Resist}),
	ArmorPiece(DungeonLeatherHat, Helmet, Leather, Boss, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(DungeonChainHat, Helmet, Chain, Boss, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(DungeonPlateHat, Helmet, Plate, Boss, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(DungeonClothArmor, Armor, Cloth, Boss, {Stamina, StaminaRate, MagicDefence, Cooltime}),
	ArmorPiece(DungeonLeatherArmor, Armor, Leather, Boss, {Stamina, StaminaRate, Defence, Evade}),
	ArmorPiece(DungeonChainArmor, Armor, Chain, Boss, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(DungeonPlateArmor, Armor, Plate, Boss, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(DungeonClothPants, Pants, Cloth, Boss, {Stamina, StaminaRate, MagicDefence, Resist}),
	ArmorPiece(DungeonLeatherPants, Pants, Leather, Boss, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(DungeonChainPants, Pants, Chain, Boss, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(DungeonPlatePants, Pants, Plate, Boss, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(DungeonClothShoes, Boots, Cloth, Boss, {Stamina, StaminaRate, MagicDefence, Cooltime}),
	ArmorPiece(DungeonLeatherShoes, Boots, Leather, Boss, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(DungeonChainShoes, Boots, Chain, Boss, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(DungeonPlateShoes, Boots, Plate, Boss, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(DungeonClothGlove, Glove, Cloth, Boss, {Stamina, StaminaRate, MagicDefence, Cooltime}),
	ArmorPiece(DungeonLeatherGlove, Glove, Leather, Boss, {Stamina, StaminaRate, Defence, Haste}),
	ArmorPiece(DungeonChainGlove, Glove, Chain, Boss, {Stamina, StaminaRate, Defence, Critical}),
	ArmorPiece(DungeonPlateGlove, Glove, Plate, Boss, {Stamina, StaminaRate, Defence, Critical}),
	ArmorPiece(RaidClothHat, Helmet, Cloth, Raid, {Stamina, StaminaRate, MagicDefence, Resist}),
	ArmorPiece(RaidLeatherHat, Helmet, Leather, Raid, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(RaidChainHat, Helmet, Chain, Raid, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(RaidPlateHat, Helmet, Plate, Raid, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(RaidClothArmor, Armor, Cloth, Raid, {Stamina, StaminaRate, MagicDefence, Cooltime}),
	ArmorPiece(RaidLeatherArmor, Armor, Leather, Raid, {Stamina, StaminaRate, Defence, Evade}),
	ArmorPiece(RaidChainArmor, Armor, Chain, Raid, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(RaidPlateArmor, Armor, Plate, Raid, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(RaidClothPants, Pants, Cloth, Raid, {Stamina, StaminaRate, MagicDefence, Resist}),
	ArmorPiece(RaidLeatherPants, Pants, Leather, Raid, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(RaidChainPants, Pants, Chain, Raid, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(RaidPlatePants, Pants, Plate, Raid, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(RaidClothShoes, Boots, Cloth, Raid, {Stamina, StaminaRate, MagicDefence, Cooltime}),
	ArmorPiece(RaidLeatherShoes, Boots, Leather, Raid, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(RaidChainShoes, Boots, Chain, Raid, {Stamina, StaminaRate, Defence, Resist}),
	ArmorPiece(RaidPlateShoes, Boots, Plate, Raid, {Stamina, StaminaRate, Defence, Tough}),
	ArmorPiece(RaidClothGlove, Glove, Cloth, Raid, {Stamina, StaminaRate, MagicDefence, Cooltime}),
	ArmorPiece(RaidLeatherGlove, Glove, Leather, Raid, {Stamina, StaminaRate, Defence, Haste}),
	ArmorPiece(RaidChainGlove, Glove, Chain, Raid, {Stamina, StaminaRate, Defence, Critical}),
	ArmorPiece(RaidPlateGlove, Glove, Plate, Raid, {Stamina, StaminaRate, Defence, Critical}),

	// -- Weapons
	WeaponOf(Dagger, eWeaponType::Dagger, Stage, {Attack, Haste, Hit, Critical}),
	WeaponOf(DaggerBoss, eWeaponType::Dagger, Boss, {Attack, AttackRate, Haste, Critical}),
	WeaponOf(DaggerRaid, eWeaponType::Dagger, Raid, {Attack, AttackRate, Haste, Critical}),
	WeaponOf(Sword, eWeaponType::Sword, Stage, {Attack, Hit, Critical, CriticalDamage}),
	WeaponOf(SwordBoss, eWeaponType::Sword, Boss, {Attack, AttackRate, Hit, CriticalDamage}),
	WeaponOf(SwordRaid, eWeaponType::Sword, Raid, {Attack, AttackRate, Hit, CriticalDamage}),
	WeaponOf(Bow, eWeaponType::Bow, Stage, {Attack, Haste, Critical, CriticalDamage}),
	WeaponOf(BowBoss, eWeaponType::Bow, Boss, {Attack, AttackRate, Haste, Critical}),
	WeaponOf(BowRaid, eWeaponType::Bow, Raid, {Attack, AttackRate, Haste, Critical}),
	WeaponOf(Gun, eWeaponType::Gun, Stage, {Attack, Hit, Critical, CriticalDamage}),
	WeaponOf(GunBoss, eWeaponType::Gun, Boss, {Attack, AttackRate, Hit, CriticalDamage}),
	WeaponOf(GunRaid, eWeaponType::Gun, Raid, {Attack, AttackRate, Hit, CriticalDamage}),
	WeaponOf(Staff, eWeaponType::Staff, Stage, {Attack, Cooltime, Critical, CriticalDamage}),
	WeaponOf(StaffBoss, eWeaponType::Staff, Boss, {Attack, AttackRate, Cooltime, Critical}),
	WeaponOf(StaffRaid, eWeaponType::Staff, Raid, {Attack, AttackRate, Cooltime, Critical}),
	WeaponOf(Harp, eWeaponType::Harp, Stage, {Attack, Haste, Hit, CriticalDamage}),
	WeaponOf(HarpBoss, eWeaponType::Harp, Boss, {Attack, AttackRate, Hit, CriticalDamage}),
	WeaponOf(HarpRaid, eWeaponType::Harp, Raid, {Attack, AttackRate, Hit, CriticalDamage}),

	// -- Accessories
	Accessory(NecklaceMage, Necklace, {MagicDefence, Cooltime, Critical, CriticalDamage}),
	Accessory(NecklaceTanker, Necklace, {Defence, Stamina, Critical, CriticalDamage}),
	Accessory(NecklaceDealer, Necklace, {Defence, Haste, Critical, CriticalDamage}),
	Accessory(NecklaceHunter, Necklace, {MagicDefence, Haste, Evade, Critical}),
	Accessory(TrinketMage, Trinket, {MagicDefence, Cooltime, Critical, CriticalDamage}),
	Accessory(TrinketTanker, Trinket, {Defence, Stamina, Critical, CriticalDamage}),
	Accessory(TrinketDealer, Trinket, {Defence, Haste, Critical, CriticalDamage}),
	Accessory(TrinketHunter, Trinket, {MagicDefence, Haste, Evade, Critical}),
	Accessory(RingMage, Ring, {MagicDefence, Cooltime, Critical, CriticalDamage}),
	Accessory(RingTanker, Ring, {Defence, Stamina, Critical, CriticalDamage}),
	Accessory(RingDealer, Ring, {Defence, Haste, Critical, CriticalDamage}),
	Accessory(RingHunter, Ring, {MagicDefence, Haste, Evade, Critical}),
};

// The first five rows must stay together at the front, in this order, and span C to S. MakeItems
// finds Essence and reorders the 20 entries that follow from them, so a row put between them, or a
// changed quality range, would make it sort the wrong entries.
constexpr ItemRow materials[] = {
	Material(Essence,        C, S, true,  "장비 강화 재료 입니다."),
	Material(Metal,          C, S, true,  "무기 강화 재료 입니다."),
	Material(Fabric,         C, S, true,  "천, 가죽 방어구 강화 재료 입니다."),
	Material(Panel,          C, S, true,  "사슬, 판금 방어구 강화 재료 입니다."),
	Material(Powder,         C, S, true,  "목걸이, 반지, 장신구 강화 재료입니다."),
	Material(JewelPiece,     A, S, false, "소켓 장착용 보석의 강화 재료입니다."),
	Material(StrangeEgg,     B, B, false, forArtifacts, fromDungeons),
	Material(MagicFlower,    A, A, false, forArtifacts, fromDungeons),
	Material(AncientStone,   S, S, false, forArtifacts, fromDungeons),
	Material(MagicFish,      S, S, false, forArtifacts, fromDungeons),
	Material(DragonTeeth,    B, B, false, forArtifacts, fromDungeons),
	Material(DragonWing,     A, A, false, forArtifacts, fromDungeons),
	Material(DragonHeart,    S, S, false, forArtifacts, fromDungeons),
	Material(DragonsEye,     S, S, false, forArtifacts, fromDungeons),
	Material(EvilEssence,    B, B, false, forArtifacts, fromDungeons),
	Material(BlackBlood,     A, A, false, forArtifacts, fromDungeons),
	Material(SpritDead,      S, S, false, forArtifacts, fromDungeons),
	Material(GhostBead,      S, S, false, forArtifacts, fromDungeons),
	Material(EmeraldJewel,   S, S, false, forArmor),
	Material(SolarJewel,     S, S, false, forArmor),
	Material(FrostJewel,     S, S, false, forArmor),
	Material(CrimsonJewel,   S, S, false, forWeapons),
	Material(AbyssJewel,     S, S, false, forWeapons),
	Material(LightJewel,     S, S, false, forWeapons),
	Material(PromotionStone, C, A, true,  "장비 승급 재료입니다."),
};

// Each row gives one list entry, in this order. A row without a tooltip argument gets the empty
// default of Consumable.
constexpr ItemRow consumables[] = {
	Consumable(AngleWing,               C, eConsumeType::Portion),
	Consumable(OblivionBead,            A, eConsumeType::SpecialConsumeItem, "영웅의 강화 레벨과 스킬 레벨을 초기화합니다."),
	Consumable(NicknameChangeScroll,    C, eConsumeType::Portion),
	Consumable(ReinforceTransferTicket, S, eConsumeType::SpecialConsumeItem,
		"강화 이전율 100% 티켓으로 S급 장비 중 10 강화 레벨 이상의 강화 레벨을 다른 S급 장비로 이전하며, 가방의 매직 큐브를 통해 사용 할 수 있습니다.",
		"장비의 강화 레벨을 대상 장비로 이전 합니다."),
	Consumable(ReturnTicket,            S, eConsumeType::SpecialConsumeItem, "영웅 초기화 시 능력치의 100%를 반환하는 티켓입니다."),
};
// clang-format on

constexpr eStatType StatOf(int32_t number) {
	// Turns a running number into a stat. The remainder wraps numbers at or above Max back to the
	// first stats, so callers can count past the end; the number must not be negative.
	return eStatType(number % int32_t(eStatType::Max));
}

// A rune's place among those of its quality says what it strengthens. Promotion leads to the same place among the next
// ones, which adds a stat.
void AddRunes(std::vector<ItemRow>& rows) {
	// There are no runes of quality C. Each quality runs through 168 places, numbered 0 to 167,
	// which fits within the 200 ids set apart for it below, so the ranges of two qualities don't
	// overlap.
	for (const eItemQuality quality : {B, A, S})
		for (int32_t place = 0; place < 13 * 13 - 1; place++) {
			// Every thirteenth place stays empty: 12, 25 and so on up to 155. That leaves 156
			// runes per quality. The skipped ids get no row here, and the places after a gap keep
			// their numbers.
			if (place % 13 == 12)
				continue;
			// The numeric value of the quality selects a block of 200 ids. Place 14 in the quality
			// numbered 2 gets 2000 + 200 * 1 + 14 = 2214. These numbers must agree with eItemID,
			// since the cast checks nothing.
			const int32_t id = 2000 + 200 * (int32_t(quality) - 1) + place;
			// The reference holds only until the next emplace_back, which may move the rows, so
			// the row is completed within this pass of the loop.
			ItemRow& row = rows.emplace_back(ItemRow{.itemID = eItemID(id), .itemType = eItemType::Rune});
			// Lowest and highest quality are the same: a rune changes quality by becoming another
			// item, not by existing in several.
			row.upgradeRange = row.highestQuality = quality;
			// Adding 200 reaches the same place in the next block, so rune 2214 leads to 2414. S
			// is the last block, and None ends the chain there.
			row.upperItemID = quality == S ? None : eItemID(id + 200);
			// The number of stat lines equals the numeric value of the quality, and the stats are
			// consecutive, starting from the place. Place 14 in the quality numbered 2 takes
			// StatOf(14) and StatOf(15); its promotion keeps both and adds StatOf(16). The
			// quality's number must not exceed the size of statLines.
			for (int32_t line = 0; line < int32_t(quality); line++)
				row.statLines[line] = StatOf(place + line);
		}
}

// Appends one jewel of a single quality. Stat lines that the caller leaves out of the braces are
// default ones, so a jewel may name fewer than four.
void AddJewel(std::vector<ItemRow>& rows, int32_t id, eItemQuality quality, Lines lines) {
	rows.push_back({.itemID = eItemID(id),
	                .itemType = eItemType::Jewel,
	                .upgradeRange = quality,
	                .highestQuality = quality,
	                .statLines = lines});
}

void AddJewels(std::vector<ItemRow>& rows) {
	// Quality A jewels carry one stat each and take the ids 3000 to 3012 in the order of the
	// stats.
	for (int32_t i = 0; i < 13; i++)
		AddJewel(rows, 3000 + i, A, {StatOf(i)});
	// Quality S jewels carry two stats and take the ids 4000 to 4168, with i choosing the first
	// and j the second. Where both are equal the second moves on by one, so that the jewel doesn't
	// carry one stat twice: i = 3, j = 3 gives id 4000 + 39 + 3 = 4042 with stats 3 and 4. Swapped
	// pairs are separate jewels, since i and j weigh differently in the id.
	for (int32_t i = 0; i < 13; i++)
		for (int32_t j = 0; j < 13; j++)
			AddJewel(rows, 4000 + 13 * i + j, S, {StatOf(i), StatOf(j == i ? i + 1 : j)});
}

void AddTalismans(std::vector<ItemRow>& rows) {
	// Every number from TalisMan1Aqua to TalisManRandom, both included, becomes a talisman. An id
	// declared between these two in eItemID therefore turns into a talisman as well, and one
	// declared outside them gets no row here.
	for (int32_t id = int32_t(TalisMan1Aqua); id <= int32_t(TalisManRandom); id++)
		rows.push_back({.itemID = eItemID(id), .itemType = eItemType::Talisman, .upgradeRange = S, .canDrop = false});
}

// The rows, and where to find each.
struct Table {
	// Owns the rows. byID points into this vector, so it must not grow once the index is built,
	// and a copy of the Table would still point into the rows of the original.
	std::vector<ItemRow> rows;
	// One slot for each id below Max, null at first. Ids without a row stay null, which is how
	// FindRow tells that an item doesn't exist.
	std::vector<const ItemRow*> byID = std::vector<const ItemRow*>(size_t(Max));

	Table() {
		// The order of these steps is the order of the item list: equipment, materials,
		// consumables, runes, jewels, talismans.
		rows.insert(rows.end(), std::begin(equipment), std::end(equipment));
		rows.insert(rows.end(), std::begin(materials), std::end(materials));
		rows.insert(rows.end(), std::begin(consumables), std::end(consumables));
		AddRunes(rows);
		AddJewels(rows);
		AddTalismans(rows);
		// Must come after the last row is added, because growing the vector would move the rows
		// and leave these pointers dangling. Each id has to be below Max, as the subscript isn't
		// checked. If two rows share an id, the later one is found by id while both still appear
		// in the list.
		for (const ItemRow& row : rows)
			byID[size_t(row.itemID)] = &row;
	}
};

const Table& TheTable() {
	// Built on the first call, so the table is ready even when another file's static initialiser
	// asks for an item. The reference stays valid until the program ends.
	static const Table table;
	return table;
}

std::vector<ItemInfo> MakeItems() {
	// Expands each row from its lowest to its highest quality. A material from C to S gives four
	// entries, one set from S to S gives one.
	std::vector<ItemInfo> items;
	for (const ItemRow& row : TheTable().rows)
		for (int32_t quality = int32_t(row.upgradeRange); quality <= int32_t(row.highestQuality); quality++)
			items.emplace_back(row.itemID, eItemQuality(quality));
	// The first five materials exist in every quality; lists show them quality by quality.
	const auto essence = std::ranges::find(items, Essence, [](const ItemInfo& item) { return item.row->itemID; });
	// Five materials times four qualities make the 20 entries. Before the sort they stand item by
	// item; afterwards all five in C come first, then the five in the next quality. Being stable,
	// the sort keeps the table's order within a quality. Essence has to be present with at least
	// 20 entries from it onwards, or the range would run past the end.
	std::stable_sort(essence, essence + 20,
	                 [](const ItemInfo& a, const ItemInfo& b) { return a.itemQuality < b.itemQuality; });
	return items;
}

template<class Test>
std::vector<const ItemInfo*> ItemsThat(Test test) {
	// Collects the entries that pass the test, in list order. The pointers lead into the static
	// list of GetItemList, so callers don't own them and they stay valid for the rest of the run.
	std::vector<const ItemInfo*> found;
	for (const ItemInfo& item : ItemData::GetItemList())
		if (test(item))
			found.push_back(&item);
	return found;
}

} // namespace

const std::vector<ItemInfo>& ItemData::GetItemList() {
	// Made once, on the first call, and const from then on. That is what allows the queries below
	// to hand out pointers to its elements.
	static const std::vector<ItemInfo> items = MakeItems();
	return items;
}

const ItemRow* ItemData::FindRow(eItemID itemID) {
	// Gives null both for an id outside the index and for one within it that has no row. A
	// negative id becomes a huge size_t in the cast and fails the same range check.
	const std::vector<const ItemRow*>& byID = TheTable().byID;
	return size_t(itemID) < byID.size() ? byID[size_t(itemID)] : nullptr;
}

std::optional<ItemInfo> ItemData::GetItem(eItemID itemID) {
	// Makes a new ItemInfo rather than taking one from the list, so the caller may change it
	// freely. The quality is left to the ItemInfo constructor.
	return FindRow(itemID) ? std::optional(ItemInfo(itemID)) : std::nullopt;
}

// Empty when the id has no row, and also when the row exists but not in the quality asked for. The
// row is tested first because Exists is called through it.
std::optional<ItemInfo> ItemData::GetItem(eItemID itemID, eItemQuality quality) {
	const ItemRow* const row = FindRow(itemID);
	return row && row->Exists(quality) ? std::optional(ItemInfo(itemID, quality)) : std::nullopt;
}

std::vector<const ItemInfo*> ItemData::GetEquipmentItem(eItemQuality quality) {
	return ItemsThat([&](const ItemInfo& item) { return item.IsHeroEquipmentItem() && item.itemQuality == quality; });
}

// For materials the category is ignored. With any other type the result is hero equipment of the
// given category, whatever that type is.
std::vector<const ItemInfo*> ItemData::GetSellExcludeAllItem(eItemType type, eEquipmentCategoryType category) {
	return ItemsThat([&](const ItemInfo& item) {
		return type == eItemType::Material ? item.IsMaterial()
		                                   : item.IsHeroEquipmentItem() && item.GetEquipmentCategoryType() == category;
	});
}

std::vector<const ItemInfo*> ItemData::GetSellExcludeAllItem(eItemType type, eEquipmentCategoryType category,
                                                             eItemQuality quality) {
	std::vector<const ItemInfo*> items = GetSellExcludeAllItem(type, category);
	// Only pointers are removed, so the shared item list isn't touched and the remaining ones keep
	// their order.
	std::erase_if(items, [&](const ItemInfo* item) { return item->itemQuality != quality; });
	return items;
}

// Includes each quality of a material as its own entry, since canDrop belongs to the row and not
// to a single quality.
std::vector<const ItemInfo*> ItemData::GetAllStageDropMaterialList() {
	return ItemsThat([](const ItemInfo& item) { return item.IsMaterial() && item.row->canDrop; });
}

std::vector<const ItemInfo*> ItemData::GetRaidDropItemList() {
	std::vector<const ItemInfo*> items = ItemsThat([](const ItemInfo& item) { return item.IsRaidItem(); });
	// The table lists armour before weapons; this brings the weapons to the front and keeps the
	// table's order within both groups.
	std::ranges::stable_partition(items, &ItemInfo::IsWeapon);
	return items;
}
