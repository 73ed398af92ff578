#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class Body;
}

namespace App {

class CarController;
class IMotorbikeControl;
class VehicleComponents;

/// Brakes a car or motorbike that nobody drives, and puts it to sleep once it stands.
class CarStopper final : public engine::Component {
    ENGINE_TYPE(CarStopper)
public:
    bool Stopping() const { return m_Stopping; }
    /// Locks the wheels and leaves the vehicle alone for 4 seconds.
    void Paralyze();

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { stoped = false; }
    void OnFrame(float) override;
    void Brake(float amount);

    engine::Ref<VehicleComponents> components;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<CarController> carController; ///< one of these two
    engine::Ref<IMotorbikeControl> motorbikeControl;
    DurationTimer paralyzedTimer;
    bool m_Stopping = false;
    bool stoped = false; ///< has come to rest since its last driver
};

}
