/*
 * Shows a hero with his name and battle power, and below him a list of effects whose lines open
 * their details on a tap. Derived windows supply both through ShowHero and ShowEffects.
 */
#include "heroes/screens/apply_effect_window.h"

#include "foundation/amount_text.h"
#include "foundation/locale.h"
#include "ui/doors/dialogs.h"
#include "ui/toast.h"

void ShowApplyEffectItem::Init(const EffectValueInfo& shown) {
	// Kept as the item's own copy, since the details are only put together when the line is
	// tapped.
	info = shown;
	title->SetText(info.title);
	ground->frame = info.isStat ? "row" : "rowBright";
}

void ShowApplyEffectItem::OnClick_Item() {
	Open::SimpleLongOK(nullptr, info.GetDetails());
}

void ApplyEffectWindow::ShowHero(const UserCharacterInfo& hero, const std::string& name, int64_t battlePower) {
	heroStage->Show(hero);
	heroName->SetText(name);
	battlePowerValue->SetText(ExtensionMethods::ToAbbFormat(battlePower));
}

void ApplyEffectWindow::ShowEffects(const std::vector<EffectValueInfo>& infos) {
	itemList.Show(scrollView->GetNode(), infos,
	              [](ShowApplyEffectItem& item, const EffectValueInfo& info) { item.Init(info); });
	// The message stands in for an empty list.
	message->SetActive(infos.empty());
	scrollView->ToStart();
}

void ApplyEffectWindow::OnClick_Help() {
	Toast::Instance().Show(
	    eToastType::CenterMessage,
	    Locale::Text("내 정보외 다른 유저의 능력치 정보에서는 보통 길드 추가 효과 등이 반영되지 않습니다."));
}
