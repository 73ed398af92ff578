#include "world/ai/PathFollower.h"
#include "engine/animation/Animator.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehiclesManager.h"

namespace App {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float FastestStroll = 0.55f; ///< as "Forward"

/// Parameters of the animator.
const engine::Name& ForwardParameter() {
    static const engine::Name name("Forward");
    return name;
}
const engine::Name& TurnParameter() {
    static const engine::Name name("Turn");
    return name;
}

}

void PathFollower::Initialize(const Ref<Agent>& owner, bool hasTree, const Ref<VehiclesManager>& vehicles) {
    m_Body = owner->Component::Sceneling();
    m_Animator = owner->Animator();
    m_Agent = owner->NavMeshAgent();
    m_Human = owner.As<HumanAgent>();
    m_Enemy = owner.As<EnemyAgent>();
    m_Vehicles = vehicles;
    m_HasTree = hasTree;
}

void PathFollower::Reset() {
    m_IsWaiting = false;
    m_WaitTime = m_StoodTime = 0;
    m_SmoothDeltaPosition = m_Velocity = {};
}

void PathFollower::StandOnGround() {
    const Vector3 place = m_Body->Position();
    m_GroundNormal = Vector3::Zero;
    m_Body->SetPosition({place.x, GroundHeight(place), place.z});
}

bool PathFollower::GoTo(Vector3 destination) {
    if (!m_Agent->IsOnMesh()) {
        LookForWayBack();
        return false;
    }
    m_Agent->SetStopped(false);
    return m_Agent->SetDestination(destination);
}

void PathFollower::Stop() {
    m_WayBack = {};
    if (!m_Agent->IsOnMesh()) return;
    m_Agent->ClearPath();
    m_Agent->SetStopped(true);
}

/// An NPC off the mesh, because a car has parked beside him or he was thrown onto something, gets no path. He
/// walks straight to the nearest ground that nothing blocks.
void PathFollower::LookForWayBack() {
    constexpr float Reach = 5; ///< metres
    const Vector3 from = m_Body->Position() + Vector3::Up;
    const engine::Filter solids{.layers = LayerMasks::Obstacles, .hitsTriggers = false};
    const auto isFree = [&](Vector3 place) { return !engine::Physics::CastLine(from, place + Vector3::Up, solids); };
    m_WayBack = NavMeshUtils::FindValidNavMeshPosition({.Pivot = m_Body->Position(),
                                                        .StartDirection = Vector3::Forward,
                                                        .MaxScanDistance = Reach,
                                                        .ScanAngle = 45,
                                                        .ScanStep = 1.5f,
                                                        .Validate = isFree,
                                                        .NavmeshFilter = m_Agent->Filter()});
}

engine::Quaternion PathFollower::TurnedTowards(Vector3 direction, float deltaTime) const {
    const float yaw = m_Body->EulerAngles().y, wanted = engine::Quaternion::Look(direction).EulerAngles().y;
    return engine::Quaternion::Euler(0, engine::MoveTowardsAngle(yaw, wanted, 180 * deltaTime), 0);
}

/// Avoidance can block an agent forever in a narrow place. After a while he squeezes through along his path.
Vector3 PathFollower::PlannedStep(float deltaTime) {
    constexpr float Patience = 1.5f, SqueezeSeconds = 1.5f;
    const Vector3 step = (m_Agent->NextPosition() - m_Body->Position()).Flat();
    const Vector3 wanted = m_Agent->DesiredVelocity().Flat() * deltaTime;
    if (m_SqueezeTime > 0) {
        m_SqueezeTime -= deltaTime;
        return wanted;
    }
    const bool isHeldUp = Dot(step, wanted) < 0.3f * wanted.LengthSquared();
    m_HeldUpTime = isHeldUp ? m_HeldUpTime + deltaTime : 0;
    if (m_HeldUpTime > Patience) m_SqueezeTime = SqueezeSeconds, m_HeldUpTime = 0;
    return step;
}

/// Whoever is not in a fight lets a car pass before he steps in front of it, in a panic too.
bool PathFollower::WaitsForTraffic(float deltaTime) {
    constexpr float LookEvery = 0.12f, Patience = 12, Crossing = 4; // seconds
    constexpr float NextStep = 1.5f, RunningStep = 3;               // metres
    const Vector3 wanted = m_Agent->DesiredVelocity().Flat();
    if (!m_Vehicles || !m_Enemy || m_Enemy->HasTarget()) return m_IsWaiting = false;
    if ((m_LookTime -= deltaTime) > 0) return m_IsWaiting;
    m_LookTime = LookEvery;
    const float step = m_Agent->Speed() > FastestStroll ? RunningStep : NextStep;
    m_IsWaiting = IsSet(wanted) && m_Vehicles->IsAboutToPass(m_Body->Position(), wanted.Unit() * step);
    m_WaitTime = m_IsWaiting ? m_WaitTime + LookEvery : 0;
    if (m_WaitTime < Patience) return m_IsWaiting;
    m_LookTime = Crossing; // the traffic never ends: it will have to stop for him
    m_WaitTime = 0;
    return m_IsWaiting = false;
}

/// A car may stand in the gap through which his path leads. Then he chooses another goal.
void PathFollower::GiveUpWhereNoWayLeadsOn(float deltaTime) {
    constexpr float Patience = 5, Progress = 0.5f; // seconds, metres
    if (!m_Agent->HasPath() || m_Agent->IsStopped() || Distance(m_StoodAt, m_Body->Position()) > Progress) {
        m_StoodAt = m_Body->Position();
        m_StoodTime = 0;
    } else if ((m_StoodTime += deltaTime) > Patience) {
        m_StoodTime = 0;
        m_Agent->ClearPath();
    }
}

/// Metres a second, beyond his steps, at which he comes back to where his agent is.
constexpr float CatchingUp = 3;

void PathFollower::SynchronizeAnimator(float deltaTime, bool isBlocked) {
    if (IsSet(m_WayBack)) {
        const Vector3 way = (m_WayBack - m_Body->Position()).Flat();
        const bool isThere = way.Length() < 0.3f; // he goes on across the edge
        m_Animator->SetFloat(ForwardParameter(), isThere || Dot(way, m_Body->Forward()) > 0 ? m_Agent->Speed() : 0);
        m_Animator->SetFloat(TurnParameter(), 0);
        if (!isThere) m_Body->SetRotation(TurnedTowards(way, deltaTime));
        return;
    }
    if (isBlocked) {
        m_Animator->SetFloat(ForwardParameter(), 0);
        m_Animator->SetFloat(TurnParameter(), 0);
        return;
    }
    if (!m_Agent->IsEnabled()) return;
    if (!m_Agent->IsOnMesh()) {
        if (m_Agent->HasPath()) {
            m_Agent->ClearPath();
            LookForWayBack();
        }
        return;
    }

    if (WaitsForTraffic(deltaTime)) {
        m_Animator->SetFloat(ForwardParameter(), 0, 0.1f, deltaTime);
        m_Animator->SetFloat(TurnParameter(), 0, 0.1f, deltaTime);
        m_Agent->SetNextPosition(m_Body->Position()); // or it would draw him after it
        return;
    }
    GiveUpWhereNoWayLeadsOn(deltaTime);
    const Vector3 ahead = PlannedStep(deltaTime);
    const float share = engine::Clamp01(deltaTime / 0.1f);
    m_SmoothDeltaPosition =
        Lerp(m_SmoothDeltaPosition, Vector2{Dot(ahead, m_Body->Right()), Dot(ahead, m_Body->Forward())}, share);
    if (deltaTime > 0) m_Velocity = m_SmoothDeltaPosition / deltaTime;
    const bool isUnderWay = m_Velocity.Length() > 0.1f && m_Agent->RemainingDistance() > m_Agent->StoppingDistance();
    m_Animator->SetFloat(ForwardParameter(), isUnderWay ? std::min(m_Velocity.y, m_Agent->Speed()) : 0, 0.5f,
                         deltaTime);
    m_Animator->SetFloat(TurnParameter(), isUnderWay ? m_Velocity.x : 0, 0.5f, deltaTime);

    if (ahead.LengthSquared() < 1e-10f) return;
    // Held up, his agent sways to and fro.
    const auto rotation = m_HeldUpTime > 0 ? m_Body->Rotation() : TurnedTowards(ahead, deltaTime);
    if (ahead.Length() > m_Agent->Radius() / 2) { // it has fallen behind
        const Vector3 root = m_Animator->RootPosition();
        m_Body->SetPose(MoveTowards(root, Lerp(root, m_Agent->NextPosition(), share), CatchingUp * deltaTime),
                        rotation);
    } else {
        m_Body->SetRotation(rotation);
    }
}

void PathFollower::OnContact(const engine::Contact& contact) {
    if (contact.points.empty() || contact.object->Tag() != Tags::Vehicle) return;
    m_VehicleNormal = contact.points.front().normal.Flat().Unit();
    m_VehicleContactTime = engine::Time::Now();
}

/// Below a point of the navigation mesh, which is coarser than the ground. A ray for each walker and frame would take a
/// tenth of the frame, so the plane that it finds holds for some steps.
float PathFollower::GroundHeight(Vector3 place) {
    constexpr float PlaneReach = 0.15f; // metres
    constexpr float Lift = 0.6f, Depth = 0.6f;
    const Vector3 offset = place - m_GroundPoint;
    if (m_GroundNormal == Vector3::Zero || offset.Flat().Length() > PlaneReach || std::abs(offset.y) > Depth) {
        const auto ground =
            engine::Physics::CastRay(place + Lift * Vector3::Up, -Vector3::Up, Lift + Depth,
                                     {.layers = LayerMasks::Obstacles, .hitsTriggers = false, .isStale = true});
        m_GroundPoint = ground.point;
        m_GroundNormal = ground ? ground.normal : Vector3::Zero;
        return ground ? ground.point.y : place.y;
    }
    const Vector3 normal = m_GroundNormal.y > 0.5f ? m_GroundNormal : Vector3::Up;
    return m_GroundPoint.y - Dot(offset.Flat(), normal) / normal.y;
}

/// Nothing else keeps a kinematic body out of the hero: whoever runs after him or strikes at him ends before him.
static Vector3 KeepOffHero(const engine::Ref<PlayerAgent>& hero, Vector3 from, Vector3 to, float apart) {
    constexpr float Height = 1.5f, Yielding = 2; // metres, metres a second
    if (!hero || hero->GetVehicle() || !hero->IsAlive() || std::abs(hero->Position().y - to.y) > Height) return to;
    const Vector3 offset = (to - hero->Position()).Flat();
    const float was = (from - hero->Position()).Flat().Length();
    const float least = std::min(apart, was + Yielding * engine::Time::Delta()); // he may have run into him himself
    if (offset.Length() >= least) return to;
    const Vector3 way = offset.Length() > 0.05f ? offset : (from - hero->Position()).Flat();
    return (IsSet(way) ? hero->Position() + way.Unit() * least : to).Flat() + Vector3::Up * to.y;
}

void PathFollower::ApplyRootMotion(bool isBlocked) {
    if (!m_Agent->IsEnabled()) return;
    if (IsSet(m_WayBack)) return StepBack();
    const auto& hits = m_Human ? m_Human->HitHandler() : Ref<HitHandler>();
    const bool isDrivenBack = hits && hits->Running() && !hits->RunningKinematic(); // whatever his AI does
    // Modules also walk without a path, straight to or from something.
    const bool walks = m_HasTree ? m_Agent->HasPath() : m_Human->PlayerAnimatorHandler()->GroundedState().Running();
    const bool moves = isDrivenBack || (!isBlocked && walks && !m_IsWaiting);
    // Blows may drive the hero into somebody who stands and strikes. In a grab both stay where it places them.
    const auto& fists = m_Human ? m_Human->AdvancedFightController() : Ref<AdvancedFightController>();
    const bool isInGrab = (hits && hits->RunningKinematic()) || (fists && fists->GetMovementHandler().IsKinematic());
    if (!moves && (isInGrab || !m_Enemy || !m_Enemy->HasTarget())) return;
    Vector3 place = moves ? m_Animator->RootPosition() : m_Body->Position();
    // His body is kinematic, so nothing else would keep him from shoving a truck.
    constexpr float ContactMemory = 0.1f; // seconds
    if (engine::Time::Now() < m_VehicleContactTime + ContactMemory)
        place += m_VehicleNormal * std::max(0.0f, Dot(m_Body->Position() - place, m_VehicleNormal));
    constexpr float Touching = 0.62f; // metres
    if (m_Enemy)
        place = KeepOffHero(m_Enemy->GameplayDirector()->Player(), m_Body->Position(), place,
                            m_Enemy->HasTarget() ? AdvancedFightController::ArmsLength : Touching);
    if (!moves && place == m_Body->Position()) return;
    if (m_Agent->IsOnMesh()) {
        // Steps end where the mesh does: sliding along its edge keeps the path, leaving it would lose it.
        const Vector3 from = m_Agent->NextPosition();
        if (const auto edge = engine::Navigation::Nearest({place.x, from.y, place.z}, 1, m_Agent->Filter()))
            place = edge.position;
        m_Agent->SetNextPosition(place);
        place = m_Agent->NextPosition();
        // Who stood beside the mesh, at a stall or a wall, hurries onto it.
        const float most =
            Distance(m_Body->Position().Flat(), m_Animator->RootPosition().Flat()) + CatchingUp * engine::Time::Delta();
        place = MoveTowards(m_Body->Position().Flat(), place.Flat(), most) + Vector3::Up * place.y;
    }
    // Kerbs take a moment.
    place.y = engine::MoveTowards(m_Body->Position().y, GroundHeight(place), 1.5f * engine::Time::Delta());
    m_Body->SetPose(place, moves ? m_Animator->RootRotation() : m_Body->Rotation());
}

void PathFollower::StepBack() {
    Vector3 place = m_Animator->RootPosition();
    const auto ground = engine::Physics::CastRay(place + 0.6f * Vector3::Up, -Vector3::Up, 3,
                                                 {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    place.y = engine::MoveTowards(m_Body->Position().y, ground ? ground.point.y : place.y, 4 * engine::Time::Delta());
    m_Body->SetPose(place, m_Animator->RootRotation());
    m_Agent->SetNextPosition(place);
    const Vector3 onMesh = m_Agent->NextPosition();
    if (m_Agent->IsOnMesh() && Distance(onMesh.Flat(), place.Flat()) < 0.05f) m_WayBack = {};
}

}
