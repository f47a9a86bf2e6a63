#pragma once

#include "engine/binding.h"
#include "engine/sprite.h"
#include "engine/task.h"

#include <functional>

// The land behind one kind of battle: strips of pictures side by side, each one screen wide, which scroll together.
class BGLayer : public Component {
public:
	// Puts the pieces side by side. Every other picture is mirrored, so that no seam shows, and the first one comes
	// again as the last, where the land begins anew.
	void Made() override;
	// Loads its pictures, one after the other, and tells whether all of them came.
	Task<> InitAsync(std::function<void(bool)> onComplete);
	void SetShow(bool show) { SetActive(show); }
	void SetPosition(float pos);
	Vector2 GetCurPos() const;
	std::string GetCurTextureName() const;
	// After so many screens it looks as at the start.
	int32_t GetBGCount() const;

private:
	std::vector<Ref<Node>> layers; // the strips; the first one counts
	BIND(BGLayer, layers)

	std::vector<Ref<Texture>> texList;
};
