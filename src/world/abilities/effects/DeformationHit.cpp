/*
 * Turns the contacts of a thrown body into dents, breakage and, if asked for, damage. Each contact
 * goes through Dent and Break first, and DamageOnce then keeps lasting contact with one victim
 * from hurting him repeatedly.
 */
#include "world/abilities/effects/DeformationHit.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/props/BreakableItem.h"

ENGINE_DESCRIBE(App::DeformationHit) {
    ENGINE_FIELD(bOnlyFirstImpact);
    ENGINE_FIELD(bUseImpact);
    ENGINE_FIELD(bDisabled);
}

namespace App {

using engine::Ref;

Ref<DeformationHit> DeformationHit::AddFor(const Ref<engine::Sceneling>& object, float seconds) {
    const auto hit = object->AddComponent<DeformationHit>();
    // Lets OnObjectDisabled remove it before the time is up, so that a reused object doesn't keep
    // it.
    hit->m_IsTemporary = true;
    hit->CallLater(seconds, [hit] { hit->Destroy(); });
    return hit;
}

void DeformationHit::OnContactEnter(const engine::Contact& contact) {
    const Ref<engine::Collider>& other = contact.collider;
    if (bDisabled || !other) return;
    const engine::Vector3 from = Sceneling()->Position();
    const WhoIsResult creature = WhoIs::ResolveCollision(contact, WhoIs::Masks().AllHumans());
    const WhoIsResult vehicle = WhoIs::ResolveCollision(contact, WhoIs::Masks().AllVehicles());
    if (!contact.points.empty() && Dent(other, (contact.points[0].point - from).Unit(), contact.points[0].point))
        bDisabled = bOnlyFirstImpact;
    Break(other, AwayFrom(from, other));
    if (!bUseImpact) return;
    // A full share takes the whole maximum health. The player is spared.
    if (!creature.IsEmpty() && creature.sceneling->Layer() != Layers::Player)
        DamageOnce(HealthOf(creature.sceneling), 1);
    // Dividing by 1.5 to 2.5 costs the vehicle between 67 and 40 percent of its maximum health.
    if (!vehicle.IsEmpty()) DamageOnce(HealthOf(vehicle.sceneling), 1 / engine::Random::Range(1.5f, 2.5f));
}

void DeformationHit::DamageOnce(const Ref<Health>& health, float share) {
    // Remembers just the last health: hitting A, A, B, A damages A twice and B once.
    if (!health || std::exchange(lastHitHealth, health) == health) return;
    health->ApplyDamage(health->MaxHealth() * share, DamageTypes::None, {}, {}, 0);
}

}
