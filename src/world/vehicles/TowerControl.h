#pragma once
#include "world/vehicles/ITankTowerControl.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

/// Turns a tower and pitches its cannon. The derived class chooses where to.
class TowerControl : public UpdatableVehicleComponent, public ITankTowerControl {
    ENGINE_TYPE(TowerControl)
public:
    void SetState(TankTowerState state) final { currentState = state; }
    TankTowerState CurrentTankTowerState() const final { return currentState; }

protected:
    void OnInitialize() override;
    void OnSpawn() override;
    /// In the space of the tower's parent.
    void Aim(float yaw, float pitch, float deltaTime) const;
    /// At a sibling of the tower.
    void AimAt(const engine::Ref<engine::Sceneling>& target, float deltaTime) const;
    void TurnHome(float deltaTime) const;
    virtual engine::Quaternion CannonRotation(float pitch) const;

    TankTowerState currentState = TankTowerState::PlayerControl;

private:
    void TurnTo(engine::Quaternion tower, engine::Quaternion cannon, float deltaTime) const;

    float horizontalSpeed = 1.5f, verticalSpeed = 3; ///< degrees per second
    float minCannonAngle = -10, maxCannonAngle = 60; ///< degrees; positive is down
    engine::Ref<engine::Sceneling> cannonTransform;
    engine::Vector3 initialEuler, initialCannonEuler;
};

}
