#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/loading/ISceneLoaderListener.h"

namespace App {

class LockpickingManager;
class LockpickingScene;

/// Loads the lockpicking scene beside the city, points the camera at it, and takes it away again.
class LockpickingSceneManager final : public GameplayManager, public ISceneLoaderListener {
    ENGINE_TYPE(LockpickingSceneManager)
public:
    bool IsActive() const { return bool(lockpickingScene); }
    void ShowLockpicking();
    void LeaveLockpicking();
    void ExitLockpicking() { LeaveLockpicking(); }
    engine::Ref<LockpickingManager> Manager() const;

    void SceneLoading(const SceneData&) override {}
    void SceneLoaded(const LoadedSceneData& data) override;
    void SceneUnloading(const SceneData&) override {}
    void SceneUnloaded(const SceneData&) override {}

private:
    void OnInitialize() override;

    std::string sceneID;
    engine::Ref<engine::Sceneling> lockpickingPosition; ///< where the scene is put; may be missing
    engine::Ref<LockpickingScene> lockpickingScene;
};

}
