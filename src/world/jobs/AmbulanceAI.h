#pragma once
#include "world/ai/DeathEnemiesMonitor.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class AIVehicleModesHandler;
class SireneController;
class SkidBrake;
class TargettingVehicleController;
class VehicleModesHandler;

/// While the AI drives an ambulance: looks for the dead, drives to one with the siren on and sends the driver out.
class AmbulanceAI final : public UpdatableVehicleComponent {
    ENGINE_TYPE(AmbulanceAI)
public:
    App::DeathTarget DeathTarget;

private:
    static constexpr float SearchRadius = 50, StopDistance = 18.5f;                           ///< metres
    static constexpr float CheckInterval = 6, DriveTime = 12, BrakeTime = 5, GetOutDelay = 3; ///< seconds

    void OnInitialize() override;
    void OnDespawn() override;
    void OnUpdate(float) override;
    void CheckDeaths();
    void StopTargetting();
    void SendDriverOut();

    engine::Ref<SireneController> sirene;
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<AIVehicleModesHandler> aiVehicleModesHandler;
    engine::Ref<TargettingVehicleController> targettingVehicleController;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<DeathEnemiesMonitor> deathEnemiesMonitor; ///< may be missing
    DurationTimer getOutOffCarTimer, checkDeathsTimer, brakeTimer;
    bool targettingActivated = false, driverIsGettingOut = false;
};

}
