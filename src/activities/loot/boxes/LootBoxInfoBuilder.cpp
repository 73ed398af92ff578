/*
 * Builds the table of chances shown for a box from the weights in its loot table. One pass
 * filters, sums and, if asked, merges the rows; the total is filled in afterwards, because it is
 * known only then, and the sorting by chance relies on it.
 */
#include "activities/loot/boxes/LootBoxInfoBuilder.h"
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

std::string LootItemInfoBuilder::GetName(const LootTableItem& row) {
    const auto item = row.LootItemSettingsItem();
    const std::string name = LocalizationManager::GetEnumText(item->Category());
    // A category text "Money" with a range of 10 to 50 gives "Money (10-50)".
    return item->HasRange() ? engine::Format("{0} ({1}-{2})", name, item->Min(), item->Max()) : name;
}

LootItemDataRowHolder::LootItemDataRowHolder(const LootTableItem& row, float probability, float total)
    : Name(LootItemInfoBuilder::GetName(row)),
      Probability(probability),
      totalBoxProbability(total),
      Rarity(row.LootItemSettingsItem()->Rarity()),
      Category(row.LootItemSettingsItem()->Category()),
      ItemType(row.LootItemSettingsItem()->ItemType()),
      IsAlways(row.IsAlways()) {}

LootBoxInfoBuilder::Rows LootBoxInfoBuilder::BuildInfo(const LootBoxSettingsItem& box, InfoType infoType,
                                                       const IGameConfig& config) {
    const bool hasCasino = RandomDropLootGenerator::IsCasinoAvailable(config);
    Rows rows;
    float total = 0;
    for (const LootTableItem& row : box.LootTable()->GetRows(config.GameTitle())) {
        const auto item = row.LootItemSettingsItem();
        // Skipped before the sum, so a row that cannot drop here does not lower the chances of the
        // others.
        if (!item || (!hasCasino && item->Category() == LootCategory::CasinoMoney)) continue;
        total += row.Probability();
        // Guaranteed rows stay on their own lines. Others merge by category and rarity under the
        // name of the first one: weights 10 and 20 become one line of 30.
        const auto* group =
            infoType != InfoType::GroupByNameRarity || row.IsAlways() ? nullptr : rows.Find([&](const auto& each) {
                return !each->IsAlways && each->Category == item->Category() && each->Rarity == item->Rarity();
            });
        if (group)
            (*group)->Probability += row.Probability();
        else
            rows.Add(std::make_shared<LootItemDataRowHolder>(row, row.Probability(), 0));
    }
    // Empty draws go only after their weight was counted: weights 30, 20 and 50 for nothing show
    // as 30 and 20 percent.
    rows.RemoveAll([](const auto& row) { return row->ItemType == LootItemType::Nothing; });
    for (const auto& row : rows) row->totalBoxProbability = total;
    // True sorts above false in descending order, which puts guaranteed rows on top. Full ties
    // keep the order of the table.
    std::ranges::stable_sort(rows.Span(), std::greater(),
                             [](const auto& row) { return std::tuple(row->IsAlways, row->Chance(), row->Rarity); });
    return rows;
}

}
