#pragma once
#include "foundation/sound/CameraSounds.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace App {

class TransformableObjectsSpawner;

/// Has the hidden forms of transformable vehicles spawned, and swaps them in.
class TransformableObjectSpawnManager final : public engine::Component {
    ENGINE_TYPE(TransformableObjectSpawnManager)
public:
    /// Spawns the missing forms of that vehicle, over the next frames.
    void Initialize(const TransformableObjectData& data, TransformableID parentID);
    bool IsSpawnedBlueprints(const TransformableObjectData& data, TransformableID parentID) const;
    /// Spawns the form at once if it is missing. False when it cannot be had.
    bool RequireForm(const std::string& vehicleID, TransformableID parentID);
    /// Puts the target form, which must be there, into the world and seats the owner in it.
    void Switch(const TransformableObjectData& data, const std::string& toVehicleID, const std::string& fromVehicleID,
                const engine::Ref<engine::Sceneling>& owner, engine::Vector3 position, engine::Quaternion rotation,
                const engine::Ref<TransformableObject>& source);
    static const TransformableSettings* FindSettings(std::string_view vehicleID, const TransformableObjectData& data);
    /// The clip may be missing.
    void PlayAudio(const engine::Held<engine::AudioClip>& clip) const { CameraSounds::Play(clip); }

    engine::Ref<engine::Sceneling> EffectCacheGO; ///< the parent of all transition effects
    engine::Ref<TransformableObjectsSpawner> TransformersSpawner;

private:
    void OnObjectCreated() override;
};

}
