/*
 * Finds the SceneType of a scene by searching a fixed table for its name, either for a given name
 * or for the scene that is active at the moment.
 */
#include "foundation/gui/SceneHelper.h"
#include "engine/scene/Scene.h"

namespace App {

SceneType SceneHelper::GetSceneTypeBySceneName(std::string_view sceneName) {
    // Names are compared character by character, case included: "Menu android" gives MenuAndroid,
    // while "Menu Android" would match nothing. Two names may share a kind, as both do that give
    // Menu.
    static constexpr std::pair<std::string_view, SceneType> kinds[] = {
        {SceneNames::MenuScene, SceneType::Menu},
        {SceneNames::MenuUniversalScene, SceneType::Menu},
        {SceneNames::AndroidMenuScene, SceneType::MenuAndroid},
        {SceneNames::HuaweiMenuScene, SceneType::MenuHuawei},
        {SceneNames::HairdressingSaloonScene, SceneType::HairDressingMiniGame},
        {SceneNames::RouletteScene, SceneType::RouletteMiniGame},
        {SceneNames::Casino, SceneType::CasinoMiniGame},
        {SceneNames::BlackJackScene, SceneType::BlackJackMiniGame},
        {SceneNames::LootScene, SceneType::LootScene},
        {SceneNames::DancingMinigameScene, SceneType::DancingMiniGame},
        {SceneNames::LockpickingMinigameScene, SceneType::LockpickingMiniGame},
        {SceneNames::HorsesRaceScene, SceneType::HorsesRaceMiniGame},
        {SceneNames::SuitsSlotScene, SceneType::SuitsSlotMiniGame},
        {SceneNames::AirTracksMinigameScene, SceneType::AirTracksMinigame},
        {SceneNames::PrisonFightClubScene, SceneType::PrisonFightClub},
        {SceneNames::AerialMinigamesScene, SceneType::AerialMinigames},
        {SceneNames::BoringGameScene, SceneType::BoringGame}};
    for (const auto& [name, kind] : kinds)
        if (name == sceneName) return kind;
    // A misspelt or empty name ends here too, and nothing tells it apart from a real game scene.
    return SceneType::Game;
}

// The name is looked up anew on each call, so the answer follows a change of scene.
SceneType SceneHelper::GetActiveSceneType() { return GetSceneTypeBySceneName(engine::Scenes::Active()->Name()); }

}
