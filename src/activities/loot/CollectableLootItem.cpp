/*
 * Prepares a won item for the world and releases its place again. The settings come first, since
 * the roll of the amount writes into the copy that SetLootSettings made; placing, showing and
 * pickup are separate calls after that.
 */
#include "activities/loot/CollectableLootItem.h"
#include "activities/loot/boxes/LootItemSupport.h"
#include "activities/loot/boxes/LootSpawner.h"
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(App::CollectableLootItem) { ENGINE_FIELD(lootScale); }

namespace App {

void CollectableLootItem::SetLootSettings_Internal() {
    autoDestroyTime = 0;
    if (m_LootItem->HasRange()) m_LootItem->SetAmount(AmountRandomizer::GetRandomAmount(*m_LootItem));
}

void CollectableLootItem::ActivateLoot_Internal() {
    // A kinematic body is not moved by gravity or collisions, so the item stays where it was put.
    if (const auto body = FindInChildren<engine::Body>(true)) body->SetKinematic(true);
    Sceneling()->SetLocalScale(lootScale);
    Sceneling()->SetActive(true);
}

void CollectableLootItem::SetSpawnPosition(const engine::Ref<LootSpawnPosition>& position) {
    m_OccupySpawnPoint = position;
    position->SetOccupy();
}

void CollectableLootItem::SetCollider() {
    engine::List<engine::Ref<engine::Collider>> colliders;
    Sceneling()->FindAllInChildren(colliders, true);
    // The old colliders go before the box is added, so the box is not among those destroyed.
    for (const auto& collider : colliders) collider->Destroy();
    const auto box = Sceneling()->AddComponent<engine::BoxCollider>();
    // The size is local and gets multiplied by the scale: at a scale of 0.5 it is 2, and 2 * 0.5
    // is one metre. No part of lootScale may be zero.
    box->SetSize({1 / lootScale.x, 1 / lootScale.y, 1 / lootScale.z});
    box->SetTrigger(true);
}

void CollectableLootItem::Despawn() {
    if (m_OccupySpawnPoint) m_OccupySpawnPoint->SetFree();
    if (m_Support) m_Support->Despawn();
}

}
