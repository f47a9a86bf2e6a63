/*
 * Gives the smithy screens a shared look for grades, item texts and soul amounts.
 */
#include "mining/screens/smithy_look.h"

#include "data/qualities.h"
#include "engine/sprite.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/soul_item_info.h"

// The grade is cast by its number, so both enums must keep their grades in the same order or items
// get the wrong colour.
void Util::SetGradeLight(Sprite& stage, Sprite& rays, Sprite& glow, eVillageItemQuality quality) {
	const auto tier = eCardQuality(quality); // both scales have the same colours
	stage.SetName(GetQualityPicture("stage", tier));
	rays.SetName(GetQualityPicture("beams", tier));
	glow.SetName(GetQualityPicture("glow", tier));
}

// The caller supplies the finished stats text, which becomes the last of three lines.
std::string Util::GetSoulItemText(const SoulItemInfo& item, const std::string& stats) {
	return Format("{0}({1})\r\n{2}\r\n{3}", item.GetItemName(), Format(Locale::Text("{0} 레벨"), item.level),
	              item.GetItemQualityNameBBCode(), stats);
}

std::string Util::GetLitres(int64_t soul) {
	return ExtensionMethods::ToNumberFormat(soul) + "ℓ";
}
