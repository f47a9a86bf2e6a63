#pragma once

#include "engine/ref.h"
#include "engine/signal.h"
#include "net/link.h"

#include <string>
#include <vector>

// Tells the server what it must not miss, such as a win: one after the other, and each again until it has answered.
class RepeatedReport : public Object {
public:
	~RepeatedReport() override { Leave(); }

	void Send(eServerAPIType api, std::string data);

	Signal<> received;
	Signal<> lost; // the server refused it, or did not answer for ten minutes

private:
	struct Report {
		eServerAPIType api;
		std::string data;
		double until; // by the game's time
	};

	void SendFirst();
	void TakeAnswer(const WWWResult& result);

	std::vector<Report> reports; // the oldest first
	bool waiting = false;
};
