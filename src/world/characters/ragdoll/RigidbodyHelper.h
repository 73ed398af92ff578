#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/ragdoll/RigidbodyStateHolder.h"

namespace App {

/// Keeps a character's body kinematic for as long as any holder wants that.
class RigidbodyHelper final : public AgentComponent {
    ENGINE_TYPE(RigidbodyHelper)
public:
    /// Dynamic again once all holders have released it. Bodies that are always kinematic stay so.
    void SetKinematic(bool kinematic, const engine::Ref<engine::Object>& setBy);
    engine::Event<bool>& OnKinematic() { return onKinematic; }

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;

    engine::Event<bool> onKinematic;
    engine::Ref<engine::Body> _rigidbody;
    engine::List<engine::Ref<engine::Object>> kinematicSetters;
    RigidbodyStateHolder rigidbodyStateHolder;
};

}
