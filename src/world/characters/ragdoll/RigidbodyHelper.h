#pragma once
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/ragdoll/RigidbodyStateHolder.h"

namespace App {

/// Holds a character's body out of the reach of forces for as long as anybody wants that.
class RigidbodyHelper final : public AgentComponent {
    ENGINE_TYPE(RigidbodyHelper)
public:
    /// Free again once nobody of those who held it does any more. Those who are never moved by forces stay so.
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
