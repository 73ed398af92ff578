/*
 * Keeps one number for how wanted the hero is and derives the stars from it. Crimes raise it
 * through MarkCrime, and Update lowers it while nobody has seen him lately, then counts the
 * thresholds it has reached. The star count therefore follows a changed value at the next Update,
 * not at once. At the full number of stars Update also asks a random spawner for a heavy vehicle.
 * That answers through a callback, so a flag, a timer and the list of vehicles together keep it to
 * one at a time.
 */
#include "world/crime/CrimeManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/player/CharacterModesHandler.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

#define APP_CRIME(Type, weight, value) {#Type, int64_t(App::CrimeType::Type)},
ENGINE_DESCRIBE_ENUM(App::CrimeType) { type.values = {APP_CRIMES(APP_CRIME)}; }
#undef APP_CRIME
ENGINE_DESCRIBE(App::CrimeManager) {
    ENGINE_FIELD(decreaseCriminalitySpeed);
    ENGINE_FIELD(maxCrime);
    ENGINE_FIELD(criminalityTresholds);
    ENGINE_FIELD(extraForcesSpawnInterval);
// Registers each weight under its member's own name, so renaming one in the list also renames the
// described field.
#define APP_CRIME(Type, weight, value) type.Field(#weight, &CrimeManager::weight);
    APP_CRIMES(APP_CRIME)
#undef APP_CRIME
}

namespace App {

using engine::Ref;

void CrimeManager::OnInitialize() {
    sounds = ServiceLocator::Get<CameraSounds>(false);
    pursuitManager = m_GameplayDirector->GetManager<CrimePolicePursuitManager>();
    // Emptied first, so that a second initialization doesn't list a spawner twice.
    vehicleSpawners.Clear();
    if (const auto mechs = m_GameplayDirector->GetManager<AIMechSpawner>()) vehicleSpawners.Add(mechs);
    if (const auto tanks = m_GameplayDirector->GetManager<AITankSpawner>()) vehicleSpawners.Add(tanks);
}

Ref<PlayerAgent> CrimeManager::Player() const { return m_GameplayDirector->Player(); }

// --- The record

float CrimeManager::WeightOf(CrimeType type) const {
    switch (type) {
#define APP_CRIME(Type, weight, value) \
    case CrimeType::Type: return weight;
        APP_CRIMES(APP_CRIME)
#undef APP_CRIME
    }
    return 0;
}

void CrimeManager::MarkCrime(CrimeType type, float mod) {
    // The cap belongs to crimes alone: at 990, a killed person worth 60 leads to 1000, not 1050.
    // SetCrime itself has no upper limit.
    SetCrime(std::min(criminalityValue + GetValue(WeightOf(type), mod), maxCrime));
    m_LastCrimeType = type;
    m_LastCrimeTime = engine::Time::Now();
    ServiceLocator::SendMessage(MessageID::Crime::Commited, this, type);
}

void CrimeManager::SetCrime(float newCrimeValue) {
    // A negative value would keep the police after him forever.
    newCrimeValue = std::max(newCrimeValue, 0.0f);
    if (newCrimeValue == criminalityValue) return;
    // Sent before the value changes, so a listener that asks at once still reads the old
    // criminality.
    if (newCrimeValue == 0) ServiceLocator::SendMessage(MessageID::Crime::Removed, this);
    criminalityValue = newCrimeValue;
    if (criminalityValue == 0) DespawnAllExtraForces(); // they would go on firing at him
}

void CrimeManager::RemoveCrimeTier() {
    // At 300 with two stars this gives 250, the start of the second star. He keeps that star until
    // the value decays further.
    if (starCount > 0) SetCrime(Threshold(starCount - 1));
}
void CrimeManager::SetNextCriminalityThreshold() {
    // Without a star this gives 1.5 * 100 = 150, which is one star; with one star, 1.5 * 250 =
    // 375, which is two.
    if (!criminalityTresholds.IsEmpty()) SetCrime(1.5f * Threshold(starCount));
}

void CrimeManager::Update(float deltaTime) {
    // Without a pursuit manager nobody can report a sighting, so the value always decays.
    if (criminalityValue > 0 && !(pursuitManager && pursuitManager->PlayerSeenRecently())) {
        const float faster = 1 + AgentExtensions::GetAttributeValuePercentual(Player(), AttributeType::CrimeLossSpeed);
        SetCrime(criminalityValue - decreaseCriminalitySpeed * faster * deltaTime);
    }
    // The index of the first threshold above the value is the number of stars: 300 is below 450 at
    // index 2, so two stars. When none is above, he has them all.
    const auto* next = criminalityTresholds.Find([this](float threshold) { return criminalityValue < threshold; });
    starCount = next ? int(next - &criminalityTresholds[0]) : criminalityTresholds.Count();
    starProgress = GetCurrentStarProgress(true);
    TrySpawnExtraForces();
}

float CrimeManager::GetCurrentStarProgress(bool relative) const {
    if (starCount == 0) return 0;
    const float low = Threshold(starCount - 1);
    const float high =
        starCount < criminalityTresholds.Count() ? Threshold(starCount) : std::numeric_limits<float>::max();
    const float beyond = criminalityValue - low;
    // At 300 the result is (300 - 250) / (450 - 250) = 0.25. At 400 he is 150 into the star, more
    // than the first threshold of 100, so a relative one is 0. In the last star the huge upper
    // bound keeps it near 0.
    return (relative && beyond > Threshold(0)) || high <= low ? 0 : beyond / (high - low);
}

void CrimeManager::SetBusted(bool busted) {
    m_Busted = busted;
    const auto player = Player();
    // Set on release too, or he could not get up again.
    if (player && player->RagdollInteractor()) player->RagdollInteractor()->standUpBlocked = busted;
    if (!busted) return;
    if (player && player->CharacterModesHandler()) player->CharacterModesHandler()->TryStopAll();
    ServiceLocator::SendMessage(MessageID::Player::Busted, this);
}

void CrimeManager::ResetStates() {
    SetCrime(0);
    // Cleared here without waiting for Update, so that a vehicle still loading finds no star in
    // OnVehicleSpawned and leaves.
    starCount = 0;
    DespawnAllExtraForces();
    // Comes last, because despawning the vehicles starts this timer.
    vehicleSpawnTimer.Stop();
}

// --- Heavy vehicles, one at a time

void CrimeManager::TrySpawnExtraForces() {
    // Its spawner releases a vehicle before the listeners hear of it.
    if (spawnedVehicles.RemoveAll([](const auto& vehicle) { return !vehicle; }) > 0)
        vehicleSpawnTimer.Run(extraForcesSpawnInterval);
    if (starCount == 0 || starCount != criminalityTresholds.Count() || vehicleSpawnTimer.InProgress() ||
        !spawnedVehicles.IsEmpty() || isSpawning || vehicleSpawners.IsEmpty())
        return;
    isSpawning = true; // the callback may run within the call
    if (GetRandomElement(vehicleSpawners)->SpawnRandomAI([self = Ref<CrimeManager>(this)](const auto& vehicle) {
            if (self) self->OnVehicleSpawned(vehicle);
        }))
        return;
    // Nothing is on its way, so the flag must not block the next try, five seconds from now.
    isSpawning = false;
    vehicleSpawnTimer.Run(5);
}

Ref<AIVehicleSpawner> CrimeManager::FindAIVehicleSpawner(std::string_view vehicleID) const {
    const auto settings = vehicleID.empty() ? nullptr : SettingsManager::VehicleSettings()->GetSettings(vehicleID);
    // Only the heavy spawners gathered in OnInitialize are searched, so a known vehicle of another
    // category finds none.
    const auto* found = settings ? vehicleSpawners.Find([&](const auto& spawner) {
        return spawner->VehicleCategory() == settings->Category();
    })
                                 : nullptr;
    return found ? *found : nullptr;
}

bool CrimeManager::SpawnAIVehicle(std::string_view vehicleID,
                                  std::function<void(const Ref<VehicleComponents>&)> callback) {
    const auto spawner = FindAIVehicleSpawner(vehicleID);
    return spawner &&
           spawner->SpawnVehicleAI(SettingsManager::VehicleSettings()->GetSettings(vehicleID), {}, std::move(callback));
}

void CrimeManager::OnVehicleSpawned(const Ref<VehicleComponents>& vehicle) {
    isSpawning = false;
    vehicleSpawnTimer.Stop();
    if (!vehicle) return;
    if (starCount == 0) return vehicle->Despawn(); // the chase ended while it was loading
    vehicle->Despawned().AddUnique(this, &CrimeManager::OnVehicleDespawned);
    spawnedVehicles.Add(vehicle);
}

void CrimeManager::OnVehicleDespawned(const Ref<VehicleComponents>& vehicle) {
    vehicleSpawnTimer.Run(extraForcesSpawnInterval);
    vehicle->Despawned().Remove(this, &CrimeManager::OnVehicleDespawned);
    spawnedVehicles.Remove(vehicle);
}

void CrimeManager::DespawnAllExtraForces() {
    if (spawnedVehicles.IsEmpty()) return;
    // Despawning may call OnVehicleDespawned, which shortens this list. Going backwards and
    // checking the index again keeps the loop within it.
    for (int i = spawnedVehicles.Count(); i-- > 0;)
        if (i < spawnedVehicles.Count() && spawnedVehicles[i]) spawnedVehicles[i]->Despawn();
    spawnedVehicles.Clear();
    vehicleSpawnTimer.Run(extraForcesSpawnInterval);
}

}
