#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/device.h"
#include "engine/task.h"
#include "foundation/singleton.h"

struct GameFlow;

// Stands in for adverts on a device that has none: for five seconds a hero before his land, and something worth
// knowing.
class AdvertPage : public SingletonMono_Destroyable<AdvertPage>, public AdvertService {
public:
	static void Join(GameFlow& flow);

	void Start(const std::vector<std::string>&) override {}
	void Load(const std::string& unit, const std::string& keyword, std::function<void(const Answer&)> answer) override;
	void Show(std::function<void()> earned) override;
	bool IsShow() const { return page->ActiveSelf(); }

	// Too early for a reward.
	void OnClick_Close();

private:
	void Fill();
	Task<> Run();

	Ref<Node> page;
	Ref<Sprite> land;
	Ref<Sprite> bust;
	Ref<Label> heroName;
	Ref<Label> tip;
	Ref<Sprite> countdown;
	Ref<Label> secondsLeft;
	BIND(AdvertPage, page, land, bust, heroName, tip, countdown, secondsLeft)
	HANDLERS(AdvertPage, OnClick_Close)

	std::function<void()> onEarned;
	size_t shownCount = 0; // each time another hero, land and tip
	Task<> running;
};
