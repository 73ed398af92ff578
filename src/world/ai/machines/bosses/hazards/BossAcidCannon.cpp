/*
 * Runs an acid spray from the physics step: while IsShooting is set, the reach grows, a ray is
 * cast along a dipping direction, and whatever it meets is soaked. Distance doubles as the state
 * of the spray, since 0 means that it has not started, and Hide puts it back there. Pulse and
 * PulseBool carry the dip from one step to the next.
 */
#include "world/ai/machines/bosses/hazards/BossAcidCannon.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Tags.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

ENGINE_DESCRIBE(App::BossAcidCannon) {
    ENGINE_FIELD(IsShooting);
    ENGINE_FIELD(waterFlowObject);
    ENGINE_FIELD(waterFlowParticles);
    ENGINE_FIELD(MaxDistance);
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(debug);
    ENGINE_FIELD(owner);
}

namespace App {

using engine::Ref, engine::Vector3;

void BossAcidCannon::Hide() {
    if (waterFlowObject) waterFlowObject->SetActive(false);
    if (waterFlowParticles) waterFlowParticles->Stop();
    Distance = 0;
}

void BossAcidCannon::StretchFlow(float length) const {
    if (!waterFlowObject) return;
    const Vector3 scale = waterFlowObject->LocalScale();
    waterFlowObject->SetLocalScale({scale.x, scale.y, length});
}

void BossAcidCannon::OnPhysicsStep(float step) {
    constexpr float GrowthSpeed = 8; // m/s
    if (!IsShooting) {
        // Hide sets Distance to 0, so the flow is switched off once and later idle steps do
        // nothing.
        if (Distance > 0) Hide();
        return;
    }
    if (Distance == 0) {
        if (debug && waterFlowObject) waterFlowObject->SetActive(true);
        if (waterFlowParticles) waterFlowParticles->Play();
    }
    // A step of 0.02 s adds 0.16 m, and the default 10 m are reached after 1.25 s.
    Distance = std::min(Distance + GrowthSpeed * step, MaxDistance);
    // The extra 2 keeps the direction pointing forward while Distance is still near 0. At a
    // Distance of 10, a Pulse of 5 dips by 5 in 12, and a Pulse of -1 rises by 1 in 12.
    const Vector3 direction = (Sceneling()->Forward() * (Distance + 2) - Sceneling()->Up() * Pulse).Unit();
    const engine::RayHit hit = CastSpray(direction);
    // A miss leaves Pulse as it is, so the spray sweeps only during steps in which it hits
    // something.
    if (!hit) return StretchFlow(Distance);
    if (debug) StretchFlow(hit.distance);
    Sweep(step);
    Soak(hit.collider);
}

/// The melee trigger in front of a person is on that person's layer, and must not block the spray.
engine::RayHit BossAcidCannon::CastSpray(Vector3 direction) const {
    std::array<engine::RayHit, 8> hits;
    const int count = engine::Physics::CastRay(hits, Position(), direction, Distance, {.layers = layerMask});
    for (const engine::RayHit& hit : std::span(hits).first(count))
        if (hit.collider->Sceneling()->Tag() != Tags::AttackZone) return hit;
    return {};
}

void BossAcidCannon::Sweep(float step) {
    constexpr float SweepSpeed = 40, Lowest = 5, Highest = -1;
    Pulse += (PulseBool ? -SweepSpeed : SweepSpeed) * step;
    // The turn comes after the limit is passed, without clamping: steps of 0.8 from -1 reach 4.6,
    // then 5.4, and only then go back.
    if (Pulse >= Lowest) PulseBool = true;
    if (Pulse <= Highest) PulseBool = false;
}

void BossAcidCannon::Soak(const Ref<engine::Collider>& collider) const {
    constexpr float FlushSpeed = 8, FlushDamage = 5;
    const WhoIsResult whoIs = WhoIs::Resolve(collider, WhoIs::Masks().Flamethrower());
    if (whoIs.IsEmpty()) return;
    if (whoIs.Compare(WhoIs::Masks().AllRagdollableHumans())) {
        if (const auto fire = whoIs.sceneling->FindComponent<HumanFireManager>()) fire->StartFire(owner, true, {});
        return;
    }
    if (!whoIs.Compare(WhoIs::Masks().AllStreetVehicles())) return;
    const auto vehicle = whoIs.sceneling->FindComponent<VehicleComponents>();
    // A null at any link ends the chain, so a parked vehicle or a driver without a ragdoll takes
    // neither the push nor the damage.
    const auto driver = vehicle ? vehicle->KickOffCurrentDriver(false, false, false) : nullptr;
    const auto ragdoll = driver ? driver->FindComponent<RagdollHelper>() : nullptr;
    if (!ragdoll) return;
    ragdoll->SetRagdollVelocity(Sceneling()->Forward() * FlushSpeed);
    if (const auto health = ragdoll->FindComponent<Health>())
        health->ApplyDamage(FlushDamage, DamageTypes::None, {}, {}, 0);
}

}
