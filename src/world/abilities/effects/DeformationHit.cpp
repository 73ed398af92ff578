#include "world/abilities/effects/DeformationHit.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "foundation/app/Layers.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/props/BreakableItem.h"
#include "world/weapons/Victims.h"

ENGINE_DESCRIBE(App::DeformationHit) {
    ENGINE_FIELD(bOnlyFirstImpact);
    ENGINE_FIELD(bUseImpact);
    ENGINE_FIELD(bDisabled);
}

namespace App {

using engine::Ref;

Ref<DeformationHit> DeformationHit::AddFor(const Ref<engine::Sceneling>& object, float seconds) {
    const auto hit = object->AddComponent<DeformationHit>();
    hit->m_IsTemporary = true;
    hit->CallLater(seconds, [hit] { hit->Destroy(); });
    return hit;
}

void DeformationHit::OnContactEnter(const engine::Contact& contact) {
    const Ref<engine::Collider>& other = contact.collider;
    if (bDisabled || !other) return;
    const engine::Vector3 from = Sceneling()->Position();
    if (!contact.points.empty() && DentMesh(other, contact.points[0].point, (contact.points[0].point - from).Unit()))
        bDisabled = bOnlyFirstImpact;
    if (const auto item = other->FindComponent<BreakableItem>())
        item->DestroyByForce((item->Position() - from).Unit(), 0.5f);
    if (!bUseImpact) return;
    if (const WhoIsResult human = WhoIs::Resolve(other, WhoIs::Masks().AllHumans()); !human.IsEmpty()) {
        if (human.sceneling->Layer() == Layers::Player) return;
        DamageOnce(human.sceneling, 1);
    }
    if (const WhoIsResult vehicle = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles()); !vehicle.IsEmpty())
        DamageOnce(vehicle.sceneling, 1 / engine::Random::Range(1.5f, 2.5f));
}

void DeformationHit::DamageOnce(const Ref<engine::Sceneling>& victim, float share) {
    const auto health = victim->FindComponent<Health>();
    if (!health || std::exchange(lastHitHealth, health) == health) return;
    health->ApplyDamage(health->MaxHealth() * share, DamageTypes::None, {}, {}, 0);
}

}
