/*
 * Shows a text and keeps its size in step with it. Setters that can alter the size change the text
 * or the TextBlock and then call Changed, which either tells the surrounding Box or Grid or
 * measures and sets the size itself. Measure and Block refill the same mutable TextBlock on each
 * call, so a layout's text is translated at the moment of use. Typing and links keep their own
 * state beside this.
 */
#include "engine/label.h"

#include "engine/attributes.h"
#include "engine/controls.h"
#include "engine/game.h"
#include "engine/input.h"

#include <algorithm>

std::string (*Label::translate)(std::string_view) = nullptr;

// -- the text

std::string Label::ShownText() const {
	return fromLayout && translate ? translate(text) : text;
}

void Label::SetText(std::string newText) {
	// The same text still goes on if it came from a layout, because fromLayout must be cleared to
	// end its translation.
	if (newText == text && !fromLayout)
		return;
	text = std::move(newText);
	fromLayout = false;
	Changed();
}

void Label::SetLayoutText(std::string korean) {
	text = std::move(korean);
	fromLayout = true;
	Changed();
}

void Label::SetStyle(std::string style) {
	if (style == block.style)
		return;
	block.style = std::move(style);
	Changed();
}

void Label::SetRoom(TextRoom room) {
	if (room == block.room)
		return;
	block.room = room;
	Changed();
}

void Label::SetFontSize(float size) {
	if (size == block.size)
		return;
	block.size = size;
	Changed();
}

void Label::SetMarkup(bool on) {
	if (on == block.markup)
		return;
	block.markup = on;
	Changed();
}

void Label::SetColor(Color newColor) {
	// Red at half alpha, {1, 0, 0, 0.5}, becomes opaque red letters and a widget colour of {1, 1,
	// 1, 0.5}.
	top = bottom = newColor.WithAlpha(1);
	color = {1, 1, 1, newColor.a};
}

void Label::LanguageChanged() {
	// No translated text is stored in a label, so measuring again is enough.
	Game::Current().Root()->ForEach<Label>([](Label& label) { label.Changed(); });
}

// -- its size

TextExtent Label::Measure(float roomWidth, float roomHeight) const {
	block.text = ShownText();
	// Free passes 0 for both sides and Down passes 0 for the height, whatever room the caller
	// names.
	block.width = block.room == TextRoom::Free ? 0 : roomWidth;
	block.height = block.room == TextRoom::Free || block.room == TextRoom::Down ? 0 : roomHeight;
	return Game::Current().fonts->Measure(block);
}

// The reference is to the shared block. A later Measure overwrites its text, width and height, so
// use it before measuring again.
const TextBlock& Label::Block() const {
	block.text = ShownText();
	block.width = width;
	block.height = height;
	return block;
}

Vector2 Label::PrintedSize() const {
	const TextExtent extent = Measure(width, height);
	return {extent.width, extent.height};
}

Vector2 Label::Natural(float room) const {
	// With a scale of 0.5, a printed height of 20 is reported as 40.
	TextExtent extent = Measure(room, 0);
	// A text that shrinks keeps the height of its line, so that its neighbours do not move.
	if (extent.scale < 1)
		extent.height /= extent.scale;
	return {extent.width, extent.height};
}

void Label::Changed() {
	if (!GetNode())
		return;
	WatchLinks();
	const Node* parent = GetNode()->Parent();
	const Widget* around = parent ? parent->Get<Widget>() : nullptr;
	// A Box or Grid hands out the size, so Invalidate is enough here, and only if the layout
	// leaves a side open.
	if (!layout.free && (dynamic_cast<const Box*>(around) || dynamic_cast<const Grid*>(around))) {
		if (layout.width <= 0 || layout.height <= 0)
			Invalidate();
		return;
	}
	// Nobody else gives it a size: it has that of its layout, or grows away from its pivot.
	const Vector2 own{layout.width > 0 ? layout.width : width, layout.height > 0 ? layout.height : height};
	const bool keeps = block.room == TextRoom::Cut || block.room == TextRoom::Shrink;
	// Cut and Shrink measure within their height and keep it, the others take the measured one.
	// With room Down and a layout width of 200, the label stays 200 wide and its height follows
	// the text.
	const TextExtent extent = Measure(own.x, keeps ? own.y : 0);
	const bool free = block.room == TextRoom::Free && layout.width <= 0;
	SetSize(free || own.x <= 0 ? extent.width : own.x, keeps && own.y > 0 ? own.y : extent.height);
}

void Label::Made() {
	Changed();
}

// -- letter by letter

void Label::Type(float lettersPerSecond) {
	typingRate = lettersPerSecond;
	// Any value from 0 up means typing, so this also starts over in the middle of a text.
	shownLetters = 0;
	Wake();
}

void Label::FinishTyping() {
	if (!Typing())
		return;
	// The state is reset before `typed` goes out, so a handler can call Type again without having
	// it undone.
	shownLetters = -1;
	Rest();
	typed();
}

void Label::ClipStep() {
	if (!Typing())
		return;
	// Fractions add up over the frames: 30 letters per second and a frame of 0.1 seconds add 3.
	// The letters are counted anew each time, so a text changed on the way ends at its own length.
	shownLetters += typingRate * FrameTime();
	if (shownLetters >= float(Measure(width, height).letters))
		FinishTyping();
}

// -- links

void Label::WatchLinks() {
	// Changed comes here often; a `touch` that is set means that the handler is connected already.
	if (touch || !block.markup || text.find("[url=") == std::string::npos)
		return;
	touch = GetNode()->GetOrAdd<TouchArea>();
	touch->clicked.Connect(this, &Label::OnClick_Link);
}

void Label::OnClick_Link() {
	const Vector2 point = touch->Point();
	const Rect bounds = Bounds();
	// Bounds start at the bottom, but LinkAt gets the distance from the top: with y 100, height 40
	// and a tap at 130 that is 10.
	const std::string link =
	    Game::Current().fonts->LinkAt(Block(), {point.x - bounds.x, bounds.y + bounds.height - point.y});
	if (!link.empty())
		linkClicked(link);
}

// -- layouts

void Label::Read(Attributes& attributes) {
	static const std::pair<std::string_view, TextRoom> rooms[] = {
	    {"cut", TextRoom::Cut}, {"shrink", TextRoom::Shrink}, {"down", TextRoom::Down}, {"free", TextRoom::Free}};
	static const std::pair<std::string_view, TextAlign> aligns[] = {
	    {"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}};

	Widget::Read(attributes);
	// SetColor moves the colour just read into the letters and leaves its alpha in the widget.
	// topColor and bottomColor are read later and so win over it.
	if (attributes.Has("color"))
		SetColor(color);
	if (attributes.Has("text")) {
		std::string korean;
		attributes.Get("text", korean);
		SetLayoutText(std::move(korean));
	}
	attributes.Get("style", block.style);
	attributes.Get("size", block.size);
	attributes.Get("spacing", block.spacing);
	attributes.Get("maxLines", block.maxLines);
	attributes.Get("room", block.room, rooms);
	attributes.Get("align", block.align, aligns);
	attributes.Get("markup", block.markup);
	attributes.Get("bold", block.bold);
	attributes.Get("outlineWidth", outlineWidth);
	// The field is set only if the attribute is there; otherwise it stays empty and the style's
	// colour holds.
	const auto readColor = [&](std::string_view name, std::optional<Color>& field) {
		Color value;
		attributes.Get(name, value);
		if (attributes.Has(name))
			field = value;
	};
	// "top" and "bottom" are distances from the edges of a layer.
	readColor("topColor", top);
	readColor("bottomColor", bottom);
	readColor("outline", outline);
}
