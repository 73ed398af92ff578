/*
 * Runs one rigid body in Bullet and keeps it in step with its scene object. The component stores
 * the settings and creates a proxy while its object is enabled; the proxy owns the Bullet body,
 * whose origin is the centre of mass and not the object's origin. Setters store a value and report
 * the proxy to the World, and Rebuild derives shape, centre, inertia, mass and flags from the
 * settings and the solid colliders. Methods that need derived values go through Settled, which
 * lets the World catch up first. Without a proxy, setters only store and most getters fall back to
 * the stored or scene values.
 */
#include "engine/physics/Body.h"
#include "engine/core/Describe.h"
#include "engine/physics/World.h"

ENGINE_DESCRIBE_ENUM(engine::Push) {
    // The numbers are written out by hand, so they must follow the order of the enumerators in
    // Push.
    type.values = {{"Force", 0}, {"Impulse", 1}, {"Acceleration", 2}, {"VelocityChange", 3}};
}
ENGINE_DESCRIBE_ENUM(engine::Detection) {
    using engine::Detection;
    type.values = {{"Discrete", int(Detection::Discrete)},
                   {"Continuous", int(Detection::Continuous)},
                   {"Speculative", int(Detection::Speculative)}};
}
ENGINE_DESCRIBE_ENUM(engine::Freeze) {
    using engine::Freeze;
    // Values combine as bits: PositionX with PositionZ is 1 | 4 = 5.
    type.isFlags = true;
    type.values = {{"Nothing", int(Freeze::Nothing)},     {"PositionX", int(Freeze::PositionX)},
                   {"PositionY", int(Freeze::PositionY)}, {"PositionZ", int(Freeze::PositionZ)},
                   {"Position", int(Freeze::Position)},   {"RotationX", int(Freeze::RotationX)},
                   {"RotationY", int(Freeze::RotationY)}, {"RotationZ", int(Freeze::RotationZ)},
                   {"Rotation", int(Freeze::Rotation)},   {"Everything", int(Freeze::Everything)}};
}
ENGINE_DESCRIBE(engine::Body) {
    ENGINE_FIELD(m_Mass);
    ENGINE_FIELD(m_Drag);
    ENGINE_FIELD(m_AngularDrag);
    ENGINE_FIELD(m_UsesGravity);
    ENGINE_FIELD(m_IsKinematic);
    ENGINE_FIELD(m_Frozen);
    ENGINE_FIELD(m_IsWalker);
    ENGINE_FIELD(m_Detection);
    ENGINE_FIELD(m_Collides);
    ENGINE_FIELD(m_IsInterpolated);
    ENGINE_FIELD(m_HasCenterOfMass);
    ENGINE_FIELD(m_CenterOfMass);
    ENGINE_FIELD(m_HasInertia);
    ENGINE_FIELD(m_Inertia);
    ENGINE_FIELD(m_MaxAngularSpeed);
}

namespace engine {
namespace {

constexpr float SlowestMoving = 0.1f, SlowestTurning = 0.2f; ///< metres and radians per second: slower ones fall asleep

// Approximate volume, used as the weight of a collider when Rebuild averages the centre and shares
// out the mass. Only the ratios between colliders matter there, so rounded constants do.
float VolumeOf(const btCollisionShape& shape) {
    switch (shape.getShapeType()) {
    case SPHERE_SHAPE_PROXYTYPE: {
        const float r = static_cast<const btSphereShape&>(shape).getRadius();
        return 4.19f * r * r * r;
    }
    case CAPSULE_SHAPE_PROXYTYPE: {
        const auto& capsule = static_cast<const btCapsuleShape&>(shape);
        const float r = capsule.getRadius();
        // A cylinder plus the two half spheres at its ends: radius 0.5 and half height 0.5 give
        // 3.14 * 0.25 * (1 + 0.665), about 1.31.
        return 3.14f * r * r * (capsule.getHalfHeight() * 2 + 1.33f * r);
    }
    default: {
        btVector3 low, high;
        shape.getAabb(btTransform::getIdentity(), low, high);
        const btVector3 size = high - low;
        // A box fills its bounds; other shapes are taken to fill 60% of them, so bounds of 2 x 1 x
        // 0.5 count as 1 for a box and 0.6 for a hull. The lower limit keeps a flat shape from
        // making Rebuild divide by zero.
        return std::max(size.x() * size.y() * size.z() * (shape.getShapeType() == BOX_SHAPE_PROXYTYPE ? 1 : 0.6f),
                        1e-9f);
    }
    }
}

// There is no motion state, because the proxy copies poses to the object itself, in Show. Mass and
// inertia of 1 are placeholders until Rebuild sets the real ones.
btRigidBody::btRigidBodyConstructionInfo FreshRigid() {
    btRigidBody::btRigidBodyConstructionInfo info(1, nullptr, nullptr, {1, 1, 1});
    info.m_linearSleepingThreshold = SlowestMoving;
    info.m_angularSleepingThreshold = SlowestTurning;
    return info;
}

}

// --- In the world

BodyProxy::BodyProxy(Body& body) : body(body), object(*body.Sceneling()), rigid(FreshRigid()) {
    static uint32_t last = 0;
    number = ++last | 0x80000000; // colliders that stand still count below
    // Bullet needs some shape even before the first Rebuild, and Rebuild returns to this one when
    // no collider is solid.
    rigid.setCollisionShape(&none);
    rigid.setUserPointer(this);
    // Otherwise Bullet would overwrite the gravity that Rebuild sets for this body whenever the
    // body is added to the world.
    rigid.setFlags(BT_DISABLE_WORLD_GRAVITY);
}

// Sleeping bodies do not notice that their support moves away, so whatever lies within the boxes
// of the solid colliders is woken.
void BodyProxy::WakeOthers() const {
    for (const ColliderProxy* proxy : colliders)
        if (proxy->IsSolid()) World::Get().Wake(proxy->boxMin, proxy->boxMax);
}

// Teleports the body and keeps its velocity. The same pose again is no movement and wakes nothing.
void BodyProxy::SetPose(const btTransform& pose) {
    const btTransform there(pose.getBasis(), pose * center);
    if (there == rigid.getWorldTransform()) return;
    rigid.setWorldTransform(there);
    // Bullet's interpolation transform has to jump along, or a kinematic body would get a velocity
    // from the distance of the teleport.
    rigid.setInterpolationWorldTransform(there);
    rigid.updateInertiaTensor();
    // Equal start and end poses keep the object from sliding visibly across the jump. A waiting
    // goal is dropped, since the teleport replaces it.
    before = now = pose;
    goal.reset();
    if (!rigid.isInWorld()) return;
    // Forced, because a plain activate does nothing to a kinematic body.
    rigid.activate(true);
    World::Get().Dynamics().updateSingleAabb(&rigid);
}

// Carries out a MoveTo. A goal must be set, as the optional is read unchecked; it is cleared in
// the same step, so that it acts once.
void BodyProxy::TakeGoal() {
    const btTransform pose = *std::exchange(goal, std::nullopt);
    WakeOthers();
    if (IsFree()) {
        // SetPose sets both interpolation poses to the target, so the previous one is saved here
        // and put back afterwards.
        const btTransform last = now;
        SetPose(pose);
        now = last; // interpolation start
        return;
    }
    rigid.activate(true);
    rigid.setWorldTransform(
        btTransform(pose.getBasis(), pose * center)); // the solver finds the velocity from the last place
}

void BodyProxy::Show(const btTransform& pose) {
    object.SetPose(FromBullet(pose.getOrigin()), FromBullet(pose.getRotation()));
    Remember(pose);
}

// Notes the pose that the object has now, so that a later change made by other code can be told
// from the proxy's own writing.
void BodyProxy::Remember(const btTransform& pose) {
    shown = pose;
    localPosition = object.LocalPosition();
    localRotation = object.LocalRotation();
    object.Position(); // from here on a movement counts as new
    poseVersion = object.PoseVersion();
}

// Derives everything in the Bullet body from the settings and colliders. The order matters: the
// centre comes first, then the shape and the inertia around it, then the mass, and finally the
// transform, which contains the new centre.
void BodyProxy::Rebuild() {
    // Read before the centre changes, because the rigid transform is the pose shifted by the old
    // centre.
    const btTransform pose = Pose();
    btVector3 middle(0, 0, 0);
    float volume = 0;
    int count = 0;
    ColliderProxy* only = nullptr;
    for (ColliderProxy* proxy : colliders) {
        if (!proxy->IsSolid()) continue;
        const float share = VolumeOf(*proxy->shape);
        middle += proxy->local.getOrigin() * share;
        volume += share;
        only = proxy;
        ++count;
    }
    // A centre set by hand wins, else it is the average weighted by volume. Spheres of radius 1 at
    // x = 0 and radius 2 at x = 9 weigh 1 to 8, which puts the centre at x = 8.
    middle = body.m_HasCenterOfMass ? ToBullet(body.m_CenterOfMass) : count ? middle / volume : btVector3(0, 0, 0);
    // The centre moves, the body does not.
    rigid.setLinearVelocity(rigid.getLinearVelocity() +
                            rigid.getAngularVelocity().cross(pose.getBasis() * (middle - center)));
    // Only now, since the velocity correction above needs the distance between the old and the new
    // centre.
    center = middle;

    btCollisionShape* shape = &none;
    // A single collider that sits unrotated on the centre, within 0.01 mm, can be used directly.
    // All others need the compound, which holds their offsets and turns.
    if (count == 1 && (only->local.getOrigin() - center).length2() < 1e-10f &&
        only->local.getBasis() == btMatrix3x3::getIdentity()) {
        shape = only->shape.get();
    } else if (count) {
        while (compound.getNumChildShapes()) compound.removeChildShapeByIndex(compound.getNumChildShapes() - 1);
        // Children are placed relative to the centre of mass, because that is the origin of the
        // Bullet body.
        for (ColliderProxy* proxy : colliders)
            if (proxy->IsSolid())
                compound.addChildShape(btTransform(proxy->local.getBasis(), proxy->local.getOrigin() - center),
                                       proxy->shape.get());
        shape = &compound;
    }

    if (body.m_HasInertia) {
        inertia = ToBullet(body.m_Inertia);
    } else if (!IsFree() || !count) {
        // Without solid colliders a body still needs some inertia to be turned by torques. It gets
        // that of a solid sphere of radius 1, so a mass of 5 gives 2 about each axis.
        inertia = btVector3(1, 1, 1) * (count ? 1 : 0.4f * body.m_Mass);
    } else {
        inertia.setZero();
        for (ColliderProxy* proxy : colliders) {
            if (!proxy->IsSolid()) continue;
            // Each collider gets mass in proportion to its volume, so all shares add up to the
            // body's mass.
            const float mass = body.m_Mass * VolumeOf(*proxy->shape) / volume;
            btVector3 own;
            proxy->shape->calculateLocalInertia(mass, own);
            const btMatrix3x3& turn = proxy->local.getBasis();
            const btVector3 away = proxy->local.getOrigin() - center;
            // The first term turns the collider's own inertia into the body's axes, the second is
            // the parallel axis theorem. A share of 2 kg lying 3 m up the y axis adds 2 * 9 = 18
            // about x and z and nothing about y. Only the diagonal is kept.
            for (int axis = 0; axis < 3; ++axis)
                inertia[axis] += (turn[axis] * turn[axis]).dot(own) + mass * (away.length2() - away[axis] * away[axis]);
        }
    }

    // Mass and frozen axes
    const int frozen = int(body.m_Frozen);
    // Read before setMassProps, which sets the static flag itself when the mass is 0. Writing
    // these flags back afterwards leaves such a body kinematic only.
    int flags =
        rigid.getCollisionFlags() & ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT);
    if (IsFree()) {
        // Bullet treats a mass of 0 as immovable, so a free body keeps at least a tiny one.
        rigid.setMassProps(std::max(body.m_Mass, 1e-4f), inertia);
        // An inverse inertia of 0 means that no torque can turn the body about that local axis.
        // The rotation flags start at bit 3: RotationY is 16, which is bit 3 + 1.
        btVector3 inverse = rigid.getInvInertiaDiagLocal();
        for (int axis = 0; axis < 3; ++axis)
            if (frozen >> (3 + axis) & 1) inverse[axis] = 0;
        rigid.setInvInertiaDiagLocal(inverse);
        // The lowest three bits freeze translation along the world axes. The factor scales forces
        // and impulses, so 0 blocks them.
        rigid.setLinearFactor({frozen & 1 ? 0.0f : 1.0f, frozen & 2 ? 0.0f : 1.0f, frozen & 4 ? 0.0f : 1.0f});
        if (frozen) { // stops motion on frozen axes
            rigid.setLinearVelocity(rigid.getLinearVelocity() * rigid.getLinearFactor());
            Turn(rigid.getAngularVelocity());
        }
    } else {
        flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
        rigid.setMassProps(0, {0, 0, 0});
    }
    rigid.setCollisionFlags(flags | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    // Has to follow setMassProps, because Bullet stores gravity as a force, multiplied by the mass
    // of that moment.
    rigid.setGravity(body.m_UsesGravity ? World::Get().Dynamics().getGravity() : btVector3(0, 0, 0));
    // The rigid body has room for one surface only; with several solid colliders it is that of the
    // last in the list.
    if (only) {
        rigid.setFriction(only->collider.Surface().friction);
        rigid.setRestitution(only->collider.Surface().bounciness);
    }
    btVector3 low(0, 0, 0), high(0, 0, 0);
    if (count) shape->getAabb(btTransform::getIdentity(), low, high);
    const btVector3 half = (high - low) / 2;
    const float thinnest = std::min({half.x(), half.y(), half.z()});
    // Half the thinnest side: a plate 0.2 thick is swept once it moves more than 0.1 in a step,
    // with a sphere of radius 0.08. A threshold of 0 turns sweeping off in Bullet.
    sweepThreshold = body.m_Detection == Detection::Discrete ? 0 : thinnest;
    rigid.setCcdMotionThreshold(sweepThreshold);
    rigid.setCcdSweptSphereRadius(thinnest * 0.8f);

    World::Get().Enter(*this, *shape);
    // The shape is now built around the new centre, so the origin must shift too, or the body
    // would jump by the difference.
    const btTransform there(pose.getBasis(), pose * center);
    rigid.setWorldTransform(there);
    rigid.setInterpolationWorldTransform(there);
    rigid.updateInertiaTensor();
    World::Get().Dynamics().updateSingleAabb(&rigid);
}

// Sets a world angular velocity without its parts about frozen axes. These are local, so the
// vector is turned into the body's axes, cleared there and turned back.
void BodyProxy::Turn(const btVector3& velocity) {
    btVector3 own = velocity * rigid.getWorldTransform().getBasis();
    for (int axis = 0; axis < 3; ++axis)
        if (int(body.m_Frozen) >> (3 + axis) & 1) own[axis] = 0;
    rigid.setAngularVelocity(rigid.getWorldTransform().getBasis() * own);
}

// Cheap path for a collider that moved within its body: in a compound only the child's transform
// changes, while centre and inertia stay as the last Rebuild left them. A shape used directly
// cannot hold an offset and needs the full Rebuild.
void BodyProxy::ChildMoved(const ColliderProxy& proxy) {
    if (rigid.getCollisionShape() != &compound) return Rebuild();
    for (int i = 0; i < compound.getNumChildShapes(); ++i)
        if (compound.getChildShape(i) == proxy.shape.get())
            compound.updateChildTransform(i, btTransform(proxy.local.getBasis(), proxy.local.getOrigin() - center));
    rigid.activate();
}

/// Gives the solver this body and shape; re-adds it only where it would miss the change.
void World::Enter(BodyProxy& solid, btCollisionShape& shape) {
    btRigidBody& rigid = solid.rigid;
    const int group = solid.IsFree() ? Free : Fixed;
    // Bullet keeps the filter group and the shape type from the time of adding, in its broadphase
    // proxy and its contact pairs. Swapping a box for a box can stay in place, but going from a
    // box to a compound or from free to kinematic cannot.
    const bool isSameKind = rigid.isInWorld() && rigid.getBroadphaseHandle()->m_collisionFilterGroup == group &&
                            rigid.getCollisionShape()->getShapeType() == shape.getShapeType();
    if (!isSameKind && rigid.isInWorld()) m_Dynamics.removeRigidBody(&rigid);
    rigid.setCollisionShape(&shape);
    // Bodies that are not free meet only free ones, so two kinematic bodies do not collide with
    // each other.
    if (!isSameKind) m_Dynamics.addRigidBody(&rigid, group, group == Free ? Free | Fixed : Free);
}

// --- The component

Body::Body() = default;
Body::~Body() = default;

// A new proxy each time, which is why the body comes back at rest.
void Body::OnObjectEnabled() {
    m_Proxy = std::make_unique<BodyProxy>(*this);
    World::Get().Add(*m_Proxy);
}

void Body::OnObjectDisabled() {
    // The World has to let go of the proxy before it is destroyed.
    OnMarkedDestroyed();
    m_Proxy.reset();
}

void Body::OnMarkedDestroyed() {
    if (m_Proxy) World::Get().Remove(*m_Proxy);
}

// The proxy after all pending changes have been applied, or null while the body is out of the
// world. Callers use it where centre, inertia, bounds or the list of colliders must be current.
BodyProxy* Body::Settled() const {
    if (m_Proxy) World::Get().Sync();
    return m_Proxy.get();
}

// Without a proxy the stored field is enough, as the next proxy is built from it. Waking matters
// because a sleeping body would not react to, say, gravity being switched on.
void Body::MassChanged() {
    if (!m_Proxy) return;
    World::Get().Changed(*m_Proxy);
    m_Proxy->rigid.activate();
}

void Body::SetMass(float mass) {
    if (std::exchange(m_Mass, mass) != mass) MassChanged();
}
void Body::SetUsesGravity(bool usesGravity) {
    if (std::exchange(m_UsesGravity, usesGravity) != usesGravity) MassChanged();
}
void Body::SetFrozen(Freeze frozen) {
    if (std::exchange(m_Frozen, frozen) != frozen) MassChanged();
}
void Body::SetDetection(engine::Detection detection) {
    if (std::exchange(m_Detection, detection) != detection) MassChanged();
}

void Body::SetCollides(bool collides) {
    // The exchange comes first, so the new value is stored even when there is no proxy to tell.
    if (std::exchange(m_Collides, collides) == collides || !m_Proxy) return;
    for (ColliderProxy* proxy : Settled()->colliders) World::Get().FilterChanged(*proxy);
}

void Body::SetKinematic(bool isKinematic) {
    if (std::exchange(m_IsKinematic, isKinematic) == isKinematic || !m_Proxy) return;
    // Set directly on the rigid body, because SetVelocity and SetAngularVelocity return early once
    // the body is kinematic.
    m_Proxy->rigid.setLinearVelocity({0, 0, 0});
    m_Proxy->rigid.setAngularVelocity({0, 0, 0});
    m_Proxy->rigid.clearForces();
    for (ColliderProxy* proxy : m_Proxy->colliders) World::Get().Changed(*proxy); // triangles cannot fall
    MassChanged();
}

Vector3 Body::CenterOfMass() const {
    const BodyProxy* solid = Settled();
    return solid ? FromBullet(solid->center) : m_CenterOfMass;
}

void Body::SetCenterOfMass(Vector3 center) {
    if (!center.IsFinite()) return;
    // The first centre set by hand always counts as a change, even if it equals the stored one,
    // because until then the centre came from the colliders.
    if (std::exchange(m_HasCenterOfMass, true) && m_CenterOfMass == center) return;
    m_CenterOfMass = center;
    MassChanged();
}

Vector3 Body::Inertia() const {
    const BodyProxy* solid = Settled();
    return solid ? FromBullet(solid->inertia) : m_Inertia;
}

void Body::SetInertia(Vector3 inertia) {
    if (!inertia.IsFinite()) return;
    m_HasInertia = true;
    m_Inertia = inertia;
    MassChanged();
}
void Body::ResetInertia() {
    if (std::exchange(m_HasInertia, false)) MassChanged();
}

// The simulated pose, which can differ from the interpolated one that the object shows. Only the
// pose is synchronised, not the whole world.
Vector3 Body::Position() const {
    if (!m_Proxy) return Sceneling()->Position();
    World::Get().SyncPose(*m_Proxy);
    return FromBullet(m_Proxy->Pose().getOrigin());
}

Quaternion Body::Rotation() const {
    if (!m_Proxy) return Sceneling()->Rotation();
    World::Get().SyncPose(*m_Proxy);
    return FromBullet(m_Proxy->Pose().getRotation());
}

void Body::MoveTo(Vector3 position, Quaternion rotation) {
    if (!position.IsFinite()) return;
    if (BodyProxy* solid = Settled())
        solid->goal = ToBullet(position, rotation);
    else
        Sceneling()->SetPose(position, rotation);
}

Vector3 Body::Velocity() const { return m_Proxy ? FromBullet(m_Proxy->rigid.getLinearVelocity()) : Vector3(); }
Vector3 Body::AngularVelocity() const { return m_Proxy ? FromBullet(m_Proxy->rigid.getAngularVelocity()) : Vector3(); }

void Body::SetVelocity(Vector3 velocity) {
    if (!m_Proxy || m_IsKinematic || !velocity.IsFinite()) return;
    BodyProxy& solid = *m_Proxy;
    World::Get().SyncPose(solid);
    // Setting zero does not wake a sleeping body.
    if (velocity != Vector3::Zero) solid.rigid.activate();
    solid.rigid.setLinearVelocity(ToBullet(velocity) * solid.rigid.getLinearFactor());
}

void Body::SetAngularVelocity(Vector3 velocity) {
    if (!m_Proxy || m_IsKinematic || !velocity.IsFinite()) return;
    if (velocity != Vector3::Zero) m_Proxy->rigid.activate();
    m_Proxy->Turn(ToBullet(velocity));
}

// Bullet expects the offset from the centre of mass in world axes and adds the part from spinning:
// at 2 radians per second, a point 3 m from the axis moves at 6 m/s.
Vector3 Body::VelocityAt(Vector3 point) const {
    const BodyProxy* solid = Settled();
    return solid ? FromBullet(solid->rigid.getVelocityInLocalPoint(ToBullet(point) -
                                                                   solid->rigid.getWorldTransform().getOrigin()))
                 : Vector3();
}

void Body::AddForce(Vector3 force, Push push) {
    if (!m_Proxy || m_IsKinematic || !force.IsFinite()) return;
    btRigidBody& rigid = Settled()->rigid;
    rigid.activate();
    const btVector3 value = ToBullet(force);
    // Bullet divides by the mass, so the modes that ignore it multiply by it beforehand. With a
    // mass of 4, a VelocityChange of 3 becomes an impulse of 12 and again a change of 3 m/s.
    // Forces collect until the step, impulses change the velocity at once.
    switch (push) {
    case Push::Force: rigid.applyCentralForce(value); break;
    case Push::Acceleration: rigid.applyCentralForce(value * m_Mass); break;
    case Push::Impulse: rigid.applyCentralImpulse(value); break;
    case Push::VelocityChange: rigid.applyCentralImpulse(value * m_Mass); break;
    }
}

void Body::AddTorque(Vector3 torque, Push push) {
    if (!m_Proxy || m_IsKinematic || !torque.IsFinite()) return;
    btRigidBody& rigid = Settled()->rigid;
    rigid.activate();
    btVector3 value = ToBullet(torque);
    if (push == Push::Acceleration || push == Push::VelocityChange) {
        const btMatrix3x3& turn = rigid.getWorldTransform().getBasis();
        // Turned into the body's axes, multiplied by the inertia of each axis and turned back.
        // With an inertia of 2 about x, an angular acceleration of 3 there needs a torque of 6.
        value = turn * (m_Proxy->inertia * (value * turn));
    }
    if (push == Push::Force || push == Push::Acceleration)
        rigid.applyTorque(value);
    else
        rigid.applyTorqueImpulse(value);
}

void Body::AddForceAt(Vector3 force, Vector3 point, Push push) {
    if (!m_Proxy || m_IsKinematic) return;
    // The mass is applied here and the mode replaced by its plain counterpart. Otherwise AddTorque
    // would scale the lever's torque by the inertia, as if it were an angular acceleration.
    if (push == Push::Acceleration || push == Push::VelocityChange) force *= m_Mass;
    const Push plain = push == Push::Acceleration ? Push::Force : push == Push::VelocityChange ? Push::Impulse : push;
    AddForce(force, plain);
    AddTorque(Cross(point - WorldCenterOfMass(), force), plain);
}

void Body::AddExplosion(float force, Vector3 center, float radius, float upward, Push push) {
    if (!m_Proxy || m_IsKinematic) return;
    btVector3 low, high;
    Settled()->rigid.getAabb(low, high);
    const Bounds bounds{FromBullet(low), FromBullet(high)};
    // Distance from the real centre to the body's world box, and 0 inside it. The lowered centre
    // below affects only the direction and the point of attack.
    const float distance = Distance(bounds.ClosestPoint(center), center);
    if (radius > 0 && distance >= radius) return;
    const Vector3 from = center - Vector3::Up * upward, at = bounds.ClosestPoint(from);
    // If the lowered centre lies within the box, the closest point is that centre itself and gives
    // no direction, so the push goes towards the centre of mass.
    const Vector3 away = (at == from ? WorldCenterOfMass() : at) - from;
    // Linear falloff: a force of 500 with radius 10 at distance 4 leaves 300.
    AddForceAt(away.Unit() * force * (radius > 0 ? 1 - distance / radius : 1), at, push);
}

void Body::Sleep() {
    if (!m_Proxy) return;
    btRigidBody& rigid = Settled()->rigid;
    // Leftover velocity or forces would otherwise act again as soon as the body wakes.
    rigid.setLinearVelocity({0, 0, 0});
    rigid.setAngularVelocity({0, 0, 0});
    rigid.clearForces();
    rigid.forceActivationState(ISLAND_SLEEPING);
}

void Body::Wake() {
    // Forced, so that it also works on kinematic bodies.
    if (m_Proxy) m_Proxy->rigid.activate(true);
}
bool Body::IsAsleep() const { return !m_Proxy || !m_Proxy->rigid.isActive(); }

}
