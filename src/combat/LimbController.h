#pragma once
#include "agents/AgentComponent.h"
#include "population/IResetable.h"

namespace engine {
enum class HumanBone : uint8_t;
}

namespace App {

/// Takes limbs off.
class LimbController final : public UpdatableAgentComponent, public IResetable {
    ENGINE_TYPE(LimbController)
public:
    /// All limbs are on again.
    void ResetStates() override;
    void CutBonePart(const engine::Ref<engine::Sceneling>& bone, const engine::Ref<engine::Sceneling>& aggressor,
                     DamageTypes kind, bool playFleshGroundSounds);
    void CutBonePart(engine::HumanBone bone, const engine::Ref<engine::Sceneling>& aggressor, DamageTypes kind,
                     bool playFleshGroundSounds, bool displayBoneBlood);
    bool IsValidBoneType(engine::HumanBone bone) const;
};

}
