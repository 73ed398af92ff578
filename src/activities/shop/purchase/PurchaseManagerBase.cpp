/*
 * Runs a purchase from price to refund and leaves the steps that differ to subclasses. Initialize
 * has to come first; Resolve then clears m_Result and calls Resolve_Internal, where a paid
 * purchase can use Charge followed by CollectPaid. These two work together through m_Result:
 * Charge leaves the price in it, and CollectPaid reads that price to refund the wallet when the
 * product is refused.
 */
#include "activities/shop/purchase/PurchaseManagerBase.h"

#include "activities/loot/CollectServices.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

void PurchaseManagerBase::Initialize(const PurchaseServices& services) {
    m_Services = services;
    // Looked up once, so the manager goes on charging this entity until Initialize runs again.
    m_PlayerSaveEntity = &services.GameplayDirector->Saves()->playerSave;
    m_IsInitialized = true;
}

const PurchaseManagerResult* PurchaseManagerBase::Resolve(const VendorItem& item, ActionState action,
                                                          bool isShowCollectMessage) {
    if (!m_IsInitialized) return nullptr;
    // Without this, the price of an earlier purchase would remain in the result of an advert,
    // which sets none.
    m_Result.Reset();
    Resolve_Internal(item, action, isShowCollectMessage);
    return &m_Result;
}

void PurchaseManagerBase::PlayBuySound() const { ShopFeedback::PlayBuy(); }
void PurchaseManagerBase::PlayeNoMoneySound() const { ShopFeedback::PlayNoMoney(); }

void PurchaseManagerBase::NoEnoughCurrency(const ShopPriceSettings& price) {
    constexpr int NotEnoughTextID = 11116;
    const std::string currency = LocalizationManager::GetEnumText(price.currencyType);
    ShopFeedback::ShowText(this, engine::Format(ShopFeedback::Text(NotEnoughTextID), currency), ShopFeedback::Refusal);
}

engine::Ref<ICollectableItem> PurchaseManagerBase::GetCollectableItem(std::string_view adsInGameSettingsID) {
    const auto placement = SettingsManager::AdsInGameSettings()->FindItem(adsInGameSettingsID);
    if (!placement || placement->m_Data.m_AdsRewardType != AdsRewardType::Currency) return {};
    // Refers to the field inside the settings record, not to a copy of it.
    return engine::Ref(&placement->m_Data.m_CurrencyReward);
}

void PurchaseManagerBase::TryBuy(const std::string& itemName, const ShopPriceSettings& price) {
    m_Result.Result = CurrencyManager::TryBuy(*m_PlayerSaveEntity, price, itemName);
}

void PurchaseManagerBase::BuyVendorItem(const VendorItem& item, ActionState action) {
    m_Result.ShopPriceSettings = GetSellingPrice(item, action, false);
    // Without a price nothing is charged, and Result keeps the false it got from the reset.
    if (m_Result.ShopPriceSettings) TryBuy(item.Product()->ID(), *m_Result.ShopPriceSettings);
}

std::optional<ShopPriceSettings> PurchaseManagerBase::GetSellingPrice(const VendorItem& item, ActionState,
                                                                      bool isBought) const {
    return item.GetSellPrice(m_Services.ShopManagerConfig, m_Services.GameplayDirector, isBought, AttributeType::None);
}

void PurchaseManagerBase::ShowVendorTitleText(const VendorItem& item) {
    ShopFeedback::ShowText(this, ShopFeedback::Text(item.Product()->TitleID()), ShopFeedback::Success);
}

bool PurchaseManagerBase::Charge(const VendorItem& item, ActionState action) {
    BuyVendorItem(item, action);
    if (m_Result.Result) return true;
    // The sound plays for either failure. The text needs a price to name the currency, so an item
    // without one is refused with the sound alone.
    PlayeNoMoneySound();
    if (m_Result.ShopPriceSettings) NoEnoughCurrency(*m_Result.ShopPriceSettings);
    return false;
}

bool PurchaseManagerBase::CollectPaid(const VendorItem& item, bool isShowCollectMessage) {
    // From here on Result says whether the product was granted, no longer whether the charge went
    // through. If 50 was paid and Collect returns false, 50 of the same currency goes back and the
    // caller sees a failed purchase.
    m_Result.Result =
        m_Services.CollectServices->Collect(item.Product().As<ICollectableItem>(), true, isShowCollectMessage);
    if (const auto& paid = m_Result.ShopPriceSettings; paid && !m_Result.Result)
        CurrencyManager::Add(*m_PlayerSaveEntity, paid->quantity, paid->currencyType);
    return m_Result.Result;
}

}
