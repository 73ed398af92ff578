#include "world/player/camera/ThirdPersonCamera.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "world/player/camera/VistorInputSource.h"

ENGINE_DESCRIBE(App::CameraMotor) {
    ENGINE_FIELD(Name);
    ENGINE_FIELD(Distance);
    ENGINE_FIELD(MaxDistance);
    ENGINE_FIELD(Offset);
    ENGINE_FIELD(Height);
    ENGINE_FIELD(MinPitch);
    ENGINE_FIELD(MaxPitch);
    ENGINE_FIELD(YawSpeed);
    ENGINE_FIELD(IsBehind);
    ENGINE_FIELD(Duration);
    ENGINE_FIELD(Next);
}
ENGINE_DESCRIBE(App::ThirdPersonCamera) {
    type.Field("motors", &ThirdPersonCamera::m_Motors);
    ENGINE_FIELD(MinCollisionDistance);
    ENGINE_FIELD(collisionLayers);
    type.Order(engine::Hook::LateFrame, 200); // after the anchor, and after all poses of bodies
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

constexpr float ProbeRadius = 0.2f;      ///< metres; keeps the near corners of the picture out of walls
constexpr float MotorChangeTime = 0.15f; ///< seconds for most of the way from one motor's picture to another's
constexpr float SurfaceGap = 0.3f;       ///< metres
constexpr float PassingWidth = 1.2f;     ///< metres
constexpr float SideAngle = 24;          ///< degrees to each side that it looks ahead
constexpr float LookAheadTime = 0.2f;    ///< seconds
constexpr float FallAheadTime = 0.6f;    ///< the same for one who falls
constexpr float FallAcceleration = 20;   ///< metres a second, each second
constexpr float SqueezedRise = 0.45f;    ///< metres
constexpr float TeleportDistance = 5;    ///< metres within a frame that nobody moves

/// The part of the way that something covers within `deltaTime` that gets nearer by this rate a second.
static float Share(float rate, float deltaTime) { return 1 - std::exp(-rate * deltaTime); }

void CameraMotor::SetTargetYawPitch(float yaw, float pitch, float speed, bool untilThere) {
    TargetYaw = yaw;
    TargetPitch = pitch;
    TargetSpeed = speed;
    IsUntilThere = untilThere;
    HasTarget = true;
}

void ThirdPersonCamera::OnObjectCreated() {
    m_Input = FindComponent<VistorInputSource>();
    if (!m_ActiveMotor && !m_Motors.IsEmpty()) m_ActiveMotor = m_Motors[0].get();
}

void ThirdPersonCamera::OnObjectEnabled() {
    m_IsPlaced = false;
    m_IsTakingOver = true;
}

Ref<CameraMotor> ThirdPersonCamera::GetMotor(std::string_view name) const {
    for (const auto& motor : m_Motors)
        if (motor->Name == name) return motor.get();
    return {};
}

void ThirdPersonCamera::ActivateMotor(const Ref<CameraMotor>& motor) {
    if (!motor || motor == m_ActiveMotor) return;
    m_ActiveMotor = motor;
    m_SinceMotor = 0;
}

Vector3 ThirdPersonCamera::Aside() const { return Quaternion::Euler(0, m_Yaw, 0) * m_Offset + Vector3::Up * m_Rise; }
Vector3 ThirdPersonCamera::AnchorPosition() const { return m_At + Aside() * m_Reach; }

void ThirdPersonCamera::OnPhysicsStep(float) {
    if (IsFixedUpdate && Anchor && m_IsPlaced) Sceneling()->SetPosition(m_Eye + Anchor->Position() - m_Anchor);
}

void ThirdPersonCamera::OnLateFrame(float deltaTime) {
    if (!Anchor || !m_ActiveMotor) return;
    m_SinceMotor += deltaTime;
    if (m_ActiveMotor->Duration > 0 && m_SinceMotor >= m_ActiveMotor->Duration)
        ActivateMotor(GetMotor(m_ActiveMotor->Next));
    TakeRotation();
    Turn(deltaTime);
    Follow(deltaTime);
    KeepClear(deltaTime);
    Place(deltaTime);
    m_IsPlaced = true;
}

/// Aim assistance, shops and arenas turn the object themselves.
void ThirdPersonCamera::TakeRotation() {
    const Quaternion now = Sceneling()->Rotation();
    if (now.x == m_Shown.x && now.y == m_Shown.y && now.z == m_Shown.z && now.w == m_Shown.w)
        return; // also the slightest turn counts
    const Vector3 angles = now.EulerAngles();
    m_Yaw = angles.y;
    m_Pitch = engine::DeltaAngle(0, angles.x);
    m_YawVelocity = m_PitchVelocity = 0;
}

void ThirdPersonCamera::Turn(float deltaTime) {
    CameraMotor& motor = *m_ActiveMotor;
    if (m_Input && m_Input->IsEnabled) m_Wish += engine::Vector2(m_Input->ViewX(), m_Input->ViewY()) * motor.YawSpeed;
    // Fingers and mice report in jumps: most of one is shown at once, the rest within the next frames.
    const engine::Vector2 turn = m_Wish * Share(40, deltaTime);
    m_Wish -= turn;
    m_Yaw += turn.x;
    const float wished = m_Pitch - turn.y, allowed = engine::Clamp(wished, motor.MinPitch, motor.MaxPitch);
    // The limits of another motor are reached gently.
    const bool isInside = m_Pitch >= motor.MinPitch - 0.01f && m_Pitch <= motor.MaxPitch + 0.01f;
    m_Pitch = isInside
                  ? allowed
                  : engine::Lerp(m_Pitch, engine::Clamp(m_Pitch, motor.MinPitch, motor.MaxPitch), Share(8, deltaTime));

    if (!motor.HasTarget && !motor.IsBehind) return;
    const float yaw = Anchor->EulerAngles().y + motor.TargetYaw;
    const float speed = motor.HasTarget ? motor.TargetSpeed : 1e6f;
    const float time =
        motor.HasTarget ? 0.15f : engine::Lerp(0.8f, 0.3f, m_SinceMotor / 1.5f); // it takes over without a jerk
    m_Yaw = engine::SmoothDampAngle(m_Yaw, yaw, m_YawVelocity, time, deltaTime, speed);
    m_Pitch = engine::SmoothDamp(m_Pitch, motor.TargetPitch, m_PitchVelocity, time * 2, deltaTime, speed);
    if (motor.HasTarget && motor.IsUntilThere && std::abs(engine::DeltaAngle(m_Yaw, yaw)) < 0.5f &&
        std::abs(m_Pitch - motor.TargetPitch) < 0.5f)
        motor.ClearTargetYawPitch();
}

void ThirdPersonCamera::Follow(float deltaTime) {
    const Vector3 anchor = Anchor->Position(), moved = anchor - std::exchange(m_Anchor, anchor);
    const float distance = std::min(m_ActiveMotor->Distance, m_ActiveMotor->MaxDistance);
    const Vector3 offset = m_ActiveMotor->Offset + Vector3::Up * m_ActiveMotor->Height;
    if (!m_IsPlaced || (anchor - m_At).Length() > TeleportDistance) {
        m_At = anchor;
        m_Speed = {};
        m_Offset = offset;
        m_Wanted = m_Away = distance;
        return;
    }
    if (deltaTime <= 0) return;
    // It goes along with the anchor's speed and makes up for the rest: kerbs, stairs and the rhythm of steps disappear,
    // and still neither a sprint nor a fall leaves the picture.
    // A step to another anchor is no speed. It lasts one frame, and a sudden stop is never one.
    const bool isJump = !m_WasJump && moved.Length() > m_Speed.Length() * deltaTime + 0.6f;
    m_WasJump = isJump;
    const auto follow = [&](float& at, float& speed, float to, float by, float rate) {
        const float now = by / deltaTime;
        // It brakes the harder, the faster it was: whoever lands from high up must not see the ground from below.
        if (!isJump)
            speed = engine::Lerp(speed, now,
                                 Share(std::abs(now) < std::abs(speed) ? 30 + 2 * std::abs(speed) : 10, deltaTime));
        at += speed * deltaTime;
        at = engine::Lerp(at, to, Share(rate, deltaTime));
    };
    follow(m_At.x, m_Speed.x, anchor.x, moved.x, 15);
    follow(m_At.y, m_Speed.y, anchor.y, moved.y, 8);
    follow(m_At.z, m_Speed.z, anchor.z, moved.z, 15);
    m_Offset = engine::SmoothDamp(m_Offset, offset, m_OffsetVelocity, MotorChangeTime, deltaTime);
    m_Wanted = engine::SmoothDamp(m_Wanted, distance, m_WantedVelocity, MotorChangeTime, deltaTime);
}

/// What comes from the side, a corner say, is made way for before it is there; all the more what the view turns to.
void ThirdPersonCamera::KeepClear(float deltaTime) {
    const Vector3 aside = Aside();
    const float length = aside.Length();
    m_Reach = length > 0.01f ? Room(m_At, aside / length, length) / length : 1;
    const auto roomAt = [&](float yaw) {
        return Room(AnchorPosition(), Quaternion::Euler(m_Pitch, m_Yaw + yaw, 0) * Vector3::Back, m_Wanted);
    };
    const float least = std::min(MinCollisionDistance, m_Wanted), room = std::max(roomAt(0), least);
    const float soon = std::max(engine::Lerp(std::min(roomAt(-SideAngle), roomAt(SideAngle)), m_Wanted, 0.65f), least);
    const float turning = deltaTime > 0 ? engine::DeltaAngle(std::exchange(m_LastYaw, m_Yaw), m_Yaw) / deltaTime : 0;
    const float next = std::max(roomAt(engine::Clamp(turning * LookAheadTime, -45, 45)), least);
    const float wanted = std::min({room, soon, next, std::max(RoomBelow(), least)});
    m_Away = engine::SmoothDamp(m_Away, wanted, m_AwayVelocity, wanted < m_Away ? 0.07f : 0.35f, deltaTime);
    // An edge that rises between them hides him for a moment, which nobody notices; the inside of a house would be
    // seen.
    const auto isInside = [&] {
        return !engine::Physics::IsSphereFree(AnchorPosition() +
                                                  Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back * m_Away,
                                              ProbeRadius, {.layers = collisionLayers, .hitsTriggers = false});
    };
    if (m_Away > room && (m_Speed.y > -0.3f || isInside())) {
        m_Away = room;
        m_AwayVelocity = std::min(m_AwayVelocity, 0.0f);
    }
    // With a wall at its back it looks over his head.
    m_Rise =
        engine::Lerp(m_Rise, SqueezedRise * engine::Clamp01((1.6f - m_Away) / 1.2f) * engine::Clamp01(m_Wanted - 1),
                     Share(8, deltaTime));
}

/// Whoever falls past the edge of a roof takes it along, into the house: that is seen before he is there.
float ThirdPersonCamera::RoomBelow() const {
    if (m_Speed.y > -0.3f) return m_Wanted;
    const auto fall = [&](float time) { return m_Speed * time + Vector3::Down * (FallAcceleration / 2 * time * time); };
    const Vector3 way = fall(FallAheadTime);
    const float free = Room(m_At, way.Unit(), way.Length()) / way.Length();
    const auto roomIn = [&](float time) {
        return Room(AnchorPosition() + fall(time), Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back, m_Wanted);
    };
    float room = m_Wanted, clear = 0;
    for (const float part : {0.25f, 0.4f, 0.55f, 0.7f, 0.85f, 1.0f}) {
        const float time = FallAheadTime * part * free, there = roomIn(time);
        // Whoever leaps off is nearest to the house right below its edge, which is passed between two looks.
        if (room == m_Wanted && there < m_Wanted)
            for (float step = (time - clear) / 2, at = time - step; step > 0.005f; step /= 2) {
                const float here = roomIn(at);
                room = std::min(room, here);
                at += here < m_Wanted ? -step / 2 : step / 2;
            }
        room = std::min(room, there);
        clear = time;
    }
    return room;
}

/// Lamps, trunks and whatever drives by are out of the way again before it would have helped to dodge them.
static bool IsPassing(const engine::RayHit& hit) {
    if (hit.body && !hit.body->IsKinematic() && hit.body->Velocity().Length() > 1) return true;
    const Vector3 size = hit.collider->WorldBounds().Size();
    return std::max(size.x, size.z) < PassingWidth;
}

float ThirdPersonCamera::Room(Vector3 from, Vector3 direction, float distance) const {
    std::array<engine::RayHit, 16> hits;
    const int count = engine::Physics::CastSphere(hits, from, ProbeRadius, direction, distance,
                                                  {.layers = collisionLayers, .hitsTriggers = false});
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) {
        const bool isBehind =
            hit.distance == 0 && Dot(hit.point - from, direction) <= 0; // the ground under one who lies
        if (!isBehind && !IsPassing(hit) && !IgnoredTransforms.Contains(hit.collider->Sceneling())) return hit.distance;
    }
    return distance;
}

/// Half under water nobody sees anything: it is above or below the surface, and quickly through it.
float ThirdPersonCamera::OffSurface(Vector3 place) const {
    const engine::RayHit surface = engine::Physics::CastRay(
        place + Vector3::Up * SurfaceGap, Vector3::Down, 2 * SurfaceGap, {.layers = LayerMasks::Of({Layers::Water})});
    if (!surface) return 0;
    const float height = place.y - surface.point.y;
    return (height > 0 ? SurfaceGap : -SurfaceGap) - height;
}

void ThirdPersonCamera::Place(float deltaTime) {
    const Quaternion view = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    Vector3 place = AnchorPosition() + view * Vector3::Back * m_Away;
    m_Lift = engine::Lerp(m_Lift, OffSurface(place), Share(12, deltaTime));
    place.y += m_Lift;
    if (std::exchange(m_IsTakingOver, false)) {
        m_Left = Sceneling()->Position() - place;
        if (m_Left.Length() > 2 * TeleportDistance) m_Left = {};
    }
    m_Left *= 1 - Share(7, deltaTime);
    m_Eye = place + m_Left;
    Sceneling()->SetPose(m_Eye, view);
    m_Shown = Sceneling()->Rotation();
}

}
