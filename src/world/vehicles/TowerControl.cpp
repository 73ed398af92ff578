/*
 * Turns a tower about its y axis and pitches its cannon about x, by a limited step at a time. Aim,
 * AimAt and TurnHome only choose the two goal rotations and leave the step to TurnTo, so a derived
 * class must keep calling one of them until the goal is reached. The angles read in OnInitialize
 * serve as the rest pose and supply the axes that aiming leaves alone.
 */
#include "world/vehicles/TowerControl.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::TowerControl) {
    ENGINE_FIELD(horizontalSpeed);
    ENGINE_FIELD(verticalSpeed);
    ENGINE_FIELD(minCannonAngle);
    ENGINE_FIELD(maxCannonAngle);
    ENGINE_FIELD(cannonTransform);
}

namespace App {

using engine::Quaternion;

void TowerControl::OnInitialize() {
    initialEuler = Sceneling()->LocalEulerAngles();
    initialCannonEuler = cannonTransform->LocalEulerAngles();
}

void TowerControl::OnSpawn() {
    // A pooled vehicle may have left with its tower turned.
    Sceneling()->SetLocalEulerAngles(initialEuler);
    cannonTransform->SetLocalEulerAngles(initialCannonEuler);
}

Quaternion TowerControl::CannonRotation(float pitch) const {
    return Quaternion::Euler(pitch, initialCannonEuler.y, initialCannonEuler.z);
}

void TowerControl::Aim(float yaw, float pitch, float deltaTime) const {
    // DeltaAngle brings the pitch into -180..180 before the limits apply. With the default limits,
    // 350 becomes -10 and is kept, while clamping 350 itself would give 60.
    pitch = engine::Clamp(engine::DeltaAngle(0, pitch), minCannonAngle, maxCannonAngle);
    TurnTo(Quaternion::Euler(initialEuler.x, yaw, initialEuler.z), CannonRotation(pitch), deltaTime);
}

void TowerControl::AimAt(const engine::Ref<engine::Sceneling>& target, float deltaTime) const {
    const engine::Vector3 way = target->LocalPosition() - Sceneling()->LocalPosition();
    const engine::Vector3 angles = Quaternion::Look(way).EulerAngles();
    Aim(angles.y, angles.x, deltaTime);
}

void TowerControl::TurnHome(float deltaTime) const {
    TurnTo(Quaternion::Euler(initialEuler), Quaternion::Euler(initialCannonEuler), deltaTime);
}

void TowerControl::TurnTo(Quaternion tower, Quaternion cannon, float deltaTime) const {
    Sceneling()->SetLocalRotation(RotateTowards(Sceneling()->LocalRotation(), tower, horizontalSpeed * deltaTime));
    cannonTransform->SetLocalRotation(
        RotateTowards(cannonTransform->LocalRotation(), cannon, verticalSpeed * deltaTime));
}

}
