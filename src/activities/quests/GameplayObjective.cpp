/*
 * Runs one quest step through its life: it is initialized once its director is known, activated
 * with the data the quest shares, updated each frame while active, and deactivated by its owner.
 * SetState is the hub: it switches the object and the time limit, tells the owner, then the
 * subclass, then the decorators, and handles the marker effect. The owner may deactivate the step
 * inside that call, so code that follows a state change has to check the state again or do only
 * what still holds afterwards. Texts, tutorials and quest marks hang on the same cycle.
 */
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/navigation/Navigation.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/InputModeProvider.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/map/QuestMarkManager.h"
#include "world/population/SpawnPoint.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

ENGINE_DESCRIBE(App::GameplayObjective) {
    ENGINE_FIELD(isDisabled);
    ENGINE_FIELD(isVisbleOnMap);
    ENGINE_FIELD(timeLimit);
    ENGINE_FIELD(hideTimeLimit);
    ENGINE_FIELD(isRestartToCheckpointOnTimesUp);
    ENGINE_FIELD(objectsToActivate);
    ENGINE_FIELD(objectsToDeactivate);
    ENGINE_FIELD(shortDescriptionID);
    ENGINE_FIELD(longDescriptionID);
    ENGINE_FIELD(dialogHeaderTextID);
    ENGINE_FIELD(textPlatformOverrides);
    ENGINE_FIELD(m_AudioDataItems);
    ENGINE_FIELD(disableDefaultEffect);
    ENGINE_FIELD(customEffect);
    ENGINE_FIELD(effectOffset);
    ENGINE_FIELD(dataManagement);
    ENGINE_FIELD(tutorialSettings);
    ENGINE_FIELD(questMarkSettings);
    ENGINE_FIELD(distanceDrivenSpawn);
}

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

// The director must not be null. ResetState comes first and reaches the decorators of an earlier
// initialization, as the list is rebuilt only at the end. OnInitialized therefore finds texts and
// spawn points ready, but not yet the new decorators.
void GameplayObjective::Initialize(const Ref<GameplayDirector>& director, std::string quest) {
    ResetState();
    gameplayDirector = director;
    questID = std::move(quest);
    m_EffectManager = director->EffectsManager();
    LoadTexts();
    enemySpawnPoints.Clear();
    Sceneling()->FindAllInChildren(enemySpawnPoints, true);
    for (const auto& point : enemySpawnPoints) point->Initialize();
    OnInitialized();
    objectiveDecorators.Clear();
    Sceneling()->FindAllInChildren(objectiveDecorators, true);
    for (const auto& decorator : objectiveDecorators) decorator->Initialize(director, this);
}

void GameplayObjective::LoadTexts() {
    // An override replaces all three IDs together: one left at 0 there is not filled in from the
    // objective's own.
    const auto* other = textPlatformOverrides.Find(
        [](const PlatformTextOverride& texts) { return InputModeProvider::IsCurrentPlatform(texts.platform); });
    shortDescription = shortDescriptionOrg = GetText(other ? other->shortDescriptionID : shortDescriptionID);
    longDescription = longDescriptionOrg = GetText(other ? other->longDescriptionID : longDescriptionID);
    header = GetText(other ? other->dialogHeaderTextID : dialogHeaderTextID);
}

void GameplayObjective::ReloadTexts() {
    // This overwrites whatever SetText has written, so a running objective has to put its names
    // and counts in again before listeners hear of the change.
    LoadTexts();
    if (IsActive()) FillTexts();
    OndescriptionChanged();
}

// Both fields are set before anything else, because ManageData reads the data and SetState reports
// the change through the callback. Cleaning comes before OnActivated, so what a subclass stores in
// the shared data there is kept.
void GameplayObjective::Activate(ObjectiveData& shared, std::function<void()> objectiveChanged) {
    data = &shared;
    stateChanged = std::move(objectiveChanged);
    ManageData();
    for (const auto& object : objectsToActivate)
        if (object) object->SetActive(true);
    for (const auto& object : objectsToDeactivate)
        if (object) object->SetActive(false);
    SetState(State::Active);
    // Decorators get the data before OnActivated, but their own Activate runs only if the
    // objective is still active after it.
    for (const auto& decorator : objectiveDecorators) {
        decorator->SetData(shared);
        decorator->PrepareObjectiveActivation();
    }
    OnActivated();
    // If it has ended there, the next one is active: the rest would close the next objective's tutorial, and leave
    // marks, locks and subscriptions that are never removed.
    if (!IsActive()) return;

    if (!enemySpawnPoints.IsEmpty()) StartRunlet(SpawnEnemies());
    for (const auto& decorator : objectiveDecorators) decorator->Activate();
    // This has to precede PrepareTutorial: an immediate tutorial would otherwise be closed as soon
    // as it was shown.
    ServiceLocator::SendMessage(MessageID::Tutorials::CloseTutorialView, this);
    PrepareTutorial();
    if (ShowQuestMarks())
        for (const auto& target : questMarkSettings.customQuestMarksPositions) AddQuestMark(target);
    if (const auto& locker = gameplayDirector->InputLockerManager()) {
        locker->LockActions(tutorialSettings.LockInputActions);
        locker->UnlockActions(tutorialSettings.UnlockInputActions);
    }
}

void GameplayObjective::ManageData() const {
    if (dataManagement.CleanVehicle) data->CleanVehicles(dataManagement.DespawnVehicle);
    if (dataManagement.CleanNPC) {
        // CleanNPC empties the slot, so the reference is taken first. By the time of the despawn
        // the data no longer listens to him. DespawnNPC has no effect unless CleanNPC is set, and
        // the same goes for the pair of vehicle settings.
        const auto npc = data->NPC();
        data->CleanNPC();
        if (npc && dataManagement.DespawnNPC) npc->Despawn();
    }
    if (dataManagement.CleanEnemies) data->CleanEnemies();
}

void GameplayObjective::Deactivate(ObjectiveDeactiveType deactiveType) {
    StopAllRunlets();
    if (distanceDrivenSpawn) ReleaseDistanceDrivenEnemies();
    // If it was not inactive already, the owner is told one last time here, and then the callback
    // is dropped.
    SetState(State::Inactive);
    OnDeactivated(deactiveType);
    for (const auto& decorator : objectiveDecorators) decorator->Deactivate();
    // Without this, a later despawn of the same person would reset marks that may belong to
    // another objective by then.
    if (const auto npc = std::exchange(m_MarkedNPC, {}))
        npc->Despawned().Remove(this, &GameplayObjective::OnMarkedNPCDespawned);
    // A job's objective has none, and may end while a quest has some.
    if (ShowQuestMarks() && gameplayDirector && gameplayDirector->QuestMarkManager())
        gameplayDirector->QuestMarkManager()->ResetQuestMarks();
    if (!tutorialSettings.MessageIDToShow.empty())
        ServiceLocator::UnsubscribeMessage(engine::Name(tutorialSettings.MessageIDToShow), this,
                                           &GameplayObjective::OnTutorialMessage);
}

void GameplayObjective::ResetState() {
    SetState(State::Inactive);
    OnReset();
    for (const auto& decorator : objectiveDecorators) decorator->Reset();
}

// The owner has already reacted when the tutorial and the message go out. If it activated the next
// objective in there, that one's request to close tutorials has passed, and does not hit the
// tutorial shown here.
void GameplayObjective::Finish() {
    SetState(State::Finished);
    if (tutorialSettings.TutorialShowType == QuestTutorialShowType::OnFinish) TryShowTutorial();
    ServiceLocator::SendMessage(MessageID::Quest::Progressed, this);
}

bool GameplayObjective::IsHeroDown() const {
    // Without a crime manager only death counts, and without a player nobody is down.
    const auto crimes = gameplayDirector->GetManager<CrimeManager>();
    return Player() && (!Player()->IsAlive() || (crimes && crimes->Busted()));
}

// The object and the timer are set even when the state stays the same, so a second Active would
// start the time limit afresh. Listeners hear only of real changes: resetting a new objective
// calls nobody.
void GameplayObjective::SetState(State state) {
    SetActive(state == State::Active);
    if (state == State::Active && timeLimit > 0)
        timer.Run(timeLimit);
    else
        timer.Stop();
    if (std::exchange(currentState, state) == state) return;
    if (const auto changed = stateChanged) changed(); // a copy: the owner may deactivate it in there
    OnStateChanged();
    for (const auto& decorator : objectiveDecorators) decorator->StateChanged();
    // The owner may have deactivated it in the callback above, while the local state still says
    // Active. StartEffect checks the current state for that reason, or a marker would appear for a
    // step that has ended.
    if (state == State::Active) StartEffect();
    // The effect and the callback outlast Finished and Failed, and go only at Inactive. The owner
    // can thus still be told of that last change.
    if (state != State::Inactive) return;
    if (const auto running = std::exchange(effect, {})) running->Deactivate();
    stateChanged = {};
}

void GameplayObjective::StartEffect() {
    // An effect that already exists is kept, so there is at most one for each objective.
    if (!m_EffectManager || effect || !IsActive()) return;
    effect =
        m_EffectManager->GetEffect(disableDefaultEffect ? customEffect : m_EffectManager->objectiveEffectBlueprint);
    if (effect) effect->Activate(GetEffectPosition());
}

void GameplayObjective::OnFrame(float deltaTime) {
    if (!IsActive()) return;
    if (effect) effect->SetPosition(GetEffectPosition());
    if (data) data->Update(*this);
    OnUpdate(deltaTime);
    // This holds for slow motion as well as for a full stop: at a scale of 0.5 a time limit that
    // has run out waits until the scale is back at 1. The tutorial timer counts unscaled time, so
    // its delay can pass during a pause and the tutorial then follows on the first frame at full
    // speed.
    if (engine::Time::Scale() < 1) return; // neither of these happens behind a screen
    if (timer.Done() && !IsHeroDown()) {
        // Stopped first, so that the end is handled once even if the objective stays active after
        // it.
        timer.Stop();
        OnTimeIsUp();
    }
    // OnUpdate or the time limit may have ended the objective in this very frame.
    if (IsActive() && tutorialTimer.Done()) {
        tutorialTimer.Stop();
        TryShowTutorial();
    }
}

// Each link may be missing: the setting, the manager, a current quest or an activated checkpoint.
// Any gap leads to Fail.
void GameplayObjective::OnTimeIsUp() {
    const auto manager = isRestartToCheckpointOnTimesUp ? gameplayDirector->GetManager<QuestManager>() : nullptr;
    const auto quest = manager ? manager->CurrentQuest() : nullptr;
    const auto checkpoint = quest ? quest->FindLastActivatedCheckpoint() : nullptr;
    checkpoint ? quest->ReturnToCheckPoint(checkpoint) : Fail();
}

// A timer that is not running gives the full limit: with a limit of 90, it is 90 before
// activation, 60 after 30 seconds, and 90 again once the objective has finished. The clamp keeps
// an overrun from showing as negative time.
float GameplayObjective::RemainingTime() const {
    if (timeLimit <= 0) return 0;
    return timer.Running() ? std::max(timer.GetRemainingTime(), 0.0f) : timeLimit;
}

void GameplayObjective::PrepareTutorial() {
    using enum QuestTutorialShowType;
    // OnFinish is not handled here, as Finish shows that one itself.
    const QuestTutorialShowType when = tutorialSettings.TutorialShowType;
    if (when == OnMessageID)
        ServiceLocator::SubscribeMessage(engine::Name(tutorialSettings.MessageIDToShow), this,
                                         &GameplayObjective::OnTutorialMessage);
    if (when == Delayed) tutorialTimer.Run(tutorialSettings.ShowDelay);
    if (when == Immediate) TryShowTutorial();
}

void GameplayObjective::TryShowTutorial() {
    const std::string& id =
        InputModeProvider::IsSwitchOrPC() ? tutorialSettings.PC_SwitchTutorialID : tutorialSettings.MobileTutorialID;
    if (!id.empty()) ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, id);
}

// The view is compared only for ViewChanged and only when a specific one is set; for other
// messages the payload is not read. A wrong view returns before unsubscribing, so the objective
// goes on waiting for the right one. Without ImmediateUnsubscribe each matching message shows the
// tutorial again until Deactivate.
void GameplayObjective::OnTutorialMessage(const Payload&, const Payload& view) {
    const engine::Name message(tutorialSettings.MessageIDToShow);
    if (message == engine::Name(MessageID::GUI::ViewChanged) && tutorialSettings.SpecificView != PanelType::Unknown &&
        view.Value<PanelType>() != tutorialSettings.SpecificView)
        return;
    TryShowTutorial();
    if (tutorialSettings.ImmediateUnsubscribe)
        ServiceLocator::UnsubscribeMessage(message, this, &GameplayObjective::OnTutorialMessage);
}

void GameplayObjective::AddQuestMark(const Ref<engine::Sceneling>& target) const {
    // The target is handed over along with the raised position, since RemoveQuestMark finds the
    // mark by it. With an offset of 2, a target at height 1 is marked at height 3.
    if (const auto& marks = gameplayDirector->QuestMarkManager(); marks && target)
        marks->AddQuestMark(target->Position() + Vector3::Up * questMarkSettings.questMarksYOffset, target,
                            questMarkSettings.questMarksScale);
}

void GameplayObjective::RemoveQuestMark(const Ref<engine::Sceneling>& target) const {
    if (target && gameplayDirector->QuestMarkManager()) gameplayDirector->QuestMarkManager()->RemoveQuestMark(target);
}

// The person and his animator must exist. An empty head bone only means no mark, because
// AddQuestMark skips empty targets.
void GameplayObjective::QuestMarkNPC(const Ref<Agent>& npc) {
    AddQuestMark(npc->Animator()->Bone(engine::HumanBone::Head));
    m_MarkedNPC = npc;
    npc->Despawned().AddUnique(this, &GameplayObjective::OnMarkedNPCDespawned);
}

void GameplayObjective::OnMarkedNPCDespawned(const Ref<Agent>& npc) {
    npc->Despawned().Remove(this, &GameplayObjective::OnMarkedNPCDespawned);
    if (const auto& marks = gameplayDirector->QuestMarkManager()) marks->ResetQuestMarks();
}

// The authored copies stay as they are, so subclasses can format from them again and again.
void GameplayObjective::SetText(std::string& field, std::string text) {
    field = std::move(text);
    OndescriptionChanged();
}

void GameplayObjective::OndescriptionChanged() const {
    if (TextChanged) TextChanged();
}

Vector3 GameplayObjective::GetValidNavMeshPosition(Vector3 position, float maxDistance, uint32_t areaMask) {
    engine::NavFilter filter;
    filter.areas = areaMask;
    const auto point = engine::Navigation::Nearest(position, maxDistance, filter);
    return point ? point.position : position;
}

std::string GameplayObjective::GetText(int textID) { return LocalizationManager::GetLocalizedText(textID); }

Ref<PlayerAgent> GameplayObjective::Player() const { return gameplayDirector ? gameplayDirector->Player() : nullptr; }

// Infinity makes a test such as "closer than 10" fail by itself when there is no player.
float GameplayObjective::DistanceToPlayer(Vector3 position) const {
    return Player() ? Distance(Player()->Position(), position) : std::numeric_limits<float>::infinity();
}

}
