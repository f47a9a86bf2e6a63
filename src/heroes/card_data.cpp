/*
 * Builds a player's cards, finds them by id, promotes them, and writes and reads their counts. The
 * constructors fill cardList from the heroes or the miners, and Read then lays the saved counts
 * over those cards. GetCard relies on PlaceOf, a binary search, so the list must stay sorted by
 * id.
 */
#include "heroes/card_data.h"

#include "data/user_data.h"
#include "heroes/user_character_data.h"

#include <algorithm>

namespace {

const RegisterPart<HeroCardData> heroCards(15);
const RegisterPart<MinerCardData> minerCards(17);

} // namespace

CardData& CardData::Of(const UserData& player, eCardType cardType) {
	if (cardType == eCardType::Hero)
		return player.Get<HeroCardData>();
	return player.Get<MinerCardData>();
}

// Each card refers to its hero instead of copying him, so the heroes must outlive the cards and
// stay where they are in memory.
HeroCardData::HeroCardData(UserData& owner) : CardData(owner, eCardType::Hero) {
	for (UserCharacterInfo* hero : owner.Get<UserCharacterData>().GetAllHeroList())
		cardList.push_back(std::make_unique<HeroCardInfo>(*this, *hero));
}

MinerCardData::MinerCardData(UserData& owner) : CardData(owner, eCardType::Miner) {
	Miners* const miners = owner.Find<Miners>();
	for (const EnumNames::Entry& miner : NamesOf(eMinerID{}).Entries())
		if (miners && eMinerID(miner.value) != eMinerID::Max)
			cardList.push_back(std::make_unique<MinerCardInfo>(*this, miners->GetMinerState(eMinerID(miner.value))));
}

// Both lists are in the order of their ids.
size_t CardData::PlaceOf(int32_t id) const {
	// Where the id is missing, this is the place of the next higher one, or the size of the list.
	// The caller has to check both, as GetCard does.
	return size_t(std::ranges::lower_bound(cardList, id, {}, [](const auto& card) { return card->id; }) -
	              cardList.begin());
}

iCardInfo* CardData::GetCard(int32_t id) const {
	const size_t place = PlaceOf(id);
	return place < cardList.size() && cardList[place]->id == id ? cardList[place].get() : nullptr;
}

int32_t HeroCardData::GetHaveCardCount(eUnitID hero) const {
	const iCardInfo* const card = GetCard(int32_t(hero));
	return card ? card->c : 0;
}

void HeroCardData::ConsumeCard(eUnitID hero, int32_t count) {
	if (iCardInfo* card = GetCard(int32_t(hero)))
		card->ConsumeCount(count);
}

bool CardData::CanPromote() const {
	return std::ranges::any_of(cardList, [](const auto& card) { return card->CanPromote(); });
}

std::vector<CardPromoteInfo> CardData::GetCardToPromoteList() {
	std::vector<CardPromoteInfo> promoted;
	for (const std::unique_ptr<iCardInfo>& card : cardList)
		if (const int32_t grades = card->DoPromote(std::numeric_limits<int32_t>::max()))
			promoted.push_back({card.get(), grades});
	// One save covers all promotions, and there is none when no card rose.
	if (!promoted.empty())
		owner.Save(SaveNeed::High);
	return promoted;
}

std::string CardData::Write() {
	if (cardList.empty())
		return {};
	CardDataClass data{recallCount, {}};
	// WasHeld stays true after the last copy is spent, so that a count of 0 can reach the save
	// too.
	for (const std::unique_ptr<iCardInfo>& card : cardList)
		if (card->WasHeld() && Changed(EntryKey(card->id, int32_t(card->q)), card->c))
			data.cardDataList.push_back(*card);
	return Util::Serialize(data);
}

void CardData::Read(const std::string& text) {
	CardDataClass data = Util::Deserialize<CardDataClass>(text).value();
	// The count starts at 1 in a new object, and IncreaseCount adds to what is there.
	recallCount = 0;
	IncreaseCount(data.recallCount);
	TakeEntries<0, 1>(std::move(data.cardDataList), [this](const CardInfoClass& saved) {
		// A saved card with an unknown id or another tier is passed over, but its key is still
		// returned. SetCount replaces the number and, unlike IncreaseCount, doesn't mark the hero
		// or miner as purchased.
		if (iCardInfo* card = GetCard(saved.id); card && card->q == saved.q)
			card->SetCount(saved.c);
		return EntryKey(saved.id, int32_t(saved.q));
	});
}
