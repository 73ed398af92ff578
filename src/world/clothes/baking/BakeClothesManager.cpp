/*
 * Dresses a character who is assembled from item assets. The controller holds a description of the
 * chosen items and builds him from it; it must have been created before the first build, because
 * that is when it loads the items and makes the builder. The wardrobe keeps shown and worn flags
 * on the items, copies the choice into the description and rebuilds. Flags and description record
 * the same state, so a change to one must be matched in the other.
 */
#include "world/clothes/baking/BakeClothesManager.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "foundation/app/IListExt.h"

ENGINE_DESCRIBE(App::WrestlerCustomizationController) {
    ENGINE_FIELD(animator);
    ENGINE_FIELD(skeleton);
    ENGINE_FIELD(assetsPath);
}
ENGINE_DESCRIBE(App::BakeClothesManager) {
    ENGINE_FIELD(customizationController);
    ENGINE_FIELD(defaultClothesItems);
}
ENGINE_DESCRIBE(App::DefaultClothesProvider) {
    ENGINE_FIELD(emptyClothes);
    ENGINE_FIELD(pants);
    ENGINE_FIELD(hair);
    ENGINE_FIELD(shirt);
}

namespace App {

void WrestlerCustomizationController::OnObjectCreated() {
    if (!animator) animator = FindInParents<engine::Animator>(true);
    _assetsManager.ReLoadCustomItems(assetsPath);
    _builderWrestler.emplace(skeleton, _assetsManager);
    CurrentInfo.BodyType = BodyTypes::Normal;
    CurrentInfo.StatureType = StatureType::Normal;
}

void WrestlerCustomizationController::Build() {
    _builderWrestler->Build(CurrentInfo);
    // Rebinding has to follow the build, so that the animator works with the newly built
    // character.
    if (animator) animator->Rebind();
}

void BakeClothesManager::OnInitialize(const engine::Ref<Agent>& agent) {
    ClothesManagerBase::OnInitialize(agent);
    Refresh();
}

void BakeClothesManager::Refresh() {
    LoadClothes();
    PreparePlayerClothes();
    Rebuild();
}

ClothesPieces BakeClothesManager::GetClothesItems() {
    ClothesPieces pieces;
    for (const auto& item : customizationController->Catalogue().GetCustomItems()) pieces.Add(item.Get());
    return pieces;
}

void BakeClothesManager::CheckClothes() {
    const auto wear = [](const AssetsManager::Item& item) {
        item->SetIsWeared(true);
        item->SetActive(true, {});
    };
    const CustomInfo& info = customizationController->CurrentInfo;
    for (const CustomInfo::DataItem& chosen : info.ListItems()) wear(chosen.CustomItem);
    // The head is kept outside the item list and needs its own step.
    if (info.Head()) wear(info.Head());
}

void BakeClothesManager::SetSelectedClothes(const ClothesPiece& piece) {
    CommonBaseItem& item = *piece.Cast<CommonBaseItem>();
    CustomInfo& info = customizationController->CurrentInfo;
    if (item.GetCustomType() == CustomizationItemTypes::Head)
        info.SetHead(&item);
    else
        info.SetItemId(item.GetCustomType(), item.Id());
}

void BakeClothesManager::PreparePlayerClothes() {
    auto kinds = GetAvaialbleClothesKinds();
    // Writing one item can displace another or change a category, so a fixed order of kinds makes
    // the result independent of the order of the lists.
    std::ranges::sort(kinds);
    for (const ClothesKind kind : kinds) {
        const ClothesPieces& pieces = *clothes.Find(kind);
        ClothesPiece worn;
        for (const ClothesPiece& piece : pieces) {
            piece->SetActive(false, {});
            // Written first as the fallback for an empty place; a worn item of the same type
            // replaces it below.
            if (piece.Cast<CommonBaseItem>()->GetIsOptional()) SetSelectedClothes(piece);
            if (!worn && piece->IsWeared()) worn = piece;
        }
        // A default is considered only while no worn piece was found, and the first one of the
        // kind wins.
        for (const auto& standard : defaultClothesItems)
            if (!worn && standard->ClothesKind() == kind) worn = standard.Get();
        if (!worn) continue;
        SetSelectedClothes(worn);
        worn->SetIsWeared(true);
        worn->SetActive(true, {});
    }
}

void BakeClothesManager::Rebuild() {
    customizationController->Build();
    SendFocused();
}

void BakeClothesManager::ExecuteMove(ClothesKind kind, ClothesPieces& pieces, ClothesMove move) {
    if (pieces.IsEmpty() || pieces.First().Cast<CommonBaseItem>()->GetCustomType() == CustomizationItemTypes::None)
        return;
    // By the flag alone: tattoos and optional items have no model.
    const auto shown = pieces.Find([](const ClothesPiece& piece) { return piece->IsActiveItem(); });
    const ClothesPiece current = shown ? *shown : ClothesPiece();
    // A kind that can't be left empty passes over its optional items.
    const auto isSkipped = [&](const ClothesPiece& piece) {
        return !IsOptionableClothesKind(kind) && piece.Cast<CommonBaseItem>()->GetIsOptional();
    };
    const ClothesPiece next = move == ClothesMove::Right ? MoveNextInLoop(pieces, current, isSkipped)
                                                         : MovePreviousInLoop(pieces, current, isSkipped);
    if (!next) return;
    // Hiding comes before showing, so a loop that returns to the same piece leaves it shown.
    if (current) current->SetActive(false, {});
    next->SetActive(true, {});
    SetSelectedClothes(next);
    Rebuild();
}

void BakeClothesManager::ExecuteRevertItem(ClothesPieces& pieces) {
    bool hasChanged = false;
    for (const ClothesPiece& piece : pieces) {
        const bool wasTriedOn = piece->IsActiveItem() && !piece->IsWeared();
        if (wasTriedOn)
            customizationController->CurrentInfo.RemoveItemsType(piece.Cast<CommonBaseItem>()->GetCustomType());
        // A worn piece alone is enough for a rebuild; only a kind with nothing worn or tried on
        // skips it.
        hasChanged |= wasTriedOn || piece->IsWeared();
        piece->SetActive(piece->IsWeared(), {});
    }
    // This needs a second pass: removal works by type, so a worn item written during the first
    // pass could be erased by a tried-on one later in the list.
    for (const ClothesPiece& piece : pieces)
        if (piece->IsWeared()) SetSelectedClothes(piece);
    if (hasChanged) Rebuild();
}

}
