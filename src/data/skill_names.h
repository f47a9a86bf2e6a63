#pragma once

#include "data/skill_record.h"

#include <string>

namespace Util {

// What a skill of heroes or enemies is called in the game's language.
std::string GetSkillName(eSkillID skill);

} // namespace Util
