#pragma once
#include "world/vehicles/TowerControl.h"

namespace App {
class DropOff;
}

namespace App::Vehicles::Car::Firetruck {

/// Aims after the camera or at a target.
class TankTowerControl : public TowerControl {
    ENGINE_TYPE(TankTowerControl)
public:
    bool IsDroppedOff() const;
    engine::Ref<engine::Sceneling> Camera() const;

    engine::Ref<engine::Sceneling> targetTransform; ///< aimed at in the `Target` state

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;

    float cannonAngleOffset = 0;                  ///< degrees added to the camera's pitch
    engine::Ref<engine::Sceneling> cameraRotator; ///< what the camera's angles are measured against
    engine::Ref<engine::Sceneling> virtualTarget; ///< a sibling of the tower that is moved on to the target
    engine::Ref<DropOff> dropOff;                 ///< may be missing
};

}
