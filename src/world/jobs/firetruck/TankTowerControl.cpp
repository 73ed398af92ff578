/*
 * Turns the tower's state into movement once per frame, while the turning itself is left to
 * TowerControl. Other code chooses the state and, for Target, sets targetTransform.
 */
#include "world/jobs/firetruck/TankTowerControl.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/vehicles/damage/DropOff.h"

ENGINE_DESCRIBE(App::Vehicles::Car::Firetruck::TankTowerControl) {
    ENGINE_FIELD(cannonAngleOffset);
    ENGINE_FIELD(cameraRotator);
    ENGINE_FIELD(virtualTarget);
}

namespace App::Vehicles::Car::Firetruck {

void TankTowerControl::OnInitialize() {
    TowerControl::OnInitialize();
    dropOff = FindComponent<DropOff>();
}

bool TankTowerControl::IsDroppedOff() const { return dropOff && dropOff->IsDroppedOff(); }

engine::Ref<engine::Sceneling> TankTowerControl::Camera() const { return gameplayDirector->Camera()->Sceneling(); }

void TankTowerControl::OnUpdate(float deltaTime) {
    // Repeated in each frame, so a state set from outside cannot move a tower that has fallen off.
    if (IsDroppedOff()) currentState = TankTowerState::Stay;
    switch (currentState) {
    case TankTowerState::Stay: break;
    case TankTowerState::Home: TurnHome(deltaTime); break;
    case TankTowerState::PlayerControl: {
        const engine::Vector3 camera = Camera()->EulerAngles(), rotator = cameraRotator->EulerAngles();
        // The yaw is relative to the rotator: a camera at 90 degrees and a rotator at 30 give 60.
        Aim(camera.y - rotator.y, cannonAngleOffset + camera.x + rotator.x, deltaTime);
        break;
    }
    case TankTowerState::Target:
        // Without a target the marker stays where it was, and the tower keeps aiming at that last
        // position.
        if (targetTransform) virtualTarget->SetPosition(targetTransform->Position());
        AimAt(virtualTarget, deltaTime);
        break;
    }
}

}
