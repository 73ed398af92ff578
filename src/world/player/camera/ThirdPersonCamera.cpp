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

constexpr float MotorChangeTime = 0.15f; ///< seconds to blend most of the way from one motor to another
constexpr float WaterGap = 0.3f;         ///< metres
constexpr float DiveDepth = 0.9f;        ///< metres of the anchor below the surface, more than a swimmer has
constexpr float DeepestDive = 40;        ///< metres
constexpr float SideAngle = 24;          ///< degrees to each side that are probed
constexpr float LookAheadTime = 0.2f;    ///< seconds
constexpr float FallAheadTime = 0.6f;    ///< the same while the anchor falls
constexpr float FallAcceleration = 20;   ///< metres a second, each second
constexpr float ObstructedRise = 0.45f;  ///< metres
constexpr float TeleportDistance = 5;    ///< metres within a frame that nobody moves
constexpr float ClosestInWall = 2.4f;    ///< metres from which he is seen whole

/// Interpolation factor of exponential damping at this rate a second.
static float Damping(float rate, float deltaTime) { return 1 - std::exp(-rate * deltaTime); }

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

void ThirdPersonCamera::ShowNow() {
    OnLateFrame(0);
    OnObjectEnabled(); // the anchor may still move, and is found anew
}

void ThirdPersonCamera::OnObjectDisabled() {
    if (Camera) Camera->SetClipPlane({});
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

Vector3 ThirdPersonCamera::WorldOffset() const {
    const Vector3 offset{m_Offset.x * m_SideScale, m_Offset.y, m_Offset.z};
    return Quaternion::Euler(0, m_Yaw, 0) * offset + Vector3::Up * m_HeightOffset + m_Aside;
}
Vector3 ThirdPersonCamera::AnchorPosition() const { return m_SmoothedAnchor + WorldOffset() * m_OffsetScale; }

float ThirdPersonCamera::RoomAt(float yaw, float pitch) const {
    const Vector3 above = m_SmoothedAnchor + Vector3::Up * WorldOffset().y * m_OffsetScale;
    return FreeDistance(above, Quaternion::Euler(pitch, yaw, 0) * Vector3::Back, m_TargetDistance);
}

void ThirdPersonCamera::OnPhysicsStep(float) {
    if (IsFixedUpdate && Anchor && m_IsPlaced)
        Sceneling()->SetPosition(m_EyePosition + Anchor->Position() - m_LastAnchor);
}

void ThirdPersonCamera::OnLateFrame(float deltaTime) {
    if (!Anchor || !m_ActiveMotor) return;
    m_SinceMotor += deltaTime;
    if (m_ActiveMotor->Duration > 0 && m_SinceMotor >= m_ActiveMotor->Duration)
        ActivateMotor(GetMotor(m_ActiveMotor->Next));
    AdoptRotation();
    UpdateRotation(deltaTime);
    const Vector3 lastEye = EyeOffset();
    FollowAnchor(deltaTime);
    AvoidObstacles(deltaTime);
    if (m_IsPlaced && m_Framing.aimDistance > 0) KeepAim(lastEye);
    ApplyPose(deltaTime);
    ClipObstacle();
    m_IsPlaced = true;
}

/// Aim assistance, shops and arenas turn the object themselves.
void ThirdPersonCamera::AdoptRotation() {
    const Quaternion now = Sceneling()->Rotation();
    if (now.x == m_LastRotation.x && now.y == m_LastRotation.y && now.z == m_LastRotation.z &&
        now.w == m_LastRotation.w)
        return; // also the slightest turn counts
    const Vector3 angles = now.EulerAngles();
    m_Yaw = angles.y;
    m_Pitch = engine::DeltaAngle(0, angles.x);
    m_YawVelocity = m_PitchVelocity = 0;
}

void ThirdPersonCamera::UpdateRotation(float deltaTime) {
    CameraMotor& motor = *m_ActiveMotor;
    if (m_Input && m_Input->IsEnabled)
        m_PendingRotation += engine::Vector2(m_Input->ViewX(), m_Input->ViewY()) * motor.YawSpeed;
    // Fingers and mice report in jumps: most of one is shown at once, the rest within the next frames.
    const engine::Vector2 turn = m_PendingRotation * Damping(40, deltaTime);
    m_PendingRotation -= turn;
    m_Yaw += turn.x;
    const bool isKept = m_Framing.keepsPitch && motor.IsBehind && !motor.HasTarget;
    const float least = std::max(motor.MinPitch, m_Framing.leastPitch), wished = m_Pitch - turn.y,
                allowed = engine::Clamp(wished, least, motor.MaxPitch);
    // The limits of another motor are reached gently.
    const bool isInside = m_Pitch >= least - 0.01f && m_Pitch <= motor.MaxPitch + 0.01f;
    if (!isKept)
        m_Pitch = isInside
                      ? allowed
                      : engine::Lerp(m_Pitch, engine::Clamp(m_Pitch, least, motor.MaxPitch), Damping(8, deltaTime));

    if (!motor.HasTarget && !motor.IsBehind) return;
    const float yaw = Anchor->EulerAngles().y + motor.TargetYaw;
    const float speed = motor.HasTarget ? motor.TargetSpeed : 1e6f;
    // It takes over without a jerk.
    const float time = motor.HasTarget ? 0.15f : engine::Lerp(0.8f, 0.3f, m_SinceMotor / 1.5f);
    m_Yaw = engine::SmoothDampAngle(m_Yaw, yaw, m_YawVelocity, time, deltaTime, speed);
    if (!isKept) m_Pitch = engine::SmoothDamp(m_Pitch, motor.TargetPitch, m_PitchVelocity, time * 2, deltaTime, speed);
    if (motor.HasTarget && motor.IsUntilThere && std::abs(engine::DeltaAngle(m_Yaw, yaw)) < 0.5f &&
        std::abs(m_Pitch - motor.TargetPitch) < 0.5f)
        motor.ClearTargetYawPitch();
}

/// Turning moves the eye too, so the view that meets the target is approached in a few steps.
void ThirdPersonCamera::KeepAim(Vector3 lastEye) {
    constexpr int Steps = 6;
    const Vector3 target =
        lastEye + Quaternion::Euler(m_Pitch - m_Framing.aimElevation + m_Framing.aimShift, m_Yaw, 0) *
                      Vector3::Forward * m_Framing.aimDistance;
    if (m_Framing.aimDistance < m_Distance + 1) return;
    for (int step = 0; step < Steps; ++step) {
        const Vector3 view = target - EyeOffset();
        m_Yaw = std::atan2(view.x, view.z) * engine::ToDegrees;
        m_Pitch = m_Framing.aimElevation - std::atan2(view.y, view.Flat().Length()) * engine::ToDegrees;
    }
}

Vector3 ThirdPersonCamera::EyeOffset() const {
    return WorldOffset() * m_OffsetScale + Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back * m_Distance;
}

void ThirdPersonCamera::FollowAnchor(float deltaTime) {
    const Vector3 anchor = Anchor->Position() - Vector3::Up * m_Framing.lower,
                  moved = anchor - std::exchange(m_LastAnchor, anchor);
    const float distance = std::min(m_ActiveMotor->Distance, m_ActiveMotor->MaxDistance) + m_Framing.farther;
    const Vector3 offset = m_ActiveMotor->Offset + Vector3{m_Framing.stepAside, m_ActiveMotor->Height, 0};
    if (!m_IsPlaced || (anchor - m_SmoothedAnchor).Length() > TeleportDistance) {
        m_SmoothedAnchor = anchor;
        m_AnchorVelocity = {};
        m_Offset = offset;
        m_TargetDistance = m_Distance = distance;
        return;
    }
    if (deltaTime <= 0) return;
    // Velocity matching plus damping: kerbs, stairs and the bobbing of steps disappear, and the anchor stays in view in
    // a sprint and in a fall. A teleport is no velocity: it lasts one frame, and a sudden stop never counts as one.
    const bool isTeleport = !m_WasTeleport && moved.Length() > m_AnchorVelocity.Length() * deltaTime + 0.6f;
    m_WasTeleport = isTeleport;
    const auto follow = [&](float& at, float& speed, float to, float by, float rate) {
        const float now = by / deltaTime;
        // Braking grows with speed, or a landing from high up would show the ground from below.
        if (!isTeleport)
            speed = engine::Lerp(speed, now,
                                 Damping(std::abs(now) < std::abs(speed) ? 30 + 2 * std::abs(speed) : 10, deltaTime));
        at += speed * deltaTime;
        at = engine::Lerp(at, to, Damping(rate, deltaTime));
    };
    const Vector3 last = m_SmoothedAnchor;
    follow(m_SmoothedAnchor.x, m_AnchorVelocity.x, anchor.x, moved.x, 15);
    follow(m_SmoothedAnchor.y, m_AnchorVelocity.y, anchor.y, moved.y, 8);
    follow(m_SmoothedAnchor.z, m_AnchorVelocity.z, anchor.z, moved.z, 15);
    m_SmoothedAnchor = BeforeWalls(last, m_SmoothedAnchor);
    m_Offset = engine::SmoothDamp(m_Offset, offset, m_OffsetVelocity, MotorChangeTime, deltaTime);
    m_TargetDistance =
        engine::SmoothDamp(m_TargetDistance, distance, m_TargetDistanceVelocity, MotorChangeTime, deltaTime);
}

static bool IsUpright(const engine::RayHit& wall) { return std::abs(wall.normal.y) < 0.5f; }

/// Such as a ramp's back: unlike a house's front it has no sills, and the ground before it stays in view.
static bool IsRamp(const engine::RayHit& wall) { return IsUpright(wall) && wall.object->Layer() == Layers::Ground; }

/// A crash presses a body into the wall that it meets, and from there one would see the house from within.
Vector3 ThirdPersonCamera::BeforeWalls(Vector3 from, Vector3 anchor) const {
    constexpr float Deepest = 0.6f, Gap = ProbeRadius + 0.05f; // metres
    const Vector3 way = anchor - from;
    const engine::RayHit wall = engine::Physics::CastRay(from, way.Unit(), way.Length(), Walls());
    if (!wall || wall.distance == 0 || IgnoredTransforms.Contains(wall.collider->Sceneling())) return anchor;
    const Vector3 before = anchor + wall.normal * (Gap - Dot(anchor - wall.point, wall.normal));
    return (before - anchor).Length() < Deepest ? before : anchor; // farther on it lies round a corner
}

/// The share of the offset to the side that keeps the anchor in the picture. Near to it the whole offset would take it
/// out at the edge, and beside the corner of a house the eye would stand round it.
float ThirdPersonCamera::SideInSight() const {
    constexpr float Enough = 0.1f, Shoulder = 0.45f, Gap = 0.05f; // metres
    const float side = std::abs(m_Offset.x);
    if (side < Enough) return 1;
    const Quaternion turn = Quaternion::Euler(0, m_Yaw, 0);
    const Vector3 right = turn * Vector3{m_Offset.x, 0, 0}, back = Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back;
    const Vector3 middle = m_SmoothedAnchor + WorldOffset() - right * m_SideScale - m_Aside;
    const float least =
        m_Framing.aimDistance > 0 ? std::min(Shoulder / side, 1.0f) : 0; // or he would hide what he aims at
    const float most = std::min(FreeDistance(middle, right / side, side) / side,
                                std::max(m_Distance / std::max(m_TargetDistance, 0.1f), least));
    for (const float share : {most, most / 2}) {
        const Vector3 pivot = middle + right * share;
        const engine::RayHit behind = FindObstacle(pivot, back, m_TargetDistance, Gap);
        const Vector3 toEye = pivot + back * (behind ? behind.distance : m_TargetDistance) - middle;
        if (!FindObstacle(middle, toEye.Unit(), toEye.Length(), Gap)) return share;
    }
    return 0;
}

/// Degrees: 0 looks along a wall with this normal, 90 straight away from it.
static float AwayFrom(Vector3 normal, Vector3 back) {
    return std::asin(engine::Clamp01(-Dot(back, normal))) * engine::ToDegrees;
}

/// The corner of a house or the edge of a roof that only touches the view does not hold it: it slides past.
Vector3 ThirdPersonCamera::AsideOfEdge(Vector3 pivot, Vector3 back) const {
    constexpr float Gap = 0.02f; // metres
    const engine::RayHit edge = FindObstacle(pivot, back, m_TargetDistance);
    return edge && !FindObstacle(pivot, back, m_TargetDistance, Gap)
               ? ProjectOnPlane(edge.normal, back).Unit() * (ProbeRadius + Gap)
               : Vector3();
}

static std::array<Vector3, 4> Corners(const engine::Camera& camera) {
    return {camera.ViewportRay({0, 0}).direction, camera.ViewportRay({0, 1}).direction,
            camera.ViewportRay({1, 0}).direction, camera.ViewportRay({1, 1}).direction};
}

/// Whether a wall behind the view comes into the picture: 0 when it lies well outside, also while he looks down from a
/// roof's edge.
static float InPicture(const engine::Camera& camera, Vector3 normal) {
    constexpr float Seen = 0.08f, Unseen = 0.3f; // of the corner nearest to the wall, away from it
    float least = 1;
    for (const Vector3 corner : Corners(camera)) least = std::min(least, Dot(corner.Unit(), normal));
    return engine::InverseLerp(Unseen, Seen, least);
}

/// Who flies along a tower and looks slightly away from it would have the view pressed to his back by it, or see its
/// front from within: the view stays beside it.
Vector3 ThirdPersonCamera::WantedAside() const {
    constexpr float Most = 1.2f, Gap = 0.15f; // metres
    const Vector3 back = Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back;
    const Vector3 pivot = m_SmoothedAnchor + WorldOffset() - m_Aside;
    if (!m_Framing.staysBesideWalls) return AsideOfEdge(pivot, back);
    const engine::RayHit wall = engine::Physics::CastRay(pivot, back, 2 * m_TargetDistance, Walls());
    if (!Camera || !wall || !IsUpright(wall)) return {};
    const float depth = (m_TargetDistance - wall.distance) * -Dot(back, wall.normal) + ProbeRadius + Gap;
    return wall.normal.Flat().Unit() * engine::Clamp(depth, 0, Most) * InPicture(*Camera, wall.normal);
}

/// Obstacles at the sides shorten the distance before they are in the way, most of all on the side that the view turns
/// to.
void ThirdPersonCamera::AvoidObstacles(float deltaTime) {
    m_SideScale = engine::Lerp(m_SideScale, SideInSight(), Damping(8, deltaTime));
    constexpr float Leap = 0.2f; // metres within a frame: the eye follows smoothly
    const Vector3 wantedAside = WantedAside(), asideBefore = m_Aside;
    m_Aside = engine::Lerp(m_Aside, wantedAside, Damping(wantedAside.Length() > m_Aside.Length() ? 120 : 8, deltaTime));
    if ((asideBefore - m_Aside).Length() > Leap) m_BlendOutOffset += asideBefore - m_Aside;
    const Vector3 offset = WorldOffset();
    const float length = offset.Length();
    // What it only touches there does not hold it on its way back.
    constexpr float Gap = 0.05f;                           // metres
    const bool isInHead = m_ActiveMotor->MaxDistance == 0; // between his feet and his eyes there is nothing else
    const float aside =
        length > 0.01f && !isInHead ? FreeDistance(m_SmoothedAnchor, offset / length, length + Gap) : length + Gap;
    const float scale = aside < length + Gap ? std::max(aside - Gap, 0.0f) / length : 1,
                scaleBefore = std::exchange(m_OffsetScale, scale);
    if (m_IsPlaced && m_Framing.aimDistance <= 0)
        m_BlendOutOffset += offset * (scaleBefore - scale); // it follows smoothly
    const auto freeAt = [&](float yaw) {
        return FreeDistanceOverEdge(AnchorPosition(), Quaternion::Euler(m_Pitch, m_Yaw + yaw, 0) * Vector3::Back);
    };
    const float nearest = std::min(MinCollisionDistance, m_TargetDistance), freeAhead = freeAt(0);
    const float least = std::max(nearest, DistanceInWall(freeAhead)), free = std::max(freeAhead, least);
    const float soon =
        m_Framing.staysBesideWalls // there it moves aside in time
            ? free
            : std::max(engine::Lerp(std::min(freeAt(-SideAngle), freeAt(SideAngle)), m_TargetDistance, 0.65f), least);
    const float turning = deltaTime > 0 ? engine::DeltaAngle(std::exchange(m_LastYaw, m_Yaw), m_Yaw) / deltaTime : 0;
    const float next =
        m_Framing.staysBesideWalls ? free : std::max(freeAt(engine::Clamp(turning * LookAheadTime, -45, 45)), least);
    const float wanted = std::min({free, soon, next, std::max(FreeDistanceInFall(), least)});
    m_Distance =
        engine::SmoothDamp(m_Distance, wanted, m_DistanceVelocity, wanted < m_Distance ? 0.07f : 0.35f, deltaTime);
    if (m_Distance < nearest) { // a wall has pushed it with some force
        m_Distance = nearest;
        m_DistanceVelocity = 0;
    }
    // An edge that hides the anchor for a moment is ignored, but not the inside of a house.
    const auto isInside = [&] {
        return !engine::Physics::IsSphereFree(
            AnchorPosition() + Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back * m_Distance, ProbeRadius, Walls());
    };
    const bool isInHouse = least > nearest; // which is not drawn: there is time to come nearer smoothly
    if (m_Distance > free && !isInHouse && (m_AnchorVelocity.y > -0.3f || isInside())) {
        m_Distance = free;
        m_DistanceVelocity = std::min(m_DistanceVelocity, 0.0f);
    }
    // Once the obstacle is gone it still has to return.
    const float missing = std::max(m_TargetDistance - m_Distance, 0.0f) + (1 - m_OffsetScale) * length;
    m_HeldBack = free < m_TargetDistance || m_OffsetScale < 1 ? missing : std::min(m_HeldBack, missing);
    m_HeightOffset = engine::Lerp(m_HeightOffset, std::max(WantedRise(), RiseOverEdge()), Damping(8, deltaTime));
}

/// Who looks along a wall also sees what lies behind its ends: a plane there turns until all of the view is beyond it.
static Vector3 TurnedToView(const engine::Camera& camera, Vector3 normal) {
    const std::array corners = Corners(camera);
    const auto isBeyond = [&](Vector3 plane) {
        return std::ranges::all_of(corners, [&](Vector3 corner) { return Dot(corner, plane) >= 0; });
    };
    Vector3 turned = normal;
    for (int step = 1; step <= 20 && !isBeyond(turned); ++step)
        turned = engine::Lerp(normal, camera.Sceneling()->Forward(), float(step) / 20).Unit();
    return turned;
}

/// In a house, or right before its wall, doors, sills and lamps stand between the camera and the hero. What belongs to
/// the wall is not drawn; he himself is whole, however close to it he stands.
void ThirdPersonCamera::ClipObstacle() {
    constexpr float Protrusion = 0.35f; // metres of sills before the wall
    if (!Camera) return;
    const Vector3 anchor = AnchorPosition(), toEye = m_EyePosition - anchor;
    std::array<engine::RayHit, 16> hits;
    const int count = engine::Physics::CastRay(hits, anchor, toEye.Unit(), toEye.Length() + Protrusion, Walls());
    const auto walls = std::span(hits).first(size_t(count));
    const auto wall = std::ranges::find_if(walls, [&](const engine::RayHit& hit) {
        return !IgnoredTransforms.Contains(hit.collider->Sceneling()) &&
               (IsUpright(hit) || hit.distance < toEye.Length());
    });
    if (wall == walls.end() || IsRamp(*wall)) return Camera->SetClipPlane({});
    const float distance = Dot(anchor - wall->point, wall->normal);
    Camera->SetClipPlane(engine::Camera::ClipPlane{anchor + wall->normal * (Protrusion - distance),
                                                   TurnedToView(*Camera, wall->normal)});
}

/// With a wall behind it, it looks over the anchor's head; the more so the farther down it looks.
float ThirdPersonCamera::WantedRise() const {
    constexpr float Gap = 0.15f, HighestInFall = 3; // metres, the former below a ceiling
    const float share = engine::Clamp01((1.6f - m_Distance) / 1.2f) * engine::Clamp01(m_TargetDistance - 1);
    if (share <= 0) return 0;
    // A vehicle that falls off a roof is seen from above, or its own roof would fill the picture.
    const float ofFall = m_Framing.shown ? engine::Clamp(-m_AnchorVelocity.y, 0, HighestInFall) : 0;
    const float most = ObstructedRise * (1 + engine::Clamp01(m_Pitch / 40)) + ofFall, height = m_Offset.y + most + Gap;
    const float room = FreeDistance(m_SmoothedAnchor, Vector3::Up, height) - m_Offset.y - Gap;
    return share * std::clamp(room, ObstructedRise, most);
}

/// Who flies between two houses, just below the edge of the one behind him, would fill the picture: the view looks over
/// that edge.
float ThirdPersonCamera::RiseOverEdge() const {
    constexpr float Close = 2, Enough = 2.6f, Spare = 0.4f; // metres
    constexpr float Falling = 5, Down = 30;                 // metres a second, degrees
    if (!m_Framing.looksOverEdges) return 0;
    const Vector3 back = Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back;
    const Vector3 anchor = m_SmoothedAnchor + WorldOffset() - Vector3::Up * m_HeightOffset;
    if (FreeDistance(anchor, back, m_TargetDistance) > Close) return 0;
    // Past whoever falls it comes too late: he would sink out of the picture, unless one looks down on him.
    const float share = m_AnchorVelocity.y < -Falling ? engine::Clamp01(m_Pitch / Down) : 1;
    for (const float rise : {0.4f, 0.8f, 1.2f, 1.6f, 2.0f}) {
        if (FreeDistance(anchor, Vector3::Up, rise + Spare) < rise + Spare) return 0;
        if (FreeDistance(anchor + Vector3::Up * rise, back, m_TargetDistance) > Enough) return share * (rise + Spare);
    }
    return 0;
}

/// Who looks up while he climbs on to a roof lies behind its edge for a moment. The eye stays below when it will see
/// him from there once he stands.
float ThirdPersonCamera::FreeDistanceOverEdge(Vector3 anchor, Vector3 back) const {
    constexpr float Standing = 1, Gap = 0.05f, Facing = -0.1f; // metres above the ground, beside the edge; towards him
    const engine::RayHit edge = FindObstacle(anchor, back, m_TargetDistance);
    if (!edge) return m_TargetDistance;
    const bool fallsAway = back.y < 0 && (edge.distance == 0 || Dot(edge.normal, back.Flat().Unit()) > Facing);
    const Vector3 rise = Vector3::Up * (edge.point.y + Standing - anchor.y), toEye = back * m_TargetDistance - rise;
    const bool isPassed = fallsAway && rise.y > 0 && !FindObstacle(anchor + rise, toEye.Unit(), toEye.Length(), Gap);
    return isPassed ? m_TargetDistance : edge.distance;
}

/// Past the edge of a roof a falling anchor would pull the camera into the house: probes the path of the fall.
float ThirdPersonCamera::FreeDistanceInFall() const {
    if (m_AnchorVelocity.y > -0.3f) return m_TargetDistance;
    const auto fall = [&](float time) {
        return m_AnchorVelocity * time + Vector3::Down * (FallAcceleration / 2 * time * time);
    };
    const Vector3 path = fall(FallAheadTime);
    // A vehicle lands on its wheels, far below the anchor: past a crest the road behind it is no wall.
    constexpr float Floor = 0.5f; // metres above them
    const Vector3 lowest = m_Framing.shown ? m_Framing.shown->Position() + Vector3::Up * Floor : m_SmoothedAnchor;
    const float fallFraction = FreeDistance(lowest, path.Unit(), path.Length()) / path.Length();
    const auto freeIn = [&](float time) {
        return FreeDistanceOverEdge(AnchorPosition() + fall(time),
                                    Quaternion::Euler(m_Pitch, m_Yaw, 0) * Vector3::Back);
    };
    float free = m_TargetDistance, clear = 0;
    for (const float part : {0.25f, 0.4f, 0.55f, 0.7f, 0.85f, 1.0f}) {
        const float time = FallAheadTime * part * fallFraction, there = freeIn(time);
        // A jumping anchor is closest to the house right below its edge, which lies between two probes.
        if (free == m_TargetDistance && there < m_TargetDistance)
            for (float step = (time - clear) / 2, at = time - step; step > 0.005f; step /= 2) {
                const float here = freeIn(at);
                free = std::min(free, here);
                at += here < m_TargetDistance ? -step / 2 : step / 2;
            }
        free = std::min(free, there);
        clear = time;
    }
    return free;
}

/// A pillar, or the end of a wall: one sees past it.
bool ThirdPersonCamera::IsPassedBeside(const engine::RayHit& wall, Vector3 anchor) const {
    constexpr float Beside = 2, Spare = 0.5f; // metres
    const Vector3 side = Cross(Vector3::Up, wall.normal).Unit() * Beside;
    const float reach = Dot(anchor - wall.point, wall.normal) + Spare;
    return std::ranges::any_of(std::array{side, -side}, [&](Vector3 aside) {
        return !engine::Physics::CastRay(anchor, aside.Unit(), Beside, Walls()) &&
               !engine::Physics::CastRay(anchor + aside, -wall.normal, reach, Walls());
    });
}

/// With his back to a house the hero would fill the picture, or vanish from it. The camera steps into the house, which
/// is left out up to him, unless something before it stands between them. Beyond the walls of rooms there is nothing to
/// see.
float ThirdPersonCamera::DistanceInWall(float free) const {
    constexpr float LowestEye = -0.6f, HighestEye = 1;          // metres from the anchor: between ground and ledge
    constexpr float Shoulder = 0.3f, Head = 0.5f, Knee = -0.5f; // metres from there
    constexpr float Before = 0.1f;                              // metres
    const Quaternion view = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    const Vector3 back = view * Vector3::Back, right = view * Vector3::Right, anchor = AnchorPosition();
    float room = std::min(m_TargetDistance, ClosestInWall);
    if (back.y != 0) room = std::min(room, (back.y < 0 ? LowestEye : HighestEye) / back.y);
    if (!m_Framing.stepsIntoHouses || free >= room) return 0;
    const engine::Filter filter = Walls();
    engine::RayHit wall = engine::Physics::CastRay(anchor, back, room, filter);
    if (!wall)
        wall = engine::Physics::CastRay(anchor + Vector3::Down * ProbeRadius, back, room, filter); // its top edge
    if (!wall) wall = FindObstacle(anchor, back, room); // the corner of a house right beside the view
    if (!wall || wall.body || !IsUpright(wall)) return 0;

    constexpr float Beside = 30, Within = 36; // degrees: until there the view has room beside the wall
    const float away =
        m_Framing.staysBesideWalls ? engine::InverseLerp(Beside, Within, AwayFrom(wall.normal, back)) : 1;
    constexpr float Thin = 1.2f, Thick = 2; // metres of what it may step into, not at all and as far as it likes
    std::array<engine::RayHit, 16> ends;
    const int endCount =
        engine::Physics::CastRay(ends, wall.point - wall.normal * Thick, wall.normal, Thick - Before, filter);
    float thickness = Thick;
    for (const engine::RayHit& end : std::span(ends).first(size_t(endCount)))
        thickness = std::min(thickness, Thick - end.distance);
    const float depth = IsPassedBeside(wall, anchor) ? 1 : (thickness - Thin) / (Thick - Thin);
    if (depth <= 0) return 0;

    const auto isSeen = [&](Vector3 eye, Vector3 point) {
        std::array<engine::RayHit, 16> hits;
        const Vector3 way = point - eye;
        const int count = engine::Physics::CastRay(hits, eye, way.Unit(), way.Length(), filter);
        return std::ranges::none_of(std::span(hits).first(size_t(count)), [&](const engine::RayHit& hit) {
            return (IsRamp(wall) || Dot(hit.point - wall.point, wall.normal) > Before) &&
                   !IgnoredTransforms.Contains(hit.collider->Sceneling());
        });
    };
    const auto beside = [&](Vector3 offset) { // in a gap between two houses his shoulders touch both
        const engine::RayHit hit = engine::Physics::CastRay(anchor, offset.Unit(), offset.Length(), filter);
        return anchor + offset.Unit() * (hit ? std::max(hit.distance - Before, 0.0f) : offset.Length());
    };
    const int mostHidden = m_Distance > free + Before; // once it is there, it stays while something passes by
    for (const float share : {1.0f, 0.75f, 0.5f}) {
        const Vector3 eye = anchor + back * (room * share);
        const std::array seen{beside(right * Shoulder), beside(right * -Shoulder), anchor + Vector3::Up * Head,
                              anchor + Vector3::Up * Knee};
        if (room * share > free &&
            std::ranges::count_if(seen, [&](Vector3 point) { return !isSeen(eye, point); }) <= mostHidden)
            return engine::Lerp(free, room * share, depth * away);
    }
    return 0;
}

engine::Filter ThirdPersonCamera::Walls() const {
    return {.layers = collisionLayers, .hitsTriggers = false, .blocksSight = true, .isStale = true};
}

float ThirdPersonCamera::FreeDistance(Vector3 from, Vector3 direction, float distance) const {
    const engine::RayHit hit = FindObstacle(from, direction, distance);
    return hit ? hit.distance : distance;
}

engine::RayHit ThirdPersonCamera::FindObstacle(Vector3 from, Vector3 direction, float distance, float radius) const {
    std::array<engine::RayHit, 16> hits;
    const int count = engine::Physics::CastSphere(hits, from, radius, direction, distance, Walls());
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) {
        // Like the ground under a lying body, or a wall along which it goes.
        constexpr float Beside = 0.02f; // metres
        const bool isBehind = hit.distance == 0 && Dot(hit.point - from, direction) <= Beside;
        if (!isBehind && !IgnoredTransforms.Contains(hit.collider->Sceneling())) return hit;
    }
    return {};
}

/// Keeps the camera off the water's surface: below it with a diver, above it with everybody else, also while he looks
/// up.
Vector3 ThirdPersonCamera::WaterClearance(Vector3 position) const {
    constexpr float Nearest = 1.6f; // metres from a diver
    const auto surfaceAbove = [](Vector3 place) {
        return engine::Physics::CastRay(place + Vector3::Up * DeepestDive, Vector3::Down, DeepestDive,
                                        {.layers = LayerMasks::Of({Layers::Water}), .isStale = true});
    };
    const engine::RayHit overAnchor = surfaceAbove(m_SmoothedAnchor);
    if (overAnchor && overAnchor.point.y - m_SmoothedAnchor.y > DiveDepth) {
        const float excess = position.y + WaterGap - overAnchor.point.y;
        if (excess <= 0) return {};
        // Who looks down on him has him in the picture only from nearer.
        const Vector3 toAnchor = m_SmoothedAnchor - position;
        const float nearer = std::min(excess / -toAnchor.y, engine::Clamp01(1 - Nearest / toAnchor.Length()));
        return toAnchor.Flat() * nearer + Vector3::Down * excess;
    }
    const engine::RayHit overEye = surfaceAbove(position + Vector3::Down * WaterGap);
    return overEye ? Vector3::Up * (overEye.point.y + WaterGap - position.y) : Vector3();
}

/// After a talk he may stand and look another way than before: on its way there the eye would fly through him.
static bool PassesAnchor(Vector3 way, Vector3 eye) {
    constexpr float Near = 0.6f; // of the nearer end's distance
    const Vector3 before = eye + way;
    const float share = engine::Clamp01(-Dot(eye, way) / std::max(way.LengthSquared(), 1e-6f));
    return (eye + way * share).Length() < Near * std::min(eye.Length(), before.Length());
}

/// From where the last camera stood, this view would look past him.
static bool MissesAnchor(Vector3 way, Vector3 eye, Vector3 ahead) {
    constexpr float Near = 0.5f, Within = 35; // metres, degrees
    const Vector3 toAnchor = -(eye + way);
    return toAnchor.Length() > Near && Angle(toAnchor, ahead) > Within;
}

/// Degrees below the horizon, seen from the eye.
float ThirdPersonCamera::PitchTo(Vector3 place) const {
    const Vector3 way = place - m_EyePosition;
    return std::atan2(-way.y, std::max(way.Flat().Length(), 0.1f)) * engine::ToDegrees;
}

void ThirdPersonCamera::ApplyPose(float deltaTime) {
    const Quaternion view = Quaternion::Euler(m_Pitch, m_Yaw, 0);
    Vector3 position = AnchorPosition() + view * Vector3::Back * m_Distance;
    m_WaterOffset = engine::Lerp(m_WaterOffset, WaterClearance(position), Damping(12, deltaTime));
    position += m_WaterOffset;
    if (std::exchange(m_IsTakingOver, false)) {
        m_BlendOutOffset = Sceneling()->Position() - position;
        const Vector3 eye = position - AnchorPosition();
        if (m_BlendOutOffset.Length() > 2 * TeleportDistance || PassesAnchor(m_BlendOutOffset, eye) ||
            MissesAnchor(m_BlendOutOffset, eye, view * Vector3::Forward))
            m_BlendOutOffset = {};
    }
    m_BlendOutOffset *= 1 - Damping(7, deltaTime);
    m_EyePosition = position + m_BlendOutOffset;
    constexpr float LowerEdge = 18, Steepest = 80; // degrees below the middle of the picture, below the horizon
    float down = m_Framing.heldBackPitch * engine::Clamp01(m_HeldBack / std::max(m_TargetDistance, 1.0f));
    down = std::min(m_Pitch + down, std::max(m_Pitch, 60.0f)) - m_Pitch;
    if (m_Framing.shown) {
        const float wanted =
            std::min(PitchTo(m_Framing.shown->Position() + Vector3::Up / 2) - LowerEdge, Steepest) - m_Pitch;
        down = std::max(down, wanted * engine::Clamp01(m_TargetDistance - m_Distance));
    }
    m_LooksDown = engine::Lerp(m_LooksDown, down, Damping(15, deltaTime));
    Sceneling()->SetPose(m_EyePosition, Quaternion::Euler(m_Pitch + m_LooksDown, m_Yaw, 0));
    m_LastRotation = Sceneling()->Rotation();
}

}
