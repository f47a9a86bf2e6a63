/*
 * Passes popup requests on through a signal that lives in the current game, so the sender need not
 * know who shows them.
 */
#include "foundation/system_popup.h"

#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"

Signal<const SystemPopupInfo&>& Util::SystemPopupNeeded() {
	// Slots are told apart by type, so this wrapper gives the signal one of its own.
	struct Needed {
		Signal<const SystemPopupInfo&> signal;
	};
	return Game::Current().Slot<Needed>().signal;
}

void Util::ShowResourceLoadError(bool critical) {
	if (GameState::Current().systemPopupShown)
		return;
	SystemPopupInfo info;
	info.popup = critical ? eSystemPopupType::CriticalError : eSystemPopupType::Custom2;
	if (!critical)
		info.title = Locale::Text("경고");
	info.content = Locale::Text("디바이스의 저장 용량이 부족해서 리소스를 불러올 수 없습니다.") + "\r\n\r\n" +
	               Locale::Text("최소 200Mb의 저장 공간을 확보한 후 이용해 주세요.");
	SystemPopupNeeded()(info);
}
