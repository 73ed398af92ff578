/*
 * Numbers the kinds of scenes and declares the questions that can be asked about a kind.
 */
#pragma once

namespace App {

/// The kinds of scenes.
enum class SceneType : int32_t {
    None = -1,
    Game = 0,
    Menu = 1,
    HairDressingMiniGame = 2,
    RouletteMiniGame = 3,
    CasinoMiniGame = 4,
    BlackJackMiniGame = 5,
    LootScene = 6,
    MenuAndroid = 7,
    MenuHuawei = 8,
    DancingMiniGame = 9,
    LockpickingMiniGame = 10,
    HorsesRaceMiniGame = 11,
    SuitsSlotMiniGame = 12,
    // 13 is left out, so the values are not a dense range to loop over or index by.
    AirTracksMinigame = 14,
    PrisonFightClub = 15,
    WingsuitMinigame = 16,
    AerialMinigames = 17,
    BoringGame = 18,
    ReloadingScene = 50,
    Unspecified = 999
};

// Inline, so callers may write App::IsMenuScene as well as App::SceneTypeExt::IsMenuScene.
inline namespace SceneTypeExt {

constexpr bool IsMenuScene(SceneType type) {
    return type == SceneType::Menu || type == SceneType::MenuAndroid || type == SceneType::MenuHuawei;
}
/// The hero is seen there.
bool IsRequiredPlayerModel(SceneType type);
std::string GetGuiBlueprintNamePrefix(SceneType type);

}
}
