#include "activities/mining/BoringGameSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/assets/TextFile.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::MineralType) {
    type.Field("mineralId", &MineralType::mineralId);
    type.Field("mineralName", &MineralType::mineralName);
    type.Field("iconRef", &MineralType::iconRef);
    type.Field("newAmountMinimum", &MineralType::newAmountMinimum);
    type.Field("newAmountMaximum", &MineralType::newAmountMaximum);
    type.Field("saleValueFactor", &MineralType::saleValueFactor);
    type.Field("chanceWeight", &MineralType::chanceWeight);
    type.Field("blueprintRefs", &MineralType::blueprintRefs);
    type.Field("blueprintScale", &MineralType::blueprintScale);
}
ENGINE_DESCRIBE(App::BoringDepositUpgrade) {
    type.Field("upgradeCost", &BoringDepositUpgrade::upgradeCost);
    type.Field("cooldownTime", &BoringDepositUpgrade::cooldownTime);
    type.Field("startingAmountFactor", &BoringDepositUpgrade::startingAmountFactor);
}
ENGINE_DESCRIBE(App::BoringGameSettings) {
    type.Field("cellMask", &BoringGameSettings::cellMask);
    type.Field("excavationEffectHeight", &BoringGameSettings::excavationEffectHeight);
    type.Field("baseTunnelBlastCost", &BoringGameSettings::baseTunnelBlastCost);
    type.Field("miningClipsRef", &BoringGameSettings::miningClipsRef);
    type.Field("countdownClipsRef", &BoringGameSettings::countdownClipsRef);
    type.Field("flashDuration", &BoringGameSettings::flashDuration);
    type.Field("alphaUpDuration", &BoringGameSettings::alphaUpDuration);
    type.Field("alphaDownDuration", &BoringGameSettings::alphaDownDuration);
    type.Field("mapCameraStartingZoom", &BoringGameSettings::mapCameraStartingZoom);
    type.Field("baseMinerWait", &BoringGameSettings::baseMinerWait);
    type.Field("minerTypes", &BoringGameSettings::minerTypes);
    type.Field("minerals", &BoringGameSettings::minerals);
    type.Field("depositUpgrades", &BoringGameSettings::depositUpgrades);
    type.Field("mineralBalanceCsv", &BoringGameSettings::mineralBalanceCsv);
    type.Field("depositUpgradesCsv", &BoringGameSettings::depositUpgradesCsv);
    type.Field("m_AdsMaxCount", &BoringGameSettings::m_AdsMaxCount);
    type.Field("m_AdsRestartHours", &BoringGameSettings::m_AdsRestartHours);
    type.Field("m_AdsRewardRemainingHours", &BoringGameSettings::m_AdsRewardRemainingHours);
}

namespace App {

std::string MineralType::FormatDepositAmounts(int amount) { return engine::Format("{0:N0}", amount); }
std::string MineralType::FormatDepositAmountsRange(int from, int to) { return engine::Format("{0:N0} -> {1:N0}", from, to); }
const std::string& MineralType::MineralName() const { return LocalizationManager::GetLocalizedText(mineralName); }
int MineralType::StartingAmount() const { return engine::Random::Range(newAmountMinimum, newAmountMaximum); }
const engine::AssetLink<engine::Blueprint>& MineralType::RandomBlueprint() const { return blueprintRefs[engine::Random::Range(0, blueprintRefs.Count())]; }

std::pair<engine::Ref<MineralType>, int> BoringGameSettings::GetRandomMineral(int level) const {
    const auto mineral = GetWeightedMineral(false);
    return {mineral, GetRandomStartingAmount(mineral, level)};
}

engine::Ref<MineralType> BoringGameSettings::GetWeightedMineral(bool isRequiredDefaultFirst) const {
    float total = 0, sum = 0;
    for (const auto& mineral : minerals) total += mineral->chanceWeight;
    const float drawn = engine::Random::Range(0.0f, total);
    for (const auto& mineral : minerals)
        if ((sum += mineral->chanceWeight) > drawn) return mineral;
    return isRequiredDefaultFirst ? minerals.First() : minerals.Last();
}

int BoringGameSettings::GetRandomStartingAmount(const engine::Ref<MineralType>& mineral, int level) const {
    return int(GetStartingAmountFactor(level) * float(mineral->StartingAmount()));
}

int BoringGameSettings::CheckLevelIsNotMax(int level) const {
    if (level < depositUpgrades.Count()) return level;
    engine::Log::Error("Level was over max");
    return depositUpgrades.Count() - 1;
}

engine::Ref<MineralType> BoringGameSettings::GetMineral(int id) const {
    const auto* found = minerals.Find([&](const auto& mineral) { return mineral->mineralId == id; });
    return found ? engine::Ref<MineralType>(*found) : GetWeightedMineral(true);
}

engine::Ref<MinerType> BoringGameSettings::GetMinerType(int id) const {
    if (const auto* found = minerTypes.Find([&](const auto& type) { return type->id == id; })) return *found;
    engine::Log::Error("No matching asset - {0}", id);
    return {};
}

int BoringGameSettings::MaxMinerSpeed() const {
    int most = -1;
    for (const auto& type : minerTypes)
        for (const BoringMinerUpgrade& level : type->boringMinerUpgrades) most = std::max(most, level.speed);
    return most;
}

}
