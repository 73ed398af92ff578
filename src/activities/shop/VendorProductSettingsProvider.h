#pragma once
#include "engine/core/Type.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

class VendorItem;
class VendorSettingsItem;

/// Finds products by ID in all catalogues that shops sell from.
class VendorProductSettingsProvider {
public:
    static const VendorProductSettingsProvider& Instace();

    /// Only in the catalogue of exactly that class, if one is given; else an earlier catalogue hides the same ID in a
    /// later one.
    engine::Ref<IVendorProduct> GetVendorProduct(std::string_view id, const engine::Type* providerType = nullptr) const;
    engine::Ref<IVendorProductItemsProvider> GetProvider(const engine::Type& type) const;
    engine::Ref<IVendorProduct>
    GetVendorProductFromProvider(std::string_view id, const engine::Ref<IVendorProductItemsProvider>& provider) const;
    /// Its product is missing when no catalogue has it.
    std::shared_ptr<VendorItem> CreateVendorItem(const engine::Ref<VendorSettingsItem>& settings,
                                                 const engine::Type* providerType = nullptr) const;
};

}
