#pragma once
// What pushes, steers and holds a ship.
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class Body;
}

namespace App {

enum class RotationDirection : int32_t { Left, Right };
enum class ThrusterPosition : int32_t { BowThruster, SternThruster };

/// Turns the throttle into revolutions, and those into thrust. Every reference may be empty.
struct Engine {
    ENGINE_RECORD(Engine)
    enum class State : int32_t { On, Off, Starting, Stopping };

    /// Back to the authored state.
    void Bind();
    void Update(engine::Body& hull, float throttle, float forwardSpeed);
    void StopAll() const;
    float RPM() const { return _rpm; }
    engine::Vector3 ThrustPosition(const engine::Body& hull) const;
    engine::Vector3 ThrustDirection(const engine::Body& hull) const;

    std::string name;
    bool startOnThrottle = true;
    bool isOn = false;
    float minRPM = 800, maxRPM = 6000, startingRPM = 300;
    float maxThrust = 5000;                                          ///< newton
    float spinUpTime = 2, startDuration = 1.3f, stopDuration = 0.8f; ///< seconds
    engine::Vector3 thrustPosition, thrustDirection{0, 0, 1}; ///< in the ship's space; the rudder turns the second
    bool applyThrustWhenAboveWater = false;
    float reverseThrustCoefficient = 0.3f;
    float maxSpeed = 20; ///< metres per second at the end of `thrustCurve`
    engine::Curve thrustCurve = engine::Curve::Through({{0, 1}, {0.5f, 0.95f}, {1, 0}});
    engine::Ref<engine::Sceneling> rudderTransform, propellerTransform;
    float propellerRpmRatio = 0.1f;
    RotationDirection rotationDirection = RotationDirection::Right;
    engine::Ref<engine::AudioSource> runningSource, startingSource, stoppingSource;
    float volume = 0.2f, pitch = 0.5f, volumeRange = 0.8f, pitchRange = 1;

    float _rpm = 0, _spinVelocity = 0;
    State _engineState = State::Off;
    bool _wasOn = false;
    float Thrust = 0;       ///< newton
    bool Submerged = false; ///< set by the ship before each update

private:
    void UpdateState(float throttle);
    void SoundInit() const;
    void SoundUpdate() const;
    float PhaseTime() const;

    double m_PhaseStart = 0;           ///< unscaled time at which starting or stopping began
    std::optional<bool> m_IsOnAtFirst; ///< the authored `isOn`, which is also the switch
};

struct Rudder {
    ENGINE_RECORD(Rudder)
    void Update(float steering);

    std::string name;
    engine::Ref<engine::Sceneling> rudderTransform;
    float maxAngle = 45, rotationSpeed = 20; ///< degrees, degrees per second
    engine::Vector3 localRotationAxis{0, 1, 0};
    float Angle = 0;
};

/// Pushes the hull sideways, to the left with forward throttle.
struct Thruster {
    ENGINE_RECORD(Thruster)
    void Update(engine::Body& hull, float throttle);
    engine::Vector3 WorldPosition(const engine::Body& hull) const;

    ThrusterPosition thrusterPosition = ThrusterPosition::BowThruster; ///< only a label
    std::string name = "Thruster";
    engine::Vector3 position;
    float maxThrust = 0;                               ///< newton
    float spinUpSpeed = 1;                             ///< share of that gained in a second
    engine::Ref<engine::Sceneling> propellerTransform; ///< may be missing
    RotationDirection propellerRotationDirection = RotationDirection::Right;
    float propellerRotationSpeed = 1000; ///< degrees per second
    float thrust = 0;
};

/// Holds a ship near the place where it was dropped, and drags when pulled too hard.
class Anchor final : public engine::Component {
    ENGINE_TYPE(Anchor)
public:
    void Drop();
    void Weigh() { m_Dropped = false; }
    bool Dropped() const { return m_Dropped; }
    bool IsDragging() const { return m_IsDragging; }
    engine::Vector3 AnchorPoint() const { return Sceneling()->PointToWorld(localAnchorPoint); }

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;

    bool dropOnStart = true;
    float forceCoefficient = 10;
    float zeroForceRadius = 2; ///< metres
    float dragForce = 500;     ///< newton
    engine::Vector3 localAnchorPoint;
    engine::Ref<engine::Body> ParentRigidbody;
    engine::Vector3 AnchorPosition, _distance;
    bool m_Dropped = false, m_IsDragging = false;
};

}
