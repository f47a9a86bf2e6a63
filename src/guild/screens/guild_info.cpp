/*
 * Shows the player's own guild and what its levels bring. GuildInfo reads the guild in Show, fills
 * its labels and the bound level rows, then lets the rows appear one after another while a task
 * fills the experience bar. The rows ask the guild whether a level is reached and keep no copy of
 * it. The second kind of row is put on a cell board at the end, one for each level.
 */
#include "data/my_player.h"
#include "engine/controls.h"
#include "engine/curve.h"
#include "engine/task.h"
#include "engine/window.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "guild/user_guild_data.h"
#include "ui/cell_board.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/one_by_one.h"

#include <cmath>

// What a guild's level brings; bright once it is reached.
class GuildInfoLevelItem : public Component {
public:
	void Init(const UserGuildInfo& guild, int32_t level) {
		// This one answer decides color, opacity, ground and mark, so they can't disagree.
		const bool has = guild.CanRewardGuildLevel(level);
		levelInfo->SetText(Format("{0} Lv", level));
		desc->SetText(UserGuildInfo::GetLevelUpInfoTitle(level));
		desc->SetColor(Color::FromHex(has ? "FFF6E0" : "B8A890"));
		icon->Set(UserGuildInfo::GetAtlas(level), UserGuildInfo::GetIcon(level));
		icon->color.a = has ? 1 : 0.5f;
		apply->SetName(has ? "rank_own" : "rank_other");
		reached->SetActive(has);
	}

private:
	Ref<Sprite> apply;
	Ref<Label> levelInfo;
	Ref<Sprite> icon;
	Ref<Label> desc;
	Ref<Node> reached;
	BIND(GuildInfoLevelItem, apply, levelInfo, icon, desc, reached)
};

// The same in words, with a mark once it is reached. No screen of the game shows it yet.
class GuildLevelInfoItem : public Component {
public:
	void Init(const UserGuildInfo& shown, int32_t shownLevel) {
		// Kept so that UpdateInfo can judge the same level again with a changed guild. It has to
		// be set before the call at the end.
		level = shownLevel;
		levelInfo->SetText(Format("{0} {1}", Locale::Text("레벨"), level));
		desc->SetText(UserGuildInfo::GetLevelUpInfoTitle(level));
		UpdateInfo(shown);
	}
	void UpdateInfo(const UserGuildInfo& guild) { apply->SetActive(guild.CanRewardGuildLevel(level)); }

private:
	Ref<Label> levelInfo;
	Ref<Label> desc;
	Ref<Node> apply;
	BIND(GuildLevelInfoItem, levelInfo, desc, apply)

	int32_t level = 1;
};

// The own guild: its mark, its level, and what every level brings.
class GuildInfo : public Window {
public:
	void Show() {
		const UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
		guildIcon->SetName(Util::GetGuildIcon(guild.guildMark));
		guildName->SetText(guild.guildName);
		guildLevel->SetText(Format("Lv {0}", guild.GetGuildLevel()));
		const float progress = Util::GetGuildExpProgress(guild.guildExperience);
		// Rounded down, so the label doesn't run ahead: a progress of 0.999 reads 99%, not 100%.
		guildExp->SetText(Format("{0}%", int32_t(std::floor(progress * 100))));
		std::vector<Ref<Node>> rows;
		for (size_t i = 0; i < guildLevelInfoList.size(); i++) {
			// The list counts from 0 and levels from 1, so the first row shows level 1. How many
			// levels appear depends on the rows bound to the window.
			guildLevelInfoList[i]->Init(guild, int32_t(i) + 1);
			rows.emplace_back(guildLevelInfoList[i]->GetNode());
		}
		OneByOne::Play(*grid, rows, 0.05f);
		// Held in a field, so the task outlasts Show; another Show puts a new one in its place.
		filling = Fill(progress);
	}

	void OnClick_GuildList() { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildList); }
	void OnClick_GuildLog() { MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::GuildLogInfo); }
	void OnClick_Help() {
		Open::SimpleOK(
		    nullptr,
		    Format("[b] * {0}[/b]\r\n - {1}", Locale::Text("길드 마스터 자동 탈퇴 처리"),
		           Locale::Text(
		               "7일간 비접속인 길드 마스터는 자동으로 탈퇴 처리되며, 최근 3일간 접속 기록이 있는 길드원 중 "
		               "길드 가입일이 가장 오래된 유저에게 길드 마스터 권한이 위임됩니다.")));
	}

private:
	Task<> Fill(float progress) {
		constexpr float length = 0.8f;
		// Time grows by the length of each frame, so the filling takes about 0.8 seconds at any
		// frame rate. At 0.4 seconds the curve is read at 0.5.
		for (float time = 0; time < length; time += FrameTime()) {
			guildExpProgress->SetValue(progress * Curve::Out().At(time / length));
			co_await NextFrame();
		}
		// The loop ends before the curve is read at 1, so the exact value is set here.
		guildExpProgress->SetValue(progress);
	}

	Ref<Sprite> guildIcon;
	Ref<Label> guildName;
	Ref<Label> guildLevel;
	Ref<ProgressBar> guildExpProgress;
	Ref<Label> guildExp;
	Ref<Node> grid;
	std::vector<Ref<GuildInfoLevelItem>> guildLevelInfoList;
	BIND(GuildInfo, guildIcon, guildName, guildLevel, guildExpProgress, guildExp, grid, guildLevelInfoList)
	HANDLERS(GuildInfo, OnClick_GuildList, OnClick_GuildLog, OnClick_Help)

	Task<> filling;
};

static const auto guildInfo = WindowOf<GuildInfo>(eMessageBoxType::GuildInfo);
static const bool levels = Motifs::Add("GuildLevelInfoItem", [](int) {
	CellBoard::Instance().Show(640, 92);
	for (int32_t level = 1; level <= Util::maxGuildLevel; level++)
		CellBoard::Instance()
		    .Add<GuildLevelInfoItem>("GuildLevelInfoItem")
		    .Init(Mine<UserGuildData>().guildInfo, level);
});
