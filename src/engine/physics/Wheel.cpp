#include "engine/physics/Wheel.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Queries.h"

ENGINE_DESCRIBE(engine::FrictionCurve) {
    ENGINE_FIELD(extremumSlip);
    ENGINE_FIELD(extremumValue);
    ENGINE_FIELD(asymptoteSlip);
    ENGINE_FIELD(asymptoteValue);
    ENGINE_FIELD(stiffness);
}
ENGINE_DESCRIBE(engine::Suspension) {
    ENGINE_FIELD(spring);
    ENGINE_FIELD(damper);
    ENGINE_FIELD(target);
}
ENGINE_DESCRIBE(engine::Wheel) {
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Travel);
    ENGINE_FIELD(m_Suspension);
    ENGINE_FIELD(m_Mass);
    ENGINE_FIELD(m_SpinDamping);
    ENGINE_FIELD(m_LockedGrip);
    ENGINE_FIELD(m_Softening);
    ENGINE_FIELD(m_ForwardFriction);
    ENGINE_FIELD(m_SidewaysFriction);
}

namespace engine {

float FrictionCurve::At(float slip) const {
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    slip = std::abs(slip);
    if (slip < extremumSlip) {
        const float t = slip / extremumSlip;
        return stiffness * extremumValue * t * (2 - t); // steep at first, level at the top
    }
    const float fall = std::max(asymptoteSlip - extremumSlip, 1e-4f);
    return stiffness * Lerp(extremumValue, asymptoteValue, smooth(Clamp01((slip - extremumSlip) / fall)));
}

void Wheel::SetRadius(float radius) {
    if (std::exchange(m_Radius, radius) != radius) ShapeChanged();
}

void Wheel::WakeBody() const {
    if (m_Proxy && m_Proxy->solid) m_Proxy->solid->rigid.activate();
}

void Wheel::SetMotorTorque(float torque) {
    if (!std::isfinite(torque)) return;
    m_MotorTorque = torque;
    if (torque != 0) WakeBody();
}

void Wheel::SetBrakeTorque(float torque) {
    if (std::isnan(torque)) return;
    if (torque < m_BrakeTorque) WakeBody(); // a released brake may let it roll
    m_BrakeTorque = torque;
}

void Wheel::SetSteerAngle(float degrees) {
    if (!std::isfinite(degrees)) return;
    if (std::abs(m_SteerAngle - degrees) > 0.01f) WakeBody();
    m_SteerAngle = degrees;
}

std::unique_ptr<btCollisionShape> Wheel::MakeShape(Vector3 scale, bool) const {
    return std::make_unique<btSphereShape>(std::max(std::abs(m_Radius * scale.y), 1e-3f));
}

void Wheel::OnObjectDisabled() {
    Collider::OnObjectDisabled();
    m_Spin = 0;
    m_Contact = {};
}

void Wheel::WorldPose(Vector3& position, Quaternion& rotation) const {
    const engine::Sceneling& object = *Sceneling();
    position = object.PointToWorld(Center()) - object.Up() * ((m_Travel - m_PushedIn) * std::abs(object.Scale().y));
    rotation = object.Rotation() * Quaternion::AngleAxis(m_SteerAngle, Vector3::Up) *
               Quaternion::AngleAxis(m_Angle, Vector3::Right);
}

namespace {

constexpr int Parts = 6;         ///< a step is solved in as many pieces: stiff springs and light wheels stay calm
constexpr int Rounds = 3;        ///< over all tyres in each, because each push moves the others' ground
constexpr float Crawling = 0.5f; ///< metres per second below which a tyre simply holds
constexpr float Rolling = 3;     ///< above which its curves alone decide
constexpr float LoadLoss = 0.3f; ///< power by which grip lags behind the load
constexpr float Return = 2;      ///< share of what it crept that a holding tyre takes back in a second
constexpr float Tall = 0.7f;     ///< metres of radius from which a tyre feels the ground ahead and behind too
constexpr float Climb = 0.25f;   ///< radii that a tyre rises at once; the rest of a tall step lifts it after that

}

constexpr float DebrisRatio = 12; ///< a body this many times lighter than the vehicle counts as fixed ground

/// Whether the vehicle stands with its brake on, and the other does no more than lean against it.
static bool IsParkedFor(const btCollisionObject& vehicle, const btCollisionObject& other) {
    constexpr float Standing = 0.1f; // metres per second
    const btRigidBody *heavy = btRigidBody::upcast(&vehicle), *light = btRigidBody::upcast(&other);
    if (!heavy || !light || heavy->getInvMass() <= 0) return false;
    const Body& mover = static_cast<const BodyProxy*>(other.getUserPointer())->body;
    const bool isWalker = mover.IsWalker() && mover.Frozen() != Freeze::Nothing; // else he tumbles
    const auto guide = isWalker ? mover.FindComponent<NavAgent>() : nullptr;
    if (guide && guide->IsEnabled()) return false; // he would never get round to the other side
    if (light->getInvMass() < heavy->getInvMass() * (isWalker ? 2 : DebrisRatio)) return false;
    const auto& solid = *static_cast<const BodyProxy*>(vehicle.getUserPointer());
    return FromBullet(solid.velocityBefore).Flat().Length() < Standing &&
           std::ranges::any_of(
               solid.wheels, [](const Wheel* wheel) { return wheel->BrakeTorque() > 0 && wheel->IsGrounded(); });
}

void ContactSolver::convertContacts(btPersistentManifold** contacts, int count, const btContactSolverInfo& info) {
    constexpr float Steep = 0.7f; // of a contact's normal; who stands on the roof still makes the car sway
    const int fixed = getOrInitSolverBody(btTypedConstraint::getFixedBody(), info.m_timeStep);
    for (btPersistentManifold* contact : std::span(contacts, size_t(count))) {
        btCollisionObject* parked = nullptr;
        if (contact->getNumContacts() > 0 && std::abs(contact->getContactPoint(0).m_normalWorldOnB.y()) < Steep)
            for (const auto& [one, other] : {std::pair{contact->getBody0(), contact->getBody1()},
                                             std::pair{contact->getBody1(), contact->getBody0()}})
                if (IsParkedFor(*one, *other)) parked = const_cast<btCollisionObject*>(one);
        const int own = parked ? parked->getCompanionId() : 0;
        if (parked) parked->setCompanionId(fixed);
        convertContact(contact, info);
        if (parked) parked->setCompanionId(own);
    }
}

/// The body as its wheels see it while a step is solved.
struct Chassis {
    explicit Chassis(const btRigidBody& rigid)
        : rigid(rigid),
          velocity(rigid.getLinearVelocity()),
          turning(rigid.getAngularVelocity()),
          inverseInertia(rigid.getInvInertiaTensorWorld()) {}

    btVector3 At(const btVector3& arm) const { return velocity + turning.cross(arm); }
    void Push(const btVector3& arm, const btVector3& impulse) {
        velocity += impulse * rigid.getInvMass() * rigid.getLinearFactor();
        turning += inverseInertia * arm.cross(impulse);
    }
    /// The speed that a push of 1 gives.
    float Give(const btVector3& arm, const btVector3& direction) const {
        return rigid.getInvMass() + direction.dot((inverseInertia * arm.cross(direction)).cross(arm));
    }

    const btRigidBody& rigid;
    btVector3 velocity, turning;
    btMatrix3x3 inverseInertia;
};

/// One wheel while a step is solved.
struct WheelDrive {
    Wheel& wheel;
    btVector3 arm, normal, forward, sideways;  ///< from the centre of mass to the ground; directions along the ground
    btVector3 groundVelocity, pushed{0, 0, 0}; ///< impulse on the body in this step
    btRigidBody* ground;
    float radius, travel, pushedIn, share; ///< share: kg of the body that rest on this wheel
    float weight = 1;                      ///< newton, the mean of all wheels at rest
    float slipForward = 0, slipSideways = 0, load = 0;
    bool isGrounded = false, isLocked = false, holds = false;

    // Of one piece of the step
    float lift = 0, pull = 0, hold = 0; ///< impulses up, ahead and sideways
    float unbraked = 0, free = 0;       ///< spin without brake and ground, and without the ground
    float mostAlong, mostAcross, softAlong, softAcross, giveAlong, giveAcross;

    /// What any of the body's wheels may stand on, valid until the next call.
    static std::span<const ColliderProxy* const> FindGrounds(const BodyProxy& solid);
    void Find(const BodyProxy& solid, std::span<const ColliderProxy* const> grounds);
    static bool IsDebris(const BodyProxy& solid, const RayHit& hit) {
        const btRigidBody* body = hit.body ? World::RigidOf(*hit.body) : nullptr;
        return body && body->getInvMass() > solid.rigid.getInvMass() * DebrisRatio;
    }
    void Spring(Chassis& chassis, float gravity, float time);
    void Prepare(const Chassis& chassis, float time);
    void Grip(Chassis& chassis, float time);
    void Roll(const Chassis& chassis);
    float Inertia() const { return std::max(0.5f * wheel.m_Mass * radius * radius, 1e-4f); }
    /// How the body's mass rests on its wheels: the plane of loads that carries it without tipping.
    static void ShareMass(const BodyProxy& solid, std::vector<WheelDrive>& drives);
};

std::span<const ColliderProxy* const> WheelDrive::FindGrounds(const BodyProxy& solid) {
    btVector3 low(1e30f, 1e30f, 1e30f), high = -low;
    for (const Wheel* wheel : solid.wheels) {
        const ColliderProxy& proxy = *wheel->m_Proxy;
        const btVector3 center = solid.Pose() * proxy.local.getOrigin();
        const float reach = (2 * wheel->m_Radius + wheel->m_Travel) * std::abs(proxy.scale.y) + 0.01f;
        low.setMin(center - btVector3(reach, reach, reach));
        high.setMax(center + btVector3(reach, reach, reach));
    }
    static std::vector<const ColliderProxy*> grounds;
    FindSolids(low, high, grounds);
    std::erase_if(grounds, [&](const ColliderProxy* proxy) { return proxy->solid == &solid; });
    return grounds;
}

void WheelDrive::Find(const BodyProxy& solid, std::span<const ColliderProxy* const> grounds) {
    const ColliderProxy& proxy = *wheel.m_Proxy;
    const btTransform pose = solid.Pose() * proxy.local;
    const btVector3 up = pose.getBasis().getColumn(1);
    const float scale = std::abs(proxy.scale.y);
    radius = std::max(wheel.m_Radius * scale, 1e-3f);
    travel = std::max(wheel.m_Travel * scale, 0.0f);
    // From above the wheel: what it has sunk into is found too.
    Filter filter{
        .layers = LayerMask{Layers::TouchedBy(proxy.layer)}, .hitsTriggers = false, .without = solid.body.Sceneling()};
    const auto cast = [&](float ahead) { // against the round of the tyre
        const float rise = radius - std::sqrt(radius * radius - ahead * ahead);
        const btVector3 from = pose.getOrigin() + up * (radius - rise) + pose.getBasis().getColumn(2) * ahead;
        const float length = 2 * (radius - rise) + travel;
        RayHit hit = CastRay(grounds, FromBullet(from), FromBullet(-up), length, filter);
        if (IsDebris(solid, hit) && hit.distance < length - travel) { // no ground: it flies past, or will be crushed
            std::array<RayHit, 8> hits;
            const auto end = hits.begin() + Physics::CastRay(hits, FromBullet(from), FromBullet(-up), length, filter);
            const auto next =
                std::find_if(hits.begin(), end, [&](const RayHit& each) { return !IsDebris(solid, each); });
            hit = next == end ? RayHit{} : *next;
        }
        hit.distance += 2 * rise;
        return hit;
    };
    RayHit hit = cast(0);
    if (radius > Tall) // one that rolls over cars meets them before they are below its axle
        for (const float ahead : {0.7f * radius, -0.7f * radius})
            if (const RayHit other = cast(ahead); other && (!hit || other.distance < hit.distance)) hit = other;
    wheel.m_Contact = {};
    isGrounded = bool(hit) && Dot(hit.normal, FromBullet(up)) > (radius > Tall ? 0.6f : 0.1f);
    if (!isGrounded) {
        pushedIn = 0;
        return;
    }
    pushedIn = radius * 2 + travel - hit.distance;
    normal = ToBullet(hit.normal);
    const btVector3 ahead =
        (pose.getBasis() * btMatrix3x3(btQuaternion({0, 1, 0}, wheel.m_SteerAngle * ToRadians))).getColumn(2);
    forward = (ahead - normal * ahead.dot(normal)).normalized();
    sideways = normal.cross(forward);
    const btVector3 point = ToBullet(hit.point);
    arm = point - solid.rigid.getWorldTransform().getOrigin();
    ground = nullptr;
    groundVelocity.setZero();
    if (hit.body) {
        // Debris lies pinned under the tyre. Given the wheel's whole push it would shoot off, and the car with it.
        if (!IsDebris(solid, hit)) {
            ground = World::RigidOf(*hit.body);
            groundVelocity = ToBullet(hit.body->VelocityAt(hit.point));
        }
    }
    wheel.m_Contact = {hit.collider, hit.point, hit.normal, FromBullet(forward), FromBullet(sideways)};
}

/// The spring carries its share at the target and nothing when the wheel hangs down. At its end stands a hard stop.
void WheelDrive::Spring(Chassis& chassis, float gravity, float time) {
    if (!isGrounded) return;
    const Suspension& suspension = wheel.m_Suspension;
    const float rest = std::max(travel * Clamp01(suspension.target), 1e-3f), weight = share * gravity,
                give = chassis.Give(arm, normal);
    float spring = pushedIn < rest ? std::max(suspension.spring, weight / rest) : suspension.spring,
          damper = suspension.damper;
    const float sunk =
        std::min(pushedIn, travel + Climb * radius); // or a bench under a large tyre would fling the truck
    float force = weight + spring * (sunk - rest);
    if (pushedIn > travel) {
        const float stop = 0.05f / (give * time * time);
        force += stop * (sunk - travel);
        spring += stop;
        damper += 0.5f / (give * time);
    }
    // Solved for the end of the piece: no spring is too stiff.
    const float softness = time * (spring * time + damper);
    lift = std::max(0.0f,
                    (force * time - softness * (chassis.At(arm) - groundVelocity).dot(normal)) / (1 + softness * give));
    chassis.Push(arm, normal * lift);
    pushed += normal * lift;
    load = lift / time;
    pushedIn -= (chassis.At(arm) - groundVelocity).dot(normal) * time;
}

/// How far the tyre slips decides how hard it holds, both ways together, so a spinning or locked wheel drifts.
void WheelDrive::Prepare(const Chassis& chassis, float time) {
    const float brake = wheel.m_BrakeTorque * time / Inertia();
    unbraked = wheel.m_Spin / (1 + std::max(wheel.m_SpinDamping, 0.0f) * time) + wheel.m_MotorTorque * time / Inertia();
    free = std::abs(unbraked) <= brake ? 0 : unbraked - std::copysign(brake, unbraked);
    pull = hold = 0;
    if (!isGrounded) return;

    const btVector3 slide = chassis.At(arm) - groundVelocity;
    const float ahead = std::abs(slide.dot(forward)), aside = std::abs(slide.dot(sideways)),
                rolled = std::abs(wheel.m_Spin * radius);
    const FrictionCurve &along = wheel.m_ForwardFriction, &across = wheel.m_SidewaysFriction;
    const float topAlong = std::max(along.extremumSlip, 1e-3f), topAcross = std::max(across.extremumSlip, 1e-3f);
    const float stretch = 1 + wheel.m_Softening * ahead * ahead;
    const float slip = std::max(std::hypot(slipForward / topAlong, slipSideways / (topAcross * stretch)), 0.02f);
    const float curves = Clamp01((std::max({ahead, aside, rolled}) - Crawling) / (Rolling - Crawling));
    holds = curves == 0;
    // A tyre under more than its part of the weight holds a little less of it: the heavier end runs wide before the
    // lighter one breaks out, and a car stays on its course at speed.
    const float grip = lift * std::clamp(std::pow(std::max(load, 1.0f) / weight, -LoadLoss), 0.7f, 1.2f);
    // Newton seconds for each metre per second of slipping, at this slip
    const float gripAlong = grip * along.At(slip * topAlong) / (slip * topAlong * std::max({ahead, rolled, 0.5f}));
    const float gripAcross = grip * across.At(slip * topAcross) / (slip * topAcross * stretch * std::max(ahead, 0.5f));
    softAlong = gripAlong > 0 ? curves / gripAlong : 1e9f;
    softAcross = gripAcross > 0 ? curves / gripAcross : 1e9f;
    mostAlong = grip * along.stiffness * std::max(along.extremumValue, along.asymptoteValue);
    mostAcross = grip * across.stiffness * std::max(across.extremumValue, across.asymptoteValue) *
                 Lerp(wheel.m_LockedGrip, 1, std::min(rolled / Rolling, 1.0f));
    giveAlong = chassis.Give(arm, forward);
    giveAcross = chassis.Give(arm, sideways);
}

void WheelDrive::Grip(Chassis& chassis, float time) {
    if (!isGrounded) return;
    const float pulledBefore = pull, heldBefore = hold;
    const btVector3 slide = chassis.At(arm) - groundVelocity;
    const float ahead = slide.dot(forward), aside = slide.dot(sideways), inertia = Inertia(),
                lever = radius * radius / inertia;

    const float locked = std::clamp(
        pull - (ahead + wheel.m_Crept.y * Return + softAlong * pull) / (giveAlong + softAlong), -mostAlong, mostAlong);
    const float brake = wheel.m_BrakeTorque * time / inertia;
    const float driven = unbraked - locked * radius / inertia; // spin that the brake has to take to keep it still
    isLocked = brake > 0 && std::abs(driven) <= brake;
    if (!isLocked) free = unbraked - std::copysign(brake, driven); // it brakes fully, however slowly the wheel turns
    if (isLocked)
        pull = std::clamp(locked, -mostAlong * wheel.m_LockedGrip, mostAlong * wheel.m_LockedGrip);
    else
        pull = std::clamp(pull + ((free - pull * radius / inertia) * radius - ahead - softAlong * pull) /
                                     (giveAlong + lever + softAlong),
                          -mostAlong, mostAlong);
    hold = std::clamp(hold - (aside + wheel.m_Crept.x * Return + softAcross * hold) / (giveAcross + softAcross),
                      -mostAcross, mostAcross);
    const float used = std::hypot(mostAlong > 0 ? pull / mostAlong : 0, mostAcross > 0 ? hold / mostAcross : 0);
    if (used > 1) {
        pull /= used;
        hold /= used;
        holds = false;
    }
    const btVector3 impulse = forward * (pull - pulledBefore) + sideways * (hold - heldBefore);
    chassis.Push(arm, impulse);
    pushed += impulse;
}

void WheelDrive::Roll(const Chassis& chassis) {
    if (!isGrounded) {
        wheel.m_Spin = free;
        return;
    }
    wheel.m_Spin = isLocked ? 0 : free - pull * radius / Inertia();
    const btVector3 slide = chassis.At(arm) - groundVelocity;
    const float rolled = wheel.m_Spin * radius, ahead = slide.dot(forward);
    slipForward = (rolled - ahead) / std::max({std::abs(ahead), std::abs(rolled), 0.5f});
    slipSideways = slide.dot(sideways) / std::max(std::abs(ahead), 0.5f);
}

void WheelDrive::ShareMass(const BodyProxy& solid, std::vector<WheelDrive>& drives) {
    btVector3 row[3] = {{0, 0, 0}, {0, 0, 0}, {0, 0, 0}};
    const auto positionOf = [&](const WheelDrive& drive) {
        const btVector3 at = drive.wheel.m_Proxy->local.getOrigin() - solid.center;
        return btVector3(1, at.x(), at.z());
    };
    for (const WheelDrive& drive : drives) {
        const btVector3 p = positionOf(drive);
        for (int i = 0; i < 3; ++i) row[i] += p * p[i];
    }
    for (int i = 0; i < 3; ++i) row[i][i] += 1e-3f; // wheels in one line carry it too
    const btVector3 plane = btMatrix3x3(row[0], row[1], row[2]).inverse() * btVector3(1, 0, 0);
    const float mass = 1 / solid.rigid.getInvMass();
    for (WheelDrive& drive : drives) {
        drive.share = std::max(mass * plane.dot(positionOf(drive)), 0.05f * mass / drives.size());
        drive.weight = 9.81f * mass / drives.size();
    }
}

/// A car that sleeps on a ferry wakes when it leaves.
bool World::IsGroundMoving(const BodyProxy& solid) {
    return std::ranges::any_of(solid.wheels, [](const Wheel* wheel) {
        const Ref<Collider>& ground = wheel->m_Contact.collider;
        const BodyProxy* below = ground && ground->m_Proxy ? ground->m_Proxy->solid : nullptr;
        return below && (below->goal ||
                         (below->rigid.isActive() && FromBullet(below->rigid.getLinearVelocity()).Length() > 0.005f));
    });
}

void World::DriveWheels(BodyProxy& solid, float delta) {
    btRigidBody& rigid = solid.rigid;
    if (rigid.getInvMass() <= 0) return;
    const auto grounds = WheelDrive::FindGrounds(solid);
    static std::vector<WheelDrive> drives;
    drives.clear();
    for (Wheel* wheel : solid.wheels) {
        WheelDrive& drive = drives.emplace_back(WheelDrive{*wheel});
        drive.slipForward = wheel->m_Contact.forwardSlip;
        drive.slipSideways = wheel->m_Contact.sidewaysSlip;
        drive.Find(solid, grounds);
    }
    WheelDrive::ShareMass(solid, drives);

    // Other forces of this step are spread over the pieces, so that wheels can hold against them exactly.
    const btVector3 pulled = rigid.getTotalForce() * rigid.getInvMass() + rigid.getGravity() * rigid.getLinearFactor();
    const btVector3 twisted = rigid.getInvInertiaTensorWorld() * rigid.getTotalTorque();
    Chassis chassis(rigid);
    const float time = delta / Parts, gravity = rigid.getGravity().length();
    const auto inTurn = [&](int turn, auto call) { // in alternating order, so that no side is favoured
        for (size_t i = 0; i < drives.size(); ++i) call(drives[turn % 2 ? drives.size() - 1 - i : i]);
    };
    for (int part = 0; part < Parts; ++part) {
        chassis.velocity += pulled * time;
        chassis.turning += twisted * time;
        inTurn(part, [&](WheelDrive& drive) { drive.Spring(chassis, gravity, time); });
        for (WheelDrive& drive : drives) drive.Prepare(chassis, time);
        for (int round = 0; round < Rounds; ++round)
            inTurn(part + round, [&](WheelDrive& drive) { drive.Grip(chassis, time); });
        for (WheelDrive& drive : drives) drive.Roll(chassis);
    }
    rigid.setLinearVelocity(chassis.velocity - pulled * delta);
    rigid.setAngularVelocity(chassis.turning - twisted * delta);

    for (WheelDrive& drive : drives) {
        Wheel& wheel = drive.wheel;
        wheel.m_Angle = std::fmod(wheel.m_Angle + wheel.m_Spin * delta * ToDegrees, 360.0f);
        wheel.m_PushedIn =
            std::clamp(drive.pushedIn, 0.0f, drive.travel) / std::max(std::abs(wheel.m_Proxy->scale.y), 1e-6f);
        const btVector3 slide = drive.isGrounded ? chassis.At(drive.arm) - drive.groundVelocity : btVector3(0, 0, 0);
        if (drive.isGrounded && drive.holds)
            wheel.m_Crept += Vector2{slide.dot(drive.sideways), slide.dot(drive.forward)} * delta;
        else
            wheel.m_Crept = {};
        if (!drive.isLocked) wheel.m_Crept.y = 0;
        if (!drive.isGrounded) continue;
        wheel.m_Contact.force = drive.load;
        wheel.m_Contact.forwardSlip = drive.slipForward;
        wheel.m_Contact.sidewaysSlip = drive.slipSideways;
        if (!drive.ground || drive.ground->getInvMass() <= 0) continue;
        if (!drive.ground->isActive() && chassis.velocity.length2() > 0.05f) drive.ground->activate();
        if (drive.ground->isActive()) { // two that rest on each other fall asleep one after the other
            drive.ground->applyImpulse(-drive.pushed,
                                       ToBullet(wheel.m_Contact.point) - drive.ground->getWorldTransform().getOrigin());
        }
    }
}

}
