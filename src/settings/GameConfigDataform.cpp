/*
 * Describes the configuration of a title to the engine and copies one out of any IGameConfig. The
 * list APP_GAME_CONFIG drives both: one macro turns an entry into a described field, another into
 * an assignment from the getter, so an entry added to the list reaches both places.
 */
#include "settings/GameConfigDataform.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE_ENUM(App::GameTitle) {
    for (int i = 0; i <= 20; ++i) {
        static constexpr const char* names[] = {"Unspecified", "Vandrel", "Oskiro", "Pelmar", "Tuvesk", "Morrid", "Calvene", "Brisolt",
            "Yentar", "Dumaru", "Keshwin", "Olvatra", "Zenquil", "Raskeb", "Fennick", "Ulvaris", "Grevont", "Iskandel", "Porwick",
            nullptr, "Wendrak"};
        // The index is the enum's value. The null at 19 keeps the last name at 20 and leaves 19
        // out of the table.
        if (names[i]) type.values.push_back({names[i], i});
    }
}

ENGINE_DESCRIBE(App::DropItemsChanceConfig) {
    type.Field("killMoneyPercentage", &DropItemsChanceConfig::killMoneyPercentage);
    type.Field("killCreditCardPercentage", &DropItemsChanceConfig::killCreditCardPercentage);
    type.Field("killHealBoxPercentage", &DropItemsChanceConfig::killHealBoxPercentage);
    type.Field("killArmorPercentage", &DropItemsChanceConfig::killArmorPercentage);
    type.Field("killGunPercentage", &DropItemsChanceConfig::killGunPercentage);
}

ENGINE_DESCRIBE(App::TutorialConfigSettings) {
    type.Field("m_SceneID", &TutorialConfigSettings::m_SceneID);
    type.Field("m_QuestIDs", &TutorialConfigSettings::m_QuestIDs);
    type.Field("m_LimitedGameModeSettings", &TutorialConfigSettings::m_LimitedGameModeSettings);
}

ENGINE_DESCRIBE_ENUM(App::ClothesOrderType) { type.values = {{"Order", 10}, {"Price", 20}}; }
ENGINE_DESCRIBE(App::ClothesConfigSettings) {
    type.Field("m_BatchSizeInDirection", &ClothesConfigSettings::m_BatchSizeInDirection);
    type.Field("m_ClothesOrderType", &ClothesConfigSettings::m_ClothesOrderType);
}

ENGINE_DESCRIBE(App::GameConfigDataform) {
// #field makes the member's own spelling the described name, so renaming a member also renames its
// key.
#define APP_FIELD(Type, Property, field, ...) type.Field(#field, &GameConfigDataform::field);
    APP_GAME_CONFIG(APP_FIELD)
#undef APP_FIELD
    type.Field("TitleIOS", &GameConfigDataform::TitleIOS);
    type.Field("TitleSwitch", &GameConfigDataform::TitleSwitch);
}

namespace App {

GameConfigData::GameConfigData(const IGameConfig& config)
#define APP_COPY(Type, Property, field, ...) m_##Property = config.Property();
{
    // An entry with the property P becomes m_P = config.P();, so each entry needs a getter of that
    // name in IGameConfig.
    APP_GAME_CONFIG(APP_COPY)
}
#undef APP_COPY

}
