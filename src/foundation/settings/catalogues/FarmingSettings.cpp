/*
 * Registers the farming data with the engine's description system and computes three things for an
 * animal breed: the name of one of its looks, the price of an animal and the time to its next
 * level. Name and price read lists that run in parallel, so the caller's look index has to be
 * valid in the lists involved. The other two results are plain formulas over the breed's settings,
 * cut down to whole numbers at the end.
 */
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "engine/core/Describe.h"
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"

// Names and numbers repeat the enum in the header, so a new or renumbered value has to be changed
// in both places.
ENGINE_DESCRIBE_ENUM(App::AnimalGoodsType) { type.values = {{"BoundedToAnimalsLife", 0}, {"CumulativelyProduced", 1}}; }
ENGINE_DESCRIBE_ENUM(App::AnimalBehaviour) {
    type.values = {{"Coward", 0}, {"FleeAfterHit", 1}, {"Defensive", 2}, {"DefendGroup", 3}, {"Aggressive", 4}};
}
ENGINE_DESCRIBE(App::FarmingSettings) {
    ENGINE_FIELD(cutGrassReward);
    ENGINE_FIELD(ploughFieldReward);
    ENGINE_FIELD(plantedSeedsReward);
    ENGINE_FIELD(wateredFieldReward);
    ENGINE_FIELD(resetFieldDuration);
    ENGINE_FIELD(foodDurationByFieldSize);
    ENGINE_FIELD(animalValuesRandomOffset);
    ENGINE_FIELD(foodRefillPrice);
    ENGINE_FIELD(clusterTakenReward);
}
ENGINE_DESCRIBE(App::GrownPlantSettingsItem) {
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(descriptionID);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(prices);
    ENGINE_FIELD(transformSetting);
    ENGINE_FIELD(m_Path);
    ENGINE_FIELD(m_BlueprintRef);
    ENGINE_FIELD(m_AssetReferenceSprite);
    ENGINE_FIELD(m_PreviewSettings);
    ENGINE_FIELD(meshType);
    ENGINE_FIELD(m_PlantMaterialRef);
    ENGINE_FIELD(seedsOnMeter);
    ENGINE_FIELD(seedsTexture);
    ENGINE_FIELD(harvestedFieldTexture);
    ENGINE_FIELD(startGrowingDelay);
    ENGINE_FIELD(startResetDelay);
    ENGINE_FIELD(timeToGrow);
    ENGINE_FIELD(timeToDead);
    ENGINE_FIELD(harvestedFieldReward);
    ENGINE_FIELD(cropTrailerSoldReward);
}
ENGINE_DESCRIBE(App::GrownPlantSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::AnimalGoodsSettingsItem) {
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(type);
    ENGINE_FIELD(unitsID);
    ENGINE_FIELD(unitsTotalID);
    ENGINE_FIELD(itemPrice);
}
ENGINE_DESCRIBE(App::AnimalGoodsSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::BreedAnimalSettingsItem) {
    ENGINE_FIELD(nameID);
    ENGINE_FIELD(descriptionID);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(prices);
    ENGINE_FIELD(transformSetting);
    ENGINE_FIELD(m_AssetReferenceSprite);
    ENGINE_FIELD(m_Path);
    ENGINE_FIELD(m_PreviewSettings);
    ENGINE_FIELD(blueprintVariants);
    ENGINE_FIELD(blueprintVariantsNamesIDs);
    ENGINE_FIELD(blueprintVariantsBaseSellPrice);
    ENGINE_FIELD(blueprintVariantsSellPriceLevelMult);
    ENGINE_FIELD(blueprintVariantsIcons);
    ENGINE_FIELD(smallIcon);
    ENGINE_FIELD(minHealth);
    ENGINE_FIELD(maxHealth);
    ENGINE_FIELD(walkSpeed);
    ENGINE_FIELD(runSpeed);
    ENGINE_FIELD(minScale);
    ENGINE_FIELD(maxScale);
    ENGINE_FIELD(goods);
    ENGINE_FIELD(attackRange);
    ENGINE_FIELD(minDamage);
    ENGINE_FIELD(maxDamage);
    ENGINE_FIELD(baseFedTime);
    ENGINE_FIELD(lifeExpectancy);
    ENGINE_FIELD(hungrySurvivalTime);
    ENGINE_FIELD(baseFoodConsumption);
    ENGINE_FIELD(foodConsumptionAdditionByLevel);
    ENGINE_FIELD(fedMinutesByLevelMultiplier);
    ENGINE_FIELD(possibleBehaviors);
    ENGINE_FIELD(scaredTime);
    ENGINE_FIELD(goFeedTime);
    ENGINE_FIELD(idleMinTime);
    ENGINE_FIELD(idleMaxTime);
    ENGINE_FIELD(barkMinTime);
    ENGINE_FIELD(barkMaxTime);
    ENGINE_FIELD(maxLevel);
}
ENGINE_DESCRIBE(App::BreedAnimalSettings) { DescribeItems(type); }

namespace App {

const std::string& BreedAnimalSettingsItem::GetVariantName(int variantIndex) const {
    // A list with no name or a single one counts as not filled in, and all looks then share the
    // breed's own name. With two or more, the list needs an entry for each look that can be asked
    // for.
    const bool hasOwnNames = blueprintVariantsNamesIDs.Count() >= 2;
    return LocalizationManager::GetLocalizedText(hasOwnNames ? blueprintVariantsNamesIDs[size_t(variantIndex)]
                                                             : nameID);
}

int BreedAnimalSettingsItem::GetSellPrice(int variantIndex, int level, float randomOffset) const {
    const float base = float(blueprintVariantsBaseSellPrice[size_t(variantIndex)]);
    // The multiplier is a share of this look's own base price, added once for each level above the
    // first.
    const float growth = blueprintVariantsSellPriceLevelMult[size_t(variantIndex)] * base;
    // Base 200, multiplier 0.5, level 3 and offset 25 give growth 100, then 100 * 2 + 200 = 400,
    // then 400 * 1.25 = 500. At level 1 the growth drops out. The cast cuts off the fraction
    // instead of rounding.
    return int((randomOffset / 100 + 1) * (growth * float(level - 1) + base));
}

int BreedAnimalSettingsItem::GetNeededSecondsToNextLevel(int currentLevel) const {
    // With the multiplier 1.5, level 1 needs 1.5 * 2 + 1 = 4 minutes, so 240 seconds. The cast
    // comes after the multiplication by 60, so part minutes count: level 0 gives 2.5 minutes and
    // 150 seconds, not 120.
    return int((fedMinutesByLevelMultiplier * float(currentLevel + 1) + 1) * 60);
}

}
