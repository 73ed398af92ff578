/*
 * Leads the player through the tutorial quests: it starts the first unfinished one, waits after a
 * completion, tries again after a failure and puts the player back after a respawn. Message
 * handlers mostly set flags and reset timers, and OnFrame counts the time and acts. A start after
 * a spawn or a failure also needs the gameplay screen, and otherwise waits for the change to it.
 * Outside the tutorial nothing is subscribed, and the manager idles or removes itself. A small
 * component at the end ties an object's visibility to one screen.
 */
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/population/PlayerSpawnerBase.h"

namespace App {

using engine::Ref;

namespace {

// The order matters: the first unfinished entry is started next, and the last entry ends the
// tutorial.
const engine::List<std::string>& TutorialQuestIDs(const Ref<GameplayDirectorBase>& director) {
    return director->GameConfig()->TutorialConfigSettings().QuestIDs();
}

void SaveTutorialState(const Ref<GameplayDirectorBase>& director, TutorialStateType state) {
    director->Saves()->tutorialSaveEntity.Data().SetState(state);
    director->Saves()->tutorialSaveEntity.Save();
}

}

const char* TutorialServiceManager::QUEST_USE_ABILITY() {
    return InputModeProvider::IsMobilePlatform() ? ID_QUEST_USE_ABILITY_MOBILE : ID_QUEST_USE_ABILITY;
}

// A null director is ignored. While a quest is still unfinished, the saved state stays as it is.
void TutorialServiceManager::CheckTutorialState(const Director& director) {
    if (director && IsFinishedTutorial(director)) SaveTutorialState(director, TutorialStateType::Done);
}

void TutorialServiceManager::OnCameraStart(Ref<engine::Sceneling> camera) {
    ServiceLocator::SendMessage(MessageID::Tutorials::TutorialIntroCameratStart, this, camera);
}

void TutorialServiceManager::OnCameraFinished() {
    ServiceLocator::SendMessage(MessageID::Tutorials::TutorialIntroCameraCompleted, this);
}

void TutorialServiceManager::OnInitialize() {
    m_QuestManager = m_GameplayDirector->GetManager<QuestManager>();
    // Who leaves right after the last lesson has finished its quest, but is not yet counted as done.
    if (IsTutorial(m_GameplayDirector)) CheckTutorialState(m_GameplayDirector);
    // Asked again, because the check above may just have saved the tutorial as done.
    if (!IsTutorial(m_GameplayDirector)) {
        // Decided once, here. If the ability quest is still open, the manager stays, but without
        // subscriptions its timers never start.
        m_IsRequiredDestroy = IsFinishedQuest(m_GameplayDirector, QUEST_USE_ABILITY());
        return;
    }
    Listen(true);
    if (!CanSpawn(m_GameplayDirector)) LimitedGameModeHelper::LockOrUnlockDespawner(m_GameplayDirector, true);
}

void TutorialServiceManager::Listen(bool isListening) {
    using Self = TutorialServiceManager;
    using Handler = void (Self::*)(const Payload&, const Payload&);
    // One table serves both directions, so a handler added here is also unsubscribed.
    const std::pair<engine::Name, Handler> handlers[] = {{MessageID::Quest::Completed, &Self::OnQuestCompleted},
                                                         {MessageID::Quest::Failed, &Self::OnQuestFailed},
                                                         {MessageID::Player::Spawned, &Self::OnPlayerSpawned},
                                                         {MessageID::Tutorials::SkipTutorial, &Self::OnSkipTutorial},
                                                         {MessageID::GUI::ViewChanged, &Self::OnViewChanged}};
    for (const auto& [message, handler] : handlers)
        isListening ? ServiceLocator::SubscribeMessage(message, this, handler)
                    : ServiceLocator::UnsubscribeMessage(message, this, handler);
}

void TutorialServiceManager::OnFrame(float deltaTime) {
    if (!IsInitialized()) return;
    if (m_IsRequiredDestroy) {
        const auto director = m_GameplayDirector;
        // The director lets go of the manager before its object is destroyed, and the return keeps
        // the timers below from running afterwards.
        director->Unregister(Ref<IGameplayManager>(this));
        return Sceneling()->Destroy();
    }
    // The time counts only while the flag is set. If another quest runs when the delay is over,
    // flag and time are kept and each frame tries again: with a delay of 60 and a quest that lasts
    // until second 90, the next lesson starts right after second 90.
    if (m_IsAutoStartQuest && (m_AutoStartElapsed += deltaTime) >= m_AutoStartDelay) {
        if (!IsTutorial(m_GameplayDirector) || m_QuestManager->CurrentQuest()) return;
        m_IsAutoStartQuest = false;
        m_AutoStartElapsed = 0;
        // After the pause the next lesson begins where the player stands; he is not moved.
        StartTutorialQuest(false);
    }
    if (m_IsRequiredRestartTutorialQuest && (m_RestartTime += deltaTime) >= m_RestartDuration) {
        m_IsRequiredRestartTutorialQuest = false;
        m_RestartTime = 0;
        TryActivateTutorialQuests();
    }
}

// With A, B and C listed and A finished, this starts B. When all are finished it does nothing.
void TutorialServiceManager::StartTutorialQuest(bool repositionPlayer) {
    const std::string* id = TutorialQuestIDs(m_GameplayDirector).Find([&](const std::string& one) {
        return !IsFinishedQuest(m_GameplayDirector, one);
    });
    if (!id) return;
    m_QuestManager->StartQuest(*id);
    // The player is moved only if the manager really took up this quest, since StartQuest may
    // leave another one, or none, as the current quest.
    if (const auto& quest = m_QuestManager->CurrentQuest(); repositionPlayer && quest && quest->QuestID() == *id)
        TryRepositionPlayer(*id);
}

// Reached after each spawn of the player and after the pause that follows a failure. Without a
// quest it starts one, during a lesson with an active objective it brings him back, and during
// another quest it leaves him alone.
void TutorialServiceManager::TryActivateTutorialQuests() {
    if (!IsTutorial(m_GameplayDirector)) return;
    const auto quest = m_QuestManager->CurrentQuest();
    if (!quest) {
        // Off the gameplay screen the start is only noted, and OnViewChanged makes up for it.
        m_IsRequiredStartTutorial = m_CurrentPanelType != PanelType::Game;
        if (!m_IsRequiredStartTutorial) StartTutorialQuest(true);
    } else if (IsTutorialQuest(m_GameplayDirector, quest->QuestID()) && quest->CurrentObjective()->IsActive()) {
        // The respawn is not over yet, and would make him solid in the vehicle that he is put into.
        CallLater(0, [this, quest] {
            // By then the quest may have ended or been replaced, and the player must not be moved
            // for an old one. The captured reference keeps it alive for the comparison.
            if (quest == m_QuestManager->CurrentQuest()) BringBack(*quest);
        });
    }
}

void TutorialServiceManager::BringBack(Quest& quest) const {
    if (const auto checkpoint = quest.FindLastActivatedCheckpoint())
        quest.ReturnToCheckPoint(checkpoint);
    else
        TryRepositionPlayer(quest.QuestID());
}

void TutorialServiceManager::TryRepositionPlayer(const std::string& questID) const {
    if (const auto spawner = m_GameplayDirector->GetManager<CityPlayerSpawner>()) spawner->RepositionAtQuest(questID);
    // Comes after the move, so that the camera ends up behind the new position.
    if (const auto& camera = m_GameplayDirector->CameraManager()->VISTORCamera()) camera->MoveBehindPlayer();
}

void TutorialServiceManager::OnViewChanged(const Payload&, const Payload& view) {
    m_CurrentPanelType = view.ValueOr(PanelType::Unknown);
    // The flag is taken back only on the gameplay screen, because the left side is tested first.
    // Going from one menu to another keeps the start pending, and the return to the game uses it
    // once.
    if (m_CurrentPanelType == PanelType::Game && std::exchange(m_IsRequiredStartTutorial, false))
        StartTutorialQuest(true);
}

void TutorialServiceManager::OnQuestFailed(const Payload& sender, const Payload&) {
    // A further failure during the pause starts the second anew.
    m_RestartTime = 0;
    // The quest comes from the sender, so it must still be the manager's active quest when the
    // message goes out; otherwise no restart is planned.
    const auto manager = sender.As<IQuestManager>();
    const auto quest = manager ? manager->ActiveQuest() : nullptr;
    if (!quest || !IsTutorialQuest(m_GameplayDirector, quest->QuestID())) return;
    m_IsRequiredRestartTutorialQuest = true;
    m_IsAutoStartQuest = false; // whoever asked for it before the pause was over would not see the screen about it
}

void TutorialServiceManager::OnQuestCompleted(const Payload&, const Payload& data) {
    const auto settings = data.As<QuestSettingsItem>();
    if (!settings || !IsTutorialQuest(m_GameplayDirector, settings->ID())) return;
    const bool isLast = settings->ID() == TutorialQuestIDs(m_GameplayDirector).Last();
    if (isLast) {
        // Finishing the last entry is not enough: each listed quest must be finished before the
        // limits are lifted and the state is saved.
        if (!IsFinishedTutorial(m_GameplayDirector)) return;
        LimitedGameModeHelper::UnlockAll(m_GameplayDirector);
        SaveTutorialState(m_GameplayDirector, TutorialStateType::Done);
    }
    m_AutoStartElapsed = 0;
    // The next lesson is due after the full delay, and none follows the last.
    m_IsAutoStartQuest = !isLast;
}

void TutorialServiceManager::OnSkipTutorial(const Payload&, const Payload&) {
    auto& finished = m_GameplayDirector->Saves()->playerSave.FinishedQuests;
    // Lessons finished before the skip are not entered twice.
    finished.AddRangeUnique(TutorialQuestIDs(m_GameplayDirector));
    finished.Save();
    SaveTutorialState(m_GameplayDirector, TutorialStateType::Skip);
    // Comes last, so that the scene loads with the finished quests and the skipped state already
    // saved.
    ServiceLocator::Get<SceneLoadManager>()->ReloadCurrentScene(m_GameplayDirector->GameConfig()->CitySceneID());
}

/// Shows an object only while one screen is active, from the next change of screens on.
class ActiveOnlyWithSpecificView final : public engine::Component {
    ENGINE_TYPE(ActiveOnlyWithSpecificView)
private:
    // Listens only while its own object is enabled. Target should therefore be another object: one
    // that switched itself off would miss the change that should bring it back.
    void OnObjectEnabled() override {
        ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &ActiveOnlyWithSpecificView::OnViewChanged);
    }
    void OnObjectDisabled() override {
        ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this,
                                           &ActiveOnlyWithSpecificView::OnViewChanged);
    }
    void OnViewChanged(const engine::Payload&, const engine::Payload& view) {
        Target->SetActive(view.Value<PanelType>() == View);
    }

    Ref<engine::Sceneling> Target;
    PanelType View{};
};

}

ENGINE_DESCRIBE(App::TutorialServiceManager) {
    // The 60 seconds in the class are only a default that the described data can replace.
    ENGINE_FIELD(m_AutoStartDelay);
    type.Operation("OnCameraStart", &TutorialServiceManager::OnCameraStart);
    type.Operation("OnCameraFinished", &TutorialServiceManager::OnCameraFinished);
}
ENGINE_DESCRIBE(App::ActiveOnlyWithSpecificView) {
    ENGINE_FIELD(Target);
    ENGINE_FIELD(View);
}
