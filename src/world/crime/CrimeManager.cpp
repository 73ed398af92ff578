#include "world/crime/CrimeManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/IRunningQuest.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/player/CharacterModesHandler.h"
#include "world/population/PlainView.h"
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
#define APP_CRIME(Type, weight, value) type.Field(#weight, &CrimeManager::weight);
    APP_CRIMES(APP_CRIME)
#undef APP_CRIME
}

namespace App {

using engine::Ref;

void CrimeManager::OnInitialize() {
    sounds = ServiceLocator::Get<CameraSounds>(false);
    pursuitManager = m_GameplayDirector->GetManager<CrimePolicePursuitManager>();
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

static bool IsViolent(CrimeType type) {
    switch (type) {
    case CrimeType::StealVehicle:
    case CrimeType::Lockpicking:
    case CrimeType::DrivingStolenVehicle:
    case CrimeType::StealPoliceVehicle: return false;
    default: return true;
    }
}

void CrimeManager::MarkCrime(CrimeType type, float mod) {
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    if (quest && quest->IsLesson()) return;
    const float most = std::max(MostBy(type), criminalityValue);
    SetCrime(std::min(criminalityValue + GetValue(WeightOf(type), mod), most));
    m_LastCrimeType = type;
    m_LastCrimeTime = engine::Time::Now();
    if (type != CrimeType::DrivingStolenVehicle) m_StarEarned = m_LastCrimeTime; // or it would stay until he gets out
    ServiceLocator::SendMessage(MessageID::Crime::Commited, this, type);
}

float CrimeManager::MostBy(CrimeType type) const {
    if (type == CrimeType::Lockpicking) return maxCrime; // once for each lock
    const int most = starCount + (!IsViolent(type) && MayGetStar() ? 1 : 0);
    return most < criminalityTresholds.Count() ? criminalityTresholds[most] - 1 : maxCrime;
}

bool CrimeManager::MayGetStar(double lived) const {
    return starCount == 0 || engine::Time::Now() > m_StarBegan + lived;
}

bool CrimeManager::DeservesStar() const {
    return starCount < criminalityTresholds.Count() && criminalityValue >= criminalityTresholds[starCount] - 1;
}

void CrimeManager::GiveStar() {
    constexpr float Beyond = 0.2f; // of the first star: or it would go out at once
    if (starCount < criminalityTresholds.Count())
        SetCrime(std::max(criminalityValue, criminalityTresholds[starCount] + Beyond * Threshold(0)));
}

void CrimeManager::SetCrime(float newCrimeValue) {
    // A negative value would keep the police after him forever.
    newCrimeValue = std::max(newCrimeValue, 0.0f);
    if (newCrimeValue == criminalityValue) return;
    if (newCrimeValue == 0) ServiceLocator::SendMessage(MessageID::Crime::Removed, this);
    criminalityValue = newCrimeValue;
}

void CrimeManager::RemoveCrimeTier() {
    if (starCount > 0) SetCrime(Threshold(starCount - 1));
}
void CrimeManager::SetNextCriminalityThreshold() {
    if (!criminalityTresholds.IsEmpty()) SetCrime(1.5f * Threshold(starCount));
}

bool CrimeManager::IsShunned() const { return false; }

double CrimeManager::SecondsOfStar(float faster) const {
    constexpr double Answer = 20; // seconds after a crime, so that the police can come for it
    constexpr double Hunt = 40, Next = 25;
    const double sight = pursuitManager ? pursuitManager->LastSight() : -1000;
    const double hidden = std::max(sight + Hunt / faster, m_StarLost + Next / faster);
    return std::max(m_StarEarned + Answer, hidden) - engine::Time::Now();
}

void CrimeManager::Update(float deltaTime) {
    constexpr float FarAway = 2; // times the head start
    const double now = engine::Time::Now();
    bool isForgotten = false;
    const float headStart = pursuitManager ? pursuitManager->HeadStart() : 1;
    const bool isSought = pursuitManager && (pursuitManager->IsWhereTheyLook() ||
                                             (pursuitManager->PlayerSeenRecently() && headStart < FarAway));
    if (criminalityValue > 0 && !isSought) {
        const float faster =
            headStart * (1 + AgentExtensions::GetAttributeValuePercentual(Player(), AttributeType::CrimeLossSpeed));
        const double left = starCount > 0 ? SecondsOfStar(faster) : 0;
        float loss = decreaseCriminalitySpeed * faster * deltaTime;
        if (left > 0)
            loss =
                std::min(loss, (criminalityValue - Threshold(starCount - 1)) * std::min(deltaTime / float(left), 1.0f));
        SetCrime(criminalityValue - std::max(loss, 0.0f));
        isForgotten = true;
    }
    const int before = starCount;
    const auto* next = criminalityTresholds.Find([this](float threshold) { return criminalityValue < threshold; });
    starCount = next ? int(next - &criminalityTresholds[0]) : criminalityTresholds.Count();
    if (starCount > before) {
        m_StarBegan = m_StarEarned = now;
        TakeBackThatHeEscaped();
    }
    if (starCount < before) m_StarLost = now;
    const bool isClosed = std::exchange(m_IsCaseClosed, false); // a quest may have called them again at once
    if (starCount == 0 && isClosed)
        TellThatCaseIsClosed();
    else if (before > 0 && starCount == 0 && isForgotten)
        TellThatHeEscaped();
    starProgress = GetCurrentStarProgress(true);
    TrySpawnExtraForces();
    SendExtraForcesHome();
}

float CrimeManager::GetCurrentStarProgress(bool relative) const {
    if (starCount == 0) return 0;
    const float low = Threshold(starCount - 1);
    const float high =
        starCount < criminalityTresholds.Count() ? Threshold(starCount) : std::numeric_limits<float>::max();
    const float beyond = criminalityValue - low;
    return (relative && beyond > Threshold(0)) || high <= low ? 0 : beyond / (high - low);
}

void CrimeManager::SetBusted(bool busted) {
    m_Busted = busted;
    const auto player = Player();
    if (player && player->RagdollInteractor()) player->RagdollInteractor()->standUpBlocked = busted;
    if (!busted) return;
    m_LastArrestTime = -1000; // the bar would stay above the next screen, where time stands still
    if (player && player->CharacterModesHandler()) player->CharacterModesHandler()->TryStopAll();
    ServiceLocator::SendMessage(MessageID::Player::Busted, this);
}

void CrimeManager::ShowArrest(float progress) {
    const double now = engine::Time::Now();
    m_ArrestProgress = std::exchange(m_LastArrestTime, now) == now ? std::max(m_ArrestProgress, progress) : progress;
}

float CrimeManager::ArrestProgress() const {
    constexpr double Fresh = 0.25; // seconds
    return !m_Busted && engine::Time::Now() < m_LastArrestTime + Fresh ? m_ArrestProgress : 0;
}

void CrimeManager::ResetStates() {
    SetCrime(0);
    starCount = 0;
    DespawnAllExtraForces();
    vehicleSpawnTimer.Stop();
}

void CrimeManager::CloseCase(bool) { SetCrime(0); }

void CrimeManager::TellThatPoliceHeard() {
    constexpr int Text = 4206;
    constexpr float Interval = 20; // seconds
    if (starCount > 0 || m_HeardTimer.InProgress()) return;
    m_HeardTimer.Run(Interval);
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, LocalizationManager::GetLocalizedText(Text));
}

void CrimeManager::TellThatCaseIsClosed() {
    constexpr int Text = 4251;
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, LocalizationManager::GetLocalizedText(Text));
}

void CrimeManager::TellThatHeEscaped() {
    constexpr int First = 4246, Count = 4;
    const auto quest = m_GameplayDirector->GetManager<IRunningQuest>();
    if (quest && quest->CallsPolice()) return; // it has its own words
    m_EscapeTold = engine::Time::Now();
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this,
                                LocalizationManager::GetLocalizedText(First + m_Escapes++ % Count));
}

void CrimeManager::TakeBackThatHeEscaped() {
    constexpr double Shown = 5; // seconds
    if (engine::Time::Now() < std::exchange(m_EscapeTold, -1000) + Shown)
        ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, std::string());
}

// --- Heavy vehicles, one at a time

/// After the chase, once nobody is looking.
void CrimeManager::SendExtraForcesHome() {
    constexpr float FarEnough = 45, HalfWidth = 2; // metres
    if (starCount > 0 || spawnedVehicles.IsEmpty() || !Player()) return;
    const auto vehicle = spawnedVehicles.Last();
    if (vehicle && Distance(vehicle->Position(), Player()->Position()) > FarEnough &&
        !IsInPlainView(m_GameplayDirector, vehicle->Position(), HalfWidth))
        vehicle->Despawn();
}

void CrimeManager::TrySpawnExtraForces() {
    if (starCount == 0 || starCount != criminalityTresholds.Count() || vehicleSpawnTimer.InProgress() ||
        !spawnedVehicles.IsEmpty() || isSpawning || vehicleSpawners.IsEmpty())
        return;
    isSpawning = true; // the callback may run within the call
    if (GetRandomElement(vehicleSpawners)->SpawnRandomAI([self = Ref<CrimeManager>(this)](const auto& vehicle) {
            if (self) self->OnVehicleSpawned(vehicle);
        }))
        return;
    isSpawning = false;
    vehicleSpawnTimer.Run(5);
}

Ref<AIVehicleSpawner> CrimeManager::FindAIVehicleSpawner(std::string_view vehicleID) const {
    const auto settings = vehicleID.empty() ? nullptr : SettingsManager::VehicleSettings()->GetSettings(vehicleID);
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
    constexpr int Text = 4216; // before it is near enough to strike
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, LocalizationManager::GetLocalizedText(Text));
}

void CrimeManager::OnVehicleDespawned(const Ref<VehicleComponents>& vehicle) {
    vehicleSpawnTimer.Run(extraForcesSpawnInterval);
    vehicle->Despawned().Remove(this, &CrimeManager::OnVehicleDespawned);
    spawnedVehicles.Remove(vehicle);
}

void CrimeManager::DespawnAllExtraForces() {
    for (int i = spawnedVehicles.Count(); i-- > 0;)
        if (i < spawnedVehicles.Count() && spawnedVehicles[i]) spawnedVehicles[i]->Despawn();
}

}
