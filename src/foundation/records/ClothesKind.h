/*
 * Defines the kinds of clothes in one list, from which both the enum and the table of names in
 * ClothesKind.cpp are generated.
 */
#pragma once

namespace App {

/* A line added here reaches the enum and the names together. The numbers are explicit, so the
   order of lines is free, but each number may occur once. */
#define APP_CLOTHES_KINDS(X) \
    X(Unsorted, 0)           \
    X(Shirt, 1)              \
    X(Pants, 2)              \
    X(Hat, 3)                \
    X(Glasses, 4)            \
    X(Mask, 5)               \
    X(Face, 6)               \
    X(Skin, 7)               \
    X(Outfit, 8)             \
    X(Scarf, 9)              \
    X(Bag, 10)               \
    X(Holster, 11)           \
    X(Pocket, 12)            \
    X(Hair, 13)              \
    X(Wrist, 14)             \
    X(Elbow, 15)             \
    X(Shorts, 16)            \
    X(Beard, 17)             \
    X(TattooFace, 18)        \
    X(TattooArm, 19)         \
    X(TattooChest, 20)       \
    X(TattooBack, 21)        \
    X(Knee, 22)              \
    X(Body, 23)              \
    X(MiddleShorts, 24)      \
    X(Backpack, 25)          \
    X(Armor, 26)             \
    X(Character, 27)

enum class ClothesKind : int32_t {
#define APP_VALUE(name, number) name = number,
    APP_CLOTHES_KINDS(APP_VALUE)
#undef APP_VALUE
};

}
