/*
 * Puts the weapon shop's goods on display and sells them against the player's save. A
 * ShopWeaponSpawnPoint loads a weapon's blueprint asynchronously and splits the finished model
 * between a main and an off-hand holder; SpawnableShopItem passes spawning and despawning on to it
 * and supplies the save, tutorial lock and price helpers. The concrete items look up their
 * settings and save records in OnInitialize, so that has to run before prices, labels or purchases
 * are asked for. A purchase checks ownership, then pays through CurrencyManager::TryBuy, and
 * writes to the save after the payment has succeeded.
 */
#include "activities/shop/world/WeaponShopItems.h"

#include "activities/quests/QuestManager.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/IShopItemPreview.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponPart.h"

namespace App {

using engine::Ref;

/// Marks the object that holds a shop's weapon displays.
class ShopWeaponSpawnPointsContainer final : public engine::Component {
    ENGINE_TYPE(ShopWeaponSpawnPointsContainer)
};

namespace {

// The local pose is reset after the parent is set, so the object sits exactly on the holder,
// unrotated and at scale one, whatever pose it was authored with.
void PutOnHolder(engine::Sceneling& object, const Ref<engine::Sceneling>& holder) {
    object.SetActive(true);
    object.SetLayer(Layers::UI, true);
    object.SetParent(holder, false);
    object.SetLocalPose({}, engine::Quaternion::Identity, engine::Vector3::One);
    engine::List<Ref<engine::Renderer>> renderers;
    object.FindAllInChildren(renderers, true);
    for (const Ref<engine::Renderer>& renderer : renderers) renderer->SetProminent(true); // or blades vanish
}

}

// Has to run before SpawnAsync, which loads the model under m_MainHolder. Without an "OffHand"
// child, Assign leaves the second weapon inside the main model.
void ShopWeaponSpawnPoint::Initialize() {
    m_MainHolder = Sceneling()->FindDeep("Main");
    m_OffHandHolder = Sceneling()->FindDeep("OffHand");
}

void ShopWeaponSpawnPoint::SpawnAsync() {
    // An engaged m_Load means that a load is running or done. The settings then stay null and the
    // next line returns, so repeated calls don't create a second model; Despawn makes loading
    // possible again.
    const auto settings = m_Load || m_WeaponID.empty() ? nullptr : SettingsManager::WeaponSettings()->Find(m_WeaponID);
    if (!settings || !settings->m_BlueprintRef.IsSet()) return;
    m_Load = engine::Blueprint::InstantiateAsync(settings->m_BlueprintRef.address, this, m_MainHolder);
    m_Load->Then(this, [this](const Ref<engine::Sceneling>& model) {
        // A load that brings no model leaves the holders empty, and m_Load stays engaged until
        // Despawn.
        if (model) Assign(model);
    });
}

// The off-hand part is taken out of the model's hierarchy first, so the later PutOnHolder for the
// main weapon no longer reaches it.
void ShopWeaponSpawnPoint::Assign(const Ref<engine::Sceneling>& model) {
    m_MainWeapon = model;
    if (const auto offHand = model->FindInChildren<OffHandWeapon>(true); offHand && m_OffHandHolder) {
        m_OffHandWeapon = offHand->Sceneling();
        PutOnHolder(*m_OffHandWeapon, m_OffHandHolder);
    }
    m_Preview = model->FindComponent<IShopItemPreview>();
    if (m_Preview) m_Preview->ActivatePreview();
    PutOnHolder(*model, m_MainHolder);
}

// The off-hand weapon goes back under the main one before the load is released, so the instance is
// whole again at that point; m_MainWeapon is therefore cleared last. Each std::exchange empties
// its member first, which makes a second call do nothing. While a load is still running, the
// release is the only step with something to act on.
void ShopWeaponSpawnPoint::Despawn() {
    if (const auto offHand = std::exchange(m_OffHandWeapon, {})) offHand->SetParent(m_MainWeapon);
    if (const auto preview = std::exchange(m_Preview, {})) preview->DeactivatePreview();
    if (auto load = std::exchange(m_Load, {})) load->Release();
    m_MainWeapon = {};
}

// Overrides call this first, so that the holders are known before the goods are first spawned.
void SpawnableShopItem::OnInitialize() {
    m_SpawnPoint = FindInChildren<ShopWeaponSpawnPoint>(true);
    if (m_SpawnPoint) m_SpawnPoint->Initialize();
}

void SpawnableShopItem::OnSpawnItem() {
    if (m_SpawnPoint) m_SpawnPoint->SpawnAsync();
}

void SpawnableShopItem::OnDespawnItem() {
    if (m_SpawnPoint) m_SpawnPoint->Despawn();
}

// Hands out the director's own save by reference, so changes made through it are made in place.
PlayerSaveEntity& SpawnableShopItem::PlayerSave() const { return gameplayDirector->Saves()->playerSave; }

// Outside a limited game mode nothing is locked, and a quest item stays available even within one.
bool SpawnableShopItem::IsLockedByTutorial(const Ref<SettingsItem>& settings) const {
    return !IsQuestItem() && LimitedGameModeHelper::IsLimitedGameMode(gameplayDirector) &&
           !LimitedGameModeHelper::IsAllowedItemID(gameplayDirector, settings);
}

// Reads the ShopType::Default entry; where there is none, the result is a default
// ShopPriceSettings instead of a null pointer for callers to check.
ShopPriceSettings SpawnableShopItem::AdjustedPrice(const ShopPrices& prices, AttributeType attribute) const {
    const ShopPriceSettings* authored = prices.Item(ShopType::Default);
    return authored ? VendorItem::GetSellPrice(gameplayDirector, *authored, attribute) : ShopPriceSettings();
}

// An authored weaponID takes precedence, and the gun type is the fallback for finding the
// settings.
void GunShopItem::OnInitialize() {
    SpawnableShopItem::OnInitialize();
    const auto weapons = SettingsManager::WeaponSettings();
    if (!weaponID.empty()) settings = weapons->Find(weaponID);
    // Without a gun type there is no save record: gunSave stays empty, IsBought answers false and
    // BuyItem refuses.
    if (gunType == GunType::Unknown) return;
    gunSave = PlayerSave().GetGunSave(gunType);
    if (!settings) settings = weapons->FindWeaponSettingsItemByGunType(gunType);
}

bool GunShopItem::IsBought() const { return gunSave && gunSave->Buyed.Value(); }
bool GunShopItem::IsLocked() const { return IsLockedByTutorial(settings); }
std::string GunShopItem::GetItemLabel() const { return settings ? ShopFeedback::Text(settings->m_NameID) : itemLabel; }

// The item belongs to the quest when the quest manager's item ticket equals this weapon's settings
// ID.
bool GunShopItem::GetIsQuestItem() const {
    const auto quests = gameplayDirector->GetManager<QuestManager>();
    return quests && settings && quests->GetItemTicket() == settings->ID();
}

// The last condition tests a pointer: a weapon with no default ammunition price can't be upgraded.
// Neither can a melee weapon or the current quest item.
bool GunShopItem::IsUpgradable() const {
    return !IsQuestItem() && IsBought() && settings && settings->m_WeaponCategory != WeaponCategory::Melee &&
           settings->m_AmmoSettings.m_Prices.Item(ShopType::Default);
}

int GunShopItem::GetUpgradePrice() const {
    return IsUpgradable() ? AdjustedPrice(settings->m_AmmoSettings.m_Prices, AttributeType::None).quantity : 0;
}

int GunShopItem::GetFinalPrice() const {
    if (settings) return AdjustedPrice(settings->m_Prices, AttributeType::WeaponsCost).quantity;
    // The qualified call fetches the base class's price; an unqualified one would recurse without
    // end.
    return VendorItem::GetSellPrice(gameplayDirector, SpawnableShopItem::GetFinalPrice(), AttributeType::WeaponsCost);
}

// An owned, upgradable weapon shows GameMoney, the currency UpgradeItem takes. Before the purchase
// IsUpgradable is false, so BuyItem gets the currency of the weapon itself.
CurrencyType GunShopItem::GetCurrency() const {
    return !settings || IsUpgradable() ? CurrencyType::GameMoney
                                       : AdjustedPrice(settings->m_Prices, AttributeType::WeaponsCost).currencyType;
}

// Overwrites both ammunition counts with the starting amounts, so it is meant for a weapon not yet
// owned. It needs gunSave and settings to be set.
void GunShopItem::Grant() {
    gunSave->Buyed.SetValue(true);
    gunSave->Ammo.SetValue(settings->m_AmmoSettings.m_ClipSize);
    gunSave->AmmoReserve.SetValue(settings->m_AmmoSettings.m_InitialAmmo);
    gunSave->Save();
}

// Grenades go to the throw controller, guns and melee weapons to the inventory; a record of none
// of these kinds changes nothing.
void GunShopItem::Equip() const {
    const auto player = gameplayDirector->Player();
    if (gunSave->IsGrenade)
        player->GrenadeThrowController()->SetGrenadeType(gunType);
    else if (gunSave->IsGun || gunSave->IsMelee)
        player->Weapons()->EquipWeapon(settings, true);
}

bool GunShopItem::BuyItem() {
    // Checked ahead of the payment, so no money is taken for a weapon that can't be granted.
    if (IsBought() || !gunSave || !settings) return false;
    if (!CurrencyManager::TryBuy(PlayerSave(), GetFinalPrice(), GetCurrency(), settings->ID())) return false;
    Grant();
    // A weapon already in hand is kept; the new one is equipped when there is none.
    if (!gameplayDirector->Player()->Weapons()->CurrentWeapon()) Equip();
    return true;
}

bool GunShopItem::UpgradeItem() {
    // Ownership is tested first, so TryBuy isn't reached for an unowned weapon. The "Ammo." prefix
    // tells this payment from the purchase of the weapon.
    if (!IsBought() ||
        !CurrencyManager::TryBuy(PlayerSave(), GetUpgradePrice(), CurrencyType::GameMoney, "Ammo." + settings->ID()))
        return false;
    gameplayDirector->Player()->WeaponInventory()->SynchronizeGunSave(gunSave, true);
    // The stock is read after the synchronisation above. Guns gain reserve ammunition, other kinds
    // their Ammo count: with the default of 10, a reserve of 30 becomes 40.
    IntSaveProperty& stock = gunSave->IsGun ? gunSave->AmmoReserve : gunSave->Ammo;
    stock.SetValue(stock.Value() + ammo);
    gunSave->Save();
    Equip();
    return true;
}

void GunShopItem::OnQuestItemObtained() {
    // An owned weapon skips Grant, which would set its ammunition back to the starting amounts.
    if (!IsBought()) Grant();
    Equip();
}

void ConsumableShopItem::OnInitialize() {
    SpawnableShopItem::OnInitialize();
    if (!m_ConsumableSettingsItemID.empty())
        m_Settings = SettingsManager::ConsumableSettings()->Find(m_ConsumableSettingsItemID);
}

// Ownership is the armour value itself: 1 or more blocks another purchase, and below 1 the item is
// for sale again.
bool ConsumableShopItem::IsBought() const { return PlayerSave().Armor.Value() >= 1; }
bool ConsumableShopItem::IsLocked() const { return IsLockedByTutorial(m_Settings); }
std::string ConsumableShopItem::GetItemLabel() const {
    return m_Settings ? ShopFeedback::Text(m_Settings->m_TitleID) : itemLabel;
}

int ConsumableShopItem::GetUpgradePrice() const {
    return m_Settings && IsUpgradable() ? AdjustedPrice(m_Settings->m_Prices, AttributeType::None).quantity
                                        : SpawnableShopItem::GetUpgradePrice();
}

int ConsumableShopItem::GetFinalPrice() const {
    if (m_Settings) return AdjustedPrice(m_Settings->m_Prices, AttributeType::WeaponsCost).quantity;
    return VendorItem::GetSellPrice(gameplayDirector, SpawnableShopItem::GetFinalPrice(), AttributeType::WeaponsCost);
}

// Works without settings too, since GetFinalPrice falls back to the item's own price. Ownership is
// tested before the payment, so armour isn't paid for twice.
bool ConsumableShopItem::BuyItem() {
    if (IsBought() || !CurrencyManager::TryBuy(PlayerSave(), GetFinalPrice(), CurrencyType::GameMoney, "Armor"))
        return false;
    PlayerSave().Armor.SetValue(1);
    gameplayDirector->Player()->Health()->HealToMaximum();
    PlayerSave().Armor.Save();
    return true;
}

// The save record is that of the launcher, so IsBought tells whether the player owns the weapon
// this ammunition is for.
void StickyRocketShopItem::OnInitialize() {
    SpawnableShopItem::OnInitialize();
    save = PlayerSave().GetGunSave(GunType::StickyRocket);
    settings = SettingsManager::WeaponSettings()->Find(weaponID);
}

bool StickyRocketShopItem::IsBought() const { return save->Buyed.Value(); }
bool StickyRocketShopItem::IsLocked() const { return IsLockedByTutorial(settings); }
std::string StickyRocketShopItem::GetItemLabel() const {
    return settings ? ShopFeedback::Text(settings->m_NameID) : itemLabel;
}

int StickyRocketShopItem::GetUpgradePrice() const {
    return AdjustedPrice(settings->m_AmmoSettings.m_Prices, AttributeType::WeaponsCost).quantity;
}

// The amount comes from the weapon's settings: with 2 rockets left and an m_ShopAmmo of 3, the
// save holds 5 afterwards. settings must have been found, as the price, the payment's ID and the
// amount are read from it.
bool StickyRocketShopItem::UpgradeItem() {
    if (!IsBought() ||
        !CurrencyManager::TryBuy(PlayerSave(), GetUpgradePrice(), CurrencyType::GameMoney, settings->ID()))
        return false;
    save->Ammo.SetValue(save->Ammo.Value() + settings->m_AmmoSettings.m_ShopAmmo);
    save->Save();
    return true;
}

}

ENGINE_DESCRIBE(App::ShopWeaponSpawnPointsContainer) {}
ENGINE_DESCRIBE(App::ShopWeaponSpawnPoint) { ENGINE_FIELD(m_WeaponID); }
ENGINE_DESCRIBE(App::SpawnableShopItem) {}
// gunSave and settings are not described, because OnInitialize looks them up from weaponID and
// gunType.
ENGINE_DESCRIBE(App::GunShopItem) {
    ENGINE_FIELD(weaponID);
    ENGINE_FIELD(ammo);
    ENGINE_FIELD(gunType);
    ENGINE_FIELD(isMeleeWeapon);
}
ENGINE_DESCRIBE(App::ConsumableShopItem) { ENGINE_FIELD(m_ConsumableSettingsItemID); }
ENGINE_DESCRIBE(App::StickyRocketShopItem) { ENGINE_FIELD(weaponID); }
