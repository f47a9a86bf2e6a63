// What every screen uses, for its pictures.

#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "ui/asset_ui.h"
#include "ui/busy_indicator.h"
#include "ui/getting_asset.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <algorithm>

namespace {

// The number that a motif carries is the toast's type here, so one function serves the three toast
// motifs in the table below.
void ShowNotice(int type) {
	Toast::Instance().Show(eToastType(type), eToastMessage::FullInventory);
}

void ShowNews(int) {
	Toast::Instance().ShowEvent(Locale::Text("인터넷 연결을 확인하세요."), 1, 1);
	Game::Current().Run(3);
}

void ShowTooltip(int) {
	AssetUI::Instance().bar->GetAssetItem(eAssetType::HonorPoint)->OnClick_Info();
}

void ShowBusy(int) {
	LoadingIndicatorManager::Instance().SetShowMessage(true, Locale::Text("저장 중.."));
}

void ShowGains(int) {
	UserData& player = MyPlayer();
	player.IncreaseAsset(eAssetType::Gold, 15'300, {}, 2'550);
	player.IncreaseAsset(eAssetType::Jewel, 25);
	player.IncreaseAsset(eAssetType::RebirthPoint, 4);
	player.IncreaseAsset(eAssetType::HonorPoint, 120);
}

void ShowRewards(int count) {
	std::vector<AssetInfoClass> rewards = {{.assetType = eAssetType::Gold, .amount = 1'250'000},
	                                       {.assetType = eAssetType::Jewel, .amount = 300},
	                                       {.assetType = eAssetType::Item, .amount = 1, .itemID = 1, .reinforce = 3},
	                                       {.assetType = eAssetType::HonorPoint, .amount = 1'500},
	                                       {.assetType = eAssetType::Speed, .amount = 7'200},
	                                       {.assetType = eAssetType::PvPTicket, .amount = 5}};
	// Cuts the list from its end: 1 leaves only the gold, 6 keeps everything. A count above six
	// would not fail but append entries with default values.
	rewards.resize(size_t(count));
	GettingAsset::Instance().Show("Pictures", false, rewards);
}

// Boosts, banners and all else that hangs over the battle, at once and above each page.
constexpr const char* pages[] = {"Main",      "PageMine",     "PageRefinery", "PageSmithy", "MenuHero",
                                 "MenuQuest", "MenuArtifact", "MenuPvP",      "MenuStore"};

// `page` indexes `pages` unchecked. Names are looked up when the motif is shown, not when it is
// registered, so motifs that other sources register later are found as well; an unknown name is
// passed over. The page itself comes first, so what hangs over it is opened after it.
void ShowCrowded(int page) {
	const std::vector<Motif> all = Motifs::All();
	for (const char* const name : {pages[page], "Boosts", "RefineryMessage", "CompleteResearchUI", "Banner",
	                               "JewelEvent", "RepeatMission", "Gains"})
		if (const auto motif = std::ranges::find(all, name, &Motif::name); motif != all.end())
			motif->show(motif->which);
}

// Makes one motif for each page, from CrowdedMain with 0 to CrowdedMenuStore with 8. It returns a
// value only so that the call can stand among the others in `pictured`.
bool AddCrowded() {
	for (size_t i = 0; i < std::size(pages); i++)
		Motifs::Add(std::string("Crowded") + pages[i], &ShowCrowded, int(i));
	return true;
}

void ShowRightMenu(int) {
	UIManager::Instance().OnClick_MoreInfo();
}

// Filling this array is what registers the motifs, while the program starts. Main does nothing
// when shown, so its picture is the screen as it stands.
const bool pictured[] = {
    Motifs::Add("Main", [](int) {}),
    Motifs::Add("Toast", &ShowNotice, int(eToastType::NormalMessage)),
    Motifs::Add("ToastInTheMiddle", &ShowNotice, int(eToastType::CenterMessage)),
    Motifs::Add("ToastAtTheBottom", &ShowNotice, int(eToastType::BottomMessage)),
    Motifs::Add("News", &ShowNews),
    Motifs::Add("Tooltip", &ShowTooltip),
    Motifs::Add("Busy", &ShowBusy),
    Motifs::Add("Gains", &ShowGains),
    Motifs::Add("Reward", &ShowRewards, 1),
    Motifs::Add("Rewards", &ShowRewards, 6),
    Motifs::Add("RightMenu", &ShowRightMenu),
    AddCrowded(),
};

} // namespace
