/*
 * Turns an item into the text and icon shown for it: names, coloured titles, type labels, atlas
 * and sprite. Gems, runes and talismans branch off first, because their name or sprite depends on
 * a stat, an ability or the quality. What remains goes through `RowOf` into one table sorted by
 * id. The other arrays are indexed straight by enum values or by offsets between ids, so their
 * order has to follow the enums. A gem is told apart by its first stat line, so
 * `ItemInfo::SetData` must have filled its lines before its name or sprite is asked for.
 */
#include "items/item_names.h"

#include "data/name_table.h"
#include "data/qualities.h"
#include "foundation/format.h"
#include "items/item_abilities.h"
#include "items/item_info.h"
#include "items/stat_names.h"

#include <algorithm>
#include <array>

using enum eItemID;

namespace {

// In the sprite "#" stands for the quality as a digit from 1 and "?" for its letter. Names stand from C to S where they
// differ; else one serves all.
struct NameRow {
	// The search key. Rows must stay in ascending order of id, since `RowOf` searches by halves;
	// the assertion below the tables stops the build when a new row is out of place.
	eItemID itemID;
	const char* sprite;
	// Indexed by quality, C first. Places that a row leaves out are null, which is how
	// `NameOfKind` tells "same as the first" from a real entry; an empty text is not null and
	// counts as an entry. `PromotionStone` gives three names, so its S falls back to the first,
	// while `JewelPiece` has empty texts for C and B and keeps them.
	std::array<const char*, 4> names;
};

// clang-format off
constexpr NameRow rows[] = {
	{Dagger,                  "dagger_0#",                {"암살 단도"}},
	{DaggerBoss,              "dagger_04",                {"암흑 단검"}},
	{DaggerRaid,              "dagger_04",                {"학살의 비수"}},
	{Sword,                   "sword#",                   {"성기사의 검"}},
	{SwordBoss,               "excalibur",                {"엑스칼리버"}},
	{SwordRaid,               "sword5",                   {"드래곤 슬레이어"}},
	{Bow,                     "bow#",                     {"사냥꾼의 활"}},
	{BowBoss,                 "bow5",                     {"영혼의 장궁"}},
	{BowRaid,                 "bow6",                     {"소울 스트라이커"}},
	{Gun,                     "gun_0#",                   {"명사수의 라이플"}},
	{GunBoss,                 "gun_04",                   {"파멸의 머스킷"}},
	{GunRaid,                 "gun_04",                   {"필멸의 라이플"}},
	{Staff,                   "staff#",                   {"고대의 지팡이"}},
	{StaffBoss,               "sunstaff",                 {"태양의 스태프"}},
	{StaffRaid,               "staff5",                   {"해븐 스태프"}},
	{Harp,                    "Harp#",                    {"유랑자의 하프"}},
	{HarpBoss,                "Harp5",                    {"요정의 하프"}},
	{HarpRaid,                "Harp6",                    {"천상의 하프"}},
	{ClothHat,                "Mage Hat#",                {"탐험대 모자"}},
	{LeatherHat,              "Warrior Hat_#",            {"자객의 모자"}},
	{ChainHat,                "Light Helm_#",             {"검투사의 투구"}},
	{PlateHat,                "metal helm#",              {"공포 투구"}},
	{ClothArmor,              "Mage Robe_#",              {"비전 로브"}},
	{LeatherArmor,            "Light Armor_#",            {"암살자 튜닉"}},
	{ChainArmor,              "Heavy Armor_#",            {"전쟁 갑옷"}},
	{PlateArmor,              "metal chest plate#",       {"불멸의 갑옷"}},
	{ClothPants,              "Mage Pants_#",             {"영혼의 바지"}},
	{LeatherPants,            "Light Pants_#",            {"추적자의 바지"}},
	{ChainPants,              "Heavy Legging_#",          {"용 비늘 바지"}},
	{PlatePants,              "metal pants#",             {"판금 바지"}},
	{ClothShoes,              "Mage Shoe_#",              {"마법사 신발"}},
	{LeatherShoes,            "Light Boot_#",             {"사냥꾼의 신발"}},
	{ChainShoes,              "Heavy Boots_#",            {"검투사의 장화"}},
	{PlateShoes,              "metal boots#",             {"황금 장화"}},
	{ClothGlove,              "Mage Glove_#",             {"비전 장갑"}},
	{LeatherGlove,            "Leather Glove_#",          {"추적자의 장갑"}},
	{ChainGlove,              "Heavy Glove_#",            {"경비대장의 장갑"}},
	{PlateGlove,              "metal glove#",             {"죽음의 장갑"}},
	{DungeonClothHat,         "Mage Hat5",                {"현자의 모자"}}, // the armour of raids has the same names
	{DungeonLeatherHat,       "Warrior Hat_5",            {"암살단 모자"}},
	{DungeonChainHat,         "Light Helm_5",             {"군단의 투구"}},
	{DungeonPlateHat,         "metal helm5",              {"무적의 투구"}},
	{DungeonClothArmor,       "Mage Robe_5",              {"신비한 로브"}},
	{DungeonLeatherArmor,     "Light Armor_5",            {"암흑 튜닉"}},
	{DungeonChainArmor,       "Heavy Armor_5",            {"용비늘 갑옷"}},
	{DungeonPlateArmor,       "metal chest plate5",       {"드래곤 갑옷"}},
	{DungeonClothPants,       "Mage Pants_5",             {"불멸의 바지"}},
	{DungeonLeatherPants,     "Light Pants_5",            {"암살단 바지"}},
	{DungeonChainPants,       "Heavy Legging_5",          {"티타늄 사슬 바지"}},
	{DungeonPlatePants,       "metal pants5",             {"왕의 바지"}},
	{DungeonClothShoes,       "Mage Shoe_5",              {"현자의 신발"}},
	{DungeonLeatherShoes,     "Light Boot_5",             {"암살의 장화"}},
	{DungeonChainShoes,       "Heavy Boots_5",            {"드래곤 신발"}},
	{DungeonPlateShoes,       "metal boots5",             {"멸망의 장화"}},
	{DungeonClothGlove,       "Mage Glove_5",             {"천상의 장갑"}},
	{DungeonLeatherGlove,     "Leather Glove_5",          {"드래곤 비늘 장갑"}},
	{DungeonChainGlove,       "Heavy Glove_5",            {"기사단의 장갑"}},
	{DungeonPlateGlove,       "metal glove5",             {"티타늄 장갑"}},
	{NecklaceMage,            "necklace_mage#",           {"마법사의 목걸이"}},
	{NecklaceHunter,          "necklace_hunter#",         {"사냥꾼의 목걸이"}},
	{NecklaceDealer,          "necklace_dealer#",         {"암살자의 목걸이"}},
	{NecklaceTanker,          "necklace_dealer#",         {"강인함의 목걸이"}},
	{TrinketMage,             "trinket_mage#",            {"마법사의 장신구"}},
	{TrinketHunter,           "trinket_hunter#",          {"사냥꾼의 장신구"}},
	{TrinketDealer,           "trinket_dealer#",          {"전사의 장신구"}},
	{TrinketTanker,           "trinket_tanker#",          {"수호자의 장신구"}},
	{RingMage,                "ring_mage#",               {"대마법사의 반지"}},
	{RingHunter,              "ring_hunter#",             {"사냥꾼의 인장"}},
	{RingDealer,              "ring_dealer#",             {"암살의 인장"}},
	{RingTanker,              "ring_tanker#",             {"대장장의 고리"}},
	{AngleWing,               "",                         {"천사의 날개"}},
	{OblivionBead,            "element(water)_b_01",      {"망각의 구슬"}},
	{NicknameChangeScroll,    "",                         {"닉네임 변경권"}},
	{Essence,                 "essence_?",                {"정수", "빛나는 정수", "찬란한 정수", "신비한 정수"}},
	{Metal,                   "metal_?",                  {"철 주괴", "강철 주괴", "황금 주괴", "티타늄 주괴"}},
	{Fabric,                  "linen_?",                  {"리넨 옷감", "비단 옷감", "마법 옷감", "천사의 옷감"}},
	{Panel,                   "panel_?",                  {"철판", "강철판", "황금판", "티타늄판"}},
	{Powder,                  "powder_?",                 {"철 가루", "은 가루", "금 가루", "마법 가루"}},
	{PromotionStone,          "runestone_?",              {"승급석", "빛나는 승급석", "찬란한 승급석"}},
	{StrangeEgg,              "strange_egg",              {"이상한 알"}},
	{MagicFlower,             "magic_flower",             {"마력깃든 꽃"}},
	{AncientStone,            "0033_runestone_64",        {"고대의 돌"}},
	{DragonTeeth,             "bn_006",                   {"용의 이빨"}},
	{DragonWing,              "dragon_wing",              {"용의 날개"}},
	{DragonHeart,             "dragon_heart",             {"용의 심장"}},
	{EvilEssence,             "bottlel_b_01",             {"악마의 정수"}},
	{BlackBlood,              "Large Potion_03",          {"검은 피"}},
	{SpritDead,               "SpritDead",                {"망자의 영혼"}},
	{CrimsonJewel,            "HellfireStone",            {"주홍 보석"}},
	{AbyssJewel,              "DarkStone",                {"심연의 보석"}},
	{LightJewel,              "HeavenStone",              {"빛의 보석"}},
	{EmeraldJewel,            "ForestStone",              {"에매랄드 보석"}},
	{SolarJewel,              "DesertStone",              {"태양의 보석"}},
	{FrostJewel,              "IceStone",                 {"서리의 보석"}},
	{JewelPiece,              "?",                        {"", "", "루비 조각", "다이아몬드 조각"}},
	{ReinforceTransferTicket, "reinforce_transfer_ticket", {"강화 이전권"}},
	{ReturnTicket,            "return_ticket",            {"100% 반환권"}},
	{MagicFish,               "s_046",                    {"마법 물고기"}},
	{DragonsEye,              "s_013",                    {"드래곤의 눈"}},
	{GhostBead,               "J_08",                     {"유령 구슬"}},
	{MagicScrollSplash,       "scroll_splash1",           {""}},
	{MagicScrollFrozen,       "scroll_frozen1",           {""}},
	{MagicScrollPiercing,     "scroll_piercing1",         {""}},
	{MagicScrollSplash2,      "scroll_splash2",           {""}},
	{MagicScrollFrozen2,      "scroll_frozen2",           {""}},
	{MagicScrollPiercing2,    "scroll_piercing2",         {""}},
	{MagicScrollSplash3,      "scroll_splash3",           {""}},
	{MagicScrollFrozen3,      "scroll_frozen3",           {""}},
	{MagicScrollPiercing3,    "scroll_piercing3",         {""}},
	{TalisManRandom,          "Charm_random",             {"랜덤 부적"}},
};

// By stat.
constexpr const char* jewels[] = {"파워의 보석", "티탄의 보석", "수호의 보석", "마법의 보석", "저항력의 보석",
	"닌자의 보석", "파괴의 보석", "쾌속의 보석", "현인의 보석", "강타의 보석", "집중의 보석", "강인함의 보석",
	"용의 보석", "천사의 보석"};
// In the same stat order as the gems above and `byStat` in `SpriteOfJewel`. A stat put into the
// middle of the enum needs an entry at the same place in all three, or every later stat gets its
// neighbour's text.
constexpr const char* statTalismans[] = {"파워의 부적", "티탄의 부적", "수호의 부적", "마법의 부적", "저항의 부적",
	"닌자의 부적", "파괴의 부적", "쾌속의 부적", "현인의 부적", "강타의 부적", "집중의 부적", "강인함의 부적",
	"용의 부적", "천사의 부적"};
// By job.
constexpr const char* jobTalismans[] = {"탱커의 부적", "기사의 부적", "광전사의 부적", "암살자의 부적",
	"궁수의 부적", "마법사의 부적", "흑마법사의 부적", "힐러의 부적", "버퍼의 부적", "바드의 부적",
	"성기사의 부적", "거너의 부적"};
// From `ReinforceWeapon` on.
constexpr const char* reinforceTalismans[] = {"파멸의 부적", "가면의 부적", "튜닉의 부적", "킬트의 부적",
	"바람걸음의 부적", "건틀릿의 부적", "종말의 부적"};
// clang-format on

static_assert(std::ranges::is_sorted(rows, {}, &NameRow::itemID));

// Relies on the raid armour ids forming one unbroken block, from the cloth hat to the plate glove,
// both ends included.
bool IsRaidArmor(eItemID itemID) {
	return itemID >= RaidClothHat && itemID <= RaidPlateGlove;
}

// Finds the row of an item by binary search. The result is never null: an id without a row gets a
// shared blank row, so callers can read the name and sprite without a check.
const NameRow& RowOf(eItemID itemID) {
	// Static because the function returns a reference to it, which has to outlive the call.
	static constexpr NameRow nameless{None, "", {""}};
	// Raid armour has no rows of its own and borrows those of dungeon armour at the same offset.
	// Offset 5, for instance, is the leather armour in both blocks. This holds only while both
	// list materials and pieces in the same order. The borrowed sprite is not used, as `GetSprite`
	// handles raid armour before it gets to the table.
	if (IsRaidArmor(itemID))
		itemID = eItemID(int32_t(itemID) - int32_t(RaidClothHat) + int32_t(DungeonClothHat));
	// `lower_bound` gives the first row whose id is not less than the one sought, which may be the
	// end or the row of a later item. Hence both tests on the next line, with the end tested first
	// so that it is not dereferenced.
	const NameRow* const row = std::ranges::lower_bound(rows, itemID, {}, &NameRow::itemID);
	return row == std::end(rows) || row->itemID != itemID ? nameless : *row;
}

// Picks the name for the item's quality, or the first name when that place is null. A `Sword` of
// quality A looks at place 2, finds null and takes place 0; a `Metal` of quality A has its own
// text there. `at` throws for a quality outside the four places.
std::string NameOfKind(const ItemInfo& item) {
	const auto& names = RowOf(item.row->itemID).names;
	return NameIn(names, names.at(size_t(item.itemQuality)) ? int32_t(item.itemQuality) : 0);
}

// Sorts the ability into one of four groups, each with its own source of names: stat, job, all
// skill levels, reinforcement. The order matters, because the last group is not tested for but
// assumed for whatever is left.
std::string NameOfTalisman(eItemSpecialAbility ability) {
	// `Max` is the answer for an ability that belongs to no stat; the job lookup below uses its
	// own `Max` in the same way.
	if (const eStatType stat = Util::GetTalismanAbilityTypeToStatType(ability); stat != eStatType::Max)
		return NameIn(statTalismans, stat);
	if (const eUnitJob job = Util::GetTalismanExclusiveJob(ability); job != eUnitJob::Max)
		return NameIn(jobTalismans, job);
	// Must be caught before the final line, which would otherwise turn this ability into an offset
	// from `ReinforceWeapon`.
	if (ability == eItemSpecialAbility::AllSkillLevel)
		return Locale::Text("초월의 부적");
	// `ReinforceWeapon` itself gives 0, and the abilities after it count up through the seven
	// names, so they must stay adjacent in the enum and in this order.
	return NameIn(reinforceTalismans, int32_t(ability) - int32_t(eItemSpecialAbility::ReinforceWeapon));
}

// The first stat line decides the name, even if the gem has a second one. The list must not be
// empty.
std::string NameOfJewel(const ItemInfo& jewel) {
	const std::string name = NameIn(jewels, jewel.GetStatAddList()[0].statType);
	// Quality A carries the bare name; any other quality gets the prefix. Prefix and name are
	// translated separately and joined with a space.
	return jewel.itemQuality == eItemQuality::A ? name : Locale::Text("상급") + ' ' + name;
}

// Builds the sprite name from the offset within the raid block, which runs through the four
// materials for one piece before it goes on to the next piece.
std::string SpriteOfRaidArmor(eItemID itemID) {
	// The one exception to the pattern: offset 18 would give "raid_chain_glove", but this item
	// shares the sprite of `DungeonChainGlove`.
	if (itemID == RaidChainGlove)
		return "Heavy Glove_5";
	static constexpr const char* materials[] = {"cloth", "leather", "chain", "plate"};
	static constexpr const char* pieces[] = {"hat", "armor", "pants", "boots", "glove"};
	// Offset 13, for example, gives 13 % 4 = 1, leather, and 13 / 4 = 3, boots:
	// "raid_leather_boots".
	const int32_t place = int32_t(itemID) - int32_t(RaidClothHat);
	return Format("raid_{0}_{1}", materials[place % 4], pieces[place / 4]);
}

// Talisman ids run through four colours for each icon number. Offset 6 gives icon 6 / 4 + 1 = 2
// and colour 6 % 4 = 2, so "Charm_icon02_green". `ItemInfo::GetTalismanColor` uses the same
// remainder, and the two colour lists have to agree.
std::string SpriteOfTalisman(eItemID itemID) {
	static constexpr const char* colors[] = {"blue", "red", "green", "purple"};
	const int32_t place = int32_t(itemID) - int32_t(TalisMan1Aqua);
	return Format("Charm_icon0{0}_{1}", place / 4 + 1, colors[place % 4]);
}

// Chosen by the first stat line, as the name is. Several stats share a picture, so the sprite
// alone does not identify the stat.
std::string SpriteOfJewel(const ItemInfo& jewel) {
	static constexpr const char* byStat[] = {"jewel5", "jewel1", "jewel2", "jewel3", "jewel4", "jewel8", "jewel7",
	                                         "jewel8", "jewel4", "jewel5", "jewel7", "jewel1", "jewel2", "jewel3"};
	const std::string sprite = TextIn(byStat, jewel.GetStatAddList()[0].statType);
	// S has its own set of pictures, marked by a leading 2: "jewel5" becomes "2jewel5". The other
	// qualities share the plain one.
	return jewel.itemQuality == eItemQuality::S ? '2' + sprite : sprite;
}

// Only S and A have a picture of their own; C and B share the last one.
std::string SpriteOfRune(eItemQuality quality) {
	return quality == eItemQuality::S   ? "Ruin Stone_03"
	       : quality == eItemQuality::A ? "Ruin Stone_00"
	                                    : "Ruin Stone_02";
}

// Fills the quality into the row's sprite pattern. With quality A, at place 2, "sword#" becomes
// "sword3" and "metal_?" becomes "metal_a". A sprite without a placeholder is returned as it
// stands, whatever the quality. Only the first placeholder is replaced, so a pattern can hold just
// one.
std::string SpriteOfKind(const ItemInfo& item) {
	std::string sprite = RowOf(item.row->itemID).sprite;
	if (const size_t place = sprite.find_first_of("#?"); place != sprite.npos) {
		// A pattern would yield a sprite name for any quality, even one the item does not come in.
		// The empty result means that no icon is drawn.
		if (!item.row->Exists(item.itemQuality))
			return {};
		// The lone "?" in this item's row serves to bring it here, past the quality check; its
		// sprites are whole words that no single letter could complete.
		if (item.row->itemID == JewelPiece)
			return item.itemQuality == eItemQuality::S ? "dimondpiece" : "rubypiece";
		// Digits count from 1 for C up to 4 for S; the letters follow the same order of qualities.
		sprite[place] = sprite[place] == '#' ? char('1' + int32_t(item.itemQuality)) : "cbas"[size_t(item.itemQuality)];
	}
	return sprite;
}

} // namespace

// Tests the special kinds before the table. The random talisman is let through to `NameOfKind`
// because it has a row of its own there, whereas other talismans are named after their ability.
std::string Util::GetItemName(const ItemInfo& item) {
	if (item.IsRune())
		return Locale::Text("룬");
	if (item.IsJewel())
		return NameOfJewel(item);
	if (item.IsTalisman() && item.row->itemID != TalisManRandom)
		return NameOfTalisman(item.itemSpecialAbility);
	return NameOfKind(item);
}

// The colour code opens a colour span in the label's markup and "[-]" closes it, so text appended
// later keeps its own colour.
std::string Util::GetItemNameBBCode(const ItemInfo& item) {
	return GetItemQualityColorCode(item.itemQuality) + GetItemName(item) + "[-]";
}

// The line break is added only when there is a tooltip, so an item without one does not end in a
// blank line.
std::string Util::GetItemTooltipWithTitle(const ItemInfo& item) {
	const std::string tooltip = item.GetTooltip();
	return GetItemNameBBCode(item) + (tooltip.empty() ? "" : "\r\n" + tooltip);
}

std::string Util::GetItemQualityBBCode(const ItemInfo& item) {
	return Format("{0}{1}[-]", GetItemQualityColorCode(item.itemQuality), EnumName(item.itemQuality));
}

// Indexed by item type. The blank entry keeps the later names in their places and must not be
// removed.
std::string Util::GetItemTypeString(const ItemInfo& item) {
	static constexpr const char* names[] = {"룬", "장비", "재료", "소모품", "", "보석(소켓 아이템)", "부적"};
	return NameIn(names, item.row->itemType);
}

std::string Util::GetConsumeTypeString(const ItemInfo& item) {
	return item.row->consumeType == eConsumeType::Portion ? Locale::Text("포션") : "";
}

// The first entry is blank because the weapon is type 1, not 0.
std::string Util::GetEquipmentTypeString(eEquipmentType type) {
	static constexpr const char* names[] = {"",     "무기",   "헬멧",   "갑옷",   "바지",
	                                        "신발", "글러브", "목걸이", "장신구", "반지"};
	return NameIn(names, type);
}

// Slots are numbered one below the equipment types: slot 0 is the weapon, type 1. The second ring
// slot has no type of its own and is mapped to the ring by hand.
std::string Util::GetEquipmentTypeString(eEquipSlotType slot) {
	return GetEquipmentTypeString(slot == eEquipSlotType::Ring2 ? eEquipmentType::Ring
	                                                            : eEquipmentType(int32_t(slot) + 1));
}

// Puts a comma before each name but the first, so an empty list gives an empty text.
std::string Util::GetRuneStatString(const ItemInfo& rune) {
	std::string text;
	for (const StatAddInfo& line : rune.GetStatAddList())
		text += (text.empty() ? "" : ",") + GetStatName(line.statType, true);
	return text;
}

// The bonus comes from the hero who wears the item, so an item that nobody wears gives an empty
// text.
std::string Util::GetPlusReinforceLevelText(const ItemInfo& item) {
	const int32_t levels = item.GetPlusReinforceLevel();
	return levels == 0 ? "" : Format("([00FF00]+{0}[-])", levels);
}

// Names the sheet in which the result of `GetSprite` is looked up, so the two must be changed
// together. Weapons are told by their weapon type, which takes in the boss and raid ones too; the
// last three ids are single items whose pictures are on the shop sheet.
std::string Util::GetAtlas(const ItemInfo& item) {
	const eItemID itemID = item.row->itemID;
	const eWeaponType weapon = item.row->weaponType;
	const bool isInShop = item.IsJewel() || item.IsTalisman() || item.IsStageJewel() || weapon == eWeaponType::Dagger ||
	                      weapon == eWeaponType::Gun || weapon == eWeaponType::Harp || itemID == MagicFish ||
	                      itemID == DragonsEye || itemID == GhostBead;
	return isInShop ? "shopIcon" : "itemIcon2";
}

// Checks the kinds whose sprite is computed before it turns to the table. Raid armour has to be
// split off here, since `RowOf` would give it the picture of dungeon armour. The random talisman
// goes to its row, as it does for the name.
std::string Util::GetSprite(const ItemInfo& item) {
	const eItemID itemID = item.row->itemID;
	if (item.IsJewel())
		return SpriteOfJewel(item);
	if (item.IsRune())
		return SpriteOfRune(item.itemQuality);
	if (item.IsTalisman() && itemID != TalisManRandom)
		return SpriteOfTalisman(itemID);
	return IsRaidArmor(itemID) ? SpriteOfRaidArmor(itemID) : SpriteOfKind(item);
}

// Gems have a second picture under the same name with "_a" added, so an S gem may give
// "2jewel5_a". Items with no variant of their own fall back to the ordinary sprite.
std::string Util::GetTransparentSprite(const ItemInfo& item) {
	if (item.IsJewel())
		return SpriteOfJewel(item) + "_a";
	return item.row->itemID == OblivionBead ? "oblivion_bead" : GetSprite(item);
}

// Cuts the six hex digits out of the markup code, "[BD00FF]" to "BD00FF", so labels and tinted
// pictures take their colour from one source.
Color Util::GetItemColor(const ItemInfo& item) {
	return Color::FromHex(GetItemQualityColorCode(item.itemQuality).substr(1, 6));
}
