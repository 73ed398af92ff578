#pragma once
#include "activities/shop/creators/VendorItemCreatorBase.h"

namespace App {

/// A shop screen's creators, each made when it is first asked for.
class VendorItemCreatorProvider {
public:
    explicit VendorItemCreatorProvider(const engine::Ref<GameplayDirector>& director) : m_GameplayDirector(director) {}
    virtual ~VendorItemCreatorProvider() = default;

    /// Nothing for an unknown ID.
    engine::Ref<VendorItemCreatorBase> GetCreator(std::string_view creatorID);

protected:
    virtual std::unique_ptr<VendorItemCreatorBase> GetOrCreateInstance(std::string_view creatorID);

    engine::List<std::unique_ptr<VendorItemCreatorBase>> m_Creators;
    engine::Ref<GameplayDirector> m_GameplayDirector;
};

}
