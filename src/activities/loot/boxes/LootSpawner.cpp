/*
 * Finds places for prizes and builds the prizes that stand on them. A caller picks the odd or even
 * layout by the number of prizes, takes a free place from it and marks that place occupied itself,
 * since the search reserves nothing. The spawner then puts a support on the place, builds a
 * vehicle, a weapon or the item's own blueprint under it, links the two and starts the support's
 * process. Places stay occupied until ResetSetting frees them for the next round.
 */
#include "activities/loot/boxes/LootSpawner.h"
#include "activities/loot/CollectableLootItems.h"
#include "activities/loot/boxes/LootItemSupport.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/scene/RotateObject.h"

namespace App {

using engine::Ref;

// Uses the inherited line length of five, which has a middle place.
class OddSpawnPositionProvider final : public SpawnPositionProviderBase {
    ENGINE_TYPE(OddSpawnPositionProvider)
};
// A line of four has no middle place, so an even number can stand evenly on both sides of the
// centre.
class EvenSpawnPositionProvider final : public SpawnPositionProviderBase {
    ENGINE_TYPE(EvenSpawnPositionProvider)
    int SpawnpointInLine() const override { return 4; }
};

Ref<LootSpawnPosition> LootSpawnPositionManagerBase::FindFreeSpawnPosition(const LootSpawnPositions& positions) {
    const auto* free = positions.Find([](const auto& position) { return !position->IsOccupy(); });
    return free ? *free : nullptr;
}

int LootSpawnPositionManagerBase::GetFreePositionCount(const LootSpawnPositions& positions) {
    return int(std::ranges::count_if(positions, [](const auto& position) { return !position->IsOccupy(); }));
}

// Sorts the list in place, so that the first free entry is also the one of the lowest order; equal
// orders keep their places in the list. The list must hold at least one place, because a new line
// is copied from the last one. Two calls without SetOccupy in between return the same place.
Ref<LootSpawnPosition> SpawnPositionProviderBase::GetFreeSpawnPosition(float lineStep) {
    std::ranges::stable_sort(spawnPositions.Span(), {}, [](const auto& position) { return position->Order(); });
    if (const auto free = LootSpawnPositionManagerBase::FindFreeSpawnPosition(spawnPositions)) return free;
    const int count = spawnPositions.Count();
    const Ref<LootSpawnPosition> last = spawnPositions.Last();
    // Walks back from the end of the list, so the new line is numbered in the reverse direction.
    // With five places of orders 1 to 5, the copy of the fifth gets order 6 and the copy of the
    // first gets order 10. The count was taken before the loop, so the places added here don't
    // shift the index, and min keeps it from going below zero when there is less than one full
    // line.
    for (int i = 1; i <= std::min(count, SpawnpointInLine()); ++i) {
        const Ref<engine::Sceneling> original = spawnPositions[size_t(count - i)]->Sceneling();
        const Ref<engine::Sceneling> copy = engine::Sceneling::Create(original->Name());
        copy->SetParent(original->Parent());
        // x comes from the copied place but z from the last one, so the new line is straight even
        // if the old one was not.
        copy->SetPose({original->Position().x, original->Position().y, last->Position().z + lineStep},
                      original->Rotation());
        spawnPositions.Add(copy->AddComponent<LootSpawnPosition>())->SetOrder(last->Order() + i);
    }
    // The old count is now the index of the first place added, the one with the lowest order in
    // the new line.
    return spawnPositions[size_t(count)];
}

Ref<LootSpawnPosition> LootSpawnPositionManager::GetFreeSpawnPosition(PositionType type) const {
    // The sign is turned here: with the default of -2 the step is +2, so a last line at z 4 is
    // followed by one at z 6.
    return (type == PositionType::Odd ? oddSpawnPositionProvider : evenSpawnPositionProvider)
        ->GetFreeSpawnPosition(-newLinePositionZ);
}

void LootSpawnPositionManager::ResetSetting() {
    // Lines added during earlier rounds are still in these lists, so they are freed too and used
    // again before another line is made.
    for (const auto& provider : {evenSpawnPositionProvider, oddSpawnPositionProvider})
        for (const auto& position : provider->spawnPositions) position->ResetSetting();
}

// Picks the component class for a vehicle prize. Null means that the type has none, which the
// caller has to check before adding it.
static const engine::Type* CollectableTypeOf(VehicleType type) {
    switch (type) {
    case VehicleType::Car: return &CollectableLootItemCar::StaticType();
    case VehicleType::Bike: return &CollectableLootItemMotorbike::StaticType();
    case VehicleType::Tank: return &CollectableLootItemTank::StaticType();
    case VehicleType::Skateboard: return &CollectableLootItemSkateboard::StaticType();
    case VehicleType::Mech: return &CollectableLootItemMech::StaticType();
    case VehicleType::Airplane: return &CollectableLootItemAirplane::StaticType();
    case VehicleType::Transformer: return &CollectableLootItemTransformer::StaticType();
    default: return nullptr;
    }
}

// Looks for the settings ID among the vehicles, then among the weapons, and falls back to the
// item's own blueprint. The result is empty when the item has nothing to show.
Ref<CollectableLootItem> LootSpawnerBase::CreateCollectable(const LootItemSettingsItem& item,
                                                            const Ref<engine::Sceneling>& parent) {
    const auto load = [&](const engine::AssetLink<engine::Blueprint>& link) {
        const engine::Held<engine::Blueprint> blueprint = link.Load();
        // The local handle ends with this call, so the list takes over holding the model; one
        // shown several times is held once.
        m_Shown.AddUnique(blueprint);
        return blueprint;
    };
    // A display copy runs none of the model's own components.
    const auto spinning = [&](const engine::AssetLink<engine::Blueprint>& model, engine::Vector3 axis) {
        // The holder turns and carries the collectable, while the model is only its child.
        // Clearing the model's local position makes it turn on the spot instead of circling the
        // holder.
        const Ref<engine::Sceneling> holder = engine::Sceneling::Create(item.ID());
        holder->SetParent(parent, false);
        load(model)->InstantiateForDisplay(holder)->SetLocalPosition({});
        const auto spin = holder->AddComponent<RotateObject>();
        spin->rate = 100;
        spin->axis = axis;
        return holder;
    };
    const auto isNamed = [&](const SettingsItem& record) { return record.ID() == item.SettingsID(); };

    for (const auto& product : SettingsManager::VehicleSettings()->GetVendorProducts()) {
        const auto vehicle = product.As<VehicleSettingsItem>();
        if (!vehicle || !isNamed(*vehicle)) continue;
        const engine::Type* type = CollectableTypeOf(vehicle->Type());
        // Stops here instead of trying the weapons: the record was found, only its class is
        // unknown.
        if (!type) {
            engine::Log::Error("Missing definition of CollectableLootItem for Vehicle Type {0}",
                               engine::EnumText(vehicle->Type()));
            return {};
        }
        const Ref<engine::Sceneling> holder = spinning(vehicle->BlueprintReference(), engine::Vector3::Up);
        // The class is known only at run time, so it is added through its type and then used
        // through the base that the vehicle collectables share.
        const auto collectable = Ref<engine::Component>(&holder->Add(*type)).Cast<CollectableLootItemVehicleIDBase>();
        collectable->Initialize(vehicle->ID());
        collectable->lootScale = item.Scale();
        return collectable;
    }
    if (WeaponSettingsItem* weapon = SettingsManager::WeaponSettings()->Items().Find(isNamed)) {
        const auto collectable =
            spinning(weapon->m_BlueprintRef, weapon->RotateAroundAxis())->AddComponent<CollectableLootItemWeapon>();
        collectable->Initialize(weapon);
        return collectable;
    }
    // Unlike the display copies above, this blueprint is instantiated in full and has to bring its
    // own CollectableLootItem.
    if (!item.BlueprintReference().IsSet()) return {};
    return load(item.BlueprintReference())->Instantiate(parent)->FindComponent<CollectableLootItem>();
}

void LootSpawnerBase::SpawnLootItem(const Ref<LootItemSettingsItem>& item, const Ref<LootSpawnPosition>& position,
                                    bool hasCollider, const OnSpawned& onSpawned) {
    if (!item) return onSpawned ? onSpawned({}) : void();
    const auto support = supportBlueprint->Instantiate(position->Sceneling())->FindComponent<LootItemSupport>();
    support->Sceneling()->SetLocalPosition({});
    const Ref<CollectableLootItem> collectable = CreateCollectable(*item, support->LootItemPosition());
    // The support was made before it was known whether there is a prize, so it is taken away
    // again. The place stays as the caller marked it.
    if (!collectable) return support->Sceneling()->Destroy();
    collectable->Sceneling()->SetActive(false); // until its support brings it in
    collectable->SetLootSettings(item);
    collectable->SetLootSupport(support);
    collectable->SetSpawnPosition(position);
    if (hasCollider) collectable->SetCollider();
    // The prize gets its settings, support and place before the support gets the prize, and the
    // process starts after that. The callback therefore receives a support that is fully linked
    // and already in FlyingMissile.
    support->Initialize(collectable);
    support->StartSpawningProcess();
    if (onSpawned) onSpawned(support);
}

}

ENGINE_DESCRIBE(App::LootSpawnPosition) {}
ENGINE_DESCRIBE(App::SpawnPositionProviderBase) { ENGINE_FIELD(spawnPositions); }
ENGINE_DESCRIBE(App::OddSpawnPositionProvider) {}
ENGINE_DESCRIBE(App::EvenSpawnPositionProvider) {}
ENGINE_DESCRIBE(App::LootSpawnPositionManager) {
    ENGINE_FIELD(evenSpawnPositionProvider);
    ENGINE_FIELD(oddSpawnPositionProvider);
    ENGINE_FIELD(openedBoxPosition);
    ENGINE_FIELD(newLinePositionZ);
}
ENGINE_DESCRIBE(App::LootSpawnerBase) { ENGINE_FIELD(supportBlueprint); }
