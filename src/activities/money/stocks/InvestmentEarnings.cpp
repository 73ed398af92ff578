/*
 * Turns a list of business IDs into the coloured rows of an earnings table, in two steps.
 * LoadItems asks the manager for each business's payments and campaigns and marks them as due or
 * pending; CreateItems then orders and paints the rows by those same marks. No money is paid here,
 * but loading is not a pure read, because the manager's Check may start a timer.
 */
#include "activities/money/stocks/InvestmentEarnings.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/money/stocks/InvestmentsSaveDataManager.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/InvestmentSettings.h"
#include "world/interaction/ActivityContexts.h"

namespace App {

/// A business's door in the world; it opens the investments.
class InvestmentInteractiveObject final : public InteractiveObject, public IInvestmentContext {
    ENGINE_TYPE(InvestmentInteractiveObject)
    void OnInitialized() override { Register(); }
    std::string InvestmentID;
};

namespace {

constexpr int RewardTextID = 78000, NextRewardTextID = 78001;

/// Timers use UTC; the player sees local time.
std::string When(int64_t ticks, const char* pattern = "{0:yyyy-MM-dd HH:mm}") {
    // The ticks are tagged as UTC first, so that ToLocal knows what it converts from.
    return engine::Format(pattern, engine::DateTime{ticks, engine::DateTime::Clock::Universal}.ToLocal());
}

}

engine::List<InvestmentEarningsInfoItem>
InvestmentEarningsInfoItemLoader::LoadItems(InvestmentsSaveDataManager& manager,
                                            const InvestmentEarningsInfoViewContext& context) {
    const int64_t now = GetDateTimeNow(DateTimeType::Utc).ticks;
    const auto money = [](int amount) { return PriceSettings(CurrencyType::GameMoney, amount); };
    engine::List<InvestmentEarningsInfoItem> items;
    for (const std::string& id : context.InvestmentIDs) {
        const auto record = manager.FindSaveData(id);
        // A business at level 0 has a record but no level settings, so it is skipped below just
        // like an unknown ID.
        const InvestmentLevel* level = record ? manager.FindInvestmentLevel(id, record->m_Level) : nullptr;
        if (!level) continue;
        // Find needs no null check here: a level was found above, which proves that the settings
        // exist.
        InvestmentEarningsInfoItem item{Feedback::Text(SettingsManager::InvestmentSettings()->Find(id)->NameID())};
        // Kept as a copy because Check returns a reference, and GetInvestmentAcquiredReward and
        // HasEnded run further checks on the same controller before this loop is done.
        const ReuseActionResult timer = manager.Check(record->m_ReuseActionSaveData, level->DurationSettings());
        if (timer.IsTargetReceived)
            item.InvestmentEarnings.Add({Feedback::Text(RewardTextID), When(now, "{0:yyyy-MM-dd}"),
                                         money(manager.GetInvestmentAcquiredReward(id)), true, true});
        // Added whether or not a payment is due. With one due the business gets two rows, the
        // waiting payment and the next one; otherwise just this one under the plain reward name.
        item.InvestmentEarnings.Add({Feedback::Text(timer.IsTargetReceived ? NextRewardTextID : RewardTextID),
                                     When(now + timer.TargetReceivedInTicks),
                                     money(manager.GetInvestmentPeriodReward(id)), false, true});
        for (const auto& campaign : record->m_MarketingItems) {
            const auto settings = SettingsManager::MarketingSettings()->Find(campaign->m_MarketingSettingsID);
            if (!settings) continue;
            const bool isDue = manager.HasEnded(*campaign);
            item.InvestmentEarnings.Add({Feedback::Text(settings->NameID()),
                                         isDue ? When(now, "{0:HH:mm}") : When(campaign->m_ReuseData.TargetTimeStamp()),
                                         manager.GetMarketingPeriodReward(id, settings->ID()), isDue, false});
        }
        items.Add(std::move(item));
    }
    return items;
}

engine::List<InvestmentEarningItem>
InvestmentEarningItemFactory::CreateItems(const engine::List<InvestmentEarningsInfoItem>& items) {
    constexpr engine::Color Yellow{1, 0.92156863f, 0.015686275f, 1}, White{1, 1, 1, 1};
    engine::List<InvestmentEarningItem> rows;
    for (const InvestmentEarningsInfoItem& item : items) {
        rows.Add({Feedback::Colored(item.InvestmentName, Yellow)});
        // Four passes set the order: due payment, pending payment, ended campaigns, running
        // campaigns. Within a group the loader's order stays, so a running campaign listed before
        // an ended one still comes out after it.
        for (const bool isInvestment : {true, false})
            for (const bool isAcquired : {true, false})
                for (const EarningsInfo& earning : item.InvestmentEarnings) {
                    if (earning.IsInvestment != isInvestment || earning.IsAcquired != isAcquired) continue;
                    const auto paint = [&](const std::string& text) {
                        return Feedback::Colored(text, isAcquired ? Feedback::Green : White);
                    };
                    rows.Add({"", paint(earning.EarningsName), paint(earning.TimeDescription),
                              paint(earning.PriceSettings.GetFormatWithSymbol())});
                }
        // An empty row closes each business, the last one included.
        rows.Add({});
    }
    return rows;
}

}

ENGINE_DESCRIBE(App::InvestmentInteractiveObject) { ENGINE_FIELD(InvestmentID); }
