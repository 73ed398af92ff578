// The tournament's bracket. Only the player's round is saved; the rest is drawn again on every visit.
#include "activities/prison/PrisonFightManager.h"
#include "activities/prison/PrisonFightSaveEntity.h"
#include "engine/math/Random.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/MinigameSettings.h"
#include "world/characters/Agent.h"

namespace App {

using engine::Random;

// The saved number later serves as an index into the bracket, so it is forced into range: with
// three rounds a saved 7 becomes 2. The lower bound keeps -1, which stands for no tournament.
void PrisonFightManager::LoadPrisonFightMinigame() {
    LeaderboardLevel =
        std::clamp(saveEntities->prisonFightMinigameSaveEntity->tournamentProgress, -1, TournamentRounds - 1);
}

void PrisonFightManager::SavePrisonFightMinigame() {
    saveEntities->prisonFightMinigameSaveEntity->tournamentProgress = LeaderboardLevel;
    saveEntities->prisonFightMinigameSaveEntity->Save();
}

// The first round is enough to search, because fighters reach later rounds only by being moved up
// from it.
bool PrisonFightManager::IsInBracket(const Fighter& fighter) const {
    return !TournamentLeaderboard.IsEmpty() && TournamentLeaderboard[0].Find([&](const auto& pairing) {
        return pairing.FighterA == fighter || pairing.FighterB == fighter;
    });
}

// Builds the bracket once; later calls return at once and keep the fighters already drawn. Each
// round has half the pairings of the one before, down to a single final: with three rounds 4, 2
// and 1.
void PrisonFightManager::LoadTournamentDefinitions() {
    if (!TournamentLeaderboard.IsEmpty()) return;
    for (int pairings = 1 << (TournamentRounds - 1); pairings > 0; pairings /= 2) {
        TournamentLeaderboard.Add({});
        for (int i = 0; i < pairings; ++i) TournamentLeaderboard.Last().Add({});
    }
    auto& firstRound = TournamentLeaderboard[0];
    // The player stands as FighterA in pairing 0. Winners move to pairing i / 2, so he stays in
    // pairing 0 in every round, and TournamentFight relies on that.
    firstRound[0] = {PlayerFighter(), CreateRandomNPCFighter(false, FightDifficulty::Moderate),
                     LeaderBoardState::Highlighted};
    for (int i = 1; i < firstRound.Count(); ++i)
        firstRound[i] = {CreateRandomNPCFighter(false, FightDifficulty::Easy),
                         CreateRandomNPCFighter(false, FightDifficulty::Easy), LeaderBoardState::NotFoughtYet};
    CanContinueViaAd = true;
    SavePrisonFightMinigame();

    // Plays the rounds before the saved one again to fill the bracket up to it.
    // PropagateTournamentWinners reads LeaderboardLevel, so the member itself is the loop counter
    // and gets its value back afterwards. Passing false keeps the call from advancing or saving it
    // as well. A saved 2 replays rounds 0 and 1; 0 or -1 replays none.
    const int savedLevel = LeaderboardLevel;
    for (LeaderboardLevel = 0; LeaderboardLevel < savedLevel; ++LeaderboardLevel) PropagateTournamentWinners(false);
    LeaderboardLevel = savedLevel;
}

// Closes the current round as won by the player, without checking that he won, and moves the
// winners up. Returns true if that round was the final, in which case the whole tournament has
// been reset instead. The level must not be -1 here, as it picks the round.
bool PrisonFightManager::PropagateTournamentWinners(bool addLevel) {
    if (LeaderboardLevel + 1 == TournamentLeaderboard.Count()) {
        ResetTournament();
        return true;
    }
    auto& round = TournamentLeaderboard[LeaderboardLevel];
    for (int i = 0; i < round.Count(); ++i) {
        // Two neighbouring pairings feed one in the next round: 2 and 3 both lead to 1. The first
        // winner to arrive takes FighterA, the second FighterB.
        LeaderBoardItemDefinition &pairing = round[i], &next = TournamentLeaderboard[LeaderboardLevel + 1][i / 2];
        if (pairing.FighterA == playerFighter) {
            pairing.State = LeaderBoardState::WonFighterA;
            next.FighterA = playerFighter;
        } else if (!next.FighterA || !next.FighterB) {
            // Fights between computer fighters are settled by an even draw; their stats play no
            // part.
            const bool winsA = Random::Value() > 0.5f;
            pairing.State = winsA ? LeaderBoardState::WonFighterA : LeaderBoardState::WonFighterB;
            (next.FighterA ? next.FighterB : next.FighterA) = winsA ? pairing.FighterA : pairing.FighterB;
        }
        next.State = next.FighterA == playerFighter ? LeaderBoardState::Highlighted : LeaderBoardState::NotFoughtYet;
    }
    if (addLevel) {
        ++LeaderboardLevel;
        SavePrisonFightMinigame();
    }
    return false;
}

// Ends the tournament but keeps the fighters of the first round, who get new names and stand ready
// for the next one. Later rounds are emptied, since PropagateTournamentWinners fills only free
// places.
void PrisonFightManager::ResetTournament() {
    LeaderboardLevel = -1;
    for (int round = 1; round < TournamentLeaderboard.Count(); ++round)
        for (auto& pairing : TournamentLeaderboard[round]) pairing = {};
    for (auto& pairing : TournamentLeaderboard[0]) {
        const bool isPlayers = pairing.FighterA == playerFighter;
        // FighterA in the player's pairing is the player himself, so his name stays.
        if (!isPlayers) pairing.FighterA->Stats.Name = GetRandomName();
        pairing.FighterB->Stats.Name =
            randomNames.IsEmpty() ? "Fighter" : randomNames[Random::Range(0, randomNames.Count())];
        pairing.State = isPlayers ? LeaderBoardState::Highlighted : LeaderBoardState::NotFoughtYet;
    }
    PlayNpcFightCamera(menuFighters);
    for (const Fighter& fighter : allFighters) {
        fighter->ResetFighter();
        fighter->Agent->Despawn();
    }
    usedNamesIds.Clear();
    CanContinueViaAd = true;
    SavePrisonFightMinigame();
    isTournamentFeePaid = false;
}

void PrisonFightManager::TournamentFight() {
    ClearFighters();
    const LeaderBoardItemDefinition& pairing = TournamentLeaderboard[LeaderboardLevel][0];
    // The opponents get harder by the round: round 0 is prepared with difficulty value 1, round 1
    // with 2.
    pairing.FighterB->Prepare(FightDifficulty(LeaderboardLevel + 1));
    leftSideFighters.Add(pairing.FighterA);
    rightSideFighters.Add(pairing.FighterB);
    SetupReward(fightSettings->TournamentWinMoney, fightSettings->TournamentWinExp);
    FinishSetup(FightSource::Tournament, winTournamentFightTextId);
}

}
