#pragma once

namespace App {

enum class AchievementActionState : int32_t { None = 0, Processing = 1, Completed = 2, Error = 3 };

struct AchievementUpdateData {
    std::string ID;      ///< of the platform's achievement
    double Progress = 0; ///< percent
};

/// Mirrors the achievements to the platform. The local counters are the truth.
class AchievementService {
public:
    static AchievementActionState LoadState();
    static AchievementActionState SynchronizeState();
    static int LoadErrorCode();
    static int SynchronizeErrorCode();

    static bool CanLoadAchievemets() { return LoadState() == AchievementActionState::None; }
    static void LoadAchievements();
    /// Once a run.
    static bool CanSynchronize() { return SynchronizeState() == AchievementActionState::None; }
    /// Brings each side up to the stars that the other has.
    static void Synchronize();
    /// Now, or with the latest percentage once the player has signed in.
    static void UpdateAchievementProgress(const AchievementUpdateData& data);
};

}
