#pragma once
#include "world/vehicles/ITankTowerControl.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {
class DropOff;
}

namespace App::Vehicles::Car::Firetruck {

/// Turns a tower and pitches its cannon after the camera or towards a target.
class TankTowerControl final : public UpdatableVehicleComponent, public ITankTowerControl {
    ENGINE_TYPE(TankTowerControl)
public:
    void SetState(TankTowerState state) override { currentState = state; }
    TankTowerState CurrentTankTowerState() const override { return currentState; }
    bool IsDroppedOff() const;
    engine::Ref<engine::Sceneling> Camera() const;

    engine::Ref<engine::Sceneling> targetTransform; ///< aimed at in the `Target` state

private:
    void OnInitialize() override;
    void OnSpawn() override;
    void OnUpdate(float deltaTime) override;
    void Aim(float yaw, float pitch, float deltaTime) const;
    void TurnTo(engine::Vector3 towerEuler, engine::Vector3 cannonEuler, float deltaTime) const;

    float horizontalSpeed = 1.5f, verticalSpeed = 3; ///< degrees per second
    float minCannonAngle = -10, maxCannonAngle = 60; ///< degrees; positive is down
    float cannonAngleOffset = 0;                     ///< degrees added to the camera's pitch
    engine::Ref<engine::Sceneling> cameraRotator;    ///< what the camera's angles are measured against
    engine::Ref<engine::Sceneling> cannonTransform;
    engine::Ref<engine::Sceneling> virtualTarget; ///< a sibling of the tower that is moved on to the target

    engine::Vector3 initialEuler, initialCannonEuler;
    engine::Ref<DropOff> dropOff; ///< may be missing
    TankTowerState currentState = TankTowerState::PlayerControl;
};

}
