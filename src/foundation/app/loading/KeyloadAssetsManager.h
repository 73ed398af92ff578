#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/loading/LoadCallbacks.h"
#include "foundation/app/scene/IGameService.h"

namespace App {

/// Delivers object templates by reference, and keeps them until the scene ends where the caller wants that. It survives
/// scene changes; requests between two scenes are ignored.
class KeyloadAssetsManager final : public engine::Component, public IGameService {
    ENGINE_TYPE(KeyloadAssetsManager)
public:
    using Reference = engine::AssetLink<engine::Blueprint>;
    using Callback = LoadCallback<const Reference&, const engine::Held<engine::Blueprint>&>;

    static engine::Ref<KeyloadAssetsManager> Instance() { return GetOrCreateInstance(); }
    static engine::Ref<KeyloadAssetsManager> GetOrCreateInstance();

    /// Calls now or when the template is loaded, with nothing when it fails. Make instances inside the callback:
    /// without `cacheResult` the template is released after it. A request is identified by its reference: pass the
    /// settings field itself, not a copy.
    void GetBlueprint(const Reference& reference, bool cacheResult, Callback callback);
    void ReleaseAsset(const Reference& reference);
    void ReleaseAllAssets();

    void Initialize(const engine::Ref<IDataProvider>&) override { isInitialized = true; }
    void Deinitialize() override;

    /// Any asset, without a record: it lives as long as a caller holds the callback's result.
    template <class T>
    static void LoadAsync(const engine::AssetLink<T>& reference, engine::Object* owner,
                          std::function<void(engine::Held<T>)> callback = {}) {
        if (reference.IsSet())
            reference.LoadAsync().Then(owner, [callback = std::move(callback)](const engine::Held<T>& asset) {
                if (callback) callback(asset);
            });
    }

private:
    /// One template that was asked for.
    struct BlueprintData {
        const KeyloadAssetsManager::Reference* Source; ///< whose request this is; only compared
        KeyloadAssetsManager::Reference Reference;
        engine::Held<engine::Blueprint> Blueprint; ///< nothing until the load ends, and when it fails
        bool CacheResults = false;                 ///< decided by the request that starts the load
        bool isLoading = false;
        LoadCallbacks<const KeyloadAssetsManager::Reference&, const engine::Held<engine::Blueprint>&> results;
    };

    void OnObjectCreated() override;
    void OnObjectDestroyed() override { ReleaseAllAssets(); }
    std::shared_ptr<BlueprintData> Find(const Reference& reference);
    void Receive(BlueprintData& data, const engine::Held<engine::Blueprint>& blueprint);
    void Release(int index);

    engine::List<std::shared_ptr<BlueprintData>> active; ///< in the order of requests
    bool isInitialized = false;

    static engine::Ref<KeyloadAssetsManager> m_Instance;
};

}
