/*
 * Describes the achievement data by name and works out stars, progress and rewards from it. Stars
 * are not stored: they follow from comparing Progress with the three target values, so AddProgress
 * counts them before and after a change to learn which were just earned. NextReward picks the star
 * being worked on, and the target, money, experience and percentage getters build on it. The
 * targets must rise from the first star to the third, since GetStarCount tests from the top and
 * NextReward from the bottom.
 */
#include "foundation/services/achievements/AchievementSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/services/AchievementService.h"

ENGINE_DESCRIBE_ENUM(App::AchievementsShownGroup) { type.values = {{"All", 0}, {"NotCompleted", 1}, {"Completed", 2}}; }
ENGINE_DESCRIBE_ENUM(App::BuyAchievementType) {
    type.values = {{"Undefined", 0}, {"BuyMasks", 1}, {"BuyHats", 2}, {"BuyGlasses", 3}, {"BuyPlanes", 4}};
}
ENGINE_DESCRIBE(App::AchievementStoreData) {
    ENGINE_FIELD(AchievementStoreID);
    ENGINE_FIELD(IncludeIOSStore);
    ENGINE_FIELD(IncludeAndroidStore);
}
ENGINE_DESCRIBE(App::AchievementReward) {
    ENGINE_FIELD(AchievementStoreData);
    ENGINE_FIELD(TargetValue);
    ENGINE_FIELD(MoneyReward);
    ENGINE_FIELD(ExperienceReward);
}
ENGINE_DESCRIBE(App::Achievement) {
    // Named by hand, as the described name lacks the member's prefix; TitleID itself is a method
    // here.
    type.Field("TitleID", &Achievement::m_TitleID);
    type.Field("DescriptionID", &Achievement::m_DescriptionID);
    ENGINE_FIELD(OneStarReward);
    ENGINE_FIELD(TwoStarReward);
    ENGINE_FIELD(ThreeStarReward);
    ENGINE_FIELD(IsBuyAchievement);
    ENGINE_FIELD(BuyType);
    ENGINE_FIELD(UnsupportedGames);
}
ENGINE_DESCRIBE(App::AchievementSettings) { ENGINE_FIELD(Achievements); }

namespace App {

// With targets 10, 50 and 100, a Progress of 10 has earned the first star and gives the second; at
// 100 the result is null, which callers must check.
const AchievementReward* Achievement::NextReward() const {
    for (const AchievementReward* reward : {&OneStarReward, &TwoStarReward, &ThreeStarReward})
        if (Progress < reward->TargetValue) return reward;
    return nullptr;
}

// The list is emptied first, so a caller that reuses it gets no old rewards even when the result
// is false.
bool Achievement::AddProgress(int addValue, bool isRequiredReport, engine::List<AchievementReward>& recievedRewards) {
    recievedRewards.Clear();
    if (Progress >= ThreeStarReward.TargetValue) return false;
    const int starsBefore = GetStarCount();
    // The sum is made in 64 bits so that a large amount cannot overflow, then held between 0 and
    // the last target. A negative amount lowers the progress and can take stars away.
    Progress = int(std::clamp<int64_t>(int64_t(Progress) + addValue, 0, ThreeStarReward.TargetValue));
    const AchievementReward* tiers[] = {&OneStarReward, &TwoStarReward, &ThreeStarReward};
    // With targets 10, 50 and 100, going from 8 to 68 takes the stars from 0 to 2, so tiers[1] and
    // then tiers[0] are added.
    for (int stars = GetStarCount(); stars > starsBefore; --stars) recievedRewards.Add(*tiers[stars - 1]);
    if (isRequiredReport) ReportGamePlayServiceProggress(Progress);
    return true;
}

bool Achievement::IsAvailableAchievement(const AchievementReward& tier) {
    return tier.AchievementStoreData.IncludeAndroidStore && !tier.AchievementStoreData.AchievementStoreID.empty();
}

// Sends one percentage per known star, not one for the whole achievement: progress 25 gives 100
// for a target of 10 and 50 for a target of 50. The 100.0 keeps the fraction. For progress of 0 or
// more, a zero target takes the 100 branch and is not divided by.
void Achievement::ReportGamePlayServiceProggress(int progress) const {
    for (const AchievementReward* tier : {&OneStarReward, &TwoStarReward, &ThreeStarReward})
        if (IsAvailableAchievement(*tier))
            AchievementService::UpdateAchievementProgress(
                {tier->AchievementStoreData.AchievementStoreID,
                 progress < tier->TargetValue ? progress * 100.0 / tier->TargetValue : 100});
}

int Achievement::GetStarCount() const {
    return Progress >= ThreeStarReward.TargetValue ? 3
           : Progress >= TwoStarReward.TargetValue ? 2
           : Progress >= OneStarReward.TargetValue ? 1
                                                   : 0;
}

int Achievement::GetTargetProgress() const { return NextReward() ? NextReward()->TargetValue : 0; }
int Achievement::GetMoneyReward() const { return NextReward() ? NextReward()->MoneyReward : 0; }
int Achievement::GetExperienceReward() const { return NextReward() ? NextReward()->ExperienceReward : 0; }

// The fraction is cut off: 1 of 3 gives 33. A target of 0 would be a division by zero, so it is
// answered first.
int Achievement::GetProgressPercentage() const {
    const int target = GetTargetProgress();
    return target == 0 ? std::numeric_limits<int>::min() : int(float(Progress) * 100 / float(target));
}

const engine::Held<engine::Sprite>& Achievement::Image() const {
    // Static because a reference is returned, which must outlive the call.
    static const engine::Held<engine::Sprite> none;
    return none;
}

const ShopPrices& Achievement::Prices() const {
    static const ShopPrices none;
    return none;
}

// An empty ID gives an empty result silently; an unknown one is also logged as an error.
engine::Ref<Achievement> AchievementSettings::GetAchievement(std::string_view id) {
    if (id.empty()) return {};
    Achievement* found = Achievements.Find([&](const Achievement& achievement) { return achievement.ID() == id; });
    if (!found) engine::Log::Error("Achievement ID [{0}] does not exist", id);
    return found;
}

engine::List<engine::Ref<IVendorProduct>> AchievementSettings::GetVendorProducts() {
    engine::List<engine::Ref<IVendorProduct>> products;
    for (Achievement& achievement : Achievements) products.Add(&achievement);
    return products;
}

}
