/*
 * Lends out objectives in random order and cleans up after each. `Activate` ends a running
 * objective, clears the data that the pool's objectives share, then draws and starts the next one.
 * State changes come back through `OnObjectiveChanged`, which reports the outcome to the owner
 * before `CleanUp` releases the objective.
 */
#include "activities/quests/ObjectivePools.h"
#include "activities/quests/objectives/ObjectiveKillTarget.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/Agent.h"

ENGINE_DESCRIBE(App::ObjectivePool) {}
ENGINE_DESCRIBE(App::CrimeObjectives) {}
ENGINE_DESCRIBE(App::FastFoodDeliveryObjectives) {}

namespace App {

void ObjectivePool::OnObjectCreated() {
    Sceneling()->FindAllInChildren(allObjectives, true);
    for (const auto& objective : allObjectives) objective->Deactivate(ObjectiveDeactiveType::None);
}

void ObjectivePool::Activate(const engine::Ref<GameplayDirector>& director, OnFinished onFinished) {
    DeactivateObjective();
    onObjectiveFinished = std::move(onFinished);
    if (const auto npc = data.NPC()) npc->Despawn();
    data.CleanNPC();
    data.CleanVehicles(true);
    // Refilled only once it is empty: with three objectives the fourth draw starts a new round,
    // and may repeat the third.
    if (availableObjectives.IsEmpty()) availableObjectives = allObjectives;
    if (availableObjectives.IsEmpty()) return;
    m_CurrentObjective = GetAndRemoveAt(availableObjectives, engine::Random::Range(0, availableObjectives.Count()));
    m_CurrentObjective->Initialize(director, Sceneling()->Name());
    m_CurrentObjective->Activate(data, [this] { OnObjectiveChanged(); });
}

void ObjectivePool::OnObjectiveChanged() {
    using State = GameplayObjective::State;
    const State state = m_CurrentObjective ? m_CurrentObjective->CurrentState() : State::Inactive;
    if (state != State::Finished && state != State::Failed) return;
    // Runs before `CleanUp` because the listener may still ask for the current objective, as the
    // police job does to choose its reward. The copy survives if the member is replaced during the
    // call.
    if (const OnFinished finished = onObjectiveFinished) finished(state == State::Finished);
    CleanUp();
}

void ObjectivePool::DeactivateObjective() {
    if (m_CurrentObjective && m_CurrentObjective->IsActive()) CleanUp();
}

void ObjectivePool::CleanUp() {
    // The member is emptied first, so a state change reported during `Deactivate` reads as
    // inactive and is ignored.
    if (const auto objective = std::exchange(m_CurrentObjective, {}))
        objective->Deactivate(ObjectiveDeactiveType::None);
    data.CleanNPC();
    data.CleanVehicles(false);
}

bool CrimeObjectives::IsTargetVehicleType() const { return !CurrentObjective().Is<ObjectiveKillTarget>(); }

void FastFoodDeliveryObjectives::ActivateRandomObjective(OnFinished onFinished) {
    Activate(ServiceLocator::Get<GameplayDirector>(), std::move(onFinished));
}

}
