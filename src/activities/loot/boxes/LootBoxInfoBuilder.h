#pragma once
#include "foundation/gui/controls/RowsContainerView.h"
#include "foundation/settings/catalogues/LootSettings.h"

namespace App {

class IGameConfig;

struct LootItemInfoBuilder {
    /// Its category, with the range of its amount where it has one.
    static std::string GetName(const LootTableItem& row);
};

/// One line of a box's table of chances.
class LootItemDataRowHolder final : public engine::Object, public IDataHolder {
public:
    LootItemDataRowHolder(const LootTableItem& row, float probability, float total);
    /// Percent.
    float Chance() const {
        return IsAlways ? 100 : totalBoxProbability > 0 ? Probability / totalBoxProbability * 100 : 0;
    }

    std::string Name;
    float Probability, totalBoxProbability;
    RarityType Rarity;
    LootCategory Category;
    LootItemType ItemType;
    bool IsAlways;
};

enum class InfoType : int32_t { OneItemOneRow = 0, GroupByNameRarity = 1 };

struct LootBoxInfoBuilder {
    using Rows = engine::List<std::shared_ptr<LootItemDataRowHolder>>;
    /// The weights of the box's own table: what always comes first, then by chance and rarity.
    static Rows BuildInfo(const LootBoxSettingsItem& box, InfoType infoType, const IGameConfig& config);
};

}
