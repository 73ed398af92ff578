#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/Payload.h"

namespace App {

/// Sets a character on fire.
class HumanFireManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(HumanFireManager)
public:
    /// Much heat within a short time sets him on fire.
    void Heat(float amount, const engine::Ref<engine::Sceneling>& aggressor, float crimeMultiplier);
    /// `weapon` is as in `Health::ApplyDamage`.
    void StartFire(const engine::Ref<engine::Sceneling>& aggressor, bool isAcid, const engine::Payload& weapon);
    void StopFire();
    /// Seconds that the scream lasts; 0 without one.
    float PlayYell();
};

}
