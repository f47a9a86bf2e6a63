#pragma once

#include "data/outcome.h"
#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/window.h"

#include <cstdint>
#include <string>

enum class eTicketType : int32_t;

// Sells tickets for jewels, as many at once as the player likes.
class BuyTickets : public Window {
public:
	void OnClick_Prev() { SetAmount(purchaseAmount - 1); }
	void OnClick_Next() { SetAmount(purchaseAmount + 1); }
	void OnClick_AssetIcon();
	void OnClick_Purchase();

protected:
	struct Offer {
		std::string icon;
		std::string name;
		std::string question;
		int64_t held;
		int64_t cap;
		int32_t most; // for sale at once
		int64_t price;
		std::function<Outcome(int32_t amount)> purchase;
	};
	void ShowOffer(Offer newOffer);

private:
	void SetAmount(int32_t newAmount);

	Ref<Sprite> stage, rays, glow;
	std::vector<Ref<Sprite>> icon;
	Ref<Label> ticketName;
	Ref<Label> question;
	Ref<Label> held;
	Ref<Label> amount;
	Ref<Button> minus;
	Ref<Button> plus;
	Ref<Label> priceTitle;
	Ref<Sprite> priceIcon;
	Ref<Label> price;
	Ref<Button> buttonOK;
	BIND(BuyTickets, stage, rays, glow, icon, ticketName, question, held, amount, minus, plus, priceTitle, priceIcon,
	     price, buttonOK)
	HANDLERS(BuyTickets, OnClick_Prev, OnClick_Next, OnClick_AssetIcon, OnClick_Purchase)

	Offer offer;
	int32_t purchaseAmount = 1;
};

// Those of a raid or boss, and keys for explorations. They may lie above their cap.
class PurchaseTicket : public BuyTickets {
public:
	void Show(eTicketType type);

private:
	BIND(PurchaseTicket)
};

// Those of the dungeons, as many as still fit.
class PurchaseDungeonTicket : public BuyTickets {
public:
	void Show();

private:
	BIND(PurchaseDungeonTicket)
};
