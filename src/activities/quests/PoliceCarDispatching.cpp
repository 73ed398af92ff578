/*
 * Runs the police job by tying an objective from the scene's crime pool to a mission. Offering a
 * mission draws the objective first, then creates the mission with its text, map target and time
 * limit. The two ends are linked by callbacks: the objective's outcome finishes the mission, and
 * the mission's callback deactivates the objective.
 */
#include "activities/quests/PoliceCarDispatching.h"
#include "activities/quests/ObjectivePools.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"

ENGINE_DESCRIBE(App::PoliceCarDispatching) {}

namespace App {

void PoliceCarDispatching::OnInitialize() {
    JobDispatchingBase::OnInitialize();
    // Passing false makes the lookup tolerate a scene without the pool; `OnOfferMission` then
    // offers nothing.
    crimeObjectives = ServiceLocator::Get<CrimeObjectives>(false);
}

std::string PoliceCarDispatching::GetJobText(bool) const {
    const auto& objective = crimeObjectives->CurrentObjective();
    return objective ? objective->ShortDecription() : "";
}

void PoliceCarDispatching::OnOfferMission() {
    if (!crimeObjectives) return;
    // Another police car's mission would deactivate the new objective when it is replaced.
    if (MissionManager()->Mission().Type == MissionJobType::Police)
        MissionManager()->FinishMission(MissionManager()->ActiveMissionKey(), false);
    crimeObjectives->ActivateRandomObjective(gameplayDirector, [self = engine::Ref(this)](bool isSuccess) {
        if (self) self->OnObjectiveFinished(isSuccess);
    });
    const auto objective = crimeObjectives->CurrentObjective();
    // An empty pool leaves no current objective, and no mission is created.
    if (!objective) return;
    InitMission(GetJobText(true), [objectives = crimeObjectives] {
        // Does nothing if the objective is no longer active, so it is harmless after the objective
        // has ended by itself.
        if (objectives) objectives->DeactivateObjective();
    });
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.PoliceMapIconDataform, objective->Sceneling());
    MissionManager()->SetRemainTime(MissionKey(), TIME_LIMIT, StopMissionCallback());
}

void PoliceCarDispatching::SetRewards() {
    // A job level without an entry leaves the mission's rewards as they are. Otherwise a
    // kill-target objective pays the elimination reward and the others the one for a destroyed
    // vehicle.
    if (const auto* level = SettingsManager::RewardsSettings()->m_JobSettings.PoliceJobSettings()[JobLevel()])
        MissionManager()->SetRewards(MissionKey(), crimeObjectives->IsTargetVehicleType()
                                                       ? level->RewardDestroyVehicle()
                                                       : level->RewardEliminate());
}

void PoliceCarDispatching::OnObjectiveFinished(bool isSuccess) {
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "policeman", 1);
    // Must precede `FinishMission`, which closes the mission that the rewards are attached to.
    if (isSuccess) SetRewards();
    MissionManager()->FinishMission(MissionKey(), isSuccess, {}, targetNativeMapIcon);
}

}
