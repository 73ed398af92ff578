#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/Agent.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/water/WaterManager.h"

namespace App {

/// Drowns an agent that cannot swim, such as an animal. People need none: the water itself kills them.
class KillAgentInWater final : public AgentComponent {
    ENGINE_TYPE(KillAgentInWater)
private:
    static constexpr float CheckInterval = 0.4f; ///< seconds

    void OnObjectEnabled() override {
        m_collider = FindComponent<engine::Collider>();
        m_timer.Run(CheckInterval);
    }
    void OnPhysicsStep(float) override {
        if (!m_timer.Done()) return;
        m_timer.Run(CheckInterval);
        if (!isSpawned || !m_collider || owner->Health()->Dead()) return;
        // A ragdoll's own collider is switched off and has no bounds.
        const auto ragdoll = FindComponent<RagdollHelper>();
        const bool isInWater = ragdoll && !m_collider->IsEnabled()
                                   ? WaterManager::IsInsideWater(ragdoll->pelvis->Position())
                                   : WaterManager::IsInsideWater(m_collider);
        if (isInWater) owner->Health()->Kill({}, DamageTypes::None, 0);
    }

    DurationTimer m_timer;
    engine::Ref<engine::Collider> m_collider;
};

}

ENGINE_DESCRIBE(App::KillAgentInWater) {}
