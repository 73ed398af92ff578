/*
 * Lifts the humans and vehicles around the owner, then lets them fall and hurts them when they hit
 * something. `OnActivated` gives back the bodies of the last use, gathers new ones into `targets`
 * and lifts them; `OnDeactivated` starts their fall. `targets` outlives the deactivation, because
 * the falling bodies are still ticked from it. `OnCollisionHit` is attached to each target as it
 * is added and answers its first collision.
 */
#include "world/abilities/gravity/AbilityLiftObjects.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::AbilityLiftObjects) {
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(fallReadyDuration);
    ENGINE_FIELD(humanForceMultiplier);
    ENGINE_FIELD(vehicleForceMultiplier);
    ENGINE_FIELD(fallDamageMultiplier);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(m_Effect);
}

namespace App {

using engine::Ref;

constexpr float LiftedFallTime = 3; ///< seconds from the drop until a body is given back

float AbilityLiftObjects::GetEnergyConsumationModifier() {
    return Percentual(AttributeType::AntigravitationAOEEnergyCost);
}

bool AbilityLiftObjects::CanActivate() {
    // The base check comes first and spares the search when it fails. Counting throws no rider off
    // and adds no target, so asking changes nothing for the bodies.
    return Ability::CanActivate() && GetNumberOfTargetsInRadius(Settings()->Radius()) > 0;
}

// The span looks into the member `colliders`, and the next call overwrites it. Use it up before
// searching again.
std::span<const Ref<engine::Collider>> AbilityLiftObjects::FindColliders(float radius) {
    const int count = engine::Physics::FindInSphere(colliders, Owner()->Position(), radius,
                                                    {.layers = targetMask, .hitsTriggers = false, .without = Owner()});
    return std::span(colliders).first(size_t(count));
}

// Counts colliders, not bodies: one human with three of them in reach counts as 3. That is enough
// for the test against 0.
int AbilityLiftObjects::GetNumberOfTargetsInRadius(float radius) {
    return int(std::ranges::count_if(FindColliders(radius), [](const Ref<engine::Collider>& collider) {
        return WhoIs::Compare(collider, WhoIs::Masks().AllVehicles()) || WhoIs::Compare(collider, AllHumansMask());
    }));
}

// Fills `targets` directly and, unlike the search in `AbilityGravityBase`, has no branch for
// bosses. Riders are added beside their vehicles.
bool AbilityLiftObjects::GetTargetsInRadius(float radius) {
    for (const auto& collider : FindColliders(radius)) {
        if (!collider) continue;
        if (const WhoIsResult vehicle = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()); !vehicle.IsEmpty()) {
            if (const auto rider = ThrowRiderClear(vehicle.sceneling->FindComponent<VehicleComponents>(), Owner()))
                AddHumanTarget(rider->Sceneling());
            AddTarget(vehicle.sceneling, TargetType::Vehicle);
        } else if (const WhoIsResult human = WhoIs::Resolve(collider, AllHumansMask()); !human.IsEmpty()) {
            AddHumanTarget(human.sceneling);
        }
    }
    return !targets.IsEmpty();
}

void AbilityLiftObjects::AddHumanTarget(const Ref<engine::Sceneling>& object) {
    if (object != Owner()) AddTarget(object, TargetType::Human);
}

void AbilityLiftObjects::AddTarget(const Ref<engine::Sceneling>& object, TargetType type) {
    // Keeps a body with several colliders from being lifted more than once.
    if (ContainsOwner(targets, object)) return;
    targets.Add(GravityTarget::Create(type, object, sounds))->CollisionHit = {this,
                                                                              &AbilityLiftObjects::OnCollisionHit};
}

void AbilityLiftObjects::OnActivated(engine::Vector3 position) {
    Ability::OnActivated(position);
    if (m_Effect) m_Effect->SetActive(true);
    // What still falls from the last use is given back first, so it can be lifted afresh.
    while (!targets.IsEmpty()) targets.TakeLast()->Deactivate();
    // Works on an emptied list: a body still in it would be skipped by `AddTarget` and not get a
    // new target. If nothing is found, the loop below has nothing to do.
    GetTargetsInRadius(Settings()->Radius());
    for (const GravityTargetPtr& target : targets) {
        const bool isHuman = target->Is<HumanGravityTarget>();
        // Humans and vehicles have separate multipliers, so each can be tuned without changing the
        // other.
        target->Lift(isHuman ? humanForceMultiplier : vehicleForceMultiplier);
        if (isHuman)
            target->PlayKillSound();
        else
            target->PlayImpactSound();
    }
    fallReadyTimer.Run(fallReadyDuration);
}

/// The object stays active: its physics step ticks the falling bodies.
void AbilityLiftObjects::OnDeactivated() {
    if (m_Effect) m_Effect->SetActive(false);
    // The targets stay in the list, and the next `OnActivated` takes them out.
    for (const GravityTargetPtr& target : targets) target->Fall(LiftedFallTime);
}

void AbilityLiftObjects::OnCollisionHit(GravityTarget& target, const engine::Contact&) {
    // Detached first, so that bouncing or sliding on does not cost health again.
    target.CollisionHit = {};
    // With a multiplier of 0.3, a victim of 100 maximum health loses 30. A target without `Health`
    // loses nothing, but its sounds still play.
    ApplyShareOfHealth(target.Owner(), fallDamageMultiplier, Owner());
    target.PlayImpactSound();
    target.PlayKillSound();
}

}
