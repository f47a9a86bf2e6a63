/*
 * Checks in three languages that the stage number lands in the right place of the guide's
 * sentence, since each language puts it elsewhere and with its own punctuation.
 */
#include "guide/guide_steps.h"

#include "engine/game.h"
#include "foundation/locale.h"

#include <gtest/gtest.h>

TEST(GuideSteps, TheStageStandsInItsSentence) {
	Game game;
	for (const auto& [language, words] : {std::pair("ko", "5\u00A0스테이지를 클리어[-]로"),
	                                      {"en", "cleared stage 5[-] and"},
	                                      {"tr", "5. aşamayı geçtin[-] ve"}}) {
		Locale::SetLanguage(language);
		EXPECT_NE(Util::GetGuideText(eGuideStep::StageClear1Complete).find(words), std::string::npos) << language;
	}
}
