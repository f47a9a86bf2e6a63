/*
 * Keeps a crown in step with the player's place in the world stage ranking. Two rhythms work
 * together: once an hour new places are requested, and every 180 frames the stored place is read
 * and the crown changed if it differs.
 */
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/ranks.h"
#include "foundation/singleton.h"
#include "social/screens/ranking_item.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

// The crown beside the stages, as long as the player is among the ten best of the world's stage ranking.
class TopRankerBuff : public SingletonMono_Destroyable<TopRankerBuff> {
public:
	void Made() override { crown->SetActive(false); }
	void Init() {
		GetNode()->SetParentAndReset(UIManager::Instance().stageSigns.Get());
		Update();
		Call(this, secondsBetweenPlaces, &TopRankerBuff::AskForPlace);
	}
	// The others go on too, and a game can run for days.
	void AskForPlace() {
		MyPlayer().userSaveData.UpdateMyPvPInfo();
		// The call runs once, so it has to be ordered again here to keep the hourly rhythm.
		Call(this, secondsBetweenPlaces, &TopRankerBuff::AskForPlace);
	}

	void Step() override {
		if (FrameNumber() % 180 == 0)
			Update();
	}
	void Update() {
		const UserData* const player = DataManager::Instance().userData.get();
		// Without a player the place is 0, which takes the crown away.
		const int32_t newPlace = player ? player->userSaveData.GetRanking(ePvPType::WorldStage) : 0;
		if (place == newPlace)
			return;
		place = newPlace;
		// Place 10 still wears the crown; 11 and the unranked 0 don't.
		const bool crowned = place >= 1 && place <= 10;
		crown->SetActive(crowned);
		if (crowned)
			Util::SetCrown(*crownIcon, *crownLight, place);
	}
	void OnClick_TopRankerEffect() {
		Toast::Instance().Show(eToastType::CenterMessage, Util::GetTopRankerBuffInfo(place));
	}

private:
	Ref<Node> crown;
	Ref<Sprite> crownIcon;
	Ref<Sprite> crownLight;
	BIND(TopRankerBuff, crown, crownIcon, crownLight)
	HANDLERS(TopRankerBuff, OnClick_TopRankerEffect)

	static constexpr float secondsBetweenPlaces = 3'600;

	// Starts at 0 to agree with the crown that Made hides, so an unranked player causes no change.
	int32_t place = 0;
};

static const bool joins = GameFlow::Add("TopRankerBuff", [](GameFlow& flow) {
	flow.signs.Fill("TopRankerBuff", [] { TopRankerBuff::Instance().Init(); });
});

static const bool pictured = Motifs::Add("TopRankerBuff", [](int) {
	// Set before Init, whose Update reads it and shows the crown for first place.
	MyPlayer().userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 1;
	TopRankerBuff::Instance().Init();
});
