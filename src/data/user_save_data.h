#pragma once

#include "data/asset_record.h"
#include "data/save_part.h"
#include "data/user_save_record.h"

// The player's save record with its rules: boosts run out and tickets refill, also while the player is away.
class UserSaveData : public SavePart, public UserSaveDataOrgClass {
public:
	using SavePart::SavePart;

	// When the run before this one saved for the last time; the offline reward counts from it.
	std::string loadedSaveTime;

	void Update() override;

	// -- Boosts. Time for one that has ended, but was not cleared yet, counts from its old end.

	void AddSpeedTime(int64_t sec) { AddTime(finishSpeedTime, sec); }
	void AddAutoLevelUpTime(int64_t sec) { AddTime(finishAutoLevelUpTime, sec); }
	void AddAutoExtractTime(int64_t sec) { AddTime(finishAutoExtractTime, sec); }
	void AddGoldBuffTime(int64_t sec) { AddTime(finishGoldBuffTime, sec); }

	// These clear a boost that has ended. The speed boost is over at 0 s left, the others a second later.
	bool IsRemainSpeedTime() { return IsRemain(finishSpeedTime, 1); }
	bool IsRemainAutoLevelUpTime() { return IsRemain(finishAutoLevelUpTime, 0); }
	bool IsRemainAutoExtractTime() { return IsRemain(finishAutoExtractTime, 0); }
	bool IsRemainGoldBuffTime() { return IsRemain(finishGoldBuffTime, 0); }

	int64_t GetRemainSecForSpeed() const { return GetRemainSec(finishSpeedTime); }
	int64_t GetRemainSecForAutoLevelUp() const { return GetRemainSec(finishAutoLevelUpTime); }
	int64_t GetRemainSecForAutoExtract() const { return GetRemainSec(finishAutoExtractTime); }
	int64_t GetRemainSecForGoldBuff() const { return GetRemainSec(finishGoldBuffTime); }

	// The largest unit alone; the long form counts in minutes.
	std::string GetRemainTimeForSpeed(bool shortInfo) const;
	std::string GetRemainTimeForAutoLevelUp(bool shortInfo) const;
	std::string GetRemainTimeForAutoExtract(bool shortInfo) const;
	std::string GetRemainTimeForGoldBuff(bool shortInfo) const;

	// -- Tickets. One comes each half hour until the player holds the most.

	int32_t GetMaxTicketCount(eAssetType type) const;
	bool IsTicketFull(eAssetType type) const;
	// Gives what has come since the last time.
	void UpdateTicket(eAssetType type);
	// The begun period counts from now.
	void ResetTicketCreateTime(eAssetType type) { TicketCreateTime(type).clear(); }
	float GetProgressToCreateTicket(eAssetType type);
	std::string GetRemainTimeToCreateTicket(eAssetType type);
	static std::string GetTimeToCreateTicketTimeInfo();

	// -- Matches against others

	void UpdateMyPvPInfo();
	int32_t GetWinRate() const; // in per cent
	eRankGrade GetRankGrade(ePvPType type) const { return OfType(myPvPInfo.grade, type); }
	int32_t GetRanking(ePvPType type) const { return OfType(myPvPInfo.ranking, type); }
	int32_t GetRating(ePvPType type) const { return OfType(myPvPInfo.rating, type); }

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	static void AddTime(std::string& finishTime, int64_t sec);
	static bool IsRemain(std::string& finishTime, int64_t least);
	static int64_t GetRemainSec(const std::string& finishTime);

	std::string& TicketCreateTime(eAssetType type);
	// The seconds of the running period, which begins now when none is running.
	int64_t TicketPeriod(eAssetType type);

	// Some types have no standing.
	template<class List>
	static typename List::value_type OfType(const List& list, ePvPType type) {
		return size_t(type) < list.size() ? list[size_t(type)] : typename List::value_type{};
	}
};
