/*
 * Puts the save entities through the same steps: fill, save, load again, merge from a cloud copy
 * where they can, and erase. After each step the names of the values that differ from a new
 * entity's are compared with a written list, so a value that is forgotten in one step shows up by
 * name. Check does this for one type in stores of its own, and the macro supplies the type's name.
 * At the end the headers are searched for entity classes, and one that was not checked fails the
 * test, so the list has to grow with the code.
 */
#include "activities/aerial/saves/AerialCourseSaves.h"
#include "activities/casino/wheel/LuckyGameSaveEntity.h"
#include "activities/dancing/saves/DancingSaveEntity.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/hairsalon/saves/HairDresserSaveEntity.h"
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/mining/saves/MineSaveEntity.h"
#include "activities/money/garage/GarageSaveEntity.h"
#include "activities/money/houses/HouseSaveEntity.h"
#include "activities/money/lockpicking/LockpickingSaveEntity.h"
#include "activities/money/stocks/InvestmentsSaveEntity.h"
#include "activities/money/stocks/StockExchangeSaves.h"
#include "activities/prison/PrisonFightSaveEntity.h"
#include "engine/storage/Preferences.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/activities/AchievementsSaveEntity.h"
#include "foundation/save/activities/BlockableActivitySaves.h"
#include "world/dogs/DogSaveEntity.h"
#include "world/jobs/fastfood/FastFoodDeliveryServiceSaveEntity.h"
#include <regex>

using namespace App;
using engine::Preferences;

namespace {

using Values = std::map<std::string, Preferences::Value>;

/// What is stored below an entity, by the names of its values.
Values StoredBelow(const Preferences& store, const std::string& key) {
    Values values;
    // The name starts behind the marker, which is 7 characters long: "Root>id|Param:level" gives
    // "level". Entities further down are included, and where two share a name, one entry remains
    // for both.
    for (const std::string& each : store.Keys(key)) values[each.substr(each.find("|Param:") + 7)] = store.Get(each);
    return values;
}

// The map is sorted, with capitals before small letters, so the expected names must be written in
// that order: "Level" comes before "collapseTime".
std::string Names(const Values& values) {
    std::string names;
    for (const auto& [name, value] : values) names += (names.empty() ? "" : " ") + name;
    return names;
}

/// Those whose value the others do not have.
Values Without(Values values, const Values& others) {
    // A value goes only if the others have the same name with the same content. With level 2 and
    // slot 1 against level 1 and slot 1, level remains.
    std::erase_if(values, [&](const auto& each) {
        const auto found = others.find(each.first);
        return found != others.end() && found->second == each.second;
    });
    return values;
}

/// The names of its values, and of those that the cloud's copy of them brings.
struct Expected {
    // Only values that differ from a new entity's are listed, so sample data that happens to equal
    // a default would be missing here.
    const char* stored;
    const char* preferred = "";   ///< when the player prefers the cloud; "" for all, "-" for none
    const char* mergedOlder = ""; ///< in a merge, although the device's side is newer
    const char* erased = "";      ///< still there after the player has erased his progress
};

// Filled by Check and read by the search through the headers, which therefore has to come after
// the checks.
std::set<std::string> s_Tested;

// The arguments are used for several entities of the type, so they are copied into each
// constructor and not moved.
template <class T, class... Arguments>
void Check(const char* type, const Expected& expected, const std::function<void(T&)>& fill, Arguments... arguments) {
    SCOPED_TRACE(type);
    s_Tested.insert(type);
    Preferences store;
    // Opens an entity on the given store. The scope ends with the call, yet later saves still have
    // to reach that store, so an entity must hold on to the one it was created in.
    const auto in = [&](Preferences& where) {
        const PrefStoreExt::Scope scope(where);
        auto entity = std::make_unique<T>(arguments...);
        entity->Load();
        return entity;
    };
    {
        // The entity is destroyed at the end of the block, so what is read afterwards comes from
        // the store and not from its memory. Fields may have been set directly, so it is told of
        // the change before it saves.
        const auto entity = in(store);
        fill ? fill(*entity) : entity->CreateMockData();
        entity->NotifyChanged();
        entity->Save();
    }
    const auto read = in(store);
    const std::string key = read->EntityKey;
    // A second store receives a new entity with nothing filled in. Its values are the defaults
    // that are taken off below, which leaves what the filling really changed.
    Preferences untouched;
    const auto fresh = in(untouched);
    fresh->NotifyChanged();
    fresh->Save();
    const Values defaults = StoredBelow(untouched, key), stored = Without(StoredBelow(store, key), defaults);
    EXPECT_EQ(Names(stored), expected.stored);

    // Chosen while compiling, by whether the type can merge with a copy of itself from the cloud.
    if constexpr (requires(const CloudInfoData* info) { read->MergeCloudData(read.get(), info); }) {
        CloudInfoSaveEntity older("a"), newer("b");
        older.SaveTimeStamp = 1, newer.SaveTimeStamp = 2;
        // Merges the filled copy into an empty device and names what arrived. The first step finds
        // the stored values that the device lacks, and the second takes them away from all that
        // were stored: with level and name stored and name missing, "level" is returned.
        const auto takeOver = [&](const CloudInfoData& info) {
            Preferences other;
            const auto entity = in(other), cloud = in(store);
            entity->MergeCloudData(cloud.get(), &info);
            entity->Save();
            const Values missing = Without(stored, StoredBelow(other, key));
            return Names(Without(stored, missing));
        };
        // An empty text already stands for all the stored names, which is why expecting none needs
        // a sign of its own.
        const std::string_view preferred = *expected.preferred ? expected.preferred : expected.stored;
        EXPECT_EQ(takeOver({CloudResolveType::PreferCloud}), preferred == "-" ? "" : preferred);
        // The device's stamp of 2 comes first and the cloud's 1 second, so whatever still arrives
        // was taken despite the device being newer.
        EXPECT_EQ(takeOver({CloudResolveType::Merge, &newer, &older}), expected.mergedOlder);
    } else {
        // Without a merge, the store is emptied and written again from the loaded entity. A value
        // that Load had skipped would be back at its default and missing from the names.
        store.DeletePrefix("");
        read->NotifyChanged();
        // This property is marked by itself where a type has it, so that it is written again along
        // with the rest.
        if constexpr (requires { read->IsFirstRainCompleted; }) read->IsFirstRainCompleted.NotifyChanged();
        read->Save();
        EXPECT_EQ(Names(Without(StoredBelow(store, key), defaults)), expected.stored);
    }
    // Deletes through a newly loaded entity and names the stored values that are still there
    // unchanged. One that is written back with its default does not count as left over.
    const auto deleted = in(store);
    deleted->Delete();
    EXPECT_EQ(Names(Without(stored, Without(stored, StoredBelow(store, key)))), expected.erased);
}

}

// The type's name is turned into text, which must match the class name found in the headers. The
// lists are passed in round brackets because the preprocessor would split them at their commas,
// and so are fills that have commas outside brackets.
#define CHECK_ENTITY(Type, expected, fill, ...) \
    Check<Type>(#Type, Expected expected, std::function<void(Type&)>(fill) __VA_OPT__(, ) __VA_ARGS__)

TEST(SaveEntities, KeepLoadMergeAndEraseEveryValue) {
    const std::string root = "Root", id = "id";
    const std::function<void()> saved;
    // Becomes an empty function, for which Check fills the entity with its own mock data.
    const auto sample = nullptr;
    // Stolen vehicles are stored but stay on the device: neither choice brings them over.
    CHECK_ENTITY(GarageSaveEntity, ({"stolenVehicles vehicles", "vehicles", "vehicles"}), sample, root, 3, saved);
    // The spawn setting is switched on after the mock data so that it counts as changed. It is
    // then stored, yet not taken from the cloud.
    CHECK_ENTITY(HouseSaveEntity,
                 ({"furniture isOwned isSpawnEnabled rooms", "furniture isOwned rooms", "furniture isOwned rooms"}),
                 ([](auto& e) { e.CreateMockData(), e.IsSpawnEnabled.SetValue(true); }), root, id, saved);
    CHECK_ENTITY(FastFoodDeliveryServiceSaveEntity, ({"level orders"}), sample, root, 1, saved);
    // All values arrive in the merge although the device is newer, as it has only a new dog to set
    // against them.
    CHECK_ENTITY(
        DogSaveEntity,
        ({"experience isOwned level name reviveTime slot", "", "experience isOwned level name reviveTime slot"}),
        sample, root, id, saved);
    CHECK_ENTITY(GunSaveEntity, ({"ammo ammoReserve buyed", "", "ammo ammoReserve buyed"}), sample, root, id,
                 GunType::Pistol, saved);
    CHECK_ENTITY(SkillSaveEntity, ({"Level", "", "Level"}), sample, root, id, 0, saved);
    CHECK_ENTITY(AchievementSaveEntity, ({"progress"}), [](auto& e) { e.Progress.SetValue(3); }, root, id, saved);
    CHECK_ENTITY(HairDresserSaveEntity, ({"LevelID"}), sample, root, false, saved);
    CHECK_ENTITY(LockSaveEntity, ({"cracked", "", "cracked"}), sample, root, id, saved);
    CHECK_ENTITY(PrisonFightSaveEntity,
                 ({"rank tournamentProgress", "rank tournamentProgress", "rank tournamentProgress"}), sample, root, id,
                 saved);
    CHECK_ENTITY(AirTrackSaveEntity, ({"bestTime isFinished"}), sample, root, id, saved);
    CHECK_ENTITY(WingsuitSaveEntity, ({"bestScore isFinished trackNameTextID"}), sample, root, id, saved);
    // The name stays behind in both cases, while the score, stars and ownership come over.
    CHECK_ENTITY(MusicSaveEntity,
                 ({"highScore isOwned name stars", "highScore isOwned stars", "highScore isOwned stars"}), sample, root,
                 id, saved);
    CHECK_ENTITY(FarmingNotificationSaveEntity, ({"animalID animalLevelID plantID typeID"}), sample, root, id);
    CHECK_ENTITY(EnclosureInventoryItemSaveEntity, ({"GoodsID Quantity"}), sample, root, id);
    CHECK_ENTITY(AnimalProductSaveEntity, ({"CumulatedLifetimeTotal GoodsID SavedRate"}), sample, root, id, saved);
    CHECK_ENTITY(FarmingAnimalGoodsSaveEntity, ({"countIDKey farmingGoodSettingsIDKey"}), sample, root, id, id);
    // diesIn is the one stored value that the cloud's copy does not bring when this entity is
    // merged on its own.
    CHECK_ENTITY(
        AnimalSaveEntity,
        ({"animalSettingsID blueprintVariationId diesIn hungerStarted hungryIn lastHungerRefresh level "
          "randomValueOffset",
          "animalSettingsID blueprintVariationId hungerStarted hungryIn lastHungerRefresh level randomValueOffset"}),
        sample, root, id, saved);
    CHECK_ENTITY(FarmingFieldSaveEntity,
                 ({"deadEndsIn deadStartedIn enclosureFoodRefilledIn enclosureFoodRunsOutIn farmingPlantSettingsIDKey "
                   "growingEndsIn growingStartedIn progress resetEndsIn resetStartedIn state"}),
                 sample, root, id, saved);
    CHECK_ENTITY(ChallengeTrackMilestoneSaveEntity, ({"IsCollectedKey"}), sample, root, 1, id, saved);
    // The date is fixed, so it stays the same between saving and comparing, and each of the three
    // values differs from that of a new challenge.
    CHECK_ENTITY(ChallengeSaveEntity, ({"CooldownStartTimeKey ProgressKey StateKey"}), ([](auto& e) {
                     e.State = ChallengeState::Active;
                     e.Progress = 5;
                     e.CooldownStartTime = engine::DateTime::Of(2001, 2, 3);
                 }),
                 root, id, ChallengeDuration::Daily, saved);
    CHECK_ENTITY(DailyRewardsSaveEntity, ({"GetLastRewardTimeKey LastRewardKey"}), ([](auto& e) {
                     e.LastReward = 2;
                     e.LastRewardTime = engine::DateTime::Of(2001, 2, 3);
                 }),
                 root, saved);
    // The coordinate is stored as two values, X and Y, so both of its numbers must be other than
    // the default.
    CHECK_ENTITY(MineSaveEntity, ({"X Y isActive mineId remainingOre", "", "X Y isActive mineId remainingOre"}),
                 ([](auto& e) { e.mineId = 1, e.isActive = true, e.remainingOre = 3, e.coordinate = {4, 5}; }), root,
                 id);
    CHECK_ENTITY(OwnedItemsSaveEntity, ({"ownedItemsSaveEntity", "", "ownedItemsSaveEntity"}), sample, root, false,
                 saved);
    CHECK_ENTITY(BoostersSaveEntity, ({"Boosters", "", "Boosters"}), sample, root, saved);
    CHECK_ENTITY(LootSystemSaveEntity, ({"lootSystemSaveEntity", "", "lootSystemSaveEntity"}), sample, root, saved);
    CHECK_ENTITY(CurrenciesSaveEntity, ({"currenciesSaveEntity", "", "currenciesSaveEntity"}), sample, root, false,
                 saved);
    CHECK_ENTITY(GameEventsSaveEntity, ({"GameEvents", "", "GameEvents"}), sample, root, saved);
    // Entities that take a place get their key and callback in one bundle, which the following
    // checks share.
    const SavePlace place{root, id, nullptr, nullptr, {}, saved};
    CHECK_ENTITY(ATMSaveEntity, ({"ATM", "", "ATM"}), sample, place);
    CHECK_ENTITY(DumpsterSaveEntity, ({"Dumpsters", "", "Dumpsters"}), sample, place);
    CHECK_ENTITY(InvestmentsSaveEntity, ({"Investments", "", "Investments"}), sample, place);
    CHECK_ENTITY(StockExchangeMarketSaveEntity, ({"stockExchangeMarket", "", "stockExchangeMarket"}), sample, place);
    CHECK_ENTITY(StockExchangeTransactionsSaveEntity, ({"stockExchangeTransactions", "", "stockExchangeTransactions"}),
                 sample, place);
    CHECK_ENTITY(StockExchangeNextDaySaveEntity, ({"stockExchangeNextDay", "", "stockExchangeNextDay"}), sample, place);
    CHECK_ENTITY(AdsInGameSaveEntity, ({"AdsInGame", "", "AdsInGame"}), ([](auto& e) {
                     const auto item = std::make_shared<AdsInGameSaveDataItem>();
                     item->Initialize("ad", 1, 2, 3, 4);
                     e.Data().Add(item);
                 }),
                 root, false);
    CHECK_ENTITY(LuckyGameSaveEntity, ({"LuckyGame"}), [](auto& e) { e.Add({"wheel", 5, {}, 1}); }, root);
    // The mark of the first installation is the only value here that outlives erasing. The empty
    // second text means that preferring the cloud brings everything.
    CHECK_ENTITY(HistorySaveEntity,
                 ({"appVersion findTankDisplayedCount gamePromoHistory isFirstInstallation optionsSettingsHistory "
                   "optionsViewDisplayed rateAppStateInfo",
                   "", "", "isFirstInstallation"}),
                 ([](auto& e) {
                     e.findTankDisplayedCount = 1, e.optionsViewDisplayed = e.isFirstInstallation = true;
                     e.appVersion = "1-2", e.gamePromoHistory.Version = "3";
                     e.optionsSettingsHistory.TryAdd("sound"), e.rateAppStateInfo.SetRepeatCount(2);
                 }),
                 root, id);
    // The stamp describes one particular copy of the progress, so it must not come over with the
    // values, even when the cloud is preferred.
    CHECK_ENTITY(CloudInfoSaveEntity, ({"SaveTimeStampKey", "-"}), [](auto& e) { e.SaveTimeStamp = 5; }, root);
    CHECK_ENTITY(MergeCloudInfoSaveEntity, ({"MergeDataKey", "-"}), [](auto& e) { e.Data.Items.Add({}); }, root);
    CHECK_ENTITY(TutorialSaveEntity, ({"Tutorial"}), [](auto& e) { e.Data().SetState(TutorialStateType::Skip); }, root);
    // The volume belongs to the device and stays there; only the switch for cloud saving comes
    // over.
    CHECK_ENTITY(SettingsSaveEntity, ({"cloudSaveEnabled musicVolume", "cloudSaveEnabled", "cloudSaveEnabled"}),
                 ([](auto& e) {
                     e.musicVolume = 0.1f; // the others are in the same table
                     e.CloudSaveEnabled.SetValue(true);
                 }),
                 root, id, saved);

    // The fourth text repeats the first, so erasing progress must leave both values in place.
    CHECK_ENTITY(MonitoringDataSaveEntity,
                 ({"Root>MonitoringData StartUpCheckerSaveData", "", "", "Root>MonitoringData StartUpCheckerSaveData"}),
                 ([](auto& e) {
                     const auto item = std::make_shared<StartUpCheckerSaveDataItem>();
                     item->Initialize("checker", 5);
                     e.StartUpCheckerSaveData.Add(item);
                     e.IsFirstRainCompleted.SetValue(true);
                 }),
                 root, saved);
    // In a merge with a newer device only the mineral's type still arrives, though preferring the
    // cloud brings every value.
    CHECK_ENTITY(DepositSaveEntity,
                 ({"Level collapseTime coordinateX coordinateY mineralTypeId remainingAmount startingAmount", "",
                   "mineralTypeId"}),
                 sample, root, 1);
    CHECK_ENTITY(MinerSaveEntity,
                 ({"contractRemaining depositId level minerId minerType", "",
                   "contractRemaining depositId level minerId minerType"}),
                 sample, root, 1);
    // The names include those of the deposits and miners below it, such as depositId and minerId,
    // because everything stored under its key is gathered.
    CHECK_ENTITY(BoringGameSaveEntity,
                 ({"ActiveMinerSavesKey DepositCountKey LastActiveTimeKey Level Storage TunnelCells TutorialState "
                   "collapseTime contractRemaining coordinateX coordinateY depositId level minerId minerType "
                   "mineralTypeId remainingAmount startingAmount"}),
                 sample, root, id, false, saved);
    // Of one milestone: a track that is drawn may be the same on both devices.
    const auto fillTrack = [](ChallengeTrackSaveEntity& track) {
        track.CreateMockData();
        // Replaces the drawn rewards with a fixed one, which keeps the comparison between two
        // devices from depending on chance.
        track.SaveParam("MilestoneRewardsKey", engine::List<std::string>{"1.BoxCommon"});
    };
    // The refresh times and the rewards stay with the device when the cloud is preferred; only the
    // progress on the track comes over.
    CHECK_ENTITY(
        ChallengeTrackSaveEntity,
        ({"DailyRefreshTimeKey MilestoneRewardsKey MonthlyRefreshTimeKey TrackProgressKey WeeklyRefreshTimeKey",
          "TrackProgressKey"}),
        fillTrack, root, nullptr, saved);
    // The parts are filled one by one, and their values appear together under the tracker's key.
    // As with the track alone, its refresh times and rewards do not come over.
    CHECK_ENTITY(ProgressTrackerSaveEntity,
                 ({"CooldownStartTimeKey DailyRefreshTimeKey GetLastRewardTimeKey LastRewardKey MilestoneRewardsKey "
                   "MonthlyRefreshTimeKey ProgressKey StateKey TrackProgressKey WeeklyRefreshTimeKey",
                   "CooldownStartTimeKey GetLastRewardTimeKey LastRewardKey ProgressKey StateKey TrackProgressKey"}),
                 ([&](auto& e) {
                     e.DailyRewardsSaveEntity.CreateMockData();
                     fillTrack(e.ChallengeTrackSaveEntity);
                     for (const auto& challenge : e.AllChallenges()) challenge->CreateMockData();
                 }),
                 root, id, nullptr, saved);
    CHECK_ENTITY(
        PlayerSaveEntity,
        ({"armor bankDeposit buyedAirplanes buyedClothes buyedMusic buyedShips characterIndex colorIndex experience "
          "finishedQuests heardDialogues jxcoinsQuantity removedDefaultWearedClothes score selectedAbilities "
          "skillPoints skillPointsFromBooster skillResetHistory wearedClothes",
          "", "buyedAirplanes buyedClothes buyedMusic buyedShips finishedQuests heardDialogues"}),
        ([](auto& e) {
            engine::List<SavePropertyBase*> values;
            e.GetDataManagers(values);
            // Entities nested in the player are left out, so only his plain values are filled and
            // expected by name. Each one is marked as changed, or it might not be written.
            values.RemoveAll([](SavePropertyBase* each) { return dynamic_cast<AbstractSaveEntity*>(each); });
            for (SavePropertyBase* value : values) value->CreateMockData(), value->NotifyChanged();
        }),
        root, id, nullptr, saved);

    // Finds final classes whose name ends in SaveEntity and whose base is one of those listed;
    // "class DogSaveEntity final : public CloudSaveEntity" yields DogSaveEntity. An entity with
    // another base is not noticed until that base is added here.
    const std::regex entity(
        R"(class (\w+SaveEntity) final\s*:\s*public (CloudSaveEntity|ActivitySaveEntity|RecordSaveEntity|PlayerRecordEntity|AbstractSaveEntity)\b)");
    // The path is relative, so the test has to run from the folder that contains src.
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".h") continue;
        std::ostringstream text;
        text << std::ifstream(file.path()).rdbuf();
        // Kept in a variable because the matches point into this text and need it for as long as
        // the loop runs.
        const std::string source = text.str();
        for (std::sregex_iterator found(source.begin(), source.end(), entity), end; found != end; ++found)
            EXPECT_TRUE(s_Tested.contains((*found)[1])) << (*found)[1] << " belongs here";
    }
}
