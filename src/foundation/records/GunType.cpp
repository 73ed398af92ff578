#include "foundation/records/GunType.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::GunType) {
#define APP_GUN_TYPE(name, category) {#name, int(App::GunType::name)},
    type.values = {APP_GUN_TYPES(APP_GUN_TYPE)};
#undef APP_GUN_TYPE
}

ENGINE_DESCRIBE_ENUM(App::WeaponCategory) {
    type.values = {{"Unknown", 0},        {"Grenades", 1, 68001}, {"Melee", 2, 68002},
                   {"Pistols", 3, 68003}, {"Shotguns", 4, 68004}, {"SMGs", 5, 68005},
                   {"Rifles", 6, 68006},  {"Heavy", 7, 68007},    {"Bombs", 8, 68008}};
}
