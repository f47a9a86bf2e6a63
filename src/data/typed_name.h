#pragma once

#include "data/outcome.h"

#include <cstdint>
#include <string>

// How wide a name that the player types may print, and what he is told of one that cannot be.
struct NameRules {
	int32_t narrowest;
	int32_t widest;
	const char* tooShort;
	const char* tooLong;
	const char* blanks = "공백은 포함될 수 없습니다.";
	const char* signs = "특수 문자는 입력할 수 없습니다.";
};

// Leaves its first line without blanks.
Outcome CheckTypedName(std::string& name, const NameRules& rules);
