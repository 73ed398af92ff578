/*
 * Gives the player an item of whatever kind by passing it to the first service that accepts it.
 * OnInitialize builds the list of services, and CollectServices::Collect walks it in order; the
 * chosen service casts the item to its own type and runs its Collect_Internal. There the gain goes
 * to the player save entity that the services share, to the owned items manager or to the
 * character in the world, and a text may be sent through ShowText. The order of the list matters,
 * since one item can fit several services.
 */
#include "activities/loot/CollectServices.h"
#include "activities/shop/OwnedItemsManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/CollectTexts.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/records/GunType.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::CollectServices) {}

namespace App {

using engine::Ref;

void ICollectService::ShowText(std::string_view text) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                LocalizationManager::Instance().GetColoredText(text, engine::Color{0, 1, 0}));
}

// --- The services

void CurrencyCollectService::Collect(const RewardBaseData& reward, bool isShowCollectMessage) {
    // The money is added whatever the flag says. The flag concerns only the message, which is sent
    // for GameDepositMoney alone; another currency gets none here.
    CurrencyManager::Add(*m_PlayerSaveEntity, reward.money, reward.currencyType);
    if (isShowCollectMessage && reward.currencyType == CurrencyType::GameDepositMoney)
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, GetPlusFormat(reward.currencyType, reward.money));
}

// A first copy unlocks the gun with its starting ammo, and a further copy turns into ammo. The
// changes gather in the gun's entry and are written by the one Save at the end, so an early return
// after the first change would leave them unsaved.
void WeaponCollectService::Collect_Internal(const Ref<ICollectableWeapon>& item, bool, bool isShowCollectMessage) {
    const Ref<WeaponSettingsItem> settings = item->Settings();
    const AmmoSettings& ammo = settings->m_AmmoSettings;
    const GunType type = settings->m_GunType;
    const Ref<GunSaveEntity> gun = m_PlayerSaveEntity->GetGunSave(type);
    if (!gun) return; // bare hands have no entry
    // Saving the entry overwrites the gun in hand, so the entry must know what has been fired.
    if (const auto player = m_Director->Player(); player && player->IsSpawned() && player->WeaponInventory())
        player->WeaponInventory()->SynchronizeGunSave(gun, false);
    const bool isThrown = IsGrenade(type) || IsBomb(type);
    std::string text = LocalizationManager::GetLocalizedText(settings->m_NameID);
    // Either flag means that the gun is already owned, so an event gun collected again gives ammo
    // and is not unlocked twice.
    if (!gun->Buyed.Value() && !gun->IsFromGameEvent.Value()) {
        (settings->m_IsEventItem ? gun->IsFromGameEvent : gun->Buyed).SetValue(true);
        // Set and not added: counts that the entry held before the gun was owned are replaced.
        gun->Ammo.SetValue(ammo.m_ClipSize);
        gun->AmmoReserve.SetValue(ammo.m_InitialAmmo);
        if (isThrown) text = CollectTexts::GetCollectGrenadeTypeText(ammo.m_ClipSize, text);
    } else if (ammo.m_ShopAmmo != 0 || !IsMelee(type)) {
        // m_ShopAmmo wins if it is not 0. Otherwise a thrown weapon gives one clip, and another
        // gun its whole initial ammo. A melee weapon without shop ammo does not get here, so it
        // gains nothing and is announced by its name alone.
        const int amount = ammo.m_ShopAmmo != 0 ? ammo.m_ShopAmmo
                           : isThrown           ? ammo.m_ClipSize
                                                : settings->GetTotalInitialAmmo();
        // Thrown weapons are counted in Ammo itself, while others add to the reserve: 60 rounds on
        // a reserve of 30 make 90, and the loaded clip is left alone.
        IntSaveProperty& store = isThrown ? gun->Ammo : gun->AmmoReserve;
        store.SetValue(store.Value() + amount);
        text = isThrown ? CollectTexts::GetCollectGrenadeTypeText(amount, text)
                        : CollectTexts::GetCollectAmmoText(amount, text);
    }
    // In the game scene the player's thrower switches to the grenade just collected. Bombs are
    // left out, although they count as thrown above.
    if (IsGrenade(type) && SceneHelper::GetActiveSceneType() == SceneType::Game)
        if (const auto player = m_Director->Player())
            if (const auto thrower = player->FindComponent<GrenadeThrowController>()) thrower->SetGrenadeType(type);
    if (isShowCollectMessage) ShowText(text);
    gun->Save();
}

/// Nothing for a vehicle that the catalogue does not have.
static std::optional<std::string> VehicleName(const std::string& id) {
    // A missing entry costs only the message: the callers add the ID all the same.
    const auto settings = SettingsManager::VehicleSettings()->GetSettings(id);
    return settings ? std::optional(settings->Name()) : std::nullopt;
}

// An ID that is already there is neither added nor saved again, so collecting the same one twice
// writes it once.
static void AddAndSave(HashSetStringSaveCollectionProperty& ids, const std::string& id) {
    if (ids.Contains(id)) return;
    ids.Add(id);
    ids.Save();
}

// The name is shown before AddAndSave looks for a duplicate, so an airplane that is already owned
// is announced as well.
void AirplaneCollectService::Collect_Internal(const Ref<ICollectableAirplane>& item, bool, bool isShowCollectMessage) {
    if (isShowCollectMessage)
        if (const auto name = VehicleName(item->VehicleID())) ShowText(*name);
    AddAndSave(m_PlayerSaveEntity->BuyedAirplanes, item->VehicleID());
}

// Neither flag has an effect: a ship is added without a message.
void ShipCollectService::Collect_Internal(const Ref<ICollectableShip>& item, bool, bool) {
    AddAndSave(m_PlayerSaveEntity->BuyedShips, item->VehicleID());
}

void LootBoxCollectService::Collect_Internal(const Ref<ICollectableLootBox>& item, bool, bool) {
    // Only the ID and the rarity are taken over, into a new save record, so the collected item
    // itself is not stored.
    LootSystemManager::Add(std::make_shared<LootBoxSaveData>(item->LootBoxID(), item->Rarity()), *m_PlayerSaveEntity,
                           true);
}

void ConsumableItemCollectService::Collect_Internal(const Ref<ICollectableConsumableItem>& item, bool,
                                                    bool isShowCollectMessage) {
    const auto player = m_Director->Player();
    const auto health = player ? player->FindComponent<Health>() : nullptr;
    // Null when the item is not a ConsumableSettingsItem. Healing works without it, armour loses
    // only its message, and experience needs it for the amount.
    const auto settings = item.As<ConsumableSettingsItem>();
    switch (item->ConsumableItemType()) {
    case ConsumableItemType::Health:
        // Healing acts on the character in the world, so without a player the item does nothing
        // and no MedkitUsed goes out.
        if (!player) return;
        health->Heal(HEAL_BOX_HEAL_AMOUNT);
        if (isShowCollectMessage)
            ShowText(engine::Format("+ {0:N0} {1}", HEAL_BOX_HEAL_AMOUNT, CollectTexts::GetNoun(4003)));
        ServiceLocator::SendMessage(MessageID::Player::MedkitUsed, this, HEAL_BOX_HEAL_AMOUNT);
        return;
    case ConsumableItemType::Armor:
        // Armour is kept in the save, so it counts even when no player is present; if there is one
        // with Health, that is filled up too.
        m_PlayerSaveEntity->Armor.SetValue(1);
        if (health) health->HealToMaximum();
        m_PlayerSaveEntity->Armor.Save();
        if (isShowCollectMessage && settings) ShowText("+ " + CollectTexts::GetNoun(settings->m_TitleID));
        return;
    case ConsumableItemType::Experience:
        if (!settings) return;
        if (isShowCollectMessage)
            ShowText(engine::Format("+ {0:N0} {1}", settings->m_Amount, CollectTexts::GetNoun(settings->m_TitleID)));
        // With no player in the world the gain goes through the static AddExperience, so it is not
        // lost.
        if (const auto player = m_Director->Player())
            player->ExperienceManager()->AddCustomExperience(settings->m_Amount);
        else
            ExperienceManager::AddExperience(m_Director, this, settings->m_Amount);
    }
}

void BoosterCollectService::Collect_Internal(const Ref<ICollectableBooster>& item, bool, bool isShowCollectMessage) {
    // What is collected is the catalogue's entry for the ID. The item itself serves only for the
    // text, and only if it is a BoosterSettingItem.
    m_Boosters.Collect(SettingsManager::BoosterSettings()->Find(item->BoosterID()));
    const auto settings = item.As<BoosterSettingItem>();
    if (isShowCollectMessage && settings) ShowText(LocalizationManager::GetLocalizedText(settings->nameID));
}

// The item is not read, because its type alone says enough: each call adds one more card, with no
// check for duplicates.
void CreditCardCollectService::Collect_Internal(const Ref<ICollectableCreditCard>&, bool, bool) {
    m_OwnedItemsManager->CreditCardItemsManager.Add(std::make_shared<CreditCardSaveDataItem>());
    m_OwnedItemsManager->CreditCardItemsManager.Save();
}

void IAPShopCurrencyCollectService::Collect_Internal(const Ref<ICollectableShopCurrency>& item, bool, bool) {
    // Adds through the same manager as CurrencyCollectService, but sends no text of its own.
    CurrencyManager::Add(*m_PlayerSaveEntity, item->Amount().quantity, item->Amount().currencyType);
}

void VehicleCollectService::Collect_Internal(const Ref<ICollectableVehicleID>& item, bool isSaveEntity,
                                             bool isShowCollectMessage) {
    // Added before the reload message below, so that a listener reloading the garage can already
    // find the vehicle.
    m_OwnedItemsManager->VehicleItemsManager.AddSharedVehicleID(item->VehicleID());
    if (isShowCollectMessage)
        if (const auto name = VehicleName(item->VehicleID())) ShowText(*name);
    // isSaveEntity decides only on this message; the vehicle is added either way.
    if (isSaveEntity) ServiceLocator::SendMessage(MessageID::Garage::ReloadStoredVehicles, this);
}

void ExoskeletonCollectService::Collect_Internal(const Ref<ICollectableExoskeletonID>& item, bool, bool) {
    m_OwnedItemsManager->ExoskeletonItemsManager.AddID(item->ExoskeletonID());
}

void LuckyGameCollectService::Collect_Internal(const Ref<ICollectableLuckyGameTicket>& item, bool,
                                               bool isShowCollectMessage) {
    // The ID and the title come from the settings item, so a ticket has to be a
    // LuckyGameShopSettingsItem to be collected here.
    const auto game = item.Cast<LuckyGameShopSettingsItem>();
    m_OwnedItemsManager->LuckyGameSaveItemsManager.AddID(game->ID());
    if (isShowCollectMessage) ShowText(LocalizationManager::Instance().GetTextWithReplacedNewLine(game->m_TitleID));
}

// --- The manager

void CollectServices::OnInitialize() {
    // The save entity and the manager are set before the list is built, because the services
    // receive them in their constructors. A service keeps the reference it was given, so replacing
    // the save entity later means calling SetPlayerSaveEntity on the services too.
    m_PlayerSaveEntity = &m_GameplayDirector->Saves()->playerSave;
    m_OwnedItemsManager = m_GameplayDirector->GetManager<App::OwnedItemsManager>();
    // Airplanes and ships are vehicles too: their own services come first.
    m_CollectServices = {std::make_shared<CurrencyCollectService>(m_PlayerSaveEntity),
                         std::make_shared<WeaponCollectService>(m_GameplayDirector, m_PlayerSaveEntity),
                         std::make_shared<AirplaneCollectService>(m_PlayerSaveEntity),
                         std::make_shared<ShipCollectService>(m_PlayerSaveEntity),
                         std::make_shared<LootBoxCollectService>(m_PlayerSaveEntity),
                         std::make_shared<ConsumableItemCollectService>(m_GameplayDirector, m_PlayerSaveEntity),
                         std::make_shared<BoosterCollectService>(m_PlayerSaveEntity),
                         std::make_shared<CreditCardCollectService>(m_PlayerSaveEntity, m_OwnedItemsManager),
                         std::make_shared<IAPShopCurrencyCollectService>(m_PlayerSaveEntity),
                         std::make_shared<VehicleCollectService>(m_PlayerSaveEntity, m_OwnedItemsManager),
                         std::make_shared<ExoskeletonCollectService>(m_PlayerSaveEntity, m_OwnedItemsManager),
                         std::make_shared<LuckyGameCollectService>(m_PlayerSaveEntity, m_OwnedItemsManager)};
}

// True means that a service took the item, not that the player gained something: a health item
// with no player present also returns true. False means that no service accepts its type.
bool CollectServices::Collect(const Ref<ICollectableItem>& collectItem, bool isSaveEntity, bool isShowCollectMessage) {
    for (const auto& service : m_CollectServices) {
        if (!service->CanCollect(collectItem)) continue;
        service->Collect(collectItem, isSaveEntity, isShowCollectMessage);
        // Stops at the first match, so that an item fitting two services is not given twice.
        return true;
    }
    return false;
}

}
