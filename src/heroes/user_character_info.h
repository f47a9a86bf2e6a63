#pragma once

#include "data/outcome.h"
#include "engine/ref.h"
#include "heroes/hero_record.h"
#include "items/item_info.h"
#include "items/stat_data.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

class SkillData;
class UserData;

// Where a soul item went that had been forged for a slot. Each can raise the ceiling of what is forged next.
ENUM(eWhereRequestToSell, EquippedItemSell, ManualSell, AutoSell, MultiSell)

// One of the heroes of a player, whether owned or not. Its tier and job follow from its id, its stats from all that it
// has and wears; nothing is kept but what a save holds.
class UserCharacterInfo : public Object, public HeroState, public ItemWearer, public StatOwner {
public:
	using ItemPlace = std::unique_ptr<ItemInfo>;

	// A hero without an owner is a preview.
	explicit UserCharacterInfo(eUnitID unitID, UserData* owner = nullptr);
	~UserCharacterInfo() override;

	const Ref<UserData> userData;
	const eUnitJob unitJob;
	const eCardQuality quality;

	// Of whom the hero is in a guild battle, which fills these.
	std::string userNickname;
	int32_t userNo = 0;
	bool isMyHero = false;

	eUnitJob GetJob() const { return unitJob; }
	int32_t GetQualityGrade() const { return int32_t(quality) + 1; }
	// Whether it belongs to the player on this device.
	bool IsMine() const;
	// The same hero of two players has two keys.
	std::string GetHeroKey() const;
	std::string GetHeroName() const;
	std::string GetAtlas() const { return "heroIcon"; }
	std::string GetPortrait() const;
	std::string GetAniName() const;

	// -- Owning. Whoever holds a card of the hero owns it too.

	bool IsPurchased() const;
	void SetPurchased(bool owned);
	int32_t GetHaveCardCount() const;

	// -- Formations; -1 is the one that the owner uses.

	eUnitPosition GetUnitPosition(int32_t formation) const;
	bool IsInFormation(int32_t formation) const { return GetUnitPosition(formation) != eUnitPosition::None; }

	// -- Levels. Silver buys the one kind, rebirth points the other; both have caps that rise in steps.

	void IncreaseGrade(int32_t grades);

	int32_t GetLimitSilverMaxLevel(int32_t moreSteps = 0) const;
	int64_t GetAmountForLevelUp(int32_t levels) const;
	Outcome BuyLevels(int32_t levels);
	// Without a price. A hero in battle gains the health.
	void DoLevelUp(int32_t levels);
	void ResetLevel() { silverLevel = 1; }

	int32_t GetLimitReinforceMaxLevel(int32_t moreSteps = 0) const;
	int64_t GetAmountHonorForReinforce(int32_t levels) const;
	// What the reinforce level has cost.
	int64_t GetTotalAmountHonorForRefund() const;
	Outcome BuyReinforceLevels(int32_t levels);
	void IncreaseReinforceLevel(int32_t levels);
	void ResetReinforceLevel() { reinforceLevel = 0; }

	// The next step of a cap costs gold and cards of a hero of the same job. The highest tiers have no cards, and so
	// there is a last cap.
	bool IsLastSilverMaxLevel() const;
	bool IsLastReinforceMaxLevel() const;
	eCardQuality GetNeedCardQualityForMaxSilverLevelUp() const;
	int32_t GetNeedCardCountForUpgradeSilverMaxLevel() const;
	int32_t GetHaveCardCountForMaxSilverLevelUp() const;
	int64_t GetNeedGoldAmountForMaxSilverLevelUp() const;
	Outcome BuySilverMaxLevel();
	eCardQuality GetNeedCardQualityForMaxReinforceLevelUp() const;
	int32_t GetNeedCardCountForUpgradeReinforceMaxLevel() const;
	int32_t GetHaveCardCountForMaxReinforceLevelUp() const;
	int64_t GetNeedGoldAmountForMaxReinforceLevelUp() const;
	Outcome BuyReinforceMaxLevel();

	static constexpr int64_t GetAmountForPurchase() { return 100; }

	// What the default stats are made of, by `eStatType`. Every hero is made with the best of its job and tier.
	void SetBaseStatGrade(const std::array<int32_t, 14>& grades);
	static constexpr int64_t GetAmountForMaxStat() { return 1900; } // jewels
	bool HasMaxStat() const;
	Outcome BuyMaxStat();

	// What the promotion to this grade gives.
	std::string GetPromotionStatInfo(int32_t ofGrade) const;

	// -- Equipment. One of the two sets is worn, with its talismans, and only that one counts.

	void SetActiveSlotIndex(int32_t set);
	std::span<const ItemPlace> GetCharacterItemList() const { return characterItemList[size_t(activeSlotIndex)]; }
	ItemInfo* GetItem(eEquipSlotType slot) const override { return GetCharacterItemList()[size_t(slot)].get(); }
	bool CanEquipmentItem(const ItemInfo& item) const override;
	// Of two rings the second goes to the free place.
	eEquipSlotType GetEquipmentSlotType(const ItemInfo& item) const;
	// Gives back what the player has in hand now: the item that was there, or this one when it does not fit.
	[[nodiscard]] std::optional<ItemInfo> EquipItem(ItemInfo item, eEquipSlotType slot);
	[[nodiscard]] std::optional<ItemInfo> UnEquipItem(eEquipSlotType slot);

	// -- Talismans. A slot takes those of its colour, and some slots open with the promotion.

	std::span<const ItemPlace> GetActiveSlotTalismanItemList() const {
		return talismanItemList[size_t(activeSlotIndex)];
	}
	int32_t GetTalismanSlotCount() const;
	// The colours of the open slots.
	std::span<const eTalismanColorType> GetTalismanSlotList() const;
	bool CanEquipmentTalismanItem(const ItemInfo& item) const override;
	bool CanEquipmentTalismanItem(const ItemInfo& item, int32_t slot) const;
	// -1 when no free slot has its colour.
	int32_t GetEquipableTalismanSlot(const ItemInfo& item) const;
	// Into the first free slot of its colour, or into this one.
	bool EquipTalismanItem(ItemInfo item) { return EquipTalismanItem(item, GetEquipableTalismanSlot(item)); }
	bool EquipTalismanItem(ItemInfo item, int32_t slot);
	[[nodiscard]] std::optional<ItemInfo> UnEquipTalisman(int32_t slot);
	// New colours for the worn set. Its talismans are gone.
	void ResetTalismanSlots();

	// -- Soul items

	// Nothing for an empty slot.
	const SoulItemInfoClass* GetSoulItem(eSoulItemEquipSlotType slot) const;
	// Replaces what is there.
	void EquipSoulItem(const SoulItemInfoClass& item, eSoulItemEquipSlotType slot);
	// The smithy forges up to this level. The highest quality has no ceiling.
	int32_t GetEquippedSoulItemSlotMaxLevel(eSoulItemEquipSlotType slot, eVillageItemQuality quality) const;
	void UpdateMaxItemLevel(const SoulItemInfoClass& item, eSoulItemEquipSlotType slot, eWhereRequestToSell where);

	// -- Special abilities of what is worn

	int32_t GetItemSpecialAbilityPercentage(eItemSpecialAbility ability) const;
	float GetItemSpecialAbilityRate(eItemSpecialAbility ability) const;
	// The health that a hit gives back.
	float GetTotalItemRestoreHealAbilityValueRate() const;
	int32_t GetPlusReinforceLevel(eEquipSlotType slot) const override;

	// -- Stats. Rates are in per cent where the name says so, else fractions.

	int64_t GetTotalStatLongValue(eStatType stat) const;
	float GetTotalStatFloatValuePercent(eStatType stat) const;
	float GetTotalStatFloatValue(eStatType stat) const { return GetTotalStatFloatValuePercent(stat) * 0.01f; }
	int64_t GetTotalBattlePower() const;

	// What they are made of: first the parts, then what raises their sum, then the rates of the whole.
	int64_t GetDefaultStatLongValue(eStatType stat) const;
	int64_t GetEquipItemStatLongValue(eStatType stat) const;
	int64_t GetSoulItemStatLongValue(eStatType stat) const { return soulLongValue[size_t(stat)]; }
	int64_t GetRuneStatLongValue(eStatType stat) const;
	float GetGradePower() const { return GetGradePower(grade); }
	float GetGradePower(int32_t ofGrade) const;
	float GetGuildBonusEffectRate(eStatType stat) const;
	float GetWeaponAbilityValue() const;
	float GetArtifactStatRate(eStatType stat) const;
	float GetItemSpecialAbilityValueRate(eStatType stat) const;

	float GetDefaultStatFloatValue(eStatType stat) const { return defaultStat[size_t(stat)]; }
	float GetEquipItemStatFloatValue(eStatType stat) const; // in per cent, like the next two
	float GetSoulItemStatFloatValue(eStatType stat) const { return soulFloatValue[size_t(stat)]; }
	float GetRuneStatFloatValue(eStatType stat) const;
	float GetTopRankerStatFloatValue(eStatType stat) const;

	int64_t GetStatLongValue(eStatType stat, eCharacterStatType share) const override;
	float GetStatFloatValue(eStatType stat, eCharacterStatType share) const override;
	float GetStatCapBonus(eStatType stat) const override;

	// What it gives to the higher heroes of its job, and what it gets from the lower ones.
	float GetAbsorbRate() const;
	void UpdateTotalAbsorbRate();
	// What a higher hero of this tier gets from this one, as a text.
	std::string GetAbsorbIncreaseStatInfo(eCardQuality absorber) const;

	// -- Skills. The job has five; they open with the promotion.

	std::vector<std::unique_ptr<SkillData>> skillDataList;
	std::span<const std::unique_ptr<SkillData>> GetSkillList() const;
	// As windows list them: first the passive of the job, then those that are open, or all.
	std::vector<SkillData*> GetDisplaySkillList(bool all);
	void ResetAllSkill();
	// The gold that their levels have cost.
	int64_t GetRefundAmountGoldForSkill() const;

	// -- For saves and other players

	UserCharacterInfoClass ToRecord() const;
	// Takes what the record holds, as far as it makes sense. Returns how many items this client does not know.
	int32_t FromRecord(const UserCharacterInfoClass& record);
	// Completes what an older client left open, once the player's other parts are there.
	void Repair();

private:
	// Tells a unit in battle that the gear changed.
	template<class Change>
	void ChangeGear(Change change);
	// An item that this client does not know leaves its place free, and the save holds it until the place is needed.
	struct UnknownItem {
		const ItemPlace* place;
		ItemInfoClass record;
	};

	// Also what the save still holds for the place makes room.
	std::optional<ItemInfo> Replace(ItemPlace& place, std::optional<ItemInfo> item);
	bool HasTalismanColors() const { return talismanSlots[0] != std::array<eTalismanColorType, 6>{}; }
	// Nothing for the highest quality, and for one that does not exist.
	int32_t* FindMaxLevel(eSoulItemEquipSlotType slot, int32_t quality);
	void UpdateSoulStats();
	// Everything that is worn and counts, equipment first.
	template<class Use>
	void EachWorn(Use use) const;

	std::array<int32_t, 14> baseStatGrade{};
	std::array<float, 14> defaultStat{};
	std::array<std::array<ItemPlace, 10>, 2> characterItemList; // by set and `eEquipSlotType`
	std::array<std::array<ItemPlace, 6>, 2> talismanItemList;
	std::vector<UnknownItem> unknownItems;
	std::unique_ptr<SkillData> passiveSkill; // made when it is first shown
	// Of all soul items together, worked out when a slot changes.
	std::array<int64_t, 14> soulLongValue{};
	std::array<float, 14> soulFloatValue{};
};
