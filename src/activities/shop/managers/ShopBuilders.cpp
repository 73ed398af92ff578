/*
 * Decides which categories, tabs and products a shop screen offers on one store platform, and
 * finishes the rows that show them. The factory picks a subclass by the platform that the settings
 * report and keeps it until another platform is asked for. The checks nest: a category asks about
 * its tabs, a tab asks its creator or its listed items, and an item must pass the platform's own
 * exclusion list, the shared restrictions and then the tests for its kind of product. BuildItem
 * applies the item check to a single row, while CheckItems runs it again over a list of rows that
 * exist already.
 */
#include "activities/shop/managers/ShopBuilders.h"

#include "activities/casino/LuckyGameWheelControl.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "activities/shop/managers/VendorItemCreatorProvider.h"
#include "engine/core/Describe.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"

namespace App {

/// Marks a price that the store's own tools look for.
class CheckPriceInfoHuawei final : public engine::Component {
    ENGINE_TYPE(CheckPriceInfoHuawei)
};

namespace {

// T is the settings class of the platform. The dynamic_cast to a reference throws std::bad_cast
// when the settings object is of another class, so the platform that it reports must match its
// class. Only a reference is kept, so the settings must outlive the builder.
template <class T>
class PlatformShopBuilder : public ShopBuilderBase {
public:
    PlatformShopBuilder(const engine::Ref<GameplayDirector>& director, const ShopPlatformSettingsBase& settings,
                        VendorItemCreatorProvider& creators)
        : ShopBuilderBase(director, creators), PlatformSettings(dynamic_cast<const T&>(settings)) {}
    // The factory compares this with the platform it is asked for to tell whether the builder it
    // holds still fits.
    App::StorePlatformType StorePlatformType() const final { return PlatformSettings.StorePlatformType(); }

protected:
    const T& PlatformSettings;
};

template <class T>
class ExcludingShopBuilder final : public PlatformShopBuilder<T> {
    using PlatformShopBuilder<T>::PlatformShopBuilder;
    bool IsAvailableVendorSettingsItem_Internal(const VendorSettingsItem& entry) const override {
        // The list names what is left out, so an empty list refuses nothing here.
        return !this->PlatformSettings.m_NotAvailableItemSettingsIDs.Contains(entry.m_ItemID);
    }
};
using AndroidShopBuilder = ExcludingShopBuilder<AndroidShopPlatformSettings>;
using IOSShopBuilder = ExcludingShopBuilder<IOSShopPlatformSettings>;

class HuaweiShopBuilder final : public PlatformShopBuilder<HuaweiShopPlatformSettings> {
    using PlatformShopBuilder::PlatformShopBuilder;
    // BuildItem calls this before AddComponents. Leaving the marker on the row lets FindOrAdd meet
    // it again, so a row that is finished twice still has one marker on its button.
    void RemoveComponents(IShopItemControl&) const override {}
    void AddComponents(IShopItemControl& row) const override {
        if (const auto button = row.Sceneling()->FindDeep("ButtonPrice")) button->FindOrAdd<CheckPriceInfoHuawei>();
    }
    bool IsAvailableVendorSettingsItem_Internal(const VendorSettingsItem& entry) const override {
        return !PlatformSettings.m_NotAvailablePremiumShopItemSettingsIDs.Contains(entry.m_ItemID);
    }
};

class SwitchShopBuilder final : public PlatformShopBuilder<SwitchShopPlatformSettings> {
    using PlatformShopBuilder::PlatformShopBuilder;
    // There is no exclusion list for this platform; the shared checks in
    // IsAvailableVendorSettingsItem still apply.
    bool IsAvailableVendorSettingsItem_Internal(const VendorSettingsItem&) const override { return true; }
};

}

ShopBuilderBase* ShopBuilderFactory::GetOrCreateBuilder(const engine::Ref<GameplayDirector>& director,
                                                        const ShopPlatformSettingsBase& platformSettings,
                                                        VendorItemCreatorProvider& creators) {
    // For an unchanged platform the kept builder is returned and the other arguments are ignored,
    // so a new director or new creators do not reach it.
    if (!IsRequiredInstanced(platformSettings.StorePlatformType())) return m_Builder.get();
    // Replacing m_Builder deletes the former builder. A pointer from an earlier call is therefore
    // dead once the platform changes, e.g. from Android to IOS.
    switch (platformSettings.StorePlatformType()) {
    case StorePlatformType::Android:
        m_Builder = std::make_unique<AndroidShopBuilder>(director, platformSettings, creators);
        break;
    case StorePlatformType::IOS:
        m_Builder = std::make_unique<IOSShopBuilder>(director, platformSettings, creators);
        break;
    case StorePlatformType::Huawei:
        m_Builder = std::make_unique<HuaweiShopBuilder>(director, platformSettings, creators);
        break;
    case StorePlatformType::Switch:
        m_Builder = std::make_unique<SwitchShopBuilder>(director, platformSettings, creators);
        break;
    }
    return m_Builder.get();
}

bool ShopBuilderBase::IsCreatorActive(const ShopSubCategorySettingsItem& subCategory) {
    return subCategory.m_CreatorSettings.m_IsActiveCreator;
}
bool ShopBuilderBase::IsPagingEnabled(const ShopSubCategorySettingsItem& subCategory) {
    return subCategory.m_EnablePaging;
}

bool ShopBuilderBase::IsAvailableCategory(ShopCategorySettingsItem& category, const ShopManagerBase& manager) const {
    if (category.IsDisabled()) return false;
    // A category with a nested view is offered even when no tab passes, because the screen opens
    // that view for it instead of filling a tab.
    return category.m_IsShowNestedView ||
           std::ranges::any_of(category.SubCategorySettingsItems(), [&](auto& subCategory) {
               return IsAvailableSubCategory(category, subCategory, manager);
           });
}

bool ShopBuilderBase::IsAvailableSubCategory(ShopCategorySettingsItem& category,
                                             ShopSubCategorySettingsItem& subCategory,
                                             const ShopManagerBase& manager) const {
    if (subCategory.IsDisabled() || InputModeProvider::IsAnyOfPlatforms(subCategory.m_DisableOnPlatforms)) return false;
    // Without an active creator the tab depends on its listed items. With one, m_IsAlwaysVisible
    // decides before the creator is looked up, so such a tab is offered even if its creator is not
    // found.
    if (!IsCreatorActive(subCategory)) return IsAvaiableSubCategoryItems(category, subCategory, manager);
    if (subCategory.m_CreatorSettings.m_IsAlwaysVisible) return true;
    const auto creator = m_Creators.GetCreator(subCategory.m_CreatorSettings.m_CreatorID);
    return creator && creator->IsAvailable(category, subCategory);
}

bool ShopBuilderBase::IsAvaiableSubCategoryItems(const ShopCategorySettingsItem& category,
                                                 const ShopSubCategorySettingsItem& subCategory,
                                                 const ShopManagerBase& manager) const {
    // One item that passes is enough. An empty list gives false, so a tab with nothing listed is
    // not offered.
    return std::ranges::any_of(manager.ItemsOf(category.ID(), subCategory.ID()),
                               [this](const auto& item) { return IsAvailableVendorSettingsItem(*item); });
}

bool ShopBuilderBase::IsAvaiableFavouritesItems(ShopCategorySettingsItem& category,
                                                const ShopSubCategorySettingsItem& subCategory) const {
    const auto creator =
        IsCreatorActive(subCategory) ? m_Creators.GetCreator(subCategory.m_CreatorSettings.m_CreatorID) : nullptr;
    // Favourites come from a creator, so a tab without an active one answers false.
    return creator && creator->IsAvaiableFavouritesItems(category);
}

bool ShopBuilderBase::IsAvailableVendorSettingsItem(const VendorItem& item) const {
    const IGameConfig& config = *m_GameplayDirector->GameConfig();
    const PlatformRestrictionSettings& restrictions = config.PlatformRestrictionSettings();
    // Items without a catalogue entry skip the two checks by item ID and are judged by their
    // product alone.
    if (const auto& entry = item.ShopSettings())
        if (!IsAvailableVendorSettingsItem_Internal(*entry) || !IsAvailableVendorItem(restrictions, entry->m_ItemID))
            return false;

    const auto& product = item.Product();
    // A booster is settled here: boosters must be switched on and this one's ID must be among the
    // configured presets.
    if (const auto booster = product.As<BoosterSettingItem>())
        return config.Boosters().m_IsAvailable &&
               config.Boosters().boosters.Find(
                   [&](const BoostersPresetData& listed) { return listed.boosterID == booster->BoosterID(); });
    if (product.Is<AdsRewardShopSettingsItem>()) return AdsUtils::IsRewardedAdsEnabled();
    if (!product.Is<LuckyGameShopSettingsItem>()) return true;
    // The advert variant also counts as a lucky game but is not paid for in currency, so its price
    // is left out of the coin test.
    const ShopPriceSettings* price =
        product.Is<AdsLuckyGameShopSettingsItem>() ? nullptr : product->Prices().Item(ShopType::Mobile);
    // Only a real price in this coin can refuse the item; a quantity of 0 passes even where the
    // coin is not available.
    if (price && price->currencyType == CurrencyType::Jx_Coin && price->quantity > 0 &&
        !IsAvailableJxCoin(restrictions))
        return false;
    // The game needs its wheel, so it is offered only while an instance of the wheel control is
    // registered.
    return DontDestroyOnLoadManager::HasInstance<LuckyGameWheelControl>();
}

void ShopBuilderBase::RemoveComponents(IShopItemControl& row) const {
    if (const auto marker = row.Price() ? row.Price()->FindComponent<CheckPriceInfoHuawei>() : nullptr)
        marker->Destroy();
}

void ShopBuilderBase::BuildItem(IShopItemControl& row, const VendorItem& item) const {
    // Removal comes first, so the row starts from a known state before the platform adds its own
    // components.
    RemoveComponents(row);
    AddComponents(row);
    // The flag can only go from true to false here. A row that was refused once stays hidden even
    // if its item is offered again later; it takes a new row to show it.
    row.IsAvailableItem = row.IsAvailableItem && IsAvailableVendorSettingsItem(item); // a row may have withdrawn itself
    row.Sceneling()->SetActive(row.IsAvailableItem);
}

void ShopBuilderBase::CheckItems(engine::List<ShopRow>& rows) const {
    // Going backwards keeps the indexes still to be visited valid after RemoveAt. With rows A, B,
    // C and B refused, the order is C at 2, B at 1 (removed), A at 0.
    for (int i = rows.Count(); i-- > 0;) {
        const ShopRow row = rows[i];
        if (IsAvailableVendorSettingsItem(*row->VendorItem())) {
            // A row that withdrew itself while its item is still offered stays in the list, but
            // BuildItem keeps it hidden.
            BuildItem(*row, *row->VendorItem());
            row->Refresh();
        } else {
            row->Sceneling()->Destroy();
            rows.RemoveAt(i);
        }
    }
}

}

ENGINE_DESCRIBE(App::CheckPriceInfoHuawei) {}
