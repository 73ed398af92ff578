#pragma once
// The controllers of the vehicle kinds that are not cars.
#include "engine/scene/Component.h"
#include "vehicles/cars/CarStopper.h"

namespace engine {
class Wheel;
}

namespace App {

class Water;

/// Drives a ship's screw.
class Engine final : public engine::Component {
    ENGINE_TYPE(Engine)
public:
    enum class State : int32_t { On, Off, Starting, Stopping };

    float RPM() const { return _rpm; }

    bool isOn = false;
    State _engineState = State::Off;
    bool _wasOn = false;
    float _rpm = 0;
    float Thrust = 0;
};

class ShipController final : public engine::Component {
    ENGINE_TYPE(ShipController)
public:
    /// What it swims in; nothing on land.
    engine::Ref<Water> ActiveWater() const;

    engine::List<engine::Ref<Engine>> engines;
    float SPAWN_Y_OFFSET = 0; ///< metres above the water
    bool LargeShip = false;
};

class MotorbikeAnimator final : public engine::Component {
    ENGINE_TYPE(MotorbikeAnimator)
};

class BicycleController final : public engine::Component {
    ENGINE_TYPE(BicycleController)
public:
    float torque = 0;
    float customAccelerationAxis = 0, rawCustomAccelerationAxis = 0; ///< -1..1
};

class BikeController final : public engine::Component {
    ENGINE_TYPE(BikeController)
public:
    float curTorque = 0, speed = 0;
    int currentGear = 0;
    engine::Ref<engine::Wheel> rearWheelCollider;
};

class PlayerSkateboardController final : public engine::Component {
    ENGINE_TYPE(PlayerSkateboardController)
public:
    bool InAir = false;
    bool IsVertJumping = false; ///< straight up from a ramp
    int Direction = 1;          ///< -1 while it rolls backwards
    engine::Vector3 VertNormal; ///< of that ramp
};

/// Throw riders off when they hit something.
class MotorbikeCrasher final : public engine::Component {
    ENGINE_TYPE(MotorbikeCrasher)
};
class StreetVehicleCrasher final : public engine::Component {
    ENGINE_TYPE(StreetVehicleCrasher)
};

}
