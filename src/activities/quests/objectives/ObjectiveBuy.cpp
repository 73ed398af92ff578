/*
 * Waits for a purchase, or an upgrade, of one weapon or piece of clothing and finishes when the
 * shop's message names the right goods. Activation publishes the wanted id as a ticket and then
 * announces the objective; deactivation withdraws it. `Counts` decides about messages, while the
 * tick covers the tutorial, where clothes already owned are enough. A rewind in a tutorial quest
 * takes the purchases back, so that the step can be played again.
 */
#include "activities/quests/objectives/ObjectiveBuy.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/shop/world/WeaponShopItems.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/ClothesManagerBase.h"
#include "world/clothes/IClothesItem.h"
#include "world/weapons/WeaponsManager.h"

ENGINE_DESCRIBE_ENUM(App::ObjetiveBuyType) { type.values = {{"Weapon", 0}, {"Clothes", 1}}; }
ENGINE_DESCRIBE(App::ObjectiveBuy) {
    ENGINE_FIELD(m_ObjectiveBuyType);
    ENGINE_FIELD(m_ItemID);
    ENGINE_FIELD(m_IsBuyAnyFromCategory);
    ENGINE_FIELD(m_ClothesKind);
    ENGINE_FIELD(m_ClothesID);
}

namespace App {

engine::Name ObjectiveBuy::Message() const { return MessageID::Shop::ItemBought; }

void ObjectiveBuy::OnActivated() {
    // Set anew at each activation, because the tick clears it.
    m_IsRequiredCheckItem = IsClothes() && TutorialServiceManager::IsTutorial(gameplayDirector);
    // Must precede the message below, whose receivers get this objective and can read its ticket.
    m_ItemTicket = IsClothes() ? m_ClothesID : m_ItemID;
    MessageGameplayObjective::OnActivated();
    // The base class listens to one message; upgrades go through the same handler and the same
    // `Counts`.
    ServiceLocator::SubscribeMessage(MessageID::Shop::ItemUpgraded, this, &ObjectiveBuy::OnMessage);
    ServiceLocator::SendMessage(MessageID::Quest::ObjectiveBuyActivated, this);
}

bool ObjectiveBuy::Counts(const engine::Payload& sender, const engine::Payload&) const {
    if (!IsClothes()) {
        const auto goods = sender.As<SpawnableShopItem>();
        return goods && goods->ItemID() == m_ItemID;
    }
    const auto piece = sender.As<IClothesItem>();
    if (!piece) return false;
    // Any piece of the kind is enough here. Otherwise, or when the kind differs, either its shared
    // item id or its own id has to match.
    if (m_IsBuyAnyFromCategory && piece->ClothesKind() == m_ClothesKind) return true;
    const auto settings = piece->Settings();
    return settings && (settings->clothingItemSettingsItemID == m_ClothesID || settings->ID() == m_ClothesID);
}

void ObjectiveBuy::OnUpdate(float) {
    if (!m_IsRequiredCheckItem || !OwnsClothes()) return;
    m_IsRequiredCheckItem = false;
    Finish();
}

bool ObjectiveBuy::OwnsClothes() const {
    const auto& clothing = SettingsManager::CharacterClothingSettingsProvider()->CharacterClothingSettings();
    const std::string& hero = Player()->Settings()->ID();
    // `m_ClothesID` may be a shared id or the id of one item, so both are tried. The save is asked
    // for the id of the item found.
    auto item = clothing->FindSettingsItemBySharedID(hero, m_ClothesID);
    if (!item) item = clothing->FindSettingsItem(hero, m_ClothesID);
    return item && gameplayDirector->Saves()->playerSave.BuyedClothes.Contains(item->ID());
}

void ObjectiveBuy::OnDeactivated(ObjectiveDeactiveType type) {
    // Takes back everything bought, not just this item.
    if (type == ObjectiveDeactiveType::Failed && TutorialServiceManager::IsTutorialQuest(gameplayDirector, questID)) {
        if (IsClothes())
            ClothesManagerBase::RemoveAllBoughtClothes(gameplayDirector);
        else
            gameplayDirector->WeaponsManager()->RemoveAllBoughtWeapons();
    }
    m_ItemTicket.clear();
    MessageGameplayObjective::OnDeactivated(type);
    ServiceLocator::UnsubscribeMessage(MessageID::Shop::ItemUpgraded, this, &ObjectiveBuy::OnMessage);
}

bool ObjectiveBuy::OnValidateObjective() {
    // Clothes skip the base check and need just their id, even when any piece of the kind counts.
    return IsClothes() ? !m_ClothesID.empty() : GameplayObjective::OnValidateObjective() && !m_ItemID.empty();
}

}
