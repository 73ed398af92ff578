/*
 * Runs a wardrobe on two layers that must agree: the flags on the pieces in `clothes` and the id
 * lists in the player save. Initialization binds the save, subscribes to the messages that ask for
 * a reload, then fills the map and lets the subclass settle what is shown. Browsing changes which
 * piece is active; buying and wearing then act on the active piece, update its flags and the save,
 * and announce the result by message. These operations look the kind up first and pass its pieces
 * to virtual Execute steps, which subclasses can replace.
 */
#include "world/clothes/ClothesManagerBase.h"

#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/sound/ShopSounds.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::ClothesManagerBase) { ENGINE_FIELD(optionableClothesKinds); }

namespace App {

using engine::Payload, engine::Ref;

bool ClothesManagerBase::GetIsQuestItem(const IClothesItem::Entry& settings, const Ref<IRunningQuest>& quests) {
    // Without a quest manager or an entry the ticket is empty, which ends the test below before it
    // reads the entry.
    const std::string ticket = quests && settings ? quests->GetItemTicket() : "";
    return !ticket.empty() && (ticket == settings->clothingItemSettingsItemID || ticket == settings->ID());
}

int ClothesManagerBase::GetFinalClothesPrice(const ClothesPiece& piece, const Ref<App::GameplayDirector>& director) {
    // A quest item is free whatever its price, and skips the adjustments for the player and the
    // platform.
    return piece->IsQuestItem() ? 0 : GetFinalClothesPrice(piece->Price(), director);
}

int ClothesManagerBase::GetFinalClothesPrice(int price, const Ref<App::GameplayDirector>& director) {
    // The player's attribute adjusts the price first, and the game money multiplier then applies
    // to that result.
    return WithGameMoneyMultiply(director->GameConfig()->PlatformRestrictionSettings(),
                                 AgentExtensions::PriceFor(director->Player(), price, AttributeType::ClothesCost));
}

void ClothesManagerBase::RemoveBoughtClothes(const Ref<App::GameplayDirector>& director, const std::string& clothesID) {
    const auto catalogue = ClothingCatalogue();
    if (!catalogue) return;
    const auto hero = director->Player();
    auto entry = catalogue->FindSettingsItemBySharedID(hero->Settings()->ID(), clothesID);
    if (!entry) entry = catalogue->FindSettingsItem(hero->Settings()->ID(), clothesID);
    if (!entry) return;

    const auto worn = hero->ClothesManager() ? hero->ClothesManager()->GetWearedItem(entry->category) : ClothesPiece();
    // Only the worn piece of the entry's kind matters; if something else is worn, just the save
    // lists change.
    const bool isWorn = worn && worn->Id() == entry->ID();
    if (isWorn) {
        worn->SetIsBuyed(false);
        worn->SetIsWeared(false);
        worn->Sceneling()->SetActive(false);
    }
    PlayerSaveEntity& save = director->Saves()->playerSave;
    save.BuyedClothes.Remove(entry->ID());
    save.WearedClothes.Remove(entry->ID());

    // A suit is a material, which stays on the body until another replaces it.
    const auto standard = isWorn ? catalogue->GetDefaultBuyed(entry->category, hero->Settings()->ID()) : nullptr;
    if (!standard) return;
    // Refresh reads the flags back from the save, so the lists are edited before it.
    save.RemovedDefaultWearedClothes.Remove(standard->ID());
    hero->ClothesManager()->Refresh();
}

void ClothesManagerBase::RemoveAllBoughtClothes(const Ref<App::GameplayDirector>& director) {
    // A copy, because each removal edits the saved collection.
    const engine::List<std::string> bought = director->Saves()->playerSave.BuyedClothes.Collection();
    for (const std::string& id : bought) RemoveBoughtClothes(director, id);
}

// --- Loading

void ClothesManagerBase::OnInitialize(const Ref<Agent>& agent) {
    // Has to be set before loading, which reads the flags of each piece through it.
    playerSave = &gameplayDirector->Saves()->playerSave;
    shopSounds = ServiceLocator::Get<ShopSounds>(false);
    ServiceLocator::SubscribeMessage(MessageID::Cloud::DataLoaded, this, [this](const Payload&, const Payload& data) {
        // A payload without a true value leaves the wardrobe as it is.
        if (data.ValueOr(false)) Refresh();
    });
    if (agent.Is<PlayerAgent>())
        ServiceLocator::SubscribeMessage(MessageID::Player::RefreshClothes, this,
                                         [this](const Payload&, const Payload&) { Refresh(); });
    LoadClothes();
    CheckClothes();
}

void ClothesManagerBase::LoadClothes() {
    // Starting from an empty map keeps a reload from adding the same pieces twice.
    clothes.Clear();
    LoadClothesFromPlayer();
    LoadClothesFromResources(LoadType::Weared, ClothesKind::Unsorted, ClothesMove::None);
}

void ClothesManagerBase::LoadClothesFromPlayer() {
    for (const ClothesPiece& piece : GetClothesItems()) {
        LoadSavedFlags(*piece);
        clothes.FindOrAdd(piece->ClothesKind()).Add(piece);
    }
}

void ClothesManagerBase::LoadSavedFlags(IClothesItem& piece) {
    piece.SetIsBuyed(IsBuyedClothes(piece.Price(), piece.Id()));
    piece.SetIsWeared(IsWearedClothes(piece.Id()));
}

void ClothesManagerBase::LoadClothesFromResources(LoadType type, ClothesKind kind, ClothesMove move) {
    m_ResourcesClothingManager.LoadClothingItemsFromResources(type, clothes, kind, move);
}

// --- Queries

std::string ClothesManagerBase::HeroID() const { return owner.Is<PlayerAgent>() ? owner->Settings()->ID() : ""; }
bool ClothesManagerBase::IsBuyedClothes(int price, const std::string& id) const {
    // A free piece counts as bought without an entry in the save: price 0 passes, price 50 needs
    // its id there.
    return price == 0 || playerSave->BuyedClothes.Contains(id);
}
bool ClothesManagerBase::IsWearedClothes(const std::string& id) const { return playerSave->WearedClothes.Contains(id); }
bool ClothesManagerBase::IsRemovedDefaultWearedClothes(const std::string& id) const {
    return playerSave->RemovedDefaultWearedClothes.Contains(id);
}

// GetActiveItem and GetWearedItem share this by passing their test as a member pointer. The first
// match in load order wins; pieces whose object is gone are skipped.
ClothesPiece ClothesManagerBase::GetItemByExpression(ClothesKind kind, Condition condition) {
    if (const ClothesPieces* pieces = clothes.Find(kind))
        for (const ClothesPiece& piece : *pieces)
            if (piece && piece->Sceneling() && (*piece.*condition)()) return piece;
    return {};
}

const engine::List<ClothesOrderedItem>& ClothesManagerBase::GetOrderedItems(ClothesKind kind) {
    if (!m_ClothesOrderingProvider) m_ClothesOrderingProvider.emplace(gameplayDirector, owner);
    const ClothesPieces* pieces = clothes.Find(kind);
    m_ClothesOrderingProvider->Initialize(kind, pieces ? *pieces : ClothesPieces());
    return m_ClothesOrderingProvider->GetOrderedItems();
}

engine::List<ClothesKind> ClothesManagerBase::GetAvaialbleClothesKinds() {
    engine::List<ClothesKind> kinds;
    for (const auto& [kind, pieces] : clothes) kinds.Add(kind);
    return kinds;
}

// --- Shopping

void ClothesManagerBase::StartShopping(ClothesKind kind) {
    LoadClothesFromResources(LoadType::InShop, kind, ClothesMove::None);
    (void)engine::Assets::FreeUnused();
}

void ClothesManagerBase::EndShopping() {
    for (const auto& [kind, pieces] : clothes)
        ResourcesClothingManager::UnloadUnusedClothingFromResources(kind, clothes);
    (void)engine::Assets::FreeUnused();
}

void ClothesManagerBase::SendFocused() { ServiceLocator::SendMessage(MessageID::Shop::ItemFocused, this); }

void ClothesManagerBase::Move(ClothesKind kind, ClothesMove move) {
    ClothesPieces* pieces = clothes.Find(kind);
    if (!pieces) return;
    if (shopSounds) shopSounds->PlayClickSound();
    ExecuteMove(kind, *pieces, move);
}

void ClothesManagerBase::RevertItem(ClothesKind kind) {
    if (ClothesPieces* pieces = clothes.Find(kind)) ExecuteRevertItem(*pieces);
}

void ClothesManagerBase::TryBuyCurrentItem(ClothesKind kind) {
    if (ClothesPieces* pieces = clothes.Find(kind)) ExecuteTryBuyCurrentItem(kind, *pieces);
}

void ClothesManagerBase::TryWearCurrentItem(ClothesKind kind) {
    if (ClothesPieces* pieces = clothes.Find(kind)) ExecuteTryWearCurrentItem(kind, *pieces);
}

void ClothesManagerBase::ExecuteMove(ClothesKind kind, ClothesPieces& pieces, ClothesMove move) {
    // A copy, since the filter below must not change the provider's own list.
    auto ordered = GetOrderedItems(kind);
    // The catalogue's entry for wearing nothing has no piece to stop at; the empty position stands for it.
    ordered.RemoveAll([&](const ClothesOrderedItem& item) {
        const auto entry = item.IsFromResource() ? ClothingCatalogue()->FindSettingsItem(HeroID(), item.ID()) : nullptr;
        return entry && entry->isOptional;
    });
    const int count = ordered.Count();
    if (count == 0) return;
    const ClothesPiece active = GetActiveItem(kind);
    const ClothesOrderedItem* current = ClothesOrderingProvider::FindClothesOrderedItemByClothesItem(active, ordered);
    // With nothing to step from, Right starts at the first entry and any other move at the last.
    // Otherwise the result may lie one outside the list: right from index 3 of 4 gives 4, left
    // from 0 gives -1.
    const int next = current ? int(current - &ordered.First()) + int(move) : move == ClothesMove::Right ? 0 : count - 1;
    // Only a step from a found entry can leave the range; starting with nothing shown never lands
    // here.
    if (IsOptionableClothesKind(kind) && (next < 0 || next == count)) { // between the last entry and the first
        SetActiveClothesItem(active, false);
        return SendFocused();
    }

    // Adding the count before the modulo wraps both ends: with 4 entries, -1 becomes 3 and 4
    // becomes 0.
    const ClothesOrderedItem target = ordered[(next + count) % count];
    // A catalogue piece may not exist yet, so it is loaded before the search in `pieces`.
    if (target.IsFromResource()) LoadClothesFromResources(LoadType::InShop, kind, move);
    const auto found = pieces.Find([&](const ClothesPiece& piece) { return piece->Id() == target.ID(); });
    // Returning before anything is hidden keeps the current piece on when the target has no piece.
    if (!found) return;
    if (active) SetActiveClothesItem(active, false);
    SetActiveClothesItem(*found, true);
    SendFocused();
}

void ClothesManagerBase::ExecuteTryWearCurrentItem(ClothesKind kind, ClothesPieces& pieces) {
    ClothesPiece active, worn;
    for (const ClothesPiece& piece : pieces) {
        if (piece->IsActiveItem()) active = piece;
        if (piece->IsWeared()) worn = piece;
    }
    // An unbought piece on show ends the attempt with nothing changed, and no message is sent.
    if (active && !active->IsBuyed()) return;
    // The old piece comes off before the new one goes on; if both are the same, it ends up worn
    // again.
    if (worn) {
        worn->SetIsWeared(false);
        playerSave->WearedClothes.Remove(worn->Id());
    }
    if (active) {
        active->SetIsWeared(true);
        playerSave->WearedClothes.Add(active->Id());
    }
    const auto catalogue = ClothingCatalogue();
    const auto standard = catalogue ? catalogue->GetDefaultBuyed(kind, HeroID()) : nullptr;
    // Each choice marks the default of its kind as removed, even if nothing is worn.
    // RemoveBoughtClothes clears the mark when the default has to come back.
    if (standard && !IsRemovedDefaultWearedClothes(standard->ID())) {
        playerSave->RemovedDefaultWearedClothes.Add(standard->ID());
        playerSave->RemovedDefaultWearedClothes.Save();
    }
    playerSave->WearedClothes.Save();
    ServiceLocator::SendMessage(MessageID::Shop::ItemEquiped, this);
}

void ClothesManagerBase::ExecuteTryBuyCurrentItem(ClothesKind, ClothesPieces& pieces) {
    for (const ClothesPiece& piece : ClothesPieces(pieces)) { // a purchase may finish a quest that closes the shop
        if (!piece || !piece->IsActiveItem()) continue;
        const int price = GetFinalClothesPrice(piece, gameplayDirector);
        // The bought test comes first, so TryBuy is not reached for a piece that is already owned.
        if (piece->IsBuyed() || !CurrencyManager::TryBuy(*playerSave, price, CurrencyType::GameMoney, piece->Id())) {
            if (CurrentContext) CurrentContext->IsRequiredUseLastClothesKind = true;
            ServiceLocator::SendMessage(MessageID::Shop::InsufficientFunds, this);
            if (shopSounds) shopSounds->PlayNoMoneySound();
            return;
        }
        if (shopSounds) shopSounds->PlayBuySound();
        // Flag and saved list change together, so a reload gives the same answer.
        piece->SetIsBuyed(true);
        playerSave->BuyedClothes.Add(piece->Id());
        playerSave->BuyedClothes.Save();
        AddAchievementProggress(*piece);
        // Sent last, when the purchase is already recorded, because listeners may react by closing
        // the shop.
        ServiceLocator::SendMessage(MessageID::Shop::ItemBought, piece.As<engine::Object>(), price);
    }
}

void ClothesManagerBase::AddAchievementProggress(const IClothesItem& piece) {
    using enum ClothesKind;
    // Kinds outside these three send nothing; each matching purchase adds 1 to one achievement.
    for (const auto& [kind, achievement] : {std::pair{Mask, "buyMasks"}, {Hat, "buyHats"}, {Glasses, "buyGlasses"}})
        if (piece.ClothesKind() == kind)
            ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, std::string(achievement), 1);
}

}
