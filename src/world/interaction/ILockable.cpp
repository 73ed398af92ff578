/*
 * Gives the engine the names and numbers of the lock enums.
 */
#include "world/interaction/ILockable.h"
#include "engine/core/Value.h"

ENGINE_DESCRIBE_ENUM(App::LockableType) {
    // Each number must equal that of its enumerator in the header. A new kind has to be entered in
    // both places.
    type.values = {
        {"NotDefined", 0},   {"ClothesShop", 1},  {"WeaponsShop", 2},    {"ShipShop", 3},           {"ATM", 4},
        {"SkatesShop", 5},   {"AirplaneShop", 6}, {"TeleportToCity", 7}, {"TeleportToMinigame", 8}, {"House", 9},
        {"Lockpicking", 10}, {"Dumpster", 11},    {"DogShop", 12}};
}
ENGINE_DESCRIBE_ENUM(App::LockType) { type.values = {{"None", 0}, {"Unregister", 1}, {"LockShowMessage", 2}}; }
ENGINE_DESCRIBE_ENUM(App::LockablePlayerAction) { type.values = {{"ShipShop", 1}}; }
