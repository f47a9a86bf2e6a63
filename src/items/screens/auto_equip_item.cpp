/*
 * Shows the better gear found for the hero in OpenGear, lets the player take pieces out, and puts
 * on what is left. The item cells themselves hold the choice: a removed piece leaves its cell
 * empty, and OnClick_Equip reads the cells rather than the list that Show was given. OpenGear must
 * name a hero before the window opens, since both showing and equipping use it.
 */
#include "items/screens/auto_equip_item.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "foundation/locale.h"
#include "heroes/open_gear.h"
#include "heroes/user_character_data.h"
#include "heroes/wardrobe.h"
#include "items/screens/gear_pictures.h"
#include "ui/doors/items.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <algorithm>

static void ShowSample() {
	UserData& player = MyPlayer();
	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetHeadHero();
	OpenGear::Current().hero = &hero;
	Open::AutoEquipItem(nullptr, player.Get<InventoryManager>().GetEquipAbleItemInfoList(hero));
}

static const auto window = WindowOf<AutoEquipItem>(Open::AutoEquipItem).Sample(&ShowSample);

void AutoEquipItem::Made() {
	for (const Ref<Item>& item : itemSlot)
		item->removed.Connect(this, &AutoEquipItem::UpdateButton);
	GuideState::Current().changed.Connect(this, &AutoEquipItem::ShowArrow);
}

void AutoEquipItem::Show(const std::vector<SelectItemInfo>& better) {
	const UserCharacterInfo& hero = *OpenGear::Current().hero;
	heroStage->Show(hero);
	info->SetText("*\u00A0" + Locale::Text("아이템의 전투력이 더 높은 아이템으로 교체됩니다."));
	// All slots are emptied first, so those without a better item show the picture of their kind
	// instead of an item from an earlier opening.
	for (size_t i = 0; i < itemSlot.size(); i++)
		itemSlot[i]->SetEmpty(Util::GetPictureOfSlot(eEquipSlotType(i), hero.GetJob()));
	std::vector<Ref<Node>> shown;
	for (const auto& [item, slot] : better) {
		// The slot's number is the index of its cell; `at` throws if there is no such cell.
		Item& place = *itemSlot.at(size_t(slot));
		place.SetItem(*item);
		place.SetShowRemoveIcon(true);
		shown.emplace_back(place.GetNode()->Parent());
	}
	OneByOne::Play(*heroStage->GetNode(), shown, 0.04f);
	okButton->SetInteractable(true);
	ShowArrow();
}

// Called from Show and on changes of the guide, as either the window or the mission can come
// first.
void AutoEquipItem::ShowArrow() {
	if (Active() && GuideState::Current().currentMission == eMissionID::AutoEquipItem)
		GuideState::Current().arrowAsked(okButton->GetNode());
}

void AutoEquipItem::UpdateButton(Item&) {
	// Goes dark once the last piece is taken out, so an empty choice cannot be confirmed.
	okButton->SetInteractable(std::ranges::any_of(itemSlot, [](const Ref<Item>& item) { return !item->IsEmpty(); }));
}

void AutoEquipItem::OnClick_Equip() {
	std::vector<SelectItemInfo> chosen;
	for (size_t i = 0; i < itemSlot.size(); i++)
		if (ItemInfo* const item = itemSlot[i]->GetItem())
			chosen.push_back({item, eEquipSlotType(i)});
	// The mission has a notice of its own.
	const bool isMission = GuideState::Current().currentMission == eMissionID::AutoEquipItem;
	if (isMission)
		GuideState::Current().arrowAsked(nullptr);
	const bool done = Util::TellOutcome(Wardrobe::Equip(*OpenGear::Current().hero, chosen));
	// The window closes whatever the outcome was; the toast below needs success and no mission.
	OnClick_Confirm();
	if (done && !isMission)
		Toast::Instance().Show(eToastType::NormalMessage, Locale::Text("아이템을 장착 했습니다."));
}
