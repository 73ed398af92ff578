/*
 * Collects the vehicles, bosses and humans around a point as gravity targets, and holds helpers
 * for powers that throw bodies about. `GetTargetsInRadius` sorts each collider it finds into one
 * kind and passes it through `AddHumanTarget` or `AddTarget`, which keep out the owner and
 * duplicates. These steps are virtual, so a power can change one and keep the search.
 */
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/vehicles/Drivers.h"

ENGINE_DESCRIBE(App::AbilityGravityBase) {
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(m_IsIgnorePlayerInVehicles);
}

namespace App {

using engine::Ref;

std::optional<float> LongestBoxSide(const Ref<engine::Sceneling>& object) {
    const auto box = object ? object->FindComponent<engine::BoxCollider>() : nullptr;
    if (!box) return {};
    return std::max({box->Size().x, box->Size().y, box->Size().z});
}

void ApplyShareOfHealth(const Ref<engine::Sceneling>& victim, float share, const Ref<engine::Sceneling>& aggressor) {
    // A share of 0.25 with a maximum of 200 costs 50, however much health is left. A victim that
    // is gone or has no `Health` is passed over.
    if (const auto health = victim ? victim->FindComponent<Health>() : nullptr)
        health->ApplyDamage(health->MaxHealth() * share, DamageTypes::Ability, aggressor, {}, 0);
}

void AbilityGravityBase::OnInitialized() {
    Ability::OnInitialized();
    if (PlayerOwner()) animatorHandler = PlayerOwner()->PlayerAnimatorHandler();
}

bool AbilityGravityBase::GetTargetsInRadius(engine::Vector3 position, float radius, GravityTargetList& found) {
    const int count =
        engine::Physics::FindInSphere(colliders, position, radius, {.layers = targetMask, .hitsTriggers = false});
    if (count == 0) return false;
    // The buffer is reused, so entries past `count` may stem from an earlier search. Its 64 places
    // also limit what one search can take in.
    for (const auto& collider : std::span(colliders).first(size_t(count))) {
        if (!collider) continue;
        // The first match decides: vehicle, then boss, then human. A collider that fits several
        // kinds is entered as the earliest of them.
        if (const WhoIsResult vehicle = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()); !vehicle.IsEmpty()) {
            // Skips the collider before `ThrowOffRider`, so the rider keeps his seat too.
            if (m_IsIgnorePlayerInVehicles && PlayerOwner() && PlayerOwner()->IsSittingInAnyVehicle()) continue;
            // The rider becomes a target of his own, next to his vehicle.
            if (const auto rider = ThrowOffRider(vehicle.sceneling->FindComponent<VehicleComponents>(), Owner()))
                AddHumanTarget(rider->Sceneling(), found);
            AddTarget(vehicle.sceneling, TargetType::Vehicle, found);
        } else if (const WhoIsResult boss = WhoIs::Resolve(collider, WhoIs::Entities().Boss); !boss.IsEmpty()) {
            AddTarget(boss.sceneling, TargetType::Boss, found);
        } else if (const WhoIsResult human = WhoIs::Resolve(collider, allHumansDef); !human.IsEmpty()) {
            AddHumanTarget(human.sceneling, found);
        }
    }
    return !found.IsEmpty();
}

void AbilityGravityBase::AddHumanTarget(const Ref<engine::Sceneling>& object, GravityTargetList& found) {
    if (object != Owner()) AddTarget(object, TargetType::Human, found);
}

void AbilityGravityBase::AddTarget(const Ref<engine::Sceneling>& object, TargetType type, GravityTargetList& found) {
    // A body with several colliders in the sphere turns up once for each, but must become a single
    // target.
    if (!Contains(object, found)) found.Add(GetOrCreateGravityTarget(type, object));
}

void AbilityGravityBase::PlayRandomImpactClip(GravityTarget& target) {
    PlaySound(GetRandomElement(target.ImpactSounds));
}
void AbilityGravityBase::PlayRandomKillClip(GravityTarget& target) { PlaySound(GetRandomElement(target.KillSounds())); }

Ref<Agent> ThrowRiderClear(const Ref<VehicleComponents>& vehicle, const Ref<engine::Sceneling>& user) {
    // Nothing is returned when the user himself drives, so he is not thrown off his own vehicle.
    if (!vehicle || !vehicle->IsStreetVehicleOrMotorbike() || vehicle->driver == user) return nullptr;
    const auto driver = vehicle->KickOffCurrentDriver(true, true);
    return driver ? driver->Owner() : nullptr;
}

}
