/*
 * Declares the summon window and the slider window for a mass summon. RecallCards is three things
 * at once: a window, the caller that message boxes report to through OnResult, and the receiver of
 * an advert's reward. This window's ways to summon meet in the private DoRecall, so they differ
 * only in count and payment. RecallCardsManualSelect summons nothing itself; it yields a number
 * that its caller reads after the confirmation.
 */
#pragma once

#include "data/common_definition.h"
#include "engine/task.h"
#include "engine/window.h"
#include "heroes/card_data.h"
#include "ui/ad_wait.h"
#include "ui/message_box_manager.h"
#include "ui/show_ad.h"

#include <string>
#include <vector>

// Offers the summons of one card type, shows who may come and how good the odds are, and opens the reveal.
class RecallCards : public Window, public iMessageBox, public iShowAD {
public:
	void Show(eCardType type);
	void UpdateInfo();
	std::string GetADKey() const override { return CardData::GetADKey(cardType); }
	// The payment is AD here, while a beginner's summon by the same button is Free.
	void DoRewardForAD() override { DoRecall(CommonDefinition::SUMMON_A_COUNT, eRecallPayment::AD); }

	void OnClick_DoRecallAD();
	void OnClick_DoRecallJewelA() { DoRecall(CommonDefinition::SUMMON_A_COUNT, eRecallPayment::Jewel); }
	void OnClick_DoRecallJewelB() { DoRecall(CommonDefinition::SUMMON_B_COUNT, eRecallPayment::Jewel); }
	void OnClick_DoRecallJewelC();
	void OnClick_ShowRecallHeroLevelInfo();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void Made() override;
	void Hidden() override;

private:
	CardData& GetCards() const;
	void DoRecall(int32_t count, eRecallPayment payment);
	void ShowGuideArrow();
	void ShowBestCards();
	Task<> ChangeFigures();
	Task<> FillLevelBar();

	Ref<Label> title;
	std::vector<Ref<Sprite>> figure; // from the back to the front
	Ref<Label> recallLevelTitle;
	Ref<ProgressBar> recallLevelBar;
	Ref<Label> recallLevelInfo;
	Ref<Label> adRecallLabel;
	Ref<Label> jewelARecallLabel;
	Ref<Label> jewelBRecallLabel;
	std::vector<Ref<Label>> assetAmounts;
	Ref<ADWait> adWait;
	BIND(RecallCards, title, figure, recallLevelTitle, recallLevelBar, recallLevelInfo, adRecallLabel,
	     jewelARecallLabel, jewelBRecallLabel, assetAmounts, adWait)
	HANDLERS(RecallCards, OnClick_DoRecallAD, OnClick_DoRecallJewelA, OnClick_DoRecallJewelB, OnClick_DoRecallJewelC,
	         OnClick_ShowRecallHeroLevelInfo)

	eCardType cardType = eCardType::Hero;
	// Points into the card list of `cardType`; ShowBestCards has to fill it before ChangeFigures
	// starts.
	std::vector<Ref<iCardInfo>> bestCards;
	Task<> changing;
	Task<> filling;
};

// How many cards a mass summon draws. The last choice comes back, as far as the jewels allow.
class RecallCardsManualSelect : public Window {
public:
	void Show();
	// Stays within MIN_COUNT and MAX_COUNT, whatever the slider says.
	int32_t GetRecallAmount() const;
	int64_t GetAssetAmount() const;

	void OnChangedValue();
	void OnClick_DoRecall();

	static constexpr int32_t MIN_COUNT = 51;
	static constexpr int32_t MAX_COUNT = 5000;

private:
	// Moves the slider back when the jewels do not reach, so it has to run before UpdateInfo.
	void CheckEnoughAsset();
	void UpdateInfo();

	Ref<Label> minValueLabel;
	Ref<Label> maxValueLabel;
	Ref<Label> assetAmount;
	Ref<Button> recallButton;
	Ref<Label> recallButtonLabel;
	Ref<Slider> progressBar;
	BIND(RecallCardsManualSelect, minValueLabel, maxValueLabel, assetAmount, recallButton, recallButtonLabel,
	     progressBar)
	HANDLERS(RecallCardsManualSelect, OnChangedValue, OnClick_DoRecall)
};
