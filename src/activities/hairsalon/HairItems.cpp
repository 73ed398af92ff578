/*
 * Manages the haircuts of one customer: which are offered, which one is visible, and which are
 * bought and worn. The list is gathered from his child objects, limited by level and, once a wish
 * is set, narrowed by how well the haircuts meet it. A level message or a new wish reloads the
 * list and then settles on one visible piece per kind. Buying and wearing both act on the piece
 * that is active at the time, and an unbought piece is refused for wearing, so buying has to come
 * first.
 */
#include "activities/hairsalon/HairItems.h"
#include "activities/hairsalon/SalonLevels.h"
#include "engine/core/Describe.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/render/Renderer.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/sound/ShopSounds.h"

ENGINE_DESCRIBE(App::HairDresser::HairDressingClothesItem) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(clothesKind);
    ENGINE_FIELD(price);
    ENGINE_FIELD(material);
    ENGINE_FIELD(level);
    ENGINE_FIELD(hairDefinition);
    ENGINE_FIELD(order);
}
ENGINE_DESCRIBE(App::HairDresser::SkinnedMeshRendererClothesItem) {
    ENGINE_FIELD(clothesKind);
    ENGINE_FIELD(skinnedMeshRenderer);
}
ENGINE_DESCRIBE(App::HairDresser::HairDressingClothesManager) { ENGINE_FIELD(skinnedMeshRendererClothesItems); }

namespace App::HairDresser {

using engine::Payload, engine::Ref;

// Satisfies the interface but raises an error, so code that works on general clothes pieces must
// not ask a haircut for its settings.
IClothesItem::Entry HairDressingClothesItem::Settings() { engine::Raise("A haircut has no catalogue entry"); }

void HairDressingClothesItem::SetActive(bool isActive, const Ref<engine::Renderer>& renderer) {
    // The material is applied when switching on, and when both renderer and material exist.
    // Switching off leaves the renderer as it is, so the outgoing piece cannot overwrite the
    // material of the incoming one.
    if (isActive && renderer && material) renderer->SetMaterial(material);
    Sceneling()->SetActive(isActive);
}

void HairDressingClothesManager::OnInitialize(const Ref<Agent>& agent) {
    ClothesManagerBase::OnInitialize(agent);
    // The level, its settings and the result manager are fetched before LoadClothes, because
    // choosing the available haircuts depends on them.
    levelManager = ServiceLocator::Get<LevelManager>();
    levelSettings = levelManager->LevelSettings();
    resultManager = ServiceLocator::Get<HairCutResultManager>();
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::LoadLevel, this,
                                     &HairDressingClothesManager::OnLoadLevel);
    LoadClothes();
}

// Ends the subscription from OnInitialize, so that no level message is sent to a destroyed
// manager.
void HairDressingClothesManager::OnObjectDestroyed() {
    ServiceLocator::UnsubscribeMessage(MessageID::HairDressing::LoadLevel, this,
                                       &HairDressingClothesManager::OnLoadLevel);
}

void HairDressingClothesManager::OnLoadLevel(const Payload&, const Payload& data) {
    const auto level = data.As<Boxed<LevelSettings>>();
    // A message without level settings clears the stored level, and GetItemsByLevel then applies
    // no level limit.
    levelSettings = level ? std::optional(level->Value) : std::nullopt;
    Refresh();
}

void HairDressingClothesManager::Refresh() {
    // Loading comes first, as CheckClothes goes through the loaded pieces and decides which of
    // them is shown.
    LoadClothes();
    CheckClothes();
}

// The wish and its flag are set before the refresh, because AvailableItems reads both. The flag
// stays set, so a later level message narrows the list by the same wish.
void HairDressingClothesManager::ReloadByRequirement(const CustomerRequirement& wish) {
    requirement = wish;
    isRequirement = true;
    Refresh();
}

HairItems HairDressingClothesManager::GetItemsByLevel() const {
    HairItems items;
    Sceneling()->FindAllInChildren(items, true);
    // At level 3, haircuts of levels up to and including 3 stay.
    if (levelSettings) items.RemoveAll([&](const HairItem& item) { return item->Level() > levelSettings->LevelID(); });
    return items;
}

HairItems HairDressingClothesManager::AvailableItems() const {
    const HairItems items = GetItemsByLevel();
    if (!isRequirement) return items;
    const CustomerRequirementSettings& settings = levelManager->LevelSettings().CustomerRequirementSettings();
    // A small choice is offered whole. With a threshold of 6, five haircuts all stay, while six
    // are narrowed down by rating.
    if (items.Count() < settings.ActivatedItemsCount()) return items;
    HairItems offer = HairItemsByCustomerRequirementProvider::Get(items, settings, *resultManager, requirement);
    // Left out of the list, the hair on his head would stay visible under every haircut that is tried on.
    for (const HairItem& item : items)
        if (item->IsActiveItem()) offer.AddUnique(item);
    return offer;
}

// Narrowing by a wish can pick at random, so two calls with the same wish may return different
// haircuts.
ClothesPieces HairDressingClothesManager::GetClothesItems() {
    ClothesPieces pieces;
    for (const HairItem& item : AvailableItems()) pieces.Add(item);
    return pieces;
}

ClothesPiece HairDressingClothesManager::GetClothesItemComponent(const engine::Sceneling& object) const {
    return object.FindComponent<HairDressingClothesItem>();
}

// No stored state is read: the active piece counts as bought and worn, and the others as neither.
void HairDressingClothesManager::LoadSavedFlags(IClothesItem& piece) {
    piece.SetIsBuyed(piece.IsActiveItem());
    piece.SetIsWeared(piece.IsActiveItem());
}

// Within a kind, the first worn piece is shown and the rest are switched off. With A active and B
// worn, A goes off and B comes on. If none is worn, the first active piece is marked as worn and
// shown instead. Further active or worn pieces are logged as errors but keep their flags.
void HairDressingClothesManager::CheckClothes() {
    for (const auto& [kind, pieces] : clothes) {
        ClothesPiece standard, worn;
        for (const ClothesPiece& piece : pieces) {
            // Both flags are read before the piece is switched on or off below, so the decision
            // rests on the state found at the start.
            if (piece->IsActiveItem()) {
                if (!standard)
                    standard = piece;
                else
                    engine::Log::Error("There's already default clothes item of kind '{0}'.", engine::EnumText(kind));
            }
            if (piece->IsWeared()) {
                if (!worn)
                    worn = piece;
                else
                    engine::Log::Error("There's already weared clothes item of kind '{0}'.", engine::EnumText(kind));
            }
            SetActiveClothesItem(piece, piece == worn);
        }
        // A kind with neither a worn nor an active piece is left with nothing shown.
        if (worn || !standard) continue;
        standard->SetIsWeared(true);
        SetActiveClothesItem(standard, true);
    }
    // Sent after all kinds are settled, so it does not go out while pieces are still being
    // switched.
    SendFocused();
}

// The renderer is looked up by the piece's kind. A kind without one can still be switched, but its
// piece gets no renderer to put a material on.
void HairDressingClothesManager::SetActiveClothesItem(const ClothesPiece& piece, bool isActive) {
    const auto* mesh = skinnedMeshRendererClothesItems.Find(
        [&](const auto& each) { return each.skinnedMeshRenderer && each.clothesKind == piece->ClothesKind(); });
    piece->SetActive(isActive, isActive && mesh ? mesh->skinnedMeshRenderer : nullptr);
}

void HairDressingClothesManager::ExecuteTryBuyCurrentItem(ClothesKind, ClothesPieces& pieces) {
    for (const ClothesPiece& piece : pieces) {
        // Skipping bought pieces keeps a repeated call from charging for the same haircut again.
        if (!piece->IsActiveItem() || piece->IsBuyed()) continue;
        if (shopSounds) shopSounds->PlayBuySound();
        // Marked as bought before the message goes out, so a receiver that looks at the piece
        // already finds it bought. The price travels with the message.
        piece->SetIsBuyed(true);
        ServiceLocator::SendMessage(MessageID::Shop::ItemBought, this, piece->Price());
    }
}

void HairDressingClothesManager::ExecuteTryWearCurrentItem(ClothesKind, ClothesPieces& pieces) {
    ClothesPiece shown, worn;
    for (const ClothesPiece& piece : pieces) {
        if (piece->IsActiveItem()) shown = piece;
        if (piece->IsWeared()) worn = piece;
    }
    // Trying on an unbought piece changes no flags and sends no message.
    if (shown && !shown->IsBuyed()) return;
    // The old mark is cleared before the new one is set, since both may be the same piece. In the
    // opposite order, wearing the current haircut again would leave it unmarked. With no active
    // piece, the old one is taken off and the message is still sent.
    if (worn) worn->SetIsWeared(false);
    if (shown) shown->SetIsWeared(true);
    ServiceLocator::SendMessage(MessageID::Shop::ItemEquiped, this);
}

}
