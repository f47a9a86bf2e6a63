/*
 * Shows the face and levels of the head hero, and opens the window for choosing another if the
 * player is in a guild. When the head hero changes, the data are refreshed, and in a guild a label
 * replaces the info until the player taps, a window returns its result or Init runs again.
 */
#include "heroes/screens/guild_rep_hero_item.h"

#include "data/my_player.h"
#include "data/signals.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "net/link.h"
#include "ui/toast.h"

static bool IsInGuild() {
	return LinkState::Current().guildNo != 0;
}

void GuildRepHeroItem::Made() {
	PlayerSignals::Current().headHeroChanged.Connect(this, [this](eUnitID) {
		UpdateInfo();
		SetShowChanged(IsInGuild());
	});
}

void GuildRepHeroItem::Init() {
	UpdateInfo();
	SetShowChanged(false);
}

void GuildRepHeroItem::UpdateInfo() {
	const UserCharacterInfo& hero = *Mine<UserCharacterData>().GetHeadHero();
	face->Show(hero);
	Util::ShowLevels(hero, *level, *reinforce);
}

void GuildRepHeroItem::SetShowChanged(bool changed) {
	// The two are switched against each other, so one of them is shown at a time.
	infoContainer->SetActive(!changed);
	changedInfoLabel->SetActive(changed);
}

void GuildRepHeroItem::OnClick_Change() {
	SetShowChanged(false);
	if (IsInGuild())
		MessageBoxManager::Instance().Show(this, eMessageBoxType::ChangeRepresentationHero);
	else
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("길드 가입 후 변경할 수 있습니다."));
}

void GuildRepHeroItem::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	SetShowChanged(false);
}
