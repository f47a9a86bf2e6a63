/*
 * Turns a constant table of tips into translated headline and detail texts. GetPlayTips builds the
 * whole list anew at each call and keeps nothing, so a caller that stores the result has to ask
 * again after a change of language.
 */
#include "guide/play_tips.h"

#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"

#include <array>

namespace {

struct TipRow {
	const char* headline;
	// Unused places stay null. The armour tip fills all four, so a fifth point needs a larger
	// array.
	std::array<const char*, 4> points{}; // below it, as a list where there are several
};

constexpr TipRow rows[] = {
    {"영웅 능력치 상승은 영웅 승급 > 장비 아이템 강화 > 영혼의 장비 업그레이드 > 영웅 강화 > 영웅 레벨업 순으로 "
     "능력치 상승 폭이 큽니다.",
     {"먼저 영웅 메뉴에서 영웅을 소환하고 승급을 해보세요."}},
    {"환생을 하면 영웅 레벨과 퀘스트, 그리고 보유 실버가 초기화 됩니다.",
     {"하지만 이외의 데이터는 그대로 유지되며, 특히 환생 후 얻는 환생 포인트로 영웅을 영구적으로 강화 할 수 "
      "있습니다."}},
    {"실버 퀘스트를 통해 실버를 얻고 영웅 레벨업을 시켜 보세요."},
    {"스테이지에서 모든 영웅이 전멸하면 이전 스테이지로 돌아가고 모든 영웅이 부활합니다."},
    {"스테이지에서 죽은 영웅은 다음 스테이지에서 체력 10%를 회복한 상태로 부활합니다.",
     {"부활 시 체력 회복량은 유물 아이템으로 증가시킬 수 있습니다."}},
    {"환생 시 클리어한 스테이지 레벨에 따라 환생 포인트를 더 많이 얻을 수 있습니다."},
    {"영웅의 능력치가 상승하는 아이템의 종류는 영혼의 장비 아이템, 일반 장비 아이템, 룬 아이템, 부적 아이템이 "
     "있습니다.",
     {"룬 아이템은 룬 슬롯에 장착하면 모든 영웅에게 효과가 적용되며, 영혼의 장비 아이템과 일반 장비 아이템, 부적 "
      "아이템은 영웅별로 장착할 수 있습니다."}},
    {"아이템의 등급 순서는 [FFFFFF]C등급[-] → [00FF00]B등급[-] → [FFDB00]A등급[-] → [BD00FF]S등급[-]이 있습니다.",
     {"아이템 등급 업그레이드는 합성 및 승급을 통해 가능합니다."}},
    {"방어구의 종류는 천, 가죽, 사슬, 판금이 있고 머리, 가슴, 다리, 손, 발 부위별로 착용 가능합니다.",
     {"마법사, 흑마법사, 힐러: 천 계열 방어구 착용 가능", "사냥꾼, 거너, 버퍼, 암살자: 천, 가죽 계열 착용 가능",
      "광전사, 나이트: 천, 가죽, 사슬 계열 착용 가능", "탱커, 성기사: 모든 계열 착용 가능"}},
    {"부적 아이템은 영웅의 부적 칸에 장착 할 수 있으며, 월드 보스를 처치하거나 경매장을 통해 얻을 수 있습니다."},
    {"부적 아이템은 한 번 장착하면 재사용 될 수 없으며, 부적 슬롯 초기화 시에는 영구적으로 삭제됩니다."},
    {"영웅을 능력치를 향상 시킬 때 가장 크게 작용하는 것은 영웅 승급입니다."},
};

} // namespace

std::vector<PlayTip> Util::GetPlayTips() {
	std::vector<PlayTip> tips;
	for (const TipRow& row : rows) {
		PlayTip& tip = tips.emplace_back();
		tip.headline = tip.detail = Locale::Text(row.headline);
		// A second point makes it a list: the four armour points each get a mark, while a single
		// point stands below its headline without one.
		const std::string mark = row.points[1] ? Util::GetNonBreakSpecialChar("-") : std::string();
		// Each point is translated by itself and starts a new line; null places are skipped.
		for (const char* const point : row.points)
			if (point)
				tip.detail += Format("\r\n{0}{1}", mark, Locale::Text(point));
	}
	return tips;
}
