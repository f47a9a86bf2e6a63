#pragma once

#include "engine/particles.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Node;

// One effect by name: its parts run together.
struct Effect {
	std::vector<std::shared_ptr<const Emitter>> parts;
	float duration = 0.5f; // until `finished`; an effect that loops never ends by itself
	bool loops = false;
};

// What effects look like, read from `assets/effects`, where each feature has a file. Effects of a family share its
// parts and differ in colours, size and picture.
class Effects {
public:
	// Those of the running game, read when they are first asked for.
	static Effects& Current();

	// Both throw FileError and then keep what they had.
	void Load(const std::filesystem::path& folder);
	void LoadText(const std::string& text, const std::string& name);

	const Effect* Find(std::string_view name) const;

	// A node with the effect, ready to play. Its own `Particles` rule over those of the parts below it. Nothing when
	// there is no effect of that name.
	Particles* Make(std::string_view name, Node* parent) const;

	// How many of their particles are made, 0 to 1, for devices that are slow at drawing.
	float density = 1;

private:
	std::map<std::string, Effect, std::less<>> effects;
};
