/*
 * Checks the settings catalogues in two ways. Most tests build a small catalogue from JSON, or put
 * one in place of a global catalogue for a while, and follow the rules for lookup, fallback,
 * limits and rounding on it. Others walk through the global catalogues themselves and make sure
 * that the IDs in one of them lead to something in another. Language and clock are shared by the
 * whole process, so a test that changes them sets them back before it ends.
 */
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/managers/VendorItemCreatorProvider.h"
#include "engine/platform/Platform.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/records/BoringContract.h"
#include "foundation/records/ChallengeTrackItem.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/services/achievements/AchievementSettings.h"
#include "foundation/settings/ResourcesSettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "foundation/settings/catalogues/BuildShopSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/DogSettings.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/settings/catalogues/GameEventSettings.h"
#include "foundation/settings/catalogues/InvestmentSettings.h"
#include "foundation/settings/catalogues/InvestmentsPreset.h"
#include "foundation/settings/catalogues/MinigameSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/PromoCodeSettings.h"
#include "foundation/settings/catalogues/QuestProviderSettings.h"
#include "foundation/settings/catalogues/RateAppSettings.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "foundation/settings/catalogues/SalonSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "settings/Made.h"

using namespace App;

namespace {

/// Puts other records into a global catalogue for the length of a test.
template <class Catalogue>
struct Instead {
    // The old records are taken in the initializer list, before the body overwrites them. Only the
    // contents change and the catalogue object stays, so code that reaches it through
    // SettingsManager sees the new records.
    Instead(const engine::Ref<Catalogue>& catalogue, std::string_view json)
        : catalogue(catalogue), own(catalogue->Items()) {
        catalogue->Items() = Make<Catalogue>(json)->Items();
    }
    // Runs on each way out of the test, including the early return of a failed ASSERT, so later
    // tests find the old records again.
    ~Instead() { catalogue->Items() = own; }
    engine::Ref<Catalogue> catalogue;
    // The decay drops the reference that Items() may return. With a reference kept here, the old
    // records would be lost as soon as the new ones are assigned.
    std::decay_t<decltype(std::declval<Catalogue>().Items())> own;
};

}

TEST(Loot, TitlesMayDrawFromOtherTables) {
    // Titles 2 and 3 are Oskiro and Pelmar. Table A sends both to B, and its later entry for title
    // 2 is not reached because the first match counts. The empty entry matches no title.
    Instead tables(SettingsManager::LootTablesSettings(), R"({"items": [
        {"id": "A", "lootTableItems": [{"lootItemID": "a"}], "gameTitleAlternativeTables": [{}, {"gameTitles": [2, 3], "gameTitleAlternativeTableID": "B"}, {"gameTitles": [2], "gameTitleAlternativeTableID": "A"}]},
        {"id": "B", "lootTableItems": [{"lootItemID": "b"}], "gameTitleAlternativeTables": [{"gameTitles": [2], "gameTitleAlternativeTableID": "C"}, {"gameTitles": [3], "gameTitleAlternativeTableID": "A"}]},
        {"id": "C", "lootTableItems": [{"lootItemID": "c"}]}]})");
    const auto table = SettingsManager::LootTablesSettings()->Find("A");
    const struct {
        GameTitle title;
        const char *next, *rows;
    } cases[] = {{GameTitle::Vandrel, "A", "a"},
                 {GameTitle::Oskiro, "B", "c"},
                 {GameTitle::Pelmar, "B", "b"}}; // the last one leads round in a circle
    // GetLootTableID() takes one step, while GetRows() follows the tables to the end: for Oskiro
    // A, B, C. For Pelmar B points back to A, where the walk has already been, so it stops at B
    // and gives its rows.
    for (const auto& [title, next, rows] : cases) {
        EXPECT_EQ(table->GetLootTableID(title), next);
        EXPECT_EQ(table->GetRows(title)[0].lootItemID, rows);
    }
    // No catalogue has a loot item "a", and the lookup answers with an empty reference.
    EXPECT_FALSE(table->lootTableItems[0].LootItemSettingsItem());

    std::optional<CurrencyType> currency;
    EXPECT_TRUE(TryParse(LootCategory::HorsesRaceMoney, currency));
    EXPECT_EQ(currency, CurrencyType::HorseRaceMoney);
    // The optional still holds HorseRaceMoney from the call before, so a failed TryParse() has to
    // empty it.
    EXPECT_FALSE(TryParse(LootCategory::CasinoMoney, currency) || currency || IsCurrency(LootCategory::CasinoMoney));
}

TEST(Rewards, TheChallengeTrackAddsUp) {
    ChallengeTrackSettingsItem track;
    ASSERT_TRUE(engine::Records::Restore(
        track,
        R"({"startProgressWeight": {"weight": 1}, "middleProgressWeight": {"weight": 1}, "milestoneProgressWeight": {"weight": 2}, "rewardsTierPattern": [1, 1, 2]})"));
    // The weights 1, 1 and 2 give 10, 10 and 20 for a total of 100. Of 101 one point is left over,
    // and it goes to the start so that the total is still met. The first pair spells out its type,
    // which lets the compiler read the bare braces after it as pairs too.
    for (const auto& [total, start] : {std::pair(100, 10), {101, 11}}) {
        track.totalTrackProgress = total;
        track.RefreshTrackProgressAmounts();
        EXPECT_EQ(track.StartProgress()->ChallengeProgressAmount, start);
        EXPECT_EQ(track.MiddleProgress()->ChallengeProgressAmount, 10);
        EXPECT_EQ(track.MilestoneProgress(), 20);
    }

    // Just one reward of tier 1 can be drawn, so the random choice has a certain result: "Gone"
    // names a vehicle that does not exist and "Off" is disabled.
    const auto pool = Make<ProgressTrackRewards>(R"({"items": [
        {"id": "Chips", "tier": 1, "reward": {"currencySettingId": "Currency.RouletteMoney", "rewardAmount": 5}},
        {"id": "Gone", "tier": 1, "reward": {"rewardType": 2, "vehicleSettingId": "No such car"}},
        {"id": "Off", "tier": 1, "isDisabled": true, "reward": {"currencySettingId": "Currency.Money"}}]})");
    EXPECT_EQ(pool->GetRandomReward(1, true)->ID(), "Chips");
    // With false as the second argument the chips drop out as well, and tier 2 has no rewards.
    // Both draws then give nothing instead of failing.
    EXPECT_FALSE(pool->GetRandomReward(1, false) || pool->GetRandomReward(2, true));
}

TEST(Rewards, DaysGoRoundAndPayMoreEachTime) {
    const auto calendar = Make<DailyRewardsSettings>(
        R"({"items": [{}, {"useCycleMultiplier": false, "rewards": [{"xpAmount": 7}, {"rewardType": 3, "weaponSettingId": "Weapon.Pistol", "xpAmount": 9}]}, {}]})");
    // Days count from zero and wrap round: with three items, day 4 is 4 % 3 = 1. An empty calendar
    // has nothing to wrap round and gives no reward.
    EXPECT_EQ(calendar->GetDailyReward(4), &calendar->items[1]);
    EXPECT_FALSE(Make<DailyRewardsSettings>("{}")->GetDailyReward(4));
    // Each finished cycle adds 5% of the base amount, without compounding: two cycles make 500
    // into 550. Fractions are cut off, so 25 becomes 26 and not 26.25.
    for (const auto& [cycle, amount, more] : {std::tuple(0, 500, 500), {2, 500, 550}, {1, 25, 26}})
        EXPECT_EQ(calendar->DailyRewardIncrease(cycle, amount), more);

    // A reference, so that SetCycleCount() below changes the calendar's own item.
    DailyRewardItem& day = calendar->items[1];
    EXPECT_EQ(day.XpAmount(), 30); // a currency without an ID is replaced by the money of the first day
    // The cycle also chooses among the rewards of the day: 5 % 2 = 1 is the pistol. Its 9 points
    // stay 9, since this day has its cycle multiplier switched off.
    day.SetCycleCount(5);
    EXPECT_EQ(day.XpAmount(), 9);
    EXPECT_EQ(day.Reward()->GetTitle(), "PISTOL");

    const auto missing = DailyRewardItem::GenerateMissingReward(3).Reward();
    EXPECT_EQ(missing->RewardAmount(), 3000);
    EXPECT_EQ(missing->XpAmount(), 40);
    EXPECT_EQ(missing->GetTitle(), "3,000 ₡");

    // The second argument decides whether chips may be given. Where they may not, a reward of 1000
    // takes their place.
    RewardsHelper chips{.currencySettingId = "Currency.RouletteMoney", .rewardAmount = 5};
    EXPECT_EQ(chips.NewProgressRewardItem(false, true)->RewardAmount(), 5);
    EXPECT_EQ(chips.NewProgressRewardItem(false, false)->RewardAmount(), 1000);
    RewardsHelper car{.rewardType = ProgressRewardType::Vehicle, .vehicleSettingId = "No such car"};
    // The first argument decides what becomes of a reward whose settings are not found: with false
    // the item is made but disabled, with true it is replaced by the 1000. A check for broken IDs
    // therefore has to pass false.
    EXPECT_TRUE(car.NewProgressRewardItem(false, true)->IsDisabled());
    EXPECT_EQ(car.NewProgressRewardItem(true, true)->RewardAmount(), 1000);
}

TEST(Rewards, ChallengesHaveNumbersForEachDuration) {
    const auto challenges = Make<ChallengeSettings>(
        R"({"items": [{"challengeType": 82}, {"activeDurations": 5, "challengeSpecifics": [{"challengeDuration": 1, "targetValue": 3, "rewardAmount": 8}]}]})");
    // The record has no ID of its own, and UpdateId() derives one from the challenge type.
    challenges->Items()[0].UpdateId();
    EXPECT_EQ(challenges->Items()[0].ID(), "BuyStickyRocket");
    // This record lists no specifics, yet the search still finds some for the month, so the caller
    // gets a usable answer.
    EXPECT_TRUE(challenges->Items()[0].FindDurationSpecifics(ChallengeDuration::Monthly));
    EXPECT_EQ(challenges->Items()[1].RewardAmount(ChallengeDuration::Daily), 8);
    // Only the daily duration has numbers here. Another one gives 0 instead of those of the day.
    EXPECT_EQ(challenges->Items()[1].TargetValue(ChallengeDuration::Monthly), 0);

    // 90061 seconds are 86400 + 3600 + 60 + 1, so days, hours, minutes and seconds are one each.
    const BoringContract contract(90061);
    EXPECT_EQ(contract.remainingTime(), (std::array{1, 1, 1, 1}));
    // Parts that are zero are left out, and the space in front of the first part belongs to the
    // text.
    EXPECT_EQ(BoringContract(3600).simplifiedTimeText(), " 1 h");
    // Fractions of a second are cut off, not rounded up.
    EXPECT_EQ(BoringContract(engine::TimeSpan::FromSeconds(59.9)).TotalSeconds(), 59);
}

TEST(Events, AreDueBetweenTheirDates) {
    const auto events = Make<GameEventItemsSettingsAsset>(R"({"items": [
        {"id": "Fair", "m_Start": "2026-12-24 18:00:00", "m_End": "2026-12-26 00:00:00", "m_StartAction": "2026-12-25", "m_MaxRepeat": 3, "m_IsTerminateOnCompletedRepeat": true}]})");
    // A reference into the catalogue, so the changes made to it below are also what
    // events->Check() reads.
    TimeEventSettingsItem& fair = events->Items()[0];
    const engine::DateTime start = *fair.Start(), end = *fair.End();
    // Both ends belong to the event: it is on at the exact start and at the exact end, and off one
    // tick outside them. The action begins on the 25th, after the start, so the event can be on
    // while its action is still to come.
    const struct {
        engine::DateTime now;
        bool isBefore, isBetween, isAfter, isBeforeAction;
    } cases[] = {{start + engine::TimeSpan{-1}, true, false, false, true},
                 {start, false, true, false, true},
                 {end, false, true, false, false},
                 {end + engine::TimeSpan{1}, false, false, true, false}};
    for (const auto& [now, isBefore, isBetween, isAfter, isBeforeAction] : cases) {
        // The dates of the catalogue are in local time, while the clock is frozen in universal
        // time. Without the conversion the limits would shift with the time zone of the machine.
        engine::DateTime::Freeze(now.ToUniversal());
        EXPECT_EQ(fair.IsBefore(), isBefore) << now.ToText();
        EXPECT_EQ(fair.IsBetween(), isBetween) << now.ToText();
        EXPECT_EQ(fair.IsAfter(), isAfter) << now.ToText();
        EXPECT_EQ(fair.IsBeforeAction(), isBeforeAction) << now.ToText();
    }
    // Lets the clock go again, as later tests would otherwise run at the last frozen moment.
    engine::DateTime::Freeze({});

    // The limit of 3 and the termination flag are set in the record, but they count only once the
    // repeat is active. From then on 2 repeats are within the limit and 3 are not.
    EXPECT_FALSE(fair.IsMaxRepeatLimitExceeded(9) || fair.IsTerminateOnCompletedRepeat());
    fair.m_IsActiveRepeat = true;
    EXPECT_TRUE(!fair.IsMaxRepeatLimitExceeded(2) && fair.IsMaxRepeatLimitExceeded(3) &&
                fair.IsTerminateOnCompletedRepeat());

    events->Check();
    // A date that can't be read makes the event not due and does not throw while the game asks for
    // it. Check() is the place that reports it.
    fair.m_End = "Christmas";
    EXPECT_FALSE(fair.IsBetween());
    EXPECT_THROW(events->Check(), engine::Error);

    const auto codes = Make<PromoCodeSettings>(
        R"({"items": [{"id": "HELLO", "m_ValidFrom": "2026-01-01", "m_ValidTo": "2026-02-01 12:00:00"}, {"id": "BROKEN", "m_ValidTo": "soon"}]})");
    // The last moment is still valid and one tick later is not. A code whose end can't be read is
    // not valid at all, and the lookup minds upper and lower case.
    const auto last = engine::DateTime::Of(2026, 2, 1, 12);
    EXPECT_TRUE((*codes)["HELLO"]->IsValid(last));
    EXPECT_FALSE((*codes)["HELLO"]->IsValid(last + engine::TimeSpan{1}) || (*codes)["BROKEN"]->IsValid(last) ||
                 (*codes)["hello"]);
    // The new code is left in m_PromoCode, not returned to the test.
    codes->GenerateUniquePromoCode();
    EXPECT_EQ(codes->m_PromoCode.size(), 5u);
}

TEST(Farm, AnimalPricesRise) {
    const auto breeds = Make<BreedAnimalSettings>(
        R"({"items": [{"nameID": 50000, "blueprintVariantsNamesIDs": [50001], "blueprintVariantsBaseSellPrice": [100], "blueprintVariantsSellPriceLevelMult": [0.5], "maxLevel": 4}]})");
    BreedAnimalSettingsItem& breed = breeds->Items()[0];
    // The base price grows by half of itself for each level above the first: 100 * (1 + 0.5 * 2) =
    // 200 at level 3. The offset is a percentage of that result, so -5 gives 190, and +10 on the
    // 100 of level 1 gives 110.
    for (const auto& [level, offset, price] : {std::tuple(3, 0.0f, 200), {3, -5.0f, 190}, {1, 10.0f, 110}})
        EXPECT_EQ(breed.GetSellPrice(0, level, offset), price);
    EXPECT_EQ(breed.GetNeededSecondsToNextLevel(0), 150);
    EXPECT_EQ(breed.GetNeededSecondsToNextLevel(1), 240);
    EXPECT_EQ(breed.GetVariantName(0), "Money");
    EXPECT_EQ(breed.PossibleBehaviors().First(), AnimalBehaviour::FleeAfterHit);
    // The limit of the catalogue is 10 although its only breed has a maxLevel of 4.
    EXPECT_EQ(breeds->GetMaxLevel(), 10);
    EXPECT_FALSE(Make<GrownPlantSettings>(R"({"items": [{"id": "Wheat"}]})")->Contains("wheat"));
    EXPECT_EQ(AnimalGoodsPresetData().GetIncrementedValue(1, 0), 60);
}

TEST(Dogs, LearnByTheirTable) {
    const auto dogs = Make<DogSettings>(R"({"expTable": [0, 100, 300]})");
    // Levels start at 1, and a row of the table is the experience at which its level begins: 99 is
    // still level 1 and 100 is level 2. Experience beyond the last row stays at the last level.
    for (const auto& [experience, level] : {std::pair(0, 1), {99, 1}, {100, 2}, {5000, 3}})
        EXPECT_EQ(dogs->GetLevel(experience), level);
    // Level 2 reads the second row. Levels outside the table, below or above, need 0.
    for (const auto& [level, experience] : {std::pair(0, 0), {2, 100}, {4, 0}})
        EXPECT_EQ(dogs->GetRequiredExp(level), experience);
    // Without a table each dog is at the first level.
    EXPECT_EQ(Make<DogSettings>("{}")->GetLevel(50), 1);
}

TEST(Languages, ChangesReachQueriesAndListeners) {
    const auto dogs = Make<DogSettings>(R"({"items": [{"breedID": 50000}]})");
    LootItemSettingsItem loot;
    loot.SetTitleID(50000);
    LootBoxSettingsItem box;
    box.titleID = 50000;
    EXPECT_EQ(loot.Title() + box.Title() + dogs->Items()[0].Breed(), "MoneyMoneyMoney");
    LocalizationManager::Instance().Load("de");
    // Only the loot box looks its title up at each call. The loot item and the dog keep the text
    // they got when their ID was set or loaded, so they still show the old language.
    EXPECT_EQ(loot.Title() + box.Title() + dogs->Items()[0].Breed(), "MoneyGeldMoney");
    // The catalogue has to be told of the change, and then renews the texts its records keep.
    dogs->LanguageChanged();
    EXPECT_EQ(dogs->Items()[0].Breed(), "Geld");
    // The manager is shared, and tests that compare English texts depend on this.
    LocalizationManager::Instance().Load("en");
}

TEST(Languages, GiveEachSkillWeaponAndVehicleANameOfItsOwn) {
    engine::List<engine::Ref<SettingsItem>> vehicles;
    SettingsManager::VehicleSettings()->GetSettings(vehicles);
    // English comes last so that it is the loaded language when the test ends.
    for (const char* language : {"fr", "es", "pt", "cs", "zht", "zhs", "de", "it", "ko", "ru", "jp", "vt", "en"}) {
        LocalizationManager::Instance().Load(language);
        std::map<std::string, int> ids;
        const auto check = [&](int id) {
            const std::string& name = LocalizationManager::GetLocalizedText(id);
            // try_emplace() keeps the first ID stored under a name and returns that entry. The
            // same ID seen twice passes, while another ID with the same name fails and is reported
            // with its language.
            EXPECT_EQ(ids.try_emplace(name, id).first->second, id) << language << ": " << name;
        };
        for (const SkillSettingsItem& skill : SettingsManager::SkillSettings()->Items()) check(skill.NameID());
        // The names are forgotten between the kinds, so a skill and a weapon may share one.
        ids.clear();
        for (const WeaponSettingsItem& weapon : SettingsManager::WeaponSettings()->Items()) check(weapon.NameID());
        ids.clear();
        for (const auto& vehicle : vehicles) check(vehicle.As<VehicleSettingsItem>()->TitleID());
    }
}

TEST(Businesses, AreImportedOnce) {
    InvestmentsPreset preset;
    preset.m_IsAvailable = true;
    // The flag alone is not enough: a preset without investments is not available.
    EXPECT_FALSE(preset.IsAvailable());
    Instead businesses(SettingsManager::InvestmentSettings(),
                       R"({"items": [{"id": "Shop", "m_Levels": [{}, {}]}, {"id": "Off", "isDisabled": true}, {}]})");
    preset.ImportAllInvestments();
    // The second import must add nothing. Of the three records only "Shop" counts, as one is
    // disabled and one has no ID.
    preset.ImportAllInvestments();
    ASSERT_EQ(preset.Investments().Count(), 1);
    EXPECT_TRUE(preset.IsAvailable());
    InvestmentSettingsItem& shop = businesses.catalogue->Items()[0];
    // The levels get their numbers here from their place in the list, counted from 1, so the
    // second of two is level 2.
    shop.Initialize();
    EXPECT_EQ(shop.Levels().Last().Level, 2);
}

TEST(Jobs, LevelsBeyondTheTableKeepItsLastRow) {
    PoliceJobSettings jobs;
    // A table without rows has no last row to fall back on and gives an empty reference, which
    // callers have to expect.
    EXPECT_FALSE(jobs[1]);
    ASSERT_TRUE(engine::Records::Restore(
        jobs, R"({"m_Levels": [{"m_RewardEliminate": 1}, {"m_RewardEliminate": 2}, {"m_RewardEliminate": 3}]})"));
    // Levels count from 1. Those below take the first row and those above take the last, so level
    // 9 pays the 3 of level 3.
    for (const auto& [level, reward] : {std::pair(-4, 1), {0, 1}, {1, 1}, {2, 2}, {3, 3}, {9, 3}})
        EXPECT_EQ(jobs[level]->RewardEliminate(), reward) << level;

    LevelSettings level;
    level.SetEndlessLevel(7, 1440, 72, 3);
    LevelProgress progress;
    progress.AddLevelExp(80);
    progress.AddCostsEarnerd(900);
    // Check() holds the progress to what the level asks for: 80 points of experience are cut to
    // 72, and the 900 earned stay as they are.
    progress.Check(level);
    EXPECT_EQ(progress.Experience, 72);
    EXPECT_EQ(progress.CostsEarned, 900);
}

TEST(Adverts, OnlyPlacesThatAreSwitchedOnAreFound) {
    const auto adverts = Make<AdsInGameSettings>(
        R"({"m_RewardedAds": [{"id": "Twin", "isDisabled": true}, {"id": "Twin", "m_Data": {"m_AdsRestrictionType": 1, "m_HasDailyLimitDelayBetweenAds": true}}, {"id": "Off", "isDisabled": true}]})");
    const auto found = (*adverts)["Twin"];
    // The first "Twin" is disabled, so the search goes on to the second. Comparing addresses shows
    // that the record in the list itself is found, not a copy.
    EXPECT_EQ(found.Get(), &adverts->m_RewardedAds[1]);
    EXPECT_FALSE(adverts->FindItem("Off"));
    // The flag for the delay is set in the record, but under this type of restriction it has no
    // effect.
    EXPECT_FALSE(found->Data().IsDelayBetweenDailyLimit());
    // Only an advert that is ready has a text. The other states answer 0.
    for (const auto& [state, text] :
         {std::pair(AdItemState::Ready, 4015), {AdItemState::Waiting, 0}, {AdItemState::Disabled, 0}})
        EXPECT_EQ(found->Data().GetTextIDByAdStateItem(state), text);
}

TEST(Stores, UnlistedTitleHasNoStorePage) {
    RateAppDataSettings pages;
    // Without a store address there is no link, not one made of the application ID alone.
    EXPECT_EQ(pages.URL(), "");
    pages.m_Android.m_Store_URL = "https://store.example/?id=";
    EXPECT_EQ(pages.URL(), "https://store.example/?id=" + engine::Platform::ApplicationId());
}

TEST(Achievements, GiveThreeStars) {
    const auto achievements = Make<AchievementSettings>(
        R"({"Achievements": [{"id": "work", "OneStarReward": {"TargetValue": 10, "MoneyReward": 5}, "TwoStarReward": {"TargetValue": 20, "MoneyReward": 6}, "ThreeStarReward": {"TargetValue": 40}}]})");
    const auto work = achievements->GetAchievement("work");
    // Target and money belong to the next star still to be won: at 9 that is the first (9 of 10 is
    // 90%), at 10 the second (10 of 20 is 50%). With all three stars nothing is left to reach, so
    // both are 0.
    const struct {
        int progress, stars, target, money, percent;
    } cases[] = {{9, 0, 10, 5, 90}, {10, 1, 20, 6, 50}, {40, 3, 0, 0, std::numeric_limits<int>::min()}};
    for (const auto& [progress, stars, target, money, percent] : cases) {
        work->Progress = progress;
        EXPECT_EQ(work->GetStarCount(), stars);
        EXPECT_EQ(work->GetTargetProgress(), target);
        EXPECT_EQ(work->GetMoneyReward(), money);
        EXPECT_EQ(work->GetProgressPercentage(), percent);
    }
}

namespace {

struct OneOfEach final : VendorItemCreatorProvider {
    struct Creator final : VendorItemCreatorBase {
        using VendorItemCreatorBase::VendorItemCreatorBase;
        std::string CreatorID() const override { return "OneOfEach"; }
    };
    using VendorItemCreatorProvider::VendorItemCreatorProvider;
    // Knows one creator only and answers nullptr for other IDs, which is how the test gets a shop
    // part whose creator can't be found.
    std::unique_ptr<VendorItemCreatorBase> GetOrCreateInstance(std::string_view id) override {
        return id == "OneOfEach" ? std::make_unique<Creator>(m_GameplayDirector) : nullptr;
    }
};

// A space follows each ID, the last one too, so expected texts end with a space.
std::string IDs(const ShopItemsSettings::VendorItems& items) {
    std::string ids;
    for (const auto& item : items) ids += item->Product()->ID() + " ";
    return ids;
}

}

TEST(Boosters, TextsOfTheirOwnNameWhatTheyGive) {
    for (BoosterSettingItem& booster : SettingsManager::BoosterSettings()->Items()) {
        SCOPED_TRACE(booster.ID());
        // A generated description speaks of the attributes alone, so a booster that also extends
        // skills needs a text of its own. Such a text must name each attribute value in the form
        // "+5%", or it would promise something else than the booster gives.
        if (booster.IsAutoGenerateDescription()) {
            EXPECT_TRUE(booster.ExtendeSkillIDs().IsEmpty()) << "it gives more than its attributes";
            continue;
        }
        const std::string text = LocalizationManager::GetLocalizedText(booster.DescriptionID());
        for (const AttributeData& data : *booster.GetBoosterAttributesData())
            EXPECT_NE(text.find(engine::Format("+{0}%", data.Value)), text.npos) << text;
    }
}

TEST(Shops, ListWhatCanBeBought) {
    // Must be in place before the shop is initialized, because the shop looks its items up in this
    // catalogue.
    Instead remedies(SettingsManager::ConsumableSettings(),
                     R"({"items": [{"id": "Kit"}, {"id": "Vest"}, {"id": "Old", "isDisabled": true}]})");
    const auto shop = Make<ShopItemsSettings>(R"({"items": [
        {"id": "Help", "m_SubCategorySettingsItems": [
            {"id": "Listed", "m_Items": [{"m_ItemID": "Vest"}, {"m_ItemID": "Old"}, {"m_ItemID": "Vest", "isDisabled": true}, {"m_ItemID": "Nowhere"}, {"m_ItemID": "Kit"}]},
            {"id": "Listed", "m_Items": [{"m_ItemID": "Kit"}]},
            {"id": "Made", "m_CreatorSettings": {"m_IsActiveCreator": true, "m_CreatorID": "OneOfEach"}, "m_Items": [{"m_ItemID": "Kit"}]},
            {"id": "Unknown", "m_CreatorSettings": {"m_IsActiveCreator": true, "m_CreatorID": "Nobody"}},
            {"id": "Favourites", "m_IsFavourites": true, "m_CreatorSettings": {"m_IsActiveCreator": true, "m_CreatorID": "OneOfEach"}}]},
        {"id": "Help"}]})");
    OneOfEach creators(nullptr);
    // Collects the errors from here on, so it has to exist before the first call below.
    Errors errors;
    shop->InitializeDictionary(creators);
    // A second call must neither double the items nor repeat the errors, which is why each message
    // is expected once.
    shop->InitializeDictionary(creators);
    EXPECT_EQ(errors.said, "Shop [Listed]: no catalogue has [Nowhere]\nShop [Help] has [Listed] twice\nTwo categories "
                           "are called [Help]\n");
    const auto& help = *shop->VendorItemsDictionary().Find("Help");
    // "Old" is disabled in its catalogue, the second "Vest" is disabled in the shop, and "Nowhere"
    // does not exist. Of two parts or categories with the same ID the first one stays.
    EXPECT_EQ(IDs(*help.Find("Listed")), "Vest Kit ");
    EXPECT_EQ(IDs(*help.Find("Made")), "Kit ");
    // An unknown creator leaves the part in the shop, but empty. Favourites are not listed at all.
    EXPECT_TRUE(help.Find("Unknown")->IsEmpty());
    EXPECT_FALSE(help.Contains("Favourites"));
    // With a type given, only products of that type are found, and "Kit" is a consumable, not a
    // booster.
    EXPECT_FALSE(VendorProductSettingsProvider::Instace().GetVendorProduct("Kit", &BoosterSettings::StaticType()));

    const auto build = Make<BuildShopSettings>(R"({"m_StorePlatformType": 20})");
    EXPECT_EQ(build->GetIAPPlatformSettings().StorePlatformType(), StorePlatformType::Android);
    EXPECT_EQ(build->StorePlatformType(), StorePlatformType::Android);
    const auto premium = Make<PremiumShopItemSettings>(
        R"({"m_LuckyGameForMoneyItems": [{"id": "4"}], "m_AdsRewardItems": [{"id": "1"}], "m_LuckyGameForAdsItems": [{"id": "3"}], "m_TimeRewardItems": [{"id": "2"}]})");
    std::string order;
    // The products come in a fixed order by kind, whatever the order of the lists in the record:
    // advert rewards, timed rewards, wheels for adverts, wheels for money.
    for (const auto& product : premium->GetVendorProducts()) order += product->ID();
    EXPECT_EQ(order, "1234");
}

// Prizes that are not consumables are passed over. A consumable on a wheel paid with money has to
// give experience, because healing or armor would be wasted on a player who lacks neither.
TEST(Content, APrizeWonForMoneyIsAlsoOfUseToWhoIsUnhurtInFullArmor) {
    for (const auto& wheel : SettingsManager::PremiumShopItemSettings()->LuckyGameForMoneyItems())
        for (const auto& rarity : wheel.LuckyGameData().RarityItems())
            for (const auto& prize : rarity.Items())
                if (const auto consumable = SettingsManager::ConsumableSettings()->Find(prize.ItemID()))
                    EXPECT_EQ(consumable->m_ConsumableItemType, ConsumableItemType::Experience) << prize.ItemID();
}

/// The checker reads each file for itself; this looks at what one catalogue says of another.
TEST(Content, CataloguesNameWhatExists) {
    const auto& products = VendorProductSettingsProvider::Instace();
    // Searches the products of all kinds, since no type is passed, and names the missing ID on
    // failure.
    const auto expectProduct = [&](const std::string& id) { EXPECT_TRUE(products.GetVendorProduct(id)) << id; };

    for (const auto& shop : {SettingsManager::ShopItemsSettings(), SettingsManager::FarmingShopItemsSettings()})
        for (ShopCategorySettingsItem& category : shop->Items())
            for (ShopSubCategorySettingsItem& part : category.SubCategorySettingsItems())
                for (const VendorSettingsItem& item : part.Items()) expectProduct(item.ItemID());
    const auto premium = SettingsManager::PremiumShopItemSettings();
    // Takes the wheels for adverts as well as those for money, which are read in the same way.
    const auto expectPrizes = [&](const auto& wheels) {
        for (const auto& wheel : wheels)
            for (const auto& rarity : wheel.LuckyGameData().RarityItems())
                for (const auto& item : rarity.Items()) expectProduct(item.ItemID());
    };
    expectPrizes(premium->LuckyGameForAdsItems());
    expectPrizes(premium->LuckyGameForMoneyItems());
    const auto adverts = SettingsManager::AdsInGameSettings();
    for (const auto& item : premium->m_AdsRewardItems)
        EXPECT_TRUE(adverts->FindItem(item.AdsInGameSettingsID())) << item.ID();
    for (const auto& item : premium->m_TimeRewardItems)
        EXPECT_TRUE(adverts->FindItem(item.AdsInGameSettingsID())) << item.ID();
    for (const auto& item : premium->LuckyGameForAdsItems())
        EXPECT_TRUE(adverts->FindItem(item.AdsInGameSettingsID())) << item.ID();
    for (const auto& advert : adverts->RewardedAds())
        for (const std::string& id : advert.Data().RewardItemIDs()) expectProduct(id);
    for (const auto& code : SettingsManager::PromoCodeSettings()->Items())
        for (const std::string& id : code.ItemIDs()) expectProduct(id);

    for (LootBoxSettingsItem& box : SettingsManager::LootBoxSettings()->Items())
        EXPECT_TRUE(box.LootTable()) << box.ID();
    for (LootTableSettingsItem& table : SettingsManager::LootTablesSettings()->Items())
        for (const LootTableItem& row : table.lootTableItems) EXPECT_TRUE(row.LootItemSettingsItem()) << row.lootItemID;
    for (const LootItemSettingsItem& item : SettingsManager::LootItemsSettings()->Items()) {
        // A loot item may go without settings, so an empty ID is passed over here and is not an
        // error.
        if (!item.SettingsID().empty()) expectProduct(item.SettingsID());
        // Only an item that stands for a whole table has to name one that exists.
        if (item.ItemType() == LootItemType::Table)
            EXPECT_TRUE(SettingsManager::LootTablesSettings()->Find(item.LootTableID())) << item.ID();
    }
    for (const InvestmentSettingsItem& business : SettingsManager::InvestmentSettings()->Items())
        for (const InvestmentLevel& level : business.Levels())
            for (const InvestmentRewardItem& reward : level.Items())
                EXPECT_TRUE(SettingsManager::LootItemsSettings()->Find(reward.LootItemID())) << business.ID();

    const auto tracker = SettingsManager::ProgressTrackerSettings();
    for (const ProgressTrackRewardItem& reward : tracker->challengeTrack.trackRewards->Items())
        EXPECT_TRUE(reward.NotDisabled()) << reward.ID();
    // An empty ID would be a place on the track for which no reward could be drawn.
    for (const std::string& id : tracker->challengeTrack.GenerateNewTrackRewards(false)) EXPECT_FALSE(id.empty());
    const auto calendar = SettingsManager::DailyRewardsSettings();
    // Days are found by wrapping round the list, so the number of days announced has to match its
    // length.
    EXPECT_EQ(calendar->items.Count(), calendar->dailyRewardsAmount);
    // The first argument is false on purpose: a reward with a broken ID then shows up as disabled
    // instead of being replaced by money, which would hide the mistake.
    for (DailyRewardItem& day : calendar->items)
        for (RewardsHelper& reward : day.rewards)
            EXPECT_FALSE(reward.NewProgressRewardItem(false, true)->IsDisabled()) << reward.settingsId;

    const auto rewards = SettingsManager::RewardsSettings();
    for (const DumpsterItemSettings& dumpster : rewards->DumpsterSettings().Items())
        EXPECT_TRUE(dumpster.SearchingTreasureGameSettingsItem()) << dumpster.ID();
    const ATMSettings& machines = rewards->ATMSettings();
    for (const std::string& id : {machines.CreditCardTimeBonusAdID(), machines.CreditCardReduceBlockTimeAdID(),
                                  machines.CreditCardDoubleRewardAdID(), machines.TerminalDoubleRewardAdID(),
                                  machines.TerminalReduceBlockingTimeAdID()})
        EXPECT_TRUE(adverts->FindItem(id)) << id;
    EXPECT_TRUE(ResourcesSettingsManager::MappingNotificationsSettings());
}
