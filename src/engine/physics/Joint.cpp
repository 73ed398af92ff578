/*
 * Ties bodies together with Bullet's six-axis constraint and with spring impulses of its own.
 * Enabling a joint registers it with the world; Prepare then builds, keeps or cuts the constraint
 * for the current pair of bodies, in frames derived from the stored rest pose. Setters for
 * anchors, axes and limits mark the constraint as changed, so the rebuild waits for the next
 * Prepare. Subclasses shape the constraint through SetLimits, and the configurable and spring
 * joints apply impulses through Pull. The own body is the constraint's body B, which the signs and
 * the force feedback rely on.
 */
#include "engine/physics/Joint.h"
#include "engine/core/Describe.h"
#include "engine/physics/World.h"
#include <BulletDynamics/ConstraintSolver/btGeneric6DofSpring2Constraint.h>

ENGINE_DESCRIBE(engine::Joint) {
    ENGINE_FIELD(m_ConnectedBody);
    ENGINE_FIELD(m_Anchor);
    ENGINE_FIELD(m_HasConnectedAnchor);
    ENGINE_FIELD(m_ConnectedAnchor);
    ENGINE_FIELD(m_Axis);
    ENGINE_FIELD(m_SecondAxis);
    ENGINE_FIELD(m_Collides);
}
ENGINE_DESCRIBE(engine::FixedJoint) {}
ENGINE_DESCRIBE(engine::CharacterJoint) {
    ENGINE_FIELD(m_LowTwist);
    ENGINE_FIELD(m_HighTwist);
    ENGINE_FIELD(m_Swing);
    ENGINE_FIELD(m_OtherSwing);
}
ENGINE_DESCRIBE_ENUM(engine::Motion) {
    using engine::Motion;
    type.values = {{"Locked", int(Motion::Locked)}, {"Limited", int(Motion::Limited)}, {"Free", int(Motion::Free)}};
}
ENGINE_DESCRIBE(engine::Drive) {
    ENGINE_FIELD(spring);
    ENGINE_FIELD(damper);
    ENGINE_FIELD(target);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(mostForce);
}
ENGINE_DESCRIBE(engine::JointAxis) {
    ENGINE_FIELD(motion);
    ENGINE_FIELD(low);
    ENGINE_FIELD(high);
    ENGINE_FIELD(limitSpring);
    ENGINE_FIELD(limitDamper);
    ENGINE_FIELD(drive);
}
ENGINE_DESCRIBE(engine::ConfigurableJoint) {
    ENGINE_FIELD(m_Along);
    ENGINE_FIELD(m_About);
}
ENGINE_DESCRIBE(engine::SpringJoint) {
    ENGINE_FIELD(m_Spring);
    ENGINE_FIELD(m_Damper);
    ENGINE_FIELD(m_Low);
    ENGINE_FIELD(m_High);
}

namespace engine {
namespace {

constexpr float Stiffness = 0.6f; ///< newton metres for each kg of a limb
constexpr int Rounds = 25;        ///< of the solver where bodies hang on each other

/// The solver counts turns the other way round, and its middle axis ends at a right angle.
void LimitTurn(btGeneric6DofSpring2Constraint& tie, int axis, float low, float high) {
    const float most = axis == 1 ? 89.0f : 180.0f;
    // Negating swaps the two ends: -20 to 70 degrees goes in as -70 to 20. On axis 1 a swing of
    // 120 each way is cut to 89.
    tie.setLimit(3 + axis, -std::min(high, most) * ToRadians, -std::max(low, -most) * ToRadians);
}

/// A push on one body and back on the other, along a direction or about it.
struct Pull {
    BodyProxy& own;
    BodyProxy* other;
    btVector3 direction, anchor;
    bool isTurn;

    btVector3 ArmOf(const BodyProxy& solid) const { return anchor - solid.rigid.getWorldTransform().getOrigin(); }
    // The speed along the direction that a unit impulse adds at the anchor. With no inverse mass
    // and inertia it is zero, so such a body counts as immovable.
    float Give(const BodyProxy& solid) const {
        const btMatrix3x3& inverse = solid.rigid.getInvInertiaTensorWorld();
        if (isTurn) return direction.dot(inverse * direction);
        return solid.rigid.getInvMass() + direction.dot((inverse * ArmOf(solid).cross(direction)).cross(ArmOf(solid)));
    }
    /// With what other forces will have done by the end of the step.
    float Speed(const BodyProxy& solid, float delta) const {
        const btRigidBody& rigid = solid.rigid;
        if (isTurn) return direction.dot(rigid.getAngularVelocity());
        btVector3 gained = rigid.getTotalForce() * rigid.getInvMass();
        // Gravity is already an acceleration and isn't scaled by the inverse mass; the test keeps
        // immovable bodies from seeming to fall.
        if (rigid.getInvMass() > 0) gained += rigid.getGravity();
        return direction.dot(rigid.getVelocityInLocalPoint(ArmOf(solid)) + gained * delta);
    }
    void Push(BodyProxy& solid, float impulse) const {
        solid.rigid.activate();
        if (isTurn)
            solid.rigid.applyTorqueImpulse(direction * impulse);
        else
            solid.rigid.applyImpulse(direction * impulse, ArmOf(solid));
    }
    /// Closes `gap` with a spring and reaches `speed` with a damper, both solved for the end of the step: none is too
    /// stiff. Returns the impulse on the own body.
    float Apply(float spring, float damper, float gap, float speed, float mostForce, float delta) const {
        // Softness is the impulse lost for each unit of closing speed: the spring's gap shrinks
        // during the step, and the damper resists.
        const float give = Give(own) + (other ? Give(*other) : 0), softness = delta * (spring * delta + damper);
        const float now = Speed(own, delta) - (other ? Speed(*other, delta) : 0);
        // Solves for the impulse with the speed it will itself cause. A spring of 1000000 across a
        // gap of 1 m, with delta 0.02 and a give of 1, has softness 400 and yields 20000 / 401 =
        // 49.9. That speed covers 0.998 m in the step, so it doesn't overshoot.
        const float wanted = (spring * gap * delta + damper * speed * delta - softness * now) / (1 + softness * give);
        // The limit is a force, so it is multiplied by the step to bound an impulse.
        const float impulse = std::clamp(wanted, -mostForce * delta, mostForce * delta);
        Push(own, impulse);
        if (other) Push(*other, -impulse);
        return impulse;
    }
};

}

struct Joint::Constraint {
    BodyProxy* own = nullptr;
    BodyProxy* other = nullptr;       ///< nothing for the world
    btVector3 ownCenter, otherCenter; ///< of mass, when it was made
    std::unique_ptr<btGeneric6DofSpring2Constraint> constraint;
    btJointFeedback feedback{};
    btVector3 force{0, 0, 0}; ///< of springs
    bool isChanged = true;
};

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::OnObjectCreated() {
    if (!m_IsStraightened) ResetRestPose(); // also while it is disabled: later the object may have bent
}

void Joint::OnObjectEnabled() {
    // Holds no solver constraint yet; Prepare makes that once it has found the bodies. Its
    // presence also tells the setters that the joint is active.
    m_Constraint = std::make_unique<Constraint>();
    World::Get().Add(*this);
}

void Joint::OnObjectDisabled() {
    // Disabling and marking as destroyed both lead here, so the second call has to do nothing.
    if (!m_Constraint) return;
    Cut();
    World::Get().Remove(*this);
    m_Constraint.reset();
}

void Joint::Cut() {
    if (!m_Constraint->constraint) return;
    // The dynamics world holds a plain pointer, so the constraint must leave it before being
    // freed.
    World::Get().Dynamics().removeConstraint(m_Constraint->constraint.get());
    m_Constraint->constraint.reset();
    // A sleeping body would otherwise stay hanging where the joint had held it.
    if (m_Constraint->own) m_Constraint->own->rigid.activate();
    if (m_Constraint->other) m_Constraint->other->rigid.activate();
}

void Joint::BodyLeaves(const BodyProxy& solid) {
    if (m_Constraint->own != &solid && m_Constraint->other != &solid) return;
    // Cut wakes both bodies through these pointers, so the leaving one is cleared only afterwards.
    Cut();
    (m_Constraint->own == &solid ? m_Constraint->own : m_Constraint->other) = nullptr;
}

void Joint::Changed() {
    if (m_Constraint) m_Constraint->isChanged = true;
}

void Joint::ResetRestPose() {
    m_IsStraightened = true;
    Changed();
    const engine::Sceneling& own = *Sceneling();
    const Ref<engine::Sceneling> other = m_ConnectedBody ? m_ConnectedBody->Sceneling() : nullptr;
    const Vector3 anchor = own.PointToWorld(m_Anchor);
    // Kept along the other body's axes but relative to its position, or in world space without
    // another body.
    m_ReferencePosition = !other ? anchor : other->DirectionToLocal(anchor - other->Position());
    m_ReferenceRotation = !other ? own.Rotation() : other->Rotation().Inverse() * own.Rotation();
    // A connected anchor replaces the position only; the rotation still comes from the current
    // pose. It is scaled here: (1, 0, 0) on a body of scale 2 is stored as (2, 0, 0).
    if (m_HasConnectedAnchor) m_ReferencePosition = !other ? m_ConnectedAnchor : m_ConnectedAnchor * other->Scale();
}

void Joint::SetConnectedBody(const Ref<Body>& body) {
    m_ConnectedBody = body;
    if (m_Constraint) ResetRestPose();
}
void Joint::SetAnchor(Vector3 anchor) {
    m_Anchor = anchor;
    if (m_Constraint) ResetRestPose();
}
void Joint::SetConnectedAnchor(Vector3 anchor) {
    m_HasConnectedAnchor = true;
    m_ConnectedAnchor = anchor;
    if (m_Constraint) ResetRestPose();
}

Vector3 Joint::Force() const {
    // The solver reports what it did to body B, the own one. Spring impulses bypass the solver, so
    // their force is added.
    return m_Constraint ? FromBullet(m_Constraint->feedback.m_appliedForceBodyB + m_Constraint->force) : Vector3();
}

void Joint::Prepare(float) {
    World& world = World::Get();
    Constraint& tie = *m_Constraint;
    BodyProxy* const own = world.SolidAbove(*Sceneling());
    BodyProxy* const other = m_ConnectedBody ? world.SolidAbove(*m_ConnectedBody->Sceneling()) : nullptr;
    // Only an empty reference means the world. A connected body without a solid cuts the joint
    // instead of pinning the own body in space.
    const bool isTied = own && own != other && (other || m_ConnectedBody.IsEmpty()); // the other may be switched off
    if (!isTied) return Cut();
    // The frames are measured from the centres of mass, so a shifted centre makes them stale even
    // when the pair is the same.
    if (tie.constraint && !tie.isChanged && tie.own == own && tie.other == other && tie.ownCenter == own->center &&
        (!other || tie.otherCenter == other->center))
        return;
    Cut();
    tie.isChanged = false;
    tie.own = own;
    tie.other = other;
    tie.ownCenter = own->center;
    if (other) tie.otherCenter = other->center;

    // The second axis needn't be perpendicular, as y is rebuilt from z and x, but it mustn't be
    // parallel to the first or z has no direction. Right and Up give the identity.
    const Vector3 x = m_Axis.Unit(), z = Cross(x, m_SecondAxis).Unit(), y = Cross(z, x);
    const btMatrix3x3 axes(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z);
    const engine::Sceneling& object = *Sceneling();
    // Bullet puts a rigid body's origin at its centre of mass, so the centre is subtracted from
    // the anchor.
    const btTransform ownFrame(axes, ToBullet(m_Anchor * object.Scale()) - own->center);
    const btTransform otherFrame(btMatrix3x3(ToBullet(m_ReferenceRotation)) * axes,
                                 ToBullet(m_ReferencePosition) - (other ? other->center : btVector3(0, 0, 0)));
    tie.constraint = std::make_unique<btGeneric6DofSpring2Constraint>(
        other ? other->rigid : btTypedConstraint::getFixedBody(), own->rigid, otherFrame, ownFrame);
    tie.constraint->setJointFeedback(&tie.feedback);
    // Comes before SetLimits, which may override the number of rounds again.
    tie.constraint->setOverrideNumSolverIterations(Rounds);
    SetLimits(*tie.constraint);
    // The second argument turns collisions between the two bodies off, hence the negation.
    world.Dynamics().addConstraint(tie.constraint.get(), !m_Collides);
    own->rigid.activate();
    if (other) other->rigid.activate();
}

void Joint::SetLimits(btGeneric6DofSpring2Constraint& tie) const {
    // Equal limits lock an axis, so a joint that doesn't override this is rigid.
    for (int i = 0; i < 6; ++i) tie.setLimit(i, 0, 0);
}

// --- Limbs

void CharacterJoint::SetAxis(Vector3 axis, Vector3 swingAxis) {
    m_Axis = axis;
    m_SecondAxis = swingAxis;
    // New axes turn the frames, so the angles start again from the current pose.
    if (m_Constraint) ResetRestPose();
}

void CharacterJoint::SetLimits(float lowTwist, float highTwist, float swing, float otherSwing) {
    m_LowTwist = lowTwist;
    m_HighTwist = highTwist;
    m_Swing = swing;
    m_OtherSwing = otherSwing;
    // The frames stay as they are: the new limits still count from the old rest pose.
    Changed();
}

void CharacterJoint::SetLimits(btGeneric6DofSpring2Constraint& tie) const {
    // No more rounds than contacts get: in the rest, limbs would push a body up that the ground no longer holds.
    tie.setOverrideNumSolverIterations(-1);
    for (int i = 0; i < 3; ++i) tie.setLimit(i, 0, 0);
    LimitTurn(tie, 0, m_LowTwist, m_HighTwist);
    LimitTurn(tie, 1, -m_Swing, m_Swing);
    LimitTurn(tie, 2, -m_OtherSwing, m_OtherSwing);
    for (int i = 3; i < 6; ++i) { // a little friction lets a pile of ragdolls come to rest
        tie.enableMotor(i, true);
        tie.setTargetVelocity(i, 0);
        // The inverse mass turns this into a torque in proportion to the own body's mass: 5 kg
        // gives 0.6 * 5 = 3 newton metres.
        tie.setMaxMotorForce(i, Stiffness / tie.getRigidBodyB().getInvMass());
    }
}

// --- Everything else

void ConfigurableJoint::SetAxis(Vector3 axis, Vector3 secondAxis) {
    m_Axis = axis;
    m_SecondAxis = secondAxis;
    if (m_Constraint) ResetRestPose();
}

void ConfigurableJoint::SetAlong(int axis, const JointAxis& along) {
    m_Along[axis] = along;
    Changed();
}
void ConfigurableJoint::SetAbout(int axis, const JointAxis& about) {
    m_About[axis] = about;
    Changed();
}

void ConfigurableJoint::SetLimits(btGeneric6DofSpring2Constraint& tie) const {
    for (int i = 0; i < 3; ++i) {
        const JointAxis &along = m_Along[i], &about = m_About[i];
        // A limit with a spring isn't hard: it is left open in the solver, and Prepare pushes back
        // instead.
        const auto isHard = [](const JointAxis& axis) {
            return axis.motion == Motion::Limited && axis.limitSpring <= 0;
        };
        // Bullet reads low above high as free, which is what 1 and -1 ask for. Raising high to at
        // least low keeps swapped limits from freeing the axis by accident.
        if (along.motion == Motion::Locked)
            tie.setLimit(i, 0, 0);
        else if (isHard(along))
            tie.setLimit(i, along.low, std::max(along.low, along.high));
        else
            tie.setLimit(i, 1, -1);
        if (about.motion == Motion::Locked)
            tie.setLimit(3 + i, 0, 0);
        else if (isHard(about))
            LimitTurn(tie, i, about.low, std::max(about.low, about.high));
        else
            tie.setLimit(3 + i, 1, -1);
    }
}

/// Springs, dampers and soft limits.
void ConfigurableJoint::Prepare(float delta) {
    // Runs first, since it may replace or cut the constraint that is read below.
    Joint::Prepare(delta);
    btGeneric6DofSpring2Constraint* tie = m_Constraint->constraint.get();
    // Cleared before the early return, so that Force doesn't repeat an old step's springs.
    m_Constraint->force.setZero();
    // Pushing wakes bodies, so a pair at rest is left asleep.
    if (!tie ||
        (!m_Constraint->own->rigid.isActive() && (!m_Constraint->other || !m_Constraint->other->rigid.isActive())))
        return;
    // The getters below return cached values, which have to match the bodies' present poses.
    tie->calculateTransforms();
    const btVector3 anchor = tie->getCalculatedTransformB().getOrigin();
    for (int i = 0; i < 6; ++i) {
        const bool isTurn = i >= 3;
        const JointAxis& axis = isTurn ? m_About[i - 3] : m_Along[i];
        if (axis.motion == Motion::Locked) continue;
        // Targets, speeds and limits of turns are given in degrees, but the springs work in
        // radians.
        const float unit = isTurn ? ToRadians : 1;
        const btVector3 direction =
            isTurn ? tie->getAxis(i - 3) : tie->getCalculatedTransformA().getBasis().getColumn(i);
        // Bullet's angle has the opposite sign, as in LimitTurn.
        const float at = isTurn ? -tie->getAngle(i - 3) : tie->getRelativePivotPosition(i);
        const Pull pull{*m_Constraint->own, m_Constraint->other, direction, anchor, isTurn};
        const Drive& drive = axis.drive;
        float impulse = 0;
        // Impulses change velocities at once, so each pull reckons with those before it, including
        // the soft limit below.
        if (drive.spring > 0 || drive.damper > 0)
            impulse += pull.Apply(drive.spring, drive.damper, drive.target * unit - at, drive.speed * unit,
                                  drive.mostForce, delta);
        // Beyond is the way back into the range: at 1.5 with limits 0 to 1 it is -0.5, and inside
        // it is zero, which skips the push.
        if (axis.motion == Motion::Limited && axis.limitSpring > 0)
            if (const float beyond = std::clamp(at, axis.low * unit, std::max(axis.low, axis.high) * unit) - at)
                impulse +=
                    pull.Apply(axis.limitSpring, axis.limitDamper, beyond, 0, std::numeric_limits<float>::max(), delta);
        // Impulse over time is the mean force of the step. Turns are left out because they give a
        // torque.
        if (!isTurn) m_Constraint->force += direction * (impulse / delta);
    }
}

// --- Rubber bands

void SpringJoint::Prepare(float delta) {
    // Joint::Prepare isn't called, so no solver constraint exists and the bodies turn freely about
    // their anchors. The pair is looked up again in each step.
    World& world = World::Get();
    m_Constraint->force.setZero();
    BodyProxy* const own = world.SolidAbove(*Sceneling());
    BodyProxy* const other = ConnectedBody() ? world.SolidAbove(*ConnectedBody()->Sceneling()) : nullptr;
    if (!own || own == other || (!other && !ConnectedBody().IsEmpty())) return;
    const btVector3 at = own->Pose() * ToBullet(Anchor() * Sceneling()->Scale());
    const btVector3 to = other ? other->Pose() * ToBullet(ReferencePosition()) : ToBullet(ReferencePosition());
    // With low 1 and high 3, a distance of 4 gives a stretch of 1 and pulls, 0.5 gives -0.5 and
    // pushes, and 2 gives 0.
    const float distance = (to - at).length(),
                stretch = distance - std::clamp(distance, m_Low, std::max(m_Low, m_High));
    // Inside the range even the damper rests. Anchors that coincide have no direction to push
    // along, and the division below needs a distance.
    if (stretch == 0 || distance < 1e-5f || (!own->rigid.isActive() && (!other || !other->rigid.isActive()))) return;
    const btVector3 direction = (to - at) / distance;
    // The direction runs from the own anchor to the other, so a positive impulse draws the own
    // body towards it.
    m_Constraint->force = direction * (Pull{*own, other, direction, at, false}.Apply(
                                           m_Spring, m_Damper, stretch, 0, std::numeric_limits<float>::max(), delta) /
                                       delta);
}

}
