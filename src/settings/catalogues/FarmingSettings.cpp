/*
 * Describes farming: the rewards for field work, the plants, the animals and the goods that
 * animals yield. An animal comes in variants, and its names, prices and growth factors sit in
 * lists that share one variant index. The methods at the end work out a variant's name, its sell
 * price at a level and the feeding time to the next level. They read the described data and change
 * nothing.
 */
#include "settings/catalogues/FarmingSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"

// Tells goods tied to the animal's life from goods that build up over time.
ENGINE_DESCRIBE_ENUM(App::AnimalGoodsType) { type.values = {{"BoundedToAnimalsLife", 0}, {"CumulativelyProduced", 1}}; }
// The values rise from animals that flee to animals that attack; possibleBehaviors is where an
// animal's own choice of behaviours is kept.
ENGINE_DESCRIBE_ENUM(App::AnimalBehaviour) {
    type.values = {{"Coward", 0}, {"FleeAfterHit", 1}, {"Defensive", 2}, {"DefendGroup", 3}, {"Aggressive", 4}};
}
ENGINE_DESCRIBE(App::FarmingSettings) {
    type.Field("cutGrassReward", &FarmingSettings::cutGrassReward);
    type.Field("ploughFieldReward", &FarmingSettings::ploughFieldReward);
    type.Field("plantedSeedsReward", &FarmingSettings::plantedSeedsReward);
    type.Field("wateredFieldReward", &FarmingSettings::wateredFieldReward);
    type.Field("resetFieldDuration", &FarmingSettings::resetFieldDuration);
    // Food duration depends on the size of the field, unlike the single resetFieldDuration above.
    type.Field("foodDurationByFieldSize", &FarmingSettings::foodDurationByFieldSize);
    type.Field("animalValuesRandomOffset", &FarmingSettings::animalValuesRandomOffset);
    type.Field("foodRefillPrice", &FarmingSettings::foodRefillPrice);
    type.Field("clusterTakenReward", &FarmingSettings::clusterTakenReward);
}
ENGINE_DESCRIBE(App::GrownPlantSettingsItem) {
    type.Field("nameID", &GrownPlantSettingsItem::nameID);
    type.Field("descriptionID", &GrownPlantSettingsItem::descriptionID);
    type.Field("icon", &GrownPlantSettingsItem::icon);
    type.Field("prices", &GrownPlantSettingsItem::prices);
    type.Field("transformSetting", &GrownPlantSettingsItem::transformSetting);
    // A path and a blueprint reference are both registered; which one is used is not decided here.
    type.Field("m_Path", &GrownPlantSettingsItem::m_Path);
    type.Field("m_BlueprintRef", &GrownPlantSettingsItem::m_BlueprintRef);
    type.Field("m_AssetReferenceSprite", &GrownPlantSettingsItem::m_AssetReferenceSprite);
    type.Field("m_PreviewSettings", &GrownPlantSettingsItem::m_PreviewSettings);
    type.Field("meshType", &GrownPlantSettingsItem::meshType);
    type.Field("m_PlantMaterialRef", &GrownPlantSettingsItem::m_PlantMaterialRef);
    type.Field("seedsOnMeter", &GrownPlantSettingsItem::seedsOnMeter);
    type.Field("seedsTexture", &GrownPlantSettingsItem::seedsTexture);
    type.Field("harvestedFieldTexture", &GrownPlantSettingsItem::harvestedFieldTexture);
    // Growing has two delays, before growth starts and before the reset, and two durations, up to
    // grown and up to dead.
    type.Field("startGrowingDelay", &GrownPlantSettingsItem::startGrowingDelay);
    type.Field("startResetDelay", &GrownPlantSettingsItem::startResetDelay);
    type.Field("timeToGrow", &GrownPlantSettingsItem::timeToGrow);
    type.Field("timeToDead", &GrownPlantSettingsItem::timeToDead);
    // Two separate rewards: one for harvesting the field, one for selling the crop trailer.
    type.Field("harvestedFieldReward", &GrownPlantSettingsItem::harvestedFieldReward);
    type.Field("cropTrailerSoldReward", &GrownPlantSettingsItem::cropTrailerSoldReward);
}
ENGINE_DESCRIBE(App::GrownPlantSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::AnimalGoodsSettingsItem) {
    type.Field("nameID", &AnimalGoodsSettingsItem::nameID);
    type.Field("icon", &AnimalGoodsSettingsItem::icon);
    type.Field("type", &AnimalGoodsSettingsItem::type);
    // Separate text ids for the units and for their total.
    type.Field("unitsID", &AnimalGoodsSettingsItem::unitsID);
    type.Field("unitsTotalID", &AnimalGoodsSettingsItem::unitsTotalID);
    type.Field("itemPrice", &AnimalGoodsSettingsItem::itemPrice);
}
ENGINE_DESCRIBE(App::AnimalGoodsSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::BreedAnimalSettingsItem) {
    type.Field("nameID", &BreedAnimalSettingsItem::nameID);
    type.Field("descriptionID", &BreedAnimalSettingsItem::descriptionID);
    type.Field("icon", &BreedAnimalSettingsItem::icon);
    type.Field("prices", &BreedAnimalSettingsItem::prices);
    type.Field("transformSetting", &BreedAnimalSettingsItem::transformSetting);
    type.Field("m_AssetReferenceSprite", &BreedAnimalSettingsItem::m_AssetReferenceSprite);
    type.Field("m_Path", &BreedAnimalSettingsItem::m_Path);
    type.Field("m_PreviewSettings", &BreedAnimalSettingsItem::m_PreviewSettings);
    // The variant lists run in parallel: entry 1 of the base prices belongs to entry 1 of the
    // multipliers. A new variant needs an entry in both, since GetSellPrice reads them with one
    // index and no range check. The name list may stay short, as GetVariantName allows for that.
    type.Field("blueprintVariants", &BreedAnimalSettingsItem::blueprintVariants);
    type.Field("blueprintVariantsNamesIDs", &BreedAnimalSettingsItem::blueprintVariantsNamesIDs);
    type.Field("blueprintVariantsBaseSellPrice", &BreedAnimalSettingsItem::blueprintVariantsBaseSellPrice);
    type.Field("blueprintVariantsSellPriceLevelMult", &BreedAnimalSettingsItem::blueprintVariantsSellPriceLevelMult);
    type.Field("blueprintVariantsIcons", &BreedAnimalSettingsItem::blueprintVariantsIcons);
    type.Field("smallIcon", &BreedAnimalSettingsItem::smallIcon);
    type.Field("minHealth", &BreedAnimalSettingsItem::minHealth);
    type.Field("maxHealth", &BreedAnimalSettingsItem::maxHealth);
    type.Field("walkSpeed", &BreedAnimalSettingsItem::walkSpeed);
    type.Field("runSpeed", &BreedAnimalSettingsItem::runSpeed);
    type.Field("minScale", &BreedAnimalSettingsItem::minScale);
    type.Field("maxScale", &BreedAnimalSettingsItem::maxScale);
    type.Field("goods", &BreedAnimalSettingsItem::goods);
    type.Field("attackRange", &BreedAnimalSettingsItem::attackRange);
    type.Field("minDamage", &BreedAnimalSettingsItem::minDamage);
    type.Field("maxDamage", &BreedAnimalSettingsItem::maxDamage);
    type.Field("baseFedTime", &BreedAnimalSettingsItem::baseFedTime);
    type.Field("lifeExpectancy", &BreedAnimalSettingsItem::lifeExpectancy);
    type.Field("hungrySurvivalTime", &BreedAnimalSettingsItem::hungrySurvivalTime);
    type.Field("baseFoodConsumption", &BreedAnimalSettingsItem::baseFoodConsumption);
    type.Field("foodConsumptionAdditionByLevel", &BreedAnimalSettingsItem::foodConsumptionAdditionByLevel);
    // Together with the current level this sets the feeding time that GetNeededSecondsToNextLevel
    // returns.
    type.Field("fedMinutesByLevelMultiplier", &BreedAnimalSettingsItem::fedMinutesByLevelMultiplier);
    type.Field("possibleBehaviors", &BreedAnimalSettingsItem::possibleBehaviors);
    type.Field("scaredTime", &BreedAnimalSettingsItem::scaredTime);
    type.Field("goFeedTime", &BreedAnimalSettingsItem::goFeedTime);
    // Idle and bark times are given as lower and upper bounds, as are health, scale and damage;
    // their order is not checked here.
    type.Field("idleMinTime", &BreedAnimalSettingsItem::idleMinTime);
    type.Field("idleMaxTime", &BreedAnimalSettingsItem::idleMaxTime);
    type.Field("barkMinTime", &BreedAnimalSettingsItem::barkMinTime);
    type.Field("barkMaxTime", &BreedAnimalSettingsItem::barkMaxTime);
    type.Field("maxLevel", &BreedAnimalSettingsItem::maxLevel);
}
ENGINE_DESCRIBE(App::BreedAnimalSettings) { DescribeItems(type); }

namespace App {

// Gives the variant's own name if the animal has a list of names, and otherwise the name of the
// animal.
const std::string& BreedAnimalSettingsItem::GetVariantName(int variantIndex) const {
    // A list of one name counts as none: with one id, variant 0 also gets nameID. From two ids on,
    // variantIndex is used directly and has to lie inside the list.
    const bool hasOwnNames = blueprintVariantsNamesIDs.Count() >= 2;
    return LocalizationManager::GetLocalizedText(hasOwnNames ? blueprintVariantsNamesIDs[size_t(variantIndex)] : nameID);
}

// The price grows by the same step with each level and is then shifted by a percentage. With base
// 200, multiplier 0.5, level 3 and offset 25, the step is 100, the price before the shift 400 and
// the result 500. An offset of -25 gives 300.
int BreedAnimalSettingsItem::GetSellPrice(int variantIndex, int level, float randomOffset) const {
    const float base = float(blueprintVariantsBaseSellPrice[size_t(variantIndex)]);
    // The multiplier is a share of the base price, not a sum of money, so raising the base also
    // raises the step.
    const float growth = blueprintVariantsSellPriceLevelMult[size_t(variantIndex)] * base;
    // Level 1 adds no step and gives the plain base. The cast cuts the fraction off at the very
    // end, so the shift is worked out on the unrounded price.
    return int((randomOffset / 100 + 1) * (growth * float(level - 1) + base));
}

// The time is worked out in minutes and then turned into seconds. With multiplier 2 and level 3 it
// is (2 * 4 + 1) * 60 = 540 seconds.
int BreedAnimalSettingsItem::GetNeededSecondsToNextLevel(int currentLevel) const {
    // The level is raised by one, so level 0 still depends on the multiplier, and the extra minute
    // keeps the result at 60 seconds if the multiplier is 0.
    return int((fedMinutesByLevelMultiplier * float(currentLevel + 1) + 1) * 60);
}

}
