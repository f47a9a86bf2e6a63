#pragma once

#include <functional>
#include <string>
#include <string_view>

// Messages for developers. Listeners (the error report, tests) get each one; what a listener itself logs is printed
// but not sent round again.
namespace Log {

enum class Kind { Error, Exception, Other };

struct Line {
	Kind kind;
	std::string text;
	std::string trace; // where it happened: the call and the path of its node
};

void Info(std::string_view text);
void Error(std::string_view text, std::string_view trace = {});
void Exception(std::string_view text, std::string_view trace);

using Listener = std::function<void(const Line&)>;
// The number removes the listener again.
int Listen(Listener listener);
void Unlisten(int number);

// Switches the printing to the error output, which tests of errors do not want.
void SetPrinting(bool on);

// Runs a call whose errors must end only that call: they are logged with `where` as trace. Tells whether it succeeded.
bool Guard(const std::function<void()>& call, const std::function<std::string()>& where);

} // namespace Log
