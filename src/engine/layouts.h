#pragma once

#include "engine/node.h"

#include <string>
#include <string_view>
#include <vector>

class Styles;

// Windows and templates, each a file in assets/layouts. Loading one makes its nodes and widgets, fills the bound fields
// of its classes and connects its handlers, all by name. A fault in a file is a `FileError` with line and expectation.
namespace Layouts {

// Makes the content of "layouts/NAME.xml" below a node and returns its outermost node.
Node* Load(std::string_view name, Node* parent);
// The same, but it stays hidden until somebody shows it.
Node* LoadHidden(std::string_view name, Node* parent);
bool Exists(std::string_view name);

// From a text instead of a file, for tests.
Node* LoadText(std::string_view name, std::string_view xml, Node* parent);

// Every layout in the assets, without ".xml". Those in the folder "parts" stand within others and are not listed.
std::vector<std::string> Names();

// The colours, frames, fonts and lengths that layouts name.
const Styles& GetStyles();

} // namespace Layouts
