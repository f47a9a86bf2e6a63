/*
 * Listens to the log and sends its errors on while there is a network.
 */
#include "flow/error_reports.h"

#include "foundation/format.h"
#include "foundation/game_state.h"
#include "net/link.h"

ErrorReports::~ErrorReports() {
	if (listener >= 0)
		Log::Unlisten(listener);
}

void ErrorReports::Listen() {
	if (listener < 0)
		listener = Log::Listen([this](const Log::Line& line) { Report(line); });
}

void ErrorReports::Report(const Log::Line& line) {
	// Checked before the line is remembered, so an error met offline can still be sent when it
	// comes again.
	if (line.kind == Log::Kind::Other || !Util::IsNetworkReachable(false))
		return;
	if (!reported.insert(line.text + line.trace).second)
		return;
	Util::SendError(GameState::Current().inited
	                    ? Format("DeviceManager Application_logMessageReceived:{0}<br>{1}", line.text, line.trace)
	                    : Format("StartManager HandleLog: Error: {0}, stackTrace:{1}", line.text, line.trace));
}
