#include "world/vehicles/heavy/TankTower.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/jobs/firetruck/Cannon.h"
#include "world/jobs/firetruck/TankTowerControl.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/weapons/VirtualTarget.h"

namespace App::Vehicles::Tanks {

using engine::Quaternion, engine::Vector3;

void TankTowerControl::OnInitialize() {
    initialEuler = Sceneling()->LocalEulerAngles();
    initialCannonEuler = cannonTransform->LocalEulerAngles();
}

void TankTowerControl::OnSpawn() {
    // A pooled tank may have left with its tower turned.
    Sceneling()->SetLocalEulerAngles(initialEuler);
    cannonTransform->SetLocalEulerAngles(initialCannonEuler);
}

void TankTowerControl::RotateToTarget(Vector3 position) {
    currentState = TankTowerState::Target;
    localVirtualTarget->SetPosition(position);
}

void TankTowerControl::OnUpdate(float deltaTime) {
    const auto& aimPoint = gameplayDirector->VirtualTarget();
    if (!aimPoint || currentState == TankTowerState::Stay) return;
    if (currentState == TankTowerState::Home) return TurnTo(initialEuler, initialCannonEuler, deltaTime);
    if (currentState == TankTowerState::PlayerControl)
        localVirtualTarget->SetPosition(aimPoint->Sceneling()->Position());
    const Vector3 angles =
        Quaternion::Look(localVirtualTarget->LocalPosition() - Sceneling()->LocalPosition()).EulerAngles();
    const float pitch = engine::Clamp(engine::DeltaAngle(0, angles.x), minCannonAngle, maxCannonAngle);
    TurnTo({initialEuler.x, angles.y, initialEuler.z}, {pitch, initialCannonEuler.y, initialCannonEuler.z}, deltaTime);
}

void TankTowerControl::TurnTo(Vector3 towerEuler, Vector3 cannonEuler, float deltaTime) const {
    const auto turn = [&](const engine::Ref<engine::Sceneling>& part, Vector3 euler, float speed) {
        part->SetLocalRotation(RotateTowards(part->LocalRotation(), Quaternion::Euler(euler), speed * deltaTime));
    };
    turn(Sceneling(), towerEuler, horizontalSpeed);
    turn(cannonTransform, cannonEuler, verticalSpeed);
}

}

namespace App {

/// Works a fire truck's tower and water cannon with the fire buttons of a tank.
class PlayerTankTowerControl final : public VehicleComponent {
    ENGINE_TYPE(PlayerTankTowerControl)
private:
    void OnInitialize() override {
        input = ServiceLocator::GetInput();
        tankManager = FindComponent<TankManager>();
        towerControl = FindInChildren<Vehicles::Car::Firetruck::TankTowerControl>();
        cannon = FindInChildren<Cannon>();
        cannon->Mount(Sceneling(), gameplayDirector);
    }

    void OnPhysicsStep(float) override {
        if (!isInitialized) return;
        if (tankManager->Active) {
            towerControl->SetState(TankTowerState::PlayerControl);
            cannon->Control(input->TankMinigun.GetButton() || input->TankRockets.GetButton());
        } else if (m_WasActive) { // the manager has set the tower's state by now, so that cannot tell
            towerControl->SetState(TankTowerState::Stay);
            cannon->Clear();
        }
        m_WasActive = tankManager->Active;
    }

    engine::Ref<InputActions> input;
    engine::Ref<TankManager> tankManager;
    engine::Ref<Vehicles::Car::Firetruck::TankTowerControl> towerControl;
    engine::Ref<Cannon> cannon;
    bool m_WasActive = false;
};

}

ENGINE_DESCRIBE(App::Vehicles::Tanks::TankTowerControl) {
    ENGINE_FIELD(horizontalSpeed);
    ENGINE_FIELD(verticalSpeed);
    ENGINE_FIELD(minCannonAngle);
    ENGINE_FIELD(maxCannonAngle);
    ENGINE_FIELD(cannonTransform);
    ENGINE_FIELD(localVirtualTarget);
}
ENGINE_DESCRIBE(App::PlayerTankTowerControl) {}
