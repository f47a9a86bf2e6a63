#pragma once

#include "view/image.h"

struct FrameStyle;

// A painted box. Its shadow and glow reach beyond it by these margins.
struct PaintedFrame {
	Image image;
	int left = 0;
	int top = 0;
};

// Paints the frames, buttons and bars of the interface from the distance to a rounded box. A frame is painted once for
// each size and then drawn as a picture.
namespace Painter {

// Sizes are pixels of the screen; `scale` is how many of them one px of the style has. A picture is laid over the
// filling, centred, and cut to the border's inner edge.
PaintedFrame Frame(const FrameStyle& style, int width, int height, float scale = 1, const Image* picture = nullptr);
// How far the border reaches inwards.
float Border(const FrameStyle& style);

} // namespace Painter
