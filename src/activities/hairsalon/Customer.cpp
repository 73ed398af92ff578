/*
 * Runs a salon customer from spawning to leaving as a small state machine. Enter sets him moving
 * to a chair, StartWaiting gives him a wish and a time limit, Cutting stops that limit, Finished
 * reports the result and Exit sends him out. Update does the work of the current state: it
 * executes the active movement manager, counts the waiting time or plays the clip during the cut.
 */
#include "activities/hairsalon/Customer.h"
#include "activities/hairsalon/HairItems.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/NavMeshComponents.h"
#include "world/characters/Speech.h"

ENGINE_DESCRIBE(App::HairDresser::CustomerSpawnPoint) {}
ENGINE_DESCRIBE(App::HairDresser::CustomerSpawnZone) {
    ENGINE_FIELD(spawnPoints);
    ENGINE_FIELD(leavePoint);
}
ENGINE_DESCRIBE(App::HairDresser::CustomerAgent) {}
ENGINE_DESCRIBE(App::HairDresser::Customer) {
    ENGINE_FIELD(rotateSpeed);
    ENGINE_FIELD(sitSpeed);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(waitingSounds);
    ENGINE_FIELD(startCuttingSounds);
    ENGINE_FIELD(hateExitSounds);
    ENGINE_FIELD(cuttingDelayPlaySounds);
    type.Operation("RightFootSplash", &App::HairDresser::Customer::RightFootSplash);
    type.Operation("LeftFootSplash", &App::HairDresser::Customer::LeftFootSplash);
}

namespace App::HairDresser {

using engine::Ref;

// Ready once the leave point and every spawn point are; the leave point must be assigned.
bool CustomerSpawnZone::IsChildsInitialized() const {
    return leavePoint->IsOnStartInitialized() &&
           !spawnPoints.Find([](const auto& point) { return !point->IsOnStartInitialized(); });
}

void Customer::SpawnInitialize(const CustomerInitializeSpawnSettings& setting,
                               const Ref<App::GameplayDirector>& director) {
    // Stored first, so the settings are in place while Initialize runs.
    m_SpawnSetting = setting;
    Initialize(director);
}

void Customer::SpawnInitialize(const Ref<App::GameplayDirector>& director) {
    // Does nothing until settings with a spawn point have been stored by the other overload.
    if (m_SpawnSetting.SpawnPoint) Initialize(director);
}

void Customer::OnInitialized() {
    agent = FindComponent<Agent>();
    m_Animator = FindComponent<engine::Animator>();
    audioSource = FindComponent<engine::AudioSource>();
    m_Walker = FindComponent<App::CustomerNavMeshWalker>();
    m_ClothesManager = FindComponent<HairDressingClothesManager>();
    // Both managers are created here, so this has to run before Enter or Exit, which use them
    // without a check.
    enterCommandManager.emplace(Sceneling());
    exitCommandManager.emplace(Sceneling());
    customerRequirementProvider = ServiceLocator::Get<CustomerRequirementProvider>();
}

void Customer::Enter(const Ref<ChairBase>& chair) {
    actionState = ActionState::Moving;
    m_Chair = chair;
    enterCommandManager->Initialize();
    exitCommandManager->Restart();
    // A plain pointer into the member; the manager remains owned by the customer.
    moveManager = &*enterCommandManager;
}

void Customer::StartWaiting() {
    actionState = ActionState::Waiting;
    // Comes first because both the clothes and the time limit are taken from the requirement.
    m_Requirement = customerRequirementProvider->GetRequirement(*this);
    m_ClothesManager->ReloadByRequirement(m_Requirement);
    waitingDurationTimer.Run(float(m_Requirement.WaitingTime()));
}

void Customer::Cutting() {
    actionState = ActionState::Cutting;
    cuttingDelayPlaySoundsTimer.Run(cuttingDelayPlaySounds);
    waitingDurationTimer.Stop();
    ServiceLocator::SendMessage(MessageID::HairDressing::CustomerStartCutting, this);
}

// Four stars or more count as happy. The state isn't changed here; leaving takes a separate call
// to Exit.
void Customer::Finished(const std::shared_ptr<ResultViewDataContext>& result) {
    constexpr int HappyTextID = 84112, UnhappyTextID = 84115, PerMood = 3, GoodCut = 4; // stars
    Say(sounds->GetRandomByStars(result->StarsCount));
    Speech::SayNext(Sceneling(), result->StarsCount >= GoodCut ? HappyTextID : UnhappyTextID, PerMood, 0);
    ServiceLocator::SendMessage(MessageID::HairDressing::CustomerCutted, this, result);
}

void Customer::Exit() {
    actionState = ActionState::Moving;
    waitingDurationTimer.Stop();
    Unregister(); // at once: while he stands up he could be served, and would pay, a second time
    exitCommandManager->Initialize();
    moveManager = &*exitCommandManager;
}

void Customer::Despawn() {
    // A handler replaces the whole cleanup below and so takes over responsibility for the
    // customer.
    if (OnDespawn) return OnDespawn(*this);
    enterCommandManager->Destroy();
    exitCommandManager->Destroy();
    agent->Deinitialize();
    GameplayDirector()->Unregister(Ref<IGameplayObject>(this));
    // Last, because the steps above still use the object and its components.
    Sceneling()->Destroy();
}

void Customer::Update(float deltaTime) {
    switch (actionState) {
    case ActionState::Moving:
        if (moveManager) moveManager->Execute(deltaTime);
        break;
    case ActionState::Waiting: UpdateWaiting(deltaTime); break;
    case ActionState::Cutting:
        // The flag is taken only once the timer is done, so the clip plays a single time after the
        // delay.
        if (cuttingDelayPlaySoundsTimer.Done() && std::exchange(canPlayCuttingSounds, false))
            Say(startCuttingSounds->GetRandom());
        break;
    }
}

void Customer::UpdateWaiting(float deltaTime) {
    // Rounded down to whole seconds: a waiting time of 45 gives 22.
    const int halfTime = m_Requirement.WaitingTime() / 2;
    // Time is added only while the clip is still due, so the reminder comes once, after half the
    // wait.
    if (canPlayWaitingClip && (waitingDuration += deltaTime) > float(halfTime)) {
        Say(waitingSounds->GetRandom());
        waitingDuration = 0;
        canPlayWaitingClip = false;
    }
    if (!waitingDurationTimer.Done()) return;
    Say(hateExitSounds->GetRandom());
    // Switches the state to Moving, so this method doesn't run next frame and the angry clip isn't
    // repeated.
    Exit();
}

void Customer::Say(const Clip& clip) {
    // An empty clip is normal here: a rating without sounds yields one.
    if (clip) audioSource->PlayOneShot(clip);
}

}
