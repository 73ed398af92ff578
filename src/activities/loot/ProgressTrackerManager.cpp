/*
 * Turns gameplay reports into challenge progress, replaces expired challenges and hands out the
 * daily reward. Messages subscribed at initialization feed the progress counting, while four
 * countdowns drive everything that depends on time: the daily reward, the challenge reset and two
 * delayed notices. The state that lasts sits in the save entity, and the timers are rebuilt from
 * its recorded times whenever those change. Since a countdown may expire inside the call that
 * starts it, callbacks have to be assigned before the start.
 */
#include "activities/loot/ProgressTrackerManager.h"
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::ProgressTrackerManager) {}

namespace App {

using engine::DateTime, engine::Payload;

static constexpr int SecondsPerDay = 86400;

ProgressTrackerSaveEntity& ProgressTrackerManager::SaveEntity() const {
    return *m_GameplayDirector->Saves()->progressTrackerSaveEntity;
}

void ProgressTrackerManager::OnInitialized() {
    // Challenges without an active duration are left out of the map, so AddProgress finds no
    // settings for them and ignores their reports.
    for (ChallengeSettingsItem& item : SettingsManager::ChallengeSettings()->Challenges())
        if (!item.IsDisabled() && int(item.ActiveDurations()) != 0) Challenges.Add(item.ChallengeType(), &item);

    const auto listen = [this](const MessageText& id, auto handler) {
        ServiceLocator::SubscribeMessage(id, this, handler);
    };
    // The same message is subscribed twice with different payload counts: this form counts one
    // step, the next one carries its own amount. A missing type becomes UndefinedChallenge, which
    // AddProgress rejects.
    listen(MessageID::Challenges::AddProgress, [this](const Payload&, const Payload& type) {
        AddProgress(type.ValueOr(ChallengeType::UndefinedChallenge), 1);
    });
    listen(MessageID::Challenges::AddProgress, [this](const Payload&, const Payload& type, const Payload& amount) {
        AddProgress(type.ValueOr(ChallengeType::UndefinedChallenge), amount.ValueOr(0));
    });
    listen(MessageID::Challenges::ClaimChallenge, [this](const Payload&, const Payload& amount) {
        SaveEntity().ChallengeTrackSaveEntity.AddTrackProgress(amount.ValueOr(0));
    });
    // The notice is delayed rather than shown at once, so that a claim made in the meantime can
    // cancel it through the next subscription.
    listen(MessageID::ChallengeTrack::MilestoneReached,
           [this](const Payload&, const Payload&) { ResetMessageTimer(milestoneReachedCooldown); });
    listen(MessageID::ChallengeTrack::MilestoneClaimed,
           [this](const Payload&, const Payload&) { milestoneReachedCooldown.StopCountdown(); });
}

void ProgressTrackerManager::OnRun() {
    PrepareData(SaveEntity());
    const auto settings = SettingsManager::ProgressTrackerSettings();
    // Set before InitializeChallengeResetTimer below, because an overdue reset expires during that
    // call.
    challengeResetCountDown.OnExpired = [this] {
        // The ticking can run out slightly before the wall clock does. Only a difference of zero
        // means the reset is really due; otherwise the timer is started again after a short wait.
        if (challengeResetCountDown.GetTimeDifference().ticks <= 0) return RefreshChallenges();
        StartRunlet(RefreshChallengesWhenDue());
    };
    challengeCompletedMessageCooldown.OnExpired = [=, this] { ShowText(settings->ChallengeCompletedMessage()); };
    milestoneReachedCooldown.OnExpired = [=, this] { ShowText(settings->MilestoneReachedMessage()); };
    InitializeDailyRewardTimer();
    InitializeChallengeResetTimer();
}

void ProgressTrackerManager::OnDeinitialize() {
    Challenges.Clear(); // reports that still arrive count nothing
    // StopCountdown raises no callback, so a pending notice is dropped and not shown.
    for (auto* countDown : {&DailyRewardsCountDown, &challengeResetCountDown, &challengeCompletedMessageCooldown,
                            &milestoneReachedCooldown})
        countDown->StopCountdown();
}

void ProgressTrackerManager::ShowText(const std::string& text) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this, text);
}

// Each call starts the wait afresh, so a burst of reports ends in a single notice.
void ProgressTrackerManager::ResetMessageTimer(ProgressTrackerCountDown& countDown) {
    countDown.InitializeTimer(this, DateTime::UtcNow(), 3);
    countDown.StartCountdown();
}

// --- Challenges

engine::List<std::shared_ptr<ChallengeSaveEntity>>
ProgressTrackerManager::PrepareData(ProgressTrackerSaveEntity& save) {
    // Open places per duration. With maxActive 3 and two challenges kept below, the count falls to
    // 1 and one new challenge is requested.
    std::map<ChallengeDuration, int> missing;
    for (const auto& category : SettingsManager::ProgressTrackerSettings()->ChallengeCategories())
        missing[category.challengeDuration] = category.maxActive;
    ProgressTrackerSaveEntity::Challenges active;
    for (const auto& challenge : save.AllChallenges()) {
        // Claimed challenges go on holding their place until they expire; otherwise claiming one
        // would bring a replacement at once.
        if (!challenge->IsCounting() && challenge->State != ChallengeState::Claimed) continue;
        // A finished but unclaimed challenge is kept past its expiry, so the player can still
        // collect it.
        if (challenge->IsReadyToClaim() || !save.IsChallengeExpired(*challenge)) {
            --missing[challenge->ChallengeDuration];
            active.Add(challenge);
        } else {
            // Not counted as active, so its place stays open and is filled by the loop below.
            challenge->AbandonChallenge();
        }
    }
    for (const auto& [duration, count] : missing)
        for (const auto& challenge : save.GetInactiveChallengesData(duration, count))
            active.Add(challenge)->StartChallenge();
    return active;
}

void ProgressTrackerManager::AddProgress(ChallengeType type, int amount) {
    const auto* settings = IsInitialized() ? Challenges.Find(type) : nullptr;
    const auto* challenges = settings ? SaveEntity().ChallengeSaveEntities.Find(type) : nullptr;
    if (!challenges || type == ChallengeType::UndefinedChallenge) return;
    for (const auto& challenge : *challenges) {
        if (!challenge->IsCounting() || challenge->Notified) continue;
        const int target = (*settings)->TargetValue(challenge->ChallengeDuration);
        if (challenge->Progress < target) {
            // The sum is formed in 64 bits so that a large amount cannot overflow, then limited to
            // the range from 0 to the target: progress 8 plus 5 with a target of 10 is stored as
            // 10.
            challenge->SaveChallengeProgress(int(std::clamp<int64_t>(int64_t(challenge->Progress) + amount, 0, target)),
                                             true);
        } else {
            ResetMessageTimer(challengeCompletedMessageCooldown);
            challenge->SetAsNotified();
        }
    }
}

void ProgressTrackerManager::InitializeChallengeResetTimer() {
    // The daily category sets the pace for the one reset timer; the other categories are checked
    // on the same occasion.
    const DateTime refreshed = SaveEntity().ChallengeTrackSaveEntity.CategoryRefreshTimes[ChallengeDuration::Daily];
    // A day and one second: a refresh recorded at 12:00:00 comes due at 12:00:01 on the next day.
    challengeResetCountDown.InitializeTimer(this, refreshed, SecondsPerDay + 1);
    challengeResetCountDown.StartCountdown();
}

// The countdown ends up to two seconds early, when nothing counts as expired yet.
engine::Runlet ProgressTrackerManager::RefreshChallengesWhenDue() {
    co_await engine::RealSeconds(2);
    InitializeChallengeResetTimer();
}

void ProgressTrackerManager::RefreshChallenges() {
    ChallengeTrackSaveEntity& track = SaveEntity().ChallengeTrackSaveEntity;
    const DateTime before = track.CategoryRefreshTimes[ChallengeDuration::Daily];
    track.BringBackFutureRefreshTimes();
    // A recorded time that lay in the future has just been corrected, so only the timer starts
    // again and no challenge is replaced in this pass.
    if (track.CategoryRefreshTimes[ChallengeDuration::Daily] != before) return InitializeChallengeResetTimer();
    PrepareData(SaveEntity()); // what has expired is replaced now, whether or not a screen is there to do it
    for (const auto& category : SettingsManager::ProgressTrackerSettings()->ChallengeCategories())
        track.CheckTimeRefreshExpiration(category);
    // Restart only if the time has moved. With the old time StartCountdown would expire at once
    // and call back into this method without end.
    if (track.CategoryRefreshTimes[ChallengeDuration::Daily] != before) InitializeChallengeResetTimer();
}

void ProgressTrackerManager::AdvanceChallengeExpiryTimes(engine::TimeSpan span) {
    ChallengeTrackSaveEntity& track = SaveEntity().ChallengeTrackSaveEntity;
    // Moving the recorded refreshes back by the span has the same effect as letting that much time
    // pass.
    for (const ChallengeDuration duration : AllChallengeDurations)
        track.SaveRefreshTime(duration, track.CategoryRefreshTimes[duration] - span);
    InitializeChallengeResetTimer();
}

void ProgressTrackerManager::ResetTrackDebug() {
    SaveEntity().ChallengeTrackSaveEntity.Delete();
    SaveEntity().ChallengeTrackSaveEntity.Load();
    // Comes after Load, since the timer takes its start from the loaded refresh time.
    InitializeChallengeResetTimer();
    ServiceLocator::SendMessage(MessageID::ChallengeTrack::TrackExpired, this);
}

// --- The daily reward

void ProgressTrackerManager::InitializeDailyRewardTimer() {
    DailyRewardsCountDown.InitializeTimer(this, SaveEntity().DailyRewardsSaveEntity.LastRewardTime, SecondsPerDay);
    DailyRewardsCountDown.PostWaitRefresh = [this] {
        ServiceLocator::SendMessage(MessageID::DailyRewards::ConsumeCountDown, this);
    };
    DailyRewardsCountDown.OnExpired = [this] {
        ShowText(SettingsManager::ProgressTrackerSettings()->DailyRewardAvailableMessage());
    };
    // Needs InitializeTimer to have run, as it measures from the countdown's StartedTime.
    CheckDailyRewards();
    // If the reward is already due, this expires inside the call and the notice of an available
    // reward appears immediately.
    DailyRewardsCountDown.StartCountdown();
}

void ProgressTrackerManager::CheckDailyRewards() {
    if (!IsInitialized()) return;
    const int claimed = SaveEntity().DailyRewardsSaveEntity.LastReward;
    const int days = SettingsManager::DailyRewardsSettings()->items.Count();
    const engine::TimeSpan sinceClaim = DateTime::UtcNow() - DailyRewardsCountDown.StartedTime();
    const bool isDue = std::abs(sinceClaim.TotalSeconds()) >= SecondsPerDay; // or a clock that was set back
    // The first reward needs no waiting. After that the claim count wraps around the calendar:
    // with 7 days, 7 claims lead to day 1 and 9 claims to day 3. An empty calendar skips the
    // modulo, which would divide by zero.
    availableDailyReward = claimed == 0 || isDue ? (days ? claimed % days : claimed) + 1 : 0;
}

void ProgressTrackerManager::ClaimDailyReward() {
    const auto player = m_GameplayDirector->Player();
    // Checked before anything is paid, because the experience below needs both.
    if (!player || !player->ExperienceManager()) return;
    DailyRewardsSaveEntity& save = SaveEntity().DailyRewardsSaveEntity;
    DailyRewardItem* day = SettingsManager::DailyRewardsSettings()->GetDailyReward(save.LastReward);
    // Nothing is paid or saved on this path; the availability is only worked out again.
    if (availableDailyReward <= 0 || !day) return CheckDailyRewards();
    day->Reward()->ClaimReward();
    if (day->XpAmount() > 0) player->ExperienceManager()->AddCustomExperience(day->XpAmount());
    ShowText(SettingsManager::ProgressTrackerSettings()->PrizeClaimedMessage());
    save.IncrementLastReward();
    save.Save();
    // Starts over from the updated save, which also recomputes availableDailyReward.
    InitializeDailyRewardTimer();
}

void ProgressTrackerManager::AdvanceLastDailyRewardTime(engine::TimeSpan span) {
    DailyRewardsSaveEntity& save = SaveEntity().DailyRewardsSaveEntity;
    // With a span of a day or more, a last claim that lies in the past becomes due at once.
    save.SetLastRewardTime(save.LastRewardTime - span);
    save.Save();
    InitializeDailyRewardTimer();
}

void ProgressTrackerManager::ResetDailyDebug() {
    SaveEntity().DailyRewardsSaveEntity.Delete();
    SaveEntity().DailyRewardsSaveEntity.Load();
    InitializeDailyRewardTimer();
}

}
