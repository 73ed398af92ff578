/*
 * Keeps the saved state of challenges, of the challenge track and of its milestones. The
 * constructors bind stored keys to members for loading, while the Save methods change a member and
 * its stored value together under the same key. The track holds its milestones and stores their
 * reward IDs as one list; if that list is empty at load time, it generates a new track.
 * CheckTimeRefreshExpiration moves the refresh times on and announces it by messages.
 */
#include "activities/loot/saves/ChallengeSaveEntities.h"
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/core/Log.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SceneSettings.h"

namespace App {

using engine::DateTime;

namespace {

constexpr const char *StateKey = "StateKey", *ProgressKey = "ProgressKey",
                     *CooldownStartTimeKey = "CooldownStartTimeKey", *TrackProgressKey = "TrackProgressKey",
                     *MilestoneRewardsKey = "MilestoneRewardsKey", *IsCollectedKey = "IsCollectedKey";

std::string RefreshTimeKey(ChallengeDuration duration) { return engine::EnumText(duration) + "RefreshTimeKey"; }
std::string GeneralText(DateTime time) { return TimeText::Write(time, TimeEncoding::InvariantGeneral); }
// Text that cannot be read counts as the present moment instead of failing.
DateTime GeneralTimeOrNow(const std::string& text) {
    return TimeText::Read(text, TimeEncoding::InvariantGeneral).value_or(DateTime::UtcNow());
}

}

// --- A challenge

ChallengeSaveEntity::ChallengeSaveEntity(std::string_view parentKey, std::string settingsId,
                                         App::ChallengeDuration duration, std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, engine::EnumText(duration) + "." + settingsId, std::move(savedAction)),
      SettingsId(std::move(settingsId)),
      ChallengeDuration(duration) {
    // The entity key joins duration and settings ID, so one challenge can be stored separately for
    // different durations. Notified is not bound to a key here.
    Keep(StateKey, &ChallengeSaveEntity::State);
    Keep(ProgressKey, &ChallengeSaveEntity::Progress);
    Keep(CooldownStartTimeKey, &ChallengeSaveEntity::CooldownStartTime, TimeEncoding::InvariantGeneral);
}

bool ChallengeSaveEntity::IsReadyToClaim() const {
    // The target depends on the duration too. SettingsId must exist in the challenge settings, as
    // the found item is used directly.
    return Progress >= SettingsManager::ChallengeSettings()->Find(SettingsId)->TargetValue(ChallengeDuration);
}

void ChallengeSaveEntity::SaveState(ChallengeState state, bool isNotify) {
    // Stored as the enum's number, so renumbering ChallengeState would change the meaning of
    // existing saves.
    SaveParam(StateKey, int(State = state));
    if (isNotify) OnNotifyPropertySaved();
}

void ChallengeSaveEntity::SaveChallengeProgress(int progress, bool isNotify) {
    SaveParam(ProgressKey, Progress = progress);
    if (isNotify) OnNotifyPropertySaved();
}

void ChallengeSaveEntity::SaveCooldownStartTime(DateTime time, bool isNotify) {
    SaveParam(CooldownStartTimeKey, GeneralText(CooldownStartTime = time));
    if (isNotify) OnNotifyPropertySaved();
}

void ChallengeSaveEntity::SetAsNotified() {
    Notified = true;
    OnNotifyPropertySaved();
}

void ChallengeSaveEntity::StartChallenge(bool isFromAbandon) {
    Notified = false; // notified challenges count nothing, and this one may have been completed before
    // The saves notify one by one, so a listener called for the new state still sees the old
    // progress.
    SaveState(isFromAbandon ? ChallengeState::ActiveCooling : ChallengeState::Active, true);
    SaveChallengeProgress(0, true);
    if (isFromAbandon) SaveCooldownStartTime(DateTime::UtcNow(), true);
}

void ChallengeSaveEntity::EndCooldown() {
    SaveState(ChallengeState::Active, true);
    SaveCooldownStartTime({}, true);
}

void ChallengeSaveEntity::End(ChallengeState state) {
    SaveState(state, true);
    SaveChallengeProgress(0, true);
    SaveCooldownStartTime({}, true);
}

void ChallengeSaveEntity::Dump() {
    // Prints the stored values, not the members, apart from the key.
    engine::Log::Error("Entity Key: {0} State: {1}, Progress: {2}, CooldownStart Time: {3}", EntityKey,
                       GetInt(StateKey), GetInt(ProgressKey), GetString(CooldownStartTimeKey));
}

// --- A milestone

ChallengeTrackMilestoneSaveEntity::ChallengeTrackMilestoneSaveEntity(std::string_view parentKey, int index,
                                                                     std::string rewardId,
                                                                     std::function<void()> onCollected)
    : ActivitySaveEntity(parentKey, std::to_string(index)),
      RewardId(std::move(rewardId)),
      m_OnCollected(std::move(onCollected)) {
    // The reward ID is not bound here: the track keeps it in its own list and passes it in. The
    // index makes the key.
    Keep(IsCollectedKey, &ChallengeTrackMilestoneSaveEntity::IsCollected);
}

void ChallengeTrackMilestoneSaveEntity::SaveAsCollected() {
    IsCollected = true;
    SaveData();
    if (m_OnCollected) m_OnCollected();
}

void ChallengeTrackMilestoneSaveEntity::Dump() {
    engine::Log::Error("Entity Key: {0} Is Collected: {1}", EntityKey, GetInt(IsCollectedKey));
}

// --- The track

ChallengeTrackSaveEntity::ChallengeTrackSaveEntity(std::string_view parentKey,
                                                   const engine::Ref<IGameConfig>& gameConfig,
                                                   std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, "challengeTrackSaveEntity", std::move(savedAction)), m_GameConfig(gameConfig) {
    Keep(TrackProgressKey, &ChallengeTrackSaveEntity::TrackProgress);
    for (const ChallengeDuration duration : AllChallengeDurations) {
        CategoryRefreshTimes[duration] = {};
        // The getter receives the track as a parameter and copies the duration, so it needs
        // neither this object nor the loop variable to stay alive.
        Keep(
            RefreshTimeKey(duration), [=](auto& track) -> DateTime& { return track.CategoryRefreshTimes[duration]; },
            TimeEncoding::InvariantGeneral, &DateTime::UtcNow, MergeRule::Local);
    }
    Keep(MilestoneRewardsKey, [this] { LoadMilestones(); }, [] {});
}

void ChallengeTrackSaveEntity::SaveTrackProgress(int value) { SaveParam(TrackProgressKey, TrackProgress = value); }
void ChallengeTrackSaveEntity::AddTrackProgress(int amount) { SaveTrackProgress(TrackProgress + amount); }

void ChallengeTrackSaveEntity::SaveRefreshTime(ChallengeDuration duration, DateTime time) {
    SaveParam(RefreshTimeKey(duration), GeneralText(CategoryRefreshTimes[duration] = time));
}

DateTime ChallengeTrackSaveEntity::GetDateTime(std::string_view parameter) const {
    return GeneralTimeOrNow(GetString(parameter));
}

bool ChallengeTrackSaveEntity::IsCasinoAllowed() const {
    const auto casino = SettingsManager::SceneSettings()->Get(SceneType::CasinoMiniGame);
    // A missing casino scene or game config counts as not allowed.
    return casino && m_GameConfig && IsAvailableScene(m_GameConfig->PlatformRestrictionSettings(), casino->ID());
}

void ChallengeTrackSaveEntity::AddMilestone(const std::string& rewardId) {
    const PrefStoreExt::Scope scope(Store());
    // The count is taken before adding, so milestones get the keys 0, 1, 2 in the order they are
    // added. Load then reads what is stored for that place.
    m_Milestones.Add(std::make_shared<ChallengeTrackMilestoneSaveEntity>(EntityKey, m_Milestones.Count(), rewardId,
                                                                         PropertySavedAction));
    m_Milestones.Last()->Load();
}

void ChallengeTrackSaveEntity::GenerateNewTrack(bool isCasinoAllowed) {
    // The list is emptied before new milestones are added, so that their keys start at 0 again.
    for (const auto& milestone : std::exchange(m_Milestones, {})) milestone->Delete();
    const auto ids =
        SettingsManager::ProgressTrackerSettings()->challengeTrack.GenerateNewTrackRewards(isCasinoAllowed);
    for (const std::string& id : ids) {
        AddMilestone(id);
        // AddMilestone has just loaded what was stored under this index; the reset keeps an
        // earlier track's value out.
        m_Milestones.Last()->IsCollected = false;
        m_Milestones.Last()->Save();
    }
    SaveParam(MilestoneRewardsKey, ids);
    const DateTime now = DateTime::UtcNow();
    for (const ChallengeDuration duration : AllChallengeDurations) SaveRefreshTime(duration, now);
    SaveTrackProgress(0);
}

void ChallengeTrackSaveEntity::CheckTimeRefreshExpiration(const ChallengeCategorySettingsItem& category) {
    const ChallengeDuration duration = category.challengeDuration;
    // The step is at least one day: with a duration of 12 hours Days() is 0, and the loop below
    // would never advance.
    const int seconds = category.activeDuration.TotalSeconds(), stepDays = std::max(1, category.activeDuration.Days());
    const DateTime last = CategoryRefreshTimes[duration];
    // Weekly and monthly are compared with the daily refresh time, not with the clock, so the
    // daily one has to be moved on first. Daily itself has no test here: a call moves it on in any
    // case, so the caller must know that it is due.
    if (duration != ChallengeDuration::Daily &&
        (CategoryRefreshTimes[ChallengeDuration::Daily] - last).TotalSeconds() < seconds)
        return;
    if (duration == ChallengeDuration::Monthly) {
        // This also sets the daily and weekly times to now and the progress to 0, so the step
        // below is not needed.
        GenerateNewTrack(IsCasinoAllowed());
        return ServiceLocator::SendMessage(MessageID::ChallengeTrack::TrackExpired, this);
    }
    // Skips missed periods but keeps the time of day. Say the last refresh was on day 1 at 10:00,
    // the period is one day and it is now 12:00 on day 4: next goes from day 2 (50 hours ago) to
    // day 3 (26 hours) to day 4 (2 hours) and stops.
    DateTime next = last.AddDays(stepDays);
    while ((DateTime::UtcNow() - next).TotalSeconds() > seconds) next = next.AddDays(stepDays);
    SaveRefreshTime(duration, next);
    ServiceLocator::SendMessage(MessageID::ChallengeTrack::ChallengesRefresh, this, duration);
}

void ChallengeTrackSaveEntity::LoadData() {
    ActivitySaveEntity::LoadData();
    BringBackFutureRefreshTimes();
}

void ChallengeTrackSaveEntity::BringBackFutureRefreshTimes() {
    // A time ahead of the clock would hold refreshes back. One that is 2 days and 3 hours ahead
    // goes back 3 days, to 21 hours ago, at the same time of day. The constructor has made all the
    // entries, so saving inside the loop adds none to the map.
    for (const auto& [duration, time] : CategoryRefreshTimes)
        if (const engine::TimeSpan ahead = time - DateTime::UtcNow(); ahead.ticks > 0)
            SaveRefreshTime(duration, time.AddDays(-ahead.Days() - 1));
}

void ChallengeTrackSaveEntity::LoadMilestones() {
    m_Milestones.Clear();
    engine::List<std::string> ids = GetStringArray(MilestoneRewardsKey);
    if (ids.IsEmpty()) return GenerateNewTrack(IsCasinoAllowed());
    const ChallengeTrackSettingsItem& track = SettingsManager::ProgressTrackerSettings()->challengeTrack;
    // If the pattern has become shorter, the surplus IDs get no milestone; if it has become
    // longer, the new places stay without one until the next track.
    for (int i = 0; i < std::min(ids.Count(), track.rewardsTierPattern.Count()); ++i) {
        if (!track.GetProgressTrackRewardItem(ids[size_t(i)])) {
            // Drawn for the same place and saved at once, so that the next load finds this reward.
            // The collected mark is not touched, as it is stored by index.
            ids[size_t(i)] = track.GetRandomTrackRewardId(i, IsCasinoAllowed());
            SaveParam(MilestoneRewardsKey, ids);
        }
        AddMilestone(ids[size_t(i)]);
    }
}

void ChallengeTrackSaveEntity::DeleteData() {
    ActivitySaveEntity::DeleteData();
    // The milestones have entity keys of their own, so they are deleted one by one.
    for (const auto& milestone : m_Milestones) milestone->Delete();
}

void ChallengeTrackSaveEntity::Dump() {
    using enum ChallengeDuration;
    engine::Log::Error(
        "Entity Key: {0} Track Progress: {1}, DailyRefreshTime: {2}, WeeklyRefreshTime: {3}, MonthlyRefreshTime: {4}",
        EntityKey, GetInt(TrackProgressKey), GetString(RefreshTimeKey(Daily)), GetString(RefreshTimeKey(Weekly)),
        GetString(RefreshTimeKey(Monthly)));
    for (const auto& milestone : m_Milestones) milestone->Dump();
}

}
