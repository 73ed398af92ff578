#pragma once
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class LootBox;
class LootItemSupport;
class LootSpawnPositionManager;
class LootSpawnerBase;
struct LootTableItem;
class RatioCameraSettingsProvider;

/// The data of `MessageID::LootSystem::SpawnLootItemsDone`.
struct RevealedLoot final : engine::Object {
    engine::List<engine::Ref<LootItemSupport>> Supports; ///< as they arrived
};

/// The reveal: opens a box, brings its prizes in one by one and then grants them. All its delays are real seconds; an
/// index past the end of a list of delays takes the first.
class OpenBoxManager final : public GameplayManager {
    ENGINE_TYPE(OpenBoxManager)
public:
    /// Ignored while a reveal runs.
    void StartProcess(const engine::List<engine::Ref<LootBox>>& boxes, const engine::Ref<LootBox>& target);

private:
    enum class ProcesState : int32_t { Default = -10, SpawningItems = 50, SpawnItemsDone = 60, CollectDrops = 70 };

    void OnInitialize() override;
    void OnConfirm(const engine::Payload&, const engine::Payload&);
    engine::Runlet Reveal(engine::Ref<LootBox> target);
    /// They stay hidden until their turn comes.
    void SpawnPrizes(const engine::List<LootTableItem*>& rows);
    /// Uses the box up in the same step: whoever ended the game in between would lose them.
    void GrantPrizes(const LootBox& box);
    engine::Runlet DespawnPrizes();

    bool isSpawnEmptyItem = true; ///< empty prizes are shown too
    float clickOnBuyDelay = 0, beforeSpawnItemDelay = 1, beforeCollectLootItemDelay = 0, m_RelocateOpenedBoxDelay = 1;
    engine::List<float> spawnLootItemDelays{0.5f, 0.3f, 0.3f, 0.3f}, collectLootItemDelays{0.5f, 0.3f, 0.3f, 0.3f};
    engine::Ref<engine::Sceneling> cameraSpawningPositionByRation;
    engine::Ref<LootSpawnerBase> lootSpawner;
    engine::Ref<RatioCameraSettingsProvider> ratioCameraSettingsProvider;
    engine::Ref<LootSpawnPositionManager> lootSpawnPositionManager;

    ProcesState currentState = ProcesState::Default;
    engine::List<engine::Ref<LootItemSupport>> looItemSupports; ///< of this reveal, as they arrived
};

}
