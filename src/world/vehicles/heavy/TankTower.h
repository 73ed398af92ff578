#pragma once
#include "world/vehicles/ITankTowerControl.h"
#include "world/vehicles/VehicleComponent.h"

namespace App::Vehicles::Tanks {

/// Turns a tank's tower and pitches its cannon towards the crosshair, a target or straight ahead.
class TankTowerControl final : public UpdatableVehicleComponent, public ITankTowerControl {
    ENGINE_TYPE(TankTowerControl)
public:
    void SetState(TankTowerState state) override { currentState = state; }
    TankTowerState CurrentTankTowerState() const override { return currentState; }
    void RotateToTarget(engine::Vector3 position);

private:
    void OnInitialize() override;
    void OnSpawn() override;
    void OnUpdate(float deltaTime) override;
    void TurnTo(engine::Vector3 towerEuler, engine::Vector3 cannonEuler, float deltaTime) const;

    float horizontalSpeed = 1.5f, verticalSpeed = 3; ///< degrees per second
    float minCannonAngle = -10, maxCannonAngle = 60; ///< degrees; positive is down
    engine::Ref<engine::Sceneling> cannonTransform;
    engine::Ref<engine::Sceneling> localVirtualTarget; ///< a sibling of the tower that is moved on to the target
    engine::Vector3 initialEuler, initialCannonEuler;
    TankTowerState currentState = TankTowerState::PlayerControl;
};

}
