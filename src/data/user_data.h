#pragma once

#include "data/save_bundle.h"
#include "data/user_save_data.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

enum class eItemQuality : int32_t;
enum class eStatType : int32_t;
template<class... Args>
class Signal;

// What a save that a rule asks for may wait for, besides the save period.
enum class SaveNeed {
	Low,   // the end of a pause and of a system popup
	Usual, // the end of a system popup
	High
};

// The root of one player's model. It owns the player's parts without knowing them: features bring theirs by
// `RegisterPart`, and whoever needs one asks for it, or for an interface that it implements. What several features ask
// of the player's save record stands here too.
class UserData : public Object {
public:
	// With all parts and never loaded: the local player's at first, or that of a simulated player.
	UserData();
	// Another player's, as a received bundle shows it.
	explicit UserData(const SaveDataClass& received);
	~UserData() override;

	UserSaveData userSaveData;

	template<class T>
	T& Get() const {
		T* part = Find<T>();
		if (!part)
			throw std::logic_error("this player's model lacks a part");
		return *part;
	}
	// Nothing when no feature brought the part, or other players' models lack it.
	template<class T>
	T* Find() const {
		static const size_t number = NextNumber();
		if (number >= found.size())
			found.resize(number + 1);
		if (!found[number].searched) {
			for (const Part& part : parts)
				if (T* match = dynamic_cast<T*>(part.part.get()); match && !found[number].part)
					found[number].part = match;
			found[number].searched = complete;
		}
		return static_cast<T*>(found[number].part);
	}

	// Whether it is the player on this device. Only that one is saved, and only of that one `PlayerSignals` tell. Rules
	// that save and tell need not ask:
	//
	//     owner.Save();
	//     owner.Tell(&PlayerSignals::questCounted, eQuestID::Rebirth, 1);
	bool IsMyData() const;
	void Save(SaveNeed need = SaveNeed::Usual) const;
	// For what must not be done offline. Others than the local player need no network.
	bool HasNetwork() const;
	template<class Signals, class... Args>
	void Tell(Signal<Args...> Signals::*signal, std::type_identity_t<Args>... values) const {
		if (IsMyData())
			(Signals::Current().*signal)(values...);
	}

	// -- What the player holds. Amounts stay between 0 and their limit.

	int64_t GetAssetAmount(eAssetType type) const;
	bool IsEnoughAsset(eAssetType type, int64_t amount) const { return GetAssetAmount(type) >= amount; }
	// A negative amount takes what is there, however little: only for a price that is due already. `from` tells the log
	// of jewels why, and `plusAmount` the notice how much of the gain is a bonus.
	void IncreaseAsset(eAssetType type, int64_t amount, std::string_view from = {}, int64_t plusAmount = 0);
	// Pays all or nothing, and tells which. Hand nothing out before it did.
	[[nodiscard]] bool ConsumeAsset(eAssetType type, int64_t amount, std::string_view from = {});
	// How many tickets the player can have; the shop raises it.
	void SetMaxDungeonTicket(int32_t count);
	void SetMaxPvPTicket(int32_t count);

	// -- How far the player has come, by region. Where none is named, it is the one being played.

	int32_t GetCurrentStage(eStageMode region) const { return userSaveData.cs.at(size_t(region)); }
	int32_t GetCurrentMaxStage(eStageMode region) const { return userSaveData.ms.at(size_t(region)); }
	int32_t GetRealMaxStage(eStageMode region) const { return userSaveData.rs.at(size_t(region)); }
	void SetClearedStageLevel(int32_t stage);
	// For a rebirth; what was reached ever stays.
	void ResetMaxStageLevel() { userSaveData.ms = {}; }

	// What a rebirth brings; the factor 0 stands for that of the region.
	int64_t GetAmountRebirthPoint(int32_t clearedStage, float factor = 0) const;
	int64_t GetAmountJewelForDoubleRebirthPoint() const;

	// -- Drops, as fractions

	float GetItemDropRate(eStageMode region) const;
	static float GetMaterialDropRate(int32_t stage);
	// One draw decides the quality: it is the highest whose rate lies above the draw.
	float GetItemDropQualityRate(eItemQuality quality, int32_t stage) const;

	// -- What the next row or column costs in jewels

	int64_t GetAmountForExpandInventorySlot() const;
	int64_t GetAmountForExpandRuneSlot() const;
	int64_t GetAmountForExpandArtifactSlot() const;

	// -- Boosts by the hour

	static constexpr int64_t GetJewelAmountForAutoLevelUp(int32_t hours) { return int64_t(hours) * 20; }
	static constexpr int64_t GetGoldAmountForAutoExtract(int32_t hours) { return int64_t(hours) * 15000; }
	// The server counts the hours; the game itself never asks for them.
	void IncreaseAutoLevelUpHour(int32_t hours);
	void IncreaseAutoExtractHour(int32_t hours);

	// -- For the profile

	std::string GetPortrait() const;
	std::string GetBadgeIcon() const;
	std::string GetBadgeName() const;
	std::string GetTotalBattleRecord() const;
	int32_t GetElapsedCreateDay() const;
	bool IsNewbie() const { return GetElapsedCreateDay() < 7; }

	// What the place in the world's stage ranking adds to a stat, and to the cap of one.
	float GetTopRankerPlusFloatValue(eStatType stat) const;
	float GetTopRankerPlusMaxFloatValue(eStatType stat) const;

	// -- Loading and saving

	// Fills all parts from a bundle. Throws when the save record cannot be read.
	void JsonToData(const SaveDataClass& bundle);
	// The bundle of what the server lacks. Its number tells later what of it the server has.
	SaveDataClass ToBundle(int64_t bundle);
	void SetSavedData(int64_t bundle);
	void SetFailedData(int64_t bundle);

	// Whether a part writes nothing in this run, because its loaded text made no sense.
	bool HasUnreadableParts() const;

	void Update();

private:
	struct Part {
		int key;
		std::unique_ptr<UserPart> part;
		SavePart* saved; // the same, when it is saved
	};
	struct Found {
		void* part = nullptr;
		bool searched = false;
	};

	static size_t NextNumber();
	void MakeParts(bool received);
	// An error in one part stops no other.
	void Each(const char* what, void (UserPart::*step)());

	std::vector<Part> parts;
	mutable std::vector<Found> found; // by the number of the type that was asked for
	bool complete = false;
};

// Adds a part to every model. One line in the feature's source does it:
//
//     static const RegisterPart<UserRuneInventoryData> part(3, PartOwners::Everybody);
enum class PartOwners { LocalPlayer, Everybody };

struct PartEntry {
	static constexpr int notSaved = -1;

	PartEntry(const char* name, int key, bool saved, PartOwners owners, std::unique_ptr<UserPart> (*make)(UserData&));
	~PartEntry();

	const std::string_view name; // gives those that are not saved an order that no linker changes
	const int key;               // in the bundle
	const bool saved;            // else the key only gives the part its place
	const PartOwners owners;
	std::unique_ptr<UserPart> (*const make)(UserData&);
};

template<class T>
struct RegisterPart : PartEntry {
	explicit RegisterPart(int key = notSaved, PartOwners owners = PartOwners::LocalPlayer)
	    : PartEntry(typeid(T).name(), key, key != notSaved && std::is_base_of_v<SavePart, T>, owners,
	                [](UserData& owner) -> std::unique_ptr<UserPart> { return std::make_unique<T>(owner); }) {}
};
