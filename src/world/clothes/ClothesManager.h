#pragma once
#include "world/clothes/ClothesManagerBase.h"

namespace App {

/// A wardrobe of `ClothesItem` pieces.
class ClothesItemManager : public ClothesManagerBase {
    ENGINE_TYPE(ClothesItemManager)
public:
    ClothesPiece GetClothesItemComponent(const engine::Sceneling& object) const override;

protected:
    ClothesPieces GetClothesItems() override;
    void ExecuteRevertItem(ClothesPieces& pieces) override;
    void SetActiveClothesItem(const ClothesPiece& piece, bool isActive) override;

private:
    // These take the material of a shown piece.
    engine::Ref<engine::Renderer> skinRenderer;
    engine::List<engine::Ref<engine::Renderer>> extraRnderers;
};

/// The hero's wardrobe. Catalogue pieces exist only while they are worn or tried on.
class ClothesManager : public ClothesItemManager {
    ENGINE_TYPE(ClothesManager)
public:
    void SelectItem(const IClothesItem::Entry& entry) override;

    engine::Ref<engine::Renderer> armorRenderer; ///< takes the material of armour pieces; may be missing

protected:
    void Refresh() override;
    void CheckClothes() override;
    void SetActiveClothesItem(const ClothesPiece& piece, bool isActive) override;
    void LoadClothesFromResources(LoadType type, ClothesKind kind, ClothesMove move) override;

private:
    ClothesPiece FindClothesItem(const CharacterClothingItemSettingsItem& entry);
};

/// For a body that is split into one renderer for each kind.
class MultiSkinnableMeshRenderClothesManager final : public ClothesManager {
    ENGINE_TYPE(MultiSkinnableMeshRenderClothesManager)
private:
    void SetActiveClothesItem(const ClothesPiece& piece, bool isActive) override;

    engine::List<engine::Ref<engine::Renderer>> skinnedMeshRender;
    engine::List<ClothesKind> positionSkinnedMeshRender; ///< the kind of the renderer at the same index
};

/// Dresses somebody at random, from his own pieces and from the hero's catalogue. Nothing is saved.
class RandomizedClothesManager final : public ClothesItemManager {
    ENGINE_TYPE(RandomizedClothesManager)
public:
    std::string HeroID() const override;

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void Refresh() override;
    void LoadClothes() override {}
    void CheckClothes() override {}
    void MaybeAddFromCatalogue(ClothesKind kind);

    engine::List<ClothesKind> necessaryWearedKinds{ClothesKind::Face, ClothesKind::Shirt, ClothesKind::Pants};
    engine::List<ClothesKind> resourcesKinds{ClothesKind::Mask, ClothesKind::Hat, ClothesKind::Glasses};

    ClothesKindHolderParentProvider m_characterBodyPartProvider;
    engine::List<engine::Ref<engine::Sceneling>> m_instancedClothes;
};

}
