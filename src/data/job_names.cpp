/*
 * Turns a job, weapon or armour kind into a text by using its number as the index into a local
 * table, so each table must keep the order of its enumerators. Names go through `NameIn`, which
 * translates them, while icons go through `TextIn`, which returns the entry as it stands. A number
 * past the end of a table gives the empty text.
 */
#include "data/job_names.h"

#include "data/name_table.h"
#include "foundation/format.h"

std::string Util::GetJobName(eUnitJob job) {
	static constexpr const char* names[] = {"탱커",     "나이트", "광전사", "암살자", "궁수",   "마법사",
	                                        "흑마법사", "힐러",   "버퍼",   "바드",   "성기사", "거너"};
	return NameIn(names, job);
}

std::string Util::GetJobIcon(eUnitJob job) {
	// One entry longer than the table of names: number 12 has the picture "Random" but an empty
	// name.
	static constexpr const char* icons[] = {"Tanker",  "Night",    "DealerWarrior", "Assassin", "Archer",
	                                        "Wizard",  "DarkMage", "Healer",        "Buffer",   "Bard",
	                                        "Paladin", "Gunner",   "Random"};
	return TextIn(icons, job);
}

std::string Util::GetWeaponString(eWeaponType type) {
	static constexpr const char* names[] = {"", "단검", "도검", "활", "총", "스태프", "하프"};
	return NameIn(names, type);
}

std::string Util::GetWeaponIcon(eUnitJob job) {
	static constexpr const char* icons[] = {"",          "class_sword", "class_sword", "class_Bow",
	                                        "class_Bow", "class_Staff", "class_Harp"};
	// The picture belongs to the weapon, so jobs whose weapon type is the same share it. Types 1
	// and 2 also share one, as do 3 and 4.
	return TextIn(icons, GetWeaponType(job));
}

std::string Util::GetAbilityWeaponIcon(eUnitJob job) {
	static constexpr const char* icons[] = {
	    "", "ability_sword", "ability_sword", "ability_bow", "ability_bow", "ability_staff", "ability_harp"};
	return TextIn(icons, GetWeaponType(job));
}

std::string Util::GetArmorTypeString(eArmorType type) {
	static constexpr const char* names[] = {"", "천 계열 방어구", "가죽 계열 방어구", "사슬 계열 방어구",
	                                        "판금 계열 방어구"};
	return NameIn(names, type);
}

std::string Util::GetClassInfo(eUnitJob job) {
	return Format("{0}: {1}\r\n{2}: {3}\r\n{4}: {5}", Locale::Text("직업"), GetJobName(job), Locale::Text("주무기"),
	              GetWeaponString(job), Locale::Text("방어구"), GetArmorString(job));
}
