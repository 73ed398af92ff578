#pragma once
#include "activities/loot/boxes/LootSpawner.h"
#include "activities/loot/events/GameEvents.h"

namespace App {

/// What the generators inside an event's content share: the event's saved record, the timer between two rounds, the
/// places for the items, and the notices that say why nothing spawns.
class GameEventRoundsBase : public GameplayManager {
    ENGINE_TYPE(GameEventRoundsBase)
protected:
    void OnInitialize() override;

    bool IsRepeatLimitReached() const;
    /// They notify the player when they fail.
    bool CheckFreePositions() const;
    bool CheckHasBegun(std::optional<engine::DateTime> start) const;
    /// Counts and saves the round when it is due, else notifies the player; periods that were missed count too.
    bool TryBeginRound();
    void CountRounds(int rounds);
    void Terminate();
    /// False when no place is free.
    bool SpawnAtFreePosition(const engine::Ref<LootItemSettingsItem>& item);

    LootSpawnPositions m_SpawnPositions;
    engine::Ref<LootSpawnerBase> m_LootSpawnerBase;
    int m_RequiredFreePositions = 1;

    engine::Ref<GameEventSettingsItem> m_GameEventSettingsItem;
    bool m_IsRunletDone = true; ///< no round is spawning

private:
    /// Looked up each time: a cloud merge replaces the records.
    GameEventSettingsDataBase& Record() const;
    GameEventsSaveEntityManager Saves() const;
    void ShowNotice(int textID, const std::string& suffix) const;
};

}
