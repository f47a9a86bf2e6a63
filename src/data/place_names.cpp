/*
 * Looks up names and pictures by the number of a region, mine, dungeon, battle or server. Each
 * table has to follow the order of its enumerators, so a new kind needs its entry at the same
 * place in every table for it. Names are translated by `NameIn`; picture names come unchanged from
 * `TextIn`. Numbers outside a table give an empty text.
 */
#include "data/place_names.h"

#include "data/name_table.h"

std::string Util::GetStageModeTitle(eStageMode region) {
	static constexpr const char* names[] = {"풍요의 숲", "침묵의 사막", "얼음 왕국",
	                                        "나락",      "암흑의 심연", "빛의 성역"};
	return NameIn(names, region);
}

std::string Util::GetMineName(eMineType mine) {
	static constexpr const char* names[] = {"동 광산",   "아연 광산", "철 광산",    "망간 광산",
	                                        "주석 광산", "창연 광산", "휘안석 광산"};
	return NameIn(names, mine);
}

std::string Util::GetMineBG(eMineType mine) {
	// The last two mines share a picture. The entry is repeated because `Mine7` would otherwise
	// have none.
	static constexpr const char* pictures[] = {"newmine1", "newmine2", "newmine3", "newmine4",
	                                           "newmine5", "newmine6", "newmine6"};
	return TextIn(pictures, mine);
}

std::string Util::GetDungeonName(eDungeonType dungeon) {
	static constexpr const char* names[] = {"안개낀 늪",        "고대 드래곤의 둥지", "불타는 나락",
	                                        "개인 레이드 던전", "황금 고블린 던전",   "길드 레이드 던전"};
	return NameIn(names, dungeon);
}

std::string Util::GetDungeonIcon(eDungeonType dungeon) {
	static constexpr const char* icons[] = {"s_067", "y_nn10", "s_110", "kensai", "golden_goblin", "boss1"};
	return TextIn(icons, dungeon);
}

std::string Util::GetGuildBattleName(eGuildBattleType battle) {
	static constexpr const char* names[] = {"길드 경험치", "대표 영웅전", "주간 길드 경험치"};
	return NameIn(names, battle);
}

std::string Util::GetMainServerName(int32_t server) {
	// Servers count from 1, so the empty first entry keeps number and index equal: server 1 is
	// "토리", and the table ends at 30. A negative number becomes a huge index and also gives the
	// empty text.
	static constexpr const char* names[] = {
	    "",         "토리",     "드락모어", "에테르폴",   "벨크린",   "엘라리아", "에이븐",   "제라살",
	    "솔베인",   "루나레스", "오로릭스", "미스테리아", "루나리스", "발레포트", "드레이크", "새도우",
	    "실바란",   "갈티아",   "니르바스", "라그네아",   "오르테일", "엘루네아", "제르카나", "티르노스",
	    "벨아테스", "아이르마", "드라오넬", "실피온",     "에녹세르", "루디아스", "라그네아"};
	return NameIn(names, server);
}
