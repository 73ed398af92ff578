#pragma once
#include "activities/shop/managers/ShopManagerBase.h"

namespace App {

class BreedAnimalSettingsItem;
class Field;
class FieldsManager;

/// The farm's shop: seeds and animals for a field, or trailers for the player's vehicle.
class FarmingShopManager final : public ShopManagerBase {
    ENGINE_TYPE(FarmingShopManager)
public:
    void OnShow();
    void OnHide();
    const engine::Ref<Field>& UsedField() const { return m_UsedField; } ///< may be missing

private:
    ShopItemsSettings& Catalogue() const override;
    bool ShowsCategory(const ShopCategorySettingsItem& category) const override;
    void InitControl(ShopRowSetup& setup, const ShopRow& row) override;
    void OnBuyItem(const ShopRow& row) override;
    std::unique_ptr<PurchaseManagerProvider> CreatePurchaseManagerProvider() const override;
    /// The id of the text that says why there is no room for it; 0 when there is a field or a free hitch.
    int RefusalFor(const engine::Ref<IVendorProduct>& product) const;
    void Sow(const std::string& cropID);
    void AddAnimal(const engine::Ref<BreedAnimalSettingsItem>& breed);
    void DeliverTrailer(const std::string& vehicleID);

    bool NeedsActiveField = true;                 ///< without a field it shows no categories
    engine::List<std::string> EnabledCategoryIDs; ///< empty for all
    engine::Ref<FieldsManager> m_fieldsManager;   ///< missing in scenes without farmland
    engine::Ref<Field> m_UsedField;
    bool m_IsDeliveringTrailer = false;
};

}
