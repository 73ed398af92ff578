#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

namespace App::AerialMinigames::Wingsuit {

/// Solid only while its course is the chosen one.
class WingsuitObstacle : public engine::Component {
    ENGINE_TYPE(WingsuitObstacle)
public:
    virtual void ToggleObstacle(bool isOn);
};

/// Ends the flight of a hero who touches it.
class Wipeout final : public WingsuitObstacle {
    ENGINE_TYPE(Wipeout)
    void OnContactEnter(const engine::Contact& contact) override { OnContactStay(contact); }
    void OnContactStay(const engine::Contact& contact) override;

    float contactThreshold = 0.5f; ///< metres of separation
};

enum class RotatorRotationType : int32_t { Infinite, Limited, PingPong };

class RotatorSettings final : public engine::Asset {
    ENGINE_TYPE(RotatorSettings)
public:
    engine::Vector3 axis = engine::Vector3::Up;
    float angle = 0; ///< degrees in 1/25 s
    bool isInWorldSpace = false;
    float maxRotation = 0; ///< degrees from the start
    RotatorRotationType rotationType = RotatorRotationType::Infinite;
};

class Rotator final : public engine::Component {
    ENGINE_TYPE(Rotator)
public:
    bool rotate = false;

private:
    void OnPhysicsStep(float step) override;

    engine::Held<RotatorSettings> settings;
    std::optional<engine::Quaternion> startRotation;
    bool isPong = false, maxedRotation = false;
};

}
