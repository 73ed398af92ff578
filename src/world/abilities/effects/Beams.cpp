/*
 * Applies what beams and a lightning arc do to the things in their triggers. A trigger callback
 * sorts its collider through a chain of tests, creatures first, and a test that succeeds ends the
 * chain for that collider. Laser, life drain and lightning act on each physics step of contact,
 * while frost only notes a candidate on entry and freezes him from OnFrame once his timer is done.
 * Life drain also leaves its victim and a time stamp behind, from which OnLateFrame places the
 * particles.
 */
#include "world/abilities/effects/Beams.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/abilities/AbilityEffect.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/HitZone.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/hits/Hits.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/IVehicleController.h"
#include "world/weapons/ApplyDamageRedirect.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponDamageHelper.h"

ENGINE_DESCRIBE(App::LaserBeam) {}
ENGINE_DESCRIBE(App::FrostBeam) {
    ENGINE_FIELD(frostEffect);
    ENGINE_FIELD(freezeHumanTime);
    ENGINE_FIELD(paralyzeDuration);
}
ENGINE_DESCRIBE(App::LifeDrainBeam) { ENGINE_FIELD(m_DrainParticles); }
ENGINE_DESCRIBE(App::Lightning) {}

namespace App {

using engine::Collider, engine::Ref, engine::Vector3;

namespace {

/// Whom a beam of that owner hurts through this collider. Of all that he has, one counts: his root's, or that of the
/// hips on which he lies.
Ref<Health> VictimOf(const Ref<Agent>& owner, const Ref<Collider>& collider) {
    // A creature can have many colliders in the beam, and each gets its own callback in the same
    // step. Accepting those of one object keeps a limp body with ten limbs from being hurt ten
    // times. The beam's owner and dogs give no victim.
    const Struck struck = Identify(collider);
    if (!struck.IsCreature() || struck.object == owner->Sceneling() || struck.object->Tag() == Tags::Dog) return {};
    const auto hips = LimpHipsOf(struck.object);
    return collider->Sceneling() == (hips ? hips->Sceneling() : struck.object) ? struck.health : nullptr;
}

/// Every second time.
void JoltVehicle(const Ref<engine::Sceneling>& vehicle) {
    constexpr float Power = 250; // newton seconds
    // The draw is random, so there is no strict alternation: two jolts may follow each other.
    if (const auto applicator = vehicle->FindComponent<IVehicleForceApplicator>();
        applicator && engine::Random::Range(0, 2) == 0)
        applicator->AddForceVehicle(Power);
}

Ref<Health> RedirectedHealth(const Ref<Collider>& collider) {
    const auto redirect =
        collider->Sceneling()->Layer() == Layers::Impact ? collider->FindComponent<ApplyDamageRedirect>() : nullptr;
    return redirect ? redirect->GetHealth() : nullptr;
}

}

// --- Laser

bool LaserBeam::Hurt(const Ref<engine::Sceneling>& target, float damage) const {
    const auto health = target ? target->FindComponent<Health>() : nullptr;
    // The result says that a health was there, not that it lost anything. HitVehicle uses it to
    // decide whether the collider is dealt with.
    if (health) health->ApplyDamage(damage, DamageTypes::Laser, Owner()->Sceneling(), {}, 0);
    return bool(health);
}

void LaserBeam::OnTriggerStay(const Ref<Collider>& other) {
    if (IsSensor(other)) return;
    if (const auto victim = VictimOf(Owner(), other)) {
        Hurt(victim->Sceneling(), Damage);
        return;
    }
    // The first helper to return true ends the work on this collider, so the order decides who
    // gets it. A vehicle without a health falls through to Burn and the tests after it.
    if (Crack(other, Owner()->Position(), Damage * 2) || HitVehicle(other) || Burn(other)) return;
    if (Scorch(other) || HitStreetVehicle(other)) return;
    if (const auto health = RedirectedHealth(other)) Hurt(health->Sceneling(), Damage);
}

bool LaserBeam::HitVehicle(const Ref<Collider>& other) {
    const WhoIsResult vehicle = WhoIs::Resolve(other, WhoIs::Entities().Vehicle);
    // A tenth of the damage: at 20 a step, a vehicle loses 2 where a street vehicle loses the full
    // 20.
    if (vehicle.IsEmpty() || !Hurt(vehicle.sceneling, Damage * 0.1f)) return false;
    JoltVehicle(vehicle.sceneling);
    return true;
}

bool LaserBeam::HitStreetVehicle(const Ref<Collider>& other) {
    const WhoIsResult found = WhoIs::Resolve(other, WhoIs::Masks().AllStreetVehicles());
    if (found.IsEmpty()) return false;
    // The rider comes off and is hurt on top of his vehicle, both at full damage. Unlike in
    // HitVehicle, the collider counts as handled even without a health.
    if (const auto rider = ThrowOffRider(found.sceneling->FindComponent<VehicleComponents>()))
        Hurt(rider->Sceneling(), Damage);
    Hurt(found.sceneling, Damage);
    return true;
}

// --- Frost

void FrostBeam::OnTriggerEnter(const Ref<Collider>& other) {
    if (other->Sceneling()->Tag() == Tags::Enemy) return SetCandidate(other->Sceneling());
    Scorch(other);
    const WhoIsResult found = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles());
    if (found.IsEmpty()) return;
    engine::List<Ref<IParalyzable>> paralyzables;
    found.sceneling->FindAll(paralyzables);
    // A vehicle can have several parts that stall, and they all get the same duration.
    for (const auto& part : paralyzables) part->Paralyze(paralyzeDuration);
    const auto vehicle = found.sceneling->FindComponent<VehicleComponents>();
    if (!vehicle || !found.Compare(WhoIs::Masks().AllStreetVehicles())) return;
    // The driver of a street vehicle can be frozen like an enemy on foot. With nobody in the seat,
    // the null clears the candidate.
    const auto driver = vehicle->GetCurrentDriver();
    SetCandidate(driver ? driver->Sceneling() : nullptr);
}

void FrostBeam::OnTriggerExit(const Ref<Collider>& other) {
    if (other->Sceneling()->Tag() == Tags::Enemy) SetCandidate({});
}

void FrostBeam::SetCandidate(const Ref<engine::Sceneling>& human) {
    if (!human) {
        humanTarget = {};
        return timer.Stop();
    }
    // Entering again, perhaps with another collider, must not restart the wait of the present
    // candidate. Somebody whose freeze is still in the list is not taken a second time.
    if (human == humanTarget ||
        runningEffects.Find([&](const Ref<AbilityEffect>& effect) { return effect && effect->Target == human; }))
        return;
    humanTarget = human;
    timer.Run(freezeHumanTime);
}

void FrostBeam::OnFrame(float) {
    if (humanTarget && !humanTarget->IsActive()) SetCandidate({}); // despawned: no exit is reported
    if (!humanTarget || !timer.Done()) return;
    // The target stays set while the timer is stopped, so he is not frozen again in the next
    // frame. A new wait needs a cleared or different candidate.
    timer.Stop();
    // The effect can outlast the beam, hence the check of self before the list is touched.
    const auto forget = [self = Ref(this)](const Ref<AbilityEffect>& effect) {
        if (self) self->runningEffects.Remove(effect);
    };
    // Only an effect that was really made goes into the list, which SetCandidate searches for
    // humans already frozen.
    if (const auto effect = FreezeInCrystal(Owner()->GameplayDirector()->EffectsManager(), frostEffect,
                                            Owner()->Sceneling(), humanTarget, forget))
        runningEffects.Add(effect);
}

// --- Life drain

void LifeDrainBeam::OnTriggerStay(const Ref<Collider>& other) {
    const auto health = VictimOf(Owner(), other);
    if (!health || health->IsBoss) return;
    // With several victims in one step each is drained, but the particles go to the last one.
    m_Victim = health->Sceneling();
    m_LastDrain = engine::Time::Now();
    health->ApplyDamage(Damage, DamageTypes::Internal, {}, {}, 0);
    // Half of the nominal damage, whatever the victim had left: a drain of 10 asks for 5 even from
    // somebody with 3.
    Owner()->Health()->Heal(Damage * 0.5f);
}

void LifeDrainBeam::OnLateFrame(float) {
    constexpr float Afterglow = 0.3f; // seconds
    // The stamp is renewed in physics steps, and frames can fall between them. The afterglow
    // bridges such gaps, so the particles don't flicker.
    const bool isDraining = m_Victim && engine::Time::Now() - m_LastDrain < Afterglow;
    if (isDraining) {
        const Vector3 from = m_Victim->Position() + Vector3::Up * 1.2f,
                      way = Owner()->Position() + Vector3::Up * 1.2f - from;
        m_DrainParticles->SetPose(from, engine::Quaternion::Look(way));
        // Distance over the longest lifetime: 6 metres in 2 seconds gives a speed of 3. The lower
        // bound of 0.1 avoids a division by zero.
        if (const auto particles = m_DrainParticles->FindComponent<engine::Particles>()) // they end at the hero
            particles->m_Speed = way.Length() / std::max(particles->m_Lifetime.high, 0.1f);
    }
    m_DrainParticles->SetActive(isDraining);
}

// --- Lightning

/// Not at creation: weapons are made in a cache and change hands.
void Lightning::OnObjectEnabled() { weapon = FindInParents<WeaponBase>(true); }

void Lightning::ApplyWeaponDamage(const Ref<Health>& health, float factor) const {
    // Reads weapon and owner unchecked, so it may be called only after OnTriggerStay has set the
    // one and tested the other.
    if (health) WeaponDamageHelper::ApplyDamage(health, weapon->Settings(), owner, weapon->GetDamage(health) * factor);
}

void Lightning::OnTriggerStay(const Ref<Collider>& other) {
    constexpr float HitInterval = 0.1f; // seconds
    constexpr float PaneDamage = 70;
    // Looked up anew in each step, because the weapon may have a different holder by now.
    owner = Sceneling()->Root();
    isPlayerOwner = bool(owner->FindComponent<PlayerAgent>());
    // Only a hit on a HitZone moves m_timer, but it holds back all branches: after one at 5.0
    // seconds, nothing is hit before 5.1.
    if (!weapon || engine::Time::Now() < m_timer || other->Sceneling()->IsChildOf(owner)) return;
    if (const auto zone = other->FindComponent<HitZone>()) {
        // A trigger reports no contact point, so the centre of the collider's bounds serves as
        // one.
        const Vector3 center = other->WorldBounds().Center();
        zone->Hit(HitData::GetHitData({}, weapon->Settings(), owner, isPlayerOwner, center,
                                      (owner->Position() - center).Unit(), Sceneling()->Forward()));
        m_timer = engine::Time::Now() + HitInterval;
    } else if (const WhoIsResult enemy = WhoIs::Resolve(other, WhoIs::Entities().Enemy); !enemy.IsEmpty()) {
        ApplyWeaponDamage(enemy.sceneling->FindComponent<Health>(), 1);
    } else if (Crack(other, owner->Position(), PaneDamage) || HitVehicle(other) || Burn(other) || Scorch(other)) {
        return;
    } else if (const auto health = RedirectedHealth(other)) {
        ApplyWeaponDamage(health, 2.5f);
    } else if (const auto player = isPlayerOwner ? nullptr : other->FindInParents<PlayerAgent>()) {
        // Scaled by time: a delta of 0.02 makes the factor 0.01, so fifty such steps add up to
        // half the weapon's damage. Reached only when the holder is not a player.
        ApplyWeaponDamage(player->Health(), engine::Time::Delta() * 0.5f);
    }
}

bool Lightning::HitVehicle(const Ref<Collider>& other) {
    const WhoIsResult vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles());
    if (vehicle.IsEmpty()) return false;
    // The vehicle is jolted and counts as handled even without a health, unlike under the laser.
    ApplyWeaponDamage(vehicle.sceneling->FindComponent<Health>(), 1);
    JoltVehicle(vehicle.sceneling);
    return true;
}

}
