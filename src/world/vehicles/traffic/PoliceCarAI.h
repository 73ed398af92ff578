#pragma once
#include "world/ai/DeathEnemiesMonitor.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class AIScanner;
class AIVehicleModesHandler;
class CrimeManager;
class SireneController;
class SkidBrake;
class TargettingVehicleController;
class VehicleModesHandler;

/// What a police car does by itself: drives to dead bodies, and sends its driver out to inspect them or to go after a
/// wanted player on foot.
class PoliceCarAI final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PoliceCarAI)
public:
    App::DeathTarget DeathTarget;

private:
    void OnInitialize() override;
    void OnSpawn() override;
    void OnDespawn() override;
    void OnUpdate(float) override;
    /// Three stars or more, and the car's scanner tracks the player.
    bool IsPlayerWanted() const;
    void CheckDeaths();
    bool ShouldStop() const;
    void SendDriverOut();
    void SetSiren(bool isOn) const;

    engine::Ref<SireneController> sirene; ///< may be missing
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<AIVehicleModesHandler> aiVehicleModesHandler;
    engine::Ref<TargettingVehicleController> targettingVehicleController;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<DeathEnemiesMonitor> deathEnemiesMonitor;
    engine::Ref<AIScanner> scanner;
    engine::Ref<CrimeManager> crimeManager;
    DurationTimer getOutOffCarTimer, checkDeathsTimer;
    DurationTimer brakeTimer;         ///< stops the car when it does not reach the body in time
    bool targettingActivated = false; ///< it was sent to a body
    bool driverIsGettingOut = false;
};

/// Makes it a crime to ram a driven police car.
class PoliceCarCrashDetection final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PoliceCarCrashDetection)
private:
    static constexpr float MIN_IMPACT_VELOCITY = 150; ///< squared metres per second

    void OnInitialize() override;
    void OnContactEnter(const engine::Contact& contact) override;

    engine::Ref<CrimeManager> m_crimeManager;
    bool m_initialized = false;
};

}
