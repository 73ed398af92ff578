/*
 * Holds the data of farming: one asset with general rewards and durations, and catalogues of
 * crops, animal goods and animal breeds. Crops and breeds can be priced and previewed through
 * shared interfaces, whose overrides hand out the item's settings, while goods are plain entries
 * without shop prices. A breed also tells the name, icon and selling price of one of its looks,
 * found by a common index. Texts are kept as numbers, and times come in seconds, minutes or hours,
 * so check the unit beside a field before calculating with it.
 */
#pragma once
#include "foundation/records/FarmingTypes.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace engine {
// The name is enough for the link to a material below; the .cpp includes the full type.
class Material;
}

namespace App {

// Values that do not depend on a crop or breed. What differs between those belongs in the items of
// the catalogues below.
class FarmingSettings final : public engine::Asset {
    ENGINE_TYPE(FarmingSettings)
public:
    // Paid when a field has finished that work.
    APP_SETTING(FarmingReward, cutGrassReward, CutGrassReward)
    APP_SETTING(FarmingReward, ploughFieldReward, PloughFieldReward)
    APP_SETTING(FarmingReward, plantedSeedsReward, PlantedSeedsReward)
    APP_SETTING(FarmingReward, wateredFieldReward, WateredFieldReward)
    APP_SETTING(float, resetFieldDuration, ResetFieldDuration, 5) ///< minutes after the harvest
    APP_SETTING(float, foodDurationByFieldSize, FoodDurationByFieldSize,
                12) ///< minutes that a full trough lasts, for each unit of size
    APP_SETTING(float, animalValuesRandomOffset, AnimalValuesRandomOffset,
                5)                                              ///< percent that animals differ from their breed
    APP_SETTING(int, foodRefillPrice, FoodRefillPrice, 5)       ///< of an empty trough, for each unit of size
    APP_SETTING(Reward, clusterTakenReward, ClusterTakenReward) ///< for a picked patch of plants
};

/// A crop.
class GrownPlantSettingsItem final : public SettingsItem,
                                     public IVendorProduct,
                                     public IKeyloadSettingsItem,
                                     public IPreviewSettings {
    ENGINE_TYPE(GrownPlantSettingsItem)
public:
    // Numbers of texts, not the words themselves; TitleID() and DescriptionID() pass them on as
    // they are.
    int nameID = 0, descriptionID = 0; ///< texts
    engine::Held<engine::Sprite> icon;
    // Handed out by Prices(); what the harvest brings in is kept apart, in the two rewards at the
    // end of the fields.
    ShopPrices prices;
    APP_SETTING(App::TransformSetting, transformSetting, TransformSetting)
    APP_SETTING(std::string, m_Path, Path)
    APP_SETTING(engine::AssetLink<engine::Blueprint>, m_BlueprintRef, BlueprintRef) ///< the plant
    engine::AssetLink<engine::Sprite> m_AssetReferenceSprite;
    // Written with `App::` because the method PreviewSettings() hides the type's name inside this
    // class.
    App::PreviewSettings m_PreviewSettings;
    APP_SETTING(PlantMeshType, meshType, MeshType)
    APP_SETTING(engine::AssetLink<engine::Material>, m_PlantMaterialRef, PlantMaterialRef)
    APP_SETTING(int, seedsOnMeter, SeedsOnMeter)                          ///< for each unit of a field's size
    APP_SETTING(FarmingAssignableTextureType, seedsTexture, SeedsTexture) ///< painted where it is sown
    APP_SETTING(FarmingAssignableTextureType, harvestedFieldTexture, HarvestedFieldTexture)
    APP_SETTING(float, startGrowingDelay, StartGrowingDelay) ///< seconds after watering
    APP_SETTING(float, startResetDelay, StartResetDelay)     ///< seconds
    APP_SETTING(float, timeToGrow, TimeToGrow)               ///< minutes until it is grown
    APP_SETTING(float, timeToDead, TimeToDead)               ///< minutes that it then waits for the harvest
    APP_SETTING(FarmingReward, harvestedFieldReward, HarvestedFieldReward)
    APP_SETTING(FarmingReward, cropTrailerSoldReward, CropTrailerSoldReward)

    void SetBlueprintRef(engine::AssetLink<engine::Blueprint> blueprint) { m_BlueprintRef = std::move(blueprint); }

    // Names the base class on purpose: a bare ID() would resolve to this override and recurse.
    const std::string& ID() const override { return SettingsItem::ID(); }
    int TitleID() const override { return nameID; }
    int DescriptionID() const override { return descriptionID; }
    const engine::Held<engine::Sprite>& Image() const override { return icon; }
    const ShopPrices& Prices() const override { return prices; }
    // Refers to the field itself, so a reference kept from here shows the new link after
    // SetBlueprintRef.
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return m_BlueprintRef; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return m_AssetReferenceSprite; }
    const App::PreviewSettings& PreviewSettings() const override { return m_PreviewSettings; }
};

// Crops have shop prices and implement IVendorProduct, hence this base and not the plain
// SettingsAsset.
class GrownPlantSettings final : public VendorProductsAsset<GrownPlantSettingsItem> {
    ENGINE_TYPE(GrownPlantSettings)
public:
    // Does a full lookup and drops the result. Code that needs the item as well can call Find once
    // and test what it returns.
    bool Contains(std::string_view settingsID) { return bool(Find(settingsID)); }
};

// The .cpp lists these names and numbers again for the description system; keep the two in step.
// CanBeSold() compares with BoundedToAnimalsLife alone, so a value added here counts as sellable
// unless that test changes too.
enum class AnimalGoodsType : int32_t {
    BoundedToAnimalsLife = 0, ///< is there while the animal lives; cannot be sold
    CumulativelyProduced = 1
};

/// What animals give.
class AnimalGoodsSettingsItem final : public SettingsItem {
    ENGINE_TYPE(AnimalGoodsSettingsItem)
public:
    // The getter is called TitleID although the field is nameID, which is also the name the .cpp
    // describes it by.
    APP_SETTING(int, nameID, TitleID) ///< texts
    APP_SETTING(engine::Held<engine::Sprite>, icon, Icon)
    APP_SETTING(AnimalGoodsType, type, Type, AnimalGoodsType::CumulativelyProduced)
    APP_SETTING(int, unitsID, UnitsID)
    APP_SETTING(int, unitsTotalID, UnitsTotalID)
    APP_SETTING(float, itemPrice, ItemPrice, 5) ///< of one unit

    bool CanBeSold() const { return type != AnimalGoodsType::BoundedToAnimalsLife; }
    // `count` may be a fraction: 2.5 units at the default price of 5 come to 12.5. The type is not
    // looked at, so ask CanBeSold() first.
    float GetTotalSellPrice(float count) const { return itemPrice * count; }
};
// Goods carry a unit price and no ShopPrices, so the plain asset base is enough here.
class AnimalGoodsSettings final : public SettingsAsset<AnimalGoodsSettingsItem> {
    ENGINE_TYPE(AnimalGoodsSettings)
};

// The order and numbers are repeated in the .cpp's description, so change both together. An item
// holds a list of these, and it starts with FleeAfterHit.
enum class AnimalBehaviour : int32_t { Coward = 0, FleeAfterHit = 1, Defensive = 2, DefendGroup = 3, Aggressive = 4 };

/// A breed. Its looks are listed in parallel: model, name, prices and icon of each at the same place.
class BreedAnimalSettingsItem final : public AgentSettingsItem,
                                      public IVendorProduct,
                                      public IKeyloadSettingsItem,
                                      public IPreviewSettings {
    ENGINE_TYPE(BreedAnimalSettingsItem)
public:
    // Also the name of each look as long as `blueprintVariantsNamesIDs` has fewer than two
    // entries.
    APP_SETTING(int, nameID, NameID) ///< texts
    int descriptionID = 0;
    engine::Held<engine::Sprite> icon;
    // What the shop asks. The price at which an animal is sold comes from the lists of the looks
    // instead, through GetSellPrice.
    ShopPrices prices;
    APP_SETTING(App::TransformSetting, transformSetting, TransformSetting)
    engine::AssetLink<engine::Sprite> m_AssetReferenceSprite;
    APP_SETTING(std::string, m_Path, Path)
    App::PreviewSettings m_PreviewSettings;
    // The place of a model in this list is the `variantIndex` of the methods below. Adding,
    // removing or moving a look means doing the same in the price, multiplier and icon lists. The
    // names may stay empty, in which case the breed's name serves for all looks.
    APP_SETTING(engine::List<engine::AssetLink<engine::Blueprint>>, blueprintVariants,
                BlueprintVariants) ///< a new animal takes any
    APP_SETTING(engine::List<int>, blueprintVariantsNamesIDs, BlueprintVariantsNamesIDs)
    APP_SETTING(engine::List<int>, blueprintVariantsBaseSellPrice, BlueprintVariantsBaseSellPrice)
    APP_SETTING(engine::List<float>, blueprintVariantsSellPriceLevelMult, BlueprintVariantsSellPriceLevelMult)
    APP_SETTING(engine::List<engine::Held<engine::Sprite>>, blueprintVariantsIcons, BlueprintVariantsIcons)
    APP_SETTING(engine::Held<engine::Sprite>, smallIcon, SmallIcon)
    APP_SETTING(float, minHealth, MinHealth, 100)
    APP_SETTING(float, maxHealth, MaxHealth, 1000)
    APP_SETTING(float, walkSpeed, WalkSpeed, 2)
    APP_SETTING(float, runSpeed, RunSpeed, 6)
    APP_SETTING(float, minScale, MinScale, 0.6f)
    APP_SETTING(float, maxScale, MaxScale, 1.2f)
    APP_SETTING(AnimalGoodsPreset, goods, Goods)
    APP_SETTING(float, attackRange, AttackRange, 1)
    APP_SETTING(float, minDamage, MinDamage, 50)
    APP_SETTING(float, maxDamage, MaxDamage, 100)
    APP_SETTING(int, baseFedTime, BaseFedTime, 20)                ///< minutes that a new animal stays fed
    APP_SETTING(float, lifeExpectancy, LifeExpectancy, 60)        ///< hours
    APP_SETTING(int, hungrySurvivalTime, HungrySurvivalTime, 120) ///< minutes
    APP_SETTING(float, baseFoodConsumption, BaseFoodConsumption,
                2) ///< minutes that it takes off a full trough, for each unit of size
    APP_SETTING(float, foodConsumptionAdditionByLevel, FoodConsumptionAdditionByLevel, 1.05f)
    APP_SETTING(float, fedMinutesByLevelMultiplier, FedMinutesByLevelMultiplier, 1.5f)
    APP_SETTING(engine::List<AnimalBehaviour>, possibleBehaviors, PossibleBehaviors, AnimalBehaviour::FleeAfterHit)
    // Seconds.
    APP_SETTING(float, scaredTime, ScaredTime, 10)
    APP_SETTING(float, goFeedTime, GoFeedTime, 20)
    APP_SETTING(float, idleMinTime, IdleMinTime, 5)
    APP_SETTING(float, idleMaxTime, IdleMaxTime, 15)
    APP_SETTING(float, barkMinTime, BarkMinTime, 5)
    APP_SETTING(float, barkMaxTime, BarkMaxTime, 15)
    APP_SETTING(int, maxLevel, MaxLevel, 10)

    int FedMinutes() const { return baseFedTime; }
    // The index goes unused when the breed's own name is returned, so a valid result does not
    // prove that the index fits the other lists.
    const std::string& GetVariantName(int variantIndex) const;
    // `variantIndex` must lie between 0 and the number of icons minus one. The cast to size_t
    // would turn a negative index into a huge one, so -1 cannot stand for "no look" here.
    const engine::Held<engine::Sprite>& GetVariantIcon(int variantIndex) const {
        return blueprintVariantsIcons[size_t(variantIndex)];
    }
    /// `randomOffset`: the animal's own difference from its breed in percent.
    int GetSellPrice(int variantIndex, int level, float randomOffset) const;
    /// Seconds that it must be fed for its next level.
    int GetNeededSecondsToNextLevel(int currentLevel) const;

    // The base class is named so that the call does not come back to this override.
    const std::string& ID() const override { return SettingsItem::ID(); }
    int TitleID() const override { return nameID; }
    int DescriptionID() const override { return descriptionID; }
    // The icon of the breed as a whole; use GetVariantIcon for that of a single look.
    const engine::Held<engine::Sprite>& Image() const override { return icon; }
    const ShopPrices& Prices() const override { return prices; }
    // The link comes from the inherited Blueprint() and not from `blueprintVariants`, so it does
    // not change with the look an animal has.
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return Blueprint(); }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return m_AssetReferenceSprite; }
    const App::PreviewSettings& PreviewSettings() const override { return m_PreviewSettings; }
};

// Breeds go through the vendor base like crops, since they too are IVendorProduct items with
// ShopPrices.
class BreedAnimalSettings final : public VendorProductsAsset<BreedAnimalSettingsItem> {
    ENGINE_TYPE(BreedAnimalSettings)
public:
    // One fixed limit for the whole catalogue. It does not read the `maxLevel` of the items, which
    // merely has 10 as its default too, so changing one leaves the other as it is.
    int GetMaxLevel() const { return 10; }
};

}
