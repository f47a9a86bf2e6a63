/*
 * Draws one place of a ladder, as a row or on a podium block, and answers taps on it. Init keeps a
 * copy of the place, from which the tap handlers later take the user or guild to open and the
 * texts of the tips. The podium form adds its metal and the rise from below.
 */
#include "social/screens/ranking_item.h"

#include "data/ranks.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/names.h"
#include "net/link.h"
#include "ui/doors/guild.h"
#include "ui/doors/social.h"
#include "ui/tool_tip.h"

#include <algorithm>

void Util::SetCrown(Sprite& crown, Sprite& light, int32_t ranking) {
	// Ranks 1 to 3 give crowns 2 to 4, and later ones share the third's. Rank 5 gets Vip_crown4
	// and glow_s, rank 7 glow_a.
	crown.SetName("Vip_crown" + std::to_string(std::clamp(ranking, 1, 3) + 1));
	light.SetName(std::string("glow_") + (ranking <= 3 ? "gcl"[std::max(ranking, 1) - 1] : ranking <= 6 ? 's' : 'a'));
}

void RankingPlace::Init(const RankingInfoClass& newPlace, const LadderLook& look) {
	shown = newPlace;
	isGuild = look.guilds;
	portrait->SetName(isGuild ? Util::GetGuildIcon(shown.portraitIndex) : Util::GetPortrait(shown.portraitIndex));
	rank->SetText(std::to_string(shown.ranking));
	nickname->SetText(shown.nickName);
	star->SetName(look.gold ? "icon_gold1" : "star");
	rating->SetText(look.thousands ? ExtensionMethods::ToNumberFormat(shown.rating) : std::to_string(shown.rating));
	gradeIcon->SetName(Util::GetRankIcon(shown.rankGrade));
	// Places outside the first ten hide the crown, which matters when a cell is filled again.
	const bool crowned = look.crowns && shown.ranking >= 1 && shown.ranking <= 10;
	crown->SetActive(crowned);
	if (crowned)
		Util::SetCrown(*crownIcon, *crownLight, shown.ranking);
}

void RankingPlace::OnClick_Item() {
	if (!Util::IsNetworkReachable(true))
		return;
	if (isGuild)
		Open::GuildDetailInfo(nullptr, shown.userNo);
	else
		Open::ShowUserInfo(nullptr, shown.userNo, shown.mainServer, eUserInfoType::Normal);
}

void RankingPlace::OnClick_GradeInfo() {
	ToolTip::Instance().Show(gradeIcon->GetNode(), Util::GetRankName(shown.rankGrade));
}

void RankingPlace::OnClick_TopRankerEffect() {
	ToolTip::Instance().Show(crownIcon->GetNode(), Util::GetTopRankerBuffInfo(shown.ranking));
}

void RankingTopItem::Init(const RankingInfoClass& newPlace, const LadderLook& look) {
	RankingPlace::Init(newPlace, look);
	// Any rank but 1 and 2 gives bronze, so this suits only the first three.
	const char* const metal = newPlace.ranking == 1 ? "gold" : newPlace.ranking == 2 ? "silver" : "bronze";
	block->SetName(std::string("podium_") + metal);
	medal->SetName(std::string("ranking_medal_") + metal);
}

void RankingTopItem::Rise() {
	constexpr float depth = 330, length = 0.25f;
	// Moves the content inside the node, while RaisePodium scales the node itself.
	Tween::Run(*content, Tween::What::Place, {0, -depth, 0}, {}, length, Curve::Out());
}
