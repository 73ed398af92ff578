/*
 * Stores the level and delivery count of each food business as part of the player's save. A maker
 * registered at program start creates the manager, which on loading makes sure that every kind of
 * business has an entity. Entities are found and merged with cloud data by the number of their
 * kind.
 */
#include "world/jobs/fastfood/FastFoodDeliveryServiceSaveEntity.h"
#include "engine/core/Value.h"
#include "foundation/records/FastFoodDeliveryType.h"
#include "foundation/save/JoinedSave.h"

namespace App {

namespace {
using FoodSave = FastFoodDeliveryServiceSaveEntity;
using FoodSaves = FastFoodDeliveryServiceSaveEntitiesManager;

// Registration happens through the construction of this static object, so nothing here has to call
// it.
const JoinedSave<FoodSaves>::Maker s_FoodSaves([](const SavePlace& place) {
    return std::make_unique<FoodSaves>(place.parentKey, *place.parent, place.gameConfig, false, 20, place.onSaved);
});
}

// The number serves twice, as text for the save key and as `ID` for lookups: kind 3 is stored
// under "3".
FoodSave::FastFoodDeliveryServiceSaveEntity(std::string_view parentKey, int id, std::function<void()> onSavedAction)
    : ActivitySaveEntity(parentKey, std::to_string(id), std::move(onSavedAction)),
      ID(id),
      Level(*this, "level", false, 0, {}, true),
      DeliveredOrders(*this, "orders", false, 0, {}, true) {
    Keep(&FoodSave::Level);
    Keep(&FoodSave::DeliveredOrders);
}

// Accepts only numbers that the described enum knows, so a stray one gets no entity.
bool FoodSaves::CanCreateID(const int& id) const { return engine::EnumTypeOf<FastFoodDeliveryType>().Find(id); }

// Goes through the get-or-create path, so entities that exist already are kept rather than
// doubled.
void FoodSaves::Load_Internal() {
    for (const auto& kind : engine::EnumTypeOf<FastFoodDeliveryType>().values) GetOrCreateSaveEntity(int(kind.number));
}

FoodSaves::Entity FoodSaves::FindSaveEntity(const int& id) const {
    return FindItem([&](const FoodSave& business) { return business.ID == id; });
}

FoodSaves::Entity FoodSaves::CreateSaveEntity(const int& id) {
    return Join(std::make_shared<FoodSave>(m_EntityKey, id, m_OnSavedAction));
}

// Local and cloud entities belong together when their `ID` is equal, whatever their position in
// the lists.
void FoodSaves::OnCloudDataMerge(engine::List<Entity>& cloudItems) {
    MergeHelper::MergeCloudData<FoodSave>(
        Items, cloudItems, [](const FoodSave& local, const FoodSave& cloud) { return local.ID == cloud.ID; },
        m_CloudInfoData);
}

}
