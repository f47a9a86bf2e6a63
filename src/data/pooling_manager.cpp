/*
 * Keeps game objects for reuse, in one pool for each prefab path. A request takes a waiting object
 * or makes a new one and resets it; handing it back stops its work, moves it below an inactive
 * node and puts it in its pool again. The records of all objects stay in one list that owns them,
 * and the pools hold plain pointers into it. A task fills the pools in stages ahead of need, and a
 * timer component sends its object back when the time is up.
 */
#include "data/pooling_manager.h"

#include "data/unit_id.h"
#include "engine/particles.h"

namespace {

// What waits from the start.
struct Group {
	eGamePrefabType kind;
	const char* name;
	int objects;
};

constexpr Group groups[] = {
    {eGamePrefabType::UI, "AllHeroItem", 20},   {eGamePrefabType::UI, "HeroSkillReadyItem", 10},
    {eGamePrefabType::UI, "HeroSkillItem", 10}, {eGamePrefabType::UI, "CombatText", 300},
    {eGamePrefabType::Bullet, "Bullet", 30},    {eGamePrefabType::UI, "HPBar2", 400},
    {eGamePrefabType::UI, "GettingItem", 20},   {eGamePrefabType::UI, "OreFragment", 40},
};
constexpr int effectObjects = 5;
constexpr int unitObjects = 2;
constexpr int unitIDs = 784;

// Whoever uses an object next must not be disturbed by what the last one had started.
void EndWork(Node& node) {
	for (const auto& component : node.Components()) {
		StopAllTasks(component.get());
		CancelAll(component.get());
	}
	for (const auto& child : node.Children())
		EndWork(*child);
}

// Finds the words anywhere in the name and minds their case. Unit ids with such names get no pool.
bool IsMarker(std::string_view name) {
	return name.find("Start") != std::string_view::npos || name.find("End") != std::string_view::npos;
}

} // namespace

// -- objects

void PoolingObjectInfo::DoReset() {
	if (!go)
		return;
	go->SetPosition({});
	go->SetScale(1);
	go->SetAngles({});
	// Off and on, so that everything on it starts anew.
	go->SetActive(false);
	go->SetActive(true);
	go->ForEach<Particles>([](Particles& particles) { particles.Restart(); });
}

void PoolingObjectInfo::SetParent(Node* parent) {
	// Needs a living object, while DoReset accepts one that is gone.
	go->SetParentAndReset(parent);
	go->SetActive(false);
	go->SetActive(true);
}

void PoolingObjectInfo::Init(Node* parent) {
	// Cards tint the light round them.
	if (Particles* const light = go->name.find("IconFX") != std::string::npos ? go->Get<Particles>() : nullptr) {
		// A light taken from a pool may still carry the speed and tint of its last card, so both
		// are set before SetParent switches it on again.
		light->SetSpeed(1);
		light->SetTint({});
	}
	SetParent(parent);
}

void PoolingObjectInfo::DoReturn() {
	PoolingManager::Instance().ReturnInPooling(this);
}

// -- pools

void PoolingManager::Made() {
	container = GetNode()->AddChild("Waiting");
	// ReturnInPooling does not switch objects off; being below this inactive node is what hides
	// them.
	container->SetActive(false);
}

PoolingObjectInfo* PoolingManager::GetPoolingObject(eGamePrefabType prefabType, std::string_view prefabName) {
	const std::string path = Util::GetPrefabPath(prefabType, prefabName);
	// The pool must exist before the search by path, because MakeObject needs the kind and name
	// that the path alone does not give.
	if (!pools.contains(path))
		pools.emplace(path, Pool{prefabType, std::string(prefabName), {}});
	PoolingObjectInfo* const poi = GetPoolingObject(path);
	if (poi && prefabName.find("EffectUpStar") != std::string_view::npos)
		Util::SetLayer(poi->go.Get(), eLayerType::UI);
	return poi;
}

PoolingObjectInfo* PoolingManager::GetPoolingObject(const std::string& path) {
	const auto pool = pools.find(path);
	if (pool == pools.end()) {
		Log::Error("not found path:" + path);
		return nullptr;
	}
	auto& waiting = pool->second.waiting;
	// The last one returned goes out first. A record whose object was destroyed while it waited
	// drops out of the pool here, and the next one is tried.
	while (!waiting.empty()) {
		PoolingObjectInfo* poi = waiting.back();
		waiting.pop_back();
		// Cleared before the object goes out, or its return would be refused as a second one.
		poi->waiting = false;
		if (poi->go) {
			poi->go->SetParentAndReset(Game::Current().Root());
			poi->DoReset();
			return poi;
		}
		Log::Error("go null");
	}
	// An empty pool grows, so the counts in the groups are a head start and no limit.
	PoolingObjectInfo* poi = MakeObject(pool->second, path);
	if (poi)
		poi->DoReset();
	return poi;
}

PoolingObjectInfo* PoolingManager::MakeObject(Pool& pool, const std::string& path) {
	Node* go = Util::CreateGameObject(pool.kind, pool.name);
	if (!go)
		return nullptr;
	// The list owns the record through a pointer, so its address stays the same when the list
	// grows.
	PoolingObjectInfo* poi = all.emplace_back(std::make_unique<PoolingObjectInfo>()).get();
	poi->path = path;
	poi->go = go;
	if (AutoDestroy* end = go->Get<AutoDestroy>())
		end->poi = poi;
	return poi;
}

void PoolingManager::ReturnInPooling(PoolingObjectInfo* poi) {
	if (!poi) {
		Log::Error("poi is null");
		return;
	}
	if (!poi->go) {
		Log::Error(poi->path + " game object is deleted");
		return;
	}
	// Waiting twice, one object would be handed to two users.
	if (poi->waiting) {
		Log::Error(poi->path + " was returned twice");
		return;
	}
	EndWork(*poi->go);
	poi->go->SetParentAndReset(container.Get());
	poi->waiting = true;
	pools[poi->path].waiting.push_back(poi);
}

// -- the start

void PoolingManager::Init() {
	finishedLoading = false;
	progress = 0;
	FillPools();
}

void PoolingManager::Create(eGamePrefabType kind, const std::string& name, int count) {
	if (!Templates::Exists(kind, name))
		return;
	const std::string path = Util::GetPrefabPath(kind, name);
	// References into a map stay valid when other pools are added, so this one holds for the whole
	// loop.
	Pool& pool = pools.try_emplace(path, Pool{kind, name, {}}).first->second;
	for (int i = 0; i < count; i++) {
		PoolingObjectInfo* poi = MakeObject(pool, path);
		if (!poi)
			return;
		ReturnInPooling(poi);
	}
}

Task<> PoolingManager::FillPools() {
	for (const Group& group : groups)
		Create(group.kind, group.name, group.objects);
	// GetProgress multiplies by 0.8, so the three stages show as 0.32, 0.48 and 0.8.
	progress = 0.4f;
	co_await NextFrame();
	for (const std::string& name : pooledEffects)
		Create(eGamePrefabType::Effect, name, effectObjects);
	progress = 0.6f;
	co_await NextFrame();
	for (int id = 0; id < unitIDs; id++) {
		std::string name(EnumName(eUnitID(id)));
		// An id without a name is looked up by its number; Create passes over whatever has no
		// template.
		if (name.empty())
			name = std::to_string(id);
		if (!IsMarker(name))
			Create(eGamePrefabType::Unit, name, unitObjects);
	}
	progress = 1;
	co_await NextFrame();
	finishedLoading = true;
}

void AutoDestroy::Step() {
	// Shown sets the sum back to zero, so that an object used again gets its full time.
	if (sumTime < autoDestroyTime) {
		sumTime += FrameTime();
		return;
	}
	if (poi)
		poi->DoReturn();
	else
		Destroy(GetNode());
}
