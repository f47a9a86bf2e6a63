#pragma once

#include "engine/signal.h"
#include "foundation/enum.h"

#include <string>

// Notice, ShallUpdate, NewDownload and PrepareServerMaintance show as a banner.
ENUM(eSystemPopupType, None, Custom, Custom2, Notice, MustUpdate, ShallUpdate, ErrorConnectToServer,
     RetryConnectToServer, CriticalError, NeedToReLogin, Block, Lock, ABDownload, NoticeServerError, NewDownload,
     GameQuit, ServerMaintance, StandbyConnect, PrepareServerMaintance, Warning = 20, Max)

// A message of the system over everything else. Texts may be empty.
struct SystemPopupInfo {
	eSystemPopupType popup = eSystemPopupType::None;
	std::string title{};
	std::string content{};
	std::string button{};
	std::string startTime{};
	std::string finishTime{};
};

namespace Util {

// Raised when something below the link needs a system popup; the link shows it.
Signal<const SystemPopupInfo&>& SystemPopupNeeded();

// Tells that a resource is missing, most likely for lack of space. A critical one ends the game.
void ShowResourceLoadError(bool critical);

} // namespace Util
