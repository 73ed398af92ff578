/*
 * Loads the other forms of a transformable vehicle ahead of time, so that a change of form only
 * has to move and show one. Both spawn methods end in `SetVehicle`, which initializes a form,
 * hides it and files it in the schema of its parent; `GetOrInstaceBlueprint` later takes it from
 * there. `SetParentID` has to come before the spawn requests that it is meant for. Templates from
 * `LoadAsset` are kept in a list of their own, apart from the schemas.
 */
#include "world/population/vehicles/TransformableObjectsSpawner.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/population/DestroySceneling.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::TransformableObjectsSpawner) {}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

void TransformableObjectsSpawner::SpawnVehicle(std::string_view vehicleID, Vector3 position, Quaternion rotation,
                                               OnSpawned onSpawned) {
    const auto settings = FindSettings(vehicleID);
    if (!settings) return;
    // The parent goes with the request: another vehicle may ask for its forms while these load.
    LoadVehicle(settings, position, rotation, [=, this, parentID = m_ParentID](const Ref<VehicleComponents>& form) {
        if (form) SetVehicle(form, settings, parentID, onSpawned);
    });
}

// Blocks until the template is loaded, and calls `onSpawned` before it returns. The parent is read
// at once, as nothing can change it in between.
void TransformableObjectsSpawner::SpawnVehicleImmediately(std::string_view vehicleID, Vector3 position,
                                                          Quaternion rotation, const OnSpawned& onSpawned) {
    const auto settings = FindSettings(vehicleID);
    const auto blueprint = settings ? settings->BlueprintReference().Load() : nullptr;
    if (!blueprint) return;
    SetVehicle(blueprint->Instantiate(position, rotation)->FindComponent<VehicleComponents>(), settings, m_ParentID,
               onSpawned);
}

// A parent of 0 means that the form belongs to no schema: it skips the check below and is spawned
// and hidden all the same.
void TransformableObjectsSpawner::SetVehicle(const Ref<VehicleComponents>& form,
                                             const Ref<VehicleSettingsItem>& settings, TransformableID parentID,
                                             const OnSpawned& onSpawned) {
    // Its parent was despawned meanwhile, or asked twice: nobody would ever release this one.
    const auto* schema = m_Cache.FindTransformingSchema(parentID);
    if (parentID && (!schema || schema->Contains(settings->ID()))) return form->Sceneling()->Destroy();

    form->Initialize(settings, m_GameplayDirector, ReleaseInstance, false); // its own despawn destroys the schema
    if (const auto despawner = form->FindComponent<DestroySceneling>()) despawner->IsActive = false;
    form->Spawn();
    // Hidden only after `Spawn`, which therefore still runs on an active object.
    form->Sceneling()->SetActive(false);
    if (const auto transformable = form->FindComponent<TransformableObject>()) {
        transformable->SetIsTransformable(true);
        if (parentID) m_Cache.FindTransformingSchema(parentID)->Add(transformable);
    }
    if (onSpawned) onSpawned(form);
}

// Instantiates nothing: the schema is found by the id of `from`, then the form in it by
// `vehicleID`. The pose is set before the form is shown, so that it does not appear where it was
// hidden.
Ref<VehicleComponents> TransformableObjectsSpawner::GetOrInstaceBlueprint(std::string_view vehicleID, Vector3 position,
                                                                          Quaternion rotation,
                                                                          const Ref<TransformableObject>& from) {
    const auto* item = m_Cache.FindTransformingSchemaItem(from->ID(), vehicleID);
    if (!item) return {};
    const auto form = item->TransformableObject->VehicleComponents();
    form->Sceneling()->SetPose(position, rotation);
    form->Sceneling()->SetActive(true);
    return form;
}

void TransformableObjectsSpawner::LoadAsset(std::string_view vehicleID,
                                            std::function<void(const BlueprintHolder&)> onLoaded,
                                            TransformableID parentID) {
    const auto settings = FindSettings(vehicleID);
    if (!settings) return;
    // `onLoaded` gets a local copy of the holder, which stays valid even if the callback adds to
    // the list.
    settings->BlueprintReference().LoadAsync().Then(this, [=, this](const engine::Held<engine::Blueprint>& blueprint) {
        const BlueprintHolder holder = LoadedBlueprints.Add({blueprint, settings, parentID});
        if (onLoaded) onLoaded(holder);
    });
}

const TransformableObjectsSpawner::BlueprintHolder*
TransformableObjectsSpawner::FindBlueprintHolder(std::string_view vehicleID) const {
    // Null until a `LoadAsset` for this id has finished.
    return LoadedBlueprints.Find([&](const auto& holder) { return holder.Settings->ID() == vehicleID; });
}

void TransformableObjectsSpawner::OnGetSpawnedVehicles(Vehicles& results) const {
    for (const auto& schema : m_Cache.Cache)
        for (const auto& item : schema.Items)
            if (item.TransformableObject) results.Add(item.TransformableObject->VehicleComponents());
}

// Collects the forms in a list of their own first, because a despawn can destroy a schema and so
// change the cache during the walk.
void TransformableObjectsSpawner::OnReleaseAllVehicles() {
    Vehicles forms;
    OnGetSpawnedVehicles(forms);
    DespawnAll(forms);
}

void TransformableObjectsSpawner::OnDeinitialize() {
    VehicleSpawnerBase::OnDeinitialize();
    ReleaseAllVehicles();
}

}
