/*
 * Shows a player's guild and country badges and answers taps on them. Show stores the guild number
 * and the country code, which the two handlers use later, and hides the badge for which there is
 * no value.
 */
#include "auction/screens/trader_badges.h"

#include "foundation/names.h"
#include "social/country_converter.h"
#include "ui/doors/guild.h"
#include "ui/tool_tip.h"

void TraderBadges::Show(int32_t newGuild, int32_t guildMark, std::string newLocation) {
	guildNo = newGuild;
	location = std::move(newLocation);
	// Guild numbers start above 0, so 0 or less means no guild and hides the badge that
	// OnClick_Guild belongs to.
	guild->SetActive(guildNo > 0);
	guildIcon->Set("guildMark", Util::GetGuildIcon(guildMark));
	flag->SetActive(!location.empty());
	flagIcon->Set("flags", Util::GetFlag(location));
}

void TraderBadges::OnClick_Guild() {
	Open::GuildDetailInfo(nullptr, guildNo);
}

void TraderBadges::OnClick_Flag() {
	ToolTip::Instance().Show(flag.Get(), CountryConverter::ConvertCountryCodeToName(location));
}
