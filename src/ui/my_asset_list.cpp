/*
 * Fills a window with one row for each currency, in the order of a fixed list.
 */
#include "ui/asset_list_item.h"

// All currencies of the player, short and in full.
class MyAssetList : public Window {
public:
	void Show();

private:
	std::vector<Ref<AssetListItem>> assetListItemList;
	BIND(MyAssetList, assetListItemList)
};

static const auto myAssetList = WindowOf<MyAssetList>(eMessageBoxType::MyAssetList);

void MyAssetList::Show() {
	using enum eAssetType;
	// The layout must bind at least eight items, for `at` throws on a shorter list; further ones
	// would stay unfilled.
	static constexpr eAssetType assets[] = {Jewel,         Gold,      Silver,     RebirthPoint,
	                                        DungeonTicket, PvPTicket, HonorPoint, AdSkipTicket};
	for (size_t i = 0; i < std::size(assets); i++)
		assetListItemList.at(i)->Init(assets[i]);
}
