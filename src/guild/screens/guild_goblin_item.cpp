/*
 * Shows a goblin raid cell with an idling goblin and a countdown, and passes presses on to the
 * raid, a tool tip and the ranking. Showing the cell and stepping it both lead to the same time
 * update.
 */
#include "guild/screens/guild_goblin_item.h"

#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/clip.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "modes/goblin_raid.h"
#include "modes/gold_hunt.h"
#include "ui/cell_board.h"
#include "ui/doors/social.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

static const bool pictured = Motifs::Add("GuildGoblinItem", [](int) {
	CellBoard::Instance().Show(680, 160);
	CellBoard::Instance().Add<GuildGoblinItem>("GuildGoblinItem");
});

void GuildGoblinItem::Shown() {
	// The clip player is added once and kept, so showing the cell again doesn't add a second one.
	if (!goblin->player)
		goblin->player = goblin->GetNode()->Add<ClipPlayer>();
	goblin->player->Play("GoblinIdle");
	UpdateTime();
}

void GuildGoblinItem::Step() {
	// Once in sixty frames is enough for a countdown, as Shown has already filled it in.
	if (FrameNumber() % 60 == 0)
		UpdateTime();
}

void GuildGoblinItem::UpdateTime() {
	const int64_t wait = GoldHunt::GetWaitSec(eGoldHunt::Raid);
	reaminTimeContainer->SetActive(wait > 0);
	remainTimeLabel->SetText(Util::GetRemainTimeInfoShortText(wait));
}

void GuildGoblinItem::OnClick_Start() {
	if (Util::TellOutcome(GoblinRaid::CanStart(MyPlayer()), eToastType::BottomMessage))
		GoblinRaid::Fight(MyPlayer());
}

void GuildGoblinItem::OnClick_Time() {
	// The result isn't used: a press on the countdown tells the outcome but starts no fight.
	Util::TellOutcome(GoblinRaid::CanStart(MyPlayer()), eToastType::BottomMessage);
}

void GuildGoblinItem::OnClick_GoldIcon() {
	ToolTip::Instance().Show(goldIcon->GetNode(),
	                         Locale::Text("황금 고블린에게 데미지를 입히면 피해량에 따라 골드를 획득할 수 있습니다."));
}

void GuildGoblinItem::OnClick_Ranking() {
	Open::RankingLog(this, eRankingLogType::GoblinRaid);
}
