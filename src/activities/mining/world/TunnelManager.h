#pragma once
#include "activities/mining/GenericPool.h"
#include "activities/mining/world/Cell.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"

namespace App {

enum class TunnelAssetType : int32_t {
    Entrance,
    DeadEnd,
    Straight,
    Corner,
    Junction,
    Cross,
    GateRoom,
    GateWall,
    WallGate,
    GatePivot,
    RoomJunction,
    RoomCorner,
    RoomPivot,
    RoomDiOpp,
    RoomCross,
    None
};
/// Quarter turns counterclockwise, seen from above.
enum class BlueprintOrientation : int32_t { N, E, S, W };
using CardinalResult = int; ///< closed sides: N 1, E 2, S 4, W 8
using OrdinalResult = int;  ///< closed corners: NE 1, SE 2, SW 4, NW 8

/// A piece of cave for a room, as it stands without rotation.
struct TunnelAsset {
    ENGINE_RECORD(TunnelAsset)
    TunnelAssetType tunnelAssetType = TunnelAssetType::None;
    CardinalResult cardinalFlags = 0;
    OrdinalResult ordinalFlags = 0;
    engine::Held<engine::Blueprint> tunnelBlueprint;
    engine::Held<engine::Sprite> miniMapSprite;
};

class TunnelAssets final : public engine::Asset {
    ENGINE_TYPE(TunnelAssets)
public:
    const TunnelAsset* FindTunnelAsset(TunnelAssetType type) const;
    TunnelAssetType FindTunnelAssetType(CardinalResult cardinal, OrdinalResult ordinal) const;

    engine::List<TunnelAsset> tunnelAssets;
};

/// A piece in the scene.
struct TunnelInstance {
    const TunnelAsset* tunnelAsset = nullptr;
    BlueprintOrientation blueprintOrientation = BlueprintOrientation::N;
    engine::Ref<engine::Sceneling> transform;

    static engine::Quaternion GetRotation(BlueprintOrientation orientation);
    bool CompareInstances(TunnelAssetType type, BlueprintOrientation orientation) const {
        return tunnelAsset->tunnelAssetType == type && blueprintOrientation == orientation;
    }
};

/// Keeps the pieces that no room uses at the moment.
class TunnelPool {
public:
    TunnelInstance Get(const TunnelAsset& asset, BlueprintOrientation orientation, engine::Vector3 position);
    void Release(const TunnelInstance& instance);

    engine::Ref<engine::Sceneling> parent;

private:
    std::map<TunnelAssetType, GenericPool<engine::Sceneling>> tunnelPool;
};

/// Dresses each room with the piece that fits its closed neighbours.
class TunnelManager final : public GameplayManager {
    ENGINE_TYPE(TunnelManager)
public:
    using Instances = engine::List<std::pair<engine::Ref<Cell>, TunnelInstance>>;
    using Choice = std::pair<TunnelAssetType, BlueprintOrientation>;

    void GenerateTunnels();
    std::optional<Choice> SelectTunnelAsset(engine::Vector3 position) const;
    static CardinalResult CardinalCheck(engine::Vector3 position);
    static OrdinalResult OrdinalCheck(engine::Vector3 position);
    /// Whether that side is closed, by ore or by solid rock.
    static bool HitOre(engine::Vector3 position, CandidateDirection direction);
    /// Turns a pattern one step clockwise.
    static void RotateResults(CardinalResult& cardinal, OrdinalResult& ordinal, BlueprintOrientation& orientation);
    void ResetAllTunnels();
    const Instances& ActiveInstances() const { return activeInstances; }

private:
    void OnInitialized() override { tunnelPool.parent = Sceneling(); }

    engine::Held<TunnelAssets> tunnelAssets;
    TunnelPool tunnelPool;
    Instances activeInstances;
};

}
