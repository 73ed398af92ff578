/*
 * Tells whether a fear still lasts, and turns a heard noise into a fear.
 */
#include "world/characters/FearData.h"
#include "engine/loop/Time.h"
#include "world/characters/Agent.h"

namespace App {

bool FearData::IsValid() {
    if (EndTime <= 0) return false;
    if (EndTime > engine::Time::Now()) return true;
    // Marks the expiry for good: the first test then fails it without asking the clock, even if
    // game time were set back.
    EndTime = -1;
    return false;
}

FearData NoiseDataExtension::ToFearData(const NoiseData& noise, float time) {
    const FearType type = noise.Type == NoiseType::WeaponShot || noise.Type == NoiseType::ProjectileImpact
                              ? FearType::GunFire
                          : noise.Type == NoiseType::Explosion ? FearType::Explosion
                                                               : FearType::ForceFear;
    return {type, noise.Position, noise.Initiator, time};
}

}
