/*
 * Turns a blow on a character into an animated reaction, a fall, or damage to the machine he sits
 * in. HandleHit filters the blow and stores the chosen move; the next OnUpdate starts it, and
 * later ones end it or hand the body to the ragdoll. Animation changes come back through
 * OnAnimationChange, which switches the body and the simulator in and out of kinematic play.
 * Flinch stands apart: it bends bones in OnLateFrame, on top of whatever pose is there.
 */
#include "world/combat/melee/HitHandler.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RigidbodyHelper.h"
#include "world/combat/melee/AnimationSimulator.h"
#include "world/combat/melee/HitResolver.h"
#include "world/player/CharacterControl.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/RopeController.h"
#include "world/player/SwimController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/IDamageBlocker.h"

ENGINE_DESCRIBE(App::HitHandler) {}

namespace App {

using engine::Ref;
using engine::Vector3;

constexpr float ReactionFade = 0.25f; ///< seconds

void HitHandler::OnInitialize(const Ref<Agent>& agent) {
    damageBlockers.Clear();
    Sceneling()->FindAll(damageBlockers);
    // Both services may be missing; the code below tests for them before each use.
    hitResolver = ServiceLocator::Get<HitResolver>(false);
    animationSimulator = ServiceLocator::Get<AnimationSimulator>(false);
    movementHandler = FightMovementHandler(agent->Animator(), agent->Health());
    // Subscribed after the assignment above, which replaces the handler together with its events.
    movementHandler.OnAnimationChange.Add(this, &HitHandler::OnAnimationChange);
}

void HitHandler::OnDeinitialize() { movementHandler.OnAnimationChange.Remove(this, &HitHandler::OnAnimationChange); }

// Returns false when he is already falling, the blow is blocked or a machine takes it, and true
// otherwise, even if no reaction was found. His own health is not touched here.
bool HitHandler::HandleHit(const FightHitDefinition& hit, const Ref<engine::Sceneling>& aggressor) {
    if (!isInitialized || WillRagdoll() || humanOwner->RagdollHelper()->Ragdolled()) return false;
    // Asked before the blockers, so even a blow they would stop knocks him out of flight, a climb
    // or a swim.
    if (TryKnockOutOfMovementMode()) return true;
    if (IsInjuryBlocked(hit.damage)) return false;
    if (const auto& animator = humanOwner->PlayerAnimatorHandler(); animator->UseTank() || animator->UseAnimal()) {
        // He sits inside: the blow lands on the machine.
        const auto vehicle = humanOwner->GetVehicle();
        if (vehicle && vehicle->health) vehicle->health->ApplyDamage(hit.damage, DamageTypes::Punch, aggressor, {}, 1);
        return false;
    }
    if (humanOwner->IsSittingInAnyVehicle()) return true; // staggering, he would leave the saddle

    hitMovementDefinition = hitResolver ? hitResolver->ResolveHit(hit, aggressor, Sceneling()) : nullptr;
    if (!hitMovementDefinition) {
        engine::Log::Warning("'{0}' has no reaction to a hit of height {1} and power {2}", Sceneling()->Name(),
                             int(hit.height), int(hit.power));
        return true;
    }
    const bool isStagger = hit.power == FightHitPower::Stagger;
    // The push follows the aggressor's facing, turned by the offset, not the line between the two:
    // a facing of 90 degrees with an offset of 90 pushes toward 180.
    if (isStagger)
        ragdollDirection =
            engine::Quaternion::Euler(aggressor->EulerAngles() + Vector3{0, hit.yAngleOffset, 0}) * Vector3::Forward;
    // A lighter blow sets zero, which also ends the push of an earlier stagger.
    SetExtraVelocity(isStagger ? ragdollDirection : Vector3());
    return true;
}

bool HitHandler::TryKnockOutOfMovementMode() const {
    const auto isOn = [](const auto& controller) { return controller && controller->Running(); };
    const bool falls =
        isOn(owner->GetAgentComponent<GlideController>()) || isOn(owner->GetAgentComponent<ClimbController>()) ||
        isOn(owner->GetAgentComponent<FlyController>()) || isOn(owner->GetAgentComponent<SwimController>());
    const auto rope = owner->GetAgentComponent<RopeController>();
    if (!falls && !isOn(rope)) return false;
    // Someone being pulled by the rope just lets go; in the other modes he goes limp.
    if (!falls && humanOwner->PlayerAnimatorHandler()->PullRope())
        rope->Stop();
    else
        humanOwner->RagdollHelper()->SetRagdolled(true);
    return true;
}

bool HitHandler::IsInjuryBlocked(float damage) const {
    // The blockers were gathered in OnInitialize, so one added later is not asked, and an empty
    // reference is passed over.
    return damageBlockers.Find(
        [damage](const Ref<IDamageBlocker>& blocker) { return blocker && blocker->IsDamageBlocked(damage); });
}

void HitHandler::SetExtraVelocity(Vector3 velocity) const {
    if (const auto hero = owner.As<PlayerAgent>()) {
        if (hero->CharacterControl()) hero->CharacterControl()->ExtraVelocity = velocity;
    } else if (const auto enemy = owner.As<EnemyAgent>()) {
        if (enemy->AICharacterController()) enemy->AICharacterController()->ExtraVelocity = velocity;
    } else if (const auto animal = owner.As<Animal>()) {
        animal->ExtraVelocity = velocity;
    }
}

void HitHandler::OnUpdate(float deltaTime) {
    // Runs on each frame of a full ragdoll, so no reaction can start or linger under it.
    if (humanOwner->RagdollHelper()->VeryRagdolled()) return Clear();
    movementHandler.UpdateStates();
    if (hitMovementDefinition) {
        // A stored hit goes first and replaces a running move. The exchange empties the field, so
        // the hit starts once.
        movementHandler.Run(*std::exchange(hitMovementDefinition, nullptr));
    } else if (movementHandler.MustExit()) {
        Interrupt();
    } else if (movementHandler.MustRagdollize()) {
        Ragdollize(deltaTime);
    }
}

void HitHandler::Ragdollize(float deltaTime) {
    const FightMovementDefinition& move = *movementHandler.Definition();
    // Root motion in m/s, so that the body falls on at the speed it had: 0.05 m in a 0.02 s frame
    // gives 2.5. It is read before the ragdoll takes over, and a zero frame time gives no speed.
    const Vector3 rootMotion = deltaTime > 0 ? owner->Animator()->DeltaPosition() / deltaTime : Vector3();
    const auto ragdoll = humanOwner->RagdollHelper();
    ragdoll->SetRagdolled(true);
    ragdoll->SetRagdollVelocity(move.useCustomRagdollSpeed ? Sceneling()->DirectionToWorld(move.ragdollSpeed)
                                                           : rootMotion + ragdollDirection);
    // Not Interrupt, which would fade the animator back to the grounded state.
    movementHandler.Clear();
}

void HitHandler::Flinch(Vector3 way) {
    // Whoever shoots at him hardly sees him lean back, but sees him twist: to one side, and to the other the next time.
    m_FlinchSide = -m_FlinchSide;
    // Halfway between the axis that tips him along the blow and the vertical one that twists him.
    // For a blow along +Z with side 1 it is (0.71, 0.71, 0); side -1 flips the middle number.
    m_FlinchAxis = (Cross(Vector3::Up, way.Flat()).Unit() + Vector3::Up * m_FlinchSide).Unit();
    m_SinceFlinch = 0;
}

void HitHandler::OnLateFrame(float deltaTime) {
    if (!isInitialized) return;
    // The copied pose comes first; after the flinch it would overwrite the bent bones.
    if (RunningKinematic() && animationSimulator) animationSimulator->CopyVictimPose(*owner);
    if (m_FlinchAxis != Vector3::Zero) UpdateFlinch(deltaTime);
}

void HitHandler::UpdateFlinch(float deltaTime) {
    constexpr float Rise = 0.05f, Duration = 0.45f, Angle = 22; // seconds, degrees for each of the two bones
    m_SinceFlinch += deltaTime;
    const float left = 1 - m_SinceFlinch / Duration;
    const auto& animator = owner->Animator();
    const bool isMoving =
        left > 0 && animator && animator->IsEnabled() && !humanOwner->RagdollHelper()->VeryRagdolled();
    if (!isMoving) {
        // A zero axis marks that no flinch is running, and OnLateFrame tests for it.
        m_FlinchAxis = {};
        return;
    }
    // Rises fast and fades out along a square: about 17.4 degrees at 0.05 s, 5.5 at 0.225 s and
    // none at 0.45 s.
    const float angle = Angle * left * left * engine::Clamp01(m_SinceFlinch / Rise);
    const auto turn = [&](engine::HumanBone bone, float by) {
        if (const auto part = animator->Bone(bone))
            part->SetRotation(engine::Quaternion::AngleAxis(by, m_FlinchAxis) * part->Rotation());
    };
    // The chest hangs from the spine, so it gets the spine's turn plus its own, twice the angle in
    // all. The arms turn back by just that much about the same axis.
    turn(engine::HumanBone::Spine, angle);
    turn(engine::HumanBone::Chest, angle);
    for (const auto arm : {engine::HumanBone::LeftUpperArm, engine::HumanBone::RightUpperArm})
        turn(arm, -2 * angle); // he aims on
}

bool HitHandler::WillRagdoll() const {
    // The test for a running move matters: without it, any dead victim would count as about to
    // fall. A hit still waiting for OnUpdate counts too.
    return (movementHandler.Definition() && movementHandler.WillRagdollize()) ||
           (hitMovementDefinition && movementHandler.WillRagdollize(hitMovementDefinition));
}

void HitHandler::RunCustomMovement(std::string_view tid) {
    if (const auto* move = hitResolver ? hitResolver->ResolveCustomMovementDefinition(tid) : nullptr)
        RunCustomMovement(*move);
}

void HitHandler::RunCustomMovement(const FightMovementDefinition& move) {
    // A waiting hit is dropped, or the next OnUpdate would replace this move with it.
    hitMovementDefinition = nullptr;
    movementHandler.Run(move);
}

void HitHandler::Interrupt() {
    if (!Running()) return;
    movementHandler.Clear();
    humanOwner->PlayerAnimatorHandler()->GroundedState().RunCrossFixed(ReactionFade);
}

void HitHandler::Clear() {
    hitMovementDefinition = nullptr;
    movementHandler.Clear();
    // Needed although OnAnimationChange does the same: that event is not raised when no move runs,
    // yet a waiting hit may have set a push already.
    SetExtraVelocity({});
}

void HitHandler::OnAnimationChange(FightMovementHandler::Animation old, FightMovementHandler::Animation next) {
    const bool isKinematic = next && next->kinematic;
    // The old simulation stops before a new one may start below, for one kinematic animation can
    // follow another.
    if (old && old->kinematic && animationSimulator) animationSimulator->StopVictimSimulation();
    if (const auto& body = humanOwner->RigidbodyHelper()) body->SetKinematic(isKinematic, this);
    if (isKinematic && animationSimulator) {
        // Eases only on entry; between two kinematic animations he is already in place.
        if (!old || !old->kinematic) owner->Animator()->EaseMove(AnimationSimulator::MeetingTime);
        animationSimulator->RunVictimSimulation(next->Hash());
    }
    // With another hit waiting, the velocity already belongs to that hit and must stay.
    if (!next && !hitMovementDefinition)
        SetExtraVelocity({}); // a stagger's push ends with the stagger, however that ends
}

}
