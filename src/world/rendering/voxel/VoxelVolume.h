#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/app/loading/ISceneLoaderListener.h"

namespace Zt::VoxelRendering {

/// Makes the voxel lighting follow the main camera of its scene.
class VoxelVolumeBase : public engine::Component {
    ENGINE_TYPE(VoxelVolumeBase)
public:
    virtual void Dispose();
    virtual void Initialize();

protected:
    void OnObjectCreated() override;
    void OnFirstFrame() override { Initialize(); }
    void OnFrame(float) override;
    void OnObjectDestroyed() override { Dispose(); }

private:
    bool overrideSettings = false;
    std::string overrideGlobalSettingsPath; ///< a resource path
};

}

namespace App {

/// The first manager of a game scene: selects the lighting of the saved graphic quality.
class VoxelVolume final : public Zt::VoxelRendering::VoxelVolumeBase,
                          public IGameplayManager,
                          public ISceneLoaderListener {
    ENGINE_TYPE(VoxelVolume)
public:
    void Initialize() override {}

    int GetOrder() const override { return 0; }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) override;
    void Initialized() override {}
    void Deinitialize() override {}
    bool GetIsReadyForRun() override { return true; }
    void Run() override {}
    void LowMemoryWarning() override {}

    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData&) override {}
    void SceneUnloading(const SceneData&) override {}
    void SceneUnloaded(const SceneData&) override {}
};

}
