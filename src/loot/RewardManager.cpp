/*
 * Describes the reward manager to the engine and defines its reward and advert calls, which go to
 * engine::NotBuiltYet; the two questions return its result as bool.
 */
#include "loot/RewardManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::RewardManager) {}

namespace App {

void RewardManager::ResetRewardStates() { engine::NotBuiltYet(); }
bool RewardManager::HasAnyRewardCompleted() const { return engine::NotBuiltYet(); }
void RewardManager::AssignWaitingRewards() { engine::NotBuiltYet(); }
bool RewardManager::CanShowInterestialAd() const { return engine::NotBuiltYet(); }
void RewardManager::ShowInterstitialAd() { engine::NotBuiltYet(); }

}
