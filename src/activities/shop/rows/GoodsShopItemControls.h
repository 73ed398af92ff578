#pragma once
#include "activities/shop/rows/BatchableShopItemControlBase.h"

namespace App {

class FieldsManager;

/// Offers a weapon, and once it is owned its ammunition.
class WeaponShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(WeaponShopItemControl)
private:
    void Initialize_Internal() override;
    void SetBuy() override { SetTexts(); }
    void OnPreviewShown() override { SetTexts(); }
    bool IsLockedByTutorial() const override;
    void OnPurchaseProcessCompleted(bool result) override;
    void SetTexts();
    void SetAmmoText();
    void ShowOwned();
    void ShowAmmo(int amount);
    int RoundsLeft() const;

    engine::Ref<engine::Text> m_BottomDescription;
    engine::Ref<WeaponSettingsItem> m_WeaponSettings;
    bool m_IsNew = false; ///< he does not have it yet
};

class BoosterDescriptionControl final : public engine::Component {
    ENGINE_TYPE(BoosterDescriptionControl)
public:
    void Initialize(const std::string& duration, const std::string& description);
    void SetDuration(const std::string& text);
    void SetDescription(const std::string& text);

private:
    engine::Ref<engine::Text> m_TextDuration, m_TextDescription;
};

class BoosterShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(BoosterShopItemControl)
public:
    /// One line for each attribute.
    static std::string GetDescription(const BoosterSettingItem& settings);

private:
    void InitializeImage() override;
    void Initialize_Internal() override;
    void Refresh_Internal() override;
    std::string GetDuration(const BoosterSettingItem& booster) const;

    engine::Ref<BoosterDescriptionControl> m_BoosterDescriptionControl;
};

class ConsumablesShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(ConsumablesShopItemControl)
public:
    /// A remedy that would do nothing is sold out: health while nobody is hurt, armour while it is full. Neither is
    /// sold in a fight, which it would decide.
    bool IsBought() const override;
    bool IsOneBuyItem() const override { return true; }
    int BoughtTextID() const override;
    /// Somebody is after the hero, or has just hit him.
    static bool IsInFight(const GameplayDirector& director);

private:
    bool IsClosedByFight() const;
    void Initialize_Internal() override;

    engine::Ref<engine::Text> m_BottomDescription; ///< what it does; may be missing
};

/// Loads nothing until its list asks.
class ExoskeletonShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(ExoskeletonShopItemControl)
public:
    bool IsOneBuyItem() const override { return true; }

private:
    void Initialize_Internal() override;
    void SetTopDescription() override;
    void Configure(engine::Sceneling& model) override;

    engine::Ref<engine::Text> m_BottomDescription;
};

class LootBoxShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(LootBoxShopItemControl)
private:
    void Initialize_Internal() override;

    engine::Ref<engine::Text> m_BottomDescription; ///< what may be in it
};

/// Seeds, priced for the whole active field.
class FarmingCropShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(FarmingCropShopItemControl)
public:
    engine::Ref<GrownPlantSettingsItem> PlantSettings() const;

private:
    void Initialize_Internal() override;
    void SetPrice() override;
    std::string GetCountText() const override;
    std::optional<int> FieldSize() const;

    engine::Ref<engine::Text> m_BottomDescription;
    engine::Ref<FieldsManager> m_fieldsManager; ///< may be missing
};

class FarmingAnimalShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(FarmingAnimalShopItemControl)
private:
    void Initialize_Internal() override;
    void Refresh_Internal() override;

    engine::Ref<engine::Text> m_BottomDescription;
};

}
