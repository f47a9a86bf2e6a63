#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"

// One currency that an absence has brought. Its picture tells what it is for, its number how much there is and why.
class OfflineAmount : public Component {
public:
	void Show(eAssetType type, int64_t newAmount);
	// The number runs up to it.
	void CountUp(eAssetType type, int64_t newAmount, float delay);

	void OnClick_Icon();
	void OnClick_Amount();

private:
	Task<> Count(float delay);
	void ShowNumber(int64_t number);

	Ref<Sprite> icon;
	Ref<Label> number;
	BIND(OfflineAmount, icon, number)
	HANDLERS(OfflineAmount, OnClick_Icon, OnClick_Amount)

	eAssetType asset = eAssetType::Jewel;
	int64_t amount = 0;
	Task<> counting;
};
