#pragma once
#include "engine/core/List.h"
#include "engine/core/Object.h"
#include "foundation/save/PriceSettings.h"

namespace App {

class InvestmentsSaveDataManager;

struct EarningsInfo {
    std::string EarningsName, TimeDescription;
    App::PriceSettings PriceSettings;
    bool IsAcquired = false;   ///< due, and waiting to be claimed
    bool IsInvestment = false; ///< of the business itself, not of a campaign
};

struct InvestmentEarningsInfoItem {
    std::string InvestmentName;
    engine::List<EarningsInfo> InvestmentEarnings;
};

/// A table row: a title, three columns, or a blank line.
struct InvestmentEarningItem {
    bool IsTitle() const { return !Title.empty(); }
    std::string Title, Name, Date, Value;
};

struct InvestmentEarningsInfoViewContext final : engine::Object {
    engine::List<std::string> InvestmentIDs;
};

struct InvestmentEarningsInfoItemLoader {
    /// Of those that are bought.
    static engine::List<InvestmentEarningsInfoItem> LoadItems(InvestmentsSaveDataManager& manager,
                                                              const InvestmentEarningsInfoViewContext& context);
};

struct InvestmentEarningItemFactory {
    static engine::List<InvestmentEarningItem> CreateItems(const engine::List<InvestmentEarningsInfoItem>& items);
};

}
