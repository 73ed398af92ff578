#pragma once
#include "world/clothes/ClothesManagerBase.h"
#include "world/clothes/baking/WrestlerBuilder.h"

namespace engine {
class Animator;
}

namespace App {

/// Owns the catalogue, the builder and the description of one built character.
class WrestlerCustomizationController final : public engine::Component {
    ENGINE_TYPE(WrestlerCustomizationController)
public:
    /// From `CurrentInfo`.
    void Build();
    const AssetsManager& Catalogue() const { return _assetsManager; }

    CustomInfo CurrentInfo{_assetsManager};

private:
    void OnObjectCreated() override;

    engine::Ref<engine::Animator> animator; ///< without it, the nearest one above
    engine::Ref<engine::Sceneling> skeleton;
    std::string assetsPath; ///< the folder of the items

    AssetsManager _assetsManager;
    std::optional<CustomDressedWrestlerBuilder> _builderWrestler;
};

/// The wardrobe of a built character: every change rebuilds him.
class BakeClothesManager final : public ClothesManagerBase {
    ENGINE_TYPE(BakeClothesManager)
public:
    ClothesPiece GetClothesItemComponent(const engine::Sceneling&) const override { return {}; } // its items are assets

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void Refresh() override;
    ClothesPieces GetClothesItems() override;
    void CheckClothes() override;
    void SetActiveClothesItem(const ClothesPiece&, bool) override {}
    void ExecuteRevertItem(ClothesPieces& pieces) override;
    void ExecuteMove(ClothesKind kind, ClothesPieces& pieces, ClothesMove move) override;

    /// Writes what is worn into the description.
    void PreparePlayerClothes();
    void SetSelectedClothes(const ClothesPiece& piece);
    void Rebuild();

    engine::Ref<WrestlerCustomizationController> customizationController;
    engine::List<engine::Held<CommonBaseItem>> defaultClothesItems; ///< for kinds with nothing worn
};

/// Items for authors to keep beside a built character.
class DefaultClothesProvider final : public engine::Component {
    ENGINE_TYPE(DefaultClothesProvider)
public:
    engine::List<engine::Held<CommonBaseItem>> emptyClothes;
    engine::Held<CommonBaseItem> pants, hair, shirt;
};

}
