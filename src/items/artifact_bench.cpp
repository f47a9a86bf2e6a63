/*
 * Carries out what the player does with his artifacts, on state that lives in his artifact data,
 * his bag and his assets. An action usually turns away what is not offered or not affordable, then
 * pays, and changes the artifact last, so that a refusal by the early tests costs nothing. Buying
 * and placing also report to the guide, whose current mission can change the price and silence the
 * notice. Materials from the bag feed the levels, copies feed promotion and synthesis, and a reset
 * returns both by mail.
 */
#include "items/artifact_bench.h"

#include "data/guide_state.h"
#include "data/mail_data.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/item_rewards.h"
#include "items/item_upgrades.h"
#include "items/user_artifact_data.h"
#include "items/user_artifact_map_data.h"

#include <algorithm>

namespace {

InventoryManager& BagOf(UserData& player) {
	return player.Get<InventoryManager>();
}

bool IsMission(const UserData& player, eMissionID mission) {
	// There is one current guide state, so it counts only for the player's own data; for another
	// player's data no mission applies.
	return player.IsMyData() && GuideState::Current().currentMission == mission;
}

// The guide praises what he asked for; else the notice tells it.
Outcome Done(const UserData& player, eMissionID mission, std::string_view notice) {
	// Read before taskDone is called, as its listeners may move the guide on to another mission.
	const bool guided = IsMission(player, mission);
	if (player.IsMyData())
		GuideState::Current().taskDone(mission);
	return {eOutcome::Done, guided ? std::string() : Locale::Text(notice)};
}

Outcome NotEnoughCopies(const UserArtifactInfo& artifact) {
	return {eOutcome::NotEnoughMaterial, Format(Locale::Text("{0}이 부족 합니다."), artifact.GetFullName(false))};
}

Util::MaterialPack PackOf(const ItemInfo& material) {
	return Util::GetMaterialPack(material.row->itemID, material.itemQuality);
}

} // namespace

int64_t ArtifactBench::GetPrice(const UserData& player, const UserArtifactInfo& artifact) {
	// The guide's mission to buy an artifact enters into the price. Buy asks here too, so the
	// price shown and the price paid follow the same rule.
	return artifact.GetAmountForPurchase(IsMission(player, eMissionID::ArtifactPurchase));
}

Outcome ArtifactBench::Buy(UserData& player, UserArtifactInfo& artifact) {
	// Artifacts from exploration cannot be bought, whether the player owns them or not.
	if (artifact.IsPurchased() || artifact.row->IsExploration())
		return eOutcome::NotOffered;
	const int64_t price = GetPrice(player, artifact);
	if (!player.ConsumeAsset(eAssetType::Jewel, price))
		return NotEnough(eAssetType::Jewel, price);
	artifact.DoPurchase();
	return Done(player, eMissionID::ArtifactPurchase, "유물 아이템을 구매했습니다.");
}

const UserArtifactInfo* ArtifactBench::FindRival(const UserData& player, const UserArtifactInfo& artifact) {
	const UserArtifactInfo* const placed =
	    player.Get<UserArtifactData>().GetAllocatedArtifactInfo(artifact.row->abilityType, artifact.row->needJob);
	// An artifact that is itself placed is not its own rival. Null also means that nothing is
	// placed for this ability and job.
	return placed != &artifact ? placed : nullptr;
}

Outcome ArtifactBench::Place(UserData& player, UserArtifactInfo& artifact) {
	if (!artifact.IsPurchased() || artifact.IsAllocated())
		return eOutcome::NotOffered;
	// FindRival is not consulted here; SetAllocated alone decides whether the artifact finds a
	// place.
	if (!player.Get<UserArtifactData>().SetAllocated(artifact))
		return {eOutcome::NoRoom, Locale::Text("선택한 유물을 배치할 빈 슬롯이 없습니다.")};
	player.Save(SaveNeed::High);
	return Done(player, eMissionID::ArtifactAllocate, "유물 아이템을 배치했습니다.");
}

Outcome ArtifactBench::TakeOut(UserData& player, UserArtifactInfo& artifact) {
	if (!artifact.IsAllocated())
		return eOutcome::NotOffered;
	player.Get<UserArtifactData>().SetUnallocated(artifact);
	return {eOutcome::Done, Locale::Text("유물 아이템을 배치 해제했습니다.")};
}

// -- levels

std::vector<ItemCost> ArtifactBench::GetMaterials(const UserArtifactInfo& artifact) {
	std::vector<ItemCost> materials;
	// Entries with None are skipped. An exploration artifact takes just the first real entry, as
	// it also pays in copies, while the others take them all. The amount is the same for each
	// material: with two listed, an ordinary artifact needs that amount of both.
	for (const ArtifactRow::Material& material : artifact.row->itemForUpgrade)
		if (material.itemID != eItemID::None && (materials.empty() || !artifact.row->IsExploration()))
			materials.push_back(
			    {ItemInfo(material.itemID, material.itemQuality), artifact.GetMaterialAmountForLevelUp()});
	return materials;
}

Outcome ArtifactBench::LevelUp(UserData& player, UserArtifactInfo& artifact) {
	if (!artifact.IsPurchased())
		return eOutcome::NotOffered;
	if (!artifact.CanLevelUp())
		return eOutcome::AtMaximum;
	// With 0 copies the test below lets ordinary artifacts pass.
	const int64_t copies = artifact.row->IsExploration() ? artifact.GetArtifactAmountForLevelUp() : 0;
	if (artifact.GetCount() < copies)
		return NotEnoughCopies(artifact);
	const std::vector<ItemCost> materials = GetMaterials(artifact);
	// All kinds are tested before anything is taken, so that the notice can name the one that is
	// short and no part of the cost is lost.
	for (const auto& [kind, count] : materials)
		if (!BagOf(player).IsEnoughItem(kind, count))
			return NotEnough(kind, count);
	// Copies are taken only once the materials have been.
	if (!BagOf(player).ConsumeItem(materials) || !artifact.DoConsumeCount(copies))
		return eOutcome::NotEnoughMaterial;
	artifact.IncreaseLevel();
	player.Tell(&PlayerSignals::questCounted, eQuestID::ArtifactLevelUp, 1);
	player.Save(SaveNeed::High);
	return eOutcome::Done;
}

std::vector<ItemCost> ArtifactBench::GetMissingMaterials(const UserData& player, const UserArtifactInfo& artifact) {
	std::vector<ItemCost> missing = GetMaterials(artifact);
	// What the bag holds is subtracted first and what is covered dropped after: of 30 needed, 12
	// held leave 18 to buy, while 40 held leave -10, which is erased.
	for (auto& [kind, count] : missing)
		count -= player.Get<InventoryManager>().GetItemCount(kind);
	std::erase_if(missing, [](const ItemCost& one) { return one.count <= 0; });
	return missing;
}

int64_t ArtifactBench::GetPriceOfMaterials(const UserData& player, const UserArtifactInfo& artifact, eAssetType asset) {
	int64_t price = 0;
	// Materials sold for another asset are left out, so a caller who wants the full price asks
	// once for each asset.
	for (const auto& [kind, count] : GetMissingMaterials(player, artifact))
		if (const Util::MaterialPack pack = PackOf(kind); pack.asset == asset)
			price += pack.GetPriceForSingle() * count;
	return price;
}

Outcome ArtifactBench::BuyMaterials(UserData& player, const UserArtifactInfo& artifact) {
	const std::vector<ItemCost> missing = GetMissingMaterials(player, artifact);
	if (missing.empty() || !artifact.CanLevelUp())
		return eOutcome::NotOffered;
	bool any = false;
	// Once something has been bought, a halt is reported as done in part, since the money for it
	// is spent. If the first material already fails, the reason itself comes back.
	const auto stop = [&](const Outcome& why) {
		return any ? Outcome(eOutcome::Done, Locale::Text("일부 재료를 구매했습니다.")) : why;
	};
	for (const auto& [kind, count] : missing) {
		// Room is tested before paying, so that nothing is paid for that the bag cannot take.
		if (BagOf(player).GetRoomFor(kind) < count)
			return stop(eOutcome::NoRoom);
		const Util::MaterialPack pack = PackOf(kind);
		// Exactly the missing number is charged, at the price for a single piece, and not whole
		// packs; GetPriceOfMaterials reckons the same way.
		const int64_t price = pack.GetPriceForSingle() * count;
		if (!player.ConsumeAsset(pack.asset, price))
			return stop(NotEnough(pack.asset, price));
		BagOf(player).AddItem(kind, count);
		any = true;
	}
	return {eOutcome::Done, Locale::Text("재료들을 구매했습니다.")};
}

// -- copies

Outcome ArtifactBench::Promote(UserData& player, UserArtifactInfo& artifact, int64_t times) {
	// No next artifact means that there is nothing to promote to. Counts below 1 are refused
	// because they would make price and copies zero or negative.
	if (!artifact.nextArtifactForPromote || times < 1)
		return eOutcome::NotOffered;
	// Tested before the gold is taken, because the copies are consumed only after it. Three times
	// cost three times the gold and three times the copies.
	if (artifact.GetTotalPromoteCount() < times)
		return NotEnoughCopies(artifact);
	const int64_t price = artifact.GetNeedGoldAmountForPromote() * times;
	if (!player.ConsumeAsset(eAssetType::Gold, price))
		return NotEnough(eAssetType::Gold, price);
	if (!artifact.DoConsumeCount(UserArtifactInfo::GetNeedCountForPromote() * times))
		return NotEnoughCopies(artifact);
	artifact.DoPromote(times);
	player.Save(times > 1 ? SaveNeed::High : SaveNeed::Usual);
	return eOutcome::Done;
}

Outcome ArtifactBench::Synthesise(UserData& player, UserArtifactInfo& artifact, UserArtifactInfo& target) {
	const UserArtifactData::ArtifactList targets = player.Get<UserArtifactData>().GetArtifactList(artifact);
	// Compared by address: the target has to be the player's own object out of this list, and a
	// copy of it would be refused.
	if (std::ranges::find(targets, &target) == targets.end())
		return eOutcome::NotOffered;
	constexpr int64_t copies = UserArtifactInfo::GetNeedCountForSynsis();
	if (artifact.GetCount() < copies)
		return eOutcome::NotEnoughMaterial;
	const int64_t price = artifact.GetSynsisGoldAmount();
	// Only a test, not yet the payment, because the missing network can still stop the synthesis.
	if (!player.IsEnoughAsset(eAssetType::Gold, price))
		return NotEnough(eAssetType::Gold, price);
	if (!player.HasNetwork())
		return eOutcome::NoNetwork;
	if (!player.ConsumeAsset(eAssetType::Gold, price) || !artifact.DoConsumeCount(copies))
		return eOutcome::NotEnoughMaterial;
	target.DoIncreaseCount(1);
	return eOutcome::Done;
}

Outcome ArtifactBench::Reset(UserData& player, UserArtifactInfo& artifact) {
	if (!artifact.row->IsExploration())
		return {eOutcome::NotOffered, Locale::Text("리셋 기능을 지원하지 않는 유물 입니다.")};
	// At the first level nothing has been spent that could come back.
	if (artifact.GetLevel() < 2)
		return eOutcome::NotOffered;
	if (BagOf(player).IsFullInventory())
		return eOutcome::NoRoom;
	// Both amounts are asked for while the old level still stands; ResetLevel comes after the
	// mail.
	AssetInfoClass copies{.assetType = eAssetType::Artifact,
	                      .amount = artifact.GetArtifactReturnAmountForReset(),
	                      .itemQuility = int32_t(artifact.row->itemQuality),
	                      .artifactType = int32_t(artifact.row->artifactType)};
	// GetMaterials gives an exploration artifact one material at most, so the first is the whole
	// list. The row must name one, as at(0) throws on an empty list.
	AssetInfoClass material = Util::ToReward(GetMaterials(artifact).at(0).kind);
	material.amount = artifact.GetMaterialReturnAmountForReset();
	Util::SendMail(player, "유물 리셋", {copies, material});
	artifact.ResetLevel();
	player.Save(SaveNeed::High);
	return eOutcome::Done;
}

// -- collecting

const UserArtifactInfo* ArtifactBench::GetNextRewarded(UserData& player, const UserArtifactMapInfo& spot,
                                                       eUnitJob job) {
	const UserArtifactData::ArtifactList list =
	    player.Get<UserArtifactData>().GetExplorationArtifactList(spot.artifactAbilityType, job);
	// The number of claimed rewards serves as the index of the next: after two claims it is
	// list[2], the third artifact. This relies on the list keeping its order between claims.
	const auto next = size_t(spot.GetClaimedCount(job));
	return next < list.size() ? list[next] : nullptr;
}

ArtifactBench::Claimed ArtifactBench::ClaimReward(UserData& player, UserArtifactMapInfo& spot, eUnitJob job) {
	const UserArtifactInfo* const next = GetNextRewarded(player, spot, job);
	// Asked before next is tested, so that a player without any artifact of this ability is told
	// to explore and not that all is claimed. Until the test below, next may be null.
	if (!player.Get<UserArtifactData>().HasExplorationArtifact(spot.artifactAbilityType))
		return {{eOutcome::NotReached, Locale::Text("유물 탐색이 필요 합니다.")}};
	if (!next)
		return {{eOutcome::NotOffered, Locale::Text("이미 보상을 모두 수령 했습니다.")}};
	const std::string name = next->GetFullNameWithJob();
	if (!spot.CanClaimed(job))
		return {{eOutcome::NotReached, Format(Locale::Text("{0} 획득 시 보상을 받을 수 있습니다."), name)}};
	// The amount is read before SetClaimed marks the reward as taken. Refusals above leave the
	// jewels of the result at 0.
	const int64_t jewels = spot.RewardAmount(job);
	player.IncreaseAsset(eAssetType::Jewel, jewels, Format("ArtifactBookReward: {0}({1})", name, jewels));
	spot.SetClaimed(job);
	player.Save(SaveNeed::High);
	return {{eOutcome::Done, Format(Locale::Text("{0} 획득에 대한 보상을 받았습니다."), name)}, jewels};
}
