/*
 * Prints messages to the error output and passes them on to the registered listeners. Info, Error,
 * Exception and a failed Guard all end in Tell, which prints first and then makes the round.
 */
#include "engine/log.h"

#include <cstdio>
#include <exception>
#include <map>

namespace {

std::map<int, Log::Listener> listeners;
int lastListener = 0;
bool telling = false;
bool printing = true;

void Tell(Log::Kind kind, std::string_view text, std::string_view trace) {
	if (printing) {
		// The order must match the values of Kind.
		static constexpr const char* names[] = {"error: ", "exception: ", ""};
		fprintf(stderr, "%s%.*s%s%.*s\n", names[int(kind)], int(text.size()), text.data(), trace.empty() ? "" : " in ",
		        int(trace.size()), trace.data());
	}
	if (telling)
		return;
	telling = true;
	const Log::Line line{kind, std::string(text), std::string(trace)};
	// A copy lets a listener call Listen or Unlisten during the round; one removed meanwhile still
	// gets this line.
	const auto current = listeners;
	for (const auto& [number, listener] : current) {
		try {
			listener(line);
		} catch (const std::exception& error) {
			fprintf(stderr, "exception: %s in a log listener\n", error.what());
		}
	}
	telling = false;
}

} // namespace

void Log::Info(std::string_view text) {
	Tell(Kind::Other, text, {});
}

void Log::Error(std::string_view text, std::string_view trace) {
	Tell(Kind::Error, text, trace);
}

void Log::Exception(std::string_view text, std::string_view trace) {
	Tell(Kind::Exception, text, trace);
}

int Log::Listen(Listener listener) {
	// Numbers start at 1 and are not given out twice.
	listeners[++lastListener] = std::move(listener);
	return lastListener;
}

void Log::Unlisten(int number) {
	listeners.erase(number);
}

void Log::SetPrinting(bool on) {
	printing = on;
}

bool Log::Guard(const std::function<void()>& call, const std::function<std::string()>& where) {
	try {
		call();
		return true;
	} catch (const std::exception& error) {
		// `where` runs only after a failure, so a costly trace does not burden calls that succeed.
		Exception(error.what(), where());
	}
	return false;
}
