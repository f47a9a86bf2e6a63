#pragma once

#include <functional>

class UserCharacterInfo;

namespace Util {

// Changes what a hero wears. His unit in battle hears how his health changes by it.
void ChangeGear(UserCharacterInfo& hero, const std::function<void()>& change);

} // namespace Util
