/*
 * Registers the mine's tuning assets with the engine and answers questions about them: which
 * mineral a deposit gets, how much of it, and which miner type an id stands for. GetRandomMineral
 * draws a mineral by weight, then an amount that the deposit's level scales. The factor for that
 * level is looked up through CheckLevelIsNotMax, which holds a level past the table at the last
 * row.
 */
#include "activities/mining/BoringGameSettings.h"
#include "engine/assets/TextFile.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE(App::MineralType) {
    ENGINE_FIELD(mineralId);
    ENGINE_FIELD(mineralName);
    ENGINE_FIELD(iconRef);
    ENGINE_FIELD(newAmountMinimum);
    ENGINE_FIELD(newAmountMaximum);
    ENGINE_FIELD(saleValueFactor);
    ENGINE_FIELD(chanceWeight);
    ENGINE_FIELD(blueprintRefs);
    ENGINE_FIELD(blueprintScale);
}
ENGINE_DESCRIBE(App::BoringDepositUpgrade) {
    ENGINE_FIELD(upgradeCost);
    ENGINE_FIELD(cooldownTime);
    ENGINE_FIELD(startingAmountFactor);
}
ENGINE_DESCRIBE(App::BoringGameSettings) {
    ENGINE_FIELD(cellMask);
    ENGINE_FIELD(excavationEffectHeight);
    ENGINE_FIELD(baseTunnelBlastCost);
    ENGINE_FIELD(miningClipsRef);
    ENGINE_FIELD(countdownClipsRef);
    ENGINE_FIELD(flashDuration);
    ENGINE_FIELD(alphaUpDuration);
    ENGINE_FIELD(alphaDownDuration);
    ENGINE_FIELD(mapCameraStartingZoom);
    ENGINE_FIELD(baseMinerWait);
    ENGINE_FIELD(minerTypes);
    ENGINE_FIELD(minerals);
    ENGINE_FIELD(depositUpgrades);
    ENGINE_FIELD(mineralBalanceCsv);
    ENGINE_FIELD(depositUpgradesCsv);
    ENGINE_FIELD(m_AdsMaxCount);
    ENGINE_FIELD(m_AdsRestartHours);
    ENGINE_FIELD(m_AdsRewardRemainingHours);
}

namespace App {

std::string MineralType::FormatDepositAmounts(int amount) { return engine::Format("{0:N0}", amount); }
std::string MineralType::FormatDepositAmountsRange(int from, int to) {
    return engine::Format("{0:N0} -> {1:N0}", from, to);
}
const std::string& MineralType::MineralName() const { return LocalizationManager::GetLocalizedText(mineralName); }
// The upper bound is exclusive, so 10 and 20 give 10 to 19.
int MineralType::StartingAmount() const { return engine::Random::Range(newAmountMinimum, newAmountMaximum); }
const engine::AssetLink<engine::Blueprint>& MineralType::RandomBlueprint() const {
    // Count() is an exclusive bound, so the index stays inside the list, which must hold at least
    // one blueprint.
    return blueprintRefs[engine::Random::Range(0, blueprintRefs.Count())];
}

std::pair<engine::Ref<MineralType>, int> BoringGameSettings::GetRandomMineral(int level) const {
    const auto mineral = GetWeightedMineral(false);
    return {mineral, GetRandomStartingAmount(mineral, level)};
}

engine::Ref<MineralType> BoringGameSettings::GetWeightedMineral(bool isRequiredDefaultFirst) const {
    float total = 0, sum = 0;
    for (const auto& mineral : minerals) total += mineral->chanceWeight;
    const float drawn = engine::Random::Range(0.0f, total);
    // Walks the running sum until it passes the draw: with weights 1 and 3, a draw of 2.5 skips
    // the first (1) and takes the second (4). The strict comparison keeps a weightless mineral
    // from winning here on a draw of 0.
    for (const auto& mineral : minerals)
        if ((sum += mineral->chanceWeight) > drawn) return mineral;
    return isRequiredDefaultFirst ? minerals.First() : minerals.Last();
}

int BoringGameSettings::GetRandomStartingAmount(const engine::Ref<MineralType>& mineral, int level) const {
    // The cast drops the fraction: a factor of 1.5 on 7 gives 10.
    return int(GetStartingAmountFactor(level) * float(mineral->StartingAmount()));
}

// With three levels, 3 logs an error and becomes 2. A level below 0 comes back unchanged, so
// callers have to keep it at 0 or more.
int BoringGameSettings::CheckLevelIsNotMax(int level) const {
    if (level < depositUpgrades.Count()) return level;
    engine::Log::Error("Level was over max");
    return depositUpgrades.Count() - 1;
}

engine::Ref<MineralType> BoringGameSettings::GetMineral(int id) const {
    const auto* found = minerals.Find([&](const auto& mineral) { return mineral->mineralId == id; });
    // The fallback is a fresh weighted draw, so the same unknown id can give different minerals on
    // two calls.
    return found ? engine::Ref<MineralType>(*found) : GetWeightedMineral(true);
}

engine::Ref<MinerType> BoringGameSettings::GetMinerType(int id) const {
    if (const auto* found = minerTypes.Find([&](const auto& type) { return type->id == id; })) return *found;
    engine::Log::Error("No matching asset - {0}", id);
    return {};
}

int BoringGameSettings::MaxMinerSpeed() const {
    // This stays the result when no type has a level.
    int most = -1;
    for (const auto& type : minerTypes)
        for (const BoringMinerUpgrade& level : type->boringMinerUpgrades) most = std::max(most, level.speed);
    return most;
}

}
