/*
 * Finds products by ID across the catalogues that the settings manager offers, and pairs them with
 * shop entries to make items. A search covers all catalogues or just the one of a given type. A
 * miss gives an empty reference, not an error, and callers must check for it.
 */
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

const VendorProductSettingsProvider& VendorProductSettingsProvider::Instace() {
    static const VendorProductSettingsProvider instance;
    return instance;
}

// Without a type the first catalogue with a match wins, so the order of the providers decides
// between equal IDs. With a type there is no fallback to the others.
engine::Ref<IVendorProduct> VendorProductSettingsProvider::GetVendorProduct(std::string_view id,
                                                                            const engine::Type* providerType) const {
    if (providerType) return GetVendorProductFromProvider(id, GetProvider(*providerType));
    for (const auto& provider : SettingsManager::GetAllVendorProductProviders())
        if (const auto product = GetVendorProductFromProvider(id, provider)) return product;
    return {};
}

engine::Ref<IVendorProductItemsProvider> VendorProductSettingsProvider::GetProvider(const engine::Type& type) const {
    for (const auto& provider : SettingsManager::GetAllVendorProductProviders())
        if (provider && &provider.As<engine::Object>()->DescribedType() == &type) return provider;
    return {};
}

engine::Ref<IVendorProduct> VendorProductSettingsProvider::GetVendorProductFromProvider(
    std::string_view id, const engine::Ref<IVendorProductItemsProvider>& provider) const {
    // Covers both an empty entry among the providers and a type that was not found.
    if (!provider) return {};
    for (const auto& product : provider->GetVendorProducts())
        if (product->ID() == id) return product;
    return {};
}

std::shared_ptr<VendorItem>
VendorProductSettingsProvider::CreateVendorItem(const engine::Ref<VendorSettingsItem>& settings,
                                                const engine::Type* providerType) const {
    // An item is made even when no product is found; ListedItems relies on this to log the missing
    // ID.
    return std::make_shared<VendorItem>(settings, GetVendorProduct(settings->ItemID(), providerType));
}

}
