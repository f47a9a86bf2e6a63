/*
 * Gives the three sprites of the stage the pictures that belong to one grade.
 */
#include "items/screens/item_light.h"

#include "data/qualities.h"

void ItemLight::Show(eItemQuality quality) {
	stage->SetName(Util::GetQualityPicture("stage", quality));
	rays->SetName(Util::GetQualityPicture("beams", quality));
	glow->SetName(Util::GetQualityPicture("glow", quality));
}
