#pragma once

#include "engine/panel.h"
#include "engine/task.h"
#include "items/screens/talisman_slot.h"
#include "ui/doors/social.h"
#include "ui/hero_stage.h"
#include "ui/star_row.h"

// A hero with all that he wears around him, and what that makes of him. Layouts use it as "CharacterInfoItem".
class CharacterInfoItem : public Component {
public:
	void SetHero(UserCharacterInfo& shown, eUserInfoType type = eUserInfoType::Normal);
	// His equipment, or his talismans.
	void SetInvenMode(bool showTalismans);
	// The hero alone, without what he wears.
	void HideAll();
	// After a change of the hero.
	void UpdateInfo();
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	// The item that he wears there, if any.
	Node* GetWorn(eEquipSlotType slot) const;

	bool changesTalismans = false; // beside the bag
	// What he wears was tapped. While nobody listens it is explained.
	Signal<ItemInfo&> itemClicked;

	void OnClick_ClassInfo();
	void OnClick_AppliedEffectInfo();

	void Made() override;
	void Hidden() override;

private:
	void ShowItems();
	Task<> FlyIn(Ref<Node> gear);
	void ShowPower(int64_t power);
	Task<> CountPower(int64_t from, int64_t to);

	Ref<HeroStage> heroStage;
	Ref<Label> heroName;
	Ref<StarRow> stars;
	Ref<Sprite> classSprite;
	Ref<Label> battlePowerValue;
	std::vector<Ref<Label>> statType;
	std::vector<Ref<Label>> statValue;
	Ref<ScrollView> stats;
	Ref<Node> inventoryContainer;
	std::vector<Ref<Item>> itemSlot; // by `eEquipSlotType`
	Ref<Node> talismanContainer;
	std::vector<Ref<TalismanSlot>> talismanSlots;
	BIND(CharacterInfoItem, heroStage, heroName, stars, classSprite, battlePowerValue, statType, statValue, stats,
	     inventoryContainer, itemSlot, talismanContainer, talismanSlots)
	HANDLERS(CharacterInfoItem, OnClick_ClassInfo, OnClick_AppliedEffectInfo)

	Ref<UserCharacterInfo> hero;
	eUserInfoType userInfoType = eUserInfoType::Normal;
	int64_t shownPower = 0;
	bool isNew = false; // here, and has brought all that he wears
	Task<> counting;
};
