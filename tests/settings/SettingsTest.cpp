/*
 * Builds settings catalogues from short JSON texts, asks them for records, prices and times, and
 * compares the answers. Where a lookup may complain, an Errors object gathers the error lines
 * logged while it lives, so a test tells a quiet miss from a reported one; its text accumulates,
 * and later checks see earlier lines too. The cooldown tests share a fixture that stops the clock
 * and hands one controller and its save data to the test. The Content tests read the stored assets
 * instead and check that the IDs in one catalogue lead to records in another.
 */
#include "activities/mining/BoringGameSettings.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/DateTime.h"
#include "engine/scene/Blueprint.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/BuildSystemConfig.h"
#include "foundation/settings/GameConfigProvider.h"
#include "foundation/settings/ReuseActionController.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AIShoutsSettings.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "foundation/settings/catalogues/MotorSoundSettings.h"
#include "foundation/settings/catalogues/QuestSettings.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "settings/Made.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/gameplay/ClothesOrderingProvider.h"

using namespace App;

TEST(Settings, RecordsAreFoundByTheirExactIDsInOrder) {
    // Two records share the ID "Pistol", but only the first has ammunition settings, which shows
    // which of the two a lookup returns.
    const auto weapons = Make<WeaponSettings>(R"({"items": [
        {"id": "Pistol", "m_GunType": 1, "m_WeaponCategory": 3, "m_AmmoSettings": {"m_ClipSize": 30, "m_InitialAmmo": 60}},
        {"id": "Pistol", "m_GunType": 1, "m_WeaponCategory": 3}, {"id": "Bat", "isDisabled": true}]})");
    Errors errors;
    // A clip of 30 and an initial 60 make 90.
    EXPECT_EQ((*weapons)["Pistol"]->GetTotalInitialAmmo(), 90);
    EXPECT_FALSE((*weapons)["pistol"]);
    EXPECT_TRUE((*weapons)["Bat"]->IsDisabled());
    // Compares addresses, so the record must be the first one inside the catalogue itself; an
    // equal copy would not do.
    EXPECT_EQ(weapons->FindWeaponSettingsItemByGunType(GunType::Pistol).Get(), &weapons->Items()[0]);
    // A search by category keeps both records of the duplicate ID, where a search by ID gives just
    // one.
    EXPECT_EQ((*weapons)[WeaponCategory::Pistols].Count(), 2);
    // The disabled "Bat" is still a vendor product, in its stored place after the two pistols.
    EXPECT_EQ(weapons->GetVendorProducts()[2]->ID(), "Bat");
    EXPECT_EQ(errors.said, "");

    const auto quests =
        Make<QuestSettings>(R"({"items": [{"id": "First", "UnsupportedGames": [2], "FinishReward": {"Amount": 5}}]})");
    // GetQuest_Internal misses without a word, while GetQuest below logs the ID it could not find.
    // The log is compared after both calls to keep them apart.
    EXPECT_FALSE(quests->GetQuest_Internal("None"));
    EXPECT_EQ(errors.said, "");
    EXPECT_FALSE(quests->GetQuest(""));
    EXPECT_EQ(errors.said, "QuestID [] does not exist\n");
    EXPECT_FALSE(quests->GetQuest("First")->IsGameSupported(GameTitle::Oskiro));
    EXPECT_EQ(quests->GetQuest("First")->DeepCopy()->FinishReward.Amount, 5);
}

TEST(Settings, AVehicleKnowsTheListThatHoldsIt) {
    // "Twin" stands in two lists, and the van has to win although funnyCars comes first in the
    // text: the order of categories decides, not the order in the JSON.
    const auto vehicles = Make<VehicleSettings>(R"({
        "funnyCars": [{"id": "Twin", "name": "Second"}],
        "vanCars": [{"id": "Twin", "name": "First"}, {"id": "Off", "isDisabled": true}],
        "airplanes": [{"id": "Plane", "price": 700, "respawnPrice": 50}]})");
    // Must come before the lookups below, which expect the lists to be merged and each vehicle to
    // know its category.
    vehicles->Initialize(false);
    EXPECT_EQ(vehicles->GetSettings("Twin")->Name(), "First");
    EXPECT_EQ(vehicles->GetSettings("Twin")->Category(), VehicleCategory::Van);
    // A disabled vehicle cannot be found at all here, unlike a disabled weapon, which the weapon
    // catalogue still returns.
    EXPECT_FALSE(vehicles->GetSettings("Off"));
    EXPECT_EQ((*vehicles)["Plane"].As<AirplaneSettingsItem>()->respawnPrice, 50);

    Errors errors;
    // Unknown gives null quietly; a real category without vehicles, such as Tank, gives null and
    // logs an error.
    EXPECT_FALSE(vehicles->GetCategoryItems(VehicleCategory::Unknown));
    EXPECT_EQ(errors.said, "");
    EXPECT_FALSE(vehicles->GetCategoryItems(VehicleCategory::Tank));
    // The plane has no price for this shop, so the call logs that and falls back on the record's
    // own price of 700.
    EXPECT_EQ(vehicles->GetSettings("Plane")->GetPrice({}, ShopType::Default), 700);
    const auto other =
        Make<VehicleSettingsSwitch>(R"({"vanCars": [{"id": "Twin"}, {"id": "New"}], "tanks": [{"id": "Tank"}]})");
    other->Initialize(false);
    vehicles->AddNintednoSwitchVehicles(*other);
    // One line each from the Tank lookup, the missing shop price and the refused second "Twin", in
    // the order of the calls. The texts are compared letter for letter, spelling included.
    EXPECT_EQ(errors.said, "No items found for Vehicle Category Tank\n"
                           "Shop [Default] - Price Info not found for vehicel type [Car] ID [Plane]\n"
                           "Nemuzu pridat vozido ID = Twin. Jiz existuje v listu.\n");
    // "Twin" and "New" make 2: the disabled "Off" is not counted, and the second "Twin" was
    // refused.
    EXPECT_EQ(vehicles->GetCategoryItems(VehicleCategory::Van)->Count(), 2);
    // Merging brought in the new van but not the tank, whose category had no vehicles here.
    EXPECT_FALSE(vehicles->GetSettings("Tank"));

    // The groups do not follow from one another: a unicycle is a street vehicle but no car, and an
    // AI airplane is no enemy while an AI tank is one.
    const struct {
        VehicleCategory category;
        bool isCar, isStreet, isAI, isEnemy;
    } groups[] = {{VehicleCategory::PoliceCar, true, false, false, false},
                  {VehicleCategory::Unicycle, false, true, false, false},
                  {VehicleCategory::AirplaneAI, false, false, true, false},
                  {VehicleCategory::TankAI, false, false, true, true},
                  {VehicleCategory::Unknown, false, false, false, false}};
    for (const auto& [category, isCar, isStreet, isAI, isEnemy] : groups) {
        EXPECT_EQ(IsCarVehilce(category), isCar) << int(category);
        EXPECT_EQ(IsStreetVehicle(category), isStreet) << int(category);
        EXPECT_EQ(VehicleCategoryExt::IsAIVehicle(category), isAI) << int(category);
        EXPECT_EQ(IsEnemyVehicle(category), isEnemy) << int(category);
    }
}

TEST(Settings, TheLastPriceOfForgettingSkillsRepeats) {
    const auto settings = Make<GameSettings>(R"({"SkillsResetCostTable": [100, 200, 500]})");
    // The number of past resets is the index into the table. A negative one costs 0, and one past
    // the end takes the last price, so 4 resets cost 500 like 2.
    for (const auto& [resets, price] : {std::pair(-1, 0), {0, 100}, {1, 200}, {2, 500}, {4, 500}})
        EXPECT_EQ(settings->GetSkillsResetCost(resets), price);
    // An empty table has no last price to repeat, so the cost is 0.
    EXPECT_EQ(Make<GameSettings>("{}")->GetSkillsResetCost(3), 0);

    const auto skills = Make<SkillSettings>(R"({"items": [{"levels": [{"Data": [{"Attribute": 12, "Value": 10}]}]}]})");
    SkillSettingsItem& skill = skills->Items()[0];
    // Levels count from 1: level 1 reads the first entry, while 0 and 2 lie outside the single one
    // and give null.
    EXPECT_EQ(skill.GetAttributesData(1)->First().Attribute, AttributeType::MaxHealth);
    EXPECT_FALSE(skill.GetAttributesData(0) || skill.GetAttributesData(2));
}

TEST(Settings, ShoutsComeFromTheFirstNonEmptySet) {
    // The first set for this actor has no charge sounds and is passed over. The second has exactly
    // one, so the random choice can only be "a", and the third set is not reached.
    const auto shouts = Make<AIShoutsSettings>(
        R"({"items": [{"actorType": 1}, {"actorType": 1, "chargeSoundsReferences": ["a"]}, {"actorType": 1, "chargeSoundsReferences": ["b"]}]})");
    EXPECT_EQ(shouts->GetRandomShout(AIShoutsActorType::Female, AIShoutsType::Charge).address, "a");
    // Without sounds of that kind, or without a set for that actor, the result is an unset
    // reference.
    EXPECT_FALSE(shouts->GetRandomShout(AIShoutsActorType::Female, AIShoutsType::GotAttacked).IsSet());
    EXPECT_FALSE(shouts->GetRandomShout(AIShoutsActorType::Policeman, AIShoutsType::Charge).IsSet());
}

TEST(Settings, ThePlatformAllowsWhatItDoesNotName) {
    PlatformRestrictionSettings settings;
    const CurrencyRestrictionSettingsItem* item = nullptr;
    // With no items at all everything is allowed and money is multiplied by 1.
    EXPECT_TRUE(IsAvailableScene(settings, "City") && IsAvailableVendorItem(settings, "Car") &&
                IsAvailableJxCoin(settings));
    EXPECT_EQ(GetGameMoneyMultiply(settings), 1);

    // Only the item for platform 0 may count in this test. The one for platform 1 comes first and
    // bars "City", so a lookup that ignored the platform would fail below.
    ASSERT_TRUE(engine::Records::Restore(
        settings, R"({"m_Items": [{"m_PlatformType": 1, "m_NotAllowedScenes": ["City"]}, {"m_PlatformType": 0,
        "m_NotAllowedScenes": ["Casino"], "m_NotAllowedMobileShopItems": ["Car"],
        "m_CurrencyRestrictionSettings": {"m_IsActiveGameMoneyMultiply": true, "m_GameMoneyMultiply": 2.5, "m_Items": [{"m_Restricted": 4}, {"m_Restricted": 4, "m_Multiple": 7}]}}]})"));
    EXPECT_TRUE(IsAvailableScene(settings, "City"));
    EXPECT_FALSE(IsAvailableScene(settings, "Casino") || IsAvailableVendorItem(settings, "Car") ||
                 IsAvailableJxCoin(settings));
    // The last argument receives the restriction that was found. Two entries name this currency;
    // the first has no multiple of its own and yields the default 100, not the 7 of the second.
    EXPECT_FALSE(IsAvailableCurrency(settings, CurrencyType::Jx_Coin, item));
    EXPECT_EQ(item->Multiple(), 100);
    EXPECT_TRUE(IsAvailableCurrency(settings, CurrencyType::GameMoney, item));
    // An allowed currency sets the pointer back to null, so the restriction from the call before
    // does not linger.
    EXPECT_FALSE(item);
    EXPECT_EQ(GetGameMoneyMultiply(settings), 2.5f);

    // Restoring into the same object replaces its list; had the old items stayed in front, the
    // factor would still be 2.5.
    ASSERT_TRUE(engine::Records::Restore(settings, R"({"m_Items": [{"m_PlatformType": 0,
        "m_CurrencyRestrictionSettings": {"m_IsActiveGameMoneyMultiply": true, "m_GameMoneyMultiply": 0.5}}]})"));
    // Half of 1 drops to 0 as a plain amount, but as a price it stays 1, so the cheapest thing
    // does not become free.
    EXPECT_EQ(WithGameMoneyMultiply(settings, 1), 0);
    EXPECT_EQ(WithGameMoneyMultiply(settings, {CurrencyType::GameMoney, 1, ShopType::Default}).quantity, 1);
}

TEST(Settings, OnlyTheFirstConfigurationIsKept) {
    const auto first = Make<GameConfigDataform>(
        R"({"title": 1, "TitleAndorid": "One", "heroIDs": ["a", "b"], "tutorialConfigSettings": {"m_SceneID": "School"}})");
    GameDataCache cache;
    cache.Save(first);
    // A second Save changes nothing: the title and name read below are still those of the first.
    cache.Save(Make<GameConfigDataform>(R"({"title": 2})"));
    const auto config = cache.GameConfig();
    EXPECT_EQ(config->GameTitle(), GameTitle::Vandrel);
    EXPECT_EQ(config->TitleName(), "One");
    EXPECT_EQ(config->HeroIDs().Count(), 2);
    // The JSON names no number of garages, so this is the default.
    EXPECT_EQ(config->NumberOfGarages(), 11);
    EXPECT_EQ(config->TutorialConfigSettings().SceneID(), "School");

    // The build is for title 1 and the only settings are for game 2, so there is no match and the
    // result is null.
    EXPECT_FALSE(Make<BuildSystemConfig>(R"({"buildGameTitle": 1, "m_GameBuildSettings": [{"m_Game": 2}]})")
                     ->GetGameBuildSettings());
}

TEST(Settings, AmountsAreShownInTheirCurrency) {
    const struct {
        CurrencyType type;
        int quantity;
        const char* with;
        const char* without;
    } cases[] = {{CurrencyType::GameMoney, 1234567, "₡1,234,567", "1,234,567"},
                 {CurrencyType::RealMoney, 3, "₡3", "3"},
                 {CurrencyType::Jx_Coin, 2500, "2,500 Jx-Coins", "2,500"},
                 {CurrencyType::Diamond, 4, "Diamonds: x4", "4"}};
    // The kind of currency decides whether a sign goes in front, a name goes behind or a label
    // leads. Without the symbol only the number remains, still grouped by thousands.
    for (const auto& [type, quantity, with, without] : cases) {
        EXPECT_EQ(PriceSettings(type, quantity).GetFormatWithSymbol(), with);
        EXPECT_EQ(PriceSettings(type, quantity).GetFormatWithoutSymbol(), without);
    }
    // A fractional amount keeps two decimals in real money, while game money shows none.
    EXPECT_EQ(GetFormatWithSymbol(CurrencyType::RealMoney, 4.5f), "₡4.50");
    EXPECT_EQ(GetFormatWithSymbol(CurrencyType::GameMoney, 1500.0f), "₡1,500");
    EXPECT_EQ(GetPlusFormat(CurrencyType::GameMoney, 50), "<color=#00FF00>+₡50</color>");
    EXPECT_EQ(GetMinusFormat(CurrencyType::GameMoney, 50), "<color=#FFFFFF>-₡50</color>");
    Errors errors;
    // A number outside the enumeration still gives a usable text, the bare amount without
    // grouping, and logs the value.
    EXPECT_EQ(GetFormatWithSymbol(CurrencyType(99), 1500), "1500");
    EXPECT_EQ(errors.said, "Not defined value of Enum: CurrencyType = 99\n");
}

namespace {

constexpr int64_t Minute = engine::TimeSpan::TicksPerMinute, Hour = engine::TimeSpan::TicksPerHour;

// Stops time at half past twelve so that ticks can be compared exactly; with a running clock, two
// reads would differ. The time of day matters as well, because one test expects a period to end at
// midnight.
struct Clock : testing::Test {
    Clock() {
        engine::DateTime::Freeze(engine::DateTime::Of(2026, 5, 1, 12, 30));
        now = engine::DateTime::UtcNow().ticks;
    }
    // Clears the frozen time again, as it is shared by the whole process and would carry over into
    // later tests.
    ~Clock() override { engine::DateTime::Freeze({}); }
    int64_t now = 0;
    DurationSettings hour{{}, 1, DurationType::Hours, TickFormatType::HoursMinutes};
    // The controller is given a pointer to this and reads changes made to it directly. Being
    // declared first, it is also destroyed after the controller.
    ReuseActionSaveData data;
    ReuseActionController controller{DateTimeType::Utc};
};

}

TEST_F(Clock, ReportsWhenACooldownHasEnded) {
    // Checking before Initialize has supplied data is an error and throws.
    EXPECT_THROW(controller.Check(), engine::Error);
    int told = 0;
    int64_t untilNext = 0;
    // The handler captures locals by reference, which works because no check is made after this
    // test body ends.
    controller.ReuseCompleted.Add([&](const ReuseActionResult& result) {
        ++told;
        untilNext = result.TargetReceivedInTicks;
    });
    data.Initialize(now - 2 * Hour, now - 150 * Minute);
    controller.Initialize(&data, hour);
    // Existing data is taken over as it is: Initialize does not move a target that has already
    // passed.
    EXPECT_EQ(data.TargetTimeStamp(), now - 150 * Minute);

    // With an hourly period, a target 150 minutes ago was met at -150, -90 and -30 minutes, hence
    // 3 times, and the next is due in 30. A target of exactly now counts as met. The isFirst flag
    // counts a target still a minute away as met once, and leaves an hour less 100 ticks.
    const struct {
        int64_t target;
        bool isFirst, isThere;
        int count;
        int64_t ticks;
    } cases[] = {{now - 150 * Minute, false, true, 3, 30 * Minute},
                 {now, false, true, 1, 0},
                 {now + Minute, false, false, 0, Minute},
                 {now + Minute, true, true, 1, Hour - 100}};
    for (const auto& [target, isFirst, isThere, count, ticks] : cases) {
        // Sets the target anew for each case, so no case depends on what the check before it did.
        data.SetTargetTimeStamp(target);
        const ReuseActionResult& result = controller.Check(isFirst);
        EXPECT_EQ(result.IsTargetReceived, isThere) << count;
        EXPECT_EQ(result.TargetReceivedCount, count);
        EXPECT_EQ(result.TargetReceivedInTicks, ticks);
    }
    // Three of the four cases met their target, and only those raise the event.
    EXPECT_EQ(told, 3);

    // Null is accepted and shortens nothing: the half minute below is taken off the full minute
    // left by the last case.
    controller.Reduce(nullptr);
    DurationSettings half = hour;
    half.Initialize(30, DurationType::Seconds, TickFormatType::Seconds, {});
    controller.Reduce(&half);
    // One minute less 30 seconds leaves half a minute. The target is still ahead, so the event is
    // not raised.
    EXPECT_EQ(data.TargetTimeStamp(), now + Minute / 2);
    EXPECT_EQ(told, 3);
    // An hour reaches past the remaining half minute, so Reduce completes the wait and raises the
    // event itself, without a call to Check.
    controller.Reduce(&hour);
    EXPECT_EQ(told, 4);
    EXPECT_EQ(untilNext, Hour); // as long as the reduction

    controller.RestartData(&data, hour);
    // Both ends belong to the interval; one tick beyond the hour is outside.
    EXPECT_TRUE(data.IsBetweenInterval(now) && data.IsBetweenInterval(now + Hour) &&
                !data.IsBetweenInterval(now + Hour + 1));
}

TEST_F(Clock, SettingItBackLengthensNoWait) {
    // Start and target lie far ahead, as they would after the clock had been set back by 9000
    // hours. The wait is then capped at the stored span, target minus start, which is one minute.
    data.Initialize(now + 9000 * Hour, now + 9000 * Hour + Minute);
    controller.Initialize(&data, hour);
    EXPECT_EQ(controller.Check().TargetReceivedInTicks, Minute);
}

TEST_F(Clock, PeriodsMayBeginAtATimeOfDay) {
    DurationSettings day;
    ASSERT_TRUE(engine::Records::Restore(
        day, R"({"m_StartCountDownSettings": {"m_IsActive": true}, "m_Duration": 1, "m_DurationType": 4})"));
    controller.Initialize(&data, day);
    // Counted from midnight, a period of one day ends at the next midnight and not 24 hours after
    // half past twelve.
    EXPECT_EQ(data.Target().ToText("dd.MM. HH:mm"), "02.05. 00:00");
    // Filling in fresh data marks it as changed. With false, InitializeData below fills it in
    // without the mark, which is why the mark is discarded first.
    EXPECT_TRUE(data.IsChanged());
    data.DiscardNotifyChanged();
    controller.InitializeData(&data, hour, false);
    EXPECT_FALSE(data.IsChanged());
    // The stored form has just these two fields. Doubled braces give single ones in the format
    // text.
    EXPECT_EQ(engine::Records::Store(data), engine::FormatFixed(R"({{"m_StartTimeStamp":{0},"m_TargetTimeStamp":{1}}})",
                                                                data.StartTimeStamp(), data.TargetTimeStamp()));
}

TEST_F(Clock, TimesAreShownAsTheSettingsSay) {
    // A default duration is one day: 24 hours of 36,000,000,000 ticks.
    EXPECT_EQ(DurationSettings().Ticks(), 864'000'000'000);
    // A type of 0 has no unit, so the 5 is taken as plain ticks.
    EXPECT_EQ((DurationSettings{{}, 5, DurationType(0), {}}).Ticks(), 5);
    // HoursMinutes does not carry over into days, so 30 hours stay 30, and it shows a zero part.
    // Days and Hours give a fraction, 36 / 24 = 1.5, and one day takes the singular.
    const struct {
        int64_t ticks;
        TickFormatType format;
        const char* text;
    } cases[] = {{30 * Hour, TickFormatType::HoursMinutes, "30 h 0 min"},
                 {5 * Hour + 7 * Minute, TickFormatType::HoursMinutes, "5 h 7 min"},
                 {10 * Minute, TickFormatType::HoursMinutes, "0 h 10 min"},
                 {24 * Hour, TickFormatType::Days, "1 day"},
                 {36 * Hour, TickFormatType::Days, "1.5 days"},
                 {90 * Minute, TickFormatType::Hours, "1.5 hours"},
                 {26 * Hour + Minute, TickFormatType::DayHoursMinutes, "1 d 2 h 1 min"}};
    for (const auto& [ticks, format, text] : cases) EXPECT_EQ(TickProvider::GetFormatText(ticks, format), text);
    // Without a format, parts that are zero are left out, here the hours and minutes.
    EXPECT_EQ(TickProvider::GetFormatText(24 * Hour + Minute / 2), "1 d 30 s");
    // One tick short of a second, 10,000,000 ticks, there is no whole unit to show and the text is
    // empty.
    EXPECT_EQ(TickProvider::GetFormatText(9'999'999), "");
    EXPECT_EQ(ReuseActionController::GetRewardValueTextFormat(hour, TickFormatType::HoursMinutes, true), "-1 h 0 min");
}

TEST(Clothes, AreListedByHeroAndKind) {
    const auto settings = Make<CharacterClothingSettings>(R"({"m_CategoryItems": [{"m_HeroID": "Hero", "m_Items": [
        {"m_ClothesKind": 3, "m_DefaultItemID": "Cap", "m_Items": [{"id": "Cap", "isDisabled": true}]},
        {"m_ClothesKind": 1, "m_Items": [{"id": "Shirt", "blueprintRef": "own"}, {"id": "Linked", "clothingItemSettingsItemID": "Shared", "blueprintRef": "own"}]}]}]})");
    // The hats exist but the only one is disabled, so the list is empty; a kind or hero without a
    // record gives null instead.
    EXPECT_EQ(settings->GetCategoryItems("Hero", ClothesKind::Hat)->Count(), 0);
    EXPECT_FALSE(settings->GetCategoryItems("Hero", ClothesKind::Mask) ||
                 settings->GetCategoryItems("Nobody", ClothesKind::Hat));
    // The search by kind skips disabled items. The default item goes by the search without a kind
    // instead, which the next check compares it with.
    EXPECT_FALSE(settings->FindSettingsItem("Hero", ClothesKind::Hat, "Cap"));
    EXPECT_EQ(settings->GetDefaultBuyed(ClothesKind::Hat, "Hero"), settings->FindSettingsItem("Hero", "Cap"));
    EXPECT_EQ(settings->FindSettingsItem("Hero", "Shirt")->BlueprintReference().address, "own");
    const auto linked = settings->FindSettingsItemBySharedID("Hero", "Shared");
    EXPECT_EQ(linked->ID(), "Linked");
    // An item linked to a shared one does not use its own blueprint, although the record names
    // one.
    EXPECT_EQ(linked->BlueprintReference().address, "");

    EXPECT_FALSE(CharacterClothingSettingsProvider::GetSharedClothingSettingsPath(GameTitle::Pelmar));
    EXPECT_STREQ(CharacterClothingSettingsProvider::GetCharacterClothingSettingsPath(GameTitle::Wendrak),
                 "Assets/Settings/Wendrel/WendrakCharacterClothingSettings.asset");
}

TEST(Clothes, AreOrderedByPriceOrPlace) {
    // The fields are ID, place, price and a flag. Equal prices and equal places are there on
    // purpose, to show what breaks a tie.
    engine::List<ClothesOrderedItem> items{
        {"a", 3, 100, false}, {"b", 1, 100, false}, {"c", 9, 50, false}, {"d", 3, 70, false}};
    const auto sorted = [&](ClothesOrderType type) {
        OrderdItemCompositeComparer comparer;
        comparer.Initialize(type);
        // Sorts the list itself, so the second order starts from the first. This does no harm, as
        // no two items tie on both price and place.
        std::ranges::sort(items.Span(), [&](const auto& a, const auto& b) { return comparer.Compare(&a, &b) < 0; });
        std::string ids;
        for (const ClothesOrderedItem& item : items) ids += item.ID();
        return ids;
    };
    // By price, c (50) and d (70) lead; a and b both cost 100, and b has the lower place. By
    // place, a and d share 3, and d is cheaper.
    EXPECT_EQ(sorted(ClothesOrderType::Price), "cdba");
    EXPECT_EQ(sorted(ClothesOrderType::Order), "bdac");
    // A missing item sorts after a real one.
    EXPECT_GT(OrderedItemComparerByOrder::Compare(nullptr, &items[0]), 0);
    // Equal in content but not in the list: first and last are decided by address. By now the list
    // runs b, d, a, c.
    const ClothesOrderedItem stranger = items[0];
    EXPECT_TRUE(ClothesOrderingProvider::IsFirstOrderedItem(items, &items[0]) &&
                ClothesOrderingProvider::IsLastOrderedItem(items, &items[3]));
    EXPECT_FALSE(ClothesOrderingProvider::IsFirstOrderedItem(items, &stranger));
}

TEST(Content, EveryGlobalCatalogueLoads) {
    Errors errors;
// Expanded once per entry of APP_GLOBAL_SETTINGS. The class name becomes text to find its type by,
// so a class the engine does not know under that name fails here too.
#define APP_SETTINGS(accessor, Class, path, file) \
    EXPECT_TRUE(engine::Assets::Load(SettingsManager::path, *engine::Type::Find("App::" #Class))) << file;
    APP_GLOBAL_SETTINGS(APP_SETTINGS)
#undef APP_SETTINGS
    EXPECT_EQ(errors.said, "");
    // Comes after the check for an empty log, because a missing file is expected to log an error
    // as well as give null.
    EXPECT_FALSE(SettingsManager::LoadKeyloadSettings<GameSettings>("Assets/Settings/Missing.asset"));
    EXPECT_NE(errors.said.find("Settings [GameSettings] Path [Assets/Settings/Missing.asset] Is invalid"),
              errors.said.npos);
}

// IDs are plain text, so a misspelt one shows only when it is looked up. This follows them from
// the configuration and the catalogues to the records they name.
TEST(Content, RecordsNameEachOther) {
    const auto config = engine::Assets::Load<GameConfigDataform>("Assets/Settings/Vandrel.asset");
    for (const std::string& id : config->HeroIDs()) EXPECT_TRUE(SettingsManager::HeroSettings()->Find(id)) << id;
    for (const auto& skill : config->Skills().skills)
        EXPECT_TRUE(SettingsManager::SkillSettings()->Find(skill.skillID)) << skill.skillID;
    for (const auto& weapon : config->Weapons().weapons)
        EXPECT_TRUE(SettingsManager::WeaponSettings()->Find(weapon.weaponID)) << weapon.weaponID;
    for (const std::string& id : config->Cities()) EXPECT_TRUE(SettingsManager::SceneSettings()->Find(id)) << id;
    for (const auto& enemy : SettingsManager::EnemySettings()->Items())
        for (const std::string& id : enemy.weapons) EXPECT_TRUE(SettingsManager::WeaponSettings()->Find(id)) << id;
    // Only a skill marked as an ability has to name one that exists.
    for (const auto& skill : SettingsManager::SkillSettings()->Items())
        if (skill.isAbility) EXPECT_TRUE(SettingsManager::AbilitySettings()->Find(skill.abilityID)) << skill.abilityID;
    for (const auto& [category, vehicles] : SettingsManager::VehicleSettings()->VehicleMap()) {
        for (const auto& vehicle : vehicles) {
            const std::string& motor = vehicle->MotorSoundsID();
            // A vehicle may have no motor sound, but an ID that is given must exist.
            EXPECT_TRUE(motor.empty() || SettingsManager::MotorSoundSettings()->Find(motor)) << vehicle->ID();
            EXPECT_NE(vehicle->Name(), "") << vehicle->ID();
            EXPECT_TRUE(SettingsManager::GameSettings()->GetVehicleIcon(vehicle->Type(), vehicle->ID()))
                << vehicle->ID();
        }
    }
    // Works on a copy, so the import does not add skills to the loaded configuration.
    SkillsPreset preset = config->Skills();
    preset.ImportAllSkills();
    EXPECT_EQ(preset.skills.Count(), SettingsManager::SkillSettings()->Items().Count());
}

TEST(Content, WomenHaveWomensVoices) {
    for (const EnemySettingsItem& person : SettingsManager::EnemySettings()->Items()) {
        const auto body = engine::Assets::Load<engine::Blueprint>(person.Blueprint().address);
        const std::string& cry = body->Root()->FindComponent<RagdollInteractor>()->deathSoundClips.First()->Address();
        // Checks both directions: a woman's cry must come from a file named so, and no one else's
        // may. The search is for "woman" because "man" is part of it and would match both.
        EXPECT_EQ(cry.find("woman") != cry.npos, person.Sex() == Sex::Female) << person.ID();
    }
}

TEST(Settings, DepositsStayAtTheirLastLevelAndMineralsComeByWeight) {
    const auto mine = Make<BoringGameSettings>(
        R"({"depositUpgrades": [{"upgradeCost": 10}, {"upgradeCost": 20, "startingAmountFactor": 1.5}]})");
    // Only mineral 2 has any weight, so the random draw below has one possible outcome.
    for (const auto& [id, weight] : {std::pair(1, "0"), {2, "3"}, {3, "0"}})
        mine->minerals.Add(Make<MineralType>(engine::FormatFixed(
            R"({{"mineralId": {0}, "chanceWeight": {1}, "newAmountMinimum": 5, "newAmountMaximum": 6}})", id, weight)));
    Errors errors;
    // Levels count from 0, so level 1 is the second and last upgrade. Level 7 gets the same cost,
    // but with an error.
    EXPECT_EQ(mine->GetDepositUpgradeCost(1), 20);
    EXPECT_EQ(errors.said, "");
    EXPECT_EQ(mine->GetDepositUpgradeCost(7), 20);
    EXPECT_EQ(errors.said, "Level was over max\n");
    const auto [mineral, amount] = mine->GetRandomMineral(1);
    EXPECT_EQ(mineral->Id(), 2);
    // The upper bound is excluded, so 5 is the only amount from 5 to 6. Times the level's factor
    // of 1.5 it is 7.5, cut to 7.
    EXPECT_EQ(amount, 7);
    // A mineral that cannot be drawn is still found by its ID.
    EXPECT_EQ(mine->GetMineral(3)->Id(), 3);
}
