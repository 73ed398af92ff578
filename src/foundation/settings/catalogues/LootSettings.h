#pragma once
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

enum class RarityType : uint8_t { Common = 0, Rare = 1, Epic = 2, Legendary = 3 };

enum class LootItemType : int32_t {
    Item = 0,
    Nothing = 1, ///< an empty prize
    Table = 2    ///< stands for a draw from another table
};

enum class BoxByUse : uint8_t { None = 0, Shop = 1, Test = 2, Christmas = 3 };

/// What kind of thing a loot item gives.
enum class LootCategory : int16_t {
    Undefined = 0,
    Weapon = 1,
    Money = 2,
    Airplane = 3,
    Car = 4,
    Skateboard = 5,
    Nothing = 6,
    Tank = 7,
    Motorbike = 8,
    BlackJackMoney = 9,
    RouletteMoney = 10,
    Armor = 11,
    CasinoMoney = 12,
    Mech = 13,
    SuitsSlotMoney = 14,
    HorsesRaceMoney = 15,
    Booster = 16,
    UndefinedLootTable = 17,
    Transformer = 18,
    Horse = 19,
    Glider = 20
};

inline namespace LootCategoryExt {

/// The currency that the wallet takes for it; nothing for things and for casino money at large.
std::optional<CurrencyType> ToCurrency(LootCategory category);
inline bool IsCurrency(LootCategory category) { return ToCurrency(category).has_value(); }
inline bool TryParse(LootCategory category, std::optional<CurrencyType>& currency) {
    return (currency = ToCurrency(category)).has_value();
}

}

/// Something that can be won.
class LootItemSettingsItem final : public SettingsItem {
    ENGINE_TYPE(LootItemSettingsItem)
public:
    APP_SETTING(int, titleID, TitleID)             ///< text
    APP_SETTING(int, descriptionID, DescriptionID) ///< text
    APP_SETTING(LootCategory, category, Category)
    APP_SETTING(LootItemType, itemType, ItemType)
    APP_SETTING(std::string, lootTableID, LootTableID) ///< of a `Table`: drawn from in its place
    APP_SETTING(RarityType, rarity, Rarity)
    APP_SETTING(int, amount, Amount, 1)
    APP_SETTING(int, min, Min, 1) ///< with `hasRange`: the smallest and the largest amount
    APP_SETTING(int, max, Max, 1)
    APP_SETTING(bool, hasRange, HasRange)            ///< the amount is drawn with the item
    APP_SETTING(std::string, settingsID, SettingsID) ///< of the vehicle, weapon, booster... that it gives
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprintReference, BlueprintReference) ///< shows it in the world
    APP_SETTING(engine::Vector3, scale, Scale, 1, 1, 1)

    /// Both keep the language of their first use.
    const std::string& Title() const;
    const std::string& Description() const;
    /// The record is shared: draw into a clone.
    void SetAmount(int value) { amount = value; }
    void SetTitleID(int value) { titleID = value; }
    std::unique_ptr<LootItemSettingsItem> Clone() const { return std::make_unique<LootItemSettingsItem>(*this); }

private:
    mutable std::string title, description;
};

/// A row of a loot table.
struct LootTableItem {
    ENGINE_RECORD(LootTableItem)
    std::string lootItemID;
    APP_SETTING(float, probability, Probability, 100) ///< weight against the other rows
    APP_SETTING(bool, isAlways, IsAlways)             ///< part of every draw, besides what is picked
    APP_SETTING(bool, isUnique, IsUnique, true)       ///< at most once in one draw

    /// Nothing when the catalogue has none of that ID.
    engine::Ref<App::LootItemSettingsItem> LootItemSettingsItem() const;
    std::string ToText() const;

    float FromProbability = 0, ToProbability = 0; ///< its part of the scale in the draw that runs
    int PositionID = 0;

private:
    mutable engine::Ref<App::LootItemSettingsItem> lootItemSettingsItem;
};

/// Some titles draw from another table.
struct GameTitleAlternativeTable {
    ENGINE_RECORD(GameTitleAlternativeTable)
    engine::List<GameTitle> gameTitles;
    std::string gameTitleAlternativeTableID;
};

class LootTableSettingsItem final : public SettingsItem {
    ENGINE_TYPE(LootTableSettingsItem)
public:
    APP_SETTING(RarityType, rareType, Rarity)
    engine::List<LootTableItem> lootTableItems;
    APP_SETTING(engine::List<GameTitleAlternativeTable>, gameTitleAlternativeTables,
                GameTitleAlternativeTables) ///< the first that fits counts

    /// The table that stands in for this one, which may have a stand-in itself; or this one's ID.
    const std::string& GetLootTableID(GameTitle gameTitle) const;
    /// What a title draws from, after all stand-ins.
    engine::List<LootTableItem>& GetRows(GameTitle gameTitle);
};

class LootBoxSettingsItem final : public SettingsItem,
                                  public ICollectableLootBox,
                                  public IVendorProduct,
                                  public IKeyloadSettingsItem,
                                  public IPreviewSettings {
    ENGINE_TYPE(LootBoxSettingsItem)
public:
    std::string lootTableID;
    RarityType rarity = RarityType::Common;
    APP_SETTING(int, lootCount, LootCount) ///< things in one box, those of every draw included
    int titleID = 0;                       ///< text
    std::string resourcePath;
    APP_SETTING(engine::AssetLink<engine::Blueprint>, blueprintRef, BlueprintRef)
    APP_SETTING(App::BoxByUse, boxByUse, BoxByUse)
    engine::Held<engine::Sprite> m_ShopImage;
    ShopPrices m_Prices;
    APP_SETTING(App::TransformSetting, m_TransformSetting, TransformSetting)
    App::PreviewSettings m_PreviewSettings;
    engine::AssetLink<engine::Sprite> m_AssetReferenceSprite;

    /// Nothing when there is no such table.
    engine::Ref<LootTableSettingsItem> LootTable() const;
    /// In the language of the moment.
    const std::string& Title() const;

    const std::string& LootBoxID() const override { return SettingsItem::ID(); }
    RarityType Rarity() const override { return rarity; }
    const std::string& ID() const override { return SettingsItem::ID(); }
    int TitleID() const override { return titleID; }
    int DescriptionID() const override { return 0; }
    const engine::Held<engine::Sprite>& Image() const override { return m_ShopImage; }
    const ShopPrices& Prices() const override { return m_Prices; }
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return blueprintRef; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return m_AssetReferenceSprite; }
    const App::PreviewSettings& PreviewSettings() const override { return m_PreviewSettings; }

private:
    mutable engine::Ref<LootTableSettingsItem> lootTableSettingsItem;
};

class LootItemsSettingsAsset final : public SettingsAsset<LootItemSettingsItem> {
    ENGINE_TYPE(LootItemsSettingsAsset)
};
class LootTablesSettingsAsset final : public SettingsAsset<LootTableSettingsItem> {
    ENGINE_TYPE(LootTablesSettingsAsset)
};
class LootBoxSettingsAsset final : public VendorProductsAsset<LootBoxSettingsItem> {
    ENGINE_TYPE(LootBoxSettingsAsset)
};

/// Which table a title draws from.
struct AlternativeTableProvider {
    /// Nothing when the table stays.
    static const GameTitleAlternativeTable* FindGameTitleAlternativeTable(std::string_view tableID,
                                                                          GameTitle gameTitle);
    static const std::string& GetLootTableID(const std::string& tableID, GameTitle gameTitle);
    /// Follows stand-ins of stand-ins; a chain that comes back to a table ends there.
    static engine::List<LootTableItem>& GetLootTableRows(std::string_view tableID, engine::List<LootTableItem>& rows,
                                                         GameTitle gameTitle);
};

// One class stands behind each of these.
using ILootItemSettingsItem = LootItemSettingsItem;
using ILootTableItem = LootTableItem;
using ILootTableSettingsItem = LootTableSettingsItem;
using ILootBoxSettingsItem = LootBoxSettingsItem;

}
