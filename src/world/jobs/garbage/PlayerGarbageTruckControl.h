#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

class GarbageTruckManager;
class InputActions;
class VehicleModesHandler;

/// Turns the player's five garbage buttons into calls on the truck's manager.
class PlayerGarbageTruckControl final : public DriverableVehicleComponent {
    ENGINE_TYPE(PlayerGarbageTruckControl)
public:
    bool CanPitchforkUp() const;
    bool CanPitchforkDown() const;
    bool CanDumpStart() const;
    bool CanDumpEnd() const;
    bool CanLift() const;

    /// Raises the fork and lowers the body.
    void DriverExited(const engine::Ref<AbstractVehicleDriver>&) override;

private:
    void OnInitialize() override;
    void OnPhysicsStep(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<VehicleModesHandler> vehicleModesHandler;
    engine::Ref<GarbageTruckManager> garbageTruckManager;
};

}
