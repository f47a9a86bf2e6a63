#pragma once

#include "engine/widget.h"

#include <vector>

class ClipPlayer;

enum class SpriteMode { Simple, Sliced, FilledFromLeft, FilledFromRight, FilledFromBottom, FilledFromTop, FilledRound };

// A picture by atlas and name. An empty name draws nothing.
class Sprite : public Widget {
public:
	Sprite() : Widget(Look::Sprite) {}

	void Set(std::string newAtlas, std::string newName);
	void SetName(std::string newName) { Set(atlas, std::move(newName)); }
	const std::string& Name() const { return name; }
	const std::string& Atlas() const { return atlas; }

	// Takes the picture's own size; leaves it when the art list does not know the name.
	void ToSnap();

	Vector2 Natural(float room) const override;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	SpriteMode mode = SpriteMode::Simple;
	float fill = 1;
	float glow = 0;
	bool mirrored = false;
	bool fit = false; // keeps the picture's proportions within its size

private:
	std::string atlas;
	std::string name;
};

// A large picture of its own, by the key of its asset. One that is marked so stays empty until somebody has loaded it
// and calls `Show`.
class Texture : public Sprite {
public:
	void Made() override;
	void Show() { SetName(addressableTextureKey); }
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }

	std::string addressableTextureKey;
	bool ClearTextureOnBuild = false;
};

// Tells the size of pictures, so that rules and layouts need no screen. The view answers from the art list.
class Pictures {
public:
	virtual ~Pictures() = default;
	// Zero for a name that the art list does not know.
	virtual Vector2 SizeOf(const std::string&, const std::string&) { return {}; }
	// Nothing that the last frame showed is still to be made.
	virtual bool Complete() const { return true; }
	// Somebody waits for what this frame shows: making it may take longer than usual.
	virtual void Hurry() {}
};

// The current frame of a clip as a picture, such as a unit's portrait.
class ClipSprite : public Widget {
public:
	ClipSprite() : Widget(Look::ClipSprite) {}

	Ref<ClipPlayer> player;
	Color team{0.18f, 0.43f, 0.86f, 1}; // of the figure's cloth
	bool mirrored = false;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
	void Relink(Binder& binder) override;
};

// Eight corners round a centre, each 0 to above 1 away from it.
class PolygonGraph : public Widget {
public:
	PolygonGraph() : Widget(Look::PolygonGraph) {}

	std::vector<float> corners = std::vector<float>(8, 0.0f);
	Color edge;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
};
