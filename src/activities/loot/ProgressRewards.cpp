/*
 * Implements the rewards of the progress track: what each one shows and what happens when it is
 * claimed. A reward stores a type and a settings ID, and FindRecord turns these into a catalogue
 * record for titles, icons and blueprints. Claiming passes the record to CollectServices once for
 * each unit, except that a currency goes to its own service as one sum. The derived classes differ
 * mainly in how they read the record.
 */
#include "activities/loot/ProgressRewards.h"
#include "activities/loot/CollectServices.h"
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/Errors.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"

ENGINE_DESCRIBE(App::ProgressRewardItem) {}
ENGINE_DESCRIBE(App::CurrencyProgressReward) {}
ENGINE_DESCRIBE(App::LootBoxProgressReward) {}
ENGINE_DESCRIBE(App::VehicleProgressReward) {}
ENGINE_DESCRIBE(App::WeaponProgressReward) {}
ENGINE_DESCRIBE(App::ConsumableProgressReward) {}

namespace App {
namespace {

// Null if the catalogue itself is missing, so callers need to check only the result.
template <class Catalogue>
engine::Ref<SettingsItem> FindIn(const engine::Ref<Catalogue>& catalogue, const std::string& id) {
    return catalogue ? engine::Ref<SettingsItem>(catalogue->Find(id)) : nullptr;
}

// Each type has its own catalogue. The results are brought to the common SettingsItem, which the
// derived classes cast back to the type they expect.
engine::Ref<SettingsItem> FindRecord(ProgressRewardType type, const std::string& id) {
    switch (type) {
    case ProgressRewardType::Currency: {
        const auto tracker = SettingsManager::ProgressTrackerSettings();
        return tracker ? engine::Ref<SettingsItem>(tracker->GetCurrencySettings(id)) : nullptr;
    }
    case ProgressRewardType::LootBox: return FindIn(SettingsManager::LootBoxSettings(), id);
    case ProgressRewardType::Vehicle: {
        const auto vehicles = SettingsManager::VehicleSettings();
        return vehicles ? engine::Ref<SettingsItem>(vehicles->GetSettings(id)) : nullptr;
    }
    case ProgressRewardType::Weapon: return FindIn(SettingsManager::WeaponSettings(), id);
    case ProgressRewardType::Consumable: return FindIn(SettingsManager::ConsumableSettings(), id);
    }
    // Reached for a type that the switch does not handle, so a new type needs its own case above.
    return {};
}

// Takes the ID of game money from the tracker settings, so the constructor can find the record by
// the same lookup as for other rewards.
std::shared_ptr<CurrencyProgressReward> MoneyReward(int amount, int xpAmount, bool isDaily) {
    const auto tracker = SettingsManager::ProgressTrackerSettings();
    const auto money = tracker ? tracker->GetCurrencySettings(CurrencyType::GameMoney) : nullptr;
    return std::make_shared<CurrencyProgressReward>(money ? money->ID() : "", amount, xpAmount, isDaily);
}

// Asks for the director on each call and stores nothing, so the result belongs to the director
// registered at that moment.
engine::Ref<CollectServices> Collectors() {
    const auto director = ServiceLocator::Get<GameplayDirectorBase>();
    return director ? director->GetManager<CollectServices>() : nullptr;
}

}

// The parameter id is moved from, so the lookup uses settingsId. Members are initialised in the
// order of their declaration, and settingsId must therefore stay declared before settingsItem.
ProgressRewardItem::ProgressRewardItem(ProgressRewardType type, std::string id, int rewardAmount, int xpAmount,
                                       bool isDaily)
    : settingsId(std::move(id)),
      settingsItem(FindRecord(type, settingsId)),
      rewardType(type),
      rewardAmount(rewardAmount),
      xpAmount(xpAmount),
      isDaily(isDaily) {}

// A single piece shows no number: 1 gives an empty text, 3 gives "3".
std::string ProgressRewardItem::GetTitle() const { return rewardAmount < 2 ? "" : std::to_string(rewardAmount); }

// Looks the record up afresh, and claims nothing if it is missing or cannot be collected. An
// amount of 3 means three separate calls, each with saving and the message switched on.
void ProgressRewardItem::ClaimReward() {
    const auto record = FindRecord(rewardType, settingsId).As<ICollectableItem>();
    if (!record) return;
    for (int i = 0; i < rewardAmount; ++i) Collectors()->Collect(record, true, true);
}

// Loot boxes, weapons and consumables count as having one in any case. Vehicles and currencies do
// so only while they have no rewardIcon, and a null reward never does.
bool ProgressRewardItem::HasPreviewBlueprint(const ProgressRewardItem* reward) {
    if (!reward) return false;
    const bool isDrawn =
        reward->rewardType == ProgressRewardType::Vehicle || reward->rewardType == ProgressRewardType::Currency;
    return !isDrawn || !reward->rewardIcon;
}

std::shared_ptr<ProgressRewardItem> ProgressRewardItem::EmptyDisabledReward() {
    const auto reward = MoneyReward(0, 0, false);
    reward->SetIsDisabled(true);
    return reward;
}

// Null if the record is missing or of another type, which the methods below check for.
engine::Ref<ProgressTracker::CurrencySettingsItem> CurrencyProgressReward::Currency() const {
    return settingsItem.As<ProgressTracker::CurrencySettingsItem>();
}

// Used by both the title and the claim, so the number shown and the sum paid follow the same rule.
int CurrencyProgressReward::IncreasedAmount() const {
    return SettingsManager::DailyRewardsSettings()->DailyRewardIncrease(cycleCount, rewardAmount);
}

std::string CurrencyProgressReward::GetTitle() const {
    const auto currency = Currency();
    // N0 groups the digits and drops decimals, so 1500 reads "1,500" in an English format. Whether
    // a number appears depends on the amount before the increase.
    return (rewardAmount > 1 ? engine::Format("{0:N0}", IncreasedAmount()) : "") + " " +
           (currency ? currency->Title() : "");
}

engine::Held<engine::Sprite> CurrencyProgressReward::GetIcon() const {
    const auto currency = Currency();
    return currency ? currency->Icon() : nullptr;
}

// Replaces the loop of the base class: 1000 in money is one call with the whole sum, not a
// thousand calls.
void CurrencyProgressReward::ClaimReward() {
    Collectors()->GetCollectService<CurrencyCollectService>()->Collect(
        RewardBaseData(IncreasedAmount(), CurrencyType()), true);
}

BlueprintSettings CurrencyProgressReward::BlueprintSettings() const {
    const auto currency = Currency();
    if (!currency) return {};
    return {currency->BlueprintReference(), currency->TransformSetting()};
}

// Falls back to game money without a record. The enum is written with App:: because the method
// hides its name.
CurrencyType CurrencyProgressReward::CurrencyType() const {
    const auto currency = Currency();
    return currency ? currency->CurrencyType() : App::CurrencyType::GameMoney;
}

// Grows with the day: day 3 gives 3 * 1000 = 3000 money and 3 * 5 + 25 = 40 experience.
std::shared_ptr<CurrencyProgressReward> CurrencyProgressReward::BasicMoneyReward(int day) {
    return MoneyReward(day * 1000, day * 5 + 25, true);
}

// The cast is used without a check, so the title may be asked for only when the box record was
// found.
std::string LootBoxProgressReward::GetTitle() const {
    return ProgressRewardItem::GetTitle() + " " + settingsItem.Cast<LootBoxSettingsItem>()->Title();
}

BlueprintSettings LootBoxProgressReward::BlueprintSettings() const {
    const auto box = settingsItem.As<LootBoxSettingsItem>();
    // An empty result stands for no preview, so callers have to allow for one without a blueprint.
    if (!box) return {};
    return {box->BlueprintReference(), box->TransformSetting()};
}

std::string VehicleProgressReward::GetTitle() const {
    return ProgressRewardItem::GetTitle() + " " + engine::ToUpper(settingsItem.Cast<VehicleSettingsItem>()->Name());
}

// Leaves out the amount that the vehicle and consumable titles put in front.
std::string WeaponProgressReward::GetTitle() const {
    return engine::ToUpper(LocalizationManager::GetLocalizedText(settingsItem.Cast<WeaponSettingsItem>()->NameID()));
}

// The record holds the ID of a text, so it is localised first and the result is put into capitals.
std::string ConsumableProgressReward::GetTitle() const {
    return ProgressRewardItem::GetTitle() + " " +
           engine::ToUpper(
               LocalizationManager::GetLocalizedText(settingsItem.Cast<ConsumableSettingsItem>()->TitleID()));
}

// Unlike the title, this copes with a missing record and returns null.
engine::Held<engine::Sprite> ConsumableProgressReward::GetIcon() const {
    const auto consumable = settingsItem.As<ConsumableSettingsItem>();
    return consumable ? consumable->Image() : nullptr;
}

BlueprintSettings ConsumableProgressReward::BlueprintSettings() const {
    const auto consumable = settingsItem.As<ConsumableSettingsItem>();
    if (!consumable) return {};
    return {consumable->BlueprintReference(), consumable->TransformSetting()};
}

}
