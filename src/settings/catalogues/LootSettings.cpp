/*
 * Describes the loot catalogues and resolves the links between them. A loot box names a table by
 * ID, a table lists rows, and a row names a loot item by ID; the links are looked up through
 * SettingsManager on first use and then kept. A table can also name alternative tables for certain
 * game titles, and AlternativeTableProvider works out which ID or rows apply. LootCategoryExt maps
 * money categories to currencies. Because links and some texts are cached in const methods, a
 * getter may write to its object.
 */
#include "settings/catalogues/LootSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Blueprint.h"
#include "settings/SettingsManager.h"

ENGINE_DESCRIBE_ENUM(App::RarityType) { type.values = {{"Common", 0}, {"Rare", 1}, {"Epic", 2}, {"Legendary", 3}}; }
ENGINE_DESCRIBE_ENUM(App::LootItemType) { type.values = {{"Item", 0}, {"Nothing", 1}, {"Table", 2}}; }
ENGINE_DESCRIBE_ENUM(App::BoxByUse) { type.values = {{"None", 0}, {"Shop", 1}, {"Test", 2}, {"Christmas", 3}}; }
// Money categories are scattered among the others, so no number range can pick them out.
// LootCategoryExt::ToCurrency lists the ones it converts by name for that reason.
ENGINE_DESCRIBE_ENUM(App::LootCategory) {
    type.values = {{"Undefined", 0}, {"Weapon", 1}, {"Money", 2}, {"Airplane", 3}, {"Car", 4}, {"Skateboard", 5}, {"Nothing", 6},
        {"Tank", 7}, {"Motorbike", 8}, {"BlackJackMoney", 9}, {"RouletteMoney", 10}, {"Armor", 11}, {"CasinoMoney", 12}, {"Mech", 13},
        {"SuitsSlotMoney", 14}, {"HorsesRaceMoney", 15}, {"Booster", 16}, {"UndefinedLootTable", 17}, {"Transformer", 18}, {"Horse", 19},
        {"Glider", 20}};
}
ENGINE_DESCRIBE(App::LootItemSettingsItem) {
    type.Field("titleID", &LootItemSettingsItem::titleID);
    type.Field("descriptionID", &LootItemSettingsItem::descriptionID);
    type.Field("category", &LootItemSettingsItem::category);
    type.Field("itemType", &LootItemSettingsItem::itemType);
    type.Field("lootTableID", &LootItemSettingsItem::lootTableID);
    type.Field("rarity", &LootItemSettingsItem::rarity);
    type.Field("amount", &LootItemSettingsItem::amount);
    type.Field("min", &LootItemSettingsItem::min);
    type.Field("max", &LootItemSettingsItem::max);
    type.Field("hasRange", &LootItemSettingsItem::hasRange);
    type.Field("settingsID", &LootItemSettingsItem::settingsID);
    type.Field("blueprintReference", &LootItemSettingsItem::blueprintReference);
    type.Field("scale", &LootItemSettingsItem::scale);
}
ENGINE_DESCRIBE(App::LootTableItem) {
    type.Field("lootItemID", &LootTableItem::lootItemID);
    type.Field("probability", &LootTableItem::probability);
    type.Field("isAlways", &LootTableItem::isAlways);
    type.Field("isUnique", &LootTableItem::isUnique);
}
// One entry can cover several game titles, all of which lead to the same alternative table ID.
ENGINE_DESCRIBE(App::GameTitleAlternativeTable) {
    type.Field("gameTitles", &GameTitleAlternativeTable::gameTitles);
    type.Field("gameTitleAlternativeTableID", &GameTitleAlternativeTable::gameTitleAlternativeTableID);
}
ENGINE_DESCRIBE(App::LootTableSettingsItem) {
    type.Field("rareType", &LootTableSettingsItem::rareType);
    type.Field("lootTableItems", &LootTableSettingsItem::lootTableItems);
    type.Field("gameTitleAlternativeTables", &LootTableSettingsItem::gameTitleAlternativeTables);
}
ENGINE_DESCRIBE(App::LootBoxSettingsItem) {
    type.Field("lootTableID", &LootBoxSettingsItem::lootTableID);
    type.Field("rarity", &LootBoxSettingsItem::rarity);
    type.Field("lootCount", &LootBoxSettingsItem::lootCount);
    type.Field("titleID", &LootBoxSettingsItem::titleID);
    type.Field("resourcePath", &LootBoxSettingsItem::resourcePath);
    type.Field("blueprintRef", &LootBoxSettingsItem::blueprintRef);
    type.Field("boxByUse", &LootBoxSettingsItem::boxByUse);
    type.Field("m_ShopImage", &LootBoxSettingsItem::m_ShopImage);
    type.Field("m_Prices", &LootBoxSettingsItem::m_Prices);
    type.Field("m_TransformSetting", &LootBoxSettingsItem::m_TransformSetting);
    type.Field("m_PreviewSettings", &LootBoxSettingsItem::m_PreviewSettings);
    type.Field("m_AssetReferenceSprite", &LootBoxSettingsItem::m_AssetReferenceSprite);
}
ENGINE_DESCRIBE(App::LootItemsSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::LootTablesSettingsAsset) { DescribeItems(type); }
ENGINE_DESCRIBE(App::LootBoxSettingsAsset) { DescribeItems(type); }

namespace App {

// Callers must test the result, as a category that is not listed here gives an empty optional and
// not some default currency.
std::optional<CurrencyType> LootCategoryExt::ToCurrency(LootCategory category) {
    switch (category) {
    case LootCategory::Money: return CurrencyType::GameMoney;
    case LootCategory::BlackJackMoney: return CurrencyType::BlackJackMoney;
    case LootCategory::RouletteMoney: return CurrencyType::RouletteMoney;
    case LootCategory::SuitsSlotMoney: return CurrencyType::SuitsSlotMoney;
    // The two enums spell this name differently, so a conversion by matching name text would miss
    // it.
    case LootCategory::HorsesRaceMoney: return CurrencyType::HorseRaceMoney;
    default: return {};
    }
}

// Looks the text up once and keeps it, so a later change of language or titleID does not show in
// an object that already has its title. An empty result is not kept as such: the next call looks
// again.
const std::string& LootItemSettingsItem::Title() const {
    if (title.empty()) title = LocalizationManager::GetLocalizedText(titleID);
    return title;
}

// Caches in the same way as Title, with descriptionID as the key.
const std::string& LootItemSettingsItem::Description() const {
    if (description.empty()) description = LocalizationManager::GetLocalizedText(descriptionID);
    return description;
}

engine::Ref<LootItemSettingsItem> LootTableItem::LootItemSettingsItem() const {
    // Only a successful lookup is kept. If the catalogue is not there yet or lacks the ID, the
    // result is null and the next call tries again; once found, a changed lootItemID is no longer
    // noticed.
    if (!lootItemSettingsItem)
        if (const auto catalogue = SettingsManager::LootItemsSettings()) lootItemSettingsItem = catalogue->Find(lootItemID);
    return lootItemSettingsItem;
}

// Builds a line of text about the row from the linked item. The two numbers at the end are the
// bounds FromProbability and ToProbability, not the described probability field.
std::string LootTableItem::ToText() const {
    const auto item = LootItemSettingsItem();
    return engine::FormatFixed("ID: {0}; RareType: {1}; Category: {2}; ItemType: {3}; Probability: {4} - {5};", item->ID(),
        engine::EnumText(item->Rarity()), engine::EnumText(item->Category()), engine::EnumText(item->ItemType()), FromProbability, ToProbability);
}

const std::string& LootTableSettingsItem::GetLootTableID(GameTitle gameTitle) const {
    return AlternativeTableProvider::GetLootTableID(ID(), gameTitle);
}

// The reference may lead to this table's own rows or to those of another table in the catalogue,
// so changing the list through it changes that shared table.
engine::List<LootTableItem>& LootTableSettingsItem::GetRows(GameTitle gameTitle) {
    return AlternativeTableProvider::GetLootTableRows(ID(), lootTableItems, gameTitle);
}

engine::Ref<LootTableSettingsItem> LootBoxSettingsItem::LootTable() const {
    // Follows the same rule as the item link in LootTableItem: a found table is kept, a failed
    // lookup is repeated on the next call.
    if (!lootTableSettingsItem)
        if (const auto catalogue = SettingsManager::LootTablesSettings()) lootTableSettingsItem = catalogue->Find(lootTableID);
    return lootTableSettingsItem;
}

// Not cached, unlike the title of a loot item, so it follows whatever LocalizationManager
// currently returns.
const std::string& LootBoxSettingsItem::Title() const { return LocalizationManager::GetLocalizedText(titleID); }

// Returns null in three cases: no catalogue, no table with this ID, or no alternative listing the
// game title. Otherwise the pointer leads into the table's own list of alternatives.
const GameTitleAlternativeTable* AlternativeTableProvider::FindGameTitleAlternativeTable(std::string_view tableID, GameTitle gameTitle) {
    const auto catalogue = SettingsManager::LootTablesSettings();
    const auto table = catalogue ? catalogue->Find(tableID) : nullptr;
    if (!table) return nullptr;
    return table->GameTitleAlternativeTables().Find([&](const GameTitleAlternativeTable& alternative) { return alternative.gameTitles.Contains(gameTitle); });
}

// Takes a single step: if A points to B and B to C for this title, the answer for A is B. Without
// an alternative the argument itself is returned by reference, so the string passed in must
// outlive the result; a temporary would leave it dangling.
const std::string& AlternativeTableProvider::GetLootTableID(const std::string& tableID, GameTitle gameTitle) {
    const auto* alternative = FindGameTitleAlternativeTable(tableID, gameTitle);
    return alternative ? alternative->gameTitleAlternativeTableID : tableID;
}

// Follows alternatives until a table has none for the title. If A leads to B and B to C, the rows
// of C are returned; with no alternative at all, the caller's own rows come back.
engine::List<LootTableItem>& AlternativeTableProvider::GetLootTableRows(std::string_view tableID, engine::List<LootTableItem>& rows, GameTitle gameTitle) {
    engine::List<LootTableItem>* found = &rows;
    // Remembers the IDs passed so far, and its last one is where the next step starts. It holds
    // views and not copies, so tableID and the catalogue's strings must stay alive and unchanged
    // during the loop.
    engine::List<std::string_view> visited{tableID};
    while (const auto* alternative = FindGameTitleAlternativeTable(visited.Last(), gameTitle)) {
        const std::string& next = alternative->gameTitleAlternativeTableID;
        // The catalogue needs no null test here, because FindGameTitleAlternativeTable gives null
        // without one and the loop body would not be entered.
        const auto table = SettingsManager::LootTablesSettings()->Find(next);
        // Stops on an ID that has no table or was already visited, keeping the rows found last.
        // Without the second test, A leading to B and B back to A would loop forever; with it, the
        // walk ends at the rows of B.
        if (!table || !visited.AddUnique(next)) break;
        found = &table->lootTableItems;
    }
    return *found;
}

}
