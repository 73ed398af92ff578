/*
 * Ties a blood effect to one life of a character.
 */
#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

class GameplayEffect;

/// Shows that somebody has died.
class DeathBloodManager final : public AgentComponent {
    ENGINE_TYPE(DeathBloodManager)
private:
    void OnDied(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) override;
    void OnDespawned() override { End(); }
    void OnRespawned() override { End(); }
    void End();

    engine::LifeRef<GameplayEffect> m_Effect;
    // Despawning and respawning both raise it, so only equality with a remembered value means
    // anything.
    int m_Lives = 0; ///< so far
};

}
