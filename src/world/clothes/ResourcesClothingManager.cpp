/*
 * Creates catalogue clothes on a character and releases them while the player browses. A load
 * brings in either the hero's worn entries or, in the shop, a batch around the browsed entry;
 * there, unwanted pieces go first and missing ones are created afterwards. For each new piece the
 * holder provider instantiates the template, and the wardrobe supplies the component and the
 * bought and worn state. The lists of pieces belong to the caller and are changed in place. Both
 * ways in check the catalogue and holders first, because the steps behind them use the catalogue
 * unchecked.
 */
#include "world/clothes/ResourcesClothingManager.h"

#include "engine/core/Describe.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "world/clothes/ClothesManagerBase.h"

ENGINE_DESCRIBE(App::ClothingHolderParent) { ENGINE_FIELD(clothesKinds); }

namespace App {

using engine::Ref;

engine::Held<CharacterClothingSettings> ClothingCatalogue() {
    return SettingsManager::CharacterClothingSettingsProvider()->CharacterClothingSettings();
}

ClothesPieces* ClothesByKind::Find(ClothesKind kind) {
    for (auto& [listed, pieces] : m_Lists)
        if (listed == kind) return &pieces;
    return nullptr;
}

ClothesPieces& ClothesByKind::FindOrAdd(ClothesKind kind) {
    ClothesPieces* found = Find(kind);
    return found ? *found : m_Lists.emplace_back(kind, ClothesPieces()).second;
}

// --- Holders

void ClothesKindHolderParentProvider::Initialize(const engine::Sceneling& character) {
    holders.Clear();
    character.FindAllInChildren(holders, true);
    // Set even if no holder was found, so an empty result is remembered and the search isn't
    // repeated at each load.
    m_IsInitialized = true;
}

Ref<ClothingHolderParent>
ClothesKindHolderParentProvider::FindHolder(const CharacterClothingItemSettingsItem& entry) const {
    // The first holder that lists the category wins; a second one for the same kind gets nothing.
    const auto found =
        holders.Find([&](const auto& holder) { return holder->ClothesTypes().Contains(entry.category); });
    return found ? *found : nullptr;
}

Ref<engine::Sceneling>
ClothesKindHolderParentProvider::GetOrCreateClothingHolderParent(ClothesKind kind, const ClothingHolderParent& holder) {
    const std::string name = engine::EnumText(kind) + "_ClothingHolderParent";
    // A holder that already bears the name is used directly. Otherwise pieces of one kind share a
    // child of that name, created at the first need.
    if (holder.Sceneling()->Name() == name) return holder.Sceneling();
    const auto child = holder.Sceneling()->FindChild(name);
    return child ? child : engine::Sceneling::Create(name, holder.Sceneling());
}

Ref<engine::Sceneling>
ClothesKindHolderParentProvider::CreateAndAddClothingItem(const CharacterClothingItemSettingsItem& entry) const {
    const auto holder = FindHolder(entry);
    const auto& link = entry.BlueprintReference();
    // The order matters: the address is looked up only when the link is set, and the template is
    // loaded only when it exists. The caller skips an entry that ends here.
    if (!holder || entry.isOptional || !link.IsSet() || !engine::Assets::Exists(link.address)) return {};
    const auto blueprint = engine::Assets::Load<engine::Blueprint>(link.address);
    if (!blueprint) return {};

    const auto instance = blueprint->Instantiate(GetOrCreateClothingHolderParent(entry.category, *holder));
    const TransformSetting& place = entry.transformSetting;
    instance->SetLocalPose(place.position, engine::Quaternion::Euler(place.rotation), place.scale);
    instance->SetLayer(holder->Sceneling()->Layer(), true);
    engine::List<Ref<engine::SkinnedRenderer>> skins;
    instance->FindAllInChildren(skins, true);
    // The root is the holder itself, not the object of the kind under it, because the bones hang
    // below the holder.
    for (const auto& skin : skins) skin->SetRootBone(holder->Sceneling());
    return instance;
}

// --- Batches

void ResourcesClothingLoader::Initialize(Entries available, ClothesKind kind, int batchSizeInOneDirection) {
    m_BatchSizeInOneDirection = batchSizeInOneDirection;
    m_AvailableItems = std::move(available);
    m_IsRequiredUnload = kind != m_CurrentSelectedClothesKind;
    // Going from kind A to kind B stores A as previous and B as current. A further call with B
    // clears the flag, so A isn't unloaded again.
    if (m_IsRequiredUnload) m_PreviousClothesKind = std::exchange(m_CurrentSelectedClothesKind, kind);
}

ResourcesClothingLoader::Entries ResourcesClothingLoader::Load(std::string_view selectedID, ClothesMove move,
                                                               const engine::List<ClothesOrderedItem>& ordered) const {
    Entries batch;
    const int count = ordered.Count();
    if (count == 0) return batch;
    const auto selected = std::ranges::find(ordered, selectedID, &ClothesOrderedItem::ID);
    // An id that isn't listed counts as position 0 before the move is added. The sum may be -1 or
    // equal the count; it is wrapped only when an entry is fetched.
    const int current = (selected == ordered.end() ? 0 : int(selected - ordered.begin())) + int(move);
    const auto add = [&](int index) {
        // The remainder of a negative number is negative in C++, hence the added count. With 5
        // entries, a left move from position 0 gives -1; a batch size of 1 then takes positions 3,
        // 4 and 0.
        const ClothesOrderedItem& item = ordered[(index % count + count) % count];
        const auto entry = m_AvailableItems.Find([&](const auto& available) { return available->ID() == item.ID(); });
        // In a short list several steps wrap to the same entry, which is added once. Ordered items
        // that don't come from the catalogue still use up a step, so the batch can be smaller than
        // its range.
        if (entry && item.IsFromResource()) batch.AddUnique(*entry);
    };
    for (int step = 1; step <= m_BatchSizeInOneDirection; ++step) add(current - step);
    for (int step = 0; step <= m_BatchSizeInOneDirection; ++step) add(current + step);
    return batch;
}

ClothesPieces ResourcesClothingLoader::GetClothesItemsToDestroy(const Entries& batch, const ClothesPieces& pieces) {
    // A separate list lets the caller remove pieces from the wardrobe's list while it walks this
    // one.
    ClothesPieces unwanted;
    for (const auto& piece : pieces)
        if (piece->IsFromResources() && !piece->IsWeared() &&
            !batch.Find([&](const auto& entry) { return entry->ID() == piece->Id(); }))
            unwanted.Add(piece);
    return unwanted;
}

// --- Pieces

bool ResourcesClothingManager::IsReady() {
    if (!ClothingCatalogue()) return false;
    // The holders are searched only once a catalogue exists, and then a single time for this
    // wardrobe.
    if (!characterBodyPartProvider.IsInitialized()) characterBodyPartProvider.Initialize(*m_Wardrobe.Sceneling());
    return characterBodyPartProvider.HasClothingHolders();
}

void ResourcesClothingManager::LoadClothingItemsFromResources(LoadType type, ClothesByKind& clothes, ClothesKind kind,
                                                              ClothesMove move) {
    if (!IsReady()) return;
    if (type == LoadType::InShop)
        LoadInShopBatchClothingItems(kind, clothes, move);
    else
        LoadWearedClothingItems(clothes);
}

void ResourcesClothingManager::LoadWearedClothingItems(ClothesByKind& clothes) {
    const auto hero = ClothingCatalogue()->GetCharacterData(m_Wardrobe.HeroID());
    if (!hero) return;
    // The list is looked up by the entry's own category and before the worn check, so a kind with
    // an enabled entry gets a list even if none of its pieces is worn.
    for (auto& category : hero->m_Items)
        for (auto& entry : category.m_Items)
            if (!entry.IsDisabled()) CreateClothingItemFromResources(&entry, clothes.FindOrAdd(entry.category), true);
}

void ResourcesClothingManager::LoadInShopBatchClothingItems(ClothesKind kind, ClothesByKind& clothes,
                                                            ClothesMove move) {
    const auto available = ClothingCatalogue()->GetCategoryItems(m_Wardrobe.HeroID(), kind);
    if (!available) return;
    ClothesPieces& pieces = clothes.FindOrAdd(kind);
    ResourcesClothingLoader& loader = resourcesClothingLoader;
    loader.Initialize(*available, kind,
                      m_Wardrobe.GameplayDirector()->GameConfig()->ClothesConfigSettings().BatchSizeInDirection());
    // This comes before the return for an empty kind, so that switching to such a kind still
    // releases the pieces of the previous one.
    if (loader.IsRequiredUnloadUnusedClothing())
        UnloadUnusedClothingFromResources(loader.PreviousClothesKind(), clothes);
    if (available->IsEmpty()) return;

    // From the empty position of an optional kind a move to the right reaches the first entry, not the second.
    const ClothesPiece selected = m_Wardrobe.GetActiveItem(kind);
    if (!selected && move == ClothesMove::Right) move = ClothesMove::None;
    const auto batch = loader.Load(selected ? selected->Id() : "", move, m_Wardrobe.GetOrderedItems(kind));
    // Pieces that stay in the batch survive this step, and the next one skips them by id, so a
    // move by one entry creates only what is new.
    for (const auto& piece : loader.GetClothesItemsToDestroy(batch, pieces)) DestroyResourceClothingItem(piece, pieces);
    for (const auto& entry : batch) CreateClothingItemFromResources(entry, pieces, false);
}

ClothesPiece ResourcesClothingManager::CreateClothesItem(const IClothesItem::Entry& entry) {
    // The list is temporary, so the duplicate check finds nothing and each call creates a new
    // piece. Entering it in a wardrobe's list is left to the caller.
    ClothesPieces created;
    if (IsReady()) CreateClothingItemFromResources(entry, created, false);
    return created.IsEmpty() ? ClothesPiece() : created.First();
}

void ResourcesClothingManager::CreateClothingItemFromResources(const IClothesItem::Entry& entry, ClothesPieces& pieces,
                                                               bool isOnlyWorn) {
    const std::string& id = entry->ID();
    const auto standard = ClothingCatalogue()->GetDefaultBuyed(entry->category, m_Wardrobe.HeroID());
    const bool isDefault = standard && standard->ID() == id;
    // The default entry counts as worn without being in the saved list, until it is recorded as
    // taken off.
    const bool isWorn = m_Wardrobe.IsWearedClothes(id) || (isDefault && !m_Wardrobe.IsRemovedDefaultWearedClothes(id));
    // Tested before anything is instantiated, so a piece already in the list costs no second
    // object.
    if ((isOnlyWorn && !isWorn) || pieces.Find([&](const auto& piece) { return piece->Id() == id; })) return;

    const auto instance = characterBodyPartProvider.CreateAndAddClothingItem(*entry);
    if (!instance) return;
    const ClothesPiece piece = m_Wardrobe.GetClothesItemComponent(*instance);
    // An object without a clothes component would stay on the character with no list to release it
    // from.
    if (!piece) return instance->Destroy();
    piece->Initialize(entry, m_Wardrobe.GameplayDirector());
    // The default entry counts as bought whatever the wardrobe's record of purchases says.
    piece->SetIsBuyed(isDefault || m_Wardrobe.IsBuyedClothes(entry->price, id));
    piece->SetIsWeared(isWorn);
    piece->SetIsFromResorces(true);
    piece->SetPrice(entry->price);
    if (!piece->IsBuyed() && !isWorn) instance->SetActive(false);
    pieces.Add(piece);
}

void ResourcesClothingManager::DestroyResourceClothingItem(ClothesPiece piece, ClothesPieces& pieces) {
    // The piece is taken by value because a caller may pass a reference into this very list, which
    // the removal would invalidate.
    pieces.Remove(piece);
    const auto object = piece->Sceneling();
    if (!object) return;
    object->SetActive(false);
    object->SetParent({}); // a reload in this frame must not find it
    object->Destroy();
}

void ResourcesClothingManager::UnloadUnusedClothingFromResources(ClothesKind kind, ClothesByKind& clothes) {
    ClothesPieces* pieces = clothes.Find(kind);
    // Walking from the end keeps the remaining indexes right while pieces are removed. A kind
    // without a list starts at -1 and skips the loop.
    for (int index = pieces ? pieces->Count() - 1 : -1; index >= 0; --index)
        if (const auto& piece = (*pieces)[index];
            piece->IsFromResources() && !piece->IsWeared() && !piece->IsActiveItem())
            DestroyResourceClothingItem(piece, *pieces);
}

}
