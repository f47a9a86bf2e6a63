#include "data/user_save_data.h"

std::string UserSaveData::Write() {
	return Util::Serialize<UserSaveDataOrgClass>(*this);
}

void UserSaveData::Read(const std::string& text) {
	static_cast<UserSaveDataOrgClass&>(*this) = Util::Deserialize<UserSaveDataOrgClass>(text).value();
}
