/*
 * Runs the village page, where buildings open other pages or the guild windows. Init connects it
 * to the language and the guide. From then on UIUpdate keeps the ground in step with the region
 * played, and about once in 60 frames renews the smoke and the guide arrow while the page is
 * active. A press on a building goes through Enter, which asks the parent menu whether that page
 * exists.
 */
#include "mining/screens/village.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "mining/soul_smithy.h"
#include "mining/user_village_data.h"
#include "net/link.h"
#include "ui/doors/guild.h"
#include "ui/toast.h"

static const bool offered = DefaultUIMenu::Offer(eDefaultUIMenu::Village, "Village");

void Village::Init(DefaultUIMenu& menu) {
	parent = &menu;
	LocaleManager::Instance().Add(this);
	GuideState::Current().changed.Connect(this, &Village::PointAtTask);
	DoUpdateLocale();
	UpdateBG();
}

void Village::DoUpdateLocale() {
	// The names follow the order of the title labels, of which there may be no more than five.
	constexpr const char* names[] = {"광산", "정제소", "대장간", "전투의 전당", "길드"};
	for (size_t i = 0; i < buildingsTitle.size(); i++)
		buildingsTitle[i]->SetText(Locale::Text(names[i]));
}

void Village::UpdateBG() {
	// The stage mode is used as the index, so this list must follow the order of that enum and
	// grow with it.
	constexpr const char* grounds[] = {"ground",     "groundDesert", "groundIceKingdom",
	                                   "groundHell", "groundDark",   "groundHeaven"};
	shownRegion = GameState::Current().stageMode;
	bg->addressableTextureKey = grounds[size_t(shownRegion)];
	bg->Show();
}

void Village::SetShow(bool show) {
	SetActive(show);
	if (show) {
		UpdateSmoke();
		// The page must already be active here, because PointAtTask does nothing on a hidden one.
		PointAtTask();
	} else if (GuideState::Current().currentMission <= eMissionID::ProductSoulItem2) {
		// Leaving the page withdraws the arrow only up to this mission; later ones leave the arrow
		// as it is.
		GuideState::Current().arrowAsked(nullptr);
	}
}

void Village::UIUpdate() {
	// The region is compared even while the page is hidden, so the right ground is there when it
	// opens.
	if (GameState::Current().stageMode != shownRegion)
		UpdateBG();
	if (FrameNumber() % 60 == 0 && Active()) {
		UpdateSmoke();
		PointAtTask();
	}
}

// It rises while they work.
void Village::UpdateSmoke() {
	const UserData& player = MyPlayer();
	refinerySmoke->SetActive(!player.Get<UserVillageData>().IsAllEmptyRefiningSlots());
	smithySmoke->SetActive(player.Get<SoulSmithy>().IsAutoMode());
}

void Village::PointAtTask() {
	if (!Active())
		return;
	eDefaultUIMenu building;
	switch (GuideState::Current().currentMission) {
	case eMissionID::ProductSoulItem1:
	case eMissionID::ProductSoulItem2:
		building = eDefaultUIMenu::Smithy;
		break;
	case eMissionID::SummoningMiner:
	case eMissionID::PlacingMiner:
		building = eDefaultUIMenu::Mine;
		break;
	case eMissionID::RefiningOre:
		building = eDefaultUIMenu::Refinery;
		break;
	default:
		// Missions without a building here leave the present arrow alone.
		return;
	}
	// The nodes start with page number 1, so a page numbered 3 is found at index 2.
	GuideState::Current().arrowAsked(menus[size_t(building) - 1].Get());
}

void Village::Enter(eDefaultUIMenu menu) {
	if (parent->GetPage(menu))
		parent->ShowMenu(menu);
	else
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ComingSoon);
}

void Village::OnClick_Potal() {
	Toast::Instance().Show(eToastType::BottomMessage,
	                       Format("{0}({1})", Locale::Text("오픈 준비 중 입니다."), Locale::Text("차원문")));
}

void Village::OnClick_Guild() {
	// A guild number of zero or less counts as having no guild and leads to the list of guilds.
	if (const int32_t guild = LinkState::Current().guildNo; guild > 0)
		Open::GuildDetailInfo(this, guild);
	else
		MessageBoxManager::Instance().Show(this, eMessageBoxType::GuildList);
}
