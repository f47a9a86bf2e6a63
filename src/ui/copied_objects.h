#pragma once

#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "foundation/singleton.h"

#include <string_view>
#include <utility>
#include <vector>

// What somebody has taken from the pools for himself, so that it can go back all at once.
class CopiedObjectManager : public SingletonMono_Destroyable<CopiedObjectManager> {
public:
	// Nothing when there is no such template.
	PoolingObjectInfo* GetCopiedObject(Object* owner, std::string_view prefabName);
	// Returns everything of this owner, the newest first.
	void DoDestroy(Object* owner);

private:
	std::vector<std::pair<Ref<Object>, Ref<PoolingObjectInfo>>> copiedObjectList;
};

// Turns its node without an end.
class AutoRotate : public Component {
public:
	void Step() override;

private:
	float speed = 0.5f; // seconds for a whole turn
	bool xAxis = true;
	bool yAxis = true;
	bool zAxis = true;
	BIND(AutoRotate, speed, xAxis, yAxis, zAxis)

	float sumTime = 0;
};
