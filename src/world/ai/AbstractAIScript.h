#pragma once
#include "world/characters/AgentComponent.h"

namespace App {

/// The base of AI that is not a tree task. It sits on a child object of its character or vehicle.
class AbstractAIScript : public BaseBehaviour {
    ENGINE_TYPE(AbstractAIScript)
public:
    /// The parent of its object at the first call; empty without one.
    const engine::Ref<engine::Sceneling>& ComponentsRoot() const;

private:
    mutable engine::Ref<engine::Sceneling> componentsRoot;
    mutable bool baseInitialized = false;
};

/// An AI script that its agent initialises, spawns and ticks with its other components.
class AgentAIScript : public AbstractAIScript, public IUpdatableAgentComponent, public IAgentComponent {
    ENGINE_TYPE(AgentAIScript)
public:
    bool CanUpdate() const final { return IsEnabled() && !IsForceDisabled; }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }
    AgentComponentInitOrder InitOrder() const final { return GetInitOrder(); }
    bool IsSupported(const engine::Ref<Agent>&) final { return true; }
    void Initialize(const engine::Ref<Agent>& agent) final;
    void Deinitialize() final;
    void Spawned() final { OnSpawned(); }
    void Respawned() override {}
    void Despawned() final;
    void Died(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) final { OnDied(killer, kind); }
    void Resurrected() final {}

    bool IsForceDisabled = false; ///< not ticked while set; cleared at despawn

protected:
    virtual AgentComponentInitOrder GetInitOrder() const { return AgentComponentInitOrder::NormalPriority; }
    virtual void OnInitialize(const engine::Ref<Agent>&) {}
    virtual void OnDeinitialize() {}
    virtual void OnUpdate(float) {}
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
    virtual void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) {}
    /// The enable and disable steps. They only run between initialisation and deinitialisation: a script that is
    /// authored enabled gets its enable step right after `OnInitialize`.
    virtual void OnEnable() {}
    virtual void OnDisable() {}

    engine::Ref<PlayerAgent> Player() const;

    engine::Ref<Agent> owner;
    engine::Ref<HumanAgent> humanOwner; ///< the owner when it is a human
    engine::Ref<GameplayDirector> gameplayDirector;
    bool isInitialized = false;

private:
    void OnObjectEnabled() final;
    void OnObjectDisabled() final;
};

}
