#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/star_row.h"

#include <string_view>
#include <vector>

class Particles;

// One reward, in the colour of its grade.
class GettingAssetItem : public Component {
public:
	void Init(const AssetInfoClass& reward, bool alone);
	void OnClick_Item();
	void OnClick_Class();

private:
	Ref<Sprite> frameBorder;
	Ref<Sprite> icon;
	Ref<Label> reinforce;
	Ref<Label> amount;
	Ref<Label> rating;
	Ref<StarRow> stars;
	Ref<Button> classButton;
	Ref<Sprite> classIcon;
	BIND(GettingAssetItem, frameBorder, icon, reinforce, amount, rating, stars, classButton, classIcon)
	HANDLERS(GettingAssetItem, OnClick_Item, OnClick_Class)

	AssetInfoClass asset;
};

// Shows what the player has got, and gives it when the caller has not done so. A tap closes it.
class GettingAsset : public SingletonMono_Destroyable<GettingAsset> {
public:
	// What does not fit into the bag goes to the mailbox.
	void Show(std::string_view from, bool needToUpdateAsset, std::vector<AssetInfoClass> assets);
	bool IsShow() const { return content->ActiveSelf(); }
	void DoHide();
	void OnClick_Close();

	void Made() override { DoHide(); }

private:
	Task<> PopOpen();

	Ref<Node> content;
	Ref<Grid> grid;
	BIND(GettingAsset, content, grid)
	HANDLERS(GettingAsset, OnClick_Close)

	Task<> opening;
	double shownAt = 0;
};
