/*
 * Severs limbs by shrinking the bone almost to nothing and spawning a loose piece in its place,
 * and ends an NPC by timer, repeated cuts, explosion or inflation. The cut overloads lead to the
 * one with a force vector, which records the bone in cutBones so that it cannot be cut again
 * before a reset. Starting a timer or inflating enables the component; OnUpdate serves the timers,
 * lets the chest shrink back and disables the component once nothing is pending. ResetStates
 * undoes the cuts from the recorded scales and returns pieces and blood to their pools.
 */
#include "world/combat/melee/LimbController.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/SmartPooler.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::FleshTrigger) {}
ENGINE_DESCRIBE(App::LimbController) {
    ENGINE_FIELD(bloodBlueprint);
    ENGINE_FIELD(headBlueprint);
    ENGINE_FIELD(leftHandBlueprint);
    ENGINE_FIELD(rightHandBlueprint);
    ENGINE_FIELD(leftLegBlueprint);
    ENGINE_FIELD(rightLegBlueprint);
    ENGINE_FIELD(groundHitClips);
    ENGINE_FIELD(inflateMax);
    ENGINE_FIELD(dellayTimeToReset);
}

namespace App {

using engine::HumanBone;
using engine::Quaternion;
using engine::Random;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr std::array boneTypes{HumanBone::LeftLowerArm, HumanBone::RightLowerArm, HumanBone::LeftLowerLeg,
                               HumanBone::RightLowerLeg, HumanBone::Head};
// Must keep the order of boneTypes, because CuttableFor carries the index over: LeftUpperLeg is at
// index 2 here and so becomes LeftLowerLeg.
constexpr std::array boneAlternativeTypes{HumanBone::LeftUpperArm, HumanBone::RightUpperArm, HumanBone::LeftUpperLeg,
                                          HumanBone::RightUpperLeg, HumanBone::Neck};

constexpr float StumpScale = 0.001f;                 ///< not 0: the poses of the bone's children must stay invertible
constexpr Vector3 StumpInertia{0.05f, 0.05f, 0.05f}; ///< kg m2; that of a shrunken collider would shake the ragdoll
constexpr float BurstImpulse = 20;
constexpr float DeflateRate = 0.1f; ///< chest scale per second

HumanBone CuttableFor(HumanBone bone) {
    const auto alternative = std::ranges::find(boneAlternativeTypes, bone);
    return alternative == boneAlternativeTypes.end() ? bone : boneTypes[alternative - boneAlternativeTypes.begin()];
}

bool IsLowerLeg(HumanBone bone) { return bone == HumanBone::LeftLowerLeg || bone == HumanBone::RightLowerLeg; }

/// The new trigger and the collider that it copies; nothing unless the bone has exactly one of the kind.
template <class T>
std::pair<Ref<T>, Ref<T>> AddTriggerCopy(const Ref<engine::Sceneling>& bone) {
    engine::List<Ref<T>> colliders;
    bone->FindAll(colliders);
    // The search runs before the copy is added. A second call on the same bone finds the original
    // and its copy, so it adds nothing.
    if (colliders.Count() != 1) return {};
    const auto trigger = bone->AddComponent<T>();
    trigger->SetTrigger(true);
    trigger->SetCenter(colliders[0]->Center());
    trigger->SetRadius(colliders[0]->Radius());
    return {trigger, colliders[0]};
}

}

void FleshTrigger::OnTriggerEnter(const Ref<engine::Collider>& other) {
    // A touch of another layer, or one without a listener, leaves bPlayed false, so a later touch
    // of the ground can still report.
    if (bPlayed || _OnTriggerEnter.IsEmpty() || other->Sceneling()->Layer() != Layers::Ground) return;
    _OnTriggerEnter.Raise(other);
    bPlayed = true;
}

LimbController::LimbController() = default;
LimbController::~LimbController() = default;

void LimbController::OnInitialize(const Ref<Agent>& agent) {
    m_RendererObjects.Clear();
    // Only objects with a mesh are collected, since SetBodyShown switches whole objects off;
    // AddUnique keeps an object with several renderers from being listed twice.
    for (const auto& renderer : agent->Renderers)
        if (renderer.Is<engine::MeshRenderer>() || renderer.Is<engine::SkinnedRenderer>())
            m_RendererObjects.AddUnique(renderer->Sceneling());
}

// --- Bones

bool LimbController::IsCorrectBone(HumanBone bone) { return std::ranges::find(boneTypes, bone) != boneTypes.end(); }
bool LimbController::IsValidBoneType(HumanBone bone) { return IsCorrectBone(CuttableFor(bone)); }
bool LimbController::IsCut(HumanBone bone) const {
    return cutBones.Find([bone](const CutBone& cut) { return cut.boneType == bone; });
}
bool LimbController::CanShot() const { return !IsCut(HumanBone::RightLowerArm); }
LimbController::SceneRef LimbController::GetBoneTransform(HumanBone bone) const {
    return humanOwner->RagdollHelper()->GetBoneTransform(bone);
}
// Maps before comparing, so a hit on the thigh counts as a leg and one on the neck as the head in
// the tests below.
HumanBone LimbController::BoneOf(const SceneRef& transform) const {
    return CuttableFor(humanOwner->RagdollHelper()->GetHumanBoneType(transform));
}
bool LimbController::IsTransformLeg(const SceneRef& transform) const { return IsLowerLeg(BoneOf(transform)); }
bool LimbController::IsTransformHead(const SceneRef& transform) const { return BoneOf(transform) == HumanBone::Head; }

bool LimbController::IsTransformHand(const SceneRef& transform) const {
    return BoneOf(transform) == HumanBone::LeftLowerArm || BoneOf(transform) == HumanBone::RightLowerArm;
}

void LimbController::AddSphereCollider(const SceneRef& bone) { AddTriggerCopy<engine::SphereCollider>(bone); }

void LimbController::AddCapsuleCollider(const SceneRef& bone) {
    const auto [trigger, original] = AddTriggerCopy<engine::CapsuleCollider>(bone);
    if (!trigger) return;
    trigger->SetHeight(original->Height());
    trigger->SetAxis(original->Axis());
}

engine::Held<engine::Blueprint> LimbController::PieceOf(HumanBone bone) const {
    switch (bone) {
    case HumanBone::LeftLowerArm: return leftHandBlueprint;
    case HumanBone::RightLowerArm: return rightHandBlueprint;
    case HumanBone::LeftLowerLeg: return leftLegBlueprint;
    case HumanBone::RightLowerLeg: return rightLegBlueprint;
    case HumanBone::Head: return headBlueprint;
    default: return {};
    }
}

// --- Cutting

void LimbController::CutBonePart(const SceneRef& boneCutTransform, const SceneRef& aggressor, DamageTypes damageType,
                                 bool playFleshGroundHitSounds) {
    CutBonePart(BoneOf(boneCutTransform), aggressor, damageType, playFleshGroundHitSounds, true);
}

void LimbController::CutBonePart(HumanBone boneToCut, const SceneRef& aggressor, DamageTypes damageType,
                                 bool playFleshGroundHitSounds, bool displayBoneBlood) {
    CutBonePart(boneToCut, aggressor, {}, damageType, playFleshGroundHitSounds, displayBoneBlood);
}

void LimbController::CutBonePart(HumanBone boneToCut, const SceneRef& aggressor, Vector3 forceVector,
                                 DamageTypes damageType, bool playFleshGroundHitSounds, bool displayBoneBlood) {
    const HumanBone boneType = CuttableFor(boneToCut);
    // Tested on the mapped bone: a thigh is refused if the shin below it is already gone.
    if (!DoesExistBone(boneType) || !IsPossibleCutBone(boneType)) return;
    aggresor = aggressor;
    const SceneRef bone = GetBoneTransform(boneType);
    // The piece is spawned before anything on the body changes. Without a blueprint for this limb
    // the method leaves here, and the body stays whole.
    const SceneRef piece = Spawn(PieceOf(boneType), bone->Position(), bone->Rotation());
    if (!piece) return;
    // Keeps the scale from before the shrinking, which ResetStates needs. From here on IsCut is
    // true for this bone.
    cutBones.Add({bone, bone->LocalScale(), boneType});
    if (const auto body = bone->FindComponent<engine::Body>()) body->SetInertia(StumpInertia);
    // Scaling the bone takes its children along, so the hand or foot vanishes with the forearm or
    // shin.
    bone->SetLocalScale(Vector3::One * StumpScale);
    // Sent once for each limb that really comes off, so a burst of an intact body can send it five
    // times.
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::ChopOffLimbs);

    if (const auto body = piece->FindComponent<engine::Body>()) {
        body->SetVelocity({}); // it may have been flying when its pool took it back
        body->SetAngularVelocity({});
        if (forceVector != Vector3::Zero) body->AddForce(forceVector, engine::Push::Impulse);
    }
    // A corpse only loses the limb; being thrown from a vehicle, crawling and dying concern the
    // living.
    if (owner->IsAlive()) Maim(boneType, damageType);
    // The blood hangs on the bone's parent, because under the bone itself it would shrink to a
    // thousandth. The half turn about z reverses its x and y axes relative to the bone.
    if (const SceneRef blood =
            displayBoneBlood ? Spawn(bloodBlueprint, bone->Position(), bone->Rotation() * Quaternion::Euler(0, 0, 180))
                             : nullptr)
        blood->SetParent(bone->Parent());
    if (playFleshGroundHitSounds) {
        // Pieces are reused from a pool, so one may already carry a trigger with an old listener
        // and bPlayed set. Without rearming it, a reused piece would land in silence.
        const auto trigger = piece->FindOrAdd<FleshTrigger>();
        trigger->_OnTriggerEnter.Clear(); // the piece's previous owner
        trigger->_OnTriggerEnter.Add(this, &LimbController::PlayFleshHitGroundSound);
        trigger->bPlayed = false;
    }
}

LimbController::SceneRef LimbController::Spawn(const engine::Held<engine::Blueprint>& blueprint, Vector3 position,
                                               Quaternion rotation) {
    if (!blueprint) return {};
    Ref<Poolable> poolable;
    const SceneRef object = gameplayDirector->SmartPooler()->Pop(blueprint, position, rotation, poolable);
    // Remembered so that ResetStates can return the object; this holds for blood as well as for
    // limbs.
    poolContainer.Add(poolable);
    return object;
}

void LimbController::Maim(HumanBone bone, DamageTypes damageType) {
    // He leaves the vehicle before the crawl starts or the head kills him. Losing a forearm has no
    // further effect here.
    if (const auto vehicle = FindInParents<VehicleComponents>()) vehicle->KickOffCurrentDriver(true, false);
    if (IsLowerLeg(bone)) MeleeWeaponController::CrawlTarget(Sceneling(), aggresor);
    if (bone == HumanBone::Head) Kill(damageType);
}

void LimbController::Kill(DamageTypes damageType) const {
    const auto health = owner->Health();
    // Deals the full maximum, so the health he has left does not matter. With no aggressor on
    // record the damage type becomes None. The aggressor is the last one stored by a cut or by
    // StartActions.
    health->ApplyDamage(health->MaxHealth(), aggresor ? damageType : DamageTypes::None, aggresor, {}, 1);
}

void LimbController::PlayFleshHitGroundSound(const Ref<engine::Collider>& collider) {
    if (collider->Sceneling()->Layer() == Layers::Ground) PlayRandom(owner->Audio(), groundHitClips);
}

// --- The whole body

void LimbController::ExplosionDead(const SceneRef& aggressor, DamageTypes damageType) {
    ScaleChest();
    Burst(aggressor, damageType);
    // Cutting the head in Burst may have killed him already, but a head that was cut earlier or
    // has no piece would not, so the damage is dealt here too.
    owner->Health()->ApplyDamage(owner->Health()->MaxHealth(), damageType, aggressor, {}, 1);
}

bool LimbController::InflateToDead(float strength, const SceneRef& aggressor) {
    // At or above the maximum he has burst already, so further calls change nothing. With a
    // maximum of 2 and a strength of 0.3, a chest at 1 goes to 1.3, 1.6, 1.9 and 2.2, and the
    // fourth call bursts him if no time passes between them.
    if (inflateValue >= inflateMax) return false;
    inflateValue += strength;
    ScaleChest();
    SetEnabled(true);
    if (inflateValue < inflateMax) return false;
    // Must come before Burst, whose cut of the head can kill him; afterwards the test would miss
    // the kill.
    if (owner->IsAlive())
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::KillPeopleWithInflateBeam);
    Burst(aggressor, DamageTypes::Internal);
    return true;
}

void LimbController::Burst(const SceneRef& aggressor, DamageTypes damageType) {
    for (const HumanBone bone : boneTypes) {
        // The upward part is at least 0.4, so with BurstImpulse each piece gets between 8 and 20
        // upwards and up to 20 to either side.
        const Vector3 direction{Random::Range(-1.0f, 1.0f), Random::Range(0.4f, 1.0f), Random::Range(-1.0f, 1.0f)};
        CutBonePart(bone, aggressor, direction * BurstImpulse, damageType, false, false);
    }
    // What is left of the body disappears now, while the pieces stay visible until the timer
    // despawns him.
    SetBodyShown(false);
    SetEnabled(true);
    dellayedResetTimer.Run(dellayTimeToReset);
}

void LimbController::ScaleChest() const {
    // Rigs differ in their bones; the first of these that exists is scaled and the others are left
    // alone.
    for (const HumanBone candidate : {HumanBone::Chest, HumanBone::UpperChest, HumanBone::Spine})
        if (const SceneRef chest = GetBoneTransform(candidate))
            return chest->SetLocalScale(Vector3::One * inflateValue);
}

void LimbController::SetBodyShown(bool isShown) {
    // Stores the new state and stops if it was the same before. A reset of a body that was not
    // hidden here thus does not switch on objects that something else switched off.
    if (std::exchange(m_IsBodyHidden, !isShown) == !isShown) return;
    for (const SceneRef& object : m_RendererObjects)
        if (object) object->SetActive(isShown);
}

void LimbController::StartDeathTimer(float seconds) {
    SetEnabled(true);
    deathTimer.Run(seconds);
    // No further limb comes off while he waits for this death.
    newActionTimer.Stop();
}

void LimbController::StartActions(ActionType type, float firstPause, const SceneRef& aggressor) {
    SetEnabled(true);
    newActionTimer.Run(firstPause);
    aggresor = aggressor;
    actionType = type;
}

void LimbController::OnUpdate(float deltaTime) {
    if (inflateValue > 1) {
        // Clamped at 1, the normal size: from 1.5 it takes five seconds to get there.
        inflateValue = std::max(inflateValue - DeflateRate * deltaTime, 1.0f);
        ScaleChest();
    }
    // Returns at once, so that neither a death nor an action runs on an owner who has just been
    // despawned.
    if (dellayedResetTimer.Done()) return DellayedReset();
    if (deathTimer.Done()) {
        deathTimer.Stop();
        Kill(DamageTypes::Punch);
    }
    if (newActionTimer.Done()) {
        // Stopped before the action, because DoAction may run the same timer again; stopping it
        // afterwards would cancel the next action.
        newActionTimer.Stop();
        DoAction();
    }
    // The methods that start a timer or inflate him enable the component again, so each new kind
    // of pending work needs a term here as well.
    if (inflateValue <= 1 && !dellayedResetTimer.Running() && !deathTimer.Running() && !newActionTimer.Running())
        SetEnabled(false);
}

void LimbController::DellayedReset() { owner->Despawn(); }

void LimbController::DoAction() {
    // Once he is dead the timer is not run again, and the series ends.
    if (actionType != ActionType::LeperJab || !owner->IsAlive()) return;
    // The pick may be a limb that is already gone. The cut then does nothing, but he still
    // screams, is provoked and waits for the next turn.
    const HumanBone bone = boneTypes[Random::Range(0, int(boneTypes.size()))];
    CutBonePart(bone, aggresor, DamageTypes::Punch, true, true);
    if (IsLowerLeg(bone)) humanOwner->PlayerAnimatorHandler()->SetChoke(0);
    TryDoLongScream(false);
    Provoke(owner, aggresor ? aggresor->FindComponent<Agent>() : Ref<Agent>(gameplayDirector->Player()),
            DamageTypes::Shot);
    newActionTimer.Run(Random::Range(0.5f, 4.0f));
}

void LimbController::TryDoLongScream(bool onlyIfNotPlaying) const {
    const auto& audio = owner->Audio();
    // With onlyIfNotPlaying a sound in progress is left to finish; otherwise the scream is started
    // regardless of it.
    if (audio && !(onlyIfNotPlaying && audio->IsPlaying()))
        MeleeWeaponController::TryDoLongScream(owner->Health(), audio);
}

void LimbController::ResetStates() {
    // Without an owner there is no skeleton to look the bones up in.
    if (!isInitialized) return;
    // The value is set to 1 before ScaleChest reads it; a chest already at 1 is not touched.
    if (std::exchange(inflateValue, 1.0f) != 1) ScaleChest();
    // Emptying the list makes the limbs cuttable again, and restoring scale and inertia undoes
    // both changes made by the cut.
    for (const CutBone& cut : std::exchange(cutBones, {})) {
        if (!cut.boneTransform) continue;
        cut.boneTransform->SetLocalScale(cut.boneTransformScale);
        if (const auto body = cut.boneTransform->FindComponent<engine::Body>()) body->ResetInertia();
    }
    // Entries can be empty by now, as the list does not keep a spawned object alive.
    for (const auto& poolable : std::exchange(poolContainer, {}))
        if (poolable) poolable->Push();
    for (DurationTimer* timer : {&dellayedResetTimer, &deathTimer, &newActionTimer}) timer->Stop();
    actionType = ActionType::None;
    SetBodyShown(true);
    SetEnabled(false);
}

}
