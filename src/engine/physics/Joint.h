#pragma once
#include "engine/physics/Body.h"

class btTypedConstraint;
class btGeneric6DofSpring2Constraint;

namespace engine {

/// Joins the nearest body above it to another one, or to the world. The rest pose is taken when the object is first
/// activated, and again when an anchor, an axis or the other body is set.
class Joint : public Builtin {
    ENGINE_TYPE(Joint)
public:
    Joint();
    ~Joint() override;

    const Ref<Body>& ConnectedBody() const { return m_ConnectedBody; }
    void SetConnectedBody(const Ref<Body>& body);
    Vector3 Anchor() const { return m_Anchor; } ///< in the object's space
    void SetAnchor(Vector3 anchor);
    /// In the other body's space; without a call it is where the own anchor lies.
    void SetConnectedAnchor(Vector3 anchor);
    Vector3 Force() const; ///< newton on the own body in the last step

protected:
    struct Constraint; ///< the solver's constraint
    friend class World;
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { OnObjectDisabled(); }
    /// The constraint is recreated in the next step.
    void Changed();
    /// Makes the bodies' current relative pose the rest pose from the next step on.
    void ResetRestPose();
    virtual void Prepare(float delta);
    void BodyLeaves(const BodyProxy& solid);
    Vector3 ReferencePosition() const { return m_ReferencePosition; }
    virtual void SetLimits(btGeneric6DofSpring2Constraint& tie) const;

    Vector3 m_Axis = Vector3::Right,
            m_SecondAxis = Vector3::Up;       ///< in the object's space; the third is perpendicular to both
    std::unique_ptr<Constraint> m_Constraint; ///< while the object is active

private:
    void Cut();

    Ref<Body> m_ConnectedBody;
    Vector3 m_Anchor, m_ConnectedAnchor;
    bool m_HasConnectedAnchor = false;
    bool m_Collides = false;
    bool m_IsStraightened = false;
    Vector3 m_ReferencePosition; ///< of the anchor in the other's axes
    Quaternion m_ReferenceRotation;
};

/// Locks two bodies together.
class FixedJoint final : public Joint {
    ENGINE_TYPE(FixedJoint)
};

/// For limbs: twists about its axis and swings about two others within limits.
class CharacterJoint final : public Joint {
    ENGINE_TYPE(CharacterJoint)
public:
    Vector3 Axis() const { return m_Axis; }
    void SetAxis(Vector3 axis, Vector3 swingAxis);
    /// Degrees; twist from low to high about the axis, swings both ways.
    void SetLimits(float lowTwist, float highTwist, float swing, float otherSwing);

private:
    void SetLimits(btGeneric6DofSpring2Constraint& tie) const override;
    float m_LowTwist = -20, m_HighTwist = 70; ///< degrees
    float m_Swing = 40, m_OtherSwing = 40;    ///< degrees to each side
};

enum class Motion : uint8_t { Locked, Limited, Free };

/// A spring towards a target position and a damper towards a target velocity.
struct Drive {
    ENGINE_RECORD(Drive)
    float spring = 0; ///< newton per metre, or newton metres per radian
    float damper = 0;
    float target = 0;          ///< metres or degrees from the rest pose
    float speed = 0;           ///< metres or degrees per second
    float mostForce = 3.4e38f; ///< newton or newton metres
};

/// One linear or angular degree of freedom.
struct JointAxis {
    ENGINE_RECORD(JointAxis)
    Motion motion = Motion::Free;
    float low = 0, high = 0;                ///< metres or degrees, when limited
    float limitSpring = 0, limitDamper = 0; ///< of soft limits; without a spring they are hard
    Drive drive;
};

/// Each of the six degrees of freedom is free, limited or locked, and can be driven.
class ConfigurableJoint final : public Joint {
    ENGINE_TYPE(ConfigurableJoint)
public:
    void SetAxis(Vector3 axis, Vector3 secondAxis);
    const JointAxis& Along(int axis) const { return m_Along[axis]; }
    void SetAlong(int axis, const JointAxis& along);
    const JointAxis& About(int axis) const { return m_About[axis]; }
    void SetAbout(int axis, const JointAxis& about);

private:
    void Prepare(float delta) override;
    void SetLimits(btGeneric6DofSpring2Constraint& tie) const override;
    std::array<JointAxis, 3> m_Along, m_About;
};

/// A rubber band: pulls when the anchors are farther apart than `high`, pushes when they are nearer than `low`.
class SpringJoint final : public Joint {
    ENGINE_TYPE(SpringJoint)
public:
    void SetSpring(float spring, float damper) { m_Spring = spring, m_Damper = damper; }
    void SetDistances(float low, float high) { m_Low = low, m_High = high; }

private:
    void Prepare(float delta) override;
    float m_Spring = 10, m_Damper = 0.2f; ///< newton per metre, newton seconds per metre
    float m_Low = 0, m_High = 0;          ///< metres
};

}
