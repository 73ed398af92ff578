/*
 * Aims a tank's tower, and lets the player work a fire truck's tower and cannon through a
 * `TankManager`. The first class turns towards a marker object, which either follows the crosshair
 * or rests where `RotateToTarget` put it. The second polls the manager in physics steps and passes
 * its state and the fire buttons on.
 */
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

// Stores a point, not an object: a moving target needs a new call for every new position.
void TankTowerControl::RotateToTarget(engine::Vector3 position) {
    currentState = TankTowerState::Target;
    localVirtualTarget->SetPosition(position);
}

void TankTowerControl::OnUpdate(float deltaTime) {
    const auto& aimPoint = gameplayDirector->VirtualTarget();
    // Without a virtual target the tower holds still in every state, `Home` and `Target` included.
    if (!aimPoint || currentState == TankTowerState::Stay) return;
    if (currentState == TankTowerState::Home) return TurnHome(deltaTime);
    if (currentState == TankTowerState::PlayerControl)
        localVirtualTarget->SetPosition(aimPoint->Sceneling()->Position());
    AimAt(localVirtualTarget, deltaTime);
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
        // The references below are filled in `OnInitialize`.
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

ENGINE_DESCRIBE(App::Vehicles::Tanks::TankTowerControl) { ENGINE_FIELD(localVirtualTarget); }
ENGINE_DESCRIBE(App::PlayerTankTowerControl) {}
