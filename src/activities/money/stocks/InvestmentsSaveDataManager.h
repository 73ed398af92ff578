#pragma once
#include "activities/money/stocks/InvestmentsSaveEntity.h"
#include "engine/scene/Component.h"
#include "foundation/save/PriceSettings.h"
#include "foundation/settings/catalogues/InvestmentsPreset.h"

namespace App {

class GameplayDirector;
class PlayerSaveEntity;
struct InvestmentLevel;

/// The rules of businesses: upgrades, campaigns and what they earn. Nothing runs by itself; screens call it.
class InvestmentsSaveDataManager final : public engine::Component {
    ENGINE_TYPE(InvestmentsSaveDataManager)
public:
    using Record = std::shared_ptr<InvestmentSaveDataItem>;
    using ID = const std::string&;

    void Initialize(const engine::Ref<GameplayDirector>& director);
    /// Made at the title's starting level when it is missing.
    Record GetOrCreate(ID investmentID) { return GetOrCreateData(GetPresetData(investmentID)); }
    InvestmentPresetData GetPresetData(ID investmentID) const;
    Record GetOrCreateData(const InvestmentPresetData& preset);
    Record FindSaveData(ID investmentID) const { return Records().Find(investmentID); }
    /// Levels count from 1; null for any other.
    static const InvestmentLevel* FindInvestmentLevel(ID investmentID, int level);

    bool CanUpgrade(ID investmentID) const;
    /// What has accrued waits for the next claim, at the new level's reward.
    bool TryUpgradeInvestmentItem(ID investmentID);
    /// A player who merely cannot pay gets no `error`.
    bool CanBuyMarketingItem(ID investmentID, ID marketingID, const PriceSettings& price, std::string& error) const;
    bool TryBuyMarketingItem(ID investmentID, ID marketingID, const PriceSettings& price, std::string& error);

    /// Pays all that is due and removes ended campaigns. False when nothing is.
    bool Claim();
    int GetTotalAcquiredRewards() { return GetTotalInvestmentAcquiredEarnings() + GetTotalMarketingAcquiredEarnings(); }
    int GetTotalInvestmentAcquiredEarnings();
    int GetTotalMarketingAcquiredEarnings();
    int GetInvestmentAcquiredReward(ID investmentID);
    PriceSettings GetMarketingAcquiredReward(ID investmentID);
    /// Of level 1 while it is not bought.
    int GetInvestmentPeriodReward(ID investmentID) const;
    PriceSettings GetMarketingPeriodReward(ID investmentID, ID marketingID) const;
    static int GetAmountWithSkillBonus(int amount);

    /// Starts a timer that has not run yet.
    const ReuseActionResult& Check(ReuseActionSaveData& timer, const DurationSettings& period);
    bool HasEnded(MarketingSaveDataItem& campaign);
    void Save();

private:
    InvestmentSaveDataItems& Records() const;
    const InvestmentLevel* NextLevel(ID investmentID) const;
    void RestartStartTimeStampItem(InvestmentSaveDataItem& record);

    engine::Ref<PlayerSaveEntity> m_Save;
    engine::Ref<GameplayDirector> m_GameplayDirector;
    ReuseActionController m_ReuseActionController{DateTimeType::Utc};
};

}
