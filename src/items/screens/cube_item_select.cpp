/*
 * Lists what the player's bag offers for one place of a cube recipe, and choosing an entry
 * confirms the window at once.
 */
#include "items/screens/cube_item_select.h"

#include "data/my_player.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/cube_run.h"
#include "ui/doors/items.h"

static const auto window = WindowOf<CubeItemSelect>(Open::CubeItemSelect).Sample([] {
	Open::CubeItemSelect(nullptr, CubeRun(GetMagicCubeList()[3]), CubeRun::Source);
});

void CubeItemSelect::Made() {
	selectItemListView->chosen.Connect(this, [this] { OnClick_Confirm(); });
}

void CubeItemSelect::Show(const CubeRun& run, size_t place) {
	// Just the source of a transfer asks for a least level: 7 reads "+7" there, while 0 falls back
	// to the recipe's title.
	const int32_t level = run.IsTransfer() && place == CubeRun::Source ? run.recipe->materialReinfoceLevel : 0;
	wanted->SetText(level == 0 ? run.recipe->GetTitle()
	                           : Format(Locale::Text("{0} 강화 레벨 이상"), Format("+{0}", level)));
	selectItemListView->Init(run.GetCandidates(MyPlayer(), place), Locale::Text("아이템이 인벤토리에 없습니다."),
	                         false);
}
