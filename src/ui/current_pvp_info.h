#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

#include <cstdint>
#include <functional>
#include <string>

enum class eRankGrade : int32_t;

// How a player or a guild stands on one ladder: badge, place and score.
class CurrentPvPInfo : public Component {
public:
	// Long scores are easier to read with `thousands`.
	void Init(eRankGrade shown, const std::string& titleText, int32_t score, int32_t place, bool thousands = false);

	// Whether a tap may name the grade now. Without an answer the badge stays silent.
	std::function<bool()> explains;

	void OnClick_Badge();

private:
	Ref<Sprite> badge;
	Ref<Label> title;
	Ref<Label> rating;
	Ref<Label> ranking;
	BIND(CurrentPvPInfo, badge, title, rating, ranking)
	HANDLERS(CurrentPvPInfo, OnClick_Badge)

	eRankGrade grade{};
};
