#include "world/jobs/firetruck/TankTowerControl.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/vehicles/damage/DropOff.h"

ENGINE_DESCRIBE(App::Vehicles::Car::Firetruck::TankTowerControl) {
    ENGINE_FIELD(horizontalSpeed);
    ENGINE_FIELD(verticalSpeed);
    ENGINE_FIELD(minCannonAngle);
    ENGINE_FIELD(maxCannonAngle);
    ENGINE_FIELD(cannonAngleOffset);
    ENGINE_FIELD(cameraRotator);
    ENGINE_FIELD(cannonTransform);
    ENGINE_FIELD(virtualTarget);
}

namespace App::Vehicles::Car::Firetruck {

using engine::Quaternion;
using engine::Vector3;

void TankTowerControl::OnInitialize() {
    dropOff = FindComponent<DropOff>();
    initialEuler = Sceneling()->LocalEulerAngles();
    initialCannonEuler = cannonTransform->LocalEulerAngles();
}

void TankTowerControl::OnSpawn() {
    // A pooled truck may have left with its tower turned.
    Sceneling()->SetLocalEulerAngles(initialEuler);
    cannonTransform->SetLocalEulerAngles(initialCannonEuler);
}

bool TankTowerControl::IsDroppedOff() const { return dropOff && dropOff->IsDroppedOff(); }

engine::Ref<engine::Sceneling> TankTowerControl::Camera() const { return gameplayDirector->Camera()->Sceneling(); }

void TankTowerControl::OnUpdate(float deltaTime) {
    if (IsDroppedOff()) currentState = TankTowerState::Stay;
    switch (currentState) {
    case TankTowerState::Stay: break;
    case TankTowerState::Home: TurnTo(initialEuler, initialCannonEuler, deltaTime); break;
    case TankTowerState::PlayerControl: {
        const Vector3 camera = Camera()->EulerAngles(), rotator = cameraRotator->EulerAngles();
        Aim(camera.y - rotator.y, cannonAngleOffset + camera.x + rotator.x, deltaTime);
        break;
    }
    case TankTowerState::Target: {
        if (targetTransform) virtualTarget->SetPosition(targetTransform->Position());
        const Vector3 angles =
            Quaternion::Look(virtualTarget->LocalPosition() - Sceneling()->LocalPosition()).EulerAngles();
        Aim(angles.y, angles.x, deltaTime);
        break;
    }
    }
}

void TankTowerControl::Aim(float yaw, float pitch, float deltaTime) const {
    pitch = engine::Clamp(engine::DeltaAngle(0, pitch), minCannonAngle, maxCannonAngle);
    TurnTo({initialEuler.x, yaw, initialEuler.z}, {pitch, initialCannonEuler.y, initialCannonEuler.z}, deltaTime);
}

void TankTowerControl::TurnTo(Vector3 towerEuler, Vector3 cannonEuler, float deltaTime) const {
    const auto turn = [&](const engine::Ref<engine::Sceneling>& part, Vector3 euler, float speed) {
        part->SetLocalRotation(RotateTowards(part->LocalRotation(), Quaternion::Euler(euler), speed * deltaTime));
    };
    turn(Sceneling(), towerEuler, horizontalSpeed);
    turn(cannonTransform, cannonEuler, verticalSpeed);
}

}
