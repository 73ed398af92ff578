#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"

namespace engine {
class Trail;
}

namespace App {

class Agent;
class Health;

/// Hops at the nearest living person or vehicle and bursts on it, or with its last hop.
class Frog final : public engine::Component {
    ENGINE_TYPE(Frog)
public:
    static constexpr float MaxTargetHealth = 10000; ///< bosses are left alone

    /// Each time it is taken from the pool.
    void Initialize(const engine::Ref<Agent>& owner);
    void SetTargetToAttack();
    void Explode();

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { m_Search.Cancel(); }
    void OnFrame(float) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void Hop();
    void Bite(const engine::Ref<Health>& health, const engine::Payload& weapon) const;

    engine::Ref<engine::Trail> trailRenderer;
    float upMultiplier = 0.4f; ///< added to the height of its direction
    float multiplier = 7;      ///< newton seconds; twice as much within ten metres
    engine::Held<engine::Blueprint> explosionBlueprint;
    engine::Held<engine::AudioClip> audioFrog;
    float damage = 80;
    float frogLifeTime = 10; ///< seconds; without a target it sits on

    engine::Ref<Agent> owner;
    engine::Ref<Health> targetHealth;
    double blockedFor = 0, frogLife = 0; ///< physics time of its next hop, and of its end
    bool isInitialized = false;
    engine::CallHandle m_Search;
};

}
