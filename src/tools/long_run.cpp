/*
 * Drives the real game frame by frame without waiting for the clock on the wall. Play connects the
 * signals, starts the game, plays minute after minute and prints a report each hour. All play goes
 * through Step, which times the frames and ends the run when a popup of the system was noted. At
 * the end the game quits, and the server's copy is loaded into a second player, whose description
 * has to match the first one's line by line.
 */
#include "tools/long_run.h"

#include "battle/stage_jewels.h"
#include "battle/unit_manager.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/http.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "net/link.h"
#include "net/signals.h"
#include "tools/server_control.h"
#include "tools/taps.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <stdexcept>

#include <unistd.h>

namespace {

constexpr float patience = 120;       // seconds of the game for what has to end
constexpr int64_t framesToReply = 30; // as long as a far server takes

size_t CountNodes(const Node& node) {
	size_t count = 1;
	for (const auto& child : node.Children())
		count += CountNodes(*child);
	return count;
}

int32_t CountStones() {
	int32_t count = 0;
	for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
		count += Mine<StageJewelManager>().GetStageJewelData().GetAmount(eStageMode(region.value));
	return count;
}

// Meant for texts that differ. "a 1\nb 2\n" against "a 1\nb 3\n" stops at the 2, with the line
// begun at 4, and gives "b 2" and "b 3". Where one text ends early, its line comes out empty.
std::string FirstDifference(const std::string& had, const std::string& kept) {
	size_t line = 0;
	for (size_t i = 0; i < std::min(had.size(), kept.size()) && had[i] == kept[i]; i++)
		if (had[i] == '\n')
			line = i + 1;
	const auto lineOf = [line](const std::string& text) { return text.substr(line, text.find('\n', line) - line); };
	return Format("\"{0}\" became \"{1}\"", lineOf(had), lineOf(kept));
}

} // namespace

double LongRun::GetMegabytes() {
	// The first two numbers of statm are pages: 25,600 resident pages of 4,096 bytes make 100 MB.
	size_t pages = 0, resident = 0;
	std::ifstream("/proc/self/statm") >> pages >> resident;
	return double(resident) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

void LongRun::Play(double hours) {
	// The handler only keeps the text, and Step throws once the frame is over. The blanks in the
	// format make the text non-empty even for a popup without title and content.
	LinkSignals::Current().popupShown.Connect(this, [this](const SystemPopupInfo& info) {
		popup = Format("{0} {1} {2}", EnumName(info.popup), info.title, info.content);
	});
	PlayerSignals::Current().saveDone.Connect(this, [this](bool) { saved++; });
	PlayerSignals::Current().saveFailed.Connect(this, [this](bool, bool) { failed++; });
	Start();
	// Set after Start, so the wait for the first stage is not slowed by it.
	Http::SetFramesToReply(framesToReply);
	const auto begin = std::chrono::steady_clock::now();
	// Half an hour gives 30 minutes; anything under a minute still plays one, so PrintHour has
	// frames to report.
	const int minutes = std::max(int(hours * 60), 1);
	for (int minute = 1; minute <= minutes; minute++) {
		PlayMinute(minute);
		if (minute % 60 == 0 || minute == minutes)
			PrintHour(minute / 60.0);
	}
	const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
	fprintf(stderr, "%d minutes of game time took %.1f s, %.0f times as fast\n", minutes, took.count(),
	        minutes * 60 / took.count());
	QuitAndCompare();
}

void LongRun::Start() {
	const GameState& state = GameState::Current();
	Taps::TapAll("guest,touchToStartContainer");
	// Each pass plays one second, so waited counts seconds of the game.
	for (float waited = 0; !state.allInited; waited++) {
		if (waited > patience)
			throw std::runtime_error("the first stage does not begin");
		Step(1);
	}
}

void LongRun::Step(float seconds) {
	Game& game = Game::Current();
	// Whole frames only: Step(60) plays 3,600 of them.
	for (int i = 0; i < int(seconds * 60); i++) {
		const auto begin = std::chrono::steady_clock::now();
		game.Run(1.0f / 60);
		frames.push_back(std::chrono::duration<float, std::milli>(std::chrono::steady_clock::now() - begin).count());
		if (!popup.empty())
			throw std::runtime_error("a message of the system ended the run: " + popup);
	}
}

void LongRun::PlayMinute(int minute) {
	// The server's clock jumps the whole minute at once, before the game plays its own.
	ServerControl::MoveClock(60);
	if (!GuideState::Current().completedAllMission)
		return PlayAsNewcomer(minute);
	Step(60);
	for (const std::unique_ptr<Habit>& habit : habits)
		habit->Play(MyPlayer());
}

// Nobody may be stuck in his first hour.
void LongRun::PlayAsNewcomer(int minute) {
	constexpr int longestMission = 15, longestChain = 60;
	const GuideState& guide = GuideState::Current();
	for (int second = 0; second < 60; second++) {
		newcomer.Look();
		Step(1);
		if (guide.currentMissionInAll == mission)
			continue;
		// The mission still holds the old value here, which is the one to print.
		puts(Format("{0} min: {1} is done", minute, EnumName(mission)).c_str());
		mission = guide.currentMissionInAll;
		missionBegun = minute;
	}
	// A mission begun in minute 3 may last through minute 18 and fails in minute 19. From minute
	// 61 on it fails whatever the mission, as long as the guide is not through.
	if (minute - missionBegun > longestMission || minute > longestChain)
		throw std::runtime_error("a newcomer is stuck at " + std::string(EnumName(mission)));
}

// The game's figures are the same in each run with the same chance and an empty data folder. The machine's are not, so
// they go another way.
void LongRun::PrintHour(double hour) {
	const GameState& state = GameState::Current();
	const UserData& player = MyPlayer();
	fputs(Format("{0:F2} h: {1} {2} (highest {3}), gold {4}, stones of the day {5}, saves {6} ({7} failed), requests "
	             "{8}, objects {9}\n",
	             hour, EnumName(state.stageMode), state.stage, player.GetRealMaxStage(state.stageMode),
	             player.GetAssetAmount(eAssetType::Gold), CountStones(), saved, failed, Http::SentRequests(),
	             CountNodes(*Game::Current().Root()))
	          .c_str(),
	      stdout);
	std::string line = Format("        silver {0}", player.GetAssetAmount(eAssetType::Silver));
	for (const std::unique_ptr<Habit>& habit : habits)
		if (const std::string news = habit->Tell(player); !news.empty())
			line += ", " + news;
	puts(line.c_str());
	fflush(stdout);
	// Sorted for the median in the middle and the longest at the end. Their order in time is lost,
	// which does no harm, as the list is emptied for the next hour below.
	std::sort(frames.begin(), frames.end());
	fprintf(stderr, "        %.0f MB, frames of %.3f ms, the longest %.1f ms\n", GetMegabytes(),
	        double(frames[frames.size() / 2]), double(frames.back()));
	frames.clear();
}

std::string LongRun::Ask(eServerAPIType api) const {
	// Shared with the callback, so a reply that comes after the wait was given up still has
	// somewhere to go. A failed reply leaves it empty and ends like none at all.
	const auto answer = std::make_shared<std::optional<std::string>>();
	Link::Send(api, {}, [answer](const WWWResult& reply) {
		if (reply)
			*answer = reply.data;
	});
	for (float waited = 0; !*answer && waited < patience; waited++)
		Game::Current().Run(1);
	if (!*answer)
		throw std::runtime_error("the server does not answer " + std::string(EnumName(api)));
	return **answer;
}

// What must survive: all that a player owns and has reached.
std::string LongRun::Describe(const UserData& player) const {
	// One line for each thing, since FirstDifference reports by lines. Assets of which there are
	// none are left out on both sides alike.
	std::string text;
	for (const EnumNames::Entry& type : NamesOf(eAssetType()).Entries())
		if (const int64_t amount = player.GetAssetAmount(eAssetType(type.value)))
			text += Format("{0} {1}\n", type.name, amount);
	for (const EnumNames::Entry& region : NamesOf(eStageMode()).Entries())
		text += Format("{0} {1} {2}\n", region.name, player.GetCurrentMaxStage(eStageMode(region.value)),
		               player.GetRealMaxStage(eStageMode(region.value)));
	for (const std::unique_ptr<Habit>& habit : habits)
		text += habit->Describe(player);
	return text;
}

// As the next start would have it.
void LongRun::QuitAndCompare() const {
	Game& game = Game::Current();
	game.Run(2); // his last purchase is answered: while the game quits it would count for nothing
	game.Quit();
	for (float waited = 0; !game.Ended() && waited < patience; waited++)
		game.Run(1);
	// Taken after the quit, so it holds whatever the last seconds changed, and before Ask, which
	// runs the game further.
	const std::string had = Describe(MyPlayer());
	UnitManager::Instance().DestroyAll();

	// Tickets, missions, offers and what absences brought.
	const auto list = Util::Deserialize<SafeList<ServerPrefabInfoClass>>(Ask(eServerAPIType::GetServerPrefabData));
	for (const ServerPrefabInfoClass& entry : list.value())
		if (entry.serverPrefabType == eServerPrefabType::eString && ServerPrefabData::GetString(entry.key) != entry.v)
			throw std::runtime_error("the server has another " + entry.key + " than the game");
	// A fresh player, so that anything the save lacks shows up as a difference.
	UserData loaded;
	loaded.JsonToData(Util::Deserialize<SaveDataClass>(Ask(eServerAPIType::LoadUserData)).value());
	if (const std::string kept = Describe(loaded); kept != had)
		throw std::runtime_error("the save differs from the game: " + FirstDifference(had, kept));
	puts("The server has everything that the player had.");
}
