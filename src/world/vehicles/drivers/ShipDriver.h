/*
 * Declares a driver that skips the riders' walk and mounting clips: boarding is a single call, and
 * each frame then only watches for the end of the ride.
 */
#pragma once
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

/// Takes a ship's helm in one step, from the deck or out of the water.
class ShipDriver final : public AbstractVehicleDriver {
    ENGINE_TYPE(ShipDriver)
public:
    bool Runnable(bool useTargetTrigger, bool) const override;
    // Needs vehicleComponents to be set already, as it uses the ship without a check.
    void ActivateDriver();
    void Stop() override;
    engine::List<HintDefinition>& GetControlHints() const override;

private:
    VehicleType GetVehicleType() const override { return VehicleType::Ship; }
    App::CharacterMode CharacterMode_Internal() const override { return App::CharacterMode::Ship; }
    const AnimatorState* GetSittingState() const override;
    const AnimatorState* GetThrowOutDriverState() const override;
    bool GetUseVehicleParameter() const override;
    void SetUseVehicleParameter(bool useVehicle) override;
    // Starting out seated needs no path of its own, since normal boarding also places him at the
    // helm at once.
    void RunDirectlySitting_Internal(const engine::Ref<VehicleComponents>&) override { ActivateDriver(); }
    void SetVehicled(bool vehicled, engine::Ref<VehicleComponents> vehicle, bool fixRotation,
                     bool isMorphTransforming) override;
    void ExitedFromVehicle() override;
    void OnFrame(float) override;
};

}
