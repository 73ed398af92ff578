#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/jobs/firetruck/TankTowerControl.h"

namespace App {

class AIVehicleModesHandler;
class Cannon;
class CarController;
class FireManager;
class FiresMonitor;
class InputActions;
class SireneController;
class SkidBrake;
class TargettingVehicleController;
class VehicleModesHandler;

/// Gives the player the tower and the two spray buttons.
class PlayerFiretruckControl final : public VehicleComponent {
    ENGINE_TYPE(PlayerFiretruckControl)
private:
    void OnInitialize() override;
    void OnPhysicsStep(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<Vehicles::Car::Firetruck::TankTowerControl> towerControl;
    engine::Ref<Cannon> cannon;
};

/// Sends a firetruck in traffic to a fire nearby and sprays it until it is out.
class FiretruckAI final : public VehicleComponent, public IParalyzable {
    ENGINE_TYPE(FiretruckAI)
public:
    void Paralyze(float duration) override { paralyzeTimer.Run(duration); }

    engine::Ref<FireManager> TargetFire;

private:
    static constexpr float CheckInterval = 2; ///< seconds

    void OnInitialize() override;
    void OnDespawn() override;
    void OnPhysicsStep(float) override;
    void CheckFires();
    void FightFire();
    void StandDown();

    engine::Ref<SireneController> sirene; ///< may be missing
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<AIVehicleModesHandler> aiVehicleModesHandler;
    engine::Ref<TargettingVehicleController> targettingVehicleController;
    engine::Ref<SkidBrake> skidBrake;
    engine::Ref<Vehicles::Car::Firetruck::TankTowerControl> towerControl;
    engine::Ref<Cannon> cannon;
    engine::Ref<CarController> carController;
    engine::Ref<FiresMonitor> firesMonitor;
    DurationTimer checkFiresTimer, paralyzeTimer;
    bool targettingActivated = false; ///< it was sent to a fire
};

}
