/*
 * Describes the investment and marketing catalogues and adds the little logic that investments
 * need. An investment holds a list of levels, and a level holds its price, duration and reward
 * items. Initialize numbers the levels from their place in the list, and GetPrice turns a level's
 * stored price into the one to charge through VendorItem.
 */
#include "settings/catalogues/InvestmentSettings.h"
#include "engine/core/Describe.h"
#include "shop/VendorItem.h"

// Starts at 1, so a zeroed value matches none of the named marketing types.
ENGINE_DESCRIBE_ENUM(App::MarketingType) { type.values = {{"NewsPaper", 1}, {"Radio", 2}, {"Billboard", 3}, {"TV", 4}}; }
ENGINE_DESCRIBE(App::InvestmentRewardItem) {
    type.Field("m_LootItemID", &InvestmentRewardItem::m_LootItemID);
    type.Field("m_AmountSettings", &InvestmentRewardItem::m_AmountSettings);
}
ENGINE_DESCRIBE(App::InvestmentLevel) {
    type.Field("m_Price", &InvestmentLevel::m_Price);
    type.Field("m_DurationSettings", &InvestmentLevel::m_DurationSettings);
    type.Field("m_Items", &InvestmentLevel::m_Items);
}
ENGINE_DESCRIBE(App::InvestmentSettingsItem) {
    type.Field("m_NameID", &InvestmentSettingsItem::m_NameID);
    type.Field("m_DescriptionID", &InvestmentSettingsItem::m_DescriptionID);
    type.Field("m_Icon", &InvestmentSettingsItem::m_Icon);
    type.Field("m_Levels", &InvestmentSettingsItem::m_Levels);
}
ENGINE_DESCRIBE(App::InvestmentSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::MarketingSettingsItem) {
    type.Field("m_MarketingType", &MarketingSettingsItem::m_MarketingType);
    type.Field("m_DurationSettings", &MarketingSettingsItem::m_DurationSettings);
    type.Field("m_PriceSettings", &MarketingSettingsItem::m_PriceSettings);
    type.Field("m_IsPercent", &MarketingSettingsItem::m_IsPercent);
    type.Field("m_Value", &MarketingSettingsItem::m_Value);
    type.Field("m_Order", &MarketingSettingsItem::m_Order);
    type.Field("m_NameID", &MarketingSettingsItem::m_NameID);
    type.Field("m_DescriptionID", &MarketingSettingsItem::m_DescriptionID);
    type.Field("m_Icon", &MarketingSettingsItem::m_Icon);
}
ENGINE_DESCRIBE(App::MarketingSettings) { DescribeItems(type); }

namespace App {

// m_Price is the input, not the result: it goes through the shared VendorItem price calculation
// with AttributeType::None. Read the price here rather than from the field.
int InvestmentLevel::GetPrice(const engine::Ref<GameplayDirector>& director) const { return VendorItem::GetSellPrice(director, m_Price, AttributeType::None); }

// Must run before level numbers are read, and again after m_Levels changes. Numbers follow list
// order starting at 1, so three levels become 1, 2, 3, and moving a level in the list changes its
// number. An empty list is left as it is.
void InvestmentSettingsItem::Initialize() {
    for (int i = 0; i < m_Levels.Count(); ++i) m_Levels[size_t(i)].SetLevel(i + 1);
}

}
