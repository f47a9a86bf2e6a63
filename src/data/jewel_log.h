#pragma once

#include "data/asset_record.h"
#include "data/save_part.h"

#include <string>

ENUM(eRecordAssetType, Increase, Consume)

// One change of the player's jewels.
struct RecordAssetInfoClass {
	eRecordAssetType recordAssetType = eRecordAssetType::Increase;
	std::string from;
	eAssetType assetType = eAssetType::Jewel;
	int64_t holding = 0; // before the change
	int64_t changeAmount = 0;
	std::string time;
	FIELDS(RecordAssetInfoClass, recordAssetType, from, assetType, holding, changeAmount, time)
};

// Tells the server where the player's jewels come from and go to.
class RecordAssetLogData : public SavePart {
public:
	using SavePart::SavePart;

	void AddItem(const RecordAssetInfoClass& entry) { AddToLog(entry); }

protected:
	std::string Write() override { return LogEntries(); }
	void Read(const std::string&) override {}
};
