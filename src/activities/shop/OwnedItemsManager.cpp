/*
 * Starts the managers of owned items, answers what the player owns, and runs the gifts in the
 * street. Ownership is spread over the save: guns have records of their own, vehicles lie in the
 * shared ids or in the lists of airplanes and ships, and exoskeletons have their own ids.
 * OnInitialize must come before any question, since it hands the managers their data. A gift
 * stores its id through the donation manager and looks for it again at the next start.
 */
#include "activities/shop/OwnedItemsManager.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/money/garage/GarageSaveEntity.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/CollectableItem.h"

ENGINE_DESCRIBE(App::OwnedItemsManager) {}
ENGINE_DESCRIBE(App::OneTimeDonationItem) { ENGINE_FIELD(m_ID); }

namespace App {

void VehicleItemsManager::Initialize_Internal() {
    // Emptied first, so that a repeated Initialize keeps no garages from the call before.
    m_GarageManagers.Clear();
    m_GarageIDs.Clear();
    m_GameplayDirector->GetGameplayObjects(m_GarageManagers);
    if (const auto* garages = m_PlayerSaveEntity->GarageSaveEntitiesManager.Get())
        garages->LoadGarageIDs(m_GarageManagers, m_GarageIDs);
}

bool VehicleItemsManager::ContainsGaragesVehicleID(const std::string& vehicleID) const {
    // Without garage save entities the list of ids is empty, so the loop body never follows a
    // missing manager.
    for (const int id : m_GarageIDs) {
        const auto garage = m_PlayerSaveEntity->GarageSaveEntitiesManager->GetOrCreateSaveEntity(id);
        if (garage && (garage->Vehicles.Contains(vehicleID) ||
                       garage->StolenVehicles.Find([&](const StolenData& stolen) { return stolen.ID == vehicleID; })))
            return true;
    }
    return false;
}

void OwnedItemsManager::OnInitialize() {
    // The exchange returns the old value: false on the first call, which goes on, and true on
    // later ones, which stop here.
    if (std::exchange(m_IsInitialized, true)) return;
    VehicleItemsManager.Initialize(m_GameplayDirector);
    CreditCardItemsManager.Initialize(m_GameplayDirector);
    OneTimeDonationItemsManager.Initialize(m_GameplayDirector);
    PromoCodeItemsManager.Initialize(m_GameplayDirector);
    ExoskeletonItemsManager.Initialize(m_GameplayDirector);
    LuckyGameSaveItemsManager.Initialize(m_GameplayDirector);
}

bool OwnedItemsManager::Owns(const engine::Ref<IVendorProduct>& product) const {
    if (!m_GameplayDirector) return false; // a shop's rows may still count when its scene has ended
    if (const auto weapon = product.As<WeaponSettingsItem>()) {
        // Weapons are looked up by gun type, not by product id, and the answer is final: a gun
        // without a save counts as not owned.
        const auto gun = m_GameplayDirector->Saves()->playerSave.GetGunSave(weapon->m_GunType);
        return gun && gun->Buyed.Value();
    }
    return product && (OwnsVehicle(product->ID()) || ExoskeletonItemsManager.ContainsID(product->ID()));
}

// Needs the director, which Owns checks before it calls this. Garages are not searched, so a
// stolen vehicle in one of them does not count.
bool OwnedItemsManager::OwnsVehicle(const std::string& id) const {
    const PlayerSaveEntity& player = m_GameplayDirector->Saves()->playerSave;
    return VehicleItemsManager.ContainsSharedVehicleID(id) || player.BuyedAirplanes.Contains(id) ||
           player.BuyedShips.Contains(id);
}

void OneTimeDonationItem::OnInitialize() {
    // Comes first because CheckItem below reads the manager at once.
    m_OwnedItemsManager = gameplayDirector->GetManager<OwnedItemsManager>();
    // A pickup that the hero touches switches itself off before this hears of the touch.
    if (const auto pickup = FindComponent<CollectableItem>())
        pickup->Collected().AddUnique(this, &OneTimeDonationItem::SaveItem);
    CheckItem();
}

void OneTimeDonationItem::CheckItem() {
    // A reference, so the second Contains already sees an id that SaveItem has added in between,
    // and such a gift disappears in the same call.
    const auto& taken = m_OwnedItemsManager->OneTimeDonationItemsManager;
    if (PrefStoreExt::GetInt(m_ID, 0) == 1 && !taken.Contains(m_ID)) SaveItem(); // as the first versions kept it
    if (taken.Contains(m_ID)) SetActive(false);
}

void OneTimeDonationItem::SaveItem() { m_OwnedItemsManager->OneTimeDonationItemsManager.Add(m_ID); }

void OneTimeDonationItem::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    // The search goes up through the parents, so a touch by a collider on any limb of the player
    // counts.
    if (other->FindInParents<PlayerAgent>()) SaveItem();
}

}
