/*
 * Knocks over what stands in front of an animal. Attack takes the victims of one sphere sweep and
 * sorts them by whether they have a RagdollHelper: people become ragdolls and get a push at the
 * pelvis, the rest is paralyzed and pushed as a rigid body. Both ways end in Hurt, for damage and
 * sound. Gathering the victims already changes the world, since it throws drivers out, so it is no
 * mere query.
 */
#include "world/vehicles/mounts/ThrowAwayAttack.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/gameplay/GameHelper.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclePlayerHelper.h"
#include "world/vehicles/drivers/ThrowOutSounds.h"

ENGINE_DESCRIBE(App::ThrowAwayAttack) {
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_HumanMassForceMultiplicator);
    ENGINE_FIELD(m_VehicleMassForceMultiplicator);
    ENGINE_FIELD(m_Origin);
    ENGINE_FIELD(m_LayerMask);
    ENGINE_FIELD(m_HumanImpactAudioClip);
    ENGINE_FIELD(m_VehicleImpactAudioClip);
    ENGINE_FIELD(m_HumanDamageMultiplier);
    ENGINE_FIELD(m_VehicleDamageMultiplier);
}

namespace App {

using engine::Ref;

constexpr float ThrownSeconds = 5;

engine::List<ThrowAwayAttack::HitItemInfo> ThrowAwayAttack::GetInteractObjects() const {
    const WhoIsMasks& masks = WhoIs::Masks();
    const WhoIsMask vehiclesAndHumans = WhoIsMasks::MergeMasks({masks.AllHumans(), masks.AllVehicles()});
    std::array<engine::RayHit, 48> hits; // one car or person alone has a dozen colliders
    // The sphere starts at the origin and travels its own radius, so a radius of 1 reaches 2
    // metres ahead. The animal's own colliders are left out.
    const int count =
        engine::Physics::CastSphere(hits, m_Origin->Position(), m_Radius, m_Origin->Forward(), m_Radius,
                                    {.layers = m_LayerMask, .hitsTriggers = false, .without = vehicle->Sceneling()});
    engine::List<HitItemInfo> victims;
    const auto add = [&](const Ref<engine::Sceneling>& object, const engine::RayHit& hit) {
        // Drops empty objects and repeats: a car hit on twelve colliders is pushed once, with the
        // first hit that was found for it.
        if (object && !victims.Find([&](const auto& victim) { return victim.Sceneling == object; }))
            victims.Add({object, hit});
    };
    for (const engine::RayHit& hit : std::span(hits).first(count)) {
        if (WhoIs::Compare(hit.collider, masks.Player())) continue;
        WhoIsResult found = WhoIs::Resolve(hit.collider, vehiclesAndHumans);
        if (found.IsEmpty()) {
            // Second chance for people outside the first masks; these must have a Health and be
            // alive.
            found = WhoIs::Resolve(hit.collider, masks.AllRagdollableHumans());
            const auto health = found.IsEmpty() ? nullptr : found.sceneling->FindComponent<Health>();
            if (!health || health->Dead()) continue;
        } else {
            // A vehicle with the player in it is spared altogether, driver included.
            if (VehiclePlayerHelper::IsPlayerInAnyVehicles(found)) continue;
            // The driver becomes a victim of his own, with the hit of his vehicle. If nobody was
            // thrown out, add ignores the empty result.
            add(GameHelper::TryKickOffDriver(found.sceneling), hit);
        }
        add(found.sceneling, hit);
    }
    return victims;
}

void ThrowAwayAttack::Attack() {
    for (const HitItemInfo& victim : GetInteractObjects()) {
        if (const auto ragdoll = victim.Sceneling->FindComponent<RagdollHelper>())
            AddForceHuman(*ragdoll);
        else
            AddForceVehicle(victim);
    }
}

void ThrowAwayAttack::AddForceHuman(RagdollHelper& ragdoll) const {
    ragdoll.SetRagdolled(true);
    // An active agent would go on moving the body along its path, against the ragdoll.
    if (const auto agent = ragdoll.FindComponent<engine::NavAgent>()) agent->SetEnabled(false);
    if (const auto interactor = ragdoll.FindComponent<RagdollInteractor>()) interactor->SetStandUpTimer(ThrownSeconds);
    // The pelvis drags the whole body along, hence the total mass. For 80 kg and a factor of 10
    // the impulse is 800 newton seconds forward and as much upward, about 10 metres per second
    // each way once spread over the body.
    ragdoll.pelvis->FindComponent<engine::Body>()->AddForce(
        AttackDirection() * (ragdoll.GetTotalBodyMass() * m_HumanMassForceMultiplicator), engine::Push::Impulse);
    Hurt(ragdoll.Sceneling(), m_HumanDamageMultiplier, m_HumanImpactAudioClip);
    if (const auto scream = ragdoll.FindComponent<ThrowOutVictimSounds>()) scream->Play();
}

void ThrowAwayAttack::AddForceVehicle(const HitItemInfo& victim) const {
    // Comes before the push, since a mount unfreezes its body here. The search goes up through the
    // parents because the victim may be a part below the one that carries the component.
    if (const auto paralyzable = victim.Sceneling->FindInParents<IParalyzable>()) paralyzable->Paralyze(ThrownSeconds);
    if (const auto body = victim.Sceneling->FindInParents<engine::Body>()) {
        // A sweep has no contact point for what it starts in.
        const auto point = victim.Hit.distance > 0 ? victim.Hit.point : body->WorldCenterOfMass();
        // Scaled by mass, so light and heavy vehicles gain the same speed. A point off the centre
        // of mass also makes them spin.
        body->AddForceAt(AttackDirection() * (body->Mass() * m_VehicleMassForceMultiplicator), point,
                         engine::Push::Impulse);
    }
    Hurt(victim.Sceneling, m_VehicleDamageMultiplier, m_VehicleImpactAudioClip);
}

void ThrowAwayAttack::Hurt(const Ref<engine::Sceneling>& victim, float divisor,
                           const engine::Held<engine::AudioClip>& sound) const {
    if (const auto health = victim->FindComponent<Health>()) {
        // With 100 hit points, a divisor of 2 takes 50 and one of 5 takes 20. A zero in either
        // value gives a damage of 1 instead.
        const float damage = divisor == 0 || health->MaxHealth() == 0 ? 1 : health->MaxHealth() / divisor;
        health->ApplyDamage(damage, DamageTypes::AnimalAttack, vehicle->Sceneling(), {}, 1);
    }
    if (sound) FindComponent<engine::AudioSource>()->PlayOneShot(sound);
}

}
