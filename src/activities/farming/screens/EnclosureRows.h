/*
 * Declares the three kinds of row that the pen's menu builds from blueprints. Each one holds a
 * shared pointer to the save entity it shows, plus the settings found for it, and is driven from
 * outside through InitRow and then RefreshUI. The two list rows take their stripe colour from
 * StripedRow and announce clicks by event, while the production rows just display.
 */
#pragma once
#include "activities/farming/screens/FarmScreen.h"
#include "engine/core/Event.h"

namespace App {

class AnimalGoodsSettingsItem;
class AnimalProductSaveEntity;
class AnimalSaveEntity;
class BreedAnimalSettingsItem;
class EnclosureInventoryItemSaveEntity;
struct AnimalGoodsPresetData;
// The fixed underlying type makes the enum complete here, so CurrentEmotion can return it by value
// without the full definition.
enum class AnimalEmotion : int32_t;

/// An animal in the list of its pen.
class AnimalListItemControl final : public engine::Component, public StripedRow {
    ENGINE_TYPE(AnimalListItemControl)
public:
    void InitRow(bool isAlternate, const std::shared_ptr<AnimalSaveEntity>& animal);
    void RefreshUI();
    void SetSelected(bool isSelected);

    const std::string& AnimalDisplayName() const;
    std::string AnimalLevel() const;
    std::string AnimalHunger() const;
    std::string NextLevelIn() const;
    std::string Consumption() const;
    int SellPriceAmount() const;
    std::string SellPriceText() const;
    const engine::Held<engine::Sprite>& AnimalImage() const;
    AnimalEmotion CurrentEmotion() const;

    // Raised on a click. The row does not highlight itself; the listener calls SetSelected on the
    // rows.
    engine::Event<const engine::Ref<AnimalListItemControl>&> OnSelected;
    std::shared_ptr<AnimalSaveEntity> animalSave;
    engine::Ref<BreedAnimalSettingsItem> animalSettings;
    engine::Ref<engine::Button> thisButton;

private:
    engine::Ref<engine::Text> animalName, levelText, hungerText;
    engine::Ref<engine::Image> smallIcon;
    // Only the first is a described field; InitRow derives the second from the row's stripe.
    engine::Color selectedColor, deselectedColor;
    // Ids of text templates into which FarmText inserts the level and the hunger.
    int levelTextID = 19325, hungerTextID = 19320;
};

// Production shows a rate computed from the preset, while the other three each pick one counter of
// the animal's product record.
enum class ProductionDataType : int32_t { Production, ProducedSinceLogin, ProducedDuringInactivity, ProducedTotally };

/// One figure of what the selected animal yields.
class ProductionItemControl final : public engine::Component {
    ENGINE_TYPE(ProductionItemControl)
public:
    void InitRow(const std::shared_ptr<AnimalSaveEntity>& animal, const AnimalGoodsPresetData& preset,
                 ProductionDataType type);
    void RefreshUI();

private:
    /// 0 for an animal that has no record of these goods.
    float ProducedAmount() const;

    engine::Ref<engine::Text> nameText, valueText;
    engine::Ref<engine::Image> smallIcon;
    engine::Ref<AnimalGoodsSettingsItem> goodsSettings;
    const AnimalGoodsPresetData* presetData = nullptr; ///< in the breed's settings
    std::shared_ptr<AnimalSaveEntity> saveEntity;
    std::shared_ptr<AnimalProductSaveEntity> productSaveEntity; ///< may be missing
    // Set by InitRow and decides both the source of the number and which unit text follows it.
    ProductionDataType dataType = ProductionDataType::Production;
};

/// A pen's stock of one kind of goods.
class Row_InventoryItemControl final : public engine::Component, public StripedRow {
    ENGINE_TYPE(Row_InventoryItemControl)
public:
    void InitRow(bool isAlternate, const std::shared_ptr<EnclosureInventoryItemSaveEntity>& item);
    void RefreshUI();
    float Value() const; ///< game money for the whole stock

    // Raised by the sell button; the payout and the emptying of the stock are left to the
    // listener.
    engine::Event<const engine::Ref<Row_InventoryItemControl>&> OnSell;
    std::shared_ptr<EnclosureInventoryItemSaveEntity> inventoryItemSave;
    engine::Ref<engine::Button> sellButton;

private:
    engine::Ref<engine::Text> name, quantity, value;
    engine::Ref<engine::Image> icon;
    engine::Ref<AnimalGoodsSettingsItem> goodsSettingsItem;
};

}
