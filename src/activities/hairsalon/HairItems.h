#pragma once
#include "activities/hairsalon/CustomerRequirement.h"
#include "world/clothes/ClothesManagerBase.h"

namespace App::HairDresser {

/// One haircut of a customer: a child object that is switched on while it is shown.
class HairDressingClothesItem final : public engine::Component, public IClothesItem {
    ENGINE_TYPE(HairDressingClothesItem)
public:
    const App::HairDefinition& HairDefinition() const { return hairDefinition; }
    int Level() const { return level; }

    /// Raises an error, like `Initialize`: haircuts are in no catalogue.
    Entry Settings() override;
    void Initialize(const Entry&, const engine::Ref<GameplayDirector>&) override { Settings(); }
    const std::string& Id() const override { return id; }
    App::ClothesKind ClothesKind() const override { return clothesKind; }
    int Price() const override { return price; }
    int Order() const override { return order; }
    engine::Held<engine::Material> Material() const override { return material; }
    bool IsActiveItem() const override { return Sceneling() && Sceneling()->IsActiveSelf(); }
    engine::Ref<engine::Sceneling> Sceneling() const override { return Component::Sceneling(); }
    void SetActive(bool isActive, const engine::Ref<engine::Renderer>& renderer) override;
    void SetPrice(int value) override { price = value; }

private:
    std::string id;
    App::ClothesKind clothesKind = App::ClothesKind::Hair;
    int price = 0;                           ///< what the customer pays; 0 is free of charge
    engine::Held<engine::Material> material; ///< may be missing
    int level = 0;                           ///< the first that offers it
    App::HairDefinition hairDefinition;
    int order = 0;
};

/// The mesh of a customer that takes the material of a kind's shown item.
struct SkinnedMeshRendererClothesItem {
    ENGINE_RECORD(SkinnedMeshRendererClothesItem)
    ClothesKind clothesKind = ClothesKind::Hair;
    engine::Ref<engine::Renderer> skinnedMeshRenderer;
};

/// A customer's haircuts, browsed like a wardrobe. They cost the player nothing, and nothing is saved.
class HairDressingClothesManager final : public ClothesManagerBase {
    ENGINE_TYPE(HairDressingClothesManager)
public:
    /// From now on it offers the selection for this wish.
    void ReloadByRequirement(const CustomerRequirement& wish);
    HairItems AvailableItems() const;
    HairItems GetItemsByLevel() const;
    ClothesPiece GetClothesItemComponent(const engine::Sceneling& object) const override;

private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnObjectDestroyed() override;
    void OnLoadLevel(const engine::Payload& sender, const engine::Payload& data);
    void Refresh() override;
    ClothesPieces GetClothesItems() override;
    void LoadSavedFlags(IClothesItem& piece) override;
    void CheckClothes() override;
    void SetActiveClothesItem(const ClothesPiece& piece, bool isActive) override;
    void ExecuteRevertItem(ClothesPieces&) override {}
    void ExecuteTryBuyCurrentItem(ClothesKind kind, ClothesPieces& pieces) override;
    void ExecuteTryWearCurrentItem(ClothesKind kind, ClothesPieces& pieces) override;

    engine::List<SkinnedMeshRendererClothesItem> skinnedMeshRendererClothesItems;
    std::optional<LevelSettings> levelSettings; ///< without them no item is held back
    engine::Ref<LevelManager> levelManager;
    engine::Ref<HairCutResultManager> resultManager;
    bool isRequirement = false;
    CustomerRequirement requirement;
};

}
