#include "activities/quests/PoliceCarDispatching.h"
#include "activities/quests/ObjectivePools.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/crime/CrimeManager.h"
#include "world/jobs/TaxiDispatching.h"

ENGINE_DESCRIBE(App::PoliceCarDispatching) {}

namespace App {

void PoliceCarDispatching::OnInitialize() {
    JobDispatchingBase::OnInitialize();
    crimeObjectives = ServiceLocator::Get<CrimeObjectives>(false);
}

std::string PoliceCarDispatching::GetJobText(bool) const {
    const auto& objective = crimeObjectives->CurrentObjective();
    return objective ? objective->ShortDecription() : "";
}

bool PoliceCarDispatching::IsWanted() const {
    const auto crimes = gameplayDirector->GetManager<CrimeManager>();
    return crimes && crimes->StarCount() > 0;
}

void PoliceCarDispatching::OnStartMission() {
    constexpr int WantedText = 206;
    if (!IsWanted()) return JobDispatchingBase::OnStartMission();
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, LocalizationManager::GetLocalizedText(WantedText));
}

void PoliceCarDispatching::OnOfferMission() {
    if (!crimeObjectives || IsWanted()) return; // offered again later
    // Another police car's mission would deactivate the new objective when it is replaced.
    if (MissionManager()->Mission().Type == MissionJobType::Police)
        MissionManager()->FinishMission(MissionManager()->ActiveMissionKey(), false);
    crimeObjectives->ActivateRandomObjective(gameplayDirector, [self = engine::Ref(this)](bool isSuccess) {
        if (self) self->OnObjectiveFinished(isSuccess);
    });
    const auto objective = crimeObjectives->CurrentObjective();
    if (!objective) return;
    InitMission(GetJobText(true), [objectives = crimeObjectives] {
        if (objectives) objectives->DeactivateObjective();
    });
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.PoliceMapIconDataform, objective->Sceneling());
    constexpr float ArrestSeconds = 30;
    const float seconds = TaxiDispatching::RideSeconds(Distance(Position(), objective->GetNavigationPosition()));
    MissionManager()->SetRemainTime(MissionKey(), std::max(TIME_LIMIT, seconds + ArrestSeconds), StopMissionCallback());
}

void PoliceCarDispatching::SetRewards() {
    if (const auto* level = SettingsManager::RewardsSettings()->m_JobSettings.PoliceJobSettings()[JobLevel()])
        MissionManager()->SetRewards(MissionKey(), crimeObjectives->IsTargetVehicleType()
                                                       ? level->RewardDestroyVehicle()
                                                       : level->RewardEliminate());
}

void PoliceCarDispatching::OnObjectiveFinished(bool isSuccess) {
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "policeman", 1);
    if (isSuccess) SetRewards();
    MissionManager()->FinishMission(MissionKey(), isSuccess, {}, targetNativeMapIcon);
}

}
