#pragma once

#include "engine/label.h"

#include <string>
#include <vector>

// A text that a player could not read as it was meant.
struct TextFault {
	const Label* label;
	std::string what; // "is cut"
};

// All below the node that can be seen. A text may shrink to this share of its size.
std::vector<TextFault> FindTextFaults(const Node& node, float smallest);

// Goes through everything that the game can show and prints what does not fit, and each text that is not translated: in
// this language, or in all that are finished when it is empty.
void PrintTextFaults(const std::string& language, int width, int height);
