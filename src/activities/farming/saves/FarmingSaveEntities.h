#pragma once
#include "activities/farming/AnimalSaveEntity.h"
#include "foundation/records/FieldState.h"

namespace App {

class Field;

enum class FarmingNotificationType : int32_t {
    Unknown,
    EnclosureRunOutOfFood,
    AnimalDiedHunger,
    AnimaldiedOldAge,
    FieldReadyHarvesting,
    HaravestBeforeDead,
    FieldDead
};

/// Something that happened on a field since the farm was loaded.
class FarmingNotificationSaveEntity final : public ActivitySaveEntity<FarmingNotificationSaveEntity> {
public:
    FarmingNotificationSaveEntity(std::string_view parentKey, std::string_view key);
    void Initialize(FarmingNotificationType type, std::string plantID, std::string animalID, int animalLevel);
    void Clear();
    void GenerateMessage();

    int Type = 0; ///< a `FarmingNotificationType`; 0 once it is cleared
    std::string AnimalID, FieldPlantSettingsID;
    int AnimalLevel = 0;
    std::string Message;
};

/// An enclosure's stock of one kind of goods.
class EnclosureInventoryItemSaveEntity final : public ActivitySaveEntity<EnclosureInventoryItemSaveEntity> {
public:
    EnclosureInventoryItemSaveEntity(std::string_view parentKey, std::string_view key);
    void Initialize(std::string goodsID, float quantity);

    std::string GoodsID;
    float Quantity = 0;
};

/// One field. All times are `FarmTime` texts.
class FarmingFieldSaveEntity final : public ActivitySaveEntity<FarmingFieldSaveEntity> {
public:
    FarmingFieldSaveEntity(std::string_view parentKey, std::string_view key, std::function<void()> savedAction = {});

    FieldState State() const { return FieldState(fieldState); }
    std::string GetName() const;
    // With `getPercentage` the elapsed share of the window, 0..1; else the seconds left.
    float GetRemainingTimeToGrow(bool getPercentage) const;
    float GetRemainingTimeToDead(bool getPercentage) const;
    float GetRemainingTimeToReset(bool getPercentage) const;

    int NotificationsCount() const;
    bool HasNotifications() const { return NotificationsCount() > 0; }
    void AddNotification(FarmingNotificationType type, std::string plantID, std::string animalID, int animalLevel);
    void ClearNotifications();

    bool CanBeFoodRefilled() const { return true; }
    bool HasFoodLevel() const { return !EnclosureFoodRefilledIn.empty() && !EnclosureFoodRunsOutIn.empty(); }
    /// 0..1. Also refreshes `SecondsToFoodDepletion`.
    float GetFoodLevel();
    std::string FoodLastsTime() const;
    void OnFoodRefill(int lastsMinutes);

    /// Also credits what they produced while the game was closed.
    void LoadAnimals();
    void RemoveAnimal(const AnimalSaveEntity* animal);
    void RemoveAllAnimals();
    void AddToInventory(std::string_view goodsID, float quantity);
    int EnclosureWorth() const;
    void Dump() override;

    std::string FarmingPlantSettingsID;
    int fieldState = 0;
    float fieldProgress = 0; ///< percent, while it grows
    std::string EnclosureFoodRefilledIn, EnclosureFoodRunsOutIn;
    std::string GrowingStartedIn, GrowingEndsIn, DeadStartedIn, DeadEndsIn, ResetStartedIn, ResetEndsIn;
    float SecondsToFoodDepletion = 0;
    engine::List<std::shared_ptr<AnimalSaveEntity>> animals;
    engine::List<std::shared_ptr<EnclosureInventoryItemSaveEntity>> products;
    engine::List<std::shared_ptr<FarmingNotificationSaveEntity>> notifications; ///< newest first; never stored

private:
    void SaveData() override;
    void DeleteData() override;
    void MergeCloudData_Internal(FarmingFieldSaveEntity& cloudData) override;
    /// Fills `animals` and `products` from the store.
    void ReadPen();
    /// Makes `animals` the cloud's herd: an animal that both sides have stays, and the others go or get a blank record.
    void MatchAnimals(const FarmingFieldSaveEntity& cloudData);
    /// Stores the animals in the slots 0, 1, 2... whatever slots they had.
    void RenumberAnimals();
};

/// The whole farm. It stays empty until the fields manager loads it.
class FarmingMinigameSaveEntity final
    : public ActivityListSaveEntity<FarmingMinigameSaveEntity, FarmingFieldSaveEntity> {
public:
    static constexpr int MAX_FIELD_INSTANCES = 50;
    using ActivityListSaveEntity::ActivityListSaveEntity;

    /// Loads all records and hands each field of the scene its own.
    void LoadFieldsSettings(const engine::List<engine::Ref<Field>>& fieldInstances, SaveEntities& saveEntities);

private:
    /// Only enclosures change without saving themselves.
    void SaveData() override;
    void DeleteData() override;
    void OnCloudResolveType_PreferCloud(FarmingMinigameSaveEntity& cloudData) override;
};

}
