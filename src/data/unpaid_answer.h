#pragma once

#include <stdexcept>

// The player goes on playing while the server thinks, and can have spent what a deal costs. Whoever takes the answer
// then throws this: so it counts as lost, and the server takes the deal back.
struct UnpaidAnswer : std::runtime_error {
	UnpaidAnswer() : runtime_error("the price was spent meanwhile") {}
};
