/*
 * Maps a kind of guild log entry to the guild experience it brings.
 */
#include "data/common_definition.h"

int32_t CommonDefinition::GetGuildIncreaseExpAmount(eGuildExperienceLogType type) {
	switch (type) {
	case eGuildExperienceLogType::MemberAttendance:
		return 5;
	case eGuildExperienceLogType::MemberAttendance5:
		return 20;
	case eGuildExperienceLogType::MemberAttendance10:
		return 30;
	case eGuildExperienceLogType::MemberAttendance20:
		return 50;
	case eGuildExperienceLogType::MemberGuildBattleWin:
	case eGuildExperienceLogType::ResearchCompleted:
		return 2;
	}
	// All six named entries have a case above; another value brings nothing.
	return 0;
}
