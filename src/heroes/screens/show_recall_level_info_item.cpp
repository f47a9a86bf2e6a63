#include "heroes/screens/show_recall_level_info_item.h"

#include "data/name_table.h"
#include "data/qualities.h"
#include "heroes/card_data.h"

void ShowRecallLevelInfoItem::Init(const RecallProbabilityInfo& info) {
	// Both scales have the same seven tiers.
	Init(eVillageItemQuality(info.quality), info.GetProbabilityText());
}

void ShowRecallLevelInfoItem::Init(eVillageItemQuality quality, std::string chance) {
	// The colours of texts, made lighter for the coloured wood.
	static constexpr const char* colors[] = {"F4F0FF", "80E45C", "5CA6FF", "C474FF", "FF6A50", "6ADEFF", "FFD24C"};
	const Color color = Color::FromHex(TextIn(colors, quality));
	const auto tier = eCardQuality(quality);
	ground->SetName(Util::GetQualityPicture("row", tier));
	light->SetName(Util::GetQualityPicture("glow", tier));
	qualityIcon->color = color;
	title->SetText(Util::GetItemQualityName(quality));
	title->SetColor(color);
	probability->SetText(std::move(chance));
}
