#pragma once

#include "engine/fonts.h"
#include "engine/signal.h"
#include "engine/widget.h"

#include <optional>
#include <string>
#include <string_view>

class TouchArea;

// A text. Its style gives font, size, colour and outline; what is set here goes first.
class Label : public Widget {
public:
	Label() : Widget(Look::Label) { Rest(); }

	void SetText(std::string newText);
	// A Korean text that is shown in the language of the game, whatever that is at the time.
	void SetLayoutText(std::string korean);
	// The text as given, and as it is shown: a text that came with the layout is translated whenever it is needed.
	const std::string& Text() const { return text; }
	std::string ShownText() const;

	void SetStyle(std::string style);
	void SetRoom(TextRoom room);
	void SetFontSize(float size);
	void SetMarkup(bool on);
	void SetAlign(TextAlign align) { block.align = align; }
	// Letters of one colour instead of the style's; the alpha goes to the whole label.
	void SetColor(Color newColor);
	// What the view draws, with the text as it is shown and the room that it has.
	const TextBlock& Block() const;

	// The size of the letters as they are drawn, right in the same call.
	Vector2 PrintedSize() const;
	float PrintedWidth() const { return PrintedSize().x; }
	float PrintedHeight() const { return PrintedSize().y; }

	// Shows one letter after the other; `typed` tells when all stand there.
	void Type(float lettersPerSecond = 30);
	void FinishTyping();
	bool Typing() const { return shownLetters >= 0; }
	int ShownLetters() const { return shownLetters < 0 ? INT32_MAX : int(shownLetters); }
	Signal<> typed;
	// A part of the text within [url=NAME]...[/url] was tapped.
	Signal<std::string> linkClicked;

	Vector2 Natural(float room) const override;
	void Read(Attributes& attributes) override;
	std::unique_ptr<Component> Copy() const override { return CopyOf(*this); }
	void Relink(Binder&) override { touch = nullptr; }
	void Made() override;
	void ClipStep() override;

	std::optional<Color> top; // the letters' colour from top to bottom, instead of the style's
	std::optional<Color> bottom;
	std::optional<Color> outline;
	float outlineWidth = -1; // below 0: the style's

	// Finds a text of a layout in the language of the game. The texts put themselves here.
	static std::string (*translate)(std::string_view korean);
	// After a change of the language: every label of the game finds its size anew.
	static void LanguageChanged();

private:
	void Changed();
	void OnClick_Link();
	void WatchLinks();
	TextExtent Measure(float width, float height) const;

	std::string text;
	bool fromLayout = false;
	mutable TextBlock block;
	Ref<TouchArea> touch;
	float shownLetters = -1;
	float typingRate = 0;
};
