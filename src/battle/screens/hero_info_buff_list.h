#pragma once

#include "battle/screens/buff_icon.h"
#include "engine/panel.h"
#include "ui/cell_list.h"

class UserCharacterInfo;

// What works on a hero in battle: first what helps him, then what harms him.
class HeroInfoBuffList : public Component {
public:
	void Init(const UserCharacterInfo& hero);
	void Show(std::vector<std::shared_ptr<BulletInfo>> effects);

private:
	Ref<ScrollView> scrollView;
	Ref<Node> infoLabel;
	BIND(HeroInfoBuffList, scrollView, infoLabel)

	CellList<BuffIcon> icons{"BuffIcon"};
};
