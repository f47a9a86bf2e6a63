#pragma once

#include "battle/battle_kinds.h"
#include "foundation/singleton.h"

#include <memory>
#include <vector>

struct DamageInfo;

// A window that lists what happens in the battle, line by line.
class DamageLogView {
public:
	virtual bool CanAddLog() const = 0;
	virtual void AddItem(std::shared_ptr<DamageInfo> record) = 0;

protected:
	~DamageLogView() = default;
};

// Hands the records of hits, heals and casts to the open logs. A record costs work, so whoever would make one asks
// first whether somebody wants it.
class DPSLogManager : public SingletonMono_Destroyable<DPSLogManager> {
public:
	void Made() override;

	// A log is listed while it is open.
	void Open(Ref<DamageLogView> view);
	void Close(const DamageLogView* view);

	bool NeedToAddLog(eDamageInfoType kind) const { return !views.empty() && (options & int32_t(kind)) != 0; }
	void AddLog(std::shared_ptr<DamageInfo> record);

	// The kinds that the player wants to see, as bits.
	int32_t GetOptions() const { return options; }
	void SetOptions(int32_t kinds);

private:
	std::vector<Ref<DamageLogView>> views;
	int32_t options = 0;
};
