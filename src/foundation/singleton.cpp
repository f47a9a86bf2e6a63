/*
 * Loads a manager's layout by type name; a name with a colon gets none, and without "UI Root" the
 * root is the parent.
 */
#include "foundation/singleton.h"

#include "engine/layouts.h"

Node* Singletons::MakeFromLayout(const std::string& name) {
	if (name.find(':') != std::string::npos || !Layouts::Exists(name))
		return nullptr;
	Node* root = Game::Current().Root();
	Node* interface = root->Child("UI Root");
	return Layouts::Load(name, interface ? interface : root);
}
