/*
 * Defines the modes of a character as single bits, so that one value can also stand for a set of
 * modes. Masks are built with the operator | and queried with IsSet.
 */
#pragma once

namespace App {

// Each number after 0 is the next power of two, up to bit 27. A new mode has to take a free bit,
// or it would overlap with others in a mask.
#define APP_CHARACTER_MODES(X)        \
    X(Uncontrolled, 0)                \
    X(Default, 1)                     \
    X(AdvancedFight, 2)               \
    X(Gun, 4)                         \
    X(Grenade, 8)                     \
    X(Glide, 16)                      \
    X(Car, 32)                        \
    X(Bike, 64)                       \
    X(Bicycle, 128)                   \
    X(Gyroboard, 256)                 \
    X(Skateboard, 512)                \
    X(Unicycle, 1024)                 \
    X(Helicopter, 2048)               \
    X(Tank, 4096)                     \
    X(Climb, 8192)                    \
    X(Rope, 16384)                    \
    X(Fly, 32768)                     \
    X(Mech, 65536)                    \
    X(Airplane, 131072)               \
    X(Glider, 262144)                 \
    X(Mount, 524288)                  \
    X(Transformer, 1048576)           \
    X(Animal, 2097152)                \
    X(Swim, 4194304)                  \
    X(Drone, 8388608)                 \
    X(Ship, 16777216)                 \
    X(ExoskeletonTentacles, 33554432) \
    X(ExoskeletonRoboHands, 67108864) \
    X(ExoskeletonDefault, 134217728)

/// What a character is busy with; masks combine the values.
enum class CharacterMode : int32_t {
#define APP_VALUE(name, number) name = number,
    APP_CHARACTER_MODES(APP_VALUE)
#undef APP_VALUE
};

constexpr CharacterMode operator|(CharacterMode a, CharacterMode b) { return CharacterMode(int32_t(a) | int32_t(b)); }

inline namespace CharacterModeExt {

// True only if all bits of the flag are present. Car | Bike is 96: IsSet(96, Car) holds, while
// IsSet(Car, 96) gives 32 and fails. Uncontrolled is 0 and therefore counts as set in any mode.
constexpr bool IsSet(CharacterMode characterMode, CharacterMode flag) {
    return (int32_t(characterMode) & int32_t(flag)) == int32_t(flag);
}

}

}
