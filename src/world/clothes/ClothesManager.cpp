/*
 * Decides which pieces a character shows, for the hero and for everybody else. The hero's wardrobe
 * rebuilds its map from the save, then settles one shown piece per kind, and creates catalogue
 * pieces singly when they are selected. The randomized wardrobe loads its own pieces once and
 * draws afresh on each Refresh, keeping catalogue objects in a separate list. Both switch the
 * pieces in the map through SetActiveClothesItem, whose overrides choose the renderer that takes
 * the material.
 */
#include "world/clothes/ClothesManager.h"
#include "engine/core/Log.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/render/Renderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/ClothesItem.h"

ENGINE_DESCRIBE(App::ClothesItemManager) {
    ENGINE_FIELD(skinRenderer);
    ENGINE_FIELD(extraRnderers);
}
ENGINE_DESCRIBE(App::ClothesManager) { ENGINE_FIELD(armorRenderer); }
ENGINE_DESCRIBE(App::MultiSkinnableMeshRenderClothesManager) {
    ENGINE_FIELD(skinnedMeshRender);
    ENGINE_FIELD(positionSkinnedMeshRender);
}
ENGINE_DESCRIBE(App::RandomizedClothesManager) {
    ENGINE_FIELD(necessaryWearedKinds);
    ENGINE_FIELD(resourcesKinds);
}

namespace App {

using engine::Ref;

ClothesPiece ClothesItemManager::GetClothesItemComponent(const engine::Sceneling& object) const {
    return object.FindComponent<ClothesItem>();
}

ClothesPieces ClothesItemManager::GetClothesItems() {
    engine::List<Ref<ClothesItem>> items;
    Sceneling()->FindAllInChildren(items, true);
    ClothesPieces pieces;
    for (const auto& item : items) pieces.Add(item);
    return pieces;
}

void ClothesItemManager::ExecuteRevertItem(ClothesPieces& pieces) {
    for (const ClothesPiece& piece : pieces) SetActiveClothesItem(piece, piece->IsWeared());
}

void ClothesItemManager::SetActiveClothesItem(const ClothesPiece& piece, bool isActive) {
    if (!piece->Sceneling()) return;
    piece->SetActive(isActive, skinRenderer);
    for (const auto& renderer : extraRnderers) piece->SetActive(isActive, renderer);
}

// --- The hero

void ClothesManager::Refresh() {
    // Catalogue pieces are created again from the save; a leftover one would count as the default of its kind.
    for (auto& [kind, pieces] : clothes) {
        for (const ClothesPiece& piece : pieces) {
            if (!piece->IsFromResources()) continue;
            piece->SetIsWeared(false);
            SetActiveClothesItem(piece, false);
        }
        ResourcesClothingManager::UnloadUnusedClothingFromResources(kind, clothes);
    }
    // Loading clears the map, so catalogue pieces have to be unloaded from it before this point.
    LoadClothes();
    CheckClothes();
}

void ClothesManager::CheckClothes() {
    for (auto& [kind, pieces] : clothes) {
        ClothesPiece standard, worn;
        for (const ClothesPiece& piece : pieces) {
            // Reads the active state before the call below changes it: an authored piece that is
            // already showing is the default of its kind.
            if (piece->IsActiveItem() && !piece->IsFromResources()) {
                if (standard)
                    engine::Log::Error("There's already default clothes item of kind '{0}' - {1}.",
                                       engine::EnumText(kind), piece->Id());
                else
                    standard = piece;
            }
            if (piece->IsWeared()) {
                if (worn)
                    engine::Log::Error("There's already weared clothes item of kind '{0}'.", engine::EnumText(kind));
                else
                    worn = piece;
            }
            // Until a worn piece turns up, `worn` is null and each piece is hidden. With a showing
            // default A and a worn B, A is hidden and B shown.
            SetActiveClothesItem(piece, piece == worn);
        }
        if (worn || !standard) continue;
        // With no worn piece, the loop has hidden the default too, so it is shown again. The flag
        // is set on the piece only, not in the save.
        standard->SetIsWeared(true);
        SetActiveClothesItem(standard, true);
    }
    SendFocused();
}

void ClothesManager::SetActiveClothesItem(const ClothesPiece& piece, bool isActive) {
    if (piece->ClothesKind() != ClothesKind::Armor)
        ClothesItemManager::SetActiveClothesItem(piece, isActive);
    else if (piece->Sceneling())
        piece->SetActive(isActive, armorRenderer);
}

void ClothesManager::LoadClothesFromResources(LoadType type, ClothesKind kind, ClothesMove move) {
    // The hero does not preload a kind for the shop; SelectItem creates the one piece it needs.
    if (type != LoadType::InShop) ClothesManagerBase::LoadClothesFromResources(type, kind, move);
}

ClothesPiece ClothesManager::FindClothesItem(const CharacterClothingItemSettingsItem& entry) {
    if (const ClothesPieces* pieces = clothes.Find(entry.category))
        for (const ClothesPiece& piece : *pieces)
            if (const auto settings = piece->Settings(); settings && settings->ID() == entry.ID()) return piece;
    return {};
}

void ClothesManager::SelectItem(const IClothesItem::Entry& entry) {
    const ClothesPiece shown = GetActiveItem(entry->category);
    ClothesPiece piece = FindClothesItem(*entry);
    if (!piece && !entry->isOnPlayer) piece = m_ResourcesClothingManager.CreateClothesItem(entry);
    // An optional entry without a piece stands for wearing nothing and goes on to hide the shown
    // one; any other entry falls back to the worn piece.
    if (!piece && !entry->isOptional) return RevertItem(entry->category);

    // Hiding comes first, so selecting the piece already shown still leaves it showing.
    if (shown) SetActiveClothesItem(shown, false);
    if (piece) {
        clothes.FindOrAdd(entry->category).AddUnique(piece);
        SetActiveClothesItem(piece, true);
    }
    SendFocused();
}

void MultiSkinnableMeshRenderClothesManager::SetActiveClothesItem(const ClothesPiece& piece, bool isActive) {
    // A kind without a renderer gets null, which toggles the object and leaves materials alone.
    // With two kinds listed and one renderer, index 1 fails the count test.
    const int index = positionSkinnedMeshRender.IndexOf(piece->ClothesKind());
    piece->SetActive(isActive, index >= 0 && index < skinnedMeshRender.Count() ? skinnedMeshRender[index] : nullptr);
}

// --- Everybody else

std::string RandomizedClothesManager::HeroID() const {
    if (const auto hero = gameplayDirector->Player()) return hero->Settings()->ID();
    const auto& heroes = gameplayDirector->GameConfig()->HeroIDs(); // the pools are filled before he spawns
    return heroes.IsEmpty() ? "" : heroes.First();
}

void RandomizedClothesManager::OnInitialize(const Ref<Agent>& agent) {
    ClothesManagerBase::OnInitialize(agent);
    m_characterBodyPartProvider.Initialize(*Sceneling());
    // LoadClothes is empty in this class, so the base initialization fills no pools; they are
    // loaded here, before the first draw.
    LoadClothesFromPlayer();
    Refresh();
}

void RandomizedClothesManager::Refresh() {
    for (const auto& object : std::exchange(m_instancedClothes, {}))
        if (object) object->Destroy();
    for (auto& [kind, pieces] : clothes) {
        const int drawn = engine::Random::Range(0, pieces.Count());
        const bool isShown = necessaryWearedKinds.Contains(kind) || engine::Random::Value() > 0.5f;
        // One piece shows if the kind passes, otherwise none: with three pieces and 1 drawn, only
        // the second.
        for (int index = 0; index < pieces.Count(); ++index)
            SetActiveClothesItem(pieces[index], isShown && index == drawn);
    }
    for (const ClothesKind kind : resourcesKinds) MaybeAddFromCatalogue(kind);
}

void RandomizedClothesManager::MaybeAddFromCatalogue(ClothesKind kind) {
    const auto catalogue = ClothingCatalogue();
    if (!catalogue || engine::Random::Value() > 0.5f) return;
    const auto entries = catalogue->GetCategoryItems(HeroID(), kind);
    if (!entries || entries->IsEmpty()) return;
    const auto object =
        m_characterBodyPartProvider.CreateAndAddClothingItem(*(*entries)[engine::Random::Range(0, entries->Count())]);
    if (!object) return;
    object->SetActive(true);
    // Kept so that the next Refresh can destroy it; these objects never enter `clothes`.
    m_instancedClothes.Add(object);
}

}
