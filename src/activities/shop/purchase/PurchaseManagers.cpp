/*
 * Sells the shop's goods through separate managers for the kinds of product. CanResolve_Internal
 * claims an item by the type of its product, and Resolve_Internal then runs the sale. Charge comes
 * before any delivery and a false answer ends the sale, so nothing is handed over unpaid. After it
 * come the sound, the collecting and the message, in an order that differs by kind.
 * GetSellingPrice is overridden where the price depends on the action or on the size of a field.
 */
#include "activities/shop/purchase/PurchaseManagers.h"

#include "activities/farming/FieldsManager.h"
#include "activities/loot/CollectServices.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/dogs/Dog.h"
#include "world/dogs/DogManager.h"

namespace App {

bool BoosterPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<BoosterSettingItem>();
}

// Ignores the flag for the collect message and shows the title text after each paid sale. The
// booster goes straight to its own save manager, not through CollectPaid.
void BoosterPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action, bool) {
    if (!Charge(item, action)) return;
    m_Services.BoosterSaveEntityManager->Collect(item.Product().As<BoosterSettingItem>());
    PlayBuySound();
    ShowVendorTitleText(item);
}

bool WeaponPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<WeaponSettingsItem>();
}

// Prices and names the purchase in one step. The price is left in m_Result as well, and when there
// is none TryBuy is not called.
void WeaponPurchaseManager::BuyVendorItem(const VendorItem& item, ActionState action) {
    const auto weapon = item.Product().As<WeaponSettingsItem>();
    const auto save = m_PlayerSaveEntity->GetGunSave(weapon->m_GunType);
    // A gun without a save record counts as not bought, so it is sold as the weapon itself.
    const bool isBought = save && save->Buyed.Value();
    m_Result.ShopPriceSettings = GetSellingPrice(item, action, isBought);
    // A bought gun is charged under a separate ID for its ammunition: "Rifle" becomes
    // "Ammo.Rifle". A bought weapon that IsGun rejects keeps its plain ID.
    if (m_Result.ShopPriceSettings)
        TryBuy((isBought && IsGun(weapon->m_GunType) ? "Ammo." : "") + weapon->ID(), *m_Result.ShopPriceSettings);
}

void WeaponPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) {
    if (!Charge(item, action)) return;
    PlayBuySound();
    // The message goes out only once the weapon has been collected, so its listeners don't hear of
    // a sale that delivered nothing.
    if (CollectPaid(item, isShowCollectMessage))
        ServiceLocator::SendMessage(MessageID::MobileShop::WeaponBought, this, item.Product().As<WeaponSettingsItem>());
}

// Chooses the price by action. Only a purchase looks at isBought and at the cost attribute; an
// action other than the three gives no price.
std::optional<ShopPriceSettings> VehiclePurchaseManagerBase::GetSellingPrice(const VendorItem& item, ActionState action,
                                                                             bool isBought) const {
    const ShopManagerConfig& config = m_Services.ShopManagerConfig;
    const auto& director = m_Services.GameplayDirector;
    // Ships share the AirplaneCost attribute with airplanes. Other vehicles are priced with no
    // attribute.
    const bool isDiscounted = item.Product().Is<AirplaneSettingsItem>() || item.Product().Is<ShipSettingsItem>();
    switch (action) {
    case ActionState::Buy:
        return item.GetSellPrice(config, director, isBought,
                                 isDiscounted ? AttributeType::AirplaneCost : AttributeType::None);
    case ActionState::Spawn: return item.GetSpawnPrice(director, config.PriceShopType);
    case ActionState::Respawn: return item.GetRespawnPrice(director, config.PriceShopType);
    default: return {};
    }
}

void VehiclePurchaseManagerBase::Resolve_Internal(const VendorItem& item, ActionState action,
                                                  bool isShowCollectMessage) {
    if (!Charge(item, action)) return;
    PlayBuySound();
    // Spawn and Respawn end with the charge and the sound, because only Buy gives the player a new
    // vehicle.
    if (action == ActionState::Buy) CollectPaid(item, isShowCollectMessage);
}

bool AirplanePurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<AirplaneSettingsItem>();
}

bool ShipPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<ShipSettingsItem>();
}

bool VehiclePurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    const auto vehicle = item.Product().As<VehicleSettingsItem>();
    // Airplanes and ships have managers of their own. Leaving them out here keeps the choice of
    // manager independent of the order in which these three are asked.
    return vehicle && vehicle->type != VehicleType::Airplane && vehicle->type != VehicleType::Ship;
}

bool ConsumablePurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<ICollectableConsumableItem>();
}

/// The hero or one of his dogs, whom the same remedy heals. The menu has nobody to heal.
static bool IsAnybodyHurt(const engine::Ref<PlayerAgent>& player) {
    // Health below 1 counts as hurt, so 0.99 is enough and exactly 1 is not. The dead are left
    // out: first aid is not sold for them.
    const auto isHurt = [](const auto& agent) { return agent->IsAlive() && agent->Health()->GetCurrentHealth() < 1; };
    return player &&
           (isHurt(player) || (player->DogManager() && std::ranges::any_of(player->DogManager()->Dogs(), isHurt)));
}

void ConsumablePurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action,
                                                 bool isShowCollectMessage) {
    constexpr int NotNeededTextID = 51036;
    const bool isFirstAid =
        item.Product().As<ICollectableConsumableItem>()->ConsumableItemType() == ConsumableItemType::Health;
    // Refused before Charge, so a remedy that would heal nobody costs nothing. Without a player
    // the check also fails, and first aid is refused.
    if (isFirstAid && !IsAnybodyHurt(m_Services.GameplayDirector->Player()))
        return ShopFeedback::ShowRefusal(this, NotNeededTextID);
    // The sound waits for the collecting here, unlike in the weapon and vehicle sales, where it
    // follows the charge.
    if (Charge(item, action) && CollectPaid(item, isShowCollectMessage)) PlayBuySound();
}

bool DefaultPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    // This asks for the general interface, so the manager belongs after the narrower ones: placed
    // earlier, it would take those of their products that implement it.
    return item.Product().Is<ICollectableItem>();
}

void DefaultPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action, bool) {
    // CollectPaid is told to show no message, since the title text below announces the sale.
    if (!Charge(item, action) || !CollectPaid(item, false)) return;
    PlayBuySound();
    ShowVendorTitleText(item); // the only news of it
}

void FarmingPlantPurchaseManager::Register_Internal() { m_FieldsManager = ServiceLocator::Get<FieldsManager>(false); }

// Multiplies the unit price by the size of the active field: 20 for one plant on a field of 9
// makes 180. Without a field the unit price stands. FarmingCropShopItemControl::SetPrice does the
// same sum for the button, so the two must change together.
std::optional<ShopPriceSettings> FarmingPlantPurchaseManager::GetSellingPrice(const VendorItem& item,
                                                                              ActionState action, bool isBought) const {
    auto price = PurchaseManagerBase::GetSellingPrice(item, action, isBought);
    if (price && m_FieldsManager && m_FieldsManager->ActiveField())
        price->quantity *= m_FieldsManager->ActiveField()->FieldSize();
    return price;
}

bool FarmingPlantPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<GrownPlantSettingsItem>();
}

void FarmingPlantPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action, bool) {
    if (!Charge(item, action)) return;
    PlayBuySound();
    ShowVendorTitleText(item);
}

bool FarmingAnimalPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<BreedAnimalSettingsItem>();
}

void FarmingAnimalPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action, bool) {
    if (!Charge(item, action)) return;
    PlayBuySound();
    ShowVendorTitleText(item);
}

}
