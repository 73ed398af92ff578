/*
 * Describes the business and marketing catalogues and works out the two level values that aren't
 * authored: the price on this platform and the level number.
 */
#include "foundation/settings/catalogues/InvestmentSettings.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE_ENUM(App::MarketingType) {
    type.values = {{"NewsPaper", 1}, {"Radio", 2}, {"Billboard", 3}, {"TV", 4}};
}
ENGINE_DESCRIBE(App::InvestmentRewardItem) {
    ENGINE_FIELD(m_LootItemID);
    ENGINE_FIELD(m_AmountSettings);
}
ENGINE_DESCRIBE(App::InvestmentLevel) {
    ENGINE_FIELD(m_Price);
    ENGINE_FIELD(m_DurationSettings);
    ENGINE_FIELD(m_Items);
}
ENGINE_DESCRIBE(App::InvestmentSettingsItem) {
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_DescriptionID);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_Levels);
}
ENGINE_DESCRIBE(App::InvestmentSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::MarketingSettingsItem) {
    ENGINE_FIELD(m_MarketingType);
    ENGINE_FIELD(m_DurationSettings);
    ENGINE_FIELD(m_PriceSettings);
    ENGINE_FIELD(m_IsPercent);
    ENGINE_FIELD(m_Value);
    ENGINE_FIELD(m_Order);
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_DescriptionID);
    ENGINE_FIELD(m_Icon);
}
ENGINE_DESCRIBE(App::MarketingSettings) { DescribeItems(type); }

namespace App {

// Passes the authored price through the game money multiplier, so the result can differ from
// `Price()`, which gives `m_Price` as it stands. The director and its game config must exist.
int InvestmentLevel::GetPrice(const engine::Ref<GameplayDirector>& director) const {
    return WithGameMoneyMultiply(director->GameConfig()->PlatformRestrictionSettings(), m_Price);
}

void InvestmentSettingsItem::Initialize() {
    // Position decides the number: entry 0 becomes level 1, and the last of three becomes level 3.
    // `Level` isn't a described field, so it stays 0 until this has run.
    for (int i = 0; i < m_Levels.Count(); ++i) m_Levels[size_t(i)].SetLevel(i + 1);
}

}
