/*
 * Lays spike parts across a road segment and kills the wheels of vehicles that touch the trigger
 * there. SpikeTrap places, sizes and switches the trigger and loads the visible parts.
 * DestroyWheelsTrigger gathers vehicles from its contacts and empties that list in the physics
 * step, testing each living wheel against its own bounds. Its Initialize must come before that,
 * since the step reads the collider found there.
 */
#include "world/vehicles/damage/SpikeTrap.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/WheelDeformation.h"
#include "world/vehicles/traffic/CarAI.h"

ENGINE_DESCRIBE(App::DestroyWheelsTrigger) {}
ENGINE_DESCRIBE(App::SpikeTrap) {}

namespace App {

using engine::Ref;

void DestroyWheelsTrigger::Initialize() { m_collider = FindComponent<engine::Collider>(); }

Ref<VehicleComponents> DestroyWheelsTrigger::TryGetVehicle(const Ref<engine::Collider>& other) {
    if (!other->Body()) return {};
    const WhoIsResult who = WhoIs::Resolve(other, WhoIs::Masks().AllVehicles());
    const auto vehicle = who.IsEmpty() ? nullptr : who.sceneling->FindComponent<VehicleComponents>();
    // Vehicles without deformable wheels are turned away here, so they never enter the list.
    return vehicle && !vehicle->wheelDeformations.IsEmpty() ? vehicle : nullptr;
}

// A vehicle passes for as long as any of its colliders stays: the first exit comes before its rear wheels.
void DestroyWheelsTrigger::OnTriggerStay(const Ref<engine::Collider>& other) {
    if (const auto vehicle = TryGetVehicle(other)) m_passingVehicles.AddUnique(vehicle);
}

void DestroyWheelsTrigger::OnPhysicsStep(float) {
    while (!m_passingVehicles.IsEmpty()) {
        // Each entry is used up by one step; a vehicle that is still on the strip is added again
        // by its next contact. It may have despawned in between, hence the check below.
        const auto vehicle = m_passingVehicles.TakeLast();
        if (!vehicle || !vehicle->IsSpawned()) continue;
        for (const auto& wheel : vehicle->wheelDeformations)
            if (!wheel->Health()->Dead() && wheel->GetWheelBounds().Touches(m_collider->WorldBounds()))
                wheel->Health()->Kill({}, DamageTypes::None, 0);
    }
}

void SpikeTrap::Initialize(const Ref<DestroyWheelsTrigger>& trigger) {
    Trigger = trigger;
    if (Trigger) Trigger->Initialize();
}

void SpikeTrap::SpawnTrap(const Ref<RoadSegment>& segment, const std::string& spikePartBlueprint) {
    const auto place = segment->Sceneling();
    SetPosition(place->Position());
    AssignedSegment = segment;
    IsSpawned = true;
    float width = 0;
    // The offset is taken without its sign, so the side of the first route does not matter. An
    // offset of 5 gives a width of 21. Without a road the width stays 0 and no parts are laid.
    if (segment->road) width = 4.2f * std::abs(segment->road->routes.First()->offset);
    if (Trigger) {
        const auto object = Trigger->Sceneling();
        object->SetPose(place->Position(), place->Rotation());
        object->SetLocalScale({0.25f * width, 1, 1});
        object->SetActive(true);
    }
    // Half a part is taken off so that the outermost part ends at 0.4 of the width. For a width of
    // 21 the reach is 7.475, and steps of 1.85 from -7.475 lay nine parts, the last at 7.325.
    const float reach = 0.4f * width - PartWidth / 2;
    for (float x = -reach; x < reach; x += PartWidth)
        m_spawnedParts.Add(engine::Blueprint::InstantiateAsync(spikePartBlueprint, this, place->PointToWorld({x, 0, 0}),
                                                               place->Rotation()));
}

void SpikeTrap::DespawnTrap() {
    for (engine::InstanceLoad& part : m_spawnedParts) part.Release();
    m_spawnedParts.Clear();
    if (Trigger) Trigger->Sceneling()->SetActive(false);
    IsSpawned = false;
}

}
