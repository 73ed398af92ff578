/*
 * Drives a police car's response to bodies and to a wanted player, and reports rammed police cars.
 * OnUpdate looks for bodies from time to time through CheckDeaths, which sends the car to one.
 * When ShouldStop agrees, the car brakes and getOutOffCarTimer starts; once that is done,
 * SendDriverOut hands the body to the driver and holds further work until the car leaves AI mode.
 * PoliceCarCrashDetection works apart from this, on contacts alone.
 */
#include "world/vehicles/traffic/PoliceCarAI.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/AIScanner.h"
#include "world/ai/modules/CrewModules.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/effects/SireneController.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/CarPursuit.h"
#include "world/vehicles/traffic/SkidBrake.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE(App::PoliceCarAI) { ENGINE_FIELD(sirene); }
ENGINE_DESCRIBE(App::PoliceCarCrashDetection) {}

namespace App {

void PoliceCarAI::OnInitialize() {
    vehicleModesHandler = FindComponent<VehicleModesHandler>();
    aiVehicleModesHandler = FindInChildren<AIVehicleModesHandler>();
    targettingVehicleController = FindInChildren<TargettingVehicleController>();
    skidBrake = FindInChildren<SkidBrake>();
    scanner = FindInChildren<AIScanner>();
    deathEnemiesMonitor = ServiceLocator::Get<DeathEnemiesMonitor>();
    crimeManager = gameplayDirector->GetManager<CrimeManager>();
    // The first search for bodies comes after 2 seconds, later ones every 5.
    checkDeathsTimer.Run(2);
}

void PoliceCarAI::OnSpawn() { SetSiren(crimeManager && crimeManager->StarCount() >= 1); }

void PoliceCarAI::OnDespawn() {
    // The body, the timers and the flags belong to one spawn and must not carry over into the
    // next.
    DeathTarget.Clear();
    getOutOffCarTimer.Stop();
    brakeTimer.Stop();
    targettingActivated = driverIsGettingOut = false;
}

void PoliceCarAI::SetSiren(bool isOn) const {
    // OnUpdate calls this every frame, so only a change may reach the siren, or it would be
    // restarted all the time.
    if (!sirene || sirene->Running() == isOn) return;
    if (isOn)
        sirene->Run();
    else
        sirene->Stop();
}

bool PoliceCarAI::IsPlayerWanted() const {
    return crimeManager && scanner && CarPursuit::HasCaughtUp(crimeManager->StarCount(), scanner->HasTrackToPlayer());
}

void PoliceCarAI::OnUpdate(float) {
    if (!isInitialized) return;
    if (vehicle->health->Dead()) return SetSiren(false);
    if (vehicleModesHandler->mode != VehicleMode::AI) {
        // Apart from OnDespawn, only this lets the car search and brake again after its driver was
        // sent out.
        driverIsGettingOut = false;
        return SetSiren(false);
    }
    SetSiren(aiVehicleModesHandler->mode == AIVehicleMode::Navmesh);
    if (driverIsGettingOut) return;

    if (checkDeathsTimer.Done()) {
        checkDeathsTimer.Run(5);
        CheckDeaths();
    }
    if (ShouldStop()) {
        brakeTimer.Stop();
        skidBrake->ForceBrake(5);
        // A running timer also tells ShouldStop that the car is no longer driving, so that it does
        // not brake anew each frame.
        getOutOffCarTimer.Run(3);
        SetSiren(true);
    }
    if (getOutOffCarTimer.Done()) {
        getOutOffCarTimer.Stop();
        // Asked again after the 3 seconds: if the body is gone and the player is no longer wanted,
        // the driver stays in.
        if (vehicle->driver && (DeathTarget.IsValid() || IsPlayerWanted())) SendDriverOut();
    }
}

bool PoliceCarAI::ShouldStop() const {
    constexpr float StopDistance = 17; // metres from the body
    const bool isDriving = !getOutOffCarTimer.Running();
    if (isDriving && IsPlayerWanted()) return true;
    // A body 16 m away stops a driving car, one 20 m away does not, unless brakeTimer has run out
    // on the way.
    return DeathTarget.IsValid() &&
           (brakeTimer.Done() ||
            (isDriving && Distance(DeathTarget.TargetTransform->Position(), Position()) < StopDistance));
}

void PoliceCarAI::CheckDeaths() {
    constexpr float SearchDistance = 50; // metres
    if (DeathTarget.IsValid() || !deathEnemiesMonitor) return;
    DeathTarget = deathEnemiesMonitor->FindAnyTarget(Position(), SearchDistance);
    if (DeathTarget.IsValid()) {
        targettingActivated = true;
        targettingVehicleController->SetTarget(DeathTarget.TargetTransform);
        aiVehicleModesHandler->SetMode(AIVehicleMode::Target);
        brakeTimer.Run(12);
        // Ends a stop that was under way, so that the car counts as driving and can head for the
        // new body.
        getOutOffCarTimer.Stop();
        SetSiren(true);
    } else if (std::exchange(targettingActivated, false)) {
        // Reached only if the car had been sent to a body, so a mode set for another reason is
        // left alone.
        aiVehicleModesHandler->SetMode(AIVehicleMode::Common);
        // The timers may be serving a stop for the player, so they keep running while he is
        // wanted.
        if (IsPlayerWanted()) return;
        brakeTimer.Stop();
        getOutOffCarTimer.Stop();
        SetSiren(false);
    }
}

void PoliceCarAI::SendDriverOut() {
    const auto person = vehicle->driver;
    driverIsGettingOut = true;
    if (const auto agent = person->FindComponent<EnemyAgent>(); agent && DeathTarget.IsValid())
        CrewAIModule::SendOut(agent, vehicle, DeathTarget);
    // Must follow SendOut, which needs the body. targettingActivated stays set, so a later
    // CheckDeaths that finds no body puts the mode back to Common.
    DeathTarget.Clear();
    targettingVehicleController->ClearTarget();
    if (const auto driver = vehicle->GetCurrentDriver()) driver->Stop();
    // The driver leaves the car's scanner behind, so his own takes over its track of the player.
    if (const auto own = person->FindInChildren<AIScanner>(); own && scanner && scanner->HasTrackToPlayer())
        own->UpdateByOtherScanner(scanner);
}

void PoliceCarCrashDetection::OnInitialize() {
    if (!std::exchange(m_initialized, true)) m_crimeManager = ServiceLocator::Get<CrimeManager>();
}

void PoliceCarCrashDetection::OnContactEnter(const engine::Contact& contact) {
    // A contact may come before initialization; the flag keeps the lookup to a single time.
    OnInitialize();
    if (!m_crimeManager || m_crimeManager->StarCount() >= 1 || !vehicle || !vehicle->GetCurrentDriver()) return;
    if (contact.object->Tag() != Tags::Vehicle || !gameplayDirector || !gameplayDirector->Player()) return;
    const auto playerVehicle = gameplayDirector->Player()->GetVehicle();
    if (playerVehicle && playerVehicle->Rigidbody() == contact.body &&
        contact.relativeVelocity.LengthSquared() >= MIN_IMPACT_VELOCITY)
        m_crimeManager->MarkCrime(CrimeType::CrashPoliceVehicle, 0);
}

}
