#pragma once

#include "data/unit_kinds.h"

class Node;

namespace Util {

// Explains a job beside its badge: what it does, and which weapon and armour it wears.
void ShowClassInfoToolTip(Node* badge, eUnitJob job);

} // namespace Util
