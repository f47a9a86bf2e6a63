/*
 * Turns the outcome of an action into what the player sees: nothing on success, otherwise a toast
 * or a window about what is short. The overload with a caller opens that window when an amount is
 * missing and else falls back to the plain one, which picks a place and hands on to the one that
 * shows the toast. Each returns whether the action succeeded.
 */
#include "ui/outcomes.h"

#include "data/outcome.h"
#include "foundation/locale.h"
#include "items/item_rewards.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/toast.h"

namespace {

// Nothing for what no screen lets the player try.
std::string GetNotice(eOutcome kind) {
	switch (kind) {
	case eOutcome::NoNetwork:
		return Toast::GetMessage(eToastMessage::NeedToConnect);
	case eOutcome::MissionsFirst:
		return Locale::Text("다른 초보자 퀘스트부터 완료해 주세요.");
	case eOutcome::AllMissionsFirst:
		return Locale::Text("모든 초보자 퀘스트를 완료해야 사용 할 수 있습니다.");
	case eOutcome::NoRoom:
		return Toast::GetMessage(eToastMessage::FullInventory);
	case eOutcome::NotEnoughAsset:
		return Toast::GetMessage(eToastMessage::NotEnoughAsset);
	case eOutcome::NotEnoughMaterial:
		return Toast::GetMessage(eToastMessage::NotEnoughMaterial);
	case eOutcome::NotEnoughExp:
		return Locale::Text("레벨업에 필요한 경험치가 부족합니다.");
	default:
		return {};
	}
}

// In the middle of a window, else at the lower edge.
eToastType GetPlace(eOutcome kind) {
	if (kind == eOutcome::NoNetwork)
		return eToastType::NormalMessage;
	return MessageBoxManager::Instance().IsActiveMessageBox() ? eToastType::CenterMessage : eToastType::BottomMessage;
}

} // namespace

bool Util::TellOutcome(const Outcome& outcome) {
	return TellOutcome(outcome, GetPlace(outcome.kind));
}

bool Util::TellOutcome(const Outcome& outcome, eToastType place) {
	if (outcome)
		return true;
	// A notice that the outcome carries wins over the general text of its kind. If both are empty
	// no toast appears, but the result is still false.
	const std::string notice = outcome.notice.empty() ? GetNotice(outcome.kind) : outcome.notice;
	if (!notice.empty())
		Toast::Instance().Show(place, notice);
	return false;
}

bool Util::TellOutcome(const Outcome& outcome, iMessageBox* caller) {
	const AssetInfoClass& missing = outcome.missing;
	if (outcome || missing.amount == 0)
		return TellOutcome(outcome);
	// An item that cannot be turned into an `ItemInfo` gets the asset window instead.
	if (const std::optional<ItemInfo> item = missing.assetType == eAssetType::Item ? ToItem(missing) : std::nullopt)
		Open::NotEnoughItemConfirm(caller, *item, missing.amount);
	else
		Open::NotEnoughAssetConfirm(caller, missing.assetType, missing.amount, true);
	return false;
}
