#pragma once
#include "foundation/save/EntityManagers.h"
#include "foundation/save/SaveProperties.h"

namespace App {

/// One food business, keyed by the number of its `FastFoodDeliveryType`.
class FastFoodDeliveryServiceSaveEntity final : public CloudSaveEntity<FastFoodDeliveryServiceSaveEntity> {
public:
    FastFoodDeliveryServiceSaveEntity(std::string_view parentKey, int id, std::function<void()> onSavedAction);

    const int ID;
    IntSaveProperty Level, DeliveredOrders;

    bool IsChanged() const override { return Level.IsChanged() || DeliveredOrders.IsChanged(); }
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    bool IsForCloud() const override { return Level.Value() != 0 || DeliveredOrders.Value() != 0; }
    void Dump() override {}

private:
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCloudDataMerge(FastFoodDeliveryServiceSaveEntity& cloudData) override;
    void OnCloudResolveType_Merge(FastFoodDeliveryServiceSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(FastFoodDeliveryServiceSaveEntity& cloudData) override;
};

class FastFoodDeliveryServiceSaveEntitiesManager final
    : public SaveEntitiesManagerBase<FastFoodDeliveryServiceSaveEntity, int> {
public:
    using SaveEntitiesManagerBase::SaveEntitiesManagerBase;

private:
    using Entity = std::shared_ptr<FastFoodDeliveryServiceSaveEntity>;

    bool CanCreateID(const int& id) const override;
    void Load_Internal() override;
    Entity FindSaveEntity(const int& id) const override;
    Entity CreateSaveEntity(const int& id) override;
    void OnCloudDataMerge(engine::List<Entity>& cloudItems) override;
};

}
