#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

struct InvestmentPresetData {
    ENGINE_RECORD(InvestmentPresetData)
    APP_SETTING(std::string, m_InvestmentID, InvestmentID)
    APP_SETTING(int, m_Level, Level) ///< it starts with

    InvestmentPresetData() = default;
    explicit InvestmentPresetData(std::string investmentID) : m_InvestmentID(std::move(investmentID)) {}
};

/// The businesses of a title.
struct InvestmentsPreset {
    ENGINE_RECORD(InvestmentsPreset)
    bool m_IsAvailable = false;
    APP_SETTING(engine::List<InvestmentPresetData>, m_Investments, Investments)

    bool IsAvailable() const { return m_IsAvailable && !m_Investments.IsEmpty(); }
    /// For authors: adds all usable businesses that are not in the list yet.
    void ImportAllInvestments();
};

}
