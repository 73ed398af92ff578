/*
 * Holds one prize and the action it is going through. StartSpawningProcess, Spawn and Despawn only
 * overwrite CurrentActionType, so the last request wins and none of them plays an effect by
 * itself. Initialize has to hand over the prize before the first request.
 */
#pragma once
#include "activities/loot/boxes/LootSystemEffectProvider.h"

namespace App {

class CollectableLootItem;

enum class LootItemSupportActionType : int32_t {
    Default = 0,
    FlyingMissile = 5,
    Spawnning = 10,
    Spawned = 20,
    Despawning = 25,
    Despawned = 26
};

/// The stand on which one prize appears and goes away.
class LootItemSupport : public LootSystemEffectProvider {
    ENGINE_TYPE(LootItemSupport)
public:
    void Initialize(const engine::Ref<App::CollectableLootItem>& item);
    // The first step of bringing a prize in. The spawner asks for it once the prize and its
    // support are linked to each other.
    void StartSpawningProcess() { CurrentActionType = LootItemSupportActionType::FlyingMissile; }
    void Spawn() { CurrentActionType = LootItemSupportActionType::Spawnning; }
    void Despawn() { CurrentActionType = LootItemSupportActionType::Despawning; }
    const engine::Ref<engine::Sceneling>& LootItemPosition() const { return lootItemPosition; }

    LootItemSupportActionType CurrentActionType = LootItemSupportActionType::Default;
    engine::Ref<App::CollectableLootItem> CollectableLootItem;

private:
    void OnFrame(float) override;
    engine::Runlet Act(LootItemSupportActionType action);

    engine::Ref<engine::Sceneling> lootItemPosition; ///< where the prize sits
    bool m_IsRunletDone = true;
};

}
