#include "activities/quests/QuestManager.h"
#include "activities/farming/FieldsManager.h"
#include "activities/loot/RewardManager.h"
#include "activities/quests/ObjectiveData.h"
#include "activities/quests/QuestEnding.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialManager.h"
#include "activities/quests/TutorialServiceManager.h"
#include "activities/quests/objectives/ObjectiveBuy.h"
#include "activities/quests/objectives/ObjectiveCheckpoint.h"
#include "activities/quests/objectives/ObjectiveUpgradeSkill.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/app/localization/LocalizationManager.h"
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
#include "world/ai/BossManager.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/Opponents.h"
#include "world/combat/guns/ShotController.h"
#include "world/crime/CrimeManager.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/player/progression/SkillsManager.h"
#include "world/population/PlainView.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleUnderwater.h"

ENGINE_DESCRIBE(App::QuestManager) {
    ENGINE_FIELD(completedSound);
    ENGINE_FIELD(questsContainer);
    ENGINE_FIELD(questProviders);
    ENGINE_FIELD(EnableLogs);
    type.Operation("StartQuest", &QuestManager::StartQuest);
}

namespace App {

using engine::Payload, engine::Ref, engine::Vector3;

constexpr float GiverScanInterval = 0.5f; ///< seconds
constexpr int CompleteTextID = 70023;

/// What may show or hide the line with the objective.
static constexpr const MessageText* HudChanges[]{&MessageID::GUI::ViewChanged,
                                                 &MessageID::Tutorials::TutorialViewActivated,
                                                 &MessageID::Tutorials::TutorialViewDeactivated};

void QuestManager::OnInitialize() {
    playerSave = &m_GameplayDirector->Saves()->playerSave;
    const Quests all = AllQuests();
    for (const auto& provider : questProviders) {
        const auto settings = SettingsManager::QuestProviderSettings()->Find(provider->ProviderID());
        provider->Initialize(
            this, settings, IsBlocked(*settings),
            [this](const Ref<QuestProvider>& giver, Quests& results) { GetQuestList(giver, results); });
        InitializeQuests(provider, nullptr, settings->SingleQuests(), all);
        for (const QuestLine& line : settings->QuestLines()) {
            RepairQuestLine(line.Quests());
            InitializeQuests(provider, &line, line.Quests(), all);
        }
        provider->Despawn();
    }
    if (const auto& quality = m_GameplayDirector->QualityScheme()) {
        const auto distance = float(quality->GetScheme().humanSpawn.DespawnDistance);
        npcDespawnDistanceSqr = distance * distance;
    }
    fieldsManager = ServiceLocator::Get<FieldsManager>(false);
    ServiceLocator::SubscribeMessage(MessageID::Quest::QuestNPCKilled, this, &QuestManager::OnQuestNPCKilled);
    ServiceLocator::SubscribeMessage(MessageID::Player::FirstLevelUp, this, &QuestManager::OnFirstLevelUp);
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &QuestManager::OnPlayerRespawned);
    // The first level may have come where no quest runs, or the lesson was left unfinished.
    if (ExperienceManager::GetLevelFromExperience(playerSave->Experience.Value()) > 0) OnFirstLevelUp({}, {});
    ServiceLocator::SubscribeMessage(MessageID::GUI::LanguageChanged, this, &QuestManager::OnLanguageChanged);
    for (const MessageText* id : HudChanges) ServiceLocator::SubscribeMessage(*id, this, &QuestManager::OnHudChanged);
}

void QuestManager::OnDeinitialize() {
    m_Settling.Stop();
    if (const auto quest = std::exchange(m_CurrentQuest, {})) quest->Deactivate(ObjectiveDeactiveType::None);
    ServiceLocator::UnsubscribeMessage(MessageID::Quest::QuestNPCKilled, this, &QuestManager::OnQuestNPCKilled);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::FirstLevelUp, this, &QuestManager::OnFirstLevelUp);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &QuestManager::OnPlayerRespawned);
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::LanguageChanged, this, &QuestManager::OnLanguageChanged);
    for (const MessageText* id : HudChanges) ServiceLocator::UnsubscribeMessage(*id, this, &QuestManager::OnHudChanged);
}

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
    for (int i = ids.Count(); i-- > 0;) {
        if (GetIsQuestFinished(ids[i])) {
            isLaterFinished = true;
        } else if (isLaterFinished) {
            playerSave->FinishedQuests.Add(ids[i]);
            isRepaired = true;
        }
    }
    if (isRepaired) playerSave->FinishedQuests.Save();
}

/// Who was unlocked once stays, also when the quest that did it is open again.
bool QuestManager::IsBlocked(const QuestProviderSettingsItem& provider) const {
    auto& unlocked = playerSave->UnlockedQuestProviders;
    if (provider.UnlockingQuest().empty() || unlocked.Contains(provider.ID())) return false;
    if (!GetIsQuestFinished(provider.UnlockingQuest())) return true;
    unlocked.Add(provider.ID());
    unlocked.Save();
    return false;
}

bool QuestManager::GetIsQuestFinished(const std::string& questID) const {
    return playerSave && playerSave->FinishedQuests.Contains(questID);
}

Ref<Quest> QuestManager::GetQuest(const std::string& questID) const {
    const auto* quest = questList.Find([&](const Ref<Quest>& one) { return one->QuestID() == questID; });
    return quest ? *quest : nullptr;
}

static bool IsOnFootInCity() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    return app && app->GetSceneType() == SceneType::Game && app->ViewsManager()->CompareActiveViewType(PanelType::Game);
}

/// A window, or a button for a talk, would get between his thumbs and the next blow.
static bool IsInFight(const Ref<PlayerAgent>& hero) {
    constexpr float Breath = 2.5f, Near = 10; // seconds, metres
    if (!hero || !hero->IsAlive() || !hero->Health()) return false;
    const auto gun = hero->ShotController();
    return hero->Health()->AttackedRecently(Breath) || (gun && engine::Time::Now() < gun->LastShootingTime + Breath) ||
           IsOpponentNear(hero, Near);
}

/// Whoever flies a drone for a quest sees neither them nor himself.
static void KeepPoliceFromPilot(const GameplayDirector& director) {
    const auto vehicle = director.Player()->GetVehicle();
    const auto crimes = director.GetManager<CrimeManager>();
    if (vehicle && vehicle->type == VehicleType::Drone && crimes && crimes->StarCount() > 0) crimes->CloseCase();
}

void QuestManager::Update(float deltaTime) {
    if ((scanTimer -= deltaTime) > 0) return;
    scanTimer = GiverScanInterval;
    const auto player = m_GameplayDirector->Player();
    if (!player) return;
    if (m_CurrentQuest) {
        KeepPoliceFromPilot(*m_GameplayDirector);
        RememberPlace();
    }
    const auto crimes = m_GameplayDirector->GetManager<CrimeManager>();
    const bool isWanted = crimes && crimes->IsShunned(), isInFight = !isWanted && IsInFight(player);
    for (const auto& provider : questProviders) {
        if (provider->IsBlockedByQuest()) continue;
        if (ShouldBePresent(*provider, player->Position()))
            provider->Spawn();
        else if (IsExpected(*provider, player->Position()))
            provider->Expect();
        else
            provider->Despawn();
        const bool hasOther = !(m_CurrentQuest && provider->Settings->IsOnlyForTutorial()); // not during a lesson
        provider->SetIsHeroWanted(isWanted);
        provider->SetIsOffering(hasOther && !isInFight);
    }
    KeepHintsFromFights(isInFight);
    const auto bosses = m_GameplayDirector->GetManager<BossManager>();
    if (bosses && bosses->Boss()) { // a lesson can wait
        if (m_CurrentQuest && m_CurrentQuest->QuestID() == specialQuestID) PostponeLesson();
        return;
    }
    if (m_NextGiver && !m_CurrentQuest && IsOnFootInCity()) std::exchange(m_NextGiver, {})->ShowOffer();
    if (!m_HasResumed) TryResumeQuest();
    if (isRequiredStartSpecialQuest) TryStartSpecialQuest();
    if (m_HasLeftVehicleBehind)
        TryReturnToVehicle();
    else if (player->IsAlive())
        FishOut();
}

void QuestManager::KeepHintsFromFights(bool isInFight) {
    constexpr float Peace = 4; // seconds
    const float now = engine::Time::Now();
    const auto tutorials = TutorialManager::Instance();
    if (isInFight || m_GameplayDirector->Player()->GetVehicle() ||
        DistractionOf(*m_GameplayDirector) != Distraction::None)
        m_LastBusy = now;
    if (tutorials && tutorials->tutorialView) tutorials->tutorialView->SetBusy(now < m_LastBusy + Peace);
}

/// After a death or an arrest, once he has read what it cost.
void QuestManager::TryReturnToVehicle() {
    const auto app = ServiceLocator::Get<MvcApp>(false);
    const auto hero = m_GameplayDirector->Player();
    // From a vehicle too: an open return would fetch him back whenever he gets out.
    if (!app || !hero || !(hero->GetVehicle() || app->ViewsManager()->CompareActiveViewType(PanelType::Game))) return;
    m_HasLeftVehicleBehind = false;
    const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
    if (!objective || !objective->IsActive()) return;
    if (!objective->IsStand()) objective->SetTimerRunning(true); // stopped when he fell
    if (!ReturnToDrive(*objective)) ReturnStars();
}

/// An escape is not over because he fell on the way.
void QuestManager::ReturnStars() const {
    constexpr float Beyond = 1.2f; // of where the star begins
    const int stars = m_CurrentQuest->Data().CalledStars;
    const auto crimes = m_GameplayDirector->GetManager<CrimeManager>();
    if (crimes && stars > crimes->StarCount()) crimes->SetCrime(Beyond * crimes->Threshold(stars - 1));
}

bool QuestManager::ReturnToDrive(const GameplayObjective& objective) {
    const auto& vehicle = m_CurrentQuest->Data().UsedVehicle();
    const auto checkpoint = m_CurrentQuest->FindLastActivatedCheckpoint();
    if (!checkpoint || !vehicle.IsValid() || vehicle.IsGone() || m_CurrentQuest->IsDriveDone()) return false;
    if (objective.KeepsProgress())
        checkpoint->Restore();
    else
        m_CurrentQuest->ReturnToCheckPoint(checkpoint);
    return true;
}

/// Out of the sea no vehicle comes back, and without it the quest would not go on.
void QuestManager::FishOut() {
    constexpr int Text = 70043;
    constexpr float Patience = 1; // seconds
    const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
    const auto vehicle = objective && objective->IsActive() ? m_CurrentQuest->Data().UsedVehicle().VehicleComponents()
                                                            : Ref<VehicleComponents>();
    const auto water = vehicle ? vehicle->FindComponent<VehicleUnderwater>() : Ref<VehicleUnderwater>();
    m_SunkFor = water && water->IsUnderWater() ? m_SunkFor + GiverScanInterval : 0;
    if (m_SunkFor <= Patience || !ReturnToDrive(*objective)) return;
    m_SunkFor = 0;
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, this, LocalizationManager::GetLocalizedText(Text));
}

void QuestManager::TakeAwayUnseen(const Ref<VehicleComponents>& vehicle) { StartRunlet(TakeAway(vehicle)); }

engine::Runlet QuestManager::TakeAway(Ref<VehicleComponents> vehicle) {
    constexpr float HalfWidth = 2; // metres
    while (vehicle && vehicle->IsSpawned() && IsInPlainView(m_GameplayDirector, vehicle->Position(), HalfWidth))
        co_await engine::RealSeconds(GiverScanInterval); // a dialogue may show another place
    if (vehicle && vehicle->IsSpawned() && !vehicle->IsQuestLocked) vehicle->Despawn();
}

/// Marla takes the bus to the square while he drives there. Nobody sees her go, and nobody runs into her.
static bool HasGoneAhead(const Ref<GameplayDirector>& director, const Ref<Quest>& lesson, const QuestProvider& giver) {
    return lesson && giver.Settings->IsOnlyForTutorial() && lesson->Data().UsedVehicle().IsValid() &&
           !(giver.IsSpawned && IsInPlainView(director, giver.Position(), 1));
}

bool QuestManager::ShouldBePresent(const QuestProvider& provider, engine::Vector3 playerPosition) const {
    if (HasGoneAhead(m_GameplayDirector, m_CurrentQuest, provider)) return false;
    const engine::Vector3 offset = provider.Position() - playerPosition;
    return Dot(offset, offset) < npcDespawnDistanceSqr &&
           !(provider.IsDespawnOnQuestsCompleted() && provider.IsQuestsCompleted()) &&
           provider.Settings->IsOnlyForTutorial() == TutorialServiceManager::IsTutorial(m_GameplayDirector);
}

bool QuestManager::IsExpected(const QuestProvider& provider, engine::Vector3 playerPosition) const {
    constexpr float Near = 5; // metres from the goal
    const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
    const engine::Vector3 offset = provider.Position() - playerPosition;
    return objective && !provider.Settings->IsOnlyForTutorial() && Dot(offset, offset) < npcDespawnDistanceSqr &&
           Distance(objective->GetNavigationPosition(), provider.Position()) < Near;
}

void QuestManager::OnFirstLevelUp(const Payload&, const Payload&) {
    specialQuestID = TutorialServiceManager::QUEST_USE_ABILITY();
    isRequiredStartSpecialQuest = !GetIsQuestFinished(specialQuestID);
}

static constexpr const char *RunningQuestKey = "runningQuest", *RunningStepKey = "runningQuestStep";
static constexpr int Won = -1; ///< in place of the step: only the result is missing

void QuestManager::RememberQuest() const {
    if (m_CurrentQuest->Settings->IsHidden || IsLesson()) return; // lessons begin by themselves
    engine::Preferences::Shared().SetText(RunningQuestKey, m_CurrentQuest->QuestID());
    engine::Preferences::Shared().SetInt(RunningStepKey,
                                         m_CurrentQuest->IsFinished() ? Won : m_CurrentQuest->StepToResume());
}

void QuestManager::ForgetQuest() {
    engine::Preferences::Shared().Delete(RunningQuestKey);
    engine::Preferences::Shared().Delete(RunningStepKey);
    CityPlayerSpawner::ForgetPlace();
}

void QuestManager::RememberPlace() const {
    const auto spawner = m_GameplayDirector->GetManager<CityPlayerSpawner>();
    if (spawner && m_HasResumed && engine::Preferences::Shared().Has(RunningQuestKey)) spawner->RememberPlace();
}

void QuestManager::TryResumeQuest() {
    if (questList.IsEmpty() || !IsOnFootInCity()) return;
    m_HasResumed = true;
    const std::string id = engine::Preferences::Shared().GetText(RunningQuestKey);
    const int step = engine::Preferences::Shared().GetInt(RunningStepKey);
    if (m_CurrentQuest || id.empty() || GetIsQuestFinished(id)) return;
    const auto quest = GetQuest(id);
    if (!quest || TutorialServiceManager::IsTutorial(m_GameplayDirector)) return ForgetQuest();
    if (step != Won) return Start(id, step);
    m_CurrentQuest = quest;
    FinishCurrentQuest(IsFarFromResult());
}

/// He has learned what the lesson would teach: by himself, or before the lesson was broken off.
static bool KnowsItsPower(const Ref<PlayerAgent>& hero, const Ref<Quest>& lesson) {
    const auto step = lesson ? lesson->FindInChildren<ObjectiveUpgradeSkill>(true) : nullptr;
    const auto skill = step && hero ? hero->SkillsManager()->GetSkillSave(step->SkillID()) : nullptr;
    return skill && skill->Level() > 0;
}

void QuestManager::TryStartSpecialQuest() {
    isRequiredStartSpecialQuest = !GetIsQuestFinished(specialQuestID);
    if (!isRequiredStartSpecialQuest || (fieldsManager && fieldsManager->PlayerIsInFarmlands())) return;
    constexpr float PeaceAfterHit = 8; // seconds
    const auto crime = m_GameplayDirector->GetManager<CrimeManager>();
    const auto player = m_GameplayDirector->Player();
    if (crime && crime->StarCount() > 0) return; // nobody learns in a fight
    constexpr float TimeToRead = 8;              // seconds, for the hint that its own would replace
    const auto tutorials = TutorialManager::Instance();
    if (tutorials && tutorials->tutorialView &&
        tutorials->tutorialView->SecondsRead().value_or(TimeToRead) < TimeToRead)
        return;
    if (player && player->Health() && player->Health()->AttackedRecently(PeaceAfterHit)) return;
    if (m_CurrentQuest || !m_Call.empty() || !IsOnFootInCity()) return;
    const auto lesson = GetQuest(specialQuestID);
    const bool isKnown = KnowsItsPower(player, lesson);
    if (!isKnown && playerSave->SkillPoints.Value() <= 0) return;
    isRequiredStartSpecialQuest = false;
    if (!isKnown) return StartQuest(specialQuestID);
    if (!HasHeardLastWords(*lesson->Settings)) { // else he was paid on another device
        m_CurrentQuest = lesson;
        return FinishCurrentQuest(true);
    }
    playerSave->FinishedQuests.Add(specialQuestID);
    playerSave->FinishedQuests.Save();
}

void QuestManager::GetQuestList(const Ref<QuestProvider>& provider, Quests& results) {
    LoadAvailableQuests(*provider, results);
    if (!results.IsEmpty()) return;
    for (const auto& quest : questList) // but for the epilogue of another, which is over in a moment and pays
        if (quest->Provider == provider && quest->Settings->AfterQuestID.empty()) MakeQuestAvailable(quest);
    LoadAvailableQuests(*provider, results);
}

void QuestManager::LoadAvailableQuests(const QuestProvider& provider, Quests& results) const {
    const auto isOpen = [&](const std::string& id) { return !GetIsQuestFinished(id); };
    const auto add = [&](const std::string& id) {
        const auto quest = GetQuest(id);
        const std::string before = quest ? quest->Settings->AfterQuestID : "";
        if (quest && (before.empty() || GetIsQuestFinished(before))) results.Add(quest);
    };
    results.Clear();
    for (const QuestLine& line : provider.Settings->QuestLines())
        if (const std::string* next = line.Quests().Find(isOpen)) add(*next);
    for (const std::string& id : provider.Settings->SingleQuests())
        if (isOpen(id)) add(id);
}

void QuestManager::MakeQuestAvailable(const Ref<Quest>& quest) {
    quest->MakeQuestAvailable();
    playerSave->FinishedQuests.Remove(quest->QuestID());
}

void QuestManager::PostponeLesson() {
    AbandonActiveQuest();
    isRequiredStartSpecialQuest = true;
}

/// In the lesson about the first power, nothing is left to do after its use.
bool QuestManager::CompleteBefore(const Ref<QuestProvider>& giver) {
    const auto step = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
    if (!step || step != m_CurrentQuest->LastObjective()) return false;
    if (m_CurrentQuest->QuestID() == specialQuestID && step->IsActive()) step->Finish();
    if (!m_Settling || !m_CurrentQuest->IsFinished()) return false;
    m_Settling.Stop();
    m_NextGiver = giver;
    FinishCurrentQuest(false);
    return true;
}

/// Whoever fights him in the street would hit him in the middle of the dialogue.
static void EndBrawl(const Ref<PlayerAgent>& hero) {
    engine::List<Ref<EnemyAgent>> people;
    engine::Scenes::FindAll(people);
    for (const auto& one : people)
        if (one->IsSpawned() && !one.Is<CopEnemyAgent>() && !one->IsQuestCharacter())
            one->TargetsManager()->RemoveTarget(hero, true);
}

/// The lesson about the first power gives way by itself.
void QuestManager::StartQuest(const std::string& id) {
    EndBrawl(m_GameplayDirector->Player());
    // The giver has overlooked it, but officers would interfere.
    if (const auto crimes = m_GameplayDirector->GetManager<CrimeManager>(); crimes && crimes->StarCount() > 0)
        crimes->CloseCase();
    if (m_CurrentQuest && m_CurrentQuest->QuestID() == specialQuestID && id != specialQuestID) PostponeLesson();
    ForgetQuest();
    Start(std::string(id), 0); // it may belong to something that the change replaces
}

void QuestManager::Start(const std::string& questID, int firstStep) {
    m_Settling.Stop();
    if (m_CurrentQuest) {
        m_CurrentQuest->Deactivate(ObjectiveDeactiveType::None);
        m_CurrentQuest->CleanQuestData();
    }
    m_CurrentQuest = {};
    if (const auto quest = GetQuest(questID)) Begin(quest, firstStep);
}

void QuestManager::Begin(const Ref<Quest>& quest, std::optional<int> firstStep) {
    m_LostQuest = {};
    m_Call.clear();
    m_CurrentQuest = quest;
    if (!GetIsQuestFinished(quest->QuestID())) quest->MakeQuestAvailable(); // a repeatable one remembers its last run
    const auto onChanged = [this] { OnCurrentQuestStateChanged(); };
    if (firstStep ? quest->Resume(*firstStep, onChanged) : quest->ActivateAgain(onChanged))
        ServiceLocator::SendMessage(MessageID::Quest::QuestActivated, this, quest->QuestID());
    else
        m_CurrentQuest = {};
}

void QuestManager::TryAgain() {
    const auto quest = m_LostQuest;
    if (!quest || m_CurrentQuest) return;
    if (const auto crimes = m_GameplayDirector->GetManager<CrimeManager>()) crimes->CloseCase();
    const auto step = quest->RestartObjective();
    if (step && step->RestartPlace()) PutHeroAt(*step->RestartPlace());
    Begin(quest, {});
}

void QuestManager::PutHeroAt(const engine::Sceneling& place) const {
    const auto player = m_GameplayDirector->Player();
    const auto spawner = m_GameplayDirector->GetManager<CityPlayerSpawner>();
    if (!player || !spawner) return;
    if (const auto ridden = player->GetVehicle()) ridden->KickOffCurrentDriver(true, false);
    player->Health()->HealToMaximum();
    spawner->RepositionPlayer(place.Rotation(), place.Position());
    const auto cameras = m_GameplayDirector->CameraManager();
    if (const auto camera = cameras ? cameras->VISTORCamera() : nullptr) camera->MoveBehindPlayer();
}

void QuestManager::AbandonActiveQuest() {
    if (!m_CurrentQuest) return;
    m_Settling.Stop();
    ForgetQuest();
    m_CurrentQuest->AbandonQuest();
    ServiceLocator::SendMessage(MessageID::Quest::QuestDeactivated, this, m_CurrentQuest->QuestID());
    m_CurrentQuest = {};
}

void QuestManager::OnCurrentQuestStateChanged() {
    const auto quest = m_CurrentQuest;
    if (!quest) return;
    questChanged.Raise(quest);
    RefreshQuestInfo();
    if (quest->IsFinished() || quest->IsFailed()) {
        ForgetQuest();
        if (quest->IsFinished()) {
            RememberQuest(); // he may leave the city before the result
            if (const auto crimes = m_GameplayDirector->GetManager<CrimeManager>()) crimes->CloseCase(false);
        }
        if (!m_Settling) m_Settling = StartRunlet(Settle(quest->IsFinished()));
        RefreshQuestInfo();
    } else if (const auto objective = quest->CurrentObjective(); objective->IsActive()) {
        RememberQuest();
        if (!objective->HasNewDialogue()) return;
        RestPlaceInteractiveObject::GetHeroUp();
        ServiceLocator::SendMessage(MessageID::Quest::Notification, this);
    }
}

/// Also after each change of screens, which switches the shared items off. In a lesson the tip says what to do in its
/// place, unless a clock runs.
void QuestManager::RefreshQuestInfo() const {
    const auto shared = ServiceLocator::Get<SharedGui>(false);
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    if (!shared || !views) return;
    const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
    const auto tutorials = TutorialManager::Instance();
    const auto tip = tutorials ? tutorials->tutorialView : nullptr;
    const bool hasClock = objective && objective->RemainingTime() > 0 && !objective->HideTimeLimit();
    const bool hasTip = m_CurrentQuest && IsLessonQuest(*m_CurrentQuest) && tip && tip->currentSettings &&
                        tip->BelongsToActiveView() && !hasClock;
    // The badge of his level says the same for as long as he puts it off.
    const bool isPutOff = m_CurrentQuest && m_CurrentQuest->QuestID() == specialQuestID;
    shared->questInfo.SetActive(
        (m_Settling || !m_Call.empty() || (objective && objective->IsActive() && !hasTip && !isPutOff)) &&
        views->ActiveView() && views->ActiveView()->IsGameplayView());
}

/// He is dead or under arrest.
static bool HasFallen(const GameplayDirector& director) {
    const auto hero = director.Player();
    const auto crimes = director.GetManager<CrimeManager>();
    return hero && (!hero->IsAlive() || (crimes && crimes->Busted()));
}

std::string QuestManager::Outcome() const {
    constexpr int FailedTextID = 70024;
    constexpr std::array HeldUpTextIDs{CompleteTextID, 70044, 70048, 70049}; // by distraction
    if (!m_Call.empty()) return m_Call;
    if (!m_Settling || !m_CurrentQuest) return {};
    const auto text = [](int id) { return LocalizationManager::GetLocalizedText(id); };
    if (m_CurrentQuest->IsFinished())
        return "<color=#7DDB6A>" + text(HeldUpTextIDs.at(size_t(m_HeldUpBy))) + "</color>";
    const auto objective = m_CurrentQuest->CurrentObjective();
    const int reason = objective ? objective->FailReasonTextID() : 0;
    return "<color=#FF6B5B>" + text(reason ? reason : FailedTextID) + "</color>";
}

/// Somebody is there whom he could get clear of; he may only burn.
static bool IsHunted(const GameplayDirector& director) {
    constexpr float Near = 40; // metres
    const auto crimes = director.GetManager<CrimeManager>();
    return (crimes && crimes->StarCount() > 0) || (director.Player() && IsOpponentNear(director.Player(), Near));
}

static bool IsWanted(const GameplayDirector& director) {
    const auto crimes = director.GetManager<CrimeManager>();
    return crimes && crimes->CriminalityValue() >= crimes->Threshold(0);
}

/// Nobody gets clear of the police by falling into their hands.
static void SeekAgain(const GameplayDirector& director) {
    constexpr int Text = 70047;
    constexpr float Beyond = 1.2f; // of where the star begins
    const auto crimes = director.GetManager<CrimeManager>();
    crimes->SetCrime(Beyond * crimes->Threshold(0));
    ServiceLocator::SendMessage(MessageID::GUI::ShowStaticText, crimes, LocalizationManager::GetLocalizedText(Text));
}

engine::Runlet QuestManager::Settle(bool isSuccess) {
    constexpr float Moment = 1.2f;  // seconds; between two leaps he is still on his way
    constexpr float SoonEnough = 6; // seconds, for whoever has lost: another try also ends the fight
    m_HeldUpBy = {};
    co_await engine::Seconds(QUEST_FINISHED_DELAY);
    const bool isLesson = m_CurrentQuest && IsLessonQuest(*m_CurrentQuest);
    double nextPeace = 0; // game time
    bool isCaught = false, isSoughtAgain = false;
    for (float calm = 0; isSuccess && calm < Moment && (isCaught || isSoughtAgain || !IsFarFromResult());
         calm = isCaught ? 0 : calm + engine::Time::Delta()) {
        if (HasFallen(*m_GameplayDirector)) {
            isCaught |= IsWanted(*m_GameplayDirector);
        } else if (isCaught && IsHeroInGame()) {
            isCaught = false;
            isSoughtAgain = true;
            SeekAgain(*m_GameplayDirector);
        }
        isSoughtAgain = isSoughtAgain && IsWanted(*m_GameplayDirector);
        const Distraction now = DistractionOf(*m_GameplayDirector);
        if (now != Distraction::None) {
            // He may have tried his powers on the whole beach. They are not what the lesson is about.
            if (isLesson && now == Distraction::Fight && engine::Time::Now() > nextPeace) {
                EndBrawl(m_GameplayDirector->Player());
                nextPeace = engine::Time::Now() + GiverScanInterval;
            }
            m_HeldUpBy = now == Distraction::Fight && !IsHunted(*m_GameplayDirector) ? Distraction::None : now;
            calm = 0;
        }
        co_await engine::NextFrame();
    }
    const auto hero = m_GameplayDirector->Player();
    for (float left = SoonEnough; !isSuccess && left > 0 && hero && IsOnHisWay(*hero); left -= engine::Time::Delta())
        co_await engine::NextFrame();
    while (!IsHeroInGame()) co_await engine::NextFrame(); // he may have died in the wreck, or in that fight
    m_Settling = {};
    if (!m_CurrentQuest) co_return;
    if (isSuccess)
        FinishCurrentQuest(IsFarFromResult());
    else
        FailCurrentQuest();
}

bool QuestManager::IsHeroInGame() const {
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    return !m_GameplayDirector->Player() || !views || !views->ActiveView() ||
           (!HasFallen(*m_GameplayDirector) && views->ActiveView()->IsGameplayView());
}

/// Lessons follow each other, so each has its screen.
bool QuestManager::IsFarFromResult() const { return false; }

std::string LastSpeakerOf(const QuestSettingsItem& quest, const Ref<IQuestProvider>& giver) {
    return quest.LastSpeakerID == 0 && giver ? giver->Name()
                                             : LocalizationManager::GetLocalizedText(quest.LastSpeakerID);
}

void QuestManager::CallIn() {
    constexpr float Moment = 3, Longest = 7, LettersPerSecond = 14; // seconds
    const auto& settings = *m_CurrentQuest->Settings;
    const std::string words = settings.LastWordsID ? LocalizationManager::GetLocalizedText(settings.LastWordsID) : "";
    m_Call = engine::Format("<color=#7DDB6A>{0}: {1}</color>", LocalizationManager::GetLocalizedText(CompleteTextID),
                            LocalizationManager::GetLocalizedText(settings.NameID));
    if (!words.empty())
        m_Call += engine::Format("\n<color=#f7b342>{0}:</color> {1}", LastSpeakerOf(settings, GetActiveQuestProvider()),
                                 words);
    m_EndOfCall.Cancel();
    m_EndOfCall = CallLater(std::min(Moment + float(words.size()) / LettersPerSecond, Longest), [this] {
        m_Call.clear();
        RefreshQuestInfo();
    });
}

void QuestManager::FinishCurrentQuest(bool isCalledIn) {
    ForgetQuest();
    if (!isCalledIn) RestPlaceInteractiveObject::GetHeroUp();
    const auto settings = m_CurrentQuest->Settings;
    if (isCalledIn) CallIn();
    if (settings->Type != QuestType::Repeatable && !GetIsQuestFinished(settings->ID())) {
        playerSave->FinishedQuests.Add(settings->ID());
        playerSave->FinishedQuests.Save();
    }
    const bool isFirstTime = settings->LastWordsID != 0 && !HasHeardLastWords(*settings);
    if (isFirstTime) {
        playerSave->HeardDialogues.Add(std::to_string(settings->LastWordsID));
        playerSave->HeardDialogues.Save();
    }
    // Paid with the record: quitting on the result screen would lose it.
    m_GameplayDirector->GetManager<RewardManager>()->AssignQuestReward(GetQuestReward());
    for (const auto& provider : questProviders)
        if (provider->IsBlockedByQuest() && !IsBlocked(*provider->Settings)) provider->SetIsBlockedByQuest(false);
    KeyloadAssetsManager::LoadAsync<engine::AudioClip>(completedSound, this, &CameraSounds::Play);
    if (const auto crime = m_GameplayDirector->GetManager<CrimeManager>()) crime->CloseCase(false);
    m_Experience = ExperienceManager::OfQuest(*settings, isFirstTime); // the result's screen opens with the message
    ServiceLocator::SendMessage(MessageID::Quest::Completed, this, settings);
    if (const auto player = m_GameplayDirector->Player(); player && isFirstTime)
        player->ExperienceManager()->AddCustomExperience(settings->FinishReward.Experience);
    ServiceLocator::SendMessage(MessageID::Quest::QuestDeactivated, this, settings->ID());
    if (!isCalledIn) return;
    FinishActiveQuest();
    RefreshQuestInfo();
}

/// By whoever has done it once.
bool QuestManager::HasHeardLastWords(const QuestSettingsItem& settings) const {
    return playerSave->HeardDialogues.Contains(std::to_string(settings.LastWordsID));
}

void QuestManager::FailCurrentQuest() {
    const auto quest = m_CurrentQuest;
    RestPlaceInteractiveObject::GetHeroUp();
    quest->CleanQuestData();
    quest->Deactivate(ObjectiveDeactiveType::Failed);
    ServiceLocator::SendMessage(MessageID::Quest::Failed, this);
    ServiceLocator::SendMessage(MessageID::Quest::QuestDeactivated, this, quest->QuestID());
    m_CurrentQuest = {};
    if (!IsLessonQuest(*quest)) m_LostQuest = quest; // a lesson begins again by itself
}

void QuestManager::FinishActiveQuest() {
    if (!m_CurrentQuest) return;
    m_CurrentQuest->Deactivate(ObjectiveDeactiveType::None);
    m_CurrentQuest = {};
}

int QuestManager::GetQuestReward() const {
    if (!m_CurrentQuest) return 0;
    const int amount = m_CurrentQuest->Settings->FinishReward.Amount;
    return amount + int(float(amount) * AgentExtensions::GetAttributeValuePercentual(m_GameplayDirector->Player(),
                                                                                     AttributeType::QuestReward));
}

void QuestManager::OnQuestNPCKilled(const Payload&, const Payload&) {
    if (const auto objective = m_CurrentQuest ? m_CurrentQuest->CurrentObjective() : nullptr;
        objective && objective->IsActive())
        objective->Fail(FailReason::PersonLost);
}

Ref<IQuestProvider> QuestManager::GetActiveQuestProvider() const {
    for (const auto& provider : questProviders)
        if (m_CurrentQuest && provider->Settings->HasQuest(m_CurrentQuest->QuestID())) return provider;
    return {};
}

Ref<ObjectiveBuy> QuestManager::FindCurrentObjectiveBuy() const {
    return m_CurrentQuest ? m_CurrentQuest->CurrentObjective().As<ObjectiveBuy>() : nullptr;
}

bool QuestManager::AsksForShots() const { return false; }

/// They go on fighting while he already collects what they dropped.
bool QuestManager::HasLivingGangsters() const {
    return m_CurrentQuest->Data().Enemies().Find(
        [](const EnemyData& one) { return one.Enemy && one.Enemy->IsAlive() && !one.Enemy.Is<CopEnemyAgent>(); });
}

std::optional<engine::Vector3> QuestManager::PlaceOfFight() const { return {}; }

bool QuestManager::IsLessonQuest(const Quest& quest) const {
    return TutorialServiceManager::IsTutorialQuest(m_GameplayDirector, quest.QuestID());
}

bool QuestManager::IsLesson() const { return false; }

bool QuestManager::UsesVehicle(const Ref<VehicleComponents>& vehicle) const {
    return m_CurrentQuest && m_CurrentQuest->Data().VehicleValues.ContainsVehicleComponents(vehicle);
}

std::string QuestManager::GetItemTicket() const {
    const auto objective = FindCurrentObjectiveBuy();
    return objective ? objective->ItemTicket() : std::string();
}

bool QuestManager::ValidateQuests() {
    bool areValid = true;
    for (const auto& quest : AllQuests()) areValid &= quest->Validate();
    return areValid;
}

void QuestManager::AutoFix() {
    for (const auto& quest : AllQuests()) quest->AutoFix();
}

}
