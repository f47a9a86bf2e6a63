#pragma once

#include "data/place_names.h"
#include "data/save_part.h"
#include "engine/clip.h"
#include "engine/math.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

enum class eAssetType : int32_t;
class UserMinerInfo;
struct GameFlow;

// Gold or silver that a blow has knocked out of the rock. It lies on the floor until the player takes it. Places are px
// of the interface: to the right from the rock, and up from the miner's feet.
struct MinePiece {
	eAssetType type{};
	Vector2 rest; // where it lies in the end
	float age = 0;
	float flight = 0; // seconds that it takes into the player's purse; 0 while it lies
	float flown = 0;

	bool IsTaken() const { return flight > 0; }
	// Leaping out of the rock, or at rest.
	Vector2 GetPlace() const;
};

ENUM(eMineUnitState, NONE, MOVE, WORKING, PAUSE)

// One floor of the mines. Its miner walks to the rock, strikes it fifteen times, carries what he has to the wagon and
// tips it in. Each part of that takes its time, however long the frames are.
class MineFloor : public Object {
public:
	static constexpr float wagon = 400; // px from the rock
	static constexpr int32_t blowsOfATrip = 15;
	static constexpr size_t mostPieces = 30;

	MineFloor(UserData& owner, eMineType mine) : mine(mine), owner(owner) {}
	~MineFloor() override { Leave(); }

	const eMineType mine;

	// Who works here. A locked floor has nobody.
	UserMinerInfo* GetMiner() const;
	eMineUnitState GetState() const { return state; }
	float GetPlace() const { return place; } // px from the rock
	bool FacesRock() const { return facesRock; }
	bool IsLaden() const { return laden; }
	ClipPlayer clip; // what he does; it stands still with him

	void Step(float seconds);

	const std::vector<MinePiece>& GetPieces() const { return pieces; }
	bool IsFullDroppedAsset() const { return pieces.size() >= mostPieces; }
	// By chance, and as long as there is room.
	void DoDropAsset();
	// Presses of the player: one piece, which tells whether it lay there, or all.
	bool TakePiece(size_t piece);
	void TakePieces();
	// Pays what has arrived.
	void StepTaken(float seconds);

private:
	// The load of the one before is lost.
	void Begin(const UserMinerInfo& miner);
	void Walk(const UserMinerInfo& miner);
	void Strike(const UserMinerInfo& miner);
	void Pause(float seconds);
	void GoOn(const UserMinerInfo& miner);
	void OnClipEvent(std::string event);

	UserData& owner;
	Ref<UserMinerInfo> worker;
	eMineUnitState state = eMineUnitState::NONE;
	float left = 0;  // seconds until the state ends
	float speed = 0; // px a second; to the rock it is below 0
	float place = 0;
	float workingRange = 0; // so far from the rock he stops
	bool facesRock = true;
	bool laden = false;
	int32_t blows = 0; // of this trip
	std::vector<MinePiece> pieces;
};

// The mines of a player that have a floor. They are worked whether somebody looks or not.
class Mines : public UserPart {
public:
	explicit Mines(UserData& owner);

	static void Join(GameFlow& flow);

	std::vector<std::unique_ptr<MineFloor>> floors; // in the order of their mines

	// While the game is not paused.
	void Step(float seconds);
	// What the player has taken is paid in any case.
	void Update() override;

	bool HasPieces() const;
	// Of the floors that are worked. All of none are full, too.
	bool IsFullDroppedAssetSigleFloor() const;
	bool IsFullDroppedAssetAllFloor() const;

	// What lies there after so many minutes without the player.
	void ScatterPieces(int32_t minutes);
	// Press of the player.
	void SweepPieces();
};
