#pragma once
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleController.h"

namespace engine {
class Body;
}

namespace App {

class CarController;
class InputActions;

/// Feeds the player's input to the car. Pulling against the direction of travel brakes; at rest it reverses.
class PlayerCarControl final : public engine::Component, public IPlayerVehicleController {
    ENGINE_TYPE(PlayerCarControl)
public:
    bool IsControlEnabled() const override { return IsEnabled(); }
    void SetControlEnabled(bool isEnabled) override { SetEnabled(isEnabled); }

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<CarController> carController;
    engine::Ref<engine::Body> _rigidbody;
};

}
