#include "world/ai/AICharacterController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "world/ai/AIScanner.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/NavMeshUtils.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/traffic/CarAI.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AICharacterController) {
    type.Operation("RightFootSplash", &AICharacterController::RightFootSplash);
    type.Operation("LeftFootSplash", &AICharacterController::LeftFootSplash);
}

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

AICharacterController::AICharacterController() = default;
AICharacterController::~AICharacterController() = default;

void AICharacterController::OnInitialize(const Ref<Agent>& agent) {
    m_Animator = agent->Animator();
    m_NavMeshAgent = agent->NavMeshAgent();
    m_AIEntyity = agent.As<IAIEntityBT>();
    m_RagdollHelper = agent->GetAgentComponent<RagdollHelper>();
    m_PlayerAnimatorHandler = agent->GetAgentComponent<PlayerAnimatorHandler>();
    m_BTOwner = FindComponent<engine::BehaviourTreeOwner>();
    m_Enemy = agent.As<EnemyAgent>();
    m_Vehicles = gameplayDirector ? gameplayDirector->GetManager<VehiclesManager>() : nullptr;
    m_Animator->SetRootMotion(true);
    m_NavMeshAgent->SetBraking(false);
    m_NavMeshAgent->SetMoving(false);
    if (!m_BTOwner) return;

    m_NavMeshAgent->SetTurning(false);
    m_DefaultBT = m_BTOwner->Tree();
    m_BTOwner->SetManual(true);
    const auto spawner =
        gameplayDirector && !agent->IsQuestOnly ? gameplayDirector->GetManager<HumanSpawner>() : nullptr;
    if (!spawner) return;
    m_BTOwner->PreInstantiate(m_DefaultBT);
    for (const auto& entry : spawner->AIBehaviors())
        if (entry.Settings->PreInstantiate()) m_BTOwner->PreInstantiate(entry.Behaviour);
}

void AICharacterController::OnSpawned() {
    IsRecoveredFromRagdoll = true;
    m_ParalyzedTime = 0;
    if (m_BTOwner) m_BTOwner->SetEnabled(true);
    if (owner->Rigidbody()) owner->Rigidbody()->SetKinematic(true);
    const Vector3 place = Position();
    m_GroundNormal = Vector3::Zero;
    SetPosition({place.x, GroundHeight(place), place.z});
    if (!m_RagdollHelper) return;
    m_RagdollHelper->OnRagdollStart().AddUnique(this, &AICharacterController::OnRagdollStart);
    m_RagdollHelper->OnStandUpDone().AddUnique(this, &AICharacterController::OnStandUpDone);
}

void AICharacterController::OnDespawned() {
    Reset();
    ReleaseDriver();
    if (!m_RagdollHelper) return;
    m_RagdollHelper->OnRagdollStart().Remove(this, &AICharacterController::OnRagdollStart);
    m_RagdollHelper->OnStandUpDone().Remove(this, &AICharacterController::OnStandUpDone);
}

void AICharacterController::OnDied(const Ref<engine::Sceneling>&, DamageTypes) {
    StopAIBehaviour();
    AbortMovement();
}

void AICharacterController::ResetStates() {
    if (isInitialized) StopAIBehaviour();
}

void AICharacterController::Reset() {
    StopAIBehaviour();
    ResetToDefaultBehaviour();
    BlockMovement = m_IsWaiting = false;
    m_WaitTime = m_StoodTime = 0;
    IsRecoveredFromRagdoll = true;
    ExtraVelocity = {};
    m_SmoothDeltaPosition = m_Velocity = {};
    m_AnimatorIKListeners.Clear();
    if (m_ParalyzedTime > 0) m_Animator->SetSpeed(1);
    m_ParalyzedTime = 0;
}

// --- Navigation

bool AICharacterController::SetDestination(Vector3 destination, float speed) {
    if (!owner || !owner->IsSpawned()) return false;
    m_NavMeshAgent->SetEnabled(true);
    m_NavMeshAgent->SetSpeed(speed);
    const auto interactor = humanOwner ? humanOwner->RagdollInteractor() : nullptr;
    if (owner->Rigidbody() && !(interactor && interactor->IsHitDetectionRunning()))
        owner->Rigidbody()->SetKinematic(true);
    bool isAccepted = false;
    if (m_NavMeshAgent->IsOnMesh()) {
        m_NavMeshAgent->SetStopped(false);
        isAccepted = m_NavMeshAgent->SetDestination(destination);
    } else {
        LookForWayBack();
    }
    BlockMovement = !isAccepted;
    return isAccepted;
}

void AICharacterController::AbortMovement() {
    m_WayBack = {};
    if (!m_NavMeshAgent->IsOnMesh()) return;
    m_NavMeshAgent->ClearPath();
    m_NavMeshAgent->SetStopped(true);
}

// --- The tree

bool AICharacterController::IsIncapacitated() const {
    return m_PlayerAnimatorHandler && (m_PlayerAnimatorHandler->Choke() > 0 || m_PlayerAnimatorHandler->KOPhase());
}

void AICharacterController::StartAIBehaviour() {
    if (!owner->IsAlive() || !IsRecoveredFromRagdoll || IsIncapacitated()) return;
    if (m_BTOwner) m_BTOwner->Start();
    m_IsBehaviourRunning = true;
}

void AICharacterController::StopAIBehaviour() {
    m_IsBehaviourRunning = false;
    if (m_BTOwner) m_BTOwner->Stop();
}

void AICharacterController::SwitchTree(const engine::Held<engine::BehaviourTree>& tree) {
    if (m_BTOwner && tree && m_BTOwner->Tree() != tree) m_BTOwner->SwitchTree(tree);
}

void AICharacterController::SwitchBehaviour(std::string_view id) {
    // A reference to something that is no tree is logged by the load, and the current tree stays.
    if (const auto item = SettingsManager::AIBehaviourSettings()->Find(id))
        SwitchTree(item->BlueprintReference().Load());
}

void AICharacterController::ResetToDefaultBehaviour() { SwitchTree(m_DefaultBT); }

void AICharacterController::Paralyze(float seconds) {
    StopAIBehaviour();                           // first: the stop hooks of tasks unblock movement
    m_ParalyzedTime = std::max(seconds, 0.001f); // one of 0 seconds has to end too
    m_Animator->SetSpeed(0);
    AbortMovement();
    BlockMovement = true;
}

void AICharacterController::OnUpdate(float deltaTime) {
    FallWhereNothingCarries(deltaTime);
    if (m_ParalyzedTime > 0 && (m_ParalyzedTime -= deltaTime) <= 0) {
        m_ParalyzedTime = 0;
        m_Animator->SetSpeed(1);
        BlockMovement = false;
        StartAIBehaviour();
    }
    const bool isIncapacitated = IsIncapacitated();
    if (!isIncapacitated && !m_IsBehaviourRunning && m_ParalyzedTime <= 0) {
        BlockMovement = false;
        StartAIBehaviour();
    } else if (isIncapacitated && m_IsBehaviourRunning) {
        StopAIBehaviour();
        AbortMovement();
        if (owner->WeaponsComponent) owner->WeaponsComponent->Disarm();
    }
    if (!m_BTOwner) return;
    m_BTOwner->Advance(deltaTime);
    if (owner->IsSpawned()) SynchronizeAnimator(deltaTime);
}

// --- Vehicles

void AICharacterController::DriveVehicle(const Ref<VehicleComponents>& vehicle, bool isPassenger) {
    const auto driver = vehicle && !RunningDriver ? humanOwner->GetDriver(vehicle) : nullptr;
    if (!driver) return;
    AbortMovement();
    m_NavMeshAgent->SetEnabled(false);
    BlockMovement = true;
    RunningDriver = driver;
    driver->AfterStop().AddUnique(this, &AICharacterController::OnDriverStopped);
    m_AIEntyity->Blackboard()->SetValue(EnemyBlackboardKey::IsPassenger, isPassenger);
    if (isPassenger) return;

    if (!driver->SittingInVehicle()) driver->RunDirectlySitting(vehicle, false);
    if (driver->DriverType() == VehicleType::Bike && !owner.Is<CopEnemyAgent>()) {
        if (vehicle->policeCarAI) vehicle->policeCarAI->SetEnabled(false);
        if (const auto scanner = vehicle->FindInChildren<AIScanner>()) scanner->SetEnabled(false);
    }
    if (const auto variables = m_AIEntyity->BTBlackboard()) variables->Set(BTBlackboardVariables::MyVehicle, vehicle);
    const auto switcher = vehicle->IsStreetVehicle() ? owner->GetAgentComponent<AITransitions>() : nullptr;
    if (switcher) switcher->SetStreetVehicle(vehicle);
}

void AICharacterController::ReleaseDriver() {
    if (const auto driver = std::exchange(RunningDriver, {}))
        driver->AfterStop().Remove(this, &AICharacterController::OnDriverStopped);
}

void AICharacterController::OnDriverStopped() {
    ReleaseDriver();
    m_NavMeshAgent->Warp(Position());
    m_NavMeshAgent->SetEnabled(IsRecoveredFromRagdoll); // thrown out, he gets it back when he stands up
    m_AIEntyity->Blackboard()->SetValue(EnemyBlackboardKey::IsPassenger, false);
    if (!m_BTOwner) BlockMovement = false; // modules never call SetDestination, which unblocks trees
}

// --- The body

/// An NPC off the mesh, because a car has parked beside him or he was thrown onto something, gets no path. He
/// walks straight to the nearest ground that nothing blocks.
void AICharacterController::LookForWayBack() {
    constexpr float Reach = 5; ///< metres
    const Vector3 from = Position() + Vector3::Up;
    const engine::Filter solids{.layers = LayerMasks::Obstacles, .hitsTriggers = false};
    const auto isFree = [&](Vector3 place) { return !engine::Physics::CastLine(from, place + Vector3::Up, solids); };
    m_WayBack = NavMeshUtils::FindValidNavMeshPosition({.Pivot = Position(),
                                                        .StartDirection = Vector3::Forward,
                                                        .MaxScanDistance = Reach,
                                                        .ScanAngle = 45,
                                                        .ScanStep = 1.5f,
                                                        .Validate = isFree,
                                                        .NavmeshFilter = m_NavMeshAgent->Filter()});
}

engine::Quaternion AICharacterController::TurnedTowards(Vector3 direction, float deltaTime) const {
    const float yaw = Sceneling()->EulerAngles().y, wanted = engine::Quaternion::Look(direction).EulerAngles().y;
    return engine::Quaternion::Euler(0, engine::MoveTowardsAngle(yaw, wanted, 180 * deltaTime), 0);
}

/// Avoidance can block an agent forever in a narrow place. After a while he squeezes through along his path.
Vector3 AICharacterController::PlannedStep(float deltaTime) {
    constexpr float Patience = 1.5f, SqueezeSeconds = 1.5f;
    const Vector3 step = (m_NavMeshAgent->NextPosition() - Position()).Flat();
    const Vector3 wanted = m_NavMeshAgent->DesiredVelocity().Flat() * deltaTime;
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
bool AICharacterController::WaitsForTraffic(float deltaTime) {
    constexpr float LookEvery = 0.12f, Patience = 12, Crossing = 4; // seconds
    constexpr float NextStep = 1.5f, RunningStep = 3;               // metres
    const Vector3 wanted = m_NavMeshAgent->DesiredVelocity().Flat();
    if (!m_Vehicles || !m_Enemy || m_Enemy->HasTarget()) return m_IsWaiting = false;
    if ((m_LookTime -= deltaTime) > 0) return m_IsWaiting;
    m_LookTime = LookEvery;
    const float step = m_NavMeshAgent->Speed() > FastestStroll ? RunningStep : NextStep;
    m_IsWaiting = IsSet(wanted) && m_Vehicles->IsAboutToPass(Position(), wanted.Unit() * step);
    m_WaitTime = m_IsWaiting ? m_WaitTime + LookEvery : 0;
    if (m_WaitTime < Patience) return m_IsWaiting;
    m_LookTime = Crossing; // the traffic never ends: it will have to stop for him
    m_WaitTime = 0;
    return m_IsWaiting = false;
}

/// A car may stand in the gap through which his path leads. Then he chooses another goal.
void AICharacterController::GiveUpWhereNoWayLeadsOn(float deltaTime) {
    constexpr float Patience = 5, Progress = 0.5f; // seconds, metres
    if (!m_NavMeshAgent->HasPath() || m_NavMeshAgent->IsStopped() || Distance(m_StoodAt, Position()) > Progress) {
        m_StoodAt = Position();
        m_StoodTime = 0;
    } else if ((m_StoodTime += deltaTime) > Patience) {
        m_StoodTime = 0;
        m_NavMeshAgent->ClearPath();
    }
}

/// Metres a second, beyond his steps, at which he comes back to where his agent is.
constexpr float CatchingUp = 3;

void AICharacterController::SynchronizeAnimator(float deltaTime) {
    if (!IsRecoveredFromRagdoll) return;
    if (m_PlayerAnimatorHandler && !m_PlayerAnimatorHandler->OnGround())
        m_PlayerAnimatorHandler->SetOnGround(owner->IsGrounded());
    if (IsSet(m_WayBack)) {
        const Vector3 way = (m_WayBack - Position()).Flat();
        const bool isThere = way.Length() < 0.3f; // he goes on across the edge
        m_Animator->SetFloat(ForwardParameter(),
                             isThere || Dot(way, Sceneling()->Forward()) > 0 ? m_NavMeshAgent->Speed() : 0);
        m_Animator->SetFloat(TurnParameter(), 0);
        if (!isThere) Sceneling()->SetRotation(TurnedTowards(way, deltaTime));
        return;
    }
    if (BlockMovement) {
        m_Animator->SetFloat(ForwardParameter(), 0);
        m_Animator->SetFloat(TurnParameter(), 0);
        return;
    }
    if (!m_NavMeshAgent->IsEnabled()) return;
    if (!m_NavMeshAgent->IsOnMesh()) {
        if (m_NavMeshAgent->HasPath()) {
            m_NavMeshAgent->ClearPath();
            LookForWayBack();
        }
        return;
    }

    if (WaitsForTraffic(deltaTime)) {
        m_Animator->SetFloat(ForwardParameter(), 0, 0.1f, deltaTime);
        m_Animator->SetFloat(TurnParameter(), 0, 0.1f, deltaTime);
        m_NavMeshAgent->SetNextPosition(Position()); // or it would draw him after it
        return;
    }
    const auto body = Sceneling();
    GiveUpWhereNoWayLeadsOn(deltaTime);
    const Vector3 ahead = PlannedStep(deltaTime);
    const float share = engine::Clamp01(deltaTime / 0.1f);
    m_SmoothDeltaPosition =
        Lerp(m_SmoothDeltaPosition, Vector2{Dot(ahead, body->Right()), Dot(ahead, body->Forward())}, share);
    if (deltaTime > 0) m_Velocity = m_SmoothDeltaPosition / deltaTime;
    const bool isUnderWay =
        m_Velocity.Length() > 0.1f && m_NavMeshAgent->RemainingDistance() > m_NavMeshAgent->StoppingDistance();
    m_Animator->SetFloat(ForwardParameter(), isUnderWay ? std::min(m_Velocity.y, m_NavMeshAgent->Speed()) : 0, 0.5f,
                         deltaTime);
    m_Animator->SetFloat(TurnParameter(), isUnderWay ? m_Velocity.x : 0, 0.5f, deltaTime);

    if (ahead.LengthSquared() < 1e-10f) return;
    const auto rotation = TurnedTowards(ahead, deltaTime);
    if (ahead.Length() > m_NavMeshAgent->Radius() / 2) { // it has fallen behind
        const Vector3 root = m_Animator->RootPosition();
        body->SetPose(MoveTowards(root, Lerp(root, m_NavMeshAgent->NextPosition(), share), CatchingUp * deltaTime),
                      rotation);
    } else {
        body->SetRotation(rotation);
    }
}

void AICharacterController::OnContactStay(const engine::Contact& contact) {
    if (contact.points.empty() || contact.object->Tag() != Tags::Vehicle) return;
    m_VehicleNormal = contact.points.front().normal.Flat().Unit();
    m_VehicleContactTime = engine::Time::Now();
}

/// Below a point of the navigation mesh, which is coarser than the ground. A ray for each walker and frame would take a
/// tenth of the frame, so the plane that it finds holds for some steps.
float AICharacterController::GroundHeight(Vector3 place) {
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

void AICharacterController::OnRootMotion() {
    if (!owner || !owner->IsSpawned() || !IsRecoveredFromRagdoll || !m_NavMeshAgent->IsEnabled()) return;
    if (IsSet(m_WayBack)) return StepBack();
    const auto& hits = humanOwner ? humanOwner->HitHandler() : Ref<HitHandler>();
    const bool isDrivenBack = hits && hits->Running() && !hits->RunningKinematic(); // whatever his AI does
    // Modules also walk without a path, straight to or from something.
    const bool walks = m_BTOwner ? m_NavMeshAgent->HasPath() : m_PlayerAnimatorHandler->GroundedState().Running();
    const bool moves = isDrivenBack || (!BlockMovement && walks && !m_IsWaiting);
    // Blows may drive the hero into somebody who stands and strikes. In a grab both stay where it places them.
    const auto& fists = humanOwner ? humanOwner->AdvancedFightController() : Ref<AdvancedFightController>();
    const bool isInGrab = (hits && hits->RunningKinematic()) || (fists && fists->GetMovementHandler().IsKinematic());
    if (!moves && (isInGrab || !m_Enemy || !m_Enemy->HasTarget())) return;
    Vector3 place = moves ? m_Animator->RootPosition() : Position();
    // His body is kinematic, so nothing else would keep him from shoving a truck.
    constexpr float ContactMemory = 0.1f; // seconds
    if (engine::Time::Now() < m_VehicleContactTime + ContactMemory)
        place += m_VehicleNormal * std::max(0.0f, Dot(Position() - place, m_VehicleNormal));
    constexpr float Touching = 0.62f; // metres
    if (m_Enemy)
        place = KeepOffHero(m_Enemy->GameplayDirector()->Player(), Position(), place,
                            m_Enemy->HasTarget() ? AdvancedFightController::ArmsLength : Touching);
    if (!moves && place == Position()) return;
    if (m_NavMeshAgent->IsOnMesh()) {
        // Steps end where the mesh does: sliding along its edge keeps the path, leaving it would lose it.
        const Vector3 from = m_NavMeshAgent->NextPosition();
        if (const auto edge = engine::Navigation::Nearest({place.x, from.y, place.z}, 1, m_NavMeshAgent->Filter()))
            place = edge.position;
        m_NavMeshAgent->SetNextPosition(place);
        place = m_NavMeshAgent->NextPosition();
        // Who stood beside the mesh, at a stall or a wall, hurries onto it.
        const float most =
            Distance(Position().Flat(), m_Animator->RootPosition().Flat()) + CatchingUp * engine::Time::Delta();
        place = MoveTowards(Position().Flat(), place.Flat(), most) + Vector3::Up * place.y;
    }
    // Kerbs take a moment.
    place.y = engine::MoveTowards(Position().y, GroundHeight(place), 1.5f * engine::Time::Delta());
    Sceneling()->SetPose(place, moves ? m_Animator->RootRotation() : Sceneling()->Rotation());
}

void AICharacterController::FallWhereNothingCarries(float deltaTime) {
    constexpr float Interval = 0.4f, Down = 2;   // seconds
    constexpr float Knee = 0.6f, Highest = 1.6f; // metres: a kerb, a bench and a car's bonnet carry him
    if ((m_UntilGroundCheck -= deltaTime) > 0) return;
    m_UntilGroundCheck = Interval;
    if (!m_Enemy || !m_RagdollHelper || RunningDriver || !IsRecoveredFromRagdoll || m_ParalyzedTime > 0 ||
        Sceneling()->Parent() || !owner->IsAlive() || m_Enemy->IsOnNavMesh())
        return;
    if (!engine::Physics::CastRay(
            Position() + Knee * Vector3::Up, -Vector3::Up, Knee + Highest,
            {.layers = engine::LayerMask{~0u}, .hitsTriggers = false, .without = Sceneling(), .isStale = true}))
        KnockDown(Sceneling(), Down);
}

void AICharacterController::StepBack() {
    Vector3 place = m_Animator->RootPosition();
    const auto ground = engine::Physics::CastRay(place + 0.6f * Vector3::Up, -Vector3::Up, 3,
                                                 {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    place.y = engine::MoveTowards(Position().y, ground ? ground.point.y : place.y, 4 * engine::Time::Delta());
    Sceneling()->SetPose(place, m_Animator->RootRotation());
    m_NavMeshAgent->SetNextPosition(place);
    const Vector3 onMesh = m_NavMeshAgent->NextPosition();
    if (m_NavMeshAgent->IsOnMesh() && Distance(onMesh.Flat(), place.Flat()) < 0.05f) m_WayBack = {};
}

void AICharacterController::OnInverseKinematics(int layer) {
    for (int i = m_AnimatorIKListeners.Count(); i-- > 0;)
        if (i < m_AnimatorIKListeners.Count()) m_AnimatorIKListeners[i](layer);
}

void AICharacterController::OnRagdollStart() {
    if (m_PlayerAnimatorHandler) m_PlayerAnimatorHandler->SetKOPhase(false); // he gets up from the ragdoll instead
    IsRecoveredFromRagdoll = false;
    StopAIBehaviour(); // first: the stop hooks of tasks enable the navigation agent
    AbortMovement();
    m_NavMeshAgent->SetEnabled(false);
}

void AICharacterController::OnStandUpDone() {
    const auto pelvis = m_Animator->Bone(engine::HumanBone::Hips);
    const Vector3 place = pelvis ? pelvis->Position() : Position();
    const auto near = engine::Navigation::Nearest(place, 2, m_NavMeshAgent->Filter());
    m_NavMeshAgent->Warp(near ? near.position : place);
    m_NavMeshAgent->SetEnabled(true);
    IsRecoveredFromRagdoll = true;
    if (m_ParalyzedTime <= 0) {
        BlockMovement = false;
        StartAIBehaviour();
    }
}

}
