/*
 * Checks what other code may expect of windows: which arguments the functions that open them
 * accept, and which manners their entries declare. The first part is settled by static_assert, so
 * a signature that becomes too loose or too strict stops the build. The second looks entries up at
 * run time and compares one manner at a time. Neither part opens a window or needs a running game.
 */
#include "data/asset_record.h"
#include "items/item_info.h"
#include "ui/doors/auction.h"
#include "ui/doors/battle.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/guide.h"
#include "ui/doors/guild.h"
#include "ui/doors/heroes.h"
#include "ui/doors/items.h"
#include "ui/doors/mining.h"
#include "ui/doors/modes.h"
#include "ui/doors/rebirth.h"
#include "ui/doors/shop.h"
#include "ui/doors/social.h"
#include "ui/window_entry.h"

#include <gtest/gtest.h>

namespace {

// True if a door can be called with a null caller followed by the given types. Nothing is called.
template<class Door, class... Given>
constexpr bool Takes = std::is_invocable_v<Door, std::nullptr_t, Given...>;

} // namespace

TEST(Door, RefusesWhatItsWindowDoesNotTake) {
	static_assert(Takes<decltype(Open::SkillInfo), Ref<SkillData>, bool>);
	static_assert(!Takes<decltype(Open::SkillInfo), Ref<SkillData>>);
	// An ordinary bool parameter would silently accept an int, so the door has to refuse the
	// conversion itself.
	static_assert(!Takes<decltype(Open::SkillInfo), Ref<SkillData>, int>, "a number is no yes");
	static_assert(!Takes<decltype(Open::SkillInfo), Ref<UserCharacterInfo>, bool>);
	static_assert(Takes<decltype(Open::NotEnoughAssetConfirm), eAssetType, int, bool>);
	static_assert(!Takes<decltype(Open::NotEnoughAssetConfirm), int, int, bool>);
	static_assert(Takes<decltype(Open::GuildDetailInfo), int32_t>);
	// The same holds for narrowing: an int64_t would otherwise lose its upper half on the way to
	// int32_t.
	static_assert(!Takes<decltype(Open::GuildDetailInfo), int64_t>, "a number would be cut");
	static_assert(Takes<decltype(Open::ItemShop)> && Takes<decltype(Open::ItemShop), const ItemInfo&, int64_t>);
	static_assert(!Takes<decltype(Open::SimpleOK)>);
}

// What others rely on, also for windows that are still to come.
TEST(Window, HasTheMannersThatItsNeighboursExpect) {
	using enum eMessageBoxType;
	// Takes a pointer to a member of WindowManners, so one helper serves all the manners. A type
	// without an entry passes, which allows a window to be listed before it exists; one with an
	// entry must match.
	const auto expect = [](std::initializer_list<eMessageBoxType> types, auto member, auto wanted) {
		for (const eMessageBoxType type : types) {
			const WindowEntry* const entry = WindowEntry::Find(type);
			EXPECT_TRUE(!entry || entry->manners.*member == wanted) << EnumName(type);
		}
	};
	expect({SimpleConfirm}, &WindowManners::backKey, BackKey::Leaves);
	expect({AuctionAgreement, RapidAccessAlert, SyncToServer, SingleItemForEquip, SelectItemForEquip,
	        SelectMultiItemForEquipResult, SearchGuildBattleProgress, MacroConfirm, AttendanceReward, WorldMapDungeon},
	       &WindowManners::backKey, BackKey::Waits);
	expect({RebirthWorldMap}, &WindowManners::fadesIn, true);
	expect({DPSDetailLog}, &WindowManners::keepsPause, true);
	expect({ArtifactBook}, &WindowManners::takesSwipes, true);
	expect({AutoBattleResult, SettingDeviceChange, AccountList, SimpleOK, WorldMapScroll, AttendanceReward},
	       &WindowManners::hidesAssets, true);
	expect({AllHeroList, Notice, SearchGuild, GuildBattleFormation}, &WindowManners::hidesNews, true);
	expect({SyncToServer, Notice, Setting, SettingContact, SettingUserInfo, SettingNicknamePay, SettingUserIcon,
	        CreateGuild, SearchGuildBattleProgress},
	       &WindowManners::undisturbed, true);
}
