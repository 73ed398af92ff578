#pragma once
#include "engine/scene/Blueprint.h"
#include "world/population/SpawnPoint.h"

namespace App {

class CollectableLootItem;
class LootItemSettingsItem;
class LootItemSupport;

enum class PositionType : int32_t { Odd = 1, Even = 2 };

struct PositionTypeHelper {
    static PositionType GetPositionType(int count) { return count % 2 ? PositionType::Odd : PositionType::Even; }
};

/// A place for one prize.
class LootSpawnPosition final : public SpawnPositionBase {
    ENGINE_TYPE(LootSpawnPosition)
};
using LootSpawnPositions = engine::List<engine::Ref<LootSpawnPosition>>;

struct LootSpawnPositionManagerBase {
    /// The first in list order; nothing when all are occupied.
    static engine::Ref<LootSpawnPosition> FindFreeSpawnPosition(const LootSpawnPositions& positions);
    static int GetFreePositionCount(const LootSpawnPositions& positions);
};

/// Lines of places that keep an odd or even number of prizes centred.
class SpawnPositionProviderBase : public engine::Component {
    ENGINE_TYPE(SpawnPositionProviderBase)
public:
    virtual int SpawnpointInLine() const { return 5; }
    /// The free one of the lowest order. When there is none, the last line is copied `lineStep` metres along z.
    engine::Ref<LootSpawnPosition> GetFreeSpawnPosition(float lineStep);

    LootSpawnPositions spawnPositions;
};

class LootSpawnPositionManager final : public engine::Component {
    ENGINE_TYPE(LootSpawnPositionManager)
public:
    engine::Ref<LootSpawnPosition> GetFreeSpawnPosition(PositionType type) const;
    const engine::Ref<engine::Sceneling>& OpenedBoxPosition() const { return openedBoxPosition; }
    /// Frees every place.
    void ResetSetting();

private:
    engine::Ref<SpawnPositionProviderBase> evenSpawnPositionProvider, oddSpawnPositionProvider;
    engine::Ref<engine::Sceneling> openedBoxPosition;
    float newLinePositionZ = -2; ///< metres; subtracted from one line's z to get the next
};

/// Builds a prize from its settings and stands it on a support.
class LootSpawnerBase final : public engine::Component {
    ENGINE_TYPE(LootSpawnerBase)
public:
    using OnSpawned = std::function<void(const engine::Ref<LootItemSupport>&)>;
    /// `onSpawned` is not called for an item that has nothing to show.
    void SpawnLootItem(const engine::Ref<LootItemSettingsItem>& item, const engine::Ref<LootSpawnPosition>& position,
                       bool hasCollider, const OnSpawned& onSpawned = {});

private:
    engine::Ref<CollectableLootItem> CreateCollectable(const LootItemSettingsItem& item,
                                                       const engine::Ref<engine::Sceneling>& parent);

    engine::Held<engine::Blueprint> supportBlueprint;
    engine::List<engine::Held<engine::Blueprint>> m_Shown; ///< keeps the models of the prizes loaded
};

}
