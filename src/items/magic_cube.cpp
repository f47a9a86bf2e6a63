/*
 * Keeps the cube's recipes in one constant table and puts them into words for the player.
 * GetMagicCubeList hands out a view of that table, and GetTitle and GetDescript pick a text by
 * productID and fill in numbers and qualities from their own row. Both fall back to the jewel
 * wording for a product they have no case for.
 */
#include "items/magic_cube.h"

#include "foundation/format.h"
#include "foundation/locale.h"

namespace {

using enum eMagicCubeProductID;
using Type = eMagicCubeItemType;
constexpr eItemQuality A = eItemQuality::A, S = eItemQuality::S;
constexpr eItemType Jewel = eItemType::Jewel, Equipment = eItemType::Equipment, Talisman = eItemType::Talisman;

// clang-format off
constexpr MagicCubeInfo productList[] = {
	{SocketJewelry3,          Type::Normal,             "jewel6",         3, Jewel,     A, A, eAssetType::Gold,       50000},
	{SocketJewelry,           Type::Normal,             "cube_product_1", 4, Jewel,     A, S, eAssetType::Gold,       200000},
	{SocketJewelry2,          Type::Normal,             "cube_product_1", 2, Jewel,     S, S, eAssetType::Gold,       150000},
	{TransformReinforceLevel, Type::TransferReinforceA, "power_level_up", 1, Equipment, S, S, eAssetType::Jewel,      5000, 10, 80},
	{CombineRaidItemA,        Type::CombineRaidItemA,   "return_ticket",  2, Equipment, S, S, eAssetType::Jewel,      1000},
	{CombineRaidItemB,        Type::CombineRaidItemB,   "return_ticket",  2, Equipment, S, S, eAssetType::Jewel,      3000},
	{RerollTalisman,          Type::Normal,             "Charm_random",   2, Talisman,  S, S, eAssetType::HonorPoint, 50},
};
// clang-format on

} // namespace

std::span<const MagicCubeInfo> GetMagicCubeList() {
	// The table lives as long as the program, so the span and pointers into it stay valid.
	return productList;
}

std::string MagicCubeInfo::GetTitle() const {
	switch (productID) {
	case TransformReinforceLevel:
		return Format("{0}({1}%)", Locale::Text("강화 레벨 이전"), resultAmount);
	case CombineRaidItemA:
		return Format("{0}({1})", Locale::Text("레이드 아이템 합성"), Locale::Text("같은 아이템"));
	case CombineRaidItemB:
		return Format("{0}({1})", Locale::Text("레이드 아이템 합성"), Locale::Text("같은 장비 종류"));
	case RerollTalisman:
		return Locale::Text("부적 뽑기");
	default:
		// The inner Format sets the quality of the result, the outer one adds the cost.
		// SocketJewelry3 ends in (A x3), with a no-break space to keep both parts on one line.
		return Format("{0}({1}\u00A0x{2})", Format(Locale::Text("{0}급 소켓 보석 뽑기"), EnumName(resultItemQuality)),
		              EnumName(materialItemQuality), needMaterialCount);
	}
}

std::string MagicCubeInfo::GetDescript() const {
	switch (productID) {
	case TransformReinforceLevel:
		return Format(
		    Locale::Text(
		        "S급 장비 아이템({0} 강화 레벨 이상)의 강화도의 {1}%만큼 이전 합니다.(동일 아이템 부위만 가능)"),
		    materialReinfoceLevel, resultAmount);
	// The 2 is part of the text, here and for the talismans below, so it has to be changed along
	// with needMaterialCount.
	case CombineRaidItemA:
	case CombineRaidItemB:
		return Locale::Text(
		    "동일한 레이드 아이템 2개를 합성해 랜덤 능력치를 다시 부여하며 재료 아이템 B는 소멸됩니다.");
	case RerollTalisman:
		return Locale::Text("부적 2개를 소모해 새 부적을 뽑을 수 있으며, 랜덤하게 결정되는 스텟과 뽑기 비용은 재료 "
		                    "부적들의 저장된 보스 난이도 값에 "
		                    "따라 결정 됩니다.");
	default:
		return Format(Locale::Text("{0}급 소켓 보석 {1}개로 {2}급 소켓 보석 1개를 랜덤하게 획득합니다."),
		              EnumName(materialItemQuality), needMaterialCount, EnumName(resultItemQuality));
	}
}
