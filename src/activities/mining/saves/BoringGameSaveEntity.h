/*
 * Keeps the mining progress in public fields that other code can read directly, with methods that
 * bring changes to the store. Setting a field alone writes nothing at that moment, so a change
 * needs the matching save method. Questions about work done while the game was away go to a helper
 * that is bound to this entity.
 */
#pragma once
#include "activities/mining/saves/OfflineMiningUtils.h"
#include "foundation/save/PlayerSaveEntity.h"

namespace App {

/// The whole progress of the mining game.
class BoringGameSaveEntity final : public ActivitySaveEntity<BoringGameSaveEntity> {
public:
    BoringGameSaveEntity(std::string_view parentKey, std::string_view key, bool isLoadOnRequest,
                         std::function<void()> onSavedAction);

    App::TutorialState TutorialState = App::TutorialState::None;
    engine::List<BoringGame::CellData> TunnelData; ///< the rooms, then the gates
    engine::List<StorageData> StorageSaveData;     ///< one per mineral
    engine::List<DepositSavePtr> DepositSaves;     ///< by id
    engine::List<MinerSavePtr> MinerSaves;         ///< by `MinerId`
    engine::DateTime lastActiveTime;               ///< universal

    bool IsTutorialCompleted() const { return IsComplete(TutorialState); }
    // One common bit is enough: with a state of 5, a step of 6 counts as present because both
    // contain 4.
    bool HasTutorialStep(App::TutorialState step) const { return int(TutorialState) & int(step); }
    void TutorialCompleted(App::TutorialState stateCompleted);
    void MarkIsDirty();

    // Replaces the whole list with a single default cell, in memory only.
    void CreateDefaultTunnelData() { TunnelData = {BoringGame::CellData()}; }
    void LoadTunnels();
    void SaveTunnels();
    void DeleteTunnels();
    // Replaces the list and saves it at once; the cells must be the complete set, not just the
    // changed ones.
    void UpdateTunnelCellData(engine::List<BoringGame::CellData> cells);

    /// Null for a mineral without an entry.
    StorageData* FindStorage(int mineralId);
    void LoadStorage();
    void SaveStorage();
    void UpdateStorageSaveData() { SaveStorage(); }

    /// Appended, but not saved.
    DepositSavePtr GetNewDepositSave(int depositId, bool isFromCloud = false, int cloudDepositID = 0);
    void LoadDeposits();
    void SaveDeposits();
    void DeleteDeposits();

    int GetFreeMinerKey() const;
    MinerSavePtr GetNewMinerSave(const engine::Ref<MinerType>& minerType);
    void LoadMiners();
    // Pass true when miners were added or removed, as only then is the list of their keys
    // rewritten.
    void SaveMiners(bool saveMinerIdsArray);
    void FireMiner(MinerSavePtr minerSave);
    void StopAllMining();

    void SaveLastActiveTime();
    void OfflineDepositWork() { offlineMiningUtils.OfflineDepositWork(); }
    void AdvanceCooldownTime(engine::TimeSpan time);
    void ConsumeContracts(engine::TimeSpan time);
    /// When its miners will have exhausted it; `OfflineMiningUtils::Never()` if they will not.
    engine::DateTime GetDepositExpiryTime(const DepositSavePtr& deposit, bool isBoringGameScene) {
        // Reckons from the last stored activity, so the answer depends on `SaveLastActiveTime()`
        // having been called when mining stopped.
        return offlineMiningUtils.DepositExpiryTime(deposit, lastActiveTime, isBoringGameScene);
    }
    void TimesUntilCollapse(bool isBoringGameScene);
    void Dump() override;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCreateMockData() override;
    void MergeCloudData_Internal(BoringGameSaveEntity& cloud) override;
    /// Adds an empty entry for each mineral that has none.
    void CompleteStorage();
    void SortMiners();
    template <class Child>
    std::shared_ptr<Child> MakeChild(int key) const;

    // Progress is stored under these names, so changing one would leave existing values unread.
    static constexpr const char *tutorialStateKey = "TutorialState", *tunnelsKey = "TunnelCells",
                                *storageKey = "Storage", *depositCountKey = "DepositCountKey",
                                *activeMinerSavesKey = "ActiveMinerSavesKey", *lastActiveTimeKey = "LastActiveTimeKey";
    // Declared last, so the fields above are initialized when it receives the entity. The body of
    // the entity's constructor has not run by then.
    OfflineMiningUtils offlineMiningUtils{*this};
};

}
