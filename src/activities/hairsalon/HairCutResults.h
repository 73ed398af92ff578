#pragma once
#include "activities/hairsalon/SalonPiece.h"
#include "engine/core/Payload.h"
#include "foundation/settings/catalogues/SalonSettings.h"

namespace App::HairDresser {

class CustomerRequirement;
class HairDressingClothesItem;
class LevelManager;

struct ResultViewDataContext final : engine::Object {
    ResultViewDataContext(int stars, int money, int experience, int privateBonus)
        : StarsCount(stars), RewardMoney(money), Experience(experience), PrivateBonus(privateBonus) {}
    void AddRewards(int add) { RewardMoney += add; }
    void AddExperience(int add) { Experience += add; }
    void AddPrivateBonus(int add) { PrivateBonus += add; }

    int StarsCount;              ///< 1..5
    int RewardMoney, Experience; ///< count towards the level only
    int PrivateBonus;            ///< the tip, which goes into the wallet
};

struct CompletedGameResultDataContext final : engine::Object {
    CompletedGameResultDataContext(int stars, int money) : StarsCount(stars), RewardMoney(money) {}
    void AddRewards(int add) { RewardMoney += add; }

    int StarsCount; ///< the visit's average
    int RewardMoney;
};

/// The figures of the salon's HUD.
struct GameViewDataContext {
    int Level = 0;
    float LevelProgress = 0; ///< 0..1
    float LevelExp = 0, LevelRequiredExp = 0;
    int CostsRequired = 0;
    float CostsProgress = 0; ///< 0..1
    float CostsEarned = 0;
};

struct PerStarSettingBase {
    ENGINE_RECORD(PerStarSettingBase)
    APP_SETTING(bool, isPercentFromPrice, IsPercentFromPrice)
    APP_SETTING(int, starsCount, StarsCount)
    APP_SETTING(int, reward, Reward) ///< an amount, or per cent

    int RewardOf(int price) const { return isPercentFromPrice ? int(float(reward) / 100 * float(price)) : reward; }
};
struct LevelCompletedRewardPerStarSettings : PerStarSettingBase {
    ENGINE_RECORD(LevelCompletedRewardPerStarSettings)
    APP_SETTING(int, totalReward, TotalReward, 100)
};

template <class T>
struct LevelSettingBase {
    using PerStar = T;
    int LevelID() const { return levelID; }
    const engine::List<T>& PerStarSettings() const { return perStarSettings; }

    int levelID = 0; ///< the first level that it applies to
    engine::List<T> perStarSettings;
};
struct HairCutRewardSettings : LevelSettingBase<PerStarSettingBase> {
    ENGINE_RECORD(HairCutRewardSettings)
};
struct LevelCompletedRewardSettings : LevelSettingBase<LevelCompletedRewardPerStarSettings> {
    ENGINE_RECORD(LevelCompletedRewardSettings)
};
using PricePerStarSettings = PerStarSettingBase;
using ExperiencePerStarSettings = PerStarSettingBase;
using PrivateBonusPerStarSettings = PerStarSettingBase;
using PriceSettings = HairCutRewardSettings;
using ExperienceSettings = HairCutRewardSettings;
using PrivateBonusSettings = HairCutRewardSettings;

/// A reward by rating. The table of the level at which it is first asked holds for the whole visit.
template <class TSettings>
class ProviderBase : public SalonPiece<> {
public:
    using TPerStar = TSettings::PerStar;

    /// `price` is that of the chosen haircut.
    int GetReward(const LevelSettings& level, int stars, int price) { return GetRewardInt(level, stars, price); }
    const TSettings* FindSettings(const LevelSettings& level) const {
        const TSettings* best = nullptr;
        for (const TSettings& each : settings)
            if (each.levelID <= level.LevelID() && (!best || each.levelID > best->levelID)) best = &each;
        return best;
    }
    static const TPerStar* FindPerStarSettings(const TSettings& table, int stars) {
        return table.perStarSettings.Find([&](const TPerStar& row) { return row.StarsCount() == stars; });
    }

protected:
    virtual int GetRewardInt(const LevelSettings& level, int stars, int price) {
        const TPerStar* row = FindRow(level, stars);
        return row ? row->RewardOf(price) : 0;
    }
    const TPerStar* FindRow(const LevelSettings& level, int stars) {
        if (!currentSetting) currentSetting = FindSettings(level);
        return currentSetting ? FindPerStarSettings(*currentSetting, stars) : nullptr;
    }

    engine::List<TSettings> settings;

private:
    const TSettings* currentSetting = nullptr; ///< in `settings`
};

class PriceProvider final : public ProviderBase<PriceSettings> {
    ENGINE_TYPE(PriceProvider)
};
class ExperienceProvider final : public ProviderBase<ExperienceSettings> {
    ENGINE_TYPE(ExperienceProvider)
};
/// The tip, times the job's multiplier for the level.
class PrivateBonusProvider final : public ProviderBase<PrivateBonusSettings> {
    ENGINE_TYPE(PrivateBonusProvider)
    int GetRewardInt(const LevelSettings& level, int stars, int price) override;
};

/// The reward for the whole game, by the average rating of the visit.
class LevelCompletedRewardProvider final : public ProviderBase<LevelCompletedRewardSettings> {
    ENGINE_TYPE(LevelCompletedRewardProvider)
public:
    void OnStartInitialize() override;
    /// Halves go to the even number; 0 before the first haircut.
    int GetStarsCount() const;

private:
    void OnObjectDestroyed() override;
    void OnAcceptResult(const engine::Payload& sender, const engine::Payload& data);
    int GetRewardInt(const LevelSettings& level, int stars, int price) override;

    engine::List<int> results; ///< the stars of every accepted haircut
};

class HairCutResultManager final : public SalonPiece<> {
    ENGINE_TYPE(HairCutResultManager)
public:
    void OnStartInitialize() override;
    bool IsChildsInitialized() const override;
    /// One star, and one more for each trait that matches the wish.
    std::shared_ptr<ResultViewDataContext> CheckResult(const HairDressingClothesItem& item,
                                                       const CustomerRequirement& requirement);
    std::shared_ptr<CompletedGameResultDataContext> CheckTotalResult();

private:
    engine::Ref<PrivateBonusProvider> privateBonusProvider;
    engine::Ref<PriceProvider> priceProvider;
    engine::Ref<ExperienceProvider> experienceProvider;
    engine::Ref<LevelCompletedRewardProvider> levelCompletedRewardProvider;
    engine::Ref<LevelManager> levelManager;
};

}
