/*
 * Connects the game to the platform's game services and passes achievements and scores to them.
 * `GamePlayService` signs the player in and, once that succeeds, starts loading the platform's
 * achievements; `Synchronize` then compares the loaded list with the local progress. Reports made
 * while signed out wait in `GameServicesState`, the state shared by the static services, and go
 * out after a successful sign-in. That state is created on first use and dropped when the game
 * quits.
 */
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/services/AchievementService.h"
#include "foundation/services/GamePlayService.h"
#include "foundation/services/LeaderboardService.h"
#include "foundation/services/achievements/IAchievementsManager.h"

ENGINE_DESCRIBE(App::GamePlayService) { ENGINE_FIELD(m_IsLoadAchievements); }

namespace App {

using engine::GameServices;

namespace {

/// What the services remember for one run.
struct GameServicesState : engine::Object {
    AchievementActionState loadState = AchievementActionState::None, synchronizeState = AchievementActionState::None;
    int loadErrorCode = 0, synchronizeErrorCode = 0;
    std::vector<engine::PlatformAchievement> loadedAchievements;
    std::map<std::string, double> pendingReports; ///< percent by id
    std::optional<int> pendingScore;

    // A sign-in is started only when the handler was newly added, so several waiting reports share
    // one attempt. After a failure the handler and the reports stay, and a later successful
    // sign-in, whoever asked for it, delivers them.
    void SignInForPending() {
        if (LoginGamePlayService::OnAuthStatusChange().AddUnique(this, &GameServicesState::SendPending))
            LoginGamePlayService::SignInPlayer(false);
    }
    void SendPending(GameServices::Status status, int error) {
        if (error || status != GameServices::Status::Authenticated) return;
        // The handler has to go, or `AddUnique` would find it next time and `SignInForPending`
        // would start no sign-in.
        LoginGamePlayService::OnAuthStatusChange().RemoveAll(this);
        // `std::exchange` empties the store before anything is sent, so nothing is sent twice and
        // whatever is parked meanwhile is kept for the next round.
        for (const auto& [id, percent] : std::exchange(pendingReports, {}))
            GameServices::ReportAchievement(id, percent);
        if (const auto score = std::exchange(pendingScore, {})) LeaderboardService::SubmitScore(*score);
    }
};

std::unique_ptr<GameServicesState> s_GameServicesState;
// The comma expression registers the clean-up during static initialisation; the constant exists
// only to have it run.
const bool s_ClearsGameServices = (engine::Loop::OnQuit("achievements", [] { s_GameServicesState.reset(); }), true);

GameServicesState& RunState() {
    if (!s_GameServicesState) s_GameServicesState = std::make_unique<GameServicesState>();
    return *s_GameServicesState;
}

void LoadScores(bool isAroundPlayer, LeaderboardService::LoadedData onLoadedData) {
    constexpr int QuerySize = 30;
    // While the player is signed out the callback is not called at all, not even with an error, so
    // a caller must not wait for it.
    if (GameServices::IsSignedIn())
        GameServices::LoadScores(LeaderboardService::LEADERBOARD_SCORE, GameServices::Period::Always, QuerySize,
                                 isAroundPlayer, std::move(onLoadedData));
}

}

// --- The connection

void GamePlayService::OnObjectCreated() {
    // A second instance, such as one from a scene loaded again, removes itself and leaves the
    // first connection alone.
    if (DontDestroyOnLoadManager::HasInstance<GamePlayService>()) return Sceneling()->Destroy();
    Sceneling()->SetParent({});
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
}

void GamePlayService::OnFrame(float) {
    // `Connect` moves the state away from `CheckState`, so each request leads to one attempt and
    // not to one in every frame.
    if (m_State == GamePlayServiceState::CheckState) Connect();
}

void GamePlayService::Connect() {
    if (LoginGamePlayService::IsAuthenticatePlayer()) return OnAuthStatusChange(GameServices::Status::Authenticated, 0);
    // State and handler are set before the sign-in starts, so an answer that arrives during the
    // call is neither missed nor overwritten.
    m_State = GamePlayServiceState::TryAuthenticating;
    LoginGamePlayService::OnAuthStatusChange().AddUnique(this, &GamePlayService::OnAuthStatusChange);
    LoginGamePlayService::SignInPlayer(false);
}

void GamePlayService::OnAuthStatusChange(GameServices::Status status, int error) {
    using enum GamePlayServiceState;
    // `Authenticating` without an error is only a step on the way, so listening goes on. Any other
    // answer ends the attempt, and `Connect` subscribes again for the next one.
    if (error || status != GameServices::Status::Authenticating)
        LoginGamePlayService::OnAuthStatusChange().RemoveAll(this);
    m_State = error                                            ? Error
              : status == GameServices::Status::Authenticated  ? Authenticated
              : status == GameServices::Status::Authenticating ? Authenticating
                                                               : NotAvailable;
    // Loading starts only from `None`, so a reconnection does not repeat a load that is running,
    // finished or failed.
    if (m_IsLoadAchievements && m_State == Authenticated && AchievementService::CanLoadAchievemets())
        AchievementService::LoadAchievements();
}

// --- Achievements

AchievementActionState AchievementService::LoadState() { return RunState().loadState; }
AchievementActionState AchievementService::SynchronizeState() { return RunState().synchronizeState; }
int AchievementService::LoadErrorCode() { return RunState().loadErrorCode; }
int AchievementService::SynchronizeErrorCode() { return RunState().synchronizeErrorCode; }

void AchievementService::LoadAchievements() {
    RunState().loadErrorCode = 0;
    RunState().loadState = AchievementActionState::Processing;
    GameServices::LoadAchievements([](std::vector<engine::PlatformAchievement> achievements, int error) {
        // The state is written last, so whoever sees it leave `Processing` finds the list and the
        // error code in place.
        RunState().loadedAchievements = std::move(achievements);
        RunState().loadErrorCode = error;
        RunState().loadState = error ? AchievementActionState::Error : AchievementActionState::Completed;
    });
}

// Belongs after a completed load. With an empty list no tier counts as completed on the platform,
// so reached tiers are reported and no local progress is gained.
void AchievementService::Synchronize() {
    GameServicesState& state = RunState();
    const auto manager = ServiceLocator::Get<IAchievementsManager>();
    // Code 1 means there is no achievements manager, 2 that its loading failed. Either one ends
    // the work before a tier is compared, and the loaded list is kept.
    state.synchronizeErrorCode = !manager ? 1
                                 : !engine::Guarded(manager.As<engine::Component>().Get(), "LoadAchievements",
                                                    [&] { manager->LoadAchievements(); })
                                     ? 2
                                     : 0;
    state.synchronizeState =
        state.synchronizeErrorCode ? AchievementActionState::Error : AchievementActionState::Completed;
    if (state.synchronizeErrorCode) return;
    for (const auto& [id, achievement] : manager->Achievements)
        for (const AchievementReward* tier :
             {&achievement->OneStarReward, &achievement->TwoStarReward, &achievement->ThreeStarReward}) {
            if (!Achievement::IsAvailableAchievement(*tier)) continue;
            const std::string& storeID = tier->AchievementStoreData.AchievementStoreID;
            const auto loaded = std::ranges::find(state.loadedAchievements, storeID, &engine::PlatformAchievement::id);
            const bool isCompleted = loaded != state.loadedAchievements.end() && loaded->IsCompleted();
            // With a target of 50, a progress of 30 leaves 20 missing, which are added locally if
            // the platform has the tier completed. A progress of 60 gives -10, so the tier is
            // reported at 100 percent if the platform lacks it. The value is worked out anew for
            // each tier, since `AddProgress` may have raised the progress for an earlier one.
            const int missing = tier->TargetValue - achievement->Progress;
            if (!isCompleted && missing <= 0) UpdateAchievementProgress({storeID, 100});
            if (isCompleted && missing > 0) manager->AddProgress(id, missing, false);
        }
    // The list is used up, and `None` lets the next successful connection load a new one.
    state.loadedAchievements.clear();
    state.loadState = AchievementActionState::None;
}

void AchievementService::UpdateAchievementProgress(const AchievementUpdateData& data) {
    if (GameServices::IsSignedIn()) return GameServices::ReportAchievement(data.ID, data.Progress);
    // Keyed by id: 40 and then 70 percent for one achievement leave a single report of 70.
    RunState().pendingReports[data.ID] = data.Progress;
    RunState().SignInForPending();
}

// --- The leaderboard

void LeaderboardService::SubmitScore(int score) {
    if (GameServices::IsSignedIn()) return GameServices::ReportScore(LEADERBOARD_SCORE, score);
    if (!RunState().pendingScore) RunState().pendingScore = score;
    RunState().SignInForPending();
}

void LeaderboardService::ShowHighScoreLeaderboard() {
    if (GameServices::IsSignedIn())
        GameServices::ShowLeaderboard(LEADERBOARD_SCORE, GameServices::Period::Always,
                                      [] { engine::Log::Info("Leaderboard UI closed"); });
}

void LeaderboardService::LoadPlayerCenteredScores(LoadedData onLoadedData) {
    LoadScores(true, std::move(onLoadedData));
}
void LeaderboardService::LoadTopScores(LoadedData onLoadedData) { LoadScores(false, std::move(onLoadedData)); }

}
