#pragma once

#include "view/canvas.h"

#include <vector>

// Lets what is drawn from here on fade towards the edges of an area, or show only as far as a mask is opaque. It keeps
// what lay there before and draws that over again at its end, so it needs nothing that a renderer without a graphics
// card cannot do.
class Veil {
public:
	Veil(Canvas& canvas, Area area, int softness); // pixels over which each edge fades
	Veil(Canvas& canvas, Area area, const Image& mask);

	void End(Canvas& canvas) const;

private:
	struct Part {
		Area area{};
		Image behind; // as opaque as the veil is there
	};

	template<class F>
	void Keep(Canvas& canvas, Area wanted, const F& openness);

	std::vector<Part> parts;
};
