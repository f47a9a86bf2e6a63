#pragma once

#include "engine/task.h"
#include "foundation/singleton.h"
#include "foundation/templates.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

// One object of a pool. Whoever takes it keeps this until it hands the object back; the two belong together for good.
class PoolingObjectInfo : public Object {
public:
	~PoolingObjectInfo() override { Leave(); }

	std::string path; // the pool that it returns to
	Ref<Node> go;

	// Below a parent, at its origin and in its own size.
	void Init(Node* parent);
	void SetParent(Node* parent);
	void DoReset();
	void DoReturn();

	bool waiting = false;
};

// Units, shots, effects, texts and cells are used again instead of being made anew: a returned object waits, hidden,
// for the next request of its kind.
class PoolingManager : public SingletonMono<PoolingManager> {
public:
	// Fills the pools over several frames, behind the title.
	void Init();
	float GetProgress() const { return progress * 0.8f; }
	bool finishedLoading = false;

	// Nothing when there is no such template.
	PoolingObjectInfo* GetPoolingObject(eGamePrefabType prefabType, std::string_view prefabName);
	PoolingObjectInfo* GetPoolingObject(const std::string& path);
	void ReturnInPooling(PoolingObjectInfo* poi);
	// All that were ever made.
	size_t GetObjectCount() const { return all.size(); }

	// Effects that wait from the start; the battle names them.
	std::vector<std::string> pooledEffects;

	void Made() override;

private:
	struct Pool {
		eGamePrefabType kind;
		std::string name;
		std::vector<PoolingObjectInfo*> waiting;
	};

	Task<> FillPools();
	void Create(eGamePrefabType kind, const std::string& name, int count);
	PoolingObjectInfo* MakeObject(Pool& pool, const std::string& path);

	Ref<Node> container;
	std::map<std::string, Pool> pools;
	std::vector<std::unique_ptr<PoolingObjectInfo>> all;
	float progress = 0;
};

// Ends an object after its time: one of a pool goes back there, any other is destroyed.
class AutoDestroy : public Component {
public:
	void Shown() override { sumTime = 0; }
	void Step() override;

	float autoDestroyTime = 3;
	Ref<PoolingObjectInfo> poi;

private:
	float sumTime = 0;
};
