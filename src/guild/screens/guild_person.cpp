/*
 * Fills rows that stand for a person: face, name and flag come from one shared step, which also
 * keeps a copy of the person for later taps and texts. The other rows run that step first and then
 * add what is their own. A row starts without rank and check, so SetRank and SetCheck have to
 * follow Init.
 */
#include "guild/screens/guild_choice.h"

#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"
#include "social/country_converter.h"
#include "ui/doors/social.h"
#include "ui/tool_tip.h"

static std::string Titled(std::string_view korean, const std::string& text) {
	return Format("{0}: {1}", Locale::Text(korean), text);
}

void GuildPerson::Init(const GuildUserInfo& person) {
	info = person;
	icon->SetName(Util::GetPortrait(person.portraitIndex));
	nickname->SetText(person.userNickName);
	flag->SetActive(!person.location.empty());
	flag->SetName(person.location);
}

std::string GuildPerson::GetStage() const {
	return Titled("스테이지 클리어", ExtensionMethods::ToNumberFormat(info.realMaxClearStage));
}

std::string GuildPerson::GetLastTime() const {
	return Titled("최근 접속", Util::GetRecentlyConnectTime(info.lastSaveTime));
}

void GuildPerson::OnClick_UserInfo() {
	Open::ShowUserInfo(nullptr, info.userNo, info.userServer, eUserInfoType::Normal);
}

void GuildPerson::OnClick_Flag() {
	if (!info.location.empty())
		ToolTip::Instance().Show(flag->GetNode(), CountryConverter::ConvertCountryCodeToName(info.location));
}

// -- a row

void GuildPersonItem::Init(const GuildUserInfo& person, const std::string& text, const std::string& large) {
	// Has to come first: GetKey reads the person stored here.
	GuildPerson::Init(person);
	ground->SetName(Util::IsMe(GetKey()) ? "rank_own" : "rank_other");
	state->SetText(text);
	value->SetText(large);
	constexpr float toCheck = 100, toValue = 150;
	// The text ends 150 from the right if a large value needs the room, otherwise 100.
	state->layout.right = large.empty() ? toCheck : toValue;
	state->Invalidate();
	rank->SetText({});
	check->SetActive(false);
}

void GuildPersonItem::InitWithStage(const GuildUserInfo& person) {
	// GetStage reads the stored person, so the text can only be set after Init.
	Init(person, {});
	state->SetText(GetStage());
}

void GuildPersonItem::SetRank(size_t place) {
	rank->SetText(std::to_string(place));
}

void GuildPersonItem::SetCheck(bool done) {
	check->SetActive(true);
	check->color.a = done ? 1 : 0.1f;
}

// -- one to choose

void GuildChoiceItem::Init(const GuildUserInfo& person, bool on, bool free) {
	GuildPerson::Init(person);
	toggle->Set(on);
	toggle->SetInteractable(free);
}
