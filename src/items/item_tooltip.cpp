/*
 * Builds the texts that describe an item: the full tooltip, the short content and stat texts, the
 * one-line auction summary and the look of an item given as a reward. Small helpers each make one
 * part and return an empty string when the item has nothing to show there. The parts bring their
 * own line breaks: KindOf and LevelOf end with one, while SocketOf, EnchantmentOf and
 * DescriptionOf begin with one. The public functions can therefore join them directly, but a
 * changed break in one helper shifts every text that uses it.
 */
#include "items/item_tooltip.h"

#include "data/data_manager.h"
#include "data/job_names.h"
#include "data/qualities.h"
#include "data/reward_look.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "items/ability_texts.h"
#include "items/inventory_manager.h"
#include "items/item_abilities.h"
#include "items/item_info.h"
#include "items/item_names.h"
#include "items/item_rewards.h"
#include "items/soul_item_info.h"
#include "items/stat_data.h"
#include "items/stat_names.h"
#include "items/talisman_slots.h"

#include <algorithm>

using ExtensionMethods::ToNumberFormat;
using Util::GetStatName;

namespace {

constexpr const char* newLine = "\r\n";

std::string Mark(const char* text) {
	// The no-break space keeps the star on the same line as the first word when the text wraps.
	return "*\u00A0" + Locale::Text(text);
}

// Of what sort it is: the colour of a talisman's slot, or the place on a hero and the material.
std::string KindOf(const ItemInfo& item) {
	if (item.IsTalisman()) {
		const std::string color = Format("{0}: {1}\r\n", Locale::Text("부적 슬롯 색상"),
		                                 Util::GetTalismanColorTypeTextWithColor(item.GetTalismanColor()));
		// Max means that no single job is required, so the extra line appears only for talismans
		// tied to one job.
		const eUnitJob job = Util::GetTalismanExclusiveJob(item.itemSpecialAbility);
		return job == eUnitJob::Max ? color : color + Format(Locale::Text("{0} 전용"), Util::GetJobName(job)) + newLine;
	}
	// Weapons and armour add their own type after a dash. Other items show the place alone, and if
	// that is empty no stray line break is left behind.
	const std::string place = Util::GetEquipmentTypeString(item.row->equipmentType);
	if (item.IsWeapon())
		return place + '-' + Util::GetWeaponString(item.row->weaponType) + newLine;
	if (item.IsArmor())
		return place + '-' + Util::GetArmorTypeString(item.row->armorType) + newLine;
	return place.empty() ? place : place + newLine;
}

std::string LevelOf(const ItemInfo& item) {
	const int32_t level = item.GetTotalReinforceLevel(true);
	// An item that was never reinforced gets no line at all instead of one saying +0.
	if (level == 0)
		return {};
	return Format("{0}: +{1}{2}\r\n", Locale::Text("강화 레벨"), level, Util::GetPlusReinforceLevelText(item));
}

// How well a gem's stat was rolled. Where there is room, the rating stands beside the highest one.
std::string RatingOf(const ItemInfo& jewel, eStatType stat, const char* highest) {
	// With a rating text of 7 and "/10" as highest this reads "(등급: 7/10)". The bracketed code
	// sets the colour and [-] ends it.
	return Format(" [9F9F9F]({0}: {1}{2})[-]", Locale::Text("등급"), jewel.GetStatRatingString(stat), highest);
}

std::string NameOf(const ItemInfo& item, eStatType stat) {
	return item.IsJewel() || item.IsRune() ? Util::GetStatNameInDetail(stat) : GetStatName(stat, item.row->itemID);
}

// By kind, the plain line before the percentage.
std::vector<StatAddInfo> InOrder(const ItemInfo& item) {
	// Sorts a copy, as the item's own list has to keep its order. Only the stat type is compared,
	// so a plain line precedes its percentage because it already does in the list, and the stable
	// sort preserves that.
	std::vector<StatAddInfo> lines(item.GetStatAddList().begin(), item.GetStatAddList().end());
	std::ranges::stable_sort(lines, {}, &StatAddInfo::statType);
	return lines;
}

std::string StatOf(const ItemInfo& item, const StatAddInfo& line, const char* highest = "") {
	const auto& [longValue, floatValue, stat, calc] = line;
	// A plain value takes its text from StatData, and jewels add their rating to it.
	if (calc == eStatValueCalcType::Value)
		return Format("{0}: {1}{2}", NameOf(item, stat), StatData::GetStatString(stat, item, calc, true, true),
		              item.IsJewel() ? RatingOf(item, stat, highest) : "");
	const std::string name = GetStatName(stat, item.row->itemID);
	// A talisman's amount comes from the item and not from the line. Haste is shown without the
	// plus sign.
	if (item.IsTalisman())
		return Format("{0}: [00FF00]{1}{2}[-]", name, stat == eStatType::Haste ? "" : "+",
		              Util::GetStatValueInDetail(stat, item.GetTalismanFloatValue(), false));
	const int64_t percent = item.GetStatLongValue(stat, calc);
	// Works out what the percentage adds to the item's own plain value of the same stat: 50% on a
	// value of 200 shows as +50%(+100).
	const int64_t gain =
	    Util::ToLong(float(percent) / 100 * float(item.GetStatLongValue(stat, eStatValueCalcType::Value)));
	return Format("{0}: [00FF00]+{1}%(+{2})[-]", name, percent, ToNumberFormat(gain));
}

// The auction form of StatOf: it leaves out the jewel rating and the computed gain of a
// percentage. Talismans read the same in both.
std::string ShortStatOf(const ItemInfo& item, const StatAddInfo& line) {
	if (item.IsTalisman())
		return StatOf(item, line);
	const eStatType stat = line.statType;
	const eStatValueCalcType calc = line.statValueCalcType;
	return Format("{0}: {1}", NameOf(item, stat),
	              calc == eStatValueCalcType::Value ? StatData::GetStatString(stat, item, calc, true, false)
	                                                : Format("[00FF00]+{0}%[-]", item.GetStatLongValue(stat, calc)));
}

std::string StatsOf(const ItemInfo& item, const char* highest = "") {
	// This item's stats are only settled when it drops, so an explanation takes the place of the
	// stat lines.
	if (item.row->itemID == eItemID::TalisManRandom)
		return Format(
		    "\r\n{0}\r\n\r\n{1}",
		    Locale::Text("드랍 시 귀속 여부가 50% 확률로 설정되며, 능력치가 랜덤으로 결정됩니다. 또한 보스 난이도가 "
		                 "높을수록 더 높은 스텟 능력치를 얻을 수 도 있습니다."),
		    Locale::Text("예) 1레벨 보스가 공격력 룬 드랍 시 랜덤 공격력은 1~50 사이에서 결정, 5레벨 보스 클리어 시 "
		                 "1~100 사이에서 결정"));
	std::string text = item.IsTalisman() ? newLine : "";
	// The first line is recognised by its address and gets no break before it. This needs
	// GetStatAddList to give the same storage on each call.
	for (const StatAddInfo& line : item.GetStatAddList())
		text += (&line == item.GetStatAddList().data() ? "" : newLine) + StatOf(item, line, highest);
	// The random extra of this raid item isn't settled yet, so a placeholder line stands in for
	// the special ability.
	if (item.IsUnsetRaidItem())
		return text + Format("\r\n[00FF00]{0}[-]", Locale::Text("추가 랜덤 속성"));
	const std::string ability = Util::GetItemSpecialAbilityInfo(item);
	return ability.empty() ? text : text + (item.IsTalisman() ? "" : newLine) + ability;
}

std::string HeadOf(const ItemInfo& item) {
	const std::string name = Util::GetItemNameBBCode(item);
	// Stacks and anything that isn't equipment get their name alone; the details below describe
	// one single piece.
	if (item.itemCount != 1 || !item.IsEquipmentItem())
		return name;
	const bool isRandom = item.row->itemID == eItemID::TalisManRandom;
	const std::string binding = !item.IsBindsWhenEquipped() || isRandom
	                                ? ""
	                                : newLine + Locale::Text(item.isBinded ? "귀속 아이템" : "착용 시 귀속됨");
	return name + binding + newLine + (isRandom ? "" : KindOf(item)) + LevelOf(item) + StatsOf(item);
}

std::string SocketOf(const ItemInfo& item, const char* highest = "") {
	if (!item.HasSocketItem())
		return {};
	// The check above must come first, because the socket item is dereferenced here.
	const ItemInfo& jewel = *item.GetSocketItem();
	std::string text = Format("\r\n\r\n{0}: {1}", Locale::Text("소켓"), Util::GetItemNameBBCode(jewel));
	// Values and ratings come from the jewel, but the stat names are looked up with the id of the
	// item that holds it.
	for (const StatAddInfo& line : InOrder(jewel))
		text += Format("\r\n{0}: {1}{2}", GetStatName(line.statType, item.row->itemID),
		               StatData::GetStatString(line.statType, jewel, line.statValueCalcType, true, true),
		               RatingOf(jewel, line.statType, highest));
	return text;
}

std::string EnchantmentOf(const ItemInfo& item) {
	if (!item.IsWeapon() || item.itemAbility == eItemAbility::None)
		return {};
	// The colour text opens a tag that the [-] after the name closes, so the description below
	// keeps the normal colour.
	return Format("\r\n\r\n{0}: {1}{2}[-]\r\n{3}", Locale::Text("마법 부여"),
	              Util::GetItemAbilityColor(item.itemAbility), Util::GetItemAbilityName(item.itemAbility),
	              Util::GetItemAbilityDesc(item.itemAbility));
}

int64_t OwnedCount(const ItemInfo& item) {
	const UserData* const player = DataManager::Instance().userData.get();
	// Without loaded user data the count is zero, so a tooltip can be built before there is a
	// player.
	return player ? player->Get<InventoryManager>().GetItemCount(item) : 0;
}

std::string DescriptionOf(const ItemInfo& item) {
	const std::string tooltip = item.GetTooltip();
	if (tooltip.empty())
		return {};
	// Only materials tell how many the player owns; other items show just their description.
	if (!item.IsMaterial())
		return newLine + tooltip;
	return Format("\r\n{0}\r\n\r\n{1}: {2}", tooltip, Locale::Text("보유 갯수"),
	              Format(Locale::Text("{0}개"), OwnedCount(item)));
}

// -- rewards

RewardLook ShowItem(const AssetInfoClass& reward) {
	// A reward that can't be turned into an item gets an empty look.
	const std::optional<ItemInfo> item = Util::ToItem(reward);
	if (!item)
		return {};
	// Equipment counts as at least one piece, so an amount of 0 still reads as 1. Other items show
	// the amount as it is.
	const std::string amount = item->IsEquipmentItem()
	                               ? Format(Locale::Text("{0}개"), std::max<int64_t>(reward.amount, 1))
	                               : Format("x{0}", reward.amount);
	RewardLook look{Util::GetAtlas(*item),       Util::GetSprite(*item),
	                Util::GetItemName(*item),    amount,
	                Util::GetItemToolTip(*item), item->IsJewel() ? item->GetStatAllRatingString() : ""};
	look.frame = Util::GetQualityPicture("quality", item->itemQuality);
	return look;
}

// Constructing this object at start-up is what ties ShowItem to item rewards. ShowItem is local to
// this file and isn't called by name, so removing the object would cut it off.
const RegisterLook look(eAssetType::Item, &ShowItem);

} // namespace

std::string Util::GetItemToolTip(const ItemInfo& item) {
	const std::string head = HeadOf(item), socket = SocketOf(item), enchantment = EnchantmentOf(item);
	// Items from raids or bosses name their source and put the enchantment before the socket. For
	// the rest, a filled socket replaces the description and the enchantment comes last.
	if (item.row->lootWhere != eLootWhere::All)
		return Format("{0}\r\n[sub]{1}[/sub]{2}{3}", head,
		              Mark(item.IsRaidItem() ? "레이드 클리어 보상" : "보스전 클리어 보상"), enchantment, socket);
	return head + (socket.empty() ? DescriptionOf(item) : socket) + enchantment;
}

std::string Util::GetItemToolTip(const SoulItemInfo& item) {
	return Format("{0}\r\n{1}{2}[-]\r\n{3}\r\n{4}", item.GetItemName(), GetItemQualityColorCode(item.itemQuality),
	              Format(Locale::Text("{0} 등급"), GetItemQualityName(item.itemQuality)),
	              Format(Locale::Text("{0} 레벨"), item.level), item.GetStatInfo());
}

std::string Util::GetItemContent(const ItemInfo& item) {
	const std::string type = Format("{0}: {1}", Locale::Text("아이템 유형"), GetItemTypeString(item));
	const std::string quality = Format(Locale::Text("아이템 품질 등급: {0} 등급"), GetItemQualityBBCode(item));
	// Materials show type and quality. Other items that aren't equipment show the type, followed
	// by their use in brackets if they have one.
	if (!item.IsEquipmentItem()) {
		const std::string use = GetConsumeTypeString(item);
		return item.IsMaterial() ? type + newLine + quality : use.empty() ? type : Format("{0}({1})", type, use);
	}
	std::string text =
	    (item.IsHeroEquipmentItem() ? "" : type + newLine) + KindOf(item) + quality + newLine + LevelOf(item);
	// Hero equipment ends here with its battle power, so the lines on binding below concern only
	// the remaining equipment. There, a bound item is shown as barred from auction and an unbound
	// one as allowed.
	if (item.IsHeroEquipmentItem())
		return text + Format(Locale::Text("전투력: {0}"), ToNumberFormat(item.GetItemBattlePower()));
	if (item.IsBindsWhenEquipped())
		text += Locale::Text(item.isBinded ? "귀속 아이템" : "착용 시 귀속됨") + newLine +
		        Locale::Text(item.isBinded ? "경매 불가" : "경매 가능");
	return text;
}

std::string Util::GetItemStatInfo(const ItemInfo& item) {
	if (!item.IsEquipmentItem())
		return item.GetTooltip();
	const std::string text = StatsOf(item, "/10") + EnchantmentOf(item) + SocketOf(item, "/10");
	// Some parts begin with line breaks, which would leave blank lines at the top. If nothing but
	// breaks is found the search gives npos, and the min turns that into the text's length, since
	// substr throws on a start beyond the end.
	return text.substr(std::min(text.find_first_not_of("\r\n"), text.size()));
}

std::string Util::GetAuctionItemStats(const ItemInfo& item) {
	std::string text = item.IsTalisman() ? GetItemSpecialAbilityInfo(item) : "";
	for (const StatAddInfo& line : InOrder(item))
		text += (text.empty() ? "" : ", ") + ShortStatOf(item, line);
	return text;
}
