/*
 * Tests what adverts bring the player and when they may be shown: doubled prizes, items after a
 * respawn, offers with waiting times, interstitials and the banner. The local advert service is
 * steered by its settings, such as whether adverts exist and are watched to the end, and the tests
 * compare the money before and after. The basic prize must not depend on the advert. Waiting times
 * and day limits are tried by moving the clock, also backwards.
 */
#include "Screens.h"
#include "activities/loot/DoubledRewardManager.h"
#include "activities/loot/RewardManager.h"
#include "engine/ui/Text.h"
#include "foundation/gui/PanelType.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/services/ads/BannerUI.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/damage/Health.h"
#include "world/population/PlayerRespawner.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Services;

class Rewards : public Screens {
protected:
    // An advert has to be loaded before a test offers one, so this is done for each test here.
    Rewards() { LoadAdverts(); }
};

TEST_F(Rewards, HackingRewardIsPaidOnceAndDoubledOnlyByAWatchedAdvert) {
    struct Case {
        KeyCode key;
        bool isWatchedToTheEnd;
        int paid;
    };
    // Only Enter with an advert watched to the end brings 200. Breaking it off or leaving with
    // Escape keeps the 100 that were paid at once.
    for (const Case& each :
         {Case{KeyCode::Enter, true, 200}, {KeyCode::Enter, false, 100}, {KeyCode::Escape, true, 100}}) {
        Services::Local().watchesAdverts = each.isWatchedToTheEnd;
        const int before = Money();
        director->GetManager<RewardManager>()->AssignHackingReward(100, "Ad.DoubleReward");
        EXPECT_EQ(Money() - before, 100) << "whoever quits now has it";
        StepSeconds(0.6f);
        Screenshot("reward-result");
        Press(each.key);
        // Escape starts no advert, so there is none to wait for.
        if (each.key == KeyCode::Enter) WaitForAdvertToEnd();
        EXPECT_EQ(Shown(), PanelType::Game);
        EXPECT_EQ(Money() - before, each.paid);
    }
}

TEST_F(Rewards, DoubledRewardIsNotLostWhenNoAdvertIsThere) {
    const auto manager = director->GetManager<DoubledRewardManager>();
    // The first round uses up the advert already loaded and pays double. The second has none left,
    // and the player still gets his simple 300.
    for (const int paid : {600, 300}) {
        const int before = Money();
        manager->SetRewards(300, 5, "Ad.DoubleReward");
        manager->Pay();
        Views()->ShowView(PanelType::DoubledRewardView);
        Services::Local().hasAdverts = false; // one is loaded, and no other will come
        Answer(KeyCode::Enter);
        StepSeconds(1.2f);
        EXPECT_EQ(Money() - before, paid);
    }
}

TEST_F(Rewards, AdvertsDoubleOnlySoManyPrizesADay) {
    const auto manager = director->GetManager<DoubledRewardManager>();
    for (const int paid : {600, 600, 300}) {
        // A new advert is loaded for each round, so the third is held back by the day's limit of
        // two and not by a lack of adverts.
        LoadAdverts();
        const int before = Money();
        manager->SetRewards(300, 5, "Ad.DoubleFightPrize");
        manager->Pay();
        Views()->ShowView(PanelType::DoubledRewardView);
        StepSeconds(0.6f);
        Screenshot("reward-doubled" + std::to_string(paid));
        Press(KeyCode::Enter);
        StepSeconds(1.2f);
        EXPECT_EQ(Money() - before, paid);
        EXPECT_EQ(Shown(), PanelType::Game);
    }
}

TEST_F(Rewards, AfterARespawnAdvertsUnlockLostItemsAWeaponAndAVehicleInTurn) {
    Saves().playerSave.Score.SetValue(1000);
    hero->Health()->Kill({}, DamageTypes::Punch, 0);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Respawn; }));
    EXPECT_LT(Money(), 1000);
    Screenshot("reward-respawn");
    Click("rewards");
    ASSERT_EQ(Shown(), PanelType::RewardSelection);
    // The three offers come in turn: first what was lost, then a weapon, then a vehicle.
    for (const char* button : {"watch0", "watch1", "watch2"}) {
        Screenshot(std::string("reward-") + button);
        Click(button);
        WaitForAdvertToEnd();
    }
    EXPECT_EQ(Money(), 1000);
    const auto& won = director->GetManager<RewardManager>()->Rewards();
    ASSERT_EQ(won.Count(), 2);
    // The lost items aren't in the manager's list, so its numbers lag one behind the buttons:
    // place 1 shows `won[0]`, and the vehicle of place 2 is `won[1]`.
    EXPECT_EQ(Element("collected1")->FindComponent<engine::Text>()->GetText(), won[0]);
    EXPECT_TRUE(std::ranges::any_of(VehicleSpawnerBase::GetCategoryItems(VehicleCategory::SportCar),
                                    [&](const auto& car) { return car->Name() == won[1]; }))
        << won[1];
    // The list holds only a name. The delivery must then put a vehicle of just that name into the
    // scene.
    HaveSomethingDelivered();
    engine::List<engine::Ref<VehicleComponents>> vehicles;
    engine::Scenes::FindAll(vehicles);
    EXPECT_TRUE(vehicles.Find([&](const auto& vehicle) { return vehicle->Settings()->Name() == won[1]; }));
}

TEST_F(Rewards, OffersWaitByDelayDayLimitAndFreeTimer) {
    const auto manager = AdvertisimentManager::Instance();
    RewardedAdOffer delayed, limited, free;
    // Three kinds of offer: one with a delay between adverts, one with a limit per day and one
    // that is free from time to time.
    ASSERT_TRUE(delayed.Bind("Ad.ShopMoney") && limited.Bind("Ad.LuckyWheel") && free.Bind("Ad.Gift"));
    EXPECT_EQ(free.Refresh(), AdItemState::Reward);
    for (const char* id : {"Ad.ShopMoney", "Ad.Gift", "Ad.LuckyWheel", "Ad.LuckyWheel"}) manager->SaveData(id);
    EXPECT_EQ(free.Refresh(), AdItemState::Ready); // the free reward stamped only its own time
    EXPECT_EQ(limited.Refresh(), AdItemState::Ready);
    manager->SaveData("Ad.LuckyWheel");
    // The third use fills the day's limit. Setting the clock back by six minutes must not end the
    // delay.
    PassHours(-0.1);
    EXPECT_EQ(delayed.Refresh(), AdItemState::Waiting) << "the clock was set back a little";
    PassHours(0.2);
    EXPECT_EQ(limited.Refresh(), AdItemState::Waiting);
    EXPECT_EQ(delayed.Refresh(), AdItemState::Waiting);
    // 0.1 hours back and 0.2 forward leave 6 minutes since the advert. With 4 still to wait, the
    // delay is 10 minutes in all.
    EXPECT_EQ(delayed.Result.WaitingTick, engine::TimeSpan::FromMinutes(4).ticks);
    PassHours(24); // with the game running
    EXPECT_EQ(limited.Refresh(), AdItemState::Ready);
    manager->SaveData("Ad.LuckyWheel");
    EXPECT_EQ(limited.Refresh(), AdItemState::Ready); // yesterday's do not count
    EXPECT_EQ(delayed.Refresh(), AdItemState::Ready);
    EXPECT_EQ(free.Refresh(), AdItemState::Reward);

    constexpr double Years = 24 * 365 * 4; // a clock that was wrong for a while
    PassHours(Years);
    for (const char* id : {"Ad.ShopMoney", "Ad.Gift", "Ad.LuckyWheel", "Ad.LuckyWheel", "Ad.LuckyWheel"})
        manager->SaveData(id);
    EXPECT_EQ(limited.Refresh(), AdItemState::Waiting);
    // The stamps now lie four years ahead. They must be dropped, or the offers would be closed for
    // years; a few minutes back, as above, still counted as waiting.
    PassHours(-Years);
    EXPECT_EQ(limited.Refresh(), AdItemState::Ready);
    EXPECT_EQ(delayed.Refresh(), AdItemState::Ready);
    EXPECT_EQ(free.Refresh(), AdItemState::Reward);
}

TEST_F(Rewards, InterstitialCountsDownShowsItsInfoAndKeepsItsInterval) {
    const auto provider = ServiceLocator::Get<AdvertisementProvider>();
    provider->Reklam(false, false);
    EXPECT_FALSE(StepUntil([] { return Services::IsLoopFrozen(); }, 0.3f)); // the local service has none by default
    Services::Local().hasUnaskedAdverts = true;
    // With the unasked adverts switched on, showing a rewarded one also gets an interstitial
    // loaded. The next refusal is then due to the interval, of which about two minutes are left.
    provider->Reward(); // showing one asks for every advert that is missing
    WaitForAdvertToEnd();
    provider->Reklam(false, false);
    EXPECT_FALSE(StepUntil([] { return Services::IsLoopFrozen(); }, 0.3f));
    EXPECT_NEAR(provider->GetMinTimeToNextAds(), 119, 1);
    // Called directly, it shows the advert although the interval is still running. The 2.5 seconds
    // cover the countdown before it starts.
    provider->AdInterstitial_Internal(true, true);
    StepSeconds(2.5f);
    WaitForAdvertToEnd();
    EXPECT_EQ(Shown(), PanelType::AdsInfoView);
}

TEST(Banner, NeedsALargeSharpScreen) {
    // A missing result becomes 0 and fails the comparison. The next two lines each change one
    // thing: 190 instead of 400 is not sharp enough, and 1280 by 720 is too small even at 400.
    EXPECT_NEAR(BannerUIManager::Measure(2340, 1080, 400, 2.17f).value_or(0), 84.85f, 0.01f);
    EXPECT_FALSE(BannerUIManager::Measure(2340, 1080, 190, 2.17f));
    EXPECT_FALSE(BannerUIManager::Measure(1280, 720, 400, 1.78f));
}
