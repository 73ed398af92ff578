#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/Event.h"
#include "engine/core/List.h"

namespace engine { class Collider; enum class HumanBone : uint8_t; }

namespace App {

/// Lets a body fall limp, and brings it back.
class RagdollHelper final : public UpdatableAgentComponent {
    ENGINE_TYPE(RagdollHelper)
public:
    struct BodyPart {
        engine::Ref<engine::Sceneling> transform;
        engine::Ref<engine::Collider> collider;
        engine::HumanBone boneType;            ///< `LastBone` when it is none
    };

    /// Down, or still getting up.
    bool Ragdolled() const;
    void SetRagdolled(bool isRagdolled);
    bool StandingUp() const;
    /// Falls, is pushed by an impulse on each bone, and stays down for so many seconds.
    void ApplyForce(engine::Vector3 force, float standUpTime);
    const engine::List<BodyPart>& BodyParts() const { return bodyParts; }
    engine::HumanBone GetHumanBoneType(const engine::Ref<engine::Sceneling>& transform) const;
    /// The last who subscribed is told first.
    engine::Event<bool>& OnRaggdolled() { return onRagdolledListeners; }

private:
    engine::Event<bool> onRagdolledListeners;
    engine::List<BodyPart> bodyParts;
};

}
