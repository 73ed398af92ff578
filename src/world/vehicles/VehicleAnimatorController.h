#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

class IVehicleAnimator;

/// Animates a vehicle's wheels only while the camera is near.
class VehicleAnimatorController final : public VehicleComponent {
    ENGINE_TYPE(VehicleAnimatorController)
private:
    void OnInitialize() override;
    void OnLateFrame(float deltaTime) override;

    float minimalDistance = 20; ///< metres
    engine::Ref<IVehicleAnimator> vehicleAnimator;
};

}
