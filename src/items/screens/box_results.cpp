/*
 * Holds the windows that show what boxes gave, along with sample items to show them with. The
 * first three just display items they are handed. The last one does more: it runs a progress bar
 * that halts halfway until the server answers, and then mails the item and saves the player. Its
 * bar and the reply meet in `reached`, which the reply sets and the bar reads on every frame.
 */
#include "items/screens/box_results.h"

#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/random_items.h"
#include "net/shared_requests.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/motifs.h"
#include "ui/one_by_one.h"
#include "ui/open_box_effect.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"

namespace {

// What a box can give, the better half in front.
std::vector<ItemInfo> MakeSample(int32_t count) {
	// The seed is fixed, so the samples do not change from run to run. The first item and every
	// third after it are S, the rest A.
	Random random(11);
	std::vector<ItemInfo> items;
	for (int32_t i = 0; i < count; i++)
		items.push_back(ItemData::GetRandomWeapon(random, i % 3 == 0 ? eItemQuality::S : eItemQuality::A));
	return items;
}

std::vector<ItemInfo> MakeMaterials() {
	std::vector<ItemInfo> items;
	for (const eItemID id : {eItemID::Metal, eItemID::Fabric, eItemID::Panel, eItemID::Essence})
		for (const eItemQuality quality : {eItemQuality::B, eItemQuality::A}) {
			items.emplace_back(id, quality);
			// The new item is already counted in the size, so the amounts run 19, 26, 33 and so on
			// up to 68 for the eighth.
			items.back().itemCount = 12 + 7 * int32_t(items.size());
		}
	return items;
}

void ShowBox(int) {
	Open::RandomBoxOpen(nullptr, MakeSample(1)[0], true);
	Game::Current().Run(2);
}

const auto randomBoxOpen =
    WindowOf<RandomBoxOpen>(Open::RandomBoxOpen).Manners({.hidesNews = true, .undisturbed = true}).Sample([] {
	    Open::RandomBoxOpen(nullptr, MakeSample(1)[0], true);
    });
const bool opened = Motifs::Add("RandomBoxOpenAtItsEnd", &ShowBox);
const auto purchasedRandomItemList = WindowOf<PurchasedRandomItemList>(Open::PurchasedRandomItemList).Sample([] {
	Open::PurchasedRandomItemList(nullptr, MakeSample(37));
});
const auto randomMaterialBoxOpen = WindowOf<RandomMaterialBoxOpen>(Open::RandomMaterialBoxOpen).Sample([] {
	Open::RandomMaterialBoxOpen(nullptr, MakeMaterials());
});
const auto showResultItem = WindowOf<ShowResultItem>(Open::ShowResultItem).Manners({.undisturbed = true}).Sample([] {
	Open::ShowResultItem(nullptr, MakeSample(1)[0]);
});

} // namespace

// -- one box

void RandomBoxOpen::Show(const ItemInfo& item, bool byMail) {
	closeButton->SetActive(false);
	openedBox->Open(item);
	ok->SetText(Locale::Text(byMail ? "메일로 받기" : "확인"));
	// A call left from an earlier opening would bring the close button too soon for this one.
	Cancel(this, &RandomBoxOpen::ShowClose);
	Call(this, 1, &RandomBoxOpen::ShowClose);
}

void RandomBoxOpen::ShowClose() {
	closeButton->SetActive(true);
}

void RandomBoxOpen::OnClick_Get() {
	OnClick_Confirm();
}

void RandomBoxOpen::OnClick_Close() {
	// Tied to the button's visibility, so a request to close that comes another way has to wait as
	// well.
	if (closeButton->ActiveSelf())
		Window::OnClick_Close();
}

// -- many boxes

static void ShowOneByOne(CellList<Item>& list, Node& grid, const std::vector<ItemInfo>& items) {
	OpenBoxEffect::Instance().ShowEffect(eOpenBoxEffectType::Effect1);
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	std::vector<Ref<Node>> cells;
	list.Show(&grid, items, [&](Item& cell, const ItemInfo& item) {
		// The cell gets a copy, since the list is const.
		cell.SetItem(ItemInfo(item));
		cells.emplace_back(cell.GetNode());
	});
	OneByOne::Play(grid, cells, 0.05f);
}

void PurchasedRandomItemList::Show(const std::vector<ItemInfo>& items) {
	ShowOneByOne(itemList, *grid, items);
	scrollView->ToStart();
}

// -- materials

void RandomMaterialBoxOpen::Show(const std::vector<ItemInfo>& items) {
	ShowOneByOne(itemList, *grid, items);
}

// -- an item behind a check

void ShowResultItem::Show(const ItemInfo& shown) {
	item = shown;
	openedBox->SetClosed();
	progress->SetActive(true);
	result->SetActive(false);
	reached = false;
	// An earlier run is stopped before a new one starts, so that two cannot both reach ShowResult
	// and mail an item.
	making.Stop();
	making = Make();
}

Task<> ShowResultItem::Make() {
	constexpr float length = 2;
	bool asked = false;
	// The time runs freely to 1 of 2 seconds, then stands still until `reached` is set, and runs
	// on for the second half.
	for (float time = 0; time < length;) {
		progress->SetValue(time / length);
		// The exchange makes the request go out once, on the first frame that stands still. If it
		// cannot be sent, that counts as a failed reply at once.
		if (reached || time < length / 2)
			time += FrameTime();
		else if (!std::exchange(asked, true) &&
		         !Requests::Send(this, RequestJustCheckConnect(), &ShowResultItem::TakeReply))
			TakeReply(nullptr);
		co_await NextFrame();
	}
	ShowResult();
}

void ShowResultItem::TakeReply(const ReplyUnread* reply) {
	// A reply can come after the window has closed or the bar has ended, and then changes nothing.
	if (!Active() || making.Done())
		return;
	reached = reply;
	if (reached)
		return;
	// Without a connection the bar would wait without end, so it is stopped; OnResult closes the
	// window after the message, and nothing has been mailed.
	making.Stop();
	Open::SimpleOK(this, Toast::GetMessage(eToastMessage::NeedToConnect));
}

void ShowResultItem::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	if (type == eMessageBoxType::SimpleOK)
		OnClick_Cancel();
}

void ShowResultItem::ShowResult() {
	progress->SetActive(false);
	result->SetActive(true);
	openedBox->Open(*item);
	// The item is mailed as soon as it is shown, not when a button is pressed, and saved right
	// after.
	Util::MailItems(MyPlayer(), Util::GetItemName(*item), {&*item, 1});
	MyPlayer().Save();
}

// While it is being made there is nothing to leave yet.
void ShowResultItem::OnClick_Close() {
	if (result->ActiveSelf())
		Window::OnClick_Close();
}
