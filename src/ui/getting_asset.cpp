/*
 * Gives rewards to the player if asked, then fills a grid with one cell for each that has an icon
 * and pops it open. The cells keep a copy of their reward and look up its texts again when tapped.
 * Show notes the time, which OnClick_Close checks before it hides the window.
 */
#include "ui/getting_asset.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/reward_look.h"
#include "data/rewards.h"
#include "engine/curve.h"
#include "engine/layouts.h"
#include "foundation/templates.h"
#include "ui/message_box_manager.h"
#include "ui/sound_manager.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

#include <algorithm>

void GettingAssetItem::Init(const AssetInfoClass& reward, bool alone) {
	asset = reward;
	const RewardLook look = Util::GetRewardLook(reward);
	frameBorder->SetName(look.frame);
	icon->Set(look.atlas, look.icon);
	reinforce->SetText(reward.reinforce > 0 ? "+" + std::to_string(reward.reinforce) : "");
	rating->SetText(look.rating);
	stars->SetArtifact(look.stars);
	classButton->SetActive(look.hasClass);
	if (!look.classIcon.empty())
		classIcon->SetName(look.classIcon);
	// A single reward has room for the longer text; artifacts keep the one from their look.
	const bool named = alone && reward.assetType != eAssetType::Artifact;
	amount->SetText(named ? Util::GetAssetAmountStringEx(reward.amount, reward.assetType) : look.amount);
}

void GettingAssetItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetRewardLook(asset).tooltip);
}

void GettingAssetItem::OnClick_Class() {
	ToolTip::Instance().Show(classIcon->GetNode(), Util::GetRewardLook(asset).classInfo);
}

void GettingAsset::Show(std::string_view from, bool needToUpdateAsset, std::vector<AssetInfoClass> assets) {
	ExtensionMethods::SetAmount(assets);
	// Given before anything is drawn, so closing the window early costs nothing. Callers that have
	// given the rewards themselves pass false.
	if (UserData* player = DataManager::Instance().userData.get(); needToUpdateAsset && player)
		Util::GiveRewards(*player, assets, from);
	Util::SetLayer(GetNode(), eLayerType::MessageBox);
	content->SetActive(true);
	DestroyChildren(grid->GetNode());
	int cells = 0; // without those of the last time, which are there until the frame ends
	for (const AssetInfoClass& asset : assets) {
		if (Util::GetRewardLook(asset).icon.empty())
			continue; // an item that this version does not know
		Node* cell = Layouts::Load("GettingAssetItem", grid->GetNode());
		Util::SetLayer(cell, eLayerType::MessageBox);
		cell->Get<GettingAssetItem>()->Init(asset, assets.size() == 1);
		cells++;
	}
	// Up to four cells stand in one line, six make lines of four and two. The lower bound keeps
	// the value at 1 when every reward was skipped.
	grid->perLine = std::clamp(cells, 1, 4);
	grid->Invalidate();
	shownAt = Game::Current().Time();
	// An earlier opening that still runs would go on scaling the same grid.
	opening.Stop();
	opening = PopOpen();
	ShowBurst("RewardBurst", *content);
	SoundManager::Instance().Play("Fantasy_Game_UI_Magic_Confirm_A");
}

Task<> GettingAsset::PopOpen() {
	constexpr float length = 0.15f;
	for (float time = 0; time < length; time += FrameTime()) {
		grid->GetNode()->SetScale(Curve::Pop().At(time / length));
		co_await NextFrame();
	}
	// The loop ends without reaching the end of the curve exactly, so the final scale is set here.
	grid->GetNode()->SetScale(1);
}

void GettingAsset::DoHide() {
	content->SetActive(false);
}

void GettingAsset::OnClick_Close() {
	// The tap that opened it must not close it.
	constexpr double shortest = 0.3;
	if (Game::Current().Time() - shownAt < shortest)
		return;
	SoundManager::PlayButtonClick();
	DoHide();
}
