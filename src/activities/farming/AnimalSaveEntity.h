#pragma once
#include "engine/core/Event.h"
#include "foundation/save/activities/ActivitySaveEntity.h"
#include "world/ai/machines/animals/AnimalEmotion.h"

namespace App {

class BreedAnimalSettingsItem;
class FarmingFieldSaveEntity;

/// What one animal has produced of one kind of goods.
class AnimalProductSaveEntity final : public ActivitySaveEntity<AnimalProductSaveEntity> {
public:
    AnimalProductSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {});
    void RegenerateEntityKey(std::string_view parentKey, std::string key);
    void Initialize(std::string goodsID, float cumulatedIngame, float cumulatedLifetimeTotal, int savedRate);
    bool CanSave() const override { return true; } ///< a new one is never loaded
    void Dump() override;

    std::string GoodsID; ///< empty in a free slot
    float CumulatedLifetimeTotal = 0;
    int SavedRate = 0;              ///< units an hour at the last update
    float CumulatedInactivity = -1; ///< produced before the first update after loading; -1 until then
    float CumulatedIngame = -1;

private:
    void MergeCloudData_Internal(AnimalProductSaveEntity& cloudData) override;
};

/// The saved state of one farm animal. Its update turns real time into levels, hunger and goods.
class AnimalSaveEntity final : public ActivitySaveEntity<AnimalSaveEntity> {
public:
    using Products = engine::List<std::shared_ptr<AnimalProductSaveEntity>>;

    AnimalSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {});
    void RegenerateEntityKey(std::string_view parentKey, std::string key);
    void Initialize(std::string animalID, int blueprintId, std::string fedSince, std::string hungryAt, float offset,
                    std::string diesIn, Products products);
    bool CanSave() const override { return true; } ///< a new one is never loaded
    void Dump() override;

    void UpdateAnimal(const BreedAnimalSettingsItem& breed, FarmingFieldSaveEntity& field);
    void OnFoodRefill(const FarmingFieldSaveEntity& field, const BreedAnimalSettingsItem& breed);
    bool DiesOfOldAge() const;
    bool ReachedMaxLevel(const BreedAnimalSettingsItem& breed) const;
    float GetSecondsToNextLevel(const BreedAnimalSettingsItem& breed) const;
    void AddLevel() { OnNewLevelReached.Raise(++level); }

    std::string AnimalSettingsID; ///< the breed; empty in a free slot
    int level = 1;
    int blueprintVariationId = 0;
    std::string gotFedIn; ///< start of the fed time that counts toward the next level
    std::string hungryIn, DiesIn;
    std::string LastHungerRefresh; ///< production is credited up to here
    float fedSeconds = 0;
    float nextLevelPercentage = 0, hungerPercentage = 0; ///< 0..1
    float hungerTime = 0;                                ///< seconds it has been hungry
    float randomValueOffset = 0;                         ///< percent by which it differs from its breed
    AnimalEmotion currentEmotion = AnimalEmotion::Happy;
    bool isHungry = false;
    Products animalProducts;
    engine::Event<int> OnNewLevelReached;
    bool IsSpawning = false;

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void MergeCloudData_Internal(AnimalSaveEntity& cloudData) override;
    /// Returns the seconds that it had been fed since its last level.
    float UpdateHungerAndLevel(const BreedAnimalSettingsItem& breed, FarmingFieldSaveEntity& field,
                               engine::DateTime now);
    /// At first for the time in which the game was closed, afterwards only while it is not hungry.
    void Produce(const BreedAnimalSettingsItem& breed, FarmingFieldSaveEntity& field, float hours);
};

/// A counter of goods; no feature keeps one at present.
class FarmingAnimalGoodsSaveEntity final : public ActivitySaveEntity<FarmingAnimalGoodsSaveEntity> {
public:
    FarmingAnimalGoodsSaveEntity(std::string_view parentKey, std::string_view key, const std::string& goodsID);
    void AddCount(int amount);
    void Dump() override;

    std::string FarmingGoodSettingsID;
    int Count = 0;
};

}
