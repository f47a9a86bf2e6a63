/*
 * Shows gains in two ways: as a list of lines in a stage battle, and as a small change that floats
 * away from a cell. Signals bring gains to the log manager, which queues them and lets one in at a
 * time from its step. The line comes from a pool, writes its text, and is arranged with the older
 * ones. It counts its own time, fades, leaves the list and goes back to the pool. Floating changes
 * have no queue: each takes a pooled object, runs for one second and returns it.
 */
#include "ui/asset_effects.h"

#include "data/game_flow.h"
#include "data/reward_look.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "ui/asset_ui.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr size_t mostWaiting = 50;
// Arrange takes 0.05 of scale off for each newer line, so the twentieth still has 1 - 0.05 * 19 =
// 0.05. A twenty-first would have none; change the two numbers together.
constexpr size_t mostLines = 20;
// Shorter than the 0.16 seconds in which a line slides in, so in a quick run the next one arrives
// while the last is still on its way. SetYPos deals with that.
constexpr float betweenLines = 0.08f;
constexpr float lineLife = 2;
constexpr float lineStart = -102.27f;
constexpr float oldFrame = 107.0f / 255; // how much of its ground an older line keeps

} // namespace

static const bool joins = GameFlow::Add("AssetLogManager", [](GameFlow& flow) {
	flow.signs.Fill("AssetLogManager", [] { AssetLogManager::Instance().Init(); });
});

// -- lines

void AssetLogItem::Init(PoolingObjectInfo* pooled, const AssetInfoClass& gain) {
	// Kept so that DoDestroy can give the object back.
	poi = pooled;
	const RewardLook look = Util::GetRewardLook(gain);
	icon->Set(look.atlas, look.icon);
	const std::string plain = "+" + ExtensionMethods::ToAbbFormat(gain.amount);
	amount->SetText(gain.plusAmount == 0
	                    ? plain
	                    : Format("{0}[00FF00](+{1})[-]", plain, ExtensionMethods::ToAbbFormat(gain.plusAmount)));
	// A pooled line comes back as its last use left it, faded out by Disappear, so opacity, time
	// and place are all set anew.
	whole->color.a = 1;
	inited = true;
	sumTime = 0;
	GetNode()->SetPosition({lineStart, 0});
	appearing = Appear();
}

// Slides in from the left while the frame dims from 1 to about 0.42. Halfway, at a share of 0.5, x
// is about -51 and the frame's alpha about 0.71. The height is read again in each frame because
// MoveTo may be changing it at the same time.
Task<> AssetLogItem::Appear() {
	constexpr float length = 0.16f;
	for (float time = 0; time < length; time += FrameTime()) {
		const Vector3 place = GetNode()->Position();
		const float share = Curve::Out().At(time / length);
		GetNode()->SetPosition({lineStart * (1 - share), place.y});
		frame->color.a = 1 - share * (1 - oldFrame);
		co_await NextFrame();
	}
	frame->color.a = oldFrame;
	GetNode()->SetPosition({0, GetNode()->Position().y});
}

// Also starts the line's life again. Arrange calls this for the whole list, so a new line keeps
// the older ones on show for another two seconds. The goal is stored at once, so that Arrange can
// stack by final sizes while the scaling still runs.
void AssetLogItem::SetScale(float scale) {
	sumTime = 0;
	goalScale = scale;
	scaling.Stop();
	scaling = ScaleTo(scale);
}

Task<> AssetLogItem::ScaleTo(float scale) {
	constexpr float length = 0.15f;
	const float from = GetNode()->Scale().y;
	for (float time = 0; time < length; time += FrameTime()) {
		GetNode()->SetScale(Lerp(from, scale, Curve::Out().At(time / length)));
		co_await NextFrame();
	}
	GetNode()->SetScale(scale);
}

void AssetLogItem::SetYPos(float height, bool stopAppearing) {
	sumTime = 0;
	// A stopped Appear would leave the line partway in with a bright frame, so its end state is
	// set by hand.
	if (stopAppearing) {
		appearing.Stop();
		frame->color.a = oldFrame;
		GetNode()->SetPosition({0, GetNode()->Position().y});
	}
	moving.Stop();
	moving = MoveTo(height);
}

Task<> AssetLogItem::MoveTo(float height) {
	constexpr float length = 0.06f;
	const float from = GetNode()->Position().y;
	for (float time = 0; time < length; time += FrameTime()) {
		GetNode()->SetPosition({GetNode()->Position().x, Lerp(from, height, Curve::Out().At(time / length))});
		co_await NextFrame();
	}
	GetNode()->SetPosition({GetNode()->Position().x, height});
}

// A line that is fading or back in the pool is not inited and no longer counts time.
void AssetLogItem::Step() {
	if (!inited)
		return;
	if (sumTime < lineLife) {
		sumTime += FrameTime();
		return;
	}
	FadeAway();
}

void AssetLogItem::FadeAway() {
	if (!inited)
		return;
	// Cleared first, so that a second call, from Step or from StayBelowBanners, cannot start
	// another fade.
	inited = false;
	disappearing = Disappear();
}

float AssetLogItem::GetTop() const {
	return GetNode()->Position().y + GetScale() * GetFrameHeight();
}

// A line whose time ran out stays in the list, and keeps its place there, until this has ended.
Task<> AssetLogItem::Disappear() {
	constexpr float length = 0.2f;
	for (float time = 0; time < length; time += FrameTime()) {
		whole->color.a = 1 - Curve::Out().At(time / length);
		co_await NextFrame();
	}
	DoDestroy();
}

void AssetLogItem::DoDestroy() {
	inited = false;
	// Leaves the list before it goes back, so that the list does not hold a line which the pool
	// may hand out again.
	AssetLogManager::Instance().RemoveItem(this);
	if (poi)
		poi->DoReturn();
}

// -- the list

void AssetLogManager::Made() {
	LocaleManager::Instance().Add(this);
	if (DefaultUIManager::Exists()) {
		DefaultUIManager::Instance().changed.Connect(this, &AssetLogManager::PlaceAboveMenus);
		PlaceAboveMenus();
	}
	PlayerSignals::Current().assetChanged.Connect(this, &AssetLogManager::OnAssetChanged);
	PlayerSignals::Current().itemDropped.Connect(this, &AssetLogManager::ShowLog);
}

// The skills that wait for their turn stand between the menus and the lines.
void AssetLogManager::PlaceAboveMenus() {
	constexpr float left = -352, above = 100;
	container->SetPosition({left, DefaultUIManager::Instance().GetBattleBottom() + above});
}

void AssetLogManager::OnAssetChanged(const AssetChange& change) {
	// Losses and silver are left out on this way only; dropped items go straight to ShowLog.
	if (change.type == eAssetType::Silver || change.change <= 0)
		return;
	AssetInfoClass gain;
	gain.assetType = change.type;
	gain.amount = change.change;
	gain.plusAmount = change.plusAmount;
	ShowLog(gain);
}

void AssetLogManager::ShowLog(const AssetInfoClass& gain) {
	// Checked when a gain arrives, not when its line enters: what already waits still comes after
	// the option is switched off. Types that stand behind Item in the enum get no line.
	if (!inited || !GameState::Current().InStages() || gain.assetType > eAssetType::Item ||
	    GameOption::GetOptionValue(eOptionType::ShowAssetLog) == 0)
		return;
	// With 50 waiting, the next gain pushes out the one that has waited longest.
	waiting.push_back(gain);
	if (waiting.size() > mostWaiting)
		waiting.pop_front();
}

void AssetLogManager::RemoveItem(AssetLogItem* line) {
	std::erase_if(logList, [&](const Ref<AssetLogItem>& one) { return !one || one == line; });
}

void AssetLogManager::DoUpdateLocale() {
	// DoDestroy takes the line out of the list through RemoveItem, which is what ends this loop.
	// Gains that still wait are kept, since their text is only written when they enter.
	while (!logList.empty())
		if (AssetLogItem* const line = logList.back().Get())
			line->DoDestroy();
		else
			logList.pop_back();
}

void AssetLogManager::Step() {
	// Comes first, so that lines it removes make room for a new one in the same frame.
	StayBelowBanners();
	pause = std::max(0.0f, pause - FrameTime());
	// A full list lets nobody in until its oldest lines have gone.
	if (waiting.empty() || pause > 0 || logList.size() >= mostLines)
		return;
	pause = betweenLines;
	const AssetInfoClass gain = std::move(waiting.front());
	// The gain is taken out before the pool is asked; if the pool has no object, it is dropped and
	// not tried again.
	waiting.pop_front();
	PoolingObjectInfo* pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "AssetLogItem");
	if (!pooled)
		return;
	pooled->Init(container.Get());
	Util::SetLayer(pooled->go.Get(), eLayerType::UI);
	AssetLogItem* line = pooled->go->Get<AssetLogItem>();
	line->Init(pooled, gain);
	line->Get<Box>()->PlaceNow(); // the older ones need its height
	// Must be last in the list before Arrange runs, which takes the last one for the newest.
	logList.emplace_back(line);
	Arrange();
}

// The oldest lines go before they reach the banners. Where these leave no room for one, none is shown, and neither
// below what covers the battle.
void AssetLogManager::StayBelowBanners() {
	constexpr float halfLine = 20;
	const UIManager& screen = UIManager::Instance();
	const float banners =
	    MessageManager::Exists() ? MessageManager::Instance().GetBottom() : std::numeric_limits<float>::max();
	const float room = banners - container->Position().y;
	container->SetActive(!screen.characterInventoryShown && !screen.teamManagementShown && room >= halfLine);
	size_t leaving = 0;
	// Older lines lie higher, so the search stops at the first that fits, and the newest is never
	// sent away. With a room of 100 and tops at 130, 105 and 70, the first two leave.
	while (leaving + 1 < logList.size() && (!logList[leaving] || logList[leaving]->GetTop() > room))
		if (AssetLogItem* const line = logList[leaving++].Get())
			line->FadeAway();
	// Erased only after the loop, since FadeAway leaves the list alone. These lines still fade on
	// screen but no longer count towards the limit or get arranged.
	logList.erase(logList.begin(), logList.begin() + ptrdiff_t(leaving));
}

// The newest line stands below at full size; older ones lie above it, each a little smaller.
void AssetLogManager::Arrange() {
	// With frames 30 high, three lines get the scales 1, 0.95 and 0.9 and the heights 0, 30 and
	// 58.5.
	float height = 0;
	for (size_t newer = 0; newer < logList.size(); newer++) {
		AssetLogItem& line = *logList[logList.size() - 1 - newer];
		line.SetScale(1 - 0.05f * float(newer));
		line.SetYPos(height, newer > 0);
		height += line.GetScale() * line.GetFrameHeight();
	}
}

// -- changes

void AssetUpdateEffectManager::Show(Vector3 place, const AssetInfoClass& asset, int64_t change) {
	const GameState& state = GameState::Current();
	const bool item = asset.assetType == eAssetType::Item;
	if (!state.inited || state.powerSaving || (asset.assetType == eAssetType::Silver && !state.InStages()))
		return;
	// Items depend on the frame rate option, currencies on the graphics option.
	if (item ? GameOption::GetOptionValue(eOptionType::GameFPS) < 2
	         : GameOption::GetOptionValue(eOptionType::GameGraphics) == 0)
		return;
	PoolingObjectInfo* pooled = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, "AssetUpdateEffect");
	if (!pooled)
		return;
	pooled->Init(GetNode());
	Util::SetLayer(GetNode(), TopAssetUI::Instance().IsShow() ? eLayerType::MessageBox : eLayerType::UI);
	pooled->go->Get<AssetUpdateEffect>()->Show(pooled, place, asset, change);
}

// The arguments are taken by value because the coroutine runs on after its caller has returned.
Task<> AssetUpdateEffect::Show(Ref<PoolingObjectInfo> pooled, Vector3 place, AssetInfoClass asset, int64_t change) {
	const RewardLook look = Util::GetRewardLook(asset);
	icon->Set(look.atlas, look.icon);
	amount->SetText((change >= 1 ? "+" : "-") + ExtensionMethods::ToAbbFormat(std::abs(change)));
	amount->SetColor(change >= 1 ? Color::FromHex("09FF00") : Color::FromHex("D2D2D2"));
	// Over windows the bar stands at the top, so that the change sinks from it. It has no items.
	const bool above = asset.assetType != eAssetType::Item && TopAssetUI::Instance().IsShow();
	const float way = above ? -1 : 1;
	Get<Panel>()->depth = above ? 50001 : asset.assetType == eAssetType::Jewel ? 15 : 13;
	Get<Panel>()->sortingOrder = above ? 1002 : 0;
	// Set in world space and read back in local space, which turns the cell's place into one that
	// offsets can be added to. The change moves from 20 to 40 above it, or from 20 to 40 below
	// when it sinks.
	GetNode()->SetWorldPosition(place);
	const Vector3 start = GetNode()->Position() + Vector3(-17, 20 * way);
	for (float time = 0; time < 1; time += FrameTime()) {
		GetNode()->SetPosition(start + Vector3(0, 20 * way * Curve::Out().At(time)));
		// Comes to 1 minus the eased time: at an eased 0.25 the alpha is 0.75.
		Get<Panel>()->alpha = std::clamp(1.5f - (0.5f + Curve::Ease().At(time)), 0.0f, 1.0f);
		co_await NextFrame();
	}
	if (pooled)
		pooled->DoReturn();
}
