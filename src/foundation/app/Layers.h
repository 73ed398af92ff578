/*
 * Numbers the collision layers and combines them into masks at compile time, one bit for each
 * layer. A layer number and a mask are different things: Player is layer 11, while its mask is 1
 * << 11, or 2048.
 */
#pragma once
#include "engine/scene/Layers.h"

namespace App {

/// The numbers of the collision layers; `content/layers.json` holds the same table, and which of them touch.
struct Layers {
    static constexpr int Default = 0, IgnoreRaycast = 2, Water = 4, UI = 5, WaterSurface = 7, TrafficNode = 8,
                         Minimap = 9, Impact = 10, Player = 11, Enemy = 12, Climbable = 13, Ray = 14, Hel = 15,
                         HeliAreaCollider = 16, AreaBorder = 17, Bullet = 18, Ground = 20, NotClimb = 21, Dynamic = 22,
                         FPSWeapons = 23, InGameAds = 24, NPC = 25;
};

struct LayerMasks {
    // The numbers have to lie between 0 and 31, as a larger shift of a 32-bit value is undefined.
    // A layer given twice changes nothing.
    static constexpr engine::LayerMask Of(std::initializer_list<int> layers) {
        engine::LayerMask mask;
        for (const int layer : layers) mask.bits |= 1u << layer;
        return mask;
    }
    // Only declared here: a constant cannot call `Of` at compile time until the class is complete,
    // so the values follow below it.
    static const engine::LayerMask Obstacles, TargetsOfProjectiles, TargetsOfEnemyProjectiles;
};
// Bits 0, 13, 20 and 21, together 0x302001.
inline constexpr engine::LayerMask LayerMasks::Obstacles =
    Of({Layers::Default, Layers::Climbable, Layers::Ground, Layers::NotClimb});
inline constexpr engine::LayerMask LayerMasks::TargetsOfProjectiles =
    Of({Layers::Default, Layers::Water, Layers::WaterSurface, Layers::Impact, Layers::Enemy, Layers::Climbable,
        Layers::Ground, Layers::NotClimb, Layers::NPC});
// Has to follow TargetsOfProjectiles, whose bits it reads. The shift binds tighter than the
// bitwise or, so exactly the Player bit is added.
inline constexpr engine::LayerMask LayerMasks::TargetsOfEnemyProjectiles{TargetsOfProjectiles.bits |
                                                                         1u << Layers::Player};

}
