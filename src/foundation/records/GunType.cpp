/*
 * Describes guns and weapon categories to the engine, taking the numbers from the enums themselves
 * so that they cannot drift apart.
 */
#include "foundation/records/GunType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::GunType) {
#define APP_GUN_TYPE(name, category) {#name, int(App::GunType::name)},
    type.values = {APP_GUN_TYPES(APP_GUN_TYPE)};
#undef APP_GUN_TYPE
}

ENGINE_DESCRIBE_ENUM(App::WeaponCategory) {
// The third value is the id of the category's displayed name.
#define APP_WEAPON_CATEGORY(name, text) {#name, int(App::WeaponCategory::name), text},
    type.values = {APP_WEAPON_CATEGORIES(APP_WEAPON_CATEGORY)};
#undef APP_WEAPON_CATEGORY
}
