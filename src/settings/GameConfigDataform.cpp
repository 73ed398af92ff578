#include "settings/GameConfigDataform.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE_ENUM(App::GameTitle) {
    for (int i = 0; i <= 20; ++i) {
        static constexpr const char* names[] = {"Unspecified", "Vandrel", "Oskiro", "Pelmar", "Tuvesk", "Morrid", "Calvene", "Brisolt",
            "Yentar", "Dumaru", "Keshwin", "Olvatra", "Zenquil", "Raskeb", "Fennick", "Ulvaris", "Grevont", "Iskandel", "Porwick",
            nullptr, "Wendrak"};
        if (names[i]) type.values.push_back({names[i], i});
    }
}

ENGINE_DESCRIBE(App::DropItemsChanceConfig) {
    type.Field("killMoneyPercentage", &DropItemsChanceConfig::killMoneyPercentage);
    type.Field("killCreditCardPercentage", &DropItemsChanceConfig::killCreditCardPercentage);
    type.Field("killHealBoxPercentage", &DropItemsChanceConfig::killHealBoxPercentage);
    type.Field("killArmorPercentage", &DropItemsChanceConfig::killArmorPercentage);
    type.Field("killGunPercentage", &DropItemsChanceConfig::killGunPercentage);
}

ENGINE_DESCRIBE(App::BoostersPresetData) { type.Field("boosterID", &BoostersPresetData::boosterID); }
ENGINE_DESCRIBE(App::BoostersPreset) {
    type.Field("m_IsAvailable", &BoostersPreset::m_IsAvailable);
    type.Field("boosters", &BoostersPreset::boosters);
}

ENGINE_DESCRIBE(App::TutorialConfigSettings) {
    type.Field("m_SceneID", &TutorialConfigSettings::m_SceneID);
    type.Field("m_QuestIDs", &TutorialConfigSettings::m_QuestIDs);
    type.Field("m_LimitedGameModeSettings", &TutorialConfigSettings::m_LimitedGameModeSettings);
}

ENGINE_DESCRIBE(App::GameConfigDataform) {
    type.Field("title", &GameConfigDataform::title);
    type.Field("TitleAndorid", &GameConfigDataform::TitleAndorid);
    type.Field("menuSceneID", &GameConfigDataform::menuSceneID);
    type.Field("citySceneID", &GameConfigDataform::citySceneID);
    type.Field("menuGUIBlueprint", &GameConfigDataform::menuGUIBlueprint);
    type.Field("gameGUIBlueprint", &GameConfigDataform::gameGUIBlueprint);
    type.Field("default_DropPercentages", &GameConfigDataform::default_DropPercentages);
    type.Field("mobile_DropPercentages", &GameConfigDataform::mobile_DropPercentages);
    type.Field("minKillMoney", &GameConfigDataform::minKillMoney);
    type.Field("maxKillMoney", &GameConfigDataform::maxKillMoney);
    type.Field("isAllowedLoots", &GameConfigDataform::isAllowedLoots);
    type.Field("boosters", &GameConfigDataform::boosters);
    type.Field("tutorialConfigSettings", &GameConfigDataform::tutorialConfigSettings);
}
