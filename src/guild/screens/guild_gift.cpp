/*
 * Divides a heap of jewels among the player and the members he picks, and holds a switch for gifts
 * to the guild. The first page offers the heaps; choosing one leads to ShowMembers, which notes
 * its jewels and turns to the second page. Each change of a toggle there works out share again,
 * and OnClick_Send uses that number for the others. The player's own share is not in the request:
 * it comes to him as a mail after the server has answered.
 */
#include "data/mail_data.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "engine/window.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/screens/guild_choice.h"
#include "guild/user_guild_data.h"
#include "shop/store_data.h"
#include "ui/busy_indicator.h"
#include "ui/doors/guild.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/toast.h"

#include <algorithm>
#include <ranges>

// A heap of jewels for the own guild. No shop offers any yet, so nothing opens these windows.

namespace {

// The position here is the place that GuildGiftItem and ShowMembers are given.
constexpr int32_t packages[] = {500, 1'500, 3'500, 8'000, 20'000};

// One key for each server and member, so equal member numbers on two servers do not share a
// remembered choice.
std::string GetChoiceKey(const GuildUserInfo& member) {
	return "GuildGift" + Util::GetServerKey() + std::to_string(member.userNo);
}

} // namespace

// One heap.
class GuildGiftItem : public Component {
public:
	void Init(size_t place) {
		const std::string jewels = Locale::Text("보석");
		// Places count from 0, pictures and titles from 1: place 2 is shown with shop_gem_3 and
		// holds 3,500 jewels.
		icon->SetName(Format("shop_gem_{0}", place + 1));
		title->SetText(Format("{0} {1}", jewels, place + 1));
		desc->SetText(
		    Format("{0}: {1} {2}", Locale::Text("구매량"), jewels, ExtensionMethods::ToNumberFormat(packages[place])));
	}
	void OnClick_Select() { chosen(); }
	Signal<> chosen;
	void Forget() { chosen.DisconnectAll(); }

private:
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> desc;
	BIND(GuildGiftItem, icon, title, desc)
	HANDLERS(GuildGiftItem, OnClick_Select)
};

// The player chooses a heap, then who shares it with him.
class GuildGift : public Window {
public:
	void Made() override { selectAll->changed.Connect(this, &GuildGift::SetAll); }
	void Show() { SetShow(0); }
	void ShowMembers(size_t place) {
		// Has to be set before UpdateMemberGiftInfo, which divides it.
		jewels = packages[place];
		amount->SetText(ExtensionMethods::ToNumberFormat(jewels));
		selectAll->Set(false);
		const UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
		SafeList<GuildUserInfo> people = guild.guildMemerList;
		const auto isMe = [](const GuildUserInfo& member) { return Util::IsMe(member.userServer, member.userNo); };
		// Brings the player to the top and keeps the others in their order.
		std::ranges::stable_partition(people, isMe);
		memberList.Show(memberGrid.Get(), people, [&](GuildChoiceItem& item, const GuildUserInfo& member) {
			const bool me = isMe(member);
			item.Forget();
			// The player is always on and not free to change, so he counts as a sharer. The others
			// start as they were at the last sending.
			item.Init(member, me || Preferences::GetInt(GetChoiceKey(member)) == 1, !me);
			// Connected after Init, with the old listeners already gone, so putting the toggle
			// into its first state starts no calculation on a list that is still being filled.
			item.GetToggle().changed.Connect(this, [this](bool) { UpdateMemberGiftInfo(); });
		});
		UpdateMemberGiftInfo();
		SetShow(1);
	}

	void OnClick_Back() { SetShow(0); }
	void OnClick_Send() {
		RequestSendGuildGiftClass request;
		for (size_t i = 0; i < memberList.size(); i++) {
			const GuildChoiceItem& item = memberList[i];
			// Skips the player both for the request and for the remembered choices.
			if (Util::IsMe(item.GetKey()))
				continue;
			if (item.IsOn())
				request.sendGuildGiftList.push_back({item.GetKey().no, eAssetType::Jewel, share});
			// Remembers those left out as well as those chosen, and does so before the server has
			// answered.
			Preferences::SetInt(GetChoiceKey(item.GetInfo()), item.IsOn());
		}
		// Keeps the share as it was sent; the member itself could change before the reply comes.
		const auto take = [this, own = share](const ReplyUnread* reply) {
			LoadingIndicatorManager::Instance().SetShow(false);
			MessageBoxManager::Instance().Close(eMessageBoxType::GuildGift);
			if (!reply)
				return Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
			UserData& player = MyPlayer();
			Util::SendMail(player, Format("{0}({1})", Locale::Text("선물"), player.userSaveData.nickName),
			               {{eAssetType::Jewel, own}});
			player.Save(SaveNeed::High);
		};
		LoadingIndicatorManager::Instance().SetShow(true);
		if (!Requests::Send(this, request, take))
			take(nullptr);
	}

private:
	void SetShow(size_t page) {
		for (size_t i = 0; i < content.size(); i++)
			content[i]->SetActive(i == page);
		info->SetText(Locale::Text(page == 0 ? "선물을 선택해주세요." : "선물할 길드원을 선택해주세요."));
		// The second page needs no filling here, as ShowMembers has done it before turning to it.
		if (page > 0)
			return;
		const auto places = std::views::iota(size_t(0), std::size(packages));
		giftList.Show(giftGrid.Get(), places, [this](GuildGiftItem& item, size_t place) {
			item.Forget();
			item.Init(place);
			item.chosen.Connect(this, [this, place] { ShowMembers(place); });
		});
	}

	void SetAll(bool on) {
		// The player's own toggle is passed over, so switching everybody off still leaves him his
		// share.
		for (size_t i = 0; i < memberList.size(); i++)
			if (!Util::IsMe(memberList[i].GetKey()))
				memberList[i].GetToggle().Set(on);
		UpdateMemberGiftInfo();
	}

	// Nobody gets less than another, so the last jewels are rounded up.
	void UpdateMemberGiftInfo() {
		int32_t sharers = 0;
		for (size_t i = 0; i < memberList.size(); i++)
			sharers += memberList[i].IsOn();
		// Adding sharers - 1 before the division rounds up: 500 jewels among 3 are 502 / 3 = 167
		// each, 501 in all. The max keeps an empty choice from dividing by zero.
		share = (jewels + sharers - 1) / std::max(sharers, 1);
		for (size_t i = 0; i < memberList.size(); i++)
			memberList[i].SetText(Format("{0}: {1}", Locale::Text("보석"),
			                             ExtensionMethods::ToNumberFormat(memberList[i].IsOn() ? share : 0)));
	}

	std::vector<Ref<Node>> content; // by page
	Ref<Label> info;
	Ref<Label> amount;
	Ref<Toggle> selectAll;
	Ref<Node> giftGrid;
	Ref<Node> memberGrid;
	BIND(GuildGift, content, info, amount, selectAll, giftGrid, memberGrid)
	HANDLERS(GuildGift, OnClick_Back, OnClick_Send)

	CellList<GuildGiftItem> giftList{"GuildGiftItem"};
	GuildChoices memberList{"GuildChoiceItem"};
	int32_t jewels = 0;
	int32_t share = 0;
};

// Whether the guild gets something when the player buys.
class SettingSendGuildGift : public Window {
public:
	// Any stored number but 0 counts as on; OnClick_OK writes 1 or 0. The store entry passed in is
	// not looked at, so the sample can hand over an empty one.
	void Show(Ref<StoreInfo>) { toggle->Set(ServerPrefabData::GetInt("GuildGift") != 0); }
	void OnClick_OK() {
		ServerPrefabData::SetInt("GuildGift", toggle->IsOn());
		OnClick_Confirm();
	}

private:
	Ref<Toggle> toggle;
	BIND(SettingSendGuildGift, toggle)
	HANDLERS(SettingSendGuildGift, OnClick_OK)
};

static const auto gift = WindowOf<GuildGift>(eMessageBoxType::GuildGift);
static const bool members = Motifs::Add("GuildGiftMembers", [](int) {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildGift);
	// Jumps to the second page with the heap at place 3, the one of 8,000 jewels.
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<GuildGift>()->ShowMembers(3);
});
static const auto setting = WindowOf<SettingSendGuildGift>(Open::SettingSendGuildGift).Sample([] {
	Open::SettingSendGuildGift(nullptr, Ref<StoreInfo>());
});
