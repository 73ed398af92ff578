/*
 * Describes the starting businesses of a title and fills that list from the investment catalogue.
 */
#include "foundation/settings/catalogues/InvestmentsPreset.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/InvestmentSettings.h"

ENGINE_DESCRIBE(App::InvestmentPresetData) {
    ENGINE_FIELD(m_InvestmentID);
    ENGINE_FIELD(m_Level);
}
ENGINE_DESCRIBE(App::InvestmentsPreset) {
    ENGINE_FIELD(m_IsAvailable);
    ENGINE_FIELD(m_Investments);
}

namespace App {

void InvestmentsPreset::ImportAllInvestments() {
    const auto catalogue = SettingsManager::InvestmentSettings();
    if (!catalogue) return;
    for (const InvestmentSettingsItem& business : catalogue->Items()) {
        // Searched anew for each business, in the list that is growing. An ID that occurs twice in
        // the catalogue is thus added once, and entries already there keep their level.
        const bool isListed = m_Investments.Find(
            [&](const InvestmentPresetData& known) { return known.InvestmentID() == business.ID(); });
        if (!business.ID().empty() && !business.IsDisabled() && !isListed)
            m_Investments.Add(InvestmentPresetData(business.ID()));
    }
}

}
