/*
 * Runs the vehicle showroom: it sorts the vehicles for sale into tabs, shows the selected one as a
 * model before the garage camera, and handles purchase and delivery. Initialize has to come first,
 * because it fetches the director, camera and owned items that the other methods use unchecked.
 * Choosing a tab rebuilds the vehicle list with one spawn record per vehicle; choosing a vehicle
 * loads its blueprint through that record and places the model once it is there. Ownership decides
 * the price: the shop price before the purchase, the delivery price after it.
 */
#include "activities/money/garage/VehicleShopManager.h"

#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/previews/ShopModel.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/GarageCamera.h"
#include "world/population/SpawnUtils.h"
#include "world/rendering/ContactShadow.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"

ENGINE_DESCRIBE(App::VehicleShopManager::Group) {
    ENGINE_FIELD(NameID);
    ENGINE_FIELD(Sprite);
    ENGINE_FIELD(Categories);
    ENGINE_FIELD(PagingEnabled);
}
ENGINE_DESCRIBE(App::VehicleShopManager) {
    ENGINE_FIELD(m_CameraDistance);
    ENGINE_FIELD(m_CameraSpeed);
    ENGINE_FIELD(m_CameraVerticalLimit);
    ENGINE_FIELD(m_GroupDefinitions);
}

namespace App {

using engine::Ref;

constexpr float MaxShadow = 8; ///< metres; it stays on the platform

// Filters a copy, so the catalogue's own list stays whole. A category the catalogue lacks gives an
// empty list.
static engine::List<VehicleShopManager::Vehicle> VehiclesForSale(VehicleCategory category) {
    engine::List<VehicleShopManager::Vehicle> vehicles;
    if (const auto* listed = SettingsManager::VehicleSettings()->VehicleMap().Find(category))
        vehicles.AddRange(*listed);
    // Both tests must hold for a vehicle to go: price 500 without a mobile entry stays, and so
    // does price 0 with one.
    vehicles.RemoveAll(
        [](const auto& vehicle) { return !vehicle->prices.Item(ShopType::Mobile) && vehicle->price == 0; });
    return vehicles;
}

VehicleShopManager::VehicleShopManager() = default;
VehicleShopManager::~VehicleShopManager() = default;

PlayerSaveEntity& VehicleShopManager::PlayerSave() const { return m_GameplayDirector->Saves()->playerSave; }

void VehicleShopManager::Initialize(const Ref<GameplayDirector>& director, const Ref<engine::Sceneling>& spawnPoint,
                                    const engine::List<VehicleCategory>& hideCategories, bool canSpawn) {
    m_GameplayDirector = director;
    m_SpawnPoint = spawnPoint;
    m_CanSpawn = canSpawn;
    m_GarageCamera = director->CameraManager()->GetCamera<App::GarageCamera>();
    m_GarageCamera->SetSpeed(m_CameraSpeed);
    m_GarageCamera->SetVerticalAngleLimit(m_CameraVerticalLimit);
    m_OwnedItems = director->GetManager<OwnedItemsManager>();
    // The tabs must exist before the first is picked. The spawn point and camera are set by now as
    // well, because SetGroup may place a model within this very call if the blueprint is loaded
    // already.
    BuildGroups(hideCategories);
    SetGroup(0, false);
}

void VehicleShopManager::Deinitialize() { ClearVehicleData(); }

// Starts from the defined tabs and gives each catalogue category that none of them mentions a tab
// of its own. Hidden categories go only after that, so the filter covers both kinds, and tabs left
// empty go last. With a defined tab {A, B}, a catalogue of A, B, C and B hidden, the result is {A}
// and {C}.
void VehicleShopManager::BuildGroups(const engine::List<VehicleCategory>& hideCategories) {
    const auto& vehicleMap = SettingsManager::VehicleSettings()->VehicleMap();
    const auto isHidden = [&](VehicleCategory category) {
        return VehiclesForSale(category).IsEmpty() || IsEmpty(category) || IsEnemyVehicle(category) ||
               IsAIVehicle(category) || hideCategories.Contains(category);
    };
    m_Groups = m_GroupDefinitions;
    for (const auto& [category, vehicles] : vehicleMap)
        if (!m_Groups.Find([&](const Group& group) { return group.Categories.Contains(category); }))
            m_Groups.Add({.NameID = LocalizationManager::GetEnumTextID(category), .Categories = {category}});
    for (Group& group : m_Groups) group.Categories.RemoveAll(isHidden);
    m_Groups.RemoveAll([](const Group& group) { return group.Categories.IsEmpty(); });
}

// The member is emptied before the records are cleared, so SelectedData finds none of them
// meanwhile; they are freed after the loop.
void VehicleShopManager::ClearVehicleData() {
    for (const auto& data : std::exchange(m_VehicleData, {})) data->Clear();
}

void VehicleShopManager::SetGroup(int index, bool isForceRespawn) {
    if (index < 0 || index >= m_Groups.Count()) return;
    // Picking the current tab again changes nothing unless forced, so its model and selection
    // stay.
    if (!isForceRespawn && index == idx_category && !m_VehiclesInCategory.IsEmpty()) return;
    idx_category = index;
    m_VehiclesInCategory.Clear();
    for (const VehicleCategory category : m_Groups[index].Categories)
        m_VehiclesInCategory.AddRange(VehiclesForSale(category));
    // A forced call keeps the selection, even if that vehicle is not in this tab; SelectedData
    // then finds no record and no model is placed.
    if (!isForceRespawn || !m_SelectedSettingsItem)
        m_SelectedSettingsItem = m_VehiclesInCategory.IsEmpty() ? nullptr : m_VehiclesInCategory.First();

    ClearVehicleData();
    // Records are held by pointer, so their addresses stay the same while the vector grows; the
    // load callback keeps such an address.
    for (const Vehicle& vehicle : m_VehiclesInCategory)
        m_VehicleData.emplace_back(std::make_unique<VehicleSpawnData>())->Settings = vehicle;
    SpawnVehiclePreviewAsync();
}

VehicleSpawnData* VehicleShopManager::SelectedData() const {
    for (const auto& data : m_VehicleData)
        if (data->Settings == m_SelectedSettingsItem) return data.get();
    return nullptr;
}

void VehicleShopManager::SelectVehicle(const Vehicle& vehicle) {
    // The old model must go before the selection changes, because SelectedData searches by the
    // selection. Its record stays in the list, and selecting the same vehicle again leaves the
    // model standing.
    if (VehicleSpawnData* shown = SelectedData(); shown && vehicle != m_SelectedSettingsItem && shown->IsSpawned())
        std::exchange(shown->InstantiateItem, {})->Destroy();
    m_SelectedSettingsItem = vehicle;
    SpawnVehiclePreviewAsync();
}

void VehicleShopManager::SpawnVehiclePreviewAsync() {
    VehicleSpawnData* data = SelectedData();
    if (!data || data->IsSpawned() || data->IsLoading) return;
    if (data->IsLoaded()) return SpawnPreview(*data);
    // The selection may change during the load. The address is compared before the record is read,
    // so a blueprint that arrives late for another vehicle places nothing.
    data->LoadBlueprint([this, data](const auto&) {
        if (data == SelectedData() && data->IsLoaded()) SpawnPreview(*data);
    });
}

void VehicleShopManager::SpawnPreview(VehicleSpawnData& data) {
    const auto model = data.InstantiateItem = data.Blueprint->InstantiateForDisplay(m_SpawnPoint);
    model->SetActive(true);
    const engine::Vector3 spot = m_SpawnPoint->Position();
    if (const auto shadow = m_SpawnPoint->FindComponent<ContactShadow>()) {
        // Measured before it is turned, because bounds lie along the axes and a rotated model
        // would seem wider. A size of 2 by 4 gives a margin of 1.5 and a shadow of 3.5 by 5.5; one
        // of 3 by 10 would give 6.25 by 13.25, and the length is cut to 8.
        model->SetPose(spot, {});
        const engine::Vector3 size = ShopModel::VisibleBounds(*model).value_or(engine::Bounds()).Size();
        const float margin = (size.x + size.z) / 4;
        shadow->SetSize({std::min(size.x + margin, MaxShadow), std::min(size.z + margin, MaxShadow)});
    }
    model->SetPose(spot, m_SpawnPoint->Rotation());
    // Moves the model vertically until its lowest visible point is level with the spot: with the
    // spot at 1 and the lowest point at 0.4 it rises by 0.6. Models with an animator keep their
    // height.
    if (const auto resting = ShopModel::VisibleBounds(*model); resting && !model->FindInChildren<engine::Animator>())
        model->Translate({0, spot.y - resting->min.y, 0}, false);

    // Read after the last move, so the camera aims at the final place. The box starts as a point
    // at the model's position, which remains if nothing is visible. A box of 2 by 3 by 6 has a
    // diagonal of 7, so the default distance is 3.5 * 1.3 = 4.55.
    engine::Bounds box = engine::Bounds::Around(model->Position(), {});
    if (const auto visible = ShopModel::VisibleBounds(*model)) box.Add(*visible);
    m_GarageCamera->SetCamera(box.Center(), box.Size().Length() / 2 * (1 + m_CameraDistance), true);
}

// False as well when nothing is selected or the selection has no record in this tab.
bool VehicleShopManager::IsLodingSelected() const { return SelectedData() && !SelectedData()->IsSpawned(); }

bool VehicleShopManager::IsOwned() const {
    return m_SelectedSettingsItem && m_OwnedItems->OwnsVehicle(m_SelectedSettingsItem->ID());
}

int VehicleShopManager::GetPrice(const Vehicle& vehicle) const {
    return vehicle->GetPrice(m_GameplayDirector, ShopType::Mobile);
}

int VehicleShopManager::GetPriceOfSelected() const {
    if (!m_SelectedSettingsItem) return 0;
    return IsOwned() ? SettingsManager::VehicleSettings()->spawnPrice : GetPrice(m_SelectedSettingsItem);
}

// Has to follow the same cases as GetPriceOfSelected, since the two are used as a pair: delivery
// is paid in game money.
CurrencyType VehicleShopManager::GetCurrencyTypeOfSelected() const {
    return !m_SelectedSettingsItem || IsOwned()
               ? CurrencyType::GameMoney
               : m_SelectedSettingsItem->GetCurrencyType(m_GameplayDirector, ShopType::Mobile);
}

// The selection is tested first, because its price is 0 when there is none, which would count as
// affordable.
bool VehicleShopManager::HasEnoughMoneyToPayAction() const {
    return m_SelectedSettingsItem &&
           CurrencyManager::HasEnoughCurrency(PlayerSave(), GetPriceOfSelected(), GetCurrencyTypeOfSelected());
}

bool VehicleShopManager::BuySelected() {
    if (!m_SelectedSettingsItem || IsOwned()) return false;
    // Kept from before the purchase: once the vehicle is owned, GetPriceOfSelected returns the
    // delivery price, and the message below would carry the wrong sum.
    const int price = GetPriceOfSelected();
    if (!CurrencyManager::TryBuy(PlayerSave(), price, GetCurrencyTypeOfSelected(), m_SelectedSettingsItem->ID()))
        return false;
    m_OwnedItems->VehicleItemsManager.AddSharedVehicleID(m_SelectedSettingsItem->ID());
    ServiceLocator::SendMessage(MessageID::Shop::ItemBought, this, price);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                ChallengeTypeExt::ToBuyChallengeType(*m_SelectedSettingsItem));
    ServiceLocator::SendMessage(MessageID::Garage::ReloadStoredVehicles, this);
    return true;
}

// CanSpawnVehicle also ensures that a vehicle is selected and owned, so the ID can be read and the
// price is that of the delivery.
bool VehicleShopManager::BuySpawnSelected() {
    return CanSpawnVehicle() && PlayerSave().Pay(GetPriceOfSelected(), true, "Spawn." + m_SelectedSettingsItem->ID());
}

// Room is checked before paying, so a blocked spot costs nothing. The copy already in the world
// despawns only once the payment has gone through.
bool VehicleShopManager::SpawnSelected() {
    if (!SpawnUtils::HasRoomFor(m_GameplayDirector->Player(), m_SelectedSettingsItem) || !BuySpawnSelected())
        return false;
    if (const auto old =
            m_GameplayDirector->GetManager<VehiclesManager>()->GetAlreadySpawnedGaragedVehicle(m_SelectedSettingsItem))
        old->Despawn();
    return SpawnUtils::SpawnVehicleToPlayer(m_GameplayDirector->Player(), m_SelectedSettingsItem,
                                            [](const Ref<VehicleComponents>& vehicle) {
                                                if (vehicle) vehicle->SetSpawnInfo(true, SpawnReason::MobileGarage);
                                            });
}

}
