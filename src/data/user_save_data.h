#pragma once

#include "data/save_part.h"
#include "data/user_save_record.h"

// The player's save record with its rules: boosts run out, tickets refill.
class UserSaveData : public SavePart, public UserSaveDataOrgClass {
public:
	using SavePart::SavePart;

protected:
	std::string Write() override;
	void Read(const std::string& text) override;
};
