/*
 * Applies the rules of businesses to the player's save: upgrades, campaigns, and the working out
 * and paying of rewards. Due amounts are not stored; they are computed on request from the
 * records, their timers and the settings, so the figures follow the current level. A single
 * controller serves the timers in turn. Initialize has to run before the methods that read or
 * change records, since they reach the save through it.
 */
#include "activities/money/stocks/InvestmentsSaveDataManager.h"

#include "activities/loot/CollectableLootItemSettings.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "foundation/settings/catalogues/InvestmentSettings.h"
#include "world/player/progression/SkillBonusProvider.h"

ENGINE_DESCRIBE(App::InvestmentsSaveDataManager) {}

namespace App {

using Investments = InvestmentsSaveDataManager;

void Investments::Initialize(const engine::Ref<GameplayDirector>& director) {
    m_GameplayDirector = director;
    m_Save = &director->Saves()->playerSave;
}

InvestmentSaveDataItems& Investments::Records() const { return m_Save->InvestmentsSaveEntityManager->Entity().Data(); }

void Investments::Save() { m_Save->InvestmentsSaveEntityManager->Save(); }

InvestmentPresetData Investments::GetPresetData(ID investmentID) const {
    // A business that the game configuration does not list still gets a preset, built from its ID
    // alone.
    const auto* preset = m_GameplayDirector->GameConfig()->Investments().Investments().Find(
        [&](const InvestmentPresetData& each) { return each.InvestmentID() == investmentID; });
    return preset ? *preset : InvestmentPresetData(investmentID);
}

Investments::Record Investments::GetOrCreateData(const InvestmentPresetData& preset) {
    // An existing record wins, so the preset's level matters just once, when the record is made.
    // Save is not called here; that is left to the caller.
    if (const Record known = FindSaveData(preset.InvestmentID())) return known;
    const auto made = std::make_shared<InvestmentSaveDataItem>();
    made->Initialize(preset.InvestmentID(), preset.Level());
    Records().Add(made);
    return made;
}

const InvestmentLevel* Investments::FindInvestmentLevel(ID investmentID, int level) {
    const auto settings = SettingsManager::InvestmentSettings()->Find(investmentID);
    if (!settings) return nullptr;
    settings->Initialize();
    return settings->Levels().Find([&](const InvestmentLevel& each) { return each.Level == level; });
}

const InvestmentLevel* Investments::NextLevel(ID investmentID) const {
    const Record record = FindSaveData(investmentID);
    // A missing record counts as level 0, so the next level is 1. At the top the lookup finds
    // nothing: with three levels, a business at 3 asks for 4 and gets null, which CanUpgrade reads
    // as no upgrade left.
    return FindInvestmentLevel(investmentID, (record ? record->m_Level : 0) + 1);
}

const ReuseActionResult& Investments::Check(ReuseActionSaveData& timer, const DurationSettings& period) {
    // Points the shared controller at this timer. A later call points it elsewhere, so a caller
    // that needs the result beyond the next check must copy it.
    m_ReuseActionController.Initialize(&timer, period);
    return m_ReuseActionController.Check();
}

bool Investments::HasEnded(MarketingSaveDataItem& campaign) {
    const auto settings = SettingsManager::MarketingSettings()->Find(campaign.m_MarketingSettingsID);
    // A campaign whose settings are gone counts as ended. It adds nothing to the sum, as
    // GetMarketingPeriodReward gives 0 without settings, and the next claim that pays out removes
    // it instead of keeping it for good.
    return !settings || Check(campaign.m_ReuseData, settings->DurationSettings()).IsTargetReceived;
}

bool Investments::CanUpgrade(ID investmentID) const {
    const InvestmentLevel* next = NextLevel(investmentID);
    return next &&
           CurrencyManager::HasEnoughCurrency(*m_Save, next->GetPrice(m_GameplayDirector), CurrencyType::GameMoney);
}

bool Investments::TryUpgradeInvestmentItem(ID investmentID) {
    if (!CanUpgrade(investmentID)) return false;
    const Record record = GetOrCreate(investmentID);
    // Looked up after the record exists, because a new record takes its level from the preset and
    // that level decides which one comes next.
    const InvestmentLevel* next = NextLevel(investmentID);
    // Payment comes before the changes to timer and level, so a failed purchase leaves both as
    // they were.
    if (!CurrencyManager::TryBuy(*m_Save, next->GetPrice(m_GameplayDirector), CurrencyType::GameMoney, investmentID))
        return false;
    // Uses the period of the level being bought; the record's own level is raised one line later.
    m_ReuseActionController.InitializeData(&record->m_ReuseActionSaveData, next->DurationSettings(), false);
    record->UpgradeLevel();
    Save();
    return true;
}

bool Investments::CanBuyMarketingItem(ID investmentID, ID marketingID, const PriceSettings& price,
                                      std::string& error) const {
    constexpr int NotBoughtTextID = 181203, StartsLaterTextID = 181204, RunningTextID = 181205;
    // The comma expression stores the message and yields false, so a refusal fits in one return
    // statement.
    const auto refuse = [&](const std::string& text) { return error = Feedback::Colored(text, Feedback::Red), false; };
    // Cleared first, so that a message from an earlier call cannot linger. An unknown campaign
    // also returns false with no text.
    error.clear();
    const auto settings = SettingsManager::MarketingSettings()->Find(marketingID);
    if (!settings || !CurrencyManager::HasEnoughCurrency(*m_Save, price)) return false;
    const Record record = FindSaveData(investmentID);
    if (!record || !record->IsBuyed()) return refuse(Feedback::Text(NotBoughtTextID));
    // One campaign per type. The test looks at the list and not at the timers, so a campaign holds
    // its type until a claim removes it.
    if (record->HasAnyMarketingItemByMarketingTypes(settings->MarketingType()))
        return refuse(Feedback::Text(RunningTextID));
    const auto campaign = record->FindMarketingSaveDataItemByID(marketingID);
    if (!campaign) return true;
    const int64_t now = m_ReuseActionController.GetDateTimeNowTicks(), start = campaign->m_ReuseData.StartTimeStamp();
    if (now < start)
        return refuse(engine::Format(Feedback::Text(StartsLaterTextID),
                                     TickProvider::GetFormatText(start - now, TickFormatType::DayHoursMinutesSeconds)));
    return !campaign->IsValidReuseData(now) || refuse(Feedback::Text(RunningTextID));
}

bool Investments::TryBuyMarketingItem(ID investmentID, ID marketingID, const PriceSettings& price, std::string& error) {
    // The check must come first: it fills in the error, and its success proves that the record and
    // the settings exist, which the code below dereferences without asking again.
    if (!CanBuyMarketingItem(investmentID, marketingID, price, error) ||
        !CurrencyManager::TryBuy(*m_Save, price, investmentID))
        return false;
    const auto campaign = std::make_shared<MarketingSaveDataItem>();
    campaign->m_MarketingSettingsID = marketingID;
    m_ReuseActionController.InitializeData(
        &campaign->m_ReuseData, SettingsManager::MarketingSettings()->Find(marketingID)->DurationSettings(), false);
    FindSaveData(investmentID)->AddMarketingItem(campaign);
    ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this,
                                ChallengeType::OrderAtmInvestmentsAdvertisements);
    Save();
    return true;
}

int Investments::GetAmountWithSkillBonus(int amount) {
    return SkillBonusProvider::GetResultWithSkillBonus(amount, AttributeType::InvestmentReward, true);
}

int Investments::GetInvestmentPeriodReward(ID investmentID) const {
    const Record record = FindSaveData(investmentID);
    // Without the max, a record at level 0 would find no level, and a business on offer would show
    // a reward of 0.
    const InvestmentLevel* level = record ? FindInvestmentLevel(investmentID, std::max(record->m_Level, 1)) : nullptr;
    if (!level) return 0;
    const CollectableLootItemSettingsFactoryProvider factories;
    // The first reward item with a matching factory decides the amount; later items are not added
    // to it.
    for (const InvestmentRewardItem& item : level->Items())
        if (const auto* factory = factories.FindFactory(item)) return factory->Create(item)->Amount();
    return 0;
}

int Investments::GetInvestmentAcquiredReward(ID investmentID) {
    const Record record = FindSaveData(investmentID);
    // Here level 0 is not lifted to 1, so a business that is not bought has nothing due, although
    // its period reward is above 0.
    const InvestmentLevel* level = record ? FindInvestmentLevel(investmentID, record->m_Level) : nullptr;
    if (!level) return 0;
    const ReuseActionResult result = Check(record->m_ReuseActionSaveData, level->DurationSettings());
    if (!result.IsTargetReceived) return 0;
    constexpr int64_t Most = 100'000'000; // after years away; the sum over all businesses must still fit
    // Multiplied in 64 bits and capped before the cast: 5,000,000 a period over 1,000 periods is
    // 5,000,000,000, which no int can hold, and it becomes 100,000,000.
    return int(std::min(int64_t(GetInvestmentPeriodReward(investmentID)) * result.TargetReceivedCount, Most));
}

PriceSettings Investments::GetMarketingPeriodReward(ID investmentID, ID marketingID) const {
    const Record record = FindSaveData(investmentID);
    const auto settings = SettingsManager::MarketingSettings()->Find(marketingID);
    // A campaign that is not in the record yields 0, so this cannot preview one before it is
    // ordered.
    if (!record || !settings || !record->FindMarketingSaveDataItemByID(marketingID))
        return {CurrencyType::GameMoney, 0};
    // The fraction is dropped per unit, before the duration multiplies it. A value of 0.25 on a
    // reward of 1,010 gives 252, and a duration of 3 makes 756, not 757. The skill bonus comes on
    // top of that.
    const int perUnit = int(settings->CalculatedValue() * float(GetInvestmentPeriodReward(investmentID)));
    return {CurrencyType::GameMoney, GetAmountWithSkillBonus(int(settings->DurationSettings().Duration()) * perUnit)};
}

PriceSettings Investments::GetMarketingAcquiredReward(ID investmentID) {
    // An ended campaign counts once, with its full reward; a running one adds nothing until its
    // end.
    int sum = 0;
    if (const Record record = FindSaveData(investmentID))
        for (const auto& campaign : record->m_MarketingItems)
            if (HasEnded(*campaign))
                sum += GetMarketingPeriodReward(investmentID, campaign->m_MarketingSettingsID).Quantity();
    return {CurrencyType::GameMoney, sum};
}

int Investments::GetTotalInvestmentAcquiredEarnings() {
    int sum = 0;
    for (const Record& record : Records().Items()) sum += GetInvestmentAcquiredReward(record->m_InvestmentID);
    return sum;
}

int Investments::GetTotalMarketingAcquiredEarnings() {
    int sum = 0;
    for (const Record& record : Records().Items()) sum += GetMarketingAcquiredReward(record->m_InvestmentID).Quantity();
    return sum;
}

bool Investments::Claim() {
    // The sum must be taken before the loop below restarts the timers and drops ended campaigns,
    // because afterwards nothing tells what was due. A total of 0 leaves the records untouched.
    const int total = GetTotalAcquiredRewards();
    if (total == 0) return false;
    CurrencyManager::Add(*m_Save, total, CurrencyType::GameMoney);
    for (const Record& record : Records().Items()) RestartStartTimeStampItem(*record);
    Save();
    return true;
}

void Investments::RestartStartTimeStampItem(InvestmentSaveDataItem& record) {
    const InvestmentLevel* level = FindInvestmentLevel(record.m_InvestmentID, record.m_Level);
    // A business that is not bought has no level, so there is no period to restart.
    if (!level) return;
    const ReuseActionResult result = Check(record.m_ReuseActionSaveData, level->DurationSettings());
    m_ReuseActionController.RestartData(&record.m_ReuseActionSaveData, result);
    // HasEnded points the controller at each campaign in turn, so the business's own timer has to
    // be finished with by now.
    record.m_MarketingItems.RemoveAll([this](const auto& campaign) { return HasEnded(*campaign); });
    // The list was edited directly, past AddMarketingItem and its notification, so the change is
    // announced here.
    record.NotifyChanged();
}

}
