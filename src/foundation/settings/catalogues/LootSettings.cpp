#include "foundation/settings/catalogues/LootSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/settings/SettingsManager.h"

ENGINE_DESCRIBE_ENUM(App::RarityType) { type.values = {{"Common", 0}, {"Rare", 1}, {"Epic", 2}, {"Legendary", 3}}; }
ENGINE_DESCRIBE_ENUM(App::LootItemType) { type.values = {{"Item", 0}, {"Nothing", 1}, {"Table", 2}}; }
ENGINE_DESCRIBE_ENUM(App::BoxByUse) { type.values = {{"None", 0}, {"Shop", 1}, {"Test", 2}, {"Christmas", 3}}; }
ENGINE_DESCRIBE_ENUM(App::LootCategory) {
    type.values = {{"Undefined", 0, 12812},
                   {"Weapon", 1, 12801},
                   {"Money", 2, 12802},
                   {"Airplane", 3, 12803},
                   {"Car", 4, 12804},
                   {"Skateboard", 5, 12805},
                   {"Nothing", 6, 12806},
                   {"Tank", 7, 12807},
                   {"Motorbike", 8, 12808},
                   {"BlackJackMoney", 9, 12504},
                   {"RouletteMoney", 10, 12503},
                   {"Armor", 11, 12811},
                   {"CasinoMoney", 12, 12813},
                   {"Mech", 13, 12814},
                   {"SuitsSlotMoney", 14, 12508},
                   {"HorsesRaceMoney", 15, 12507},
                   {"Booster", 16, 12816},
                   {"UndefinedLootTable", 17},
                   {"Transformer", 18, 12816},
                   {"Horse", 19, 12816},
                   {"Glider", 20, 12816}};
}
ENGINE_DESCRIBE(App::LootItemSettingsItem) {
    ENGINE_FIELD(titleID);
    ENGINE_FIELD(descriptionID);
    ENGINE_FIELD(category);
    ENGINE_FIELD(itemType);
    ENGINE_FIELD(lootTableID);
    ENGINE_FIELD(rarity);
    ENGINE_FIELD(amount);
    ENGINE_FIELD(min);
    ENGINE_FIELD(max);
    ENGINE_FIELD(hasRange);
    ENGINE_FIELD(settingsID);
    ENGINE_FIELD(blueprintReference);
    ENGINE_FIELD(scale);
}
ENGINE_DESCRIBE(App::LootTableItem) {
    ENGINE_FIELD(lootItemID);
    ENGINE_FIELD(probability);
    ENGINE_FIELD(isAlways);
    ENGINE_FIELD(isUnique);
}
ENGINE_DESCRIBE(App::GameTitleAlternativeTable) {
    ENGINE_FIELD(gameTitles);
    ENGINE_FIELD(gameTitleAlternativeTableID);
}
ENGINE_DESCRIBE(App::LootTableSettingsItem) {
    ENGINE_FIELD(rareType);
    ENGINE_FIELD(lootTableItems);
    ENGINE_FIELD(gameTitleAlternativeTables);
}
ENGINE_DESCRIBE(App::LootBoxSettingsItem) {
    ENGINE_FIELD(lootTableID);
    ENGINE_FIELD(rarity);
    ENGINE_FIELD(lootCount);
    ENGINE_FIELD(titleID);
    ENGINE_FIELD(resourcePath);
    ENGINE_FIELD(blueprintRef);
    ENGINE_FIELD(boxByUse);
    ENGINE_FIELD(m_ShopImage);
    ENGINE_FIELD(m_Prices);
    ENGINE_FIELD(m_TransformSetting);
    ENGINE_FIELD(m_PreviewSettings);
    ENGINE_FIELD(m_AssetReferenceSprite);
}
ENGINE_DESCRIBE(App::LootItemsSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::LootTablesSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::LootBoxSettingsAsset) { DescribeItems(type); }

namespace App {

std::optional<CurrencyType> LootCategoryExt::ToCurrency(LootCategory category) {
    switch (category) {
    case LootCategory::Money: return CurrencyType::GameMoney;
    case LootCategory::BlackJackMoney: return CurrencyType::BlackJackMoney;
    case LootCategory::RouletteMoney: return CurrencyType::RouletteMoney;
    case LootCategory::SuitsSlotMoney: return CurrencyType::SuitsSlotMoney;
    case LootCategory::HorsesRaceMoney: return CurrencyType::HorseRaceMoney;
    // `CasinoMoney` ends here along with the vehicles and weapons, so `IsCurrency()` is false for
    // it.
    default: return {};
    }
}

const std::string& LootItemSettingsItem::Title() const {
    // An empty string means not looked up yet, so an empty result is asked for again on the next
    // call. `SetTitleID()` doesn't clear the text: call it before the first `Title()`. A clone
    // copies the cached text too.
    if (title.empty()) title = LocalizationManager::GetLocalizedText(titleID);
    return title;
}

const std::string& LootItemSettingsItem::Description() const {
    if (description.empty()) description = LocalizationManager::GetLocalizedText(descriptionID);
    return description;
}

// Only a hit is kept. While the catalogue is absent or lacks the ID, each call tries again, so
// asking early does no lasting harm.
engine::Ref<LootItemSettingsItem> LootTableItem::LootItemSettingsItem() const {
    if (!lootItemSettingsItem)
        if (const auto catalogue = SettingsManager::LootItemsSettings())
            lootItemSettingsItem = catalogue->Find(lootItemID);
    return lootItemSettingsItem;
}

// The row's ID must be in the catalogue, since the item is read straight away. The two probability
// bounds aren't authored and stay 0 until a draw has set them.
std::string LootTableItem::ToText() const {
    const auto item = LootItemSettingsItem();
    return engine::FormatFixed("ID: {0}; RareType: {1}; Category: {2}; ItemType: {3}; Probability: {4} - {5};",
                               item->ID(), engine::EnumText(item->Rarity()), engine::EnumText(item->Category()),
                               engine::EnumText(item->ItemType()), FromProbability, ToProbability);
}

// Takes a single step, unlike `GetRows()`. If A is replaced by B and B by C for this title, A
// gives the ID of B here, while `GetRows()` gives the rows of C.
const std::string& LootTableSettingsItem::GetLootTableID(GameTitle gameTitle) const {
    return AlternativeTableProvider::GetLootTableID(ID(), gameTitle);
}

// Hands out the list inside the record, not a copy, so whatever a caller changes in it is seen by
// others who use that table.
engine::List<LootTableItem>& LootTableSettingsItem::GetRows(GameTitle gameTitle) {
    return AlternativeTableProvider::GetLootTableRows(ID(), lootTableItems, gameTitle);
}

engine::Ref<LootTableSettingsItem> LootBoxSettingsItem::LootTable() const {
    if (!lootTableSettingsItem)
        if (const auto catalogue = SettingsManager::LootTablesSettings())
            lootTableSettingsItem = catalogue->Find(lootTableID);
    return lootTableSettingsItem;
}

const std::string& LootBoxSettingsItem::Title() const { return LocalizationManager::GetLocalizedText(titleID); }

const GameTitleAlternativeTable* AlternativeTableProvider::FindGameTitleAlternativeTable(std::string_view tableID,
                                                                                         GameTitle gameTitle) {
    const auto catalogue = SettingsManager::LootTablesSettings();
    const auto table = catalogue ? catalogue->Find(tableID) : nullptr;
    if (!table) return nullptr;
    return table->GameTitleAlternativeTables().Find(
        [&](const GameTitleAlternativeTable& alternative) { return alternative.gameTitles.Contains(gameTitle); });
}

const std::string& AlternativeTableProvider::GetLootTableID(const std::string& tableID, GameTitle gameTitle) {
    const auto* alternative = FindGameTitleAlternativeTable(tableID, gameTitle);
    return alternative ? alternative->gameTitleAlternativeTableID : tableID;
}

engine::List<LootTableItem>& AlternativeTableProvider::GetLootTableRows(std::string_view tableID,
                                                                        engine::List<LootTableItem>& rows,
                                                                        GameTitle gameTitle) {
    engine::List<LootTableItem>* found = &rows;
    engine::List<std::string_view> visited{tableID};
    while (const auto* alternative = FindGameTitleAlternativeTable(visited.Last(), gameTitle)) {
        const std::string& next = alternative->gameTitleAlternativeTableID;
        const auto table = SettingsManager::LootTablesSettings()->Find(next);
        // Stops at an unknown table or one already passed, keeping the rows of the last good one.
        // With A to B and B back to A, starting from A, the second round fails to add A and the
        // rows of B are returned.
        if (!table || !visited.AddUnique(next)) break;
        found = &table->lootTableItems;
    }
    return *found;
}

}
