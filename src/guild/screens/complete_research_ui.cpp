/*
 * Shows a banner when the player's research is complete and opens the research window on a tap.
 * While the banner is hidden, FixedStep has the manager ask the server every ten seconds, and the
 * manager's signals then show or hide it. All changes of visibility go through SetShow, so the
 * banners are placed anew only on a real change.
 */
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/binding.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/singleton.h"
#include "guild/guild_research_manager.h"
#include "guild/user_guild_data.h"
#include "net/signals.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

// The banner that the player's research is complete. A tap leads to the next one.
class CompleteResearchUI : public SingletonMono_Destroyable<CompleteResearchUI> {
public:
	static void Join(GameFlow& flow) {
		flow.allInited.Connect(&DataManager::Instance(), [] { Instance().Listen(); });
	}

	void Made() override {
		main->SetActive(false);
		MessageManager::Instance().Add(eBanner::Research, *main);
		// Only the content follows the menu, so IsShow keeps its answer while the menu is away.
		UIManager::Instance().topRightMenuShown.Connect(this,
		                                                [this](bool shown) { contentContainer->SetActive(shown); });
	}

	// Beginners and the gift of the day come first.
	void Show() {
		// A call turned down here is not remembered, but FixedStep goes on asking while the banner
		// is hidden.
		if (GuideState::Current().completedAllMission && !MessageManager::Instance().IsShow(eBanner::Attendance) &&
		    Mine<UserGuildData>().IsJoinedGuild())
			SetShow(true);
	}
	void Hide() { SetShow(false); }
	bool IsShow() const { return main->ActiveSelf(); }

	void FixedStep() override {
		constexpr float betweenChecks = 10;
		const GameState& game = GameState::Current();
		if (game.IsPause() || game.powerSaving || !GuideState::Current().completedAllMission)
			return;
		// Runs at each step outside a guild, which costs little as SetShow returns early.
		if (!Mine<UserGuildData>().IsJoinedGuild())
			return Hide();
		sumTime += FrameTime();
		if (sumTime < betweenChecks)
			return;
		// Reset even while the banner shows, so the next question comes up to ten seconds after it
		// is gone.
		sumTime = 0;
		if (!IsShow())
			Mine<GuildResearchManager>().CheckMyResearch();
	}

	void OnClick_Item() {
		// Its signal already hides the banner through Listen, so the Hide that follows finds
		// nothing left to do.
		Mine<GuildResearchManager>().SetConfirmed();
		Hide();
		// Stored before the window is asked for; 1 stands for the members' researches.
		Preferences::SetInt(GuildResearchManager::GetTabKey(), 1);
		MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildResearch);
	}

private:
	void Listen() {
		GuildResearchManager& researches = Mine<GuildResearchManager>();
		researches.completed.Connect(this, &CompleteResearchUI::Show);
		researches.confirmed.Connect(this, &CompleteResearchUI::Hide);
		LinkSignals::Current().researchFinished.Connect(this, &CompleteResearchUI::Show);
	}
	void SetShow(bool show) {
		if (IsShow() == show)
			return;
		main->SetActive(show);
		MessageManager::Instance().UpdatePos();
	}

	Ref<Node> main;
	Ref<Node> contentContainer;
	BIND(CompleteResearchUI, main, contentContainer)
	HANDLERS(CompleteResearchUI, OnClick_Item)

	float sumTime = 0; // since the server was asked last
};

static const bool joins = GameFlow::Add("CompleteResearchUI", &CompleteResearchUI::Join);
// Show keeps its conditions here too, so the picture needs a player in a guild with all guide
// missions done.
static const bool pictured = Motifs::Add("CompleteResearchUI", [](int) { CompleteResearchUI::Instance().Show(); });
