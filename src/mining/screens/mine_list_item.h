#pragma once

#include "data/place_names.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

#include <optional>
#include <vector>

enum class eAssetType : int32_t;
class MineFloor;
class Particles;
struct MinePiece;

// A coin on the floor of a mine, or on its way to the player's purse.
class AssetFragment : public Component {
public:
	void Show(const MinePiece& piece);

private:
	Ref<Sprite> sprite;
	Ref<Node> glitter;
	BIND(AssetFragment, sprite, glitter)

	std::optional<eAssetType> shown;
};

// Shows one floor of the mine and its miner at work. What happens there is decided by `MineFloor`.
class MineListItem : public Component, public iMessageBox {
public:
	void Init(eMineType newMine);
	// Names, levels and the miner's face. Once a second what the miner learns, and whether the mine has opened, is
	// enough; what he does follows each frame.
	void UpdateInfo();
	void UpdateProgress();
	// Off: the list has scrolled past the floor.
	void SetInView(bool inView) { ground->SetActive(inView); }
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateInfo(); }
	void UpdateWork(MineFloor& floor, float seconds);
	void ClearChips() { chips.clear(); }

	void OnStruck();
	void OnDelivered() { sinceDelivery = 0; }

	// All places on the floor count from here.
	Node* GetGround() const { return ground.Get(); }
	Node* GetSettingIcon() const { return settingIcon->GetNode(); }
	Vector3 GetShowGettingItemPos() const { return showGetttingItemPos->WorldPosition(); }

	void OnClick_Setting();

private:
	// A bit of ore: it leaps out of the rock, lies there, and at the end of the trip flies to the miner.
	struct Chip {
		Vector2 rest;
		float age;
		int32_t kind;
	};

	void ShowMiner(MineFloor& floor);
	void ShowWagon(float seconds);
	void ShowChips(const MineFloor& floor, float seconds);

	Ref<Texture> bg;
	Ref<Node> openContaner;
	Ref<Node> closedContainer;
	Ref<Label> closedInfo;
	Ref<Sprite> cliff;
	Ref<Sprite> rock;
	std::vector<Ref<Sprite>> vein;
	std::vector<Ref<Sprite>> gem; // in the wagon, then on the miner's back
	Ref<Node> wagon;
	Ref<Widget> load;
	Ref<Node> showGetttingItemPos;
	Ref<Node> ground;
	Ref<Node> miner;
	Ref<ClipSprite> body;
	Ref<Node> back;
	Ref<Node> strike;
	Ref<Node> chipContainer;
	Ref<Node> pieces;
	Ref<Sprite> mineTypIcon;
	Ref<Label> mineName;
	Ref<Label> mineLevel;
	Ref<ProgressBar> mineExp;
	Ref<Node> placeMiner;
	Ref<Button> settingIcon;
	Ref<Sprite> minerFrame;
	Ref<Sprite> minerPortrait;
	Ref<Node> plus;
	Ref<Node> gear;
	BIND(MineListItem, bg, openContaner, closedContainer, closedInfo, cliff, rock, vein, gem, wagon, load,
	     showGetttingItemPos, ground, miner, body, back, strike, chipContainer, pieces, mineTypIcon, mineName,
	     mineLevel, mineExp, placeMiner, settingIcon, minerFrame, minerPortrait, plus, gear)
	HANDLERS(MineListItem, OnClick_Setting)

	eMineType mine = eMineType::Mine1;
	Ref<Particles> dust;
	std::vector<Chip> chips;
	float sinceLaden = 0;
	float sinceDelivery = 10;
	std::optional<Vector3> loadPlace; // at rest
	CellList<AssetFragment> pieceCells{"AssetFragment"};
	CellList<Sprite> chipCells{"OreFragment"};
};
