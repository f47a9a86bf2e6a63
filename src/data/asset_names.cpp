/*
 * One table holds the Korean name, sprite, atlas and description of each listed asset type, and
 * the lookups here read their row from it and translate the texts on the way out. A few types get
 * special treatment after the lookup, such as another icon for rebirth windows or live numbers in
 * the description of the skip ticket. Amounts are formatted apart from the table, by rules that
 * depend on the type.
 */
#include "data/asset_names.h"

#include "data/common_definition.h"
#include "data/name_table.h"
#include "foundation/amount_text.h"
#include "foundation/bi.h"
#include "foundation/day.h"
#include "foundation/format.h"
#include "foundation/time.h"

#include <algorithm>

using enum eAssetType;
using namespace ExtensionMethods;

namespace {

// The defaults let a row end after its sprite: it then uses the common icon atlas and has no
// description.
struct AssetRow {
	eAssetType type;
	const char* name;
	const char* sprite;
	const char* atlas = "uiIcon";
	const char* description = "";
};

constexpr AssetRow rows[] = {
    {Jewel, "보석", "icon_gem1", "uiIcon", "상점에서 구입하거나 업적, PvP등을 통해 보상으로 받을 수 있습니다."},
    {Gold, "골드", "icon_gold1", "uiIcon", "상점에서 구입하거나 업적, PvP등을 통해 받을 수 있습니다."},
    {Silver, "실버", "icon_silver", "uiIcon",
     "상점에서 구입하거나 퀘스트를 통해 받을 수 있으며, 영웅 레벨업에만 사용됩니다. 그리고 환생하면 보유량이 "
     "리셋됩니다."},
    {RebirthPoint, "환생 포인트", "rebirth_point", "uiIcon",
     "{0} 스테이지 이상에서 환생 하면 획득할 수 있으며, 영구적으로 영웅을 강화하는데 사용됩니다."},
    {DungeonTicket, "던전 티켓", "dungeon_ticket", "uiIcon", "최대 보유량 까지 30분 마다 자동으로 생성됩니다."},
    {PvPTicket, "PvP 티켓", "pvp_ticket", "uiIcon", "최대 보유량 까지 30분 마다 자동으로 생성됩니다."},
    {HonorPoint, "명예 점수", "honor", "uiIcon",
     "PvP를 통해 획득할 수 있으며, 게임내 고급 아이템을 구입에 사용됩니다."},
    {ResetTicket, "월드맵던전 리셋 티켓", "reset_ticket", "uiIcon",
     "이미 클리어한 월드맵 던전을 초기화할때 사용됩니다."},
    {AdSkipTicket, "광고 건너뛰기 티켓", "ADSkip", "uiIcon", "광고를 시청하지 않고 보상을 즉시 받을 수 있습니다."},
    {Item, "아이템", ""},
    {Speed, "게임속도 2배속", "speed2x_icon"},
    {Cash, "캐쉬", ""},
    {GoldBuff, "골드 버프 2배", "x2gold_pvp"},
    {IslandShield, "자원섬 쉴드", "shield_time", "shopIcon"},
    {IslandTicket, "자원섬 티켓", "island_ticket", "shopIcon"},
    {IslandParticipantCancelTicket, "자원섬 점령전 참여 취소 티켓", "island_ticket_x", "shopIcon"},
    {SingleBossTicket, "랜덤 보스 티켓", "Raid_ticket"},
    {SingleRaidTicket, "개인 레이드 티켓", "Raid_ticket"},
};

// Rows are found by type, so their order is free. A type without a row, such as Character, gets an
// empty name and sprite but still the default atlas. The result refers to static data and stays
// valid.
const AssetRow& RowOf(eAssetType asset) {
	static constexpr AssetRow unlisted{Max, "", ""};
	const auto row = std::ranges::find(rows, asset, &AssetRow::type);
	return row == std::end(rows) ? unlisted : *row;
}

// Empty text skips the translation and stays empty.
std::string Localised(const char* text) {
	return *text ? Locale::Text(text) : "";
}

// Decides both the unit and the division by 60, so the two cannot disagree. A new boost that
// counts in seconds has to be added here.
bool IsInMinutes(eAssetType asset) {
	return asset == Speed || asset == GoldBuff || asset == IslandShield;
}

// The pattern that says what is counted.
std::string UnitOf(eAssetType asset) {
	if (asset == RebirthPoint || asset == HonorPoint)
		return Locale::Text("{0}점");
	return Locale::Text(IsInMinutes(asset) ? "{0}분" : "{0}개");
}

} // namespace

std::string Util::GetAssetString(eAssetType asset) {
	return Localised(RowOf(asset).name);
}

std::string Util::GetAssetSprite(eAssetType asset, bool newIcon) {
	return newIcon && asset == RebirthPoint ? "Map_Spot2_new_wing" : RowOf(asset).sprite;
}

std::string Util::GetAssetAtlas(eAssetType asset, bool newIcon) {
	// Silver keeps its sprite name and changes only the atlas, while rebirth points change both.
	// Ask for sprite and atlas with the same flag, or the name may be looked up in the wrong
	// atlas.
	if (newIcon && asset == Silver)
		return "newUI";
	return newIcon && asset == RebirthPoint ? "adventureIcon" : RowOf(asset).atlas;
}

std::string Util::GetAssetDescString(eAssetType asset) {
	const std::string description = Localised(RowOf(asset).description);
	if (asset == RebirthPoint)
		return Format(description, 1); // the first stage that gives any
	if (asset != AdSkipTicket)
		return description;
	// The time until midnight is worked out at the call, so a text that stays on screen has to be
	// fetched again to count down.
	return description + "\r\n\r\n" +
	       Format(Locale::Text(
	                  "매일 {0}개의 광고 건너뛰기 티켓이 제공 됩니다.(최대 누적: {1}개, 리셋까지 남은 시간: {2})"),
	              CommonDefinition::DAILY_OFFER_AD_SKIP_TICKET_COUNT,
	              CommonDefinition::MAX_ACCUMULATE_AD_SKIP_TICKET_COUNT,
	              GetRemainTimeInfoTextType2(GetSecToMidnight()));
}

std::string Util::GetAssetToolTipString(eAssetType asset) {
	// Both types come after Max in the enum, so without this case the next line would give them an
	// empty tooltip. They have no description, hence the name alone.
	if (asset == SingleBossTicket || asset == SingleRaidTicket)
		return "[b]" + GetAssetString(asset) + "[/b]";
	return asset < Max ? "[b]" + GetAssetString(asset) + "[/b]\r\n" + GetAssetDescString(asset) : "";
}

std::string Util::GetAtlas(eAtlasType atlas) {
	static constexpr const char* names[] = {"",           "uiIcon",     "shopIcon", "spellIcon1",
	                                        "spellIcon2", "islandIcon", "itemIcon"};
	// The names are picked by the enum's value and must keep the order of eAtlasType.
	return TextIn(names, atlas);
}

std::string Util::GetAssetAmountString(int64_t amount, eAssetType asset) {
	if (asset == Gold || asset == Silver)
		return ToAbbFormat(amount);
	if (asset == Jewel)
		return ToNumberFormat(amount);
	// Whole minutes only: 3600 seconds of a boost read as 60, and 90 seconds as 1.
	return Format(UnitOf(asset), IsInMinutes(asset) ? std::to_string(amount / 60) : ToNumberFormat(amount));
}

std::string Util::GetAssetAmountStringEx(int64_t amount, eAssetType asset) {
	// The plain version gives jewels, gold and silver as bare numbers, so their names are added
	// here. Other types already carry a unit.
	if (asset == Jewel)
		return Format(Locale::Text("보석 {0}개"), ToNumberFormat(Bi(amount)));
	if (asset == Gold || asset == Silver)
		return Format(Locale::Text(asset == Gold ? "{0} 골드" : "{0} 실버"), ToAbbFormat(Bi(amount)));
	return GetAssetAmountString(amount, asset);
}
