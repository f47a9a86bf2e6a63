/*
 * Fills a cell from its code; an empty one turns on closeContainer.
 */
#include "ui/flag_icon_item.h"

#include "foundation/names.h"

void FlagIconItem::Init(std::string code, bool isSelected) {
	lang = std::move(code);
	SetSelect(isSelected);
	closeContainer->SetActive(lang.empty());
	label->SetText(lang);
	icon->Set("flags", Util::GetFlag(lang));
}
