/*
 * Draws one frame of the game: it takes the sorted list of visible things, sets the clip for each,
 * and hands it to the method for its look, which asks the gallery or the typesetter for a picture
 * or set text and places it on the canvas. Clips, veils and zoom are state of the canvas that
 * outlasts one call, so what one step pushes or sets a later one has to undo. Scales seen in one
 * frame are remembered for the next, to tell lasting sizes from passing ones. The drawing methods
 * also run for hidden nodes, to have their pictures made beforehand.
 */
#include "view/scene_view.h"

#include "engine/ahead.h"
#include "engine/art.h"
#include "engine/clip.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/layouts.h"
#include "engine/panel.h"
#include "engine/particles.h"
#include "engine/styles.h"
#include "foundation/locale.h"

#include <algorithm>
#include <cmath>

namespace {

// The art of figures is drawn twice its size where a unit of the world has this many pixels.
constexpr float pixelsPerUnit = 95;
constexpr float figureScale = 2;

int Round(float value) {
	return int(std::lround(value));
}

Area Inset(Area area, int by) {
	return {area.x + by, area.y + by, std::max(0, area.width - 2 * by), std::max(0, area.height - 2 * by)};
}

// In degrees, counterclockwise.
float TurnOf(const Node& node) {
	// Adds up the z angles of the node and all its parents.
	float turn = 0;
	for (const Node* one = &node; one; one = one->Parent())
		turn += one->Angles().z;
	return turn;
}

const ButtonLook& LookOf(const ButtonStyle& style, const Button& button) {
	// A toggle that is on keeps its chosen look, even while hovered, pressed or disabled.
	if (const Toggle* toggle = dynamic_cast<const Toggle*>(&button); toggle && toggle->IsOn())
		return style.chosen;
	switch (button.State()) {
	case ButtonState::Hover:
		return style.hover;
	case ButtonState::Pressed:
		return style.pressed;
	case ButtonState::Disabled:
		return style.disabled;
	default:
		return style.normal;
	}
}

} // namespace

SceneView::SceneView(Canvas& canvas)
    : canvas(canvas), art(Art::Current()), styles(Layouts::GetStyles()), letters(canvas) {
	// The gallery works with the typesetter, so that one is made first. Both then belong to the
	// game; the plain pointers kept here stay good because moving the owner does not move the
	// object.
	auto typesetter = std::make_unique<Typesetter>(styles);
	auto pictures = std::make_unique<Gallery>(canvas, art, styles, *typesetter);
	texts = typesetter.get();
	texts->SetLanguage(EnumName(Locale::GetCurrentSupportLanguage()));
	gallery = pictures.get();
	Game::Current().fonts = std::move(typesetter);
	Game::Current().pictures = std::move(pictures);
}

SceneView::~SceneView() = default;

void SceneView::Draw(int newLeft) {
	left = newLeft;
	clip = -1;
	if (texts->SetLanguage(EnumName(Locale::GetCurrentSupportLanguage())))
		letters.Forget(); // they know their fonts by address
	// Has to come before the clearing below, which wipes what it draws. A hidden node that has
	// become active is skipped, since the list brings it anyway.
	Ahead& ahead = Game::Current().Slot<Ahead>();
	if (ahead.hidden && !ahead.hidden->Active())
		MakeAhead(*ahead.hidden, {nullptr, Look::None, 0, -1, 1, nullptr});
	canvas.Clear({0, 0, 0, 1});
	const Screen& screen = Game::Current().screen;
	DrawSides();
	// Holds for everything in the list and is taken off again at the very end, beneath any clip or
	// veil of a panel.
	canvas.PushClip({left, 0, screen.width, screen.height});
	order.Update();
	for (const Drawn& drawn : order.All()) {
		ApplyClip(drawn);
		switch (drawn.look) {
		case Look::WorldSprite:
			DrawFigure(drawn);
			break;
		case Look::Particles:
			DrawParticles(drawn);
			break;
		case Look::Trail:
			DrawTrail(drawn);
			break;
		default:
			DrawWidget(drawn, drawn.As<Widget>());
			break;
		}
		// The drawing methods set zoom and turn as they need and leave them set, so they are put
		// back here for the next thing.
		canvas.SetZoom(1);
		canvas.SetTurn(0);
	}
	// Undone in the reverse order of their making: the last panel's clip, the veils around it,
	// then the clip of the screen.
	if (clipped)
		canvas.PopClip();
	clipped = false;
	EndVeils(-1);
	canvas.PopClip();
	// What this frame has seen becomes what the next one takes as steady; the other list is
	// emptied for reuse.
	std::swap(steadyScales, seenScales);
	seenScales.clear();
	gallery->NextFrame();
	// The hidden node is asked for in each frame until the gallery has all it needs, and until
	// then no time is reported as free.
	if (gallery->Complete())
		ahead.hidden = nullptr;
	ahead.hasTime = gallery->HasTime() && !ahead.hidden;
}

// Drawing something makes the pictures and letters that it needs. Nobody sees this, since the canvas is cleared
// afterwards.
void SceneView::MakeAhead(const Node& hidden, Drawn above) {
	// Taken by value, so that each branch hands its own layer and button down to its children
	// without touching its siblings. A sticky layer keeps the one from above.
	if (!Layers::IsSticky(hidden.layer))
		above.layer = uint8_t(std::clamp(hidden.layer, 0, Layers::count - 1));
	const Widget* const widget = hidden.Get<Widget>();
	if (widget && widget->visible && widget->color.a > 0) {
		above.component = widget;
		above.look = widget->look;
		// From here on the children count as standing on this button, as the sinking in Enter
		// expects.
		if (above.look == Look::Button)
			above.button = &above.As<Button>();
		DrawWidget(above, *widget);
		canvas.SetZoom(1);
		canvas.SetTurn(0);
	}
	// The root is inactive, so a child is asked for its own switch and not whether it is active as
	// a whole.
	for (const auto& child : hidden.Children())
		if (child->ActiveSelf())
			MakeAhead(*child, above);
}

// What the screen leaves of a wider window is wood, whose border shows only beside the screen.
void SceneView::DrawSides() {
	const Screen& screen = Game::Current().screen;
	if (canvas.Width() <= screen.width)
		return;
	const float scale = float(screen.height) / screen.ActiveHeight();
	// Pushes three edges of each piece out of the canvas. With a canvas of 1920, a screen of 1440,
	// left at 240 and scale 1, the pieces run from -40 to 240 and from 1680 to 1960, so just the
	// borders next to the screen show.
	const int beyond = Round(40 * scale), right = left + screen.width;
	const int height = screen.height + 2 * beyond;
	DrawFrame("base", {-beyond, -beyond, left + beyond, height}, scale, {});
	DrawFrame("base", {right, -beyond, canvas.Width() - right + beyond, height}, scale, {});
}

Vector2 SceneView::ToCanvas(const Drawn& drawn, Vector3 world) const {
	// The screen counts upwards from its lower edge and the canvas downwards from its top: at a
	// height of 1080, 100 becomes 980.
	const Vector2 point = order.ViewOf(drawn).ToScreen(world);
	return {float(left) + point.x, float(Game::Current().screen.height) - point.y};
}

void SceneView::ApplyClip(const Drawn& drawn) {
	if (drawn.clip == clip)
		return;
	// The old clip goes first, then the veils that no longer apply, then new veils and at last the
	// new clip. Things that follow each other with the same clip share all of this.
	if (clipped)
		canvas.PopClip();
	clip = drawn.clip;
	clipped = clip >= 0;
	EndVeils(clip);
	BeginVeils(drawn, clip);
	if (clipped)
		canvas.PushClip(ClipArea(drawn, clip));
}

Area SceneView::ClipArea(const Drawn& drawn, int16_t number) const {
	const Rect& region = order.Clips()[size_t(number)].region;
	// The low corner of the region is the lower one on the canvas too, so the top comes from the
	// high corner. Both are rounded before the size is taken, which keeps the edges on whole
	// pixels.
	const Vector2 low = ToCanvas(drawn, {region.x, region.y});
	const Vector2 high = ToCanvas(drawn, {region.x + region.width, region.y + region.height});
	return {Round(low.x), Round(high.y), Round(high.x) - Round(low.x), Round(low.y) - Round(high.y)};
}

// Those of a clip and of all around it that are not there yet.
void SceneView::BeginVeils(const Drawn& drawn, int16_t number) {
	if (number < 0)
		return;
	const DrawnClip& one = order.Clips()[size_t(number)];
	// Begins the outer ones first, so that the list grows from the outside inwards and EndVeils
	// can take them off its end.
	BeginVeils(drawn, one.above);
	const Panel& panel = *one.panel;
	// A mask goes before softness; a panel with neither needs no veil, and its clip alone cuts it.
	const bool masked = panel.clipping == Clipping::Picture && !panel.mask.empty();
	if ((!masked && panel.softness <= 0) ||
	    std::any_of(veils.begin(), veils.end(), [&](const auto& veil) { return veil.first == number; }))
		return;
	const Area area = ClipArea(drawn, number);
	const float scale = order.ViewOf(drawn).scale * std::abs(panel.GetNode()->WorldScale().x);
	if (masked)
		veils.emplace_back(number, Veil(canvas, area, gallery->Mask(panel.mask, area.width, area.height)));
	else
		veils.emplace_back(number, Veil(canvas, area, std::max(1, Round(panel.softness * scale))));
}

// Those that are not around this clip.
void SceneView::EndVeils(int16_t inner) {
	// Climbs from the inner clip outwards and relies on a surrounding clip having the lower
	// number. With clips 1 and 2 both in 0 and veils for 0 and 1, going to 2 climbs to 0: the veil
	// of 1 ends and that of 0 stays. With -1 all of them end.
	const auto isAround = [&](int16_t number) {
		while (inner > number)
			inner = order.Clips()[size_t(inner)].above;
		return inner == number;
	};
	for (; !veils.empty() && !isAround(veils.back().first); veils.pop_back())
		veils.back().second.End(canvas);
}

// How much something is stretched against the scale that its pictures are made for.
float SceneView::Factor(float scale, float usual) {
	// A difference under a thousandth counts as none.
	if (std::abs(scale - usual) < 0.001f * usual)
		return 1;
	// Noted even if it is steady already, or it would be forgotten after this frame. A scale of
	// 1.5 against 1 gives 1.5 in its first frame, so a usual picture is stretched; if it is still
	// there in the next, the result is 1 and a picture is made for it. The comparison is exact, so
	// a scale that keeps changing stays stretched.
	if (std::find(seenScales.begin(), seenScales.end(), scale) == seenScales.end())
		seenScales.push_back(scale);
	const bool steady = std::find(steadyScales.begin(), steadyScales.end(), scale) != steadyScales.end();
	return steady ? 1 : scale / usual;
}

SceneView::Spot SceneView::Enter(const Drawn& drawn, const Widget& widget) {
	const Node& node = *widget.GetNode();
	const Screen& screen = Game::Current().screen;
	const float usual = float(screen.height) / screen.ActiveHeight();
	const float scale = order.ViewOf(drawn).scale * std::abs(node.WorldScale().x);
	const float factor = Factor(scale, usual);
	const Vector2 origin = ToCanvas(drawn, node.WorldPosition());
	if (factor != 1)
		canvas.SetZoom(factor, origin.x, origin.y);
	// Angles count counterclockwise, hence the minus for the canvas. Zoom and turn both work
	// around the node's own place.
	if (const float turn = TurnOf(node); turn != 0)
		canvas.SetTurn(-turn, origin.x, origin.y);
	// While the canvas stretches, the area is measured at the usual scale, or the widget would
	// grow twice. At scale 1.5 against 1 it is laid out at 1 and the zoom of 1.5 does the rest.
	const float drawnScale = factor == 1 ? scale : usual;
	const Rect bounds = widget.Bounds();
	// Each edge is rounded by itself, so that neighbours meet.
	const int x = Round(origin.x + bounds.x * drawnScale);
	const int y = Round(origin.y - (bounds.y + bounds.height) * drawnScale);
	const int right = Round(origin.x + (bounds.x + bounds.width) * drawnScale);
	const int bottom = Round(origin.y - bounds.y * drawnScale);
	Spot spot{{x, y, right - x, bottom - y}, drawnScale};
	// What stands on a button sinks with it.
	if (drawn.button)
		if (const ButtonStyle* style = styles.Button(drawn.button->style))
			spot.area.y += Round(LookOf(*style, *drawn.button).down * drawnScale);
	return spot;
}

void SceneView::DrawWidget(const Drawn& drawn, const Widget& widget) {
	const Spot spot = Enter(drawn, widget);
	// A label goes on, since its text is placed by its own size and can show without an area.
	if (spot.area.Empty() && drawn.look != Look::Label)
		return;
	const Color tint = widget.color.WithAlpha(widget.color.a * drawn.alpha);
	// Comes before the look itself, so the frame lies behind it.
	if (!widget.frame.empty())
		DrawFrame(widget.frame, spot.area, spot.scale, tint);
	switch (drawn.look) {
	case Look::Button:
		DrawButton(drawn, spot);
		break;
	case Look::Label:
		DrawLabel(drawn, spot);
		break;
	case Look::Sprite:
		DrawSprite(drawn, spot);
		break;
	case Look::ClipSprite:
		DrawClipSprite(drawn, spot);
		break;
	case Look::PolygonGraph:
		DrawGraph(drawn, spot);
		break;
	case Look::TextField:
		DrawField(drawn, spot);
		break;
	case Look::ProgressBar: {
		const ProgressBar& bar = drawn.As<ProgressBar>();
		// Downwards wins if both are set.
		const SpriteMode fill = bar.downwards   ? SpriteMode::FilledFromBottom
		                        : bar.leftwards ? SpriteMode::FilledFromRight
		                                        : SpriteMode::FilledFromLeft;
		DrawBar(bar.style, bar.Value(), fill, spot, tint);
		break;
	}
	case Look::Slider: {
		const Slider& slider = drawn.As<Slider>();
		DrawBar(slider.style, slider.Value(), SpriteMode::FilledFromLeft, spot, tint);
		break;
	}
	default:
		break;
	}
}

void SceneView::DrawFrame(const std::string& name, Area area, float scale, Color tint) {
	const FrameStyle* style = styles.Frame(name);
	if (!style || area.Empty())
		return;
	// A plain shade over the whole screen needs no picture.
	const bool plain = style->rings.empty() && style->radius == 0 && style->grain == Grain::None &&
	                   style->inner.size == 0 && style->shadow.size == 0 && style->fill.top == style->fill.bottom;
	if (plain) {
		canvas.Fill(area, style->fill.top * tint);
		return;
	}
	// The picture carries its own offset, since shadow and glow make it larger than the area.
	const PlacedPicture& picture = gallery->Frame(*style, area.width, area.height, scale);
	canvas.Draw(picture.picture, area.x + picture.x, area.y + picture.y, tint);
}

void SceneView::DrawButton(const Drawn& drawn, const Spot& spot) {
	const Button& button = drawn.As<Button>();
	const ButtonStyle* style = styles.Button(button.style);
	if (!style)
		return;
	const ButtonLook& look = LookOf(*style, button);
	// A look without a frame of its own borrows the normal one.
	const FrameStyle* frame = styles.Frame(look.frame.empty() ? style->normal.frame : look.frame);
	if (!frame)
		return;
	// If the button is listed as standing on itself, Enter has sunk the spot already, and adding
	// it here would sink it twice.
	const int down = drawn.button == &button ? 0 : Round(look.down * spot.scale);
	const PlacedPicture& picture = gallery->Frame(*frame, spot.area.width, spot.area.height, spot.scale, look);
	canvas.Draw(picture.picture, spot.area.x + picture.x, spot.area.y + picture.y + down,
	            button.color.WithAlpha(button.color.a * drawn.alpha));
}

void SceneView::DrawBar(const std::string& name, float value, SpriteMode fill, const Spot& spot, Color tint) {
	const BarStyle* style = styles.Bar(name);
	if (!style)
		return;
	DrawFrame(style->trough, spot.area, spot.scale, tint);
	const Area room = Inset(spot.area, Round(style->inset * spot.scale));
	// With a room 200 wide and a value of 0.25, 50 pixels are shown; filled from the right they
	// begin 150 further on.
	const float share = std::clamp(value, 0.0f, 1.0f);
	Area shown = room;
	if (fill == SpriteMode::FilledFromBottom) {
		shown.height = Round(float(room.height) * share);
		shown.y = room.y + room.height - shown.height;
	} else {
		shown.width = Round(float(room.width) * share);
		if (fill == SpriteMode::FilledFromRight)
			shown.x = room.x + room.width - shown.width;
	}
	if (!shown.Empty()) {
		// The full picture is cut, so that a bar needs one picture and not one for every length.
		canvas.PushClip(shown);
		DrawFrame(style->fill, room, spot.scale, tint);
		canvas.PopClip();
	}
	const FrameStyle* knob = styles.Frame(style->knob);
	if (!knob)
		return;
	// The knob's middle lies at the share of the width, so at 0 and at 1 half of it stands out
	// beyond the room.
	const int width = Round(knob->width * spot.scale), height = Round(knob->height * spot.scale);
	DrawFrame(
	    style->knob,
	    {room.x + Round(float(room.width) * share) - width / 2, room.y + (room.height - height) / 2, width, height},
	    spot.scale, tint);
}

void SceneView::DrawSprite(const Drawn& drawn, const Spot& spot) {
	const Sprite& sprite = drawn.As<Sprite>();
	Area area = spot.area;
	if (sprite.fit) {
		const Vector2 size = gallery->SizeOf(sprite.Atlas(), sprite.Name());
		if (size.x > 0 && size.y > 0) {
			// The smaller factor keeps the proportions and fits both sides: 100 by 50 in a place
			// of 200 by 200 becomes 200 by 100, moved down by 50. If the size is not known, the
			// whole area is used.
			const float factor = std::min(float(area.width) / size.x, float(area.height) / size.y);
			const int width = Round(size.x * factor), height = Round(size.y * factor);
			area = {area.x + (area.width - width) / 2, area.y + (area.height - height) / 2, width, height};
		}
	}
	const PlacedPicture& picture =
	    gallery->Sprite(sprite.Atlas(), sprite.Name(), area.width, area.height, spot.scale, sprite.mirrored);
	if (!picture)
		return;
	// Only the sprite that the button names as its picture follows its light; others on the button
	// keep their colour.
	const float light = drawn.button && drawn.button->Picture() == &sprite ? drawn.button->Light() : 1;
	const Color tint = sprite.color * Color{light, light, light, drawn.alpha};
	const int x = area.x + picture.x, y = area.y + picture.y;
	const float fill = std::clamp(sprite.fill, 0.0f, 1.0f);
	Area shown = area;
	switch (sprite.mode) {
	case SpriteMode::FilledRound:
		// A round filling is no rectangle that a clip could cut, so the canvas gets the share
		// itself. The glow below does not apply to it.
		canvas.DrawRound(picture.picture, {x, y, picture.picture.area.width, picture.picture.area.height}, tint, fill);
		return;
	case SpriteMode::FilledFromLeft:
		shown.width = Round(float(area.width) * fill);
		break;
	case SpriteMode::FilledFromRight:
		shown.width = Round(float(area.width) * fill);
		shown.x += area.width - shown.width;
		break;
	case SpriteMode::FilledFromTop:
		shown.height = Round(float(area.height) * fill);
		break;
	case SpriteMode::FilledFromBottom:
		shown.height = Round(float(area.height) * fill);
		shown.y += area.height - shown.height;
		break;
	default:
		break;
	}
	// The picture is made for the full area and cut, not squeezed, so it stays in place while the
	// filling changes.
	const bool cut = shown != area;
	if (cut)
		canvas.PushClip(shown);
	canvas.Draw(picture.picture, x, y, tint);
	// Added over the same picture inside the same clip, so that just the filled part glows.
	if (sprite.glow > 0)
		canvas.Add(picture.picture, x, y, tint.WithAlpha(tint.a * std::min(sprite.glow, 1.0f)));
	if (cut)
		canvas.PopClip();
}

void SceneView::DrawLabel(const Drawn& drawn, const Spot& spot) {
	const Label& label = drawn.As<Label>();
	TextBlock block = label.Block();
	if (block.text.empty())
		return;
	const std::shared_ptr<const TypesetText> text = texts->Set(block);
	if (!text->style)
		return;
	Ink ink(*text->style);
	// Without a bottom colour the top one is used for both ends, which gives a flat colour in
	// place of the style's gradient.
	if (label.top)
		ink.color = {*label.top, label.bottom.value_or(*label.top)};
	if (label.outline)
		ink.outlineColor = *label.outline;
	// A negative width means that the style's outline stays; 0 takes it away.
	if (label.outlineWidth >= 0)
		ink.outline = label.outlineWidth;
	// The text was set with the block as the label gave it; width and height are filled in
	// afterwards, for placing it.
	block.width = label.Width();
	block.height = label.Height();
	const Vector2 place = Typesetter::Place(*text, block);
	letters.Draw(*text, ink, float(spot.area.x) + place.x * spot.scale, float(spot.area.y) + place.y * spot.scale,
	             spot.scale, label.color.a * drawn.alpha, label.ShownLetters());
}

void SceneView::DrawField(const Drawn& drawn, const Spot& spot) {
	const TextField& field = drawn.As<TextField>();
	const Label* label = field.GetNode()->GetInChildren<Label>();
	// The caret blinks twice in three seconds and stands still while one writes.
	if (!field.Focused() || !label || (!field.Selected() && std::fmod(Game::Current().Time(), 1.5) > 0.9))
		return;
	const std::shared_ptr<const TypesetText> text = texts->Set(label->Block());
	TextBlock block = label->Block();
	block.width = label->Width();
	block.height = label->Height();
	const Vector2 place = Typesetter::Place(*text, block);
	// Starts at the end of the text, for a caret behind the last letter. The first letter whose
	// number reaches the caret moves it there: in "abc" with the caret at 1, that is the left side
	// of b.
	float x = text->letters.empty() ? 0 : text->extent.width, y = 0;
	for (const TypesetText::Letter& letter : text->letters)
		if (letter.number >= field.Caret()) {
			x = letter.x;
			break;
		}
	if (!text->lines.empty())
		y = text->lines.back().top;
	// The height of one line; the lower bound of 1 keeps an empty text from dividing by zero.
	const float height = text->extent.height / float(std::max(1, text->extent.lines));
	const Vector2 corner = Flat(label->GetNode()->WorldPosition());
	const Vector2 middle = ToCanvas(drawn, corner);
	const Rect bounds = label->Bounds();
	float width = 2, edge = height * 0.12f, alpha = 1;
	if (field.Selected()) { // a ground behind the letters instead
		// Covers the whole width of the text with 6 px more at either side, and the full height of
		// the line.
		constexpr float margin = 6;
		x = -margin;
		width = text->extent.width + 2 * margin;
		edge = 0;
		alpha = 0.35f;
	}
	// Text is measured downwards from the label's top left corner but bounds upwards, hence the
	// negated y and height.
	canvas.Fill({Round(middle.x + (bounds.x + place.x + x) * spot.scale),
	             Round(middle.y + (-bounds.y - bounds.height + place.y + y + edge) * spot.scale),
	             std::max(1, Round(width * spot.scale)), Round((height - 2 * edge) * spot.scale)},
	            {1, 0.9f, 0.6f, drawn.alpha * alpha});
}

void SceneView::DrawGraph(const Drawn& drawn, const Spot& spot) {
	const PolygonGraph& graph = drawn.As<PolygonGraph>();
	const size_t count = graph.corners.size();
	const float middleX = float(spot.area.x) + float(spot.area.width) / 2;
	const float middleY = float(spot.area.y) + float(spot.area.height) / 2;
	const float radius = float(std::min(spot.area.width, spot.area.height)) / 2;
	// Corner 0 points straight up and the others follow clockwise. The remainder joins the last
	// corner to the first; with no corners the loop below does not run, so nothing is divided by
	// zero.
	const auto corner = [&](size_t index, float more, Color color) {
		const float angle = 6.28318530718f * float(index % count) / float(count);
		const float reach = graph.corners[index % count] * radius + more;
		return Canvas::Corner{middleX + std::sin(angle) * reach, middleY - std::cos(angle) * reach, color};
	};
	const Color inner = graph.color.WithAlpha(graph.color.a * drawn.alpha);
	const Color edge = graph.edge.WithAlpha(graph.edge.a * drawn.alpha);
	std::vector<Canvas::Corner> corners;
	const float line = std::max(1.0f, 2.5f * spot.scale);
	for (size_t i = 0; i < count; i++) {
		// Each side adds one triangle from the middle for the filling, and two for a band that
		// lies outside of it.
		corners.insert(corners.end(), {{middleX, middleY, inner}, corner(i, 0, inner), corner(i + 1, 0, inner)});
		corners.insert(corners.end(), {corner(i, 0, edge), corner(i + 1, 0, edge), corner(i, line, edge),
		                               corner(i, line, edge), corner(i + 1, 0, edge), corner(i + 1, line, edge)});
	}
	canvas.FillTriangles(corners);
}

void SceneView::DrawClipSprite(const Drawn& drawn, const Spot& spot) {
	const ClipSprite& sprite = drawn.As<ClipSprite>();
	const ClipPlayer* player = sprite.player.Get();
	const ArtClip* clip = player ? art.FindClip(player->sheet, player->ClipName()) : nullptr;
	if (!clip || clip->frames.empty())
		return;
	// A figure stands on the lower edge, as large as its art or as the place allows.
	const FigureLook look{
	    .scale = figureScale * spot.scale, .team = sprite.team, .shade = clip->shade, .mirrored = sprite.mirrored};
	// The player's own share picks the frame here, while DrawFigure can run a clip by the game's
	// clock.
	const PlacedPicture& picture = gallery->Figure(clip->At(player->Share()), clip->standing, look);
	canvas.Draw(picture.picture, spot.area.x + spot.area.width / 2 + picture.x,
	            spot.area.y + spot.area.height + picture.y, sprite.color.WithAlpha(sprite.color.a * drawn.alpha));
}

void SceneView::DrawFigure(const Drawn& drawn) {
	const WorldSprite& sprite = drawn.As<WorldSprite>();
	const Node& node = *sprite.GetNode();
	const Vector2 place = ToCanvas(drawn, node.WorldPosition());
	const float unit = order.ViewOf(drawn).scale * std::abs(node.WorldScale().y); // pixels of a unit
	const Color tint = sprite.color.WithAlpha(sprite.color.a * drawn.alpha);
	// At 95 pixels a unit this gives 2, at half of that 1.
	const float scale = figureScale * unit / pixelsPerUnit;

	const ClipPlayer* player = sprite.Get<ClipPlayer>();
	if (!player) {
		const Vector2 size = gallery->SizeOf(sprite.atlas, sprite.name);
		// A height given in units wins. Without one the picture has the size of its art at 95
		// pixels a unit, and the width follows from the proportions, or is the same as the height
		// if the size is unknown.
		const float height = sprite.height > 0 ? sprite.height * unit : size.y * unit / pixelsPerUnit;
		const float width = size.y > 0 ? height * size.x / size.y : height;
		const PlacedPicture& picture =
		    gallery->Sprite(sprite.atlas, sprite.name, Round(width), Round(height), unit / pixelsPerUnit);
		canvas.SetTurn(-TurnOf(node), place.x, place.y);
		canvas.Draw(picture.picture, Round(place.x - width / 2) + picture.x, Round(place.y - height / 2) + picture.y,
		            tint);
		return;
	}
	const ArtClip* clip = art.FindClip(player->sheet, player->ClipName());
	if (!clip || clip->frames.empty())
		return;
	// A clip with a length runs by the game's time, so figures with the same clip move in step: 2
	// seconds long at time 5, it stands at 0.5.
	const float share =
	    clip->seconds > 0 ? float(std::fmod(Game::Current().Time() / double(clip->seconds), 1.0)) : player->Share();
	const ArtFrame& frame = clip->At(share);
	// Two mirrorings cancel out: a mirrored sprite on a node with a negative width faces the usual
	// way.
	const bool mirrored = sprite.mirrored != (node.WorldScale().x < 0);
	const float wanted = scale * clip->size;
	// Pictures are made for the scales that last; while a figure grows or the camera moves, the nearest one is
	// stretched.
	const float factor = Factor(wanted, std::max(0.25f, std::round(wanted * 4) / 4));
	// A wanted 1.9 rounds to 2, with a factor of 0.95, so the picture is made at 2 and stretched
	// down; once 1.9 has lasted, the factor is 1 and it is made at 1.9.
	const float made = factor == 1 ? wanted : wanted / factor;
	const FigureLook look{
	    .scale = made, .team = sprite.team, .shade = clip->shade, .mirrored = mirrored, .turn = node.Angles().z};
	const PlacedPicture& picture = gallery->Figure(frame, clip->standing, look);
	if (factor != 1)
		canvas.SetZoom(factor, place.x, place.y);
	// The offsets of the frame are taken at the made scale, since the zoom shrinks or stretches
	// them along with the picture. Mirroring turns the sideways one around.
	const int x = Round(place.x + float(mirrored ? -frame.push : frame.push) * made) + picture.x;
	const int y = Round(place.y - float(frame.lift) * made) + picture.y;
	canvas.Draw(picture.picture, x, y, tint);
	// Multiplied by the alpha of the tint, so that the flash fades along with the figure.
	if (sprite.flash.a > 0)
		canvas.Add(picture.picture, x, y, sprite.flash.WithAlpha(sprite.flash.a * tint.a));
	if (sprite.glow > 0)
		canvas.Add(picture.picture, x, y, tint.WithAlpha(tint.a * std::min(sprite.glow, 1.0f)));
}

void SceneView::DrawParticles(const Drawn& drawn) {
	const Particles& particles = drawn.As<Particles>();
	const Emitter& emitter = particles.GetEmitter();
	const Node& node = *particles.GetNode();
	// Particles that follow keep their places relative to the node and take on its size and
	// mirroring; the others lie in the world and ignore both.
	const float unit = order.ViewOf(drawn).scale * (emitter.follows ? std::abs(node.WorldScale().y) : 1);
	const bool mirrored = emitter.follows && node.WorldScale().x < 0;
	for (const Particles::Particle& particle : particles.All()) {
		const Vector3 world = emitter.follows ? node.ToWorld(particle.place) : Vector3(particle.place);
		const Vector2 place = ToCanvas(drawn, world);
		const float size = particles.SizeOf(particle) * unit;
		Color color = particles.ColorOf(particle);
		color.a *= drawn.alpha;
		if (size < 1 || color.a <= 0)
			continue;
		const PlacedPicture& picture = gallery->Particle(emitter.picture, size, particles.TurnOf(particle), mirrored);
		if (!picture)
			continue;
		// A turned picture lies in a larger square.
		const float factor = size / float(Gallery::ParticleSize(size));
		// The factor is applied to the picture's own size, not replaced by the wanted one. If
		// ParticleSize gave 32 for a size of 30, a turned picture 44 wide would be drawn 41 wide,
		// and the particle in it would keep its size.
		const int width = std::max(1, Round(float(picture.picture.area.width) * factor));
		const int height = std::max(1, Round(float(picture.picture.area.height) * factor));
		const Area area{Round(place.x) - width / 2, Round(place.y) - height / 2, width, height};
		if (emitter.adds)
			canvas.Add(picture.picture, area, color);
		else
			canvas.Draw(picture.picture, area, color);
	}
}

void SceneView::DrawTrail(const Drawn& drawn) {
	const Trail& trail = drawn.As<Trail>();
	const std::vector<Trail::Point>& points = trail.Points();
	// Half the width, as each point gets a corner on either side of the line.
	const float width = trail.width * order.ViewOf(drawn).scale / 2;
	std::vector<Canvas::Corner> corners;
	Canvas::Corner last[2]{};
	for (size_t i = 0; i < points.size(); i++) {
		const Vector2 place = ToCanvas(drawn, points[i].place);
		// At the ends the point itself stands in for the missing neighbour, so the direction comes
		// from the one that is there.
		const Vector2 before = ToCanvas(drawn, points[i == 0 ? 0 : i - 1].place);
		const Vector2 after = ToCanvas(drawn, points[std::min(i + 1, points.size() - 1)].place);
		const Vector2 along = Normalized(after - before);
		// It ends in a point, also behind a shot that has only just left.
		const float share = std::clamp(1 - points[i].age / trail.life, 0.0f, 1.0f) * float(i) /
		                    float(std::max<size_t>(points.size() - 1, 1));
		// The share narrows the trail and fades it at once. With five points, the one at index 2
		// at half its life has 0.5 * 0.5 = 0.25 of both.
		const Color color = trail.color.WithAlpha(trail.color.a * drawn.alpha * share);
		const Vector2 side{-along.y * width * share, along.x * width * share};
		const Canvas::Corner now[2] = {{place.x + side.x, place.y + side.y, color},
		                               {place.x - side.x, place.y - side.y, color}};
		// Two triangles join this pair of corners to the one before. A single point has nothing to
		// join, so no corners come about and nothing is drawn.
		if (i > 0)
			corners.insert(corners.end(), {last[0], last[1], now[0], now[0], last[1], now[1]});
		last[0] = now[0];
		last[1] = now[1];
	}
	if (!corners.empty())
		canvas.FillTriangles(corners);
}
