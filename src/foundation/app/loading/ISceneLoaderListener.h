#pragma once
#include "engine/scene/Scene.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/settings/catalogues/SceneSettings.h"

namespace App {

/// The scene that a change is about.
struct SceneData : engine::Object {
    bool IsAdditive = false;                ///< beside the current one instead of in its place
    engine::Ref<SceneSettingItem> Settings; ///< nothing for scenes loaded without a record
    std::string SceneID() const { return Settings ? Settings->ID() : std::string(); }
};

struct LoadedSceneData final : SceneData {
    engine::Ref<SceneBase> Scene; ///< nothing for additive scenes
    engine::List<engine::Ref<engine::Sceneling>> RootObjects;
};

/// A component that follows every change of scene.
class ISceneLoaderListener {
public:
    virtual ~ISceneLoaderListener() = default;
    virtual void SceneLoading(const SceneData& data) = 0;
    virtual void SceneLoaded(const LoadedSceneData& data) = 0;
    virtual void SceneUnloading(const SceneData& data) = 0;
    virtual void SceneUnloaded(const SceneData& data) = 0;
};

}
