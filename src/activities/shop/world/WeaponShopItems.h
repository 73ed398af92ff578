#pragma once
#include "activities/shop/world/AbstractShopItem.h"
#include "engine/scene/Blueprint.h"
#include "foundation/records/GunType.h"

namespace App {

enum class AttributeType : int32_t;
class ConsumableSettingsItem;
class GunSaveEntity;
class IShopItemPreview;
class PlayerSaveEntity;
class SettingsItem;
class WeaponSettingsItem;
struct ShopPriceSettings;
struct ShopPrices;

/// Shows a weapon's model on its children "Main" and "OffHand".
class ShopWeaponSpawnPoint final : public engine::Component {
    ENGINE_TYPE(ShopWeaponSpawnPoint)
public:
    void Initialize();
    void SpawnAsync();
    /// Also stops a running load.
    void Despawn();
    const std::string& WeaponID() const { return m_WeaponID; }
    const engine::Ref<engine::Sceneling>& Weapon() const { return m_MainWeapon; }

private:
    void Assign(const engine::Ref<engine::Sceneling>& model);

    std::string m_WeaponID; ///< empty where the item brings a model of its own
    engine::Ref<engine::Sceneling> m_MainWeapon, m_OffHandWeapon, m_MainHolder, m_OffHandHolder;
    engine::Ref<IShopItemPreview> m_Preview;
    std::optional<engine::InstanceLoad> m_Load;
};

/// An item whose model is loaded while the goods are on display.
class SpawnableShopItem : public AbstractShopItem {
    ENGINE_TYPE(SpawnableShopItem)
public:
    virtual const std::string& ItemID() const = 0;

protected:
    void OnInitialize() override;
    void OnSpawnItem() override;
    void OnDespawnItem() override;

    PlayerSaveEntity& PlayerSave() const;
    bool IsLockedByTutorial(const engine::Ref<SettingsItem>& settings) const;
    /// What shops in the city ask; 0 where they do not sell it.
    ShopPriceSettings AdjustedPrice(const ShopPrices& prices, AttributeType attribute) const;

private:
    engine::Ref<ShopWeaponSpawnPoint> m_SpawnPoint; ///< may be missing
};

/// A weapon; once it is owned, upgrading buys ammunition.
class GunShopItem final : public SpawnableShopItem {
    ENGINE_TYPE(GunShopItem)
public:
    const std::string& ItemID() const override { return weaponID; }
    bool IsBought() const override;
    bool IsLocked() const override;
    bool IsUpgradable() const override;
    int GetUpgradePrice() const override;
    bool IsGun() const { return App::IsGun(gunType); }

    std::string weaponID;
    int ammo = 10; ///< added by one upgrade
    GunType gunType = GunType::Unknown;
    bool isMeleeWeapon = false;

private:
    void OnInitialize() override;
    bool GetIsQuestItem() const override;
    bool BuyItem() override;
    bool UpgradeItem() override;
    int GetFinalPrice() const override;
    CurrencyType GetCurrency() const override;
    std::string GetItemLabel() const override;
    void OnQuestItemObtained() override;
    void Grant();
    void Equip() const;

    engine::Ref<GunSaveEntity> gunSave;
    engine::Ref<WeaponSettingsItem> settings;
};

/// Armour.
class ConsumableShopItem final : public SpawnableShopItem {
    ENGINE_TYPE(ConsumableShopItem)
public:
    const std::string& ItemID() const override { return m_ConsumableSettingsItemID; }
    bool IsBought() const override;
    bool IsLocked() const override;
    int GetUpgradePrice() const override;

private:
    void OnInitialize() override;
    bool BuyItem() override;
    bool UpgradeItem() override { return false; }
    int GetFinalPrice() const override;
    std::string GetItemLabel() const override;

    std::string m_ConsumableSettingsItemID;
    engine::Ref<ConsumableSettingsItem> m_Settings;
};

/// Ammunition for the sticky-rocket launcher, which is not sold here.
class StickyRocketShopItem final : public SpawnableShopItem {
    ENGINE_TYPE(StickyRocketShopItem)
public:
    const std::string& ItemID() const override { return weaponID; }
    const engine::Ref<WeaponSettingsItem>& Settings() const { return settings; }
    bool IsBought() const override;
    bool IsLocked() const override;
    int GetUpgradePrice() const override;

private:
    void OnInitialize() override;
    bool BuyItem() override { return false; }
    bool UpgradeItem() override;
    std::string GetItemLabel() const override;

    std::string weaponID;
    engine::Ref<GunSaveEntity> save;
    engine::Ref<WeaponSettingsItem> settings;
};

}
