/*
 * Runs one firefighter mission at a time around a burning car from VehicleSpawner. The offer
 * stores the car's FireManager and its distance, and from these come the map target, the reward
 * and the time limit. While the mission lasts, OnUpdate aborts it if the car is gone and OnDriven
 * finishes it once the fire is out. ReleaseBurningCar, handed over with the mission, lets go of
 * the car.
 */
#include "world/jobs/firetruck/FiretruckDispatching.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/characters/damage/FireManager.h"
#include "world/population/DestroySceneling.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::FiretruckDispatching) {}

namespace App {

void FiretruckDispatching::OnInitialize() {
    JobDispatchingBase::OnInitialize();
    vehicleSpawner = gameplayDirector->GetManager<VehicleSpawner>();
}

std::string FiretruckDispatching::GetJobText(bool) const { return LocalizationManager::GetLocalizedText(5009); }

void FiretruckDispatching::SetRewards() {
    // Needs m_DistanceDestination to be set already. A BaseTax of 2 over 250.3 m gives 500.6,
    // rounded up to 501. Without settings for the job level the rewards stay untouched.
    if (const auto* level = SettingsManager::RewardsSettings()->JobSettings().FirefighterJobSettings()[JobLevel()])
        MissionManager()->SetRewards(MissionKey(), int(std::ceil(level->BaseTax() * m_DistanceDestination)));
}

void FiretruckDispatching::OnUpdate(float deltaTime) {
    // A despawned car is repaired in its pool: that does not count.
    if (isTargeted && (!targetFireManager || !targetFireManager->Sceneling()->IsActive())) return AbortMission();
    JobDispatchingBase::OnUpdate(deltaTime);
}

void FiretruckDispatching::OnOfferMission() {
    constexpr float MinimalDistance = 200; // metres
    const auto car = vehicleSpawner ? vehicleSpawner->SpawnCarInFire(Position(), MinimalDistance) : nullptr;
    // Without a car nothing has been set up yet, so there is nothing to undo.
    if (!car) return;
    InitMission(GetJobText(true), [self = engine::Ref(this)] { self->ReleaseBurningCar(); });
    targetFireManager = car->FindComponent<FireManager>();
    m_DistanceDestination = Distance(Position(), car->Position());
    SetMapTarget(SettingsManager::GameSettings()->MapIconSettings.FireMapIconDataform, car->Sceneling());
    SetRewards();
    // Thirty seconds, plus thirty for each begun stretch of about 167 m: 400 m gives 2.4, rounded
    // up to 3, so 120 seconds.
    const float seconds = std::ceil(m_DistanceDestination / 100 * 0.6f) * 30 + 30;
    MissionManager()->SetRemainTime(MissionKey(), seconds, StopMissionCallback());
}

void FiretruckDispatching::OnDriven(float) {
    // A fire that is not initialised yet may also report that it is not burning; without the
    // second test that could count as put out.
    if (!targetFireManager || !targetFireManager->IsFireInitialized() || targetFireManager->IsInFire()) return;
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, "fireman", 1);
    MissionManager()->FinishMission(MissionKey(), true, {}, targetNativeMapIcon);
}

void FiretruckDispatching::ReleaseBurningCar() {
    // Emptied first, so a second call finds no car and does nothing.
    const auto fire = std::exchange(targetFireManager, {});
    if (const auto despawner = fire ? fire->FindComponent<DestroySceneling>() : nullptr) despawner->IsActive = true;
}

}
