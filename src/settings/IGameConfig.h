/*
 * Declares the read-only view of what varies by title, so game code can depend on getters while
 * GameConfigDataform supplies the values from an asset. The drop chances and the tutorial settings
 * are plain records with defaults of their own. GameConfigData takes its copy through the same
 * getters.
 */
#pragma once
#include "app/startup/LimitedGameMode.h"
#include "engine/assets/Assets.h"
#include "player/BoostersPreset.h"
#include "settings/GameTitle.h"

namespace engine { class Blueprint; }

namespace App {

/// Chances in percent that an enemy who dies with a weapon in hand drops something.
struct DropItemsChanceConfig {
    ENGINE_RECORD(DropItemsChanceConfig)
    int killMoneyPercentage = 0;
    // The defaults add up to 125 with money at 0, so they cannot be shares of a single roll of
    // 100.
    int killCreditCardPercentage = 20;
    int killHealBoxPercentage = 25;
    int killArmorPercentage = 40;
    int killGunPercentage = 40;
};

/// The first-run tutorial.
struct TutorialConfigSettings {
    ENGINE_RECORD(TutorialConfigSettings)
    std::string m_SceneID;
    engine::List<std::string> m_QuestIDs;                    ///< in order
    App::LimitedGameModeSettings m_LimitedGameModeSettings;
};

/// What differs between the titles of the family.
class IGameConfig {
public:
    // Virtual, so that a config can be deleted through this interface.
    virtual ~IGameConfig() = default;
    virtual App::GameTitle GameTitle() const = 0;
    virtual const std::string& TitleName() const = 0;
    virtual const std::string& MenuSceneID() const = 0;
    virtual const std::string& CitySceneID() const = 0;
    virtual const engine::AssetLink<engine::Blueprint>& MenuGUIBlueprint() const = 0;
    virtual const engine::AssetLink<engine::Blueprint>& GameGUIBlueprint() const = 0;
    // Has the same type as the default table, so a caller can switch between the two without other
    // changes.
    virtual const DropItemsChanceConfig& Mobile_DropPercentages() const = 0;
    virtual const DropItemsChanceConfig& Default_DropPercentages() const = 0;
    virtual int MinKillMoney() const = 0;
    virtual int MaxKillMoney() const = 0;
    virtual bool IsAllowedLoots() const = 0;
    virtual const BoostersPreset& Boosters() const = 0;
    virtual const App::TutorialConfigSettings& TutorialConfigSettings() const = 0;
};

}
