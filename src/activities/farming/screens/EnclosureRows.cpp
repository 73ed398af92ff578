/*
 * Fills and formats the rows of a pen's menu: its animals, the figures of what one animal yields,
 * and the stocked goods. InitRow ties a new row to its save entity, looks up the matching settings
 * and, in the two kinds with a button, hooks up the click. RefreshUI then writes texts and sprites
 * from save and settings, and can be repeated whenever the save changes. InitRow has to come
 * first, because RefreshUI dereferences what it stores. The rows change no save data themselves;
 * they report clicks through events.
 */
#include "activities/farming/screens/EnclosureRows.h"
#include "activities/farming/AnimalSaveEntity.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/core/Describe.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"

// These are the fields that InitRow does not assign; the save entity, the settings, the button and
// the deselected colour are left out because it fills them in.
ENGINE_DESCRIBE(App::AnimalListItemControl) {
    ENGINE_FIELD(animalName);
    ENGINE_FIELD(levelText);
    ENGINE_FIELD(hungerText);
    ENGINE_FIELD(smallIcon);
    ENGINE_FIELD(rowdefColor1);
    ENGINE_FIELD(rowdefColor2);
    ENGINE_FIELD(selectedColor);
    ENGINE_FIELD(levelTextID);
    ENGINE_FIELD(hungerTextID);
}
ENGINE_DESCRIBE(App::ProductionItemControl) {
    ENGINE_FIELD(nameText);
    ENGINE_FIELD(valueText);
    ENGINE_FIELD(smallIcon);
}
ENGINE_DESCRIBE(App::Row_InventoryItemControl) {
    ENGINE_FIELD(name);
    ENGINE_FIELD(quantity);
    ENGINE_FIELD(value);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(sellButton);
    ENGINE_FIELD(rowdefColor1);
    ENGINE_FIELD(rowdefColor2);
}

namespace App {

// The amount gets at least two digits before the point and two after it, so 3.5 with the unit "kg"
// reads "03.50 kg".
static std::string GoodsAmountText(float amount, std::string_view unit) {
    return engine::Format("{0:00.00} {1}", amount, unit);
}

void AnimalListItemControl::InitRow(bool isAlternate, const std::shared_ptr<AnimalSaveEntity>& animal) {
    animalSave = animal;
    animalSettings = SettingsManager::FarmingAnimalsSettings()->Find(animal->AnimalSettingsID);
    // Kept so that SetSelected can give the row its own stripe colour back once another row is
    // chosen.
    deselectedColor = RowColor(isAlternate);
    thisButton = FindComponent<engine::Button>();
    // The row passes itself to the listeners, which lets one handler serve the whole list. Every
    // call adds a further click handler, so a row is meant to be initialised once.
    thisButton->Clicked().Add(this, [this] { OnSelected.Raise(this); });
}

void AnimalListItemControl::RefreshUI() {
    animalName->SetText(AnimalDisplayName());
    levelText->SetText(FarmText(levelTextID, AnimalLevel()));
    hungerText->SetText(FarmText(hungerTextID, AnimalHunger()));
    smallIcon->SetSprite(animalSettings->SmallIcon());
}

void AnimalListItemControl::SetSelected(bool isSelected) {
    FindComponent<engine::Image>()->SetColor(isSelected ? selectedColor : deselectedColor);
}

const std::string& AnimalListItemControl::AnimalDisplayName() const {
    return animalSettings->GetVariantName(animalSave->blueprintVariationId);
}

std::string AnimalListItemControl::AnimalLevel() const { return std::to_string(animalSave->level); }

// The stored value is a fraction, and the cast cuts the decimals instead of rounding: 0.559 reads
// 55%.
std::string AnimalListItemControl::AnimalHunger() const {
    return engine::FormatFixed("{0}%", int(animalSave->hungerPercentage * 100));
}

std::string AnimalListItemControl::NextLevelIn() const {
    return animalSave->ReachedMaxLevel(*animalSettings)
               ? "-"
               : FarmTime::Countdown(animalSave->GetSecondsToNextLevel(*animalSettings));
}

std::string AnimalListItemControl::Consumption() const {
    return engine::Format("{0:0.00}", animalSettings->FoodConsumptionAdditionByLevel());
}

// The detail panel, the sale question and the payout all take their price from here, so they agree
// as long as level and offset stay the same.
int AnimalListItemControl::SellPriceAmount() const {
    return animalSettings->GetSellPrice(animalSave->blueprintVariationId, animalSave->level,
                                        animalSave->randomValueOffset);
}

std::string AnimalListItemControl::SellPriceText() const {
    return GetFormatWithSymbol(CurrencyType::GameMoney, SellPriceAmount());
}

const engine::Held<engine::Sprite>& AnimalListItemControl::AnimalImage() const {
    return animalSettings->GetVariantIcon(animalSave->blueprintVariationId);
}

AnimalEmotion AnimalListItemControl::CurrentEmotion() const { return animalSave->currentEmotion; }

void ProductionItemControl::InitRow(const std::shared_ptr<AnimalSaveEntity>& animal,
                                    const AnimalGoodsPresetData& preset, ProductionDataType type) {
    saveEntity = animal;
    // Keeps only the address, so the preset must outlive the row; a temporary must not be passed.
    presetData = &preset;
    dataType = type;
    goodsSettings = SettingsManager::FarmingAnimalsGoodsSettings()->Find(preset.GoodsID());
    // Find yields a pointer that is null when the animal has no record of these goods. The member
    // then stays empty, and ProducedAmount answers 0.
    if (const auto* product =
            animal->animalProducts.Find([&](const auto& each) { return each->GoodsID == preset.GoodsID(); }))
        productSaveEntity = *product;
}

void ProductionItemControl::RefreshUI() {
    nameText->SetText(Feedback::Text(goodsSettings->TitleID()));
    smallIcon->SetSprite(goodsSettings->Icon());
    if (dataType == ProductionDataType::Production) {
        // The rate is worked out from the breed's preset with the animal's level and offset, so it
        // needs no production record.
        const int rate = presetData->GetIncrementedValue(saveEntity->level, saveEntity->randomValueOffset);
        valueText->SetText(GoodsAmountText(float(rate), Feedback::Text(goodsSettings->UnitsID())));
    } else {
        valueText->SetText(GoodsAmountText(ProducedAmount(), Feedback::Text(goodsSettings->UnitsTotalID())));
    }
}

float ProductionItemControl::ProducedAmount() const {
    if (!productSaveEntity) return 0;
    // Whatever is neither of the two named types reads the inactivity counter. Production does not
    // get here, since RefreshUI handles it in its other branch.
    const float amount = dataType == ProductionDataType::ProducedSinceLogin ? productSaveEntity->CumulatedIngame
                         : dataType == ProductionDataType::ProducedTotally  ? productSaveEntity->CumulatedLifetimeTotal
                                                                            : productSaveEntity->CumulatedInactivity;
    return std::max(amount, 0.0f); // -1 until the first update
}

void Row_InventoryItemControl::InitRow(bool isAlternate,
                                       const std::shared_ptr<EnclosureInventoryItemSaveEntity>& item) {
    inventoryItemSave = item;
    goodsSettingsItem = SettingsManager::FarmingAnimalsGoodsSettings()->Find(item->GoodsID);
    FindComponent<engine::Image>()->SetColor(RowColor(isAlternate));
    sellButton->Clicked().Add(this, [this] { OnSell.Raise(this); });
}

void Row_InventoryItemControl::RefreshUI() {
    name->SetText(Feedback::Text(goodsSettingsItem->TitleID()));
    quantity->SetText(GoodsAmountText(inventoryItemSave->Quantity, Feedback::Text(goodsSettingsItem->UnitsTotalID())));
    value->SetText(engine::Format("{0:00.00} ₡", Value()));
    icon->SetSprite(goodsSettingsItem->Icon());
}

// Computed from the current quantity on each call and not cached, so the figure follows a sale at
// the next refresh.
float Row_InventoryItemControl::Value() const {
    return goodsSettingsItem->GetTotalSellPrice(inventoryItemSave->Quantity);
}

}
