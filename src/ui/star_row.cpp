/*
 * Shows a grade or a count as a row of stars: the kind picks one picture for the whole row, the
 * count how many sprites of it are active.
 */
#include "ui/star_row.h"

#include "data/qualities.h"
#include "ui/one_by_one.h"

void StarRow::SetGrade(int32_t grade) {
	Show(Util::GetStarKind(grade), Util::GetStarCount(grade));
}

void StarRow::SetArtifact(int32_t count) {
	constexpr int32_t golden = 7;
	Show(golden, count);
}

void StarRow::Show(int32_t kind, int32_t count) {
	const std::string picture = "star" + std::to_string(kind);
	// Stars are hidden, not removed: a count of 0 hides the row, and one above its length shows it
	// full.
	for (size_t i = 0; i < star.size(); i++) {
		star[i]->SetActive(int32_t(i) < count);
		star[i]->SetName(picture);
	}
}

void StarRow::PopIn() {
	std::vector<Ref<Node>> stars;
	// Takes the stars that are active now, so the grade or count has to be set before.
	for (const Ref<Sprite>& one : star)
		if (one->GetNode()->ActiveSelf())
			stars.emplace_back(one->GetNode());
	OneByOne::Play(*GetNode(), std::move(stars), 0.08f);
}
