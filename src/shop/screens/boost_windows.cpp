/*
 * Sets up two windows that sell hours of a boost, one for levelling up and one for taking items
 * apart. Each constructor gives its own texts and its remaining time, Hours adds what can be
 * derived from the boost type, and WorkForSale receives the whole. AutoLevelUp also points the
 * guide's arrow at its button during the matching mission and animates its level signs.
 */
#include "shop/screens/boost_windows.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "shop/screens/buff_bar.h"

#include <algorithm>
#include <cmath>

static const auto autoLevelUp = WindowOf<AutoLevelUp>(eMessageBoxType::AutoLevelUp);
static const auto autoExtract = WindowOf<AutoExtract>(eMessageBoxType::AutoExtract);

namespace {

// What both windows have in common.
template<eBuffMenuType type>
TimeGoods Hours(TimeGoods goods) {
	// The type is a template parameter, so these functions capture nothing and stay valid after
	// Hours returns. They replace whatever the caller put into the same fields.
	goods.getMaxCount = [] { return BuffManager::GetMaxHours(type); };
	goods.getTime = [](int32_t hours) { return Format("{0} {1}", hours, Locale::Text("시간")); };
	goods.getPrice = [](int32_t hours) { return Mine<BuffManager>().GetPrice(type, hours); };
	goods.buy = [](int32_t hours) { return Mine<BuffManager>().BuyHours(type, hours); };
	goods.isOn = [] { return Mine<BuffManager>().IsEnable(type); };
	goods.turn = [](bool on) { Util::SwitchBoost(type, on); };
	return goods;
}

bool IsMission() {
	return GuideState::Current().currentMission == eMissionID::HeroAutoLevelUp;
}

} // namespace

AutoLevelUp::AutoLevelUp()
    : WorkForSale(Hours<eBuffMenuType::AutoLevelUp>({
          .light = 'g',
          .explanation = "* 자동 레벨업은 필요한 실버가 모일때 마다 순차적으로\r\n영웅의 레벨을 + 1씩 증가시킵니다.",
          .start = "자동 레벨업 시작",
          .more = "자동 레벨업 시간 추가",
          .started = "자동 레벨업이 활성화 되었습니다.",
          .getRemainSecs = [] { return MyPlayer().userSaveData.GetRemainSecForAutoLevelUp(); },
          .resume = "자동 레벨업 재개",
      })) {}

void AutoLevelUp::Show() {
	// The base window is set up before the arrow is asked for.
	WorkForSale::Show();
	if (IsMission())
		GuideState::Current().arrowAsked(buttonFrame.Get());
}

void AutoLevelUp::Hidden() {
	// Sent whatever the mission is now, as it may have changed while the window was open.
	GuideState::Current().arrowAsked(nullptr);
}

// The levels rise and fade, one after the other.
void AutoLevelUp::Step() {
	WorkForSale::Step();
	constexpr float length = 1.5f, height = 30; // seconds, px
	// The resting places are noted once, before the first move. Read later, they would include the
	// rise, and the signs would creep upwards.
	if (places.empty())
		for (const Ref<Label>& level : levels)
			places.push_back(level->GetNode()->Position());
	rising = std::fmod(rising + FrameTime() / length, 1.0f);
	for (size_t i = 0; i < levels.size(); i++) {
		// The signs share one clock, spaced evenly: with three of them and rising at 0.5, the
		// shares are 0.5, 0.83 and 0.17.
		const float share = std::fmod(rising + float(i) / float(levels.size()), 1.0f);
		levels[i]->GetNode()->SetPosition(places[i] + Vector3{0, height * share, 0});
		// Comes in fast and goes out slowly: a share of 0.1 gives 0.4, from 0.25 to 0.5 it is at
		// least 1, and 0.75 gives 0.5.
		levels[i]->color.a = std::min(4 * share, 2 * (1 - share));
	}
}

// Names gold as its asset, where AutoLevelUp leaves that field at its default.
AutoExtract::AutoExtract()
    : WorkForSale(Hours<eBuffMenuType::AutoExtract>({
          .light = 'a',
          .asset = eAssetType::Gold,
          .explanation =
              "자동 아이템 분해는 스테이지 전투에서 아이템 획득 시 지정된 아이템 분해 필터에 해당하는 아이템을 "
              "자동 분해합니다.",
          .start = "자동 아이템 분해 시작",
          .more = "자동 아이템 분해 시간 추가",
          .started = "자동 아이템 분해가 활성화 되었습니다.",
          .getRemainSecs = [] { return MyPlayer().userSaveData.GetRemainSecForAutoExtract(); },
          .resume = "자동 아이템 분해 재개",
      })) {}
