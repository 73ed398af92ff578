/*
 * Runs one quest at a time and decides which quest givers are present and what they offer.
 * Initialisation ties the quest objects of the scene to their settings and givers. After that,
 * Update scans the givers at intervals, and StartQuest hands the chosen quest a callback. Each
 * state change then comes back through OnCurrentQuestStateChanged, which on an outcome starts the
 * delayed Settle and, for a success, pays at once. A failed quest is released after the delay,
 * while a completed one stays in m_CurrentQuest until FinishActiveQuest. The saved set of finished
 * quests decides what is open, blocked or repeated.
 */
#include "activities/quests/QuestManager.h"
#include "activities/farming/FieldsManager.h"
#include "activities/loot/RewardManager.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/objectives/ObjectiveBuy.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/records/AttributeData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/QuestProviderSettings.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "foundation/sound/CameraSounds.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::QuestManager) {
    ENGINE_FIELD(completedSound);
    ENGINE_FIELD(questsContainer);
    ENGINE_FIELD(questProviders);
    ENGINE_FIELD(EnableLogs);
    type.Operation("StartQuest", &QuestManager::StartQuest);
}

namespace App {

using engine::Payload, engine::Ref;

constexpr float GiverScanInterval = 0.5f; ///< seconds

// The save comes first, since without it GetIsQuestFinished answers false for each quest and the
// givers would be blocked wrongly.
void QuestManager::OnInitialize() {
    playerSave = &m_GameplayDirector->Saves()->playerSave;
    const Quests all = AllQuests();
    for (const auto& provider : questProviders) {
        const auto settings = SettingsManager::QuestProviderSettings()->Find(provider->ProviderID());
        provider->Initialize(
            this, settings, IsBlocked(settings->UnlockingQuest()),
            [this](const Ref<QuestProvider>& giver, Quests& results) { GetQuestList(giver, results); });
        InitializeQuests(provider, nullptr, settings->SingleQuests(), all);
        // The line is repaired before its quests are initialised, because InitializeQuests passes
        // each quest its finished flag from the save.
        for (const QuestLine& line : settings->QuestLines()) {
            RepairQuestLine(line.Quests());
            InitializeQuests(provider, &line, line.Quests(), all);
        }
        // Givers start out despawned; the first scan in Update brings back those who should be
        // present.
        provider->Despawn();
    }
    // The distance is kept squared so that ShouldBePresent needs no square root: 80 metres become
    // 6400. Without a quality scheme the default of 10000 stays, which is 100 metres.
    if (const auto& quality = m_GameplayDirector->QualityScheme()) {
        const auto distance = float(quality->GetScheme().humanSpawn.DespawnDistance);
        npcDespawnDistanceSqr = distance * distance;
    }
    fieldsManager = ServiceLocator::Get<FieldsManager>(false);
    ServiceLocator::SubscribeMessage(MessageID::Quest::QuestNPCKilled, this, &QuestManager::OnQuestNPCKilled);
    ServiceLocator::SubscribeMessage(MessageID::Player::FirstLevelUp, this, &QuestManager::OnFirstLevelUp);
    // The first level may have come where no quest runs, or the lesson was left unfinished.
    if (ExperienceManager::GetLevelFromExperience(playerSave->Experience.Value()) > 0) OnFirstLevelUp({}, {});
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this, &QuestManager::OnLanguageChanged);
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &QuestManager::OnViewChanged);
}

// The pending outcome is stopped first, so that it can't fire during the teardown. The quest is
// taken out of m_CurrentQuest before it is deactivated, so a state change reported by that finds
// no current quest and is ignored.
void QuestManager::OnDeinitialize() {
    m_Settling.Stop();
    if (const auto quest = std::exchange(m_CurrentQuest, {})) quest->Deactivate(ObjectiveDeactiveType::None);
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::QuestNPCKilled, this, &QuestManager::OnQuestNPCKilled);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::FirstLevelUp, this, &QuestManager::OnFirstLevelUp);
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::LanguageChanged, this, &QuestManager::OnLanguageChanged);
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanged, this, &QuestManager::OnViewChanged);
}

// Givers keep their name as resolved text, so a new language has to fetch it again, just like the
// texts of the objectives.
void QuestManager::OnLanguageChanged(const Payload&, const Payload&) {
    engine::List<Ref<GameplayObjective>> objectives;
    if (questsContainer) questsContainer->FindAllInChildren(objectives, true);
    for (const auto& objective : objectives) objective->ReloadTexts();
    for (const auto& provider : questProviders) provider->ReloadName();
    RefreshQuestInfo();
}

QuestManager::Quests QuestManager::AllQuests() const {
    Quests all;
    if (questsContainer) questsContainer->FindAllInChildren(all, true);
    return all;
}

// Skips an ID without settings, one that is disabled or not meant for this title, and one without
// an object in the scene. Such a quest is missing from questList, so GetQuest returns nothing for
// it and it can't be offered or started.
void QuestManager::InitializeQuests(const Ref<QuestProvider>& provider, const QuestLine* line, const IDs& ids,
                                    const Quests& all) {
    for (const std::string& id : ids) {
        const auto settings = SettingsManager::QuestSettings()->GetQuest_Internal(id);
        if (!settings || settings->IsDisabled() ||
            !settings->IsGameSupported(m_GameplayDirector->GameConfig()->GameTitle()))
            continue;
        const auto* quest = all.Find([&](const Ref<Quest>& one) { return one->QuestID() == id; });
        if (!quest) continue;
        (*quest)->Initialize(provider, line, settings, GetIsQuestFinished(id));
        questList.Add(*quest);
        (*quest)->SetIsActive(false);
    }
}

/// A finished quest of a line counts all those before it as finished.
void QuestManager::RepairQuestLine(const IDs& ids) {
    bool isLaterFinished = false, isRepaired = false;
    // Walks from the end, so that one pass is enough. With A, B, C, D and only C finished, D stays
    // open, C sets the flag, and B and A are added.
    for (int i = ids.Count(); i-- > 0;) {
        if (GetIsQuestFinished(ids[i])) {
            isLaterFinished = true;
        } else if (isLaterFinished) {
            playerSave->FinishedQuests.Add(ids[i]);
            isRepaired = true;
        }
    }
    // Saved once after the loop, and not at all if the line was in order.
    if (isRepaired) playerSave->FinishedQuests.Save();
}

// A giver without an unlocking quest has an empty ID here and is not blocked.
bool QuestManager::IsBlocked(const std::string& unlockingQuest) const {
    return !unlockingQuest.empty() && !GetIsQuestFinished(unlockingQuest);
}

bool QuestManager::GetIsQuestFinished(const std::string& questID) const {
    return playerSave && playerSave->FinishedQuests.Contains(questID);
}

Ref<Quest> QuestManager::GetQuest(const std::string& questID) const {
    const auto* quest = questList.Find([&](const Ref<Quest>& one) { return one->QuestID() == questID; });
    return quest ? *quest : nullptr;
}

void QuestManager::Update(float deltaTime) {
    // The timer starts at zero, so the first update scans at once; FinishActiveQuest sets it back
    // to zero for the same effect.
    if ((scanTimer -= deltaTime) > 0) return;
    scanTimer = GiverScanInterval;
    const auto player = m_GameplayDirector->Player();
    if (!player) return;
    for (const auto& provider : questProviders) {
        // SetIsBlockedByQuest has already taken a blocked giver out of the scene, and Spawn would
        // bring him back.
        if (provider->IsBlockedByQuest()) continue;
        if (ShouldBePresent(*provider, player->Position()))
            provider->Spawn();
        else
            provider->Despawn();
    }
    if (isRequiredStartSpecialQuest) TryStartSpecialQuest();
}

// Three conditions must hold: he is nearer than the despawn distance, he isn't one who goes away
// after his last quest, and he belongs to the current mode. The comparison in the last one keeps
// tutorial givers out of the normal game, and the others out of the tutorial.
bool QuestManager::ShouldBePresent(const QuestProvider& provider, engine::Vector3 playerPosition) const {
    const engine::Vector3 offset = provider.Position() - playerPosition;
    return Dot(offset, offset) < npcDespawnDistanceSqr &&
           !(provider.IsDespawnOnQuestsCompleted() && provider.IsQuestsCompleted()) &&
           provider.Settings->IsOnlyForTutorial() == TutorialServiceManager::IsTutorial(m_GameplayDirector);
}

// Makes a note of the quest and leaves the start to the scan in Update, since the level may come
// at a moment when no quest can begin. The payloads aren't used, which lets OnInitialize call this
// directly with empty ones.
void QuestManager::OnFirstLevelUp(const Payload&, const Payload&) {
    specialQuestID = TutorialServiceManager::QUEST_USE_ABILITY();
    isRequiredStartSpecialQuest = !GetIsQuestFinished(specialQuestID);
}

void QuestManager::TryStartSpecialQuest() {
    // Checked again at each attempt, because the quest may have been finished by other means since
    // the request was made.
    isRequiredStartSpecialQuest = !GetIsQuestFinished(specialQuestID);
    if (!isRequiredStartSpecialQuest || (fieldsManager && fieldsManager->PlayerIsInFarmlands())) return;
    const auto tutorials = TutorialManager::Instance();
    if (tutorials && tutorials->IsDialogVisible()) return; // its own tip would replace what he reads
    const auto app = ServiceLocator::Get<MvcApp>(false);
    // He needs a skill point to spend, no other quest, and the plain game view. Each of these
    // early returns leaves the request standing, so the next scan tries again.
    if (playerSave->SkillPoints.Value() <= 0 || m_CurrentQuest || !app || app->GetSceneType() != SceneType::Game ||
        !app->ViewsManager()->CompareActiveViewType(PanelType::Game))
        return;
    // Withdrawn before the start, so that the following scans don't start the quest a second time.
    isRequiredStartSpecialQuest = false;
    StartQuest(specialQuestID);
}

// If the giver has nothing open, all his quests are made available again and the list is loaded
// once more. It may still be empty, if none of his quests is in questList.
void QuestManager::GetQuestList(const Ref<QuestProvider>& provider, Quests& results) {
    LoadAvailableQuests(*provider, results);
    if (!results.IsEmpty()) return;
    for (const auto& quest : questList)
        if (quest->Provider == provider) MakeQuestAvailable(quest);
    LoadAvailableQuests(*provider, results);
    // Making quests available takes them out of the finished set, so givers who were unlocked by
    // one of them have to be blocked again.
    for (const auto& other : questProviders)
        if (const std::string& unlocking = other->Settings->UnlockingQuest(); !unlocking.empty())
            other->SetIsBlockedByQuest(IsBlocked(unlocking));
}

// A line offers its first open quest, while single quests are offered all at once. With the line
// A, B, C, of which A is finished, and the open single quests X and Y, the result is B, X, Y.
void QuestManager::LoadAvailableQuests(const QuestProvider& provider, Quests& results) const {
    const auto isOpen = [&](const std::string& id) { return !GetIsQuestFinished(id); };
    const auto add = [&](const std::string& id) {
        if (const auto quest = GetQuest(id)) results.Add(quest);
    };
    results.Clear();
    for (const QuestLine& line : provider.Settings->QuestLines())
        if (const std::string* next = line.Quests().Find(isOpen)) add(*next);
    for (const std::string& id : provider.Settings->SingleQuests())
        if (isOpen(id)) add(id);
}

// The flag in the quest and the entry in the save have to change together, since the offer is read
// from the save and the outcome from the quest.
void QuestManager::MakeQuestAvailable(const Ref<Quest>& quest) {
    quest->MakeQuestAvailable();
    playerSave->FinishedQuests.Remove(quest->QuestID());
}

void QuestManager::StartQuest(const std::string& id) {
    const std::string questID = id; // it may belong to something that the change replaces
    // The outcome of the previous quest may still be waiting; left running, it would settle the
    // new quest instead.
    m_Settling.Stop();
    if (m_CurrentQuest) {
        m_CurrentQuest->Deactivate(ObjectiveDeactiveType::None);
        m_CurrentQuest->CleanQuestData();
    }
    // Set before Activate, because the callback works on m_CurrentQuest and ignores state changes
    // while it is empty. It is cleared again if the activation fails.
    const auto quest = m_CurrentQuest = GetQuest(questID);
    if (!quest) return RefreshWaysOut();
    if (!GetIsQuestFinished(questID)) quest->MakeQuestAvailable(); // a repeatable one remembers its last run
    if (quest->Activate([this] { OnCurrentQuestStateChanged(); }))
        ServiceLocator::SendMessage(MessageID::Quest::QuestActivated, this, questID);
    else
        m_CurrentQuest = {};
    RefreshWaysOut();
}

// The message is sent while m_CurrentQuest still holds the quest, and the ways out are refreshed
// after it is cleared, since their lock depends on it.
void QuestManager::AbandonActiveQuest() {
    if (!m_CurrentQuest) return;
    m_Settling.Stop();
    m_CurrentQuest->AbandonQuest();
    ServiceLocator::SendMessage(MessageID::Quest::QuestDeactivated, this, m_CurrentQuest->QuestID());
    m_CurrentQuest = {};
    RefreshWaysOut();
}

// Tells the listeners first and then looks for an outcome. Win and failure both go through Settle,
// but the payment doesn't wait for it.
void QuestManager::OnCurrentQuestStateChanged() {
    const auto quest = m_CurrentQuest;
    if (!quest) return;
    questChanged.Raise(quest);
    RefreshQuestInfo();
    RefreshWaysOut();
    if (quest->IsFinished() || quest->IsFailed()) {
        // Further state changes during the delay end here; otherwise the same success would be
        // paid again. For this reason the handle is set before PayCurrentQuest runs.
        if (m_Settling) return;
        m_Settling = StartRunlet(Settle(quest->IsFinished()));
        if (quest->IsFinished()) PayCurrentQuest();
    } else if (const auto objective = quest->CurrentObjective();
               objective->IsActive() && !objective->LongDescription().empty()) {
        ServiceLocator::SendMessage(MessageID::Quest::Notification, this);
    }
}

/// Also after each change of screens, which switches the shared items off.
void QuestManager::RefreshQuestInfo() const {
    const auto shared = ServiceLocator::Get<SharedGui>(false);
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    if (!shared || !views) return;
    const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
    shared->questInfo.SetActive(objective && objective->IsActive() && views->ActiveView() &&
                                views->ActiveView()->IsGameplayView());
}

/// Whoever leaves the city loses his quest. Lessons begin again by themselves.
void QuestManager::RefreshWaysOut() {
    constexpr int FinishFirstTextID = 70026;
    const auto& quest = m_CurrentQuest;
    const bool areLocked = quest && !quest->IsFinished() && !quest->IsFailed() && !quest->Settings->IsHidden &&
                           !TutorialServiceManager::IsTutorialQuest(m_GameplayDirector, quest->QuestID());
    // Stores the new state and compares it with the old one, so the objects are looked up and
    // switched just when the lock really changes, not at each state change of an objective.
    if (std::exchange(m_AreWaysOutLocked, areLocked) == areLocked) return;
    LimitedGameModeHelper::Lockables ways;
    LimitedGameModeHelper::LoadObjects(m_GameplayDirector,
                                       {LockableType::TeleportToCity, LockableType::TeleportToMinigame}, ways);
    for (const auto& way : ways) areLocked ? way->Lock(LockType::LockShowMessage, FinishFirstTextID) : way->Unlock();
}

/// At the moment of success: who leaves the city or quits before he has seen the result keeps what he has won.
void QuestManager::PayCurrentQuest() {
    const auto settings = m_CurrentQuest->Settings;
    // A repeatable quest isn't recorded as finished, so it stays on offer after each success.
    if (settings->Type != QuestType::Repeatable && !GetIsQuestFinished(settings->ID())) {
        playerSave->FinishedQuests.Add(settings->ID());
        playerSave->FinishedQuests.Save();
    }
    m_GameplayDirector->GetManager<RewardManager>()->AssignQuestReward(GetQuestReward());
    // Experience is counted from the plain amount; the bonus in GetQuestReward applies to the
    // reward alone.
    m_GameplayDirector->Player()->ExperienceManager()->AddQuestExperience(settings->FinishReward.Amount);
    // Givers waiting for this quest are let in right away, without a new start of the scene.
    for (const auto& provider : questProviders)
        if (provider->IsBlockedByQuest() && provider->Settings->UnlockingQuest() == settings->ID())
            provider->SetIsBlockedByQuest(false);
}

// The outcome is passed in when the delay begins. The handle is cleared before the result is
// shown, so IsSettling is already false for whoever reacts to the messages.
engine::Runlet QuestManager::Settle(bool isSuccess) {
    co_await engine::Seconds(QUEST_FINISHED_DELAY);
    m_Settling = {};
    if (!m_CurrentQuest) co_return;
    if (isSuccess)
        FinishCurrentQuest();
    else
        FailCurrentQuest();
}

// The reward has been paid by now, so this just announces the success and clears the crime level.
// The quest stays current, which lets the result screen still ask for its giver and reward.
void QuestManager::FinishCurrentQuest() {
    const auto settings = m_CurrentQuest->Settings;
    KeyloadAssetsManager::LoadAsync<engine::AudioClip>(completedSound, this, &CameraSounds::Play);
    if (const auto crime = m_GameplayDirector->GetManager<CrimeManager>()) crime->SetCrime(0);
    ServiceLocator::SendMessage(MessageID::Quest::Completed, this, settings);
    ServiceLocator::SendMessage(MessageID::Quest::QuestDeactivated, this, settings->ID());
}

// Unlike a success, a failure releases the quest here. That happens after both messages, so their
// listeners can still reach it through the manager.
void QuestManager::FailCurrentQuest() {
    const auto quest = m_CurrentQuest;
    quest->CleanQuestData();
    quest->Deactivate(ObjectiveDeactiveType::Failed);
    ServiceLocator::SendMessage(MessageID::Quest::Failed, this);
    ServiceLocator::SendMessage(MessageID::Quest::QuestDeactivated, this, quest->QuestID());
    m_CurrentQuest = {};
    RefreshWaysOut();
}

void QuestManager::FinishActiveQuest() {
    if (!m_CurrentQuest) return;
    m_CurrentQuest->Deactivate(ObjectiveDeactiveType::None);
    m_CurrentQuest = {};
    RefreshWaysOut();
    scanTimer = 0; // after the last lesson another giver stands in the place of the one who taught him
}

// The bonus is cut to a whole number before it is added: with an amount of 250 and a share of
// 0.25, 62.5 becomes 62 and the result is 312. Without a current quest it is 0.
int QuestManager::GetQuestReward() const {
    if (!m_CurrentQuest) return 0;
    const int amount = m_CurrentQuest->Settings->FinishReward.Amount;
    return amount + int(float(amount) * AgentExtensions::GetAttributeValuePercentual(m_GameplayDirector->Player(),
                                                                                     AttributeType::QuestReward));
}

// Fails the current objective if it is active; the quest's callback then leads to the usual
// handling of a failure.
void QuestManager::OnQuestNPCKilled(const Payload&, const Payload&) {
    if (const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
        objective && objective->IsActive())
        objective->Fail();
}

Ref<IQuestProvider> QuestManager::GetActiveQuestProvider() const {
    for (const auto& provider : questProviders)
        if (m_CurrentQuest && provider->Settings->HasQuest(m_CurrentQuest->QuestID())) return provider;
    return {};
}

Ref<ObjectiveBuy> QuestManager::FindCurrentObjectiveBuy() const {
    return m_CurrentQuest ? m_CurrentQuest->CurrentObjective().As<ObjectiveBuy>() : nullptr;
}

bool QuestManager::UsesVehicle(const Ref<VehicleComponents>& vehicle) const {
    return m_CurrentQuest && m_CurrentQuest->Data().VehicleValues.ContainsVehicleComponents(vehicle);
}

// Empty unless the current objective is one of buying.
std::string QuestManager::GetItemTicket() const {
    const auto objective = FindCurrentObjectiveBuy();
    return objective ? objective->ItemTicket() : std::string();
}

bool QuestManager::ValidateQuests() {
    bool areValid = true;
    // The call stands on the right of &=, which doesn't short-circuit, so the remaining quests are
    // validated even after one has failed.
    for (const auto& quest : AllQuests()) areValid &= quest->Validate();
    return areValid;
}

// Works on the objects found in the scene instead of questList, so it doesn't depend on
// OnInitialize.
void QuestManager::AutoFix() {
    for (const auto& quest : AllQuests()) quest->AutoFix();
}

}
