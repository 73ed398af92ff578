#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/loading/LoadCallbacks.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

/// The template of one settings entry, loaded or on its way. Held by shared pointers.
class BlueprintHandle final : public std::enable_shared_from_this<BlueprintHandle> {
public:
    engine::Ref<SettingsItem> Settings;
    engine::Held<engine::Blueprint> Blueprint; ///< nothing while it loads, and when that failed

    bool IsLoading() const { return m_Load.has_value(); }
    /// Calls when the load ends, or at once when there is none.
    void GetDataAsync(LoadCallback<BlueprintHandle&> callback);
    /// A built-in resource.
    void LoadAssetAsync(const std::string& resourcePath);
    void LoadAssetAsync(const engine::AssetLink<engine::Blueprint>& reference);
    /// Ends a running load inside the call.
    const engine::Held<engine::Blueprint>& Wait();
    void Clear();
    std::string ToString() const { return Settings ? Settings->ID() : "App.BlueprintHandle"; }

private:
    void Load(const std::string& address);
    void Receive(const engine::Held<engine::Blueprint>& blueprint);

    std::optional<engine::AssetLoad<engine::Blueprint>> m_Load;
    int m_LoadNumber = 0; ///< tells an earlier load's result from this one's
    LoadCallbacks<BlueprintHandle&> m_Callbacks;
};

}
