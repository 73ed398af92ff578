/*
 * Hands out item creators by id, making them on first request and keeping them in m_Creators for
 * later ones. The provider owns them, so the references it returns are good while it lives.
 */
#include "activities/shop/managers/VendorItemCreatorProvider.h"
#include "activities/shop/creators/GoodsItemCreators.h"
#include "activities/shop/creators/VehicleItemCreators.h"

namespace App {

engine::Ref<VendorItemCreatorBase> VendorItemCreatorProvider::GetCreator(std::string_view creatorID) {
    // The cache is matched by CreatorID(), which must equal the id used below, or repeated
    // requests would add further instances.
    for (const auto& creator : m_Creators)
        if (creator->CreatorID() == creatorID) return creator.get();
    auto made = GetOrCreateInstance(creatorID);
    return made ? m_Creators.Add(std::move(made)).get() : nullptr;
}

// Makes a new instance on each call with a known id and never looks in the cache; GetCreator does
// that first. An unknown id gives null, which is not stored.
std::unique_ptr<VendorItemCreatorBase> VendorItemCreatorProvider::GetOrCreateInstance(std::string_view creatorID) {
    if (creatorID == "AirplaneItemCreator") return std::make_unique<AirplaneItemCreator>(m_GameplayDirector);
    if (creatorID == "AchievmentCreator") return std::make_unique<AchievmentItemCreator>(m_GameplayDirector);
    if (creatorID == "VehicleItemCreator") return std::make_unique<VehicleItemCreator>(m_GameplayDirector);
    if (creatorID == "TrailerItemCreator") return std::make_unique<TrailerItemCreator>(m_GameplayDirector);
    if (creatorID == "LootBoxItemCreator") return std::make_unique<LootBoxItemCreator>(m_GameplayDirector);
    if (creatorID == "ShipItemCreator") return std::make_unique<ShipItemCreator>(m_GameplayDirector);
    return nullptr;
}

}
