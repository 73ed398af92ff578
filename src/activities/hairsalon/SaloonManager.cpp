/*
 * Runs the salon from its start to the way out. SaloonManager waits until the pieces below it are
 * ready, has LevelManager load the first level, and then lets SpawnManager create a customer when
 * there is room and the delay has passed. The LoadLevel message hands SpawnManager the settings of
 * the level, so it must have subscribed before that message is sent. ExitGameOnCompleted ends the
 * spawning and, after a short wait, leads out of the salon.
 */
#include "activities/hairsalon/SaloonManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/population/teleports/Teleports.h"

ENGINE_DESCRIBE(App::HairDresser::SpawnManager) {
    ENGINE_FIELD(spawnBlueprints);
    ENGINE_FIELD(customerSpawnZone);
}
ENGINE_DESCRIBE(App::HairDresser::SaloonManager) {
    ENGINE_FIELD(barberChairManager);
    ENGINE_FIELD(waitingChairManager);
    ENGINE_FIELD(spawnManager);
    ENGINE_FIELD(levelManager);
    ENGINE_FIELD(hairCutResultManager);
    ENGINE_FIELD(m_TeleportToCityInteractiveObject);
    ENGINE_FIELD(saloonMaxCustomersCount);
    ENGINE_FIELD(waitDurationOnExitGameCompleted);
}

namespace App::HairDresser {

using engine::Payload, engine::Ref;

void SpawnManager::OnStartInitialize() {
    SalonPiece::OnStartInitialize();
    // No delay before the first customer.
    spawnCustomerTimer.Run(0);
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::LoadLevel, this, &SpawnManager::OnLoadLevel);
}

void SpawnManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::HairDressing::LoadLevel, this, &SpawnManager::OnLoadLevel);
}

void SpawnManager::OnLoadLevel(const Payload&, const Payload& data) {
    currentLevelSettings = data.As<Boxed<LevelSettings>>()->Value;
    // A new level may have fewer delays than the old index allows. The timer is left alone, so a
    // delay that is already running still counts.
    currentCustomerSpawnSettings = 0;
}

Ref<Customer> SpawnManager::Spawn() {
    const auto customer = GetRandomSpawnBlueprints()->Instantiate(Sceneling())->FindComponent<Customer>();
    const CustomerInitializeSpawnSettings setting = CreateCustomerSpawnSetting();
    // The customer gets his spawn and leave points before his agent is placed in the scene and the
    // director learns of him.
    customer->SpawnInitialize(setting, m_GameplayDirector);
    const auto agent = customer->FindComponent<Agent>();
    agent->Initialize(m_GameplayDirector, {}, {});
    agent->Spawn(setting.SpawnPoint->Position(), setting.SpawnPoint->Sceneling()->Rotation(), true);
    m_GameplayDirector->Register(Ref<IGameplayObject>(customer));

    const auto& delays = currentLevelSettings.CustomersSpawnSettings();
    // The index moves on before it is used: with delays 5, 8, 3 the first spawn of a level is
    // followed by 8, then 3, then 5. The list must hold at least one delay, as the index falls
    // back to 0.
    if (++currentCustomerSpawnSettings >= delays.size()) currentCustomerSpawnSettings = 0;
    spawnCustomerTimer.Run(delays[currentCustomerSpawnSettings].SpawnDelay());
    return customer;
}

void SaloonManager::OnInitialize() {
    m_GameState = HairDresser::GameState::CheckingIsReadyToStart;
    sceneLoadManager = ServiceLocator::Get<SceneLoadManager>();
    Sceneling()->FindAllInChildren(initializedChilds);
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::ExitGameOnCompleted, this,
                                     &SaloonManager::OnExitGameOnCompleted);
}

void SaloonManager::Update(float) {
    using enum HairDresser::GameState;
    switch (m_GameState) {
    case CheckingIsReadyToStart:
        // One piece that is not ready holds back the start; with no pieces at all the salon is
        // ready at once.
        if (!initializedChilds.Find([](const auto& piece) { return !piece->IsOnStartInitialized(); }))
            m_GameState = IsReadyToStart;
        break;
    case IsReadyToStart: m_GameState = LoadFirstLevel; break;
    case LoadFirstLevel:
        levelManager->LoadLevel(true);
        m_GameState = Play;
        break;
    case Play:
        if (CanSpawn() && spawnManager->IsTimeToSpawn()) SpawnCustomer();
        break;
    case ExitGameCompleted:
        if (!timerGameCompleted.Done()) break;
        // Set before leaving, so that a further Update does not call ExitGame again.
        m_GameState = Stop;
        ExitGame();
        break;
    case Stop: break;
    }
}

bool SaloonManager::CanSpawn() const {
    // The tightest limit wins: with room for 5 and a level limit of 3, a fourth customer waits
    // until one has left his chair.
    return IsFreeSaloon() && customers.Count() < CurrentLevelSettings().NumberOfCustomersSuddenlyInSaloon();
}

bool SaloonManager::IsFreeSaloon() const {
    return customers.Count() < saloonMaxCustomersCount &&
           (barberChairManager->HasFreeChair() || waitingChairManager->HasFreeChair());
}

Ref<ChairBase> SaloonManager::GetFreeChair() const {
    if (barberChairManager->HasFreeChair()) return barberChairManager->GetFreeChair();
    // The waiting chairs are not checked here, so callers need IsFreeSaloon to be true first.
    return waitingChairManager->GetFreeChair();
}

void SaloonManager::SpawnCustomer() {
    const auto customer = spawnManager->Spawn();
    // Frees his place in the count that CanSpawn compares.
    customer->OnLeaveChair = [self = Ref(this)](const Ref<Customer>& leaving) { self->OnLeaveChair(leaving); };
    customers.Add(customer);
    const auto chair = GetFreeChair();
    chair->Occupy();
    customer->Enter(chair);
}

void SaloonManager::ExitGame() { m_TeleportToCityInteractiveObject->Enter(sceneLoadManager); }

void SaloonManager::OnExitGameOnCompleted(const Payload&, const Payload&) {
    timerGameCompleted.Run(waitDurationOnExitGameCompleted);
    // Leaving Play stops new customers during the wait.
    m_GameState = HairDresser::GameState::ExitGameCompleted;
}

}
