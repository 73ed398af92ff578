#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "engine/scene/Layers.h"

namespace engine {
class Sceneling;
}

namespace App {

enum class VehicleType : int32_t;
class PlayerAgent;
class VehicleComponents;
class VehicleSettingsItem;

/// Finds room for vehicles and for the hero: on the ground, with nothing in the way. Without room it answers the ground
/// below the place asked for.
struct SpawnUtils {
    /// Ahead of him, as he looks; false when nobody makes such vehicles, and then `callback` is not called.
    static bool SpawnVehicleToPlayer(const engine::Ref<PlayerAgent>& player,
                                     const engine::Ref<VehicleSettingsItem>& settings,
                                     std::function<void(const engine::Ref<VehicleComponents>&)> callback);
    /// Ask before the player pays: on a pier there may be no land ahead of him, and in a house he could not drive off.
    static bool HasRoomFor(const engine::Ref<PlayerAgent>& player, const engine::Ref<VehicleSettingsItem>& settings);
    static engine::Vector3 GetSpawnPosition(const engine::Ref<PlayerAgent>& player,
                                            const engine::Ref<VehicleSettingsItem>& settings);
    static engine::Vector3 GetPlayerSpawnPosition(const engine::Ref<engine::Sceneling>& point);
    static engine::Vector3 GetVehicleSpawnPositionBySpawnpoint(engine::Vector3 spawnPosition,
                                                               engine::Vector3 lookDirection,
                                                               const engine::Ref<VehicleSettingsItem>& settings,
                                                               bool useMinRadius);

    /// On rings around the ground position, from `startDistance` to below `maxDistance`. All in metres.
    static engine::Vector3 GetSpawnPoisition(engine::LayerMask ignored, bool checkFirst, engine::Vector3 position,
                                             engine::Vector3 groundPosition, engine::Vector3 lookDirection,
                                             float radius, float startDistance, float maxDistance, float step,
                                             bool canBeOnBeach = true);
    /// On top of a container or a kiosk, or behind a garage's door, from where nobody walks away.
    static bool IsCutOff(engine::Vector3 place);
    /// The room that a vehicle needs around it.
    static float GetRadius(VehicleType type, bool useMinRadius);
    /// No wall or roof between the place and the height asked for.
    static bool IsValidPosition(engine::Vector3 position, engine::Vector3 candidate);
};

}
