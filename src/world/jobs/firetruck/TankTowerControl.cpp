#include "world/jobs/firetruck/TankTowerControl.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/vehicles/damage/DropOff.h"
#include "world/weapons/VirtualTarget.h"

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

/// False when he looks into the sky, or at his own truck. What flies in an arc has no such target.
bool TankTowerControl::FollowCrosshair(float deltaTime) const {
    if (!virtualTarget) return false;
    const auto& aim = gameplayDirector->VirtualTarget();
    const auto aimedAt = aim && aim->Hitting ? aim->Hit().collider : nullptr;
    if (!aimedAt || aimedAt->Sceneling()->Root() == Sceneling()->Root()) return false;
    virtualTarget->SetPosition(aim->Sceneling()->Position());
    AimAt(virtualTarget, deltaTime);
    return true;
}

void TankTowerControl::OnUpdate(float deltaTime) {
    if (IsDroppedOff()) currentState = TankTowerState::Stay;
    switch (currentState) {
    case TankTowerState::Stay: break;
    case TankTowerState::Home: TurnHome(deltaTime); break;
    case TankTowerState::PlayerControl: {
        if (FollowCrosshair(deltaTime)) break;
        const engine::Vector3 camera = Camera()->EulerAngles(), rotator = cameraRotator->EulerAngles();
        Aim(camera.y - rotator.y, cannonAngleOffset + camera.x + rotator.x, deltaTime);
        break;
    }
    case TankTowerState::Target:
        if (targetTransform) virtualTarget->SetPosition(targetTransform->Position());
        AimAt(virtualTarget, deltaTime);
        break;
    }
}

}
