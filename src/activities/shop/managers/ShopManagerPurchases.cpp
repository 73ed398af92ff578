/*
 * Turns a press on a row's price into a purchase, a delivery or both, as the row's action decides.
 * Purchases and charged deliveries meet in Purchase, which resolves the payment and then reports
 * challenge progress and experience. Deliveries are checked first, charged second and spawned
 * last, with separate paths for aeroplanes, ships and land vehicles. The mobile shop and the shops
 * in the city differ in what they check, what they charge and when they close. Closing can take
 * the row away, so it is tested again before further use.
 */
#include "activities/money/garage/VehicleShopScene.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "activities/shop/purchase/PurchaseManagerProvider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/ILockpicker.h"
#include "world/interaction/ShopContexts.h"
#include "world/player/CharacterModesHandler.h"
#include "world/population/SpawnUtils.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/AirplaneSpawner.h"
#include "world/population/vehicles/ShipSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/boats/WatersManager.h"

namespace App {

using engine::Ref;

void ShopManagerBase::OnPricePressed(const ShopRow& row) {
    if (m_PriceLock.InProgress()) return;
    const Ref<IVendorProduct> product = row->VendorItem()->Product();
    // Ownership is read before the purchase: the press that buys a weapon for the first time still
    // starts the lock, and later presses on it do not.
    const bool isStock =
        product.Is<ConsumableSettingsItem>() || (product.Is<WeaponSettingsItem>() && OwnedItemsManager->Owns(product));
    // The lock starts before the purchase is handled, so a press that arrives half a second later
    // or less is dropped whatever the outcome.
    if (!isStock) m_PriceLock.Run(0.5f);
    OnBuyItem(row);
}

void ShopManagerBase::OnBuyItem(const ShopRow& row) {
    switch (row->Action()) {
    case ActionState::Buy: Buy(row); break;
    case ActionState::Spawn: Deliver(row, false); break;
    case ActionState::Respawn: Deliver(row, true); break;
    case ActionState::None: break;
    }
    if (!row) return; // a delivery closes the shop
    row->Refresh();
    ShowFavouritesHint(row->CanBeFavored());
}

void ShopManagerBase::Buy(const ShopRow& row) {
    const bool result = Purchase(row);
    if (!row) return; // a listener of the purchase closed the shop
    // A failed payment is passed on too, so the row hears the end of the process either way.
    if (row->IsAvaiableSpawnOrRespawn()) row->CallBackAction(result);
    row->PurchaseProcessCompleted(result);
}

bool ShopManagerBase::Purchase(const ShopRow& row) {
    const VendorItem& item = *row->VendorItem();
    // Taken before the payment, because the row may show another action afterwards and the vehicle
    // challenge below depends on the one that was paid for.
    const ActionState action = row->Action();
    const PurchaseManagerResult* result = m_PurchaseManagerProvider->Resolve(item, action);
    if (!result || !result->Result) return false;
    if (const auto weapon = item.Product().As<WeaponSettingsItem>()) {
        const GunType type = weapon->m_GunType;
        const ChallengeType challenge = ChallengeTypeExt::ToBuyChallengeType(type);
        // Throwables count by the pack: one with an m_ShopAmmo of 3 sends 3 as its progress, while
        // other weapons send no amount.
        if (IsGrenade(type) || IsBomb(type))
            ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, challenge,
                                        weapon->m_AmmoSettings.m_ShopAmmo);
        else
            ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, challenge);
    } else if (const auto vehicle = item.Product().As<VehicleSettingsItem>(); vehicle && action == ActionState::Buy) {
        // Paying for a spawn or respawn also comes through Purchase, but does not count as buying
        // the vehicle.
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                    ChallengeTypeExt::ToBuyChallengeType(*vehicle));
    }
    // Not tied to the Buy action, so a paid delivery of a land vehicle gives experience as well.
    if (CanAddExperience(item)) AddExperience(*result);
    return true;
}

bool ShopManagerBase::CanAddExperience(const VendorItem& vendorItem) {
    const auto& product = vendorItem.Product();
    // A ship also passes as a VehicleSettingsItem, so it has to be ruled out by name.
    return product.Is<WeaponSettingsItem>() || product.Is<LootBoxSettingsItem>() ||
           (product.Is<VehicleSettingsItem>() && !product.Is<ShipSettingsItem>());
}

void ShopManagerBase::AddExperience(const PurchaseManagerResult& result) {
    const auto& price = result.ShopPriceSettings;
    // The experience message carries the price itself: 500 in one of these two currencies sends
    // 500. Other currencies, or a missing price, send nothing.
    if (price && (price->currencyType == CurrencyType::GameMoney || price->currencyType == CurrencyType::Jx_Coin))
        ServiceLocator::SendMessage(MessageID::Shop::ItemBought, this, price->quantity);
}

bool ShopManagerBase::CanSpawnOrRespawnInMobileShop() {
    constexpr int WantedTextID = 206, BusyTextID = 207;
    constexpr CharacterMode busyModes =
        CharacterMode::Fly | CharacterMode::Glide | CharacterMode::Rope | CharacterMode::Swim;
    // Returns false after showing the text, so that a check can refuse and return in one
    // expression.
    const auto refuse = [this](int textID) {
        ShopFeedback::ShowRefusal(this, textID);
        return false;
    };
    const auto hero = GameplayDirector()->Player();
    if (!hero) return refuse(BusyTextID);
    const CharacterModesHandler& modes = *hero->CharacterModesHandler();
    const auto lockpicker = hero->FindComponent<ILockpicker>();
    if (AgentExtensions::IsRagdolled(hero) || modes.IsRunningAnyVehicleDrivers() ||
        (lockpicker && lockpicker->IsPicking()))
        return refuse(BusyTextID); // he would go on at the lock from the aeroplane
    // Zero means that no busy mode stands in the way; another value is the text to show.
    if (const int textID = modes.ObstacleTextID(busyModes)) return refuse(textID);
    // Without a CrimeManager, or with no stars, this is true. One star is enough to reach refuse,
    // which makes it false.
    return !CrimeManager || CrimeManager->StarCount() == 0 || refuse(WantedTextID);
}

bool ShopManagerBase::CanDeliver(const Ref<IVendorProduct>& product) const {
    if (const auto airplane = product.As<AirplaneSettingsItem>())
        return AirplaneSpawner && AirplaneSpawner->CanSpawn(airplane->ID(), IsMobileShop());
    // The ship is tested before the vehicle, since it would match both and be judged by the room
    // on land.
    const auto ship = product.As<ShipSettingsItem>();
    if (const auto vehicle = ship ? nullptr : product.As<VehicleSettingsItem>())
        return VehiclesManager && (IsMobileShop() || !OpenGarage()) &&
               SpawnUtils::HasRoomFor(GameplayDirector()->Player(), vehicle);
    if (!ship) return false;
    if (!ShipSpawner) return false;
    // The mobile shop has to find a water itself. In the city the context must be of this type,
    // because DeliverShip reads UsedWater from it without a further test.
    return IsMobileShop() ? WatersManager && WatersManager->FindWaterForShip(ship)
                          : m_ShopViewContext.Is<ShipShopViewContext>();
}

void ShopManagerBase::Deliver(const ShopRow& row, bool isRespawn) {
    constexpr int NotNowTextID = 4201, NoRoomTextID = 213;
    // Holds the product by its own reference, as the row may be gone before the delivery ends.
    const Ref<IVendorProduct> product = row->VendorItem()->Product();
    if (IsMobileShop() && !CanSpawnOrRespawnInMobileShop()) return;
    if (!CanDeliver(product)) { // before the charge
        const bool isOnLand = !product.Is<ShipSettingsItem>() && !product.Is<AirplaneSettingsItem>();
        return ShopFeedback::ShowRefusal(this, isOnLand ? NoRoomTextID : NotNowTextID);
    }
    // A shop in the city hands over for the first time free of charge.
    if ((IsMobileShop() || isRespawn) && !Purchase(row)) return;
    if (const auto airplane = product.As<AirplaneSettingsItem>())
        DeliverAirplane(row, *airplane, isRespawn);
    else if (const auto ship = product.As<ShipSettingsItem>())
        DeliverShip(ship, isRespawn);
    else
        DeliverVehicle(product.As<VehicleSettingsItem>());
}

void ShopManagerBase::DeliverAirplane(const ShopRow& row, const AirplaneSettingsItem& airplane, bool isRespawn) {
    constexpr float Altitude = 300;
    if (IsMobileShop()) {
        // The shop is closed before the aeroplane appears in the air, and the row is not touched
        // after that. In the city the shop stays open and the row gets its callback.
        ExitToGame();
        return isRespawn ? AirplaneSpawner->RespawnInAir(airplane.ID())
                         : AirplaneSpawner->SpawnVehicleInAir(airplane.ID());
    }
    if (isRespawn)
        AirplaneSpawner->Respawn(airplane.ID(), false, Altitude);
    else
        AirplaneSpawner->SpawnVehicle(airplane.ID(), false);
    row->CallBackAction(true);
}

void ShopManagerBase::DeliverShip(const Ref<ShipSettingsItem>& ship, bool isRespawn) {
    const auto hero = GameplayDirector()->Player();
    if (IsMobileShop()) {
        // CanDeliver has made the same search before the charge, so a water is expected here. It
        // is fetched before the shop closes.
        const auto water = WatersManager->FindWaterForShip(ship);
        ExitToGame();
        return isRespawn ? ShipSpawner->RespawnInShip(ship->ID(), water, hero)
                         : ShipSpawner->SpawnInShip(ship->ID(), water, hero);
    }
    const auto water = m_ShopViewContext.As<ShipShopViewContext>()->UsedWater;
    if (isRespawn)
        ShipSpawner->Respawn(ship->ID(), water, hero, false);
    else
        ShipSpawner->SpawnShip(ship->ID(), water, hero, {});
    Exit(false);
}

void ShopManagerBase::DeliverVehicle(const Ref<VehicleSettingsItem>& vehicle) {
    // The copy already out in the world goes first, so that a garaged vehicle does not stand there
    // twice. Spawn and respawn are therefore the same here.
    if (const auto old = VehiclesManager->GetAlreadySpawnedGaragedVehicle(vehicle)) old->Despawn();
    if (OpenGarage()) {
        ExitToGame();
        return VehiclesManager->VehicleSpawner()->SpawnVehicleFromShopRunlett(vehicle);
    }
    SpawnUtils::SpawnVehicleToPlayer(GameplayDirector()->Player(), vehicle, [](const Ref<VehicleComponents>& spawned) {
        if (spawned) spawned->SetSpawnInfo(true, SpawnReason::MobileShop);
    });
    Exit(IsMobileShop());
}

void ShopManagerBase::Exit(bool isExitToGameScene) { FindComponent<IShopViewController>()->Exit(isExitToGameScene); }

Ref<VehicleShopSceneManager> ShopManagerBase::OpenGarage() const {
    if (!m_ShopViewContext || m_ShopViewContext->FromView != PanelType::VehicleShopView) return {};
    const auto garage = ServiceLocator::Get<VehicleShopSceneManager>(false);
    return garage && garage->IsActiveScene() ? garage : nullptr;
}

void ShopManagerBase::ExitToGame() {
    // Looked up before Exit, because the answer depends on the view context and the active scene,
    // which leaving may change.
    const auto garage = OpenGarage();
    Exit(true);
    if (garage) garage->ExitShop();
}

}
