#include "activities/loot/DoubledRewardManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/services/ads/AdsUtils.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::DoubledRewardManager) {}

namespace App {

void DoubledRewardManager::SetRewards(int money, int experience, std::string adInGameID) {
    moneyReward = money;
    xpReward = experience;
    m_AdInGameID = std::move(adInGameID);
}

void DoubledRewardManager::Finish(bool showAd) {
    if (showAd) return ShowAd();
    Pay(1);
    AdsUtils::TryInterstetialAd(m_GameplayDirector);
}

void DoubledRewardManager::OnAdResult(AdsShowResultType result) {
    RewardManagerBase::OnAdResult(result);
    Pay(result == AdsShowResultType::Completed ? 2 : 1);
}

void DoubledRewardManager::Pay(int multiplier) {
    AddGameMoney(moneyReward * multiplier);
    ExperienceManager::AddExperience(m_GameplayDirector, this, xpReward * multiplier);
    ServiceLocator::SendMessage(MessageID::Reward::DoubledRewardGained, this);
    moneyReward = xpReward = 0;
}

}
