/*
 * Maps a title to the paths of its clothing assets and loads them. The constructor stores the
 * title in a static member, then `Initialize` asks the static path getters, which read that
 * member. A title without a path loads nothing.
 */
#include "foundation/settings/CharacterClothingSettingsProvider.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

CharacterClothingSettingsProvider::CharacterClothingSettingsProvider(GameTitle title) {
    // Must come before `Initialize`, which finds its paths through this member and would otherwise
    // use the previous title.
    gameTitle = title;
    Initialize();
}

const char* CharacterClothingSettingsProvider::GetCharacterClothingSettingsPath(GameTitle title) {
    switch (title) {
    case GameTitle::Zenquil: return ZenquilSettingsPath;
    case GameTitle::Olvatra: return OlvatraSettingsPath;
    case GameTitle::Brisolt: return BrisoltSettingsPath;
    case GameTitle::Vandrel: return VandrelSettingsPath;
    case GameTitle::Oskiro: return OskiroSettingsPath;
    case GameTitle::Yentar: return YentarSettingsPath;
    case GameTitle::Fennick: return FennickSettingsPath;
    case GameTitle::Raskeb: return RaskebSettingsPath;
    case GameTitle::Ulvaris: return UlvarisSettingsPath;
    case GameTitle::Grevont: return GrevontSettingsPath;
    case GameTitle::Iskandel: return IskandelSettingsPath;
    case GameTitle::Porwick: return PorwickSettingsPath;
    case GameTitle::Wendrak: return WendrelSettingsPath;
    // Titles without a list, such as Pelmar or Unspecified, end here; the other methods test for
    // this null.
    default: return nullptr;
    }
}

const char* CharacterClothingSettingsProvider::GetSharedClothingSettingsPath(GameTitle title) {
    // The path is the same for each title; the lookup only decides whether there are clothes at
    // all.
    return GetCharacterClothingSettingsPath(title) ? SharedClothingSettingsPath : nullptr;
}

void CharacterClothingSettingsProvider::Initialize() {
    // One test covers both loads, since the shared path is null exactly when this one is.
    if (!CharacterSettingsPath()) return;
    m_CharacterClothingSettings =
        SettingsManager::LoadKeyloadSettings<App::CharacterClothingSettings>(CharacterSettingsPath());
    m_ClothingSettings = SettingsManager::LoadKeyloadSettings<App::ClothingSettings>(ClothingSettingsPath());
}

}
