#pragma once
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

struct BodyProxy;

/// Force modes. The last two ignore the mass.
enum class Push : uint8_t { Force, Impulse, Acceleration, VelocityChange };

/// Collision detection modes. Continuous keeps fast bodies from tunnelling; speculative is meant for kinematic ones.
enum class Detection : uint8_t { Discrete, Continuous, Speculative };

/// Constraint flags: translation along world axes, rotation about local axes.
enum class Freeze : uint8_t {
    Nothing = 0,
    PositionX = 1,
    PositionY = 2,
    PositionZ = 4,
    Position = 7,
    RotationX = 8,
    RotationY = 16,
    RotationZ = 32,
    Rotation = 56,
    Everything = 63
};
constexpr Freeze operator|(Freeze a, Freeze b) { return Freeze(uint8_t(a) | uint8_t(b)); }

/// A rigid body, made of the colliders below it that have no nearer body. While its object is inactive it is out of the
/// world, and it comes back at rest. Setting the object's position teleports it and keeps its velocity. The object is
/// interpolated between physics steps; `Position` is the simulated position.
class Body final : public Builtin {
    ENGINE_TYPE(Body)
public:
    Body();
    ~Body() override;

    float Mass() const { return m_Mass; } ///< kg
    void SetMass(float mass);
    float Drag() const { return m_Drag; } ///< fraction of the velocity lost in a second
    void SetDrag(float drag) { m_Drag = drag; }
    float AngularDrag() const { return m_AngularDrag; }
    void SetAngularDrag(float drag) { m_AngularDrag = drag; }
    bool UsesGravity() const { return m_UsesGravity; }
    void SetUsesGravity(bool usesGravity);
    /// Moved only by code; pushes dynamic bodies and is not pushed.
    bool IsKinematic() const { return m_IsKinematic; }
    void SetKinematic(bool isKinematic);
    Freeze Frozen() const { return m_Frozen; }
    void SetFrozen(Freeze frozen);
    /// It steps along on legs: upright, it leans against a parked vehicle without pushing it.
    bool IsWalker() const { return m_IsWalker; }
    engine::Detection Detection() const { return m_Detection; }
    void SetDetection(engine::Detection detection);
    /// Off, its colliders touch nothing and no query finds them; it still moves, and its joints hold.
    bool Collides() const { return m_Collides; }
    void SetCollides(bool collides);
    void SetInterpolated(bool isInterpolated) { m_IsInterpolated = isInterpolated; }

    Vector3 CenterOfMass() const; ///< in the object's axes, metres
    Vector3 WorldCenterOfMass() const { return Position() + Rotation() * CenterOfMass(); }
    void SetCenterOfMass(Vector3 center);
    Vector3 Inertia() const; ///< kg m2 about the object's axes
    void SetInertia(Vector3 inertia);
    void ResetInertia();
    float MaxAngularSpeed() const { return m_MaxAngularSpeed; } ///< radians per second
    void SetMaxAngularSpeed(float speed) { m_MaxAngularSpeed = speed; }

    Vector3 Position() const;
    Quaternion Rotation() const;
    /// Moves a kinematic body there in the next step, with the matching velocity, so that bodies on it are carried. A
    /// dynamic body is placed there, keeps its velocity and is interpolated.
    void MoveTo(Vector3 position, Quaternion rotation);

    Vector3 Velocity() const; ///< of the centre of mass
    void SetVelocity(Vector3 velocity);
    Vector3 AngularVelocity() const; ///< radians per second about each world axis
    void SetAngularVelocity(Vector3 velocity);
    Vector3 VelocityAt(Vector3 point) const;

    // Forces act in the next physics step, once
    void AddForce(Vector3 force, Push push = Push::Force);
    void AddForceAt(Vector3 force, Vector3 point, Push push = Push::Force);
    void AddLocalForce(Vector3 force, Push push = Push::Force) { AddForce(Rotation() * force, push); }
    void AddTorque(Vector3 torque, Push push = Push::Force);
    void AddLocalTorque(Vector3 torque, Push push = Push::Force) { AddTorque(Rotation() * torque, push); }
    /// Falls off to zero at `radius`; a radius of 0 is unlimited. `upward` lowers the apparent centre.
    void AddExplosion(float force, Vector3 center, float radius, float upward = 0, Push push = Push::Force);

    void Sleep();
    void Wake();
    bool IsAsleep() const;

private:
    friend class World;
    friend struct BodyProxy;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override;
    void MassChanged();
    BodyProxy* Settled() const;

    float m_Mass = 1;
    float m_Drag = 0;
    float m_AngularDrag = 0.05f;
    bool m_UsesGravity = true;
    bool m_IsKinematic = false;
    Freeze m_Frozen = Freeze::Nothing;
    bool m_IsWalker = false;
    engine::Detection m_Detection = Detection::Discrete;
    bool m_Collides = true;
    bool m_IsInterpolated = true;
    bool m_HasCenterOfMass = false, m_HasInertia = false; ///< set by hand
    Vector3 m_CenterOfMass, m_Inertia;
    float m_MaxAngularSpeed = 7;
    std::unique_ptr<BodyProxy> m_Proxy; ///< while it is in the world
};

}
