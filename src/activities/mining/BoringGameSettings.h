#pragma once
#include "activities/mining/MinerType.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Sprite.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/Setting.h"

namespace engine {

class AudioClip;
class Blueprint;
class TextFile;

}

namespace App {

/// Something that is dug out.
class MineralType final : public engine::Asset {
    ENGINE_TYPE(MineralType)
public:
    APP_SETTING(int, mineralId, Id)
    int mineralName = 0; ///< text
    engine::AssetLink<engine::Sprite> iconRef;
    int newAmountMinimum = 0;                          ///< in a new deposit
    int newAmountMaximum = 0;                          ///< one more than the most
    APP_SETTING(int, saleValueFactor, SaleValueFactor) ///< money for one
    APP_SETTING(float, chanceWeight, ChanceWeight)
    engine::List<engine::AssetLink<engine::Blueprint>> blueprintRefs;
    APP_SETTING(float, blueprintScale, BlueprintScale)

    const std::string& MineralName() const;
    int StartingAmount() const;
    std::pair<int, int> MinMaxStartingAmounts() const { return {newAmountMinimum, newAmountMaximum}; }
    const engine::AssetLink<engine::Blueprint>& RandomBlueprint() const;
    const engine::Held<engine::Sprite>& Icon() const { return m_Icon; }
    void LoadIcon() {
        if (!m_Icon) m_Icon = iconRef.Load();
    }
    void ReleaseIcon() { m_Icon = {}; }
    static std::string FormatDepositAmounts(int amount);
    static std::string FormatDepositAmountsRange(int from, int to);

private:
    engine::Held<engine::Sprite> m_Icon;
};

/// One level of deposits.
struct BoringDepositUpgrade {
    ENGINE_RECORD(BoringDepositUpgrade)
    int upgradeCost = 0;         ///< to the next level
    BoringContract cooldownTime; ///< until a deposit is full again
    float startingAmountFactor = 0;
};

/// The mining game.
class BoringGameSettings final : public engine::Asset {
    ENGINE_TYPE(BoringGameSettings)
public:
    APP_SETTING(engine::LayerMask, cellMask, CellMask) ///< ignored when the mine looks for neighbours
    APP_SETTING(float, excavationEffectHeight, ExcavationEffectHeight, 3.5f) ///< metres
    APP_SETTING(int, baseTunnelBlastCost, BaseTunnelBlastCost, 20000)
    APP_SETTING(engine::List<engine::AssetLink<engine::AudioClip>>, miningClipsRef, MiningClipsRefecenes)
    /// "One" first.
    APP_SETTING(engine::List<engine::AssetLink<engine::AudioClip>>, countdownClipsRef, CountdownClipsRefecenes)
    float flashDuration = 0.9f;    ///< seconds
    float alphaUpDuration = 0.35f; ///< part of the flash
    float alphaDownDuration = 0.65f;
    APP_SETTING(float, mapCameraStartingZoom, MapCameraStartingZoom, -200)
    APP_SETTING(float, baseMinerWait, BaseMinerWait, 5) ///< seconds between two blows
    APP_SETTING(engine::List<engine::Held<MinerType>>, minerTypes, AllMinerTypes)
    APP_SETTING(engine::List<engine::Held<MineralType>>, minerals, AllMinerals)
    engine::List<BoringDepositUpgrade> depositUpgrades;    ///< by level
    engine::AssetLink<engine::TextFile> mineralBalanceCsv; ///< for authors, as the next
    engine::AssetLink<engine::TextFile> depositUpgradesCsv;
    APP_SETTING(int, m_AdsMaxCount, AdsMaxCount, 6)
    APP_SETTING(int, m_AdsRestartHours, AdsRestartHours, 24)
    APP_SETTING(int, m_AdsRewardRemainingHours, AdsRewardRemainingHours, 4) ///< that an advert takes off a cooldown

    static constexpr CurrencyType MiningCurrency = CurrencyType::GameMoney;
    static constexpr float CellCoordFactor = 8;            ///< metres of a cell
    static constexpr float RayRange = 9;                   ///< of the neighbour raycast
    static constexpr float MiniMapInstanceFactor = 0.064f; ///< map units of a cell
    static constexpr float MiniMapDepositFactor = 0.016f;
    static constexpr float MiniMapViewScale = 4;
    static constexpr int MinerCountMax = 20;
    static constexpr int MaxMinersPerDeposit = 5;
    static constexpr float OffsetFromDeposit = 2;
    static constexpr float SampleRadius = 0.25f;
    static constexpr int MaxColliders = 10;
    static constexpr int AreaMask = 1;

    float AlphaUpDuration() const { return flashDuration * alphaUpDuration; } ///< seconds
    float AlphaDownDuration() const { return flashDuration * alphaDownDuration; }
    std::pair<engine::Ref<MineralType>, int> GetRandomMineral(int level) const;
    /// By weight. Minerals without any weight give the first with `isRequiredDefaultFirst`, else the last.
    engine::Ref<MineralType> GetWeightedMineral(bool isRequiredDefaultFirst) const;
    int GetRandomStartingAmount(const engine::Ref<MineralType>& mineral, int level) const;
    /// The level itself, or the last one there is.
    int CheckLevelIsNotMax(int level) const;
    float GetStartingAmountFactor(int level) const {
        return depositUpgrades[CheckLevelIsNotMax(level)].startingAmountFactor;
    }
    int GetCooldownTime(int level) const {
        return depositUpgrades[CheckLevelIsNotMax(level)].cooldownTime.TotalSeconds();
    }
    int GetDepositUpgradeCost(int level) const { return depositUpgrades[CheckLevelIsNotMax(level)].upgradeCost; }
    bool IsMaxDepositLevel(int level) const { return level >= depositUpgrades.Count() - 1; }
    /// Some mineral when none has that id.
    engine::Ref<MineralType> GetMineral(int id) const;
    engine::Ref<MinerType> GetMinerType(int id) const;
    int MaxMinerSpeed() const;
};

}
