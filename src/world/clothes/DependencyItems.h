#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Payload.h"
#include "engine/scene/Component.h"
#include "foundation/records/ClothesKind.h"

namespace App {

class Armor;

enum class DependencyItemType : int32_t { Clothes = 1, Armor = 2 };

/// Ids of pieces, shared by several variants.
class DependencyItemDefinition final : public engine::Asset {
    ENGINE_TYPE(DependencyItemDefinition)
public:
    engine::List<std::string> dependencyItemIDs;
};

/// A variant of a part of a piece, or of the armour's mesh, that goes with certain pieces of another kind.
class DependencyItem final : public engine::Component {
    ENGINE_TYPE(DependencyItem)
public:
    const engine::List<std::string>& DependencyIds() const {
        return dependencyIds.IsEmpty() && dependencyItemDefinition ? dependencyItemDefinition->dependencyItemIDs
                                                                   : dependencyIds;
    }

    std::string itemID;
    DependencyItemType itemType{};
    ClothesKind clothesKind{};    ///< below one piece, variants with the same value exclude each other
    ClothesKind dependencyKind{}; ///< whose shown piece decides

private:
    engine::List<std::string> dependencyIds;
    engine::Held<DependencyItemDefinition> dependencyItemDefinition; ///< used when it lists no ids itself
};

/// Shows the matching variants whenever a wardrobe shows another piece. It collects them once, at the first change.
class DependencyClothesItemController final : public engine::Component {
    ENGINE_TYPE(DependencyClothesItemController)
private:
    void OnObjectCreated() override;
    void ItemFocused(const engine::Payload& sender, const engine::Payload&);
    void Collect();
    void Execute(const DependencyItem& item) const;
    static void ChangeDependencyClothesItem(const DependencyItem& item);

    engine::List<engine::Ref<DependencyItem>> dependencyItems; ///< besides those below it

    engine::Ref<Armor> armor;
    bool isInitialized = false;
};

}
