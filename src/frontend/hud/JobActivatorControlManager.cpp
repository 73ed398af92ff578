/*
 * Connects a button and an input action to the job of the player's vehicle. Enabling the object
 * looks up the job and attaches the listeners, and disabling it detaches them.
 */
#include "frontend/hud/JobActivatorControlManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/characters/PlayerAgent.h"
#include "world/jobs/JobDispatchingBase.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::JobActivatorControlManager) { ENGINE_FIELD(m_Button); }

namespace App {

void JobActivatorControlManager::OnObjectEnabled() {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto vehicle = director && director->Player() ? director->Player()->GetVehicle() : nullptr;
    Initialize(vehicle ? vehicle->FindInChildren<JobDispatchingBase>() : nullptr);
    OnShow();
}

void JobActivatorControlManager::Initialize(const engine::Ref<JobDispatchingBase>& job) {
    // Detaching first keeps a second call from leaving listeners on the former job.
    OnHide();
    // Hidden, as in a quest's taxi, its key does nothing either; it comes here again when it is shown.
    if (!IsActiveAndEnabled() || !(m_JobDispatchingBase = job)) return;
    m_input = ServiceLocator::GetInput();
    job->OnIsActivatedChanged().AddUnique(this, &JobActivatorControlManager::SetUpButton);
    m_input->JobActivation.AddOnClickListener(this, &JobActivatorControlManager::Activate);
}

void JobActivatorControlManager::OnHide() {
    // The job is emptied before SetUpButton runs below, which is what hides the button.
    if (const auto job = std::exchange(m_JobDispatchingBase, {})) job->OnIsActivatedChanged().RemoveAll(this);
    if (m_input) m_input->JobActivation.RemoveOnClickListener(this, &JobActivatorControlManager::Activate);
    SetUpButton(false);
}

// The argument is ignored and the job asked instead, so the change event and the direct calls give
// the same result.
void JobActivatorControlManager::SetUpButton(bool) {
    if (m_Button) m_Button->SetActive(m_JobDispatchingBase && !m_JobDispatchingBase->IsActivated());
}

void JobActivatorControlManager::Activate() {
    // Tested again, because the input action can fire without the button being visible.
    if (m_JobDispatchingBase && !m_JobDispatchingBase->IsActivated()) m_JobDispatchingBase->StartMission();
}

}
