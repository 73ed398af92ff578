/*
 * Holds the authored values of one title in private fields and hands them out through the
 * read-only IGameConfig getters. Strings, links and records come back as const references into the
 * asset, so it must outlive whoever keeps one. Numbers, flags and the title come back by value.
 */
#pragma once
#include "settings/IGameConfig.h"

namespace App {

/// The authored configuration of one title.
class GameConfigDataform final : public engine::Asset, public IGameConfig {
    ENGINE_TYPE(GameConfigDataform)
public:
    // Inside the class the getter's name hides the enum of the same name, so the type has to be
    // written as App::GameTitle.
    App::GameTitle GameTitle() const override { return title; }
    const std::string& TitleName() const override { return TitleAndorid; }
    const std::string& MenuSceneID() const override { return menuSceneID; }
    const std::string& CitySceneID() const override { return citySceneID; }
    const engine::AssetLink<engine::Blueprint>& MenuGUIBlueprint() const override { return menuGUIBlueprint; }
    const engine::AssetLink<engine::Blueprint>& GameGUIBlueprint() const override { return gameGUIBlueprint; }
    const DropItemsChanceConfig& Mobile_DropPercentages() const override { return mobile_DropPercentages; }
    const DropItemsChanceConfig& Default_DropPercentages() const override { return default_DropPercentages; }
    int MinKillMoney() const override { return minKillMoney; }
    int MaxKillMoney() const override { return maxKillMoney; }
    bool IsAllowedLoots() const override { return isAllowedLoots; }
    const BoostersPreset& Boosters() const override { return boosters; }
    const App::TutorialConfigSettings& TutorialConfigSettings() const override { return tutorialConfigSettings; }

private:
    App::GameTitle title = App::GameTitle::Unspecified;
    std::string TitleAndorid, menuSceneID, citySceneID;
    engine::AssetLink<engine::Blueprint> menuGUIBlueprint, gameGUIBlueprint;
    DropItemsChanceConfig default_DropPercentages, mobile_DropPercentages;
    // Both bounds are zero until authored values replace them.
    int minKillMoney = 0, maxKillMoney = 0;
    bool isAllowedLoots = false;
    BoostersPreset boosters;
    App::TutorialConfigSettings tutorialConfigSettings;
};

}
