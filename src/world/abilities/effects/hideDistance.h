#pragma once
#include "engine/core/Map.h"
#include "world/characters/AgentComponent.h"
#include "world/population/IResetable.h"

namespace App {

/// Shows again what was hidden of a character: when he leaves a vehicle, despawns or is reset for reuse.
class hideDistance final : public AgentComponent, public IResetable {
    ENGINE_TYPE(hideDistance)
public:
    /// Restores everything and forgets the recorded states.
    void ResetStats();
    void ResetStates() override { ResetStats(); }
    /// Restores only what it has hidden itself: clothes and weapons that others disabled stay off.
    void SetActiveChilds(bool isActive);
    void ApplyComponentStates();

    /// Callers store a component's previous state here before they disable it.
    engine::Map<engine::Ref<engine::Component>, bool> componentsEnabled;

private:
    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnDespawned() override;
    /// False once the walk has reached the ragdoll.
    bool CollectChildren(const engine::Ref<engine::Sceneling>& object);

    engine::List<engine::Ref<engine::Component>> comps;
    engine::List<engine::Ref<engine::Sceneling>> children; ///< that may be hidden
    engine::List<engine::Ref<engine::Sceneling>> m_Hidden;
};

}
