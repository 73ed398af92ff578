/*
 * Draws the rows of a loot box in three passes. Rows that always come take their slots first and
 * weighted draws use up the rest; then rows that point to another table are replaced by a draw
 * from it; last, slots that are still empty are filled from the flattened table. Results are
 * pointers to the tables' own rows, and a draw writes its probability range into them, so those
 * ranges hold only until the next draw.
 */
#include "activities/loot/boxes/RandomDropLootGenerator.h"
#include "engine/math/Random.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"

namespace App {

namespace {

// True for currencies other than plain Money; these are left out when the casino scene is not
// available.
bool IsCasinoCurrency(LootCategory category) {
    return category == LootCategory::CasinoMoney || (IsCurrency(category) && category != LootCategory::Money);
}
LootItemType TypeOfRow(const LootTableItem& row) { return row.LootItemSettingsItem()->ItemType(); }
bool HasItemOf(const LootRows& rows, const LootTableItem& row) {
    return rows.Find([&](const LootTableItem* each) { return each->lootItemID == row.lootItemID; });
}

void RemoveLastOfItem(LootRows& rows, const LootTableItem& row) {
    // The item must be in the list, as the search has no other end.
    int last = rows.Count() - 1;
    while (rows[last]->lootItemID != row.lootItemID) --last;
    rows.RemoveAt(last);
}

/// Lays the rows out on the probability line and throws a dart at it. Nothing when it lands in a gap.
LootTableItem* DrawRow(const LootRows& available) {
    // Rows of probability 0.5 and 0.3 cover 0 to 0.5 and 0.500001 to 0.800001; a dart at 0.6 takes
    // the second. The dart flies up to the highest end, so the probabilities need not add up to 1.
    // An empty list gives nothing.
    float from = 0, max = 0;
    for (LootTableItem* row : available) {
        row->FromProbability = from;
        row->ToProbability = from + row->Probability();
        from = row->ToProbability + RandomDropLootGenerator::NEXT_ITEM_STEP;
        max = std::max(max, row->ToProbability);
    }
    const float target = engine::Random::Range(0.f, max);
    const auto* found = available.Find(
        [&](const LootTableItem* row) { return row->FromProbability <= target && target <= row->ToProbability; });
    return found ? *found : nullptr;
}

}

// The upper end of the integer range is excluded, hence the + 1: for 2 and 4 it draws from 2, 3
// and 4.
int AmountRandomizer::GetRandom(int min, int max) { return engine::Random::Range(min, max + 1); }

RandomDropLootGenerator::RandomDropLootGenerator(const IGameConfig& config)
    : gameTitle(config.GameTitle()), isAvailableCasinoMoney(IsCasinoAvailable(config)) {}

bool RandomDropLootGenerator::IsCasinoAvailable(const IGameConfig& config) {
    const auto casino = SettingsManager::SceneSettings()->Get(SceneType::CasinoMiniGame);
    return casino && IsAvailableScene(config.PlatformRestrictionSettings(), casino->ID());
}

// Rows without settings are dropped before either list is filled. A unique row is held back only
// when its item is already in `taken`.
LootRows RandomDropLootGenerator::Prepare(LootTableSettingsItem& table, const LootRows& taken, LootRows& always) const {
    LootRows available;
    for (LootTableItem& row : table.GetRows(gameTitle)) {
        const auto item = row.LootItemSettingsItem();
        if (!item || (!isAvailableCasinoMoney && IsCasinoCurrency(item->Category()))) continue;
        if (row.IsAlways())
            always.Add(&row);
        else if (!row.IsUnique() || !HasItemOf(taken, row))
            available.Add(&row);
    }
    return available;
}

LootRows RandomDropLootGenerator::GetLoots(const LootBoxSettingsItem& box) const {
    LootRows drawn, result;
    LootRows available = Prepare(*box.LootTable(), {}, drawn);
    // A box of 5 with 2 rows that always come has 3 draws left. If those rows outnumber the slots,
    // there is no draw and they are all kept.
    for (int draws = box.LootCount() - drawn.Count(); draws > 0; --draws) {
        LootTableItem* row = DrawRow(available);
        // A miss uses up its draw; the slot is left to the fill-up below.
        if (!row) continue;
        if (row->IsUnique()) {
            drawn.AddUnique(row);
            RemoveLastOfItem(available, *row);
        } else if (TypeOfRow(*row) != LootItemType::Nothing) {
            drawn.Add(row);
        }
    }
    // Resolved one at a time against the result so far, so a nested table can't give a unique item
    // that is already in it.
    for (LootTableItem* row : drawn)
        if (LootTableItem* resolved = Resolve(row, result)) result.Add(resolved);
    // The number is fixed before the loop and each slot gets one try, so the result stays shorter
    // when there is nothing to pick.
    for (int missing = box.LootCount() - result.Count(); missing > 0; --missing)
        if (LootTableItem* row = PickFillUp(box, result)) result.Add(row);
    return result;
}

// Follows a table row through at most two draws. An unknown table or a draw that hits nothing
// gives null, and the slot goes to the fill-up.
LootTableItem* RandomDropLootGenerator::Resolve(LootTableItem* row, const LootRows& result) const {
    for (int level = 0; level < 2 && row && TypeOfRow(*row) == LootItemType::Table; ++level) {
        const auto table = SettingsManager::LootTablesSettings()->Find(row->LootItemSettingsItem()->LootTableID());
        // Needed only to receive the rows that always come; in a nested table they take no part in
        // the draw.
        LootRows unusedAlways;
        row = table ? DrawRow(Prepare(*table, result, unusedAlways)) : nullptr;
    }
    return row;
}

LootTableItem* RandomDropLootGenerator::PickFillUp(const LootBoxSettingsItem& box, const LootRows& result) const {
    LootRows all, candidates;
    Flatten(box.LootTable()->GetLootTableID(gameTitle), 0, all);
    // Items already won are left out while the result has fewer entries than the table has rows.
    // After that, repeats are allowed, so that a small table can still fill a large box.
    if (result.Count() < all.Count()) all.RemoveAll([&](const LootTableItem* row) { return HasItemOf(result, *row); });
    // The plain rows at the top of the table; without any, the row that stands first.
    for (LootTableItem* row : all) {
        // For plain, plain, unique, plain the candidates are the first two. If the first row is
        // not plain, it is the only one.
        const bool isPlain = !row->IsAlways() && !row->IsUnique();
        if (isPlain || candidates.IsEmpty()) candidates.Add(row);
        if (!isPlain) break;
    }
    return candidates.IsEmpty() ? nullptr : candidates[size_t(engine::Random::Range(0, candidates.Count()))];
}

// Lists rows in table order, with a nested table's rows in the place of the row that names it; the
// fill-up relies on that order. The depth limit ends the recursion even when tables name each
// other.
void RandomDropLootGenerator::Flatten(const std::string& tableID, int depth, LootRows& into) const {
    const auto table = SettingsManager::LootTablesSettings()->Find(tableID);
    if (!table) return;
    for (LootTableItem& row : table->GetRows(gameTitle)) {
        if (!row.LootItemSettingsItem()) continue;
        if (TypeOfRow(row) != LootItemType::Table)
            into.Add(&row);
        else if (++depth <= allowedRecursedDeep)
            Flatten(row.LootItemSettingsItem()->LootTableID(), depth, into);
    }
}

}
