#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class CameraManager;

/// Keeps the camera on what is left of the hero's tank, for a moment.
class WreckHelper final : public engine::Component {
    ENGINE_TYPE(WreckHelper)
public:
    /// Turns the wreck's turret as the tank's was.
    void FixTankTower(const engine::Ref<engine::Sceneling>& liveCameraTarget,
                      const engine::Ref<engine::Sceneling>& tower);

private:
    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Ref<engine::Sceneling> cameraTarget, tankTower;
    engine::Ref<CameraManager> cameraManager;
    DurationTimer playerCameraTimer;
};

}
