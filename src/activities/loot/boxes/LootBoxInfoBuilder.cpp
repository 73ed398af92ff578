#include "activities/loot/boxes/LootBoxInfoBuilder.h"
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "engine/core/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

std::string LootItemInfoBuilder::GetKind(const LootTableItem& row) {
    const auto item = row.LootItemSettingsItem();
    // A nested table has no text of its category, and there are two kinds of money.
    const bool isTitled = item->TitleID() && (item->ItemType() == LootItemType::Table || item->HasRange());
    return isTitled ? LocalizationManager::GetLocalizedText(item->TitleID())
                    : LocalizationManager::GetEnumText(item->Category());
}

std::string LootItemInfoBuilder::GetName(const LootTableItem& row) {
    const auto item = row.LootItemSettingsItem();
    const std::string name = GetKind(row);
    return item->HasRange() ? engine::Format("{0} ({1}-{2})", name, item->Min(), item->Max()) : name;
}

LootItemDataRowHolder::LootItemDataRowHolder(const LootTableItem& row, float probability, float total)
    : Name(LootItemInfoBuilder::GetName(row)),
      Kind(LootItemInfoBuilder::GetKind(row)),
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
        if (!item || (!hasCasino && item->Category() == LootCategory::CasinoMoney)) continue;
        if (!row.IsAlways()) total += row.Probability(); // the others are drawn from without it
        const auto* group =
            infoType != InfoType::GroupByNameRarity || row.IsAlways() ? nullptr : rows.Find([&](const auto& each) {
                return !each->IsAlways && each->Kind == LootItemInfoBuilder::GetKind(row) &&
                       each->Rarity == item->Rarity();
            });
        if (group)
            (*group)->Probability += row.Probability();
        else
            rows.Add(std::make_shared<LootItemDataRowHolder>(row, row.Probability(), 0));
    }
    rows.RemoveAll([](const auto& row) { return row->ItemType == LootItemType::Nothing; });
    for (const auto& row : rows) row->totalBoxProbability = total;
    std::ranges::stable_sort(rows.Span(), std::greater(),
                             [](const auto& row) { return std::tuple(row->IsAlways, row->Chance(), row->Rarity); });
    return rows;
}

std::string LootBoxInfoBuilder::Summary(const LootBoxSettingsItem& box, const IGameConfig& config) {
    constexpr int PrizesTextID = 77063, VehiclesTextID = 51042;
    std::string text = engine::Format("{0}: {1}", LocalizationManager::GetLocalizedText(PrizesTextID), box.LootCount());
    const Rows rows = BuildInfo(box, InfoType::GroupByNameRarity, config);
    engine::List<std::pair<std::string, float>> chances; // one kind may be there in several rarities
    const auto isVehicle = [](LootCategory category) {
        using enum LootCategory;
        return category == Airplane || category == Car || category == Skateboard || category == Tank ||
               category == Motorbike || category == Mech;
    };
    for (const auto& row : rows) {
        if (row->IsAlways) {
            text += "\n" + row->Name;
            continue;
        }
        const std::string kind =
            isVehicle(row->Category) ? LocalizationManager::GetLocalizedText(VehiclesTextID) : row->Kind;
        auto* known = chances.Find([&](const auto& each) { return each.first == kind; });
        known ? void(known->second += row->Chance()) : void(chances.Add({kind, row->Chance()}));
    }
    for (const auto& [name, chance] : chances) text += engine::Format("\n{0}  {1}\u00A0%", name, std::lround(chance));
    return text;
}

}
