/*
 * Lets the player choose a talisman of one colour for a hero. Show gives the list view the
 * talismans that match the hero's job and the colour, and the view's signal closes the window with
 * a yes.
 */
#include "items/screens/select_talisman_item.h"

#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "items/inventory_manager.h"
#include "items/talisman_slots.h"
#include "ui/doors/items.h"

#include <algorithm>

// Uses the colour of the first talisman found in the inventory, so that the list can have
// something to show, or Aqua if there is none.
static void ShowSample() {
	UserData& player = MyPlayer();
	const auto talisman = [](const auto& item) { return item->IsTalisman(); };
	const auto items = player.Get<InventoryManager>().GetItemDataList();
	const auto found = std::ranges::find_if(items, talisman);
	const eTalismanColorType color = found == items.end() ? eTalismanColorType::Aqua : (*found)->GetTalismanColor();
	Open::SelectTalismanItem(nullptr, player.Get<UserCharacterData>().GetHeadHero(), color);
}

static const auto window = WindowOf<SelectTalismanItem>(Open::SelectTalismanItem).Sample(&ShowSample);

void SelectTalismanItem::Made() {
	selectItemListView->chosen.Connect(this, [this] { OnClick_Confirm(); });
}

void SelectTalismanItem::Show(const Ref<UserCharacterInfo>& hero, eTalismanColorType shownColor) {
	const std::string name = Util::GetTalismanColorTypeTextWithColor(shownColor);
	color->SetText(name);
	// The items come from the hero's own user data. The last argument makes the view ask before a
	// talisman is taken.
	selectItemListView->Init(hero->userData->Get<InventoryManager>().GetTalismanItemList(hero->GetJob(), shownColor),
	                         Format(Locale::Text("부적 아이템({0})이 인벤토리에 없습니다."), name), true);
}
