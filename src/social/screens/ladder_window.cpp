/*
 * Turns one page of a ranking reply into a podium, the player's own row and a list of the others.
 * Fill drops the places that cannot be drawn, then gives each remaining one to a single spot, so
 * that nobody on the podium or in the own row appears again below. The podium belongs to the first
 * page alone, and RaisePodium animates it as a task kept in raising. The look passed along decides
 * whether places are read as players or as guilds.
 */
#include "social/screens/ladder_window.h"

#include "data/my_player.h"
#include "data/player_key.h"
#include "foundation/locale.h"
#include "guild/guild_membership.h"
#include "social/player_identity.h"
#include "ui/one_by_one.h"

#include <algorithm>
#include <iterator>

// What comes from outside may name what this client does not have.
static bool IsKnown(const RankingInfoClass& place, const LadderLook& look) {
	// Portraits count from 1, so 0 is no face. Guild marks are not checked against that range.
	const bool hasFace = place.portraitIndex > 0 && place.portraitIndex <= PlayerIdentity::portraitCount;
	return place.ranking > 0 && (hasFace || look.guilds) && !EnumName(place.rankGrade).empty();
}

size_t LadderWindow::Fill(const RankingDataClass& reply, const LadderLook& look) {
	emptyText = Locale::Text("랭킹 데이터가 없습니다.");
	const std::optional<RankingInfoClass>& own = reply.myRanking;
	const bool isRanked = own && own->ranking != MyPvPInfoClass::notRanked && !EnumName(own->rankGrade).empty();
	myRanking->SetActive(isRanked);
	if (isRanked) {
		RankingInfoClass mine = *own;
		// For players, name and portrait come from the local data instead of the reply. Guild rows
		// keep what the caller filled in.
		if (const UserSaveData& player = MyPlayer().userSaveData; !look.guilds) {
			mine.nickName = player.nickName;
			mine.portraitIndex = player.portraitIndex;
		}
		myRanking->Init(mine, look);
		myRanking->SetMine(true);
	}

	std::vector<RankingInfoClass> known;
	std::ranges::copy_if(reply.rankingList, std::back_inserter(known),
	                     [&](const RankingInfoClass& place) { return IsKnown(place, look); });
	const bool hasPodium = page == 0 && !known.empty();
	podium->SetActive(hasPodium);
	if (hasPodium)
		ShowPodium(known, look);
	// This reads own without a test, so it may run only after isRanked has been found true, as the
	// condition in the loop below does.
	const auto isMine = [&](const RankingInfoClass& place) {
		return look.guilds ? place.userNo == own->userNo : Util::IsMe(place.mainServer, place.userNo);
	};
	std::vector<RankingInfoClass> others;
	for (const RankingInfoClass& place : known)
		if (!(hasPodium && place.ranking <= int32_t(best.size())) && !(isRanked && isMine(place)))
			others.push_back(place);
	rows.Show(grid.Get(), others, [&](RankingItem& row, const RankingInfoClass& place) {
		row.Init(place, look);
		row.SetMine(false);
	});
	// Counts the reply's list and not the filtered one, so dropped places do not make the page
	// look shorter.
	return CountRows(reply.rankingList);
}

void LadderWindow::ShowPodium(const std::vector<RankingInfoClass>& list, const LadderLook& look) {
	for (size_t i = 0; i < best.size(); i++) {
		// Looks for the place by its rank and not by its position. If the second was dropped as
		// unknown, its block stays hidden and the third keeps its own.
		const auto place = std::ranges::find(list, int32_t(i) + 1, &RankingInfoClass::ranking);
		best[i]->SetActive(place != list.end());
		if (place != list.end())
			best[i]->Init(*place, look);
	}
	raising = RaisePodium();
}

// From the third to the first, each from below. Then the laurels pop.
Task<> LadderWindow::RaisePodium() {
	constexpr float between = 0.15f;
	std::vector<Ref<Node>> medals;
	for (const Ref<RankingTopItem>& one : best) {
		one->GetNode()->SetScale(0);
		medals.emplace_back(&one->GetMedal());
	}
	// Each rise lasts longer than this pause, so the moves overlap. With three blocks the medals
	// begin after 0.45 seconds.
	for (auto one = best.rbegin(); one != best.rend(); ++one) {
		(*one)->GetNode()->SetScale(1);
		(*one)->Rise();
		co_await Seconds(between);
	}
	OneByOne::Play(*podium, std::move(medals), between);
}

void LadderWindow::ShowSamplePage(const LadderLook& look) {
	constexpr const char* names[] = {"Theodric", "Elowen", "Thorgrim",    "Brannoc",     "Selene",         // as is
	                                 "엘로웬더", "Ysolde", "Wilhelmina1", "Nightingale", "[b]Ulrich[/b]"}; // as is
	RankingDataClass reply;
	reply.paging = 30;
	for (int32_t i = 0; i < reply.paging; i++) {
		RankingInfoClass place;
		place.userNo = 1000 + i;
		place.nickName = names[size_t(i) % std::size(names)];
		place.portraitIndex = 1 + (look.guilds ? i * 11 % GuildMembership::marks : i * 7 % 52);
		place.ranking = i + 1;
		place.rating = look.thousands ? 1'234'567 / (i + 1) : 3417 - i * 31;
		// The grade falls by one every three places: 9 for the first three, 8 for the next, 0 from
		// the 28th on.
		place.rankGrade = eRankGrade(std::max(9 - i / 3, 0));
		reply.rankingList.push_back(place);
	}
	reply.myRanking = reply.rankingList.back();
	reply.myRanking->ranking = 128;
	ShowPage(Fill(reply, look), size_t(reply.paging));
}
