/*
 * Strikes a distant target at set times after activation. CanActivate picks and stores the target,
 * OnActivated starts one timer per entry of applyDamageInTimes, and OnUpdate calls ApplyDamage as
 * each runs out. A strike on a vehicle dents it and passes through OnVehicleApplyDamage, which can
 * make the driver the target of the strikes that follow; a strike on a person plays a reaction, an
 * effect and a scream. AbilityVoodoo keeps this course, adds a puppet and a knife held in the
 * hero's hands, and treats the drivers of cars differently.
 */
#include "world/abilities/summons/AbilityRemoteAttack.h"

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/Agent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/damage/CrumpleMesh.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE(App::AbilityRemoteAttack) {
    ENGINE_FIELD(power);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(applyDamageInTimes);
    ENGINE_FIELD(disableHeroAnimationTime);
    ENGINE_FIELD(effectEnemyHitBlueprint);
    ENGINE_FIELD(humanDamageMultiplier);
    ENGINE_FIELD(vehicleDamageMultiplier);
    ENGINE_FIELD(AnimationIDEnemyFrom);
    ENGINE_FIELD(AnimationIDEnemyTo);
    ENGINE_FIELD(audioSourceScream);
}

ENGINE_DESCRIBE(App::AbilityVoodoo) {
    ENGINE_FIELD(effectPuppetHit);
    ENGINE_FIELD(puppet);
    ENGINE_FIELD(knife);
}

namespace App {

using engine::Blueprint, engine::Held, engine::HumanBone, engine::Quaternion, engine::Random, engine::Ref,
    engine::Vector3;

bool AbilityRemoteAttack::CanActivate() {
    // Leaves before the target is touched, so asking during an attack does not change whom it
    // strikes.
    if (IsRunning() || !IsAbilityAvaiableInRunningMode()) return false;
    // The choice is kept for OnActivated, which does nothing without a target.
    target = GetTargetByCameraView();
    return bool(target);
}

Ref<engine::Sceneling> AbilityRemoteAttack::GetTargetByCameraView() {
    const auto camera = gameplayDirector->Camera()->Sceneling();
    // Candidates come nearest first, so the first one to pass all tests is taken. Those without
    // health, dead or out of reach are passed over.
    for (const auto& candidate : TargetingManager::NearestByTags({Tags::Vehicle, Tags::Enemy}, Owner()->Position())) {
        const auto health = HealthOf(candidate);
        if (!health || health->Dead() || Distance(candidate->Position(), Owner()->Position()) > GetFinalDistance())
            continue;
        // Reach is measured from the hero but the angle from the camera. 120 degrees to either
        // side is wide: it rules out what lies well behind the view, not what is merely off the
        // screen.
        if (Angle(camera->Rotation(), Quaternion::Look(candidate->Position() - camera->Position())) <= 120)
            return candidate;
    }
    return {};
}

void AbilityRemoteAttack::OnActivated(Vector3 position) {
    if (!target) return;
    animationHeroOffTimer.Run(disableHeroAnimationTime);
    PlayCastAnimation();
    damageTimers.Clear();
    // All timers start together, so the times count from activation and not from the strike
    // before: 0.5 and 1.2 strike 0.7 seconds apart.
    for (const float seconds : applyDamageInTimes) damageTimers.Add(DurationTimer()).Run(seconds);
    Ability::OnActivated(position);
}

void AbilityRemoteAttack::OnUpdate(float) {
    if (animationHeroOffTimer.Done()) {
        animationHeroOffTimer.Stop();
        // Lets go of the hero's cast pose while the attack itself may still have strikes to come.
        SetCastPose(0);
    }
    for (DurationTimer& timer : damageTimers) {
        if (!timer.Done()) continue;
        // Stopped before the strike, so that each timer strikes once.
        timer.Stop();
        // The target is read anew for each strike, as an earlier one may have moved it from a
        // vehicle to its driver.
        ApplyDamage(target.Get());
    }
}

void AbilityRemoteAttack::OnDeactivated() {
    // Strikes still to come are dropped when the power ends early.
    for (DurationTimer& timer : damageTimers) timer.Stop();
    animationHeroOffTimer.Stop();
    Ability::OnDeactivated();
}

void AbilityRemoteAttack::ApplyDamage(const Ref<engine::Sceneling>& victim) {
    if (!victim) return;
    // Looks up the hierarchy, so a victim that is part of a vehicle counts as the vehicle.
    const auto vehicle = victim->FindInParents<VehicleComponents>();
    bool isVehicle = bool(vehicle);
    if (vehicle) {
        HitVehicle(victim);
        // The call may clear isVehicle, which decides the damage below, so it has to come before
        // Hurt.
        if (vehicle->GetCurrentDriver()) OnVehicleApplyDamage(vehicle, isVehicle);
    } else {
        HitHumanoid(victim);
    }
    Hurt(victim, GetDamage(isVehicle), DamageTypes::Punch);
}

void AbilityRemoteAttack::HitVehicle(const Ref<engine::Sceneling>& victim) {
    const Vector3 chest = Owner()->Position() + Vector3::Up;
    for (const auto& part : GetComponentsInChildrenSafe<CrumpleMesh>(victim))
        if (Random::Value() < 0.25f)
            Dent(part, -AwayFrom(chest, part),
                 part->Sceneling()->Position() + Vector3{Random::Range(-1.0f, 1.0f), 0, Random::Range(-1.0f, 1.0f)});
    for (const auto& item : GetComponentsInChildrenSafe<BreakableItem>(victim))
        if (Random::Value() < 0.25f) Break(item, -AwayFrom(chest, item));
}

void AbilityRemoteAttack::HitHumanoid(const Ref<engine::Sceneling>& victim) {
    constexpr int RemoteHitChoke = 601;
    const auto animator = victim->FindComponent<PlayerAnimatorHandler>();
    const auto ragdoll = victim->FindComponent<RagdollHelper>();
    // A victim already in a knockout animation or ragdolled keeps it; the effect and the scream
    // below come all the same.
    if (animator && animator->KOAnimationID() == 0 && !(ragdoll && ragdoll->Ragdolled())) {
        animator->SetChoke(RemoteHitChoke);
        // The upper bound of a whole-number range is left out, hence the + 1: from 3 to 5 gives 3,
        // 4 or 5.
        animator->SetKOAnimationID(float(Random::Range(AnimationIDEnemyFrom, AnimationIDEnemyTo + 1)));
    }
    DisplayHitEffect(effectEnemyHitBlueprint, victim->Position() + Vector3::Up * 0.75f);
    TryDoLongScream(victim);
}

void AbilityRemoteAttack::TryDoLongScream(const Ref<engine::Sceneling>& victim) {
    const auto fire = victim->FindComponent<HumanFireManager>();
    // A scream that is still playing is not overlaid by the next strike. The clips are those the
    // victim's HumanFireManager holds, so a victim without one stays silent.
    if (!fire || HealthOf(victim)->Dead() || !audioSourceScream || audioSourceScream->IsPlaying()) return;
    if (const auto clips = fire->GetYellClips(); !clips.IsEmpty())
        audioSourceScream->PlayOneShot(CollectionExtensions::GetRandomElement(clips));
}

void AbilityRemoteAttack::OnVehicleApplyDamage(const Ref<VehicleComponents>& vehicleComponents, bool& isVehicle) {
    const auto driver = vehicleComponents->KickOffCurrentDriver(true, false);
    // With a driver thrown out the strike counts as one on a person, and the following ones go to
    // him. If nobody came out, the vehicle stays the target.
    isVehicle = !driver;
    if (driver) target = driver->Sceneling();
}

void AbilityRemoteAttack::DisplayHitEffect(const Held<Blueprint>& effect, Vector3 position) {
    SpawnTimed(effect, position, {}, 3);
}

void AbilityVoodoo::Initialization() {
    const auto& animator = AgentOwner()->Animator();
    // Without an animator both hands stay empty, and the next activation tries again.
    if (!animator) return;
    leftHandTransform = animator->Bone(HumanBone::LeftHand)->FindDeep("WeaponSlot");
    rightHandTransform = animator->Bone(HumanBone::RightHand)->FindDeep("Voodoo");
}

void AbilityVoodoo::OnActivated(Vector3 position) {
    if (!leftHandTransform || !rightHandTransform) Initialization();
    // The props show when both hands were found; the attack goes ahead either way.
    for (const auto& prop : {puppet, knife}) SetActiveSafe(prop, leftHandTransform && rightHandTransform);
    // Placed at once, so the props do not wait for the first update to reach the hands.
    FollowHands();
    AbilityRemoteAttack::OnActivated(position);
}

void AbilityVoodoo::FollowHands() {
    if (!leftHandTransform || !rightHandTransform) return;
    knife->SetPose(rightHandTransform->Position(), rightHandTransform->Rotation());
    puppet->SetPose(leftHandTransform->Position(), leftHandTransform->Rotation());
}

void AbilityVoodoo::OnUpdate(float deltaTime) {
    // Has to run before the base update, which stops the timers that are done; afterwards none
    // would be left to show an effect on the puppet.
    for (const DurationTimer& timer : damageTimers)
        if (timer.Done()) DisplayHitEffect(effectPuppetHit, puppet->Position());
    FollowHands();
    AbilityRemoteAttack::OnUpdate(deltaTime);
}

void AbilityVoodoo::OnDeactivated() {
    for (const auto& prop : {puppet, knife}) SetActiveSafe(prop, false);
    AbilityRemoteAttack::OnDeactivated();
}

void AbilityVoodoo::OnVehicleApplyDamage(const Ref<VehicleComponents>& vehicleComponents, bool& isVehicle) {
    constexpr float StopSeconds = 4;
    // Set first, so that each early way out below leaves the strike counted as one on the vehicle,
    // unless the base method decides otherwise.
    isVehicle = true;
    const auto driver = vehicleComponents->GetCurrentDriver();
    if (!driver) return;
    // Drivers of anything but a car are thrown out straight away, as in the base power.
    if (vehicleComponents->type != VehicleType::Car)
        return AbilityRemoteAttack::OnVehicleApplyDamage(vehicleComponents, isVehicle);
    if (const auto brake = vehicleComponents->FindInChildren<SkidBrake>()) brake->ForceBrake(StopSeconds);
    if (const auto controller = vehicleComponents->FindInChildren<CarController>()) controller->Paralyse(StopSeconds);
    // From here on the strikes go to the driver, even if he stays in the car.
    target = driver->Sceneling();
    // Compares his health with what a strike on a person takes: at a damage of 50, a driver with
    // 40 left is thrown out first, while one with 60 is handled by his CharacterModesHandler. If
    // that returns false, this strike still counts as one on the vehicle.
    if (driver->FindComponent<Health>()->GetCurrentHealthNumeric() <= GetDamage(false))
        vehicleComponents->KickOffCurrentDriver(true, false);
    else if (!driver->FindComponent<CharacterModesHandler>()->StopRunningVehicleDrivers())
        return;
    isVehicle = false;
}

}
