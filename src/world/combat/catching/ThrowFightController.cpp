/*
 * Holds the caught object in the hero's hands from frame to frame and keeps the animator in step
 * with it. Initialize ties the component to its power and leaves it disabled; FindBones enables it
 * for a catch, and OnFrame then turns the hero, moves the object as its grip demands, and drops it
 * when the hero can no longer hold it. Once nothing is held, OnFrame fades the hold pose out and
 * disables the component again. Phase and grip are changed through SetPhase and SetGrip, and
 * delayed steps go through Schedule, so that they can be cancelled together.
 */
#include "world/combat/catching/ThrowFightController.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/Ability.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/weapons/VirtualTarget.h"

// The numbers must match the order of the enum, because SetGrip hands the same integers to the
// animator: BothHands is 3 in both places.
ENGINE_DESCRIBE_ENUM(App::GripType) {
    type.values = {{"None", 0}, {"RightHand", 1}, {"OverHead", 2}, {"BothHands", 3}};
}
ENGINE_DESCRIBE(App::Grip) {
    ENGINE_FIELD(gripType);
    ENGINE_FIELD(canUseDestroyEffect);
    ENGINE_FIELD(localPosition);
    ENGINE_FIELD(localRotation);
    ENGINE_FIELD(hitSound);
    ENGINE_FIELD(takeSound);
}
ENGINE_DESCRIBE(App::ThrowRightHandBehaviour) {}
ENGINE_DESCRIBE(App::ThrowFightController) {
    ENGINE_FIELD(audioSource);
    ENGINE_FIELD(attackSwings);
    ENGINE_FIELD(attackHits);
    ENGINE_FIELD(attackHumanHits);
    ENGINE_FIELD(takeBody);
    ENGINE_FIELD(takeUpToHead);
    ENGINE_FIELD(rippedOff);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(layerMaskAll);
    ENGINE_FIELD(gripHeightToPlayer);
    ENGINE_FIELD(handsGrip);
    ENGINE_FIELD(defaultOverHeadToSpinePosition);
    ENGINE_FIELD(defaultOverHeadToSpineRotation);
    ENGINE_FIELD(defaultBothHandPosition);
    ENGINE_FIELD(defaultBothHandRotation);
    ENGINE_FIELD(forceUpMultiplierHuman);
    ENGINE_FIELD(forceUpMultiplierObject);
    ENGINE_FIELD(glass);
    ENGINE_FIELD(dissolveShader);
    ENGINE_FIELD(dissolveColor);
    ENGINE_FIELD(smokeParticles);
    ENGINE_FIELD(hitParticlesBlueprint);
}

namespace App {

using engine::HumanBone, engine::Quaternion, engine::Ref, engine::Vector3;

constexpr float LongestAirTime = 0.5f;  ///< seconds; then the hero drops what he holds
constexpr float FadedHoldLayer = 0.05f; ///< weight at which the controller is disabled

void ThrowRightHandBehaviour::OnStateEnter(engine::Animator& animator, const engine::StateInfo&, int) {
    animator.SetBool("RightHandThrow", false);
}

// Must run before a catch: FindBones and OnFrame use the player and the animator handler without
// testing them.
void ThrowFightController::Initialize(const Ref<Ability>& power) {
    ability = power;
    SetEnabled(false);
    player = power->PlayerOwner();
    animatorHandler = player->PlayerAnimatorHandler();
    if (smokeParticles) smokeParticles->SetActive(false);
}

void ThrowFightController::OnObjectCreated() {
    gravityTargetManager.Initialize(Sceneling(), sounds.HumanImpacts, sounds.VehicleImpacts);
}

// The layer is reset only if this controller has a grip or the animator shows none. With no grip
// here and 2 in the animator, another power is holding something over the head, and its pose
// stays.
void ThrowFightController::OnObjectDisabled() {
    gravityTargetManager.ClearTargets();
    // Hidden with its power, it can no longer fade the pose out. Another catch power may already use the layer.
    if (animatorHandler && animatorHandler->HoldObjectLayerWeight() > 0 &&
        (grip_tmp != GripType::None || animatorHandler->ObjectGripType() == 0)) {
        player->Animator()->Ease(0.35f);
        animatorHandler->SetHoldObjectLayerWeight(0);
    }
    if (smokeParticles) smokeParticles->SetActive(false);
}

void ThrowFightController::OnObjectDestroyed() {
    // A throw runs on the shared runner and would go on without this component, so it is stopped
    // before the references are cleared.
    StopSequences();
    gravityTargetManager.ClearTargets();
    CleanUp();
}

// Keeps phase_tmp and the animator equal. Entering Attack also plays the swing sound, so each
// swing must pass through here.
void ThrowFightController::SetPhase(Phase phase) {
    phase_tmp = phase;
    if (animatorHandler) animatorHandler->SetObjectPhase(int(phase));
    if (phase == Phase::Attack) PlayRandomSound(attackSwings);
}

void ThrowFightController::SetGrip(GripType grip) {
    grip_tmp = grip;
    if (animatorHandler) animatorHandler->SetObjectGripType(int(grip));
}

void ThrowFightController::PlayRandomSound(const AbilityClips& clips) const { PlayRandom(audioSource, clips); }

// Enabling the component is what starts the calls of OnFrame for this catch.
void ThrowFightController::FindBones() {
    SetEnabled(true);
    const auto& animator = player->Animator();
    spineHero = animator->Bone(HumanBone::Spine);
    leftHandHeroOver = animator->Bone(HumanBone::LeftHand);
    rightHandHeroOver = animator->Bone(HumanBone::RightHand);
    rightHandHero = animator->Bone(HumanBone::RightThumbDistal);
    // Not every skeleton has the thumb bone; the hand itself serves then.
    if (!rightHandHero) rightHandHero = rightHandHeroOver;
}

void ThrowFightController::Schedule(float seconds, void (ThrowFightController::*operation)()) {
    // Handles of calls that have already run are dropped here, so the list does not grow with
    // every swing.
    m_Calls.RemoveAll([](const engine::CallHandle& call) { return !call.IsPending(); });
    m_Calls.Add(CallLater(seconds, [this, operation] { (this->*operation)(); }));
}

// Has a side effect: each call in the air adds the frame's time to outOfGroundTime, so a second
// call in one frame would count it twice. At 0.02 seconds a frame the hero loses his hold after
// about 25 frames off the ground.
bool ThrowFightController::IsHeroInAcceptableState() {
    const PlayerAnimatorHandler& pose = *animatorHandler;
    if (player->Sceneling()->Parent() || player->RagdollHelper()->Ragdolled() || player->RagdollHelper()->StandingUp())
        return false;
    outOfGroundTime = pose.OnGround() ? 0 : outOfGroundTime + engine::Time::Delta();
    return outOfGroundTime <= LongestAirTime && !pose.AreHandsBusy() && !player->IsSittingInAnyVehicle() &&
           player->IsAlive();
}

/// Only a living person who is getting up cannot be caught.
bool ThrowFightController::IsTargetInAcceptableState(const Ref<engine::Sceneling>& target) {
    if (!target) return false;
    const auto pose = target->FindComponent<PlayerAnimatorHandler>();
    const auto health = target->FindComponent<Health>();
    // Vehicles and props lack the pose or the health and so pass. Death is tested before the
    // stand-up states, so a body is accepted whatever they say.
    return !pose || !health || health->Dead() ||
           !(pose->StandUpFromBackState().Running() || pose->StandUpFromBellyState().Running());
}

// Ends the pick-up as well as each swing. With a limit of 3, the first two swings lead back to
// Hold and the third drops the club; a negative limit never equals the count.
void ThrowFightController::ObjectHoldPhase() {
    if (!m_ObjectInHands) return;
    if (m_Sequence)
        return Schedule(0.02f, &ThrowFightController::ObjectHoldPhase); // on slow frames the catch is not through yet
    if (grip_tmp == GripType::OverHead) objectHolder->SetParent(spineHero);
    if (grip_tmp == GripType::BothHands) m_Hold.SetParent(objectHolder);
    SetPhase(Phase::Hold);
    if (grip_tmp != GripType::BothHands || actualObjectAttackHits != maxObjectAttackHits) return;
    ThrowObject(true, 0);
    ability->SetWeponVisibility(true);
}

// --- Holding

void ThrowFightController::OnFrame(float deltaTime) {
    if (phase_tmp == Phase::Attack ||
        (phase_tmp == Phase::Throw && !player->IsSittingInAnyVehicle() && !player->RagdollHelper()->Ragdolled())) {
        // A car is solid again while he throws it, and so the crosshair lies on it.
        const Vector3 target = phase_tmp == Phase::Throw && m_ObjectInHands
                                   ? aimPosition
                                   : player->GameplayDirector()->VirtualTarget()->Sceneling()->Position();
        // Only the flat direction turns the hero, so he stays upright; a target straight above or
        // below him gives no direction and leaves him as he is.
        if (const Vector3 way = (target - player->Position()).Flat(); way != Vector3::Zero)
            player->Sceneling()->SetForward(way);
        Sceneling()->LookAt(target);
    }
    if (!m_ObjectInHands || m_IsLettingGo) {
        // The weight shrinks by a share of itself and never quite reaches zero, hence the
        // threshold. At 60 frames a second the share is 0.05, and from 1 it takes about 59 frames
        // to fall below 0.05.
        if (animatorHandler->HoldObjectLayerWeight() > FadedHoldLayer)
            FadeHoldLayer(0, 3 * deltaTime);
        else
            SetEnabled(false);
    } else if (!IsHeroInAcceptableState()) {
        // This sets m_IsLettingGo, so the next frame takes the branch above and does not drop
        // again.
        ThrowObject(true, 0);
    } else if (phase_tmp != Phase::None) {
        if (grip_tmp == GripType::RightHand)
            MoveInRightHand(deltaTime);
        else if (grip_tmp == GripType::OverHead)
            MoveOverHead(deltaTime);
        else
            MoveInBothHands(deltaTime);
    }
}

// The share is a part of the remaining way, not a fixed step; callers pass a rate times the frame
// time.
void ThrowFightController::FadeHoldLayer(float target, float share) const {
    animatorHandler->SetHoldObjectLayerWeight(engine::Lerp(animatorHandler->HoldObjectLayerWeight(), target, share));
}

void ThrowFightController::MoveInRightHand(float deltaTime) {
    FadeHoldLayer(1, deltaTime);
    // At most 5 metres a second, about 8 centimetres a frame at 60 frames a second, so the holder
    // glides to the hand instead of jumping.
    objectHolder->SetPosition(MoveTowards(objectHolder->Position(), rightHandHero->Position(), 5 * deltaTime));
}

/// A ragdoll is carried by its hips, not as a child of the hand, so that its limbs dangle.
void ThrowFightController::CarryRagdoll(float step) {
    const auto hips = m_Hold && hipsTarget && objectHolder ? hipsTarget->FindComponent<engine::Body>() : nullptr;
    // Hips that are not kinematic belong to the simulation and are not moved here.
    if (!hips || !hips->IsKinematic()) return;
    // A quarter turn from the hero's heading: if he faces 30 degrees, the body is laid at 120.
    const Quaternion across = Quaternion::Euler(90, player->Sceneling()->EulerAngles().y + 90, 0);
    hips->MoveTo(objectHolder->Position() + Vector3::Down * 0.15f, Slerp(hips->Rotation(), across, 3 * step));
}

void ThrowFightController::MoveOverHead(float deltaTime) {
    FadeHoldLayer(1, 10 * deltaTime);
    objectHolder->SetPosition(
        MoveTowards(objectHolder->Position(), spineHero->Position() + currentOverHeadToSpinePosition, 10 * deltaTime));
    // The holder is turned, and the hero kept at his starting rotation, only while lifting. In
    // Hold the holder is a child of the spine and turns with it.
    if (phase_tmp != Phase::PickUp) return;
    objectHolder->SetLocalRotation(
        Slerp(objectHolder->LocalRotation(), Quaternion::Euler(currentOverHeadToSpineRotation), 5 * deltaTime));
    player->Sceneling()->SetRotation(iniPlayerRotation);
}

void ThrowFightController::MoveInBothHands(float deltaTime) {
    FadeHoldLayer(1, 1.5f * deltaTime);
    if (phase_tmp == Phase::Hold || phase_tmp == Phase::Attack) {
        const float share = 15 * deltaTime; // clamped by `Slerp`: below 15 frames a second it would overshoot
        const Quaternion alongHands = Quaternion::Look(leftHandHeroOver->Position() - rightHandHeroOver->Position());
        objectHolder->SetRotation(Slerp(objectHolder->Rotation(), alongHands, share));
        // Here the same number is a distance: at 60 frames a second up to 0.25 metres, while the
        // rotations cover a quarter of what is left.
        m_ObjectInHands->SetLocalPosition(
            MoveTowards(m_ObjectInHands->LocalPosition(), defaultBothHandPosition, share));
        m_ObjectInHands->SetLocalRotation(
            Slerp(m_ObjectInHands->LocalRotation(), Quaternion::Euler(defaultBothHandRotation), share));
    } else if (phase_tmp == Phase::PickUp) {
        const auto hero = player->Sceneling();
        Vector3 angles = hero->EulerAngles();
        // Only the heading is replaced. An object at 90 degrees makes the hero face 70 while he
        // steps to objectToCatchPosition.
        angles.y = Quaternion::Look((m_ObjectInHands->Position() - hero->Position()).Flat()).EulerAngles().y - 20;
        hero->SetPose(MoveTowards(hero->Position(), objectToCatchPosition, 3 * deltaTime),
                      Slerp(hero->Rotation(), Quaternion::Euler(angles), 5 * deltaTime));
    }
}

}
