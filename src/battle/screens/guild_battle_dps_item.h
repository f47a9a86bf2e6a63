#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/hero_face.h"
#include "ui/progress_bars.h"

#include <cstdint>
#include <vector>

struct DPSInfo;
enum class eGameType : int32_t;

// A hero in the damage list of a raid or a guild battle: the rank, the health and the share of the team's damage.
class GuildBattleDPSItem : public Component {
public:
	void Init(UserCharacterInfo& shown, eGameType mode, int32_t place);
	// Another hero takes this rank, or the damage has changed. Without a record there is none yet.
	virtual void UpdateInfo(UserCharacterInfo& shown, eGameType mode, int32_t place, const DPSInfo* record);
	UserCharacterInfo* GetHero() const { return hero.Get(); }

	void Step() override;
	virtual void OnClick_Item();

private:
	Ref<HeroFace> face;
	Ref<Label> nickName;
	Ref<Label> rank;
	Ref<Label> level;
	Ref<Label> reinforce;
	Ref<Label> damage;
	std::vector<Ref<ProgressBarAni>> progressBarAnis; // physical, magic
	Ref<ProgressBar> hpbar;
	Ref<Node> deadContainer;
	BIND(GuildBattleDPSItem, face, nickName, rank, level, reinforce, damage, progressBarAnis, hpbar, deadContainer)
	HANDLERS(GuildBattleDPSItem, OnClick_Item)

	Ref<UserCharacterInfo> hero;
};
