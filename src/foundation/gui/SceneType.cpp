/*
 * Gives the engine the texts and numbers of SceneType and answers two questions about a kind of
 * scene: whether it needs the player's model, and with which prefix the names of its GUI
 * blueprints begin. Both answers are plain switches with a default, so a new kind compiles without
 * being listed in them.
 */
#include "foundation/gui/SceneType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::SceneType) {
    // Repeats the enum's numbers by hand, so a change in SceneType has to be made here as well. 13
    // is absent from both.
    type.values = {{"None", -1},
                   {"Game", 0},
                   {"Menu", 1},
                   {"HairDressingMiniGame", 2},
                   {"RouletteMiniGame", 3},
                   {"CasinoMiniGame", 4},
                   {"BlackJackMiniGame", 5},
                   {"LootScene", 6},
                   {"MenuAndroid", 7},
                   {"MenuHuawei", 8},
                   {"DancingMiniGame", 9},
                   {"LockpickingMiniGame", 10},
                   {"HorsesRaceMiniGame", 11},
                   {"SuitsSlotMiniGame", 12},
                   {"AirTracksMinigame", 14},
                   {"PrisonFightClub", 15},
                   {"WingsuitMinigame", 16},
                   {"AerialMinigames", 17},
                   {"BoringGame", 18},
                   {"ReloadingScene", 50},
                   {"Unspecified", 999}};
}

namespace App {

// A kind that is not listed gets false. CasinoMiniGame needs the model, while RouletteMiniGame and
// BlackJackMiniGame fall to the default.
bool SceneTypeExt::IsRequiredPlayerModel(SceneType type) {
    switch (type) {
    case SceneType::Game:
    case SceneType::HairDressingMiniGame:
    case SceneType::CasinoMiniGame:
    case SceneType::DancingMiniGame:
    case SceneType::AirTracksMinigame:
    case SceneType::PrisonFightClub:
    case SceneType::WingsuitMinigame:
    case SceneType::AerialMinigames:
    case SceneType::BoringGame: return true;
    default: return false;
    }
}

// The listed kinds have a prefix shorter than their enum name, such as "PrisonFight" for
// PrisonFightClub. The others use the engine's text for the value.
std::string SceneTypeExt::GetGuiBlueprintNamePrefix(SceneType type) {
    switch (type) {
    case SceneType::HairDressingMiniGame: return "HairDressing";
    case SceneType::RouletteMiniGame: return "Roulette";
    case SceneType::CasinoMiniGame: return "Casino";
    case SceneType::BlackJackMiniGame: return "BlackJack";
    case SceneType::HorsesRaceMiniGame: return "HorsesRace";
    case SceneType::SuitsSlotMiniGame: return "SuitsSlot";
    case SceneType::PrisonFightClub: return "PrisonFight";
    default: return engine::EnumText(type);
    }
}

}
