/*
 * Builds endlessly scrolling strips of background, loads their pictures and moves them. Made
 * lengthens and lays out each strip once; SetPosition then shifts all of them sideways together.
 */
#include "battle/screens/bg_layer.h"

#include "ui/texture_loading.h"

void BGLayer::Made() {
	constexpr float screenWidth = 720;
	for (const Ref<Node>& strip : layers) {
		// The copy must exist before the loop, which gives it its place too. Four pictures become
		// five pieces at 0, 720, 1440, 2160 and 2880; the last has index 4 and is unmirrored like
		// the first.
		strip->Child(size_t(0))->CopyTo(strip.Get());
		for (int i = 0; i < strip->ChildCount(); i++) {
			const Node& piece = *strip->Child(size_t(i));
			piece.Get<Widget>()->layout.left = screenWidth * float(i);
			if (Texture* const land = piece.Get<Texture>())
				land->mirrored = i % 2 == 1;
		}
		strip->Get<Widget>()->Invalidate();
	}
}

Task<> BGLayer::InitAsync(std::function<void(bool)> onComplete) {
	texList.clear();
	GetNode()->ForEach<Texture>([this](Texture& texture) { texList.emplace_back(&texture); });
	bool loaded = true;
	for (size_t i = 0; i < texList.size(); i++) {
		// Awaited before the flags are joined, so one failure does not keep the later pictures
		// from loading.
		const bool shown = co_await Util::LoadToTextureAsync(texList[i].Get());
		loaded = loaded && shown;
	}
	if (onComplete)
		onComplete(loaded);
}

void BGLayer::SetPosition(float pos) {
	for (const Ref<Node>& strip : layers)
		strip->SetPosition({pos, strip->Position().y});
}

Vector2 BGLayer::GetCurPos() const {
	return Flat(layers.front()->Position());
}

std::string BGLayer::GetCurTextureName() const {
	return texList.empty() || !texList.front() ? std::string() : texList.front()->Name();
}

int32_t BGLayer::GetBGCount() const {
	// The copy at the end does not count.
	return int32_t(layers.front()->Children().size()) - 1;
}
