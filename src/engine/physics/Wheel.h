#pragma once
#include "engine/physics/Collider.h"

namespace engine {

/// Grip by slip: it rises to the extremum, then falls to the asymptote and stays there.
struct FrictionCurve {
    ENGINE_RECORD(FrictionCurve)
    float extremumSlip = 0.4f, extremumValue = 1;
    float asymptoteSlip = 0.8f, asymptoteValue = 0.5f;
    float stiffness = 1; ///< factor on the whole curve; 0 is ice

    float At(float slip) const;
};

struct Suspension {
    ENGINE_RECORD(Suspension)
    float spring = 35000; ///< newton per metre
    float damper = 4500;  ///< newton seconds per metre
    float target = 0.5f;  ///< rest position under load: 0 fully extended, 1 fully compressed
};

struct WheelContact {
    Ref<engine::Collider> collider;
    Vector3 point, normal;     ///< all zero in the air
    Vector3 forward, sideways; ///< along the ground
    float force = 0;           ///< newton on the ground
    float forwardSlip = 0;     ///< slip ratio; -1 when locked
    float sidewaysSlip = 0;    ///< tangent of the slip angle
};

/// A raycast wheel below a body: a suspension spring and a tyre with friction curves. The object marks the wheel's
/// centre at full compression. Queries ignore wheels; triggers detect them. Torques and steering persist until set
/// again.
class Wheel final : public Collider {
    ENGINE_TYPE(Wheel)
public:
    float Radius() const { return m_Radius; }
    void SetRadius(float radius);
    float Travel() const { return m_Travel; }
    void SetTravel(float travel) { m_Travel = travel; }
    const engine::Suspension& Suspension() const { return m_Suspension; }
    void SetSuspension(const engine::Suspension& suspension) { m_Suspension = suspension; }
    float Mass() const { return m_Mass; }
    void SetMass(float mass) { m_Mass = mass; }
    void SetSpinDamping(float damping) { m_SpinDamping = damping; }
    const FrictionCurve& ForwardFriction() const { return m_ForwardFriction; }
    void SetForwardFriction(const FrictionCurve& curve) { m_ForwardFriction = curve; }
    const FrictionCurve& SidewaysFriction() const { return m_SidewaysFriction; }
    void SetSidewaysFriction(const FrictionCurve& curve) { m_SidewaysFriction = curve; }

    float MotorTorque() const { return m_MotorTorque; } ///< newton metres
    void SetMotorTorque(float torque);
    float BrakeTorque() const { return m_BrakeTorque; }
    /// The largest float locks the wheel.
    void SetBrakeTorque(float torque);
    float SteerAngle() const { return m_SteerAngle; }
    void SetSteerAngle(float degrees); ///< positive to the right

    bool IsGrounded() const { return bool(m_Contact.collider); }
    const WheelContact& GroundContact() const { return m_Contact; }
    float Rpm() const { return m_Spin * 9.5493f; }
    /// The pose of the visible wheel, with steering and spin.
    void WorldPose(Vector3& position, Quaternion& rotation) const;

private:
    friend class World;
    friend struct WheelDrive;
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale, bool) const override;
    bool IsWheel() const override { return true; }
    void OnObjectDisabled() override;
    void WakeBody() const;

    float m_Radius = 0.35f; ///< metres
    float m_Travel = 0.2f;  ///< suspension travel, metres
    engine::Suspension m_Suspension;
    float m_Mass = 20;           ///< kg, resists spinning up
    float m_SpinDamping = 0.25f; ///< fraction of the spin lost in a second
    float m_LockedGrip = 1;      ///< share of its grip that a tyre keeps while it does not roll
    float m_Softening = 0; ///< per (m/s)2: at speed it needs so much more slip to hold sideways, and steers gently
    FrictionCurve m_ForwardFriction;
    FrictionCurve m_SidewaysFriction{0.2f, 1, 0.5f, 0.75f, 1};

    float m_MotorTorque = 0, m_BrakeTorque = 0, m_SteerAngle = 0;
    float m_Spin = 0;     ///< radians per second, positive forward
    float m_Angle = 0;    ///< degrees the wheel has turned
    float m_PushedIn = 0; ///< suspension compression, metres
    Vector2 m_Crept;      ///< sideways and forward drift in metres since the tyre gripped; it is corrected
    WheelContact m_Contact;
};

}
