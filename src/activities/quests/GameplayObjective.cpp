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
#include "foundation/save/SaveEntities.h"
#include "world/characters/AgentExtensions.h"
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
    ENGINE_FIELD(m_RestartPlace);
}

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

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
    const auto* other = textPlatformOverrides.Find(
        [](const PlatformTextOverride& texts) { return InputModeProvider::IsCurrentPlatform(texts.platform); });
    shortDescription = shortDescriptionOrg = GetText(other ? other->shortDescriptionID : shortDescriptionID);
    longDescription = longDescriptionOrg = GetText(other ? other->longDescriptionID : longDescriptionID);
    header = GetText(other ? other->dialogHeaderTextID : dialogHeaderTextID);
}

void GameplayObjective::ReloadTexts() {
    LoadTexts();
    if (IsActive()) FillTexts();
    OndescriptionChanged();
}

void GameplayObjective::Activate(ObjectiveData& shared, std::function<void()> objectiveChanged) {
    data = &shared;
    stateChanged = std::move(objectiveChanged);
    ManageData();
    for (const auto& object : objectsToActivate)
        if (object) object->SetActive(true);
    for (const auto& object : objectsToDeactivate)
        if (object) object->SetActive(false);
    SetState(State::Active);
    if (AsksForShots()) // whoever was after him would decide the fight
        if (const auto crimes = gameplayDirector->GetManager<CrimeManager>()) crimes->CloseCase();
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
        const auto npc = data->NPC();
        data->CleanNPC();
        if (npc && dataManagement.DespawnNPC) npc->Despawn();
    }
    if (dataManagement.CleanEnemies) data->CleanEnemies();
}

void GameplayObjective::Deactivate(ObjectiveDeactiveType deactiveType) {
    StopAllRunlets();
    if (distanceDrivenSpawn) ReleaseDistanceDrivenEnemies();
    SetState(State::Inactive);
    OnDeactivated(deactiveType);
    for (const auto& decorator : objectiveDecorators) decorator->Deactivate();
    if (const auto npc = std::exchange(m_MarkedNPC, {}))
        npc->Despawned().Remove(this, &GameplayObjective::OnMarkedNPCDespawned);
    if (gameplayDirector && gameplayDirector->QuestMarkManager())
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

void GameplayObjective::Rewind() {
    Deactivate(ObjectiveDeactiveType::Failed);
    OnRewound();
    ResetState();
}

void GameplayObjective::Finish() {
    m_LateTries = 0;
    SetState(State::Finished);
    if (tutorialSettings.TutorialShowType == QuestTutorialShowType::OnFinish) TryShowTutorial();
    ServiceLocator::SendMessage(MessageID::Quest::Progressed, this);
}

void GameplayObjective::Fail(int reasonTextID) {
    m_FailReasonTextID = reasonTextID;
    SetState(State::Failed);
}

bool GameplayObjective::HasNewDialogue() const {
    return !LongDescription().empty() &&
           !gameplayDirector->Saves()->playerSave.HeardDialogues.Contains(std::to_string(longDescriptionID));
}

void GameplayObjective::RememberDialogue() const {
    auto& heard = gameplayDirector->Saves()->playerSave.HeardDialogues;
    if (longDescriptionID == 0 || heard.Contains(std::to_string(longDescriptionID))) return;
    heard.Add(std::to_string(longDescriptionID));
    heard.Save();
}

bool GameplayObjective::IsHeroDown() const {
    const auto crimes = gameplayDirector->GetManager<CrimeManager>();
    const auto quests = gameplayDirector->GetManager<QuestManager>();
    return Player() && (!Player()->IsAlive() || (crimes && crimes->Busted()) || (quests && quests->IsHeroAway()));
}

float GameplayObjective::TimeForThisTry() const {
    constexpr float Kindness = 0.07f; // of the limit
    constexpr int Most = 4;
    return timeLimit * (1 + Kindness * float(std::min(m_LateTries, Most)));
}

void GameplayObjective::SetTimerRunning(bool isRunning) {
    if (isRunning && timeLimit > 0)
        timer.Run(TimeForThisTry());
    else
        timer.Stop();
}

void GameplayObjective::SetState(State state) {
    SetActive(state == State::Active);
    SetTimerRunning(state == State::Active);
    if (std::exchange(currentState, state) == state) return;
    if (const auto changed = stateChanged) changed(); // a copy: the owner may deactivate it in there
    OnStateChanged();
    for (const auto& decorator : objectiveDecorators) decorator->StateChanged();
    if (state == State::Active) StartEffect();
    if (state != State::Inactive) return;
    if (const auto running = std::exchange(effect, {})) running->Deactivate();
    stateChanged = {};
}

void GameplayObjective::StartEffect() {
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
    if (IsActive() && IsHeroDown()) SetTimerRunning(false);
    if (IsActive() && timer.InProgress() && IsBeingServed()) timer.Run(timer.GetRemainingTime() + deltaTime);
    if (timer.Done()) {
        timer.Stop();
        OnTimeIsUp();
    }
    // It may stop the game, which must not happen while he flies through the air.
    const bool isPlaying = engine::Time::Scale() >= 0.01f; // a tip belongs to the screen on which it begins
    if (IsActive() && tutorialTimer.Done() && isPlaying && !AgentExtensions::IsRagdolled(Player())) {
        tutorialTimer.Stop();
        TryShowTutorial();
    }
}

void GameplayObjective::OnTimeIsUp() {
    if (isRestartToCheckpointOnTimesUp) ++m_LateTries;
    const auto manager = isRestartToCheckpointOnTimesUp ? gameplayDirector->GetManager<QuestManager>() : nullptr;
    const auto quest = manager ? manager->CurrentQuest() : nullptr;
    constexpr int TooLateTextID = 70026;
    if (!quest || !quest->GoBackAfterMiss(TooLateTextID)) Fail(FailReason::TimeIsUp);
}

float GameplayObjective::RemainingTime() const {
    if (timeLimit <= 0) return 0;
    return timer.Running() ? std::max(timer.GetRemainingTime(), 0.0f) : TimeForThisTry();
}

void GameplayObjective::PrepareTutorial() {
    using enum QuestTutorialShowType;
    const QuestTutorialShowType when = tutorialSettings.TutorialShowType;
    if (when == OnMessageID)
        ServiceLocator::SubscribeMessage(engine::Name(tutorialSettings.MessageIDToShow), this,
                                         &GameplayObjective::OnTutorialMessage);
    if (when == Delayed) tutorialTimer.Run(tutorialSettings.ShowDelay);
    if (when == Immediate) TryShowTutorial();
}

void GameplayObjective::TryShowTutorial(const std::string& other) {
    const std::string& id =
        InputModeProvider::IsSwitchOrPC() ? tutorialSettings.PC_SwitchTutorialID : tutorialSettings.MobileTutorialID;
    if (!id.empty())
        ServiceLocator::SendMessage(MessageID::Tutorials::ShowTutorialView, this, other.empty() ? id : other);
}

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
    if (const auto& marks = gameplayDirector->QuestMarkManager(); marks && target)
        marks->AddQuestMark(target->Position() + Vector3::Up * questMarkSettings.questMarksYOffset, target,
                            questMarkSettings.questMarksScale);
}

void GameplayObjective::RemoveQuestMark(const Ref<engine::Sceneling>& target) const {
    if (target && gameplayDirector->QuestMarkManager()) gameplayDirector->QuestMarkManager()->RemoveQuestMark(target);
}

void GameplayObjective::QuestMarkNPC(const Ref<Agent>& npc) {
    AddQuestMark(npc->Animator()->Bone(engine::HumanBone::Head));
    m_MarkedNPC = npc;
    npc->Despawned().AddUnique(this, &GameplayObjective::OnMarkedNPCDespawned);
}

void GameplayObjective::OnMarkedNPCDespawned(const Ref<Agent>& npc) {
    npc->Despawned().Remove(this, &GameplayObjective::OnMarkedNPCDespawned);
    if (const auto& marks = gameplayDirector->QuestMarkManager()) marks->ResetQuestMarks();
}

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

float GameplayObjective::DistanceToPlayer(Vector3 position) const {
    return Player() ? Distance(Player()->Position(), position) : std::numeric_limits<float>::infinity();
}

}
