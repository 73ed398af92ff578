/*
 * Small components that work independently of each other, for the objects of single powers. Two of
 * them turn collisions and trigger touches into calls to a listener, which the power sets if it
 * wants them. The other three do delayed work: dropping caught targets, starting an earthquake
 * piece, and handing an effect object back to its parent. Where the parent may be gone by then,
 * the object destroys itself instead.
 */
#include "world/abilities/effects/PowerDetectors.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::AbilityAxeDetection) {}

ENGINE_DESCRIBE(App::AbilityWormHoleDetection) {}

ENGINE_DESCRIBE(App::AbilityAcidSpherePostcontainer) {}

ENGINE_DESCRIBE(App::AbilityEarthquakeEffect) {
    ENGINE_FIELD(earthquakeFX);
    ENGINE_FIELD(earthquakeAnim);
}

ENGINE_DESCRIBE(App::AbilityToxicFartVomit) { ENGINE_FIELD(ability); }

namespace App {

using engine::Animator, engine::Collider, engine::Contact, engine::Random, engine::Ref, engine::Runlet, engine::Seconds,
    engine::Vector3;

void AbilityAxeDetection::OnContactEnter(const Contact& collision) {
    if (collision.collider && !collision.points.empty()) {
        const Vector3 point = collision.points[0].point;
        // The dent is pushed from the axe's centre towards the first contact point. Without a
        // point there is no direction, so the dent is left out, but the listener is still told.
        Dent(collision.collider, (point - Sceneling()->Position()).Unit(), point);
    }
    if (CollisionHit) CollisionHit(collision);
}

void AbilityWormHoleDetection::OnTriggerEnter(const Ref<Collider>& collider) {
    if (!collider->IsTrigger()) Report(collider->Owner());
}

void AbilityWormHoleDetection::Report(const Ref<engine::Sceneling>& touched) {
    if (!touched || !CollisionHit) return;
    // The zone may sit below or above the touched object, so children are searched first and then
    // parents. Things without one are not reported.
    auto zone = touched->FindInChildren<HitZone>();
    if (!zone) zone = touched->FindInParents<HitZone>();
    if (!zone) return;
    const auto agent = zone->Owner().As<Agent>();
    // A vehicle or an ordinary person is reported as a whole. The player, a boss and other owners
    // of zones are reported as just the object that was touched.
    if (const auto vehicle = zone->Owner().As<VehicleComponents>())
        CollisionHit(vehicle->Sceneling());
    else if (agent && !AgentExtensions::IsPlayer(agent) && !agent->Health()->IsBoss)
        CollisionHit(agent->Sceneling());
    else
        CollisionHit(touched);
}

void AbilityAcidSpherePostcontainer::DeactivateObjects(const GravityTargetList& targets,
                                                       const Ref<engine::Sceneling>& owner, float damage,
                                                       float vehicleMultiplier,
                                                       const Ref<engine::Sceneling>& aggressor) {
    // The lambda copies its arguments, the target list included, so the caller's own may be gone
    // after the 1.5 seconds.
    CallLater(1.5f, [=, this] {
        if (owner)
            Sceneling()->SetParent(owner);
        else
            Sceneling()->Destroy();
        for (const auto& target : targets) {
            const auto health = HealthOf(target->Owner()); // the fall forgets the owner
            const float multiplier = target->Is<VehicleGravityTarget>() ? vehicleMultiplier : 1;
            if (!target->Owner()) continue;
            if (auto* human = target->As<HumanGravityTarget>()) human->SetAutoStandUp(0);
            target->Fall(0);
            // The limit is twice the damage: with a damage of 50 and a multiplier of 1, a target
            // with 100 health or less dies, and one with 101 just falls.
            if (health && health->GetCurrentHealthNumeric() <= damage * multiplier * 2)
                health->ApplyDamage(health->MaxHealth(), DamageTypes::Acid, aggressor, {}, 0);
        }
    });
}

Runlet AbilityEarthquakeEffect::Quake() {
    SetActiveSafe(earthquakeFX, false);
    // Each piece draws its own delay, so pieces shown together do not all start in the same frame.
    co_await Seconds(Random::Range(0.05f, 0.5f));
    earthquakeAnim->FindComponent<Animator>()->SetBool("Earthquake", true);
    SetActiveSafe(earthquakeFX, true);
}

void AbilityToxicFartVomit::OnObjectEnabled() {
    // Without this, the timer of an earlier showing could hide the effect too soon.
    m_Return.Cancel();
    m_Return = CallLater(2.5f, [this] {
        Sceneling()->SetActive(false);
        if (ability)
            Sceneling()->SetParent(ability);
        else
            Sceneling()->Destroy();
    });
}

}
