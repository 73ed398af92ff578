#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/records/DamageTypes.h"

namespace App {

class Agent;
class GameplayDirector;
class HumanAgent;
class PlayerAgent;

/// Lower values come first in every hook; among equals there is no order.
enum class AgentComponentInitOrder : int32_t {
    CriticalPriority,
    VeryHighPriority,
    HighPriority,
    NormalPriority,
    LowPriority,
    VeryLowPriority
};

/// A feature of a character: its agent collects it once and drives it through these hooks.
class IAgentComponent {
public:
    virtual ~IAgentComponent() = default;
    virtual AgentComponentInitOrder InitOrder() const = 0;
    /// False takes it out of the agent before anything is initialised.
    virtual bool IsSupported(const engine::Ref<Agent>& owner) = 0;
    virtual void Initialize(const engine::Ref<Agent>& owner) = 0;
    virtual void Deinitialize() = 0;
    virtual void Spawned() = 0;
    virtual void Respawned() = 0;
    virtual void Despawned() = 0;
    virtual void Died(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) = 0;
    virtual void Resurrected() = 0;
};

class IUpdatableAgentComponent {
public:
    virtual ~IUpdatableAgentComponent() = default;
    virtual bool CanUpdate() const = 0;
    virtual void Update(float deltaTime) = 0;
};

/// The base of features that are scene components, on the agent's object or a child of it: write the hooks you need.
class AgentComponent : public BaseBehaviour, public IAgentComponent {
    ENGINE_TYPE(AgentComponent)
public:
    const engine::Ref<Agent>& Owner() const { return owner; }

    AgentComponentInitOrder InitOrder() const final { return GetInitOrder(); }
    bool IsSupported(const engine::Ref<Agent>&) override { return true; }
    void Initialize(const engine::Ref<Agent>& owner) final;
    void Deinitialize() final;
    void Spawned() final {
        OnSpawned();
        isSpawned = true;
    }
    void Respawned() final { OnRespawned(); }
    void Despawned() final {
        OnDespawned();
        isSpawned = false;
    }
    void Died(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind) final { OnDied(killer, kind); }
    void Resurrected() final { OnResurrected(); }

protected:
    virtual AgentComponentInitOrder GetInitOrder() const { return AgentComponentInitOrder::NormalPriority; }
    virtual void OnInitialize(const engine::Ref<Agent>&) {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawned() {}
    virtual void OnRespawned() {}
    virtual void OnDespawned() {}
    virtual void OnDied(const engine::Ref<engine::Sceneling>&, DamageTypes) {}
    virtual void OnResurrected() {}

    engine::Ref<Agent> owner;
    engine::Ref<HumanAgent> humanOwner; ///< the owner when it is a human
    engine::Ref<GameplayDirector> gameplayDirector;
    bool isSpawned = false;
    bool isInitialized = false;
};

class UpdatableAgentComponent : public AgentComponent, public IUpdatableAgentComponent {
    ENGINE_TYPE(UpdatableAgentComponent)
public:
    bool CanUpdate() const final { return OnCanUpdate(); }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }

protected:
    virtual bool OnCanUpdate() const { return IsEnabled() && isSpawned; }
    virtual void OnUpdate(float) {}
};

/// Features of the hero alone. Overriders of `OnInitialize` call this one first.
template <class Base>
class OfPlayer : public Base {
public:
    const engine::Ref<PlayerAgent>& Owner() const { return playerOwner; }

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;

    engine::Ref<PlayerAgent> playerOwner; ///< the owner when it is the hero
};

class PlayerAgentComponent : public OfPlayer<AgentComponent> {
    ENGINE_TYPE(PlayerAgentComponent)
};
class UpdatablePlayerAgentComponent : public OfPlayer<UpdatableAgentComponent> {
    ENGINE_TYPE(UpdatablePlayerAgentComponent)
};

/// The base of features that the agent creates in code.
template <class T>
class SimpleAgentComponent : public engine::Object, public IAgentComponent, public IUpdatableAgentComponent {
public:
    const engine::Ref<T>& Owner() const { return owner; }

    AgentComponentInitOrder InitOrder() const final { return OnGetInitOrder(); }
    bool IsSupported(const engine::Ref<Agent>&) override { return true; }
    void Initialize(const engine::Ref<Agent>& agent) final {
        if (!IsSupported(agent)) return;
        owner = agent.template As<T>();
        OnInitialize();
        isInitialized = true;
    }
    void Deinitialize() final { OnDeinitialize(); }
    void Spawned() final { OnSpawned(); }
    void Respawned() final {}
    void Despawned() final { OnDespawned(); }
    void Died(const engine::Ref<engine::Sceneling>&, DamageTypes) final {}
    void Resurrected() final {}
    bool CanUpdate() const final { return OnCanUpdate(); }
    void Update(float deltaTime) final { OnUpdate(deltaTime); }

protected:
    virtual AgentComponentInitOrder OnGetInitOrder() const { return AgentComponentInitOrder::NormalPriority; }
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawned() {}
    virtual void OnDespawned() {}
    virtual void OnUpdate(float) {}
    virtual bool OnCanUpdate() const { return true; }

    engine::Ref<T> owner;
    bool isInitialized = false;
};

}
