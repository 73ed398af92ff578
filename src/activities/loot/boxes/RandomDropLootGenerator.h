#pragma once
#include "foundation/settings/catalogues/LootSettings.h"

namespace App {

class IGameConfig;

/// Rows of the loot tables, which live as long as the game.
using LootRows = engine::List<LootTableItem*>;

/// Draws what a box holds: the rows that always come, a weighted draw for the other slots, nested tables resolved, and
/// a fill-up where draws came back empty.
class RandomDropLootGenerator {
public:
    static constexpr float NEXT_ITEM_STEP = 0.000001f; ///< the gap between two rows on the probability line

    explicit RandomDropLootGenerator(const IGameConfig& config);
    LootRows GetLoots(const LootBoxSettingsItem& box) const;
    static bool IsCasinoAvailable(const IGameConfig& config);

private:
    static constexpr int allowedRecursedDeep = 2;

    /// The rows that can be drawn; those that always come go to `always`.
    LootRows Prepare(LootTableSettingsItem& table, const LootRows& taken, LootRows& always) const;
    LootTableItem* Resolve(LootTableItem* row, const LootRows& result) const;
    LootTableItem* PickFillUp(const LootBoxSettingsItem& box, const LootRows& result) const;
    void Flatten(const std::string& tableID, int depth, LootRows& into) const;

    GameTitle gameTitle;
    bool isAvailableCasinoMoney;
};

struct AmountRandomizer {
    /// Both ends included.
    static int GetRandom(int min, int max);
    static int GetRandomAmount(const LootItemSettingsItem& item) { return GetRandom(item.Min(), item.Max()); }
};

}
