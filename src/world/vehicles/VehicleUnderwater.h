#pragma once
#include "world/water/CustomWaterUpforce.h"

namespace App {

class CarAudio;
class CarController;
class IPlayerVehicleController;
class RealisticEngineSound;
class VehicleComponents;

/// Stalls and slows a car or motorbike while it is under water.
class VehicleUnderwater final : public CustomWaterUpforce {
    ENGINE_TYPE(VehicleUnderwater)
private:
    void OnInitialize() override;
    void OnUnderwaterOn() override;
    void OnUnderwaterOff() override;
    void OnFixedUpdate(float step) override;
    bool IsUnderwater_Internal() const override;
    void SetEngineRunning(bool isRunning);

    float rigidbodyXZdrag = 4; ///< per second, on all three axes
    // Each may be missing
    engine::Ref<VehicleComponents> vehicle;
    engine::Ref<CarController> carController;
    engine::Ref<engine::Component> motorbikeController, motorbikeAnimator, vehicleAnimatorController;
    engine::Ref<CarAudio> carAudio;
    engine::Ref<IPlayerVehicleController> playerControl; ///< of the car or the motorbike
    engine::Ref<RealisticEngineSound> motorSounds;
};

}
