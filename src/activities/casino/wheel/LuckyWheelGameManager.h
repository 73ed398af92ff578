#pragma once
#include "activities/casino/wheel/LuckyGameSpawner.h"
#include "foundation/settings/catalogues/LuckyGameData.h"

namespace App {

class GameplayDirector;
class LuckyGameShopSettingsItem;

/// Picks a wheel's prizes, keeps them in the save, draws the winner and pays it.
class LuckyWheelGameManager final : public engine::Component {
    ENGINE_TYPE(LuckyWheelGameManager)
public:
    /// `onSpawned` is told whether a spin follows by itself.
    void Initialize(const engine::Ref<LuckyGameShopSettingsItem>& settings, std::function<void(bool)> onSpawned,
                    std::function<void()> onSpinCompleted);
    void Deinitialize();
    void Spawn();
    void Spin();
    /// The player owns a ticket.
    bool CanSpin() const;
    /// Null before the first draw.
    const App::LuckyWheelSaveData* LuckyWheelSaveData() const;
    bool HasPrizes() const;
    /// The probabilities are thresholds on one random number, not weights. Empty sectors never win.
    engine::Ref<WheelSector> GetRandowWinSector() const;

private:
    using Prizes = engine::List<LuckyWheelItem>;

    void LoadItems();
    void GenerateItems();
    void GenerateRandomRarityItems(Prizes candidates, int count, bool allowsRepeats);
    void ValidateItems(bool isFromSave);
    Prizes ItemsOf(LuckyItemType type, bool onlyWinnable) const;
    bool CanUseItem(const std::string& itemID) const;
    void SaveData(bool isNewPeriod);
    /// In random order, one at a time.
    engine::Runlet FillSectors(LuckyGameSpawner::Holders holders);
    void Despawn();
    void OnWin(const engine::Ref<WheelSector>& sector);

    engine::Ref<LuckyGameShopSettingsItem> m_Settings;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    engine::Ref<LuckyWheelController> m_Controller;
    engine::List<engine::Ref<WheelSector>> m_Sectors;
    Prizes m_Prizes;
    LuckyGameSpawner m_Spawner;
    std::function<void(bool)> m_OnSpawned;
    std::function<void()> m_OnSpinCompleted;
    bool m_IsRegenerateItemsAndSpin = false; ///< the last prize cannot be won again
    bool m_IsSpawned = false;
};

}
