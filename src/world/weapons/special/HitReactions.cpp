/*
 * Plays out what follows a hit: twitching and screaming bodies, and spark effects that switch
 * themselves off. The reactions are coroutines that sleep between steps and check their conditions
 * again on waking, so a victim who recovers ends them early. Effects go through Show, and only if
 * it succeeds is the countdown started that leads to DeactivateEffect.
 */
#include "world/weapons/special/HitReactions.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/time/Runlets.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/population/DestroySceneling.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"

ENGINE_DESCRIBE(App::SpasmReaction) { ENGINE_FIELD(lifeTime); }
ENGINE_DESCRIBE(App::ElectricPistolSpasm) {}
ENGINE_DESCRIBE(App::AcidGunSpasm) {}
ENGINE_DESCRIBE(App::SparksEffect) {}
ENGINE_DESCRIBE(App::ElectricEffect) {}
ENGINE_DESCRIBE(App::AcidEffect) {}

namespace App {

using engine::Random, engine::Ref, engine::Time, engine::Vector3;

engine::Runlet SpasmReaction::Spasm(Ref<engine::Sceneling> target) {
    const auto ragdoll = target->FindComponent<RagdollHelper>();
    engine::List<Ref<engine::Body>> bodies;
    // The bodies are gathered once, so each pick in the loop is tested for one that has vanished
    // since.
    target->FindAllInChildren(bodies);
    const double endTime = Time::PhysicsNow() + lifeTime;
    while (ragdoll && ragdoll->Ragdolled() && !bodies.IsEmpty() && Time::PhysicsNow() < endTime) {
        // The vertical range leans upward: after scaling by 10 the impulse lies between -2.5 and
        // 10, so the body jerks off the ground more than it is pressed down.
        const Vector3 twitch{Random::Range(-0.5f, 0.5f), Random::Range(-0.25f, 1.0f), Random::Range(-0.5f, 0.5f)};
        if (const auto body = GetRandomElement(bodies)) body->AddForce(twitch * 10, engine::Push::Impulse);
        co_await engine::Seconds(0.05);
    }
}

engine::Runlet SpasmReaction::Screams(Ref<engine::Sceneling> target) {
    const auto health = target->FindComponent<Health>();
    const auto ragdoll = target->FindComponent<RagdollHelper>();
    const auto sounds = target->FindComponent<ThrowOutVictimSounds>();
    const double endTime = Time::PhysicsNow() + lifeTime;
    while (health && ragdoll && sounds && ragdoll->Ragdolled() && !health->Dead() && Time::PhysicsNow() < endTime) {
        if (!sounds->IsScreaming()) sounds->Play();
        // The conditions are tested only between these pauses, so a death or recovery can go
        // unnoticed for up to three seconds, but no new scream starts after it.
        co_await engine::Seconds(Random::Range(1.0f, 3.0f));
    }
}

engine::Runlet SpasmReaction::EnableDestroySceneling(Ref<DestroySceneling> despawner) {
    co_await engine::Seconds(lifeTime);
    if (despawner) despawner->SetEnabled(true);
}

void ElectricPistolSpasm::Paralyze(const Ref<Agent>& target, const Ref<Agent>& owner) {
    Provoke(target, owner, DamageTypes::Shot);
    m_Hold = BodyHold(target->Sceneling());
    m_Hold.BlockDespawn();
    StartRunlet(Screams(target->Sceneling()));
    StartRunlet(Spasm(target->Sceneling()));
    // A repeated hit restarts the countdown, so the hold and this component last for the full
    // lifeTime after the latest hit.
    m_Finish.Stop();
    m_Finish = StartRunlet(Finish());
}

engine::Runlet ElectricPistolSpasm::Finish() {
    co_await engine::Seconds(lifeTime);
    m_Hold.Release();
    co_await engine::Seconds(1);
    Destroy();
}

// Returns false when the owner exists but is inactive; the effect has then already been switched
// off and callers must not start a countdown. An effect without an owner is always shown.
bool SparksEffect::Show(Vector3 position, const Ref<engine::Sceneling>& newOwner) {
    Sceneling()->SetPosition(position);
    if (newOwner) Sceneling()->SetParent(newOwner);
    Sceneling()->SetActive(true);
    if (!owner || owner->IsActive()) return true;
    DeactivateEffect();
    return false;
}

engine::Runlet SparksEffect::DeactivateSparksEffect(float delay) {
    co_await engine::Seconds(delay);
    DeactivateEffect();
}

void SparksEffect::DeactivateEffect() {
    // The effect goes back to its owner before it is switched off, so it no longer hangs on the
    // object it was shown on.
    if (owner) Sceneling()->SetParent(owner);
    Sceneling()->SetActive(false);
}

void ElectricEffect::Activate(Vector3 position, float timer, const Ref<engine::Sceneling>& newOwner) {
    if (!Show(position, newOwner)) return;
    PlaySafe(FindComponent<engine::AudioSource>());
    App::Runlets::Start(DeactivateSparksEffect(timer));
}

void AcidEffect::Activate(const Ref<engine::Sceneling>& initialOwner, Vector3 position, float timer,
                          const Ref<engine::Sceneling>& newOwner) {
    // Set before Show, which tests whether the owner is active and, if not, returns the effect to
    // it.
    owner = initialOwner;
    if (Show(position, newOwner)) StartRunlet(DeactivateSparksEffect(timer));
}

}
