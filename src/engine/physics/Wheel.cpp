#include "engine/physics/Wheel.h"
#include "engine/core/Describe.h"
#include "engine/physics/World.h"

ENGINE_DESCRIBE(engine::FrictionCurve) {
    type.Field("extremumSlip", &FrictionCurve::extremumSlip);
    type.Field("extremumValue", &FrictionCurve::extremumValue);
    type.Field("asymptoteSlip", &FrictionCurve::asymptoteSlip);
    type.Field("asymptoteValue", &FrictionCurve::asymptoteValue);
    type.Field("stiffness", &FrictionCurve::stiffness);
}
ENGINE_DESCRIBE(engine::Suspension) {
    type.Field("spring", &Suspension::spring);
    type.Field("damper", &Suspension::damper);
    type.Field("target", &Suspension::target);
}
ENGINE_DESCRIBE(engine::Wheel) {
    type.Field("m_Radius", &Wheel::m_Radius);
    type.Field("m_Travel", &Wheel::m_Travel);
    type.Field("m_Suspension", &Wheel::m_Suspension);
    type.Field("m_Mass", &Wheel::m_Mass);
    type.Field("m_SpinDamping", &Wheel::m_SpinDamping);
    type.Field("m_ForwardFriction", &Wheel::m_ForwardFriction);
    type.Field("m_SidewaysFriction", &Wheel::m_SidewaysFriction);
}

namespace engine {

float FrictionCurve::At(float slip) const {
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    slip = std::abs(slip);
    if (slip < extremumSlip) {
        const float t = slip / extremumSlip;
        return stiffness * extremumValue * t * (2 - t);   // steep at first, level at the top
    }
    const float fall = std::max(asymptoteSlip - extremumSlip, 1e-4f);
    return stiffness * Lerp(extremumValue, asymptoteValue, smooth(Clamp01((slip - extremumSlip) / fall)));
}

void Wheel::SetRadius(float radius) {
    if (std::exchange(m_Radius, radius) != radius) ShapeChanged();
}

void Wheel::WakeBody() const {
    if (m_Piece && m_Piece->solid) m_Piece->solid->rigid.activate();
}

void Wheel::SetMotorTorque(float torque) {
    m_MotorTorque = torque;
    if (torque != 0) WakeBody();
}

void Wheel::SetBrakeTorque(float torque) {
    if (torque < m_BrakeTorque) WakeBody();   // a released brake may let it roll
    m_BrakeTorque = torque;
}

void Wheel::SetSteerAngle(float degrees) {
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
    rotation = object.Rotation() * Quaternion::AngleAxis(m_SteerAngle, Vector3::Up) * Quaternion::AngleAxis(m_Angle, Vector3::Right);
}

namespace {

constexpr int Parts = 8;                 ///< a step is solved in as many pieces: stiff springs and light wheels stay calm
constexpr float Crawling = 0.5f;         ///< metres per second below which a tyre simply holds
constexpr float Rolling = 3;             ///< above which its curves alone decide

}

/// One wheel while a step is solved.
struct WheelDrive {
    Wheel& wheel;
    btVector3 arm, normal, forward, sideways;   ///< from the centre of mass to the ground; directions along the ground
    btVector3 groundVelocity, pushed{0, 0, 0};  ///< impulse on the body in this step
    btRigidBody* ground;
    float radius, travel, pushedIn, share;      ///< share: kg of the body that rest on this wheel
    float load = 0, slipForward = 0, slipSideways = 0;
    bool isGrounded = false;

    void Find(const Solid& solid);
    void Solve(btVector3& velocity, btVector3& turning, const btRigidBody& rigid, float gravity, float time);
    /// How the body's mass rests on its wheels: the plane of loads that carries it without tipping.
    static void ShareMass(const Solid& solid, std::vector<WheelDrive>& drives);
};

void WheelDrive::Find(const Solid& solid) {
    const Piece& piece = *wheel.m_Piece;
    const btTransform place = solid.Place() * piece.local;
    const btVector3 up = place.getBasis().getColumn(1);
    const float scale = std::abs(piece.scale.y);
    radius = std::max(wheel.m_Radius * scale, 1e-3f);
    travel = std::max(wheel.m_Travel * scale, 0.0f);
    // From above the wheel: what it has sunk into is found too.
    Filter filter{.layers = LayerMask{Layers::TouchedBy(piece.layer)}, .hitsTriggers = false, .without = solid.body.Sceneling()};
    const RayHit hit = Physics::CastRay(FromBullet(place.getOrigin() + up * radius), FromBullet(-up), 2 * radius + travel, filter);
    wheel.m_Contact = {};
    isGrounded = bool(hit) && Dot(hit.normal, FromBullet(up)) > 0.1f;
    if (!isGrounded) {
        pushedIn = 0;
        return;
    }
    pushedIn = radius * 2 + travel - hit.distance;
    normal = ToBullet(hit.normal);
    const btVector3 ahead = (place.getBasis() * btMatrix3x3(btQuaternion({0, 1, 0}, wheel.m_SteerAngle * ToRadians))).getColumn(2);
    forward = (ahead - normal * ahead.dot(normal)).normalized();
    sideways = normal.cross(forward);
    const btVector3 point = ToBullet(hit.point);
    arm = point - solid.rigid.getWorldTransform().getOrigin();
    ground = nullptr;
    groundVelocity.setZero();
    if (hit.body) {
        groundVelocity = ToBullet(hit.body->VelocityAt(hit.point));
        ground = World::RigidOf(*hit.body);
    }
    wheel.m_Contact = {hit.collider, hit.point, hit.normal, FromBullet(forward), FromBullet(sideways)};
}

void WheelDrive::Solve(btVector3& velocity, btVector3& turning, const btRigidBody& rigid, float gravity, float time) {
    const btMatrix3x3& inverseInertia = rigid.getInvInertiaTensorWorld();
    const float inertia = std::max(0.5f * wheel.m_Mass * radius * radius, 1e-4f), lever = radius * radius / inertia;
    const auto push = [&](const btVector3& impulse) {
        velocity += impulse * rigid.getInvMass() * rigid.getLinearFactor();
        turning += inverseInertia * arm.cross(impulse);
        pushed += impulse;
    };
    const auto give = [&](const btVector3& direction) {   // speed gained by a push of 1
        return rigid.getInvMass() + direction.dot((inverseInertia * arm.cross(direction)).cross(arm));
    };

    float& spin = wheel.m_Spin;
    const float motor = wheel.m_MotorTorque * time, brake = std::max(wheel.m_BrakeTorque, 0.0f) * time;
    spin /= 1 + std::max(wheel.m_SpinDamping, 0.0f) * time;
    const auto turnFreely = [&](float from) {
        const float driven = from + motor / inertia, most = brake / inertia;
        return std::abs(driven) <= most ? 0 : driven - std::copysign(most, driven);
    };
    if (!isGrounded) {
        spin = turnFreely(spin);
        return;
    }

    // The spring carries its share at the target and nothing when the wheel hangs down. At its end stands a hard stop.
    const Suspension& suspension = wheel.m_Suspension;
    const float rest = std::max(travel * Clamp01(suspension.target), 1e-3f), weight = share * gravity;
    float spring = pushedIn < rest ? std::max(suspension.spring, weight / rest) : suspension.spring, damper = suspension.damper;
    float force = weight + spring * (pushedIn - rest);
    const float upGive = give(normal);
    if (pushedIn > travel) {
        const float stop = 0.05f / (upGive * time * time);
        force += stop * (pushedIn - travel);
        spring += stop;
        damper += 0.5f / (upGive * time);
    }
    btVector3 slide = velocity + turning.cross(arm) - groundVelocity;
    const float softness = time * (spring * time + damper);
    const float lift = std::max(0.0f, (force * time - softness * slide.dot(normal)) / (1 + softness * upGive));
    push(normal * lift);
    load = lift / time;
    slide = velocity + turning.cross(arm) - groundVelocity;
    pushedIn -= slide.dot(normal) * time;

    // The tyre: how far it slips decides how hard it holds, both ways together, so a spinning or locked wheel drifts.
    const float ahead = slide.dot(forward), aside = slide.dot(sideways);
    const FrictionCurve &along = wheel.m_ForwardFriction, &across = wheel.m_SidewaysFriction;
    const float pace = std::max({std::abs(ahead), std::abs(spin * radius), 0.5f});
    const float slipAlong = slipForward / std::max(along.extremumSlip, 1e-3f), slipAcross = slipSideways / std::max(across.extremumSlip, 1e-3f);
    const float slip = std::max(std::sqrt(slipAlong * slipAlong + slipAcross * slipAcross), 0.02f);
    const float holds = Clamp01((std::max({std::abs(ahead), std::abs(aside), std::abs(spin * radius)}) - Crawling) / (Rolling - Crawling));
    // Newton seconds for each metre per second of slipping, at this slip
    const float gripAlong = lift * along.At(slip * along.extremumSlip) / (slip * std::max(along.extremumSlip, 1e-3f) * pace);
    const float gripAcross = lift * across.At(slip * across.extremumSlip) / (slip * std::max(across.extremumSlip, 1e-3f) * std::max(std::abs(ahead), 0.5f));
    const float softAlong = gripAlong > 0 ? holds / gripAlong : 1e9f, softAcross = gripAcross > 0 ? holds / gripAcross : 1e9f;
    const float mostAlong = lift * along.stiffness * std::max(along.extremumValue, along.asymptoteValue);
    const float mostAcross = lift * across.stiffness * std::max(across.extremumValue, across.asymptoteValue);

    const float giveAlong = give(forward);
    float pull = std::clamp(-ahead / (giveAlong + softAlong), -mostAlong, mostAlong);   // with the wheel locked
    const float toLock = inertia * spin + motor - pull * radius;
    const bool isLocked = brake > 0 && std::abs(toLock) <= brake;
    float free = 0;
    if (!isLocked) {
        free = turnFreely(spin);
        pull = std::clamp((free * radius - ahead) / (giveAlong + lever + softAlong), -mostAlong, mostAlong);
    }
    float hold = std::clamp(-aside / (give(sideways) + softAcross), -mostAcross, mostAcross);
    const float used = std::hypot(mostAlong > 0 ? pull / mostAlong : 0, mostAcross > 0 ? hold / mostAcross : 0);
    if (used > 1) pull /= used, hold /= used;
    push(forward * pull + sideways * hold);
    spin = isLocked ? 0 : free - pull * radius / inertia;

    slide = velocity + turning.cross(arm) - groundVelocity;
    const float rolled = spin * radius, now = slide.dot(forward);
    slipForward = (rolled - now) / std::max({std::abs(now), std::abs(rolled), 0.5f});
    slipSideways = slide.dot(sideways) / std::max(std::abs(now), 0.5f);
}

void WheelDrive::ShareMass(const Solid& solid, std::vector<WheelDrive>& drives) {
    btVector3 row[3] = {{0, 0, 0}, {0, 0, 0}, {0, 0, 0}};
    const auto place = [&](const WheelDrive& drive) {
        const btVector3 at = drive.wheel.m_Piece->local.getOrigin() - solid.center;
        return btVector3(1, at.x(), at.z());
    };
    for (const WheelDrive& drive : drives) {
        const btVector3 p = place(drive);
        for (int i = 0; i < 3; ++i) row[i] += p * p[i];
    }
    for (int i = 0; i < 3; ++i) row[i][i] += 1e-3f;   // wheels in one line carry it too
    const btVector3 plane = btMatrix3x3(row[0], row[1], row[2]).inverse() * btVector3(1, 0, 0);
    const float mass = 1 / solid.rigid.getInvMass();
    for (WheelDrive& drive : drives) drive.share = std::max(mass * plane.dot(place(drive)), 0.05f * mass / drives.size());
}

void World::DriveWheels(Solid& solid, float delta) {
    btRigidBody& rigid = solid.rigid;
    if (rigid.getInvMass() <= 0) return;
    static std::vector<WheelDrive> drives;
    drives.clear();
    for (Wheel* wheel : solid.wheels) {
        WheelDrive& drive = drives.emplace_back(WheelDrive{*wheel});
        drive.slipForward = wheel->m_Contact.forwardSlip;
        drive.slipSideways = wheel->m_Contact.sidewaysSlip;
        drive.Find(solid);
    }
    WheelDrive::ShareMass(solid, drives);

    // What else pulls at the body in this step is spread over the pieces, so that wheels can hold against it exactly.
    const btVector3 pulled = rigid.getTotalForce() * rigid.getInvMass() + rigid.getGravity() * rigid.getLinearFactor();
    const btVector3 twisted = rigid.getInvInertiaTensorWorld() * rigid.getTotalTorque();
    btVector3 velocity = rigid.getLinearVelocity(), turning = rigid.getAngularVelocity();
    const float time = delta / Parts, gravity = rigid.getGravity().length();
    for (int part = 0; part < Parts; ++part) {
        velocity += pulled * time;
        turning += twisted * time;
        for (size_t i = 0; i < drives.size(); ++i)   // back and forth, so that no side has the last word
            drives[part % 2 ? drives.size() - 1 - i : i].Solve(velocity, turning, rigid, gravity, time);
    }
    rigid.setLinearVelocity(velocity - pulled * delta);
    rigid.setAngularVelocity(turning - twisted * delta);

    for (WheelDrive& drive : drives) {
        Wheel& wheel = drive.wheel;
        wheel.m_Angle = std::fmod(wheel.m_Angle + wheel.m_Spin * delta * ToDegrees, 360.0f);
        wheel.m_PushedIn = std::clamp(drive.pushedIn, 0.0f, drive.travel) / std::max(std::abs(wheel.m_Piece->scale.y), 1e-6f);
        if (!drive.isGrounded) continue;
        wheel.m_Contact.force = drive.load;
        wheel.m_Contact.forwardSlip = drive.slipForward;
        wheel.m_Contact.sidewaysSlip = drive.slipSideways;
        if (drive.ground && drive.ground->getInvMass() > 0) {
            drive.ground->activate();
            drive.ground->applyImpulse(-drive.pushed, ToBullet(wheel.m_Contact.point) - drive.ground->getWorldTransform().getOrigin());
        }
    }
}

}
