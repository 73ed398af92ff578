/*
 * Moves a character over climbable surfaces, from the first grip to the way he leaves them.
 * `Control` runs the climb: it handles energy, the collider's height and the reasons to stop, then
 * hands the strength of the input to `Climb`. That method takes a wall normal from the raycasts,
 * turns the body to face it, and sets its velocity and the push towards the wall. Whether he
 * climbs is kept in the animator, so `Run` and `Stop` switch it there, and both also pair the
 * suspension of gravity. `Stop` picks one exit, which decides the animation, the growth of the
 * collider and the turn to upright.
 */
#include "world/player/ClimbController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterRotator.h"
#include "world/player/ClimbRaycast.h"
#include "world/player/GravitySuspension.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/player/RopeController.h"
#include "world/player/SwimController.h"

ENGINE_DESCRIBE_ENUM(App::ColliderResizerState) {
    type.values = {{"Default", 0}, {"Shrinking", 1}, {"Shrinked", 2}, {"Growing", 3}};
}
ENGINE_DESCRIBE(App::ClimbTrigger) {}
ENGINE_DESCRIBE(App::ClimbController) {
    ENGINE_FIELD(moveSpeed);
    ENGINE_FIELD(forwardForce);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(stickingToWallForceMultiplier);
    ENGINE_FIELD(bodyCenter);
    ENGINE_FIELD(frontRotationPoint);
    ENGINE_FIELD(backRotationPoint);
    ENGINE_FIELD(standUpRotationPoint);
    ENGINE_FIELD(colliderShrinkSpeed);
    ENGINE_FIELD(colliderFlipGrowSpeed);
    ENGINE_FIELD(colliderStandUpSpeed);
    ENGINE_FIELD(colliderCommonGrowSpeed);
    ENGINE_FIELD(jumpOutStrenght);
}

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

// Two limits keep him from stuttering: below 1% he stops moving, and he may move again only above
// 20%.
constexpr float ExhaustedBelow = 0.01f, RestedAbove = 0.2f; ///< shares of all energy
constexpr float LyingWithin = 10;                           ///< degrees of a normal off straight up or down
constexpr float StraightWithin = 2;
constexpr float RoofWithin = 45;
constexpr float ForcedTime = 0.65f;    ///< seconds that he climbs on by himself, until he reaches the wall
constexpr float ReachingTime = 0.15f;  ///< seconds from his last step to the first grip
constexpr float LevelShoulders = 0.2f; ///< sine of their slope; about a steeper axis no flip ends upright
// Together they allow 0.7 * 0.5 = 0.35 seconds without a usable normal before he lets go.
constexpr float NormalSeconds = 0.5f, LongestWithoutWall = 0.7f; ///< the latter a share of the former

void ClimbColliderResizer::Update(float step) {
    if (state != ColliderResizerState::Shrinking && state != ColliderResizerState::Growing) return;
    const bool isShrinking = state == ColliderResizerState::Shrinking;
    // A shrunk height above the default would make the collider grow, hence the smaller of the
    // two.
    const float target = isShrinking ? std::min(shrinkedHeight, defaultHeight) : defaultHeight;
    collider->SetHeight(engine::MoveTowards(collider->Height(), target, speed * step));
    if (collider->Height() == target)
        state = isShrinking ? ColliderResizerState::Shrinked : ColliderResizerState::Default;
}

void ClimbController::OnInitialize(const Ref<Agent>& agent) {
    playerOwner = agent.As<PlayerAgent>();
    m_Rigidbody = agent->Rigidbody();
    animatorHandler = playerOwner->PlayerAnimatorHandler();
    characterRotator = playerOwner->CharacterRotator();
    ropeController = playerOwner->RopeController();
    swimController = playerOwner->SwimController();
    raycasts = FindInChildren<ClimbRaycasts>();
    climbColliderResizer.collider = playerOwner->CapsuleCollider();
    // Read before any climb has shrunk the collider, since this is the height it later grows back
    // to.
    climbColliderResizer.defaultHeight = climbColliderResizer.collider->Height();
}

// The first test must come first: the handler is set only on initialization.
bool ClimbController::Running() const { return isInitialized && animatorHandler->Climb(); }
bool ClimbController::Runnable() const { return !notClimb && !playerOwner->PlayerController()->IsJump(); }
bool ClimbController::CanStartClimbingFromGliding() const {
    return playerOwner->EnergyManager()->CanStartClimbingFromGliding();
}
bool ClimbController::HittingWall() const {
    return raycasts->topRaycast.HitClimbable() || raycasts->bottomRaycast.HitClimbable();
}
bool ClimbController::IsOnEdge() const {
    // The upper ray already passes over the wall while the edge ray still meets it.
    return !raycasts->topRaycast.HitClimbable() && raycasts->topEdgeRaycast.HitClimbable();
}
bool ClimbController::IsBelowOverhang() const {
    return raycasts->headRaycast.Hit() && !raycasts->headRaycast.HitClimbable();
}

// --- Beginning and end

void ClimbController::Run() {
    if (notClimb) return;
    // A flat normal left from the last climb would make `IsOnTop` choose the wrong exit in this
    // one.
    lastKnownFrontNormal = {};
    climbColliderResizer.Shrink(colliderShrinkSpeed);
    // A turn begun by the previous exit would otherwise keep rotating him against the wall.
    characterRotator->Interrupt();
    playerOwner->CharacterControl()->LeaveGround();
    animatorHandler->SetClimb(true);
    animatorHandler->Animator()->Ease(ReachingTime);
    animatorHandler->ClimbMoveState().RunPrompt();
    GravitySuspension::Begin(*this);
    m_Rigidbody->SetVelocity({});
    // Without input he faces the wall upright, rather than leaning the way he last climbed.
    lastInput = {};
}

void ClimbController::RunForced(const engine::RayHit&) {
    if (notClimb) return;
    // While this runs, `Climb` keeps pushing him forward and does not stop for want of a wall.
    forcedRunTimer.Run(ForcedTime);
    Run();
}

void ClimbController::FastStop() {
    // Checked before the flag is set, or the flag would wait and speed up the exit of a later
    // climb.
    if (!Running()) return;
    fastStop = true;
    Stop();
}

/// His feet have ground: he has climbed over the edge.
bool ClimbController::IsOnTop() const {
    const auto isLevel = [](Vector3 normal) { return Angle(normal, Vector3::Up) <= RoofWithin; };
    // The remembered normal counts too, because both rays may have lost the surface by the time he
    // stops.
    return (raycasts->topRaycast.Hit() && isLevel(raycasts->topRaycast.raycastHit.normal)) ||
           (raycasts->bottomRaycast.Hit() && isLevel(raycasts->bottomRaycast.raycastHit.normal)) ||
           isLevel(lastKnownFrontNormal);
}

void ClimbController::Stop() {
    if (!Running()) return;
    standUpTimer.Stop();
    forcedRunTimer.Stop();
    // From here on `Running` is false, so a second call to `Stop` does nothing.
    animatorHandler->SetClimb(false);
    animatorHandler->Animator()->SetSpeed(1);
    animatorHandler->SetFastClimbExit(std::exchange(fastStop, false));
    GravitySuspension::End(*this);

    // These numbers go to the animator as the blend value, so they must match its exits; 3 is left
    // out.
    enum Exit { Over, LetGo, Flip, JumpOff = 4 };
    const bool isJump = playerOwner->PlayerController()->IsJump();
    // The height of his right vector is the sine of the shoulders' slope, so 0.2 allows about 11.5
    // degrees.
    const bool canFlip = IsBelowOverhang() && std::abs(Sceneling()->Right().y) <= LevelShoulders;
    // The order is the priority: a jump wins over standing up on the edge, and that over a flip.
    // Letting go is what remains.
    const Exit exit = isJump ? JumpOff : IsOnTop() ? Over : canFlip ? Flip : LetGo;
    // He faces the wall, so subtracting his forward direction throws him away from it.
    if (isJump) m_Rigidbody->SetVelocity(m_Rigidbody->Velocity() - Sceneling()->Forward() * jumpOutStrenght);
    animatorHandler->SetClimbExitBlend(float(exit));
    climbColliderResizer.Grow(exit == LetGo  ? colliderCommonGrowSpeed
                              : exit == Flip ? colliderFlipGrowSpeed
                                             : colliderStandUpSpeed);

    // With his head below his feet the heading is turned round: a yaw of 30 becomes 210.
    const Quaternion upright =
        Quaternion::Euler(0, Sceneling()->EulerAngles().y + (Sceneling()->Up().y < 0 ? 180 : 0), 0);
    if (exit == Flip)
        characterRotator->Flip(bodyCenter);
    else if (exit == LetGo)
        characterRotator->CommonRotate(upright, bodyCenter);
    else
        characterRotator->StandUp(upright, standUpRotationPoint);
}

/// His animator has forgotten by now that he climbs, so it is too late to stop.
void ClimbController::OnDespawned() { GravitySuspension::End(*this); }

// --- On the wall

void ClimbController::Control(float horizontalAxis, float verticalAxis) {
    const float step = engine::Time::PhysicsDelta();
    const auto& energy = playerOwner->EnergyManager();
    engine::Vector2 input{horizontalAxis, verticalAxis};
    if (!hasEnergyToMove) {
        // Input is dropped even in the step in which he has rested enough; he moves from the next
        // one on.
        hasEnergyToMove = energy->GetCurrentEnergy() > RestedAbove;
        input = {};
    }
    wallTrigger.FixedUpdate();
    // Has to come before the checks below, because the collider goes on growing after the climb
    // has ended.
    climbColliderResizer.Update(step);
    if (notClimb) return Stop();
    if (!Running()) return;
    if (standUpTimer.Done() || (swimController && swimController->IsUnderwater())) return Stop();
    // Hanging still costs no energy. Input also renews the 1.2 seconds for which he is pushed to
    // the wall even while touching it.
    if (input != engine::Vector2()) {
        energy->ConsumeClimbEnergy(step);
        hasEnergyToMove = energy->GetCurrentEnergy() >= ExhaustedBelow;
        lastInput = input;
        recentInputTimer.Run(1.2f);
    }
    // Until the animator is in its climbing states, or about to enter them, the body is not moved
    // here.
    if (animatorHandler->ClimbMachine().RunningNowOrNext()) Climb(input.Length());
}

void ClimbController::Climb(float effort) {
    auto [top, bottom, head] = std::tie(raycasts->topRaycast, raycasts->bottomRaycast, raycasts->headRaycast);
    const bool isTopHit = top.Hit(), isBottomHit = bottom.Hit();
    if (isTopHit || isBottomHit) {
        // Of two hits the one facing more upwards is kept, so that a ledge under either ray is
        // enough for `IsOnTop`.
        const bool isTop = isTopHit && (!isBottomHit || Angle(top.raycastHit.normal, Vector3::Up) <
                                                            Angle(bottom.raycastHit.normal, Vector3::Up));
        lastKnownFrontNormal = (isTop ? top : bottom).raycastHit.normal;
    }
    animatorHandler->SetClimbMove(effort > 0.1f);
    // The same product sets the body's speed below, which keeps hands and wall together: a
    // `moveSpeed` of 1.5 at half effort gives 0.75 for both. At rest the clip plays at its normal
    // speed.
    animatorHandler->Animator()->SetSpeed(effort > 0.1f ? moveSpeed * effort : 1); // the clip climbs a metre a second

    // Needed in each step, even if he does not turn, as it also renews the timer that tells how
    // long the wall has been gone.
    const Vector3 normal = CountNormal();
    const float angle = Angle(normal, Vector3::Up);
    // Between 10 and 170 degrees off straight up there is a wall to climb. Flatter surfaces, or no
    // normal at all, start a countdown that `Control` ends with `Stop`: 0.55 seconds under a
    // ceiling, 0.3 on a floor. It is started only if not yet running, or each step would put off
    // its end.
    if (angle >= LyingWithin && angle <= 180 - LyingWithin && normal != Vector3::Zero)
        standUpTimer.Stop();
    else if (!standUpTimer.Running())
        standUpTimer.Run(angle > 180 - LyingWithin ? 0.55f : 0.3f);

    // While the rope turns him, rotation and velocity are left to it.
    if (!ropeController || !ropeController->FixingRotation) {
        if (IsBelowOverhang()) return Stop();
        Quaternion rotation = m_Rigidbody->Rotation();
        // Without a recent normal he keeps his rotation and moves straight on along it.
        if (cacheNormalTimer.InProgress()) {
            rotation = RotateTowards(rotation, RotationOnWall(normal), rotationSpeed * engine::Time::PhysicsDelta());
            RigidbodyExt::TurnAbout(m_Rigidbody, rotation, head.Hit() ? backRotationPoint : frontRotationPoint);
        }
        m_Rigidbody->SetVelocity(rotation * Vector3::Up * (moveSpeed * effort));
        // Once he touches the wall and has rested for 1.2 seconds the push ends; until then it
        // holds him against the surface and closes gaps.
        if (!wallTrigger.IsTriggered() || recentInputTimer.InProgress() || forcedRunTimer.InProgress())
            m_Rigidbody->AddForce(rotation * Vector3::Forward * (forwardForce * stickingToWallForceMultiplier));
    }
    // Progress counts from the last usable normal, since each one restarts the timer.
    if (!forcedRunTimer.InProgress() && !HittingWall() && cacheNormalTimer.GetProgress() > LongestWithoutWall) Stop();
}

Vector3 ClimbController::FindNormal() const {
    auto [top, bottom, head, edge] =
        std::tie(raycasts->topRaycast, raycasts->bottomRaycast, raycasts->headRaycast, raycasts->topEdgeRaycast);
    const bool isTop = top.HitClimbable(), isBottom = bottom.HitClimbable(), isEdge = edge.HitClimbable();
    // A surface in front of the head comes first, so he turns onto it before the wall below has
    // ended.
    if (head.HitClimbable()) return head.raycastHit.normal;
    // The mean leads him smoothly round a bend: normals at 0 and 40 degrees give 20. It is shorter
    // than a unit vector, so only its direction may be used.
    if (isTop) return isBottom ? (top.raycastHit.normal + bottom.raycastHit.normal) / 2 : top.raycastHit.normal;
    if (isEdge) return isBottom ? (edge.raycastHit.normal + bottom.raycastHit.normal) / 2 : edge.raycastHit.normal;
    return isBottom ? bottom.raycastHit.normal : Vector3::Zero;
}

/// The normal of the wall to face. Where it is horizontal, the wall before it defines which way is up.
Vector3 ClimbController::CountNormal() {
    const Vector3 normal = FindNormal();
    const bool isKnown = cacheNormalTimer.InProgress();
    if (normal == Vector3::Zero) return isKnown ? cachedNormal : normal;
    // Looking straight up or down leaves the roll undefined. A twentieth of the last wall's normal
    // tilts the view by about 3 degrees if that wall was vertical, which settles it. The timer is
    // not renewed here, so this lasts half a second at most; after that the normal counts as
    // unknown.
    for (const Vector3 level : {Vector3::Up, Vector3::Down})
        if (Angle(normal, level) <= StraightWithin) return isKnown ? level + cachedNormal * 0.05f : Vector3::Zero;
    cacheNormalTimer.Run(NormalSeconds);
    return cachedNormal = normal;
}

/// Faces the wall, head towards the stick.
Quaternion ClimbController::RotationOnWall(Vector3 normal) const {
    const Quaternion facing = Quaternion::Look(-normal);
    // The last input outlives the release of the stick, so he rests in the pose in which he
    // climbed.
    if (lastInput == engine::Vector2()) return facing;
    // The angle has no sign, so the side comes from x: an input of (1, 0) gives 90 and a roll of
    // -90, (-1, 0) a roll of 90.
    const float roll = Angle(lastInput, engine::Vector2{0, 1});
    return facing * Quaternion::AngleAxis(lastInput.x > 0 ? -roll : roll, Vector3::Forward);
}

// --- Contacts

void ClimbController::OnUpdate(float) {
    // Entering is reported once, but the contact lasts, so it is marked again in every frame until
    // he leaves.
    if (activeClimbingTransform) wallTrigger.MarkTrigger(activeClimbingTransform);
}

void ClimbController::OnContactEnter(const engine::Contact& contact) {
    if (contact.object->Layer() == Layers::Climbable) activeClimbingTransform = contact.collider;
}

void ClimbController::OnContactExit(const engine::Contact& contact) {
    // Objects are compared, not colliders: leaving another collider of the same object ends the
    // contact as well.
    if (activeClimbingTransform && activeClimbingTransform->Sceneling() == contact.collider->Sceneling())
        activeClimbingTransform = {};
}

void ClimbController::OnTriggerStay(const Ref<engine::Collider>& other) {
    // The first flag acts at once. The second is used up by the next physics step, so the ban
    // lasts only while these calls keep coming.
    if (other->Sceneling()->Tag() == Tags::NotClimb) notClimb = m_IsInNotClimb = true;
}

/// Such a place may also have been switched off around him.
void ClimbController::OnPhysicsStep(float) { notClimb = std::exchange(m_IsInNotClimb, false); }

}
