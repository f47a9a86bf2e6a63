/*
 * Rolls a reel of random faces while an opponent is searched, then lands on the one that was found
 * and starts the fight. Search restarts the Run task, which asks PvPMatches and calls Roll again
 * and again until the `searched` signal has filled `answer`. The opponent himself is read from
 * DataManager's otherUserData, not from the signal, which only tells whether there is one.
 */
#include "modes/screens/pvp_search.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/ranks.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "modes/pvp_matches.h"
#include "ui/doors/dialogs.h"
#include "ui/main_menu.h"
#include "ui/motifs.h"
#include "ui/sound_manager.h"
#include "ui/ui_effects.h"

#include <utility>

static constexpr int32_t portraits = 52;
static constexpr float faceHeight = 462; // px from one face to the next

void PvPSearch::Join(GameFlow& flow) {
	// The key waits for the answer.
	flow.backKey.Fill("PvPInfoUI", [] { return Exists() && Instance().IsShow(); });
}

static const bool joins = GameFlow::Add("PvPSearch", &PvPSearch::Join);

void PvPSearch::Made() {
	DoHide();
	// Also on the way into the fight, once the screen is dark.
	MainMenu::Instance().hiding.Connect(this, [this](eMainManu) { DoHide(); });
	if (DataManager::Instance().userData)
		Mine<PvPMatches>().searched.Connect(this, [this](bool found) { answer = found; });
}

void PvPSearch::Search(ePvPType type) {
	// Only one Run may move the reel and read `answer`, so the earlier one ends first.
	running.Stop();
	running = Run(type);
}

void PvPSearch::ShowFaces(ePvPType type, bool found) {
	content->SetActive(true);
	title->SetText(Util::GetPvPName(type));
	portrait->SetName(MyPlayer().GetPortrait());
	nickname->SetText(MyPlayer().userSaveData.nickName);
	opponent->SetText("?");
	reel->SetPosition({});
	for (const Ref<Sprite>& face : faces)
		face->SetName(Util::GetPortrait(Game::Current().random.Range(0, portraits)));
	if (found)
		ShowOpponent();
}

Task<> PvPSearch::Run(ePvPType type) {
	constexpr float fast = 0.12f, slow = 0.6f, rest = 0.5f;
	constexpr int fewest = 6; // faces, however quick the answer is
	const std::string anybody;
	// Cleared before matches.Search, so the answer to the last search can't end this one, and one
	// that comes during the call is kept.
	answer.reset();
	ShowFaces(type, false);
	PvPMatches& matches = Mine<PvPMatches>();
	if (!matches.Search(type))
		answer = false;
	// A found opponent still waits for six rolls, at least 6 * 0.12 = 0.72 seconds. A failure ends
	// the loop after the roll in progress.
	for (int rolled = 0; !answer || (*answer && rolled < fewest); rolled++)
		co_await Roll(fast, anybody);
	if (!*answer) {
		DoHide();
		Open::SimpleOK(nullptr, Locale::Text("내 점수가 너무 높거나 낮아 적당한 PvP 상대를 찾지 못했습니다."));
		co_return;
	}
	const std::string face = DataManager::Instance().otherUserData->GetPortrait();
	co_await Roll(slow, face);
	ShowOpponent();
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	co_await Seconds(rest);
	const bool fights = co_await matches.Fight();
	if (!fights)
		DoHide();
}

// The reel goes down by a face; then the lowest one becomes the first, with a new one.
Task<> PvPSearch::Roll(float seconds, std::string lastFace) {
	// Set on the first sprite before the move. The copying below then hands it to faces[1], where
	// ShowOpponent puts the same portrait.
	if (!lastFace.empty())
		faces.front()->SetName(lastFace);
	const Curve& curve = lastFace.empty() ? Curve::Line() : Curve::Out();
	for (float elapsed = 0; elapsed < seconds;) {
		// Clamped, so the last step is at a share of exactly 1 and the reel has moved by a whole
		// face.
		elapsed = std::min(elapsed + FrameTime(), seconds);
		reel->SetPosition({0, -faceHeight * curve.At(elapsed / seconds)});
		co_await NextFrame();
	}
	reel->SetPosition({});
	// From the back, so each name is copied before it is overwritten: A B C becomes A A B, then
	// the first gets a new face. As the reel returns to its start in the same frame, no jump is
	// seen.
	for (size_t i = faces.size() - 1; i > 0; i--)
		faces[i]->SetName(faces[i - 1]->Name());
	faces.front()->SetName(Util::GetPortrait(Game::Current().random.Range(0, portraits)));
}

void PvPSearch::ShowOpponent() {
	const UserData& found = *DataManager::Instance().otherUserData;
	faces.at(1)->SetName(found.GetPortrait());
	opponent->SetText(found.userSaveData.nickName);
	ShowBurst("RewardBurst", *light);
}

static void ShowSample(int) {
	PvPSearch::Instance().ShowFaces(ePvPType::WorldSeasonPvP, false);
}

static const bool pictured = Motifs::Add("PvPSearch", &ShowSample);
