#pragma once

#include "engine/log.h"
#include "foundation/singleton.h"

#include <set>
#include <string>

// Sends the errors of the game to its developers, each text once a run.
class ErrorReports : public Singleton<ErrorReports> {
public:
	~ErrorReports() override;
	void Listen();

private:
	void Report(const Log::Line& line);

	int listener = -1;
	std::set<std::string> reported;
};
