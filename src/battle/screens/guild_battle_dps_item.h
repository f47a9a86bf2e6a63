#pragma once

#include "battle/dps_manager.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/hero_face.h"
#include "ui/progress_bars.h"

#include <cstdint>
#include <string>
#include <vector>

enum class eGameType : int32_t;

// A hero in the damage list of a raid or a guild battle: the rank, the health and the share of the team's damage. A tap
// on that tells how much of it is physical and magic.
class GuildBattleDPSItem : public Component {
public:
	void Init(UserCharacterInfo& shown, eGameType mode, int32_t place);
	// Another hero takes this rank, or the damage has changed. Without a record there is none yet.
	virtual void UpdateInfo(UserCharacterInfo& shown, eGameType mode, int32_t place, const DPSInfo* record);
	UserCharacterInfo* GetHero() const { return hero.Get(); }

	void Step() override;
	virtual void OnClick_Item();
	void OnClick_Damage();

protected:
	static std::string Share(int64_t amount, float ratio);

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
	HANDLERS(GuildBattleDPSItem, OnClick_Item, OnClick_Damage)

	Ref<UserCharacterInfo> hero;
	DPSInfo dealt;
};
