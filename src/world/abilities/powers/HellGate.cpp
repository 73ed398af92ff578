/*
 * Opens a burning hole at the aimed point, juggles the people caught in it and finally blasts them
 * out. Once the power has found the ground, Activate starts the working timer and the effect
 * runlet, and switches on the trigger that feeds the target manager. While the gate works, each
 * physics step drives the caught people by a state kept in their target's Metadata and by the
 * share of the working time that has passed: toss, hold, throw. A short close timer then leads to
 * Close, which empties the manager. Initialize has to run before the first Activate, since it
 * hooks up the trigger and reads the volume.
 */
#include "world/abilities/powers/HellGate.h"
#include "engine/animation/Skeleton.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Physics.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/interaction/Triggers.h"

ENGINE_DESCRIBE(App::HellGate) {
    ENGINE_FIELD(pentagramFX);
    ENGINE_FIELD(portalFX);
    ENGINE_FIELD(innerFX);
    ENGINE_FIELD(sparkParticles);
    ENGINE_FIELD(smokeParticles);
    ENGINE_FIELD(fireParticles);
    ENGINE_FIELD(portalAudio);
    ENGINE_FIELD(trigger);
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(m_TossSpeed);
}
ENGINE_DESCRIBE(App::AbilityHellGate) { ENGINE_FIELD(damageAdd); }

namespace App {

using engine::Random, engine::Ref, engine::Vector3;

constexpr float GateWorkTime = 6, GateCloseTime = 1.5f; ///< seconds
// With 6 s of work, people are tossed until 4.2 s, held down until 4.8 s and thrown after that.
// This leaves about 1.2 s to see them clear of the ground and restore their colliders.
constexpr float HoldFrom = 0.7f, ThrowFrom = 0.8f;      ///< shares of the working time
constexpr float VehicleDamageFactor = 3;

namespace {

/// The chest has no body of its own on every skeleton.
void HoldByChest(HumanGravityTarget& target) {
    if (!target.SetHoldRigidbody(engine::HumanBone::Chest)) target.SetHoldRigidbody(engine::HumanBone::Spine);
}

// Needs a held body. Catch refuses targets without one, so the tossing and holding code can call
// this unchecked.
float HeightOf(const HumanGravityTarget& target) { return target.HoldRigidbody()->Position().y; }

/// With a leg still under the ground, solid colliders would pin him there.
bool IsAllAbove(const HumanGravityTarget& target, float height) {
    // For a gate at height 10 each body part has to be above 10.4. A target whose agent is gone
    // counts as not above.
    const auto agent = target.HumanAgent();
    return agent && std::ranges::all_of(agent->RagdollHelper()->BodyParts(),
                                        [&](const auto& part) { return part.transform->Position().y > height + 0.4f; });
}

}

void HellGate::Initialize(const Ref<engine::Sceneling>& owner) {
    abilityOwner = owner;
    parentTransform = Sceneling()->Parent();
    audioSource = FindComponent<engine::AudioSource>();
    trigger->Enter = [this](const Ref<engine::Collider>& other) { OnTriggerEntered(other); };
    // Read only once: OnPhysicsStep fades this source, so a later call would take the faded level
    // for the full one.
    if (initialVolume < 0) initialVolume = portalAudio->Volume();
    allHumansDef = WhoIsMasks::MergeMasks({AllHumansMask(), WhoIs::Masks().Boss()});
    targetManager.Initialize(owner);
}

void HellGate::Activate(Vector3 position, const Ref<engine::Sceneling>& parent, float damage) {
    // Set before Close, which hangs the gate under this parent; only then is it detached and
    // placed in the world.
    parentTransform = parent;
    _damage = damage;
    Close(); // it may still be open from the last cast
    Sceneling()->SetParent({});
    Sceneling()->SetPose(position, engine::Quaternion::Euler(0, float(Random::Range(0, 360)), 0));
    // The last cast switched this off when its throwing began.
    trigger->SetActiveCollider(true);
    portalAudio->SetVolume(initialVolume);
    // For a gate at height 10 the top is 11, the bottom 9 and the point people are thrown at 20.
    topLimit = position + Vector3::Up;
    bottomLimit = position + Vector3::Down;
    throwPosition = position + Vector3::Up * 10;
    Sceneling()->SetActive(true);
    timer.Run(GateWorkTime);
    screamTimer.Run(1);
    StartRunlet(ShowStages());
    isActivte = true;
}

void HellGate::Close() {
    CleanTargets();
    isActivte = false;
    // A countdown left from the last cast would close the next one early. The code relies on a
    // stopped timer not counting as done.
    closeTimer.Stop();
    Sceneling()->SetActive(false);
    for (const auto& stage : {pentagramFX, portalFX, innerFX}) stage->SetActive(false);
    Sceneling()->SetParent(parentTransform);
}

// The portal opens after 3 s. Sparks and fire stop at 3 + 2.9 = 5.9 s, just before the working
// time runs out.
engine::Runlet HellGate::ShowStages() {
    portalAudio->Play();
    pentagramFX->SetActive(true);
    co_await engine::Seconds(3);
    portalFX->SetActive(true);
    innerFX->SetActive(true);
    co_await engine::Seconds(2.9);
    sparkParticles->Stop();
    fireParticles->Stop();
    co_await engine::Seconds(2);
    smokeParticles->Stop();
    co_await engine::Seconds(2);
    innerFX->SetActive(false);
    co_await engine::Seconds(3);
    portalFX->SetActive(false);
    pentagramFX->SetActive(false);
}

void HellGate::OnTriggerEntered(const Ref<engine::Collider>& other) {
    if (!isActivte) return;
    newTargets.Clear();
    targetManager.TryAddHumanOrVehicle(other, allHumansDef, &newTargets, true, true, nullptr, false);
    // Handles just the targets this collider added. A vehicle is flung and then dropped from the
    // manager, as is a person whom Catch refuses; a person it accepts stays there and is moved in
    // each step.
    while (!newTargets.IsEmpty()) {
        const GravityTargetPtr target = newTargets.TakeLast();
        if (target->Is<VehicleGravityTarget>())
            FlingVehicle(*target);
        else if (auto* human = target->As<HumanGravityTarget>(); !human || Catch(*human))
            continue;
        target->Deactivate();
        targetManager.Targets.Remove(target);
    }
}

void HellGate::FlingVehicle(GravityTarget& target) {
    // Wrecks skip the damage and the challenge, so one vehicle is not counted twice, but they are
    // still thrown.
    if (const auto health = target.Owner()->FindComponent<Health>(); health && !health->Dead()) {
        health->ApplyDamage(_damage * VehicleDamageFactor, DamageTypes::Punch, abilityOwner, {}, 0);
        if (std::abs(health->GetCurrentHealth()) < 0.01f)
            ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                        ChallengeType::DestroyThingsWithHellGateAbility);
    }
    target.Throw({Random::Value(), 1, Random::Value()}, 0.1f);
}

/// False for one who burns already.
bool HellGate::Catch(HumanGravityTarget& target) {
    const auto& fire = target.HumanAgent()->HumanFireManager();
    if ((fire && fire->IsBurning()) || !target.HoldRigidbody()) return false;
    // A fresh record marks him as caught and starts him in state None. UpdateTargets leaves
    // targets without one alone.
    target.Metadata = Metadata();
    if (const auto enemy = target.HumanAgent().As<EnemyAgent>()) {
        // The flag lasts as long as the hold. The release callback clears it, so neither Throw nor
        // CleanTargets has to.
        enemy->Blackboard()->SetValue(EnemyBlackboardKey::IgnoreDespawnDistance, true);
        target.Hold().OnRelease(
            [enemy] { enemy->Blackboard()->SetValue(EnemyBlackboardKey::IgnoreDespawnDistance, false); });
    }
    return true;
}

void HellGate::OnPhysicsStep(float step) {
    // Fades by a share of the current level: with steps of 0.02 s each one keeps 98 %, which
    // leaves about 47 % after 0.75 s. It stops once the level is down to 0.1.
    if (timer.GetRemainingTime() < 0.75f && portalAudio->Volume() > 0.1f)
        portalAudio->SetVolume(portalAudio->Volume() * (1 - step));
    if (screamTimer.Done()) Scream();
    // Returns at once, as Close has just emptied the list that UpdateTargets would walk. Between
    // the end of work and this moment the targets stay in the manager but are no longer updated.
    if (closeTimer.Done()) return Close();
    if (isActivte) UpdateTargets(step);
}

void HellGate::Scream() {
    screamTimer.Run(Random::Range(2.5f, 4.0f));
    for (const GravityTargetPtr& target : targetManager.Targets) {
        const auto* human = target->As<HumanGravityTarget>();
        const auto agent = human ? human->HumanAgent() : nullptr;
        if (agent && agent->IsAlive() && agent->HumanFireManager())
            PlayOneShotSafe(audioSource, GetRandomElement(agent->HumanFireManager()->GetYellClips()));
    }
}

void HellGate::UpdateTargets(float step) {
    constexpr float LongestFall = 15; // seconds
    const float progress = timer.GetProgress();
    const bool isDone = timer.Done();
    if (progress > ThrowFrom) trigger->SetActiveCollider(false);
    // Going backwards with a copied pointer keeps the walk valid even if handling a target takes
    // it out of the list.
    for (size_t i = targetManager.Targets.size(); i-- > 0;) {
        const GravityTargetPtr target = targetManager.Targets[i];
        target->Update(step);
        auto* human = target->As<HumanGravityTarget>();
        auto* data = std::any_cast<Metadata>(&target->Metadata);
        if (!human || !data) continue;
        // Runs once for each person. The exchange blocks a repeat while he is still in state None,
        // and the state check keeps the colliders on after Throw has restored them.
        if (data->State == TargetState::None && !std::exchange(data->HasCollidersOff, true)) {
            human->Fall(LongestFall);
            human->Hold().DisableColliders(true);
        }
        // In the last step targets still get their update, but nobody changes state any more.
        if (isDone) continue;
        if (progress < HoldFrom)
            PingPong(*human, *data);
        else if (progress < ThrowFrom)
            Hold(*human, *data);
        else
            Throw(*human, *data);
    }
    if (!isDone) return;
    timer.Stop();
    closeTimer.Run(GateCloseTime);
    isActivte = false;
}

void HellGate::PlaceAtBottom(HumanGravityTarget& target) const {
    // Otherwise the speed of his fall would carry over into the next pull.
    target.SetZeroVelocity();
    target.SetPosition(bottomLimit);
}

void HellGate::PingPong(HumanGravityTarget& target, Metadata& data) {
    // For a gate at height 10 he is tossed up below 9.25 and pulled down above 10.5; in between,
    // his current pull goes on. Below 8.5 he is tossed again even if he was already on his way up.
    const float height = HeightOf(target);
    const bool hasSunk = height < bottomLimit.y - 0.5f; // the last toss did not get him out
    if (height < bottomLimit.y + 0.25f && (data.State != TargetState::PingPongUp || hasSunk)) {
        target.SetRandomHoldRigidbody();
        PlaceAtBottom(target);
        // His position updates only in the next step: the toss aims straight up from where he still is.
        const Vector3 hold = target.HoldRigidbody()->Position();
        // The random body part may be higher than the one just measured. At 9.2 the aim is the top
        // limit, 11; at 10.3 it is 11.3, so the toss still points upwards.
        target.Pull({{hold.x, std::max(topLimit.y, hold.y + 1), hold.z}, m_TossSpeed, 0, 5});
        target.PullInfo.PullToPosition = topLimit;
        data.State = TargetState::PingPongUp;
    } else if (height > Sceneling()->Position().y + 0.5f && data.State != TargetState::PingPongDown) {
        HoldByChest(target);
        // The first drag into the hole has speed 5, later ones 1. The exchange clears the flag in
        // the same step.
        target.Pull({bottomLimit, std::exchange(data.IsInitial, false) ? 5.0f : 1.0f, 0, 1});
        data.State = TargetState::PingPongDown;
    }
}

void HellGate::Hold(HumanGravityTarget& target, Metadata& data) {
    const float height = HeightOf(target);
    // The pull is given once, on the first step of this phase, whatever state the tossing left him
    // in.
    if (data.State != TargetState::PullingToHold && data.State != TargetState::Hold) {
        HoldByChest(target);
        target.Pull({bottomLimit, 5, 0, 5});
        data.State = TargetState::PullingToHold;
    }
    // For a gate at height 10 he is still on his way down at 9.5 or above. Below that he is put
    // back at the bottom in each step, which keeps him there until the throw.
    if (height >= bottomLimit.y + 0.5f) return;
    PlaceAtBottom(target);
    data.State = TargetState::Hold;
}

void HellGate::Throw(HumanGravityTarget& target, Metadata& data) {
    if (data.State == TargetState::Throwing) {
        // The exchange comes last, so the flag is cleared only when the whole body is out. Later
        // steps find it false and do not restore the colliders again.
        if (IsAllAbove(target, Sceneling()->Position().y) && std::exchange(data.HasCollidersOff, false))
            target.Hold().RestoreColliders();
        return;
    }
    // Set before the damage, so the next steps take the branch above and he is burned and thrown
    // just once.
    data.State = TargetState::Throwing;
    const auto victim = target.HumanAgent();
    // Read before the damage: somebody who was dead already must not count for the challenge.
    const bool wasAlive = victim->IsAlive();
    victim->Health()->ApplyDamage(_damage, DamageTypes::Burn, abilityOwner, {}, 0);
    if (target.HoldRigidbody()) { // a burned victim may despawn at once
        PlaceAtBottom(target);
        target.Throw((throwPosition - target.HoldRigidbody()->Position()).Unit(), 1.25f);
    }
    // Survivors just fly. A victim who has despawned counts as killed: he is not set alight, but
    // the challenge still hears of him.
    if (victim->IsSpawned() && victim->IsAlive()) return;
    if (victim->IsSpawned() && victim->HumanFireManager()) victim->HumanFireManager()->Heat(1000, abilityOwner, 0);
    if (wasAlive)
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeType::KillPeopleWithHellGateAbility);
}

void HellGate::CleanTargets() {
    while (!targetManager.Targets.IsEmpty()) {
        const GravityTargetPtr target = targetManager.Targets.TakeLast();
        const auto* data = std::any_cast<Metadata>(&target->Metadata);
        // Colliders still off mean that he did not get clear of the ground. He is lifted to 1.5 m
        // above the gate before his target is let go, or he would be left inside the ground.
        if (auto* human = target->As<HumanGravityTarget>();
            human && data && data->HasCollidersOff) { // closed early: he is inside
            human->SetZeroVelocity();
            human->SetPosition(topLimit + Vector3::Up * 0.5f);
        }
        target->Deactivate();
    }
}

// --- The power

AbilityHellGate::AbilityHellGate() : damageAdd(AttributeType::HellGateDamagePower) {}

float AbilityHellGate::GetFinalDamage() { return Raised(Settings()->BaseDamage(), damageAdd); }

void AbilityHellGate::OnInitialized() {
    Ability::OnInitialized();
    hellGate = FindInChildren<HellGate>(true);
    // The owner goes along so that damage and fire are credited to him, not to the gate.
    hellGate->Initialize(Owner());
}

void AbilityHellGate::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    // From a roof, the place within reach may be in the air, with the ground below it out of sight.
    const engine::RayHit ground = engine::Physics::CastRay(
        position + Vector3::Up * 2, Vector3::Down, 4,
        {.layers = LayerMasks::Of({Layers::Climbable, Layers::Ground}), .hitsTriggers = false});
    // The ray covers 2 m above to 2 m below the point: for a point at height 10, ground between 12
    // and 8 is found. Without any, the gate opens where the crosshair hits.
    hellGate->Activate(ground ? ground.point : AimHit().point, Sceneling(), GetFinalDamage());
}

void AbilityHellGate::OnDisabled() {
    if (hellGate) hellGate->Close(); // or it would outlive its power
    Ability::OnDisabled();
}

}
