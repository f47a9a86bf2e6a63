/*
 * Keeps a list of pooled copies with their owners, so that one call returns all of an owner's
 * copies, and turns nodes at a steady pace.
 */
#include "ui/copied_objects.h"

PoolingObjectInfo* CopiedObjectManager::GetCopiedObject(Object* owner, std::string_view prefabName) {
	PoolingObjectInfo* const copy = PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, prefabName);
	if (copy)
		copiedObjectList.emplace_back(owner, copy);
	return copy;
}

void CopiedObjectManager::DoDestroy(Object* owner) {
	// Backwards, so that erasing does not shift the entries still to be seen.
	for (size_t i = copiedObjectList.size(); i-- > 0;) {
		if (copiedObjectList[i].first != owner)
			continue;
		// Held here, because erasing destroys the entry before the copy is returned.
		const Ref<PoolingObjectInfo> copy = copiedObjectList[i].second;
		copiedObjectList.erase(copiedObjectList.begin() + ptrdiff_t(i));
		if (copy)
			copy->DoReturn();
	}
}

void AutoRotate::Step() {
	// Starts again at 0 after a full turn; with 0.5 s a turn, 0.125 s gives 90 degrees.
	sumTime = sumTime < speed ? sumTime + FrameTime() : 0;
	const float angle = sumTime * 360 / speed;
	GetNode()->SetAngles({xAxis ? angle : 0, yAxis ? angle : 0, zAxis ? angle : 0});
}
