#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

#define APP_CRIMES(X)                                         \
    X(KillPerson, killPersonWeight, 60)                       \
    X(KillPoliceman, killPolicemanWeight, 110)                \
    X(PunchPerson, punchPersonWeight, 5)                      \
    X(PunchPoliceman, punchPolicemanWeight, 15)               \
    X(ShotPerson, shotPersonWeight, 5)                        \
    X(ShotPoliceman, shotPolicemanWeight, 15)                 \
    X(HitPersonByVehicle, hitPersonByVehicleWeight, 5)        \
    X(HitPolicemanByVehicle, hitPolicemanByVehicleWeight, 20) \
    X(StealVehicle, stealVehicleWeight, 35)                   \
    X(KillPersonGanster, killPersonGansterWeight, 35)         \
    X(Lockpicking, lockpickingWeight, 200)                    \
    X(Offense, offenseWeight, 3)                              \
    X(AnimalAttack, animalAttackWeight, 50)                   \
    X(DrivingStolenVehicle, drivingStolenVehicleWeight, 40)   \
    X(StealPoliceVehicle, stealPoliceVehicle, 100)            \
    X(CrashPoliceVehicle, crashPoliceVehicle, 50)

#define APP_CRIME(Type, weight, value) Type,
enum class CrimeType : int32_t { APP_CRIMES(APP_CRIME) };
#undef APP_CRIME

class AIVehicleSpawner;
class CameraSounds;
class CrimePolicePursuitManager;
class PlayerAgent;
class VehicleComponents;

/// The hero's criminality. It determines the wanted stars, and decays while no policeman sees him.
class CrimeManager final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(CrimeManager)
public:
    /// The one way to report a crime. `mod` multiplies its weight; 0 stands for the plain weight.
    void MarkCrime(CrimeType type, float mod);
    void SetCrime(float newCrimeValue);
    /// Down to where the present star begins.
    void RemoveCrimeTier();
    /// Well into the next star.
    void SetNextCriminalityThreshold();
    /// Arrested, he stays down and stops all his actions.
    void SetBusted(bool busted);
    bool Busted() const { return m_Busted; }
    /// Clears the hero's wanted state.
    void ResetStates();
    void DespawnAllExtraForces();
    /// By its id, from its kind's spawner; false when there is none.
    bool SpawnAIVehicle(std::string_view vehicleID,
                        std::function<void(const engine::Ref<VehicleComponents>&)> callback);

    int StarCount() const { return starCount; }
    float StarProgress() const { return starProgress; }
    float CriminalityValue() const { return criminalityValue; }
    /// Where the star of this index begins.
    float Threshold(int index) const {
        return criminalityTresholds[std::clamp(index, 0, criminalityTresholds.Count() - 1)];
    }
    CrimeType LastCrimeType() const { return m_LastCrimeType; }
    double LastCrimeTime() const { return m_LastCrimeTime; }
    /// Towards the next star. A relative one is 0 once he is farther into his star than the whole first one
    /// is long.
    float GetCurrentStarProgress(bool relative) const;
    static float GetValue(float value, float mod) { return mod == 0 ? value : value * mod; }
    engine::Ref<PlayerAgent> Player() const;

    bool CanUpdate() const override { return true; }
    void Update(float deltaTime) override;

    int starCount = 0;
    float starProgress = 0; ///< towards the next star
    float maxCrime = 1000;  ///< what crimes can add up to

private:
    void OnInitialize() override;
    float WeightOf(CrimeType type) const;
    void TrySpawnExtraForces();
    engine::Ref<AIVehicleSpawner> FindAIVehicleSpawner(std::string_view vehicleID) const;
    void OnVehicleSpawned(const engine::Ref<VehicleComponents>& vehicle);
    void OnVehicleDespawned(const engine::Ref<VehicleComponents>& vehicle);

    float decreaseCriminalitySpeed = 2;                           ///< a second
    engine::List<float> criminalityTresholds{100, 250, 450, 700}; ///< where each star begins, rising
    float extraForcesSpawnInterval = 120; ///< seconds from the loss of one heavy vehicle to the next
#define APP_CRIME(Type, weight, value) float weight = value;
    APP_CRIMES(APP_CRIME)
#undef APP_CRIME

    float criminalityValue = 0;
    bool m_Busted = false;
    CrimeType m_LastCrimeType{};
    double m_LastCrimeTime = -1000; ///< game time
    DurationTimer vehicleSpawnTimer;
    engine::Ref<CameraSounds> sounds;
    engine::Ref<CrimePolicePursuitManager> pursuitManager;
    engine::List<engine::Ref<AIVehicleSpawner>> vehicleSpawners;
    engine::List<engine::Ref<VehicleComponents>> spawnedVehicles; ///< heavy ones
    bool isSpawning = false;
};

}
