/*
 * Runs the PowerCatalogue tests over the Summons rows of SpellCases.h.
 */
#include "abilities/catalogue/PowerCatalogue.h"
#include "abilities/catalogue/SpellCases.h"

INSTANTIATE_TEST_SUITE_P(, PowerCatalogue, testing::ValuesIn(power_cases::Summons), PowerName);
