/*
 * Declares the shop rows for weapons, boosters, consumables, exoskeletons, loot boxes, crops and
 * farm animals. All the rows derive from one base and differ in which of its hooks they override,
 * such as those for setting up, pricing, describing and refreshing. Those hooks are mostly
 * private, so other code reaches them through the base's interface rather than on the row type
 * itself. A row keeps its own references only for parts that the base does not cover, such as a
 * second text or a settings item.
 */
#pragma once
#include "activities/shop/rows/BatchableShopItemControlBase.h"

namespace App {

class FieldsManager;

/// Offers a weapon, and once it is owned its ammunition.
class WeaponShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(WeaponShopItemControl)
private:
    void Initialize_Internal() override;
    // Both hooks lead to SetTexts, so the texts are written in one place whichever of the two the
    // base calls.
    void SetBuy() override { SetTexts(); }
    void OnPreviewShown() override { SetTexts(); }
    bool IsLockedByTutorial() const override;
    void SetTexts();
    void SetAmmoText();
    void ShowOwned();
    void ShowAmmo(int amount);

    engine::Ref<engine::Text> m_BottomDescription;
    engine::Ref<WeaponSettingsItem> m_WeaponSettings;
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

    engine::Ref<BoosterDescriptionControl> m_BoosterDescriptionControl;
};

class ConsumablesShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(ConsumablesShopItemControl)
public:
    /// Only armour can be sold out: while it is full.
    bool IsBought() const override;
    // PriceControlHelper::SetImagePrice leaves out the currency icon only when an item is both
    // bought and a one-time buy, so this answer matters together with IsBought.
    bool IsOneBuyItem() const override { return true; }

private:
    void Initialize_Internal() override;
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
};

class LootBoxShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(LootBoxShopItemControl)
private:
    void Initialize_Internal() override;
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
    // An empty result is distinct from a size of zero, so callers must handle it before they
    // multiply.
    std::optional<int> FieldSize() const;

    engine::Ref<engine::Text> m_BottomDescription;
    engine::Ref<FieldsManager> m_fieldsManager; ///< may be missing
};

class FarmingAnimalShopItemControl final : public BatchableShopItemControlBase {
    ENGINE_TYPE(FarmingAnimalShopItemControl)
private:
    void Initialize_Internal() override;
};

}
