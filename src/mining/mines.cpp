/*
 * Lets a miner on each floor walk between wagon and rock, strike, and bring loads home, while
 * pieces of silver and gold drop for the player to take. Step moves the miners and ages the
 * pieces; Update moves on the pieces that were taken. A floor lives by its state and the seconds
 * left in it, and GoOn picks the next state when they run out. A piece pays at the end of its
 * flight, not when it is tapped.
 */
#include "mining/mines.h"

#include "battle/battle_state.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "mining/mining_signals.h"
#include "mining/user_miner_data.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

const RegisterPart<Mines> part;

constexpr size_t floorCount = 6; // nobody works in the last mine yet

// Lengths are px of the interface, on every screen.
constexpr float startPlace = 200;
constexpr float wagonRange = 64;
constexpr float slowestWalk = 96, walkOfASpeed = 1.28f; // a second
constexpr float slowestBlows = 0.8f, blowsOfASpeed = 0.1f;
constexpr float pauseAtRock = 1, pauseAtWagon = 0.5f;

// The leap goes from the rock to the resting place, the bounce happens there.
constexpr float leap = 0.55f, bounce = 0.25f; // seconds of a piece in the air
constexpr float leapHeight = 74, bounceHeight = 12;
constexpr Vector2 atRock{0, 40};

float Arc(float share) {
	return std::sin(share * std::numbers::pi_v<float>);
}

} // namespace

// -- pieces

Vector2 MinePiece::GetPlace() const {
	// Halfway through the leap the piece is midway and 74 px above the straight line. The arc is 0
	// at both ends, so leap and bounce join without a jump, and after 0.8 seconds the piece lies
	// still.
	if (age < leap) {
		const float share = age / leap;
		return atRock + (rest - atRock) * share + Vector2{0, Arc(share) * leapHeight};
	}
	return rest + Vector2{0, Arc(std::min((age - leap) / bounce, 1.0f)) * bounceHeight};
}

void MineFloor::DoDropAsset() {
	constexpr int32_t chances[] = {20, 25, 30}; // by the miner's tier, of 200
	const UserMinerInfo* const miner = GetMiner();
	if (!miner || IsFullDroppedAsset())
		return;
	Random& random = Game::Current().random;
	// On the first floor, a miner of tier 0 and grade 0 drops a piece for draws of 0 to 20, which
	// is 21 of 200. Each floor further adds 2 to the limit.
	if (random.Range(0, 200) > chances[miner->quality] + miner->grade + 2 * int32_t(mine))
		return;
	pieces.reserve(mostPieces);
	pieces.push_back({.type = random.Range(0, 4) == 3 ? eAssetType::Gold : eAssetType::Silver,
	                  .rest = {random.Range(30.0f, 340.0f), random.Range(-10.0f, 16.0f)}});
}

// Only marks the piece and gives it a time of flight; StepTaken pays and removes it. A second tap
// gets false and leaves the flight alone.
bool MineFloor::TakePiece(size_t piece) {
	MinePiece& taken = pieces.at(piece);
	if (taken.IsTaken())
		return false;
	taken.flight = Game::Current().random.Range(1.0f, 1.5f);
	return true;
}

void MineFloor::TakePieces() {
	for (size_t i = 0; i < pieces.size(); i++)
		TakePiece(i);
}

void MineFloor::StepTaken(float seconds) {
	for (MinePiece& piece : pieces) {
		// The time counts for taken pieces only, since the sum is not reached for others.
		if (!piece.IsTaken() || (piece.flown += seconds) < piece.flight)
			continue;
		const bool gold = piece.type == eAssetType::Gold;
		const int32_t amount = gold ? Game::Current().random.Range(35, 100) : Game::Current().random.Range(1000, 5000);
		owner.IncreaseAsset(piece.type, amount, "AssetFragment");
		owner.Tell(&MiningSignals::pieceTaken, mine);
	}
	// Uses the same condition as the payment, in the same call, so that no piece pays twice.
	std::erase_if(pieces, [](const MinePiece& piece) { return piece.IsTaken() && piece.flown >= piece.flight; });
}

// -- the miner

UserMinerInfo* MineFloor::GetMiner() const {
	return Util::IsMineOpen(owner, mine) ? owner.Get<UserMinerData>().GetAllocatedMiner(mine) : nullptr;
}

void MineFloor::Step(float seconds) {
	for (MinePiece& piece : pieces)
		piece.age += seconds;
	UserMinerInfo* const miner = GetMiner();
	// Another miner starts afresh at the starting place. When the miner leaves, the floor stands
	// still, but the pieces go on falling.
	if (worker.Get() != miner) {
		worker = miner;
		state = eMineUnitState::NONE;
		if (miner)
			Begin(*miner);
	}
	// A long step can pass through several states: of 3 seconds with 1 left, the first ends the
	// state and the other 2 go into the next. So the miner does as much in few long steps as in
	// many short ones.
	while (miner) {
		const float part = std::min(seconds, left);
		if (state == eMineUnitState::MOVE)
			place += speed * part;
		// Before GoOn, so that a blow the clip reports in this part is already counted when the
		// load is judged.
		clip.Advance(part);
		left -= part;
		seconds -= part;
		if (left > 0)
			return;
		GoOn(*miner);
	}
}

void MineFloor::Begin(const UserMinerInfo& miner) {
	clip.byHand = true;
	clip.sheet = miner.GetPortrait();
	clip.event.Connect(this, &MineFloor::OnClipEvent);
	place = startPlace;
	workingRange = Game::Current().random.Range(64.0f, 76.8f);
	laden = false;
	Walk(miner);
}

void MineFloor::Walk(const UserMinerInfo& miner) {
	// The sign of the way gives the direction, its length the time. A move speed of 25 makes 96 +
	// 32 = 128 px a second, so 128 px take one second.
	const float way = (laden ? wagon - wagonRange : workingRange) - place;
	const float fast = slowestWalk + walkOfASpeed * miner.GetMoveSpeed();
	state = eMineUnitState::MOVE;
	facesRock = !laden;
	speed = std::copysign(fast, way);
	left = std::abs(way) / fast;
	// Each trip counts its blows from 0.
	blows = 0;
	clip.PlayLooped(laden ? "carry" : "walk");
}

void MineFloor::Strike(const UserMinerInfo& miner) {
	state = eMineUnitState::WORKING;
	clip.PlayOnce("attack");
	clip.rate = slowestBlows + blowsOfASpeed * miner.GetMiningSpeed();
	// The state lasts as long as the clip at its rate: a mining speed of 12 gives rate 2, and so
	// half the length.
	left = Clip::Named("attack").Length() / clip.rate;
}

void MineFloor::Pause(float seconds) {
	state = eMineUnitState::PAUSE;
	left = seconds;
	clip.PlayLooped("idle");
}

// The round is: walk to the rock, strike until the blows make a load, pause, carry it to the
// wagon, deliver, pause, and walk again. `laden` tells the two walks apart, and is cleared on
// delivery so that the next one leads to the rock.
void MineFloor::GoOn(const UserMinerInfo& miner) {
	if (state == eMineUnitState::PAUSE) {
		Walk(miner);
	} else if (state == eMineUnitState::WORKING) {
		laden = blows >= blowsOfATrip;
		if (laden)
			Pause(pauseAtRock);
		else
			Strike(miner);
	} else if (laden) {
		laden = false;
		Pause(pauseAtWagon);
		owner.Tell(&MiningSignals::loadDelivered, mine, owner.Get<UserMinerData>().DeliverLoad(mine));
	} else {
		Strike(miner);
	}
}

void MineFloor::OnClipEvent(std::string) {
	blows++;
	owner.Tell(&MiningSignals::minerStruck, mine);
	DoDropAsset();
}

// -- all of them

Mines::Mines(UserData& owner) : UserPart(owner) {
	for (size_t mine = 0; mine < floorCount; mine++)
		floors.push_back(std::make_unique<MineFloor>(owner, eMineType(mine)));
}

void Mines::Join(GameFlow& flow) {
	flow.screen.Fill("Mines", [] {
		// With a limited frame rate each step stands for a longer time.
		const float seconds = std::max(FrameTime(), BattleState::Current().limitedFrame);
		Mine<Mines>().Step(seconds);
	});
}

static const bool joins = GameFlow::Add("Mines", &Mines::Join);

void Mines::Step(float seconds) {
	for (const std::unique_ptr<MineFloor>& floor : floors)
		floor->Step(seconds);
}

void Mines::Update() {
	for (const std::unique_ptr<MineFloor>& floor : floors)
		floor->StepTaken(FrameTime());
}

bool Mines::HasPieces() const {
	return std::ranges::any_of(floors, [](const auto& floor) { return !floor->GetPieces().empty(); });
}

bool Mines::IsFullDroppedAssetSigleFloor() const {
	return std::ranges::any_of(floors,
	                           [](const auto& floor) { return floor->GetMiner() && floor->IsFullDroppedAsset(); });
}

// A floor without a miner does not stand in the way, so with no miner at all the answer is true.
bool Mines::IsFullDroppedAssetAllFloor() const {
	return std::ranges::all_of(floors,
	                           [](const auto& floor) { return !floor->GetMiner() || floor->IsFullDroppedAsset(); });
}

// One share for every ten minutes begun. 60 minutes give 6 and thus 2 to 9 tries, no time at all 2
// or 3. A try can still drop nothing, as DoDropAsset draws for itself.
void Mines::ScatterPieces(int32_t minutes) {
	const int32_t share = (minutes + 9) / 10;
	for (const std::unique_ptr<MineFloor>& floor : floors) {
		if (!floor->GetMiner())
			continue;
		const int32_t tries = Game::Current().random.Range(share > 4 ? share - 4 : 2, share + 4);
		for (int32_t i = 0; i < std::min<int32_t>(tries, MineFloor::mostPieces); i++)
			floor->DoDropAsset();
	}
}

// Pieces on a floor without a miner stay where they are.
void Mines::SweepPieces() {
	for (const std::unique_ptr<MineFloor>& floor : floors)
		if (floor->GetMiner())
			floor->TakePieces();
}
