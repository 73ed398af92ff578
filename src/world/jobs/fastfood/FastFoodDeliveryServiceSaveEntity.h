/*
 * Declares the saved state of a food business and the manager that owns one such entity per kind.
 */
#pragma once
#include "foundation/save/EntityManagers.h"
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// One food business, keyed by the number of its `FastFoodDeliveryType`.
class FastFoodDeliveryServiceSaveEntity final : public ActivitySaveEntity<FastFoodDeliveryServiceSaveEntity> {
public:
    FastFoodDeliveryServiceSaveEntity(std::string_view parentKey, int id, std::function<void()> onSavedAction);

    // Constant, because lookup and cloud merge both rely on it.
    const int ID;
    IntSaveProperty Level, DeliveredOrders;

    // Before loading, the values are not yet the player's, so saving then could overwrite his
    // progress.
    bool CanSave() const override { return IsLoaded() && IsChanged(); }
    // A business still at level 0 without deliveries has nothing worth uploading; one delivery is
    // enough to change that.
    bool IsForCloud() const override { return Level.Value() != 0 || DeliveredOrders.Value() != 0; }
    void Dump() override {}
};

// Supplies the base class with the lookup, creation and merge steps for entities keyed by an
// `int`.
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
