/*
 * Drives a living projectile that hops towards the nearest target and explodes on what it touches.
 * Initialize gives it an owner and sets it going, a repeating search keeps the target fresh, and
 * OnFrame hops whenever the random pause is over. A contact bites the victim, provokes him against
 * the owner and ends the frog.
 */
#include "world/abilities/effects/Frog.h"
#include "engine/animation/Animator.h"
#include "engine/core/Payload.h"
#include "engine/effects/Line.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/GunType.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::Frog) {
    ENGINE_FIELD(trailRenderer);
    ENGINE_FIELD(upMultiplier);
    ENGINE_FIELD(multiplier);
    ENGINE_FIELD(explosionBlueprint);
    ENGINE_FIELD(audioFrog);
    ENGINE_FIELD(damage);
    ENGINE_FIELD(frogLifeTime);
}

namespace App {

using engine::Random, engine::Ref, engine::Time, engine::Vector3;

void Frog::Initialize(const Ref<Agent>& agent) {
    owner = agent;
    // Until this is set, the frog neither hops nor reacts to contacts.
    isInitialized = true;
    SetTargetToAttack();
}

void Frog::OnObjectEnabled() {
    if (trailRenderer) trailRenderer->Clear();
    blockedFor = Time::PhysicsNow() + Random::Range(0.5f, 1.5f);
    frogLife = Time::PhysicsNow() + frogLifeTime;
    // The search repeats, so the frog can turn to somebody who has come nearer or replace a dead
    // target.
    m_Search = CallRepeating(0, 1, [this] { SetTargetToAttack(); });
}

void Frog::SetTargetToAttack() {
    const auto targeting = owner ? owner->GameplayDirector()->GetManager<TargetingManager>() : nullptr;
    // Without an owner there is no targeting, and a null target keeps the frog from hopping.
    targetHealth = targeting ? targeting->GetNearest(Sceneling()->Position(), MaxTargetHealth) : nullptr;
}

void Frog::OnFrame(float) {
    if (!isInitialized || Time::PhysicsNow() < blockedFor) return;
    if (targetHealth && !targetHealth->Dead()) Hop();
}

void Frog::Hop() {
    const Vector3 way = targetHealth->Position() - Sceneling()->Position();
    Sceneling()->SetForward(way.Flat());
    // The impulse doubles within 10 metres: a multiplier of 5 counts as 10 at 8 metres and as 5 at
    // 12.
    FindComponent<engine::Body>()->AddForce(
        (way.Unit() + Vector3::Up * upMultiplier) * (multiplier * (way.Length() <= 10 ? 2 : 1)), engine::Push::Impulse);
    if (const auto animator = FindComponent<engine::Animator>()) animator->SetTrigger("Jump");
    blockedFor = Time::PhysicsNow() + Random::Range(1.0f, 1.5f);
    PlayOneShotSafe(FindComponent<engine::AudioSource>(), audioFrog);
    // Tested at a hop, so a frog whose time has run out still makes one last jump.
    if (Time::PhysicsNow() > frogLife) Explode();
}

void Frog::OnContactEnter(const engine::Contact& contact) {
    if (!isInitialized || !contact.collider) return;
    if (contact.collider->Sceneling()->Layer() == Layers::Climbable) return Explode();
    const Struck struck = Identify(contact.collider);
    // What Burst deals with, or Identify doesn't know, leaves the frog alive to hop on.
    if (Burst(contact.collider, Sceneling()->Position()) || !struck) return;
    Bite(struck.health, GunType::FrogGun);
    Provoke(struck.agent, owner, DamageTypes::Punch, damage);
    // The driver is bitten in addition to his vehicle, but with no weapon named.
    if (const auto driver = struck.vehicle ? struck.vehicle->GetCurrentDriver() : nullptr)
        Bite(driver->Owner()->Health(), {});
    // Last, because it gives the frog back or destroys it, and the bites still need its owner and
    // damage.
    Explode();
}

void Frog::Bite(const Ref<Health>& health, const engine::Payload& weapon) const {
    // The owner may be gone before his frog, and the damage then has no attacker.
    if (health) health->ApplyDamage(damage, DamageTypes::Punch, owner ? owner->Sceneling() : nullptr, weapon, 0);
}

void Frog::Explode() {
    SpawnTimed(explosionBlueprint, Sceneling()->Position());
    ReturnOrDestroy(Sceneling());
}

}
