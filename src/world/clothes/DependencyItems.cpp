/*
 * Switches variants of clothes parts and armour meshes to suit the piece shown in another kind. A
 * focus message starts the pass: the sending wardrobe is asked for the shown piece of each item's
 * dependency kind, and a match of ids applies the item. Clothes variants are switched among the
 * objects below their piece, while armour variants hand their object to the armour. Matches are
 * applied in list order, so of two matching clothes rivals the later one stays visible.
 */
#include "world/clothes/DependencyItems.h"
#include "engine/core/Log.h"

#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/damage/Armor.h"
#include "world/clothes/ClothesItem.h"
#include "world/clothes/ClothesManagerBase.h"

ENGINE_DESCRIBE_ENUM(App::DependencyItemType) { type.values = {{"Clothes", 1}, {"Armor", 2}}; }
ENGINE_DESCRIBE(App::DependencyItemDefinition) { ENGINE_FIELD(dependencyItemIDs); }
ENGINE_DESCRIBE(App::DependencyItem) {
    ENGINE_FIELD(itemID);
    ENGINE_FIELD(itemType);
    ENGINE_FIELD(clothesKind);
    ENGINE_FIELD(dependencyKind);
    ENGINE_FIELD(dependencyIds);
    ENGINE_FIELD(dependencyItemDefinition);
}
ENGINE_DESCRIBE(App::DependencyClothesItemController) { ENGINE_FIELD(dependencyItems); }

namespace App {

void DependencyClothesItemController::OnObjectCreated() {
    ServiceLocator::SubscribeMessage(MessageID::Shop::ItemFocused, this, &DependencyClothesItemController::ItemFocused);
}

void DependencyClothesItemController::Collect() {
    armor = ServiceLocator::Get<Armor>(false);
    // Emptying the list first lets it be refilled without duplicates: listed items keep their
    // place at the front, and one that also lies below is added once.
    auto found = std::exchange(dependencyItems, {});
    engine::List<engine::Ref<DependencyItem>> below;
    Sceneling()->FindAllInChildren(below, true);
    for (const auto* items : {&found, &below})
        for (const auto& item : *items) dependencyItems.AddUnique(item);
    isInitialized = true;
}

void DependencyClothesItemController::ItemFocused(const engine::Payload& sender, const engine::Payload&) {
    if (!isInitialized) Collect();
    const auto wardrobe = sender.As<ClothesManagerBase>();
    if (!wardrobe) return;
    for (const auto& item : dependencyItems) {
        // A null item gives an empty piece, which ends the next condition before the item is
        // dereferenced.
        const ClothesPiece shown = item ? wardrobe->GetActiveItem(item->dependencyKind) : ClothesPiece();
        if (shown && item->DependencyIds().Contains(shown->Id())) Execute(*item);
    }
}

void DependencyClothesItemController::Execute(const DependencyItem& item) const {
    switch (item.itemType) {
    case DependencyItemType::Clothes: return ChangeDependencyClothesItem(item);
    case DependencyItemType::Armor:
        if (armor) armor->SwapMesh(item.Sceneling());
        return;
    // Reached, for example, by an item whose type was never set, since it starts as 0.
    default: engine::Log::Error("Nothing definition for type {0}.", int(item.itemType));
    }
}

void DependencyClothesItemController::ChangeDependencyClothesItem(const DependencyItem& item) {
    const auto piece = item.FindInParents<ClothesItem>(true);
    if (!piece || !piece->IsActiveItem()) return;
    engine::List<engine::Ref<DependencyItem>> rivals;
    piece->Sceneling()->FindAllInChildren(rivals);
    // The item can be among its own rivals, so it must be switched on after this loop.
    for (const auto& rival : rivals)
        if (rival->clothesKind == item.clothesKind) rival->Sceneling()->SetActive(false);
    item.Sceneling()->SetActive(true);
}

}
