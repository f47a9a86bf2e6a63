/*
 * Remembers which asset keys are loading and which are loaded, so that a load starts only for a
 * key in neither set. The coroutine moves its key from the first set to the second; a failed key
 * ends up in neither, so a later request tries it again.
 */
#include "foundation/asset_loading.h"

#include "engine/assets.h"
#include "foundation/singleton.h"

#include <set>

namespace {

class AssetKeys : public Singleton<AssetKeys> {
public:
	// The name is taken by value because the coroutine may outlive the call. Both sets are settled
	// before the callback, which may ask for the same key again.
	Task<> Load(std::string name, Ref<Object> owner, std::function<void(const Util::ResultWrapper&)> onLoaded) {
		loading.insert(name);
		const std::shared_ptr<const AssetLoad> load = Assets::Load(name);
		co_await Until([&] { return load->done; });
		loading.erase(name);
		if (!load->failed)
			loaded.insert(name);
		if (owner && onLoaded) {
			const Util::ResultWrapper result =
			    load->failed ? Util::ResultWrapper{true} : Util::ResultWrapper{false, name};
			onLoaded(result);
		}
	}

	std::set<std::string> loading;
	std::set<std::string> loaded;
};

} // namespace

void Util::LoadAddressableResource(const std::string& name, Object* owner,
                                   std::function<void(const ResultWrapper&)> onLoaded) {
	AssetKeys& keys = AssetKeys::Instance();
	if (name.empty()) {
		Log::Error("Key 이름 지정 필요"); // as is
		if (onLoaded)
			onLoaded({true});
	} else if (keys.loading.contains(name)) {
		return;
	} else if (keys.loaded.contains(name)) {
		if (onLoaded)
			onLoaded({false, name});
	} else {
		keys.Load(name, owner, std::move(onLoaded));
	}
}

std::shared_ptr<const AssetLoad> Util::LoadAllAssetsByLabel(eAddressableLabel label) {
	return Assets::LoadLabel(std::string(EnumName(label)));
}
