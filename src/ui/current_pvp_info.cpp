/*
 * Writes one standing into the badge and labels, and keeps the grade so that a later tap can name
 * it.
 */
#include "ui/current_pvp_info.h"

#include "data/ranks.h"
#include "foundation/amount_text.h"
#include "ui/tool_tip.h"

void CurrentPvPInfo::Init(eRankGrade shown, const std::string& titleText, int32_t score, int32_t place,
                          bool thousands) {
	grade = shown;
	badge->SetName(Util::GetRankIcon(grade));
	title->SetText(titleText);
	rating->SetText(thousands ? ExtensionMethods::ToNumberFormat(score) : std::to_string(score));
	// Without a rank the place is a dash; otherwise the number is followed by its ordinal ending.
	const bool ranked = place != MyPvPInfoClass::notRanked;
	ranking->SetText(ranked ? std::to_string(place) + Util::GetOrdinal(place) : "-");
}

void CurrentPvPInfo::OnClick_Badge() {
	// An empty function is tested first, since calling it would throw.
	if (explains && explains())
		ToolTip::Instance().Show(badge->GetNode(), Util::GetRankName(grade));
}
