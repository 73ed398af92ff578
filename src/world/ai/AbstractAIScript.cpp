/*
 * Connects AI scripts to the life cycle of their agent. The enable and disable calls of the engine
 * are passed on only between `Initialize` and `Deinitialize`, so the hooks can rely on `owner`.
 */
#include "world/ai/AbstractAIScript.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::AbstractAIScript) {}
ENGINE_DESCRIBE(App::AgentAIScript) {}

namespace App {

using engine::Ref;

const Ref<engine::Sceneling>& AbstractAIScript::ComponentsRoot() const {
    // The flag is set even if there is no parent, so the lookup happens once and later reparenting
    // goes unnoticed.
    if (!std::exchange(baseInitialized, true)) componentsRoot = Sceneling()->Parent();
    return componentsRoot;
}

void AgentAIScript::Initialize(const Ref<Agent>& agent) {
    owner = agent;
    humanOwner = agent.As<HumanAgent>();
    gameplayDirector = agent->GameplayDirector();
    isInitialized = true;
    OnInitialize(agent);
    // An enable call that came before initialisation was dropped, so it is made up for here.
    if (IsActiveAndEnabled()) OnEnable();
}

void AgentAIScript::Deinitialize() {
    OnDeinitialize();
    isInitialized = false;
}

void AgentAIScript::Despawned() {
    OnDespawned();
    // Cleared after the hook, which can still read it.
    IsForceDisabled = false;
}

void AgentAIScript::OnObjectEnabled() {
    if (isInitialized && owner) OnEnable();
}

void AgentAIScript::OnObjectDisabled() {
    if (isInitialized && owner) OnDisable();
}

Ref<PlayerAgent> AgentAIScript::Player() const { return gameplayDirector ? gameplayDirector->Player() : nullptr; }

}
