/*
 * Pays a reward of money and experience, and pays it again after a completed advert. The calls
 * belong in the order SetRewards, Pay, Finish: Pay leaves the amounts standing so that the advert
 * can repeat them, and Announce clears them at the end.
 */
#include "activities/loot/DoubledRewardManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/services/ads/AdvertisimentManager.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::DoubledRewardManager) {}

namespace App {

void DoubledRewardManager::SetRewards(int money, int experience, std::string adInGameID) {
    moneyReward = money;
    xpReward = experience;
    m_AdInGameID = std::move(adInGameID);
}

void DoubledRewardManager::Pay() {
    AddGameMoney(moneyReward);
    ExperienceManager::AddExperience(m_GameplayDirector, this, xpReward);
}

void DoubledRewardManager::Finish(bool showAd) {
    // The announcement is then left to OnAdResult.
    if (showAd) return ShowAd();
    Announce();
    AdsUtils::TryInterstetialAd(m_GameplayDirector);
}

void DoubledRewardManager::OnAdResult(AdsShowResultType result) {
    RewardManagerBase::OnAdResult(result);
    if (result == AdsShowResultType::Completed) {
        AdvertisimentManager::Instance()->SaveData(m_AdInGameID);
        // The second payment: 500 paid at the start and 500 here make 1000.
        Pay();
    }
    // Done for every result, so without a completed advert the first payment simply stands.
    Announce();
}

void DoubledRewardManager::Announce() {
    // Sent before the amounts are cleared, so a receiver can still read them during the call.
    ServiceLocator::SendMessage(MessageID::Reward::DoubledRewardGained, this);
    moneyReward = xpReward = 0;
}

}
