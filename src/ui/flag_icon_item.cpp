#include "ui/flag_icon_item.h"

#include <algorithm>
#include <cctype>
#include <utility>

void FlagIconItem::Init(PoolingObjectInfo* pooled, std::string code, bool isSelected) {
	poi = pooled;
	lang = std::move(code);
	SetSelect(isSelected);
	closeContainer->SetActive(lang.empty());
	label->SetText(lang);
	std::string country = lang;
	std::ranges::transform(country, country.begin(), [](char letter) { return char(std::tolower(uint8_t(letter))); });
	icon->Set("flags", std::move(country));
}

void FlagIconItem::OnClick_Select() {
	selected(lang);
}

void FlagIconItem::DoDestroy() {
	selected.DisconnectAll();
	if (poi)
		std::exchange(poi, nullptr)->DoReturn();
}
