/*
 * Holds the names of scenes as compile-time strings and declares the lookup that turns such a name
 * into a SceneType. The lookup's table is built from these constants, so callers can work with the
 * enum and leave the spelling to this place.
 */
#pragma once
#include "foundation/gui/SceneType.h"

namespace App {

/// Names of scenes that the code knows.
struct SceneNames {
    // The city scenes, with or without _DN, have no entry in the lookup table. They get their
    // kind, Game, from its fallback.
    static constexpr const char* GameScene = "SmallCity (Simple)";
    static constexpr const char* GameScene_DN = "SmallCity_DN (Simple)";
    static constexpr const char* RiverCityGameScene = "RiverCity";
    static constexpr const char* RiverCityGameScene_DN = "RiverCity_DN";
    static constexpr const char* MenuScene = "Menu";
    static constexpr const char* MenuUniversalScene = "Menu_Universal";
    static constexpr const char* HairdressingSaloonScene = "HairdressingSaloon";
    // Constant and text differ here; it is the text that is compared with the scene's name.
    static constexpr const char* RouletteScene = "RouletteCasinoMiniGame";
    static constexpr const char* Casino = "Casino";
    static constexpr const char* BlackJackScene = "BlackJackCasinoMiniGame";
    static constexpr const char* HorsesRaceScene = "HorsesRaceCasinoMiniGame";
    static constexpr const char* SuitsSlotScene = "SuitsSlotCasinoMiniGame";
    static constexpr const char* LootScene = "LootScene";
    // The small letter and the space count: the lookup wants an exact match.
    static constexpr const char* AndroidMenuScene = "Menu android";
    static constexpr const char* HuaweiMenuScene = "Menu huawei";
    static constexpr const char* DancingMinigameScene = "DancingMiniGameScene";
    static constexpr const char* LockpickingMinigameScene = "LockpickingMinigame";
    static constexpr const char* AirTracksMinigameScene = "AirTracksMinigame";
    static constexpr const char* PrisonFightClubScene = "PrisonFightClubMiniGame";
    static constexpr const char* AerialMinigamesScene = "AerialMinigamesScene";
    static constexpr const char* WingsuitMinigameScene = "WingsuitMinigame";
    static constexpr const char* BoringGameScene = "BoringMinigame";
};

class SceneHelper {
public:
    /// `Game` for any name it does not list.
    static SceneType GetSceneTypeBySceneName(std::string_view sceneName);
    // Needs an active scene, as its name is read without a check.
    static SceneType GetActiveSceneType();
};

}
