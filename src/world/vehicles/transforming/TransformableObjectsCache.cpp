/*
 * Keeps the forms of each vehicle together, along with the transition effects made for them. Any
 * member's ID leads to the shared schema, and a vehicle ID then picks one form within it. An entry
 * can outlast its object, so lookups by vehicle ID also ask for a live object while lookups by ID
 * do not. Destroying a schema removes it from the cache before its forms are despawned.
 */
#include "world/vehicles/transforming/TransformableObjectsCache.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/transforming/TransitionEffect.h"

namespace App {

using engine::Ref;

// An entry whose object is gone does not count, so that form will be spawned anew.
bool TransformingSchema::Contains(std::string_view vehicleID) const {
    return Items.Find([&](const auto& item) { return item.VehicleID == vehicleID && item.TransformableObject; });
}

bool TransformingSchema::Contains(TransformableID id) const {
    return Items.Find([&](const auto& item) { return item.ID == id; });
}

// Both IDs are stored by value and remain readable after the form itself is gone.
void TransformingSchema::Add(const Ref<TransformableObject>& form) {
    Items.Add({form->ID(), form->VehicleID(), form, {}});
}

TransformingSchema* TransformableObjectsCache::FindTransformingSchema(TransformableID id) {
    return Cache.Find([&](const auto& schema) { return schema.Contains(id); });
}

// False without a schema. With one, an empty list of forms counts as complete.
bool TransformableObjectsCache::ContainsTransformingSchema(TransformableID id,
                                                           const engine::List<TransformableSettings>& forms) {
    const auto* schema = FindTransformingSchema(id);
    return schema && std::ranges::all_of(forms, [&](const auto& form) { return schema->Contains(form.m_VehicleID); });
}

bool TransformableObjectsCache::ContainsSchemaItem(TransformableID id, std::string_view vehicleID) {
    return FindTransformingSchemaItem(id, vehicleID);
}

void TransformableObjectsCache::CreateTransformingSchema(const Ref<TransformableObject>& object) {
    if (!FindTransformingSchema(object->ID())) Cache.Add({}).Add(object);
}

// Finds the entry of this very form, whereas the overload below finds a sibling by its vehicle ID.
TransformingSchemaItem* TransformableObjectsCache::FindTransformingSchemaItem(TransformableID id) {
    auto* schema = FindTransformingSchema(id);
    return schema ? schema->Items.Find([&](const auto& item) { return item.ID == id; }) : nullptr;
}

TransformingSchemaItem* TransformableObjectsCache::FindTransformingSchemaItem(TransformableID schemaID,
                                                                              std::string_view vehicleID) {
    auto* schema = FindTransformingSchema(schemaID);
    if (!schema) return nullptr;
    return schema->Items.Find(
        [&](const auto& item) { return item.VehicleID == vehicleID && item.TransformableObject; });
}

Ref<TransitionEffectBase> TransformableObjectsCache::FindEffect(TransformableID id,
                                                                const TransformableSettings& target) {
    if (const auto* item = FindTransformingSchemaItem(id))
        for (const auto& effect : item->Effects)
            if (effect && effect->TransformableSettings.m_VehicleID == target.m_VehicleID) return effect;
    return {};
}

void TransformableObjectsCache::AddEffect(TransformableID id, const Ref<TransitionEffectBase>& effect) {
    if (auto* item = FindTransformingSchemaItem(id)) item->Effects.Add(effect);
}

// Suppose car 5 shares a schema with forms 6 and 7 and is despawned. The schema is removed, then 7
// and 6 are despawned, last one first. Each calls back with its own ID, finds no schema and
// returns. The car is skipped, as its despawn is already under way.
void TransformableObjectsCache::DestroySchema(TransformableID id, std::string_view despawnedVehicleID) {
    const auto* schema = FindTransformingSchema(id);
    if (!schema) return;
    // Taken out first: each despawn below comes back here.
    auto items = schema->Items;
    // Leaves the schema pointer above invalid; from here on only the copied items may be used.
    Cache.RemoveAll([&](const auto& one) { return one.Contains(id); });
    while (!items.IsEmpty()) {
        const TransformingSchemaItem item = items.TakeLast();
        for (const auto& effect : item.Effects)
            if (effect) effect->Sceneling()->Destroy();
        // The hub is null when the form has already gone, but its effects are destroyed all the
        // same.
        const auto hub = item.TransformableObject ? item.TransformableObject->VehicleComponents() : nullptr;
        if (hub && item.VehicleID != despawnedVehicleID && hub->IsSpawned()) hub->Despawn();
    }
}

}
