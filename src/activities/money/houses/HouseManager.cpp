/*
 * Finds the houses of the scene, pairs each with its settings and its save record, and ticks them
 * from `Update`. A purchase runs from one of the `Buy` methods, which turn down what is already
 * owned, into `Pay`, which takes the money and then lets the caller's `grant` write the save
 * record. Tips take a separate path: `ShowTip` gathers pages and starts a timer, and `Update`
 * announces them together once it is done.
 */
#include "activities/money/houses/HouseManager.h"

#include "activities/money/houses/House.h"
#include "activities/money/houses/HouseSaveEntity.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/FurnitureInteractiveObject.h"

ENGINE_DESCRIBE(App::HouseManager) { ENGINE_FIELD(housesContainers); }

namespace App {

using engine::Ref;

void HouseManager::OnInitialize() {
    engine::List<Ref<House>> found;
    for (const auto& container : housesContainers) container->FindAllInChildren(found);
    for (const auto& house : found) {
        const HouseData data{
            SettingsManager::HouseSettings()->Find(house->HouseID()),
            m_GameplayDirector->Saves()->playerSave.HouseSaveEntitiesManager->GetOrCreateSaveEntity(house->HouseID())};
        // Without settings a house stays out of `houses`, so it is neither initialized nor ticked,
        // and no lookup by ID finds it.
        if (!data.Settings) {
            engine::Log::Error("Missing Settings for ID {0}", house->HouseID());
            continue;
        }
        houses.Add(house);
        house->Initialize(data, this);
    }
}

void HouseManager::Update(float deltaTime) {
    if (tipsTimer.Done()) {
        tipsTimer.Stop();
        ServiceLocator::SendMessage(MessageID::Game::ShowPlayersGuide, this);
        // Cleared only after the message, because `Pages()` returns whatever this list holds when
        // it is called.
        tipsPages.Clear();
    }
    for (const auto& house : houses) house->Tick(deltaTime);
}

Ref<SpawnPoint> HouseManager::GetActiveSpawnPoint() const {
    // The first match in list order wins.
    const auto* home =
        houses.Find([](const auto& house) { return house->Data.IsOwned() && house->IsSpawnPositionSet(); });
    return home ? (*home)->PlayerSpawnPoint() : nullptr;
}

Ref<SpawnPoint> HouseManager::GetPlayerHouseSpawnPoint(std::string_view houseID) const {
    const auto* found = houses.Find([&](const auto& house) { return house->HouseID() == houseID; });
    return found ? (*found)->PlayerSpawnPoint() : nullptr;
}

int HouseManager::GetPrice(int basePrice) const {
    const float change =
        AgentExtensions::GetAttributeValuePercentual(m_GameplayDirector->Player(), AttributeType::HouseholdCost);
    // The cast cuts toward zero, so a discount loses its fraction: base 99 with a change of -0.25
    // gives int(-24.75) = -24 and a price of 75.
    return basePrice + int(float(basePrice) * change);
}

bool HouseManager::Pay(int basePrice, const std::string& reason, const engine::Payload& bought,
                       const std::function<void()>& grant) {
    // Callers pass the undiscounted price. One that already came from `GetPrice` would be reduced
    // twice: 1000 at -0.25 would cost 563, not 750.
    const int price = GetPrice(basePrice);
    if (!CurrencyManager::TryBuy(m_GameplayDirector->Saves()->playerSave, price, CurrencyType::GameMoney, reason)) {
        ServiceLocator::SendMessage(MessageID::Shop::InsufficientFunds, this);
        return false;
    }
    // Before the message, so that whoever handles it finds the purchase in the save record.
    grant();
    ServiceLocator::SendMessage(MessageID::Shop::ItemBought, bought, price);
    return true;
}

bool HouseManager::BuyHouse(House& house) {
    const HouseData& data = house.Data;
    return !data.IsOwned() && Pay(data.Settings->Price(), data.Settings->ID(), data.Settings, [&] {
        data.Save->IsOwned.SetValue(true);
        // The room and furniture records save themselves when added to; ownership is a bare
        // property, so the save is requested here.
        data.Save->Save();
    });
}

bool HouseManager::BuyRoom(House& house, RoomType type) {
    const HouseData& data = house.Data;
    const HouseSettingsItem::RoomData* room = data.Settings->GetRoomData(type);
    return room && !data.Save->ContainsRoom(type) &&
           Pay(room->Price, engine::EnumText(type), type, [&] { data.Save->AddAndSaveRoom(type); });
}

bool HouseManager::BuyFurniture(House& house, const FurnitureSpawnPoint& point) {
    HouseSaveEntity& save = *house.Data.Save;
    // Checked before paying, as adding a duplicate record does nothing and the money would be
    // spent for it. The same item at another point is a separate purchase.
    if (save.ContainsFurniture(point.itemID, point.spawnPointID)) return false;
    const auto settings = SettingsManager::FurnitureSettings()->Find(point.itemID);
    if (!settings) return engine::Log::Error("Missing Settings for ID {0}", point.itemID), false;
    return Pay(point.BasePrice(), point.itemID, settings,
               [&] { save.AddAndSaveFurniture(point.itemID, point.spawnPointID); });
}

void HouseManager::ShowTip(const Ref<FurnitureInteractiveObject>& furniture) {
    if (!furniture || furniture->IsKnownToPlayer) return;
    const auto* page = SettingsManager::FurnitureSettings()->GetCategoryData(furniture->Settings->Type());
    if (!page) return;
    // Two new pieces of one category share a page.
    tipsPages.AddUnique(page);
    tipsTimer.Run(0.5f);
}

void HouseManager::OnSpawnPositionSet(const House& chosen) {
    for (const auto& house : houses)
        if (house.Get() != &chosen) house->CleanSpawnPosition();
}

}
