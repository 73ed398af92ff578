#include "abilities/catalogue/PowerCases.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"

TEST_F(PowerStage, EveryPowerHasARowInTheCatalogueTest) {
    // Cast by others, or in steps that a row cannot tell.
    const engine::List<std::string> apart{"Ability.BossBurrow",     "Ability.BossShockWave", "Ability.BossShield",
                                          "Ability.LightningStorm", "Ability.MechShield",    "Ability.MechShockWave",
                                          "Ability.MeteorAI",       "Ability.Portal",        "Ability.Tentacles.Escape",
                                          "Ability.TurnToStone"};
    using namespace power_cases;
    engine::List<std::string> rows;
    for (const PowerCases* family : {&Beams, &Ice, &Earth, &Fire, &Water, &Storms, &Gravity, &Travel, &Magic})
        for (const PowerCase& row : *family) rows.Add(row.id);
    for (const App::AbilitySettingsItem& power : App::SettingsManager::AbilitySettings()->Items())
        EXPECT_TRUE(apart.Contains(power.ID()) || rows.Contains(power.ID())) << power.ID();
}
