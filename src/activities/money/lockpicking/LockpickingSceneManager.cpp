/*
 * Loads the lockpicking scene beside the running one, places it, and switches the camera to it and
 * back. ShowLockpicking only asks for the load; SceneLoaded does the rest once the scene is there,
 * then sends Show so that PlayerLockpicker can begin the game. The Completed message leads to
 * LeaveLockpicking, which undoes all this. A filled lockpickingScene is what marks the scene as
 * open.
 */
#include "activities/money/lockpicking/LockpickingSceneManager.h"

#include "activities/money/lockpicking/LockpickingManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/player/camera/CameraManager.h"

namespace App {

/// The root of the lockpicking scene.
class LockpickingScene final : public engine::Component {
    ENGINE_TYPE(LockpickingScene)
public:
    engine::Ref<engine::Sceneling> cameraPosition;
    engine::Ref<LockpickingManager> manager;
};

void LockpickingSceneManager::OnInitialize() {
    ServiceLocator::SubscribeMessage(MessageID::Lockpicking::Completed, this,
                                     [this](const engine::Payload&, const engine::Payload&) { LeaveLockpicking(); });
}

engine::Ref<LockpickingManager> LockpickingSceneManager::Manager() const { return lockpickingScene->manager; }

void LockpickingSceneManager::ShowLockpicking() { ServiceLocator::Get<SceneLoadManager>()->LoadAdditiveScene(sceneID); }

void LockpickingSceneManager::SceneLoaded(const LoadedSceneData& data) {
    constexpr engine::Vector3 OutOfSight{-100, 300, -100};
    // The listener may be told of other scenes too, so only the one named by sceneID is taken.
    if (data.SceneID() != sceneID) return;
    for (const auto& root : data.RootObjects)
        if (!lockpickingScene) lockpickingScene = root->FindComponent<LockpickingScene>();
    if (!lockpickingScene) {
        engine::Log::Error("LockpickingeStandaloneScene object not Found");
        return;
    }
    lockpickingScene->Sceneling()->SetPosition(lockpickingPosition ? lockpickingPosition->Position() : OutOfSight);
    ServiceLocator::SendMessage(MessageID::Lockpicking::Show, this);
    // Tested again because Show can lead to LeaveLockpicking, as PlayerLockpicker::OnShow calls it
    // when the attempt is already over. The camera must not then go to a scene that is being
    // removed.
    if (lockpickingScene) m_GameplayDirector->CameraManager()->SetLockpickingCamera(lockpickingScene->cameraPosition);
}

void LockpickingSceneManager::LeaveLockpicking() {
    if (!lockpickingScene) return;
    // The field is emptied first, so a second call stops at the guard above and does not unload
    // twice.
    std::exchange(lockpickingScene, {})->Sceneling()->SetActive(false);
    ServiceLocator::Get<SceneLoadManager>()->UnloadAdditiveScene(sceneID);
    m_GameplayDirector->CameraManager()->SetPlayerCamera();
}

}

ENGINE_DESCRIBE(App::LockpickingScene) {
    ENGINE_FIELD(cameraPosition);
    ENGINE_FIELD(manager);
}
ENGINE_DESCRIBE(App::LockpickingSceneManager) {
    ENGINE_FIELD(sceneID);
    ENGINE_FIELD(lockpickingPosition);
}
