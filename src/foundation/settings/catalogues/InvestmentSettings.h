#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/save/PriceSettings.h"
#include "foundation/settings/DurationSettings.h"
#include "foundation/settings/SettingsAsset.h"
#include "foundation/util/data/Ranges.h"

namespace App {

class GameplayDirector;

/// What a business earns in one period.
struct InvestmentRewardItem {
    ENGINE_RECORD(InvestmentRewardItem)
    APP_SETTING(std::string, m_LootItemID, LootItemID) ///< normally a currency
    APP_SETTING(App::AmountSettings, m_AmountSettings, AmountSettings)
};

struct InvestmentLevel {
    ENGINE_RECORD(InvestmentLevel)
    APP_SETTING(int, m_Price, Price)                                         ///< game money to reach it
    APP_SETTING(App::DurationSettings, m_DurationSettings, DurationSettings) ///< between two payments
    APP_SETTING(engine::List<InvestmentRewardItem>, m_Items, Items)
    int Level = 0; ///< numbered by the business

    void SetLevel(int level) { Level = level; }
    /// What it costs on this platform.
    int GetPrice(const engine::Ref<GameplayDirector>& director) const;
};

/// A business that earns money by itself.
class InvestmentSettingsItem final : public SettingsItem {
    ENGINE_TYPE(InvestmentSettingsItem)
public:
    APP_SETTING(int, m_NameID, NameID) ///< texts
    APP_SETTING(int, m_DescriptionID, DescriptionID)
    APP_SETTING(engine::Held<engine::Sprite>, m_Icon, Icon)
    APP_SETTING(engine::List<InvestmentLevel>, m_Levels, Levels) ///< level 1 first

    /// Numbers the levels; before they are looked up.
    void Initialize();
};
class InvestmentSettings final : public SettingsAsset<InvestmentSettingsItem> {
    ENGINE_TYPE(InvestmentSettings)
};

/// A business runs at most one campaign of each.
enum class MarketingType : int32_t { NewsPaper = 1, Radio = 2, Billboard = 3, TV = 4 };

/// Raises what a business earns.
class MarketingSettingsItem final : public SettingsItem {
    ENGINE_TYPE(MarketingSettingsItem)
public:
    APP_SETTING(App::MarketingType, m_MarketingType, MarketingType, App::MarketingType::NewsPaper)
    APP_SETTING(App::DurationSettings, m_DurationSettings, DurationSettings)
    APP_SETTING(App::PriceSettings, m_PriceSettings, PriceSettings)
    APP_SETTING(bool, m_IsPercent, IsPercent)
    APP_SETTING(float, m_Value, Value) ///< factor of the earnings, or percent of them
    APP_SETTING(int, m_Order, Order)   ///< in lists
    APP_SETTING(int, m_NameID, NameID) ///< texts
    APP_SETTING(int, m_DescriptionID, DescriptionID)
    APP_SETTING(engine::Held<engine::Sprite>, m_Icon, Icon)

    void SetPriceSettings(const App::PriceSettings& price) { m_PriceSettings = price; }
    float CalculatedValue() const { return m_IsPercent ? m_Value / 100 : m_Value; }
};
class MarketingSettings final : public SettingsAsset<MarketingSettingsItem> {
    ENGINE_TYPE(MarketingSettings)
};

}
