/*
 * Tests the purchase of random boxes from the request to the mails that bring the items. The
 * fixture's Buy begins a purchase, lets a test change something while the request is open, then
 * has the link answer and returns the final outcome. The tests compare honor points, items and
 * mails, which pile up within one test.
 */
#include "shop/random_boxes.h"

#include "data/mail_data.h"
#include "shop/store_data.h"
#include "tests/data/test_link.h"
#include "tests/data/test_player.h"

using enum eStoreItemID;
using enum eOutcome;
using Fate = TestLink::Fate;

namespace {

struct Boxes : PlayerTest {
	eOutcome Buy(eStoreItemID product, int32_t count, Fate fate = Fate::Answered) {
		StoreInfo& box = *player.Get<StoreData>().GetStoreInfo(product);
		box.UpdateInfo();
		// Emptied first, so that a purchase whose callback does not run cannot show the items of
		// the one before.
		items.clear();
		const Outcome begun = RandomBoxes::Buy(player, box, count, [&](const Outcome& outcome, const auto& given) {
			told = outcome.kind;
			items = given;
		});
		// Buy has two ways to fail. A refusal at once comes back in begun, and the link must not
		// answer then; a later one comes through the callback into told.
		if (!begun)
			return begun.kind;
		if (meanwhile)
			meanwhile();
		link.Answer(fate);
		return told;
	}
	// The rewards of all mails, and how many mails that makes.
	std::vector<AssetInfoClass> Mailed() {
		std::vector<AssetInfoClass> all;
		for (const MailInfo* mail : player.Get<MailData>().GetSortedMailList())
			all.insert(all.end(), mail->assetList.begin(), mail->assetList.end());
		return all;
	}
	size_t Mails() { return player.Get<MailData>().GetSortedMailList().size(); }

	TestLink link;
	int64_t& honor = Asset(eAssetType::HonorPoint);
	eOutcome told = NotNow;
	std::vector<ItemInfo> items;
	std::function<void()> meanwhile;
};

} // namespace

TEST_F(Boxes, TheirItemsComeThreeInAMail) {
	size_t mails = 0;
	// Three items fill a mail and the last mail may hold fewer: 7 boxes make 3 mails, 100 make 34.
	for (const auto& [count, more] : {std::pair(7, 3), {3, 1}, {1, 1}, {100, 34}}) {
		honor = 1'000'000;
		EXPECT_EQ(Buy(RandomWeaponAS1, count), Done);
		EXPECT_EQ(honor, 1'000'000 - 300 * count);
		EXPECT_EQ(items.size(), size_t(count));
		EXPECT_EQ(Mails(), mails += size_t(more));
	}
	EXPECT_EQ(Mailed().size(), 111u);
	for (const ItemInfo& item : items)
		EXPECT_TRUE(item.IsWeapon() && item.itemQuality >= eItemQuality::A);
}

TEST_F(Boxes, ThePlayerGetsAllOrPaysNothing) {
	honor = 900;
	EXPECT_EQ(Buy(RandomWeaponAS1, 4), NotEnoughAsset);
	EXPECT_EQ(Buy(RandomWeaponAS1, 0), NotOffered);
	EXPECT_EQ(Buy(RandomWeaponAS1, 101), NotOffered);
	EXPECT_EQ(Buy(RandomWeaponB, 1), NotOffered) << "it is free";
	EXPECT_EQ(Buy(HonorResetTicket, 1), NotOffered) << "it is no box";
	EXPECT_EQ(Buy(RandomWeaponAS1, 3, Fate::Lost), NoNetwork);
	link.refuses = true;
	EXPECT_EQ(Buy(RandomWeaponAS1, 3), NoNetwork);
	link.refuses = false;
	EXPECT_EQ(honor, 900);
	// Runs between request and answer. 899 is one point short of 900, so the balance must be
	// tested again when the answer arrives.
	meanwhile = [&] { honor = 899; };
	EXPECT_EQ(Buy(RandomWeaponAS1, 3), NotEnoughAsset) << "it was spent until the answer came";
	EXPECT_EQ(honor, 899);
	EXPECT_EQ(Mails(), 0u);
	EXPECT_TRUE(items.empty());
}
