#pragma once
#include "activities/prison/Fighters.h"
#include "engine/core/List.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioSource;
}

namespace App {

enum class PanelType : int32_t;
class CameraAnimationBase;
class CameraSwitchTrigger;
class CentroidBetweenFighters;
class DoubledRewardManager;
class EnemyAgent;
class PrisonFightPopupManager;
class PrisonFightSettings;
class SaveEntities;
class SlidingDoor;
struct YesNoViewContext;

enum class FightSource : int32_t { Unknow, QuickFight, Tournament, Bet };
enum class LeaderBoardState : int32_t { NotFoughtYet, Highlighted, WonFighterA, WonFighterB, Unknown };

/// One pairing of the tournament.
struct LeaderBoardItemDefinition {
    engine::Ref<BaseFighter> FighterA, FighterB; ///< empty until the round before is decided
    LeaderBoardState State = LeaderBoardState::Unknown;
};

/// Runs the prison's fight club: sets up quick fights, bets and the tournament, walks the fighters in, and decides what
/// follows a fight. The parts stand in PrisonFightManager.cpp, PrisonFightRun.cpp and PrisonFightTournament.cpp.
class PrisonFightManager final : public GameplayManager {
    ENGINE_TYPE(PrisonFightManager)
public:
    using Fighter = engine::Ref<BaseFighter>;
    using Fighters = engine::List<Fighter>;
    static constexpr int MAX_NPCS_POOL_COUNT = 25;
    static constexpr int TournamentRounds = 4;

    // Setting a fight up
    /// Says so when it is too dear.
    bool TryPayFee(int price, bool isTournament);
    void SetupReward(int money, int exp);
    void QuickFightEasy();
    void QuickFightModerate();
    void QuickFightHard();
    void BetFight();
    void TournamentFight();

    // Running it
    void StartFightEntrance();
    void SkipEntrance();
    /// The first fighter of that side who is not dead; may be nobody.
    Fighter FindNextTarget(bool targetLeftSide) const;
    void SetAggresionImmediately(const Fighter& aggressor, const Fighter& target) { aggressor->SetAggression(target); }
    void ShowPauseFightMenu();
    void LeaveCurrentFight();
    void ShowLostPopup();
    void PlayNpcFightCamera(const Fighters& fighters);
    void StopNpcFightCamera();

    // The tournament
    void LoadTournamentDefinitions();
    /// Decides the current round with the player as winner; true when that was the final.
    bool PropagateTournamentWinners(bool addLevel);
    void ResetTournament();

    bool EnteredTournament() const { return LeaderboardLevel != -1; }
    bool IsMenu() const { return CurrentFightSource == FightSource::Unknow; }
    const engine::Ref<App::PlayerFighter>& PlayerFighter();
    const Fighters& LeftSideFighters() const { return leftSideFighters; }
    const Fighters& RightSideFighters() const { return rightSideFighters; }
    Fighter IteratedNPC() const { return FighterAt(it); }
    Fighter NextIteratedNPC() const { return FighterAt(it + 1); }

    FightSource CurrentFightSource = FightSource::Unknow;
    bool IsFighting = false; ///< from the first blow until the menu fighters spar again
    engine::List<engine::List<LeaderBoardItemDefinition>> TournamentLeaderboard; ///< by round: 8, 4, 2 and 1 pairings
    int LeaderboardLevel = -1;    ///< the round of the player's next fight; -1 outside a tournament
    bool CanContinueViaAd = true; ///< once in a tournament
    bool BettedLeftTeam = false;

private:
    using Cameras = engine::List<engine::Ref<CameraAnimationBase>>;
    using Entrance = engine::Ref<EnterRingAnimationController>;
    struct PooledFighter {
        engine::Ref<EnemyAgent> agent;
        bool isTaken = false;
    };
    static constexpr int RingCamera = 1; ///< index in the entrance cameras of a side

    void OnInitialize() override;
    void OnRun() override;
    void OnDeinitialize() override;
    void OnFrame(float deltaTime) override;

    void InitializeEnemyFighter(const engine::Ref<EnemyAgent>& agent);
    void SpawnMenuFighters();
    void LoadRandomNames();
    std::string GetRandomName();
    void CreateNPCPool();
    engine::Ref<engine::Sceneling> GrabNpcFromPool();
    void DeactivateFighters(const Fighters& fighters);
    Fighter PrepareFighter(const engine::Ref<engine::Sceneling>& object, bool leftSide, bool isPlayer,
                           FightDifficulty difficulty);
    void CreatePlayerFighter();
    Fighter CreateRandomNPCFighter(bool leftSide, FightDifficulty difficulty);
    void GetRandomNPCFightersList(FightDifficulty difficulty, bool leftSide);
    void ClearFighters();
    void RefreshFightersSides();
    void QuickFight(FightDifficulty difficulty, int money, int exp);
    void FinishSetup(FightSource source, int winTextId);
    void OpenPanel(PanelType type);
    void LoadPrisonFightMinigame();
    void SavePrisonFightMinigame();
    bool IsInBracket(const Fighter& fighter) const;

    Fighter FighterAt(int index) const { return index < allFighters.Count() ? allFighters[index] : nullptr; }
    bool SendNextNPC(bool useCameras);
    void Controlller_OnReachedDestination(const Entrance& sender);
    void Controlller_OnEntranceCompleted(const Entrance& sender);
    void SetRingCamera(const Cameras& cameras, float minFov, float distanceMultiplier);
    void StartFight();
    void StartAggression();
    void CheckEndOfFight();
    void RewardWinner();
    void ScanForDeadTargets(float deltaTime);
    void EndFight();
    void ProcessFightOutcome(bool forceLoose);
    void ShowWinMoneyPopup();
    void CountWin();
    void LoseTournamentFight();
    void BackToMenuCallback(const engine::Payload&, const engine::Payload&);
    void OnPlayerRespawned(const engine::Payload&, const engine::Payload&);
    void OnPauseFightResult(const engine::Ref<YesNoViewContext>& answer);

    // Authored. Positions go by a fighter's slot on his side.
    engine::List<engine::Ref<engine::Sceneling>> LeftSideInitPositions, RightSideInitPositions;
    engine::List<engine::Ref<EntranceTargetPoint>> LeftSideTargetPositons, RightSideTargetPositons;
    engine::List<engine::Ref<CameraSwitchTrigger>> CameraSwitchTriggers;
    Cameras LeftSideEntranceCameras, RightSideEntranceCameras; ///< the walk-in camera, then the ring camera
    engine::Ref<SlidingDoor> LeftDoor, RightDoor;
    engine::Ref<EnemyAgent> MenuFighterA, MenuFighterB;
    engine::Ref<CameraAnimationBase> MenuCameraAnimation;
    engine::Ref<CentroidBetweenFighters> Centroid;
    engine::Ref<engine::AudioSource> NoMoneySound, PurchaseSound;
    std::string FightersSettingsID;
    engine::Ref<engine::Sceneling> TeleportTriggers; ///< active only while a fight runs
    std::string m_DoubleRewardAdInGameID;
    int winQuickFightTextId = 19230, winTournamentFightTextId = 19229, winBetFightTextId = 19231;

    engine::Ref<PrisonFightSettings> fightSettings;
    engine::Ref<SaveEntities> saveEntities;
    engine::Ref<DoubledRewardManager> doubledRewardManager;
    engine::Ref<PrisonFightPopupManager> popupManager;
    std::shared_ptr<YesNoViewContext> pauseFightContext;
    engine::List<PooledFighter> fightersPool;
    engine::Ref<App::PlayerFighter> playerFighter;
    Fighters menuFighters, leftSideFighters, rightSideFighters;
    Fighters allFighters; ///< the left side, then the right
    engine::List<std::string> randomNames;
    engine::List<int> usedNamesIds;
    DurationTimer startMenuFightTimer, reenableNavmeshAgentsTimer;
    DurationTimer m_DelayedFightEnd; ///< runs from the last knockout to the outcome
    int it = 0;                      ///< index in `allFighters` of the one who walks in
    int enteredFightersCount = 0;
    float initMinFOV_ringCamera = 0, initDistanceMultiplier_ringCamera = 0;
    float scanTimer = 0;       ///< seconds until the next target scan
    double showFightDelay = 0; ///< real time before which the pause question is refused
    bool wonLeftTeam = false, skippedEntrance = false, isFight = false, isTournamentFeePaid = false;
};

}
