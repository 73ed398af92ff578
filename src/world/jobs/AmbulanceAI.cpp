/*
 * Drives an ambulance with a siren to a body nearby and sends its driver out to it. A repeating
 * check picks the target and starts the drive; arrival or the time limit brakes the car and starts
 * a short delay, after which the driver gets the target and leaves. Two timers mark the stage, so
 * at most one of them should run: the drive's or the delay's.
 */
#include "world/jobs/AmbulanceAI.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/modules/CrewModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/effects/SireneController.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE(App::AmbulanceAI) { ENGINE_FIELD(sirene); }

namespace App {

void AmbulanceAI::OnInitialize() {
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    aiVehicleModesHandler = FindInChildren<AIVehicleModesHandler>(true);
    targettingVehicleController = FindInChildren<TargettingVehicleController>(true);
    skidBrake = FindInChildren<SkidBrake>(true);
    deathEnemiesMonitor = gameplayDirector ? gameplayDirector->GetManager<DeathEnemiesMonitor>() : nullptr;
    checkDeathsTimer.Run(CheckInterval);
}

void AmbulanceAI::OnDespawn() {
    driverIsGettingOut = false;
    DeathTarget.Clear();
    // Only after a target was set, so that a car that never had one keeps its driving mode.
    if (targettingActivated) StopTargetting();
}

void AmbulanceAI::OnUpdate(float) {
    if (!isInitialized || !deathEnemiesMonitor) return;
    // Outside AI mode the search and both stages pause; the siren stops, and a later return to AI
    // mode may send a driver out again.
    if (vehicleModesHandler->Mode() != VehicleMode::AI) {
        if (sirene->Running()) sirene->Stop();
        driverIsGettingOut = false;
        return;
    }
    if (driverIsGettingOut) return;
    // A target can become invalid on the way; the next check then looks for another or ends the
    // drive.
    if (!DeathTarget.IsValid()) DeathTarget.Clear();
    if (checkDeathsTimer.Done()) CheckDeaths();

    // Brakes at the time limit or within the stop distance, whichever comes first. Without the
    // test of the delay timer, a car standing near the body would restart the delay each frame and
    // the driver would never get out.
    if (DeathTarget.IsValid() &&
        (brakeTimer.Done() || (!getOutOffCarTimer.Running() &&
                               Distance(DeathTarget.TargetTransform->Position(), Position()) < StopDistance))) {
        brakeTimer.Stop();
        skidBrake->ForceBrake(BrakeTime);
        getOutOffCarTimer.Run(GetOutDelay);
    }
    if (getOutOffCarTimer.Done()) SendDriverOut();
}

void AmbulanceAI::CheckDeaths() {
    checkDeathsTimer.Run(CheckInterval);
    // Keep the timers if it already drives to a body: restarted every 6 s, the 12 s limit would never run out.
    if (DeathTarget.IsValid() && sirene->Running() && (brakeTimer.Running() || getOutOffCarTimer.Running())) return;
    // A target that is still valid is kept, even if another body is closer by now.
    if (!DeathTarget.IsValid()) DeathTarget = deathEnemiesMonitor->FindHealthTarget(Position(), SearchRadius);
    if (DeathTarget.IsValid()) {
        targettingActivated = true;
        targettingVehicleController->SetTarget(DeathTarget.TargetTransform);
        aiVehicleModesHandler->SetMode(AIVehicleMode::Target);
        brakeTimer.Run(DriveTime);
        getOutOffCarTimer.Stop();
        sirene->Run();
    } else if (targettingActivated) {
        StopTargetting();
    }
}

void AmbulanceAI::StopTargetting() {
    targettingActivated = false;
    targettingVehicleController->SetTarget({});
    aiVehicleModesHandler->SetMode(AIVehicleMode::Common);
    brakeTimer.Stop();
    getOutOffCarTimer.Stop();
    sirene->Stop();
}

void AmbulanceAI::SendDriverOut() {
    getOutOffCarTimer.Stop();
    const auto driver = vehicle->GetCurrentDriver();
    // With both timers stopped and the target kept, the next check starts the drive anew if the
    // driver is missing.
    if (!driver || !DeathTarget.IsValid()) return;
    if (const auto agent = driver->Owner().As<EnemyAgent>()) CrewAIModule::SendOut(agent, vehicle, DeathTarget);
    driverIsGettingOut = true;
    // Cleared only after it was handed to the driver. The activated flag stays set, so a later
    // check that finds nobody still restores the common mode.
    DeathTarget.Clear();
    targettingVehicleController->SetTarget({});
    driver->Stop();
}

}
