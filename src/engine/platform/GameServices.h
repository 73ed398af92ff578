#pragma once
#include "engine/core/Event.h"
#include "engine/core/Type.h"

namespace engine {

struct PlatformAchievement {
    ENGINE_RECORD(PlatformAchievement)
    std::string id;
    double percent = 0;
    bool IsCompleted() const { return percent >= 100; }
};

struct LeaderboardScore {
    std::string player;
    int64_t score = 0;
    int rank = 0; ///< from 1
    bool isOwn = false;
};

/// The platform's sign-in, achievements and leaderboards. Error codes: 0 is none.
class GameServices {
public:
    enum class Status : uint8_t { NotAvailable, Authenticating, Authenticated };
    enum class Period : uint8_t { Today, Week, Always };
    static constexpr int NotSignedIn = 1, Offline = 2;

    static bool IsSignedIn();
    /// `isInteractive` may ask the player.
    static void SignIn(bool isInteractive);
    static Event<Status, int>& StatusChanged(); ///< and an error code

    static void LoadAchievements(std::function<void(std::vector<PlatformAchievement>, int error)> done);
    static void ReportAchievement(const std::string& id, double percent, std::function<void(bool isDone)> done = {});

    static void ReportScore(const std::string& board, int64_t score, std::function<void(bool isDone)> done = {});
    /// The best `count` of the world, or those around the player.
    static void LoadScores(const std::string& board, Period period, int count, bool isAroundPlayer,
                           std::function<void(std::vector<LeaderboardScore>, int error)> done);
    /// The avatar of a player on a leaderboard, as a PNG file.
    static void LoadPlayerImage(const std::string& player, std::function<void(std::vector<std::byte>, int error)> done);
    /// The platform's own screen.
    static void ShowLeaderboard(const std::string& board, Period period, std::function<void()> closed);
};

}
