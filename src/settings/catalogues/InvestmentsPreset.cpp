/*
 * Describes a preset that has an availability flag and a list of investments, where an entry names
 * an investment by ID together with a level.
 */
#include "settings/catalogues/InvestmentsPreset.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::InvestmentPresetData) {
    type.Field("m_InvestmentID", &InvestmentPresetData::m_InvestmentID);
    type.Field("m_Level", &InvestmentPresetData::m_Level);
}
ENGINE_DESCRIBE(App::InvestmentsPreset) {
    type.Field("m_IsAvailable", &InvestmentsPreset::m_IsAvailable);
    type.Field("m_Investments", &InvestmentsPreset::m_Investments);
}
