// The club's life cycle, its pool of fighters, and the setup of quick fights and bets.
#include "activities/prison/PrisonFightManager.h"
#include "activities/loot/DoubledRewardManager.h"
#include "activities/panels/AnimatedPanels.h"
#include "activities/prison/ArenaAtmosphere.h"
#include "activities/prison/ArenaCameras.h"
#include "activities/prison/CameraSwitchTrigger.h"
#include "activities/prison/PrisonFightSaveEntity.h"
#include "activities/prison/PrisonFighterAgent.h"
#include "activities/prison/RingEntrance.h"
#include "activities/prison/screens/PrisonFightPopupManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/TextFile.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/MinigameSettings.h"
#include "foundation/sound/MusicPlayer.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/PlayerAgent.h"

// Builds the club's fighters and arranges them into two sides ready for a fight. At start it
// readies the two menu fighters and the player, then fills a pool of inactive computer fighters. A
// fight setup clears the previous fight, draws objects from the pool, prepares them for a slot and
// adds them to a side. FinishSetup then joins the sides into allFighters and sets
// CurrentFightSource, which the walk-in and the outcome read later. Clearing has to come first,
// because slots follow from the lengths of the side lists and pool entries are handed back there.
ENGINE_DESCRIBE(App::PrisonFightManager) {
    ENGINE_FIELD(LeftSideInitPositions);
    ENGINE_FIELD(RightSideInitPositions);
    ENGINE_FIELD(LeftSideTargetPositons);
    ENGINE_FIELD(RightSideTargetPositons);
    ENGINE_FIELD(CameraSwitchTriggers);
    ENGINE_FIELD(LeftSideEntranceCameras);
    ENGINE_FIELD(RightSideEntranceCameras);
    ENGINE_FIELD(LeftDoor);
    ENGINE_FIELD(RightDoor);
    ENGINE_FIELD(MenuFighterA);
    ENGINE_FIELD(MenuFighterB);
    ENGINE_FIELD(MenuCameraAnimation);
    ENGINE_FIELD(Centroid);
    ENGINE_FIELD(NoMoneySound);
    ENGINE_FIELD(PurchaseSound);
    ENGINE_FIELD(FightersSettingsID);
    ENGINE_FIELD(TeleportTriggers);
    ENGINE_FIELD(m_DoubleRewardAdInGameID);
    type.Operation("ShowPauseFightMenu", &PrisonFightManager::ShowPauseFightMenu);
    type.Operation("LeaveCurrentFight", &PrisonFightManager::LeaveCurrentFight);
    type.Operation("ShowLostPopup", &PrisonFightManager::ShowLostPopup);
    type.Operation("StopNpcFightCamera", &PrisonFightManager::StopNpcFightCamera);
}

namespace App {

using engine::Random, engine::Ref;

void PrisonFightManager::OnInitialize() {
    constexpr int LeaveQuestionTextID = 11302;
    fightSettings = SettingsManager::PrisonFightSettings();
    saveEntities = m_GameplayDirector->Saves();
    saveEntities->prisonFightMinigameSaveEntity->LoadPrisonData(*saveEntities);
    doubledRewardManager = m_GameplayDirector->GetManager<DoubledRewardManager>();
    popupManager = engine::Scenes::Find<PrisonFightPopupManager>(true);
    if (const auto music = engine::Scenes::Find<MusicPlayer>()) music->Stop();
    LoadRandomNames();
    ServiceLocator::SubscribeMessage(MessageID::PrisonFightClub::BackToMenu, this,
                                     &PrisonFightManager::BackToMenuCallback);
    ServiceLocator::SubscribeMessage(MessageID::Player::Respawned, this, &PrisonFightManager::OnPlayerRespawned);
    // The left ring camera's authored zoom values serve both sides. A fighter's arrival overrides
    // them on the ring camera of his side, and StartFight writes these two back to both cameras.
    initMinFOV_ringCamera = LeftSideEntranceCameras[RingCamera]->minFov;
    initDistanceMultiplier_ringCamera = LeftSideEntranceCameras[RingCamera]->dynamicZoomingDistanceMultiplier;
    // One context is reused for the pause question; the answer comes back through
    // OnPauseFightResult.
    pauseFightContext = std::make_shared<YesNoViewContext>();
    pauseFightContext->SetMessage(LeaveQuestionTextID);
    pauseFightContext->OnViewResult.Add(this, &PrisonFightManager::OnPauseFightResult);
}

// PlayerFighter() is called here while both side lists are still empty, so the player is prepared
// for slot 0 on the left and keeps it for quick fights. StartFight later uses playerFighter
// directly and relies on this call having created it.
void PrisonFightManager::OnRun() {
    // Exactly two entries go into menuFighters, in the order A, B; SpawnMenuFighters depends on
    // that count and order.
    for (const auto& agent : {MenuFighterA, MenuFighterB}) {
        agent->Component::Sceneling()->SetParent({}); // agents are root objects
        agent->SetActive(true);
        menuFighters.Add(agent->Component::Sceneling()->FindOrAdd<NPCFighter>());
        agent->Component::Sceneling()->FindOrAdd<RagdollEventsAnnouncer>();
        InitializeEnemyFighter(agent);
    }
    PlayNpcFightCamera(menuFighters);
    SpawnMenuFighters();
    PlayerFighter()->EnterRingController->SwitchToCameraPreviewMode();
    CreateNPCPool();
    LoadPrisonFightMinigame();
    LoadTournamentDefinitions();
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::UnsubscribeRespawn, this);
}

void PrisonFightManager::OnDeinitialize() {
    // std::exchange empties the member before the loop starts, so the list no longer offers agents
    // that are being torn down. Pool objects were instantiated by this manager and are destroyed
    // with it, while the menu fighters are scene objects and are just deinitialized.
    for (const PooledFighter& pooled : std::exchange(fightersPool, {})) {
        if (!pooled.agent) continue;
        pooled.agent->Deinitialize();
        pooled.agent->Component::Sceneling()->Destroy();
    }
    for (const Fighter& fighter : std::exchange(menuFighters, {}))
        if (fighter) fighter->Agent->Deinitialize();
    ServiceLocator::UnsubscribeMessage(MessageID::PrisonFightClub::BackToMenu, this,
                                       &PrisonFightManager::BackToMenuCallback);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::Respawned, this, &PrisonFightManager::OnPlayerRespawned);
}

void PrisonFightManager::OpenPanel(PanelType type) {
    engine::Scenes::Find<BasePanelManager>(true)->OpenPanel(type, true);
}

void PrisonFightManager::ShowLostPopup() { popupManager->ShowLostPopup(); }

// --- Behind the menus

void PrisonFightManager::SpawnMenuFighters() {
    // Runs at start and again two seconds after a fight ends, hence the Despawn before the Spawn.
    // Fighters reappear wherever they stand, with that same place as their destination.
    for (int i = 0; i < menuFighters.Count(); ++i) {
        const Fighter& fighter = menuFighters[i];
        const auto agent = fighter->Agent.Cast<PrisonFighterAgent>();
        agent->Despawn();
        agent->Spawn(fighter->Position(), fighter->Sceneling()->Rotation(), true);
        agent->Blackboard()->SetValue(EnemyBlackboardKey::IgnoreDespawnDistance, true);
        agent->SetDestination(fighter->Position());
        agent->SetReady(true);
        // Index 0 becomes the left side, and 1 - i names the other one: 0 targets 1 and 1 targets
        // 0. This holds for a list of exactly two.
        fighter->Stats.LeftSide = i == 0;
        fighter->SetAggression(menuFighters[1 - i]);
    }
}

// Serves the menu pair and, in a bet, all fighters of the fight. The entrance cameras of both
// sides are stopped before the shared camera starts.
void PrisonFightManager::PlayNpcFightCamera(const Fighters& fighters) {
    for (const Cameras* side : {&LeftSideEntranceCameras, &RightSideEntranceCameras})
        for (const auto& camera : *side) camera->Stop();
    Centroid->fighters = fighters;
    MenuCameraAnimation->Play();
}

void PrisonFightManager::StopNpcFightCamera() { MenuCameraAnimation->Stop(); }

// --- Fighters

void PrisonFightManager::InitializeEnemyFighter(const Ref<EnemyAgent>& agent) {
    agent->Initialize(m_GameplayDirector, SettingsManager::EnemySettings()->Find(FightersSettingsID), {});
}

void PrisonFightManager::LoadRandomNames() {
    constexpr const char* Path = "Texts/RandomNames";
    // Without the file the list stays empty, and GetRandomName falls back to its fixed name.
    if (!engine::Assets::Exists(Path)) return;
    const auto file = engine::Assets::Load<engine::TextFile>(Path);
    const std::string_view text = file->Text();
    for (size_t start = 0, end = 0; start < text.size(); start = end + 1) {
        // The min turns "not found" into the text's end; otherwise end + 1 would wrap to 0 and the
        // loop would start over. For "Al\r\nBo" the steps are 0 to 2, which adds "Al", then 3 to
        // 3, the empty piece between the two line-break characters, which is dropped, and 4 to 6,
        // which adds "Bo".
        end = std::min(text.find_first_of("\r\n", start), text.size());
        if (end > start) randomNames.Add(std::string(text.substr(start, end - start)));
    }
}

// Makes up to five draws and takes the first index not used before, recording it so that a later
// fighter does not get the same name. Five hits on used names in a row yield "Fighter", even if
// unused names remain.
std::string PrisonFightManager::GetRandomName() {
    for (int draw = 0; draw < 5 && !randomNames.IsEmpty(); ++draw) {
        const int index = Random::Range(0, randomNames.Count());
        if (usedNamesIds.Contains(index)) continue;
        usedNamesIds.Add(index);
        return randomNames[index];
    }
    return "Fighter";
}

void PrisonFightManager::CreateNPCPool() {
    const auto& templates = fightSettings->EnemiesBlueprintRefs();
    for (int i = 0; i < MAX_NPCS_POOL_COUNT; ++i) {
        // Blueprints are drawn with repetition, so the mix of looks in the pool differs from run
        // to run.
        const auto object = templates[Random::Range(0, templates.Count())].Load()->Instantiate();
        object->SetName("Enemy " + std::to_string(i));
        object->SetPosition({300, 300, 300});
        fightersPool.Add({object->FindComponent<EnemyAgent>()});
        InitializeEnemyFighter(fightersPool.Last().agent);
        // Switched off after initialization; PrepareFighter switches an object on for as long as
        // it works on it, and off again.
        object->SetActive(false);
    }
}

Ref<engine::Sceneling> PrisonFightManager::GrabNpcFromPool() {
    // The exchange marks an entry as taken and tells whether it was so before. Entries already
    // taken stay as they are, and the first free one is claimed and returned in the same step.
    // Once the whole pool is taken the result is empty, which callers must check.
    for (PooledFighter& pooled : fightersPool)
        if (!std::exchange(pooled.isTaken, true)) return pooled.agent->Component::Sceneling();
    return {};
}

void PrisonFightManager::DeactivateFighters(const Fighters& fighters) {
    // Agents should be despawned before this call, since an object whose agent is still spawned
    // stays switched on. The player matches no pool entry, so nothing is freed for him, but he is
    // moved away like the others. Bracket fighters are parked too while their entry remains taken.
    for (const Fighter& fighter : fighters) {
        // The bracket keeps its fighters: another fight would give them a new name and side.
        for (PooledFighter& pooled : fightersPool)
            if (pooled.agent == fighter->Agent && !IsInBracket(fighter)) pooled.isTaken = false;
        fighter->Sceneling()->SetPosition({float(Random::Range(-1000, 1000)),
                                           EnterRingAnimationController::ParkingHeight,
                                           float(Random::Range(-1000, 1000))});
        if (!fighter->Agent->IsSpawned()) fighter->Sceneling()->SetActive(false); // a preview has switched it on
    }
}

Ref<BaseFighter> PrisonFightManager::PrepareFighter(const Ref<engine::Sceneling>& object, bool leftSide, bool isPlayer,
                                                    FightDifficulty difficulty) {
    if (!isPlayer) object->SetActive(true);
    Fighter fighter = object->FindComponent<BaseFighter>();
    // The components and the two entrance handlers are added the first time an object is used. A
    // pool object that comes back for another fight skips this block, so its handlers are not
    // subscribed twice.
    if (!fighter) {
        fighter = isPlayer ? Fighter(object->AddComponent<App::PlayerFighter>())
                           : Fighter(object->AddComponent<NPCFighter>());
        object->AddComponent<RagdollEventsAnnouncer>();
        const auto entrance = fighter->EnterRingController = object->AddComponent<EnterRingAnimationController>();
        entrance->OnReachedDestination.Add(this, &PrisonFightManager::Controlller_OnReachedDestination);
        entrance->OnEntranceCompleted.Add(this, &PrisonFightManager::Controlller_OnEntranceCompleted);
    }
    // The slot is the number of fighters already on that side: with two present, the newcomer gets
    // index 2. Callers must therefore add the returned fighter to the side list before preparing
    // the next one, or both would share the same positions. The authored position lists must be at
    // least as long as the largest team.
    const int slot = (leftSide ? leftSideFighters : rightSideFighters).Count();
    fighter->Prepare(leftSide, (leftSide ? LeftSideInitPositions : RightSideInitPositions)[slot],
                     (leftSide ? LeftSideTargetPositons : RightSideTargetPositons)[slot], difficulty);
    if (!isPlayer) object->SetActive(false);
    return fighter;
}

// Creates the fighter on first use and returns the same one afterwards.
const Ref<PlayerFighter>& PrisonFightManager::PlayerFighter() {
    if (!playerFighter) CreatePlayerFighter();
    return playerFighter;
}

void PrisonFightManager::CreatePlayerFighter() {
    const auto object = m_GameplayDirector->Player()->Component::Sceneling();
    playerFighter = PrepareFighter(object, true, true, FightDifficulty::Hard).As<App::PlayerFighter>();
    if (const auto obstacle = object->FindComponent<engine::NavObstacle>()) obstacle->SetCarving(false);
}

Ref<BaseFighter> PrisonFightManager::CreateRandomNPCFighter(bool leftSide, FightDifficulty difficulty) {
    const auto object = GrabNpcFromPool();
    // An exhausted pool gives no fighter, and no name is drawn for it.
    if (!object) return {};
    const Fighter fighter = PrepareFighter(object, leftSide, false, difficulty);
    fighter->Stats.Name = GetRandomName();
    fighter->Particles = object->FindComponent<FighterParticles>();
    return fighter;
}

void PrisonFightManager::GetRandomNPCFightersList(FightDifficulty difficulty, bool leftSide) {
    // A difficulty other than the first three falls through to the Pro teams.
    const auto& teams = difficulty == FightDifficulty::Easy       ? fightSettings->EasyDifficultyFights()
                        : difficulty == FightDifficulty::Moderate ? fightSettings->ModerateDifficultyFights()
                        : difficulty == FightDifficulty::Hard     ? fightSettings->HardDifficultyFights()
                                                                  : fightSettings->ProDifficultyFights();
    // One team is drawn at random, and its members carry their own difficulties, which may differ
    // from the one asked for. Adding a fighter right after his creation moves the next one to the
    // following slot. If the pool runs out, the remaining members are left out and the team is
    // smaller.
    for (const FightDifficulty member : teams[Random::Range(0, teams.Count())].fightedEnemies)
        if (const Fighter fighter = CreateRandomNPCFighter(leftSide, member))
            (leftSide ? leftSideFighters : rightSideFighters).Add(fighter);
}

// --- Setting fights up

void PrisonFightManager::ClearFighters() {
    // Goes by allFighters, so it must run before the lists are emptied. A fighter who was put on a
    // side but not merged by FinishSetup would keep his pool entry.
    DeactivateFighters(allFighters);
    for (Fighters* list : {&allFighters, &leftSideFighters, &rightSideFighters}) list->Clear();
}

void PrisonFightManager::RefreshFightersSides() {
    for (const Fighter& fighter : allFighters) fighter->Stats.LeftSide = leftSideFighters.Contains(fighter);
}

void PrisonFightManager::FinishSetup(FightSource source, int winTextId) {
    // Left side first, then right: the walk-in sends neighbours of the same side together and
    // relies on this order.
    allFighters = leftSideFighters;
    for (const Fighter& fighter : rightSideFighters) allFighters.AddUnique(fighter);
    RefreshFightersSides();
    doubledRewardManager->SetMessage(LocalizationManager::GetLocalizedText(winTextId));
    // From here on IsMenu() is false, which lets SkipEntrance and LeaveCurrentFight act.
    CurrentFightSource = source;
}

// The player stands alone on the left. If the drawn team has two members, they take slots 0 and 1
// on the right, and allFighters becomes player, first, second.
void PrisonFightManager::QuickFight(FightDifficulty difficulty, int money, int exp) {
    ClearFighters();
    leftSideFighters.Add(PlayerFighter());
    GetRandomNPCFightersList(difficulty, false);
    SetupReward(money, exp);
    FinishSetup(FightSource::QuickFight, winQuickFightTextId);
}

void PrisonFightManager::QuickFightEasy() {
    QuickFight(FightDifficulty::Easy, fightSettings->QuickFight_EasyWinMoney, fightSettings->QuickFight_EasyWinExp);
}

void PrisonFightManager::QuickFightModerate() {
    QuickFight(FightDifficulty::Moderate, fightSettings->QuickFight_ModerateWinMoney,
               fightSettings->QuickFight_ModerateWinExp);
}

void PrisonFightManager::QuickFightHard() {
    QuickFight(FightDifficulty::Hard, fightSettings->QuickFight_HardWinMoney, fightSettings->QuickFight_HardWinExp);
}

void PrisonFightManager::BetFight() {
    ClearFighters();
    // The cast needs the difficulty values to run from 0 to DifficultyCount - 1.
    const auto difficulty = FightDifficulty(Random::Range(0, FighterStats::DifficultyCount));
    // Both sides share the difficulty but draw their teams separately, so their sizes can differ.
    // Unlike QuickFight, this setup does not call SetupReward itself.
    GetRandomNPCFightersList(difficulty, true);
    GetRandomNPCFightersList(difficulty, false);
    FinishSetup(FightSource::Bet, winBetFightTextId);
}

bool PrisonFightManager::TryPayFee(int price, bool isTournament) {
    // A tournament is charged once: with the fee paid, or from round index 1 on, the call succeeds
    // without a purchase or a sound. Other fees are charged on each call.
    if (isTournament && (LeaderboardLevel >= 1 || isTournamentFeePaid)) return true;
    if (!CurrencyManager::TryBuy(saveEntities->playerSave, price, CurrencyType::GameMoney,
                                 isTournament ? "Prison.Fee" : "")) {
        NoMoneySound->Play();
        ServiceLocator::SendMessage(MessageID::Shop::InsufficientFunds, this);
        return false;
    }
    PurchaseSound->Play();
    if (isTournament) {
        // Moving from -1 to 0 is what makes EnteredTournament() true. A failed purchase returns
        // earlier and leaves both the level and the paid flag untouched.
        LeaderboardLevel = 0;
        isTournamentFeePaid = true;
    }
    return true;
}

// Sets the amounts without paying them; RewardWinner pays once the winner is known.
void PrisonFightManager::SetupReward(int money, int exp) {
    doubledRewardManager->SetRewards(money, exp, m_DoubleRewardAdInGameID);
}

}
