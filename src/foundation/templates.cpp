/*
 * Creates nodes by kind and name. Makers are kept in one table under their prefab path; Exists and
 * CreateGameObject both ask FindMaker first, so a maker goes before a layout or an effect of the
 * same name. SetLayer works on finished trees and does not touch the table.
 */
#include "foundation/templates.h"

#include "engine/camera.h"
#include "engine/effects.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "engine/log.h"

#include <map>

// Built at the first call, so Register also works while other files' statics are being
// initialised.
static std::map<std::string, Templates::Maker, std::less<>>& Makers() {
	static std::map<std::string, Templates::Maker, std::less<>> makers;
	return makers;
}

bool Templates::Register(eGamePrefabType kind, std::string_view name, Maker maker) {
	// A second maker for the same path is not taken: the first stays and the result is false.
	return Makers().emplace(Util::GetPrefabPath(kind, name), maker).second;
}

std::string Util::GetPrefabPath(eGamePrefabType prefabType, std::string_view prefabName) {
	return "Prefabs/" + std::string(EnumName(prefabType)) + "/" + std::string(prefabName);
}

static Templates::Maker FindMaker(eGamePrefabType kind, std::string_view name) {
	// The maker of its own goes first: "Prefabs/Unit/Orc", then "Prefabs/Unit/" for the whole
	// kind.
	for (const std::string& path : {Util::GetPrefabPath(kind, name), Util::GetPrefabPath(kind, {})})
		if (const auto maker = Makers().find(path); maker != Makers().end())
			return maker->second;
	return nullptr;
}

bool Templates::Exists(eGamePrefabType kind, std::string_view name) {
	return FindMaker(kind, name) || (kind == eGamePrefabType::UI && Layouts::Exists(name)) ||
	       (kind == eGamePrefabType::Effect && Effects::Current().Find(name));
}

Node* Util::CreateGameObject(eGamePrefabType prefabType, std::string_view prefabName) {
	Node* root = Game::Current().Root();
	if (const Templates::Maker maker = FindMaker(prefabType, prefabName)) {
		Node* node = root->AddChild(std::string(prefabName));
		const Building building(*node);
		maker(node);
		return node;
	}
	if (prefabType == eGamePrefabType::UI && Layouts::Exists(prefabName))
		return Layouts::Load(prefabName, root);
	if (prefabType == eGamePrefabType::Effect)
		if (Particles* effect = Effects::Current().Make(prefabName, root))
			return effect->GetNode();
	Log::Error("Error CreateGameObject, path:" + GetPrefabPath(prefabType, prefabName) +
	           ", name:" + std::string(prefabName));
	return nullptr;
}

static bool IsOfGuild(const Node& node) {
	return Layers::IsSticky(node.layer);
}

void Util::SetLayer(Node* parent, eLayerType lt, bool setForce) {
	if (!setForce && (parent->name == "Exclude" || parent->name == "AssetInfo" || IsOfGuild(*parent)))
		return;
	parent->layer = int(lt);
	for (const auto& child : parent->Children()) {
		// A child named "Exclude" still gets the new layer here; the call below then returns
		// before it reaches that child's own children.
		if (setForce || !IsOfGuild(*child))
			child->layer = int(lt);
		SetLayer(child.get(), lt, setForce);
	}
}
