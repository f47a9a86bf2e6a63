/*
 * Plays the search for an opponent while the real one runs. Show resets the window, and after a
 * short delay Begin starts the search. A refusal at once and a later answer through the searched
 * signal both end in TakeResult, which swaps the moving text for a reason and the buttons. Until
 * then Step changes the other guild's mark and the dots.
 */
#include "data/data_manager.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/window.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "guild/guild_battle_manager.h"
#include "guild/guild_membership.h"
#include "guild/user_guild_data.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

// Searches an opponent for the player's guild. What it finds is fought at once; else it tells why not.
class SearchGuildBattleProgress : public Window {
public:
	void Made() override {
		if (DataManager::Instance().userData)
			Mine<GuildBattleManager>().searched.Connect(this, &SearchGuildBattleProgress::TakeResult);
	}

	void Show() {
		ownMark->SetName(Util::GetGuildIcon(Mine<UserGuildData>().guildInfo.guildMark));
		ownName->SetText(Mine<UserGuildData>().guildInfo.guildName);
		search->SetActive(true);
		complete->SetActive(false);
		buttonContainer->SetActive(false);
		time = 0;
		// Draws the first mark and text at once, because a time of 0 counts as a change.
		Step();
		Call(this, beforeSearch, &SearchGuildBattleProgress::Begin);
	}

	// Marks go by until there is an answer, and the dots count up to five.
	void Step() override {
		if (!search->GetNode()->ActiveSelf())
			return;
		constexpr float mark = 0.12f, dot = 0.3f;
		// The old and new time are compared in whole intervals, so a change comes once per
		// interval at any frame rate: from 0.11 to 0.13 a new mark appears, from 0.13 to 0.15
		// none. For the dots, 1.6 seconds give five and 1.9 give none again.
		const float before = std::exchange(time, time + FrameTime());
		if (before == 0 || int(before / mark) != int(time / mark))
			otherMark->SetName(Util::GetGuildIcon(Game::Current().random.Range(1, GuildMembership::marks + 1)));
		if (before == 0 || int(before / dot) != int(time / dot))
			search->SetText(Locale::Text("대전할 길드를 검색 중 입니다.") + std::string(size_t(time / dot) % 6, '.'));
	}

private:
	static constexpr float beforeSearch = 0.7f;

	void Begin() {
		if (const Outcome begun = Mine<GuildBattleManager>().Search(); !begun)
			TakeResult(begun);
	}

	// A found battle has closed all windows already.
	void TakeResult(const Outcome& outcome) {
		// An answer that comes while the window is not active is dropped.
		if (outcome || !Active())
			return;
		search->SetActive(false);
		complete->SetActive(true);
		// A failure without a notice of its own is told as a missing connection.
		complete->SetText(outcome.notice.empty() ? Toast::GetMessage(eToastMessage::NeedToConnect) : outcome.notice);
		buttonContainer->SetActive(true);
	}

	Ref<Sprite> ownMark;
	Ref<Label> ownName;
	Ref<Sprite> otherMark;
	Ref<Label> search;
	Ref<Label> complete;
	Ref<Node> buttonContainer;
	BIND(SearchGuildBattleProgress, ownMark, ownName, otherMark, search, complete, buttonContainer)

	float time = 0;
};

static const auto entry = WindowOf<SearchGuildBattleProgress>(eMessageBoxType::SearchGuildBattleProgress)
                              .Manners({.backKey = BackKey::Waits, .undisturbed = true});
