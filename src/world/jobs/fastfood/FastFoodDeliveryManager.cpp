/*
 * Builds the hero's food businesses from settings and saved progress, and writes their progress
 * back whenever it changes. Each business raises an event for a new level or delivery count, and
 * both events lead to the same save. Callers get references into the map, which stay good until it
 * is cleared at deinitialization.
 */
#include "world/jobs/fastfood/FastFoodDeliveryManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "world/jobs/fastfood/FastFoodDeliveryServiceSaveEntity.h"

ENGINE_DESCRIBE(App::FastFoodDeliveryManager) {}

namespace App {

void FastFoodDeliveryManager::OnInitialize(const engine::Ref<Agent>&) {
    auto& saves = gameplayDirector->Saves()->playerSave.FastFoodDeliveryServiceSaveEntitiesManager;
    using enum FastFoodDeliveryType;
    for (const auto type : {HotDog, Candy, Burger, Italian, Mix}) {
        const auto saved = saves->GetOrCreateSaveEntity(int(type));
        // Settings without levels count as missing, because the constructor of the service clamps
        // the level to the last index and needs at least one.
        const ServiceData* data = SettingsManager::FastFoodDeliverySettings()->Services.Find(
            [&](const ServiceData& one) { return one.Type == type && !one.Levels.IsEmpty(); });
        if (!data) {
            engine::Log::Error("Missing Settings data for type: {0}", engine::EnumText(type));
            continue;
        }
        // The listeners below keep a reference to the service, and `GetService` gives out its
        // address. Both rely on `std::map` leaving its elements in place when others are added.
        FastFoodDeliveryService& service =
            _services.try_emplace(type, *data, saved->Level.Value(), saved->DeliveredOrders.Value()).first->second;
        // Attached after construction, so loading a business does not save it again.
        for (auto* changed : {&service.OnLevelChanged, &service.OnDeliveredOrdersCountChanged})
            changed->Add(this, [this, &service](int) { Save(service); });
    }
}

engine::Ref<FastFoodDeliveryService> FastFoodDeliveryManager::GetService(FastFoodDeliveryType type) {
    if (const auto found = _services.find(type); found != _services.end()) return &found->second;
    engine::Log::Error("Missing Fast food delivery service for type {0}", engine::EnumText(type));
    return {};
}

// Writes both values whichever event was raised, so the two always go out together.
void FastFoodDeliveryManager::Save(const FastFoodDeliveryService& service) {
    const auto saved =
        gameplayDirector->Saves()->playerSave.FastFoodDeliveryServiceSaveEntitiesManager->GetOrCreateSaveEntity(
            int(service.DeliveryType()));
    saved->Level.SetValue(service.Level());
    saved->DeliveredOrders.SetValue(service.DeliveredOrdersCount());
    saved->Save();
}

}
