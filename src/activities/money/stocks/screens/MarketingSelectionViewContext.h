#pragma once
#include "foundation/settings/catalogues/InvestmentSettings.h"

namespace App {

/// Asks for a campaign for one business. The caller buys it; the screen spends nothing.
struct MarketingSelectionViewContext final : engine::Object {
    struct OutputParameters {
        engine::Ref<App::MarketingSettingsItem> MarketingSettingsItem;
        App::PriceSettings PriceSettings;
    };

    std::string InvestmentID;
    engine::List<MarketingType> AllowedTypes; ///< all when empty
    engine::List<std::string> HideItemIDs;
    std::function<void(const MarketingSelectionViewContext&)> OnBuyedItem;
    OutputParameters Output;
};

struct MarketingItemPriceProvider {
    /// Half of what the campaign will pay.
    static PriceSettings GetPriceSettings(int parentDailyPrice, const MarketingSettingsItem& item) {
        const float reward =
            item.CalculatedValue() * float(parentDailyPrice) * float(item.DurationSettings().Duration());
        return {item.PriceSettings().CurrencyType(), int(reward) / 2};
    }
};

}
