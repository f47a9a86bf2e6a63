#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "social/ranking_records.h"

// How the places of one ladder are shown.
struct LadderLook {
	bool crowns = false;    // for the first ten
	bool thousands = false; // scores are long
	bool gold = false;      // scores are won gold
	bool guilds = false;    // places are those of guilds, with their marks
};

// Somebody's place on a ladder. A tap leads to his profile.
class RankingPlace : public Component {
public:
	void Init(const RankingInfoClass& newPlace, const LadderLook& look);

	void OnClick_Item();
	void OnClick_GradeInfo();
	void OnClick_TopRankerEffect();

protected:
	RankingInfoClass shown;
	bool isGuild = false;

private:
	Ref<Sprite> portrait;
	Ref<Label> rank;
	Ref<Label> nickname;
	Ref<Sprite> star;
	Ref<Label> rating;
	Ref<Sprite> gradeIcon;
	Ref<Node> crown;
	Ref<Sprite> crownIcon;
	Ref<Sprite> crownLight;
	BIND(RankingPlace, portrait, rank, nickname, star, rating, gradeIcon, crown, crownIcon, crownLight)
	HANDLERS(RankingPlace, OnClick_Item, OnClick_GradeInfo, OnClick_TopRankerEffect)
};

// As a row of the list.
class RankingItem : public RankingPlace {
public:
	void SetMine(bool isMine) { frame->SetName(isMine ? "rank_own" : "rank_other"); }

private:
	Ref<Sprite> frame;
	BIND(RankingItem, frame)
};

// As one of the three best, on a block of gold, silver or bronze.
class RankingTopItem : public RankingPlace {
public:
	void Init(const RankingInfoClass& newPlace, const LadderLook& look);
	void Rise();
	Node& GetMedal() const { return *medal->GetNode(); }

private:
	Ref<Node> content;
	Ref<Sprite> block;
	Ref<Sprite> medal;
	BIND(RankingTopItem, content, block, medal)
};

namespace Util {

// The crown of one of the ten best in the world's stages, in the light of his place.
void SetCrown(Sprite& crown, Sprite& light, int32_t ranking);

} // namespace Util
