/*
 * Fills a grid with the heroes of the player's team, marks the present head hero, and passes the
 * choice of another on to the user data. A tap puts up the loading indicator and asks for the
 * change. The answer then runs as a task of the window: on success it moves the mark and plays a
 * short animation, and in both cases it takes the indicator down before it closes the window with
 * a toast.
 */
#include "heroes/screens/change_representation_hero.h"

#include "data/my_player.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"
#include "ui/toast.h"

static const auto changeRepresentationHero =
    WindowOf<ChangeRepresentationHero>(eMessageBoxType::ChangeRepresentationHero);

void ChangeRepresentationHeroItem::Init(UserCharacterInfo& shown, bool select) {
	hero = &shown;
	face->Show(shown);
	SetSelect(select);
}

void ChangeRepresentationHero::Show() {
	const UserCharacterData::HeroList team = Mine<UserCharacterData>().GetAllocatedCharacterList(-1);
	const eUnitID chosen = Mine<UserCharacterData>().GetHeadHeroID();
	items.Show(grid->GetNode(), team, [&](ChangeRepresentationHeroItem& item, UserCharacterInfo* hero) {
		// Cells are reused, so the old connection goes first, or a second Show would make one tap
		// ask twice.
		item.Forget();
		item.clicked.Connect(this, &ChangeRepresentationHero::OnClick_Select);
		item.Init(*hero, hero->unitID == chosen);
	});
	// Rounds up to whole rows of three: 7 heroes give (7 + 2) / 3 = 3 rows, and 6 give 2.
	const auto lines = float((team.size() + 2) / 3);
	panel->layout.height = lines * (grid->cellHeight + grid->gap) + panel->padding.top;
	panel->Invalidate();
	panel->ToStart();
}

void ChangeRepresentationHero::OnClick_Select(ChangeRepresentationHeroItem& item) {
	LoadingIndicatorManager::Instance().SetShow(true);
	// The answer comes later, when the window may be gone, so it is tested before use.
	Mine<UserCharacterData>().ChooseHeadHero(*item.GetHero(), [window = Ref(this), item = Ref(&item)](bool done) {
		if (window)
			window->closing = window->TakeAnswer(item, done);
	});
}

// The golden plate moves on to the chosen hero before the window closes.
Task<> ChangeRepresentationHero::TakeAnswer(Ref<ChangeRepresentationHeroItem> item, bool done) {
	constexpr float length = 0.15f, smallest = 0.8f;
	if (done) {
		for (size_t i = 0; i < items.size(); i++)
			items[i].SetSelect(&items[i] == item.Get());
		// Grows from 0.8 to full size: half way, at 0.075 s, the scale is 0.9.
		for (float time = 0; time < length; time += FrameTime()) {
			item->GetNode()->SetScale(Lerp(smallest, 1, time / length));
			co_await NextFrame();
		}
		// The loop ends without drawing its last step, so the exact size is set here.
		item->GetNode()->SetScale(1);
	}
	LoadingIndicatorManager::Instance().SetShow(false);
	// The indicator does not wait for ever, and then the player can leave.
	if (!MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::ChangeRepresentationHero))
		co_return;
	MessageBoxManager::Instance().CloseMessageBox(done ? eMessageBoxResult::Confirm : eMessageBoxResult::Cancel);
	if (done)
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("길드 대표 영웅이 변경 되었습니다."));
	else
		Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
}
