/*
 * Plays a page of the game's own in the place of an advert and calls back when it has run its full
 * time. Load reports success at once; Show stores the callback, fills the page and starts Run,
 * which animates it frame by frame. Run hands out the reward at the end, whereas OnClick_Close
 * stops it and drops the callback. The back key closes the page in the same way.
 */
#include "shop/screens/advert_page.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "ui/motifs.h"

#include <cmath>
#include <utility>

// The callback does nothing but must be there, since Run calls it without a test.
static const bool pictured = Motifs::Add(
    "Advert", [](int) { AdvertPage::Instance().Show([] {}); }, 0,
    [] {
	    if (AdvertPage::Exists())
		    AdvertPage::Instance().OnClick_Close();
    });

namespace {

constexpr float length = 5; // seconds

constexpr const char* lands[] = {"advertMountains", "advertCoast", "advertBridge", "advertHills", "advertPlain"};

constexpr const char* tips[] = {"실버 퀘스트를 통해 실버를 얻고 영웅 레벨업을 시켜 보세요.",
                                "환생 시 클리어한 스테이지 레벨에 따라 환생 포인트를 더 많이 얻을 수 있습니다.",
                                "부활 시 체력 회복량은 유물 아이템으로 증가시킬 수 있습니다.",
                                "길드에 가입하면 여러가지 길드 버프를 적용 받아 더욱 빠르게 성장 할 수 있습니다.",
                                "영웅을 능력치를 향상 시킬 때 가장 크게 작용하는 것은 영웅 승급입니다.",
                                "아이템 등급 업그레이드는 합성 및 승급을 통해 가능합니다.",
                                "먼저 영웅 메뉴에서 영웅을 소환하고 승급을 해보세요."};

} // namespace

void AdvertPage::Join(GameFlow& flow) {
	flow.backKeyFirst.Fill("Advert", [] {
		// Exists is asked first, so the key does not reach for a page that was never made. The
		// result tells the caller whether the key was used up here.
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().OnClick_Close();
		return shown;
	});
}

static const bool joins = GameFlow::Add("AdvertPage", &AdvertPage::Join);

void AdvertPage::Load(const std::string&, const std::string&, std::function<void(const Answer&)> answer) {
	answer({.loaded = true});
}

void AdvertPage::Show(std::function<void()> earned) {
	onEarned = std::move(earned);
	Fill();
	page->SetActive(true);
	// An earlier run is stopped first, so that two runs never move the same page or pay out twice.
	running.Stop();
	running = Run();
}

// The heroes come in an order of their own, so that a new player soon sees some of the great ones.
void AdvertPage::Fill() {
	constexpr size_t step = 17;
	const size_t which = shownCount++;
	land->SetName(lands[which % std::size(lands)]);
	tip->SetText(Locale::Text(tips[which % std::size(tips)]));
	const UserCharacterData::HeroList heroes = Mine<UserCharacterData>().GetAllHeroList();
	// Starts at the last hero and goes on in steps of 17, wrapping round: with 20 heroes the
	// places are 19, 16, 13, 10. All heroes get their turn unless their number is a multiple of
	// 17. The list must not be empty.
	const UserCharacterInfo& hero = *heroes.at((heroes.size() - 1 + which * step) % heroes.size());
	bust->Set(hero.GetAtlas(), hero.GetPortrait());
	heroName->SetText(hero.GetHeroName());
}

// The land drifts by while the hero steps forward and breathes.
Task<> AdvertPage::Run() {
	constexpr float drift = 40, arrival = 0.6f, breath = 6; // px, seconds, px
	for (float time = 0; time < length; time += FrameTime()) {
		const float in = Curve::Out().At(std::min(time / arrival, 1.0f));
		// Drifts from 20 px right of the middle to 20 px left of it.
		land->GetNode()->SetPosition({drift * (0.5f - time / length), 0});
		bust->GetNode()->SetPosition({-360 * (1 - in), breath * std::sin(time * 2.2f)});
		countdown->fill = time / length;
		// Rounded up, so it begins at 5 and still reads 1 at 4.2 seconds; 0 never appears.
		secondsLeft->SetText(Format("{0}", int(std::ceil(length - time))));
		co_await NextFrame();
	}
	page->SetActive(false);
	// The member is emptied before the call, so one showing pays out once.
	std::exchange(onEarned, nullptr)();
}

void AdvertPage::OnClick_Close() {
	running.Stop();
	onEarned = nullptr;
	page->SetActive(false);
}
