#pragma once
#include "foundation/save/JoinedSave.h"
#include "foundation/save/SaveCollections.h"
#include "foundation/save/player/BoostersSaveEntity.h"
#include "foundation/save/player/CurrenciesSaveEntity.h"
#include "foundation/save/player/GameEventsSaveEntity.h"
#include "foundation/save/player/GunSaveEntity.h"
#include "foundation/save/player/LootSystemSaveEntity.h"
#include "foundation/save/player/OwnedItemsSaveEntity.h"
#include "foundation/save/player/SkillSaveEntity.h"

namespace App {

class ATMSaveEntity;
class DogSaveEntitiesManager;
class DumpsterSaveEntity;
class FastFoodDeliveryServiceSaveEntitiesManager;
class GarageSaveEntitiesManager;
class HairDresserSaveEntity;
class HouseSaveEntitiesManager;
class InvestmentsSaveEntity;
class StockExchangeMarketSaveEntity;
class StockExchangeNextDaySaveEntity;
class StockExchangeTransactionsSaveEntity;

/// The player's progress: loading, saving, deleting and merging it takes along all that hangs below.
class PlayerSaveEntity final : public CloudSaveEntity<PlayerSaveEntity>, public INotifyPropertyListener {
    using Set = HashSetStringSaveCollectionProperty;
    template <class T>
    using Joined = JoinedSave<SaveEntityManagerBase<T>>;

public:
    static constexpr const char* FINISHED_QUEST_KEY = "finishedQuests";
    static constexpr int MaxExperience = 1'999'000'000;
    PlayerSaveEntity(std::string_view parentKey, std::string_view key, const engine::Ref<IGameConfig>& gameConfig,
                     std::function<void()> onSavedAction);

    /// What is out of range becomes the most that there is.
    void CheckExperience();

    IntSaveProperty Score; ///< the game's money
    IntSaveProperty BankDeposit;
    IntSaveProperty JxcoinsQuantity;        ///< the premium currency
    IntSaveProperty SkillPoints;            ///< not spent yet
    IntSaveProperty SkillPointsFromBooster; ///< for a reset of the skills
    IntSaveProperty Experience;
    IntSaveProperty SkillResetHistory; ///< how often they were reset
    IntSaveProperty CharacterIndex;    ///< of the hero among the title's
    IntSaveProperty ColorIndex;
    FloatSaveProperty Armor; ///< 1 once bought
    Set BuyedClothes, WearedClothes;
    Set RemovedDefaultWearedClothes; ///< what the hero had on at first and the player took off
    Set FinishedQuests;
    Set HeardDialogues; ///< news that somebody has told him
    Set BuyedAirplanes, BuyedShips, BuyedMusic;
    StringSaveArrayProperty SelectedAbilities; ///< by slot

    SaveEntityManagerBase<CurrenciesSaveEntity> CurrenciesSaveEntityManager;
    SaveEntityManagerBase<LootSystemSaveEntity> LootSystemSaveEntityManager;
    SaveEntityManagerBase<OwnedItemsSaveEntity> OwnedItemsSaveEntityManager;
    SaveEntityManagerBase<BoostersSaveEntity> BoostersSaveEntityManager;
    SaveEntityManagerBase<GameEventsSaveEntity> GameEventsSaveEntityManager;
    App::GunSaveEntitiesManager GunSaveEntitiesManager;
    App::SkillSaveEntitiesManager SkillSaveEntitiesManager;

    Joined<HairDresserSaveEntity> HairDresserSaveEntityManager;
    Joined<StockExchangeMarketSaveEntity> StockExchangeMarketSaveEntityManager;
    Joined<StockExchangeTransactionsSaveEntity> StockExchangeTransactionsSaveEntityManager;
    Joined<StockExchangeNextDaySaveEntity> StockExchangeNextDaySaveEntityManager;
    Joined<ATMSaveEntity> ATMSaveEntityManager;
    Joined<InvestmentsSaveEntity> InvestmentsSaveEntityManager;
    Joined<DumpsterSaveEntity> DumpsterSaveEntityManager;
    JoinedSave<App::HouseSaveEntitiesManager> HouseSaveEntitiesManager;
    JoinedSave<App::GarageSaveEntitiesManager> GarageSaveEntitiesManager;
    JoinedSave<App::DogSaveEntitiesManager> DogSaveEntitiesManager;
    JoinedSave<App::FastFoodDeliveryServiceSaveEntitiesManager> FastFoodDeliveryServiceSaveEntitiesManager;

    engine::Ref<GunSaveEntity> GetGunSave(GunType gunType) {
        return GunSaveEntitiesManager.GetOrCreateSaveEntity(gunType);
    }
    /// In game money. False when there is too little.
    bool Pay(int price, bool autoSave, const std::string& itemName);
    /// Counts what is earned and spent from here on.
    void RefreshScoreMemory() { _memoryScore = Score.Value(); }

    engine::List<IDataManager*>& DataManagers() override { return m_DataManagers; }
    void RegisterPropertyBase(SavePropertyBase& property) override { m_DataManagers.Add(&property); }
    void RegisterDataManagers(ISaveEntityDataManager& manager) override { m_DataManagers.Add(&manager); }
    /// Adds those of one kind.
    template <class T>
    void GetDataManagers(engine::List<T*>& items) const {
        for (IDataManager* manager : m_DataManagers)
            if (T* item = dynamic_cast<T*>(manager)) items.Add(item);
    }
    using CloudSaveEntity::CanLoad;
    bool CanLoad(const IDataManager& loader) const;
    void Dump() override;

private:
    std::function<void()> ChildSaved() {
        return [this] { OnChildSavedAction(); };
    }
    void OnChildSavedAction();
    void Score_PropertySaved();
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCloudResolveType_Merge(PlayerSaveEntity& cloudData) override { ResolveCloudData_Internal(cloudData); }
    void OnCloudResolveType_PreferCloud(PlayerSaveEntity& cloudData) override { ResolveCloudData_Internal(cloudData); }
    void ResolveCloudData_Internal(PlayerSaveEntity& cloudData);

    int _memoryScore = 0; ///< at the last count of what was earned and spent
    engine::List<IDataManager*> m_DataManagers;
};

/// How far the tutorial of the mine is.
enum class TutorialState : int32_t {
    None = 0,
    Blasted = 1,
    Hired = 2,
    Sold = 4,
    Mined = 8,
    Welcome = 16,
    Complete = 7,
    CompleteWithWelcome = 31
};

inline namespace TutorialStateExt {

constexpr bool IsComplete(TutorialState tutorialState) {
    return tutorialState == TutorialState::Complete || tutorialState == TutorialState::CompleteWithWelcome;
}

}

}
