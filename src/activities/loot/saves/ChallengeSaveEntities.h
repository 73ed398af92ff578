#pragma once
#include "engine/core/Map.h"
#include "foundation/save/activities/ActivitySaveEntity.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"

namespace App {

class IGameConfig;
struct ChallengeCategorySettingsItem;

enum class ChallengeState : int32_t {
    Inactive = 0,
    Active = 1,
    ActiveCooling = 2, ///< replaces an abandoned one; counts, but cannot be abandoned yet
    Claimed = 3,
    Abandoned = 4
};

inline constexpr ChallengeDuration AllChallengeDurations[] = {ChallengeDuration::Daily, ChallengeDuration::Weekly,
                                                              ChallengeDuration::Monthly};

/// One authored challenge in one category. Every change is written at once.
class ChallengeSaveEntity final : public ActivitySaveEntity<ChallengeSaveEntity> {
public:
    ChallengeSaveEntity(std::string_view parentKey, std::string settingsId, App::ChallengeDuration duration,
                        std::function<void()> savedAction);

    const std::string SettingsId;
    const App::ChallengeDuration ChallengeDuration;
    ChallengeState State = ChallengeState::Inactive;
    int Progress = 0;
    engine::DateTime CooldownStartTime; ///< universal; year 1 when none runs
    bool Notified = false;              ///< its completion was announced in this run

    bool IsReadyToClaim() const;
    bool IsCounting() const { return State == ChallengeState::Active || State == ChallengeState::ActiveCooling; }
    void SaveState(ChallengeState state, bool isNotify);
    void SaveChallengeProgress(int progress, bool isNotify);
    void SaveCooldownStartTime(engine::DateTime time, bool isNotify);
    void SetAsNotified();

    void StartChallenge(bool isFromAbandon = false);
    void EndCooldown();
    void ClaimChallenge() { End(ChallengeState::Claimed); }
    void AbandonChallenge() { End(ChallengeState::Abandoned); }
    void ResetChallenge() { End(ChallengeState::Inactive); }
    void Dump() override;

private:
    void End(ChallengeState state);
};

class ChallengeTrackMilestoneSaveEntity final : public ActivitySaveEntity<ChallengeTrackMilestoneSaveEntity> {
public:
    ChallengeTrackMilestoneSaveEntity(std::string_view parentKey, int index, std::string rewardId,
                                      std::function<void()> onCollected);

    bool IsCollected = false;
    const std::string RewardId;

    void SaveAsCollected();
    void Dump() override;

private:
    std::function<void()> m_OnCollected;
};

/// The points on the challenge track, its milestones, and when each category was refreshed last.
class ChallengeTrackSaveEntity final : public ActivitySaveEntity<ChallengeTrackSaveEntity> {
public:
    using Milestones = engine::List<std::shared_ptr<ChallengeTrackMilestoneSaveEntity>>;
    ChallengeTrackSaveEntity(std::string_view parentKey, const engine::Ref<IGameConfig>& gameConfig,
                             std::function<void()> savedAction);

    int TrackProgress = 0;
    std::map<ChallengeDuration, engine::DateTime> CategoryRefreshTimes; ///< universal
    const Milestones& MilestoneEntities() const { return m_Milestones; }

    void SaveTrackProgress(int value);
    void AddTrackProgress(int amount);
    void SaveRefreshTime(ChallengeDuration duration, engine::DateTime time);
    /// Those that a clock that was set back has left in the future go back by whole days: all categories are renewed
    /// at the same hour.
    void BringBackFutureRefreshTimes();
    /// The current time when it is missing or unreadable.
    engine::DateTime GetDateTime(std::string_view parameter) const;
    void GenerateNewTrack(bool isCasinoAllowed);
    /// Renews the category when it is due, and sends a message.
    void CheckTimeRefreshExpiration(const ChallengeCategorySettingsItem& category);
    /// The title offers the casino, so its chips may be rewards.
    bool IsCasinoAllowed() const;
    void Dump() override;

private:
    void AddMilestone(const std::string& rewardId);
    void LoadMilestones();
    void LoadData() override;
    void DeleteData() override;

    engine::Ref<IGameConfig> m_GameConfig;
    Milestones m_Milestones;
};

}
