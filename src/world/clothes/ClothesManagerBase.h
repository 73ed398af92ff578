#pragma once
#include "world/characters/AgentComponent.h"
#include "world/clothes/ResourcesClothingManager.h"
#include "world/interaction/ShopContexts.h"

namespace App {

class PlayerSaveEntity;
class IRunningQuest;
class ShopSounds;

/// The context of a clothes shop without a place in the world.
class MockClothesShoppingContext final : public engine::Object, public IClothesShoppingContext {};

/// A wardrobe: a character's pieces by kind, and which of them are bought, worn and shown. Outside a shop the shown
/// piece of a kind is the worn one. Operations on a kind that it does not have do nothing.
class ClothesManagerBase : public AgentComponent {
    ENGINE_TYPE(ClothesManagerBase)
public:
    /// The running quest asks for it.
    static bool GetIsQuestItem(const IClothesItem::Entry& settings, const engine::Ref<IRunningQuest>& quests);
    static int GetFinalClothesPrice(const ClothesPiece& piece, const engine::Ref<App::GameplayDirector>& director);
    static int GetFinalClothesPrice(int price, const engine::Ref<App::GameplayDirector>& director);
    /// By its own or its shared id. Takes it off the hero too, who then wears the default of its kind; does not
    /// save.
    static void RemoveBoughtClothes(const engine::Ref<App::GameplayDirector>& director, const std::string& clothesID);
    static void RemoveAllBoughtClothes(const engine::Ref<App::GameplayDirector>& director);

    void StartShopping(ClothesKind kind);
    /// Releases what was only tried on.
    void EndShopping();
    virtual void ChangeClothesKindInShop(ClothesKind kind) {
        LoadClothesFromResources(LoadType::InShop, kind, ClothesMove::None);
    }
    /// Tries a catalogue entry on.
    virtual void SelectItem(const IClothesItem::Entry&) {}
    void MoveLeft(ClothesKind kind) { Move(kind, ClothesMove::Left); }
    void MoveRight(ClothesKind kind) { Move(kind, ClothesMove::Right); }
    /// Shows the worn piece again.
    void RevertItem(ClothesKind kind);
    /// Does not put it on.
    void TryBuyCurrentItem(ClothesKind kind);
    /// Only a bought piece. With nothing shown it takes the worn piece off.
    void TryWearCurrentItem(ClothesKind kind);

    ClothesPiece GetActiveItem(ClothesKind kind) { return GetItemByExpression(kind, &IClothesItem::IsActiveItem); }
    ClothesPiece GetWearedItem(ClothesKind kind) { return GetItemByExpression(kind, &IClothesItem::IsWeared); }
    /// In browsing order; valid until another kind is asked for.
    const engine::List<ClothesOrderedItem>& GetOrderedItems(ClothesKind kind);
    engine::List<ClothesKind> GetAvaialbleClothesKinds();

    /// Selects the catalogue; empty for everybody but the player.
    virtual std::string HeroID() const;
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return gameplayDirector; }
    bool IsOptionableClothesKind(ClothesKind kind) const { return optionableClothesKinds.Contains(kind); }
    bool IsBuyedClothes(int price, const std::string& id) const;
    bool IsWearedClothes(const std::string& id) const;
    bool IsRemovedDefaultWearedClothes(const std::string& id) const;
    /// The piece on an instance of a catalogue template, if it is of this wardrobe's class.
    virtual ClothesPiece GetClothesItemComponent(const engine::Sceneling& object) const = 0;

    engine::Ref<IClothesShoppingContext> CurrentContext; ///< may be missing

protected:
    using Condition = bool (IClothesItem::*)() const;

    void OnInitialize(const engine::Ref<Agent>& owner) override;
    /// After the save was replaced.
    virtual void Refresh() = 0;
    /// Those that do not come from the catalogue.
    virtual ClothesPieces GetClothesItems() = 0;
    /// Settles what is shown and worn after loading.
    virtual void CheckClothes() = 0;
    virtual void SetActiveClothesItem(const ClothesPiece& piece, bool isActive) = 0;
    virtual void ExecuteRevertItem(ClothesPieces& pieces) = 0;
    virtual void ExecuteMove(ClothesKind kind, ClothesPieces& pieces, ClothesMove move);
    virtual void ExecuteTryWearCurrentItem(ClothesKind kind, ClothesPieces& pieces);
    virtual void ExecuteTryBuyCurrentItem(ClothesKind kind, ClothesPieces& pieces);
    virtual ClothesPiece GetItemByExpression(ClothesKind kind, Condition condition);
    virtual void LoadClothes();
    virtual void LoadClothesFromResources(LoadType type, ClothesKind kind, ClothesMove move);
    virtual void LoadSavedFlags(IClothesItem& piece);
    void LoadClothesFromPlayer();
    void AddAchievementProggress(const IClothesItem& piece);
    void SendFocused();

    ClothesByKind clothes;
    ResourcesClothingManager m_ResourcesClothingManager{*this};
    engine::Ref<PlayerSaveEntity> playerSave;
    engine::Ref<ShopSounds> shopSounds; ///< may be missing

private:
    void Move(ClothesKind kind, ClothesMove move);

    /// May be left empty.
    engine::List<ClothesKind> optionableClothesKinds{ClothesKind::Hat, ClothesKind::Glasses, ClothesKind::Mask};

    std::optional<ClothesOrderingProvider> m_ClothesOrderingProvider;
};

}
