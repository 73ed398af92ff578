#pragma once
#include "engine/scene/Component.h"
#include "world/clothes/IClothesItem.h"
#include "world/gameplay/ClothesOrderingProvider.h"

namespace App {

class ClothesManagerBase;

enum class LoadType : int32_t { Weared = 1, InShop = 2 };
/// A step through an ordered list.
enum class ClothesMove : int32_t { Left = -1, None = 0, Right = 1 };

/// Of the running title; some titles have none.
engine::Held<CharacterClothingSettings> ClothingCatalogue();

/// A wardrobe's pieces by kind, kinds in the order in which they were added.
class ClothesByKind {
public:
    ClothesPieces* Find(ClothesKind kind);
    ClothesPieces& FindOrAdd(ClothesKind kind);
    void Clear() { m_Lists.clear(); }
    auto begin() { return m_Lists.begin(); }
    auto end() { return m_Lists.end(); }

private:
    std::deque<std::pair<ClothesKind, ClothesPieces>> m_Lists; ///< adding keeps references valid
};

/// Where catalogue pieces of these kinds hang on a character. Skinned pieces are bound to the bones below it.
class ClothingHolderParent final : public engine::Component {
    ENGINE_TYPE(ClothingHolderParent)
public:
    const engine::List<ClothesKind>& ClothesTypes() const { return clothesKinds; }

private:
    engine::List<ClothesKind> clothesKinds;
};

/// Creates the template of a catalogue entry on the right holder.
class ClothesKindHolderParentProvider {
public:
    /// Finds the holders below the character.
    void Initialize(const engine::Sceneling& character);
    bool IsInitialized() const { return m_IsInitialized; }
    bool HasClothingHolders() const { return !holders.IsEmpty(); }
    /// Empty without a holder or template, and for the entry that stands for wearing nothing.
    engine::Ref<engine::Sceneling> CreateAndAddClothingItem(const CharacterClothingItemSettingsItem& entry) const;

private:
    engine::Ref<ClothingHolderParent> FindHolder(const CharacterClothingItemSettingsItem& entry) const;
    static engine::Ref<engine::Sceneling> GetOrCreateClothingHolderParent(ClothesKind kind,
                                                                          const ClothingHolderParent& holder);

    engine::List<engine::Ref<ClothingHolderParent>> holders;
    bool m_IsInitialized = false;
};

/// Chooses the catalogue entries around the one that the player browses to.
class ResourcesClothingLoader {
public:
    using Entries = engine::List<IClothesItem::Entry>;

    void Initialize(Entries available, ClothesKind kind, int batchSizeInOneDirection);
    /// The previous entries, the one reached by the move, the next entries. `selectedID` may name no entry.
    Entries Load(std::string_view selectedID, ClothesMove move, const engine::List<ClothesOrderedItem>& ordered) const;
    /// Catalogue pieces that are neither worn nor in the batch.
    static ClothesPieces GetClothesItemsToDestroy(const Entries& batch, const ClothesPieces& pieces);

    ClothesKind PreviousClothesKind() const { return m_PreviousClothesKind; }
    /// The last `Initialize` changed the kind.
    bool IsRequiredUnloadUnusedClothing() const { return m_IsRequiredUnload; }

private:
    Entries m_AvailableItems;
    ClothesKind m_CurrentSelectedClothesKind{}, m_PreviousClothesKind{};
    int m_BatchSizeInOneDirection = 1;
    bool m_IsRequiredUnload = false;
};

/// Creates and releases the catalogue pieces of one wardrobe.
class ResourcesClothingManager {
public:
    explicit ResourcesClothingManager(ClothesManagerBase& wardrobe) : m_Wardrobe(wardrobe) {}

    /// Does nothing without a catalogue or holders.
    void LoadClothingItemsFromResources(LoadType type, ClothesByKind& clothes, ClothesKind kind, ClothesMove move);
    /// Worn or not; empty when it cannot be created.
    ClothesPiece CreateClothesItem(const IClothesItem::Entry& entry);
    /// Releases the kind's catalogue pieces that are neither worn nor shown.
    static void UnloadUnusedClothingFromResources(ClothesKind kind, ClothesByKind& clothes);

private:
    bool IsReady();
    void LoadWearedClothingItems(ClothesByKind& clothes);
    void LoadInShopBatchClothingItems(ClothesKind kind, ClothesByKind& clothes, ClothesMove move);
    void CreateClothingItemFromResources(const IClothesItem::Entry& entry, ClothesPieces& pieces, bool isOnlyWorn);
    static void DestroyResourceClothingItem(ClothesPiece piece, ClothesPieces& pieces);

    ClothesManagerBase& m_Wardrobe;
    ClothesKindHolderParentProvider characterBodyPartProvider;
    ResourcesClothingLoader resourcesClothingLoader;
};

}
