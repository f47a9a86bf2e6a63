/*
 * Builds the entries that tell a player which effects raise his stage gold and his rebirth points,
 * followed by one entry for each listed artifact. The gold and rebirth builders first collect a
 * detail line for each share above 0, then ask for the title, which is set only if there are
 * lines. An entry left without a title is dropped before the artifacts are added.
 */
#include "social/applied_effects.h"

#include "data/game_flow.h"
#include "data/place_names.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/stat_texts.h"
#include "heroes/user_character_data.h"
#include "items/user_artifact_data.h"
#include "rebirth/rebirth_manager.h"

using namespace ExtensionMethods;

namespace {

// What adds to the gold of a stage, by its place in the game's course.
struct GoldText {
	std::string_view place;
	const char* line;
};

// The order here is the order of the lines shown. A bonus from a place not named here is neither
// shown nor added to the sum.
constexpr GoldText goldTexts[] = {
    {"TopRankerBuff", "월드 스테이지 클리어 랭킹 버프 효과 {0} 증가"},
    {"Guild", "길드 레벨 효과 {0} 증가"},
    {"GuildMaster", "길드 마스터 연구 효과 {0} 증가"},
    {"Store", "광고 VIP 효과 {0} 증가"},
};

std::string Plus(float share) {
	return ToPlusPercentageFormat(share, 1);
}

void AddLine(EffectValueInfo& info, const char* text, float share) {
	if (share > 0)
		info.detailInfoList.push_back(Format(Locale::Text(text), Plus(share)));
}

// Must come after the detail lines: with none of them the title stays empty, and that is how an
// entry without effect is recognised later.
void SetTitle(EffectValueInfo& info, const char* text, const UserData& player, float sum) {
	if (!info.detailInfoList.empty())
		info.title = info.heading =
		    Format(Locale::Text(text), Util::GetStageModeTitle(player.userSaveData.currentStageMode), Plus(sum));
}

// The boost multiplies what all others add up to.
EffectValueInfo GetGoldInfo(UserData& player) {
	EffectValueInfo info;
	float factor = 1, rate = 0;
	// The boosts are read from the running game, which belongs to the own player, so for others
	// only the gear counts.
	if (player.IsMyData()) {
		const GameFlow& flow = GameFlow::Current();
		flow.stageGoldFactor.ForEach([&](const auto& boost) { factor *= boost(); });
		if (factor > 1) {
			const UserArtifactInfo* const grail =
			    player.Get<UserArtifactData>().GetAllocatedArtifactInfo(eArtifactAbilityType::EternalGoldenGrail);
			const float more = grail ? grail->GetValue() : 0;
			// The factor is taken to contain the grail's value, which gets a line of its own: a
			// factor of 2.5 with a grail of 0.5 gives 1.0 here and 0.5 below.
			AddLine(info, "스테이지 골드 2배 효과 활성화 {0} 증가", factor - 1 - more);
			if (grail)
				info.detailInfoList.push_back(Format(Locale::Text("유물 아이템 효과({0}) {1} 증가"),
				                                     grail->GetFullNameWithLevel(true), Plus(more)));
		}
		for (const GoldText& text : goldTexts)
			for (const auto& [place, bonus] : flow.stageGold.All())
				if (place == text.place && bonus) {
					AddLine(info, text.line, bonus());
					// A negative bonus gets no line, so it is kept out of the sum too.
					rate += std::max(bonus(), 0.0f);
				}
	}
	const float ofGear =
	    player.Get<UserCharacterData>().GetItemSpecialAbilityRate(eItemSpecialAbility::IncreaseGold, -1);
	AddLine(info, "장비 아이템 보너스 효과 {0} 증가", ofGear);
	// With a factor of 2, a rate of 0.3 and gear of 0.2 this is 2 * 1.5 - 1 = 2, the share gained
	// on top of the normal gold.
	SetTitle(info, "{0}에서 스테이지 클리어 시 골드 획득량 {1} 증가", player, factor * (1 + rate + ofGear) - 1);
	return info;
}

EffectValueInfo GetRebirthInfo(const UserData& player) {
	EffectValueInfo info;
	const auto add = [&](const std::string& name, float share) {
		if (share > 0)
			info.detailInfoList.push_back(Format(Locale::Text("{0} 효과 {1} 증가"), name, Plus(share)));
	};
	const RebirthFactors factors = RebirthManager::GetFactors(player);
	// The region is a multiplier, so 1 is taken off to get its share; the other parts are shares
	// already.
	add(Util::GetStageModeTitle(player.userSaveData.currentStageMode), factors.region - 1);
	add(Locale::Text("천사의 축복"), factors.blessing);
	if (factors.bonus > 0)
		info.detailInfoList.push_back(
		    Format("{0}: {1}", Locale::Text("랜덤 환생 점수 보너스 스테이지 효과"), Plus(factors.bonus)));
	AddLine(info, "길드 레벨 효과 {0} 증가", factors.guild);
	SetTitle(info, "{0}에서 환생 시 환생 포인트 획득량 {1} 증가", player, factors.Sum() - 1);
	return info;
}

// Its highest value stands only below it.
EffectValueInfo GetArtifactInfo(const UserArtifactInfo& artifact) {
	EffectValueInfo info;
	info.title = artifact.GetFullDescript(false);
	// Cuts from the last bracket on. Without a bracket rfind gives npos, the largest size, and min
	// then keeps the whole text.
	info.title.resize(std::min(info.title.rfind('('), info.title.size()));
	info.heading = info.title;
	info.detailInfoList = {artifact.GetFullDescriptWithName()};
	info.isStat = true;
	return info;
}

} // namespace

std::vector<EffectValueInfo> Util::GetAppliedEffects(UserData& player) {
	std::vector<EffectValueInfo> infos{GetGoldInfo(player), GetRebirthInfo(player)};
	std::erase_if(infos, [](const EffectValueInfo& info) { return info.title.empty(); });
	for (const UserArtifactInfo* artifact : player.Get<UserArtifactData>().GetAllocatedArtifactListForEffectList())
		infos.push_back(GetArtifactInfo(*artifact));
	return infos;
}
