#pragma once
#include "world/vehicles/transforming/TransformableObject.h"

namespace App {

struct TransformingSchemaItem {
    TransformableID ID = 0;
    std::string VehicleID;
    engine::Ref<App::TransformableObject> TransformableObject;
    engine::List<engine::Ref<TransitionEffectBase>> Effects; ///< for transformations out of this form
};

/// The forms of one vehicle.
struct TransformingSchema {
    bool Contains(std::string_view vehicleID) const;
    bool Contains(TransformableID id) const;
    void Add(const engine::Ref<TransformableObject>& form);

    engine::List<TransformingSchemaItem> Items;
};

/// The schemas of all transformable vehicles in a scene, found by the id of any of their forms. What a query returns is
/// valid until the next change.
class TransformableObjectsCache {
public:
    TransformingSchema* FindTransformingSchema(TransformableID id);
    bool ContainsTransformingSchema(TransformableID id, const engine::List<TransformableSettings>& forms);
    bool ContainsSchemaItem(TransformableID id, std::string_view vehicleID);
    /// Unless the object has one.
    void CreateTransformingSchema(const engine::Ref<TransformableObject>& object);
    TransformingSchemaItem* FindTransformingSchemaItem(TransformableID id);
    TransformingSchemaItem* FindTransformingSchemaItem(TransformableID schemaID, std::string_view vehicleID);
    engine::Ref<TransitionEffectBase> FindEffect(TransformableID id, const TransformableSettings& target);
    void AddEffect(TransformableID id, const engine::Ref<TransitionEffectBase>& effect);
    /// Destroys its effects and despawns all forms but the one that is being despawned already.
    void DestroySchema(TransformableID id, std::string_view despawnedVehicleID);

    engine::List<TransformingSchema> Cache;
};

}
