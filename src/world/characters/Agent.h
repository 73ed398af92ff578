#pragma once
#include "engine/core/Event.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/damage/IHitZoneOwner.h"
#include "world/population/IResetable.h"
#include "world/weapons/IAttackableObject.h"

namespace engine {
class Animator;
class Body;
class NavAgent;
class Renderer;
class AudioSource;
}

namespace App {

class AgentSettingsItem;
class AgentSpawnPoint;
class AttributesManager;
class WeaponsComponent;

/// Every character: its parts, its pooling, and the features it drives. It is initialised once and then
/// spawned and despawned many times.
class Agent : public BaseBehaviour, public IUpdatableComponent, public IAttackableObject, public IHitZoneOwner {
    ENGINE_TYPE(Agent)
public:
    using ReturnToCache = std::function<void(const engine::Ref<Agent>&)>;
    using AgentEvent = engine::Event<const engine::Ref<Agent>&>;

    /// Once, before the first spawn. `returnToCache` takes the agent back at every despawn.
    void Initialize(const engine::Ref<App::GameplayDirector>& director, const engine::Ref<AgentSettingsItem>& settings,
                    ReturnToCache returnToCache);
    void Deinitialize();
    void Spawn(const engine::Ref<AgentSpawnPoint>& spawnPoint);
    /// `enableNavMeshAgent` is false for those who begin as a vehicle's driver.
    void Spawn(engine::Vector3 position, engine::Quaternion rotation, bool enableNavMeshAgent);
    void SetPositionAndRotation(engine::Vector3 position, engine::Quaternion rotation, bool enableNavMeshAgent);
    /// Resets it at another place, without a despawn.
    void Respawn(engine::Vector3 position, engine::Quaternion rotation);
    /// Despawns it and returns it to its pool.
    void Despawn();
    /// Revives it with this fraction of its hit points.
    void Resurrect(float resurrectedHealth);
    void Resurrect_DEBUG() { Resurrect(1); }
    void ResetComponents();
    void Yell() { OnYell(); }
    void Heat(float damage, const engine::Ref<engine::Sceneling>& attacker, float crimeMultiplier) {
        OnHeat(damage, attacker, crimeMultiplier);
    }
    bool IsOnNavMesh(float minDistance, int areaMask) const;

    /// The feature of this type that comes first in the order of initialisation; before that, the last one found.
    template <class T>
    engine::Ref<T> GetAgentComponent() const {
        for (size_t i = m_AgentComponents.size(); i-- > 0;)
            if (const auto found = m_AgentComponents[i].As<T>()) return found;
        return {};
    }
    template <class T>
    void GetAgentComponents(engine::List<engine::Ref<T>>& result) const {
        for (size_t i = m_AgentComponents.size(); i-- > 0;)
            if (const auto found = m_AgentComponents[i].As<T>()) result.Add(found);
    }
    /// Later additions are initialised at once and get every later hook last, but no hook for the current spawn.
    void RegisterAgentComponent(const engine::Ref<IAgentComponent>& component);
    void UnregisterAgentComponent(const engine::Ref<IAgentComponent>& component);

    // Listeners are called latest first.
    AgentEvent& Despawned() { return m_DespawnedCallbacks; }
    AgentEvent& Respawned() { return m_RespawnedCallbacks; }
    AgentEvent& Resurrected() { return m_ResurrectedCallbacks; }

    bool IsAlive() const;
    bool IsSpawned() const override { return m_IsSpawned; }
    engine::Ref<App::Health> Health() const override { return m_Health; }
    const engine::Ref<engine::Body>& Rigidbody() const { return m_Rigidbody; }
    const engine::Ref<engine::Animator>& Animator() const { return m_Animator; }
    const engine::Ref<engine::AudioSource>& Audio() const { return m_Audio; }
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return m_GameplayDirector; }
    const engine::Ref<AgentSettingsItem>& Settings() const { return m_Settings; }
    const engine::Ref<AgentSpawnPoint>& SpawnPoint() const { return m_SpawnPoint; }
    virtual engine::Ref<engine::NavAgent> NavMeshAgent() const { return m_NavMeshAgent; }
    virtual bool IsGrounded() const = 0;
    virtual bool AllowNavMeshAgentActivationOnSpawn() const { return true; }
    virtual engine::Ref<AttributesManager> Attributes() const { return {}; }

    engine::Ref<App::WeaponsComponent> WeaponsComponent;
    engine::List<engine::Ref<engine::Renderer>> Renderers;
    bool IsQuestOnly = false; ///< only quests spawn it

    bool CanUpdate() const final { return m_IsInitialized && m_IsSpawned; }
    void Update(float deltaTime) final;
    engine::Ref<engine::Sceneling> TargetPosition() const final { return GetTargetPosition(); }
    engine::Ref<engine::Sceneling> Sceneling() const final { return Component::Sceneling(); }
    engine::Ref<App::ImpactEffectsManager> ImpactEffectsManager() const final;

protected:
    /// Every feature is initialised.
    virtual void OnInitialized() {}
    /// Adds the features that a kind of agent creates in code.
    virtual void GetAgentComponents(engine::List<engine::Ref<IAgentComponent>>&) {}
    virtual void OnUpdate(float) {}
    /// The features are known but not initialised: only take references to them.
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnSpawn() {}
    virtual void OnRespawn() {}
    virtual void OnDespawn() {}
    virtual void OnResurrected() {}
    virtual void OnYell() {}
    virtual void OnHeat(float, const engine::Ref<engine::Sceneling>&, float) {}
    virtual engine::Ref<engine::Sceneling> GetTargetPosition() const { return Sceneling(); }
    virtual void OnDamageTaken(float, DamageTypes, const engine::Ref<engine::Sceneling>&) {}
    virtual void OnDie(const engine::Ref<engine::Sceneling>& killer, DamageTypes kind);
    virtual void ResetToDefault() { ResetComponents(); }

    bool m_IsInitialized = false;
    bool m_IsSpawned = false;

private:
    void InitializeComponents();
    /// In the order of initialisation.
    template <class F>
    void ForEachComponent(F call);
    void HealthDied(const engine::Ref<App::Health>& sender, const engine::Ref<engine::Sceneling>& killer,
                    DamageTypes kind);
    void HealthDamaged(float damage, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor);

    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<engine::AudioSource> m_Audio;
    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<App::Health> m_Health;
    engine::Ref<App::GameplayDirector> m_GameplayDirector;
    engine::Ref<AgentSettingsItem> m_Settings;
    engine::Ref<engine::NavAgent> m_NavMeshAgent;
    engine::Ref<AgentSpawnPoint> m_SpawnPoint;
    ReturnToCache m_ReturnToCache;
    bool m_IsDespawning = false;
    engine::List<engine::Ref<IResetable>> m_Resetables;
    engine::List<engine::Ref<IAgentComponent>> m_AgentComponents; ///< latest in order first
    AgentEvent m_DespawnedCallbacks, m_RespawnedCallbacks, m_ResurrectedCallbacks;
    engine::List<engine::Ref<IUpdatableAgentComponent>> m_UpdatableComponents;
};

}
