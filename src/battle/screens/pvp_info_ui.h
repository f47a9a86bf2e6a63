/*
 * A plate that names both sides of a fight. It starts hidden, appears through either `Show`, and
 * stays until `Hide`; all three switch the same container, which `IsShow` asks as well. Callers
 * with something other than two players describe the sides themselves.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "foundation/singleton.h"
#include "ui/message_box_manager.h"

#include <functional>
#include <string>

class UserData;

// Who fights whom, above a battle between players or guilds.
class PvPInfoUI : public SingletonMono_Destroyable<PvPInfoUI>, public iMessageBox {
public:
	struct Side {
		std::string atlas;
		std::string icon;
		std::string name;
		// May be empty; then a tap on the opponent does nothing.
		std::function<void()> tapped{}; // tells more
	};

	void Show(const Side& own, const Side& opponent);
	// A tap on the opponent opens his profile.
	void Show(const UserData& own, const UserData& opponent);
	void Hide() { opponentContainer->SetActive(false); }
	bool IsShow() const { return opponentContainer->ActiveSelf(); }
	void OnClick_UserInfo();

	// The layout may come with the plate switched on, so it is hidden at once.
	void Made() override { Hide(); }

private:
	void SlideIn(Node& side, float from);

	Ref<Node> opponentContainer;
	Ref<Node> ownSide;
	Ref<Node> opponentSide;
	Ref<Node> versus;
	Ref<Sprite> ownPortrait;
	Ref<Label> ownNickname;
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	BIND(PvPInfoUI, opponentContainer, ownSide, opponentSide, versus, ownPortrait, ownNickname, portrait, nickname)
	HANDLERS(PvPInfoUI, OnClick_UserInfo)

	std::function<void()> tapped;
};
