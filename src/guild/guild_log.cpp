/*
 * Puts a guild's battle counts and its experience log into lines of text in the player's language.
 * The short GetGuildLogLine works out the time and the gain of an entry and hands them to the long
 * one, which picks the sentence by the entry's type.
 */
#include "guild/guild_log.h"

#include "engine/fonts.h"
#include "foundation/format.h"
#include "foundation/time.h"
#include "guild/guild_battle_records.h"
#include "guild/guild_requests.h"

#include <cmath>

int32_t Util::GetWinRate(int32_t wins, int32_t losses) {
	// Both counts become floats before they are added, so the sum cannot overflow an integer. One
	// win and seven losses are 12.5 per cent and give 12, three wins and five losses are 37.5 and
	// give 38; without fights the rate is 0.
	const float fights = float(wins) + float(losses);
	return fights > 0 ? int32_t(std::nearbyint(float(wins) / fights * 100)) : 0;
}

std::string Util::GetBattleRecordText(const GuildCurrentBattleInfoClass& info) {
	// The patterns differ in the blank between a count and its word: Korean writes 3승 2패, other
	// scripts need the gap.
	const char* const pattern =
	    Locale::IsMultibyteLanguage() ? "{0}: {1}{2} {3}{4}   {5}: {6}%" : "{0}: {1} {2} {3} {4}   {5}: {6}%";
	return Format(pattern, Locale::Text("총 전적"), info.totalWin, Locale::Text("승"), info.totalLose,
	              Locale::Text("패"), Locale::Text("승률"), GetWinRate(info.totalWin, info.totalLose));
}

std::string Util::GetGuildLogLine(const GuildExperienceLogClass& log) {
	// For a completed research the gain is its hours, which the entry carries; for other types it
	// follows from the type.
	const bool research = log.guildExpLogType == eGuildExperienceLogType::ResearchCompleted;
	return GetGuildLogLine(log, GetRecentlyTime(log.logTime),
	                       research ? log.researchHours
	                                : CommonDefinition::GetGuildIncreaseExpAmount(log.guildExpLogType));
}

std::string Util::GetGuildLogLine(const GuildExperienceLogClass& log, const std::string& time, int32_t gain) {
	// The sentence is translated first and filled in after, so the placeholders must survive in
	// each translation: {0} for who or how many, {1} for the gain.
	const auto tell = [&](const char* korean, const auto& who) {
		return Format("[{0}] {1}", time, Format(Locale::Text(korean), who, gain));
	};
	const std::string name = Markup::Escape(log.nickname);
	// One text serves three types, which differ in the number of members put in for {0}.
	const char* const crowd = "길드원 출석 {0}명 길드 경험치 보상 +{1}";
	switch (log.guildExpLogType) {
	case eGuildExperienceLogType::MemberAttendance:
		return tell("유저 {0} 출석 길드 경험치 보상 +{1}", name);
	case eGuildExperienceLogType::MemberAttendance5:
		return tell(crowd, 5);
	case eGuildExperienceLogType::MemberAttendance10:
		return tell(crowd, 10);
	case eGuildExperienceLogType::MemberAttendance20:
		return tell(crowd, 20);
	case eGuildExperienceLogType::MemberGuildBattleWin:
		return tell("유저 {0} 길드전 승리 경험치 보상 +{1}", name);
	case eGuildExperienceLogType::ResearchCompleted:
		return tell("유저 {0} 연구 완료 길드 경험치 보상 +{1}", name);
	}
	return {};
}
