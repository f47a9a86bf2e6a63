#pragma once

#include "battle/unit.h"

// Strikes whoever stands before it, and with some weapons the neighbours too.
class Melee : public Unit {
protected:
	void ProcessAttack() override;
};

// Shoots one arrow or bullet, which can go through.
class Range : public Unit {
public:
	eUnitClass GetClass() const override { return eUnitClass::Range; }

protected:
	void ProcessAttack() override;
};

// Throws one ball of magic; its job or its id tells which.
class Mage : public Unit {
public:
	eUnitClass GetClass() const override { return eUnitClass::Mage; }

protected:
	void ProcessAttack() override;

private:
	struct Ball;
	Ball GetBall();
	void SetAbility(BulletInfo& bullet) const;

	std::shared_ptr<Ball> ownBall; // drawn at the first shot and kept
};
