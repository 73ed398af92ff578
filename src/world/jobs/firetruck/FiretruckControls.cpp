/*
 * Two drivers of one kind of tower and cannon: one passes on the player's spray buttons, the other
 * looks for fires, drives the truck there and sprays. Both act in the physics step and first ask
 * VehicleModesHandler whose turn it is. The tower's state also records who holds it: PlayerControl
 * for the player, Target for the AI. Each hands the tower back only from its own state, so neither
 * disturbs the other. Cannon::Mount has to come before any spraying, which is why the steps wait
 * for isInitialized.
 */
#include "world/jobs/firetruck/FiretruckControls.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/ai/FiresMonitor.h"
#include "world/characters/damage/FireManager.h"
#include "world/jobs/firetruck/Cannon.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/effects/SireneController.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE(App::PlayerFiretruckControl) {}
ENGINE_DESCRIBE(App::FiretruckAI) { ENGINE_FIELD(sirene); }

namespace App {

void PlayerFiretruckControl::OnInitialize() {
    input = ServiceLocator::GetInput();
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    towerControl = FindInChildren<Vehicles::Car::Firetruck::TankTowerControl>();
    cannon = FindInChildren<Cannon>();
    cannon->Mount(Sceneling(), gameplayDirector);
}

void PlayerFiretruckControl::OnPhysicsStep(float) {
    if (!isInitialized) return;
    if (vehicleModesHandler->Mode() == VehicleMode::Player) {
        towerControl->SetState(TankTowerState::PlayerControl);
        // Called in each step, with false too, so the cannon also learns of a released button.
        cannon->Control(input->WaterShoot.GetButton() || input->WaterShootSecondary.GetButton());
    } else if (towerControl->CurrentTankTowerState() == TankTowerState::PlayerControl) {
        // Reached when the player has left the truck. Once the state is Home this branch is
        // skipped, so it does not keep clearing a cannon the AI may be using.
        towerControl->SetState(TankTowerState::Home);
        cannon->Clear();
    }
}

void FiretruckAI::OnInitialize() {
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    aiVehicleModesHandler = FindInChildren<AIVehicleModesHandler>();
    targettingVehicleController = FindInChildren<TargettingVehicleController>();
    skidBrake = FindInChildren<SkidBrake>();
    towerControl = FindInChildren<Vehicles::Car::Firetruck::TankTowerControl>();
    cannon = FindInChildren<Cannon>();
    carController = FindComponent<CarController>();
    cannon->Mount(Sceneling(), gameplayDirector);
    firesMonitor = ServiceLocator::Get<FiresMonitor>();
    checkFiresTimer.Run(CheckInterval);
}

void FiretruckAI::OnDespawn() {
    TargetFire = {};
    targettingActivated = false;
    paralyzeTimer.Stop();
    StandDown();
}

void FiretruckAI::StandDown() {
    if (sirene && sirene->Running()) sirene->Stop();
    // StandDown runs in each step outside AI mode, so also while the player drives. Without this
    // test it would send the player's tower home and clear the spray again and again.
    if (towerControl->CurrentTankTowerState() != TankTowerState::Target) return;
    towerControl->SetState(TankTowerState::Home);
    cannon->Clear();
    carController->ResetMaxSpeed(); // or the truck's next driver would keep the crawl speed
}

void FiretruckAI::OnPhysicsStep(float) {
    if (!isInitialized) return;
    if (paralyzeTimer.InProgress()) return cannon->Control(false);
    if (vehicleModesHandler->Mode() != VehicleMode::AI) return StandDown();
    // A lost tower drops the target at once, but the traffic mode is only restored by the next
    // CheckFires, up to two seconds later.
    if (towerControl->IsDroppedOff()) TargetFire = {};
    if (checkFiresTimer.Done()) CheckFires();
    if (TargetFire) return FightFire();
    cannon->Clear();
    carController->ResetMaxSpeed();
}

void FiretruckAI::CheckFires() {
    constexpr float SearchDistance = 50; // metres
    checkFiresTimer.Run(CheckInterval);
    // A target that still burns is kept, even if another fire is nearer by now. One that went out
    // is sprayed until this check finds it.
    if (TargetFire && TargetFire->IsInFire()) return;
    const bool canFight = firesMonitor && !towerControl->IsDroppedOff();
    TargetFire = canFight ? firesMonitor->FindFireWithinDistance(Position(), SearchDistance) : nullptr;
    if (TargetFire) {
        targettingActivated = true;
        targettingVehicleController->SetTarget(TargetFire->Sceneling());
        aiVehicleModesHandler->SetMode(AIVehicleMode::Target);
        if (sirene) sirene->Run();
    } else if (std::exchange(targettingActivated, false)) {
        targettingVehicleController->ClearTarget();
        aiVehicleModesHandler->SetMode(AIVehicleMode::Common);
        StandDown();
    }
}

void FiretruckAI::FightFire() {
    constexpr float SlowDown = 0.53f; // in each step
    constexpr float CrawlSpeed = 12;  // in the car's speed unit: it still has to get within range
    const float distance = Distance(Position(), TargetFire->Position());
    const bool isInRange = distance < cannon->MaxDistance;
    // With a MaxDistance of 10 the truck slows below 20 m, and brakes and sprays below 10 m. A
    // maximum speed of 100 becomes 53; one of 20 would give 10.6, so 12 is set.
    if (distance < 2 * cannon->MaxDistance)
        carController->SetNewSpeed(std::max(carController->MaxSpeed() * SlowDown, CrawlSpeed));
    if (isInRange) skidBrake->ForceBrake(5);
    cannon->Control(isInRange);
    towerControl->targetTransform = TargetFire->Sceneling();
    towerControl->SetState(TankTowerState::Target);
}

}
