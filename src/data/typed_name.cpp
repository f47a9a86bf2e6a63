/*
 * Cleans a typed name in place and stops at the first rule it breaks, so one notice is given at a
 * time.
 */
#include "data/typed_name.h"

#include "foundation/locale.h"
#include "foundation/names.h"

#include <algorithm>

Outcome CheckTypedName(std::string& name, const NameRules& rules) {
	const auto refuse = [](const char* notice) { return Outcome(eOutcome::NotOffered, Locale::Text(notice)); };
	name.resize(std::min(name.find_first_of("\r\n"), name.size()));
	// The blanks are gone from the caller's text even though the name is refused.
	if (std::erase(name, ' ') > 0)
		return refuse(rules.blanks);
	if (Util::CheckingSpecialText(name))
		return refuse(rules.signs);
	const int32_t width = Util::GetPrintedWidth(name);
	if (width < rules.narrowest)
		return refuse(rules.tooShort);
	return width > rules.widest ? refuse(rules.tooLong) : eOutcome::Done;
}
