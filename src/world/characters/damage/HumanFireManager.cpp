/*
 * Sets a person on fire, covers him in acid or shocks him, with the effects, screams and damage
 * that follow. `Heat` gathers warmth until it calls `StartFire`, which may also be called
 * directly; from then on `OnUpdate` deals damage at intervals, repeats the screams and ends the
 * fire when `stopTimer` is done. Effects load asynchronously, so `LoadEffect` checks on arrival
 * whether they are still wanted. `ResetStates` clears everything between two lives and makes loads
 * that are still under way void.
 */
#include "world/characters/damage/HumanFireManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/abilities/MuscleBodySetUp.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/combat/melee/MeshManager.h"
#include "world/population/SmartPooler.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::HumanFireManager) {
    ENGINE_FIELD(useSmallFireEffect);
    ENGINE_FIELD(yellClips);
    ENGINE_FIELD(audioSource);
    ENGINE_FIELD(mesh);
    ENGINE_FIELD(mesh2);
    ENGINE_FIELD(clothesManager);
    ENGINE_FIELD(muscle);
    ENGINE_FIELD(meshLods);
    ENGINE_FIELD(muscleBodyTime);
}

namespace App {

using engine::Ref;

// A heat of 0.5 is gone after 2.5 seconds.
constexpr float Cooling = 0.2f;  ///< of the heat, a second
constexpr float HitInterval = 2; ///< seconds
constexpr float ShockTime = 2;

void HumanFireManager::OnInitialize(const Ref<Agent>& agent) { isPlayer = AgentExtensions::IsPlayer(agent); }

void HumanFireManager::OnSpawned() {
    // Overwrites `mesh`, so the second one is used from here on when the hero's first is hidden.
    if (isPlayer && mesh && !mesh->IsActive() && mesh2) mesh = mesh2;
}

void HumanFireManager::ResetStates() {
    // Loads begun earlier carry the old number and are dropped when they arrive.
    ++lives;
    heat = 0;
    StopElectricity();
    StopFire();
    mesh3 = {};
    if (!audioSource) return;
    audioSource->Stop();
    audioSource->SetClip({});
}

void HumanFireManager::OnUpdate(float deltaTime) {
    // Cools whether he burns or not.
    heat = std::clamp(heat - Cooling * deltaTime, 0.0f, 1.0f);
    if (electricityTimer.Done()) electricityEffect.Stop();
    // What follows belongs to the fire. `stopTimer` still counts as running once it is done, until
    // `StopFire` stops it.
    if (!stopTimer.Running()) return;
    if (muscleBodyTimer.Done()) {
        // Stopped whatever comes next, so there is one try for each fire: somebody dead or in
        // ragdoll at this moment keeps his skin.
        muscleBodyTimer.Stop();
        if (owner->IsAlive() && !AgentExtensions::IsRagdolled(owner)) SwitchToMuscles();
    }
    // The dead do not scream, and a new scream waits for the old clip to end and its pause to
    // pass.
    if (owner->IsAlive() && !stopTimer.Done(0.8f) && engine::Time::Now() > nextYellTime &&
        !(audioSource && audioSource->IsPlaying()))
        SetNextYellTime(PlayYell());
    if (hitTimer.Done()) {
        // Rearmed before the damage, so that a `StopFire` set off by the damage would have the
        // last word.
        hitTimer.Run(HitInterval);
        HurtByFire();
    }
    // Checked last, so a hit due in the final frame still lands.
    if (stopTimer.Done()) StopFire();
}

// Fire

void HumanFireManager::Heat(float amount, const Ref<engine::Sceneling>& aggressor, float crimeMultiplier) {
    heat += amount;
    // Tested before the clamp: 0.6 plus 0.5 gives 1.1, starts the fire and is then cut to 1. More
    // heat at once reaches 1 again and prolongs the fire.
    if (heat >= 1) StartFire(aggressor, false, {});
    heat = std::clamp(heat, 0.0f, 1.0f);
    // Hurts by the heat added, even when no fire starts.
    if (owner->Health())
        owner->Health()->ApplyDamage((isPlayer ? PlayerHeatDamage : HeatDamage) * amount, DamageTypes::Burn, aggressor,
                                     {}, crimeMultiplier);
}

void HumanFireManager::StartFire(const Ref<engine::Sceneling>& aggressor, bool isAcid,
                                 const Ref<WeaponBase>& inWeapon) {
    // Replaced even when he already burns, so further damage is put down to the latest cause.
    weapon = inWeapon;
    typeIsAcid = isAcid;
    agressor = aggressor;
    // Has to be read before the timer is started again, or each fire would look like an old one.
    const bool wasBurning = stopTimer.Running();
    stopTimer.Run(burnEffectDuration);
    // A fire that already burns is prolonged: its effect gets the new time, and no second effect
    // or scream starts.
    if (wasBurning) {
        if (fireEffect.PoolableMeshEffect) fireEffect.PoolableMeshEffect->UpdatePushTime(burnEffectDuration);
        return;
    }
    // Makes the first damage due at once instead of a whole interval later.
    if (!hitTimer.Running() || hitTimer.Done(0.3f)) hitTimer.FakeDone(HitInterval);
    const EffectSettings& effects = SettingsManager::GameSettings()->Effects;
    // Acid goes before the choice between the small and the large fire.
    LoadEffect(isAcid               ? effects.HumanAcidEffectAddress
               : useSmallFireEffect ? effects.HumanFireSmallEffectAddress
                                    : effects.HumanFireEffectAddress,
               fireEffect, stopTimer);
    SetNextYellTime(PlayYell());
}

/// It loads later: show it only if still needed.
void HumanFireManager::LoadEffect(const engine::AssetLink<engine::Blueprint>& address, EffectData& effect,
                                  const DurationTimer& timer) {
    // `effect` and `timer` are captured by reference and used after this method has returned, so
    // pass members and not locals. The timer must already run.
    address.LoadAsync().Then(this,
                             [this, &effect, &timer, life = lives](const engine::Held<engine::Blueprint>& blueprint) {
                                 const auto pooler = gameplayDirector ? gameplayDirector->SmartPooler() : nullptr;
                                 if (!blueprint || !pooler || life != lives || !timer.InProgress()) return;
                                 // Given the time left, not the full one: an effect that took 1
                                 // second to load for a fire of 8 runs for 7.
                                 effect.Start(pooler, blueprint, ShownMesh(), timer.GetRemainingTime());
                                 // Counted from when the flames appear, not from `StartFire`, and
                                 // not for electricity.
                                 if (&effect == &fireEffect && muscle) muscleBodyTimer.Run(muscleBodyTime);
                             });
}

// With a weapon, the kind of damage, the culprit and the crime multiplier come from it. Otherwise
// the stored aggressor is blamed, with a multiplier of 0.
void HumanFireManager::HurtByFire() {
    const auto health = owner->Health();
    if (!health) return;
    const float damage = isPlayer ? PlayerHitDamage : HitDamage;
    if (weapon)
        health->ApplyDamage(damage, weapon->GetDamageType(health), weapon->Owner(), {}, weapon->CrimeMultiplier());
    else
        health->ApplyDamage(damage, typeIsAcid ? DamageTypes::Acid : DamageTypes::Burn, agressor, {}, 0);
}

// Forgets the culprit and the weapon too, but leaves `heat` to cool by itself.
void HumanFireManager::StopFire() {
    stopTimer.Stop();
    hitTimer.Stop();
    muscleBodyTimer.Stop();
    nextYellTime = 0;
    agressor = {};
    weapon = {};
    fireEffect.Stop();
}

// Swaps the burnt person's skin for a muscle body from the pool, unless another mesh has already
// replaced his own.
void HumanFireManager::SwitchToMuscles() {
    const auto switcher = owner->GetAgentComponent<MeshManager>();
    if (!switcher || switcher->IsSwitchedToOtherMesh()) return;
    const auto body = gameplayDirector->SmartPooler()->Pop(muscle);
    const auto setUp = body->FindComponent<MuscleBodySetUp>();
    mesh3 = setUp ? setUp->meshRendererGO : nullptr;
    if (setUp && setUp->avatar) {
        // The switcher shows them again when he is reset.
        auto ownSkins = meshLods;
        // Only visible ones are added: what was hidden before the swap must not appear after it.
        // `AddUnique` matters because a mesh may also be among the children.
        for (const auto& skin : {mesh, mesh2})
            if (skin && skin->IsActiveSelf()) ownSkins.AddUnique(skin);
        for (const auto& child : Sceneling()->Children())
            if (child->IsActiveSelf() && child->FindComponent<engine::SkinnedRenderer>()) ownSkins.AddUnique(child);
        switcher->SwitchToMesh(body, setUp->avatar, ownSkins);
        typeIsAcid ? setUp->ApplyAcidEffect() : setUp->ApplyFireEffect();
    }
    // The flames were started on the old mesh and have to move to the one now shown.
    if (fireEffect.PoolableMeshEffect && fireEffect.MeshEffect) fireEffect.MeshEffect->Spread(ShownMesh());
}

// Electricity

void HumanFireManager::StartElectricity(const Ref<engine::Sceneling>& aggressor, float damage) {
    if (electricityTimer.Running()) return;
    // Started before the load, whose arrival checks that this timer is still in progress.
    electricityTimer.Run(ShockTime);
    LoadEffect(SettingsManager::GameSettings()->Effects.HumanElectricityEffectAddress, electricityEffect,
               electricityTimer);
    // The whole damage falls at the start; the rest of the shock is for show.
    if (owner->Health()) owner->Health()->ApplyDamage(damage, DamageTypes::Electricity, aggressor, {}, 0);
}

void HumanFireManager::StopElectricity() {
    electricityTimer.Stop();
    electricityEffect.Stop();
}

// Screams

float HumanFireManager::PlayYell() {
    // Returns how long the scream lasts, so that the caller can put the next one after it. A clip
    // already playing is not interrupted and its full length is returned; without a source or clip
    // it is 0.
    if (!audioSource) return 0;
    if (!audioSource->IsPlaying()) {
        const auto clip = yellClips ? yellClips->GetRandomClip() : nullptr;
        if (!clip) return 0;
        audioSource->SetClip(clip);
        audioSource->Play();
    }
    return audioSource->Clip() ? audioSource->Clip()->Length() : 0;
}

void HumanFireManager::SetNextYellTime(float delay) {
    // With a clip of 1.5 seconds and a `YellDelay` of 2, the next scream comes 3.5 to 5.5 seconds
    // from now.
    nextYellTime = engine::Time::Now() + delay + engine::Random::Range(YellDelay, 2 * YellDelay);
}

engine::List<engine::Held<engine::AudioClip>> HumanFireManager::GetYellClips() const {
    // An empty list, not an error, when there are no clips.
    return yellClips ? yellClips->clips : engine::List<engine::Held<engine::AudioClip>>();
}

Ref<engine::Sceneling> HumanFireManager::GetMesh(ClothesKind kind) const {
    const auto worn = clothesManager ? clothesManager->GetWearedItem(kind) : nullptr;
    // Falls back from the garment worn to the body mesh, and then to his own object.
    return worn ? worn->Sceneling() : mesh ? mesh : Sceneling();
}

}
