#include "world/vehicles/cars/CarStopper.h"
#include "engine/core/Describe.h"
#include "engine/physics/Wheel.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"

ENGINE_DESCRIBE(App::CarStopper) {}

namespace App {

void CarStopper::OnObjectCreated() {
    components = FindComponent<VehicleComponents>();
    _rigidbody = FindComponent<engine::Body>();
    carController = FindComponent<CarController>();
    motorbikeControl = FindComponent<IMotorbikeControl>();
}

void CarStopper::Paralyze() {
    constexpr float Duration = 4; // seconds
    paralyzedTimer.Run(Duration);
    if (carController) carController->Paralyse(Duration);
}

void CarStopper::OnFrame(float) {
    if (paralyzedTimer.InProgress()) return;
    m_Stopping = !components->driver;
    if (!m_Stopping) {
        stoped = false;
        return;
    }
    constexpr float RestingSpeed = 0.1f; // metres per second
    const engine::Vector3 velocity = Sceneling()->DirectionToLocal(_rigidbody->Velocity());
    if (std::abs(velocity.z) >= RestingSpeed || std::abs(velocity.y) >= RestingSpeed) return Brake(1);
    if (carController) carController->ResetRevs(); // or its engine would drone on
    // A car that was just placed above the road is at rest too, and must not fall asleep in the air.
    if (stoped ||
        std::ranges::none_of(components->AllWheelColliders, [](const auto& wheel) { return wheel->IsGrounded(); }))
        return;
    Brake(0);
    stoped = true;
    _rigidbody->SetVelocity({});
    _rigidbody->Sleep();
}

void CarStopper::Brake(float amount) {
    if (carController)
        carController->Move(0, 0, 0, amount);
    else if (motorbikeControl)
        motorbikeControl->Control(0, 0, amount, 0);
}

}
