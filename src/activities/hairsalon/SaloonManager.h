/*
 * Declares the two classes that fill the salon and the states they run through. SaloonManager
 * decides when a customer may come, and SpawnManager builds him and times the next one. The
 * manager's list of customers is what limits the spawning: SpawnCustomer adds to it, and a
 * customer who leaves his chair is removed. The references to chairs, levels and spawning are used
 * without null checks, so the scene must supply them.
 */
#pragma once
#include "activities/hairsalon/Customer.h"
#include "activities/hairsalon/SalonLevels.h"
#include "engine/scene/Blueprint.h"

namespace App {
class ReturnToCityInteractiveObject;
class SceneLoadManager;
}

namespace App::HairDresser {

// The first four follow one another, one step per Update at most. ExitGameCompleted is entered by
// a message instead, and Stop is final unless that message comes again.
enum class GameState : int32_t {
    CheckingIsReadyToStart = 0,
    IsReadyToStart = 1,
    LoadFirstLevel = 2,
    Play = 3,
    ExitGameCompleted = 4,
    Stop = 5
};

/// Creates customers, with the level's delays between them in turn.
class SpawnManager final : public SalonPiece<GameplayManager> {
    ENGINE_TYPE(SpawnManager)
public:
    void OnStartInitialize() override;
    // Without its spawn points ready, the spawner would hold up the start of the salon.
    bool IsChildsInitialized() const override { return customerSpawnZone->IsOnStartInitialized(); }
    // Also starts the delay until the next customer, so it should be called once per arrival.
    engine::Ref<Customer> Spawn();
    bool IsTimeToSpawn() const { return spawnCustomerTimer.Done(); }
    // The spawn and leave points are fixed here, once per customer; the empty braces stand for the
    // base class.
    CustomerInitializeSpawnSettings CreateCustomerSpawnSetting() const {
        return {{}, customerSpawnZone->RandomSpawnPoint(), customerSpawnZone->LeavePoint()};
    }
    engine::Held<engine::Blueprint> GetRandomSpawnBlueprints() const { return GetRandomElement(spawnBlueprints); }

private:
    void OnFirstFrame() override {} ///< it starts with the director
    void OnInitialize() override { OnStartInitialize(); }
    void OnDeinitialize() override;
    void OnLoadLevel(const engine::Payload& sender, const engine::Payload& data);

    engine::List<engine::Held<engine::Blueprint>> spawnBlueprints; ///< at least one
    engine::Ref<CustomerSpawnZone> customerSpawnZone;
    // A copy from the LoadLevel message, which stays valid when LevelProvider rewrites its own
    // record for an endless level.
    LevelSettings currentLevelSettings;
    size_t currentCustomerSpawnSettings = 0; ///< index into the level's delays
    DurationTimer spawnCustomerTimer;
};

/// The salon's state machine: waits for the pieces below it, lets customers in, and leaves when the game is won.
class SaloonManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(SaloonManager)
public:
    HairDresser::GameState GameState() const { return m_GameState; }
    // LevelProvider passes this on to the endless levels it grows.
    uint8_t SaloonMaxCustomersCount() const { return saloonMaxCustomersCount; }
    const LevelSettings& CurrentLevelSettings() const { return levelManager->LevelSettings(); }
    /// From their spawn until they have stood up.
    const engine::List<engine::Ref<Customer>>& Customers() const { return customers; }
    // Looks at room and the level's limit but not at the timer, which Update checks separately.
    bool CanSpawn() const;
    bool IsFreeSaloon() const;
    /// A barber chair if there is one.
    engine::Ref<ChairBase> GetFreeChair() const;
    // Call it only while CanSpawn is true: it takes a free chair without looking again.
    void SpawnCustomer();
    void ExitGame();

    // Updates are needed before play begins too, as the waiting for the pieces happens there.
    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) override;

private:
    void OnInitialize() override;
    void OnLeaveChair(const engine::Ref<Customer>& customer) { customers.Remove(customer); }
    void OnExitGameOnCompleted(const engine::Payload& sender, const engine::Payload& data);

    engine::Ref<BarberChairManager> barberChairManager;
    engine::Ref<WaitingChairManager> waitingChairManager;
    engine::Ref<SpawnManager> spawnManager;
    engine::Ref<LevelManager> levelManager;
    engine::Ref<HairCutResultManager> hairCutResultManager;
    engine::Ref<ReturnToCityInteractiveObject> m_TeleportToCityInteractiveObject;
    // A ceiling for the whole salon, whatever the level allows.
    uint8_t saloonMaxCustomersCount = 5;
    float waitDurationOnExitGameCompleted = 1; ///< seconds

    HairDresser::GameState m_GameState = HairDresser::GameState::CheckingIsReadyToStart;
    // Collected once in OnInitialize, so pieces added later are not waited for.
    engine::List<engine::Ref<IOnStartInitialize>> initializedChilds;
    engine::List<engine::Ref<Customer>> customers;
    DurationTimer timerGameCompleted;
    engine::Ref<SceneLoadManager> sceneLoadManager;
};

}
