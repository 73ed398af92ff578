/*
 * Models what the progress tracker can hand out. The base holds the amounts, the daily flag and a
 * link to the settings record, and each final class adapts how one kind of reward is titled,
 * pictured or paid. Code that shows or pays a reward can work through the base's virtual methods
 * without knowing the kind. The kind itself is fixed by a template layer between the base and the
 * final classes. An icon set on the object takes precedence over the one its kind supplies.
 */
#pragma once
#include "activities/loot/RewardsHelper.h"

namespace App {

namespace ProgressTracker {
// Named only in the return type of a declaration below, so the full definition is not needed here.
class CurrencySettingsItem;
}

/// The model of a reward and how it stands in its preview.
struct BlueprintSettings {
    engine::AssetLink<engine::Blueprint> BlueprintReference; ///< empty where there is none
    App::TransformSetting TransformSetting;
};

/// A reward of the progress tracker, made when it is shown or paid.
class ProgressRewardItem : public SettingsItem {
    ENGINE_TYPE(ProgressRewardItem)
public:
    virtual std::string GetTitle() const;
    virtual engine::Held<engine::Sprite> GetIcon() const { return {}; }
    virtual void ClaimReward();
    // The return type is qualified because inside the class the plain name means this method.
    virtual App::BlueprintSettings BlueprintSettings() const { return {}; }

    // GetIcon is virtual, so the kind's own icon is the fallback; for a kind that does not
    // override it the result stays empty until rewardIcon is set.
    engine::Held<engine::Sprite> RewardIcon() const { return rewardIcon ? rewardIcon : GetIcon(); }
    void SetIcon(const engine::Held<engine::Sprite>& icon) { rewardIcon = icon; }
    int RewardAmount() const { return rewardAmount; }
    int XpAmount() const { return xpAmount; }
    bool IsDaily() const { return isDaily; }
    const std::string& SettingsId() const { return settingsId; }
    engine::Ref<App::SettingsItem> SettingsItem() const { return settingsItem; }
    /// What it gives exists and is not switched off.
    bool ValidateRewardSettingsItem() const { return settingsItem && !settingsItem->IsDisabled(); }

    static bool HasPreviewBlueprint(const ProgressRewardItem* reward);
    static std::shared_ptr<ProgressRewardItem> EmptyDisabledReward();

protected:
    ProgressRewardItem(ProgressRewardType type, std::string settingsId, int rewardAmount, int xpAmount, bool isDaily);

    std::string settingsId;
    engine::Ref<App::SettingsItem> settingsItem; ///< the record of what it gives
    ProgressRewardType rewardType;
    engine::Held<engine::Sprite> rewardIcon; ///< in place of the record's
    int rewardAmount, xpAmount;
    bool isDaily;
};

// Passes its template argument to the base constructor, so the final classes inherit a constructor
// without a type parameter and cannot be built with the wrong type.
template <ProgressRewardType type>
class ProgressRewardOf : public ProgressRewardItem {
public:
    ProgressRewardOf(std::string settingsId, int rewardAmount, int xpAmount, bool isDaily)
        : ProgressRewardItem(type, std::move(settingsId), rewardAmount, xpAmount, isDaily) {}
};

// The one kind here that overrides ClaimReward; the others are paid by the base's version.
class CurrencyProgressReward final : public ProgressRewardOf<ProgressRewardType::Currency> {
    ENGINE_TYPE(CurrencyProgressReward)
public:
    using ProgressRewardOf::ProgressRewardOf;

    std::string GetTitle() const override;
    engine::Held<engine::Sprite> GetIcon() const override;
    void ClaimReward() override;
    App::BlueprintSettings BlueprintSettings() const override;

    /// Ordinary money without a record.
    App::CurrencyType CurrencyType() const;
    void SetCycleCount(int count) { cycleCount = count; }
    static std::shared_ptr<CurrencyProgressReward> BasicMoneyReward(int day);

private:
    engine::Ref<ProgressTracker::CurrencySettingsItem> Currency() const;
    int IncreasedAmount() const;

    int cycleCount = 0; ///< passes through the calendar, each of which raises the amount
};

class LootBoxProgressReward final : public ProgressRewardOf<ProgressRewardType::LootBox> {
    ENGINE_TYPE(LootBoxProgressReward)
public:
    using ProgressRewardOf::ProgressRewardOf;
    std::string GetTitle() const override;
    App::BlueprintSettings BlueprintSettings() const override;
};

// Overrides the title alone: GetIcon stays empty, so a picture has to come from rewardIcon, and
// BlueprintSettings names no model.
class VehicleProgressReward final : public ProgressRewardOf<ProgressRewardType::Vehicle> {
    ENGINE_TYPE(VehicleProgressReward)
public:
    using ProgressRewardOf::ProgressRewardOf;
    std::string GetTitle() const override;
};

class WeaponProgressReward final : public ProgressRewardOf<ProgressRewardType::Weapon> {
    ENGINE_TYPE(WeaponProgressReward)
public:
    using ProgressRewardOf::ProgressRewardOf;
    std::string GetTitle() const override;
};

class ConsumableProgressReward final : public ProgressRewardOf<ProgressRewardType::Consumable> {
    ENGINE_TYPE(ConsumableProgressReward)
public:
    using ProgressRewardOf::ProgressRewardOf;
    std::string GetTitle() const override;
    engine::Held<engine::Sprite> GetIcon() const override;
    App::BlueprintSettings BlueprintSettings() const override;
};

}
