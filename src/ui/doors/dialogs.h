#pragma once

#include "ui/doors/door.h"

enum class eAssetType : int32_t;
class ItemInfo;

// A text, then the texts of the buttons; empty ones mean "OK" and "Cancel". The last one lets the second button shine.
DOOR(SimpleOK, void(std::string))
DOOR(SimpleLongOK, void(std::string))
DOOR(SimpleConfirm, void(std::string), void(std::string, std::string), void(std::string, std::string, std::string),
     void(std::string, std::string, std::string, bool recommendsCancel))
// The third text names the answer in the preferences.
DOOR(SimpleConfirmToday, void(std::string, std::string, std::string))
DOOR(SimpleConfirmOnce, void(std::string, std::string, std::string))

// Title, question, "no" and "yes". The price has been paid when it confirms, or is just there for whoever pays later.
DOOR(NeedAssetQuestion, void(eAssetType, int64_t amount, std::string, std::string, std::string, std::string),
     void(eAssetType, int64_t amount, std::string, std::string, std::string, std::string, bool paysLater))
DOOR(NotEnoughAssetConfirm, void(eAssetType, int64_t amount, bool offersMore))
DOOR(NotEnoughItemConfirm, void(const ItemInfo&, int64_t amount))
DOOR(AssetInfoWindow, void(eAssetType))
