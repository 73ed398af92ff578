/*
 * Gives access to two clothing assets: the list made for one title and the one shared by the
 * titles that have such a list. Creating a provider sets the title for the whole class and loads
 * both assets into the instance. The static path getters then answer for that title without an
 * instance, while the handles belong to the provider that loaded them.
 */
#pragma once
#include "foundation/settings/catalogues/ClothingSettings.h"

namespace App {

/// The clothes of the title that runs. Titles without a list of their own have none.
class CharacterClothingSettingsProvider final {
public:
    // A new title needs a path here and a case in `GetCharacterClothingSettingsPath`; without the
    // case it counts as having no clothes.
    static constexpr const char* ZenquilSettingsPath = "Assets/Settings/Zenquil/ZenquilCharacterClothingSettings.asset";
    static constexpr const char* OlvatraSettingsPath = "Assets/Settings/Olvatra/OlvatraCharacterClothingSettings.asset";
    static constexpr const char* BrisoltSettingsPath = "Assets/Settings/Brisolt/BrisoltCharacterClothingSettings.asset";
    static constexpr const char* VandrelSettingsPath = "Assets/Settings/Vandrel/VandrelCharacterClothingSettings.asset";
    static constexpr const char* OskiroSettingsPath = "Assets/Settings/Oskiro/OskiroCharacterClothingSettings.asset";
    static constexpr const char* YentarSettingsPath = "Assets/Settings/Yentar/YentarCharacterClothingSettings.asset";
    static constexpr const char* FennickSettingsPath = "Assets/Settings/Fennick/FennickCharacterClothingSettings.asset";
    static constexpr const char* RaskebSettingsPath = "Assets/Settings/Raskeb/RaskebCharacterClothingSettings.asset";
    static constexpr const char* UlvarisSettingsPath = "Assets/Settings/Ulvaris/UlvarisCharacterClothingSettings.asset";
    static constexpr const char* GrevontSettingsPath = "Assets/Settings/Grevont/GrevontCharacterClothingSettings.asset";
    static constexpr const char* IskandelSettingsPath =
        "Assets/Settings/Iskandel/IskandelCharacterClothingSettings.asset";
    static constexpr const char* PorwickSettingsPath = "Assets/Settings/Porwick/PorwickCharacterClothingSettings.asset";
    static constexpr const char* WendrelSettingsPath = "Assets/Settings/Wendrel/WendrakCharacterClothingSettings.asset";
    // One asset for all titles with clothes, so it has no title in its path.
    static constexpr const char* SharedClothingSettingsPath = "Assets/Settings/SharedClothingSettings.asset";

    // Also changes what the static getters below return, even for code that holds another
    // provider.
    explicit CharacterClothingSettingsProvider(GameTitle title);

    // Null until a provider has been created, because the title starts as `Unspecified`.
    static const char* CharacterSettingsPath() { return GetCharacterClothingSettingsPath(gameTitle); }
    static const char* ClothingSettingsPath() { return GetSharedClothingSettingsPath(gameTitle); }
    /// Nothing for titles without clothes.
    static const char* GetCharacterClothingSettingsPath(GameTitle title);
    static const char* GetSharedClothingSettingsPath(GameTitle title);

    // The type is written with `App::` because this method has the same name and hides it inside
    // the class. The handle stays as constructed when the title has no clothes.
    const engine::Held<App::CharacterClothingSettings>& CharacterClothingSettings() const {
        return m_CharacterClothingSettings;
    }
    const engine::Held<App::ClothingSettings>& ClothingSettings() const { return m_ClothingSettings; }

private:
    void Initialize();

    // Shared by all providers: the last one created decides it, while handles loaded earlier keep
    // their assets.
    static inline GameTitle gameTitle = GameTitle::Unspecified;
    engine::Held<App::CharacterClothingSettings> m_CharacterClothingSettings;
    engine::Held<App::ClothingSettings> m_ClothingSettings;
};

}
