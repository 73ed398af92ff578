/*
 * Lets the water of a hydrant act on what it touches. HydrantWaterEffect answers single particle
 * hits by making people ragdolls or throwing drivers off, while HydrantWaterForce pushes the
 * bodies inside its trigger; the two share no state.
 */
#include "world/projectiles/effects/HydrantWater.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/CharacterModesHandler.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::HydrantWaterEffect) { ENGINE_FIELD(m_KickoffVehicles); }

ENGINE_DESCRIBE(App::HydrantWaterForce) {
    ENGINE_FIELD(upwardForce);
    ENGINE_FIELD(lateralPush);
}

namespace App {

using engine::Random, engine::Ref;

void HydrantWaterEffect::OnParticleHit(const engine::ParticleContact& contact) {
    // Most drops hit the street, whose hierarchy is not worth searching.
    if (!contact.object->FindComponent<engine::Body>()) return;
    if (const auto vehicle = contact.object->FindInChildren<VehicleComponents>()) {
        if (m_KickoffVehicles.Contains(vehicle->type)) vehicle->KickOffCurrentDriver(true, false, false);
        // Leaves for vehicles of other types too, so a person found below a vehicle is not knocked
        // over by the same hit.
        return;
    }
    const auto human = contact.object->FindInChildren<HumanAgent>();
    if (!human || !human->RagdollHelper()) return;
    if (!human->CharacterModesHandler() || !human->CharacterModesHandler()->IsRunningAnyVehicleDrivers())
        human->RagdollHelper()->SetRagdolled(true);
}

void HydrantWaterForce::OnObjectCreated() {
    const WhoIsMasks& masks = WhoIs::Masks();
    // Merged once, so that each collider in the trigger needs a single lookup.
    m_targetsDef = WhoIsMasks::MergeMasks(
        {masks.AllHumans(), masks.AllRagdollableHumans(), masks.AllAnimals(), masks.AllVehicles()});
}

void HydrantWaterForce::OnTriggerStay(const Ref<engine::Collider>& collider) {
    const auto body = collider->Body();
    const WhoIsResult whoIs = body ? WhoIs::Resolve(collider, m_targetsDef) : WhoIsResult();
    // Also covers a collider without a body, so body is valid from here on.
    if (whoIs.IsEmpty()) return;
    // Drawn anew at each call, so the sideways push wavers: by default x and z lie between -5 and
    // 5, against 1500 upwards.
    const engine::Vector3 force{Random::Range(-lateralPush, lateralPush), upwardForce,
                                Random::Range(-lateralPush, lateralPush)};
    if (whoIs.Compare(WhoIs::Masks().AllVehicles())) return body->AddForce(force);
    // Others are pushed at the point nearest to the trigger's origin, which can also make them
    // tumble.
    const engine::Vector3 point = collider->ClosestPoint(Sceneling()->Position());
    if (const auto ragdoll = whoIs.sceneling->FindComponent<RagdollHelper>(); ragdoll && !ragdoll->Ragdolled())
        ragdoll->SetRagdolled(true);
    body->AddForceAt(force, point);
}

}
