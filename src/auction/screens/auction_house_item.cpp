/*
 * Fills one row of an auction list from a trade or from a bare item, keeps its time text current
 * and takes the row away when the offer ends or is removed. Both ways of filling go through
 * ShowItem, which clears what an earlier use may have left. A row goes at once or after a short
 * flight; both ways end in Vanish, whose signal lets AuctionRows find out when no active row is
 * left.
 */
#include "auction/screens/auction_house_item.h"

#include "data/qualities.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "ui/doors/auction.h"
#include "ui/doors/social.h"
#include "ui/icons.h"
#include "ui/one_by_one.h"

void AuctionHouseItem::Init(const TradedItem& shown, Kind shownAs) {
	trade = shown;
	kind = shownAs;
	priceContainer->SetActive(true);
	Util::SetAssetIcon(trade->assetType, *currency);
	price->SetText(ExtensionMethods::ToNumberFormat(trade->price));
	const bool isOwn = kind == Kind::Own || kind == Kind::Claim;
	sellerButton->SetActive(!isOwn);
	seller->SetText(trade->nickname);
	ownButton->SetActive(isOwn);
	ownLabel->SetText(Locale::Text(kind == Kind::Claim ? "받기" : "취소"));
	time->SetActive(true);
	ShowItem(trade->item);
	UpdateTime();
}

// With the trade empty, Step and both click handlers do nothing, so a bare item has neither clock
// nor tap.
void AuctionHouseItem::Init(const ItemInfo& shown) {
	trade.reset();
	priceContainer->SetActive(false);
	sellerButton->SetActive(false);
	ownButton->SetActive(false);
	time->SetActive(false);
	ShowItem(shown);
}

void AuctionHouseItem::ShowItem(const ItemInfo& item) {
	// A flight still running from the row's last use would otherwise end in Vanish and hide the
	// new content.
	leaving.Stop();
	SetActive(true);
	SetActiveBorder(false);
	ground->SetName(Util::GetQualityPicture("row", item.itemQuality));
	summary->Show(ItemInfo(item));
}

void AuctionHouseItem::Forget() {
	clicked.DisconnectAll();
	gone.DisconnectAll();
	trade.reset();
}

void AuctionHouseItem::Step() {
	if (FrameNumber() % 60 == 0 && trade)
		UpdateTime();
}

void AuctionHouseItem::UpdateTime() {
	// Sales show how long ago they were; the other kinds count down and vanish with less than one
	// second left.
	if (kind == Kind::Sale || kind == Kind::Deal)
		time->SetText(Util::GetRecentlyTime(trade->time));
	else if (Util::GetDiffSec(trade->time, Util::Now()) < 1)
		Vanish();
	else
		time->SetText(trade->isHidden ? Locale::Text("경매 대기 중") : Util::GetTimeLeft(trade->time));
}

void AuctionHouseItem::HideItem() {
	if (leaving.Done())
		leaving = FlyOut();
}

Task<> AuctionHouseItem::FlyOut() {
	constexpr float flight = 0.25f;
	const Vector3 place = GetNode()->Position();
	// One row width to the right: a row 300 wide at x = 20 flies to x = 320.
	const Vector3 beside(place.x + Get<Widget>()->Width(), place.y);
	Tween::Run(*GetNode(), Tween::What::Place, place, beside, flight);
	co_await Seconds(flight);
	Vanish();
}

void AuctionHouseItem::Vanish() {
	// Hidden before the signal, because TellEmptied looks for active rows and would otherwise
	// still find this one.
	SetActive(false);
	gone();
}

void AuctionHouseItem::OnClick_Buy() {
	if (trade && leaving.Done())
		clicked(*trade);
}

void AuctionHouseItem::OnClick_Seller() {
	if (!trade)
		return;
	if (kind == Kind::Deal)
		Open::ShowUserInfo(nullptr, trade->trader.no, trade->trader.server, eUserInfoType::Normal);
	else
		Open::AuctionDetailReview(nullptr, trade->trader);
}

// -- all of a list

void AuctionRows::Show(Node& grid, const std::vector<TradedItem>& list, AuctionHouseItem::Kind kind, Object* owner,
                       const std::function<void(const TradedItem&)>& tapped) {
	std::vector<Ref<Node>> nodes;
	rows.Show(&grid, list, [&](AuctionHouseItem& row, const TradedItem& item) {
		// A row that comes back from an earlier Show must lose its old connections, or one tap
		// would call several handlers.
		row.Forget();
		row.Init(item, kind);
		row.clicked.Connect(owner, tapped);
		row.gone.Connect(owner, [this] { TellEmptied(); });
		nodes.emplace_back(row.GetNode());
	});
	OneByOne::Play(grid, std::move(nodes), 0.04f);
}

void AuctionRows::TellEmptied() {
	for (size_t i = 0; i < rows.size(); i++)
		if (rows[i].GetNode()->ActiveSelf())
			return;
	emptied();
}

void AuctionRows::Remove(int64_t no) {
	for (size_t i = 0; i < rows.size(); i++)
		if (const TradedItem* const trade = rows[i].GetTrade(); trade && trade->no == no)
			rows[i].HideItem();
}
