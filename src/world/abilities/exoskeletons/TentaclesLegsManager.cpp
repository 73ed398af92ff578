/*
 * Raises the hero on tentacle legs, walks him and sets him down again, as a state machine advanced
 * by `OnUpdate`. `Activate` saves his capsule and waits for the standing-up animation, whose
 * notification starts the growth and whose exit leads through `Up` to `Ready`. In `Ready`,
 * `OnUpdate` stores the stick in `m_Move` and `OnFixedUpdate` turns it into velocity. `Stop` leads
 * back to `OnLow`, at once or by way of `Lowering` and `Low`, and `OnLow` restores the capsule
 * saved by `Activate`.
 */
#include "world/abilities/exoskeletons/TentaclesLegsManager.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacles.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/AnimationBehaviour.h"

namespace App {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

constexpr float GrowthSpeed = 0.5f, SinkSpeed = 0.25f; ///< metres per second, of the capsule's height and centre
constexpr float FullHeight = 3;                        ///< metres, as the next two
constexpr float FullCenter = 0.6f, LowestGrowingCenter = 0.7f;
constexpr float StickMemory = 0.25f; ///< seconds

TentaclesLegsManager::TentaclesLegsManager(const Ref<ExoskeletonTentacles>& exoskeleton)
    : m_TentaclesExoskeleton(exoskeleton), m_Input(ServiceLocator::GetInput()) {}

void TentaclesLegsManager::Activate() {
    if (m_IsActivate) OnLow(); // or the grown capsule would be remembered as his own
    m_IsActivate = true;
    const auto player = m_TentaclesExoskeleton->PlayerAgent();
    m_OriginalCenter = player->CapsuleCollider()->Center();
    m_OriginalHeight = player->CapsuleCollider()->Height();
    const float speed = AgentExtensions::GetAttributeValue(player, AttributeType::MovementSpeed);
    // An attribute of zero or less would leave him standing still, so the default takes its place.
    m_MovementSpeed = speed > 0 ? speed : DefaultMovementSpeed;
    player->PlayerAnimatorHandler()->SetUseTentaclesLegs(true);
    const auto& animator = m_TentaclesExoskeleton->TentaclesAnimatorHandler();
    animator->SetIsActiveLegs(true);
    const auto behaviour = animator->FindAnimationBehaviourByID(StandingUP_AnimationID);
    // Without that animation nothing would report the end of the rise, so he is ready at once,
    // with his capsule not grown.
    if (!behaviour) return OnLiftUp();
    behaviour->OnExit = WhileAlive(this, &TentaclesLegsManager::OnExitStandingUP);
    behaviour->OnNotify().AddUnique(this, &TentaclesLegsManager::StandingUp_OnNotify);
}

// Both only count while he is still rising: the animation also ends when the legs are stopped.
void TentaclesLegsManager::StandingUp_OnNotify() {
    if (m_IsActivate && m_State == LegsState::None) m_State = LegsState::Uplifting;
}

void TentaclesLegsManager::OnExitStandingUP() {
    // `OnLow` sets the state back to `None`, so the state alone cannot tell a rise from legs
    // already stopped; `m_IsActivate` does.
    if (m_IsActivate && (m_State == LegsState::None || m_State == LegsState::Uplifting)) m_State = LegsState::Up;
}

void TentaclesLegsManager::Stop(bool isForceStop) {
    if (!m_IsActivate) return;
    if (isForceStop)
        OnLow();
    else
        m_State = LegsState::Lowering;
}

void TentaclesLegsManager::OnLow() {
    m_IsActivate = false;
    // The next `Activate` counts on `None`: in another state the animation's notification would be
    // ignored.
    m_State = LegsState::None;
    m_Move = {};
    m_TentaclesExoskeleton->TentaclesAnimatorHandler()->SetIsActiveLegs(false);
    const auto player = m_TentaclesExoskeleton->PlayerAgent();
    if (!player) return;
    player->PlayerAnimatorHandler()->SetUseTentaclesLegs(false);
    player->CapsuleCollider()->SetHeight(m_OriginalHeight);
    player->CapsuleCollider()->SetCenter(m_OriginalCenter);
}

void TentaclesLegsManager::OnUpdate(float deltaTime) {
    if (!m_IsActivate) return;
    switch (m_State) {
    case LegsState::Uplifting: OnUpLifting(deltaTime); break;
    case LegsState::Up: m_State = LegsState::Ready; break;
    // One frame here and one in `Low`: after `Stop(false)` the first update moves on to `Low` and
    // the second calls `OnLow`.
    case LegsState::Lowering: m_State = LegsState::Low; break;
    case LegsState::Low: OnLow(); break;
    case LegsState::Ready: Move(Stick().x, Stick().y); break;
    case LegsState::None: break;
    }
    // The states above still advance while he is a ragdoll; just the blending of the leg animation
    // pauses.
    if (AgentExtensions::IsRagdolled(m_TentaclesExoskeleton->PlayerAgent())) return;
    const auto& animator = m_TentaclesExoskeleton->TentaclesAnimatorHandler();
    animator->LegsWalkTree->Update(deltaTime);
    animator->StrafeX->Update(deltaTime);
    animator->StrafeY->Update(deltaTime);
}

void TentaclesLegsManager::OnUpLifting(float deltaTime) {
    const auto capsule = m_TentaclesExoskeleton->PlayerAgent()->CapsuleCollider();
    const float height = capsule->Height() + GrowthSpeed * deltaTime;
    Vector3 center = capsule->Center();
    // From height 1.8 and centre 0.9, a frame of 0.02 s gives 1.81 and 0.895. The centre stops at
    // 0.7 after 0.8 s, and the height passes 3 after about 2.4 s, when the centre drops to 0.6.
    // The capsule then reaches 0.9 below its object's origin (0.6 - 1.5), which is what raises
    // him.
    center.y = height > FullHeight ? FullCenter : std::max(LowestGrowingCenter, center.y - SinkSpeed * deltaTime);
    capsule->SetHeight(std::min(height, FullHeight));
    capsule->SetCenter(center);
}

/// The on-screen stick or a gamepad, or the keys.
Vector2 TentaclesLegsManager::Stick() const {
    const Vector2 stick = m_Input->Joystick.GetAxes(), keys = m_Input->KeyboardJoystick.GetAxes();
    // The larger deflection wins and the two are not added; on a tie the keys do.
    return stick.LengthSquared() > keys.LengthSquared() ? stick : keys;
}

void TentaclesLegsManager::Move(float x, float y) {
    // A dead hero takes no new input. His last `m_Move` stays until `m_CleanTimer` runs out.
    if (m_TentaclesExoskeleton->PlayerAgent()->Health()->GetCurrentHealth() <= 0) return;
    m_Move = {x, y};
    // Both axes at 1 have length 1.41 and are cut to 1, so diagonals are no faster. Shorter input
    // keeps its length and gives a slower walk.
    if (m_Move.Length() > 1) m_Move = m_Move.Unit();
    m_CleanTimer = StickMemory;
}

void TentaclesLegsManager::OnFixedUpdate(float fixedDeltaTime) {
    if (!m_IsActivate || m_State != LegsState::Ready) return;
    UpdateMovement(fixedDeltaTime);
    m_CleanTimer = std::max(0.0f, m_CleanTimer - fixedDeltaTime);
    // The clamp above makes the timer end at exactly 0. With steps of 0.02 s, 0.25 s without input
    // last 13 steps.
    if (m_CleanTimer == 0) m_Move = {};
}

// Also turns the hero towards the direction it returns, although it is const. Without a direction
// he keeps his rotation, as there is nothing to look along.
Vector3 TentaclesLegsManager::MoveAccordingToCameraDirection(float deltaTime) const {
    const auto camera = ServiceLocator::GetCamera()->Sceneling();
    const Vector3 direction = camera->Forward().Flat() * m_Move.y + camera->Right().Flat() * m_Move.x;
    const auto hero = m_TentaclesExoskeleton->PlayerAgent()->Sceneling();
    if (direction != Vector3::Zero)
        hero->SetRotation(Slerp(hero->Rotation(), engine::Quaternion::Look(direction), m_RotationSpeed * deltaTime));
    return direction;
}

void TentaclesLegsManager::UpdateMovement(float deltaTime) {
    const auto player = m_TentaclesExoskeleton->PlayerAgent();
    const auto& body = player->Rigidbody();
    const float speed = m_Move.Length() * m_MovementSpeed;
    // The direction only steers, since its length is replaced by `speed`: half a deflection at 10
    // m/s gives 5 m/s. The vertical velocity is carried over, or each step would cancel his fall.
    body->SetVelocity(MoveAccordingToCameraDirection(deltaTime).Unit() * speed + Vector3::Up * body->Velocity().y);
    // Multiplied by the mass because this is a force; the resulting acceleration is the same for a
    // light or a heavy body.
    body->AddForce(engine::Physics::Gravity() * (body->Mass() * m_GravityMultiplicator));

    const auto& animator = m_TentaclesExoskeleton->TentaclesAnimatorHandler();
    // A deflection of exactly 0.5 still walks, at 0.75; anything above it runs, at 1.
    animator->SetForward(speed == 0 ? 0 : m_Move.Length() > m_RunThreshold ? m_AnimSpeedRun : m_AnimSpeedWalk);
    const Vector2 stick = Stick();
    player->PlayerAnimatorHandler()->StrafeX().BlendTo(stick.x);
    player->PlayerAnimatorHandler()->StrafeY().BlendTo(stick.y);
    animator->StrafeX->BlendTo(stick.x);
    animator->StrafeY->BlendTo(stick.y);
}

}
