/*
 * Follows what the player gains over days and weeks: daily rewards, challenges and their track,
 * achievements, the request for a rating and promo codes. The tests move the stopped clock
 * forwards and backwards, then either raise the platform's resume event or just turn the tracker's
 * tabs, as these are two ways by which the game notices a new day. The outcome is read from the
 * save entities and from the shown view. Many steps are done twice on purpose, because nothing may
 * be paid or renewed a second time.
 */
#include "Screens.h"
#include "activities/loot/ProgressTrackerManager.h"
#include "activities/loot/PromoCodeManager.h"
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "engine/platform/Platform.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/activities/AchievementsSaveEntity.h"
#include "foundation/services/AchievementService.h"
#include "foundation/services/RateAppService.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/characters/damage/Health.h"
#include "world/gameplay/AchievementsManager.h"
#include "world/player/progression/ExperienceManager.h"

using namespace App;
using namespace support;
using engine::KeyCode;

class Progress : public Screens {
protected:
    static ProgressTrackerSaveEntity& Tracker() { return *Saves().progressTrackerSaveEntity; }
    // Leaves out challenges of another duration and those that are neither counting nor claimed,
    // such as abandoned ones. A claimed one still takes up its place on offer.
    static ProgressTrackerSaveEntity::Challenges Offered(ChallengeDuration duration) {
        auto all = Tracker().AllChallenges();
        all.RemoveAll([&](const auto& each) {
            return each->ChallengeDuration != duration ||
                   !(each->IsCounting() || each->State == ChallengeState::Claimed);
        });
        return all;
    }
    // The message names only the type of the challenge, not the challenge itself, so the type is
    // first looked up in the settings by the saved id.
    static void Report(const ChallengeSaveEntity& challenge, int amount) {
        const ChallengeType type = SettingsManager::ChallengeSettings()->Find(challenge.SettingsId)->ChallengeType();
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, {}, type, amount);
    }
    // Goes by way of the pause menu, so it must be called from the game. An ASSERT needs a
    // function that returns nothing, and when it fails it ends only this helper, not the test that
    // called it.
    static void OpenTracker(int tab) {
        Answer(KeyCode::Escape);
        Click("buttonProgressTracker");
        ASSERT_EQ(Shown(), PanelType::ProgressTracker);
        Click(Element("tabs")->Child(tab));
    }
    /// As after a time in the background.
    static void ComeBackAfter(double hours) {
        PassHours(hours);
        engine::Platform::Resumed().Raise();
        StepSeconds(1.2f);
    }
};

TEST_F(Progress, DailyRewardPaysOncePerDayAndTheCycleStartsOver) {
    const auto claimed = [] { return Tracker().DailyRewardsSaveEntity.LastReward; };
    OpenTracker(0);
    Screenshot("progress-daily");
    Answer(KeyCode::Enter);
    // The second Enter asks for the same day's reward again; the count must stay at 1.
    Answer(KeyCode::Enter);
    EXPECT_EQ(claimed(), 1);
    EXPECT_TRUE(Saves().playerSave.GetGunSave(GunType::BubbleGun)->Buyed.Value());
    ComeBackAfter(-3);
    Press(KeyCode::Enter);
    EXPECT_EQ(claimed(), 1) << "the clock was set back a little";
    // The next reward was 24 hours away. With the clock set back by 3 hours the wait grows to 27,
    // instead of starting anew or being over.
    EXPECT_NEAR(engine::Scenes::Find<ProgressTrackerManager>()->DailyRewardsCountDown.CountDownRemaining().seconds,
                27 * 3600, 5);
    // Makes up for the three hours set back, so that the loop starts from the right time.
    PassHours(3);
    std::map<int, int> paid;
    for (int day = 2; day <= 17; ++day) {
        // 25 hours are just past the day's wait.
        ComeBackAfter(day == 2 ? 72 : 25); // three days away still give one reward
        const int before = Money();
        Press(KeyCode::Enter);
        Press(KeyCode::Enter);
        EXPECT_EQ(claimed(), day);
        paid[day] = Money() - before;
    }
    EXPECT_EQ(paid[3], 1500);
    // Day 3 paid 1,500; in the second cycle the same kind of day brings 1,575, which is 5 percent
    // more.
    EXPECT_EQ(paid[17], 1575) << "in the second cycle";
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Pause);
}

TEST_F(Progress, DailyRewardsBeginWithTheLastDayEvenAtFirstSight) {
    // Written into the save before the tracker is first opened, so the list has to be scrolled far
    // to the left on its very first appearance.
    Tracker().DailyRewardsSaveEntity.LastReward = 9;
    Answer(KeyCode::Escape);
    Click("buttonProgressTracker");
    StepSeconds(0.3f);
    EXPECT_LT(engine::RectTransform::Of(Element("content"))->AnchoredPosition().x, -1000);
}

TEST_F(Progress, ClaimedChallengesFillTheTrackWhoseMilestonePaysOnce) {
    const auto monthly = Offered(ChallengeDuration::Monthly);
    ASSERT_EQ(monthly.Count(), 3);
    // 2,000 is enough to finish either challenge. The third one gets nothing and stays open.
    Report(*monthly[0], 2000);
    Report(*monthly[1], 2000);
    OpenTracker(1);
    // Two steps lead on to the monthly challenges.
    Answer(KeyCode::E);
    Answer(KeyCode::E);
    Screenshot("progress-challenges");
    Click("action");
    // The first card has lost its button by now, so the same name finds the next one. The two
    // claims together bring 320 for the track.
    Click("action");
    EXPECT_EQ(monthly[0]->State, ChallengeState::Claimed);
    EXPECT_EQ(Tracker().ChallengeTrackSaveEntity.TrackProgress, 320);
    Click("action"); // only the third has a button left, and it gives up
    EXPECT_EQ(monthly[2]->State, ChallengeState::Abandoned);
    EXPECT_FALSE(Element("action")); // its replacement cools down
    // 0.02 hours are 72 seconds, enough for the replacement to cool down.
    ComeBackAfter(0.02);
    EXPECT_TRUE(Element("action"));

    Click(Element("tabs")->Child(2));
    Screenshot("progress-track");
    Answer(KeyCode::Enter);
    const auto& milestones = Tracker().ChallengeTrackSaveEntity.MilestoneEntities();
    EXPECT_TRUE(milestones[0]->IsCollected);
    EXPECT_FALSE(milestones[4]->IsCollected);
    // Experience is compared before and after a second Enter, to show that the collected milestone
    // doesn't pay again.
    const int experience = Saves().playerSave.Experience.Value();
    Answer(KeyCode::Enter);
    EXPECT_EQ(Saves().playerSave.Experience.Value(), experience);
}

TEST_F(Progress, ExpiredChallengesAreReplacedDuringPlayUnlessTheyCanBeClaimed) {
    const auto daily = Offered(ChallengeDuration::Daily), weekly = Offered(ChallengeDuration::Weekly);
    Report(*daily[0], 1000);
    // The three daily challenges are now in different states: one can be claimed, one has been
    // claimed and one is still open. Only the first may survive the end of the day.
    daily[1]->ClaimChallenge();
    ComeBackAfter(26);
    EXPECT_TRUE(daily[0]->IsReadyToClaim());
    EXPECT_EQ(daily[1]->State, ChallengeState::Abandoned);
    EXPECT_EQ(Offered(ChallengeDuration::Daily).Count(), 3);
    EXPECT_EQ(Offered(ChallengeDuration::Weekly), weekly);
    // Though the player came back after 26 hours, the refresh time is exactly one day after the
    // start. Late visits therefore don't push the daily change further back.
    EXPECT_EQ(Tracker().ChallengeTrackSaveEntity.CategoryRefreshTimes[ChallengeDuration::Daily], Start.AddDays(1));
    Tracker().ChallengeTrackSaveEntity.AddTrackProgress(50);
    ComeBackAfter(-24 * 40);
    EXPECT_EQ(Tracker().ChallengeTrackSaveEntity.TrackProgress, 50) << "the clock was set back";
    // The clock now stands at 26 - 960 + 744 = -190 hours, still before the start. The track is
    // emptied all the same, so its month has to be counted from the time the clock was set back
    // to.
    ComeBackAfter(24 * 31);
    EXPECT_EQ(Tracker().ChallengeTrackSaveEntity.TrackProgress, 0);
}

TEST_F(Progress, ChallengesAreRenewedOnceWhenTheComputerSleptDuringPlay) {
    OpenTracker(1);
    // Turns away from the challenges and back again, because opening the tab is what looks for
    // expired ones here. No resume event is raised in this test.
    const auto look = [] {
        for (const int tab : {0, 1}) Click(Element("tabs")->Child(tab));
        return Offered(ChallengeDuration::Daily);
    };
    const auto first = look();
    PassHours(23);
    EXPECT_EQ(look(), first) << "the day isn't over";
    PassHours(3);
    const auto renewed = look();
    EXPECT_NE(renewed, first);
    for (int again = 0; again < 3; ++again) EXPECT_EQ(look(), renewed);
}

TEST_F(Progress, ChallengesOfAWeekStayAfterTheClockWasOnceAhead) {
    // 245 hours ahead, 21 back and later 113 ahead make 337, that is two weeks and one hour after
    // the start.
    ComeBackAfter(24 * 10 + 5);
    PassHours(-21);
    Restart();
    OpenTracker(1);
    ComeBackAfter(24 * 4 + 17); // an hour after the week's end
    const auto renewed = Offered(ChallengeDuration::Weekly);
    // Each return to the tab is another chance to renew the week's challenges by mistake.
    for (const int tab : {0, 1, 0, 1}) Click(Element("tabs")->Child(tab));
    EXPECT_EQ(Offered(ChallengeDuration::Weekly), renewed);
}

TEST_F(Progress, AchievementsCountRealDeathsPayEachStarOnceAndAreSaved) {
    const auto manager = director->GetManager<AchievementsManager>();
    // A real person has to die from the player's blow, so the whole path from damage to
    // achievement is tested and not only the message.
    SpawnPerson({0, 0, 3})->Health()->ApplyDamageFromPlayer(10000, DamageTypes::Punch);
    EXPECT_EQ((*manager->Achievements.Find("beat_people"))->Progress, 1);
    // Filled up before the money is noted below, so that its own reward stays out of the
    // difference.
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, {}, "earn_money", 1'000'000); // it pays, too
    const int before = Money();
    for (int i = 0; i < 2; ++i)
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, {}, "steal_cars", 999);
    // The three stars pay 6,200 in all, although the message comes twice with far more than is
    // needed. Progress stops at 30 instead of running on to 1,998.
    EXPECT_EQ(Money() - before, 200 + 1000 + 5000);
    Saves().achievementsSaveEntity->Load(); // stored with the money, or a star could be paid twice
    EXPECT_EQ(Saves().achievementsSaveEntity->FindChild("steal_cars")->Progress.Value(), 30);
    OpenTracker(3);
    Screenshot("progress-achievements");
    Click(Element("tabs")->Child(4));
    EXPECT_TRUE(StepUntil([] { return bool(Element("rank")); }, 2));
    Screenshot("progress-leaderboard");
    hero->ExperienceManager()->AddExperienceToReachLevel(9);
    const std::string level = std::to_string(hero->ExperienceManager()->Level());
    Click("top");
    EXPECT_TRUE(StepUntil([] { return bool(Element("score")); }, 2));
    EXPECT_EQ(Element("score")->FindComponent<engine::Text>()->GetText(), level);
}

TEST_F(Progress, CloudCopyOfAchievementsIsMergedAlthoughNoFeatureLoadedIt) {
    engine::Preferences store;
    // Only the separate store gets the 7, under the key that the real entity uses. The copy reads
    // it from there as if it came from the cloud.
    store.SetInt(Saves().achievementsSaveEntity->FindChild("kung_fu")->GetFullParamKey("progress"), 7);
    const auto cloud = Saves().Copy(store);
    const CloudInfoData choice{CloudResolveType::PreferCloud};
    Saves().achievementsSaveEntity.MergeFrom(cloud->achievementsSaveEntity, &choice);
    director->GetManager<AchievementsManager>()->AddProgress("kung_fu", 1, false);
    StepSeconds(0.7f);
    // 7 from the cloud and 1 from play. A merge that was lost or overwritten when the achievements
    // were loaded would leave 1.
    EXPECT_EQ(Saves().achievementsSaveEntity->FindChild("kung_fu")->Progress.Value(), 8);
}

TEST_F(Progress, PauseAsksForARatingThreeTimesAtMost) {
    RateAppStateInfo& state = Saves().historySave.rateAppStateInfo;
    const int playTime = SettingsManager::GameSettings()->RateAppSettings.PlayDurationInSeconds();
    // Round 0 is the new player, rounds 1 to 3 bring the prompt, and round 4 must go straight to
    // the pause menu. The play time is filled up again before each later round, so that only the
    // number of prompts can stop it.
    for (int prompt = 0; prompt <= 4; ++prompt) {
        if (prompt > 0) state.SetPlayTime(float(playTime)); // before that he is a new player
        Answer(KeyCode::Escape);
        StepSeconds(0.6f);
        ASSERT_EQ(Shown(), prompt > 0 && prompt <= 3 ? PanelType::RateAppPrompt : PanelType::Pause) << prompt;
        if (Shown() == PanelType::RateAppPrompt) {
            // The button for a final no is offered only with the third prompt.
            EXPECT_EQ(bool(Element("m_ButtonNo")), prompt == 3);
            Answer(KeyCode::Escape);
            StepSeconds(0.6f);
        }
        ASSERT_EQ(Shown(), PanelType::Pause);
        Click("buttonResume");
        StepSeconds(0.6f);
    }
}

TEST_F(Progress, PromoCodeIsRedeemedOnceWithinItsPeriod) {
    const auto manager = director->Sceneling()->AddComponent<PromoCodeManager>();
    director->Register(engine::Ref<IGameplayManager>(manager));
    // True only if the first callback was given a text; the second one is ignored, so a refusal
    // leaves the message empty.
    const auto redeem = [&](const char* code) {
        std::string message;
        manager->TryReceivePromo(code, [&](auto& text) { message = text; }, [](auto&) {});
        return !message.empty();
    };
    const int boxes = LootSystemManager::GetTotalCount(Saves().playerSave);
    EXPECT_FALSE(redeem("NOPE"));
    // Ten years later the code has run out. That refusal must not use it up, as it is accepted
    // once the clock is back at the start.
    PassHours(24 * 365 * 10);
    EXPECT_FALSE(redeem("07734"));
    engine::DateTime::Freeze(Start);
    EXPECT_TRUE(redeem("07734"));
    EXPECT_FALSE(redeem("07734"));
    EXPECT_EQ(LootSystemManager::GetTotalCount(Saves().playerSave), boxes + 1);
}
