#include "engine/platform/GameServices.h"
#include "engine/core/Describe.h"
#include "engine/core/Records.h"
#include "engine/core/Text.h"
#include "engine/loop/Loop.h"
#include "engine/platform/local/StandIn.h"
#include "engine/storage/Preferences.h"

ENGINE_DESCRIBE(engine::PlatformAchievement) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(percent);
}

namespace engine {
namespace {

bool s_IsSignedIn = false, s_IsSigningIn = false;
// A sign-in still waiting at quit loses its answer when the queue is cleared; were s_IsSigningIn
// left set, SignIn would return early from then on.
const bool s_ClearsUp = (Loop::OnQuit("game services", [] { s_IsSignedIn = s_IsSigningIn = false; }), true);

// 0 means no problem. Being signed out is told before being offline, and losing the connection
// does not sign the player out.
int Problem() {
    return !s_IsSignedIn ? GameServices::NotSignedIn : !Services::Local().isOnline ? GameServices::Offline : 0;
}

List<PlatformAchievement> Achievements() {
    List<PlatformAchievement> all;
    if (const std::string kept = StandIn::Store().GetText("achievements"); !kept.empty()) Records::Restore(all, kept);
    return all;
}

void Tell(const std::function<void(bool)>& done, bool isDone) {
    if (done) done(isDone);
}

}

bool GameServices::IsSignedIn() { return s_IsSignedIn; }
void GameServices::SignIn(bool) {
    // While signed in or signing in, a further call does nothing and raises no event of its own.
    if (s_IsSignedIn || std::exchange(s_IsSigningIn, true)) return;
    StandIn::Answer([] {
        s_IsSigningIn = false;
        const Services::StandIns& local = Services::Local();
        s_IsSignedIn = local.signsIn && local.isOnline;
        StatusChanged().Raise(s_IsSignedIn ? Status::Authenticated : Status::NotAvailable,
                              local.isOnline ? 0 : Offline);
    });
}
Event<GameServices::Status, int>& GameServices::StatusChanged() {
    static auto& event = *new Event<Status, int>;
    return event;
}

void GameServices::LoadAchievements(std::function<void(std::vector<PlatformAchievement>, int)> done) {
    StandIn::Answer([done = std::move(done)] {
        // Checked on answering, not on asking: a request made right after SignIn with the same
        // delay is answered after it and sees its result.
        if (const int error = Problem()) return done({}, error);
        const List<PlatformAchievement> all = Achievements();
        done({all.begin(), all.end()}, 0);
    });
}

void GameServices::ReportAchievement(const std::string& id, double percent, std::function<void(bool)> done) {
    StandIn::Answer([id, percent, done = std::move(done)] {
        if (Problem()) return Tell(done, false);
        List<PlatformAchievement> all = Achievements();
        PlatformAchievement* achievement = all.Find([&](const PlatformAchievement& a) { return a.id == id; });
        // The first report of an id adds it; ids are not checked against a list.
        if (!achievement) achievement = &all.Add({id});
        achievement->percent = std::max(achievement->percent, percent); // never taken back
        StandIn::Store().SetText("achievements", Records::Store(all));
        Tell(done, true);
    });
}

void GameServices::ReportScore(const std::string& board, int64_t score, std::function<void(bool)> done) {
    StandIn::Answer([key = "score|" + board, score, done = std::move(done)] {
        if (Problem()) return Tell(done, false);
        const auto best = ReadNumber<int64_t>(StandIn::Store().GetText(key));
        // A lower score is no error: with 900 stored, 850 changes nothing and is still answered
        // with true.
        if (!best || *best < score) StandIn::Store().SetText(key, std::to_string(score));
        Tell(done, true);
    });
}

void GameServices::LoadScores(const std::string& board, Period, int count, bool,
                              std::function<void(std::vector<LeaderboardScore>, int)> done) {
    StandIn::Answer([key = "score|" + board, count, done = std::move(done)] {
        std::vector<LeaderboardScore> scores; // contains only the player
        const int error = Problem();
        const auto best = ReadNumber<int64_t>(StandIn::Store().GetText(key));
        // A missing score or a count below 1 gives an empty list with error 0, so callers must not
        // take an empty list for a failure.
        if (!error && best && count > 0) scores.push_back({"Player", *best, 1, true});
        done(std::move(scores), error);
    });
}

void GameServices::LoadPlayerImage(const std::string&, std::function<void(std::vector<std::byte>, int)> done) {
    StandIn::Answer([done = std::move(done)] { done({}, Problem()); }); // local players have none
}

void GameServices::ShowLeaderboard(const std::string&, Period, std::function<void()> closed) {
    StandIn::Answer(std::move(closed));
}

}
