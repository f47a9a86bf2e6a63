#pragma once

#include "data/unit_kinds.h"
#include "engine/binding.h"
#include "engine/controls.h"

#include <string>

class UserCharacterInfo;
class iCardInfo;

// A hero or miner as a portrait on the colour of his tier, with the badge of his job; a tap on that explains the job.
// Whatever shows a hero holds "parts/HeroFace" and lays its own marks over it.
class HeroFace : public Component {
public:
	void Show(const UserCharacterInfo& hero);
	void Show(const iCardInfo& card);
	void OnClick_Class();

private:
	void Show(eCardQuality tier, eUnitJob newJob, std::string atlas, std::string portrait);

	Ref<Sprite> frameBorder;
	Ref<Sprite> shine;
	Ref<Sprite> itemIcon;
	Ref<Node> classButton;
	Ref<Sprite> classIcon;
	BIND(HeroFace, frameBorder, shine, itemIcon, classButton, classIcon)
	HANDLERS(HeroFace, OnClick_Class)

	eUnitJob job = eUnitJob::Max; // that of miners
};

namespace Util {

// As each cell of a hero shows them. Without a reinforce level there is no number.
void ShowLevels(const UserCharacterInfo& hero, Label& level, Label& reinforce);

} // namespace Util
