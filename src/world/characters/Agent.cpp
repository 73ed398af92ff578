/*
 * Runs the life cycle of a character and passes each stage on to its components. `Initialize`
 * collects, filters and sorts the components; `Spawn` places and activates the body and registers
 * it for updates; `Despawn` undoes this and hands the body back through `m_ReturnToCache`.
 * `Respawn` and `Resurrect` continue with the same body without going through the cache.
 * `ForEachComponent` carries the notifications, while `Update` walks its own list of updatable
 * components. `m_IsSpawned` gates both the updates and `Despawn`.
 */
#include "world/characters/Agent.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Guard.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/population/SpawnPoint.h"
#include "world/projectiles/ImpactEffectsManager.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AgentComponent) {}
ENGINE_DESCRIBE(App::UpdatableAgentComponent) {}
ENGINE_DESCRIBE(App::PlayerAgentComponent) {}
ENGINE_DESCRIBE(App::UpdatablePlayerAgentComponent) {}
ENGINE_DESCRIBE(App::Agent) { ENGINE_FIELD(IsQuestOnly); }

namespace App {

using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

void AgentComponent::Initialize(const Ref<Agent>& agent) {
    // The owner fields are filled before `OnInitialize`, so overrides can use them;
    // `isInitialized` becomes true only after it has returned.
    owner = agent;
    humanOwner = agent.As<HumanAgent>();
    gameplayDirector = agent->GameplayDirector();
    OnInitialize(agent);
    isInitialized = true;
}

void AgentComponent::Deinitialize() {
    isSpawned = isInitialized = false;
    OnDeinitialize();
}

template <class Base>
void OfPlayer<Base>::OnInitialize(const Ref<Agent>& owner) {
    playerOwner = owner.As<PlayerAgent>();
}
// The body of the template is visible only in this file, so a further base class needs its own
// instantiation here or it will not link.
template class OfPlayer<AgentComponent>;
template class OfPlayer<UpdatableAgentComponent>;

template <class F>
void Agent::ForEachComponent(F call) {
    const auto components = m_AgentComponents; // one may register or unregister others
    // Walks from the back. Together with the descending sort in `InitializeComponents`, this calls
    // the lowest `InitOrder` first. The `Contains` test skips a component that an earlier call has
    // unregistered.
    for (size_t i = components.size(); i-- > 0;)
        if (components[i] && m_AgentComponents.Contains(components[i])) call(*components[i]);
}

void Agent::Initialize(const Ref<App::GameplayDirector>& director, const Ref<AgentSettingsItem>& settings,
                       ReturnToCache returnToCache) {
    m_GameplayDirector = director;
    m_Settings = settings;
    m_ReturnToCache = std::move(returnToCache);
    m_Health = FindComponent<App::Health>();
    m_Rigidbody = FindComponent<engine::Body>();
    m_Animator = FindComponent<engine::Animator>();
    m_Audio = FindComponent<engine::AudioSource>();
    m_NavMeshAgent = FindComponent<engine::NavAgent>();

    // After a deinitialisation it collects them again.
    m_Resetables.Clear();
    m_AgentComponents.Clear();
    m_UpdatableComponents.Clear();
    Renderers.Clear();
    Sceneling()->FindAllInChildren(Renderers);
    Sceneling()->FindAllInChildren(m_Resetables);
    GetAgentComponents(m_AgentComponents);
    engine::List<Ref<IAgentComponent>> found;
    Sceneling()->FindAllInChildren(found);
    // `GetAgentComponents` may have supplied some of the children already, so duplicates are
    // dropped; otherwise they would be initialised twice.
    for (const auto& component : found) m_AgentComponents.AddUnique(component);
    for (const auto& component : m_AgentComponents)
        if (const auto updatable = component.As<IUpdatableAgentComponent>()) m_UpdatableComponents.Add(updatable);
    // Looked up before the hooks and components below run, so that they can already use it.
    WeaponsComponent = GetAgentComponent<App::WeaponsComponent>();
    // `OnInitialize` runs before the components are set up and `OnInitialized` after. The flag
    // comes last, because `Update` does nothing until it is set.
    OnInitialize();
    InitializeComponents();
    OnInitialized();
    m_IsInitialized = true;
}

void Agent::InitializeComponents() {
    const Ref<Agent> self = this;
    m_AgentComponents.RemoveAll([&](const Ref<IAgentComponent>& component) { return !component->IsSupported(self); });
    // Descending, because `ForEachComponent` goes backwards: orders 0, 5 and 10 are stored as 10,
    // 5, 0 and initialised as 0, 5, 10.
    std::ranges::stable_sort(m_AgentComponents.Span(), std::greater(),
                             [](const Ref<IAgentComponent>& component) { return component->InitOrder(); });
    ForEachComponent([&](IAgentComponent& component) { component.Initialize(self); });
}

void Agent::Deinitialize() {
    // Cleared first, which also ends an `Update` loop that is under way.
    m_IsSpawned = false;
    if (m_GameplayDirector) m_GameplayDirector->Unregister(Ref<IUpdatableComponent>(this));
    ForEachComponent([](IAgentComponent& component) { component.Deinitialize(); });
    if (m_Health) m_Health->Deinitialize();
    OnDeinitialize();
    m_AgentComponents.Clear();
    m_UpdatableComponents.Clear();
    m_Resetables.Clear();
    for (AgentEvent* event : {&m_DespawnedCallbacks, &m_RespawnedCallbacks, &m_ResurrectedCallbacks}) event->Clear();
}

void Agent::Spawn(const Ref<AgentSpawnPoint>& spawnPoint) {
    m_SpawnPoint = spawnPoint;
    Spawn(spawnPoint->Position(), spawnPoint->Sceneling()->Rotation(), true);
}

void Agent::SetPositionAndRotation(Vector3 position, Quaternion rotation, bool enableNavMeshAgent) {
    Sceneling()->SetPose(position, rotation);
    if (!m_NavMeshAgent) return;
    // The caller's wish and the agent's own hook must both allow it. The warp follows the enabling
    // and is left out for an agent that stays off.
    const bool isWanted = enableNavMeshAgent && AllowNavMeshAgentActivationOnSpawn();
    m_NavMeshAgent->SetEnabled(isWanted);
    if (isWanted) m_NavMeshAgent->Warp(position);
}

void Agent::Spawn(Vector3 position, Quaternion rotation, bool enableNavMeshAgent) {
    SetPositionAndRotation(position, rotation, enableNavMeshAgent);
    if (m_Health) {
        // `AddUnique` keeps a repeated spawn from subscribing twice, which would report each death
        // and hit twice.
        m_Health->OnDie().AddUnique(this, &Agent::HealthDied);
        m_Health->OnDamage().AddUnique(this, &Agent::HealthDamaged);
    }
    Sceneling()->SetActive(true);
    ForEachComponent([](IAgentComponent& component) { component.Spawned(); });
    OnSpawn();
    if (m_GameplayDirector) m_GameplayDirector->Register(Ref<IUpdatableComponent>(this));
    // Set last: the components' `Spawned` and `OnSpawn` still run with the agent marked as not
    // spawned.
    m_IsSpawned = true;
}

void Agent::Update(float deltaTime) {
    if (!m_IsInitialized) return;
    for (size_t i = m_UpdatableComponents.size(); i-- > 0 && m_IsSpawned;) {
        // A component may have unregistered others during its update. If the list shrank from five
        // to two, the indices 3 and 2 are passed over and the walk goes on at 1.
        if (i >= m_UpdatableComponents.size()) continue;
        const auto component = m_UpdatableComponents[i];
        if (!component || !component->CanUpdate()) continue;
        const engine::Profiler::Scope scope(ObjectToProfile(component), "Update");
        component->Update(deltaTime);
    }
    // Left out when one of the components has despawned him in this very update.
    if (m_IsSpawned) OnUpdate(deltaTime);
}

// Needs a `Health`, unlike `Spawn`. The body stays active and registered, and the `Spawned`
// notifications are not repeated; components get `Respawned` instead.
void Agent::Respawn(Vector3 position, Quaternion rotation) {
    BodyHold::ReleaseAll(Sceneling());
    m_Health->Heal(1);
    ResetToDefault();
    Sceneling()->EndLife(); // as if he had despawned
    SetPositionAndRotation(position, rotation, true);
    ForEachComponent([](IAgentComponent& component) { component.Respawned(); });
    OnRespawn();
    m_RespawnedCallbacks.RaiseReverse(this);
}

void Agent::Despawn() {
    // A listener may call this again; the body must return to its pool only once.
    if (m_IsDespawning || !m_IsSpawned) return;
    // The assignment yields the member itself, so `isOn` refers to `m_IsDespawning` and the
    // destructor clears it on every way out.
    struct Once {
        bool& isOn;
        ~Once() { isOn = false; }
    } once{m_IsDespawning = true}; // reset also on errors, so that a retry is possible
    BodyHold::ReleaseAll(Sceneling());
    ResetToDefault();
    if (m_Health) {
        m_Health->OnDie().Remove(this, &Agent::HealthDied);
        m_Health->OnDamage().Remove(this, &Agent::HealthDamaged);
    }
    ServiceLocator::SendMessage(MessageID::Agent::Despawn, this);
    Sceneling()->SetActive(false);
    ForEachComponent([](IAgentComponent& component) { component.Despawned(); });
    OnDespawn();
    if (m_GameplayDirector) m_GameplayDirector->Unregister(Ref<IUpdatableComponent>(this));
    // Both flags must fall before the cache gets the body, since a spawn from there sets
    // `m_IsSpawned` again.
    m_IsSpawned = m_IsDespawning = false;
    Sceneling()->EndLife(); // a `LifeRef` never mistakes the next user of this body for him
    // Last, after all cleanup: the pool may spawn it again at once.
    if (m_ReturnToCache) m_ReturnToCache(this);
    m_DespawnedCallbacks.RaiseReverse(this);
}

// Revives him where he lies: no new pose, no `ResetToDefault` and no end of his life for
// references. The agent's own hook runs before the components here, whereas in `Respawn` it runs
// after them.
void Agent::Resurrect(float resurrectedHealth) {
    m_Health->ResetHealth(resurrectedHealth);
    OnResurrected();
    ForEachComponent([](IAgentComponent& component) { component.Resurrected(); });
    m_ResurrectedCallbacks.RaiseReverse(this);
}

void Agent::ResetComponents() {
    for (size_t i = 0; i < m_Resetables.size(); ++i)
        if (const auto component = m_Resetables[i]) component->ResetStates();
}

void Agent::RegisterAgentComponent(const Ref<IAgentComponent>& component) {
    if (!component || m_AgentComponents.Contains(component)) return;
    component->Initialize(this);
    // Inserted at the front, which the backward walks reach last. A pass of `ForEachComponent`
    // already under way works on its copy and does not visit the newcomer.
    m_AgentComponents.Insert(0, component);
    if (const auto updatable = component.As<IUpdatableAgentComponent>()) m_UpdatableComponents.Insert(0, updatable);
}

void Agent::UnregisterAgentComponent(const Ref<IAgentComponent>& component) {
    if (!component) return;
    // Done while the component is still listed, so it can find itself among the others during its
    // cleanup.
    component->Deinitialize();
    m_AgentComponents.Remove(component);
    if (const auto updatable = component.As<IUpdatableAgentComponent>()) m_UpdatableComponents.Remove(updatable);
}

bool Agent::IsOnNavMesh(float minDistance, int areaMask) const {
    return bool(
        engine::Navigation::Nearest(Position(), minDistance, {0, uint32_t(areaMask), engine::NavFilter::AreasOwn}));
}

// An agent without a `Health` counts as not alive.
bool Agent::IsAlive() const { return m_Health && !m_Health->Dead(); }
Ref<ImpactEffectsManager> Agent::ImpactEffectsManager() const { return m_GameplayDirector->ImpatEffectsManager(); }
void Agent::OnDie(const Ref<engine::Sceneling>& killer, DamageTypes kind) {
    ForEachComponent([&](IAgentComponent& component) { component.Died(killer, kind); });
}
void Agent::HealthDied(const Ref<App::Health>&, const Ref<engine::Sceneling>& killer, DamageTypes kind) {
    OnDie(killer, kind);
}
void Agent::HealthDamaged(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor) {
    OnDamageTaken(damage, kind, aggressor);
}

}
