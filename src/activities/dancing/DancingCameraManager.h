#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

/// Cuts between camera points around the hero while it is enabled, which is during a song.
class DancingCameraManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(DancingCameraManager)
public:
    void PickCamera();
    bool CanUpdate() const override { return IsEnabled(); }
    void Update(float deltaTime) override;

private:
    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override;
    void OnObjectEnabled() override { timer = 0; }

    engine::List<engine::Ref<engine::Sceneling>> cameraPoints;
    int CameraChangePropability = 50;   ///< percent, at each check
    float cameraChangeFrequency = 3;    ///< seconds between two checks
    float cameraLookAtYoffset = 1.181f; ///< metres above the hero's origin
    engine::Ref<engine::Sceneling> mainCamera, tempLookAtTarget;
    float timer = 0;
};

}
