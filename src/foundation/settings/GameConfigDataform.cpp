/*
 * Describes the configuration types to the engine and copies a configuration. Both the described
 * fields of the asset and the copied properties are generated from `APP_GAME_CONFIG`, so a new
 * entry there needs no change here.
 */
#include "foundation/settings/GameConfigDataform.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE_ENUM(App::GameTitle) {
    for (int i = 0; i <= 20; ++i) {
        static constexpr const char* names[] = {"Unspecified", "Vandrel", "Oskiro",  "Pelmar",  "Tuvesk",  "Morrid",
                                                "Calvene",     "Brisolt", "Yentar",  "Dumaru",  "Keshwin", "Olvatra",
                                                "Zenquil",     "Raskeb",  "Fennick", "Ulvaris", "Grevont", "Iskandel",
                                                "Porwick",     nullptr,   "Wendrak"};
        // The position in the array is the stored number. 19 belongs to no title; its null keeps
        // Wendrak at 20.
        if (names[i]) type.values.push_back({names[i], i});
    }
}

ENGINE_DESCRIBE(App::DropItemsChanceConfig) {
    ENGINE_FIELD(killMoneyPercentage);
    ENGINE_FIELD(killCreditCardPercentage);
    ENGINE_FIELD(killHealBoxPercentage);
    ENGINE_FIELD(killArmorPercentage);
    ENGINE_FIELD(killGunPercentage);
}

ENGINE_DESCRIBE(App::TutorialConfigSettings) {
    ENGINE_FIELD(m_SceneID);
    ENGINE_FIELD(m_QuestIDs);
    ENGINE_FIELD(m_LimitedGameModeSettings);
}

ENGINE_DESCRIBE_ENUM(App::ClothesOrderType) { type.values = {{"Order", 10}, {"Price", 20}}; }
ENGINE_DESCRIBE(App::ClothesConfigSettings) {
    ENGINE_FIELD(m_BatchSizeInDirection);
    ENGINE_FIELD(m_ClothesOrderType);
}

ENGINE_DESCRIBE(App::GameConfigDataform) {
// `#field` registers the authored name as written in the list, so renaming a field there also
// changes its name in the description.
#define APP_FIELD(Type, Property, field, ...) type.Field(#field, &GameConfigDataform::field);
    APP_GAME_CONFIG(APP_FIELD)
#undef APP_FIELD
    ENGINE_FIELD(TitleIOS);
    // Added by hand like the line above, since neither title is in the list.
    ENGINE_FIELD(TitleSwitch);
}

namespace App {

// Reads through the interface, so any implementation can be the source.
GameConfigData::GameConfigData(const IGameConfig& config)
#define APP_COPY(Type, Property, field, ...) m_##Property = config.Property();
{
    APP_GAME_CONFIG(APP_COPY)
}
#undef APP_COPY

}
