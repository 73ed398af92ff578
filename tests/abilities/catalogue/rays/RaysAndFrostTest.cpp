/*
 * Runs the PowerCatalogue tests once for each row of power_cases::RaysAndFrost.
 */
#include "abilities/catalogue/HeroPowerCases.h"
#include "abilities/catalogue/PowerCatalogue.h"

INSTANTIATE_TEST_SUITE_P(, PowerCatalogue, testing::ValuesIn(power_cases::RaysAndFrost), PowerName);
