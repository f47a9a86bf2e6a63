/*
 * Draws one mine of the list: closed with the stage that opens it, or open with its miner, wagon,
 * flying chips and loose pieces. Init dresses the scene for a mine, UpdateInfo switches between
 * the closed and open look, and UpdateProgress keeps the experience bar current. UpdateWork takes
 * the state of a MineFloor and the passed seconds and moves the picture accordingly. OnStruck only
 * adds chips and dust, which the following UpdateWork calls move along.
 */
#include "mining/screens/mine_list_item.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/user_data.h"
#include "engine/curve.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "mining/mine_items.h"
#include "mining/mines.h"
#include "mining/user_miner_data.h"
#include "ui/doors/mining.h"
#include "ui/icons.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float halfTurn = std::numbers::pi_v<float>;

// Goes from 0 to 1 and back to 0.
float Swing(float share) {
	// The clamp keeps the result at rest outside the range: 0.5 gives 1, while 1 and anything
	// above give practically 0.
	return std::sin(std::clamp(share, 0.0f, 1.0f) * halfTurn);
}

// What the tiers of a miner wear.
constexpr Color cloths[] = {{0.62f, 0.62f, 0.6f, 1}, {0.22f, 0.62f, 0.2f, 1}, {0.18f, 0.43f, 0.86f, 1}};

} // namespace

void AssetFragment::Show(const MinePiece& piece) {
	// Icon and glitter change only with the type, while the position is set on each call.
	if (shown != piece.type) {
		Util::SetAssetIcon(*(shown = piece.type), *sprite);
		glitter->SetActive(shown == eAssetType::Gold);
	}
	GetNode()->SetPosition(piece.GetPlace());
}

void MineListItem::Init(eMineType newMine) {
	mine = newMine;
	// The enum counts from 0 and the sprite names from 1, so the value 0 leads to cliff1 and
	// rock1.
	const std::string number = std::to_string(int32_t(mine) + 1);
	bg->addressableTextureKey = Util::GetMineBG(mine);
	bg->Show();
	cliff->SetName("cliff" + number);
	rock->SetName("rock" + number);
	for (const Ref<Sprite>& one : vein)
		one->SetName("vein" + number);
	for (size_t i = 0; i < gem.size(); i++)
		gem[i]->SetName("gem" + number + (i % 2 == 0 ? "_1" : "_2"));
	// The last four gems are placed here, counted from the end: of ten, index 9 gets the first
	// position and index 6 the last. There must be at least four.
	constexpr Vector2 shoulder[] = {{-40, 64}, {-20, 76}, {-34, 44}, {-14, 54}};
	for (size_t i = 0; i < std::size(shoulder); i++)
		gem[gem.size() - 1 - i]->GetNode()->SetPosition(shoulder[i]);
	const MineItemInfo ore = Util::GetMineItem(mine);
	mineTypIcon->Set(ore.GetAtlas(), ore.GetIcon());
	UpdateInfo();
}

void MineListItem::UpdateInfo() {
	const UserData& player = MyPlayer();
	const bool open = Util::IsMineOpen(player, mine);
	openContaner->SetActive(open);
	closedContainer->SetActive(!open);
	if (!open) {
		const int32_t stage = Util::GetRequireStageToUnlockMine(Util::GetMineItem(mine).id);
		closedInfo->SetText(Format(
		    "[b]{0}[/b]\r\n{1}", Util::GetMineName(mine),
		    Format(Locale::Text("{0} 스테이지 클리어 시 오픈"), ExtensionMethods::ToNumberFormat(int64_t(stage)))));
		return;
	}
	const UserMinerInfo* const worker = player.Get<UserMinerData>().GetAllocatedMiner(mine);
	mineName->SetText(Util::GetMineName(mine));
	mineLevel->SetText(worker ? Format("{0} Lv", worker->GetMineLevel(mine)) : "");
	mineExp->SetActive(worker);
	placeMiner->SetActive(!worker);
	plus->SetActive(!worker);
	gear->SetActive(worker);
	minerPortrait->SetActive(worker);
	miner->SetActive(worker);
	load->SetActive(worker);
	if (worker) {
		mineExp->SetValue(worker->GetMineProgress(mine));
		minerPortrait->Set(worker->GetAtlas(), worker->GetPortrait());
		// The table has three colours, so the quality of a miner has to lie between 0 and 2.
		body->team = cloths[worker->quality];
	}
	Util::SetQualityFrame(*minerFrame, worker ? eCardQuality(worker->quality) : eCardQuality::G);
}

void MineListItem::UpdateProgress() {
	const UserData& player = MyPlayer();
	// The container on screen serves as the remembered state. A full redraw happens only when it
	// no longer agrees with the player's data; otherwise the bar alone is updated.
	if (Util::IsMineOpen(player, mine) != openContaner->ActiveSelf())
		UpdateInfo();
	else if (const UserMinerInfo* const worker = player.Get<UserMinerData>().GetAllocatedMiner(mine))
		mineExp->SetValue(worker->GetMineProgress(mine));
}

// -- the work

void MineListItem::UpdateWork(MineFloor& floor, float seconds) {
	if (!openContaner->ActiveSelf() || !ground->ActiveSelf())
		return;
	if (floor.GetState() != eMineUnitState::NONE)
		ShowMiner(floor);
	// Wagon and chips go on without a miner at work, so that a movement already begun can finish.
	ShowWagon(seconds);
	ShowChips(floor, seconds);
	pieceCells.Show(pieces.Get(), floor.GetPieces(), [](AssetFragment& cell, const MinePiece& piece) {
		// A taken piece keeps its cell and is merely hidden, so the pieces after it do not shift
		// to other cells.
		cell.SetActive(!piece.IsTaken());
		if (!piece.IsTaken())
			cell.Show(piece);
	});
}

void MineListItem::ShowMiner(MineFloor& floor) {
	constexpr float stride = 5; // px that the load goes up and down
	miner->SetPosition({floor.GetPlace(), 0});
	// The body holds a pointer to the clip, not a copy, so the floor has to stay alive and in
	// place while it is drawn.
	body->player = &floor.clip;
	body->mirrored = floor.FacesRock();
	const bool carries = floor.IsLaden() && floor.GetState() == eMineUnitState::MOVE;
	back->SetActive(carries);
	if (carries)
		back->SetPosition({0, stride * Swing(std::fmod(floor.clip.Share() * 2, 1.0f))});
}

// The load rises out of the wagon, which tips, and a new heap drops into it.
void MineListItem::ShowWagon(float seconds) {
	constexpr float tipping = 0.8f, rising = 0.5f, dropping = 0.3f, height = 56;
	// After 1.1 seconds everything rests and nothing more is written.
	if (sinceDelivery >= tipping + dropping)
		return;
	sinceDelivery += seconds;
	wagon->SetAngles({0, 0, -14 * Swing(sinceDelivery / tipping)});
	// The load has risen and faded after 0.5 seconds, but the wagon tips until 0.8. In between the
	// load is invisible, and then it drops from 56 above at full opacity.
	const float risen = std::min(sinceDelivery / rising, 1.0f);
	const float dropped = std::clamp((sinceDelivery - tipping) / dropping, 0.0f, 1.0f);
	load->color.a = dropped > 0 ? 1 : 1 - risen;
	// Taken once, before the first move. Reading the position anew each frame would add the
	// offsets up and carry the load away.
	if (!loadPlace)
		loadPlace = load->GetNode()->Position();
	const float above = dropped > 0 ? 1 - Curve::Pop().At(dropped) : risen;
	load->GetNode()->SetPosition(*loadPlace + Vector3(0, height * above));
}

void MineListItem::OnStruck() {
	if (GameState::Current().powerSaving || !ground->ActiveSelf())
		return;
	Random& random = Game::Current().random;
	const int32_t count = random.Range(2, 5);
	for (int32_t i = 0; i < count; i++)
		chips.push_back({{random.Range(6.0f, 92.0f), random.Range(-12.0f, 8.0f)}, 0, random.Range(1, 3)});
	// The effect is made at the first strike and then restarted for later ones. Make may yield
	// nothing, hence the second check.
	if (!dust) {
		dust = Effects::Current().Make("PickStrike", strike.Get());
		strike->SetPosition({4, 42});
	}
	if (dust)
		dust->Restart();
}

void MineListItem::ShowChips(const MineFloor& floor, float seconds) {
	constexpr float leap = 0.5f, height = 56, untilCollected = 0.7f, collecting = 0.25f;
	const bool collects = floor.IsLaden() && floor.GetState() == eMineUnitState::PAUSE;
	// Counts only while the miner stands laden, and falls back to 0 as soon as he does not.
	sinceLaden = collects ? sinceLaden + seconds : 0;
	// Chips go 0.95 seconds after he is laden, or at once when he walks. This also keeps gathered
	// from passing 1 while there are chips to draw.
	if (sinceLaden > untilCollected + collecting || floor.GetState() == eMineUnitState::MOVE)
		chips.clear();
	// Stays 0 for the first 0.7 seconds. At 0.825 it is 0.5, which puts a chip halfway to the
	// hands at 0.75 opacity.
	const float gathered = std::max((sinceLaden - untilCollected) / collecting, 0.0f);
	const Vector2 hands{floor.GetPlace(), 40};
	const std::string name = "gem" + std::to_string(int32_t(mine) + 1) + "_";
	for (Chip& chip : chips)
		chip.age += seconds;
	chipCells.Show(chipContainer.Get(), chips, [&](Sprite& cell, const Chip& chip) {
		const float share = std::min(chip.age / leap, 1.0f);
		const Vector2 from{0, 40};
		// A straight way from the rock to the resting place with an arc on top: at an age of 0.25
		// seconds the chip is halfway and 56 higher.
		const Vector2 place = from + (chip.rest - from) * share + Vector2{0, height * Swing(share)};
		// Adding to the character 0 works for a single digit, so kind has to stay below 10.
		cell.SetName(name + char('0' + chip.kind));
		cell.GetNode()->SetPosition(place + (hands - place) * gathered);
		cell.color.a = 1 - gathered * 0.5f;
	});
}

void MineListItem::OnClick_Setting() {
	// The choice of a miner opens only after the mission SummoningMiner; until then a toast points
	// to the missions.
	if (GuideState::Current().currentMissionInAll > eMissionID::SummoningMiner)
		Open::SettingMine(this, mine);
	else
		Util::TellOutcome(eOutcome::MissionsFirst, eToastType::BottomMessage);
}
