/*
 * Takes a garbage container through its life: waiting on its spot, blinking as the job's target,
 * being lifted and emptied, falling off a truck and filling up again. Initialize must come first,
 * since it finds the parts and records the pose that later resets return to. After that, calls
 * from outside change the flags and start countdowns, and UpdateState carries out what is due when
 * one ends. Effects come through blueprint callbacks, so the stink callback checks the state again
 * on arrival.
 */
#include "world/jobs/garbage/ContainerParameters.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/jobs/garbage/DumpsterManager.h"
#include "world/jobs/garbage/GarbageSettings.h"
#include "world/map/MapIcon.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/props/StreetObjects.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::AIPointController) {
    ENGINE_FIELD(virtualBack);
    ENGINE_FIELD(virtualLeft);
    ENGINE_FIELD(virtualRight);
    ENGINE_FIELD(finish);
}
ENGINE_DESCRIBE(App::ContainerParameters) {
    ENGINE_FIELD(MainCollider);
    ENGINE_FIELD(Colliders);
    ENGINE_FIELD(garbageTruckDetector);
    ENGINE_FIELD(contactCollider);
    ENGINE_FIELD(effects);
    ENGINE_FIELD(garbageBagsEffectParent);
    ENGINE_FIELD(shinkEffectPosition);
    ENGINE_FIELD(leftDoor);
    ENGINE_FIELD(rightDoor);
    ENGINE_FIELD(leftPulsingLine);
    ENGINE_FIELD(rightPulsingLine);
}

namespace App {

using engine::Ref;

namespace {

constexpr float BlinkingLimit = 120; ///< seconds

/// True in the frame in which a countdown ends.
bool RunsOut(float& secondsLeft, float deltaTime) {
    // With 0.1 left and frames of 0.04 the value goes to 0.06, 0.02 and -0.02; the third call
    // returns true. Zero then marks the countdown as idle, so it does not fire again.
    if (secondsLeft <= 0 || (secondsLeft -= deltaTime) > 0) return false;
    secondsLeft = 0;
    return true;
}

}

void ContainerParameters::Initialize(const Ref<DumpsterController>& spot) {
    dumpsterController = spot;
    IsFull = true;
    Collected = false;
    // Parent and pose are taken as they are now, so the container has to stand on its spot when
    // this runs.
    myDefaultParent = Sceneling()->Parent();
    myDefaultPosition = Position();
    myDefaultRotation = Sceneling()->Rotation();
    myCollider = FindComponent<engine::BoxCollider>();
    audioSource = FindComponent<engine::AudioSource>();
    animator = FindInChildren<engine::Animator>();
    aiPointController = FindInChildren<AIPointController>();
    activeMissionMapIcon = FindInChildren<Zt::Map::MapIcon>(true);
    animator->SetEnabled(false);
    ShowMapIcon(false);
    // Emptied first, so that initialising again does not store each lid twice.
    m_LidPoses.Clear();
    for (const Object& lid : {leftDoor, rightDoor})
        if (lid) m_LidPoses.Add({lid, lid->LocalPosition(), lid->LocalRotation()});
}

void ContainerParameters::OnObjectDestroyed() {
    if (activeMissionMapIcon) activeMissionMapIcon->OnDisable();
}

void ContainerParameters::UpdateState(float deltaTime) {
    if (RunsOut(colliderActivatorTimer, deltaTime)) ActivateColliders();
    if (RunsOut(blinkingTimer, deltaTime)) Play(GarbageSettings::DumpsterBlinkingAnimationName);
    if (RunsOut(animatorEnableTimer, deltaTime)) animator->SetEnabled(false);
    // The job's target blinks for as long as it is the target, as the limit is simply renewed. Any
    // other container stops here.
    if (RunsOut(maxBlinkingTimer, deltaTime)) {
        if (InMission)
            maxBlinkingTimer = BlinkingLimit;
        else
            StopAnimation();
    }
    if (RunsOut(toDrainTimer, deltaTime)) Drain();
    if (RunsOut(checkerTimer, deltaTime)) Refill();
    if (RunsOut(animationTimer, deltaTime)) {
        StopAnimation();
        HideStink();
        ShowGuideLines(false);
    }
}

void ContainerParameters::Drain() {
    if (audioSource) audioSource->Play();
    // The flags are read when the countdown ends, not when the lift starts. The player gets the
    // bags only from the job's target, an AI truck from any full container. Collect clears the
    // flags of a full container, so if it comes earlier, only the sound is left.
    if (isPlayer ? InMission : IsFull)
        KeyloadAssetsManager::Instance()->GetBlueprint(
            SettingsManager::GameSettings()->Effects.DumpsterGarbageBagsEffectAddress, true,
            {this, &ContainerParameters::OnGarbageGabgsEffectBlueprintReceived});
}

void ContainerParameters::Refill() {
    IsFull = true;
    Collected = false;
    ClearAIPoint();
    SetActiveSafe(contactCollider, true);
}

void ContainerParameters::StartLift(const Object& parent) {
    // A second call during a lift must not restart the animation and its countdowns.
    if (std::exchange(inLift, true)) return;
    const auto modes = parent->FindInParents<VehicleModesHandler>();
    isPlayer = modes && modes->Mode() == VehicleMode::Player;
    DeactivateCollider();
    // No countdown here: the colliders should stay off on the truck until ResetParent turns them
    // on.
    DeactivateColliders(false);
    SetActiveSafe(garbageTruckDetector, false);
    SetParent(parent);
    ShowGuideLines(false);
    HideStink();
    Play(GarbageSettings::DumpsterUpAnimationName);
    animationTimer = GarbageSettings::DumpsterUpAnimationDelay;
    toDrainTimer = GarbageSettings::DumpsterAudioStartDelay;
}

void ContainerParameters::EndLif(bool toDefaultPosition, bool force) {
    // The exchange comes first in the condition, so inLift is cleared in a forced call too.
    // ActivateCollider below depends on that, because it refuses to work during a lift.
    if (!std::exchange(inLift, false) && !force) return;
    ResetParent();
    StopAnimation();
    ShowGuideLines(false);
    HideStink();
    SetActiveSafe(garbageTruckDetector, true);
    ActivateCollider();
    // A plain release ends here: the container is back under its old parent, but its lids and pose
    // are not reset.
    if (!toDefaultPosition && !force) return;
    ResetState();
    Sceneling()->SetPose(myDefaultPosition, myDefaultRotation);
}

bool ContainerParameters::Collect() {
    // Read before DeactivateMissionDumpster clears it, as the caller needs the old value.
    const bool wasTarget = InMission;
    // An already empty container does not restart its refill countdown.
    if (!std::exchange(IsFull, false)) return wasTarget;
    Collected = true;
    // Minutes to seconds: a setting of 2 gives 120.
    checkerTimer = GarbageSettings::DelayToFullDumpsterInMinutes * 60;
    if (wasTarget) DeactivateMissionDumpster();
    return wasTarget;
}

void ContainerParameters::ResetParent() {
    SetParent(myDefaultParent);
    ActivateColliders();
}

void ContainerParameters::DeactivateEmmiters() {
    ShowGuideLines(false);
    ResetState();
}

void ContainerParameters::ResetState() {
    for (const LidPose& pose : m_LidPoses) pose.lid->SetLocalPose(pose.position, pose.rotation, pose.lid->LocalScale());
    HideStink();
    Play(GarbageSettings::DumpsterDefaultAnimationName);
    // The animator gets a tenth of a second to show the default state, then UpdateState disables
    // it.
    animatorEnableTimer = 0.1f;
    ShowMapIcon(false);
    ActivateColliders();
}

void ContainerParameters::ResetToDefaultState() {
    // Forced, so it also works on a container that is not being lifted.
    EndLif(true, true);
    ClearAIPoint();
    animator->Rebind();
    // Cancels a pending drain, or its sound and bags would still come after the reset.
    toDrainTimer = 0;
}

void ContainerParameters::OnDestroyDumper() {
    // EndLif does nothing outside a lift, so the container is detached here first; otherwise it
    // could stay attached to the destroyed truck.
    ResetParent();
    EndLif(false, false);
    dumpsterController->OnDestroyDumpster();
}

// --- Collisions

void ContainerParameters::SetCollidersActive(bool isActive) const {
    SetActiveSafe(Colliders, isActive);
    if (MainCollider) MainCollider->SetEnabled(isActive);
}

void ContainerParameters::DeactivateColliders(bool reactivate) {
    SetCollidersActive(false);
    if (reactivate) colliderActivatorTimer = GarbageSettings::TimeToActivateColliders;
}

void ContainerParameters::ActivateCollider() {
    if (myCollider && !inLift) myCollider->SetEnabled(true);
}

void ContainerParameters::DeactivateCollider() {
    if (myCollider) myCollider->SetEnabled(false);
}

void ContainerParameters::ActivatePhysic() {
    if (std::exchange(PhysicActivated, true)) return;
    // Stops a drain that has not begun; the audio source is stopped below for one that has.
    toDrainTimer = 0;
    ResetParent();
    const auto body = Sceneling()->FindOrAdd<engine::Body>();
    body->SetMass(GarbageSettings::LiftingDumpsterMass);
    body->SetUsesGravity(true);
    body->SetKinematic(false);
    const engine::Vector3 direction =
        Sceneling()->DirectionToWorld(Sceneling()->Forward()) + engine::Vector3::Up * 0.5f;
    body->AddForce(direction * GarbageSettings::LiftingExplosionForce);
    if (audioSource) audioSource->Stop();
    // This turns the colliders on, as ResetParent did, so they can only be switched off after it.
    ResetState();
    DeactivateColliders(true); // last: it has to get clear of the truck first
}

void ContainerParameters::DeactivatePhysic() {
    if (!std::exchange(PhysicActivated, false)) return;
    if (const auto body = FindComponent<engine::Body>()) body->Destroy();
    // Does not wait for colliderActivatorTimer, which may still be running.
    ActivateColliders();
}

// --- The job's target

void ContainerParameters::SetAsMissionDumpster() {
    // Reserves the approach point, so CheckAI reports the container as taken.
    aiPointController->IsFull = true;
    // Set before SetBlinking, because the stink callback shows nothing without it.
    InMission = true;
    SetBlinking();
    ShowMapIcon(true);
}

void ContainerParameters::DeactivateMissionDumpster() {
    InMission = false;
    ClearAIPoint();
    ShowGuideLines(false);
    // A blinking countdown left running would start the animation again after the reset.
    animationTimer = blinkingTimer = 0;
    ResetState();
}

void ContainerParameters::SetBlinking() {
    // Blinking would replace the lifting animation and bring back the guide lines that StartLift
    // has hidden.
    if (inLift) return;
    Play(GarbageSettings::DumpsterBlinkingAnimationName);
    KeyloadAssetsManager::Instance()->GetBlueprint(SettingsManager::GameSettings()->Effects.DumpsterShinkAddress, true,
                                                   {this, &ContainerParameters::OnStinkEffectBlueprintReceived});
    ShowGuideLines(true);
    maxBlinkingTimer = BlinkingLimit;
    blinkingTimer = 0.2f; // outlasts a reset of this frame, which disables the animator
}

// --- Looks

void ContainerParameters::Play(engine::Name state) const {
    // The animator is disabled between animations, so it has to be enabled before each one.
    animator->SetEnabled(true);
    animator->Play(state, 0, 0);
}

void ContainerParameters::StopAnimation() const {
    Play(GarbageSettings::DumpsterDefaultAnimationName);
    // Applies the default state now, since the animator is disabled right after and would not get
    // to it.
    animator->Evaluate(0);
    animator->SetEnabled(false);
}

void ContainerParameters::ShowGuideLines(bool isShown) const {
    SetActiveSafe(leftPulsingLine, isShown);
    SetActiveSafe(rightPulsingLine, isShown);
}

void ContainerParameters::ShowMapIcon(bool isShown) const {
    if (activeMissionMapIcon) activeMissionMapIcon->SetEnabled(isShown);
}

void ContainerParameters::HideStink() {
    // Cleared at once: the pool may give the instance to another container.
    const auto stink = std::exchange(stinkGameplayEffect, {});
    // An effect that hangs elsewhere is no longer this container's, and stopping it would take it
    // from its new user.
    if (stink && stink->Sceneling()->Parent() == shinkEffectPosition) stink->Deactivate();
}

Ref<GameplayEffect> ContainerParameters::ShowEffect(const engine::Held<engine::Blueprint>& blueprint,
                                                    const Object& parent) const {
    Ref<GameplayEffect> effect;
    // When no effect can be had the result is empty, and HideStink copes with that.
    if (!StreetObjectBase::TryGetEffect(blueprint, dumpsterController->GameplayDirector(), effect)) return {};
    effect->Activate({}, parent, true);
    effect->Sceneling()->SetLocalPose({}, {}, engine::Vector3::One);
    return effect;
}

void ContainerParameters::OnStinkEffectBlueprintReceived(const Reference&,
                                                         const engine::Held<engine::Blueprint>& blueprint) {
    // Requests can overlap. Without this the earlier effect would be overwritten and could no
    // longer be hidden.
    HideStink();
    // The container may have been lifted or dropped as the target since the request.
    if (InMission && !inLift) stinkGameplayEffect = ShowEffect(blueprint, shinkEffectPosition);
}

void ContainerParameters::OnGarbageGabgsEffectBlueprintReceived(const Reference&,
                                                                const engine::Held<engine::Blueprint>& blueprint) {
    ShowEffect(blueprint, garbageBagsEffectParent);
}

}
