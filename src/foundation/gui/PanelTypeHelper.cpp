/*
 * Two switches map the kind of scene to a screen, one for the start and one for the return to
 * play. Both fall back to `Game`, but only the first reports it.
 */
#include "foundation/gui/PanelTypeHelper.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "foundation/gui/PanelType.h"

namespace App {

// The fallback is silent and covers most kinds of scene: `RouletteMiniGame` gives `Game` here,
// although that scene begins with `RouletteGame`.
PanelType PanelTypeHelper::GetOnFootView(SceneType sceneType) {
    switch (sceneType) {
    case SceneType::CasinoMiniGame: return PanelType::CasinoGame;
    case SceneType::HairDressingMiniGame: return PanelType::HairDresseingGame;
    case SceneType::BoringGame: return PanelType::BoringGame;
    default: return PanelType::Game;
    }
}

// A new kind of scene needs a case here, or it begins with the ordinary HUD and an error in the
// log.
PanelType PanelTypeHelper::GetDefaultView(SceneType sceneType) {
    switch (sceneType) {
    case SceneType::Game: return PanelType::Game;
    case SceneType::Menu:
    case SceneType::MenuAndroid:
    case SceneType::MenuHuawei: return PanelType::MainMenu;
    case SceneType::HairDressingMiniGame: return PanelType::HairDresseingGame;
    case SceneType::RouletteMiniGame: return PanelType::RouletteGame;
    case SceneType::CasinoMiniGame: return PanelType::CasinoGame;
    case SceneType::BlackJackMiniGame: return PanelType::BlackJackGame;
    case SceneType::LootScene: return PanelType::LootGame;
    case SceneType::DancingMiniGame: return PanelType::DancingMiniGameEnterView;
    case SceneType::LockpickingMiniGame: return PanelType::LockpickingMinigame;
    case SceneType::HorsesRaceMiniGame: return PanelType::HorsesRaceGame;
    case SceneType::SuitsSlotMiniGame: return PanelType::SuitsSlotGame;
    case SceneType::AirTracksMinigame: return PanelType::AirTracksMinigame;
    case SceneType::PrisonFightClub: return PanelType::PrisonFightMainMenu;
    case SceneType::AerialMinigames: return PanelType::AerialMinigamesSelection;
    case SceneType::BoringGame: return PanelType::BoringGame;
    default: break;
    }
    // `Unspecified` ends up here too. The error names the value, and the caller still gets a
    // screen type to show.
    engine::Log::Error("Not defined value of Enum: {0} = {1}", "SceneType", engine::EnumText(sceneType));
    return PanelType::Game;
}

}
