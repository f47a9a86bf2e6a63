#pragma once

#include "engine/files.h"
#include "engine/folders.h"
#include "foundation/record.h"

#include <string>

// What the server's people say and write stands in assets/world/, in Korean and in English.
template<class T>
struct InBothLanguages {
	T Korean;
	T English;
	FIELDS(InBothLanguages, KeysByName(), Korean, English)

	const T& In(bool isKorean) const { return isKorean ? Korean : English; }
};

template<class T>
T ReadTexts(const std::string& file) {
	return Util::Deserialize<T>(Files::Read(Folders::Assets() / "world" / file).value()).value();
}
