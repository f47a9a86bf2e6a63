/*
 * Gives the picture widgets their natural size and reads their attributes. A sprite stores only
 * atlas and name; the size is asked anew from the `pictures` of the current game, so `Natural` and
 * `ToSnap` need a current game. A `Read` lets its base class take its attributes first, then takes
 * its own.
 */
#include "engine/sprite.h"

#include "engine/attributes.h"
#include "engine/binding.h"
#include "engine/clip.h"
#include "engine/game.h"

// The natural size depends on the picture, so a new one calls for `Invalidate` unless the layout
// fixes both width and height.
void Sprite::Set(std::string newAtlas, std::string newName) {
	if (newAtlas == atlas && newName == name)
		return;
	atlas = std::move(newAtlas);
	name = std::move(newName);
	if (layout.width <= 0 || layout.height <= 0)
		Invalidate();
}

// The size goes into the layout too, so a later `Set` no longer invalidates, and `Natural` scales
// the next picture to this width.
void Sprite::ToSnap() {
	const Vector2 size = Game::Current().pictures->SizeOf(atlas, name);
	if (size.x <= 0 || size.y <= 0)
		return;
	layout.width = size.x;
	layout.height = size.y;
	SetSize(size.x, size.y);
	Invalidate();
}

Vector2 Sprite::Natural(float room) const {
	const Vector2 size = Game::Current().pictures->SizeOf(atlas, name);
	if (size.x <= 0 || size.y <= 0)
		return {0, 0};
	// Given a width, or too little room, it keeps its proportions.
	const bool given = layout.width > 0;
	// For a picture of 200 x 100, a layout width of 50 gives 50 x 25. Without one, a room of 100
	// gives 100 x 50, and a room of 0 or 300 leaves 200 x 100.
	const float factor = given ? layout.width / size.x : room > 0 && room < size.x ? room / size.x : 1;
	return size * factor;
}

void Sprite::Read(Attributes& attributes) {
	static const std::pair<std::string_view, SpriteMode> modes[] = {{"simple", SpriteMode::Simple},
	                                                                {"sliced", SpriteMode::Sliced},
	                                                                {"filledFromLeft", SpriteMode::FilledFromLeft},
	                                                                {"filledFromRight", SpriteMode::FilledFromRight},
	                                                                {"filledFromBottom", SpriteMode::FilledFromBottom},
	                                                                {"filledFromTop", SpriteMode::FilledFromTop},
	                                                                {"filledRound", SpriteMode::FilledRound}};

	Widget::Read(attributes);
	attributes.Get("atlas", atlas);
	// "name" is the node's.
	attributes.Get("picture", name);
	attributes.Get("mode", mode, modes);
	attributes.Get("fill", fill);
	attributes.Get("glow", glow);
	attributes.Get("mirrored", mirrored);
	attributes.Get("fit", fit);
}

// A name that is already set wins over the key.
void Texture::Made() {
	if (!ClearTextureOnBuild && Name().empty())
		Show();
}

void Texture::Read(Attributes& attributes) {
	Sprite::Read(attributes);
	attributes.Get("addressableTextureKey", addressableTextureKey);
	attributes.Get("ClearTextureOnBuild", ClearTextureOnBuild);
}

void ClipSprite::Relink(Binder& binder) {
	binder.Field("player", player);
}

void ClipSprite::Read(Attributes& attributes) {
	Widget::Read(attributes);
	attributes.Get("mirrored", mirrored);
}

void PolygonGraph::Read(Attributes& attributes) {
	Widget::Read(attributes);
	attributes.Get("edge", edge);
}
