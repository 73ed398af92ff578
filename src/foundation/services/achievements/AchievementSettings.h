#pragma once
#include "foundation/services/achievements/AchievementsShownGroup.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

/// Which things that the player owns count.
enum class BuyAchievementType : int32_t { Undefined = 0, BuyMasks = 1, BuyHats = 2, BuyGlasses = 3, BuyPlanes = 4 };
enum class AchievmentState : int32_t { NotCompleted = 0, Completed = 1 };

struct AchievementStoreData {
    ENGINE_RECORD(AchievementStoreData)
    std::string AchievementStoreID; ///< in the platform's game services
    bool IncludeIOSStore = true, IncludeAndroidStore = true;
};

/// One star.
struct AchievementReward {
    ENGINE_RECORD(AchievementReward)
    App::AchievementStoreData AchievementStoreData;
    int TargetValue = 0; ///< progress that earns it
    int MoneyReward = 0;
    int ExperienceReward = 0;
};

/// Something that the player does often; three stars can be earned.
class Achievement final : public SettingsItem, public IVendorProduct {
    ENGINE_TYPE(Achievement)
public:
    int m_TitleID = 0, m_DescriptionID = 0; ///< texts
    int Progress = 0;                       ///< of the player who plays
    AchievementReward OneStarReward, TwoStarReward, ThreeStarReward;
    bool IsBuyAchievement = false; ///< counted again from what the player owns
    BuyAchievementType BuyType = BuyAchievementType::Undefined;
    engine::List<GameTitle> UnsupportedGames;

    int GetStarCount() const;
    /// The next star's; 0 when there is none left. So are the rewards.
    int GetTargetProgress() const;
    int GetMoneyReward() const;
    int GetExperienceReward() const;
    /// The lowest number of all for a completed one, which so comes last.
    int GetProgressPercentage() const;
    AchievmentState State() const {
        return GetStarCount() == 3 ? AchievmentState::Completed : AchievmentState::NotCompleted;
    }
    /// Lists the rewards of the stars that it earns, the highest first. False when the achievement was complete.
    bool AddProgress(int addValue, bool isRequiredReport, engine::List<AchievementReward>& recievedRewards);
    /// The platform's game services know this star.
    static bool IsAvailableAchievement(const AchievementReward& tier);
    void ReportGamePlayServiceProggress(int progress) const;
    bool IsGameSupported(GameTitle title) const { return !UnsupportedGames.Contains(title); }

    const std::string& ID() const override { return SettingsItem::ID(); }
    int TitleID() const override { return m_TitleID; }
    int DescriptionID() const override { return m_DescriptionID; }
    const engine::Held<engine::Sprite>& Image() const override;
    const ShopPrices& Prices() const override;

private:
    const AchievementReward* NextReward() const;
};

class AchievementSettings final : public engine::Asset, public IVendorProductItemsProvider {
    ENGINE_TYPE(AchievementSettings)
public:
    engine::List<Achievement> Achievements;

    /// Says so when there is none.
    engine::Ref<Achievement> GetAchievement(std::string_view id);
    engine::Ref<Achievement> operator[](std::string_view id) { return GetAchievement(id); }
    bool IsSupportedInGUIVendorID() const override { return false; }
    engine::List<engine::Ref<IVendorProduct>> GetVendorProducts() override;
};

}
