/*
 * Shares one load among all requests for the same reference. GetBlueprint finds or adds a record,
 * starts the load if none is running, and Receive passes the result to the waiting callbacks.
 * Records leave the list through Release, either right after the callbacks or, when cached, on
 * request or at Deinitialize.
 */
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"

ENGINE_DESCRIBE(App::KeyloadAssetsManager) {}

namespace App {

engine::Ref<KeyloadAssetsManager> KeyloadAssetsManager::m_Instance;

engine::Ref<KeyloadAssetsManager> KeyloadAssetsManager::GetOrCreateInstance() {
    return m_Instance ? m_Instance
                      : engine::Sceneling::Create("KeyloadAssetsManager")->AddComponent<KeyloadAssetsManager>();
}

void KeyloadAssetsManager::OnObjectCreated() {
    if (m_Instance) return Sceneling()->Destroy();
    m_Instance = this;
    Sceneling()->SetParent({}); // its parent goes with its scene
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void KeyloadAssetsManager::Deinitialize() {
    isInitialized = false;
    ReleaseAllAssets();
}

std::shared_ptr<KeyloadAssetsManager::BlueprintData> KeyloadAssetsManager::Find(const Reference& reference) {
    const auto* found =
        active.Find([&](const auto& data) { return data->Source == &reference && data->Reference == reference; });
    return found ? *found : nullptr;
}

void KeyloadAssetsManager::GetBlueprint(const Reference& reference, bool cacheResult, Callback callback) {
    if (!isInitialized) return;
    auto data = Find(reference);
    if (!data) data = active.Add(std::make_shared<BlueprintData>(&reference, reference));
    if (const engine::Held<engine::Blueprint> blueprint = data->Blueprint) return callback(data->Reference, blueprint);

    data->results.Add(std::move(callback));
    // Only the request that starts the load gets past this line, so the cacheResult of those that
    // join it has no effect.
    if (std::exchange(data->isLoading, true)) return;
    data->CacheResults = cacheResult;
    data->Reference.LoadAsync().Then(
        this, [this, data](const engine::Held<engine::Blueprint>& blueprint) { Receive(*data, blueprint); });
}

void KeyloadAssetsManager::Receive(BlueprintData& data, const engine::Held<engine::Blueprint>& blueprint) {
    if (!data.isLoading) return; // released meanwhile
    data.isLoading = false;
    data.Blueprint = blueprint;
    data.results.Call(data.Reference, blueprint);
    if (data.CacheResults || data.isLoading) return; // a callback that got nothing may have tried again
    // Searched anew, since callbacks may have added or released records and shifted the indices.
    for (int i = active.Count(); i-- > 0;)
        if (active[i].get() == &data) return Release(i);
}

void KeyloadAssetsManager::ReleaseAsset(const Reference& reference) {
    const auto data = Find(reference);
    if (data) Release(active.IndexOf(data));
}

void KeyloadAssetsManager::ReleaseAllAssets() {
    while (!active.IsEmpty()) Release(active.Count() - 1);
}

void KeyloadAssetsManager::Release(int index) {
    // Keeps the record alive after its removal. A load still running holds it too, and finds
    // isLoading false when it ends, so its result is dropped.
    const auto data = active[index];
    active.RemoveAt(index);
    data->isLoading = false;
    data->Blueprint = {};
    data->results.Clear();
}

}
