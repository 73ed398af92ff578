/*
 * Rates haircuts against a wish and turns the rating into money, experience, a tip and the reward
 * for the whole visit. HairCutResultManager counts the stars and asks the providers, which look up
 * the row for that rating in their own tables. Rating a haircut does not record it: the stars
 * enter the visit's average when the accept message arrives at LevelCompletedRewardProvider. The
 * total is worked out from those collected stars at the moment it is asked for.
 */
#include "activities/hairsalon/HairCutResults.h"
#include "activities/hairsalon/HairItems.h"
#include "activities/hairsalon/SalonLevels.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/RewardsSettings.h"

ENGINE_DESCRIBE(App::HairDresser::PerStarSettingBase) {
    ENGINE_FIELD(isPercentFromPrice);
    ENGINE_FIELD(starsCount);
    ENGINE_FIELD(reward);
}
ENGINE_DESCRIBE(App::HairDresser::LevelCompletedRewardPerStarSettings) { ENGINE_FIELD(totalReward); }
ENGINE_DESCRIBE(App::HairDresser::HairCutRewardSettings) {
    ENGINE_FIELD(levelID);
    ENGINE_FIELD(perStarSettings);
}
ENGINE_DESCRIBE(App::HairDresser::LevelCompletedRewardSettings) {
    ENGINE_FIELD(levelID);
    ENGINE_FIELD(perStarSettings);
}
ENGINE_DESCRIBE(App::HairDresser::PriceProvider) { ENGINE_FIELD(settings); }
ENGINE_DESCRIBE(App::HairDresser::ExperienceProvider) { ENGINE_FIELD(settings); }
ENGINE_DESCRIBE(App::HairDresser::PrivateBonusProvider) { ENGINE_FIELD(settings); }
ENGINE_DESCRIBE(App::HairDresser::LevelCompletedRewardProvider) { ENGINE_FIELD(settings); }
ENGINE_DESCRIBE(App::HairDresser::HairCutResultManager) {
    ENGINE_FIELD(privateBonusProvider);
    ENGINE_FIELD(priceProvider);
    ENGINE_FIELD(experienceProvider);
    ENGINE_FIELD(levelCompletedRewardProvider);
}

namespace App::HairDresser {

// Without a job for this level the factor is 1. The fraction is cut off after multiplying, so a
// tip of 15 with a factor of 1.5 gives 22.
int PrivateBonusProvider::GetRewardInt(const LevelSettings& level, int stars, int price) {
    const auto* job =
        SettingsManager::RewardsSettings()->MinigamesSettings().HairdressingJobSettings()[level.LevelID()];
    return int(float(ProviderBase::GetRewardInt(level, stars, price)) * (job ? job->RewardMultiplicator() : 1));
}

// The subscription is made with the same message, object and method that OnObjectDestroyed names
// to undo it; the two must be changed together.
void LevelCompletedRewardProvider::OnStartInitialize() {
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::ResultAccept, this,
                                     &LevelCompletedRewardProvider::OnAcceptResult);
    ProviderBase::OnStartInitialize();
}

// Without this, a later accept message would still be addressed to the destroyed object.
void LevelCompletedRewardProvider::OnObjectDestroyed() {
    ServiceLocator::UnsubscribeMessage(MessageID::HairDressing::ResultAccept, this,
                                       &LevelCompletedRewardProvider::OnAcceptResult);
}

void LevelCompletedRewardProvider::OnAcceptResult(const engine::Payload&, const engine::Payload& data) {
    // Data of another type is left out of the average. Each message adds one entry, so a haircut
    // accepted twice would count twice.
    if (const auto result = data.As<ResultViewDataContext>()) results.Add(result->StarsCount);
}

int LevelCompletedRewardProvider::GetStarsCount() const {
    int sum = 0;
    for (const int stars : results) sum += stars;
    // Ratings of 4 and 5 average 4.5 and give 4, while 3 and 4 average 3.5 and also give 4. The
    // test for an empty list avoids dividing by zero.
    return results.IsEmpty() ? 0 : int(std::nearbyint(float(sum) / float(results.Count())));
}

// The passed rating and price are ignored in favour of the visit's average and the row's own
// total. A percentage row with reward 50 and total 100 pays 50; a row with a plain amount pays
// that amount. Before the first accepted haircut it looks for a row of 0 stars, and without one
// pays 0.
int LevelCompletedRewardProvider::GetRewardInt(const LevelSettings& level, int, int) {
    const TPerStar* row = FindRow(level, GetStarsCount());
    return row ? row->RewardOf(row->TotalReward()) : 0;
}

void HairCutResultManager::OnStartInitialize() {
    // Both check methods dereference the level manager, so this must have run before either is
    // called.
    levelManager = ServiceLocator::Get<LevelManager>();
    SalonPiece::OnStartInitialize();
}

bool HairCutResultManager::IsChildsInitialized() const {
    return privateBonusProvider->IsOnStartInitialized() && priceProvider->IsOnStartInitialized();
}

std::shared_ptr<ResultViewDataContext> HairCutResultManager::CheckResult(const HairDressingClothesItem& item,
                                                                         const CustomerRequirement& requirement) {
    const HairDefinition &wish = requirement.HairDefinition(), &cut = item.HairDefinition();
    // Each comparison adds 0 or 1. If look and length match but price class and type do not, the
    // sum is 1 + 1 + 0 + 1 + 0 = 3 stars.
    const int stars = 1 + (wish.hairCutLookType == cut.hairCutLookType) +
                      (wish.hairCutPriceType == cut.hairCutPriceType) + (wish.hairLengthType == cut.hairLengthType) +
                      (wish.hairType == cut.hairType);
    const LevelSettings& level = levelManager->LevelSettings();
    // The price matters for percentage rows: 25 per cent of 90 is 22.5, which is cut to 22. A
    // rating without a row in a provider's table yields 0 there.
    return std::make_shared<ResultViewDataContext>(stars, priceProvider->GetReward(level, stars, item.Price()),
                                                   experienceProvider->GetReward(level, stars, item.Price()),
                                                   privateBonusProvider->GetReward(level, stars, item.Price()));
}

std::shared_ptr<CompletedGameResultDataContext> HairCutResultManager::CheckTotalResult() {
    // The zeros stand in for rating and price, which this provider does not use. The shown stars
    // and the reward come from the same average.
    return std::make_shared<CompletedGameResultDataContext>(
        levelCompletedRewardProvider->GetStarsCount(),
        levelCompletedRewardProvider->GetReward(levelManager->LevelSettings(), 0, 0));
}

}
