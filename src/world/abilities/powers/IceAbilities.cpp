/*
 * Implements five ice powers and the collision reporter that two of them listen to. The bomb and
 * the arrows arm a callback when they are cast; the first useful hit clears it and sets off a
 * ProgressiveExplosion, so one cast gives one burst. The mine works the other way round: showing
 * the explosion's object sets it off, and what it hits comes back through OnTargetHit. The frost
 * road and the spikes are governed by their conditions, on the hero's movement and on his health
 * and surroundings.
 */
#include "world/abilities/powers/IceAbilities.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/abilities/AbilityEffect.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/CharacterControl.h"
#include "world/player/ClimbController.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"
#include "world/projectiles/explosions/ProgressiveExplosion.h"

ENGINE_DESCRIBE(App::CollisionMonitor) { ENGINE_FIELD(layerMask); }
ENGINE_DESCRIBE(App::AbilityFrostBomb) {
    ENGINE_FIELD(sphere);
    ENGINE_FIELD(explosion);
    ENGINE_FIELD(m_BurstEffect);
}
ENGINE_DESCRIBE(App::AbilityIceArrows) {
    ENGINE_FIELD(verticalOffset);
    ENGINE_FIELD(numberOfHits);
    ENGINE_FIELD(hitInterval);
    ENGINE_FIELD(hitSounds);
}
ENGINE_DESCRIBE(App::AbilityFreezingMine) {
    ENGINE_FIELD(frozenEffect);
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(explosion);
    ENGINE_FIELD(core);
}
ENGINE_DESCRIBE(App::AbilityFrostRoad) {
    ENGINE_FIELD(verticalOffset);
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(minSpeed);
}
ENGINE_DESCRIBE(App::AbilityFrozenSpikes) { ENGINE_FIELD(healthThreshold); }

namespace App {

using engine::Ref, engine::Vector3;

void CollisionMonitor::OnContactEnter(const engine::Contact& contact) {
    // Calls a copy, because Burst clears the member while it runs, and a std::function must not be
    // destroyed during its own call.
    if (const auto callback = Collision; callback && LayerMask.Has(contact.object->Layer())) callback(contact);
}

void CollisionMonitor::OnParticleHit(const engine::ParticleContact& contact) {
    // A copy for the same reason as above. A particle contact may also come without an object, so
    // that is checked before its layer is read.
    if (const auto callback = ParticleCollision; callback && contact.object && LayerMask.Has(contact.object->Layer()))
        callback(contact);
}

// --- Frost bomb

float AbilityFrostBomb::GetFinalDamage() { return Raised(Settings()->BaseDamage(), AttributeType::FrostBombDamage); }
float AbilityFrostBomb::GetEnergyConsumationModifier() { return Percentual(AttributeType::FrostBombEnergyCost); }

void AbilityFrostBomb::OnInitialized() {
    Ability::OnInitialized();
    // The sphere falls away from here with each cast, so its start is remembered for the next one.
    spherePos = sphere->LocalPosition();
    monitor = sphere->FindComponent<CollisionMonitor>();
}

void AbilityFrostBomb::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    Sceneling()->SetPosition(position);
    monitor->Collision = [this](const engine::Contact& collision) { Burst(collision); };
    // Put back before it is shown, or it would appear where the last one landed.
    sphere->SetLocalPosition(spherePos);
    sphere->SetActive(true);
    if (m_BurstEffect) m_BurstEffect->SetActive(false);
}

void AbilityFrostBomb::Burst(const engine::Contact& collision) {
    // Disarmed first: the ball may touch several things, and only the first touch may burst it.
    monitor->Collision = {};
    // A contact without points falls back to the centre of the ball.
    const Vector3 point = collision.points.empty() ? sphere->Position() : collision.points[0].point;
    // Read at the burst and not at the start, so upgrades gained in the meantime count.
    explosion->Damage = GetFinalDamage();
    explosion->Radius = GetFinalRadius();
    explosion->Explode(point, Owner());
    // Without a burst effect there is nothing to replace the sphere, so it stays visible.
    if (!m_BurstEffect) return;
    sphere->SetActive(false);
    m_BurstEffect->SetPosition(point);
    m_BurstEffect->SetActive(true);
}

// --- Ice arrows

float AbilityIceArrows::GetFinalDamage() { return Raised(Settings()->BaseDamage(), AttributeType::IceArrowsDamage); }
float AbilityIceArrows::GetEnergyConsumationModifier() { return Percentual(AttributeType::IceArrowsEnergyCost); }

void AbilityIceArrows::OnInitialized() {
    Ability::OnInitialized();
    explosion = FindInChildren<ProgressiveExplosion>(true);
    monitor = FindInChildren<CollisionMonitor>(true);
}

void AbilityIceArrows::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    Sceneling()->SetPosition(position + Vector3::Up * verticalOffset);
    monitor->ParticleCollision = [this](const engine::ParticleContact& contact) { Burst(contact); };
}

void AbilityIceArrows::Burst(const engine::ParticleContact& contact) {
    // Returns before disarming, so a contact without points does not use up the burst.
    if (contact.points.empty()) return;
    monitor->ParticleCollision = {};
    const auto blast = explosion->Sceneling();
    // Takes only the height from the arrow, so the blast stays centred however far out the first
    // one lands. With the explosion's object at (3, 7, 4) and a hit at (4.2, 1.5, 3.1) the centre
    // is (3, 1.5, 4).
    const Vector3 center{blast->Position().x, contact.points[0].position.y, blast->Position().z};
    explosion->Damage = GetFinalDamage();
    explosion->Radius = GetFinalRadius();
    blast->SetActive(true);
    explosion->Explode(center, Owner());
    // The sounds of an earlier cast may still be running, and two runs would overlap.
    hitRunlet.Stop();
    hitRunlet = StartRunlet(PlayHitSounds());
}

engine::Runlet AbilityIceArrows::PlayHitSounds() {
    // With the default ten hits and pauses of 0.1 to 0.3 s this lasts 1 to 3 s, unless
    // OnDeactivated stops it first.
    for (int hit = 0; hit < numberOfHits; ++hit) {
        PlaySound(GetRandomElement(hitSounds));
        co_await engine::Seconds(hitInterval.GetRandomValue());
    }
}

void AbilityIceArrows::OnDeactivated() {
    Ability::OnDeactivated();
    hitRunlet.Stop();
    explosion->Sceneling()->SetActive(false);
}

// --- Freezing mine

float AbilityFreezingMine::GetEnergyConsumationModifier() { return Percentual(AttributeType::FreezingMineEnergyCost); }

void AbilityFreezingMine::OnInitialized() {
    if (!explosion) return;
    // All of this has to be in place beforehand, since merely showing the object sets the
    // explosion off. It is hidden last and stays so until the first cast.
    explosion->Radius = GetFinalRadius();
    explosion->TargetHit = {this, &AbilityFreezingMine::OnTargetHit};
    explosion->Owner = Owner();
    explosion->Sceneling()->SetActive(false);
}

void AbilityFreezingMine::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    Sceneling()->SetPosition(position);
    if (explosion) explosion->Sceneling()->SetActive(true); // only now, or it would go off at the last place
}

void AbilityFreezingMine::OnTargetHit(const Ref<Health>& health) {
    const auto target = health->Sceneling();
    // Enemies get the crystal and nothing else. The hero is spared his own mine; whatever else has
    // health is covered with frost, and its parts that can be paralyzed stop for the power's
    // duration.
    if (target->Tag() == Tags::Enemy) {
        FreezeInCrystal(gameplayDirector->EffectsManager(), frozenEffect, Owner(), target, {});
        return;
    }
    if (target == Owner()) return;
    // The overlays are gathered in `effects`, where OnDeactivated finds them to hide them again.
    AddMaterialOnHitEffect::Cover(gameplayDirector->EffectsManager(), effectBlueprint, target, effects);
    engine::List<Ref<IParalyzable>> paralyzables;
    target->FindAll(paralyzables);
    for (const auto& part : paralyzables) part->Paralyze(Settings()->Duration());
}

void AbilityFreezingMine::OnDeactivated() {
    Ability::OnDeactivated();
    if (explosion) explosion->Sceneling()->SetActive(false);
    for (const auto& overlay : effects)
        if (overlay) overlay->SetVisible(false);
    effects.Clear();
}

// --- Frost road

bool AbilityFrostRoad::OnHasValidConditions() {
    const PlayerAgent& hero = *PlayerOwner();
    // A hero without such a controller counts as not being in that mode.
    const auto isOn = [](const auto& mode) { return mode && mode->Running(); };
    return hero.CharacterControl()->Grounded() && !hero.CharacterControl()->IsSwimming() &&
           hero.CharacterControl()->ForwardSpeed() >= minSpeed && hero.IsAlive() && !isOn(hero.ClimbController()) &&
           !isOn(hero.FightController()) && !hero.IsSittingInAnyVehicle();
}

void AbilityFrostRoad::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    // A trail left from the last run is let go first, or its reference would be overwritten and it
    // would stay on the hero.
    DetachTrail();
    activeEffect = gameplayDirector->EffectsManager()->GetEffect(effectBlueprint);
    if (activeEffect) activeEffect->Activate(Vector3::Up * verticalOffset, Owner(), true);
}

void AbilityFrostRoad::DetachTrail() {
    constexpr float LingerTime = 3; // seconds
    // Emptying the member first makes a second call harmless: activation and deactivation both
    // come through here, and the later one finds nothing to do.
    const Ref<GameplayEffect> trail = std::exchange(activeEffect, {});
    if (!trail) return;
    // Taken off the hero, so the ice stays where he ran while it lingers instead of following him.
    trail->Sceneling()->SetParent({});
    trail->Deactivate(LingerTime);
}

// --- Frozen spikes

void AbilityFrozenSpikes::OnInitialized() {
    Ability::OnInitialized();
    explosion = FindComponent<ProgressiveExplosion>();
    explosion->Radius = GetFinalRadius();
    explosion->Damage = GetFinalDamage();
    // Smaller than the blast, so whoever sets it off is well within reach: with a radius of 4 m
    // something must be within 3 m.
    checkRadius = 0.75f * explosion->Radius;
}

bool AbilityFrozenSpikes::OnHasValidConditions() {
    // Once begun it stays valid, so healing or the death of the last enemy nearby does not cut the
    // spikes short.
    if (IsRunning()) return true;
    const auto health = AgentOwner()->Health();
    // With the default threshold he must be at a tenth of his health or less, yet alive, with
    // something on the two layers inside the check radius.
    return !health->Dead() && health->GetCurrentHealth() <= healthThreshold &&
           !engine::Physics::IsSphereFree(Owner()->Position(), checkRadius, {.layers = layerMask});
}

void AbilityFrozenSpikes::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    Sceneling()->SetPosition(Owner()->Position());
    explosion->Explode(Owner()->Position(), Owner());
}

}
