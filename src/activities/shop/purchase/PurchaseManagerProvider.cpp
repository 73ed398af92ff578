/*
 * Picks the manager that carries out a purchase. Initialize builds the list through
 * CreateManagers, for which the farming provider has a shorter selection, and passes the same
 * services to each manager; Register, Unregister and Resolve then work on that list.
 */
#include "activities/shop/purchase/PurchaseManagerProvider.h"

#include "activities/shop/purchase/AdvertPurchaseManagers.h"
#include "activities/shop/purchase/PurchaseManagers.h"

namespace App {

void PurchaseManagerProvider::CreateManagers() {
    // Resolve uses the first manager that accepts the item, so the default one stands last and
    // gets what the others turn down.
    Add<AdsPurchaseManager, BoosterPurchaseManager, WeaponPurchaseManager, AirplanePurchaseManager,
        TimeRewardPurchaseManager, ShipPurchaseManager, VehiclePurchaseManager, ConsumablePurchaseManager,
        LuckyGamePurchaseManager, DefaultPurchaseManager>();
}

void FarmingPurchaseManagerProvider::CreateManagers() {
    Add<FarmingPlantPurchaseManager, FarmingAnimalPurchaseManager, DefaultPurchaseManager>();
}

void PurchaseManagerProvider::Initialize(const PurchaseServices& services) {
    // Emptied first, so that a second call replaces the managers instead of doubling them.
    m_Managers.clear();
    CreateManagers();
    for (const auto& manager : m_Managers) manager->Initialize(services);
}

void PurchaseManagerProvider::Register() {
    for (const auto& manager : m_Managers) manager->Register();
}

void PurchaseManagerProvider::Unregister() {
    for (const auto& manager : m_Managers) manager->Unregister();
}

const PurchaseManagerResult* PurchaseManagerProvider::Resolve(const VendorItem& item, ActionState action) {
    for (const auto& manager : m_Managers)
        if (manager->CanResolve(item)) return manager->Resolve(item, action, true);
    return nullptr;
}

}
