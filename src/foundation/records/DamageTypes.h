/*
 * Defines the kinds of damage in one list that feeds both the enum and its table of names. The
 * values are consecutive numbers and not bits, so they cannot be combined into a mask.
 */
#pragma once

namespace App {

#define APP_DAMAGE_TYPES(X) \
    X(None, 0)              \
    X(Punch, 1)             \
    X(Shot, 2)              \
    X(HitByVehicle, 3)      \
    X(Laser, 4)             \
    X(Burn, 5)              \
    X(GlideCrash, 6)        \
    X(Acid, 7)              \
    X(FiretruckWater, 8)    \
    X(TankSquash, 9)        \
    X(Electricity, 10)      \
    X(Bite, 11)             \
    X(Internal, 12)         \
    X(Explosion, 13)        \
    X(AnimalAttack, 14)     \
    X(Ability, 15)

enum class DamageTypes : int32_t {
#define APP_VALUE(name, number) name = number,
    APP_DAMAGE_TYPES(APP_VALUE)
#undef APP_VALUE
};

}
