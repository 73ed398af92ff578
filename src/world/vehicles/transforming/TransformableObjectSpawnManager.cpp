/*
 * Provides the forms that a vehicle can turn into and exchanges one for another. Initialize
 * requests the missing forms ahead of time, and RequireForm makes sure of a single one just before
 * a switch. Switch then places the target, passes the despawner's duty to it and lets a matching
 * initializer seat the pilot. The spawner holds the current parent ID as shared state, so it has
 * to be set before forms are requested.
 */
#include "world/vehicles/transforming/TransformableObjectSpawnManager.h"
#include "engine/core/Describe.h"
#include "world/population/DestroySceneling.h"
#include "world/population/vehicles/TransformableObjectsSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::TransformableObjectSpawnManager) { ENGINE_FIELD(TransformersSpawner); }

namespace App {

using engine::Ref;

// Null when nothing on the object handles exactly this vehicle type.
static Ref<ITransformableObjectInitializer> FindInitializer(const Ref<engine::Sceneling>& object, VehicleType type) {
    engine::List<Ref<ITransformableObjectInitializer>> all;
    object->FindAll(all);
    const auto* found = all.Find([&](const auto& one) { return one->DriverType() == type; });
    return found ? *found : nullptr;
}

void TransformableObjectSpawnManager::OnObjectCreated() {
    // Effects hang here rather than under a form, so hiding that form does not hide them.
    EffectCacheGO = engine::Sceneling::Create("_TransformableEffectCache", Sceneling());
}

// Returns a pointer into the given list, or null for an unlisted vehicle. With duplicates the
// first entry wins.
const TransformableSettings* TransformableObjectSpawnManager::FindSettings(std::string_view vehicleID,
                                                                           const TransformableObjectData& data) {
    return data.m_AvailableSettings.Find([&](const auto& form) { return form.m_VehicleID == vehicleID; });
}

bool TransformableObjectSpawnManager::IsSpawnedBlueprints(const TransformableObjectData& data,
                                                          TransformableID parentID) const {
    return TransformersSpawner->Cache().ContainsTransformingSchema(parentID, data.m_AvailableSettings);
}

void TransformableObjectSpawnManager::Initialize(const TransformableObjectData& data, TransformableID parentID) {
    TransformersSpawner->SetParentID(parentID);
    for (const auto& form : data.m_AvailableSettings)
        if (!TransformersSpawner->Cache().ContainsSchemaItem(parentID, form.m_VehicleID))
            TransformersSpawner->SpawnVehicle(form.m_VehicleID, {}, {}, {});
}

// The schema is asked again after the spawn, so success means that a live form is really
// registered there.
bool TransformableObjectSpawnManager::RequireForm(const std::string& vehicleID, TransformableID parentID) {
    if (TransformersSpawner->Cache().ContainsSchemaItem(parentID, vehicleID)) return true;
    TransformersSpawner->SetParentID(parentID);
    TransformersSpawner->SpawnVehicleImmediately(vehicleID, {}, {}, {});
    return TransformersSpawner->Cache().ContainsSchemaItem(parentID, vehicleID);
}

// Pitch and roll are dropped: Euler angles of (20, 90, 5) become (0, 90, 0). If the target cannot
// be had, it returns before either despawner is touched.
void TransformableObjectSpawnManager::Switch(const TransformableObjectData& data, const std::string& toVehicleID,
                                             const std::string& fromVehicleID, const Ref<engine::Sceneling>& owner,
                                             engine::Vector3 position, engine::Quaternion rotation,
                                             const Ref<TransformableObject>& source) {
    // Upright: a walker could never right itself after a car that stood on a slope.
    const auto upright = engine::Quaternion::Euler(0, rotation.EulerAngles().y, 0);
    const auto target = TransformersSpawner->GetOrInstaceBlueprint(toVehicleID, position, upright, source);
    if (!target) return;
    // Just the form in use keeps an active despawner. Were a hidden form to despawn, its OnDespawn
    // would take the whole schema with it, including the form being driven.
    if (const auto despawner = target->FindComponent<DestroySceneling>()) despawner->IsActive = true;
    if (const auto despawner = source->FindInParents<DestroySceneling>(true)) despawner->IsActive = false;

    // The target's own initializer is preferred; the pilot's is the fallback.
    auto initializer = FindInitializer(target->Sceneling(), target->type);
    if (!initializer) initializer = FindInitializer(owner, target->type);
    if (!initializer) return;
    const auto* sourceSettings = FindSettings(fromVehicleID, data);
    initializer->Initialize(owner, target);
    initializer->Activate(owner, target, sourceSettings ? *sourceSettings : TransformableSettings());
}

}
