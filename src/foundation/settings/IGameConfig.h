/*
 * Defines what can be configured for a title and the interfaces through which it is read.
 * `APP_GAME_CONFIG` is the single list of entries: each user passes a macro that turns an entry
 * into a getter, a field, a description or a copy step. `IGameConfig` takes only the getters from
 * it, while the asset and the copy add storage. `IGameConfigProvider` hides where a configuration
 * comes from.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/records/BoostersPreset.h"
#include "foundation/records/EnemyData.h"
#include "foundation/records/LimitedGameMode.h"
#include "foundation/records/SkillsPreset.h"
#include "foundation/records/WeaponsPreset.h"
#include "foundation/services/ads/AdsSettings.h"
#include "foundation/services/notifications/NotificationsSettings.h"
#include "foundation/settings/GameTitle.h"
#include "foundation/settings/PlatformRestrictionSettings.h"
#include "foundation/settings/catalogues/InvestmentsPreset.h"
#include "foundation/settings/catalogues/RateAppSettings.h"

namespace engine {
// A declaration is enough here, as the list only names the class as the argument of `AssetLink`.
class Blueprint;
}

namespace App {

// The values are given explicitly and repeated in the enum's description; both have to agree.
enum class ClothesOrderType : int32_t { Order = 10, Price = 20 };

/// The wardrobe and the clothes shop.
struct ClothesConfigSettings {
    // Without authored values one item is loaded on each side of the selected one, and the clothes
    // are ordered by price.
    ENGINE_RECORD(ClothesConfigSettings)
    APP_SETTING(uint8_t, m_BatchSizeInDirection, BatchSizeInDirection,
                1) ///< items loaded on each side of the selected one
    APP_SETTING(App::ClothesOrderType, m_ClothesOrderType, ClothesOrderType, App::ClothesOrderType::Price)
};

/// Chances in percent that an enemy who dies with a weapon in hand drops something.
struct DropItemsChanceConfig {
    ENGINE_RECORD(DropItemsChanceConfig)
    int killMoneyPercentage = 0;
    // In percent like the others: 20 means one such death in five on average.
    int killCreditCardPercentage = 20;
    int killHealBoxPercentage = 25;
    // With the defaults, 25 of 100 deaths give a heal box and 40 % of the other 75 give armour,
    // which makes 30.
    int killArmorPercentage = 40; ///< when there was no heal box
    int killGunPercentage = 40;
};

/// The first-run tutorial.
struct TutorialConfigSettings {
    // None of the three has a default of its own, so the scene ID and the quest list are empty
    // until authored.
    ENGINE_RECORD(TutorialConfigSettings)
    APP_SETTING(std::string, m_SceneID, SceneID)
    APP_SETTING(engine::List<std::string>, m_QuestIDs, QuestIDs) ///< in order
    APP_SETTING(App::LimitedGameModeSettings, m_LimitedGameModeSettings, LimitedGameModeSettings)
};

/// X(class, property, authored field, default)
#define APP_GAME_CONFIG(X)                                                                                            \
    X(App::GameTitle, GameTitle, title)                                                                               \
    X(std::string, TitleName, TitleAndorid)                                                                           \
    X(std::string, MenuSceneID, menuSceneID)                                                                          \
    X(std::string, CitySceneID, citySceneID)                                                                          \
    X(engine::List<std::string>, Cities, cities) /* scenes; several offer a choice */                                 \
    X(engine::AssetLink<engine::Blueprint>, MenuGUIBlueprint, menuGUIBlueprint)                                       \
    X(engine::AssetLink<engine::Blueprint>, GameGUIBlueprint, gameGUIBlueprint)                                       \
    X(engine::List<std::string>, HeroIDs, heroIDs)                           /* several offer a choice */             \
    X(engine::List<Population::EnemyData>, EnemiesOverride, enemiesOverride) /* replaces the people of every scene */ \
    X(DropItemsChanceConfig, Default_DropPercentages, default_DropPercentages)                                        \
    X(DropItemsChanceConfig, Mobile_DropPercentages, mobile_DropPercentages) /* while playing by touch */             \
    X(int, MinKillMoney, minKillMoney)                                                                                \
    X(int, MaxKillMoney, maxKillMoney) /* may be dropped too */                                                       \
    X(bool, IsAllowedLoots, isAllowedLoots)                                                                           \
    X(SkillsPreset, Skills, skills)                                                                                   \
    X(WeaponsPreset, Weapons, weapons)                                                                                \
    X(BoostersPreset, Boosters, boosters)                                                                             \
    X(App::ClothesConfigSettings, ClothesConfigSettings, clothesConfigSettings)                                       \
    X(InvestmentsPreset, Investments, investments)                                                                    \
    X(bool, IsActiveWeaponMenu, isActiveWeaponMenu) /* the screen has a button that selects weapons */                \
    X(int, NumberOfGarages, numberOfGarages, 11)                                                                      \
    X(App::AdsSettings, AdsSettings, adsSettings)                                                                     \
    X(NotificationsSettings, LocalNotificationsSettings, localNotificationsSettings)                                  \
    X(App::RateAppDataSettings, RateAppDataSettings, rateAppDataSettings)                                             \
    X(App::TutorialConfigSettings, TutorialConfigSettings, tutorialConfigSettings)                                    \
    X(App::PlatformRestrictionSettings, PlatformRestrictionSettings, platformRestrictionSettings)

/// What differs between the titles of the family.
class IGameConfig {
public:
    // Lets a configuration be destroyed through a pointer to this interface.
    virtual ~IGameConfig() = default;
// Uses only the type and the property name; the field name and the default matter to the classes
// that store values. The getters return references, so a result is valid only as long as the
// configuration it came from, and a setter of `GameConfigData` changes what it shows.
#define APP_PROPERTY(Type, Property, field, ...) virtual const Type& Property() const = 0;
    // Some properties, such as `GameTitle` and `AdsSettings`, are named like their types. The list
    // writes those types with `App::`, because inside the class the getter hides the plain name.
    APP_GAME_CONFIG(APP_PROPERTY)
#undef APP_PROPERTY
};

// Implemented by `ConfigContainer`, which returns the asset of its scene, and by `GameDataCache`,
// which returns the copy kept from the first scene. `GameConfigProvider` holds one of them and
// passes requests on.
class IGameConfigProvider {
public:
    virtual ~IGameConfigProvider() = default;
    // Can be unset: `GameDataCache` has nothing to return before its first `Save` or
    // `SetGameConfig`.
    virtual engine::Ref<IGameConfig> GameConfig() const = 0;
};

}
