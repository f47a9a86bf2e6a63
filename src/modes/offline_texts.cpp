/*
 * Builds two texts for an asset of the offline reward: one states an amount, the other the rule by
 * which it grows and where it ends. Both only read the player's data. The artifact lines are
 * shared: gold gets them in both texts, rebirth points only beside the amount, and jewels and
 * silver have no entry in the table. The gold limit is asked of `OfflineBattleManager`, so it is
 * the one that holds for this player.
 */
#include "modes/offline_texts.h"

#include "data/asset_names.h"
#include "data/common_definition.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "items/artifact_data.h"
#include "items/user_artifact_data.h"
#include "modes/offline_battle_manager.h"

using enum eArtifactAbilityType;
using ExtensionMethods::ToNumberFormat;

namespace {

// Only fills the number into the rule text below; nothing is limited by it here.
constexpr int32_t mostRebirths = 5;

struct ArtifactLine {
	eAssetType asset;
	eArtifactAbilityType ability;
	const char* text;
};
// The order here is the order on the screen. Gold has two entries, so it can get two lines.
constexpr ArtifactLine lines[] = {
    {eAssetType::Gold, GoldenPickaxe, "오프라인 골드 획득량 증가 적용"},
    {eAssetType::Gold, WizardBag, "최대 골드량 증가 적용"},
    {eAssetType::RebirthPoint, PoseidonNet, "오프라인 환생 포인트 획득량 증가 적용"},
};

// A line for each artifact that the player has placed for it, after an empty one.
std::string GetArtifactLines(const UserData& player, eAssetType asset) {
	std::string text;
	for (const ArtifactLine& line : lines) {
		// The asset is compared first, so an ability of another asset is never looked up. Null
		// stands for both cases, another asset or no placed artifact, and skips the line.
		const UserArtifactInfo* const artifact =
		    line.asset == asset ? player.Get<UserArtifactData>().GetAllocatedArtifactInfo(line.ability) : nullptr;
		if (!artifact)
			continue;
		// The first line leaves an empty one after the text before it, later ones only break. With
		// both gold artifacts placed, the breaks are "\r\n\r\n" and then "\r\n".
		text += text.empty() ? "\r\n\r\n" : "\r\n";
		text += Format("{0}{1}({2}, {3})", Util::GetNonBreakSpecialChar("*"), Locale::Text(line.text),
		               artifact->GetFullName(true), Format(Locale::Text("{0} 증가"), artifact->GetValuePercentage()));
	}
	// Stays empty without a matching artifact, so callers can append it unchecked.
	return text;
}

} // namespace

std::string Util::GetOfflineAmountInfo(const UserData& player, eAssetType asset, int64_t amount) {
	return Format("{0}: {1}{2}", GetAssetString(asset), ToNumberFormat(amount), GetAbbString(amount)) +
	       GetArtifactLines(player, asset);
}

std::string Util::GetOfflineRuleInfo(const UserData& player, eAssetType asset) {
	switch (asset) {
	case eAssetType::Jewel:
		return Format(Locale::Text("2분 당 보석 한 개가 누적되며 최대 {0} 보석까지만 누적됩니다."),
		              ToNumberFormat(CommonDefinition::MAX_OFFLINE_JEWEL));
	case eAssetType::Gold: {
		const int64_t most = player.Get<OfflineBattleManager>().GetMaxOfflineGoldAmount();
		return Format(Locale::Text("내가 클리어한 최고 클리어 스테이지 수가 높을수록 더 많은 골드가 누적되며 최대 "
		                           "{0}({1}) 골드까지만 누적됩니다."),
		              ToNumberFormat(most), ExtensionMethods::ToAbbFormat(most)) +
		       GetArtifactLines(player, asset);
	}
	case eAssetType::RebirthPoint:
		// The inner call fills in the number, the outer one puts the second sentence in brackets
		// behind it.
		return Format("{0}({1})",
		              Format(Locale::Text("오프라인 시간에 따라 환생 횟수가 결정되며 최대 {0}회 환생까지만 환생 "
		                                  "포인트를 얻을 수 있습니다."),
		                     mostRebirths),
		              Locale::Text("오프라인으로 얻는 환생 포인트의 수치는 온라인으로 얻는 환생 포인트 보다 훨씬 "
		                           "작습니다."));
	// Meant for silver, but whatever asset has no case above ends here too.
	default:
		return Locale::Text("내 실버 퀘스트의 보상량이 많을 수록 더 많은 실버를 얻습니다.") + "\r\n\r\n" +
		       Locale::Text("환생 시 누적된 실버가 초기화 됩니다.");
	}
}
