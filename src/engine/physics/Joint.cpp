#include "engine/physics/Joint.h"
#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>
#include "engine/core/Describe.h"
#include "engine/physics/World.h"

ENGINE_DESCRIBE(engine::Joint) {
    type.Field("m_ConnectedBody", &Joint::m_ConnectedBody);
    type.Field("m_Anchor", &Joint::m_Anchor);
    type.Field("m_HasConnectedAnchor", &Joint::m_HasConnectedAnchor);
    type.Field("m_ConnectedAnchor", &Joint::m_ConnectedAnchor);
    type.Field("m_Axis", &Joint::m_Axis);
    type.Field("m_SecondAxis", &Joint::m_SecondAxis);
    type.Field("m_Collides", &Joint::m_Collides);
}
ENGINE_DESCRIBE(engine::FixedJoint) {}
ENGINE_DESCRIBE(engine::CharacterJoint) {
    type.Field("m_LowTwist", &CharacterJoint::m_LowTwist);
    type.Field("m_HighTwist", &CharacterJoint::m_HighTwist);
    type.Field("m_Swing", &CharacterJoint::m_Swing);
    type.Field("m_OtherSwing", &CharacterJoint::m_OtherSwing);
}
ENGINE_DESCRIBE_ENUM(engine::Motion) {
    using engine::Motion;
    type.values = {{"Locked", int(Motion::Locked)}, {"Limited", int(Motion::Limited)}, {"Free", int(Motion::Free)}};
}
ENGINE_DESCRIBE(engine::Drive) {
    type.Field("spring", &Drive::spring);
    type.Field("damper", &Drive::damper);
    type.Field("target", &Drive::target);
    type.Field("speed", &Drive::speed);
    type.Field("mostForce", &Drive::mostForce);
}
ENGINE_DESCRIBE(engine::JointAxis) {
    type.Field("motion", &JointAxis::motion);
    type.Field("low", &JointAxis::low);
    type.Field("high", &JointAxis::high);
    type.Field("limitSpring", &JointAxis::limitSpring);
    type.Field("limitDamper", &JointAxis::limitDamper);
    type.Field("drive", &JointAxis::drive);
}
ENGINE_DESCRIBE(engine::ConfigurableJoint) {
    type.Field("m_Along", &ConfigurableJoint::m_Along);
    type.Field("m_About", &ConfigurableJoint::m_About);
}
ENGINE_DESCRIBE(engine::SpringJoint) {
    type.Field("m_Spring", &SpringJoint::m_Spring);
    type.Field("m_Damper", &SpringJoint::m_Damper);
    type.Field("m_Low", &SpringJoint::m_Low);
    type.Field("m_High", &SpringJoint::m_High);
}

namespace engine {

struct Joint::Tie {
    Solid* own = nullptr;
    Solid* other = nullptr;                 ///< nothing for the world
    btVector3 ownCenter, otherCenter;       ///< of mass, when it was made
    std::unique_ptr<btGeneric6DofSpring2Constraint> constraint;
    btJointFeedback feedback{};
    btVector3 force{0, 0, 0};               ///< of springs
    bool isChanged = true;
};

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::OnObjectEnabled() {
    m_Tie = std::make_unique<Tie>();
    World::Get().Add(*this);
    if (!m_IsStraightened) Straighten();
}

void Joint::OnObjectDisabled() {
    if (!m_Tie) return;
    Cut();
    World::Get().Remove(*this);
    m_Tie.reset();
}

void Joint::Cut() {
    if (!m_Tie->constraint) return;
    World::Get().Dynamics().removeConstraint(m_Tie->constraint.get());
    m_Tie->constraint.reset();
    if (m_Tie->own) m_Tie->own->rigid.activate();
    if (m_Tie->other) m_Tie->other->rigid.activate();
}

void Joint::BodyLeaves(const Solid& solid) {
    if (m_Tie->own != &solid && m_Tie->other != &solid) return;
    Cut();
    (m_Tie->own == &solid ? m_Tie->own : m_Tie->other) = nullptr;
}

void Joint::Changed() {
    if (m_Tie) m_Tie->isChanged = true;
}

void Joint::Straighten() {
    m_IsStraightened = true;
    Changed();
    const engine::Sceneling& own = *Sceneling();
    const Ref<engine::Sceneling> other = m_ConnectedBody ? m_ConnectedBody->Sceneling() : nullptr;
    const Vector3 anchor = own.PointToWorld(m_Anchor);
    m_ReferencePosition = !other ? anchor : other->DirectionToLocal(anchor - other->Position());
    m_ReferenceRotation = !other ? own.Rotation() : other->Rotation().Inverse() * own.Rotation();
    if (m_HasConnectedAnchor) m_ReferencePosition = !other ? m_ConnectedAnchor : m_ConnectedAnchor * other->Scale();
}

void Joint::SetConnectedBody(const Ref<Body>& body) {
    m_ConnectedBody = body;
    if (m_Tie) Straighten();
}
void Joint::SetAnchor(Vector3 anchor) {
    m_Anchor = anchor;
    if (m_Tie) Straighten();
}
void Joint::SetConnectedAnchor(Vector3 anchor) {
    m_HasConnectedAnchor = true;
    m_ConnectedAnchor = anchor;
    if (m_Tie) Straighten();
}
void Joint::SetCollides(bool collides) {
    m_Collides = collides;
    Changed();
}

Vector3 Joint::Force() const { return m_Tie ? FromBullet(m_Tie->feedback.m_appliedForceBodyB + m_Tie->force) : Vector3(); }
Vector3 Joint::Torque() const { return m_Tie ? FromBullet(m_Tie->feedback.m_appliedTorqueBodyB) : Vector3(); }

void Joint::Prepare(float delta) {
    World& world = World::Get();
    Tie& tie = *m_Tie;
    Solid* const own = world.SolidAbove(*Sceneling());
    Solid* const other = m_ConnectedBody ? world.SolidAbove(*m_ConnectedBody->Sceneling()) : nullptr;
    const bool isTied = own && own != other && (other || m_ConnectedBody.IsEmpty());   // the other may be switched off
    if (!isTied) return Cut();
    if (tie.constraint && !tie.isChanged && tie.own == own && tie.other == other && tie.ownCenter == own->center
        && (!other || tie.otherCenter == other->center)) return;
    Cut();
    tie.isChanged = false;
    tie.own = own;
    tie.other = other;
    tie.ownCenter = own->center;
    if (other) tie.otherCenter = other->center;

    const Vector3 x = m_Axis.Unit(), z = Cross(x, m_SecondAxis).Unit(), y = Cross(z, x);
    const btMatrix3x3 axes(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z);
    const engine::Sceneling& object = *Sceneling();
    const btTransform ownFrame(axes, ToBullet(m_Anchor * object.Scale()) - own->center);
    const btTransform otherFrame(btMatrix3x3(ToBullet(m_ReferenceRotation)) * axes, ToBullet(m_ReferencePosition) - (other ? other->center : btVector3(0, 0, 0)));
    tie.constraint = std::make_unique<btGeneric6DofSpring2Constraint>(other ? other->rigid : btTypedConstraint::getFixedBody(), own->rigid, otherFrame, ownFrame);
    tie.constraint->setJointFeedback(&tie.feedback);
    SetLimits(*tie.constraint, delta);
    world.Dynamics().addConstraint(tie.constraint.get(), !m_Collides);
    own->rigid.activate();
    if (other) other->rigid.activate();
}

void Joint::SetLimits(btGeneric6DofSpring2Constraint& tie, float) const {
    for (int i = 0; i < 6; ++i) tie.setLimit(i, 0, 0);
}

// --- Limbs

void CharacterJoint::SetAxis(Vector3 axis, Vector3 swingAxis) {
    m_Axis = axis;
    m_SecondAxis = swingAxis;
    if (m_Tie) Straighten();
}

void CharacterJoint::SetLimits(float lowTwist, float highTwist, float swing, float otherSwing) {
    m_LowTwist = lowTwist;
    m_HighTwist = highTwist;
    m_Swing = swing;
    m_OtherSwing = otherSwing;
    Changed();
}

void CharacterJoint::SetLimits(btGeneric6DofSpring2Constraint& tie, float) const {
    for (int i = 0; i < 3; ++i) tie.setLimit(i, 0, 0);
    tie.setLimit(3, m_LowTwist * ToRadians, m_HighTwist * ToRadians);
    tie.setLimit(4, -std::min(m_Swing, 89.0f) * ToRadians, std::min(m_Swing, 89.0f) * ToRadians);
    tie.setLimit(5, -m_OtherSwing * ToRadians, m_OtherSwing * ToRadians);
}

// --- Everything else

void ConfigurableJoint::SetAxis(Vector3 axis, Vector3 secondAxis) {
    m_Axis = axis;
    m_SecondAxis = secondAxis;
    if (m_Tie) Straighten();
}

void ConfigurableJoint::SetAlong(int axis, const JointAxis& along) {
    m_Along[axis] = along;
    Changed();
}
void ConfigurableJoint::SetAbout(int axis, const JointAxis& about) {
    m_About[axis] = about;
    Changed();
}

void ConfigurableJoint::SetLimits(btGeneric6DofSpring2Constraint& tie, float delta) const {
    for (int i = 0; i < 6; ++i) {
        const JointAxis& axis = i < 3 ? m_Along[i] : m_About[i - 3];
        const float unit = i < 3 ? 1 : ToRadians;
        if (axis.motion == Motion::Locked) tie.setLimit(i, 0, 0);
        else if (axis.motion == Motion::Limited) tie.setLimit(i, axis.low * unit, std::max(axis.low, axis.high) * unit);
        else tie.setLimit(i, 1, -1);
        if (axis.limitSpring > 0) {
            const float stiffness = delta * axis.limitSpring + axis.limitDamper;
            tie.setParam(BT_CONSTRAINT_STOP_ERP, delta * axis.limitSpring / stiffness, i);
            tie.setParam(BT_CONSTRAINT_STOP_CFM, 1 / stiffness, i);
        }
        const Drive& drive = axis.drive;
        if (axis.motion == Motion::Locked || (drive.spring <= 0 && drive.damper <= 0)) continue;
        if (drive.spring > 0) {
            tie.enableSpring(i, true);
            tie.setStiffness(i, drive.spring);
            tie.setDamping(i, drive.damper);
            tie.setEquilibriumPoint(i, drive.target * unit);
        } else {
            tie.enableMotor(i, true);
            tie.setTargetVelocity(i, drive.speed * unit);
            tie.setMaxMotorForce(i, std::min(drive.mostForce, 1e10f));
        }
    }
}

// --- Rubber bands

void SpringJoint::Prepare(float delta) {
    World& world = World::Get();
    m_Tie->force.setZero();
    Solid* const own = world.SolidAbove(*Sceneling());
    Solid* const other = ConnectedBody() ? world.SolidAbove(*ConnectedBody()->Sceneling()) : nullptr;
    if (!own || own == other || (!other && !ConnectedBody().IsEmpty())) return;
    const btVector3 at = own->Place() * ToBullet(Anchor() * Sceneling()->Scale());
    const btVector3 to = other ? other->Place() * ToBullet(ReferencePosition()) : ToBullet(ReferencePosition());
    const btVector3 between = to - at;
    const float distance = between.length(), stretch = distance > m_High ? distance - m_High : distance < m_Low ? distance - m_Low : 0;
    if (stretch == 0 || distance < 1e-5f || (!own->rigid.isActive() && (!other || !other->rigid.isActive()))) return;

    // Solved for the end of the step: no spring is too stiff.
    const btVector3 direction = between / distance, ownArm = at - own->rigid.getWorldTransform().getOrigin();
    const btVector3 otherArm = other ? to - other->rigid.getWorldTransform().getOrigin() : btVector3(0, 0, 0);
    const auto give = [&](const Solid& solid, const btVector3& arm) {
        return solid.rigid.getInvMass() + direction.dot((solid.rigid.getInvInertiaTensorWorld() * arm.cross(direction)).cross(arm));
    };
    const float gives = give(*own, ownArm) + (other ? give(*other, otherArm) : 0);
    btVector3 parting = own->rigid.getVelocityInLocalPoint(ownArm) * -1;
    if (other) parting += other->rigid.getVelocityInLocalPoint(otherArm);
    const float softness = delta * (m_Spring * delta + m_Damper);
    const float pull = (m_Spring * stretch * delta + softness * parting.dot(direction)) / (1 + softness * gives);
    own->rigid.activate();
    own->rigid.applyImpulse(direction * pull, ownArm);
    if (other) {
        other->rigid.activate();
        other->rigid.applyImpulse(direction * -pull, otherArm);
    }
    m_Tie->force = direction * (pull / delta);
}

}
