/*
 * Hands out creators by ID, keeping each one made so that later requests get the same object.
 */
#include "shop/screens/VendorItemCreatorProvider.h"
#include "engine/core/NotBuiltYet.h"

namespace App {

engine::Ref<VendorItemCreatorBase> VendorItemCreatorProvider::GetCreator(std::string_view creatorID) {
    for (const auto& creator : m_Creators)
        if (creator->CreatorID() == creatorID) return creator.get();
    auto made = GetOrCreateInstance(creatorID);
    // The list owns the creator and the caller gets a reference. A failed creation isn't stored,
    // so the next request tries again.
    return made ? m_Creators.Add(std::move(made)).get() : nullptr;
}

std::unique_ptr<VendorItemCreatorBase> VendorItemCreatorProvider::GetOrCreateInstance(std::string_view) {
    return engine::NotBuiltYet();
}

}
