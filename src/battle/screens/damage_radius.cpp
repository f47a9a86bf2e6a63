#include "engine/binding.h"
#include "ui/message_box_manager.h"

// Explains how far the damage of a skill reaches.
class DamageRadius : public Window {
public:
	BIND(DamageRadius)
};

static const auto entry = WindowOf<DamageRadius>(eMessageBoxType::DamageRadius);
