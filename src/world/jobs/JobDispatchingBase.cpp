/*
 * Runs the loop of a side job: wait, offer, mission, wait again. Switching the job on loads the
 * first delay, and the update then runs the offer timer while the player drives. A mission started
 * through InitMission lives in the MissionManager; this class keeps only its key and learns the
 * outcome from the manager's events, which set the job level, and from the stop callback, which
 * clears isTargeted. Death, distance, arrest and despawning all end in AbortMission.
 */
#include "world/jobs/JobDispatchingBase.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavObstacle.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/DestroySceneling.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"

ENGINE_DESCRIBE(App::JobDispatchingBase) {
    ENGINE_FIELD(startFirstMissionDelay);
    ENGINE_FIELD(startNextMissionDelay);
}

namespace App {

void JobDispatchingBase::OnInitialize() {
    UpdatableVehicleComponent::OnInitialize();
    m_MissionManager = gameplayDirector ? gameplayDirector->GetManager<App::MissionManager>() : nullptr;
    ServiceLocator::SubscribeMessage(MessageID::Player::Busted, this, &JobDispatchingBase::OnBusted);
}

void JobDispatchingBase::OnDeinitialize() {
    UpdatableVehicleComponent::OnDeinitialize();
    StopListening();
    isTargeted = false;
    SetIsActivated(false);
    targetNativeMapIcon.OnDisable();
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Busted, this, &JobDispatchingBase::OnBusted);
}

void JobDispatchingBase::OnDespawn() {
    UpdatableVehicleComponent::OnDespawn();
    AbortMission();
}

void JobDispatchingBase::OnObjectDisabled() { AbortMission(); }

void JobDispatchingBase::SetIsActivated(bool isActivated) {
    // The manager counts one entry per vehicle, so it hears only of real changes; a repeated call
    // would count this vehicle twice. The event below is raised even without a change.
    if (std::exchange(m_IsActivated, isActivated) != isActivated && m_MissionManager)
        m_MissionManager->SetJobOn(JobType(), isActivated);
    m_OnIsActivatedChanged.Raise(isActivated);
}

void JobDispatchingBase::OnStartMission() {
    SetIsActivated(true);
    delay = startFirstMissionDelay;
    // The vehicle must not be despawned while its job is on; OnStopMission allows it again.
    if (const auto despawner = FindComponent<DestroySceneling>()) despawner->IsActive = false;
}

void JobDispatchingBase::OnStopMission() {
    SetIsActivated(false);
    delay = startFirstMissionDelay;
    offerTimer.Stop();
    targetNativeMapIcon.OnDisable();
    if (const auto despawner = FindComponent<DestroySceneling>()) despawner->IsActive = true;
}

std::function<void()> JobDispatchingBase::StopMissionCallback() {
    return [self = engine::Ref(this)] {
        if (self) self->StopMission();
    };
}

void JobDispatchingBase::AbortMission() {
    // An arrest is sent to every vehicle: an idle one must keep the despawn protection set by others.
    if (!isInitialized || !m_MissionManager || (!m_IsActivated && !IsMissionRunning())) return;
    isTargeted = false;
    // This must come before StopListening: the failure event it raises is what puts the job level
    // back to 1. With no mission running it does nothing, and the job is still switched off below.
    m_MissionManager->FinishMission(m_MissionKey, false, {}, targetNativeMapIcon);
    StopListening();
    OnStopMission();
}

void JobDispatchingBase::InitMission(const std::string& jobText, std::function<void()> afterStopMissionCallback) {
    const auto afterStop = [self = engine::Ref(this), afterStopMissionCallback = std::move(afterStopMissionCallback)] {
        if (!self) return;
        // A mission that is being replaced still counts as running here; the next update then aborts the job.
        if (!self->IsMissionRunning()) self->isTargeted = false;
        self->targetNativeMapIcon.OnDisable();
        if (afterStopMissionCallback) afterStopMissionCallback();
    };
    // AddUnique matters when a mission is replaced: no event is raised for the old one, so its
    // subscriptions are still in place.
    m_MissionManager->MissionFailed().AddUnique(this, &JobDispatchingBase::OnMissionFailed);
    m_MissionManager->MissionFinished().AddUnique(this, &JobDispatchingBase::OnMissionFinished);
    m_MissionKey = m_MissionManager->StartMission(JobType(), jobText, m_JobLevel, afterStop);
    isTargeted = true;
}

void JobDispatchingBase::OnMissionFinished(int key) {
    // The events reach every subscribed job, so the key picks out the one concerned.
    if (key != m_MissionKey) return;
    StopListening();
    LevelUpJobLevel();
}

void JobDispatchingBase::OnMissionFailed(int key) {
    if (key != m_MissionKey) return;
    StopListening();
    ResetJobLevel();
}

void JobDispatchingBase::StopListening() {
    if (!m_MissionManager) return;
    m_MissionManager->MissionFailed().Remove(this, &JobDispatchingBase::OnMissionFailed);
    m_MissionManager->MissionFinished().Remove(this, &JobDispatchingBase::OnMissionFinished);
}

void JobDispatchingBase::SetMapTarget(const engine::Held<Zt::Map::MapIconDataform>& kind,
                                      const engine::Ref<engine::Sceneling>& target) {
    m_MissionManager->SetTargetNativeMapIcon(targetNativeMapIcon, kind, target);
}

void JobDispatchingBase::SetObstacleCarving(bool isCarving) {
    if (vehicle->NavmeshObstacle) vehicle->NavmeshObstacle->SetCarving(isCarving);
}

void JobDispatchingBase::OnUpdate(float deltaTime) {
    const auto player = m_MissionManager && CanContinue() ? gameplayDirector->Player() : nullptr;
    if (!player) return;
    const bool isAbandoned = !player->IsAlive() || Distance(player->Position(), Position()) > AbortDistance();
    // A job left on between two missions would keep its vehicle in the world for good.
    if (isAbandoned || (isTargeted && !IsMissionRunning())) return AbortMission();

    if (!vehicle->VehicleModesHandler || vehicle->VehicleModesHandler->Mode() != VehicleMode::Player) {
        // Getting out discards the wait. With the default delays, a driver who leaves 0.3 s into
        // the first 0.5 s waits the full 4 s after his return, as the short delay is already used
        // up.
        offerTimer.Stop();
        return OnNotDriven();
    }
    if (offerTimer.Done()) {
        // Stopped before the offer, so that an offer that starts no mission finds the timer idle
        // below and is repeated after the next delay.
        offerTimer.Stop();
        OnOfferMission();
    }
    if (!IsMissionRunning() && !offerTimer.Running()) offerTimer.Run(std::exchange(delay, startNextMissionDelay));
    OnDriven(deltaTime);
}

}
