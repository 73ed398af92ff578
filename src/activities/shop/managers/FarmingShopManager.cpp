/*
 * Runs a shop that sells crops and animals for one field and trailers for the player's vehicle.
 * OnShow settles the field before the controls are made, because the category filter and the seed
 * counts depend on it. A purchase goes through RefusalFor, then the purchase manager, and only on
 * success to Sow, AddAnimal or DeliverTrailer, which rely on the field or hitch that RefusalFor
 * has found. Messages tell the rest of the game what was bought, and OnHide drops the field again.
 */
#include "activities/shop/managers/FarmingShopManager.h"
#include "activities/farming/FarmingAnimalEnclosure.h"

#include "activities/farming/FieldsManager.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/quests/TutorialManager.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/purchase/PurchaseManagerProvider.h"
#include "activities/shop/rows/GoodsShopItemControls.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"

ENGINE_DESCRIBE(App::FarmingShopManager) {
    ENGINE_FIELD(NeedsActiveField);
    ENGINE_FIELD(EnabledCategoryIDs);
}

namespace App {

using engine::Ref;

ShopItemsSettings& FarmingShopManager::Catalogue() const { return *SettingsManager::FarmingShopItemsSettings(); }

std::unique_ptr<PurchaseManagerProvider> FarmingShopManager::CreatePurchaseManagerProvider() const {
    return std::make_unique<FarmingPurchaseManagerProvider>();
}

void FarmingShopManager::OnShow() {
    m_fieldsManager = ServiceLocator::Get<FieldsManager>(false);
    BeginShowing({});
    if (m_fieldsManager)
        m_UsedField = m_fieldsManager->FieldForShop ? m_fieldsManager->FieldForShop : m_fieldsManager->ActiveField();
    CreateControls();
}

void FarmingShopManager::OnHide() {
    DestroyControls();
    if (m_fieldsManager) m_fieldsManager->FieldForShop = {};
    m_UsedField = {};
    if (const auto tutorials = TutorialManager::Instance()) tutorials->MarkVehicleToBuy({}); // it has been seen
    ResetCamera();
}

bool FarmingShopManager::ShowsCategory(const ShopCategorySettingsItem& category) const {
    // A shop that needs a field shows nothing without one, and hides crops while that field is an
    // enclosure. Other categories still have to pass the list of enabled ids.
    if (NeedsActiveField &&
        (!m_UsedField || (m_UsedField->State() == FieldState::Enclosure && category.ID() == "Category.Crops")))
        return false;
    return EnabledCategoryIDs.IsEmpty() || EnabledCategoryIDs.Contains(category.ID());
}

void FarmingShopManager::InitControl(ShopRowSetup& setup, const ShopRow& row) {
    setup.isShowCount = row.Is<FarmingCropShopItemControl>();
    // Evaluated when called, so the count follows the field used at that moment. Rows other than
    // crops count as 1, and crops without a fields manager as 0.
    setup.getCount = [this, isCrop = setup.isShowCount, item = setup.vendorItem] {
        if (!isCrop) return 1;
        return m_fieldsManager ? m_fieldsManager->GetTotalSeedsCount(item->Product()->ID(), m_UsedField) : 0;
    };
}

int FarmingShopManager::RefusalFor(const Ref<IVendorProduct>& product) const {
    constexpr int NoFieldTextID = 91000, PenFullTextID = 91001, NoHitchTextID = 91002;
    if (product.Is<VehicleSettingsItem>()) {
        const auto vehicle = GameplayDirector()->Player()->GetVehicle();
        const auto hitch = vehicle ? vehicle->FindInChildren<TrailerConnector_Parent>() : nullptr;
        // The hitch counts as taken while a trailer is on its way, so a second one can't be bought
        // before the first is coupled.
        return hitch && !m_IsDeliveringTrailer ? 0 : NoHitchTextID;
    }
    const bool isAnimal = product.Is<BreedAnimalSettingsItem>();
    if (!isAnimal && !product.Is<GrownPlantSettingsItem>()) return 0;
    if (!m_UsedField) return NoFieldTextID;
    // A full enclosure stops only animals; for a crop, having a field is enough.
    return isAnimal && m_UsedField->Enclosure()->FullCapacity() ? PenFullTextID : 0;
}

void FarmingShopManager::OnBuyItem(const ShopRow& row) {
    const Ref<IVendorProduct> product = row->VendorItem()->Product();
    // Checked before Resolve, so a refused product never reaches the purchase manager.
    if (const int refusal = RefusalFor(product)) return Feedback::ShowRefusal(this, refusal);
    const PurchaseManagerResult* result = m_PurchaseManagerProvider->Resolve(*row->VendorItem(), row->Action());
    if (result && result->Result) {
        if (product.Is<GrownPlantSettingsItem>())
            Sow(product->ID());
        else if (const auto breed = product.As<BreedAnimalSettingsItem>())
            AddAnimal(breed);
        else if (product.Is<VehicleSettingsItem>())
            DeliverTrailer(product->ID());
    }
    // The messages sent above may have led to the row's removal, hence the test.
    if (row) row->Refresh();
}

void FarmingShopManager::Sow(const std::string& cropID) {
    // The field takes the seeds before the messages go out, so listeners find it already changed.
    m_UsedField->SeedsBought(cropID);
    ServiceLocator::SendMessage(MessageID::Farming::NewFieldCreated, this, m_UsedField);
    ServiceLocator::SendMessage(MessageID::Farming::ShopItemBought, this);
}

void FarmingShopManager::AddAnimal(const Ref<BreedAnimalSettingsItem>& breed) {
    // Held in a local, because a message handler could close the shop, and OnHide empties
    // m_UsedField.
    const Ref<Field> field = m_UsedField;
    // Tested before the switch below, after which the old state is lost; a further animal for an
    // existing enclosure sends no such message.
    if (field->State() != FieldState::Enclosure)
        ServiceLocator::SendMessage(MessageID::Farming::NewEnclosureCreated, this, field);
    field->SwitchFieldState(FieldState::Enclosure, true, false);
    field->Enclosure()->CreateNewAnimal(breed);
    ServiceLocator::SendMessage(MessageID::Farming::ShopItemBought, this);
}

void FarmingShopManager::DeliverTrailer(const std::string& vehicleID) {
    const Ref<VehicleComponents> towing = GameplayDirector()->Player()->GetVehicle();
    const auto hitch = towing->FindInChildren<TrailerConnector_Parent>();
    if (m_fieldsManager) m_fieldsManager->DespawnTrailers(); // not at a look into the shop: one may hold a harvest
    // Takes x and z from the centre of the hitch's collider and the height from the spawn point,
    // or from the vehicle if there is none. A centre of (2, 0.9, 5) and a spawn point at height
    // 0.2 give (2, 0.2, 5).
    engine::Vector3 position = hitch->FindComponent<engine::Collider>()->WorldBounds().Center();
    const auto control = towing->FindInChildren<PlayerTrailerCarControl>(true);
    position.y =
        (control && control->TrailerSpawnPoint ? control->TrailerSpawnPoint : towing->Sceneling())->Position().y;

    // Set before the call: if the callback ran at once, setting it afterwards would leave the shop
    // refusing trailers for good.
    m_IsDeliveringTrailer = true;
    GameplayDirector()->GetManager<VehicleSpawner>()->SpawnVehicle(
        vehicleID, position, towing->Sceneling()->Rotation(),
        [self = Ref(this), towing, hitch](const Ref<VehicleComponents>& trailer) {
            // Reset before the trailer is tested, so a failed spawn also frees the hitch for
            // another purchase.
            if (self) self->m_IsDeliveringTrailer = false;
            if (!trailer) return;
            ServiceLocator::SendMessage(MessageID::Farming::ShopItemBought, self, trailer);
            const auto coupling = trailer->FindInChildren<TrailerConnector_Child>();
            // The trailer stays uncoupled if it has no coupling or the hitch has gone in the
            // meantime.
            if (!coupling || !hitch) return;
            coupling->Initialize(trailer->FindInChildren<Trailer>());
            coupling->Connect(hitch, towing);
            // Coupling is recorded on both sides: Connect gives the trailer its hitch, and this
            // gives the hitch its trailer.
            hitch->ConnectedTrailer = coupling;
        });
}

}
