#pragma once
#include "world/vehicles/TowerControl.h"

namespace App::Vehicles::Tanks {

/// Aims at the crosshair or a target.
class TankTowerControl final : public TowerControl {
    ENGINE_TYPE(TankTowerControl)
public:
    void RotateToTarget(engine::Vector3 position);

private:
    void OnUpdate(float deltaTime) override;

    engine::Ref<engine::Sceneling> localVirtualTarget; ///< a sibling of the tower that is moved on to the target
};

}
