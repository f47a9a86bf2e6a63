// What the player of --headless does with artifacts.

#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "items/artifact_bench.h"
#include "items/user_artifact_data.h"
#include "items/user_artifact_map_data.h"

#include <algorithm>

namespace {

// He keeps some jewels for summons, places what he owns as long as there is room, and raises what works for him.
class ArtifactHabit : public Habit {
public:
	void Play(UserData& player) override {
		// The reserve goes on top of the price, so for an artifact of 100 jewels the check asks
		// for 600. The materials bought further down are checked without it.
		constexpr int64_t keeps = 500;
		UserArtifactData& artifacts = player.Get<UserArtifactData>();
		for (UserArtifactInfo* const artifact : artifacts.GetUnPurchasedArtifactList())
			if (player.IsEnoughAsset(eAssetType::Jewel, ArtifactBench::GetPrice(player, *artifact) + keeps))
				ArtifactBench::Buy(player, *artifact);
		// From the most stars down, so that a better one takes the place of its like.
		UserArtifactData::ArtifactList owned = artifacts.GetPurchasedArtifactList();
		// The sort is stable, so artifacts with equal stars keep the order in which the list gave
		// them.
		std::ranges::stable_sort(owned, std::greater(),
		                         [](const UserArtifactInfo* artifact) { return artifact->row->GetStarCount(); });
		for (UserArtifactInfo* const artifact : owned) {
			ArtifactBench::Promote(player, *artifact, artifact->GetTotalPromoteCount());
			const UserArtifactInfo* const rival = ArtifactBench::FindRival(player, *artifact);
			// A rival gives way only when it has fewer stars. With equal stars nothing moves, so
			// two artifacts of the same worth do not push each other out.
			if (!rival || rival->row->GetStarCount() < artifact->row->GetStarCount())
				ArtifactBench::Place(player, *artifact);
		}
		// This list is fetched only now, because the loop above may have changed which artifacts
		// are placed.
		for (UserArtifactInfo* const artifact : artifacts.GetAllocatedArtifactList()) {
			const int64_t jewels = ArtifactBench::GetPriceOfMaterials(player, *artifact, eAssetType::Jewel);
			// The materials are bought all together or not at all. The call to `LevelUp` follows
			// in both cases.
			if (player.IsEnoughAsset(eAssetType::Jewel, jewels))
				ArtifactBench::BuyMaterials(player, *artifact);
			ArtifactBench::LevelUp(player, *artifact);
		}
		// The inner loop includes `Max`, because that value stands for any job and a spot is asked
		// about it too.
		for (UserArtifactMapInfo& spot : player.Get<UserArtifactMapData>().list)
			for (int32_t job = 0; job <= int32_t(eUnitJob::Max); job++)
				if (spot.CanClaimed(eUnitJob(job)))
					ArtifactBench::ClaimReward(player, spot, eUnitJob(job));
	}

	// Only placed artifacts count here. Those that are owned but not placed appear in `Describe`
	// alone.
	std::string Tell(const UserData& player) const override {
		int32_t levels = 0;
		const UserArtifactData::ArtifactList placed = player.Get<UserArtifactData>().GetAllocatedArtifactList();
		for (const UserArtifactInfo* const artifact : placed)
			levels += artifact->GetLevel();
		return Format("artifacts {0} with {1} levels", placed.size(), levels);
	}

	std::string Describe(const UserData& player) const override {
		std::string text;
		for (const UserArtifactInfo* const artifact : player.Get<UserArtifactData>().GetPurchasedArtifactList())
			text += Format("artifact {0} level {1} copies {2} placed {3}\n", EnumName(artifact->row->artifactType),
			               artifact->GetLevel(), artifact->GetCount(), int32_t(artifact->IsAllocated()));
		return text;
	}
};

// Only the initialiser matters: it adds the habit to the others during static initialisation.
const bool known = Habit::Add<ArtifactHabit>("Artifacts", 91);

} // namespace
