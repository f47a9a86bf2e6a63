#pragma once

#include "engine/draw_order.h"
#include "view/canvas.h"
#include "view/gallery.h"
#include "view/letters.h"
#include "view/typesetter.h"
#include "view/veil.h"

#include <vector>

class Art;
class Label;
class Styles;

// Draws the scene tree of the running game: each widget, figure, effect and text that shows, from the back to the
// front. It is the only reader of what the game's code fills in.
class SceneView {
public:
	// Puts its fonts and pictures into the running game, which has to end first.
	explicit SceneView(Canvas& canvas);
	~SceneView();

	// The screen's left edge within the canvas, where that is wider.
	void Draw(int left = 0);

	Gallery& Pictures() { return *gallery; }
	Typesetter& Texts() { return *texts; }

private:
	// Where a widget lies on the canvas, in whole pixels, and how many of them a px has.
	struct Spot {
		Area area;
		float scale;
	};

	void MakeAhead(const Node& hidden, Drawn above);
	void DrawSides();
	Spot Enter(const Drawn& drawn, const Widget& widget);
	void ApplyClip(const Drawn& drawn);
	Area ClipArea(const Drawn& drawn, int16_t number) const;
	void BeginVeils(const Drawn& drawn, int16_t number);
	void EndVeils(int16_t inner);
	void DrawWidget(const Drawn& drawn, const Widget& widget);
	void DrawFrame(const std::string& style, Area area, float scale, Color tint);
	void DrawButton(const Drawn& drawn, const Spot& spot);
	void DrawBar(const std::string& style, float value, SpriteMode fill, const Spot& spot, Color tint);
	void DrawSprite(const Drawn& drawn, const Spot& spot);
	void DrawLabel(const Drawn& drawn, const Spot& spot);
	void DrawField(const Drawn& drawn, const Spot& spot);
	void DrawGraph(const Drawn& drawn, const Spot& spot);
	void DrawClipSprite(const Drawn& drawn, const Spot& spot);
	void DrawFigure(const Drawn& drawn);
	void DrawParticles(const Drawn& drawn);
	void DrawTrail(const Drawn& drawn);

	Vector2 ToCanvas(const Drawn& drawn, Vector3 world) const;
	float Factor(float scale, float usual);

	Canvas& canvas;
	Art& art;
	const Styles& styles;
	Typesetter* texts;
	Gallery* gallery;
	Letters letters;
	DrawOrder order;

	int left = 0;
	int16_t clip = -1;
	bool clipped = false;
	// Of the clips with soft edges or a mask that are being drawn in, from the outermost inwards.
	std::vector<std::pair<int16_t, Veil>> veils;
	// Scales that were seen in the last frame: what keeps its scale is worth pictures of its own, what is growing right
	// now is drawn stretched.
	std::vector<float> steadyScales;
	std::vector<float> seenScales;
};
