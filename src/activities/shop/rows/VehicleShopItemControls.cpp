/*
 * Fits the standard shop row to vehicles, trailers, airplanes, ships and other goods. Each kind
 * shows a picture or a model, says where it can be spawned and whether it is out already, and
 * prices the current action. The shared base also keeps the favourites star in step with the save
 * data. Spawners and the vehicles manager come from the shop manager and may be absent, so the
 * availability checks run before a spawner is used.
 */
#include "activities/shop/rows/VehicleShopItemControls.h"

#include "activities/quests/TutorialManager.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopManagers.h"
#include "activities/shop/rows/RowTitle.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/interaction/ShopContexts.h"
#include "world/population/vehicles/AirplaneSpawner.h"
#include "world/population/vehicles/ShipSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"

ENGINE_DESCRIBE(App::DeliverableShopItemControlBase) {}
ENGINE_DESCRIBE(App::VehicleShopItemControl) {}
ENGINE_DESCRIBE(App::TrailerShopItemControl) { ENGINE_FIELD(tutorialMark); }
ENGINE_DESCRIBE(App::AirplaneShopItemControl) {}
ENGINE_DESCRIBE(App::AirplaneModelShopItemControl) {}
ENGINE_DESCRIBE(App::ShipShopItemControl) {}
ENGINE_DESCRIBE(App::ShipModelShopItemControl) {}
ENGINE_DESCRIBE(App::CommonShopItemControl) {}

namespace App {

using engine::Ref;

Ref<VehicleSettingsItem> DeliverableShopItemControlBase::Settings() const {
    // Null for a product that is not a vehicle. SetTopDescription and ShowPictureOrModel use the
    // result untested, so rows of this family need vehicle products.
    return Product().As<VehicleSettingsItem>();
}

// The price follows the action, so one row goes from sale price to spawn price to respawn price as
// the action moves on. An empty result leaves the caption as the bare word.
std::optional<ShopPriceSettings> DeliverableShopItemControlBase::GetPriceSettings_Internal() const {
    const auto& director = m_Setup.gameplayDirector;
    // Ships use the same cost attribute as airplanes; other vehicles sell without one.
    const bool isDiscounted = Product().Is<AirplaneSettingsItem>() || Product().Is<ShipSettingsItem>();
    switch (Action()) {
    case ActionState::Buy:
        return VendorItem()->GetSellPrice(ShopManagerConfig(), director, IsBought(),
                                          isDiscounted ? AttributeType::AirplaneCost : AttributeType::None);
    case ActionState::Spawn: // a shop in the city hands over for nothing
        if (ShopManagerConfig().PriceShopType == ShopType::Default) return {};
        return VendorItem()->GetSpawnPrice(director, ShopManagerConfig().PriceShopType);
    case ActionState::Respawn: return VendorItem()->GetRespawnPrice(director, ShopManagerConfig().PriceShopType);
    default: return {};
    }
}

void DeliverableShopItemControlBase::SetTopDescription() {
    if (m_TextTopDescription) m_TextTopDescription->SetText(Settings()->Name());
}

void DeliverableShopItemControlBase::ShowPictureOrModel() {
    if (UseSprite<VehicleSettingsItem>())
        LoadBlueprint();
    else
        CreateModel(Settings()->transformSetting);
}

bool DeliverableShopItemControlBase::IsGameScene() const {
    const SceneSettingItem* scene = m_Setup.gameplayDirector->Scene()->Settings();
    // The scene may have no settings record, which counts as not being in the game.
    return scene && scene->sceneType == SceneType::Game;
}

void DeliverableShopItemControlBase::ReportAirplaneBought() {
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "planes", 1);
}

// Initialize has already hidden the star, so SetFavourites is needed here to bring it back for an
// owned vehicle.
void DeliverableShopItemControlBase::InitializeFavourites() {
    if (!m_ButtonFavourites) return;
    m_ButtonFavourites->Clicked().AddUnique(this, &DeliverableShopItemControlBase::OnFavouritesClick);
    SetFavourites(Product());
}

bool DeliverableShopItemControlBase::CanBeFavored() const {
    // Rows are hidden while they are being made, so only the star's own flag counts.
    return m_ButtonFavourites && m_ButtonFavourites->IsInteractable() &&
           m_ButtonFavourites->Sceneling()->IsActiveSelf();
}

void DeliverableShopItemControlBase::SimulateFavoritesClick() {
    if (CanBeFavored()) m_ButtonFavourites->Click();
}

void DeliverableShopItemControlBase::OnFavouritesClick() {
    auto& owned = m_Setup.gameplayDirector->Saves()->playerSave.OwnedItemsSaveEntityManager;
    VehiclesSaveData& vehicles = owned.Entity().OwnedItemsSaveData().VehiclesSaveData();
    // Works as a toggle, with the removal as the test. On the first click nothing is removed, so
    // isAdded is true and the ID goes in; on the second the removal succeeds and isAdded is false.
    const bool isAdded = !vehicles.RemoveFavourites(Product()->ID());
    if (isAdded) vehicles.AddFavourites(Product()->ID());
    owned.Save();
    // Reads the flag back from the data just changed, so the star shows what was stored.
    SetFavourites(Product());
    m_Setup.shopManager->OnFavouritesClick(isAdded);
}

void VehicleShopItemControl::Initialize_Internal() {
    // The model is the fallback, made only when the record gives no sprite to use.
    if (!UseSprite<VehicleSettingsItem>()) UseModel<VehicleSettingsItem>(Settings()->transformSetting);
    if (!IsFromCreator) LoadBlueprint();
    InitializeFavourites();
}

void VehicleShopItemControl::SetTopDescription() {
    if (m_TextTopDescription) m_TextTopDescription->SetText(RowTitle(Settings()->Name(), Settings()->ID()));
}

// Airplanes need the airplane spawner and all other vehicles the vehicles manager, in both cases
// only in a game scene.
bool VehicleShopItemControl::IsAvaiableSpawnOrRespawn_Internal() const {
    const ShopManagerBase& shop = *m_Setup.shopManager;
    return (Product().Is<AirplaneSettingsItem>() ? bool(shop.AirplaneSpawner) : bool(shop.VehiclesManager)) &&
           IsGameScene();
}

bool VehicleShopItemControl::IsSpawned_Internal() const {
    const ShopManagerBase& shop = *m_Setup.shopManager;
    // The availability test also guards the spawner pointer, so it has to stay on the left.
    if (Product().Is<AirplaneSettingsItem>())
        return IsAvaiableSpawnOrRespawn_Internal() && shop.AirplaneSpawner->IsSpawned(Product()->ID());
    // Unlike airplanes, this asks for the manager alone and not for the game scene.
    return shop.VehiclesManager && shop.VehiclesManager->GetAlreadySpawnedGaragedVehicle(Settings());
}

// This row can hold any vehicle, so the category is tested before an airplane is reported. The
// star is refreshed even after a failure, which changes nothing then.
void VehicleShopItemControl::OnPurchaseProcessCompleted(bool result) {
    if (result && Settings()->Category() == VehicleCategory::Airplane) ReportAirplaneBought();
    SetFavourites(Product());
}

void TrailerShopItemControl::Initialize_Internal() {
    VehicleShopItemControl::Initialize_Internal();
    // Fetched before the first refresh, which follows Initialize_Internal. Refresh_Internal
    // accepts a null manager and shows no mark.
    tutorialManager = TutorialManager::Instance();
}

// Does not run while the tutorial locks the row, so the mark then keeps its last state.
void TrailerShopItemControl::Refresh_Internal() {
    VehicleShopItemControl::Refresh_Internal();
    const bool isMarked = tutorialManager && tutorialManager->IsVehicleMarked(Product()->ID());
    // The query clears the mark, but rows are made and refreshed several times before they are seen.
    if (isMarked) tutorialManager->MarkVehicleToBuy(Product()->ID());
    if (tutorialMark) tutorialMark->SetActive(isMarked);
}

void AirplaneShopItemControl::OnPurchaseProcessCompleted(bool result) {
    // No category test, as every product here counts as an airplane.
    if (result) ReportAirplaneBought();
}

void AirplaneModelShopItemControl::Initialize_Internal() {
    ShowPictureOrModel();
    InitializeFavourites();
}

bool AirplaneModelShopItemControl::IsAvaiableSpawnOrRespawn_Internal() const {
    return m_Setup.shopManager->AirplaneSpawner && IsGameScene();
}

bool AirplaneModelShopItemControl::IsSpawned_Internal() const {
    // Without a spawner the answer is no, and the right side is not reached.
    return IsAvaiableSpawnOrRespawn_Internal() && m_Setup.shopManager->AirplaneSpawner->IsSpawned(Product()->ID());
}

void AirplaneModelShopItemControl::OnPurchaseProcessCompleted(bool result) {
    AirplaneShopItemControl::OnPurchaseProcessCompleted(result);
    // A vehicle just bought is now owned, so its star may appear.
    SetFavourites(Product());
}

void ShipModelShopItemControl::Initialize_Internal() {
    ShowPictureOrModel();
    if (m_Setup.shopManager.Is<CityShopManager>()) {
        const auto shore = m_Setup.shopManager->ShopViewContext().As<ShipShopViewContext>();
        // All the conditions must hold: a known shore, its water known and closed to large ships,
        // and a large ship. On a shore that takes large ships, or for a small ship, the flag stays
        // false. The cast comes last and is not tested, so the product has to be a ship once the
        // shore rules are reached.
        m_NotAllowedSpawn = shore && shore->UsedWater && !shore->UsedWater->canSpawnLargeShip &&
                            Product().Cast<ShipSettingsItem>()->largeShip;
    }
    // The whole row is hidden, not just its button. The flag must be settled here, before
    // SetInitAction asks whether the ship can be spawned.
    if (m_NotAllowedSpawn) {
        IsAvailableItem = false;
        Sceneling()->SetActive(false);
        SetAction(ActionState::None);
    }
    InitializeFavourites();
}

bool ShipModelShopItemControl::IsAvaiableSpawnOrRespawn_Internal() const {
    return m_Setup.shopManager->ShipSpawner && !m_NotAllowedSpawn && IsGameScene();
}

bool ShipModelShopItemControl::IsSpawned_Internal() const {
    return IsAvaiableSpawnOrRespawn_Internal() && m_Setup.shopManager->ShipSpawner->IsSpawned(Product()->ID());
}

void ShipModelShopItemControl::OnActionCallBack(bool result) {
    // A hidden row ignores the result altogether, so it neither changes its action nor refreshes.
    if (!m_NotAllowedSpawn) ShipShopItemControl::OnActionCallBack(result);
}

void CommonShopItemControl::Initialize_Internal() {
    // A product that is not a vehicle gets no model.
    if (const auto vehicle = Product().As<VehicleSettingsItem>()) CreateModel(vehicle->transformSetting);
}

// Goods here are only sold. SetAction refuses the step to Spawn after a purchase, so the row stays
// on Buy and can sell again.
bool CommonShopItemControl::IsAllowedAction(ActionState value) const {
    return value == ActionState::Buy && BatchableShopItemControlBase::IsAllowedAction(value);
}

void CommonShopItemControl::OnActionCallBack(bool result) {
    BatchableShopItemControlBase::OnActionCallBack(result);
    // Refreshes after a failure too, where the standard callback returns early.
    Refresh();
}

}
