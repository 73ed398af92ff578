/*
 * Shows a walk-in shop's goods while the player is near and hides them some time after he leaves.
 * Initialize finds the trigger box and the items, Run starts the shop, and from then on OnUpdate
 * compares the player's position with the trigger. Locking stores a type and message, then calls a
 * hook through which a kind of shop can close its own zones.
 */
#include "activities/shop/world/Shop.h"

#include "activities/shop/ClothesShoppingZone.h"
#include "activities/shop/ShoppingZone.h"
#include "activities/shop/world/AbstractShopItem.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/InteractiveShoppingZone.h"

ENGINE_DESCRIBE(App::Shop) { ENGINE_FIELD(m_StandIns); }
ENGINE_DESCRIBE(App::WeaponShop) {}
ENGINE_DESCRIBE(App::SkateShop) {}
ENGINE_DESCRIBE(App::ClothesShop) {}
ENGINE_DESCRIBE(App::AirplaneShop) {}
ENGINE_DESCRIBE(App::LootBoxShop) {}

namespace App {

void Shop::Initialize(const engine::Ref<GameplayDirectorBase>& director) {
    gameplayDirector = director.As<GameplayDirector>();
    OnInitialize();
}

void Shop::Run() {
    isRunning = true;
    Sceneling()->SetParent({});
}

void Shop::InitializeItems() {
    items.Clear();
    Sceneling()->FindAllInChildren(items, true);
    for (const auto& item : items) item->Initialize(gameplayDirector);
}

void Shop::OnInitialize() {
    engine::List<engine::Ref<engine::BoxCollider>> boxes;
    Sceneling()->FindAll(boxes);
    // The first trigger box bounds the shop. Without one trigger.trigger stays empty and OnUpdate
    // returns early, so the goods are not shown.
    if (const auto* box = boxes.Find([](const auto& candidate) { return candidate->IsTrigger(); }))
        trigger = {engine::Bounds::Around((*box)->Center(), (*box)->Size()), *box};
    InitializeItems();
    for (const auto& item : items) item->Sceneling()->SetActive(false);
}

void Shop::OnUpdate(float deltaTime) {
    const auto player = isRunning && trigger.trigger ? gameplayDirector->Player() : nullptr;
    if (!player) return;
    const bool isInside = trigger.IsInside(player->Position() + engine::Vector3::Up);
    // Time counts only while the player is outside and the goods are out; stepping back in resets
    // it, so a short walk out does not make them vanish.
    despawnTimer = isInside || !itemsSpawned ? 0 : despawnTimer + deltaTime;
    if (isInside != itemsSpawned && (isInside || despawnTimer > DESPAWN_TIME)) ShowItems(isInside);
    if (m_StandIns) m_StandIns->SetActive(!itemsSpawned || AreItemsTooSmall());
}

/// The renderer leaves out what is that small, the sooner the less it can draw.
bool Shop::AreItemsTooSmall() const {
    constexpr float Farthest = 65; // metres at full detail
    const auto& camera = gameplayDirector->Camera();
    // At a scale of 0.5 the limit is 65 * 0.5 = 32.5 metres. Without a camera the items count as
    // large enough.
    return camera && Distance(camera->Sceneling()->Position(), Sceneling()->Position()) >
                         Farthest * engine::Quality::Current().GeometryScale();
}

void Shop::ShowItems(bool isShown) {
    itemsSpawned = isShown;
    for (const auto& item : items) {
        // DespawnItem runs before the item is switched off and SpawnItem after it is switched on,
        // so neither hook works on an item this loop has turned off.
        if (!isShown) item->DespawnItem();
        item->Sceneling()->SetActive(isShown);
        if (isShown) item->SpawnItem();
    }
}

void Shop::Lock(App::LockType lockType, int messageID) {
    // Stored before the hook runs, because AirplaneShop::OnLock reads both back.
    m_LockType = lockType;
    m_LockMessageID = messageID;
    OnLock();
}

void Shop::Unlock() {
    m_LockType = App::LockType::None;
    m_LockMessageID = 0;
    OnUnlock();
}

void Shop::OnLock() {
    if (m_LockType == App::LockType::Unregister) SetZoneActive(false);
}

void Shop::SetZoneActive(bool isActive) {
    engine::List<engine::Ref<ShoppingZone>> zones; // one for each counter
    Sceneling()->FindAllInChildren(zones, true);
    for (const auto& zone : zones) zone->SetActive(isActive);
}

// Replaces the search for ShoppingZone: here a single zone of another type is looked up, and its
// whole object is switched.
void ClothesShop::SetZoneActive(bool isActive) {
    if (const auto zone = FindInChildren<ClothesShoppingZone>(true)) zone->Sceneling()->SetActive(isActive);
}

void AirplaneShop::OnLock() {
    Shop::OnLock();
    if (const auto zone = FindComponent<AirplaneShoppingZone>()) zone->Lock(LockType(), LockMessageID());
}

void AirplaneShop::OnUnlock() {
    Shop::OnUnlock();
    if (const auto zone = FindComponent<AirplaneShoppingZone>()) zone->Unlock();
}

}
