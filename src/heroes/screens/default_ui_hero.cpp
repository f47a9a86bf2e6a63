/*
 * Shows the battle team as a row of pooled cells and keeps it in step with the shared selected
 * hero. A change of the team, or the inited signal of the game flow, restarts a single rebuild
 * task, which returns the old cells, makes new ones and selects the first hero. A tap on a hero
 * who is not selected changes the shared selection, and the handler of its changed signal moves
 * the highlight and refreshes the open menu. Health is polled by the cells themselves.
 */
#include "heroes/screens/default_ui_hero.h"

#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/job_names.h"
#include "data/signals.h"
#include "engine/camera.h"
#include "foundation/game_kinds.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "ui/class_tool_tip.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/heroes.h"
#include "ui/icons.h"
#include "ui/toast.h"

namespace {

// Nine heroes fill the row; fewer have larger cells. In px.
constexpr float rowWidth = 711;
constexpr float cellGap = 5;

} // namespace

// -- one hero

void DefaultUIHeroItem::Init(UserCharacterInfo& shown) {
	hero = &shown;
	Util::SetQualityFrame(*frameBorder, hero->quality);
	classIcon->Set("uiIcon", Util::GetJobIcon(hero->GetJob()));
	portrait->Set(hero->GetAtlas(), hero->GetPortrait());
	SetShowSelectedEffect(false);
	// Full and alive until the next check in Step, at most 15 frames later.
	hpBar->SetValue(1);
	deadContainer->SetActive(false);
}

void DefaultUIHeroItem::Step() {
	if (FrameNumber() % 15 == 0)
		ShowHealth();
}

void DefaultUIHeroItem::ShowHealth() {
	// A hero without a unit in the battle counts as dead: the bar goes to 0 and the dead mark
	// comes up.
	const Unit* const unit = hero ? UnitManager::Instance().GetHero(hero.Get()) : nullptr;
	hpBar->SetValue(unit ? unit->GetHPRatio() : 0);
	deadContainer->SetActive(hpBar->Value() <= 0);
}

void DefaultUIHeroItem::OnClick_Hero() {
	if (!hero)
		return;
	if (SelectedHero::Current().hero == hero)
		Open::ShowHeroInfo(this, hero);
	else
		SelectedHero::Current().Select(hero.Get());
}

void DefaultUIHeroItem::OnClick_Class() {
	if (hero)
		Util::ShowClassInfoToolTip(classContainer.Get(), hero->GetJob());
}

// -- the row

void DefaultUIHero::Made() {
	SelectedHero::Current().changed.Connect(this, [this] {
		if (!Log::Guard([this] { OnSelected(); }, [] { return "the selection of a hero"; }))
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
	});
	GameFlow::Current().inited.Connect(this, &DefaultUIHero::UpdateHeroes);
	PlayerSignals::Current().teamApplied.Connect(this, [this](int32_t) { UpdateHeroes(); });
	UpdateHeroes();
}

void DefaultUIHero::UpdateHeroes() {
	// Stops a rebuild that is still waiting for its frame, so that several signals in one frame
	// end in one rebuild.
	rebuilding.Stop();
	rebuilding = Rebuild();
}

Task<> DefaultUIHero::Rebuild() {
	co_await NextFrame();
	for (const Ref<PoolingObjectInfo>& item : heroItems)
		item->DoReturn();
	heroItems.clear();
	UserData* const player = DataManager::Instance().userData.get();
	if (!player)
		co_return;
	const UserCharacterData::HeroList team = player->Get<UserCharacterData>().GetAllocatedCharacterList(-1);
	// Splits the row evenly, less the gap, and keeps the cell within 74 to 108: nine heroes get
	// 711 / 9 - 5 = 74, eight get about 83.9, and six would get 113.5 but are held at 108. An
	// empty team counts as one, so nothing is divided by zero.
	const float cell = std::clamp(rowWidth / float(std::max<size_t>(team.size(), 1)) - cellGap, 74.0f, 108.0f);
	for (UserCharacterInfo* const hero : team) {
		PoolingObjectInfo* const item =
		    PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "DefaultUIHeroItem");
		if (!item)
			co_return;
		item->Init(grid.Get());
		Util::SetLayer(item->go.Get(), eLayerType::UI);
		Widget& frame = *item->go->Get<Widget>();
		frame.layout.width = cell;
		frame.Invalidate();
		item->go->Get<DefaultUIHeroItem>()->Init(*hero);
		heroItems.emplace_back(item);
	}
	scrollView->ToStart();
	// Comes after the cells are made, because the handler of the selection looks through heroItems
	// for the one to highlight.
	DoSelectFirstHero();
}

void DefaultUIHero::OnSelected() {
	const Ref<UserCharacterInfo>& selected = SelectedHero::Current().hero;
	// Goes through the whole row, so that the former highlight goes off as the new one comes on.
	for (const Ref<PoolingObjectInfo>& item : heroItems) {
		DefaultUIHeroItem& cell = *item->go->Get<DefaultUIHeroItem>();
		cell.SetShowSelectedEffect(cell.GetHero() == selected.Get());
	}
	if (DefaultUIManager::Exists())
		DefaultUIManager::Instance().defaultUIMenu->UpdateCurrentMenuContent();
}

bool DefaultUIHero::IsSecondHeroSelected() const {
	// The size is tested first: with one hero or none there is no index 1, and the answer is
	// false.
	return heroItems.size() > 1 && heroItems[1]->go->Get<DefaultUIHeroItem>()->IsSelected();
}

void DefaultUIHero::SetShowArrowForSecondHero() const {
	GuideState& guide = GuideState::Current();
	if (heroItems.size() > 1 && !IsSecondHeroSelected() && guide.currentMission == eMissionID::ProductSoulItem2)
		guide.arrowAsked(heroItems[1]->go.Get());
}

void DefaultUIHero::DoSelectFirstHero() {
	if (!heroItems.empty())
		SelectedHero::Current().Select(heroItems.front()->go->Get<DefaultUIHeroItem>()->GetHero());
}
