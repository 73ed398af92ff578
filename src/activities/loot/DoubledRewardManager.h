#pragma once
#include "activities/loot/RewardManagerBase.h"

namespace App {

/// What the doubled-reward dialog shows and answers to.
class IDoubledRewardContext {
public:
    virtual ~IDoubledRewardContext() = default;
    virtual const std::string& Message() const = 0;
    virtual void SetMessage(std::string message) = 0;
    virtual int RewardMoneyAmount() const = 0;
    virtual int RewardXPAmount() const = 0;
    virtual bool IsAdAvailable() const = 0;
    virtual const std::string& AdInGameID() const = 0;
    /// A completed advert pays the reward once more.
    virtual void Finish(bool showAd) = 0;
};

/// Money and experience that the player takes as they are or doubles with an advert.
class DoubledRewardManager final : public RewardManagerBase, public IDoubledRewardContext {
    ENGINE_TYPE(DoubledRewardManager)
public:
    void SetRewards(int money, int experience, std::string adInGameID);
    /// Pays the reward before its dialog opens, so quitting there does not lose it.
    void Pay();

    const std::string& Message() const override { return m_Message; }
    void SetMessage(std::string message) override { m_Message = std::move(message); }
    int RewardMoneyAmount() const override { return moneyReward; }
    int RewardXPAmount() const override { return xpReward; }
    bool IsAdAvailable() const override { return CanShowRewardedVideoAd(); }
    const std::string& AdInGameID() const override { return m_AdInGameID; }
    void Finish(bool showAd) override;

private:
    void OnAdResult(AdsShowResultType result) override;
    void Announce();

    int moneyReward = 0, xpReward = 0;
    std::string m_Message, m_AdInGameID;
};

}
