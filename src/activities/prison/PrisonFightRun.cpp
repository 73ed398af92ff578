// One fight, from the walk-in to its outcome.
#include "activities/loot/DoubledRewardManager.h"
#include "activities/prison/ArenaAtmosphere.h"
#include "activities/prison/CameraSwitchTrigger.h"
#include "activities/prison/PrisonFightManager.h"
#include "activities/prison/PrisonFightSaveEntity.h"
#include "activities/prison/PrisonFighterAgent.h"
#include "activities/prison/RingEntrance.h"
#include "activities/prison/screens/PrisonFightPopupManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/save/SaveEntities.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/ThirdPersonCamera.h"

namespace App {

using engine::Payload, engine::Ref;

// Carries a prepared fight through three stages: the walk-in, the fight and the outcome.
// StartFightEntrance spawns the fighters and SendNextNPC sends one side after the other; entrance
// callbacks advance the index it until StartFight, which SkipEntrance can reach early. While
// isFight is set, OnFrame polls for a beaten side, pays the winner at once and runs a short timer
// before ProcessFightOutcome cleans up and shows the result. CurrentFightSource must be set by a
// setup beforehand, and it returns to Unknow at the end, which marks the menu state again.
static void ClearFightHints() {
    if (const auto hints = ServiceLocator::Get<HintsBarManager>()) hints->ClearHints(TargetHintBar::Bottom, false);
}

// --- The walk-in

void PrisonFightManager::StartFightEntrance() {
    enteredFightersCount = it = 0;
    skippedEntrance = IsFighting = false;
    startMenuFightTimer.Stop(); // after a quick rematch it would put the menu fighters into this fight
    for (const Fighter& fighter : menuFighters) fighter->Agent->Despawn();
    StopNpcFightCamera();
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::IntroStarted, this);
    for (const auto& trigger : CameraSwitchTriggers) trigger->Sceneling()->SetActive(true);
    for (const Fighter& fighter : allFighters) {
        const bool isLeft = fighter->Stats.LeftSide;
        fighter->RagdollHelper->ResetStates();
        // Prepares the fighter again with the places and difficulty his setup stored, so a fight
        // can start from the same slots.
        fighter->Prepare(isLeft, fighter->InitSpawnPoint, fighter->TargetStandPosition,
                         fighter->Stats.FighterDifficulty);
        fighter->EnterRingController->SwitchToCameraFromPreviewMode();
        fighter->Health->ResetStates();
        fighter->Agent->Spawn(fighter->InitSpawnPoint->Position(), fighter->InitSpawnPoint->Rotation(), true);
        if (const auto enemy = fighter->Agent.As<EnemyAgent>())
            enemy->Blackboard()->SetValue(EnemyBlackboardKey::IgnoreDespawnDistance, true);
        // True for all but the last of a side: a right side of three gets true, true, false. The
        // arrival of that last fighter is what moves the walk-in on to the next side.
        fighter->SecondaryFighter = fighter != (isLeft ? leftSideFighters : rightSideFighters).Last();
        if (CurrentFightSource == FightSource::Bet && fighter->Particles) fighter->Particles->EnableParticles();
    }
    SendNextNPC(true);
}

// Sends the fighter at index it and, through recursion, his teammates behind him. With the player
// on the left and two opponents, the first call sends the player and stops at the change of side;
// the next sends both opponents and leaves it at 2. The result is false when nobody is left to
// send.
bool PrisonFightManager::SendNextNPC(bool useCameras) {
    const Fighter fighter = IteratedNPC();
    if (!fighter) return false;
    const bool isLeft = fighter->Stats.LeftSide;
    fighter->MoveToRing(false);
    // The two doors get opposite values, so the walker's door and the other one change together.
    LeftDoor->InteractWithDoor(isLeft);
    RightDoor->InteractWithDoor(!isLeft);
    if (useCameras) {
        const Cameras& cameras = isLeft ? LeftSideEntranceCameras : RightSideEntranceCameras;
        for (const auto& camera : cameras) camera->LookAtTarget = fighter->EnterRingController->NpcLookAtTarget;
        cameras[0]->Play();
        if (CurrentFightSource == FightSource::Bet)
            Announcer::Instance->PlayNPCEnteringRingClip();
        else if (isLeft)
            Announcer::Instance->PlayPlayerEnteringRingClip();
        else
            Announcer::Instance->PlayEnemyEnteringRingClip();
    }
    // Teammates set off at once, without cameras, so that the walk-in shot and the announcer's
    // clip are not started again for the same side.
    if (const Fighter next = NextIteratedNPC(); next && next->Stats.LeftSide == isLeft) {
        ++it;
        SendNextNPC(false);
    }
    return true;
}

void PrisonFightManager::SetRingCamera(const Cameras& cameras, float minFov, float distanceMultiplier) {
    cameras[RingCamera]->minFov = minFov;
    cameras[RingCamera]->dynamicZoomingDistanceMultiplier = distanceMultiplier;
}

void PrisonFightManager::Controlller_OnReachedDestination(const Entrance& sender) {
    // Teammates ahead of the last one do not touch the camera, and warps made by StartFight arrive
    // with isFight already set.
    if (isFight || sender->Fighter->SecondaryFighter) return;
    const bool isLeft = sender->Fighter->Stats.LeftSide;
    if (!isLeft) Announcer::Instance->PlayAreYouReady();
    SetRingCamera(isLeft ? LeftSideEntranceCameras : RightSideEntranceCameras, 30, 5);
}

void PrisonFightManager::Controlller_OnEntranceCompleted(const Entrance& sender) {
    if (isFight) return;
    // Counts teammates as well, so it has to stand before the return for secondary fighters.
    ++enteredFightersCount;
    if (sender->Fighter->SecondaryFighter || !IteratedNPC()) return;
    ServiceLocator::SendMessage(MessageID::GameEvents::StopAllCamerasAnimations, this);
    // The index stood on the last fighter of the side just sent, so one step reaches the first of
    // the other side, or the end of the list. At the end IteratedNPC() is empty, SendNextNPC
    // returns false and the fight starts.
    ++it;
    const bool useCameras = IteratedNPC() == leftSideFighters.First() || IteratedNPC() == rightSideFighters.First();
    if (!SendNextNPC(useCameras) || enteredFightersCount >= allFighters.Count()) StartFight();
    if (sender->Fighter == allFighters.Last()) Announcer::Instance->PlayFight();
}

void PrisonFightManager::SkipEntrance() {
    // The exchange comes last so that a call refused in the menu or during a fight does not use up
    // the skip.
    if (isFight || IsMenu() || std::exchange(skippedEntrance, true)) return;
    ServiceLocator::SendMessage(MessageID::GameEvents::StopAllCamerasAnimations, this);
    // Sends off those who were still waiting too; StartFight then warps the whole list to the
    // ring.
    for (const Fighter& fighter : allFighters) fighter->MoveToRing(false);
    // An index past the end leaves no fighter to iterate, so the walk-in cannot continue.
    enteredFightersCount = it = allFighters.Count();
    StartFight();
    reenableNavmeshAgentsTimer.Run(1.5f);
    Announcer::Instance->PlayFight();
}

// --- The fight

void PrisonFightManager::StartFight() {
    isFight = true; // first: the warps report finished entrances
    for (const Fighter& fighter : allFighters) {
        fighter->EnterRingController->WarpToDestionation();
        fighter->SetUpTags();
        // The player's agent is not a PrisonFighterAgent, so the cast leaves him out of this step.
        if (const auto npc = fighter->Agent.As<PrisonFighterAgent>()) {
            npc->SetReady(true);
            fighter->EnterRingController->ReenableNavmeshWalker();
        }
    }
    const bool isBet = CurrentFightSource == FightSource::Bet;
    // In a bet the player stays without control and the doors are not touched here.
    if (!isBet) {
        LeftDoor->InteractWithDoor(false);
        RightDoor->InteractWithDoor(false);
        playerFighter->SetControllable(true);
    }
    StartAggression();
    if (const auto camera = ServiceLocator::Get<ThirdPersonCamera>())
        camera->SetRotation(engine::Quaternion::Euler(9.2f, -260, 0));
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::EntranceDone, this);
    // For one second of unscaled time the pause question is refused, whatever the game's time
    // scale is.
    showFightDelay = engine::Time::UnscaledNow() + 1;
    for (const Cameras* side : {&LeftSideEntranceCameras, &RightSideEntranceCameras})
        SetRingCamera(*side, initMinFOV_ringCamera, initDistanceMultiplier_ringCamera);
    if (isBet) PlayNpcFightCamera(allFighters);
    TeleportTriggers->SetActive(true);
    ClearFightHints();
}

void PrisonFightManager::StartAggression() {
    for (int i = 0; i < std::max(leftSideFighters.Count(), rightSideFighters.Count()); ++i) {
        // The shorter side repeats its first fighter. With the player against a and b, the pairs
        // are player and a, then player and b, so both opponents target the player. A fighter who
        // is reused ends up with the last target he was given. Both sides need at least one
        // fighter, since index 0 is read without a count check.
        const Fighter &left = leftSideFighters[i < leftSideFighters.Count() ? i : 0],
                      &right = rightSideFighters[i < rightSideFighters.Count() ? i : 0];
        left->SetAggression(right);
        right->SetAggression(left);
    }
    IsFighting = true;
    ClearFightHints();
}

void PrisonFightManager::OnFrame(float deltaTime) {
    if (!IsInitialized()) return;
    // Handled before the fight's checks: EndFight clears isFight and stops this timer, so the same
    // frame does not examine a fight that is already over.
    if (m_DelayedFightEnd.Done()) ProcessFightOutcome(false);
    if (isFight) {
        CheckEndOfFight();
        ScanForDeadTargets(deltaTime);
    }
    // Stopped as soon as it is done, so the menu fighters are respawned once per run of the timer.
    if (startMenuFightTimer.Done()) {
        startMenuFightTimer.Stop();
        IsFighting = false;
        SpawnMenuFighters();
    }
    // Follows 1.5 seconds after a skipped entrance. Fighters lying as ragdolls keep their
    // navigation agent as it is, and the targets are then given out once more.
    if (reenableNavmeshAgentsTimer.Done()) {
        reenableNavmeshAgentsTimer.Stop();
        for (const Fighter& fighter : allFighters)
            if (fighter != playerFighter && !fighter->RagdollHelper->Ragdolled())
                fighter->NavmeshAgent->SetEnabled(true);
        StartAggression();
    }
}

Ref<BaseFighter> PrisonFightManager::FindNextTarget(bool targetLeftSide) const {
    const Fighter* found = (targetLeftSide ? leftSideFighters : rightSideFighters).Find([](const Fighter& fighter) {
        return !fighter->Health->Dead();
    });
    return found ? *found : nullptr;
}

void PrisonFightManager::CheckEndOfFight() {
    const auto isStanding = [](const Fighter& fighter) {
        return fighter->Sceneling()->IsActive() && !fighter->Health->Dead();
    };
    const bool isLeftIn = leftSideFighters.Find(isStanding), isRightIn = rightSideFighters.Find(isStanding);
    // The running timer marks the fight as decided. Without that test the reward would be paid
    // again on each frame of the two-second delay.
    if ((isLeftIn && isRightIn) || m_DelayedFightEnd.Running()) return;
    // If both sides are down at the same check, the right side is not standing and the left side
    // counts as the winner.
    wonLeftTeam = !isRightIn;
    if (wonLeftTeam)
        Announcer::Instance->PlayEndSuccessClip();
    else
        Announcer::Instance->PlayEndFailClip();
    m_DelayedFightEnd.Run(2);
    RewardWinner();
}

// Pays at once, so that quitting does not lose the reward.
void PrisonFightManager::RewardWinner() {
    const bool isBet = CurrentFightSource == FightSource::Bet;
    // A bet is won when the winning side is the one that was backed; otherwise the left side,
    // where the player stands, has to win.
    if (wonLeftTeam != (isBet ? BettedLeftTeam : true)) return;
    bool isPaid = true;
    if (CurrentFightSource == FightSource::Tournament) {
        // Only the final pays. With four rounds, a win at level 3 gives 3 + 1 = 4, so it is paid
        // and the saved progress becomes -1; a win at level 1 pays nothing and saves 2.
        // LeaderboardLevel itself does not change here.
        isPaid = LeaderboardLevel + 1 == TournamentLeaderboard.Count();
        saveEntities->prisonFightMinigameSaveEntity->tournamentProgress = isPaid ? -1 : LeaderboardLevel + 1;
    }
    // Comes after the progress was set, because CountWin saves the same entity and so stores both.
    // Bets do not count as wins.
    if (!isBet) CountWin();
    if (isPaid) doubledRewardManager->Pay();
}

void PrisonFightManager::ScanForDeadTargets(float deltaTime) {
    // Scans once a second; the timer begins at zero, so the first frame of the first fight scans
    // at once.
    if ((scanTimer -= deltaTime) > 0) return;
    scanTimer = 1;
    for (const Fighter& fighter : allFighters) {
        const auto npc = fighter->Agent.As<PrisonFighterAgent>();
        if (!npc || !npc->IsAlive()) continue;
        // A living opponent is kept. A fighter whose opponent is gone or dead gets the first
        // living one of the other side, and if there is none he keeps what he has.
        if (const auto opponent = npc->Opponent().As<Agent>(); opponent && opponent->IsAlive()) continue;
        if (const Fighter next = FindNextTarget(!fighter->Stats.LeftSide)) npc->SetOpponent(next->Agent);
    }
}

// --- The outcome

void PrisonFightManager::EndFight() {
    it = 0;
    isFight = false;
    // Stopping both timers matters when a fight is left early: otherwise they could still fire
    // after it is over.
    m_DelayedFightEnd.Stop();
    reenableNavmeshAgentsTimer.Stop();
    startMenuFightTimer.Run(2);
    for (const auto& trigger : CameraSwitchTriggers) trigger->Sceneling()->SetActive(false);
    PlayNpcFightCamera(menuFighters);
    for (const Fighter& fighter : allFighters) {
        fighter->ResetFighter();
        // Must precede DeactivateFighters, which switches off just those objects whose agent is no
        // longer spawned. The list itself stays filled until the next setup clears it.
        fighter->Agent->Despawn(); // also resets its ready flag
        if (fighter->Particles) fighter->Particles->DisableParticles();
    }
    DeactivateFighters(allFighters);
}

void PrisonFightManager::ProcessFightOutcome(bool forceLoose) {
    EndFight();
    // A fight left before its decision goes straight to the main menu, with neither the win nor
    // the loss handling.
    if (forceLoose) {
        OpenPanel(PanelType::PrisonFightMainMenu);
    } else if (CurrentFightSource == FightSource::Unknow) {
        engine::Raise("Unknown fight source!");
    } else if (CurrentFightSource == FightSource::Bet) {
        wonLeftTeam == BettedLeftTeam ? ShowWinMoneyPopup() : ShowLostPopup();
    } else if (!wonLeftTeam) {
        CurrentFightSource == FightSource::Tournament ? LoseTournamentFight() : ShowLostPopup();
    } else {
        // The short circuit keeps a quick fight away from the bracket. For a tournament the call
        // advances the winners and returns true after the final, which selects the money popup
        // instead of the one to continue.
        const bool isFinished = CurrentFightSource == FightSource::QuickFight || PropagateTournamentWinners(true);
        isFinished ? ShowWinMoneyPopup() : popupManager->ShowTournamentContinuePopup();
    }
    // Reset after the branches, since they and LoseTournamentFight's callers still read the
    // source.
    CurrentFightSource = FightSource::Unknow;
    TeleportTriggers->SetActive(false);
    for (const Fighter& fighter : allFighters) fighter->ResetFighter();
}

void PrisonFightManager::ShowWinMoneyPopup() {
    PurchaseSound->Play();
    popupManager->ShowWinMoneyPopup();
}

void PrisonFightManager::CountWin() {
    ++saveEntities->prisonFightMinigameSaveEntity->wins;
    saveEntities->prisonFightMinigameSaveEntity->Save();
    ServiceLocator::SendMessage(MessageID::PrisonFightClub::RefreshRank, this);
}

void PrisonFightManager::LoseTournamentFight() {
    // While continuing is on offer the bracket is left intact; otherwise the tournament is reset
    // before the loss is shown.
    if (CanContinueViaAd) return OpenPanel(PanelType::PrisonFightAdContinue);
    ResetTournament();
    ShowLostPopup();
}

void PrisonFightManager::OnPlayerRespawned(const Payload&, const Payload&) {
    // Once ProcessFightOutcome has reset the source, a later respawn no longer counts as a second
    // loss.
    if (CurrentFightSource == FightSource::Tournament) LoseTournamentFight();
}

void PrisonFightManager::BackToMenuCallback(const Payload&, const Payload&) {
    // Despawned first, so that ClearFighters finds the agents unspawned and switches their objects
    // off before it empties the lists.
    for (const Fighter& fighter : allFighters) fighter->Agent->Despawn();
    ClearFighters();
    CurrentFightSource = FightSource::Unknow;
}

void PrisonFightManager::ShowPauseFightMenu() {
    const auto views = ServiceLocator::Get<ViewsManager>();
    // Refused while a popup is open, while a view other than the game's is active, or too soon
    // after the start. Without a ViewsManager the view test is passed over.
    if (!popupManager || popupManager->ActivePopup() || (views && !views->CompareActiveViewType(PanelType::Game)) ||
        engine::Time::UnscaledNow() < showFightDelay)
        return;
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, pauseFightContext);
}

void PrisonFightManager::OnPauseFightResult(const Ref<YesNoViewContext>& answer) {
    // Another answer leaves the fight running as it was.
    if (answer->Result == DialogResult::Yes) LeaveCurrentFight();
}

void PrisonFightManager::LeaveCurrentFight() {
    // Works during the walk-in as well, because the source is set from the setup on; in the menu
    // it does nothing.
    if (!IsMenu()) ProcessFightOutcome(!m_DelayedFightEnd.Running()); // once it is decided, it counts
}

}
