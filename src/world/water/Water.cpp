/*
 * Pushes up and slows the bodies whose colliders enter the water's trigger, and kills living
 * enemies. TryAdd filters what enters and fills affectedCols and affectedTargets, two lists whose
 * indexes must stay in step. UpdateState drops what has left, tries colliders from dry rooms again
 * and then applies the force to each body. The surface height and the inside tests rest on bounds
 * that are read once, in Initialize.
 */
#include "world/water/Water.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/interaction/ShopContexts.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/water/CustomWaterUpforce.h"
#include "world/water/WaterManager.h"
#include "world/water/WaterSplashesDetector.h"

ENGINE_DESCRIBE(App::FlatWaterDataProvider) {}
ENGINE_DESCRIBE(App::Water) {
    ENGINE_FIELD(refreshFrequency);
    ENGINE_FIELD(waterUpForce);
    ENGINE_FIELD(WaterDensity);
    ENGINE_FIELD(bouncyDamp);
    ENGINE_FIELD(canSpawnLargeShip);
    ENGINE_FIELD(mapCenter);
    ENGINE_FIELD(useDirectionFromMap);
    ENGINE_FIELD(forceShipDirection);
}

namespace App {

using engine::Ref, engine::Vector3;

std::optional<float> FlatWaterDataProvider::SurfaceAt(Vector3 point) const {
    const engine::Bounds& bounds = FindComponent<Water>()->Bounds();
    // Puts the point at the box's middle height, so only x and z decide: a ship above or below the
    // box still gets the surface height.
    return bounds.Contains({point.x, bounds.Center().y, point.z}) ? std::optional(WaterHeight) : std::nullopt;
}

void Water::Initialize() {
    if (std::exchange(initialized, true)) return;
    thisCollider = FindComponent<engine::Collider>();
    if (thisCollider) thisColliderBounds = thisCollider->WorldBounds();
    splashDetector = FindComponent<WaterSplashesDetector>();
    m_WaterDataProvider = Sceneling()->AddComponent<FlatWaterDataProvider>();
    // Needs thisColliderBounds, which is set above.
    m_WaterDataProvider->WaterHeight = WaterSurfaceYpos();
    m_ShopViewContext = std::make_shared<ShipShopViewContext>("Category.Ships", nullptr);
}

bool Water::IsInsideWater(Vector3 point) const {
    return thisColliderBounds.Contains(point) && !WaterManager::IsUnderwaterBlocked(point);
}
bool Water::IsInsideWater(const Ref<engine::Collider>& collider) const {
    const engine::Bounds bounds = collider->WorldBounds();
    // The middle alone decides about dryness: a collider that sticks out of a dry room with its
    // centre inside is not in the water.
    return bounds.Touches(thisColliderBounds) && !WaterManager::IsUnderwaterBlocked(bounds.Center());
}

void Water::ManualSplash(Vector3 position, float force) {
    if (splashDetector && !WaterManager::IsUnderwaterBlocked(position)) splashDetector->ManualSplash(position, force);
}

void Water::Add(const Ref<engine::Collider>& collider, const Ref<engine::Body>& body,
                const Ref<CustomWaterUpforce>& customUpforce) {
    // A collider that is already listed adds to neither list, which keeps them aligned.
    if (affectedCols.AddUnique(collider)) affectedTargets.Add({body, customUpforce});
}

void Water::Remove(const Ref<engine::Collider>& collider) {
    const int index = affectedCols.IndexOf(collider);
    if (index < 0) return;
    affectedCols.RemoveAt(index);
    affectedTargets.RemoveAt(index);
}

bool Water::TryAdd(const Ref<engine::Collider>& collider) {
    if (!collider || !collider->Sceneling()->IsActive() || affectedCols.Contains(collider)) return false;
    const WhoIsResult who = WhoIs::Resolve(collider, WhoIs::Masks().BulletImpactResolving());
    const Ref<engine::Body> body = collider->Body();
    if (who.IsEmpty() || !body) return false;
    if (WaterManager::IsUnderwaterBlocked(collider)) {
        // UpdateState tries these again at its next check.
        m_DryColliders.AddUnique(collider);
        return false;
    }
    if (WhoIs::Compare(collider, WhoIs::Entities().Enemy)) {
        const auto health = who.transform->FindComponent<Health>();
        // A living enemy is killed and not added by this call. A dead one goes on to the tests
        // below and can float like other bodies.
        if (health && !health->Dead()) {
            health->Kill(nullptr, DamageTypes::None, 0);
            return false;
        }
    }
    if (body->FindComponent<ShipController>()) return false; // ships float by themselves
    // Reaching into the sea below a street, the trigger at a tank's hatch would brake the tank like water.
    if (collider->IsTrigger() && body->FindComponent<VehicleComponents>()) return false;
    const auto customUpforce = body->FindComponent<CustomWaterUpforce>();
    if (customUpforce) customUpforce->SetActiveWater(this);
    Add(collider, body, customUpforce);
    return true;
}

void Water::UpdateState(float deltaTime, engine::List<Ref<engine::Body>>& processed) {
    timer -= deltaTime;
    // The timer starts at 0, so the first step already checks. With 0.15 and steps of 0.02, every
    // eighth step does after that.
    const bool isCheck = timer < 0;
    if (isCheck) timer = refreshFrequency;
    // Runs backwards, so that a removal does not make it skip an entry.
    for (int i = affectedCols.Count(); i-- > 0;) {
        const Ref<engine::Collider> collider = affectedCols[i];
        // A lost collider or body goes in any step; being inactive or outside is tested only at a
        // check.
        if (collider && affectedTargets[i].rigidbody &&
            !(isCheck && (!collider->Sceneling()->IsActive() || !IsInsideWater(collider))))
            continue;
        affectedCols.RemoveAt(i);
        affectedTargets.RemoveAt(i);
        // Whatever was removed lands here, also a collider that has simply left. The check below
        // keeps only those that still touch the box, as one that went into a dry room does.
        if (collider) m_DryColliders.AddUnique(collider);
    }
    // The exchange empties the list before the loop, because TryAdd may put colliders back into
    // it.
    if (isCheck)
        for (const auto& collider : std::exchange(m_DryColliders, {}))
            if (collider && collider->WorldBounds().Touches(thisColliderBounds)) TryAdd(collider);
    for (int i = affectedTargets.Count(); i-- > 0;) {
        const WaterTarget& target = affectedTargets[i];
        // A body with several colliders has several entries, but is pushed only once in a step.
        if (processed.AddUnique(target.rigidbody)) ApplyWaterForce(target);
    }
}

void Water::ApplyWaterForce(const WaterTarget& target) const {
    engine::Body& body = *target.rigidbody;
    if (body.IsKinematic()) return;
    const CustomWaterUpforce* custom = target.customUpforce.Get();
    const Vector3 reference = body.Position() + body.CenterOfMass();
    const float factor = !custom ? waterUpForce : custom->CurrentUpforce * (custom->MultiplyByMass ? body.Mass() : 1);
    // Grows with the depth: 3 metres below the surface and with a factor of 2 it is (3 + 1) * 2 =
    // 8. The added 1 lets the push fade out only 1 metre above the surface.
    const float lift = (WaterSurfaceYpos() - reference.y + 1) * factor;
    if (lift > 0) {
        // Keeps the length of gravity, so lift counts in multiples of it.
        const Vector3 up = -engine::Physics::Gravity();
        // Velocity leaves out the damping. Otherwise rising lowers the push and sinking raises it:
        // at 2 upwards and a damp of 0.05, lift loses 0.1.
        if (custom && custom->forceMode == WaterForceMode::Velocity)
            body.AddForce(up * lift);
        else
            body.AddForceAt(up * (lift - body.Velocity().y * bouncyDamp), reference);
    }
    // Also slows bodies that get no lift. At 1.065 each step takes off about 6 percent of the
    // speed, and 0 turns the drag off.
    if (WaterDensity > 0) body.SetVelocity(body.Velocity() / WaterDensity);
}

}
