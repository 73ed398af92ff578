#include "frontend/hud/JobActivatorControlManager.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelper.h"
#include "world/characters/PlayerAgent.h"
#include "world/jobs/JobDispatchingBase.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::JobActivatorControlManager) {
    ENGINE_FIELD(m_Button);
    ENGINE_FIELD(m_Picture);
    ENGINE_FIELD(m_Key);
    ENGINE_FIELD(m_StartPicture);
    ENGINE_FIELD(m_EndPicture);
}

namespace App {

void JobActivatorControlManager::OnObjectEnabled() {
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto vehicle = director && director->Player() ? director->Player()->GetVehicle() : nullptr;
    Initialize(vehicle ? vehicle->FindInChildren<JobDispatchingBase>() : nullptr);
    OnShow();
}

void JobActivatorControlManager::Initialize(const engine::Ref<JobDispatchingBase>& job) {
    OnHide();
    if (!(m_JobDispatchingBase = job)) return;
    m_input = ServiceLocator::GetInput();
    job->OnIsActivatedChanged().AddUnique(this, &JobActivatorControlManager::SetUpButton);
    m_input->JobActivation.AddOnClickListener(this, &JobActivatorControlManager::Activate);
}

void JobActivatorControlManager::OnHide() {
    if (const auto job = std::exchange(m_JobDispatchingBase, {})) job->OnIsActivatedChanged().RemoveAll(this);
    if (m_input) m_input->JobActivation.RemoveOnClickListener(this, &JobActivatorControlManager::Activate);
    SetUpButton(false);
}

void JobActivatorControlManager::SetUpButton(bool) {
    constexpr int EndText = 5032;
    const bool isOn = m_JobDispatchingBase && m_JobDispatchingBase->IsActivated();
    m_Picture->SetSprite(isOn ? m_EndPicture : m_StartPicture);
    m_Key->ChangeHintText(isOn ? LocalizationManager::GetLocalizedText(EndText) : "");
    m_Button->SetActive(bool(m_JobDispatchingBase));
}

void JobActivatorControlManager::Activate() {
    if (!m_JobDispatchingBase) return;
    m_JobDispatchingBase->IsActivated() ? m_JobDispatchingBase->EndShift() : m_JobDispatchingBase->StartMission();
}

}
