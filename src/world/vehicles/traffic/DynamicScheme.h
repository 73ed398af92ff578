/*
 * Keeps three traffic distances that change only in Set, so readers between two calls see the same
 * values.
 */
#pragma once
#include "engine/core/Ref.h"
#include "foundation/settings/catalogues/QualitySchemes.h"

namespace App {

class GameplayDirector;

/// How far from the player traffic appears and disappears; farther while the player is fast.
class DynamicScheme final {
public:
    // The speed is added to the distances as it is, so this also limits how much each can grow.
    static constexpr float MaxPlayerVelocity = 100;

    void Initialize(const engine::Ref<GameplayDirector>& director);
    /// After each frame.
    void Set();
    static float GetDistance(float distance, float playerVelocity);

    float VehicleDespawnDistance() const { return m_VehicleDespawnDistance; }
    float VehicleMinDistance() const { return m_VehicleMinDistance; }
    float VehicleMaxDistance() const { return m_VehicleMaxDistance; }
    float VehicleDespawnDistanceSqr() const { return m_VehicleDespawnDistance * m_VehicleDespawnDistance; }

private:
    engine::Ref<GameplayDirector> m_GameplayDirector;
    VehicleSpawnScheme m_VehicleSpawnScheme;
    bool m_IsInitialized = false;
    // These values hold until Initialize has run, since Set does nothing before.
    float m_VehicleDespawnDistance = 90, m_VehicleMinDistance = 40, m_VehicleMaxDistance = 80;
};

}
