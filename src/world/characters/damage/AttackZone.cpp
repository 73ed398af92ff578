/*
 * Picks the nearest living target with a wanted tag among the colliders that touch the zone. Each
 * contact goes through `OnTriggerStay`, which compares the candidate with the one marked in
 * `targetTrigger` and remembers its health if it is not farther away. `TargetHealth` hands that
 * out only while the monitor is still triggered and the target's object is active. A rider in a
 * vehicle that is not openable stands in for the collider that was touched.
 */
#include "world/characters/damage/AttackZone.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/ApplyDamageRedirect.h"

ENGINE_DESCRIBE(App::AttackZone) { ENGINE_FIELD(targetTags); }

namespace App {

using engine::Ref;

void AttackZone::OnObjectCreated() {
    for (const engine::Name tag : targetTags) AddTargetTag(tag);
    // By now every `Find` for it has run; from now on it waits for `SetState`. The hero's is always on, also when he
    // already sits in a vehicle.
    CallLater(3, [this] {
        if (Sceneling()->Parent() != Sceneling()->Root() && !FindInParents<PlayerAgent>()) SetActive(false);
    });
}

void AttackZone::SetState(bool active) {
    if (active == Sceneling()->IsActiveSelf()) return;
    SetActive(active);
    if (!active) targetTrigger.MarkTriggerExit();
}

Ref<Health> AttackZone::GetOtherHealth(const Ref<engine::Collider>& collider) {
    // Its own health comes first; the redirect is for colliders that pass damage on to another
    // object. Null when there is neither.
    if (const auto health = collider->FindComponent<Health>()) return health;
    const auto redirect = collider->FindComponent<ApplyDamageRedirect>();
    return redirect ? redirect->GetHealth() : nullptr;
}

Ref<Health> AttackZone::TargetHealth() const {
    return IsIn() && targetHealth && targetHealth->Sceneling()->IsActive() ? targetHealth : Ref<Health>();
}

void AttackZone::OnPhysicsStep(float) {
    if (isSpawned) targetTrigger.FixedUpdate();
}

/// Out of all other vehicles he is pulled.
Ref<engine::Sceneling> AttackZone::RiderBehind(const Ref<engine::Collider>& collider) {
    const auto rider = DriverBehind(collider);
    const auto person = rider ? rider->FindComponent<HumanAgent>() : nullptr;
    const auto vehicle = person ? person->GetVehicle() : nullptr;
    return vehicle && !vehicle->IsOpenable() ? rider : Ref<engine::Sceneling>();
}

void AttackZone::OnTriggerStay(const Ref<engine::Collider>& other) {
    if (!isSpawned) return;
    const auto rider = RiderBehind(other);
    if (!rider && other->IsTrigger()) return; // a person's impact trigger is much wider than he is
    const auto distanceTo = [this](const Ref<engine::Sceneling>& object) {
        // Height does not count, only the distance on the ground.
        return (object->Position() - Position()).Flat().Length();
    };
    const auto marked = targetTrigger.GetMarketTrigger();
    const auto object = rider ? rider : other->Sceneling();
    if (!finalTargetTags.Contains(object->Tag())) return;
    const auto health = rider ? rider->FindComponent<Health>() : GetOtherHealth(other);
    // Marked at 1.5 m, a target gives way to one at 1 m but not to one at 2 m. Equal distance
    // passes, so the marked object can renew its own mark.
    if (!health || health->Dead() || (marked && distanceTo(object) > distanceTo(marked->Sceneling()))) return;
    targetHealth = health;
    targetTrigger.MarkTrigger(health);
}

}
