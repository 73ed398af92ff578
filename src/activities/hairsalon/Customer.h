/*
 * Declares a salon visitor, with the spawn places and the agent type that go with him. A spawn
 * setting tells where he appears and where he leaves. His way in and his way out are two separate
 * command queues, whose steps read the chair, speeds, animator and walker through the getters here
 * and call back into methods such as StartWaiting and Despawn. The chair therefore has to be known
 * before either queue is initialized.
 */
#pragma once
#include "activities/hairsalon/BarberSounds.h"
#include "activities/hairsalon/Chairs.h"
#include "activities/hairsalon/CustomerCommands.h"
#include "activities/hairsalon/CustomerRequirement.h"
#include "activities/hairsalon/ICacheSpawnObject.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/Agent.h"
#include "world/interaction/InteractiveObject.h"
#include "world/population/SpawnPoint.h"

namespace App {
class CustomerNavMeshWalker;
}

namespace App::HairDresser {

class HairDressingClothesManager;

enum class ActionState : int32_t { Moving = 0, Waiting = 1, Cutting = 2 };

// The members bear the same names as their type, hence the qualified App::SpawnPoint. LeavePoint
// is dereferenced when the exit queue is built, so it has to be set by then.
struct CustomerInitializeSpawnSettings : InitializeSettingsBase {
    engine::Ref<App::SpawnPoint> SpawnPoint, LeavePoint;
};

class CustomerSpawnPoint final : public SalonPiece<SpawnPoint> {
    ENGINE_TYPE(CustomerSpawnPoint)
};

class CustomerSpawnZone final : public SalonPiece<> {
    ENGINE_TYPE(CustomerSpawnZone)
public:
    // Draws anew at every call, so a caller that needs the same point twice has to keep the
    // result.
    engine::Ref<CustomerSpawnPoint> GetSpawnPoint() const { return GetRandomElement(spawnPoints); }
    engine::Ref<CustomerSpawnPoint> RandomSpawnPoint() const { return GetSpawnPoint(); }
    const engine::Ref<CustomerSpawnPoint>& LeavePoint() const { return leavePoint; }
    bool IsChildsInitialized() const override;

private:
    engine::List<engine::Ref<CustomerSpawnPoint>> spawnPoints; ///< at least one
    engine::Ref<CustomerSpawnPoint> leavePoint;
};

class CustomerAgent final : public Agent {
    ENGINE_TYPE(CustomerAgent)
public:
    bool IsGrounded() const override { return true; }
};

/// Walks to his chair, asks for a haircut and waits for a while. In a barber chair the player can serve him.
class Customer final : public InteractiveObject,
                       public IUpdatableComponent,
                       public ICacheSpawnObjectWith<CustomerInitializeSpawnSettings> {
    ENGINE_TYPE(Customer)
public:
    /// Only when he has a spawn setting already.
    void SpawnInitialize(const engine::Ref<App::GameplayDirector>& director) override;
    void SpawnInitialize(const CustomerInitializeSpawnSettings& setting,
                         const engine::Ref<App::GameplayDirector>& director) override;
    // EnterCommandManager takes its walking, turning and sitting targets from Chair(), so the
    // chair must be stored before that queue is initialized.
    void Enter(const engine::Ref<ChairBase>& chair);
    // Called by the last step of the enter queue. In a barber chair he is registered right
    // afterwards, so his requirement must be ready when this returns.
    void StartWaiting();
    void Cutting();
    void Finished(const std::shared_ptr<ResultViewDataContext>& result);
    // The exit queue still needs the chair, to read its standing place and to release it, so
    // Chair() has to stay set until he is up.
    void Exit();
    void Despawn() override;

    bool CanUpdate() const override { return agent && Sceneling()->IsActive(); }
    void Update(float deltaTime) override;

    ActionState State() const { return actionState; }
    // At 5 radians a second a half turn takes about 0.63 seconds.
    float RotateSpeed() const { return rotateSpeed; }
    float SitSpeed() const { return sitSpeed; }
    const engine::Ref<engine::Animator>& Animator() const { return m_Animator; }
    const engine::Ref<ChairBase>& Chair() const { return m_Chair; }
    const engine::Ref<HairDressingClothesManager>& ClothesManager() const { return m_ClothesManager; }
    const engine::Ref<App::CustomerNavMeshWalker>& CustomerNavMeshWalker() const { return m_Walker; }
    const CustomerRequirement& Requirement() const { return m_Requirement; }
    const CustomerInitializeSpawnSettings& SpawnSetting() const { return m_SpawnSetting; }

    // May be empty, in which case it is skipped. It is called before the chair is released, so a
    // listener can still ask for Chair().
    std::function<void(const engine::Ref<Customer>&)> OnLeaveChair; ///< he has stood up

private:
    void OnInitialized() override;
    void UpdateWaiting(float deltaTime);
    void Say(const Clip& clip);
    // Receivers of the walk clip's events
    void RightFootSplash() {}
    void LeftFootSplash() {}

    float rotateSpeed = 5; ///< radians a second
    float sitSpeed = 2;    ///< metres a second
    engine::Held<ResultSounds> sounds;
    engine::Held<AudioClipItems> waitingSounds, startCuttingSounds, hateExitSounds;
    float cuttingDelayPlaySounds = 1; ///< seconds

    std::optional<EnterCommandManager> enterCommandManager;
    std::optional<ExitCommandManager> exitCommandManager;
    // Points into one of the optionals above. Resetting or refilling that optional destroys the
    // object behind it, so this pointer has to change along with it.
    ICommandManager* moveManager = nullptr; ///< one of the two
    DurationTimer waitingDurationTimer, cuttingDelayPlaySoundsTimer;
    ActionState actionState = ActionState::Moving;
    engine::Ref<CustomerRequirementProvider> customerRequirementProvider;
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<Agent> agent;
    bool canPlayWaitingClip = true, canPlayCuttingSounds = true;
    float waitingDuration = 0; ///< seconds
    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<ChairBase> m_Chair;
    engine::Ref<HairDressingClothesManager> m_ClothesManager;
    engine::Ref<App::CustomerNavMeshWalker> m_Walker;
    CustomerRequirement m_Requirement;
    CustomerInitializeSpawnSettings m_SpawnSetting;
};

}
