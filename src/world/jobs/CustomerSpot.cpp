/*
 * Puts one waiting civilian at a job's target spot and later turns him loose again. CustomerSpots
 * picks a spot far from the player and enables it; while enabled, that spot tries each frame to
 * spawn a customer until it holds one. A release must clean before it disables, because disabling
 * drops the reference through which the customer's settings are undone.
 */
#include "world/jobs/CustomerSpot.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::CustomerSpot) {
    ENGINE_FIELD(waiterSpawnPosition);
    ENGINE_FIELD(spotObject);
}
ENGINE_DESCRIBE(App::CustomerSpots) {}

namespace App {

using engine::Ref;

void CustomerSpot::Initialize(const Ref<HumanSpawner>& spawner) {
    humanSpawner = spawner;
    // Spots start switched off, so none spawns a customer before SetTarget picks it.
    SetEnabled(false);
}

void CustomerSpot::OnObjectDisabled() {
    m_WaitingCustomer = {};
    if (spotObject) spotObject->SetActive(false);
}

void CustomerSpot::OnFrame(float) {
    if (m_WaitingCustomer || !NeedsCustomer() || !humanSpawner || !humanSpawner->IsEnemyAvailable(EnemyType::Civil))
        return;
    m_WaitingCustomer = humanSpawner->Spawn(EnemyType::Civil, waiterSpawnPosition->Position(), false, false, {},
                                            HumanSpawner::SpawnedSex::Random);
    // A failed spawn leaves the member empty, so the next frame tries again.
    if (!m_WaitingCustomer) return;
    m_WaitingCustomer->Sceneling()->SetRotation(waiterSpawnPosition->Rotation());
    m_WaitingCustomer->BTBlackboard()->Set(BTBlackboardVariables::PassengerVehicle, vehicle);
    EnemyBlackboard& blackboard = *m_WaitingCustomer->Blackboard();
    blackboard.SetValue(EnemyBlackboardKey::IgnoreDespawnDistance, true);
    blackboard.SetValue(EnemyBlackboardKey::MissionID, missionKey);
    Brief(blackboard, true);
    if (const auto modules = m_WaitingCustomer->GetAgentComponent<AITransitions>()) {
        // The modules go off before BriefModule runs, or this call would also undo whatever that
        // switches on.
        modules->DisableAllModules(true, true);
        BriefModule(*m_WaitingCustomer);
    }
}

void CustomerSpot::Clean() {
    // The member is empty from here on, so a spot left enabled could spawn a new customer on its
    // next frame; ReleaseTarget disables it right after.
    const auto customer = std::exchange(m_WaitingCustomer, {});
    if (!customer) return;
    customer->BTBlackboard()->SetVariableValue(BTBlackboardVariables::PassengerVehicle, {});
    customer->Blackboard()->SetValue(EnemyBlackboardKey::IgnoreDespawnDistance, false);
    customer->Blackboard()->SetValue(EnemyBlackboardKey::MissionID, 0);
    Brief(*customer->Blackboard(), false);
}

void CustomerSpots::OnInitialize() {
    GameplayManager::OnInitialize();
    Sceneling()->FindAllInChildren(spots);
    for (const auto& spot : spots) spot->Initialize(m_GameplayDirector->GetManager<HumanSpawner>());
}

bool CustomerSpots::IsFar(const Ref<CustomerSpot>& spot) const {
    return Distance(spot->Position(), m_GameplayDirector->Player()->Position()) > MinSpotDistance;
}

bool CustomerSpots::HasFarSpot() const {
    return std::ranges::any_of(spots, [this](const auto& spot) { return IsFar(spot); });
}

Ref<CustomerSpot> CustomerSpots::GetRandomSpot() {
    // The first far spot of a shuffled list is a random choice among the far ones; the list keeps
    // its new order.
    Shuffle(spots);
    return Find(spots, [this](const auto& spot) { return IsFar(spot); });
}

void CustomerSpots::SetTarget(const Ref<CustomerSpot>& spot) {
    if (m_TargetSpot) m_TargetSpot->SetEnabled(false);
    if ((m_TargetSpot = spot)) spot->SetEnabled(true);
}

void CustomerSpots::ReleaseTarget() {
    if (m_TargetSpot) m_TargetSpot->Clean();
    SetTarget({});
}

}
